#pragma once
#include "engine/motion/tween.h"
#include "game/foundation/stackable_bool.h"
#include "game/ui/windows/window.h"

// What hides the screen while the game works behind it.
namespace play {

enum class LoadingScreenState { Hidden = 0, SemiVisible = 1, Visible = 2 };
enum class LoadingScreenColor { Normal = 0, Event = 1, Random = 2 };

struct LoadingScreenView : engine::Component {
  virtual void SetState(LoadingScreenState state) = 0;
  virtual void SetColor(LoadingScreenColor) {}
  virtual void SetColor(engine::Color) {}
  virtual bool IsMoving() const = 0;
};

// Two halves of a curtain.
struct CurtainsLoadingScreenView : LoadingScreenView {
  engine::Ref<engine::Node> Left, Right, Middle;
  engine::Color EasyColor, HardColor, RandomLevelColor;

  void SetState(LoadingScreenState state) override;
  void SetColor(LoadingScreenColor color) override;
  void SetColor(engine::Color color) override;
  bool IsMoving() const override { return motion.IsRunning(); }

private:
  engine::Tween left, motion;
};

// The curtain around a picture: it closes while one is opened or left.
//
//   Get<LoadingScreen>().SetState(LoadingScreenState::Visible);
//   co_await Get<LoadingScreen>().WhenSettled();       nothing behind it is seen any more
class LoadingScreen {
public:
  static constexpr auto Curtains = "UI/LoadingScreen/CurtainsLoadingScreen",
                        Fade = "UI/LoadingScreen/FadeLoadingScreen";
  void SetView(std::string path);
  const std::string& View() const { return path; }
  void SetColor(LoadingScreenColor to) { color = to; }  // from the next state on
  void SetState(LoadingScreenState to);
  void SetState(LoadingScreenState to, engine::Color once);  // in a colour of its own, this time
  LoadingScreenState State() const { return state; }
  bool IsOpening() const;
  engine::Task<> WhenSettled();

private:
  engine::Task<> Show(std::optional<engine::Color> once);
  void Apply(const std::optional<engine::Color>& once);
  std::string path = Curtains;
  engine::Ref<LoadingScreenView> view;
  LoadingScreenState state{};
  LoadingScreenColor color{};
  engine::Completion<> coming;
  bool isComing = false;

public:
  engine::Scope scope;
};

// On the way to another place: says how far it is.
struct LoadingLocationScreen : ui::Window {
  Property<int> Percent;
  Property<bool> HasPercent;  // only while something is downloaded
};

class LazyLoadingLocationScreen {
public:
  foundation::StackableBool StaysClosed;  // a scene is being set behind it: it opens with the first line
  void SetActive(bool isActive);
  bool IsActive() const { return isActive; }
  engine::Task<> WhenClosed();  // nothing behind it is seen any more
  void SetProgress(std::int64_t loadedBytes, std::int64_t totalBytes);
  void SetProgress(float progress);  // 0 to 1

private:
  engine::Task<> DestroyLater();
  Subscription opens = StaysClosed.OnChange().Subscribe([this](bool isHeld) {
    if (!isHeld && !isWanted) SetActive(false);
  });
  std::shared_ptr<LoadingLocationScreen> screen;
  engine::Task<> ending;
  Subscription offersWait;  // nobody greets the player behind it
  bool isActive = false, isWanted = false;
  bool keepsCurtain = false;  // that of a picture was just opening: it closes again, and no second one comes

public:
  engine::Scope scope;
};

}  // namespace play
