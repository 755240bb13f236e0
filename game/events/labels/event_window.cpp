/*
 * Runs the page of a label event: a bar for each room, one label in hand, a line of waiting ones,
 * ads, and the windows for what was won. The run's data hold the truth, and the page copies them
 * into properties for the view. The first touch of a flap spends the ticket through Use, tearing
 * one leads to Take, and the last flap leads by PutAway to GoOn, which opens boxes, gives the
 * final reward and hands over the next label. These sequences share one task, going, and a new one
 * waits or is dropped while another runs.
 */
#include "game/meta/events/event_window.h"

#include "engine/async/waits.h"
#include "engine/core/format.h"
#include "engine/core/text.h"
#include "game/ads/ads_controller.h"
#include "game/analytics/resources.h"
#include "game/events/labels/labels.h"
#include "game/events/labels/offer.h"
#include "game/library/library_window.h"
#include "game/library/owned/rewarded_levels.h"
#include "game/live_events/settled_events.h"
#include "game/meta/events/event_pictures.h"
#include "game/meta/events/great_prize.h"
#include "game/meta/main_screen/event_button.h"
#include "game/model/economy/resources.h"
#include "game/play/shop_controller.h"
#include "game/rewards/reward_windows.h"
#include "game/state/game_state_controller.h"
#include "game/story/tutorial/tutorial_controller.h"
#include "game/ui/motion/flight.h"
#include "game/ui/sound/sound_manager.h"
#include "game/ui/windows/history_window_manager.h"

namespace events {
namespace {

EVENT_BUTTON(CreamScreenComponent, CreamEventData)

void Save(const char* reason, bool isImportant = false) { Get<state::GameStateController>().Save(reason, isImportant); }

const library::RewardedLevelCategoryDef* SetOf(const CreamEventData& run) {
  return Get<library::RewardedLevelsController>().GetCategoryDef(run.Def().LevelCategoryId);
}

struct CreamFlap : Context {
  const std::string Kind;  // which paper it is: parlour, garden or things
  Property<std::string> Icon, Text;
  Property<int> Rarity;
  Property<float> OpenProgress;  // from the view: how far it has come up
  Property<bool> IsShown, IsTorn, IsTaken;
  Property<Ref<Node>> Thing;  // from the view: it flies from there
  CreamTicketReward Behind;
  std::function<void()> Touched, Torn;

  CreamFlap(const std::string& room, float shownAt)
      : Kind(room.empty() ? "things" : ToLower(room)), IsShown(shownAt <= 0) {
    // Once set, IsShown stays: with a threshold of .3, a flap lifted to .35 and laid down again
    // still counts as shown.
    OpenProgress.OnChange.Always([this, shownAt] {
      if (OpenProgress >= shownAt) IsShown = true;
    });
  }
  // TakeNext sets both handlers, for the label in hand alone. A flap on the line has none, and
  // calling an empty std::function throws.
  void OnTouch() { Touched(); }
  void OnTear() { Torn(); }
  void Put(CreamTicketReward reward) {
    ui::Given given(reward.Reward);
    Icon = given.Icon;
    Text = given.AmountText->empty() ? "" : "+" + given.AmountText.Value();
    Rarity = static_cast<int>(reward.Rarity);
    Behind = std::move(reward);
  }
};
REFLECT(CreamFlap, Context, Kind, Icon, Text, Rarity, OpenProgress, IsShown, IsTorn, IsTaken, Thing, OnTouch, OnTear)

struct CreamLabel : Context {
  Collection<CreamFlap> Flaps;
  Property<bool> IsDone;
  bool isUsed = false;
  int taken = 0;  // flaps
  explicit CreamLabel(CreamEventData& run, int ahead = 0) {
    // A flap beyond the end of this list gets the threshold 1 and has to come up fully. With two
    // thresholds, that is the third flap.
    auto& shownAt = Get<CreamDef>().TicketRewardsOpenProgress;
    for (auto& slot : run.GetTicket(ahead).Slots)
      Flaps.Add(std::make_shared<CreamFlap>(run.OpenRoom(slot.GetRoom()),
                                            Flaps.Count() < std::ssize(shownAt) ? shownAt[Flaps.Count()] : 1));
  }
};
REFLECT(CreamLabel, Context, Flaps, IsDone)

struct CreamBox : Context {
  const float Place;  // on the bar, from 0 to 1
  Property<bool> IsOpen;
  explicit CreamBox(float place) : Place(place) {}
};
REFLECT(CreamBox, Context, Place, IsOpen)

// How much a room has.
struct CreamBar : Context {
  const std::string Id, Name;
  const int MaxScore;
  Property<int> Score;
  Collection<CreamBox> Boxes;

  CreamBar(const CreamEventData& run, const CreamBarDef& def)
      : Id(def.Id), Name(run.TextOf(def.Id)), MaxScore(def.GetMaxScore()) {
    // Milestone scores are steps and are summed on the way: steps of 10, 20 and 30 with a MaxScore
    // of 60 stand at about .17, .5 and 1.
    float sum = 0;
    for (auto& box : def.Milestones)
      Boxes.Add(std::make_shared<CreamBox>((sum += static_cast<float>(box.Score)) / static_cast<float>(MaxScore)));
  }
  void Show(const CreamProgressBarData& now) {
    Score = now.Score;
    for (int i = 0; i < Boxes.Count(); ++i) Boxes[i]->IsOpen = i < now.ClaimedRewards;
  }
};
REFLECT(CreamBar, Context, Id, Name, MaxScore, Score, Boxes)

// How many things lie behind a flap: "2 (78 %), 5 (22 %)".
std::string OddsOf(const CreamDef& def) {
  double all = 0;
  for (auto& one : def.ScoreRarities) all += one.Weight;
  std::string odds;
  // Each share is rounded by itself, so the sum can miss 100: three equal weights give 33 % each.
  for (auto& one : def.ScoreRarities)
    odds +=
        (odds.empty() ? "" : ", ") + Format("{0}\u00A0({1}\u00A0%)", one.Score, std::lround(100 * one.Weight / all));
  return odds;
}

struct CreamInfoWindow : meta::EventWindow<CreamEventData> {
  const std::string Name = Event->TextOf("name"), Text = Format(Event->TextOf("info"), OddsOf(Get<CreamDef>()));
  Collection<CreamBar> Bars;
  CreamInfoWindow() {
    for (auto& bar : Event->Progress().Bars) Bars.Add(std::make_shared<CreamBar>(*Event, bar));
  }
};
REFLECT(CreamInfoWindow, ui::Window, Event, Name, Text, Bars)

// What was in the boxes.
struct CreamLevelsWindow : meta::EventWindow<CreamEventData> {
  const std::string Name = Event->TextOf("name");
  Collection<meta::EventPicture> Pictures;
  CreamLevelsWindow() { meta::ShowEventPictures(Pictures, Event->Def().LevelCategoryId); }

protected:
  void OnActivated() override { meta::UpdateEventPictures(Pictures); }
  void Dispose() override {
    if (auto* set = SetOf(*Event)) Get<library::RewardedLevelsController>().MarkAsSeen(*set);
  }
};
REFLECT(CreamLevelsWindow, ui::Window, Event, Name, Pictures)

struct CreamPicturesReceived : IEvent {  // they are among the others now
  int Count = 0;
};
REFLECT(CreamPicturesReceived, IEvent, Count)

// Mr. Ott among his boxes. One label is in the player's hand, the others wait on the line. What is behind a flap is the
// player's and saved before it can be seen.
struct CreamEventWindow : meta::EventWindow<CreamEventData> {
  static constexpr int MostWaiting = 6;

  const std::string Name = Event->TextOf("name"), Prize = PrizeOf(*Event);
  Collection<CreamBar> Bars, Left, Right;  // all rooms, and those on either side of the prize
  Property<std::string> AdRoom;            // which gets something for an ad; none: ""
  Collection<CreamLabel> InHand, Line;
  Property<bool> HasLabels, CanSkip, HasTicketAd, HasAdTickets, HasNewPictures;
  Property<std::string> LastPicture;       // what the one from the last box looks like
  Property<std::string> PicturesProgress;  // "1/6" were found
  const int Price = Event->Def().TicketPrice, ScoreOfAd = Get<CreamDef>().ScoreAd.RewardAmount;
  const int LabelsOfAd = Get<ads::AdsDef>().GetAmount(Get<CreamDef>().AdPlacementId);

  CreamEventWindow() {
    auto& rooms = Event->Progress().Bars;
    for (auto& room : rooms) {
      // The same bar goes into Bars and into one side, so an update through Bars reaches both. The
      // first half, rounded up, goes left: of 5 rooms, 3 left and 2 right.
      auto bar = std::make_shared<CreamBar>(*Event, room);
      (Bars.Count() < (std::ssize(rooms) + 1) / 2 ? Left : Right).Add(bar);
      Bars.Add(std::move(bar));
    }
    // Each change of the count hangs the line anew. In the constructor isReady is still false, so
    // the Hang below hands out no label yet.
    counted = Event->TicketsCount.OnChange.Subscribe([this] { Hang(); });
    ShowScores();
    Hang();
  }

  void Skip() {
    if (Event->TicketsCount > 0 && going.IsOver()) going = TearAllAndGoOn();
  }
  void BuyLabel() {
    auto& resources = Get<model::ResourcesController>();
    if (!resources.HasEnough(model::ResourceType::Gold, Price))
      return play::OpenShop(model::ResourceType::Gold, "CreamEventWindow");
    resources.Spend(model::ResourceType::Gold, Price, model::ResourceChangedReason::CreamTicketGold);
    CreamTicketRewardDef label;
    label.Amount = 1;
    Get<model::RewardsController>().Apply(label, model::ResourceChangedReason::CreamTicketGold);
    Save("CreamTicketGold");
  }
  void WatchForLabel() { Detach(ToEnd(WatchAd(Get<CreamDef>().AdPlacementId, ""))); }
  void WatchForScore() {
    // The room is passed by value, for WatchAd empties AdRoom before it waits.
    if (!AdRoom.Value().empty()) Detach(ToEnd(WatchAd(Get<CreamDef>().ScoreAd.PlacementId, AdRoom)));
  }
  void ShowPictures() { ui::Make<CreamLevelsWindow>()->SetActive(true); }
  void ShowInfo() { ui::Make<CreamInfoWindow>()->SetActive(true); }
  void Paint() {
    library::ShowLibrary();
    Destroy();
  }

protected:
  void OnActivated() override {
    // Activated in the midst of a sequence, the page leaves it alone; else two of them could hand
    // over labels at once.
    if (going.IsOver()) going = Arrive();
  }

private:
  static std::string PrizeOf(const CreamEventData& run) {
    auto parts = model::Unpack({run.Progress().FinalReward});
    return parts.empty() ? "" : GetIcon(*parts[0]);
  }
  void ShowScores() {
    for (auto bar : Bars) bar->Show(Event->Bar(bar->Id));
    auto* set = SetOf(*Event);
    HasNewPictures = set && Get<library::RewardedLevelsController>().HasNewLevels(*set);
    auto found = set ? Get<library::RewardedLevelsController>().GetNumAcquiredLevels(*set) : 0;
    PicturesProgress = set ? Format("{0}/{1}", found, std::ssize(set->Levels)) : "";
    library::RewardedLevelRewardDef last;
    last.LevelId = Event->LastReceivedPicture.Value();
    LastPicture = last.LevelId.empty() ? "" : last.GetPicture();
  }
  // One at a time: points for a room, or a label for whoever has none left.
  void ShowAds() {
    auto& ads = Get<ads::AdsController>();
    auto& def = Get<CreamDef>();
    // Read before they are overwritten: UpdatePlacementShowInfo is called when an offer appears,
    // not at each refresh of one that already stands.
    bool hadTicketAd = HasTicketAd, hadRoom = !AdRoom->empty();
    HasTicketAd = !HasLabels && ads.IsAdAvailable(def.AdPlacementId);
    // GetScoreAdBar may draw a new room and store it in the run, so it isn't asked while a label
    // is on offer.
    AdRoom = HasTicketAd ? std::string() : Event->GetScoreAdBar();
    auto& placement = HasTicketAd ? def.AdPlacementId : def.ScoreAd.PlacementId;
    HasAdTickets = ads.TakesTicket(placement);
    if (HasTicketAd ? !hadTicketAd : !hadRoom && !AdRoom->empty()) ads.UpdatePlacementShowInfo(placement);
  }

  // As many labels hang there as the player has.
  void Hang() {
    auto& def = Get<CreamDef>();
    // A label in hand whose ticket isn't spent is still in TicketsCount, so it is taken off. With
    // 3 tickets and such a label, 2 hang on the line; after its first touch 2 tickets are left,
    // unused is 0 and the line stays at 2.
    int unused = InHand.Count() > 0 && !InHand[0]->isUsed;
    // This becomes -1 when TearAll spends the last ticket with an untouched label still in hand,
    // hence the lower bound of 0 in the loop below.
    int waiting = std::min(Event->TicketsCount - unused, MostWaiting);
    while (Line.Count() > std::max(waiting, 0)) Line.Remove(Line.Count() - 1);
    while (Line.Count() < waiting) Line.Add(std::make_shared<CreamLabel>(*Event, Line.Count() + unused));
    HasLabels = InHand.Count() > 0 || waiting > 0;
    CanSkip = Event->TicketsCount >= def.TicketsForSkip && torn >= def.OpenedTicketsForSkip;
    // Serves tickets that come while the page is idle; GoOn calls TakeNext itself. TakeNext calls
    // back here, and that ends because the hand is then full.
    if (HasLabels && InHand.Count() == 0 && going.IsOver() && isReady) TakeNext();
  }
  void TakeNext() {
    if (InHand.Count() > 0 || Event->TicketsCount <= 0) return;
    auto label = std::make_shared<CreamLabel>(*Event);
    for (int i = 0; i < label->Flaps.Count(); ++i) {
      // The label is looked up in the hand: flaps that captured the shared pointer of their own
      // label would keep it alive for good.
      label->Flaps[i]->Touched = [this] { Use(*InHand[0]); };
      label->Flaps[i]->Torn = [this, i] { Detach(Take(InHand[0], InHand[0]->Flaps[i])); };
    }
    InHand.Add(std::move(label));
    Hang();
  }

  void Use(CreamLabel& label) {
    // The flag is set first because spending the ticket changes TicketsCount and so calls Hang,
    // which would still subtract this label and take one too many off the line.
    if (std::exchange(label.isUsed, true)) return;
    torn += 1;
    auto behind = Event->UseTicket();
    // One touch fills the whole label, not just the touched flap, as the ticket is drawn in one
    // go. If the counts differ, the smaller one bounds the loop.
    for (int i = 0; i < label.Flaps.Count() && i < std::ssize(behind); ++i) label.Flaps[i]->Put(behind[i]);
  }

  // It can be looked at, and flies to where it belongs.
  Task<> Take(std::shared_ptr<CreamLabel> label, std::shared_ptr<CreamFlap> flap) {
    // Set before the first wait, so that TearAll leaves out a flap whose thing is already on show.
    flap->IsTorn = true;
    ui::SoundManager::PlayEffect("reward-pop-" + std::to_string(1 + flap->Rarity), ui::SoundChannelType::UI);
    co_await DelayReal(flap->Rarity > 0 ? .75 : .5);
    Fly(*flap);
    flap->IsTaken = true;
    // Several flaps can be waiting above at once, so each counts itself when it is done: of three,
    // the first two stop here and the last goes on.
    if (++label->taken < label->Flaps.Count()) co_return;
    co_await Until([this] { return going.IsOver(); });
    // While this waited, TearAll may have cleared the hand and GoOn put another label there; then
    // there is no label of ours to put away.
    if (InHand.Count() > 0 && InHand[0] == label) going = PutAway();
  }
  void Fly(const CreamFlap& flap) {
    auto reward = flap.Behind.Reward;
    if (!reward || !flap.Thing.Value()) return;
    ui::FlyReward(ui::MiddleOf(*flap.Thing.Value()), *reward, Landing(*reward));
  }
  std::function<void(int)> Landing(const model::RewardDef& reward) {
    for (int i = 0; i < Bars.Count(); ++i)
      if (Bars[i]->Id == reward.GetGroupId())
        return [bar = Bars[i], run = Event](int share) {
          // Capped at the run's score, since ShowScores may have moved the bar already. From 10
          // with a true score of 14, two shares of 3 lead to 13 and then 14. The closure holds the
          // bar and the run, not the window.
          bar->Score = std::min(bar->Score + share, run->Bar(bar->Id).Score);
        };
    return {};
  }
  Task<> PutAway() {
    InHand[0]->IsDone = true;
    co_await DelayReal(.28);
    InHand.Clear();
    co_await GoOn();
  }

  Task<> Arrive() {
    co_await DelayReal(.3);  // no other window opens before this one stands
    co_await GoOn();
  }
  // Opens the boxes that are reached, then hands over the next label.
  Task<> GoOn() {
    if (!Event->FindMilestones().empty()) {
      co_await DelayReal(.8);  // what flies there has landed
      co_await OpenBoxes();
    }
    // Has to follow the boxes, because the final reward requires all milestones to be claimed. It
    // comes out once; after that the result is null.
    if (auto last = Event->TakeFinalReward()) {
      Get<model::RewardsController>().ApplyAll({last}, model::ResourceChangedReason::CreamFinalReward);
      Save("CreamFinalReward", true);
      co_await meta::ShowGreatPrize(last, "UI/" + Event->RecordDef->Id, [this, last] { return MakeBox(last); });
    }
    if (Event->HasReceivedFinalReward) co_return co_await End();
    isReady = true;
    ShowScores();
    TakeNext();
    // TakeNext hangs the line only if it took a label. With none left, this call brings HasLabels
    // up to date, which ShowAds and the offer below go by.
    Hang();
    ShowAds();
    if (!HasLabels) OfferTickets();
  }
  Task<> OpenBoxes() {
    // All boxes are claimed, applied and saved before the first window opens, so the windows
    // merely show what the player already has.
    auto boxes = Event->TakeMilestones();
    for (auto& box : boxes) {
      auto reason = box.IsLast ? model::ResourceChangedReason::CreamFinalMilestoneRewards
                               : model::ResourceChangedReason::CreamMilestoneRewards;
      Get<model::RewardsController>().ApplyAll({box.Reward}, reason, box.BarId);
    }
    Save("CreamMilestoneRewards");
    ShowScores();
    for (auto& box : boxes) co_await Give(MakeBox(box.Reward));
    // Counts boxes, not pictures: one box with two pictures adds 1.
    auto pictures = std::ranges::count_if(boxes, [](auto& box) { return HasPicture(box.Reward); });
    if (pictures > 0) Detach(Emit(CreamPicturesReceived{.Count = static_cast<int>(pictures)}));
  }
  static bool HasPicture(const model::Reward& reward) {
    return std::ranges::any_of(model::Unpack({reward}), [](auto* part) {
      return dynamic_cast<const library::RewardedLevelRewardDef*>(part) != nullptr;
    });
  }
  std::shared_ptr<ui::Window> MakeBox(const model::Reward& reward) {
    return MakeCards("UI/CreamPictureRewardsWindow/CreamPictureRewardsWindow", rewards::SingleRewards(reward));
  }
  std::shared_ptr<ui::Window> MakeCards(std::string view, const model::Rewards& things) {
    return ui::Make<ui::GiveWindow>(std::move(view), things, [this, self = weak_from_this()](auto& reward, int share) {
      if (self.expired()) return;  // the last things land after the page has closed
      if (auto land = Landing(reward)) land(share);
    });
  }
  static Task<> Give(std::shared_ptr<ui::Window> window) {
    window->SetActive(true);
    co_await window->WhenDestroyed();
  }

  // All at once.
  Task<> TearAll() {
    // The rewards of a touched label are applied already, so its closed flaps are just listed. An
    // untouched one has no rewards behind its flaps yet; its ticket is still in the count and is
    // used below.
    model::Rewards things;
    for (auto label : InHand)
      for (auto flap : label->Flaps)
        if (flap->Behind.Reward && !flap->IsTorn) things.push_back(flap->Behind.Reward);
    // The count is read once at the start, so tickets that might come in as rewards meanwhile are
    // not torn by this loop.
    for (int left = Event->TicketsCount; left > 0; --left)
      for (auto& one : Event->UseTicket()) things.push_back(one.Reward);
    InHand.Clear();
    co_await Give(MakeCards("UI/LeftLuggage/AllTorn", model::Group(things)));
  }
  Task<> TearAllAndGoOn() {
    co_await TearAll();
    co_await GoOn();
  }

  // No box is shut. What is still on the line is torn, and Mr. Ott goes home.
  Task<> End() {
    if (Event->TicketsCount > 0) co_await TearAll();
    // Leave is static, has its own copy of the id and isn't kept in going, so it needs nothing of
    // the window that it closes.
    Detach(Leave(Event->RecordDef->Id));
  }
  static Task<> Leave(std::string id) {  // which closes this window
    bool isOver = co_await Get<live_events::EventsController>().TryCompleteEvent(id);
    auto& farewell = isOver ? Get<CreamDef>().FinalRewardEventEndFsm : Get<CreamDef>().FinalRewardFsm;
    if (!farewell.empty()) co_await Get<story::TutorialController>().PlayFsm(farewell);
  }

  Task<> WatchAd(std::string placement, std::string room) {
    HasTicketAd = false;
    AdRoom = "";  // until the page has shown what it has brought: a second tap may follow at once
    auto view = co_await Get<ads::AdsController>().UsePlacement(
        placement, room.empty() ? model::ResourceChangedReason::GetCreamTicketByAdTicket
                                : model::ResourceChangedReason::GetCreamScoreByAdTicket);
    // Comes before the test for a destroyed window: points for a viewed ad count even if the page
    // has gone meanwhile.
    if (view.Status == ads::AdStatus::Viewed && !room.empty()) AddScoreOfAd(room);
    if (!IsDestroyed() && going.IsOver()) going = Arrive();
  }
  // It counts for this run. If that has ended meanwhile, a box that is full now comes with what the run has left.
  void AddScoreOfAd(const std::string& room) {
    using enum model::ResourceChangedReason;
    if (FindLuggage() == Event) {
      CreamScoreRewardDef score;
      score.BarId = room;
      score.Amount = ScoreOfAd;
      Get<model::RewardsController>().Apply(score, CreamScoreAd);
    } else {
      Event->AddScore(room, ScoreOfAd);
      live_events::SettleAgain(Event);
    }
    Save("CreamScoreAd");
  }

  void OfferTickets() {
    // The tutorial is tested first, so an offer held back by it isn't marked as made and can still
    // come later.
    if (!ui::IsTutorialPlaying() && !std::exchange(hasOffered, true)) ShowTicketsOffer();
  }

  int torn = 0;                              // since the player came
  bool hasOffered = false, isReady = false;  // all that was news has been shown
  Subscription counted;
  // The sequence that runs now: Arrive, PutAway or TearAllAndGoOn. Whoever starts one has to see
  // that the last is over.
  Task<> going;
};
REFLECT(CreamEventWindow, ui::Window, Event, Name, Prize, Left, Right, AdRoom, InHand, Line, HasLabels, CanSkip,
        HasTicketAd, HasAdTickets, HasNewPictures, LastPicture, PicturesProgress, Price, ScoreOfAd, LabelsOfAd, Skip,
        BuyLabel, WatchForLabel, WatchForScore, ShowPictures, ShowInfo, Paint)

}  // namespace

void CreamEventDef::Open(const std::shared_ptr<live_events::IEventData>&) const {
  if (!Get<ui::HistoryWindowManager>().GetWindow<CreamEventWindow>()) ui::Make<CreamEventWindow>()->SetActive(true);
}

}  // namespace events
