/*
 * Keeps two names in the player's data: the one the player chose and the one that others read.
 * Setting a name writes both, and may let some errors pass; reading the public one checks it again
 * with no error ignored, and puts a made-up name in its place if it fails. The restriction at the
 * top asks only whether a name was chosen.
 */
#include "game/meta/settings/nickname.h"

#include "engine/core/format.h"
#include "engine/core/random.h"
#include "engine/core/text.h"
#include "game/foundation/service.h"
#include "game/model/restrictions.h"
#include "game/model/sections.h"
#include "game/state/player_data.h"

namespace meta {

REFLECT(PlayerNicknameDefs, void, MaxLength, MinLength, BadWords)
SECTION(PlayerNicknameDefs, "PlayerNickname")
SERVICE(PlayerNicknameController)

struct HasPlayerNameRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override { return Get<PlayerNicknameController>().HasNickname(); }
};
REFLECT(HasPlayerNameRestrictionDef, model::RestrictionDef)

const std::string& PlayerNicknameController::GetNickname() const { return playerData.Nickname; }
const std::string& PlayerNicknameController::GetPublicNickname() {
  RevalidatePublicNickname();
  return playerData.PublicNickname;
}
// The replacement is stored, so the next call finds a valid name and keeps it instead of drawing
// another number.
void PlayerNicknameController::RevalidatePublicNickname() {
  if (ValidateNickname(playerData.PublicNickname) != NicknameValidationError::None)
    playerData.PublicNickname = GetDefaultNickname();
}

NicknameValidationError PlayerNicknameController::ValidateNickname(std::string_view nickname,
                                                                   NicknameValidationError errorsToIgnore) const {
  using enum NicknameValidationError;
  // Spaces around the name don't count: " ab " has length 2 and is too short.
  auto text = Trim(nickname);
  int length = static_cast<int>(Utf16Length(text)), errors = 0;
  // Each error is a bit of its own, so several can be reported at once: an empty name is also too
  // short, 1 | 2 = 3.
  auto add = [&](bool isWrong, NicknameValidationError error) { errors |= isWrong ? static_cast<int>(error) : 0; };
  add(text.empty(), IsEmpty);
  add(length < defs.MinLength, IsTooShort);
  add(length > defs.MaxLength, IsTooLong);
  add(std::ranges::find(defs.BadWords, ToLower(text)) != defs.BadWords.end(), HasBadWords);
  return static_cast<NicknameValidationError>(errors & ~static_cast<int>(errorsToIgnore));
}

// Nothing is changed if it throws. Only the errors named in errorsToIgnore pass; the others still
// refuse the name.
void PlayerNicknameController::SetNickname(std::string_view nickname, NicknameValidationError errorsToIgnore) {
  if (ValidateNickname(nickname, errorsToIgnore) != NicknameValidationError::None)
    throw std::invalid_argument("Nickname is invalid");
  playerData.Nickname = playerData.PublicNickname = Trim(nickname);
}

std::string PlayerNicknameController::GetDefaultNickname() const {
  auto number = std::to_string(Random::Range(0, 100'000'000));
  // Zeros fill the number up to eight digits: 4217 gives "Player_00004217", 15 characters, just
  // the default MaxLength.
  auto name = "Player_" + std::string(8 - number.size(), '0') + number;
  // Where names are shorter, it has to hold, too: else it would be another one each time.
  return name.substr(0, static_cast<std::size_t>(std::max(0, defs.MaxLength)));
}

}  // namespace meta
