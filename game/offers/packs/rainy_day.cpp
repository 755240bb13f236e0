/*
 * Sells a random set of level packs that the player does not own yet. PacksOf is the centre: the
 * window builds its cards from it and the reward hands out its result, so both must go through it
 * to agree. Tapping a card fills the preview and emits an event with the card's index, which the
 * tween node uses to let the panel grow out of the right place. The sale is restricted to players
 * who still miss enough packs.
 */
#include "game/foundation/events_manager.h"
#include "game/foundation/moments.h"
#include "game/foundation/random_utils.h"
#include "game/foundation/service.h"
#include "game/library/library_window.h"
#include "game/library/packs/level_packs.h"
#include "game/library/packs/pack_card.h"
#include "game/library/packs/shelf.h"
#include "game/live_events/offer_kind.h"
#include "game/model/economy/purchases.h"
#include "game/state/game_state_controller.h"
#include "game/ui/tween_nodes/tween_node.h"

// Three packs at once, drawn when the player first looks, and kept: what is shown is what one gets.
namespace offers {
namespace {

using library::LevelPackDef, library::LevelPacksController, library::PackCard;
using live_events::EventsController, live_events::IEventData;
using model::ResourceChangedReason;

constexpr std::size_t NumPacksInOffer = 3;
constexpr const char* PackTag = "FlashSales2022";

struct PackFlashSalesPurchased : IEvent {};
REFLECT(PackFlashSalesPurchased, IEvent)
struct PreviewPanelShowed : IEvent {
  int PackIdx = 0;
};
REFLECT(PreviewPanelShowed, IEvent, PackIdx)
struct PreviewPanelClosed : IEvent {};
REFLECT(PreviewPanelClosed, IEvent)

struct PackFlashSalesEventData : live_events::OfferEventData, live_events::StoresNumOpenings {
  std::vector<std::string> LevelPacks;
  using OfferEventData::OfferEventData;
  std::vector<ui::Step> Celebrate(const model::Rewards&) const override {
    return {[] { return Emit(PackFlashSalesPurchased()); }};
  }
};
REFLECT(PackFlashSalesEventData, live_events::OfferEventData, LevelPacks)
SAVED_EVENTS(PackFlashSalesEventData, "PackFlashSalesEvents")

std::vector<std::string> FindMissing() {
  auto& packs = Get<LevelPacksController>();
  std::vector<std::string> ids;
  for (auto* pack : packs.GetPacksWithTag(PackTag))
    if (!packs.IsAcquired(pack->Id)) ids.push_back(pack->Id);
  return ids;
}

// The min keeps resize from padding the list with empty ids: with five missing packs it returns
// three, with two it returns both.
std::vector<std::string> Draw() {
  auto ids = foundation::Shuffle(FindMissing());
  ids.resize(std::min(ids.size(), NumPacksInOffer));
  return ids;
}

// Anew, when the player has got one of them meanwhile.
const std::vector<std::string>& PacksOf(PackFlashSalesEventData& sale) {
  auto isOwned = [](auto& id) { return Get<LevelPacksController>().IsAcquired(id); };
  // One owned pack replaces the whole set, not just that pack. An empty list is drawn again at
  // each call, which also covers the first look.
  if (sale.LevelPacks.empty() || std::ranges::any_of(sale.LevelPacks, isOwned)) {
    sale.LevelPacks = Draw();
    // Saving comes after the assignment, so the saved state already holds the new draw.
    Get<state::GameStateController>().Save("PackFlashSalesDrawn", true);
  }
  return sale.LevelPacks;
}

// A picture of a pack that is looked into.
struct SalePicture : Context {
  std::string Image;
  // A level without a preview of its own is shown by its id.
  explicit SalePicture(const model::LevelDef& level) : Image(level.Preview.value_or(level.Id)) {}
};
REFLECT(SalePicture, Context, Image)

struct PackFlashSalesEventWindow : live_events::OfferEventWindow {
  Collection<PackCard> Packs;
  Collection<SalePicture> Levels;
  Property<bool> IsLooking;
  Property<std::string> LookedAt;

  explicit PackFlashSalesEventWindow(const std::shared_ptr<PackFlashSalesEventData>& sale) : OfferEventWindow(sale) {
    isShownOnCards = false;  // the packs are there to see before
    goOn = [] { library::ShowLibrary(library::AtPacks()); };
    for (auto& id : PacksOf(*sale)) {
      auto* pack = Get<LevelPacksController>().GetPackDef(id);
      // An id without a definition gets no card, so there may be fewer cards than ids.
      if (!pack) continue;
      auto card = std::make_shared<PackCard>(pack->Banner, pack->Name, static_cast<int>(pack->Levels.size()));
      // The index is read before Add and so is the card's own place: if the second of three ids is
      // unknown, the third gets index 1. The pack is copied, so the callback does not depend on
      // the controller's pointer.
      card->OnOpen = [this, pack = *pack, index = Packs.Count()] { Look(pack, index); };
      Packs.Add(card);
    }
  }
  void OnLookedClick() { Detach(PutAway()); }

private:
  Task<> PutAway() {
    // The event is awaited while IsLooking is still true, so the panel's state changes only when
    // the handling of the event is over.
    co_await Emit(PreviewPanelClosed());
    IsLooking = false;
  }
  // Pictures and name are set before IsLooking turns true, so the preview never appears with those
  // of the pack before. The event comes last, when the panel is filled.
  void Look(const LevelPackDef& pack, int index) {
    std::vector<std::shared_ptr<SalePicture>> levels;
    for (auto& level : pack.Levels) levels.push_back(std::make_shared<SalePicture>(level));
    Levels.SetItems(levels);
    LookedAt = pack.Name;
    IsLooking = true;
    Emit(PreviewPanelShowed{.PackIdx = index});
  }
};
REFLECT(PackFlashSalesEventWindow, live_events::OfferEventWindow, Packs, Levels, IsLooking, LookedAt, OnLookedClick)

// The pictures come out of the pack that was tapped.
struct PackFlashSalesPositionTweenNode : ui::TweenNode {
  std::vector<Ref<Node>> Packs;  // where each of them is
  // Must match the field name reflected in PreviewPanelShowed, from which the index is read.
  std::string PackIndexFieldName = "PackIdx";
  Ref<Node> PreviewWindow;
  float Duration = .3f;
  engine::Curve Curve = engine::Curve::Of(Ease::OutQuad);

  Task<> Play(ui::TweenArgs arg) override {
    Node& panel = ui::Need(PreviewWindow);
    // The panel jumps to the tapped pack and then moves to the zero position within Duration. An
    // index beyond Packs makes at throw.
    panel.SetPosition(ui::Need(Packs.at(arg.GetInt(PackIndexFieldName))).Position());
    co_await Tween::Move(panel, {}, Duration).With(Curve);
  }
};
REFLECT(PackFlashSalesPositionTweenNode, ui::TweenNode, Packs, PackIndexFieldName, PreviewWindow, Duration, Curve)

struct PackFlashSalesEventDef : live_events::OfferEventDef {
  PackFlashSalesEventDef() { Window = "UI/Offers/RainyDayPictures"; }
  std::shared_ptr<IEventData> NewData(const live_events::EventRecord& record) const override {
    return std::make_shared<PackFlashSalesEventData>(record);
  }
  std::shared_ptr<ui::Window> MakeWindow(const std::shared_ptr<live_events::OfferEventData>& sale) const override {
    // The cast is unchecked and relies on the sale having been made by NewData above.
    return ui::Make<PackFlashSalesEventWindow>(std::static_pointer_cast<PackFlashSalesEventData>(sale));
  }
};
REFLECT(PackFlashSalesEventDef, live_events::EventDef, ProductId, Discount)

bool HasEnoughPacks() { return FindMissing().size() >= NumPacksInOffer; }

struct PackFlashSalesHasEnoughPacksRestrictionDef : model::RestrictionDef {
  // With only two packs missing this fails, as a full set could not be drawn.
  bool IsPasses() const override { return HasEnoughPacks(); }
};
REFLECT(PackFlashSalesHasEnoughPacksRestrictionDef, model::RestrictionDef)

// Who has paid gets what the sale shows. When it has gone, or was of another progress, nobody knows what that was: then
// he gets all.
std::vector<std::string> PacksToGive() {
  auto sale = Get<EventsController>().GetEvent<PackFlashSalesEventData>();
  // Returned by value, so callers hold a list of their own that a later draw cannot change.
  return sale && !Get<model::GameRewardApplier>().IsBringingBack ? PacksOf(*sale) : FindMissing();
}

struct PackFlashSalesRewardDef : model::RewardDef {
  // Counts pictures, not packs: packs of 10, 12 and 8 levels give 30. Asking may itself draw and
  // save the set, since it goes through PacksOf.
  int GetAmount() const override {
    int pictures = 0;
    for (auto& id : PacksToGive())
      if (auto* pack = Get<LevelPacksController>().GetPackDef(id)) pictures += static_cast<int>(pack->Levels.size());
    return pictures;
  }
  std::string GetDefaultIconName() const override { return "level"; }
};
REFLECT(PackFlashSalesRewardDef, model::RewardDef)

struct PackFlashSalesRewardApplier : model::RewardApplier<PackFlashSalesRewardDef> {
  void Apply(const PackFlashSalesRewardDef&, ResourceChangedReason reason) override {
    // The list is fetched once, before the loop. Fetching it again after the first pack was
    // acquired would find that pack owned and draw another set, not the one the player was shown.
    for (auto& id : PacksToGive()) Get<LevelPacksController>().TryAcquire(id, reason);
  }
  // The same condition as the restriction, so the reward counts as needed only while a full set is
  // missing.
  std::optional<bool> IsNeeded(const PackFlashSalesRewardDef&) override { return HasEnoughPacks(); }
};
REWARD_APPLIER(PackFlashSalesRewardApplier)

struct ShowPackFlashSalesEventWindowActionDef : live_events::ShowOfferActionDef<PackFlashSalesEventData> {
  std::string GetDescription() const override { return "Показать окно с ивентом PackFlashSales"; }
};
REFLECT(ShowPackFlashSalesEventWindowActionDef, model::ActionDef)

}  // namespace
}  // namespace offers
