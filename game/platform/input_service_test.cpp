/*
 * Presses keys in a running test game and notes who was asked, in which order, and who was passed
 * over.
 */
#include "game/platform/input_service.h"

#include <gtest/gtest.h>

#include "engine/device/input.h"
#include "game/binding/input_lock.h"
#include "game/foundation/container.h"
#include "game/testing.h"

namespace platform {
namespace {

TEST(InputService, AsksInOrderUntilAKeyIsUsed) {
  TestGame game;
  auto& keys = Get<InputService>();
  std::string asked;
  auto ask = [&](char name, KeyPressResult answer) {
    return keys.SubscribeOnKeyPress('a', [&asked, name, answer] {
      asked += name;
      return answer;
    });
  };
  auto press = [&] {
    game.Key("a");
    // Hands back the names and empties asked, so that each press starts afresh.
    return std::exchange(asked, {});
  };
  auto first = ask('1', KeyPressResult::Skip), second = ask('2', KeyPressResult::Processed);
  auto third = ask('3', KeyPressResult::Skip);
  // The second has used the key, so the third is not asked.
  EXPECT_EQ(press(), "12");
  second.End();
  EXPECT_EQ(press(), "13");
  {
    InputLock lock;
    EXPECT_EQ(press(), "");
  }
  Subscription late;
  // The new handler takes the place of '1' in first, but queues up behind '3'.
  first = keys.SubscribeOnKeyPress('a', [&] {
    if (!late) late = ask('l', KeyPressResult::Skip);
    third.End();
    asked += 'f';
    return KeyPressResult::Skip;
  });
  // late is added during this press and skips it; '3' was asked before its subscription ended.
  EXPECT_EQ(press(), "3f");
  EXPECT_EQ(press(), "fl");
}

// As on a phone, where the back key closes the keyboard first.
TEST(InputService, LeavesKeysToWhoeverWrites) {
  TestGame game({.View = "Gallery/Touch"});
  int pressed = 0;
  auto handler = Get<InputService>().SubscribeOnKeyPress(Key::Escape, [&] {
    ++pressed;
    return KeyPressResult::Skip;
  });
  game.Tap("Field");
  // This press only takes the player out of the field; the next one reaches the handler.
  game.Key("Escape");
  EXPECT_EQ(pressed, 0);
  game.Key("Escape");
  EXPECT_EQ(pressed, 1);
}

}  // namespace
}  // namespace platform
