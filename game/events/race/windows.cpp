/*
 * Windows that open around the race and take what they show from the event and its definitions
 * while they are constructed. The start window picks a frame to preview and may put a notice on
 * top of itself, the info window turns the reward tiers into rows of places, and the nickname
 * window closes when its race ends.
 */
#include "engine/core/format.h"
#include "game/events/race/boards.h"
#include "game/library/library_window.h"
#include "game/meta/events/event_window.h"
#include "game/meta/settings/nickname_window.h"
#include "game/play/boards/game_boards.h"

// The race's small windows; its page is the fence.
namespace events {
namespace {

struct CreativeRaceNovicePromotionWindow : ui::Window {
  std::string Text;
  explicit CreativeRaceNovicePromotionWindow(std::string text = "event.LongFence.promoted") : Text(std::move(text)) {}
};
REFLECT(CreativeRaceNovicePromotionWindow, ui::Window, Text)

struct CreativeRaceStartWindow : meta::EventWindow<CreativeRaceEventData> {
  std::string BoardPreview;  // the best frame that can be won, of those that the player doesn't have

  CreativeRaceStartWindow() {
    auto& boards = Get<play::GameBoardsController>();
    // The order of BonusRewards decides: the first frame that has a board and isn't acquired
    // stays, as later ones find BoardPreview filled. So better tiers have to come first. If the
    // first frame is owned and the next two aren't, the second is shown; if none is left, the
    // preview stays empty.
    for (auto& bonus : Event->Def().BonusRewards)
      for (auto* reward : model::Unpack({bonus.Reward}))
        if (auto* frame = dynamic_cast<const play::GameBoardRewardDef*>(reward); frame && BoardPreview.empty())
          if (auto* board = boards.GetBoard(frame->BoardId); board && !boards.IsBoardAcquired(frame->BoardId))
            BoardPreview = board->Banner;
  }
  void Paint() {
    library::ShowLibrary();
    Destroy();
  }

protected:
  void OnActivated() override {
    // The flag is cleared as it is read, so the notice doesn't come again when this window is
    // activated once more.
    if (std::exchange(isFirstWithRegulars, false))
      ui::Make<CreativeRaceNovicePromotionWindow>("event.LongFence.regulars")->SetActive(true);
  }

private:
  // Worked out once, when the window is made, so the event's start while it is open doesn't change
  // the answer. Event comes from the base class and must be there by then.
  bool isFirstWithRegulars = !Event->IsStarted && !Event->IsNovice() && Get<CreativeRaceData>().WasLastRaceNovice;
};
REFLECT(CreativeRaceStartWindow, ui::Window, Event, BoardPreview, Paint)

// What a place brings, or several.
struct RacePrize : Context {
  std::string Places, Icon;
  std::shared_ptr<rewards::RewardHint> RewardHint;  // all of it
  // Icon and hint are looked up by the last place alone, which stands for the whole range: 4 and
  // 10 give "4–10", 1 and 1 give "1".
  RacePrize(const CreativeRaceEventData& race, int from, int to)
      : Places(from == to ? std::to_string(to) : Format("{0}–{1}", from, to)),
        Icon(Get<CreativeRaceDefs>().GetPrize(to)),
        RewardHint(TellPrizes(race, to)) {}
};
REFLECT(RacePrize, Context, Places, Icon, RewardHint)

struct CreativeRaceInfoWindow : meta::EventWindow<CreativeRaceEventData> {
  Collection<RacePrize> Prizes;

  CreativeRaceInfoWindow() {
    int from = 1;
    // Tiers must be sorted by rising LowestPlace, as each begins just after the one before: 1, 3
    // and 10 give "1", "2–3" and "4–10".
    for (auto& tier : Get<CreativeRaceDefs>().RewardTiers) {
      auto prize = std::make_shared<RacePrize>(*Event, from, tier.LowestPlace);
      if (!prize->Icon.empty()) Prizes.Add(std::move(prize));
      // Moves on past a tier without an icon too, so its places are left out and not added to the
      // next row.
      from = tier.LowestPlace + 1;
    }
  }
};
REFLECT(CreativeRaceInfoWindow, ui::Window, Event, Prizes)

// It is asked for a board at the fence, and goes with that.
struct CreativeRaceNicknameWindow : meta::NicknameWindow {
  CreativeRaceNicknameWindow() {
    auto& events = Get<live_events::EventsController>();
    // The run is looked up now and kept, so that the end of another event doesn't close the
    // window. The callback holds this, so the subscription is a member and mustn't outlive the
    // window.
    ended = events.Tree().EventFinished.Subscribe(
        [this, run = meta::FindEvent<CreativeRaceEventData>()](const auto& event, bool) {
          if (event == run) Destroy();
        });
  }

private:
  Subscription ended;
};
REFLECT(CreativeRaceNicknameWindow, meta::NicknameWindow)

struct CreativeRaceNoInternetWindow : ui::Window {};
REFLECT(CreativeRaceNoInternetWindow, ui::Window)

// The server hasn't closed the season yet, or can't be asked.
struct CreativeRaceNoRewardWindow : ui::Window {};
REFLECT(CreativeRaceNoRewardWindow, ui::Window)

}  // namespace
}  // namespace events
