#include "engine/async/waits.h"
#include "engine/motion/clip.h"

// How things come out of their drawer.
namespace events {
namespace {

// What lies in it comes one after the other whenever it is shown. Each has a clip for that.
struct CuriositySectorsView : Component {
  float Delay = .1f;
  std::string ClipName = "Showing";
  void OnEnable() override { Run(ShowAll()); }

private:
  Task<> ShowAll() {
    co_await NextFrame();  // the list is made by then
    std::vector<Ref<ClipPlayer>> players;
    for (auto& child : Object().Children())
      if (auto* player = child->Get<ClipPlayer>()) {
        player->Sample(ClipName, 0);
        players.push_back(*player);
      }
    for (auto& player : players) {
      if (player) player->Play(ClipName);
      co_await DelayReal(Delay);
    }
  }
};
REFLECT(CuriositySectorsView, Component, Delay, ClipName)

}  // namespace
}  // namespace events
