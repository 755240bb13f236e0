#pragma once
#include "engine/core/each.h"
#include "game/foundation/lineup.h"
#include "game/model/levels.h"
#include "game/painting/drawing_image_controller.h"

namespace play {
class PointTool;
}

namespace paint_screen {

class BoostersManager;
struct GameRewards;
struct HintComponent;
struct LevelPart;
struct PaletteView;

enum class GameEndReason { LevelCompleted, LevelAborted, LevelSkipped, LevelFailed };

// One picture being painted, from its opening until the player leaves: what its parts and boosters may use.
struct Level {
  const model::LevelDef Def;
  painting::DrawingImage& Image;
  painting::DrawingImageController& Controller;
  play::PointTool& Finger;  // the tool that paints when no booster does
  BoostersManager& Boosters;
  PaletteView& Palette;
  HintComponent& Hint;
  Node& Screen;
  Node& Effects;  // lies over the picture

  Event<> MustSave;                  // now: the game is put aside or ends
  Event<GameRewards*> RewardsShown;  // what the picture brings lies there, until the player collects it

  // A place for buttons and the like at the edge of the screen: "LeftItems", "TopProgress" … The view says where it is.
  Node& Panel(std::string_view name) const;
  Node& AddItem(std::string_view panel, const std::string& view) const;
  template <class T>
  T& Get() const {  // another part, made before
    for (auto& part : Parts)
      if (auto* found = dynamic_cast<T*>(part.get())) return *found;
    throw std::out_of_range("The level has no " + ShortName(typeid(T)));
  }

  std::vector<std::unique_ptr<LevelPart>> Parts;  // in their order

  // For the screen.
  void MakeParts();
  Task<> Start();
  void Tell(GameEndReason reason);
  void End();  // in reverse
  ~Level() { End(); }
  Scope scope;
};

// A feature of the level, made when a picture opens and gone when the player leaves. One line adds it, from its own
// file:
//
//   struct CoinBottle : LevelPart { explicit CoinBottle(Level& level); … };
//   LEVEL_PART(CoinBottle)
//
// Saving is the first one: it brings back what was painted before any other part starts. Where else the order matters,
// a part says so, LEVEL_PART(BoosterButtons, After("Palette")), see game/foundation/lineup.h: they are made, started
// and told in this order, and go in reverse.
struct LevelPart {
  virtual ~LevelPart() = default;
  virtual Task<> Start() { co_return; }  // what was painted earlier is there again; the next part waits for this one
  virtual void OnGameEnded(GameEndReason reason) {}  // the player has not got anything for it yet
  Scope scope;
};

namespace detail {
struct ListedPart {
  const char* name;
  std::unique_ptr<LevelPart> (*make)(Level& level);
};
bool AddLevelPart(const ListedPart& part, foundation::Place place = {});
}  // namespace detail

}  // namespace paint_screen

#define LEVEL_PART(T, ...)                                                                                        \
  [[maybe_unused]] static const bool ENGINE_JOIN(levelPart, __COUNTER__) = ::paint_screen::detail::AddLevelPart({ \
    #T, [](::paint_screen::Level& level) {                                                                        \
      return std::unique_ptr<::paint_screen::LevelPart>(std::make_unique<T>(level));                              \
    }                                                                                                             \
  } __VA_OPT__(, ) __VA_ARGS__);
