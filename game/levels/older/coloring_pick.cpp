/*
 * Lets the player choose among the pictures that otherwise stand ready to replace those of the
 * story. An index here is a place in StoryLevelsSkipDef's Levels, and the saved lists of started
 * and finished pictures hold such indices, so that an exchange can pass over what was taken here.
 * Two actions switch the mode on and off through one shared coroutine, which sets the saved flag
 * and the story's IsFreeChoice together. In between, a click in the window hands a game mode to
 * the start window, and that mode writes the progress back.
 */
#include <numeric>

#include "engine/async/at_most.h"
#include "engine/core/random.h"
#include "game/analytics/resources.h"
#include "game/binding/input_lock.h"
#include "game/foundation/key_value_storage.h"
#include "game/foundation/moments.h"
#include "game/foundation/random_utils.h"
#include "game/foundation/service.h"
#include "game/levels/older/level_skip.h"
#include "game/library/library_controller.h"
#include "game/library/older/pictures.h"
#include "game/library/owned/start_game_window.h"
#include "game/model/actions.h"
#include "game/model/sections.h"
#include "game/platform/warm_up.h"
#include "game/rewards/reward_windows.h"
#include "game/state/user_status.h"
#include "game/ui/windows/window.h"

// For a while the player chooses freely among some pictures, in place of those that follow each other.
namespace levels {

REFLECT(ColoringPickData, void, StartedLevels, CompletedLevels, IsActive)
SAVED_SECTION(ColoringPickData, "ColoringPick")
TOLD_OF_PLAYER("ColoringPickCompletedLevels", [] {
  auto* data = Find<ColoringPickData>();
  return data ? static_cast<int>(data->CompletedLevels.size()) : 0;
})

namespace {

struct ColoringPickInfoDef {
  std::string StartBanner, StartMessage;
  float ButtonChangeTime = 0;
};
struct ColoringPickDef {
  bool IsFeatureAvailable = false;
  model::Restrictions Restrictions;
  model::Reward Reward;
  int RequiredEnergy = 0;
  ColoringPickInfoDef Info;
};
REFLECT(ColoringPickInfoDef, void, StartBanner, StartMessage, ButtonChangeTime)
REFLECT(ColoringPickDef, void, IsFeatureAvailable, Restrictions, Reward, RequiredEnergy, Info)
SECTION(ColoringPickDef, "ColoringPick")
AT(Init, "ColoringPick", [] {
  // Change sets both flags while the game runs; at the start IsFreeChoice is worked out again from
  // the saved one. A saved IsActive alone isn't enough: without the feature the story keeps its
  // own order.
  Get<StoryLevelsController>().IsFreeChoice =
      Get<ColoringPickData>().IsActive && Get<ColoringPickDef>().IsFeatureAvailable;
})

ColoringPickData& Data() { return Get<ColoringPickData>(); }
int Count() { return static_cast<int>(Get<StoryLevelsSkipDef>().Levels.size()); }
bool IsEnabled() {
  auto& def = Get<ColoringPickDef>();
  return def.IsFeatureAvailable && Count() > 0 && IsPasses(def.Restrictions);
}

REQUIRED_RESOURCES("ColoringPick", []() -> std::vector<std::string> {
  // An active mode needs its resources even when it is no longer enabled, since the window that
  // announces its end is shown in just that state.
  if (!Data().IsActive && !IsEnabled()) return {};
  return {"UI/ColoringPickWindow/ColoringPickWindow", "UI/ColoringPickEndInfoWindow/ColoringPickEndInfoWindow",
          Get<ColoringPickDef>().Info.StartBanner};
})

// What was swapped for one of them hangs in its place: nobody has painted that yet.
model::LevelDef LevelAt(int index) {
  // Passing true asks for the story's own picture. Without it GetLevel would follow the
  // replacement and come back with the very picture that was given away. With "3=0;" saved, index
  // 0 shows what story index 3 had at first.
  auto replaced = Get<StoryLevelsSkipController>().GetReplacedLevel(index);
  if (replaced) return Get<StoryLevelsController>().GetLevel(*replaced, true);
  auto& own = Get<StoryLevelsSkipDef>().Levels.at(index);
  auto* known = Get<library::PineStoryDef>().FindLevel(own.Id);
  return known ? *known : own;
}

// Shuffled once for this device; anew when there are more or fewer.
std::vector<int> Order() {
  struct Saved {
    std::vector<int> Order;
  };
  KeyValueStorage storage("coloringPick");
  std::vector<int> all(Count());
  std::iota(all.begin(), all.end(), 0);
  try {
    auto document = ParseJson(storage.GetString("orderData").value_or("{}"));
    // A stored order counts only if it holds each index from 0 to Count() - 1 exactly once. For
    // three pictures 2, 0, 1 is taken, while 2, 0 or 0, 0, 1 leads to a new shuffle, as does text
    // that can't be parsed. So the window can use the numbers as indices without checking them.
    if (auto order = ReadMember<std::vector<int>>(document, "Order"); std::ranges::is_permutation(order, all))
      return order;
  } catch (const std::exception&) {
    Console::Warning("The order of the pictures to choose from can't be read");
  }
  auto order = foundation::Shuffle(all);
  storage.SetString("orderData", "{\"Order\":" + Write(order) + "}");
  return order;
}

struct ColoringPickGameMode : play::IGameMode {
  const int index;
  // Members are initialized in the order of their declaration, so index has to stay above def,
  // which is looked up with it.
  const model::LevelDef def = LevelAt(index);
  explicit ColoringPickGameMode(int index) : index(index) {}
  std::string GameModeType() const override { return "ColoringPick"; }
  const model::LevelDef& GetDef() const override { return def; }
  bool NeedToShowAd() const override { return true; }
  bool NeedAdToContinue() const override { return true; }
  bool IsAlreadyCompleted() const override { return Data().IsCompleted(index); }
  bool IsMainMode() const override { return true; }
  int RequiredEnergy() const override { return Get<ColoringPickDef>().RequiredEnergy; }
  model::Rewards GetExpectedRewards() const override {
    model::Rewards rewards;
    // A first painting leaves out the parts tagged "OneTime"'s counterpart, "ExceptFirstTime"; a
    // repeated one leaves out "OneTime". Parts with neither tag come both times.
    for (auto* part : model::Unpack({Get<ColoringPickDef>().Reward}))
      if (!model::HasTag(*part, IsAlreadyCompleted() ? "OneTime" : "ExceptFirstTime")) rewards.push_back(Clone(*part));
    // The seed comes from the picture's Id, so that asking again for the same picture gives the
    // same amounts. It has to be set before the loop that randomizes.
    SeededRandom luck(std::hash<std::string>()(def.Id));
    for (auto& reward : rewards) reward->Randomize();
    return model::Group(rewards);
  }
  play::LevelData StartGame() override {
    // From here on GetNextLevelIdx passes over this picture, even if it is never finished.
    // IsStarted is also true for finished ones, so painting one again doesn't put it back among
    // the started.
    if (!Data().IsStarted(index)) Data().StartedLevels.push_back(index);
    return {.Def = def};
  }
  std::shared_ptr<play::EndGameResult> EndGame(bool isCompleted) override {
    // The reward is settled before the picture enters CompletedLevels, while IsAlreadyCompleted
    // still answers as it did before this game. An unfinished game leaves the picture among the
    // started.
    auto result = GiveWhatWasPromised(isCompleted);
    if (!isCompleted) return result;
    std::erase(Data().StartedLevels, index);
    if (!Data().IsCompleted(index)) Data().CompletedLevels.push_back(index);
    return result;
  }
};

struct ColoringPickWindow : ui::Window {
  const std::shared_ptr<library::PictureList> Pictures = std::make_shared<library::PictureList>();
  void OnRandomButtonClick() {
    int left = 0;
    for (auto level : Pictures->Levels) left += level->IsCompleted ? 0 : 1;
    // OnActivated puts the unfinished pictures in front, so a number below left hits one of them.
    // With five pictures of which two are done, left is 3 and the choice falls on places 0 to 2.
    // When all are done, it is made among all.
    Pictures->Levels[Random::Range(0, left > 0 ? left : Pictures->Levels.Count())]->OnClick();
  }

protected:
  void OnActivated() override {  // unfinished ones first, then those that are done, in the order of that
    std::vector<std::shared_ptr<library::LevelContent>> items;
    // With the order 2, 0, 3, 1 and the finished 3, 0 the list becomes 2, 1, 3, 0. Finished
    // indices are checked against Count(), because the save may come from a longer list and
    // LevelAt would throw for them.
    for (int index : Order())
      if (!Data().IsCompleted(index)) items.push_back(MakeItem(index));
    for (int index : Data().CompletedLevels)
      if (index >= 0 && index < Count()) items.push_back(MakeItem(index));
    Pictures->Show(items);
  }

private:
  static std::shared_ptr<library::LevelContent> MakeItem(int index) {
    using enum library::LevelContent::State;
    auto item = std::make_shared<library::LevelContent>(LevelAt(index), Data().IsCompleted(index) ? Completed : Open);
    // The mode is made at the click and not with the item, so each start looks up the picture
    // anew.
    item->Clicked.Always([index] {
      ui::Make<library::StartGameWindow>(std::make_shared<ColoringPickGameMode>(index))->SetActive(true);
    });
    return item;
  }
};
REFLECT(ColoringPickWindow, ui::Window, Pictures, OnRandomButtonClick)

struct ColoringPickEndInfoWindow : ui::Window {};
REFLECT(ColoringPickEndInfoWindow, ui::Window)

struct IsColoringPickEnabledRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override { return IsEnabled(); }
};
REFLECT(IsColoringPickEnabledRestrictionDef, model::RestrictionDef)
struct IsEveryColoringPickLevelCompletedRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override {
    // Having started a picture isn't enough here. With no pictures at all the loop doesn't run and
    // the answer is true.
    for (int index = 0; index < Count(); ++index)
      if (!Data().IsCompleted(index)) return false;
    return true;
  }
};
REFLECT(IsEveryColoringPickLevelCompletedRestrictionDef, model::RestrictionDef)

Task<model::ActionResult> Change(std::shared_ptr<ui::Window> window, bool isActive) {
  // Nothing is switched until the window is gone: if the game ends before that, the saved flag is
  // unchanged and the action can run again. The lock then lasts through the delay to the end of
  // the coroutine.
  window->SetActive(true);
  co_await window->WhenDestroyed();
  InputLock lock;  // while the large button at home becomes another one
  Get<StoryLevelsController>().IsFreeChoice = Data().IsActive = isActive;
  Get<state::GameStateController>().Save("ColoringPick");
  co_await Delay(Get<ColoringPickDef>().Info.ButtonChangeTime);
  co_return model::ActionResult::Completed;
}
struct ShowColoringPickStartActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показывает окно старта режима колоринг пика"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    if (Data().IsActive || !IsEnabled()) co_return model::ActionResult::Skipped;
    auto& info = Get<ColoringPickDef>().Info;
    auto banner = Load<Sprite>(info.StartBanner);
    co_await AtMost(2, banner);  // else the player is elsewhere when the letter comes
    co_return co_await Change(ui::Make<rewards::LetterWindow>(info.StartBanner, info.StartMessage, model::Rewards()),
                              true);
  }
};
REFLECT(ShowColoringPickStartActionDef, model::ActionDef)
struct ShowColoringPickEndActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показывает окно выключения режима колоринг пика"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    // While the library is enabled, the mode isn't ended here even if its own conditions no longer
    // hold.
    bool isOver = Data().IsActive && !IsEnabled() && !Get<library::PineStoryController>().IsEnabled();
    if (!isOver) co_return model::ActionResult::Skipped;
    co_return co_await Change(ui::Make<ColoringPickEndInfoWindow>(), false);
  }
};
REFLECT(ShowColoringPickEndActionDef, model::ActionDef)

}  // namespace

bool OpenColoringPick() {
  // An active mode whose conditions fail gives false too, and the caller goes on to the story's
  // next picture.
  if (!Data().IsActive || !IsEnabled()) return false;
  ui::Make<ColoringPickWindow>()->SetActive(true);
  return true;
}

}  // namespace levels
