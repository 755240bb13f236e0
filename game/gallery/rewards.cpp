/*
 * Opens the reward windows and hints one by one, and runs the loading curtain through its states.
 * The windows are made first and then activated; both hints go through one helper that places them
 * at the middle of Hints. The rewards set in Given serve every window and hint here that lists
 * rewards.
 */
#include "game/foundation/container.h"
#include "game/play/loading_screen.h"
#include "game/rewards/reward_windows.h"
#include "game/ui/motion/flight.h"

namespace gallery {

// What players are given, in each window that shows it; and the curtains.
struct RewardsPage : Component {
  model::Rewards Given;
  Ref<Node> Hints;

  void OpenRewards() {
    auto window = ui::Make<rewards::RewardWindow>("For you", Given);
    // Message and effect are set before the window is activated, so they are in place when it
    // opens.
    window->Message = "You were away. We kept you a plate.";
    window->NeedToPlayEffect = true;
    window->SetActive(true);
  }
  void OpenDay() { ui::Make<rewards::DayRewardWindow>("Day one", Given)->SetActive(true); }
  void OpenLetter() {
    ui::Make<rewards::LetterWindow>("LaunchScreen/mira",
                                    "The kettle sang all morning. Nobody knew the words, so everybody hummed.", Given)
        ->SetActive(true);
  }
  void OpenThing() {
    ui::Make<rewards::TemplateRewardWindow>("UI/Common/FinishedPictureCard", nullptr)->SetActive(true);
  }
  void ShowHelp() { ShowHint(std::make_shared<rewards::HelpHint>("Stars come with finished pictures.")); }
  void ShowContents() { ShowHint(std::make_shared<rewards::RewardHint>(Given)); }
  void CloseCurtain() { Run(Curtain()); }

private:
  void ShowHint(std::shared_ptr<ui::HintData> hint) {
    // Not awaited, so the method that asked for the hint returns at once. Hints must be set, as
    // its middle is the place.
    Detach(Container::Get<ui::HintManager>().ShowHint(std::move(hint), ui::MiddleOf(*Hints), ui::HintAlignment::Top));
  }
  Task<> Curtain() {
    auto& curtain = Container::Get<play::LoadingScreen>();
    // Hidden comes last, so the curtain does not stay over the page: half drawn at once, closed
    // after 1.5 seconds, gone after 3.
    for (auto state :
         {play::LoadingScreenState::SemiVisible, play::LoadingScreenState::Visible, play::LoadingScreenState::Hidden}) {
      curtain.SetState(state);
      co_await Delay(1.5);
    }
  }
};
REFLECT(RewardsPage, Component, Given, Hints, OpenRewards, OpenDay, OpenLetter, OpenThing, ShowHelp, ShowContents,
        CloseCurtain)

}  // namespace gallery
