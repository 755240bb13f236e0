/*
 * Promotes the game's desktop store page in a window from which the player can open the page or
 * share a picture with its address. SteamPromoTaskDef decides whether the window comes; the window
 * loads the picture once activated and handles the two buttons. They share the saved flag in
 * SteamPromoData: while it is set, the task is skipped.
 */
#include "game/analytics/funnel.h"
#include "game/foundation/service.h"
#include "game/library/library_controller.h"
#include "game/model/actions.h"
#include "game/model/economy/purchases.h"
#include "game/model/sections.h"
#include "game/painting/preview.h"
#include "game/platform/release_settings.h"
#include "game/platform/sharing.h"
#include "game/play/links_controller.h"
#include "game/ui/windows/window.h"

// Tells players who have come far that the house is there for large screens, too.
namespace meta {
namespace {

struct SteamPromoDef {
  bool IsEnabled = false;
  int PaidUserShowInterval = 0, FreeUserShowInterval = 0;
  model::Restrictions Restrictions;
};
REFLECT(SteamPromoDef, void, IsEnabled, PaidUserShowInterval, FreeUserShowInterval, Restrictions)
SECTION(SteamPromoDef, "SteamPromo")

struct SteamPromoData {
  bool Complete = false;  // the player has followed it
};
REFLECT(SteamPromoData, void, Complete)
SAVED_SECTION(SteamPromoData, "SteamPromo")

std::string PageAddress() { return platform::ReleaseSetting("Links.DesktopStore"); }

struct SteamPromoWindow : ui::Window {
  Property<Asset<Sprite>> ShareIcon;  // the player's last picture

  void OnDetailsButtonClick() {
    // Marked before the player is led away; the share button does the same, so either one ends the
    // promotion.
    MarkAsComplete();
    Get<play::LinksController>().OpenSteamPage();
  }
  void OnShareButtonClick() {
    MarkAsComplete();
    // The icon stays empty until ShowPicture has finished loading, so it has to be checked here.
    if (auto& icon = ShareIcon.Value()) Detach(Share(icon->Texture));
  }

protected:
  // Not awaited: the window is there at once and the picture follows.
  void OnActivated() override { Detach(ShowPicture()); }

private:
  Task<> ShowPicture() {
    auto& library = Get<library::PineStoryController>();
    // The index counts from zero: of five completed levels the last is 4. If no level is found, a
    // fixed picture takes its place.
    auto* last = library.GetCompletedLevel(library.GetNumCompletedLevels() - 1);
    ShareIcon = co_await painting::LoadPreview(last ? *last : painting::LevelOf("Animals/FoxInTheSnow"));
  }
  // Static and with its own hold on the texture, so sharing doesn't depend on the window still
  // being there.
  static Task<> Share(std::shared_ptr<Texture> picture) {
    co_await Get<platform::SharingService>().Share(std::move(picture), PageAddress());
  }
  static void MarkAsComplete() {
    Get<SteamPromoData>().Complete = true;
    Get<analytics::FunnelController>().RegisterStep("SteamPromoClicked");
  }
};
REFLECT(SteamPromoWindow, ui::Window, ShareIcon, OnDetailsButtonClick, OnShareButtonClick)

struct SteamPromoTaskDef : model::ActionDef {
  std::string GetDescription() const override { return "показать окно Steam Promo"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto& def = Get<SteamPromoDef>();
    auto& data = Get<SteamPromoData>();
    // Without a page address there is nothing to open or share, so the task is skipped even when
    // enabled.
    if (!def.IsEnabled || !IsPasses(def.Restrictions) || data.Complete || PageAddress().empty())
      co_return model::ActionResult::Skipped;
    // With one purchase or more the window comes a single time, whether or not a button is tapped.
    // Without any it can return until one is.
    if (Get<model::InAppsController>().GetNumPurchases() > 0) data.Complete = true;  // once is enough for who pays
    co_await ui::Window::Open("SteamPromoWindow")->WhenDestroyed();
    co_return model::ActionResult::Completed;
  }
};
REFLECT(SteamPromoTaskDef, model::ActionDef)

struct FinalPineLeagueRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override {
    auto& library = Get<library::PineStoryController>();
    return library.IsFinalLeague(library.GetCurrentLeagueIdx());
  }
};
REFLECT(FinalPineLeagueRestrictionDef, model::RestrictionDef)

}  // namespace
}  // namespace meta
