#pragma once
#include <string>
#include <vector>

namespace state {
struct PlayerData;
}

namespace meta {

struct PlayerNicknameDefs {
  int MaxLength = 15, MinLength = 3;  // in 16-bit units
  std::vector<std::string> BadWords;  // in small letters; only whole names count
};

enum class NicknameValidationError {
  None = 0,
  IsEmpty = 1,
  IsTooShort = 2,
  IsTooLong = 4,
  HasBadWords = 8,
  All = 2147483647
};

// The player's name. Bad words are the player's own affair: others read another name instead.
class PlayerNicknameController {
public:
  PlayerNicknameController(state::PlayerData& playerData, PlayerNicknameDefs& defs)
      : playerData(playerData), defs(defs) {}

  int MaxNicknameLength() const { return defs.MaxLength; }
  bool HasNickname() const { return !GetNickname().empty(); }
  const std::string& GetNickname() const;
  const std::string& GetPublicNickname();
  void RevalidatePublicNickname();
  NicknameValidationError ValidateNickname(std::string_view nickname,
                                           NicknameValidationError errorsToIgnore = {}) const;
  void SetNickname(std::string_view nickname, NicknameValidationError errorsToIgnore = {});  // throws for a wrong one
  std::string GetDefaultNickname() const;

private:
  state::PlayerData& playerData;
  PlayerNicknameDefs& defs;
};

}  // namespace meta
