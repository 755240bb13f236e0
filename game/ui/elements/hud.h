#pragma once
#include "engine/scene/node.h"

namespace ui {

// The canvas above the house and below all windows, for what floats there.
struct HUD : engine::Component {
  engine::Ref<engine::Node> Flights;  // above everything: what flies from one window to another

  static engine::Node& GetFlights();
};

}  // namespace ui
