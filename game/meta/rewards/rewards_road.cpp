/*
 * Defines two examples: a sprite, and a TemplateRewardWindow that is made with the finished
 * picture card and activated.
 */
#include "game/meta/rewards/reward_windows.h"
#include "game/ui/windows/window_examples.h"

namespace meta {
namespace {

const ui::Example<Asset<Sprite>> picture([] { return LoadNow<Sprite>("LaunchScreen/mira"); });
const ui::WindowExample thing("TemplateRewardWindow", [] {
  ui::Make<TemplateRewardWindow>("UI/Common/FinishedPictureCard", nullptr)->SetActive(true);
});

}  // namespace
}  // namespace meta
