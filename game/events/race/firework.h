#pragma once
#include "game/events/race/race.h"
#include "game/foundation/stackable_bool.h"
#include "game/paint_screen/level.h"
#include "game/play/tool.h"

namespace events {

// The rocket of one picture. Painting fills its bar, which sinks while nobody paints; each full one brings rockets, and
// posts for the race. What is left of them ends with the picture.
class FireworkTool : public play::BaseTool {
public:
  Property<float> Progress, BoostedProgress;  // bars; the second with what the chosen helper would add
  Event<int> FireworkCharged;                 // so many are about to be the player's
  Event<> BoosterIncremented;                 // by another helper

  FireworkTool(paint_screen::Level& level, const FireworkBoosterDef& def);
  int CurrentStep() const { return step; }  // full bars
  int GetIncreaseAmount() const;            // for the next one
  CreativeRaceGameResult GetResult() const;
  [[nodiscard]] Subscription LockCooling();  // it holds as long as somebody has one

  void Restore(int amount, int fullBars, const CreativeRaceStatistics& before);

protected:
  void OnEnabled() override { WaitForTouch(); }
  play::PaintEventResult OnPaint(const play::PaintTouch& touch) override;

private:
  static constexpr double Tick = .2;  // seconds
  void Add(float bars);
  void AddByHelper(float bars);
  void OnToolApplied(const play::ToolApplied& applied);
  void OnBoosterUsed(play::BoosterType type);
  Task<> AddAfterSearch();
  Task<> Cool();
  void FlyToButton(const play::ToolApplied& applied) const;
  float NextBonus() const;
  int Stage() const;

  paint_screen::Level& level;
  const FireworkBoosterDef def;
  CreativeRaceStatistics earned;
  int step = 0;
  float brushLeft = 0;
  foundation::StackableBool isCoolingLocked;
  std::map<play::BoosterType, Subscription> animations;  // of helpers, while the bar holds
  std::vector<Subscription> subscriptions;
};

void SetOff(Node& parent, Vec3 at, float size);       // all its colours, in the world
void ShowIncrease(Node& parent, Vec3 at, int count);  // "+2"

}  // namespace events
