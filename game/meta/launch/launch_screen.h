#pragma once
#include "game/ui/windows/window.h"

namespace meta {

// The first page of a run: says how far the game has come. Once that is all the way, its button leads on. Whoever
// starts the game finds it by Find<LaunchScreen>().
struct LaunchScreen : ui::Window {
  FloatProperty Progress;  // 0 to 1
  Property<std::string> ProgressText;
  Property<bool> IsReady, IsSocialConnected;

  LaunchScreen();
  void SetProgress(float progress);               // 1: the player may start
  void SetProgressText(const std::string& text);  // empty: the line that was there first
  void SetProgressText(float progress);           // in percent
  void OnDownLoad(std::int64_t loadedBytes, std::int64_t totalBytes);

  // Over when it has gone. True: the player has tapped the button; else something else was shown in its place.
  Completion<bool> WhenLeft() const { return left; }
  void OnStartButtonClick();
  bool OnBackButtonClick() override;

protected:
  void Dispose() override;

private:
  void ShowDownload(float part);
  std::string line;
  float beforeDownload = 0;
  Completion<bool> left;
  Subscription ticks;
  bool isStarted = false;
  std::int64_t textFrame = -1;
};

}  // namespace meta
