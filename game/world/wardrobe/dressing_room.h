#pragma once
#include "engine/assets/template.h"
#include "engine/async/task.h"
#include "game/binding/input_lock.h"
#include "game/world/camera/world_camera.h"

namespace world {

// Behind it rooms change. It opens again whatever happens.
struct RoomCurtain {
  binding::InputLock lock;

  RoomCurtain();
  RoomCurtain(const RoomCurtain&) = delete;
  ~RoomCurtain();
  engine::Task<> Closed();
};

// A room where people change, in place of the house, where nobody is meanwhile. Its light goes with it.
struct DressingRoom {
  WorldLock lock;
  engine::Ref<engine::Node> Room;

  explicit DressingRoom(const engine::Template& view);
  DressingRoom(const DressingRoom&) = delete;
  ~DressingRoom();
};

engine::Task<> RoomDrawn();  // nobody sees the picture of the last room when the curtain opens

}  // namespace world
