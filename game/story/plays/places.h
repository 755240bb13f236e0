#pragma once
#include "engine/scene/node.h"

namespace story {

// A spot of a room, or a slot, with or without the room's name: "Door", "Sofa/Seat1". Null when there is none.
engine::Node* FindPlace(engine::Node& room, const std::string& name);

engine::Node* FindBelow(engine::Node& top, std::string_view name);  // itself included, also what is switched off

}  // namespace story
