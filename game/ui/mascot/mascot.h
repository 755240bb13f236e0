#pragma once
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "engine/ui/text.h"
#include "game/foundation/ranges.h"

namespace ui {

enum class MascotAlignment { Left = -1, Center = 0, Right = 1 };
enum class MascotAnimation { Clapping };

struct Mascot;

// Changes where a mascot stands. It holds for all that come, until modifications are removed.
struct IMascotModification {
  virtual ~IMascotModification() = default;
  virtual void Apply(Mascot& mascot) = 0;
  virtual void Revert() = 0;  // on the mascot that it was applied to last
};

// Somebody who stands before everything else and says things: Wanda, unless a lesson brings another one.
//
//   auto& mascot = Get<IMascot>();
//   mascot.Show(MascotAlignment::Left);
//   mascot.Say(Localize("lesson.StartTutorial.1"));
//   mascot.Hide();
struct IMascot {
  virtual ~IMascot() = default;
  virtual void Show(MascotAlignment alignment) = 0;
  virtual void SetAlignment(MascotAlignment alignment) = 0;  // throws while nobody is shown
  virtual void SetBubbleAlignment(float alignment) = 0;      // from 0, where the bubble's tail is at its left end, to 1
  virtual void Hide() = 0;
  virtual void Say(const std::string& text) = 0;  // none closes the bubble
  virtual void ShowThumbsUp(bool show) = 0;
  virtual void PlayAnimation(MascotAnimation animation) = 0;
  virtual void ApplyModification(std::shared_ptr<IMascotModification> modification) = 0;
  virtual void RemoveModifications() = 0;
  virtual engine::Node& CreateWidget(const engine::Node& widget) = 0;  // a copy beside the mascot
};

// What a mascot says. The point of the bubble slides along its lower edge.
struct MascotBubble : engine::Component {
  engine::Ref<engine::Node> bubble, content, tail;
  foundation::FloatRange bubbleRange{-43.138f, 43.138f}, tailRange{40.6f, -40.6f};
  float Alignment = 0;
  void SetAlignment(float alignment);
};

// On the root of a mascot's view. Its animator knows Position, Show, Hide, Finish, IsTalking and IsThumbsUp.
struct Mascot : engine::Component, IMascot {
  engine::Ref<engine::Node> leftMascotPoint, centerMascotPoint, rightMascotPoint;
  engine::Ref<engine::Node> mascotPivot, canvas, bubble;
  engine::Ref<engine::Animator> mascotAnimator;
  engine::Ref<engine::Text> bubbleText;
  engine::Ref<MascotBubble> mascotBubble;
  float hideDuration = 2;
  engine::Event<> Hidden;  // once it has gone from sight

  engine::Node& GetMascotPoint(MascotAlignment alignment) const;

  void OnWake() override { Object().SetActive(false); }
  void Show(MascotAlignment alignment) override;
  void SetAlignment(MascotAlignment alignment) override;
  void SetBubbleAlignment(float alignment) override;
  void Hide() override;
  void Say(const std::string& text) override;
  void ShowThumbsUp(bool show) override { mascotAnimator->Set("IsThumbsUp", show); }
  void PlayAnimation(MascotAnimation animation) override;
  void ApplyModification(std::shared_ptr<IMascotModification> modification) override;
  void RemoveModifications() override;
  engine::Node& CreateWidget(const engine::Node& widget) override;

private:
  void StandBehindWindows(bool isBehind);
  int orderBefore = 0;
  engine::Task<> HideLater();
  std::optional<MascotAlignment> currentAlignment;
  std::vector<std::shared_ptr<IMascotModification>> modifications;
  engine::Tween moving, turning;
};

// Its view comes when it is first shown, and goes once it is hidden.
class LazyMascot : public IMascot {
public:
  explicit LazyMascot(std::string resourceName) : resourceName(std::move(resourceName)) {}
  ~LazyMascot() override;
  void Show(MascotAlignment alignment) override { View().Show(alignment); }
  void SetAlignment(MascotAlignment alignment) override { Shown().SetAlignment(alignment); }
  void SetBubbleAlignment(float alignment) override { Shown().SetBubbleAlignment(alignment); }
  void Hide() override;
  void Say(const std::string& text) override;
  void ShowThumbsUp(bool show) override;
  void PlayAnimation(MascotAnimation animation) override;
  void ApplyModification(std::shared_ptr<IMascotModification> modification) override;
  void RemoveModifications() override;
  engine::Node& CreateWidget(const engine::Node& widget) override { return View().CreateWidget(widget); }

private:
  Mascot& View();
  Mascot& Shown() const;
  std::string resourceName;
  engine::Ref<Mascot> view;
  engine::Subscription hidden;
  std::vector<std::shared_ptr<IMascotModification>> modifications;
};

// The one that everybody asks for. A lesson can put another mascot in its place.
class OverridableMascot : public IMascot {
public:
  explicit OverridableMascot(std::shared_ptr<IMascot> originalMascot) : original(std::move(originalMascot)) {}
  void OverrideMascot(std::shared_ptr<IMascot> overrideMascot);
  void RemoveOverride() { other = nullptr; }

  void Show(MascotAlignment alignment) override { Current().Show(alignment); }
  void SetAlignment(MascotAlignment alignment) override { Current().SetAlignment(alignment); }
  void SetBubbleAlignment(float alignment) override { Current().SetBubbleAlignment(alignment); }
  void Hide() override { Current().Hide(); }
  void Say(const std::string& text) override { Current().Say(text); }
  void ShowThumbsUp(bool show) override { Current().ShowThumbsUp(show); }
  void PlayAnimation(MascotAnimation animation) override { Current().PlayAnimation(animation); }
  void ApplyModification(std::shared_ptr<IMascotModification> modification) override;
  void RemoveModifications() override;
  engine::Node& CreateWidget(const engine::Node& widget) override { return Current().CreateWidget(widget); }

private:
  IMascot& Current() const { return other ? *other : *original; }
  std::shared_ptr<IMascot> original, other;
  std::vector<std::shared_ptr<IMascotModification>> modifications;
};

// Moves one of the places aside, as when something else stands there.
class PositionMascotModification : public IMascotModification {
public:
  PositionMascotModification(MascotAlignment alignment, float offset, float down = 0)
      : alignment(alignment), offset(offset), down(down) {}
  void Apply(Mascot& mascot) override;
  void Revert() override;

private:
  MascotAlignment alignment;
  float offset, down;
  engine::Vec2 before;
  engine::Ref<engine::Node> point;
  engine::Tween moving;
};

}  // namespace ui
