#include "game/paint_screen/boosters_manager.h"
#include "game/paint_screen/saving.h"

namespace paint_screen {

struct BoosterRestsSave {
  std::vector<play::ToolRest> Rests;
};
REFLECT(BoosterRestsSave, void, Rests)

namespace {

// What is left of boosters is there again when the picture is continued, however it was left. It comes last: by then
// everybody follows what is painted.
struct BoosterRests : LevelPart, painting::IGameFeatureSaver {
  Level& level;
  std::optional<BoosterRestsSave> before;  // until the boosters have it

  explicit BoosterRests(Level& level) : level(level) { level.Get<Saving>().Saver.RegisterFeatureSaver(*this); }
  Task<> Start() override {
    if (before && !level.Image.IsFinished()) level.Boosters.Resume(before->Rests);
    before.reset();
    co_return;
  }

  std::string FeatureName() const override { return "Boosters"; }
  std::string Save() override { return Write(before ? *before : BoosterRestsSave{level.Boosters.Rests()}); }
  void Restore(const std::optional<std::string>& data) override {
    if (!data) return;
    try {
      Fill(before.emplace(), ParseJson(*data));
    } catch (const std::exception& error) {  // the picture matters more
      before.reset();
      Console::Log("[Boosters] can't be read: " + std::string(error.what()));
    }
  }
};
LEVEL_PART(BoosterRests, AfterAll)

}  // namespace
}  // namespace paint_screen
