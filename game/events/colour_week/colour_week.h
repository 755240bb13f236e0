#pragma once
#include "engine/core/math.h"
#include "game/live_events/event_def.h"

// For a week one colour counts: each region of it that a picture still has when it is opened brings a point, and points
// fill stages. A picture counts once a week.
namespace events {

enum class ColorPalette { None, Red, Green, Blue, Purple, Orange, Yellow };
std::string_view NameOf(ColorPalette palette);

struct HueColor {
  int Hue = 0, Saturation = 0, Brightness = 0;  // in whole degrees and percent
  static HueColor Of(const engine::Color& color);
};

// What belongs to a colour: in each hue from one to the other an ellipse of saturation (x) and brightness (y), both in
// percent, that slides from the first to the last.
struct PaletteDef {
  ColorPalette Color{};
  int FromHue = 0, ToHue = 0;  // in degrees; who crosses 0 needs two
  int StartCenterX = 0, StartCenterY = 0, StartRadiusX = 0, StartRadiusY = 0;
  int EndCenterX = 0, EndCenterY = 0, EndRadiusX = 0, EndRadiusY = 0;
};
struct CascadeStageDef {
  int ScoreRequired = 0;
  model::Reward Reward;
};
struct CascadeDef {
  bool IsEnabled = false;
  std::vector<PaletteDef> Palettes;  // the first that fits is the one
  OrderedMap<std::string, std::vector<CascadeStageDef>> Stages;

  ColorPalette FamilyOf(const HueColor& color) const;
  ColorPalette DefineColorPalette(const engine::Color& color) const { return FamilyOf(HueColor::Of(color)); }
};

struct CascadeEventSave : live_events::EventSave {  // as it is stored
  bool IsStarted = false, IsFinished = false;       // the second: the last stage is full, and paid
  int CurrentStage = 0, CurrentScore = 0;
  std::optional<int> RewardedStages, ShownScore;  // older versions paid and showed all others at once
};
struct CascadeEventData : live_events::IEventData {
  Property<bool> IsStarted;  // the player knows of it: from then on pictures count
  Property<int> CurrentStage, CurrentScore;
  Property<int> RewardedStages, ShownScore;  // what home has given, and shown of all points
  std::vector<std::string> CompletedLevels;  // that have counted; CascadeSave keeps them
  int extraPoints = 0;                       // by a tester, for the next picture

  using IEventData::IEventData;
  CascadeEventSave Save() const;
  void Restore(const CascadeEventSave& save);
  ColorPalette Palette() const;
  const std::vector<CascadeStageDef>& Stages() const;
  const CascadeStageDef& Stage() const { return Stages()[CurrentStage]; }
  bool IsAtLast() const { return CurrentStage + 1 >= std::ssize(Stages()); }  // which brings several things
  bool IsFull() const { return CurrentScore >= Stage().ScoreRequired; }       // only the last one can be
  int FilledStages() const { return CurrentStage + IsFull(); }
  int Score() const;  // in all stages
  int MaxScore() const;

  void CompleteLevel(const std::string& levelId, int points);
  model::Rewards TakeRewards();  // of filled stages, each once
};

// While one is on that the player knows of; null else.
std::shared_ptr<CascadeEventData> FindColourWeek();

}  // namespace events
