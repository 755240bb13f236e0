#pragma once
#include "game/live_events/event_def.h"
#include "game/model/levels.h"
#include "game/play/lobby/game_mode.h"

// Emil learns to paint between two trams: six pictures in their order, and in each the colours dry one after the other
// while they are painted. A try costs a ticket; tickets come back by themselves.
namespace events {

struct DuziduvuTimePackDef {
  int Cost = 0;  // in gold
  model::Reward Reward;
};
struct DuziduvuPityTimerDef {                  // in seconds, for each colour
  int RequiredNumFails = 0;                    // whoever has bought so much time in a picture gets more in the next one
  float TimeIncrement = 0, TimeDecrement = 0;  // both are added: the second one is below 0
  float MinValue = 0, MaxValue = 0;
};
struct DuziduvuChargeOfferDef {
  std::string ProductId;
  model::Restrictions Restriction;  // to offer it without being asked
  std::string CooldownId;
};

// What all runs share. How fast the colours of a picture dry is written in the picture.
struct DuziduvuDef {
  float TimerMultiplier = 1, TimeRefund = 0;  // seconds that each painted region brings
  std::vector<DuziduvuTimePackDef> TimePacks;
  DuziduvuPityTimerDef PityTimer;
  model::Reward Reward;  // of each picture
  DuziduvuChargeOfferDef ChargeOffer;
};

struct DuziduvuEpisodeDef {
  std::string Name, Description;  // keys of texts
  std::string Picture;            // what it looks like from the tram
  model::LevelDef Level;
  bool IgnorePityTimer = false;  // neither gets help nor changes it
};
struct DuziduvuRewardDef {
  int LevelIdx = 0;
  model::Reward Reward;
};

struct DuziduvuEventData : live_events::IEventData {
  Property<bool> IsStarted;  // the player has read what it is about
  Property<int> NumCharges;  // tickets
  std::int64_t RestoreStartedTime = -1;
  Property<bool> IsInfiniteChargeActive;
  int LastCompletedEpisodeIdx = -1;
  int UnappliedLevels = 0;  // painted since; their prizes are still to come
  int NumOfferOpenings = 0;
  float TimerCorrectionFactor = 0;  // in seconds
  int LastLevelFails = 0;           // how often something has dried in the picture that is being painted
  int TakenCharges = 0;             // for the try that goes on

  Property<std::int64_t> NextCharge{-1};  // when another ticket comes; -1: there are all
  bool NeedToShowOffer = false;           // the last one was used

  explicit DuziduvuEventData(live_events::EventRecord record);
  const struct DuziduvuEventDef& Def() const;
  int CurrentEpisode() const { return LastCompletedEpisodeIdx + 1 + UnappliedLevels; }
  bool IsDone() const;
  bool CanPlay() const { return !IsDone() && (NumCharges > 0 || IsInfiniteChargeActive); }

  void UpdateCharges();  // those that have come since
  void SetCharges(int amount);
  void GiveBack();  // what a try has taken that nobody could end
  void ChangeDifficulty(bool isEasier);
  void EndEpisode(int index, bool isCompleted, bool isDefeat);
  model::Rewards TakeRewards();        // of pictures whose prizes are still to come
  float TimeFor(float seconds) const;  // that the player gets for a colour of the present picture
};

struct DuziduvuEventDef : live_events::EventKind<DuziduvuEventData> {
  int MaxNumCharges = 0, ChargeRecoveryDuration = 0;  // in seconds, for one
  std::vector<DuziduvuEpisodeDef> Episodes;
  std::vector<DuziduvuRewardDef> Rewards;  // the last one is the great prize

  std::shared_ptr<Context> CreateEventItem(const std::shared_ptr<live_events::IEventData>& run) const override;
  void Open(const std::shared_ptr<live_events::IEventData>& run) const override;
  // Whoever paints when its time is over paints to the end, also when the game was cut off meanwhile.
  bool WaitsForPlayer(const live_events::IEventData& run) const override;
  model::Rewards Settle(live_events::IEventData& run) const override;
};

std::shared_ptr<DuziduvuEventData> FindClock();  // null when there is none

struct DuziduvuEndGameResult : play::EndGameResult {};

// Keeps its run, should that end meanwhile.
struct DuziduvuGameMode : play::IGameMode {
  const std::shared_ptr<DuziduvuEventData> Run;
  const int Index;
  bool IsTimeUp = false;  // a colour has dried, and the player has bought no time

  explicit DuziduvuGameMode(std::shared_ptr<DuziduvuEventData> run);
  const DuziduvuEpisodeDef& Episode() const;
  std::string GameModeType() const override { return "Duziduvu"; }
  const model::LevelDef& GetDef() const override { return Episode().Level; }
  bool NeedToShowAd() const override { return true; }
  bool NeedAdToContinue() const override { return true; }
  std::string LossByLeaving() const override {
    return Run->IsInfiniteChargeActive ? "event.ElevenMinutes.leaveFree" : "event.ElevenMinutes.leave";
  }
  model::Rewards GetExpectedRewards() const override { return rewards; }
  play::LevelData StartGame() override;
  void GiveBack() override { Run->GiveBack(); }
  std::shared_ptr<play::EndGameResult> EndGame(bool isCompleted) override;

private:
  model::Rewards rewards;  // drawn once: the player gets what was shown
};
std::shared_ptr<DuziduvuGameMode> FindClockGame();  // while one of the pictures is being painted

std::shared_ptr<ui::Window> MakeDuziduvuEventWindow();
std::shared_ptr<ui::Window> MakeDuziduvuStartWindow();
// "Every tram". Null while the store isn't there, or when the player has it.
std::shared_ptr<ui::Window> MakeDuziduvuOffer();

// Waits for the answer to "Dry": more time for gold, or the next tram.
Task<bool> AskForMoreTime(std::shared_ptr<DuziduvuEventData> run, std::string levelId, int levelIdx, int colorId);
Task<> TellGameOver();

}  // namespace events
