/*
 * Runs the controller with two fake accounts, one of them signed in from the start, and checks
 * after each step which account is current and which login the saver has.
 */
#include "game/state/account/social_service_controller.h"

#include <gtest/gtest.h>

#include "game/state/testing.h"

namespace state {
namespace {

// isWilling decides how the next sign-in ends: SignIn copies it into isIn and answers with it,
// without any wait. The account "games" has the user id "mira@games".
struct Account : ISocialService {
  bool isIn = false, isWilling = true;

  explicit Account(std::string id, bool isIn = false) : isIn(isIn) { Id = std::move(id); }
  std::string UserId() const override { return "mira@" + Id; }
  bool IsSignedIn() const override { return isIn; }
  Task<bool> SignIn() override { co_return isIn = isWilling; }
  void SignOut() override { isIn = false; }
};

struct SocialServices : testing::Test, TestState {
  std::shared_ptr<Account> games = std::make_shared<Account>("games"), mail = std::make_shared<Account>("mail", true);
  CloudStateSaver& saver = Get<CloudStateSaver>();
  SocialServiceController controller{{games, mail}, Get<SessionWatcher>(), saver};

  bool SignIn(const char* id) { return controller.SignIn(id).Take(); }
};

TEST_F(SocialServices, TellTheServerWhoThePlayerIs) {
  EXPECT_EQ(saver.User().Login, "mira@mail");  // signed in from the start
  games->isWilling = false;
  // A refusal must leave the former account in place.
  EXPECT_FALSE(SignIn("games"));
  EXPECT_EQ(controller.Current(), mail.get());
  games->isWilling = true;
  EXPECT_TRUE(SignIn("games"));
  EXPECT_FALSE(mail->isIn);
  EXPECT_EQ(saver.User().Login, "mira@games");
  EXPECT_TRUE(SignIn("games"));
  EXPECT_TRUE(games->isIn);  // the same one is not signed out
  EXPECT_THROW(SignIn("nowhere"), std::runtime_error);

  controller.SignOut();
  EXPECT_FALSE(games->isIn);
  // SignOut passes an empty login, which has to count as none.
  EXPECT_EQ(saver.User().Login, std::nullopt);
}

}  // namespace
}  // namespace state
