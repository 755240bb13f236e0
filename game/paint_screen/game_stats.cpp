/*
 * Keeps a tally by name of what is spent and earned on a picture, both over its visits and for the
 * present round. A part of the level listens to painted regions and booster events and adds to it.
 * The totals over visits go into the picture's save as JSON and come back from there. Time is
 * tallied as one more thing spent, brought up to date whenever something else is counted or the
 * stats are saved or read. Other code gets at the part through StatsOf and CountEarned, which
 * search the level for it.
 */
#include "game/paint_screen/game_stats.h"

#include "game/analytics/resources.h"
#include "game/foundation/time_provider.h"
#include "game/paint_screen/saving.h"
#include "game/play/tool.h"

namespace paint_screen {

struct StatSave {
  std::string Name;
  int Value = 0;
};
struct StatsSave {
  std::vector<StatSave> Spent, Earned;
};
REFLECT(StatSave, void, Name, Value)
REFLECT(StatsSave, void, Spent, Earned)

namespace {

using Counts = play::GameStats::Counts;

// Counts what the player spends and gets, over all visits to a picture.
struct StatsCollector : LevelPart, painting::IGameFeatureSaver {
  play::GameStats stats;
  // Time up to here is already in the stats. With 100 here, a count at 130 adds 30 and moves this
  // to 130; another at 130 adds nothing.
  std::int64_t countedUntil = Get<TimeProvider>().GetUtcTime();
  std::vector<Subscription> subscriptions;

  explicit StatsCollector(Level& level) {
    subscriptions.push_back(level.Image.OnFragmentPainted.Subscribe([this](auto*) { Earn("PaintedSegment", 1); }));
    // Takes one back, so painting, unpainting and painting a region again leaves 1.
    subscriptions.push_back(level.Image.OnFragmentUnpainted.Subscribe([this](auto*) { Earn("PaintedSegment", -1); }));
    subscriptions.push_back(Subscribe([this](const play::BoosterUsed& used) {
      Spend(EnumName(used.BoosterType) + "Booster", 1);
      auto* playing = Get<play::LobbyController>().GetPlayingLevel();
      using enum analytics::ResourceChangedReason;
      analytics::TrackSpend(EnumName(used.BoosterType), 1, used.IsFromPainting ? LevelProgress : BoosterUsed, {},
                            playing ? playing->LaunchParams : analytics::EventParams{});
    }));
    subscriptions.push_back(Subscribe(
        [this](const play::BombCharged& bomb) { bomb.IsUsed ? Spend("BombCharge", 1) : Earn("BombCharge", 1); }));
    subscriptions.push_back(Subscribe([this](const play::BoosterReceived& received) {
      if (received.Cost > 0) Spend("GoldResource", received.Cost);
      Earn(EnumName(received.BoosterType) + "Booster", received.Amount);
    }));
    // Throws when the level has no Saving made before this part; MakeParts then logs it and leaves
    // the stats out.
    level.Get<Saving>().Saver.RegisterFeatureSaver(*this);
  }
  void Spend(const std::string& name, int value) {
    stats.Spent[name] += value;
    stats.SpentThisRound[name] += value;
    // CountTime comes through here itself with "Time", so that name must not call it again.
    if (name != "Time") CountTime();
  }
  void Earn(const std::string& name, int value) {
    stats.Earned[name] += value;
    stats.EarnedThisRound[name] += value;
    CountTime();
  }
  void CountTime() {
    auto now = Get<TimeProvider>().GetUtcTime();
    // A clock that was set back adds nothing until it has passed the old mark again.
    if (now > countedUntil) Spend("Time", static_cast<int>(now - std::exchange(countedUntil, now)));
  }

  std::string FeatureName() const override { return "Stats"; }
  std::string Save() override {
    CountTime();
    StatsSave save;
    for (auto& [name, value] : stats.Spent) save.Spent.push_back({name, value});
    for (auto& [name, value] : stats.Earned) save.Earned.push_back({name, value});
    return Write(save);
  }
  void Restore(const std::optional<std::string>& data) override {
    if (!data) return;
    StatsSave save;
    try {
      // Filled into a local first: a save that breaks off halfway leaves the stats as they were.
      Fill(save, ParseJson(*data));
    } catch (const std::exception& error) {  // the picture matters more
      return Console::Log("[Stats] can't be read: " + std::string(error.what()));
    }
    // Sets the totals instead of adding to them, and leaves the counts of this round alone.
    for (auto& [name, value] : save.Spent) stats.Spent[name] = value;
    for (auto& [name, value] : save.Earned) stats.Earned[name] = value;
  }
};
LEVEL_PART(StatsCollector)

}  // namespace

static StatsCollector* CollectorOf(const Level& level) {
  for (auto& part : level.Parts)
    if (auto* collector = dynamic_cast<StatsCollector*>(part.get())) return collector;
  return nullptr;
}

play::GameStats StatsOf(const Level& level) {
  auto* collector = CollectorOf(level);
  // Without the part, because it failed when made or the level has ended, the stats are empty.
  if (!collector) return {};
  collector->CountTime();
  return collector->stats;
}

void CountEarned(const Level& level, const std::string& name, int amount) {
  if (auto* collector = CollectorOf(level); collector && amount > 0) collector->Earn(name, amount);
}

}  // namespace paint_screen
