/*
 * Sorts paint colours into families and keeps the score of a week in which one family counts.
 * CompleteLevel turns a picture's points into filled stages, and TakeRewards hands out what those
 * stages owe, whether home asks for it or Settle does. CurrentStage and CurrentScore say how far
 * the player is, while RewardedStages and ShownScore trail behind until it is paid and shown.
 * Progress is saved with the event, the pictures that counted in a section beside it. The values
 * near the end time reminders, and the cheats leave points for the next picture.
 */
#include "game/events/colour_week/colour_week.h"

#include "game/analytics/analytics.h"
#include "game/foundation/cheats.h"
#include "game/live_events/editions.h"
#include "game/live_events/events_controller.h"
#include "game/meta/events/event_window.h"
#include "game/model/values.h"

namespace events {

REFLECT_ENUM(ColorPalette, None, Red, Green, Blue, Purple, Orange, Yellow)
REFLECT(PaletteDef, void, Color, FromHue, ToHue, StartCenterX, StartCenterY, StartRadiusX, StartRadiusY, EndCenterX,
        EndCenterY, EndRadiusX, EndRadiusY)
REFLECT(CascadeStageDef, void, ScoreRequired, Reward)
REFLECT(CascadeDef, void, IsEnabled, Palettes, Stages)
SECTION(CascadeDef, "Cascade")
REFLECT(CascadeEventData, live_events::IEventData, IsStarted, CurrentStage, CurrentScore, RewardedStages, ShownScore)
REFLECT(CascadeEventSave, live_events::EventSave, IsStarted, IsFinished, CurrentStage, CurrentScore, RewardedStages,
        ShownScore)
SAVED_EVENTS(CascadeEventData, "CascadeEvents")

// Pictures that have counted are saved apart from the week in which they did. Whichever of both is read later puts them
// together.
struct CascadeSave {
  std::vector<std::string> CompletedLevels;
};
REFLECT(CascadeSave, void, CompletedLevels)
struct CascadeData {
  // The list as the section last held it, for a week whose own Restore runs later and copies it
  // from here.
  std::vector<std::string> restored;

  CascadeSave Save() const {
    // With no week found an empty list is written, so the save doesn't carry on the pictures of a
    // past one.
    auto week = meta::FindEvent<CascadeEventData>();
    return {week ? week->CompletedLevels : std::vector<std::string>()};
  }
  void Restore(const CascadeSave& save) {
    restored = save.CompletedLevels;
    if (auto week = meta::FindEvent<CascadeEventData>()) week->CompletedLevels = restored;
  }
};
SAVED_SECTION(CascadeData, "Cascade")
EVENT_EDITIONS(.Key = "cascade", .Tag = "Cascade{0}Event")

std::string_view NameOf(ColorPalette palette) {
  // Indexed by the enum's value, so the order has to follow ColorPalette. The words are also parts
  // of view and icon paths, and changing one changes those too.
  constexpr std::string_view names[] = {"None", "Red", "Green", "Blue", "Purple", "Orange", "Yellow"};
  return names[static_cast<int>(palette)];
}

// Fractions are cut off, not rounded. {1, .5, 0} has most 1 and span 1, so turn is .5 and the
// result is hue 30, saturation 100, brightness 100.
HueColor HueColor::Of(const engine::Color& color) {
  float most = std::max({color.r, color.g, color.b}), span = most - std::min({color.r, color.g, color.b});
  float turn = 0;  // in sixths
  // Grey has no span and keeps hue 0, which also avoids a division by zero. Where red is strongest
  // and blue exceeds green the quotient is negative, and the added 6 brings it round: {1, 0, .5}
  // gives 5.5, so hue 330.
  if (span > 0)
    turn = most == color.r   ? (color.g - color.b) / span + (color.g < color.b ? 6.f : 0.f)
           : most == color.g ? (color.b - color.r) / span + 2
                             : (color.r - color.g) / span + 4;
  return {static_cast<int>(turn * 60) % 360, most > 0 ? static_cast<int>(span / most * 100) : 0,
          static_cast<int>(most * 100)};
}

ColorPalette CascadeDef::FamilyOf(const HueColor& color) const {
  for (auto& palette : Palettes) {
    // Both ends belong to the range. A hue that is in range but whose ellipse doesn't hold the
    // colour goes on to the next palette.
    if (color.Hue < palette.FromHue || color.Hue > palette.ToHue) continue;
    auto at = [&](int from, int to) {
      // How far the hue is on its way: 30 between 20 and 40 gives .5, so a centre that slides from
      // 100 to 80 stands at 90. ToHue has to be above FromHue, as their difference divides.
      float share =
          static_cast<float>(color.Hue - palette.FromHue) / static_cast<float>(palette.ToHue - palette.FromHue);
      return static_cast<float>(from) + static_cast<float>(to - from) * share;
    };
    float x = (static_cast<float>(color.Saturation) - at(palette.StartCenterX, palette.EndCenterX)) /
              at(palette.StartRadiusX, palette.EndRadiusX);
    float y = (static_cast<float>(color.Brightness) - at(palette.StartCenterY, palette.EndCenterY)) /
              at(palette.StartRadiusY, palette.EndRadiusY);
    // Distances are in radii by now, so the ellipse is a circle of radius 1, and its edge still
    // counts.
    if (x * x + y * y <= 1) return palette.Color;
  }
  return ColorPalette::None;
}

// ---- the event ----

namespace {

struct CascadeEventDef : live_events::EventKind<CascadeEventData> {
  std::string EventId, Stage;  // which of the chains of stages
  ColorPalette Palette{};

  bool IsAtHome(const live_events::IEventData& data) const override {
    return static_cast<const CascadeEventData&>(data).IsStarted;
  }
  // A full last stage isn't enough: while a reward is still owed the answer is no, so the event
  // doesn't close over an unpaid present.
  Task<bool> TryCompleteEvent(std::shared_ptr<live_events::IEventData> data) const override {
    auto& week = static_cast<CascadeEventData&>(*data);
    co_return week.IsFull() && week.RewardedStages == week.FilledStages();
  }
  model::Rewards Settle(live_events::IEventData& data) const override {
    return static_cast<CascadeEventData&>(data).TakeRewards();
  }
  void Open(const std::shared_ptr<live_events::IEventData>& data) const override {
    // Points within the first stage make no difference: until it is filled the start window opens.
    ui::Window::Open(static_cast<CascadeEventData&>(*data).CurrentStage == 0 ? "CascadeStartWindow"
                                                                             : "CascadeEventWindow");
  }
};
REFLECT(CascadeEventDef, live_events::EventDef, EventId, Stage, Palette)

const CascadeEventDef& DefOf(const live_events::IEventData& data) {
  return dynamic_cast<const CascadeEventDef&>(*data.RecordDef->Event);
}

struct CascadeScoreEarned {
  std::string LevelId;
  // ScoreTotal is what the present stage held plus the new points, before stages are taken off,
  // and not the score of the week. StageAchieved counts from 0.
  int ScoreEarned = 0, ScoreTotal = 0, StageAchieved = 0;
};
REFLECT(CascadeScoreEarned, void, LevelId, ScoreEarned, ScoreTotal, StageAchieved)

}  // namespace

ColorPalette CascadeEventData::Palette() const { return DefOf(*this).Palette; }
const std::vector<CascadeStageDef>& CascadeEventData::Stages() const {
  auto* stages = Get<CascadeDef>().Stages.Find(DefOf(*this).Stage);
  // An unknown or empty chain throws, so Stage and the clamp in Restore can count on at least one
  // stage.
  if (!stages || stages->empty()) throw std::out_of_range("Cascade has no stages " + DefOf(*this).Stage);
  return *stages;
}

CascadeEventSave CascadeEventData::Save() const {
  bool isPaid = IsFull() && RewardedStages == FilledStages();
  return {{}, IsStarted, isPaid, CurrentStage, CurrentScore, RewardedStages.Value(), ShownScore.Value()};
}
void CascadeEventData::Restore(const CascadeEventSave& save) {
  IsStarted = save.IsStarted;
  // A stored stage 4 in a chain that now has 3 stages becomes 2, the last index. Stage and score
  // have to be set before the lines below, because IsFull and Score read them.
  CurrentStage = std::clamp(save.CurrentStage, 0, static_cast<int>(Stages().size()) - 1);
  CurrentScore = save.CurrentScore;
  // A save without RewardedStages was paid for the stages before the present one, and for the last
  // only if IsFinished says so.
  RewardedStages = save.RewardedStages.value_or(CurrentStage + (IsFull() && save.IsFinished));
  ShownScore = std::min(save.ShownScore.value_or(Score()), Score());  // stages may have become shorter since
  CompletedLevels = Get<CascadeData>().restored;
}

int CascadeEventData::Score() const {
  int score = CurrentScore;
  for (int i = 0; i < CurrentStage; ++i) score += Stages()[i].ScoreRequired;
  return score;
}

int CascadeEventData::MaxScore() const {
  int score = 0;
  for (auto& stage : Stages()) score += stage.ScoreRequired;
  return score;
}

void CascadeEventData::CompleteLevel(const std::string& levelId, int points) {
  CompletedLevels.push_back(levelId);
  int left = CurrentScore + points + std::exchange(extraPoints, 0), total = left;
  // What is left over carries on: 4 points and 31 more make 35, stages of 10 and 20 take 30 of
  // them, and 5 stay in the third. A stage filled exactly is left as well, except the last.
  for (; left >= Stage().ScoreRequired && CurrentStage + 1 < std::ssize(Stages()); CurrentStage += 1)
    left -= Stage().ScoreRequired;
  // What the last stage has no room for is dropped, which keeps Score from passing MaxScore.
  CurrentScore = std::min(left, Stage().ScoreRequired);
  analytics::Send(CascadeScoreEarned{levelId, points, total, CurrentStage});
}

model::Rewards CascadeEventData::TakeRewards() {
  model::Rewards rewards;
  // The paid count moves along with the collecting, so a second call returns nothing and the
  // caller has to apply what it got.
  for (; RewardedStages < FilledStages(); RewardedStages += 1) rewards.push_back(Stages()[RewardedStages].Reward);
  return rewards;
}

std::shared_ptr<CascadeEventData> FindColourWeek() {
  auto week = meta::FindEvent<CascadeEventData>();
  return week && week->IsStarted ? week : nullptr;
}

namespace {

struct CascadeEventEnabledRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override { return Get<CascadeDef>().IsEnabled; }
};
REFLECT(CascadeEventEnabledRestrictionDef, model::RestrictionDef)

// ---- when to remind the player, in seconds; 0 and less: not at all ----

struct CascadeEventStartTimeDef : model::IntDef {
  ColorPalette Palette{};
  int Get() const override {
    // foundation::Get is named in full because the member Get hides the short form.
    std::int64_t next = 0, now = foundation::Get<TimeProvider>().GetUtcTime();
    for (auto& record : foundation::Get<live_events::EventsController>().GetRecordsOfType("CascadeEventDef")) {
      auto* schedule = dynamic_cast<live_events::IScheduleWithStart*>(record->Schedule.get());
      auto start = schedule ? schedule->GetStartTime() : std::nullopt;
      auto& def = dynamic_cast<const CascadeEventDef&>(*record->Event);
      // Keeps the nearest start of this colour: starts in 200 and 900 seconds give 200. One that
      // has passed is left out, and with none ahead next stays 0.
      if (def.Palette == Palette && start && *start > now && (next == 0 || *start - now < next)) next = *start - now;
    }
    return static_cast<int>(next);
  }
};
REFLECT(CascadeEventStartTimeDef, model::IntDef, Palette)

// Of the running one, if it is of that colour.
std::optional<int> TimeToEnd(ColorPalette palette) {
  auto week = meta::FindEvent<CascadeEventData>();
  if (!week || week->Palette() != palette) return {};
  return static_cast<int>(week->EndTime - Get<TimeProvider>().GetUtcTime());
}

struct CascadeEventEndTimeDef : model::IntDef {
  ColorPalette Palette{};
  int TimeBeforeEnd = 0;
  int Get() const override {
    auto time = TimeToEnd(Palette);
    // With 500 seconds left and TimeBeforeEnd 200 this gives 300. Once no more than 200 are left
    // it is 0 or less, which means no reminder.
    return time ? *time - TimeBeforeEnd : -1;
  }
};
REFLECT(CascadeEventEndTimeDef, model::IntDef, Palette, TimeBeforeEnd)

struct CascadeEventIdleTimeDef : model::IntDef {
  ColorPalette Palette{};
  int MinTimeBeforeEnd = 0, IdleTime = 0;
  int Get() const override {
    auto time = TimeToEnd(Palette);
    return time && *time >= MinTimeBeforeEnd ? IdleTime : -1;
  }
};
REFLECT(CascadeEventIdleTimeDef, model::IntDef, Palette, MinTimeBeforeEnd, IdleTime)

Cheat AddPoints(int amount) {
  return {Format("Add {0} cascade event points", amount), [amount] {
            // The points wait in extraPoints and reach the score with the next CompleteLevel.
            if (auto week = FindColourWeek()) week->extraPoints += amount;
          }};
}
CHEATS_AT(After("FLASK"), "Cascade",
          {"Show cascade event window", [] { ui::Window::Open("CascadeEventWindow"); }, true}, AddPoints(50),
          AddPoints(100), AddPoints(250), AddPoints(500))

}  // namespace
}  // namespace events
