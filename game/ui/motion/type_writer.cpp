#include "game/ui/motion/type_writer.h"

#include <charconv>

#include "engine/async/waits.h"
#include "engine/core/text.h"
#include "engine/ui/text.h"

namespace ui {

REFLECT(TypeWriterEffect, Component, delayBeforeStart, delay, typeSound, typeSoundInterval)

std::string FirstLetters(const std::string& text, std::size_t count) {
  auto shown = FirstCodePoints(text, count);
  if (shown.size() == text.size()) return text;
  return std::string(shown) + "<color=#00000000>" + text.substr(shown.size()) + "</color>";
}

bool IsAll(std::string_view text, std::size_t count) { return FirstCodePoints(text, count).size() == text.size(); }

std::optional<int> NumberIn(std::string_view text) {
  if (text.starts_with('+')) text.remove_prefix(1);
  int number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return number;
}

void TypeWriterEffect::Play(std::function<void()> onComplete) {
  auto* text = Get<Text>();
  if (!text || isWriting) return;
  isWriting = true;
  originalText = text->Value;
  callback = std::move(onComplete);
  writing = Run(Write());
}

Task<> TypeWriterEffect::Write() {
  Get<Text>()->Value = FirstLetters(originalText, 0);
  co_await Delay(delayBeforeStart);
  for (int i = 0; !IsAll(originalText, i); ++i) {
    Get<Text>()->Value = FirstLetters(originalText, i);
    if (typeSound && i % std::max(1, typeSoundInterval) == 0) SoundManager::PlayEffect(typeSound, SoundChannelType::UI);
    co_await Delay(delay);
  }
  Complete();
}

void TypeWriterEffect::Complete() {
  if (!std::exchange(isWriting, false)) return;
  if (auto* text = Get<Text>()) text->Value = std::exchange(originalText, {});
  auto done = std::exchange(callback, nullptr);
  auto task = std::exchange(writing, {});
  if (done) done();
  task.Stop();  // at last: it may be the one that calls
}

}  // namespace ui
