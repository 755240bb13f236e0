#include "engine/async/waits.h"
#include "engine/core/format.h"
#include "game/events/race/race.h"
#include "game/foundation/list_utils.h"
#include "game/library/pine_window.h"
#include "game/live_events/events_controller.h"
#include "game/meta/events/event_window.h"
#include "game/meta/rewards/sequental_rewards.h"
#include "game/meta/settings/nickname.h"
#include "game/platform/localization.h"
#include "game/ui/motion/steps.h"
#include "game/ui/windows/custom_window.h"
#include "game/ui/windows/loading_screen.h"

// The fence itself: a board for each painter, as high as what he has painted.
namespace events {

namespace {

using Users = std::vector<CreativeRaceUser>;

CreativeRaceController& Race() { return Get<CreativeRaceController>(); }

std::string HeadOf(const CreativeRaceUser& user) {
  constexpr const char* Heads[] = {"Jo", "Odile", "Ott", "Tobi", "Bibi", "Ploom", "Lund", "Ina", "Ona", "Wanda"};
  return std::string("Heads/") + Heads[std::hash<std::string>()(user.id) % std::size(Heads)];
}

struct LeaderboardItem : Context {
  std::string Head, Name;
  bool IsOwn = false;
  Property<int> Place, Score;
  Property<float> Share;  // of the highest one
  Property<std::string> Prize;
  std::shared_ptr<meta::RewardHint> RewardHint;  // what the place brings
  std::function<void()> changeName;              // of one's own
  void ChangeName() {
    if (changeName) changeName();
  }
};
REFLECT(LeaderboardItem, Context, Head, Name, IsOwn, Place, Score, Share, Prize, RewardHint, ChangeName)

struct CreativeRaceEventWindow : meta::EventWindow<CreativeRaceEventData> {
  Property<int> Cows;  // who look at the player's board: the more, the further it is to the front
  Property<float> Way;
  Property<bool> IsRegistered;
  Collection<LeaderboardItem> Boards;

  CreativeRaceEventWindow() : EventWindow("UI/CreativeRaceEventWindow/CreativeRaceEventWindow") {
    auto now = static_cast<double>(Get<TimeProvider>().GetUtcTime()), end = static_cast<double>(Event->EndTime);
    auto start =
        static_cast<double>(Get<live_events::EventsController>().History().GetLastStartedTime(Event->RecordDef->Id));
    Way = end > start ? static_cast<float>(std::clamp((now - start) / (end - start), 0., 1.)) : 0.f;
    Refresh();
    Detach(Race().UpdateEventState());
  }

  void Paint() {
    library::ShowPineWindow();
    Destroy();
  }
  void ShowInfo() { ui::Window::Open("CreativeRaceInfoWindow"); }
  void OnStartGiftButtonClick() {
    if (!Event->IsRegistered() && signing.IsOver()) signing = SignUp();
  }

protected:
  void OnActivated() override {
    if (Event->IsRegistered() && !std::exchange(isShown, true)) Detach(Show());
  }

private:
  // As it was when the player saw it last; what is new comes before his eyes.
  void Refresh() {
    IsRegistered = Event->IsRegistered();
    Boards.Clear();
    own = nullptr;
    auto& users = Event->Leaderboard;
    int place = FirstIndex(users, [](auto& user) { return user.id == Race().GetId(); });
    for (int i = 0; i < std::ssize(users); ++i) {
      auto board = std::make_shared<LeaderboardItem>();
      board->IsOwn = i == place;
      board->Head = board->IsOwn ? "Heads/Mira" : HeadOf(users[i]);
      board->Name = board->IsOwn ? Get<meta::PlayerNicknameController>().GetNickname() : users[i].nickname;
      board->Score = users[i].score;
      board->RewardHint = std::make_shared<meta::RewardHint>(Race().GetRewards(*Event, i + 1));
      if (board->IsOwn) {
        own = board;
        own->changeName = [this] { Detach(AskForName()); };
      }
      Boards.Add(board);
    }
    if (own && Event->Place < Event->LeaderboardSeenPlace) {
      auto before = std::ranges::find(Event->SeenLeaderboard, Race().GetId(), &CreativeRaceUser::id);
      if (before != Event->SeenLeaderboard.end()) own->Score = before->score;
      MoveOwn(Event->LeaderboardSeenPlace - 1);
    }
    Rank();
    Event->UnappliedScore = 0;
    Event->MarkAsSeen();
    if (std::ssize(users) >= Get<CreativeRaceDefs>().MinPlayersForMilestones)
      Event->TopSeenPlace =
          Event->TopSeenPlace > 0 ? std::min(Event->TopSeenPlace, Event->Place.Value()) : Event->Place.Value();
  }
  void MoveOwn(int to) {
    Boards.Remove(own);
    Boards.Insert(std::clamp(to, 0, Boards.Count()), own);
  }
  void Rank() {
    auto& defs = Get<CreativeRaceDefs>();
    int most = 1;
    for (auto board : Boards) most = std::max(most, board->Score.Value());
    for (int i = 0; i < Boards.Count(); ++i) {
      Boards[i]->Place = i + 1;
      Boards[i]->Share = static_cast<float>(Boards[i]->Score) / static_cast<float>(most);
      Boards[i]->Prize = defs.GetPrize(i + 1);
    }
    constexpr int PaintersForACow = 3;
    Cows = own ? (Boards.Count() - own->Place) / PaintersForACow : 0;
    Boards.SelectItem(Boards.IndexOf(own.get()));  // the view scrolls there
  }

  Task<> Show() {
    bool isOver = Event->IsEnded && Event->IsClosed;
    model::Rewards prizes;
    if (isOver) prizes = Race().Finish();  // before anything is shown of them
    if (own && own->Place != Event->Place) {
      co_await ui::ShowInTurn({[this] { return Climb(); }});
      MoveToPlace();  // also when that was too long for the player
    }
    if (isOver) co_await Give(std::move(prizes));
  }
  Task<> Climb() {
    constexpr float Before = .5f, After = .7f;  // seconds
    co_await Delay(Before);
    MoveToPlace();
    co_await Delay(After);
  }
  void MoveToPlace() {
    if (own->Place == Event->Place) return;
    own->Score = Event->Score;
    MoveOwn(Event->Place - 1);
    Rank();
  }

  Task<> Give(model::Rewards prizes) {
    auto& defs = Get<CreativeRaceDefs>();
    int place = Event->Place;
    auto gift = defs.GetPrize(place);
    auto text = place == 1 ? platform::Localize("event.LongFence.first")
                           : Format(platform::Localize("event.LongFence.other"), place);
    if (!prizes.empty()) {
      auto window = ui::Make<meta::SequentalRewardWindow>(
          std::move(prizes), gift.empty() ? defs.ConsolationPrizeTemplate : gift, std::move(text));
      window->SetActive(true);
      co_await window->WhenDestroyed();
      Race().MarkAsShown(*Event);
    }
    Destroy();
  }

  // ---- who comes for the first time ----

  Task<> AskForName() {
    if (auto window = ui::Window::Open("SettingsNicknameWindow")) co_await window->WhenDestroyed();
    if (own) Refresh();
  }
  Task<> SignUp() {
    auto& names = Get<meta::PlayerNicknameController>();
    if (!names.HasNickname()) co_await AskForName();
    if (!names.HasNickname()) co_return;
    auto result = co_await ui::RunWithLockScreen(Race().RegisterPlayer(), .2, .5);
    if (result == SigningUp::NoAnswer) co_return ui::Window::Open("CreativeRaceNoInternetWindow"), void();
    if (result == SigningUp::Refused) {
      auto window =
          ui::Make<ui::MessageWindow>("event.LongFence.name", "event.LongFence.taken", ui::BannerType::Failture);
      window->SetActive(true);
      co_await window->WhenDestroyed();
      co_return co_await AskForName();
    }
    auto gift = ui::Make<ui::GiveWindow>("UI/CreativeRaceRegisterRewardWindow/CreativeRaceRegisterRewardWindow",
                                         meta::SingleRewards(Get<CreativeRaceDefs>().RegisterReward));
    gift->SetActive(true);
    co_await gift->WhenDestroyed();
    Refresh();
    if (!std::exchange(isShown, true)) co_await Show();
  }

  std::shared_ptr<LeaderboardItem> own;
  bool isShown = false;
  Task<> signing;
};
REFLECT(CreativeRaceEventWindow, ui::Window, Event, Cows, Way, IsRegistered, Boards, Paint, ShowInfo,
        OnStartGiftButtonClick)

}  // namespace
}  // namespace events
