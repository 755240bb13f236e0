/*
 * Runs a timed party in which finished pictures bring sweets, and sweets make a row of pinatas
 * ready to be hit in order. One PinataEventData per run holds the state that the rules, the
 * windows, the home button and the testers' commands share. GetPictureRewards offers a candy
 * reward, applying it ends in AddCandy, and the growing total is compared with each step's
 * EventPointAmount. Sweets are not spent by opening: OpenedPinatas moves on instead, through
 * TakePinata, whether the player hits a pinata or Settle empties the rest. The steps come from
 * content and must not be empty.
 */
#include "engine/async/waits.h"
#include "game/analytics/funnel.h"
#include "game/analytics/resources.h"
#include "game/foundation/cheats.h"
#include "game/library/library_window.h"
#include "game/library/owned/level_window.h"
#include "game/library/owned/rewarded_levels.h"
#include "game/live_events/token_reward.h"
#include "game/meta/events/event_window.h"
#include "game/meta/main_screen/event_button.h"
#include "game/model/levels.h"
#include "game/model/reward_kinds.h"
#include "game/model/show_window.h"
#include "game/platform/localization.h"
#include "game/play/booster_model.h"
#include "game/rewards/reward_windows.h"
#include "game/state/game_state_controller.h"
#include "game/ui/motion/flight.h"
#include "game/ui/windows/hint_manager.h"

// Wanda turns ten. Each finished picture brings sweets, and three pinatas are ready to be hit when there are enough.
namespace events {
namespace {

struct PinataLevelRewardDef {
  int LevelSize = 0, CandyCount = 0;
};
REFLECT(PinataLevelRewardDef, void, LevelSize, CandyCount)

struct PinataDef {
  bool IsEnabled = false;
  int DefaultLevelRewardCandyCount = 0;
  std::vector<PinataLevelRewardDef> LevelRewards;  // by the picture's size

  // The first entry whose LevelSize equals the picture's size wins. There is no nearest match:
  // with entries for 20 and 40, a picture of 30 gets DefaultLevelRewardCandyCount.
  int CandiesFor(const model::LevelDef& picture) const {
    auto found = std::ranges::find(LevelRewards, static_cast<int>(picture.GetSize()), &PinataLevelRewardDef::LevelSize);
    return found == LevelRewards.end() ? DefaultLevelRewardCandyCount : found->CandyCount;
  }
};
REFLECT(PinataDef, void, IsEnabled, DefaultLevelRewardCandyCount, LevelRewards)
SECTION(PinataDef, "Pinata")

struct PinataStepRewardDef {
  // Counted from the start of the event, not from the pinata before. With goals of 5 and 10, the
  // second pinata takes five more sweets, not ten.
  int EventPointAmount = 0;  // sweets in all
  std::string FunnelStep;
  std::string Says;  // the key of what is said about the pinata
  model::Rewards Rewards;
};
REFLECT(PinataStepRewardDef, void, EventPointAmount, FunnelStep, Says, Rewards)

struct PinataEventSave : live_events::EventSave {  // as it is stored
  using Data = struct PinataEventData;
  bool IsStarted = false;
  // The running event keeps just a number of opened pinatas, so Save spreads it into flags and
  // Restore counts those that are true. An empty optional counts as not opened, like false.
  std::vector<std::optional<bool>> IsReceivedReward;  // for each pinata
  int CandyCount = 0, LastShownCandyCount = 0, FlownCandyCount = 0;
  std::vector<std::string> CompletedLevels;
};
struct PinataEventData : live_events::IEventData {
  Property<bool> IsStarted;  // the player knows of it
  // LastShownCandyCount is what the event window last showed. It is apart from FlownCandyCount,
  // since the player can be at home without going to the table.
  Property<int> CandyCount, LastShownCandyCount;
  Property<int> FlownCandyCount;             // that home has shown on their way to its button
  // Both how many are open and the index of the next one to hit, which holds because they open
  // strictly in order.
  Property<int> OpenedPinatas;               // one after the other
  std::vector<std::string> CompletedLevels;  // that have brought theirs

  using IEventData::IEventData;
  const std::vector<PinataStepRewardDef>& Steps() const;
  // The index must lie within Steps. Several can be ready at once: with goals of 5 and 10, twelve
  // sweets and none opened, both 0 and 1 are.
  bool IsReady(int index) const { return index >= OpenedPinatas && CandyCount >= Steps()[index].EventPointAmount; }
  // The bound is tested first, because IsReady would read past the end of Steps once all pinatas
  // are open.
  bool CanOpenPinata() const { return OpenedPinatas < std::ssize(Steps()) && IsReady(OpenedPinatas); }
  // When all are open this stays at the last goal: two steps and two opened give index 1, not 2.
  int NextGoal() const { return Steps()[std::min<std::size_t>(OpenedPinatas, Steps().size() - 1)].EventPointAmount; }
  int LastGoal() const { return OpenedPinatas == 0 ? 0 : Steps()[OpenedPinatas - 1].EventPointAmount; }

  // An empty levelId means the sweets came from something other than a picture; they count the
  // same, but no picture is marked as done.
  void AddCandy(int amount, const std::string& levelId) {
    auto& funnel = Get<analytics::FunnelController>();
    if (!levelId.empty()) {
      CompletedLevels.push_back(levelId);
      funnel.RegisterStep("PinataCompleteFirstLevel");
    }
    // The old total is kept so that a goal is reported by the addition that reaches it and not by
    // later ones. Going from 3 to 11 reaches both 5 and 10, so both steps are registered; from 11
    // on, neither is again.
    int before = CandyCount;
    CandyCount += amount;
    for (auto& step : Steps())
      if (before < step.EventPointAmount && step.EventPointAmount <= CandyCount) funnel.RegisterStep(step.FunnelStep);
  }
  PinataEventSave Save() const {
    std::vector<std::optional<bool>> opened(Steps().size(), false);
    // The minimum keeps the fill inside the vector if content now has fewer steps than were
    // opened. Three steps with one opened give true, false, false.
    std::fill_n(opened.begin(), std::min<std::size_t>(OpenedPinatas, opened.size()), true);
    return {{}, IsStarted, opened, CandyCount, LastShownCandyCount, FlownCandyCount, CompletedLevels};
  }
  void Restore(const PinataEventSave& save) {
    IsStarted = save.IsStarted;
    OpenedPinatas = static_cast<int>(std::ranges::count(save.IsReceivedReward, std::optional(true)));
    CandyCount = save.CandyCount;
    LastShownCandyCount = save.LastShownCandyCount;
    // Sweets already seen at the table should not fly at home after loading, so a smaller flown
    // count is raised: 0 flown and 7 shown become 7.
    FlownCandyCount = std::max(save.FlownCandyCount, save.LastShownCandyCount);
    CompletedLevels = save.CompletedLevels;
  }
  // The caller must have checked CanOpenPinata, as nothing is checked here. It marks the pinata as
  // open and returns the rewards without giving them; the reference points into the event's
  // definition, so it stays good after the count has moved.
  const model::Rewards& TakePinata() {
    OpenedPinatas += 1;
    return Steps()[OpenedPinatas - 1].Rewards;
  }
};
REFLECT(PinataEventSave, live_events::EventSave, IsStarted, IsReceivedReward, CandyCount, LastShownCandyCount,
        FlownCandyCount, CompletedLevels)
REFLECT(PinataEventData, live_events::IEventData, IsStarted, CandyCount, LastShownCandyCount, FlownCandyCount,
        OpenedPinatas, CompletedLevels)
SAVED_EVENTS(PinataEventData, "PinataEvents")

struct PinataSave {
  std::vector<PinataEventSave> EndedEvents;  // of older versions
};
REFLECT(PinataSave, void, EndedEvents)
struct EndedParties {
  // Writes an empty section on purpose. Restore has handed the old parties to EventsController,
  // and keeping them here as well would add them again at the next load.
  PinataSave Save() const { return {}; }
  void Restore(const PinataSave& save) {
    for (auto& party : save.EndedEvents) Get<live_events::EventsController>().AddEnded(party);
  }
};
SAVED_SECTION(EndedParties, "Pinata")

std::shared_ptr<PinataEventData> FindParty() { return meta::FindEvent<PinataEventData>(); }

struct PinataCandyRewardDef : live_events::TokenRewardDef<&PinataEventData::CandyCount> {
  // Stays empty when a product brings the sweets. AddCandy uses it to remember the picture, so
  // that it is paid once.
  std::string LevelId;  // of the picture that brings them
  std::string GetRewardType() const override { return "PinataCandy"; }
  std::string GetDefaultIconName() const override { return "PinataCandy"; }
  void AddTo(PinataEventData& run) const { run.AddCandy(Amount, LevelId); }
};
REFLECT(PinataCandyRewardDef, model::RewardDef, LevelId)
struct PinataCandyRewardApplier : live_events::TokenApplier<PinataCandyRewardDef> {
  // Sweets are wanted until the total reaches the last goal, even if pinatas are still unopened.
  // With a last goal of 10, a total of 8 gives true and 10 gives false; no party gives false too.
  std::optional<bool> IsNeeded(const PinataCandyRewardDef&) override {
    auto party = FindParty();
    return party && !party->IsEnded && party->CandyCount < party->Steps().back().EventPointAmount;
  }
};
REWARD_APPLIER(PinataCandyRewardApplier)

struct PinataEventDef : live_events::EventKind<PinataEventData> {
  // Needs at least one step, in rising order of EventPointAmount: back() is taken as the goal of
  // the whole party, and the steps are opened from the front.
  std::vector<PinataStepRewardDef> StepRewards;

  bool IsAtHome(const live_events::IEventData& data) const override {
    return static_cast<const PinataEventData&>(data).IsStarted;
  }
  // A picture counts once, and nothing goes beyond the last pinata.
  model::Rewards GetPictureRewards(const live_events::IEventData& data, const model::LevelDef& picture,
                                   bool) const override {
    auto& party = static_cast<const PinataEventData&>(data);
    // The offer is cut to what the last pinata still lacks. With a last goal of 10 and 8 sweets a
    // picture, the first brings 8, the second min(8, 2) = 2, and a third nothing. The picture is
    // not marked here but in AddCandy, so asking without applying the reward changes nothing.
    int room = StepRewards.back().EventPointAmount - party.CandyCount;
    if (!party.IsStarted || room <= 0 || std::ranges::count(party.CompletedLevels, picture.Id) > 0) return {};
    auto candies = std::make_shared<PinataCandyRewardDef>();
    candies->Amount = std::min(Get<PinataDef>().CandiesFor(picture), room);
    candies->LevelId = picture.Id;
    return {candies};
  }
  bool WaitsForPlayer(const live_events::IEventData& data) const override {
    return static_cast<const PinataEventData&>(data).CanOpenPinata();
  }
  // Opens what the player left unopened and returns the rewards in one list; giving them is up to
  // the caller. It changes the data as it goes, so a second call finds those pinatas open and does
  // not return their rewards again.
  model::Rewards Settle(live_events::IEventData& data) const override {
    auto& party = static_cast<PinataEventData&>(data);
    model::Rewards all;
    while (party.CanOpenPinata()) std::ranges::copy(party.TakePinata(), std::back_inserter(all));
    // A bag may hold more than the last pinata needs.
    int left = party.CandyCount - StepRewards.back().EventPointAmount;
    // With 13 sweets and a last goal of 10, left is 3 and GoldFor prices those three. Below the
    // last goal left is negative, and the sweets bring no gold.
    if (auto worth = left > 0 ? live_events::GoldFor("PinataCandy", left) : std::nullopt) {
      auto gold = std::make_shared<model::ResourceRewardDef>();
      gold->ResourceType = model::ResourceType::Gold;
      gold->Amount = *worth;
      all.push_back(std::move(gold));
      // The sold sweets are taken off, so that settling again would not pay for them twice.
      party.CandyCount -= left;
    }
    return all;
  }
  void Open(const std::shared_ptr<live_events::IEventData>&) const override { ui::Window::Open("PinataEventWindow"); }
};
REFLECT(PinataEventDef, live_events::EventDef, StepRewards)

const std::vector<PinataStepRewardDef>& PinataEventData::Steps() const {
  // Stands below PinataEventDef because the cast needs the complete type. Casting to a reference
  // throws std::bad_cast if the record belongs to another kind of event, and RecordDef and its
  // Event must be set before any goal is asked for.
  return dynamic_cast<const PinataEventDef&>(*RecordDef->Event).StepRewards;
}

struct PinataEventEnabledRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override { return Get<PinataDef>().IsEnabled; }
};
REFLECT(PinataEventEnabledRestrictionDef, model::RestrictionDef)
struct PinataEventRunningRestrictionDef : model::RestrictionDef {
  // Looks neither at IsStarted nor at IsEnded, so it also passes for a party the player has not
  // been told of.
  bool IsPasses() const override { return FindParty() != nullptr; }
};
REFLECT(PinataEventRunningRestrictionDef, model::RestrictionDef)

// ---- the page ----

// The bubble over a pinata says what hangs in it.
struct PinataRewardTooltip : rewards::RewardHint {
  std::string Says;
  explicit PinataRewardTooltip(const PinataStepRewardDef& step) : RewardHint(step.Rewards), Says(step.Says) {
    Path = "UI/PinataProgressWindow/BubbleWindow";
  }
};
REFLECT(PinataRewardTooltip, rewards::RewardHint, Says)

// The picture in one of them, large, until the player taps it.
Task<> LookAt(std::string levelId) {
  // The coroutine is detached by those who call it, so it takes the id by value and does not
  // depend on the card or window that was tapped. The id must name a known level, as the result is
  // dereferenced at once.
  auto window = ui::Make<library::PineLevelWindow>(*Get<library::RewardedLevelsController>().GetLevelDef(levelId));
  window->SetActive(true);
  co_await window->Tapped;
  window->Destroy();
}

struct PinataStartRewardPreview : IEvent {};  // the player has seen what there is
REFLECT(PinataStartRewardPreview, IEvent)

struct PinataPrize : ui::Given {
  // Counted from 0 in the order of the steps. It becomes part of the flight's target, so it must
  // match the place of the pinata in the event window.
  const int Pinata;  // in which it is
  PinataPrize(const model::Reward& reward, int pinata) : Given(reward), Pinata(pinata) {}
  void OnClick() {
    if (auto* picture = dynamic_cast<library::RewardedLevelRewardDef*>(Reward.get())) Detach(LookAt(picture->LevelId));
  }
  // A higher number comes earlier in the list: pictures, then boosters, then resources, then the
  // rest.
  int Priority() const {
    return dynamic_cast<library::RewardedLevelRewardDef*>(Reward.get()) ? 3
           : dynamic_cast<play::BoosterRewardDef*>(Reward.get())        ? 2
           : dynamic_cast<model::ResourceRewardDef*>(Reward.get())      ? 1
                                                                        : 0;
  }
};
REFLECT(PinataPrize, ui::Given, OnClick)

// The first look at all prizes, before they are hidden: each flies into its pinata.
struct PinataStartRewardsWindow : meta::EventWindow<PinataEventData> {
  Collection<PinataPrize> StartRewards;

  PinataStartRewardsWindow() : EventWindow("UI/PinataStartRewardsWindow/PinataStartRewardsWindow") {
    std::vector<std::shared_ptr<PinataPrize>> prizes;
    for (int pinata = 0; auto& step : Event->Steps()) {
      for (auto& reward : step.Rewards) prizes.push_back(std::make_shared<PinataPrize>(reward, pinata));
      ++pinata;
    }
    // The sort is stable, so prizes of one kind stay in the order of their pinatas. Gold from 0, a
    // brush from 1 and a picture from 2 become picture, brush, gold. Each card carries its own
    // pinata, so sorting does not change where it flies.
    std::ranges::stable_sort(prizes, std::greater(), &PinataPrize::Priority);
    StartRewards.SetItems(prizes);
  }
  void OnCollectStartRewardsClick() {
    // A second tap on a closing window would send all prizes flying again.
    if (IsDestroyed()) return;
    // The flights start where the cards lie on the screen, so this must come before Destroy. Items
    // with another kind of context are passed over.
    for (auto* card : SceneObject()->AllBelow<ItemDataContext>())
      if (auto prize = std::dynamic_pointer_cast<PinataPrize>(card->Context))
        ui::FlyReward(ui::MiddleOf(card->Object()), *prize->Reward, {}, Format("Pinata/{0}", prize->Pinata));
    Detach(Emit(PinataStartRewardPreview{}));
    Destroy();
  }
};
REFLECT(PinataStartRewardsWindow, ui::Window, StartRewards, OnCollectStartRewardsClick)

// One on its rope. It cracks while sweets come, and swings when it is hit; the third blow breaks it.
struct Pinata : Context {
  // Cracks runs from 0 to MostCracks, which is reached when the sweets reach the goal.
  static constexpr int MostCracks = 5, Blows = 3;
  Property<int> Cracks;
  Property<bool> IsReady, IsBroken;  // ready: it waits for a blow
  Collection<ui::Given> Gifts;
  std::shared_ptr<PinataRewardTooltip> Hint;
  std::function<void()> Hit;
  // Kept in the window's own object and not saved, so leaving the table after two blows means
  // starting again at zero.
  int blows = 0;
  void OnClick() { Hit(); }
};
REFLECT(Pinata, Context, Cracks, IsReady, IsBroken, Gifts, Hint, OnClick)

struct PinataEventWindow : meta::EventWindow<PinataEventData> {
  Property<int> Plates;  // how full the table is, two for each plate
  Property<bool> CanHit;
  Property<std::string> Text;
  Collection<Pinata> Pinatas;
  std::string LevelReward;  // what the picture in one of them looks like

  explicit PinataEventWindow(bool presentStartRewards = false)
      : EventWindow("UI/PinataProgressWindow/PinataProgressWindow"), isFirst(presentStartRewards) {
    for (auto& step : Event->Steps()) {
      auto pinata = std::make_shared<Pinata>();
      pinata->Hint = std::make_shared<PinataRewardTooltip>(step);
      for (auto& reward : step.Rewards) {
        pinata->Gifts.Add(std::make_shared<ui::Given>(reward));
        if (auto* picture = dynamic_cast<library::RewardedLevelRewardDef*>(reward.get())) {
          // The window has one preview button, so if several prizes are pictures, the last one
          // found is the one it shows.
          levelId = picture->LevelId;
          LevelReward = picture->GetPicture();
        }
      }
      // Count is read before Add, so it is the index this pinata is about to get. The lambda holds
      // the bare window pointer, so a pinata must not be clicked after its window is gone.
      pinata->Hit = [this, index = Pinatas.Count()] { Hit(index); };
      Pinatas.Add(std::move(pinata));
    }
    // Opening the window counts as seeing all sweets. This puts out HasUpdates on the home button
    // and keeps ShowPinataEventWindowDef from opening the window again for the same sweets.
    Event->LastShownCandyCount = Event->CandyCount;
    Update();
  }
  void OnLevelRewardPreviewButtonClick() { Detach(LookAt(levelId)); }
  void Paint() {
    library::ShowLibrary();
    Destroy();
  }

protected:
  void OnActivated() override {
    // The flag is cleared as it is read, so a later activation does not bring the first look back.
    if (std::exchange(isFirst, false)) ui::Make<PinataStartRewardsWindow>()->SetActive(true);
  }
  // Whoever leaves after the party leaves nothing on its rope.
  void Dispose() override {
    auto& events = Get<live_events::EventsController>();
    // An ended party is finished here, which settles what was not hit. A running one is completed
    // early, but only when its last pinata is open.
    if (isOver) events.Finish(Event);
    else if (Event->OpenedPinatas >= Pinatas.Count() && events.IsRunning(*Event))
      Detach(events.TryCompleteEvent(Event->RecordDef->Id));
  }

private:
  // Fixed when the window is made, so its texts and the way it closes agree even if the party ends
  // while it is open.
  const bool isOver = Event->IsEnded;
  bool isFirst;
  std::string levelId;

  void Update() {
    // Progress is measured between two goals. With goals of 5 and 10, one opened and 8 sweets,
    // from is 5, way is 5 and come is 3. When all are open both goals are the same, and the 1
    // avoids dividing by zero.
    int from = Event->LastGoal(), way = std::max(Event->NextGoal() - from, 1);
    int come = std::clamp(Event->CandyCount - from, 0, way);
    CanHit = Event->CanOpenPinata();
    for (int i = 0; i < Pinatas.Count(); ++i) {
      Pinatas[i]->IsBroken = i < Event->OpenedPinatas;
      // One pinata at most can be hit, even when the sweets are enough for more.
      Pinatas[i]->IsReady = CanHit && i == Event->OpenedPinatas;
      Pinatas[i]->Cracks = i == Event->OpenedPinatas ? come * Pinata::MostCracks / way : 0;
    }
    bool isAllOpen = Event->OpenedPinatas >= Pinatas.Count();
    // Multiplying first matters with whole numbers: 3 * 20 / 5 is 12, while 3 / 5 would already be
    // 0. The range is 0 to 20.
    Plates = isAllOpen ? 0 : come * 20 / way;
    // The order decides: an ended party with a pinata still to hit must ask for the blow, not say
    // that there is no reward. The last text names what is lacking, 5 - 3 = 2 in the example
    // above.
    if (isAllOpen) Text = platform::Localize("ui.pinata.complete.descr");
    else if (CanHit) Text = platform::Localize(isOver ? "ui.pinata.complete.reward.descr" : "ui.pinata.reward.descr");
    else if (isOver) Text = platform::Localize("ui.pinata.complete.noreward.descr");
    else Text = Format(platform::Localize("ui.pinata.descr"), way - come);
  }
  void Hit(int index) {
    // Blows on a closed or already broken pinata do nothing. After Break the index no longer
    // matches, so a fourth tap cannot take the next prize.
    if (index != Event->OpenedPinatas || !Event->CanOpenPinata()) return;
    if (++Pinatas[index]->blows == Pinata::Blows) Break();
  }
  void Break() {
    // The prizes are given and saved before the reward window opens, so closing the game on that
    // window does not lose them.
    auto& rewards = Event->TakePinata();
    Get<model::RewardsController>().ApplyAll(rewards, model::ResourceChangedReason::PinataOpened);
    Get<state::GameStateController>().Save("PinataRewards", true);
    Update();
    ui::Make<ui::GiveWindow>("UI/PinataRewardWindow/PinataRewardWindow", rewards)->SetActive(true);
  }
};
REFLECT(PinataEventWindow, ui::Window, Event, Plates, CanHit, Text, Pinatas, LevelReward,
        OnLevelRewardPreviewButtonClick, Paint)

// ---- at home ----

struct PinataEventItem : meta::EventButton<PinataEventData> {
  Property<std::string> Sweets;  // "33/60"
  Property<int> PinatasToOpen;   // that are ready
  Property<bool> HasUpdates;     // none is, but sweets have come since the player was at the table
  std::vector<Subscription> changes;

  explicit PinataEventItem(std::shared_ptr<PinataEventData> run) : EventButton("PinataEventItem", std::move(run)) {
    // These three are what Update reads. The subscriptions are kept in the item because their
    // handlers use its pointer.
    for (auto* count : {&Event->CandyCount, &Event->LastShownCandyCount, &Event->OpenedPinatas})
      changes.push_back(count->OnChange.Subscribe([this] { Update(); }));
    Update();
  }
  void Update() {
    Sweets = Format("{0}/{1}", Event->CandyCount.Value(), Event->NextGoal());
    int ready = 0;
    // Counts all pinatas with enough sweets, unlike the window, which lets one be hit at a time:
    // goals of 5 and 10 with 12 sweets show 2.
    for (int i = 0; i < std::ssize(Event->Steps()); ++i) ready += Event->IsReady(i);
    PinatasToOpen = ready;
    HasUpdates = ready == 0 && Event->CandyCount != Event->LastShownCandyCount;
  }
};
REFLECT(PinataEventItem, Context, Id, Event, Sweets, PinatasToOpen, HasUpdates, OnEventButtonClick)
EVENT_BUTTON_OF(PinataEventItem, PinataEventData)

struct ShowPinataStartWindowDef : model::ShowWindowActionDef {
  std::string GetDescription() const override { return "Показать окно старта пиньята эвента"; }
  std::shared_ptr<ui::Window> MakeWindow() const override {
    auto party = FindParty();
    // Asking for the window also starts the party, and from then on pictures bring sweets. A
    // second call finds IsStarted set and gives no window.
    if (!party || party->IsStarted || party->IsEnded) return nullptr;
    party->IsStarted = true;
    Get<state::GameStateController>().Save("PinataStarted");
    return ui::Make<PinataEventWindow>(true);
  }
};
REFLECT(ShowPinataStartWindowDef, model::ActionDef)

struct ShowPinataEventWindowDef : model::ShowWindowActionDef {
  std::string GetDescription() const override { return "Показать окно пиньята ивента"; }
  std::shared_ptr<ui::Window> MakeWindow() const override {
    auto party = FindParty();
    // A pinata that was ready when the player last left the table does not open the window by
    // itself; new sweets must have come since.
    bool isNews = party && !party->IsEnded && party->CanOpenPinata() && party->CandyCount != party->LastShownCandyCount;
    return isNews ? ui::Make<PinataEventWindow>() : nullptr;
  }
};
REFLECT(ShowPinataEventWindowDef, model::ActionDef)

struct FinishPinataEventDef : model::ShowWindowActionDef {
  std::string GetDescription() const override { return "Закончить пиньята ивент"; }
  std::shared_ptr<ui::Window> MakeWindow() const override {
    auto party = FindParty();
    // The party is not finished here but when this window closes, in its Dispose.
    return party && party->IsEnded ? ui::Make<PinataEventWindow>() : nullptr;
  }
};
REFLECT(FinishPinataEventDef, model::ActionDef)

void FlyCandies(int amount) {
  // This reward is only drawn in flight and never applied, so the total does not change.
  PinataCandyRewardDef candies;
  candies.Amount = amount;
  ui::FlyReward({}, candies, {}, "PinataEventItem");
}

// What has come since the player was last at home flies to the button.
struct ShowPinataScoreEarnedEffectActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показать очки заработанные в пиньята вечеринке"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto party = FindParty();
    int earned = party && party->IsStarted ? party->CandyCount - party->FlownCandyCount : 0;
    if (earned <= 0) co_return model::ActionResult::Skipped;
    // Noted before the flight, so running the step again during the delay finds nothing to show. A
    // total of 13 with 8 flown sends 5.
    party->FlownCandyCount = party->CandyCount;
    FlyCandies(earned);
    co_await Delay(1.2);
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ShowPinataScoreEarnedEffectActionDef, model::ActionDef)

Cheat AddCandies(int amount) {
  return {Format("Add {0} candies", amount), [amount] {
            if (auto party = FindParty()) party->AddCandy(amount, "");
          }};
}
void ResetParty() {
  auto party = FindParty();
  if (!party) throw std::logic_error("[Pinata] нет данных события");
  // Skips the start window, so that pictures bring sweets at once.
  party->IsStarted = true;
  // All four go back together: an old flown count above the new total would make earned negative
  // and hold back the next flights.
  party->CandyCount = party->LastShownCandyCount = party->FlownCandyCount = party->OpenedPinatas = 0;
  party->CompletedLevels.clear();
  Get<state::GameStateController>().Save("PinataEventReset", true);
}
CHEATS_AT(After("Cream"), "Pinata", AddCandies(1), AddCandies(5), AddCandies(15), {"Reset", ResetParty},
          {"Show Reward Effect", [] { FlyCandies(1); }})

}  // namespace
}  // namespace events
