#pragma once

namespace meta {

void OpenSupport();  // a letter to those who help: in the game, or in the player's own mail program

}  // namespace meta
