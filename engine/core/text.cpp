/*
 * Handles UTF-8 text by code points. TakeCodePoint decodes one from the front and AddCodePoint
 * encodes one; counting, cutting, changing case and repairing are loops over these two. Broken
 * input becomes the replacement character instead of an error.
 */
#include "engine/core/text.h"

#include <locale.h>
#include <wctype.h>

#include <stdexcept>

namespace engine {
namespace {

constexpr char32_t Lost = 0xFFFD;

template <class Map>
std::string Mapped(std::string_view text, Map map) {
  std::string result;
  result.reserve(text.size());
  while (!text.empty()) AddCodePoint(result, map(TakeCodePoint(text)));
  return result;
}

// The tables of the C library, whatever the language of the device.
locale_t Unicode() {
  static const locale_t locale = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  if (!locale) throw std::runtime_error("This system lacks the locale C.UTF-8");
  return locale;
}

}  // namespace

// The text must not be empty. At least one byte is taken, so loops over a text come to an end.
char32_t TakeCodePoint(std::string_view& text) {
  auto first = static_cast<unsigned char>(text.front());
  text.remove_prefix(1);
  if (first < 0x80) return first;
  // 80 to BF can't start a character, C0 and C1 would only start overlong forms, and F5 upwards
  // exceeds 10FFFF.
  if (first < 0xC2 || first > 0xF4) return Lost;
  int more = first < 0xE0 ? 1 : first < 0xF0 ? 2 : 3;
  // Keeps the payload bits of the first byte. For C3 A9 the mask is 1F, leaving 3, and the loop
  // gives 3 << 6 | 29 = E9.
  char32_t codePoint = first & (0x3F >> more);
  // The second byte has narrower limits: no overlong forms, no halves of pairs, nothing above 10FFFF.
  unsigned char low = first == 0xE0 ? 0xA0 : first == 0xF0 ? 0x90 : 0x80;
  unsigned char high = first == 0xED ? 0x9F : first == 0xF4 ? 0x8F : 0xBF;
  for (; more > 0; --more, low = 0x80, high = 0xBF) {
    auto next = text.empty() ? 0 : static_cast<unsigned char>(text.front());
    // The unfitting byte stays in the text and is read next: C3 41 gives Lost, then A. An ended
    // text counts as 0 and fails here too.
    if (next < low || next > high) return Lost;
    codePoint = codePoint << 6 | (next & 0x3F);
    text.remove_prefix(1);
  }
  return codePoint;
}

void AddCodePoint(std::string& text, char32_t c) {
  if (c > 0x10FFFF || (c >= 0xD800 && c < 0xE000)) c = Lost;
  auto add = [&](char32_t byte) { text += static_cast<char>(byte); };
  if (c < 0x80) return add(c);
  if (c < 0x800) {
    add(0xC0 | c >> 6);
  } else {
    if (c < 0x10000) {
      add(0xE0 | c >> 12);
    } else {
      add(0xF0 | c >> 18);
      add(0x80 | (c >> 12 & 0x3F));
    }
    add(0x80 | (c >> 6 & 0x3F));
  }
  add(0x80 | (c & 0x3F));
}

std::size_t CodePoints(std::string_view text) {
  std::size_t count = 0;
  for (; !text.empty(); ++count) TakeCodePoint(text);
  return count;
}

std::string_view FirstCodePoints(std::string_view text, std::size_t count) {
  std::string_view rest = text;
  for (; count > 0 && !rest.empty(); --count) TakeCodePoint(rest);
  // Cuts the original bytes, so broken ones are counted but not replaced.
  return text.substr(0, text.size() - rest.size());
}

std::size_t Utf16Length(std::string_view text) {
  std::size_t length = 0;
  while (!text.empty()) length += TakeCodePoint(text) > 0xFFFF ? 2 : 1;
  return length;
}

std::string_view FirstUtf16(std::string_view text, std::size_t length) {
  std::string_view rest = text;
  while (!rest.empty()) {
    auto after = rest;
    std::size_t units = TakeCodePoint(after) > 0xFFFF ? 2 : 1;
    // A character of two units isn't split: with one unit left, the result ends before it.
    if (units > length) break;
    length -= units;
    rest = after;
  }
  return text.substr(0, text.size() - rest.size());
}

std::string ToUpper(std::string_view text) {
  return Mapped(text, [locale = Unicode()](char32_t c) { return towupper_l(static_cast<wint_t>(c), locale); });
}
std::string ToLower(std::string_view text) {
  return Mapped(text, [locale = Unicode()](char32_t c) { return towlower_l(static_cast<wint_t>(c), locale); });
}

std::string RepairText(std::string_view text) {
  return Mapped(text, [](char32_t c) { return c; });
}

std::string_view Trim(std::string_view text) {
  constexpr std::string_view blanks = " \t\r\n";
  auto first = text.find_first_not_of(blanks);
  // A text of blanks alone has no first character to keep and gives an empty view.
  return first == text.npos ? "" : text.substr(first, text.find_last_not_of(blanks) + 1 - first);
}

}  // namespace engine
