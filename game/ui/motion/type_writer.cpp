/*
 * Writes a text letter by letter and offers the helpers for it, which other code uses too. Play
 * keeps the full text and starts Write, which shows as many letters as the time passed allows;
 * Complete puts the full text back and calls back, whether Write reached the end or someone cut it
 * short.
 */
#include "game/ui/motion/type_writer.h"

#include <charconv>

#include "engine/async/waits.h"
#include "engine/core/text.h"
#include "engine/core/time.h"

namespace ui {

REFLECT(TypeWriterEffect, Component, text, delayBeforeStart, delay, typeSound, typeSoundInterval, playOnEnable)

std::string FirstLetters(const std::string& text, std::size_t count) {
  auto shown = FirstCodePoints(text, count);
  if (shown.size() == text.size()) return text;
  // The rest is there but transparent, so lines don't break anew while letters appear: "abc" with
  // 1 becomes "a", then "bc" in the clear colour.
  return std::string(shown) + "<color=#00000000>" + text.substr(shown.size()) + "</color>";
}

bool IsAll(std::string_view text, std::size_t count) { return FirstCodePoints(text, count).size() == text.size(); }

std::optional<int> NumberIn(std::string_view text) {
  // from_chars takes no plus sign. "+25" gives 25; "2,480", an empty text and a number too large
  // for int give nothing.
  if (text.starts_with('+')) text.remove_prefix(1);
  int number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return number;
}

void TypeWriterEffect::Play(std::function<void()> onComplete) {
  if (!text) text = Get<Text>();
  // While it writes, another Play is ignored together with its callback.
  if (!text || isWriting) return;
  isWriting = true;
  originalText = text->Value;
  callback = std::move(onComplete);
  writing = Run(Write());
}

void TypeWriterEffect::Show(int count) {
  if (text) text->Value = FirstLetters(originalText, letters = count);
}

Task<> TypeWriterEffect::Write() {
  Show(0);
  co_await Delay(delayBeforeStart);
  const double start = Time::Now();
  for (int heard = -1;; co_await NextFrame()) {  // several letters in a frame, if it has to be
    // Counted from the clock and not by frames: .2 seconds at a delay of .05 are 4 letters.
    // Without a delay everything is there at once.
    int now = delay > 0 ? ToInt((Time::Now() - start) / delay) : std::numeric_limits<int>::max();
    if (IsAll(originalText, now)) break;
    if (now != letters) Show(now);
    // At an interval of 3 it sounds at 0, 3 and 6 letters, once each, even if a frame skips some.
    int sound = now / std::max(1, typeSoundInterval);
    if (typeSound && std::exchange(heard, sound) != sound) SoundManager::PlayEffect(typeSound, SoundChannelType::UI);
  }
  Complete();
}

void TypeWriterEffect::Complete() {
  // Only the first call for each Play does anything.
  if (!std::exchange(isWriting, false)) return;
  if (text) text->Value = std::exchange(originalText, {});
  // All state is moved out before the callback runs, so that it may start the next Play.
  auto done = std::exchange(callback, nullptr);
  auto task = std::exchange(writing, {});
  if (done) done();
  task.Stop();  // at last: it may be the one that calls
}

}  // namespace ui
