#include "game/paint_screen/sounds.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "game/paint_screen/level.h"
#include "game/paint_screen/palette_view.h"
#include "game/play/tool.h"

namespace paint_screen {
namespace {

// A region that follows within this time plays the next note; several at once are one.
constexpr double TuneTime = .7, AtOnce = .07;
// A tune of the six notes. It rises like the joy of the first ones, then it wanders, never twice on the same note.
constexpr int Tune[] = {1, 2, 3, 4, 5, 6, 5, 4, 6, 5, 3, 4, 5, 3, 2, 3, 1, 2, 4, 3, 5, 4, 6, 5, 4, 2, 3};
constexpr int Refrain = 3, Takes = 3, Colors = 12;

}  // namespace

REFLECT(PaintingSounds, Component, Brush, Scaler)

Task<> PaintingSounds::Prepare() {
  for (auto& file : Catalogue::OfKind("sound"))
    for (auto* begin : {"paint-", "colour-", "wrong-number", "bomb", "bucket", "picture-finished"})
      if (file.Name().starts_with(begin)) ready.push_back(co_await Load<Sound>(file.key));
}

void PaintingSounds::Play(const std::string& name) {
  ui::SoundManager::PlayEffect(name, ui::SoundChannelType::Gameplay);
}

void PaintingSounds::PlayColor(int place) { Play("colour-" + std::to_string(place % Colors + 1)); }

void PaintingSounds::PlayPaint() {
  double now = Time::Real();
  if (now - lastPaint < AtOnce) return;
  int next = note + 1 < static_cast<int>(std::size(Tune)) ? note + 1 : Refrain;
  note = now - lastPaint < TuneTime ? next : 0;
  lastPaint = now;
  take = (take + Random::Range(1, Takes)) % Takes;
  Device::Haptic(HapticStrength::Light);
  Play("paint-" + std::to_string(Tune[note]) + "-" + std::to_string(take + 1));
}

void PaintingSounds::Stroke(bool begins) {
  if (stroke) stroke->Stop();
  stroke = begins ? Brush->Play() : nullptr;
}

// From the whole picture to a part of it, back, and further than it goes.
void PaintingSounds::OnUpdate() {
  if (!Scaler) return;
  auto& range = Scaler->SoftRange;
  bool isOutside = Scaler->CurrentScale() > range.Max * 1.03f || Scaler->CurrentScale() < range.Min * .97f;
  bool isAtEnd = isOutside && !Scaler->IsLocked();
  if (isAtEnd && !std::exchange(wasAtEnd, isAtEnd)) Play("button-release");
  wasAtEnd = isAtEnd;
  float scale = Scaler->CurrentScale() / range.Min;
  if (isZoomed ? scale > 1.05f : scale < 1.2f) return;
  isZoomed = !isZoomed;
  Play(isZoomed ? "zoom-in" : "zoom-out");
}

namespace {

struct Sounds : LevelPart {
  PaintingSounds& sounds;
  painting::ImagePalette& palette;
  std::vector<Subscription> subscriptions;

  explicit Sounds(Level& level) : sounds(*level.Screen.Get<PaintingSounds>()), palette(level.Image.Palette()) {
    sounds.Play("page");
    subscriptions.push_back(level.Image.OnFragmentPainted.Subscribe([this](auto*) { sounds.PlayPaint(); }));
    subscriptions.push_back(level.Palette.Chosen.Subscribe([this](int place) { sounds.PlayColor(place); }));
    subscriptions.push_back(level.Controller.OnStroke.Subscribe([this](bool begins) { sounds.Stroke(begins); }));
    subscriptions.push_back(level.Finger.WrongColorTouched.Subscribe([this](auto*) {
      sounds.Play("wrong-number");
      Device::Haptic(HapticStrength::Light);
    }));
  }
  Task<> Start() override {  // colours that were used up earlier are silent
    subscriptions.push_back(palette.ItemRemoved.Subscribe([this](auto*, int) { sounds.Play("colour-finished"); }));
    co_return;
  }
};
LEVEL_PART(Sounds, After("Finish"))

}  // namespace

}  // namespace paint_screen
