#include "game/state/damaged_text.h"

namespace state {
namespace {

constexpr auto None = std::string_view::npos;

int Contains(std::string_view letters, char letter) { return letters.find(letter) != None; }

bool IsQuote(std::string_view text, std::size_t at) {
  std::size_t slashes = 0;
  while (slashes < at && text[at - slashes - 1] == '\\') ++slashes;
  return text[at] == '"' && slashes % 2 == 0;
}

std::size_t EndOfText(std::string_view text, std::size_t quote) {
  for (auto at = quote + 1; at < text.size(); ++at)
    if (IsQuote(text, at)) return at + 1;
  return None;
}

std::size_t EndOfValue(std::string_view text, std::size_t start) {
  auto isWord = [&](std::size_t at) {
    return at < text.size() && (std::isalnum(static_cast<unsigned char>(text[at])) || Contains("+-.", text[at]));
  };
  int depth = 0;
  for (auto at = start; at < text.size();) {
    if (text[at] == '"') {
      at = EndOfText(text, at);
    } else if (isWord(at)) {
      while (isWord(at)) ++at;
    } else {
      depth += Contains("{[", text[at]) - Contains("}]", text[at]);
      ++at;
    }
    if (depth <= 0 || at == None) return at;
  }
  return None;
}

// Answers where the next member may begin. Either the character after the name or the one after the value may be
// damaged.
std::size_t ReadMember(JsonObject& members, std::string_view text, std::size_t start) {
  auto nameEnd = start < text.size() && text[start] == '"' ? EndOfText(text, start) : None;
  auto end = nameEnd == None ? None : EndOfValue(text, nameEnd + 1);
  if (end == None || end >= text.size()) return None;
  bool isFollowed = text[end] == ',' || end + 1 == text.size();
  if (!isFollowed && (text[nameEnd] != ':' || text[end + 1] != '"')) return None;
  try {
    auto name = ParseJson(text.substr(start, nameEnd - start));
    members.emplace(name.as_string(), ParseJson(text.substr(nameEnd + 1, end - nameEnd - 1)));
    return end + 1;
  } catch (const std::exception&) {
    return None;
  }
}

// Where the last member before this place begins; the outer object is open there.
std::size_t StartBefore(std::string_view text, std::size_t end) {
  int depth = 0;
  for (auto at = end; at-- > 1;) {
    depth += Contains("}]", text[at]) - Contains("{[", text[at]);
    if (depth < 0) return None;
    if (!IsQuote(text, at)) continue;
    do --at;
    while (at > 0 && !IsQuote(text, at));
    if (depth == 0 && at > 0 && text[at - 1] != ':') return text[at - 1] == '{' ? None : at;
  }
  return None;
}

}  // namespace

JsonObject ReadDamaged(std::string_view text) {
  JsonObject members;
  std::size_t damaged = 1;  // all is good up to there
  for (auto next = damaged; next != None; next = ReadMember(members, text, damaged)) damaged = next;
  // Members are read from the end back to the damage.
  if (!text.ends_with('}')) return members;
  for (auto end = text.size() - 1; end > damaged;) {
    auto start = StartBefore(text, end);
    if (start == None || start <= damaged || ReadMember(members, text, start) != end + 1) break;
    end = start - 1;
  }
  return members;
}

}  // namespace state
