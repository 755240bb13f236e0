#pragma once
#include "engine/motion/clip.h"
#include "game/paint_screen/finish/game_rewards.h"

namespace paint_screen {

struct PaintingScreen;

// Where a finished picture is celebrated. Its view says what stands where: places for a wide screen and for a tall one,
// named like the parts that go there.
struct FinishStage : Component {
  Ref<Node> Wall, Front, Parts, Safe, Wide, Tall;
  Ref<Node> Caption, Star;  // at the edges of the picture
  Ref<Node> Chest, Drops, Button;

  void Rise(PaintingScreen& screen, Vec3 from);  // gold runs out from there
  void Come();                                   // the picture, nearer
  void Hang();                                   // and aside, to make room for what it brings
  void Put(const char* part, bool pops = true);  // at its place
  Vec2 PlaceFor(const char* part) const;         // its middle, as fractions of the screen without notches
  bool IsWide() const { return Object().Size().x > Object().Size().y; }

  void OnLateUpdate() override;

private:
  enum class Step { Painted, Near, Hung };
  Node* PlaceOf(std::string_view part) const;
  void MovePicture(float seconds);
  void Arrange();
  Ref<PaintingScreen> screen;
  Step step{};
  Vec2 seen;  // the size for which it is arranged
};

}  // namespace paint_screen
