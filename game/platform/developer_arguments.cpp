#include "game/platform/developer_arguments.h"

#include <map>

#include "engine/core/codec.h"
#include "engine/core/text.h"
#include "engine/device/files.h"

namespace platform {
namespace {

using Arguments = std::map<std::string, std::string, std::less<>>;
Arguments given;

// Each blank parts two words, so that two of them have an empty one between them. The word behind a name is its value,
// whatever it is.
Arguments Parse(std::string_view text) {
  std::vector<std::string> words(1);
  for (char c : text)
    if (std::string_view(" \t\n\r\v\f").find(c) != std::string_view::npos) words.emplace_back();
    else words.back() += c;
  Arguments arguments;
  for (std::size_t i = 0; i + 1 < words.size(); ++i)
    if (words[i].starts_with("--")) arguments[words[i]] = words[i + 1];
  return arguments;
}

}  // namespace

std::string AppArgs::PasswordHash = DEVELOPER_PASSWORD_HASH;

void AppArgs::Read() { Set(Files::ReadText("commandLineArgs.txt").value_or("")); }

void AppArgs::Set(std::string_view text) {
  given = Parse(text);
  auto password = given.find("--password");
  if (password == given.end() || Md5(password->second) != PasswordHash) given.clear();
}

std::optional<std::string> AppArgs::Get(std::string_view name) {
  auto found = given.find(name);
  return found == given.end() ? std::nullopt : std::optional(found->second);
}

bool AppArgs::GetBool(std::string_view name) { return ToLower(Get(name).value_or("")) == "true"; }

}  // namespace platform
