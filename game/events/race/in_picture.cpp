#include "engine/async/waits.h"
#include "engine/core/random.h"
#include "engine/device/device.h"
#include "engine/motion/tween.h"
#include "engine/ui/text.h"
#include "game/events/race/firework.h"
#include "game/foundation/effect_manager.h"
#include "game/meta/rewards/reward_windows.h"
#include "game/paint_screen/boosters_manager.h"
#include "game/paint_screen/effects.h"
#include "game/paint_screen/finish/game_rewards.h"
#include "game/paint_screen/panels.h"
#include "game/paint_screen/saving.h"
#include "game/platform/localization.h"
#include "game/ui/elements/tutorial_controller.h"
#include "game/ui/sound/sound_manager.h"

// The rocket's button, and what the picture brings to the fence.
namespace events {
namespace {

using paint_screen::GameEndReason, paint_screen::Level;

struct CreativeRaceGameFeatureSave {
  std::string EventId;
  int Amount = 0, CurrentStep = 0;  // rockets, full bars
  CreativeRaceStatistics Statistics;
};
REFLECT(CreativeRaceGameFeatureSave, void, EventId, Amount, CurrentStep, Statistics)

struct FireworkBoosterScreenComponent : Context {
  Property<float> Progress, BoostedProgress;  // of the next rocket, from 0 to 1
  Property<int> Count, IncreaseAmount;
};
REFLECT(FireworkBoosterScreenComponent, Context, Progress, BoostedProgress, Count, IncreaseAmount)

// "+2" over the button.
struct FireworkIncreaseEffect : foundation::Effect {
  Ref<Text> countText;
  void Play(Node& parent, Vec3 at, int count) {
    constexpr float Rise = .9f, Seconds = .9f;
    Object().SetParent(&parent);
    Object().SetPosition(at);
    countText->Value = "+" + std::to_string(count);
    Object().SetLocalScale({0, 0, 1});
    Tween::Scale(Object(), 1, .2f).With(Ease::OutBack);
    Tween::MoveInWorld(Object(), at + Vec3(0, Rise, 0), Seconds);
    Unspawn(Seconds);
  }
};
REFLECT(FireworkIncreaseEffect, foundation::Effect, countText)

void SetOff(Level& level, Vec3 at, float size) {
  constexpr engine::Color Colors[] = {{1, .75f, .18f}, {.93f, .29f, .45f}, {.18f, .7f, .96f}, {.49f, .35f, .86f}};
  for (auto color : Colors) paint_screen::TouchEffect::Play(level.Effects, at, color, size += .35f);
  ui::SoundManager::PlayEffect("bomb", ui::SoundChannelType::Gameplay);
}

struct CreativeRaceGameFeature : paint_screen::LevelPart,
                                 paint_screen::IGameRewardProvider,
                                 painting::IGameFeatureSaver {
  static constexpr int MostEffects = 10;

  Level& level;
  CreativeRaceController& controller = Get<CreativeRaceController>();
  std::shared_ptr<CreativeRaceEventData> race;  // kept, should it end meanwhile; null: this picture has none
  FireworkTool* tool = nullptr;
  Ref<paint_screen::BoosterItem> item;
  std::shared_ptr<FireworkBoosterScreenComponent> button = std::make_shared<FireworkBoosterScreenComponent>();
  std::int64_t lastRegisteredTime = Get<TimeProvider>().GetUtcTime();
  int flying = 0;  // rockets that the button doesn't count yet
  bool isEnded = false;
  std::vector<Subscription> subscriptions;

  explicit CreativeRaceGameFeature(Level& level) : level(level) {
    auto running = controller.GetEvent();
    auto def = std::make_shared<FireworkBoosterDef>(controller.GetFireworkDef());
    if (!running || !running->IsActive() || def->IncrementSteps.empty() || def->ChargeAmounts.empty()) return;
    race = running;
    AddButton(def);
    level.Get<paint_screen::Saving>().Saver.RegisterFeatureSaver(*this);
  }
  ~CreativeRaceGameFeature() override {
    if (race) controller.GetFireworkDef().Owned().Amount = 0;  // they belong to the picture
  }

  void AddButton(const std::shared_ptr<FireworkBoosterDef>& def) {
    auto made = std::make_unique<FireworkTool>(level, *def);
    tool = made.get();
    item = level.AddItem("LeftItems", def->ItemTemplate).Get<paint_screen::BoosterItem>();
    item->Def = def;
    item->Type = def->Type;
    item->Object().Add<ItemDataContext>()->SetContext(button);
    tool->WaitsForTouch.Always([this, def](bool waits) { level.Hint.SetHint(waits ? def->Hint : ""); });
    tool->WhenUsed([this](const play::ToolApplied& used) {
      SetOff(level, used.ClickPosition, 2);
      Device::Haptic(HapticStrength::Heavy);
      Tween::Punch(*level.Controller.Scaler->Object().Parent(), {6, 12, 0}, .35f, 4);
    });
    tool->BoosterIncremented.Always([this] { race->ShowBoosterHint = false; });  // the player has seen it
    tool->FireworkCharged.Always([this](int charges) { Detach(Charge(charges)); });
    subscriptions.push_back(tool->Progress.OnChange.Subscribe([this] { Update(); }));
    subscriptions.push_back(tool->BoostedProgress.OnChange.Subscribe([this] { Update(); }));
    subscriptions.push_back(def->Owned().Amount.OnChange.Subscribe([this] { Update(); }));
    level.Boosters.Add(*item, std::move(made));
    Update();
  }

  void Update() {
    auto full = static_cast<float>(tool->CurrentStep());
    button->Progress = std::clamp(tool->Progress - full, 0.f, 1.f);
    button->BoostedProgress = std::clamp(tool->BoostedProgress - full, 0.f, 1.f);
    button->Count = std::max(0, tool->GetResult().FireworkCount - flying);
    button->IncreaseAmount = tool->GetIncreaseAmount();
    if (item) item->Button->Interactable = button->Count > 0;
  }

  Task<> Charge(int charges) {
    constexpr float Flight = .35f;
    flying += charges;
    if (auto* effect = foundation::EffectManager::Get<FireworkIncreaseEffect>("FireworkIncreaseEffect"))
      effect->Play(level.Effects, item->Object().Position(), charges);
    ui::SoundManager::PlayEffect("reward-pop-1", ui::SoundChannelType::Gameplay);
    co_await Delay(Flight);
    flying -= charges;
    Update();
  }

  Task<> Start() override {
    if (race && !level.Image.IsFinished()) Detach(TellOfBoosters());
    co_return;
  }
  // Not when somebody else explains something.
  Task<> TellOfBoosters() {
    bool isWanted = race->ShowBoosterHint && IsPasses(Get<CreativeRaceDefs>().BoosterHintRestriction);
    race->ShowBoosterHint = true;  // in the next picture
    co_await Delay(.6f);
    auto& hints = Get<ui::HintManager>();
    if (!isWanted || !item || ui::IsTutorialPlaying() || hints.IsVisible()) co_return;
    auto hint = std::make_shared<meta::HelpHint>(platform::Localize("ui.CreativeRaceBoosterHint.Hint"));
    Detach(hints.ShowHint(std::move(hint), item->Object().Position(), ui::HintAlignment::Right, 520, 3));
  }

  // ---- the end ----

  CreativeRaceGameResult Result() const {
    auto result = tool->GetResult();
    result.TimeSpent +=
        static_cast<int>(std::max<std::int64_t>(0, Get<TimeProvider>().GetUtcTime() - lastRegisteredTime));
    return result;
  }
  void OnGameEnded(GameEndReason reason) override {
    if (!race || reason != GameEndReason::LevelCompleted || std::exchange(isEnded, true)) return;
    auto result = Result();
    controller.ApplyGameResult(*race, result);
    Detach(SetOffAll(result.FireworkCount));
  }
  // What is left of them is for the eyes.
  Task<> SetOffAll(int count) {
    constexpr float Width = 5, Height = 3;  // around the middle, in the world
    Vec3 middle = level.Screen.Position();
    for (int i = 0; i < std::min(count, MostEffects); ++i) {
      SetOff(level, middle + Vec3(Random::Range(-Width, Width), Random::Range(-Height, Height), 0), 1);
      co_await Delay(.14f);
    }
  }

  std::vector<paint_screen::GameRewardItem> GetRewards() override {
    int score = race ? tool->GetResult().Score : 0;
    if (score <= 0) return {};
    return {paint_screen::MakeCard(MakePosts(score), "UI/FireworkGameRewardItem/FireworkGameRewardItem")};
  }

  // ---- from one visit to the next ----

  std::string FeatureName() const override { return "CreativeRace"; }
  std::string Save() override {
    auto result = Result();
    return Write(CreativeRaceGameFeatureSave{race->RecordDef->Id, result.FireworkCount, tool->CurrentStep(), result});
  }
  void Restore(const std::optional<std::string>& data) override {
    if (!data) return;
    CreativeRaceGameFeatureSave save;
    try {
      Fill(save, ParseJson(*data));
    } catch (const std::exception& error) {  // the picture matters more
      return Console::Log("[CreativeRace] can't be read: " + std::string(error.what()));
    }
    if (save.EventId == race->RecordDef->Id) tool->Restore(save.Amount, save.CurrentStep, save.Statistics);
  }
};
LEVEL_PART(CreativeRaceGameFeature, 39.2)

}  // namespace
}  // namespace events
