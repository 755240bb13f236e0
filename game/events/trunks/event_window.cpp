/*
 * Shows the event's page with its boxes, pictures, prizes and lamps, and plays back what has
 * changed since the player last looked. The data runs ahead of the page: the controller changes a
 * run first, while the window keeps its own Score and Paint, which trail behind. Update draws the
 * state as far as it has been shown. CatchUp then turns cards over, tells of ink, lights lamps and
 * presents prizes until both agree. RecentlyUnpackedLevels, UnappliedPaint and UnappliedDeltaScore
 * in the event's data hold what is still to be played.
 */
#include "game/meta/events/event_window.h"
#include "engine/async/waits.h"
#include "game/ads/ads_controller.h"
#include "game/analytics/resources.h"
#include "game/events/trunks/trunks.h"
#include "game/library/owned/rewarded_levels.h"
#include "game/meta/events/event_pictures.h"
#include "game/meta/events/great_prize.h"
#include "game/meta/main_screen/event_button.h"
#include "game/platform/localization.h"
#include "game/rewards/reward_windows.h"
#include "game/ui/motion/scroll_to.h"
#include "game/ui/motion/steps.h"
#include "game/ui/sound/sound_manager.h"
#include "game/ui/windows/history_window_manager.h"
#include "game/world/slots/preview_items.h"

namespace events {
namespace {

EVENT_BUTTON(BoscaScreenComponent, BoscaEventData)

BoscaController& Bosca() { return Get<BoscaController>(); }

// Furniture among rewards.
std::vector<std::string> ItemsIn(const model::Reward& reward) {
  // The icon name doubles as the item's name, since OnClick below hands this list to PreviewItems.
  // It stays empty when the reward holds no furniture.
  std::vector<std::string> items;
  for (auto* part : model::Unpack({reward}))
    if (TypeName(*part) == "SlotItemRewardDef") items.push_back(part->GetDefaultIconName());
  return items;
}

// A box on the boards.
struct BoscaChestItem : Context {
  const std::string Id, Skin;
  const int Drop;
  VariableContext<ui::HintData> Hint;
  const std::shared_ptr<meta::ChestPrice> Price = std::make_shared<meta::ChestPrice>();

  explicit BoscaChestItem(const BoscaChestDef& chest)
      : Id(chest.Id),
        Skin(chest.ItemSkin),
        Drop(chest.Drop),
        Hint(std::make_shared<rewards::HelpHint>(Bosca().DescribeChest(chest.Id, chest.Description))) {
    // Captures a copy of the id and not the box itself, so the callback does not depend on how
    // long this object lives.
    Price->Open = [id = Id](auto way) { return ShowBoscaChest(id, way); };
  }
};
REFLECT(BoscaChestItem, Context, Id, Skin, Drop, Hint, Price)

// One for each picture, along the edge of the stage.
struct BoscaLamp : Context, IPageContext {
  Property<bool> IsLit;
  BoscaLamp() : IPageContext("UI/ThirtyYears/Lamp") {}
};
REFLECT(BoscaLamp, Context, IsLit)

// What waits after so many pictures. A tap shows what it is.
struct BoscaPrizeItem : Context, IPageContext {
  const meta::TrackStepDef Def;
  std::string Icon, Text;
  Property<bool> IsTaken;

  explicit BoscaPrizeItem(const meta::TrackStepDef& step)
      : IPageContext("UI/ThirtyYears/Prize"),
        Def(step),
        Icon(GetIcon(*First(step.Reward))),
        Text(TextOf(*First(step.Reward))) {}
  // Searches the whole reward, although Icon and Text come from its first part alone. Without
  // furniture in it a tap does nothing.
  void OnClick() {
    if (auto items = ItemsIn(Def.Reward); !items.empty()) return Detach(world::PreviewItems(items, world::Price()));
  }

private:
  // A reward that unpacks to nothing makes at(0) throw, and then the item is not made.
  static const model::RewardDef* First(const model::Reward& reward) { return model::Unpack({reward}).at(0); }
  static std::string TextOf(const model::RewardDef& reward) {
    return reward.GetAmount() > 1 ? std::to_string(reward.GetAmount()) : "";
  }
};
REFLECT(BoscaPrizeItem, Context, Icon, Text, IsTaken, OnClick)

// What the page's view answers.
struct BoscaLevelsAcquired : IEvent {  // pictures from trunks are about to turn over: the first and the last of them
  int MinLevelIdx = 0, MaxLevelIdx = 0;
};
REFLECT(BoscaLevelsAcquired, IEvent, MinLevelIdx, MaxLevelIdx)
struct BoscaLevelUnlocked : IEvent {  // for ink
  int LevelIdx = 0;
};
REFLECT(BoscaLevelUnlocked, IEvent, LevelIdx)
struct BoscaScoreApplying : IEvent {  // in lamps
  // Sent before the lamps go on: a move from 3 to 5 carries 3, 5 and a delta of 2.
  int OldScore = 0, NewScore = 0, DeltaScore = 0, MaxScore = 0;
};
REFLECT(BoscaScoreApplying, IEvent, OldScore, NewScore, DeltaScore, MaxScore)
struct BoscaPaintIncreased : IEvent {
  int Delta = 0, OldAmount = 0, NewAmount = 0;
};
REFLECT(BoscaPaintIncreased, IEvent, Delta, OldAmount, NewAmount)
struct BoscaRewardTaken : IEvent {
  bool IsFinal = false;  // all lamps are lit
};
REFLECT(BoscaRewardTaken, IEvent, IsFinal)

struct BoscaPaintInfoWindow : ui::Window {
  BoscaPaintInfoWindow() : Window("UI/BoscaPaintInfoWindow/BoscaPaintInfoWindow") {}
};
REFLECT(BoscaPaintInfoWindow, ui::Window)

// The stage. Whenever it is seen again, it catches up with what has happened elsewhere: cards turn over, lamps go on.
// The player has all of it by then.
struct BoscaEventWindow : meta::EventWindow<BoscaEventData> {
  const std::string Name = platform::Localize("event." + Event->RecordDef->Id + ".name");
  Collection<BoscaChestItem> Chests;
  Collection<meta::EventPicture> Levels;
  Collection<BoscaLamp> Lamps;
  Collection<BoscaPrizeItem> Rewards;
  Collection<Context> Lights;  // both: each prize after as many lamps as it takes
  // Both start at what the player has already seen. With 7 pictures found and 2 of them not
  // applied, Score is 5; with 40 ink of which 15 is unapplied, Paint is 25.
  Property<int> Score{Bosca().GetAppliedScore()}, Paint{Event->Paint - Event->UnappliedPaint};
  Property<bool> HasPaintAd, HasAdTickets;
  const int PaintOfAd = Get<ads::AdsDef>().GetAmount(Get<BoscaDef>().PaintAdPlacementId);

  BoscaEventWindow() {
    for (auto& chest : Get<BoscaDef>().Chests) Chests.Add(std::make_shared<BoscaChestItem>(chest));
    for (auto& step : Def<BoscaEventDef>().Rewards) Rewards.Add(std::make_shared<BoscaPrizeItem>(step));
    // Must come before AddLamps, which is capped by the number of Levels and would add nothing
    // while there are none.
    ShowEventPictures(Levels, Def<BoscaEventDef>().LevelCategoryId, [this](auto& missing) { Buy(missing); });
    // Scores are totals, not distances. Prizes at 3 and 6 in a set of 8 pictures give 3 lamps, a
    // prize, 3 lamps, a prize and, from the call after the loop, 2 more lamps.
    for (auto prize : Rewards) {
      AddLamps(prize->Def.Score);
      Lights.Add(prize);
    }
    AddLamps(Levels.Count());
    // Update writes the window's own Paint and not the event's, so the handler does not set itself
    // off again.
    painted = Event->Paint.OnChange.Subscribe([this] { Update(); });  // an ad, a present
    Update();
    waiting = WaitForAds();
  }
  void OnPaintClick() { ui::Make<BoscaPaintInfoWindow>()->SetActive(true); }
  void OnPaintAdClick() { Detach(ToEnd(WatchPaintAd())); }

protected:
  // Draws the old state first, so that CatchUp has something to change before the player's eyes. A
  // run already under way is left alone, since two of them would both move Score.
  void OnActivated() override {
    Update();
    if (catchingUp.IsOver()) catchingUp = CatchUp();
  }
  void Dispose() override {
    auto& owned = Get<library::RewardedLevelsController>();
    if (auto* category = owned.GetCategoryDef(Def<BoscaEventDef>().LevelCategoryId)) owned.MarkAsSeen(*category);
  }

private:
  // Fills up to a total and never past the number of pictures, so a prize with too high a score
  // gets no lamps of its own beyond that.
  void AddLamps(int upTo) {
    while (Lamps.Count() < std::min(upTo, Levels.Count())) {
      Lamps.Add(std::make_shared<BoscaLamp>());
      Lights.Add(Lamps[Lamps.Count() - 1]);
    }
  }
  void Update() {
    UpdateEventPictures(Levels);
    // These pictures are owned already, but their cards stay face down until TurnOver takes them
    // off the list. Positions beyond the set are skipped, as saved ones may not fit the present
    // content.
    for (int place : Event->RecentlyUnpackedLevels)
      if (place < Levels.Count()) Levels[place]->IsFound = false;
    for (auto picture : Levels) {
      picture->Cost = Bosca().GetLevelCost(picture->Def);
      picture->CanAcquire = !picture->IsFound && Event->Paint >= picture->Cost;
    }
    for (auto chest : Chests) Update(*chest);
    // Prizes and lamps follow the window's Score, not the number of found pictures. At Score 5 the
    // lamps 0 to 4 are lit, and a prize at 6 is still open.
    for (auto prize : Rewards) prize->IsTaken = Score >= prize->Def.Score;
    for (int i = 0; i < Lamps.Count(); ++i) Lamps[i]->IsLit = i < Score;
    Paint = Event->Paint - Event->UnappliedPaint;
    UpdatePaintAd();
  }
  void UpdatePaintAd() {
    auto& ads = Get<ads::AdsController>();
    auto& placement = Get<BoscaDef>().PaintAdPlacementId;
    // The old value is kept to notice the moment an ad appears. WaitForAds comes here each second,
    // and UpdatePlacementShowInfo should run once per appearance, not on each pass.
    bool hadPaintAd = HasPaintAd;
    HasPaintAd = Get<BoscaController>().SellsChests() && ads.IsAdAvailable(placement);
    HasAdTickets = ads.TakesTicket(placement);
    if (HasPaintAd && !hadPaintAd) ads.UpdatePlacementShowInfo(placement);
  }

  void Update(BoscaChestItem& chest) {
    chest.Price->Update(Get<BoscaDef>().GetChestById(chest.Id).GetCost(), Event->GetOrCreateChest(chest.Id).Amount,
                        *Event, Get<BoscaController>().SellsChests());
  }
  // An ad may be there again while the page stays open.
  Task<> WaitForAds() {
    while (true) {
      co_await DelayReal(1);
      UpdatePaintAd();
      for (auto chest : Chests) {
        // A negative time means there is nothing to wait for. Once the time has come, a box still
        // priced in gold is refreshed; after its price has switched to another way, the check
        // leaves it alone.
        auto unlocks = chest->Price->AdAvailableTime.Value();
        bool isNews = unlocks >= 0 && unlocks <= Get<TimeProvider>().GetUtcTime();
        if (isNews && chest->Price->Way() == meta::ChestConditions::Gold) Update(*chest);
      }
    }
  }

  // Plays in a fixed order: cards, then ink, then lamps with their prizes. The prizes of a stretch
  // are applied before its lamps light, so leaving halfway costs the player no reward.
  Task<> CatchUp() {
    std::vector<ui::Step> steps;
    // minmax must not be given an empty range, hence the check. Positions 7, 2, 5 are announced as
    // 2 to 7, but are turned over in the order of the list.
    if (auto& come = Event->RecentlyUnpackedLevels; !come.empty()) {
      auto [first, last] = std::ranges::minmax(come);
      Detach(Emit(BoscaLevelsAcquired{.MinLevelIdx = first, .MaxLevelIdx = last}));
    }
    // Each step holds its own copy of the position, because TurnOver removes entries from this
    // very list.
    for (int place : Event->RecentlyUnpackedLevels) steps.push_back([this, place] { return TurnOver(place); });
    TellOfPaint(std::exchange(Event->UnappliedPaint, 0));
    if (!steps.empty()) co_await ui::ShowInTurn(std::move(steps));
    Update();
    // Asks anew after each stretch, so a picture bought meanwhile still counts. With 3 applied, 5
    // waiting and prizes at 5 and 10, it goes to 5, then to 8, and then gets -1.
    for (int next = Bosca().GetNextMilestone(); next >= 0; next = Bosca().GetNextMilestone()) {
      auto prizes = Bosca().TryApplyScore(next);
      int most = Bosca().GetMaxScore();
      Detach(
          Emit(BoscaScoreApplying{.OldScore = Score, .NewScore = next, .DeltaScore = next - Score, .MaxScore = most}));
      // Score stands still while the steps are collected, so their number makes up the difference:
      // from 3 to 5 there are two.
      for (steps.clear(); Score + std::ssize(steps) < next;) steps.push_back([this] { return LightLamp(); });
      co_await ui::ShowInTurn(std::move(steps));
      Score = next;
      Update();
      Detach(Emit(BoscaRewardTaken{.IsFinal = next >= most}));
      for (auto& prize : prizes) co_await Hand(prize);
    }
  }
  // Expects the ink to be in Event->Paint already: with 40 there and 15 come, it reports 25 to 40.
  // Zero or less is not reported.
  void TellOfPaint(int come) {
    if (come > 0)
      Detach(Emit(BoscaPaintIncreased{.Delta = come, .OldAmount = Event->Paint - come, .NewAmount = Event->Paint}));
  }
  Task<> TurnOver(int place) {
    // Removed before anything else, so that an Update during the pause does not turn the card
    // back, and a position without a card does not linger.
    std::erase(Event->RecentlyUnpackedLevels, place);
    if (place >= Levels.Count()) co_return;  // content has fewer by now
    BringIntoSight(*Levels[place]);
    Levels[place]->IsFound = true;
    ui::SoundManager::PlayEffect("reward-pop-" + std::to_string(1 + place % 4), ui::SoundChannelType::UI);
    co_await DelayReal(.28);
  }
  // Finds the card by the address of its picture, so it needs the object from Levels and not a
  // copy. Without a scene or a scroll view it does nothing.
  void BringIntoSight(const meta::EventPicture& picture) {
    auto* table = SceneObject() ? SceneObject()->GetBelow<ScrollView>() : nullptr;
    if (!table) return;
    for (auto* card : table->Object().AllBelow<ItemDataContext>())
      if (card->Context.get() == &picture) table->SetPosition(ui::PositionFor(card->Object(), *table));
  }
  Task<> LightLamp() {
    Score += 1;
    if (Score <= Lamps.Count()) Lamps[Score - 1]->IsLit = true;
    ui::SoundManager::PlayEffect("star-1", ui::SoundChannelType::UI);
    co_await DelayReal(.22);
  }
  // Only presents the prize, which TryApplyScore has given by now. The lambda keeps its own copy
  // for when the window is made.
  static Task<> Hand(model::Reward prize) {
    return meta::ShowGreatPrize(prize, "BoscaTemplateRewards", [prize] {
      auto window =
          ui::Make<rewards::RewardWindow>(platform::Localize("ui.common.reward"), rewards::SingleRewards(prize));
      window->NeedToPlayEffect = true;
      return window;
    });
  }

  // A tap on a picture that cannot be bought explains ink instead. The controller throws before
  // anything is queued; it does not list a bought picture as unpacked, so that is done here.
  void Buy(const meta::EventPicture& picture) {
    if (!picture.CanAcquire) return OnPaintClick();
    Bosca().AcquireLevel(picture.Def.Id);
    Event->RecentlyUnpackedLevels.push_back(picture.Index);
    Detach(Emit(BoscaLevelUnlocked{.LevelIdx = picture.Index}));
    if (catchingUp.IsOver()) catchingUp = CatchUp();
  }

  Task<> WatchPaintAd() {
    if (!HasPaintAd) co_return;
    // Cleared before the wait, so a second tap right away starts nothing. What the ad brought is
    // the difference in ink across the wait, and an ad that brought none is not announced.
    HasPaintAd = false;
    int before = Event->Paint;
    co_await Get<ads::AdsController>().UsePlacement(Get<BoscaDef>().PaintAdPlacementId,
                                                    model::ResourceChangedReason::BoscaChestPurchaseByAdTicket);
    TellOfPaint(Event->Paint - before);
    Update();
  }

  Subscription painted;
  // catchingUp also serves as the lock: OnActivated and Buy start a new run only when the last one
  // is over.
  Task<> catchingUp, waiting;
};
REFLECT(BoscaEventWindow, ui::Window, Event, Name, Chests, Levels, Lights, Score, Paint, HasPaintAd, PaintOfAd,
        HasAdTickets, OnPaintClick, OnPaintAdClick)

}  // namespace

std::vector<std::shared_ptr<Context>> MakeGreatPrize() {
  auto run = Bosca().GetEvent();
  // back() needs at least one step, hence the second check.
  if (!run || run->Def().Rewards.empty()) return {};
  auto prize = std::make_shared<BoscaPrizeItem>(run->Def().Rewards.back());
  // Replaces the amount with the applied score, so the text trails the found pictures until their
  // prizes are given.
  prize->Text = std::to_string(Bosca().GetAppliedScore()) + "/" + std::to_string(Bosca().GetMaxScore());
  return {prize};
}

void BoscaEventDef::Open(const std::shared_ptr<live_events::IEventData>&) const {
  // A page that exists already is left as it is, so repeated calls do not stack windows.
  if (!Get<ui::HistoryWindowManager>().GetWindow<BoscaEventWindow>()) ui::Make<BoscaEventWindow>()->SetActive(true);
}

}  // namespace events
