#include "engine/async/waits.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "game/binding/input_lock.h"
#include "game/events/clock/clock.h"
#include "game/foundation/application_event_provider.h"
#include "game/level_parts/boosters/search.h"
#include "game/paint_screen/boosters_manager.h"
#include "game/paint_screen/effects.h"
#include "game/paint_screen/game_commands.h"
#include "game/paint_screen/palette_view.h"
#include "game/paint_screen/saving.h"
#include "game/painting/segmented_image.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/state/ab_tests.h"
#include "game/ui/sound/sound_manager.h"
#include "game/ui/windows/history_window_manager.h"

namespace events {
namespace {

// Around the pot whose paint is drying.
struct DuziduvuTimer : Context {
  Property<float> Progress{1};  // 1: all of its time is left
  Property<int> Seconds;
  Property<bool> IsLate;
};
REFLECT(DuziduvuTimer, Context, Progress, Seconds, IsLate)

// Beside a picture that can be painted against the clock: how long its colours take to dry, in the palette's order.
struct ColorTimePair {
  int OriginalNumber = 0;
  engine::Color Color;
  int Time = 0, EasyTime = 0;  // in seconds; 0: it stays wet
};
REFLECT(ColorTimePair, void, OriginalNumber, Color, Time, EasyTime)

struct DuziduvuImageData : painting::SegmentedImageColorsProvider {
  static constexpr auto EasyGroupName = "087_TimeEvent2_Easy";
  std::vector<ColorTimePair> pairs;

  std::vector<engine::Color> GetColors() const override {
    std::vector<engine::Color> colors;
    for (auto& pair : pairs) colors.push_back(pair.Color);
    return colors;
  }
  std::map<int, float> GetTimeLimitedColors() const {  // by their number in the palette
    bool isEasy = foundation::Get<state::AbTestsController>().GetAbGroups().contains(EasyGroupName);
    std::map<int, float> times;
    for (int number = 1; auto& pair : pairs) {
      if (pair.Time > 0) times[number] = static_cast<float>(isEasy ? pair.EasyTime : pair.Time);
      ++number;
    }
    return times;
  }
};
REFLECT(DuziduvuImageData, Component, pairs)

enum class DuziduvuState { Idle, Ready, Active, TimeIsUp };

// The colours come one after the other, and most of them dry: from the first touch on, and only while the
// player can paint. What is painted of one is kept when all of it is.
struct DuziduvuGameFeature : paint_screen::LevelPart {
  static constexpr float Late = 9, VeryLate = 3;  // seconds: it is heard, and then twice as often

  paint_screen::Level& level;
  const std::shared_ptr<DuziduvuGameMode> game = FindClockGame();
  std::map<int, float> drying;  // colours, and how many seconds they take
  DuziduvuState state{};
  int colorId = 0;
  float full = 0, left = 0;  // in seconds
  int beat = 0;
  bool isSearching = false;  // the player looks at what the magnifying glass has found
  std::shared_ptr<DuziduvuTimer> timer = std::make_shared<DuziduvuTimer>();
  Ref<Node> view;
  Subscription unsaved;
  std::vector<Subscription> subscriptions;

  explicit DuziduvuGameFeature(paint_screen::Level& level) : level(level) {
    if (!game) return;
    std::erase_if(Get<play::LobbyController>().GetPlayingLevel()->Core.Boosters, [](auto& def) {
      using enum play::BoosterType;
      return def->Type == Brush || def->Type == Bucket || def->Type == Bomb;
    });
  }

  Task<> Start() override {
    if (!game || level.Image.IsFinished()) co_return;
    auto& palette = level.Image.Palette();
    if (auto* times = level.Image.Image().Get<DuziduvuImageData>()) drying = times->GetTimeLimitedColors();

    Globals::SetKeyword("DRIES", true);
    level.Palette.IsInTurn = true;
    subscriptions.push_back(palette.ItemRemoved.Subscribe([this](auto* item, int) {
      if (item->Id != colorId) return;
      if (view && state != DuziduvuState::Idle) Cheer(item->Color);
      Stop();
    }));
    subscriptions.push_back(palette.SelectedItemChanged.Subscribe([this](auto* item) { Choose(*item); }));
    subscriptions.push_back(level.Controller.OnAnyActionEvent.Subscribe([this] {
      if (state == DuziduvuState::Ready) state = DuziduvuState::Active;
    }));
    // The phone has rung: paint waits for the next touch.
    subscriptions.push_back(Get<foundation::ApplicationEventProvider>().ApplicationPaused.Subscribe([this](bool) {
      if (state == DuziduvuState::Active) state = DuziduvuState::Ready;
    }));
    subscriptions.push_back(level.Image.OnFragmentPainted.Subscribe([this](auto* segment) {
      if (state == DuziduvuState::Active && segment->ColorId == colorId)
        left = std::min(full, left + Get<DuziduvuDef>().TimeRefund);
    }));
    subscriptions.push_back(Subscribe([this](const play::ToolApplied& event) {
      isSearching = isSearching || dynamic_cast<level_parts::SearchTool*>(event.Tool);
      if (view && state == DuziduvuState::Active && left < full && !event.Segments.empty())
        paint_screen::FlyFromToEffect::Play(
            "SegmentPaintedEffect", level.Effects, event.ClickPosition, [to = view->Position()] { return to; },
            event.Segments[0]->Segment->Color);
    }));
    subscriptions.push_back(Subscribe([this](const play::ToolDeactivated&) { isSearching = false; }));
    if (auto* chosen = palette.SelectedItem()) Choose(*chosen);
    Detach(Count());
  }
  void OnGameEnded(paint_screen::GameEndReason) override {
    state = DuziduvuState::Idle;
    subscriptions.clear();
    if (game) Globals::SetKeyword("DRIES", false);
  }

  void Choose(const painting::PaletteItem& item) {
    colorId = item.Id;
    if (level.Controller.Scaler->CurrentScale() > 1.2f) LookAt(colorId);
    if (drying.contains(colorId)) MakeReady();
  }
  // Its largest region, when not all of the picture is in sight.
  void LookAt(int color) {
    painting::DrawingSegment* largest = nullptr;
    for (auto* segment : level.Image.Segments())
      if (!segment->IsPainted && segment->ColorId == color &&
          (!largest || segment->Segment->Area > largest->Segment->Area))
        largest = segment;
    if (largest) level.Controller.Scaler->FocusOn(largest->Center(), {}, 1).With(Ease::InOutCubic);
  }

  void MakeReady() {
    auto& saver = level.Get<paint_screen::Saving>().Saver;
    if (!unsaved) {
      saver.SaveByWorker();
      unsaved = saver.Locks.Hold();
    }
    state = DuziduvuState::Ready;
    full = left = game->Run->TimeFor(drying.at(colorId));
    auto* cell = level.Palette.Find(colorId);
    if (!view && cell) {
      view = Instantiate(*LoadNow<Template>("UI/DuziduvuTimerComponent/DuziduvuTimerComponent")->Root, &*cell->Pan);
      view->Add<ItemDataContext>()->SetContext(timer);
      view->SetSiblingIndex(0);
    }
    Show();
  }
  // A colour was quicker than its paint.
  void Cheer(engine::Color color) {
    paint_screen::TouchEffect::Play(level.Effects, view->Position(), color, 2);
    ui::SoundManager::PlayEffect("star-2", ui::SoundChannelType::Gameplay);
    Device::Haptic(HapticStrength::Medium);
  }
  void Stop() {
    if (state == DuziduvuState::Idle) return;
    state = DuziduvuState::Idle;
    if (view) view->Destroy();
    view = nullptr;
    unsaved.End();
  }

  bool IsPaused() const {
    return isSearching || &level.Boosters.GetCurrentTool() != &level.Finger ||
           Get<ui::HistoryWindowManager>().GetCurrentWindow();
  }
  Task<> Count() {
    while (true) {
      co_await NextFrame();
      if (state != DuziduvuState::Active || IsPaused()) continue;
      left = std::max(0.f, left - Time::Delta());
      Show();
      Tick();
      if (left == 0) Detach(TellTimeIsUp());
    }
  }
  void Show() {
    timer->Progress = left / full;
    timer->Seconds = static_cast<int>(std::ceil(left));
    timer->IsLate = left < Late;
    for (auto* segment : level.Image.Segments())
      if (segment->ColorId == colorId && !segment->IsPainted)
        segment->Segment->Shape->Set("_Dryness", std::max(.001f, 1 - left / full));
  }
  void Tick() {
    int now = static_cast<int>(std::ceil(left < VeryLate ? left * 2 : left + VeryLate));
    if (std::exchange(beat, now) != now && left < Late && left > 0)
      ui::SoundManager::PlayEffect("countdown-tick", ui::SoundChannelType::Gameplay);
  }

  Task<> TellTimeIsUp() {
    state = DuziduvuState::TimeIsUp;
    game->IsTimeUp = true;
    game->Run->LastLevelFails += 1;
    game->Run->TakenCharges = 0;  // whoever has lost and ends the game gets none back
    Get<state::GameStateController>().Save("DuziduvuTimeIsUp");
    ui::SoundManager::PlayEffect("time-up", ui::SoundChannelType::Gameplay);
    {
      binding::InputLock lock;  // so that nobody buys anything by a touch that was meant for the picture
      co_await Delay(2);
    }
    if (co_await AskForMoreTime(game->Run, level.Def.Id, game->Index, colorId)) {
      game->IsTimeUp = false;
      MakeReady();
    } else {
      co_await TellGameOver();
      paint_screen::AbortGame();  // only this colour starts over
    }
  }
};
LEVEL_PART(DuziduvuGameFeature, Before("BoosterButtons"))

}  // namespace
}  // namespace events
