/*
 * Registers examples of a sprite and of two reward windows, each given as a lambda that builds it.
 */
#include "game/rewards/reward_windows.h"
#include "game/ui/windows/window_examples.h"

namespace rewards {
namespace {

const ui::Example<Asset<Sprite>> picture([] { return LoadNow<Sprite>("LaunchScreen/mira"); });
const ui::WindowExample letter("LetterWindow", [] {
  // The cast is unchecked, so the entry under typeid(model::Rewards) has to hold exactly that
  // type.
  auto rewards = std::static_pointer_cast<model::Rewards>(ui::Examples::All()[typeid(model::Rewards)]());
  ui::Make<LetterWindow>("LaunchScreen/mira", "letter.Confirmation", *rewards)->SetActive(true);
});
const ui::WindowExample thing("TemplateRewardWindow", [] {
  ui::Make<TemplateRewardWindow>("UI/Common/FinishedPictureCard", nullptr)->SetActive(true);
});

}  // namespace
}  // namespace rewards
