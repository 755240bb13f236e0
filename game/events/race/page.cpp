/*
 * Shows the race as a row of boards and plays what has happened since the last look. Refresh
 * builds the boards from the event's leaderboard and, if the player has climbed, puts a second
 * board where he stood. The first activation after registration then runs ShowNews, which lets him
 * climb and, once the race is over, gives the prizes and closes the page. Who isn't registered
 * goes through SignUp instead, which ends with the whole fence being shown.
 */
#include "engine/async/waits.h"
#include "engine/core/format.h"
#include "game/events/race/boards.h"
#include "game/foundation/list_utils.h"
#include "game/library/library_window.h"
#include "game/live_events/events_controller.h"
#include "game/meta/events/event_window.h"
#include "game/meta/settings/nickname.h"
#include "game/model/conditional_flags.h"
#include "game/platform/localization.h"
#include "game/rewards/sequental_rewards.h"
#include "game/ui/motion/steps.h"
#include "game/ui/windows/custom_window.h"
#include "game/ui/windows/lock_screen.h"

// The fence itself: a board for each painter, as high as what he has painted.
namespace events {

namespace {

CreativeRaceController& Race() { return Get<CreativeRaceController>(); }

// The hash picks one of ten heads, so a painter keeps his for as long as the game runs, and
// several may share one: a hash of 47 gives index 7, "Ina".
std::string HeadOf(const CreativeRaceUser& user) {
  constexpr const char* Heads[] = {"Jo", "Odile", "Ott", "Tobi", "Bibi", "Ploom", "Lund", "Ina", "Ona", "Wanda"};
  return std::string("Heads/") + Heads[std::hash<std::string>()(user.id) % std::size(Heads)];
}

struct CreativeRaceEventWindow : meta::EventWindow<CreativeRaceEventData> {
  Property<int> Cows;  // who look at the player's board: the more, the further it is to the front
  Property<float> Way;
  Property<bool> IsRegistered;
  Collection<LeaderboardItem> Boards;
  VariableContext<LeaderboardItem> PlayerItem;
  Property<bool> PlayerItemIsAbove, PlayerItemIsBelow;  // it is out of sight, towards the first or the last place

  CreativeRaceEventWindow() {
    auto now = static_cast<double>(Get<TimeProvider>().GetUtcTime()), end = static_cast<double>(Event->EndTime);
    auto start =
        static_cast<double>(Get<live_events::EventsController>().History().GetLastStartedTime(Event->RecordDef->Id));
    // The part of the race that has passed, from 0 to 1: from 1000 to 3000, at 1500, it is .25.
    // Times that make no span give 0 instead of a division by zero.
    Way = end > start ? static_cast<float>(std::clamp((now - start) / (end - start), 0., 1.)) : 0.f;
    Refresh();
    // Not waited for; the page stands at once with what is already known.
    Detach(Race().UpdateEventState());
  }

  void Paint() {
    library::ShowLibrary();
    Destroy();
  }
  void ShowInfo() { ui::Window::Open("CreativeRaceInfoWindow"); }
  void ShowOwn() { Show(PlayerItem.Value()); }
  void OnStartGiftButtonClick() {
    // Another click while the signing goes on does nothing.
    if (!Event->IsRegistered() && signing.IsOver()) signing = SignUp();
  }

protected:
  void OnActivated() override {
    // The window may be activated again when one above it closes, so the news comes only once.
    // While the signing runs it is held back, as SignUp has a show of its own.
    if (Event->IsRegistered() && signing.IsOver() && !std::exchange(isShown, true)) Detach(ShowNews());
  }

private:
  bool IsOver() const { return Event->IsEnded && Event->IsClosed; }

  // Shows the page as the player saw it last; what is new comes before his eyes.
  void Refresh() {
    IsRegistered = Event->IsRegistered();
    Boards.Clear();
    // Its board has just gone with the others.
    former = nullptr;
    auto& users = Event->Leaderboard;
    int first = Event->FirstPlace();
    // The list needn't begin with the winner: if the first place in it is 4, the board with index
    // 2 gets place 6.
    for (int i = 0; i < std::ssize(users); ++i) Boards.Add(MakeBoard(users[i], first + i));
    auto own = std::ranges::find(users, Race().GetId(), &CreativeRaceUser::id);
    // Boards and users still have the same indices here; the former board, which shifts them, is
    // put in afterwards.
    PlayerItem = own == users.end() ? nullptr : Boards[static_cast<int>(own - users.begin())];
    // A smaller place is a better one, so this is true only after a climb.
    if (PlayerItem && Event->Place < Event->LeaderboardSeenPlace && !IsOver()) PutWhereHeStood();

    constexpr int PaintersForACow = 3;
    Cows = PlayerItem ? (first + Boards.Count() - 1 - PlayerItem->Place) / PaintersForACow : 0;
    ShowFirst();
    Event->UnappliedScore = 0;
    // The seen place and the seen boards are needed above, so marking comes after them.
    Event->MarkAsSeen();
    // Keeps the best place seen, with 0 for none yet: 4 stays 4 when the player is now 6th, while
    // 0 becomes 6. With too few painters it isn't touched.
    if (std::ssize(users) >= Get<CreativeRaceDefs>().MinPlayersForMilestones)
      Event->TopSeenPlace =
          Event->TopSeenPlace > 0 ? std::min(Event->TopSeenPlace, Event->Place.Value()) : Event->Place.Value();
  }
  std::shared_ptr<LeaderboardItem> MakeBoard(const CreativeRaceUser& user, int place) {
    // Needs a leaderboard with somebody in it, which both callers make sure of. The 1 keeps the
    // division below possible while nobody has a score; 30 against a best of 120 gives a share of
    // .25.
    int most = std::max(1, std::ranges::max(Event->Leaderboard, {}, &CreativeRaceUser::score).score);
    auto board = std::make_shared<LeaderboardItem>();
    board->IsOwn = user.id == Race().GetId();
    board->Head = board->IsOwn ? "Heads/Mira" : HeadOf(user);
    board->Name = board->IsOwn ? Get<meta::PlayerNicknameController>().GetNickname() : user.nickname;
    board->Place = place;
    board->Score = user.score;
    board->Share = static_cast<float>(user.score) / static_cast<float>(most);
    board->Prize = Get<CreativeRaceDefs>().GetPrize(place);
    board->RewardHint = TellPrizes(*Event, place);
    if (board->IsOwn) board->changeName = [this] { Detach(AskForName("SettingsNicknameWindow")); };
    return board;
  }
  // Behind those whom he has overtaken since. His new board is still to come.
  void PutWhereHeStood() {
    auto before = std::ranges::find(Event->SeenLeaderboard, Race().GetId(), &CreativeRaceUser::id);
    // Without an old board there is no climb, and the new one stays visible.
    if (before == Event->SeenLeaderboard.end()) return;
    former = MakeBoard(*before, -1);
    PlayerItem->IsHidden = true;
    // The new board already stands further ahead and shifts the overtaken ones by one, hence the +
    // 1. From place 8 to 5, with the list beginning at 1, the old board gets index 8, right behind
    // the painter who is 8th now.
    Boards.Insert(std::min(Event->LeaderboardSeenPlace - Event->FirstPlace() + 1, Boards.Count()), former);
  }

  // The judges come from the far end once the race is over.
  void ShowFirst() {
    if (IsOver() && Boards.Count() > 0) Show(Boards[Boards.Count() - 1]);
    else Show(former ? former : PlayerItem.Value());
  }
  void Show(const std::shared_ptr<LeaderboardItem>& board) {  // the view follows what is selected
    // Clears the selection first, so that choosing the same board again is a change, too.
    Boards.SelectItem(-1);
    Boards.SelectItem(Boards.IndexOf(board.get()));
  }

  Task<> ShowNews() {
    bool isOver = IsOver();
    model::Rewards prizes;
    if (isOver) prizes = Race().Finish();  // before anything is shown of them
    co_await NextFrame();                  // the boards stand
    ShowFirst();
    if (former) {
      co_await ui::ShowInTurn({[] { return Wait(.6); }, [this] { return Climb(); }});
      // The two boards change places in sight only after the climb. The old one is removed a
      // little later, and former is emptied with it, so that nothing leads to a board that has
      // gone.
      former->IsHidden = true;
      PlayerItem->IsHidden = false;
      co_await ui::ShowInTurn({[] { return Wait(.4); }});
      Boards.Remove(std::exchange(former, nullptr));
      ShowOwn();
    }
    if (!isOver) co_return;
    if (PlayerItem)
      co_await ui::ShowInTurn({[] { return Wait(.6); }, [this] { return TellFinish(); }, [] { return Wait(.6); }});
    co_await Give(std::move(prizes));
  }
  static Task<> Wait(double seconds) { co_await DelayReal(seconds); }
  Task<> Climb() {
    int from = Boards.IndexOf(former.get()), to = Boards.IndexOf(PlayerItem.Value().get());
    // From index 8 to 4 the change is 4. The player has two boards at this moment, so one is taken
    // off the count.
    return Emit(CreativeRaceLeaderboardPlaceChanged{.OldPlayerIndex = from,
                                                    .NewPlayerIndex = to,
                                                    .IndexChange = from - to,
                                                    .ItemsCount = Boards.Count() - 1,
                                                    .NewScore = PlayerItem->Score,
                                                    .ScoreDiff = PlayerItem->Score - former->Score});
  }
  Task<> TellFinish() {
    int last = Boards.Count() - 1, own = Boards.IndexOf(PlayerItem.Value().get());
    // Counted from the far end, where the judges begin: with 20 boards and the player at index 4
    // it is 15.
    return Emit(CreativeRaceFinished{.IndexChange = last - own,
                                     .PlayerIndex = own,
                                     .ItemsCount = Boards.Count(),
                                     .HasRewards = !PlayerItem->Prize->empty()});
  }
  // Who has just signed up sees the fence grow to its end, and then his own board.
  Task<> ShowFence() {
    CreativeRaceRegistered message;
    for (auto board : Boards) {
      // All are hidden before the message goes out, and shown again after it whatever the show has
      // done with them.
      board->IsHidden = true;
      message.Items.push_back(board);
    }
    message.PlayerIndex = Boards.IndexOf(PlayerItem.Value().get());
    message.ItemsCount = Boards.Count();
    co_await ui::ShowInTurn({[message] { return Emit(message); }});
    for (auto board : Boards) board->IsHidden = false;
    ShowOwn();
  }

  Task<> Give(model::Rewards prizes) {
    auto& defs = Get<CreativeRaceDefs>();
    int place = Event->Place;
    auto gift = defs.GetPrize(place);
    auto text = place == 1 ? platform::Localize("event.LongFence.first")
                           : Format(platform::Localize("event.LongFence.other"), place);
    // Without prizes the page closes at once.
    if (!prizes.empty()) {
      auto window = ui::Make<rewards::SequentalRewardWindow>(
          std::move(prizes), gift.empty() ? defs.ConsolationPrizeTemplate : gift,
          platform::Localize("event.LongFence.name"), std::move(text));
      window->SetActive(true);
      co_await window->WhenDestroyed();
      Race().MarkAsShown(*Event);
      // Asked after the prizes, so that the window comes to those who raced as novices and aren't
      // any more.
      bool isStillNovice = std::ranges::count(Get<model::ConditionalFlagsController>().GetFlags(), "IsNovice") > 0;
      if (Event->IsNovice() && !isStillNovice) ui::Window::Open("CreativeRaceNovicePromotionWindow");
    }
    Destroy();
  }

  // ---- who comes for the first time ----

  Task<> AskForName(const char* asks) {
    if (auto window = ui::Window::Open(asks)) co_await window->WhenDestroyed();
    // The own board bears the name, so it is built anew. During the signing there is none yet, and
    // nothing happens.
    if (PlayerItem) Refresh();
  }
  Task<> SignUp() {
    constexpr auto Asks = "CreativeRaceNicknameWindow";
    auto& names = Get<meta::PlayerNicknameController>();
    if (!names.HasNickname()) co_await AskForName(Asks);
    // The player may have closed the window without choosing a name; then the signing ends
    // quietly.
    if (!names.HasNickname()) co_return;
    auto result = co_await ui::RunWithLockScreen(Race().RegisterPlayer(), .2, .5);
    if (result == SigningUp::NoAnswer) {
      ui::Window::Open("CreativeRaceNoInternetWindow");
      co_return;
    }
    if (result == SigningUp::Refused) {
      auto window =
          ui::Make<ui::MessageWindow>("event.LongFence.name", "event.LongFence.taken", ui::BannerType::Failture);
      window->SetActive(true);
      co_await window->WhenDestroyed();
      // Ends after the new name; the player has to press the button again to register with it.
      co_return co_await AskForName(Asks);
    }
    auto gift = ui::Make<ui::GiveWindow>("UI/CreativeRaceRegisterRewardWindow/CreativeRaceRegisterRewardWindow",
                                         rewards::SingleRewards(Get<CreativeRaceDefs>().RegisterReward));
    gift->SetActive(true);
    co_await gift->WhenDestroyed();
    // The fence is shown here, so a later activation mustn't play the news on top of it.
    isShown = true;
    Refresh();
    co_await ShowFence();
  }

  std::shared_ptr<LeaderboardItem> former;  // where the player's board stood when he saw it last
  bool isShown = false;
  Task<> signing;
};
REFLECT(CreativeRaceEventWindow, ui::Window, Event, Cows, Way, IsRegistered, Boards, PlayerItem, PlayerItemIsAbove,
        PlayerItemIsBelow, Paint, ShowInfo, ShowOwn, OnStartGiftButtonClick)

}  // namespace
}  // namespace events
