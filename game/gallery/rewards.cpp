#include "game/foundation/container.h"
#include "game/meta/launch/loading_screen.h"
#include "game/meta/rewards/reward_windows.h"
#include "game/ui/motion/flight.h"

namespace gallery {

// What players are given, in each window that shows it; and the curtains.
struct RewardsPage : Component {
  model::Rewards Given;
  Ref<Node> Hints;

  void OpenRewards() {
    auto window = ui::Make<meta::RewardWindow>("For you", Given);
    window->Message = "You were away. We kept you a plate.";
    window->NeedToPlayEffect = true;
    window->SetActive(true);
  }
  void OpenDay() { ui::Make<meta::DayRewardWindow>("Day one", Given)->SetActive(true); }
  void OpenLetter() {
    ui::Make<meta::LetterWindow>(LoadNow<Sprite>("LaunchScreen/mira"),
                                 "The kettle sang all morning. Nobody knew the words, so everybody hummed.", Given)
        ->SetActive(true);
  }
  void OpenThing() { ui::Make<meta::TemplateRewardWindow>("UI/Common/FinishedPictureCard", nullptr)->SetActive(true); }
  void ShowHelp() { ShowHint(std::make_shared<meta::HelpHint>("Stars come with finished pictures.")); }
  void ShowContents() { ShowHint(std::make_shared<meta::RewardHint>(Given)); }
  void CloseCurtain() { Run(Curtain()); }

private:
  void ShowHint(std::shared_ptr<ui::HintData> hint) {
    Detach(Container::Get<ui::HintManager>().ShowHint(std::move(hint), ui::MiddleOf(*Hints), ui::HintAlignment::Top));
  }
  Task<> Curtain() {
    auto& curtain = Container::Get<meta::LoadingScreen>();
    for (auto state :
         {meta::LoadingScreenState::SemiVisible, meta::LoadingScreenState::Visible, meta::LoadingScreenState::Hidden}) {
      curtain.SetState(state);
      co_await Delay(1.5);
    }
  }
};
REFLECT(RewardsPage, Component, Given, Hints, OpenRewards, OpenDay, OpenLetter, OpenThing, ShowHelp, ShowContents,
        CloseCurtain)

}  // namespace gallery
