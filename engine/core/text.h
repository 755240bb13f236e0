#pragma once
#include <string>
#include <string_view>

// Text is UTF-8. What is no UTF-8 counts as U+FFFD, the mark for a character that was lost.
namespace engine {

char32_t TakeCodePoint(std::string_view& text);  // the first one; the text goes on behind it and must not be empty
void AddCodePoint(std::string& text, char32_t codePoint);

std::size_t CodePoints(std::string_view text);                               // how many
std::string_view FirstCodePoints(std::string_view text, std::size_t count);  // or all, when there are fewer
std::size_t Utf16Length(std::string_view text);                              // in 16-bit units
std::string_view FirstUtf16(std::string_view text, std::size_t length);      // as much as fits, whole characters only

// One character becomes one character, as in any language; ß stays ß.
std::string ToUpper(std::string_view text);
std::string ToLower(std::string_view text);

std::string RepairText(std::string_view text);

std::string_view Trim(std::string_view text);  // without blanks and ends of lines around it

}  // namespace engine
