/*
 * Takes a link from a file in the player's folder and splits it into a base and a map of
 * parameters. Initialize looks once, and then again after each pause and whenever focus returns.
 * Look sets ActiveLink before it raises LinkReceived, so a listener that subscribes after
 * Initialize finds the link from the start only in ActiveLink.
 */
#include "game/meta/links/deep_links_service.h"

#include <ranges>

#include "engine/device/files.h"
#include "game/foundation/service.h"

namespace meta {

SERVICE(DeepLinksService)

std::optional<Deeplink> Deeplink::TryParse(std::string_view text) {
  auto mark = text.find('?');
  if (mark == text.npos || mark + 1 == text.size()) return std::nullopt;
  Deeplink link;
  link.Base = text.substr(0, mark);
  for (auto part : std::views::split(text.substr(mark + 1), '&')) {
    std::string_view piece(part.begin(), part.end());
    auto equals = piece.find('=');
    // One bad piece rejects the whole link: "a=b=c" has two equals signs, and "a=1&&b=2" has an
    // empty piece with none.
    if (equals == piece.npos || equals != piece.rfind('=')) return std::nullopt;
    link.Params[std::string(piece.substr(0, equals))] = piece.substr(equals + 1);
  }
  return link;
}

std::optional<std::string> Deeplink::GetValue(const std::string& key) const {
  auto* value = Params.Find(key);
  return value ? std::optional(*value) : std::nullopt;
}

void DeepLinksService::Initialize() {
  paused = application.ApplicationPaused.Subscribe([this](bool isPaused) {
    if (!isPaused) Look();
  });
  focus = application.ApplicationFocus.Subscribe([this](bool hasFocus) {
    if (hasFocus) Look();
  });
  Look();
}

void DeepLinksService::Look() {
  auto text = Files::ReadText(File);
  if (!text) return;
  // Deleted before parsing, so that a broken link isn't read again at the next focus.
  Files::Delete(File);
  // Without a line break find_first_of gives npos, and the smaller value keeps the whole text.
  text->resize(std::min(text->find_first_of("\r\n"), text->size()));
  auto shown = text->substr(0, 200);
  Console::Log("[NativeDeepLinks] Received deep link: " + shown);
  auto link = text->size() <= 2000 ? Deeplink::TryParse(*text) : std::nullopt;
  if (!link) return Console::Log("[NativeDeepLinks] Can't parse deeplink: " + shown);
  ActiveLink = link;
  LinkReceived(*link);
}

}  // namespace meta
