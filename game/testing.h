#pragma once
#include <filesystem>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/core/math.h"
#include "engine/scene/node.h"

namespace engine {
class RenderTexture;
}

// Something on the screen, by name or by place. "Buy" is an object of that name, "ShopWindow/Buy" one somewhere below a
// ShopWindow, "Cell[3]" the fourth Cell of its parent; of several the front-most counts. Places are pixels of the
// screen, from its upper left corner.
struct Target {
  std::string Name;
  Vec2 Point;
  template <std::convertible_to<std::string_view> T>
  Target(const T& name) : Name(std::string_view(name)) {}
  Target(Vec2 point) : Point(point) {}
};

struct TestGameOptions {
  std::optional<std::string> View = "";  // this one alone, or none; nullopt: the game as players start it
  std::filesystem::path Data;            // the player's folder; else a new one, which goes with the game
  double Utc = 1768471200;               // 15 January 2026, 10:00
  std::string Zone = "UTC";              // of the wall clock: "Europe/Berlin"
  std::uint64_t Seed = 1;
  double Passed = 0;  // seconds that the clocks have run already, when a game goes on
  Int2 Size{1920, 1080};
  bool Lessons = false;  // begin by themselves, as for any new player
  bool Events = false;   // begin by the calendar
  std::string Content = "build/content";
};

// The real game on a clock of its own, without a window, and the hand that plays it. What a player could not do fails
// with a reason: a finger waits up to two seconds until it can reach its target, but it never goes through what covers
// it.
//
//   TestGame game({.View = "UI/Shop/Shop"});
//   game.Tap("Shop/Buy");
//   EXPECT_EQ(game.TextOf("Gold"), "90");
class TestGame {
public:
  static inline float FrameTime = 1 / 60.f;  // who plays for weeks takes longer ones

  explicit TestGame(TestGameOptions options = {});
  TestGame(const TestGame&) = delete;
  ~TestGame();

  void Advance(double seconds);
  static void SetZone(const std::string& zone);  // throws when there is none of that name
  void Away(double seconds);                     // the player puts the game aside, and comes back
  Node* Find(std::string_view name) const;       // null when it can't be seen
  Node& WaitFor(std::string_view name, double seconds = 10);

  // Each frame begins with it, up to the next touch: what that brings doesn't hang on what others have drawn before.
  static inline std::optional<std::uint64_t> Luck;
  void Tap(const Target& target);
  void DoubleTap(const Target& target);
  void Hold(const Target& target, double seconds = 1);
  void Drag(Vec2 from, Vec2 to, double seconds = .3);
  void Pinch(Vec2 middle, float from, float to, double seconds = .3);  // two fingers, so far apart
  void Wheel(Vec2 point, double notches);                              // up, where the pointer is
  void Key(std::string_view name);                                     // "Escape", "Enter", "Left", "F5", "a"
  void Type(std::string text);                                         // into the field that is selected

  std::string TextOf(std::string_view name);  // all that is written there
  void Expect(std::string_view name, std::string_view text);
  std::string Tree() const;               // what is on the screen
  void Picture(const std::string& file);  // of the screen, as PNG
  void Draw(RenderTexture& picture);      // the same, in any size

private:
  struct Folder;
  std::string Obstacle(const std::string& name, Vec2& point) const;  // empty when a finger reaches it there
  [[noreturn]] void Fail(const std::string& why) const;
  Vec2 Reach(const Target& target);
  void Press(Vec2 point, double seconds);
  void OpenPlayer();

  std::unique_ptr<Folder> folder;
  double lastPress = -1;
  bool drawing = false;
};
