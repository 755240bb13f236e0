/*
 * Sells two offers for the exhibition: a boost of its looks for some hours, and packs of crates
 * that may end with one more pack for the pictures. Each offer has its saved data, a def that
 * makes its window, and an action that brings the window up. The crate window notes the score and
 * the count of missing pictures when it is built, and compares them once something is bought.
 * After that the free crates are shown, the exhibition's page opens, and news of gained pictures
 * goes out last.
 */
#include "engine/async/waits.h"
#include "engine/core/format.h"
#include "game/events/exhibition/exhibition.h"
#include "game/live_events/offer_kind.h"
#include "game/meta/events/packs.h"
#include "game/platform/localization.h"

// Crates from the attic, and free cake.
namespace events {
namespace {

struct ExhibitionBoostOfferData : live_events::CountedOfferData {
  using CountedOfferData::CountedOfferData;
};
REFLECT(ExhibitionBoostOfferData, live_events::CountedOfferData)
SAVED_EVENTS(ExhibitionBoostOfferData, "ExhibitionBoostOffers")

// It says what the cake does: so many times the looks, for so long.
struct ExhibitionBoostOfferWindow : live_events::OfferEventWindow {
  int Multiplier = 1, Hours = 0;
  explicit ExhibitionBoostOfferWindow(const std::shared_ptr<ExhibitionBoostOfferData>& offer)
      : OfferEventWindow(offer) {
    // With no exhibition to be found the defaults stay, a multiplier of 1 for 0 hours.
    if (auto run = FindExhibition()) {
      Multiplier = run->Def().AccelerationBooster.Multiplier;
      // The division drops what is left of an hour: 7200 gives 2, and so does 9000.
      Hours = run->Def().AccelerationBooster.Duration / 3600;
    }
  }
};
REFLECT(ExhibitionBoostOfferWindow, live_events::OfferEventWindow, Multiplier, Hours)

struct ExhibitionBoostOfferDef : live_events::OfferEventDef {
  std::shared_ptr<live_events::IEventData> NewData(const live_events::EventRecord& record) const override {
    return std::make_shared<ExhibitionBoostOfferData>(record);
  }
  std::shared_ptr<ui::Window> MakeWindow(const std::shared_ptr<live_events::OfferEventData>& offer) const override {
    // The cast is unchecked, and holds as long as the offer was made by NewData above.
    return ui::Make<ExhibitionBoostOfferWindow>(std::static_pointer_cast<ExhibitionBoostOfferData>(offer));
  }
};
REFLECT(ExhibitionBoostOfferDef, live_events::EventDef, ProductId, PopupPeriod, Window, Discount)

struct ShowExhibitionBoostOfferWindowActionDef : live_events::ShowOfferActionDef<ExhibitionBoostOfferData> {
  std::string GetDescription() const override {
    return "Показывает окно с оффером на ускорение генерации лайков ивента Exhibition";
  }
};
REFLECT(ShowExhibitionBoostOfferWindowActionDef, model::ActionDef)

struct ExhibitionChestsOfferData : live_events::SalesData, live_events::StoresNumOpenings {
  using SalesData::SalesData;
};
REFLECT(ExhibitionChestsOfferData, live_events::SalesData)
SAVED_EVENTS(ExhibitionChestsOfferData, "ExhibitionChestsOffers")

struct ExhibitionLevelsOfferDef : meta::PackDef {
  model::Restrictions Restriction;
};
REFLECT(ExhibitionLevelsOfferDef, meta::PackDef, Restriction)

struct ExhibitionLevelsOfferPurchased : IEvent {
  int NumLikes = 0, NumLevels = 0, OldNumLikes = 0, NewNumLikes = 0;
};
REFLECT(ExhibitionLevelsOfferPurchased, IEvent, NumLikes, NumLevels, OldNumLikes, NewNumLikes)

int CratesIn(const meta::Pack& pack) {
  int crates = 0;
  // The cast gives null for a reward of another kind, which then adds nothing: 3 crates, some gold
  // and 5 more crates make 8.
  for (auto reward : pack.Rewards)
    if (dynamic_cast<const ExhibitionChestRewardDef*>(reward->Reward.get())) crates += reward->Reward->GetAmount();
  return crates;
}

// Once something of it is bought, crates are opened, and the page shows what hangs there now.
struct ExhibitionChestsOfferWindow : meta::PacksWindow {
  const bool HasLevels;  // the last one is every picture
  ExhibitionChestsOfferWindow(const std::string& view, const std::shared_ptr<ExhibitionChestsOfferData>& offer,
                              const std::vector<meta::PackDef>& packs, bool hasLevels)
      : PacksWindow(view, offer, packs), HasLevels(hasLevels) {
    // The state before a purchase has to be taken here, since OnBought subtracts it from what the
    // run holds afterwards.
    if (auto run = FindExhibition()) {
      looks = run->Score;
      missing = CountMissing(*run);
      // Text holds a localization key until this loop puts the finished words in its place, so it
      // must run just once for a pack.
      for (auto pack : Deals)
        pack->Text =
            Format(platform::Localize(pack->Text), run->Def().Chest.Drop, run->CountNewPictures(CratesIn(*pack)));
    }
  }

protected:
  void OnBought(const meta::Pack& pack) override {
    ExhibitionLevelsOfferPurchased news;
    // Packs are told apart by address, and the levels pack is known by its place at the end. With
    // 100 looks and 5 missing before, 160 and 2 after, the news says 60 looks and 3 levels, from
    // 100 to 160.
    if (auto run = FindExhibition(); run && HasLevels && &pack == Deals[Deals.Count() - 1].get())
      news = {.NumLikes = run->Score - looks,
              .NumLevels = missing - CountMissing(*run),
              .OldNumLikes = looks,
              .NewNumLikes = run->Score};
    // Detached, so the purchase doesn't wait for the crates. Show is static and takes the news by
    // value, so it needs nothing of a window that may be closed by then.
    Detach(Show(news));
  }

private:
  static int CountMissing(const ExhibitionEventData& run) { return static_cast<int>(run.Def().MissingLevels().size()); }
  static Task<> Show(ExhibitionLevelsOfferPurchased news) {
    co_await ShowFreeCrates();
    // Looked up only after the wait, because the exhibition may have ended while the crates were
    // shown.
    auto run = FindStartedExhibition();
    if (!run) co_return;
    run->Def().Open(run);
    co_await DelayReal(.5);  // the page is there
    // For the other packs the news keeps its zeros, so nothing is emitted.
    if (news.NumLevels > 0) co_await Emit(news);
  }
  int looks = 0, missing = 0;  // before
};
REFLECT(ExhibitionChestsOfferWindow, meta::PacksWindow)

struct ExhibitionChestsOfferDef : meta::PacksOfferDef<ExhibitionChestsOfferData> {
  std::optional<ExhibitionLevelsOfferDef> LevelsOffer;

  std::shared_ptr<meta::PacksWindow> MakeWindow(
      const std::shared_ptr<ExhibitionChestsOfferData>& offer) const override {
    // A copy, because the def is const and the levels pack is added for this window alone. It must
    // go in last, where OnBought looks for it.
    auto packs = Offers;
    bool hasLevels = LevelsOffer && IsPasses(LevelsOffer->Restriction);
    // Only the PackDef part is copied. The restriction stays behind, having been checked just
    // before.
    if (hasLevels) packs.push_back(*LevelsOffer);
    return ui::Make<ExhibitionChestsOfferWindow>(Window, offer, packs, hasLevels);
  }
  bool Sells(std::string_view productId) const override {
    // The restriction isn't asked here, so the levels product still belongs to this offer when the
    // player no longer passes it.
    return PacksOfferDef::Sells(productId) || (LevelsOffer && LevelsOffer->ProductId == productId);
  }
  Task<bool> TryCompleteEvent(std::shared_ptr<live_events::IEventData>) const override { co_return true; }
};
REFLECT(ExhibitionChestsOfferDef, live_events::EventDef, Window, Offers, LevelsOffer)

struct ShowExhibitionChestsOfferWindowActionDef : model::ShowWindowActionDef {
  std::string GetDescription() const override { return "Показывает окно с сундуковым оффером ивента Exhibition"; }
  std::shared_ptr<ui::Window> MakeWindow() const override {
    auto offer = Get<live_events::EventsController>().GetEvent<ExhibitionChestsOfferData>();
    if (!offer || !Get<model::InAppsController>().IsReady()) return nullptr;
    // A cast to a reference throws std::bad_cast for a def of another type, where a pointer would
    // be null.
    return dynamic_cast<const ExhibitionChestsOfferDef&>(*offer->RecordDef->Event).MakeWindow(offer);
  }
};
REFLECT(ShowExhibitionChestsOfferWindowActionDef, model::ActionDef)

}  // namespace
}  // namespace events
