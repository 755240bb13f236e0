#pragma once
#include <optional>

#include "engine/ui/text.h"
#include "game/ui/sound/sound_manager.h"

namespace ui {

// The text with its first letters only. The others keep their room, so that no word jumps to the next line.
std::string FirstLetters(const std::string& text, std::size_t count);
bool IsAll(std::string_view text, std::size_t count);

std::optional<int> NumberIn(std::string_view text);  // "120", "+5"; nothing when it says more than a number

// Writes a text letter by letter.
struct TypeWriterEffect : engine::Component {
  engine::Ref<engine::Text> text;            // none: the one beside it
  float delayBeforeStart = 1, delay = .01f;  // in seconds: before the first letter, and after each
  SoundManager::Clip typeSound;
  int typeSoundInterval = 10;  // in letters
  bool playOnEnable = false;

  void Play(std::function<void()> onComplete = {});  // while it writes, another call does nothing
  void Complete();                                   // all of it at once
  int Letters() const { return letters; }            // that are written
  void OnEnable() override {
    if (playOnEnable) Play();
  }
  void OnDisable() override { Complete(); }

private:
  engine::Task<> Write();
  void Show(int count);
  int letters = 0;
  std::string originalText;
  std::function<void()> callback;
  Running writing;
  bool isWriting = false;
};

}  // namespace ui
