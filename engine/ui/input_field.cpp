/*
 * Edits a text while its object is the one selected in the EventSystem, and shows it through a
 * text, a placeholder and a caret object. Each frame OnUpdate applies the keys, hands typed signs
 * to Insert and lets Show copy the state outwards. The caret is a byte offset into UTF-8, from 0
 * to the size of the text, and must stand between code points, since Insert and Show split the
 * text there.
 */
#include <fmt/format.h>

#include "engine/assets/catalogue.h"
#include "engine/core/text.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/device/input.h"
#include "engine/device/window.h"
#include "engine/render/camera.h"
#include "engine/ui/controls.h"
#include "engine/ui/text.h"

namespace engine {

REFLECT(InputField, Component, Shown, Placeholder, Caret, Limit, Select, Deselect)

void InputField::SetText(std::string to) {
  text = std::move(to);
  caret = text.size();
  Show();
}

void InputField::Select() {
  // The flag is set before anything else, so a call that comes back here through the EventSystem
  // ends at once.
  if (std::exchange(selected, true)) return;
  caret = text.size();
  EventSystem::Select(&Object());
  if (auto* camera = Camera::Main()) {
    auto corners = Object().WorldCorners();
    Vec3 from = camera->WorldToScreen(corners[0]), to = camera->WorldToScreen(corners[2]);
    Window::StartText({from.x, from.y, to.x - from.x, to.y - from.y});
  }
  Show();
  Selected();
}

void InputField::Deselect() {
  if (!std::exchange(selected, false)) return;
  Window::StopText();
  // Where the selection has already moved on, as when OnUpdate notices it, the new owner keeps it.
  if (EventSystem::Selected() == &Object()) EventSystem::Select(nullptr);
  Show();
  Deselected();
}

// False for emoji, and for letters of languages that no font has: others would read boxes.
static bool CanBeRead(char32_t sign) {
  auto& eastern = Font::Eastern(sign);
  // The catalogue is asked for a block of 256 signs, for U+4E2D "Signs/4E", so a sign can pass
  // before the font itself has it.
  bool mayCome = &eastern == &Font::Named("Signs") &&
                 Catalogue::Find(std::array{std::string_view("font")}, fmt::format("Signs/{:X}", sign >> 8));
  return mayCome || eastern.Has(sign) || Font::Named("Manrope-Bold").Has(sign);
}

void InputField::Insert(std::string_view typed) {
  std::string clean;
  while (!typed.empty()) {
    // What TakeCodePoint takes off the front is copied byte for byte; control characters, line
    // breaks among them, drop out.
    auto before = typed;
    if (char32_t sign = TakeCodePoint(typed); sign >= ' ' && CanBeRead(sign))
      clean += before.substr(0, before.size() - typed.size());
  }
  // Counted in UTF-16 units: with a Limit of 10 and 8 written, two more go in, and none once the
  // text is too long. Zero or less sets no limit.
  if (Limit > 0)
    clean = std::string(
        FirstUtf16(clean, static_cast<std::size_t>(std::max(0, Limit - static_cast<int>(Utf16Length(text))))));
  text.insert(caret, clean);
  caret += clean.size();
}

void InputField::OnUpdate() {
  if (!selected) return;
  if (EventSystem::Selected() != &Object()) return Deselect();
  // True on the second and later bytes of a code point, which look like 10xxxxxx. It is false at
  // the end of the text, so the loops below stop there.
  auto isInside = [&](std::size_t at) {
    return at < text.size() && (static_cast<unsigned char>(text[at]) & 0xC0) == 0x80;
  };
  std::string before = text;
  for (int key : Input::Keys()) {
    if (key == Key::Backspace && caret > 0) {
      // With "é" (C3 A9) before the caret, one step back lands on A9 and the loop goes on to C3,
      // so both bytes go together.
      std::size_t end = caret--;
      while (isInside(caret)) --caret;
      text.erase(caret, end - caret);
    } else if (key == Key::Delete && caret < text.size()) {
      std::size_t end = caret + 1;
      while (isInside(end)) ++end;
      text.erase(caret, end - caret);
    } else if (key == Key::Left && caret > 0) {
      do --caret;
      while (isInside(caret));
    } else if (key == Key::Right && caret < text.size()) {
      do ++caret;
      while (isInside(caret));
    } else if (key == Key::Home) {
      caret = 0;
    } else if (key == Key::End) {
      caret = text.size();
    } else if (key == 'v' && Input::KeyHeld(Key::Control)) {
      Insert(Device::Clipboard());
    } else if (key == Key::Enter || key == Key::Escape) {
      Deselect();
    }
  }
  // Text goes in after all keys of the frame. Show then runs even without input, because the caret
  // blinks and a composition can change.
  Insert(Input::Text());
  Show();
  if (text != before) Changed(text);
}

// The middle of a stroke that is written there, in a text that breaks its lines.
static Vec2 EndOf(const Text& shown, const std::string& before) {
  auto& style = TextStyle::Named(shown.Style);
  int align = static_cast<int>(shown.Alignment);
  TextLayout written;
  // The added stroke gives even an empty text a glyph, and its place is where the caret belongs.
  written.Set(before + "|", {.Font = style.Font,
                             .Size = shown.Size,
                             .LineHeight = style.LineHeight,
                             .Spacing = style.Spacing,
                             .Tags = shown.Tags,
                             .Language = shown.Language});
  written.Arrange(shown.Object().LocalRect(),
                  Vec2{static_cast<float>(align % 3), static_cast<float>(2 - align / 3)} / 2);
  if (written.Glyphs().empty()) return {};
  return written.Glyphs().back().at + Vec2{0, shown.Size * .35f};
}

void InputField::Show() {
  // What is still being composed is only shown at the caret: it isn't part of text, so neither
  // Limit nor Changed takes it into account.
  std::string composing = selected ? Input::Composition() : "";
  if (Shown) Shown->Value = text.substr(0, caret) + composing + text.substr(caret);
  if (Placeholder) Placeholder->Object().SetActive(text.empty() && composing.empty());
  if (!Caret) return;
  Caret->SetActive(selected && std::fmod(Time::Real(), 1) < .6);
  if (!Shown) return;
  auto before = text.substr(0, caret) + composing;
  Vec2 at = Shown->Wrap ? EndOf(*Shown, before) : Vec2{Shown->Object().LocalRect().x + Shown->WidthOf(before), 0};
  Vec3 from = Shown->Object().LocalPosition();  // beside which it stands
  Caret->SetLocalPosition({from.x + at.x, from.y + at.y});
}

}  // namespace engine
