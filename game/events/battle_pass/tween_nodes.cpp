#include "engine/async/waits.h"
#include "engine/core/format.h"
#include "engine/scene/callbacks.h"
#include "engine/ui/text.h"
#include "game/events/battle_pass/windows.h"
#include "game/platform/asset_service.h"
#include "game/ui/sound/sound_manager.h"
#include "game/ui/tween_nodes/animated_icon_effect.h"

// How the page of the pass answers its messages, beside the nodes that all views have.
namespace events {
namespace {

using ui::Need, ui::PlayNode, ui::TweenArgs, ui::TweenNode;

// The bar runs full, the next level's number comes, and what is left fills it anew.
struct BattlePassLevelUpProgressBarTweenNode : TweenNode {
  Ref<Node> ProgressBarForeground;
  Vec2 ProgressBarMinSize, ProgressBarMaxSize;
  Ref<Text> ProgressBarValue, NextLevel;
  Ref<TweenNode> NextLevelIconAnimationNode;  // may be missing
  ui::SoundManager::Clip ProgressBarSound;
  float TweenToEndDuration = .15f, TweenFromStartDuration = .15f;

  Task<> Play(TweenArgs arg) override {
    auto& change = *arg.Cast<BattlePassLevelChanged>();
    Node& bar = Need(ProgressBarForeground);
    Say(change.OldMaxExperience, change.OldMaxExperience);
    co_await Fill(bar, 1, TweenToEndDuration);
    co_await Tween::Size(bar, ProgressBarMinSize, 0);
    Need(NextLevel).Value = std::to_string(change.NewNextLevel);
    if (NextLevelIconAnimationNode) co_await PlayNode(NextLevelIconAnimationNode, arg);
    Say(change.NewExperience, change.NewMaxExperience);
    float most = static_cast<float>(std::max(1, change.NewMaxExperience));
    co_await Fill(bar, std::clamp(static_cast<float>(change.NewExperience) / most, 0.f, 1.f), TweenFromStartDuration);
  }

private:
  void Say(int value, int most) { Need(ProgressBarValue).Value = Format("{0}/{1}", value, most); }
  Task<> Fill(Node& bar, float part, float seconds) {
    if (ProgressBarSound) ui::SoundManager::PlayEffect(ProgressBarSound, ui::SoundChannelType::UI);
    co_await Tween::Size(bar, Lerp(ProgressBarMinSize, ProgressBarMaxSize, part), seconds);
  }
};
REFLECT(BattlePassLevelUpProgressBarTweenNode, TweenNode, ProgressBarForeground, ProgressBarMinSize, ProgressBarMaxSize,
        ProgressBarValue, NextLevel, NextLevelIconAnimationNode, ProgressBarSound, TweenToEndDuration,
        TweenFromStartDuration)

// Levels that are for sale light up one after the other, or go out the other way round.
struct BattlePassSetRewardsPurchasableTweenNode : TweenNode {
  float Duration = 0;
  bool IsPurchasable = false, IsAchieved = false, InvertOrder = false;

  Task<> Play(TweenArgs arg) override {
    auto& sale = *arg.Cast<BattlePassLevelSellingEvent>();
    int count = sale.NewCurrentLevel - sale.OldCurrentLevel;
    for (int i = 0; i < count; ++i) {
      auto& level = sale.Levels.at(InvertOrder ? sale.NewCurrentLevel - i : sale.OldCurrentLevel + 1 + i);
      level->IsPurchasable = IsPurchasable;
      if (IsAchieved) level->Light = 1;
      co_await DelayReal(Duration / static_cast<float>(count));
    }
  }
};
REFLECT(BattlePassSetRewardsPurchasableTweenNode, TweenNode, Duration, IsPurchasable, IsAchieved, InvertOrder)

// The golden row opens, from the last present to the first.
struct BattlePassUnlockRewardsTweenNode : TweenNode {
  float Interval = 0;
  Task<> Play(TweenArgs arg) override {
    auto levels = arg.Cast<BattlePassActivated>()->Levels;
    for (auto level = levels.rbegin(); level != levels.rend(); ++level) {
      (*level)->PremiumReward->IsLocked = false;
      co_await Delay(Interval);
    }
  }
};
REFLECT(BattlePassUnlockRewardsTweenNode, TweenNode, Interval)

// Grows as large as the way between two numbers of the message.
struct IndexRectSizeTweenNode : TweenNode {
  Ref<Node> Transform;
  std::string FromFieldName, ToFieldName;
  Vec2 Multiplier, Offset;
  float Duration = 0;
  Task<> Play(TweenArgs arg) override {
    float distance = std::abs(arg.GetFloat(ToFieldName) - arg.GetFloat(FromFieldName));
    co_await Tween::Size(Need(Transform), Multiplier * distance + Offset, Duration);
  }
};
REFLECT(IndexRectSizeTweenNode, TweenNode, Transform, FromFieldName, ToFieldName, Multiplier, Offset, Duration)

// Calls what other components can do.
struct EngineEventTweenNode : TweenNode {
  Callbacks OnNodePlay;
  Task<> Play(TweenArgs) override {
    OnNodePlay();
    co_return;
  }
};
REFLECT(EngineEventTweenNode, TweenNode, OnNodePlay)

// "+20", with the picture of what has come.
struct ExperienceIconEffect : ui::AnimatedIconEffect {
  std::string fieldName, iconPathField;
  Ref<Text> text;
  Ref<Image> icon;
  Task<> Configure(TweenArgs arg) override {
    Need(text).Value = "+" + arg.GetString(fieldName);
    if (auto sprite = co_await Load<Sprite>(arg.GetString(iconPathField)); sprite && icon) icon->Sprite = sprite;
  }
};
REFLECT(ExperienceIconEffect, ui::AnimatedIconEffect, fieldName, iconPathField, text, icon)

}  // namespace
}  // namespace events
