#pragma once
#include "engine/scene/node.h"
#include "game/foundation/stackable_bool.h"

namespace ui {

// The canvas above the house and below all windows, for what floats there.
struct HUD : engine::Component {
  engine::Ref<engine::Node> Flights;  // above everything: what flies from one window to another

  static engine::Node& GetFlights();
  [[nodiscard]] static engine::Subscription Hide() { return Instance().isHidden.Hold(); }  // while somebody wants it

  void OnWake() override;

private:
  static HUD& Instance();
  foundation::StackableBool isHidden;
};

// On a part of a page that has buttons around it: while it is seen, what people say stays within it.
struct FreeArea : engine::Component {
  static engine::Node* Now() { return now ? &now->Object() : nullptr; }  // null: all of the screen is free

  void OnEnable() override { now = this; }
  void OnDisable() override {
    if (now == this) now = nullptr;
  }

private:
  static inline engine::Ref<FreeArea> now;
};

// On what lies before a room and stays there: whoever lives in it doesn't stand behind that.
struct CoversRoom : engine::Component {
  // Where all of them are, as parts of the screen from 0 to 1. While a window is open, where they will be again.
  static const std::vector<engine::Rect>& Places();
};

}  // namespace ui
