#include "game/rewards/reward_windows.h"
#include "game/ui/windows/window_examples.h"

namespace rewards {
namespace {

const ui::Example<Asset<Sprite>> picture([] { return LoadNow<Sprite>("LaunchScreen/mira"); });
const ui::WindowExample thing("TemplateRewardWindow", [] {
  ui::Make<TemplateRewardWindow>("UI/Common/FinishedPictureCard", nullptr)->SetActive(true);
});

}  // namespace
}  // namespace rewards
