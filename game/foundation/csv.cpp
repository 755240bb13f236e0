/*
 * Cuts a text into rows by eating it from the front: TakeLine moves the next line out of the text,
 * and ParseCsv then takes columns off that line. Where a column opens with a quote, TakeQuoted may
 * draw further lines from the same text, so both views move on for its caller too.
 */
#include "game/foundation/csv.h"

namespace foundation {
namespace {

bool TakeLine(std::string_view& text, std::string_view& line) {
  if (text.empty()) return false;
  line = text.substr(0, text.find_first_of("\r\n"));
  text.remove_prefix(line.size());
  // Skips one break: two characters for \r\n, one for a lone \r or \n, none at the end.
  text.remove_prefix(text.starts_with("\r\n") ? 2 : !text.empty());
  return true;
}

// Reads from the opening quote on; the line then goes on behind the closing one.
std::string TakeQuoted(std::string_view& text, std::string_view& line) {
  std::string column;
  line.remove_prefix(1);
  for (;;) {
    auto part = line.substr(0, line.find('"'));
    column += part;
    line.remove_prefix(part.size());
    if (line.empty()) {
      if (!TakeLine(text, line)) return column;
      column += '\n';
      continue;
    }
    line.remove_prefix(1);
    if (!line.starts_with('"')) return column;
    line.remove_prefix(1);
    column += '"';
  }
}

}  // namespace

std::vector<std::vector<std::string>> ParseCsv(std::string_view text) {
  if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
  std::vector<std::vector<std::string>> rows;
  for (std::string_view line; TakeLine(text, line);) {
    if (line.empty()) continue;
    auto& row = rows.emplace_back();
    for (;;) {
      auto& column = row.emplace_back();
      if (line.starts_with('"')) column = TakeQuoted(text, line);
      // What follows a closing quote joins the column: "ab"c becomes abc.
      auto rest = line.substr(0, line.find(','));
      column += rest;
      line.remove_prefix(rest.size());
      if (line.empty()) break;
      line.remove_prefix(1);
    }
  }
  return rows;
}

}  // namespace foundation
