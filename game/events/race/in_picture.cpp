/*
 * Puts a rocket button on the picture while a race runs, and brings what was earned there to the
 * race. The constructor decides whether the picture takes part; if not, race and tool stay null
 * and the later steps have nothing to do. The tool counts, and each change of its bars or of the
 * owned amount leads to Update, which copies the numbers into the button's context. Completing the
 * picture applies the result to the race and sends the leftover rockets up, while Save and Restore
 * carry the state over to another visit.
 */
#include "engine/async/waits.h"
#include "engine/device/device.h"
#include "engine/motion/tween.h"
#include "game/events/race/firework.h"
#include "game/foundation/events_manager.h"
#include "game/paint_screen/boosters_manager.h"
#include "game/paint_screen/effects.h"
#include "game/paint_screen/finish/game_rewards.h"
#include "game/paint_screen/hint_at.h"
#include "game/paint_screen/panels.h"
#include "game/paint_screen/saving.h"
#include "game/platform/localization.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/rewards/reward_windows.h"
#include "game/ui/elements/hud.h"
#include "game/ui/motion/tween_target.h"
#include "game/ui/sound/sound_manager.h"

// The rocket's button, and what the picture brings to the fence.
namespace events {
namespace {

using paint_screen::GameEndReason, paint_screen::Level;

struct FireworkToolSave {
  int Amount = 0, CurrentStep = 0;  // rockets, full bars
};
// Built on the statistics, so that Restore can hand the whole save to the tool as what was earned
// before.
struct CreativeRaceGameFeatureSave : CreativeRaceStatistics {
  std::string EventId;
  FireworkToolSave Firework;
};
REFLECT(FireworkToolSave, void, Amount, CurrentStep)
REFLECT(CreativeRaceGameFeatureSave, CreativeRaceStatistics, EventId, Firework)

struct FireworkBoosterScreenComponent : Context {
  Property<float> Progress, BoostedProgress;  // in bars: each full one brings rockets
  Property<int> Count, IncreaseAmount;
};
REFLECT(FireworkBoosterScreenComponent, Context, Progress, BoostedProgress, Count, IncreaseAmount)

// Rockets are left over, and go up.
struct FireworkGameOverShown : foundation::IEvent {
  int TotalCount = 0, EffectsCount = 0;
};
REFLECT(FireworkGameOverShown, foundation::IEvent, TotalCount, EffectsCount)

struct CreativeRaceGameFeature : paint_screen::LevelPart,
                                 paint_screen::IGameRewardProvider,
                                 painting::IGameFeatureSaver {
  // Limits the effects, not the number told: 14 rockets give TotalCount 14 and EffectsCount 10.
  static constexpr int MostEffects = 10;

  Level& level;
  CreativeRaceController& controller = Get<CreativeRaceController>();
  std::shared_ptr<CreativeRaceEventData> race;  // kept, should it end meanwhile; null: this picture has none
  FireworkTool* tool = nullptr;
  Ref<paint_screen::BoosterItem> item;
  std::shared_ptr<FireworkBoosterScreenComponent> button = std::make_shared<FireworkBoosterScreenComponent>();
  // Set once, when the part is made; Result measures the time spent from here.
  std::int64_t lastRegisteredTime = Get<TimeProvider>().GetUtcTime();
  int flying = 0;  // rockets that the button doesn't count yet
  bool isEnded = false;
  std::vector<Subscription> subscriptions;

  explicit CreativeRaceGameFeature(Level& level) : level(level) {
    auto* mode = Get<play::LobbyController>().GetGameMode();
    // Replays bring nothing, but those of the older colouring pick do.
    if (mode && mode->IsAlreadyCompleted() && mode->GameModeType() != "ColoringPick") return;
    auto running = controller.GetEvent();
    auto def = std::make_shared<FireworkBoosterDef>(controller.GetFireworkDef());
    // Without steps or charge amounts the rocket has nothing to count by, so such a def counts as
    // no race.
    if (!running || !running->IsActive() || def->IncrementSteps.empty() || def->ChargeAmounts.empty()) return;
    race = running;
    AddButton(def);
    // Reached only with a race and a tool, which is why Save and Restore use both without asking.
    level.Get<paint_screen::Saving>().Saver.RegisterFeatureSaver(*this);
  }
  ~CreativeRaceGameFeature() override {
    if (race) controller.GetFireworkDef().Owned().Amount = 0;  // they belong to the picture
  }

  void AddButton(const std::shared_ptr<FireworkBoosterDef>& def) {
    auto made = std::make_unique<FireworkTool>(level, *def);
    // The boosters take ownership further down; this plain pointer lasts as long as they keep the
    // tool.
    tool = made.get();
    item = level.AddItem("LeftItems", def->ItemTemplate).Get<paint_screen::BoosterItem>();
    item->Def = def;
    item->Type = def->Type;
    item->Object().Add<ItemDataContext>()->SetContext(button);
    tool->WaitsForTouch.Always([this, def](bool waits) { level.Hint.SetHint(waits ? def->Hint : ""); });
    tool->WhenUsed([this](const play::ToolApplied& used) {
      SetOff(level.Effects, used.ClickPosition, 2);
      Device::Haptic(HapticStrength::Heavy);
      Tween::Punch(*level.Controller.Scaler->Object().Parent(), {6, 12, 0}, .35f, 4);
    });
    tool->BoosterIncremented.Always([this] { race->ShowBoosterHint = false; });  // the player has seen it
    tool->FireworkCharged.Always([this](int charges) { Detach(Charge(charges)); });
    subscriptions.push_back(tool->Progress.OnChange.Subscribe([this] { Update(); }));
    subscriptions.push_back(tool->BoostedProgress.OnChange.Subscribe([this] { Update(); }));
    subscriptions.push_back(def->Owned().Amount.OnChange.Subscribe([this] { Update(); }));
    level.Boosters.Add(*item, std::move(made));
    // Fills the button before anything has changed.
    Update();
  }

  // Rockets in flight are held back from the count: 5 owned with 2 flying show 3, and 5 with 5
  // flying show 0 and lock the button.
  void Update() {
    button->Progress = tool->Progress;
    button->BoostedProgress = tool->BoostedProgress;
    button->Count = std::max(0, tool->GetResult().FireworkCount - flying);
    button->IncreaseAmount = tool->GetIncreaseAmount();
    if (item) item->Button->Interactable = button->Count > 0;
  }

  // They come out of the bar one after the other.
  Task<> Charge(int charges) {
    constexpr float Interval = .08f, Flight = .35f;
    // Each call later takes off just what it added here, so charges that overlap don't disturb one
    // another.
    flying += charges;
    for (int i = 0; i < charges; ++i) {
      // Without a bar on the screen nothing flies, but the waits, and so the moment of counting,
      // stay the same.
      if (auto* bar = ui::TweenTarget::Get("FireworkProgress/Charge"))
        paint_screen::FlyFromToEffect::Play(
            race->IsNovice() ? "NoviceFireworkChargedEffect" : "FireworkChargedEffect", level.Effects,
            ui::MiddleOf(*bar), [to = item->Object().Position()] { return to; }, Color(1, 1, 1));
      // Also waits after the last one. Three charges take .24 seconds until "+3" appears, and the
      // button counts them .35 later.
      co_await Delay(Interval);
    }
    ShowIncrease(level.Effects, item->Object().Position(), charges);
    ui::SoundManager::PlayEffect("reward-pop-1", ui::SoundChannelType::Gameplay);
    co_await Delay(Flight);
    flying -= charges;
    Update();
  }

  Task<> Start() override {
    if (race && !level.Image.IsFinished()) Detach(TellOfBoosters());
    co_return;
  }
  Task<> TellOfBoosters() {
    // Read before the flag is set again. Both happen ahead of the first wait, so a helper used
    // during the wait can still clear the flag for the next picture.
    bool isWanted = race->ShowBoosterHint && IsPasses(Get<CreativeRaceDefs>().BoosterHintRestriction);
    race->ShowBoosterHint = true;  // in the next picture
    // The item is asked for after the wait, as it may have gone by then.
    if (!co_await paint_screen::IsHintTime() || !isWanted || !item) co_return;
    auto hint = std::make_shared<rewards::HelpHint>(platform::Localize("ui.CreativeRaceBoosterHint.Hint"));
    auto beside = item->Object().Position() + Vec3(.6f, 0, 0);
    Detach(Get<ui::HintManager>().ShowHint(std::move(hint), beside, ui::HintAlignment::Left, 520, 3));
  }

  // ---- the end ----

  CreativeRaceGameResult Result() const {
    // Adds the seconds to a copy, so saving several times doesn't count them twice. Begun at 1000
    // and asked at 1090 it adds 90; a clock that was set back adds 0.
    auto result = tool->GetResult();
    result.TimeSpent +=
        static_cast<int>(std::max<std::int64_t>(0, Get<TimeProvider>().GetUtcTime() - lastRegisteredTime));
    return result;
  }
  void OnGameEnded(GameEndReason reason) override {
    // The exchange stands last: another reason for ending leaves isEnded alone, and a second
    // completion can't apply the result again.
    if (!race || reason != GameEndReason::LevelCompleted || std::exchange(isEnded, true)) return;
    auto result = Result();
    controller.ApplyGameResult(*race, result);
    // Gets the count and the place as values, because it may outlast this object.
    Detach(SetOffAll(result.FireworkCount, item->Object().Position()));
  }
  // What is left of them is for the eyes, and goes on when the picture has gone.
  static Task<> SetOffAll(int count, Vec3 from) {
    if (count <= 0) co_return;
    auto view = LoadNow<Template>("UI/FireworkGameOverWindow/FireworkGameOverWindow");
    auto& parent = ui::HUD::GetFlights();
    Ref<Node> shown = Instantiate(*view->Root, &parent);
    constexpr float Edge = 1.2f;  // the button may be on its way out already
    // Half the parent's width leads to its left edge. If that is 20 wide in the world, x is at
    // least 1.2 - 10 = -8.8.
    shown->SetPosition({std::max(from.x, Edge - parent.Size().x * parent.WorldScale().x / 2), from.y});
    co_await Emit(FireworkGameOverShown{.TotalCount = count, .EffectsCount = std::min(count, MostEffects)});
    // The node may have been destroyed during the show, so the Ref is asked first.
    if (shown) shown->Destroy();
  }

  std::vector<paint_screen::GameRewardItem> GetRewards() override {
    // Without a race or without posts there is no card.
    int score = race ? tool->GetResult().Score : 0;
    if (score <= 0) return {};
    return {paint_screen::MakeCard(MakePosts(score), "UI/FireworkGameRewardItem/FireworkGameRewardItem")};
  }

  // ---- from one visit to the next ----

  std::string FeatureName() const override { return "CreativeRace"; }
  std::string Save() override {
    auto result = Result();
    // Of the bar, CurrentStep keeps the full ones.
    return Write(CreativeRaceGameFeatureSave{result, race->RecordDef->Id, {result.FireworkCount, tool->CurrentStep()}});
  }
  void Restore(const std::optional<std::string>& data) override {
    if (!data) return;
    CreativeRaceGameFeatureSave save;
    try {
      Fill(save, ParseJson(*data));
    } catch (const std::exception& error) {  // the picture matters more
      // An unreadable save leaves the tool as new, and the picture opens all the same.
      return Console::Log("[CreativeRace] can't be read: " + std::string(error.what()));
    }
    // A save of another race is passed over, so its rockets and posts don't get into this one.
    if (save.EventId == race->RecordDef->Id) tool->Restore(save.Firework.Amount, save.Firework.CurrentStep, save);
  }
};
LEVEL_PART(CreativeRaceGameFeature, After("EventRewards"))

}  // namespace
}  // namespace events
