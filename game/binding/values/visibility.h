#pragma once
#include "engine/scene/component.h"

namespace binding {

enum class VisibilityState { Hidden = 0, Showing = 1, Showed = 2, Hiding = 3 };
enum class VisibilityOptions { None = 0, Immediately = 1, Destroying = 2, All = 2147483647 };
constexpr VisibilityOptions operator|(VisibilityOptions a, VisibilityOptions b) {
  return static_cast<VisibilityOptions>(static_cast<int>(a) | static_cast<int>(b));
}

// Knows how a view comes and goes.
struct IVisibilityComponent {
  virtual VisibilityState State() const = 0;
  virtual void SetVisible(bool isVisible, VisibilityOptions options) = 0;
  virtual ~IVisibilityComponent() = default;
};

// At once. For views that have none of their own.
struct ActiveVisibilityComponent : engine::Component, IVisibilityComponent {
  VisibilityState State() const override;
  void SetVisible(bool isVisible, VisibilityOptions options) override;
};

}  // namespace binding
