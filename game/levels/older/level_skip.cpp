/*
 * Exchanges the story picture being painted for the next unused one of a separate list, at a price
 * in gold that rises with each exchange until a picture is finished. The exchanges are kept as
 * text in the save, and a function set on the story controller at the start looks them up whenever
 * a level is asked for. A button on the paint screen opens the window that pays, and it hides once
 * too much is painted. The large button at home is also served here, with the free choice coming
 * before the story's order.
 */
#include "game/levels/older/level_skip.h"

#include "game/analytics/resources.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/library/library_controller.h"
#include "game/library/library_window.h"
#include "game/library/owned/start_game_window.h"
#include "game/model/sections.h"
#include "game/paint_screen/game_commands.h"
#include "game/paint_screen/level.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/play/shop_controller.h"
#include "game/state/game_state_controller.h"
#include "game/state/user_status.h"

// Without the library the story's pictures are painted one after the other. Who doesn't like one may exchange it for
// gold, as long as little of it is painted.
namespace levels {

REFLECT(StoryLevelsSkipDef, void, Restriction, BaseCost, IncrementCost, LockingThreshold, Levels)
SECTION(StoryLevelsSkipDef, "StoryLevelsSkip")

REFLECT(StoryLevelsSkipSave, void, LastUsedLevelIdx, SkippedLevels, NumAttempts, NumCompletedLevels,
        NumSkipsForLastLevel)
SAVED_SECTION(StoryLevelsSkipSave, "StoryLevelsSkip")

SERVICE(StoryLevelsSkipController)
static int CountUsed(const StoryLevelsSkipSave& data) {
  // The result is both the number of used pictures and the index of the next: -1 gives 0 and 4
  // gives 5. The upper limit keeps the addition from overflowing.
  return std::clamp(data.LastUsedLevelIdx, -1, std::numeric_limits<int>::max() - 1) + 1;  // a saved number may be any
}
TOLD_OF_PLAYER("LevelsSkipUsedLevels", [] {
  auto* data = Find<StoryLevelsSkipSave>();
  return data ? CountUsed(*data) : 0;
})

const model::LevelDef* StoryLevelsSkipController::GetNextLevel() const {
  int next = GetNextLevelIdx();
  return next < std::ssize(def.Levels) ? &def.Levels[next] : nullptr;
}

// Steps over what the player has started or finished in the free choice. If 1 was used last and 2
// is started there, the result is 3. It may lie past the end of the list, which GetNextLevel turns
// into null.
int StoryLevelsSkipController::GetNextLevelIdx() const {
  int next = CountUsed(data);
  while (picks.IsStarted(next)) ++next;
  return next;
}

// The last entry counts: an exchanged picture may be exchanged again.
const model::LevelDef* StoryLevelsSkipController::GetReplacingLevel(int index) const {
  // The semicolon put in front lets the first entry be found like the others, and keeps 3 from
  // matching within 13. In "3=0;7=1;3=2;" the search from the end for ";3=" gives 2.
  auto key = ";" + std::to_string(index) + "=", all = ";" + data.SkippedLevels;
  auto found = all.rfind(key);
  if (found == all.npos) return nullptr;
  // A negative number becomes a huge one in this cast, so the one comparison below turns away both
  // ends.
  auto other = static_cast<std::size_t>(std::atoi(all.c_str() + found + key.size()));
  return other < def.Levels.size() ? &def.Levels[other] : nullptr;
}

// The way back, from a replacement to the story index it stands at. In "3=0;7=1;" the search for
// "=1;" goes back to the semicolon before it and reads 7; atoi stops at the equals sign.
std::optional<int> StoryLevelsSkipController::GetReplacedLevel(int other) const {
  auto all = ";" + data.SkippedLevels;
  auto found = all.find("=" + std::to_string(other) + ";");
  if (found == all.npos) return std::nullopt;
  return std::atoi(all.c_str() + all.rfind(';', found) + 1);
}

bool StoryLevelsSkipController::CanSkipLevel(float painted) const {
  auto* playing = Get<play::LobbyController>().GetPlayingLevel();
  if (!playing || playing->Mode->GameModeType() != "Story" || def.LockingThreshold.empty()) return false;
  // Further exchanges in a row stay at the last threshold. With 0.5, 0.3 and 0.1 the first
  // exchange is allowed up to 0.5, the second up to 0.3, and the third and later ones up to 0.1.
  float most = def.LockingThreshold[std::min(sequentialSkips, def.LockingThreshold.size() - 1)];
  return painted <= most && GetNextLevel() && IsPasses(def.Restriction);
}

// Takes the story index to be replaced. A refusal changes nothing. CanSkipLevel has made sure that
// a next picture exists, so next is a valid index below.
bool StoryLevelsSkipController::SkipLevel(int index) {
  auto& resources = Get<model::ResourcesController>();
  if (!CanSkipLevel(0) || !resources.HasEnough(model::ResourceType::Gold, GetSkipCost())) return false;
  int next = GetNextLevelIdx();
  resources.Spend(model::ResourceType::Gold, GetSkipCost(), model::ResourceChangedReason::LevelSkip,
                  def.Levels[next].Id);
  // The counters change after the payment, because GetSkipCost reads NumSkipsForLastLevel. With a
  // BaseCost of 100 and an IncrementCost of 50, the first exchange costs 100 and the second 150.
  data.LastUsedLevelIdx = next;
  data.SkippedLevels += std::to_string(index) + "=" + std::to_string(next) + ";";
  data.NumSkipsForLastLevel += 1;
  sequentialSkips += 1;
  Get<state::GameStateController>().Save("LevelSkipped");
  return true;
}

namespace {

StoryLevelsSkipController& Skip() { return Get<StoryLevelsSkipController>(); }

// Has to come before the story's own Init step: the pictures to load ahead are gathered after that
// one, and GetLevel must know the replacements by then.
AT(Init, Before("StoryLevels"), "StoryLevelsSkip",
   [] { Get<StoryLevelsController>().Replacement = [](int index) { return Skip().GetReplacingLevel(index); }; })
AT(QuitCore, "StoryLevelsSkip", [] { Skip().sequentialSkips = 0; })

struct StoryLevelsSkipWindow : ui::Window {
  const int Cost = Skip().GetSkipCost();
  VariableContext<model::ResourceData> Gold{Get<model::ResourcesData>().Gold.Value()};
  void OnGoldResourceClick() { play::OpenShop(model::ResourceType::Gold, "LevelSkipWindow"); }
  void OnPurchaseButtonClick() {
    auto* playing = Get<play::LobbyController>().GetPlayingLevel();
    // The exchange is recorded before the game is told to skip, so a level fetched afterwards
    // through GetLevel is already the new one. After a refusal the shop opens and this window
    // stays.
    if (playing && Skip().SkipLevel(playing->Level.Idx)) {
      paint_screen::SkipGame();
      Destroy();
    } else {
      OnGoldResourceClick();
    }
  }
};
REFLECT(StoryLevelsSkipWindow, ui::Window, Cost, Gold, OnGoldResourceClick, OnPurchaseButtonClick)

struct SkipItem : Context {
  Property<bool> IsVisible;
  void OnLevelSkipButtonClick() {
    // Counts openings of the window, whether or not anything is bought.
    Skip().data.NumAttempts += 1;
    ui::Make<StoryLevelsSkipWindow>()->SetActive(true);
  }
};
REFLECT(SkipItem, Context, IsVisible, OnLevelSkipButtonClick)

struct StoryLevelsSkipScreenComponent : paint_screen::LevelPart {
  paint_screen::Level& level;
  std::shared_ptr<SkipItem> item = std::make_shared<SkipItem>();
  Subscription painted;
  explicit StoryLevelsSkipScreenComponent(paint_screen::Level& level) : level(level) {
    // Without a possible exchange at the start there is no button and no subscription; OnGameEnded
    // takes the empty subscription as the sign of that.
    if (!Skip().CanSkipLevel(0)) return;
    auto& view = level.AddItem("LeftItems", "UI/StoryLevelsSkipScreenComponent/StoryLevelsSkipScreenComponent");
    view.Add<ItemDataContext>()->SetContext(item);
    painted = level.Image.OnFragmentPainted.Subscribe([this](auto*) { Update(); });
  }
  Task<> Start() override {
    Update();
    co_return;
  }
  void Update() { item->IsVisible = Skip().CanSkipLevel(level.Image.PaintedPart()); }
  void OnGameEnded(paint_screen::GameEndReason reason) override {
    if (reason != paint_screen::GameEndReason::LevelCompleted || !painted) return;
    if (Skip().CanSkipLevel(0)) Skip().data.NumCompletedLevels += 1;
    // Finishing a picture brings the price back to BaseCost.
    Skip().data.NumSkipsForLastLevel = 0;
  }
};
LEVEL_PART(StoryLevelsSkipScreenComponent, After("ChargedBomb"))

struct CanSkipLevelRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override { return Skip().CanSkipLevel(0); }
};
REFLECT(CanSkipLevelRestrictionDef, model::RestrictionDef)
struct AlreadyAttemptedToSkipLevelRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override { return Skip().data.NumAttempts > 0; }
};
REFLECT(AlreadyAttemptedToSkipLevelRestrictionDef, model::RestrictionDef)
struct IsLevelSkipActivatedSeveralLevelsRestrictionDef : model::RestrictionDef {
  int N = 0;
  bool IsPasses() const override { return Skip().data.NumCompletedLevels >= N; }
};
REFLECT(IsLevelSkipActivatedSeveralLevelsRestrictionDef, model::RestrictionDef, N)

// The large button at home leads to the next one.
OLDER_LIBRARY("Story", [](const library::PineConfigurator& place) {
  // True means that the click has been dealt with. The order matters: the free choice goes first,
  // and a negative index means there is no story picture to start.
  auto& story = Get<StoryLevelsController>();
  if (Get<library::PineStoryController>().IsEnabled() || !place.Id.empty()) return false;
  if (OpenColoringPick()) return true;
  if (story.GetNextPlayingLevelIdx() < 0) return false;
  ui::Make<library::StartGameWindow>(story.CreateMode())->SetActive(true);
  return true;
})

}  // namespace
}  // namespace levels
