/*
 * Draws the cashback drawer, moves its parts and opens the success window after a purchase. Ladder
 * turns the event's rewards into cards, and both windows repaint them through Show from the
 * progress in the shared event data. At Bought the news left by the controller is taken and shown;
 * after a short wait the window opens the new card and emits an event with the positions, under
 * the field names that the pointer's tween reads by default. Rewards are given by the controller
 * beforehand, so nothing here changes the progress directly except the tutorial word, which asks
 * the controller to unlock.
 */
#include "engine/async/waits.h"
#include "engine/motion/motion.h"
#include "game/analytics/resources.h"
#include "game/binding/lists/collection_binding.h"
#include "game/foundation/events_manager.h"
#include "game/foundation/moments.h"
#include "game/meta/events/event_window.h"
#include "game/model/reward_kinds.h"
#include "game/offers/receipts/receipts.h"
#include "game/play/shop_controller.h"
#include "game/shop/price_mark.h"
#include "game/story/tutorial/lesson_word.h"
#include "game/ui/motion/flight.h"
#include "game/ui/sound/sound_manager.h"
#include "game/ui/tween_nodes/tween_node.h"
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

struct CashbackLadderRewardTaken : IEvent {
  // RewardIdx and NextRewardIdx count from 0, and Delta is the amount of the opened reward. After
  // the last of 5 rewards NextRewardIdx is 5, one past the end, so a reader must not use it as an
  // index unchecked.
  int RewardIdx = 0, Delta = 0, TotalNumRewards = 0, NextRewardIdx = 0;
};
REFLECT(CashbackLadderRewardTaken, IEvent, RewardIdx, Delta, TotalNumRewards, NextRewardIdx)

struct Ladder {
  std::shared_ptr<Property<std::int64_t>> EndTime;
  Collection<LadderRewardItem> Rewards;
  Property<int> NumTakenRewards;
  int TotalNumRewards = 0;

  // Inside the constructor the name data means the parameter, so EndTime can be built from it
  // although the member of that name is declared later. EndTime shares ownership of the whole
  // event data while pointing at one field of it.
  explicit Ladder(const std::shared_ptr<CashbackEventData>& data) : EndTime(data, &data->EndTime), data(data) {
    for (auto& reward : data->Def().Rewards)
      Rewards.Add(std::make_shared<LadderRewardItem>(++TotalNumRewards, reward->GetAmount()));
  }

protected:
  std::shared_ptr<CashbackEventData> data;
  // The argument is how many are open, counted from the first. For 5 cards, 3 opens cards 0 to 2
  // and makes card 3 the next; 0 leaves all closed with card 0 next.
  void Show(int taken) {
    NumTakenRewards = taken;
    for (int i = 0; i < TotalNumRewards; ++i) {
      Rewards[i]->IsTaken = i < taken;
      Rewards[i]->IsNext = i == taken;
    }
  }
};

struct CashbackEventWindow : meta::EventWindow<CashbackEventData>, Ladder {
  explicit CashbackEventWindow(const std::shared_ptr<CashbackEventData>& data) : Ladder(data) {
    Show(data->LastTakenRewardIdx + 1);
  }
  // Progress is read again on each activation, so rewards taken since the window was made show as
  // open.
  void OnActivated() override { Show(data->LastTakenRewardIdx + 1); }
  void OnCloseButtonClick() { Destroy(); }
  void OnGoldShopButtonClick() {
    Destroy();
    play::OpenShop(model::ResourceType::Gold, "CashbackEventWindow");
  }
};
REFLECT(CashbackEventWindow, ui::Window, EndTime, Rewards, NumTakenRewards, TotalNumRewards, OnCloseButtonClick,
        OnGoldShopButtonClick)

// ---- what moves in them ----

// The compartments that are still closed catch the light, one after the other.
struct CashbackLadderAutoBlink : Component {
  std::vector<Ref<Image>> images;  // none: every Blink in this row
  float delayBeforeStart = .2f, delay = .1f, duration = .3f, period = 10;
  int startIndex = 0;

  void OnEnable() override { Play(); }
  void OnDisable() override { Stop(); }
  void Play() { playing = Shine(); }
  void Stop() { playing.Stop(); }
  // A running task is started anew so that the new index counts after delayBeforeStart rather than
  // after the rest of the period. If nothing plays, the index is just kept for the next Play.
  void SetStartIndex(int index) {
    startIndex = index;
    if (!playing.IsOver()) Play();
  }

private:
  Task<> playing;

  Task<> Shine() {
    // The period is waited in the loop's step, so continue below also waits it and cannot spin
    // without a pause.
    for (co_await Delay(delayBeforeStart);; co_await Delay(period)) {
      if (Motion::Rests(0)) continue;
      // Works on a copy, so images stays empty when it was left empty and the children are looked
      // up afresh in each round. Cards added later are then found too.
      auto all = images;
      if (all.empty())
        for (auto& item : Object().Children())
          if (auto* blink = item->Find("Blink")) all.push_back(blink->Get<Image>());
      // The next image starts .1 s after the one before, while a blink lasts .3 s, so neighbours
      // overlap. With 5 images and startIndex 2, images 2, 3 and 4 start at 0, .1 and .2 s. An
      // empty reference is skipped but still takes its turn of waiting.
      for (std::size_t i = startIndex; i < all.size(); ++i, co_await Delay(delay))
        if (all[i]) Blink(*all[i]);
    }
  }
  void Blink(Image& image) const {
    Node& node = image.Object();
    // Read before the tweens start, so the node grows by 5% and comes back to the size it had,
    // whatever that was.
    Vec3 scale = node.LocalScale();
    float half = duration / 2;
    // Both sequences take two halves of the duration, so at .3 s light and size peak together at
    // .15 s and are back at .3 s.
    Sequence(image).Append(Tween::Alpha(image, 1, half)).Append(Tween::Alpha(image, 0, half));
    Sequence(node).Append(Tween::Scale(node, scale * 1.05f, half)).Append(Tween::Scale(node, scale, half));
  }
};
REFLECT(CashbackLadderAutoBlink, Component, images, delayBeforeStart, delay, duration, period, startIndex, Play, Stop,
        SetStartIndex)

// Up its parent, as far as the ladder has been climbed.
struct CashbackNextRewardPointerTweenNode : ui::TweenNode {
  // These match the field names of CashbackLadderRewardTaken; if a field there is renamed, the
  // default here has to follow.
  std::string TotalNumRewardsField = "TotalNumRewards", NextRewardIdxField = "NextRewardIdx";
  Ref<Node> LayoutRect;
  float Duration = .3f;
  engine::Ease Ease{};

  Task<> Play(ui::TweenArgs arg) override {
    Node& pointer = ui::Need(LayoutRect);
    // Between 5 cards there are 4 steps, so next index 2 gives 2 / 4 = .5 and the pointer goes to
    // half the parent's height. After the last card the index is 5, and 1.25 is clamped to 1. A
    // single card leaves 0 steps, and the test below then avoids dividing by zero.
    int steps = arg.GetInt(TotalNumRewardsField) - 1;
    float part = steps > 0 ? Clamp01(arg.GetFloat(NextRewardIdxField) / static_cast<float>(steps)) : 0;
    co_await Tween::MoveAnchored(pointer, {0, pointer.Parent()->Size().y * part}, Duration).With(Ease);
  }
};
REFLECT(CashbackNextRewardPointerTweenNode, ui::TweenNode, TotalNumRewardsField, NextRewardIdxField, LayoutRect,
        Duration, Ease)

// The stamp comes down, the compartment opens, and its gold flies. All of it is the player's already.
struct CashbackPurchaseSucceedWindow : ui::Window, Ladder {
  explicit CashbackPurchaseSucceedWindow(const std::shared_ptr<CashbackEventData>& data) : Ladder(data) {
    // Starts one card behind the data: the reward is already taken there, but its card should
    // still look closed until OpenNext runs.
    Show(data->LastTakenRewardIdx);
  }
  void OnOkButtonClick() {
    if (IsDestroyed()) return;
    // The index is -1 when nothing has been taken; the clamp then falls back to the first card.
    int opened = std::max(data->LastTakenRewardIdx.Value(), 0);
    // Cards are matched by the item they are bound to, not by their place in the scene, so the
    // flight starts from the right one however they are laid out.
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
    int opened = std::max(data->LastTakenRewardIdx.Value(), 0);
    // The cards change first, so whoever gets the event finds the ladder already in its new state.
    // With index 2 this shows 3 open and sends RewardIdx 2 and NextRewardIdx 3.
    Show(opened + 1);
    co_await Emit(CashbackLadderRewardTaken{.RewardIdx = opened,
                                            .Delta = Rewards[opened]->Amount,
                                            .TotalNumRewards = TotalNumRewards,
                                            .NextRewardIdx = opened + 1});
  }
};
REFLECT(CashbackPurchaseSucceedWindow, ui::Window, EndTime, Rewards, NumTakenRewards, TotalNumRewards, OnOkButtonClick)

AT(Bought, "Cashback", []() -> Task<> {
  // The news can be taken once; a second Bought without a new unlock finds null and opens nothing.
  auto data = Get<CashbackController>().TakeNews();
  if (!data) co_return;
  auto window = ui::Make<CashbackPurchaseSucceedWindow>(data);
  window->SetActive(true);
  // The step lasts until the window is gone, so what waits for it waits for the player to close
  // the window.
  co_await std::exchange(window, nullptr)->WhenDestroyed();
})

// Somebody else has bought something for the player. It counts like all he buys.
const story::LessonWord receipt("receipt for Gold", [](story::LessonCall call) {
  if (!Get<CashbackController>().GetEvent()) return;
  Get<model::ResourcesController>().Add(model::ResourceType::Gold, call.Get<int>(0),
                                        model::ResourceChangedReason::Tutorial);
  // Gold and reward are both given before Bought is reached, since the step at that moment needs
  // the news from this call. If all rewards are already unlocked, no news is left and no window
  // follows.
  Get<CashbackController>().TryUnlockNextReward();
  Detach(Reach(foundation::Moment::Bought));
});

// Whatever is bought says so while it runs; clothes in their own way.
[[maybe_unused]] const bool mark = shop::priceMarks.Add(
    "Receipt", [] { return Get<CashbackController>().GetEvent() ? "UI/CashbackIcons/CashbackInAppIcon" : ""; });

struct CashbackWardrobeIconAcquireDef : world::WardrobeItemAcquireDef {
  std::shared_ptr<world::WardrobeItemAcquireDef> Child;
  std::string GetAcquireText() const override { return Child->GetAcquireText(); }
  std::string GetAcquireIcon() const override {
    // The event is looked up on each call, so the icon goes back to that of Child once no event
    // runs.
    return Get<CashbackController>().GetEvent() ? "Icons/receipt" : Child->GetAcquireIcon();
  }
  Task<bool> Acquire() const override { return Child->Acquire(); }
  bool IsDirectAcquire() const override { return Child->IsDirectAcquire(); }
  bool IsAnnounced() const override { return Child->IsAnnounced(); }
};
REFLECT(CashbackWardrobeIconAcquireDef, world::WardrobeItemAcquireDef, Child)

}  // namespace

void CashbackEventDef::Open(const std::shared_ptr<live_events::IEventData>& data) const {
  // The cast is not checked at run time: data must belong to this kind of event, which holds
  // CashbackEventData.
  ui::Make<CashbackEventWindow>(std::static_pointer_cast<CashbackEventData>(data))->SetActive(true);
}

}  // namespace offers
