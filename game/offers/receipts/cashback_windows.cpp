/*
 * Shows a drawer of purchase rewards in two windows and opens one of them at the Bought moment.
 * Both windows build their cards in Ladder from the event's reward list and repaint them through
 * Show, reading progress from the shared event data. On a purchase the controller first unlocks
 * and gives the reward and keeps the event as news; the Bought step then takes that news and opens
 * the success window. So the unlock has to come before the moment is reached. A tutorial word goes
 * the same way, and two icons depend on whether an event runs.
 */
#include "engine/async/waits.h"
#include "game/analytics/resources.h"
#include "game/binding/lists/collection_binding.h"
#include "game/foundation/moments.h"
#include "game/model/reward_kinds.h"
#include "game/offers/receipts/cashback.h"
#include "game/play/shop_controller.h"
#include "game/shop/price_mark.h"
#include "game/story/tutorial/lesson_word.h"
#include "game/ui/motion/flight.h"
#include "game/ui/sound/sound_manager.h"
#include "game/ui/windows/window.h"
#include "game/world/wardrobe/wardrobe_defs.h"

namespace offers {
namespace {

// A compartment of the drawer.
struct LadderRewardItem : Context {
  int Number, Amount;
  Property<bool> IsTaken, IsNext;
  LadderRewardItem(int number, int amount) : Number(number), Amount(amount) {}
};
REFLECT(LadderRewardItem, Context, Number, Amount, IsTaken, IsNext)

struct Ladder {
  std::shared_ptr<Property<std::int64_t>> EndTime;
  Collection<LadderRewardItem> Rewards;
  Property<int> NumTakenRewards;
  int TotalNumRewards = 0;

  // EndTime points at a field inside the event data but shares ownership of the whole object, so
  // the field lives as long as the window needs it. The counter is raised before use, so cards are
  // numbered from 1 while Rewards is indexed from 0.
  explicit Ladder(const std::shared_ptr<CashbackEventData>& data) : EndTime(data, &data->EndTime), data(data) {
    for (auto& reward : data->Def().Rewards)
      Rewards.Add(std::make_shared<LadderRewardItem>(++TotalNumRewards, reward->GetAmount()));
  }

protected:
  std::shared_ptr<CashbackEventData> data;
  // Takes a count, not an index. With 5 rewards, Show(2) marks cards 0 and 1 as taken and card 2
  // as next; Show(5) marks all as taken and none as next.
  void Show(int taken) {
    NumTakenRewards = taken;
    for (int i = 0; i < TotalNumRewards; ++i) Rewards[i]->IsTaken = i < taken, Rewards[i]->IsNext = i == taken;
  }
};

struct CashbackEventWindow : ui::Window, Ladder {
  explicit CashbackEventWindow(const std::shared_ptr<CashbackEventData>& data) : Ladder(data) {
    // The index of the last taken reward starts at -1, so adding 1 turns it into a count: -1 gives
    // 0 taken, 2 gives 3.
    Show(data->LastTakenRewardIdx + 1);
  }
  void OnActivated() override { Show(data->LastTakenRewardIdx + 1); }
  void OnCloseButtonClick() { Destroy(); }
  void OnGoldShopButtonClick() {
    Destroy();
    play::OpenShop(model::ResourceType::Gold, "CashbackEventWindow");
  }
};
REFLECT(CashbackEventWindow, ui::Window, EndTime, Rewards, NumTakenRewards, TotalNumRewards, OnCloseButtonClick,
        OnGoldShopButtonClick)

// The stamp comes down, the compartment opens, and its gold flies. All of it is the player's already.
struct CashbackPurchaseSucceedWindow : ui::Window, Ladder {
  explicit CashbackPurchaseSucceedWindow(const std::shared_ptr<CashbackEventData>& data) : Ladder(data) {
    // The new reward is already counted in the data, so the index is passed without adding 1 to
    // show the drawer as it was before. With index 2, cards 0 and 1 are open and card 2 is next,
    // until OpenNext shows 3.
    Show(data->LastTakenRewardIdx);
  }
  void OnOkButtonClick() {
    // A second click on a window already destroyed must not send the reward flying again.
    if (IsDestroyed()) return;
    int opened = data->LastTakenRewardIdx;
    for (auto* card : SceneObject()->AllBelow<ItemDataContext>())
      if (card->Context == Rewards[opened]) ui::FlyReward(ui::MiddleOf(card->Object()), *data->Def().Rewards[opened]);
    Destroy();
  }

protected:
  void OnActivated() override { Detach(OpenNext()); }

private:
  Task<> OpenNext() {
    co_await Delay(.7);
    ui::SoundManager::PlayEffect("reward-pop-1", ui::SoundChannelType::UIEffects);
    Show(data->LastTakenRewardIdx + 1);
  }
};
REFLECT(CashbackPurchaseSucceedWindow, ui::Window, EndTime, Rewards, NumTakenRewards, TotalNumRewards, OnOkButtonClick)

AT(Bought, 10, "Cashback", []() -> Task<> {
  // Taking the news also clears it, so one unlock opens one window, and a purchase that unlocked
  // nothing ends here.
  auto data = Get<CashbackController>().TakeNews();
  if (!data) co_return;
  auto window = ui::Make<CashbackPurchaseSucceedWindow>(data);
  window->SetActive(true);
  co_await std::exchange(window, nullptr)->WhenDestroyed();
})

// Somebody else has bought something for the player. It counts like all he buys.
const story::LessonWord receipt("receipt for Gold", [](story::LessonCall call) {
  // Without a running event the word does nothing at all: the gold is not given either.
  if (!Get<CashbackController>().GetEvent()) return;
  Get<model::ResourcesController>().Add(model::ResourceType::Gold, call.Get<int>(0),
                                        model::ResourceChangedReason::Tutorial);
  // Must come before Bought is reached, because the step there looks for the news that this call
  // leaves.
  Get<CashbackController>().TryUnlockNextReward();
  Detach(Reach(foundation::Moment::Bought));
});

// Whatever is bought says so while it runs; clothes in their own way.
[[maybe_unused]] const auto& mark = shop::priceMarks.emplace_back(
    [] { return Get<CashbackController>().GetEvent() ? "UI/CashbackIcons/CashbackInAppIcon" : ""; });

// Wraps another way of acquiring an item and passes everything on to Child except the icon, which
// gives way to the receipt while an event runs. Child has to be set, since the calls go straight
// to it.
struct CashbackWardrobeIconAcquireDef : world::WardrobeItemAcquireDef {
  std::shared_ptr<world::WardrobeItemAcquireDef> Child;
  std::string GetAcquireText() const override { return Child->GetAcquireText(); }
  std::string GetAcquireIcon() const override {
    return Get<CashbackController>().GetEvent() ? "Icons/receipt" : Child->GetAcquireIcon();
  }
  Task<bool> Acquire() const override { return Child->Acquire(); }
  bool IsDirectAcquire() const override { return Child->IsDirectAcquire(); }
  bool IsAnnounced() const override { return Child->IsAnnounced(); }
};
REFLECT(CashbackWardrobeIconAcquireDef, world::WardrobeItemAcquireDef, Child)

}  // namespace

void CashbackEventDef::Open(const std::shared_ptr<live_events::IEventData>& data) const {
  ui::Make<CashbackEventWindow>(std::static_pointer_cast<CashbackEventData>(data))->SetActive(true);
}

}  // namespace offers
