/*
 * Runs the panel that gives looks for watching an ad. Its properties are copies of what the ads
 * controller says, so Update has to run before they are relied on. Showing the panel counts a
 * view, which ends the reminders, and a watched ad sets the count back to 0.
 */
#include "game/events/exhibition/tram.h"

#include "game/ads/ads_controller.h"
#include "game/analytics/resources.h"
#include "game/state/game_state_controller.h"
#include "game/ui/elements/tutorial_state.h"
#include "game/ui/motion/flight.h"
#include "game/ui/motion/tween_target.h"

namespace events {

REFLECT(ExhibitionAdBonusPanel, Context, Bonus, IsVisible, IsAvailable, HasAdTickets, UnlockTime, OnCloseButtonClick,
        OnWatchButtonClick)

static ads::AdsController& Ads() { return Get<ads::AdsController>(); }
static const std::string& AdOf(const ExhibitionEventData& run) { return run.Def().AdBonus.AdPlacementId; }

// Run is declared before Bonus, whose initializer reads it, so that order must stay.
ExhibitionAdBonusPanel::ExhibitionAdBonusPanel(std::shared_ptr<ExhibitionEventData> run) : Run(std::move(run)) {
  Update();
}

void ExhibitionAdBonusPanel::Update() {
  IsAvailable = !Run->IsEnded && Ads().IsAdAvailable(AdOf(*Run));
  HasAdTickets = Ads().TakesTicket(AdOf(*Run));
  UnlockTime = Ads().GetAdUnlockTime(AdOf(*Run));
}

void ExhibitionAdBonusPanel::SetVisible(bool isVisible) {
  if (IsVisible == isVisible) return;
  Update();
  // Only a showing with an ad to offer counts, so a panel without one doesn't use up the reminder.
  if (isVisible && IsAvailable) {
    Run->NumAdBonusViews += 1;
    Ads().UpdatePlacementShowInfo(AdOf(*Run));
  }
  IsVisible = isVisible;
}

bool ExhibitionAdBonusPanel::IsWorthAReminder() const {
  return IsAvailable && Run->NumAdBonusViews == 0 && !ui::IsTutorialPlaying();
}

void ExhibitionAdBonusPanel::OnWatchButtonClick() {
  // A second tap while an ad is under way does nothing.
  if (!isInviting) Detach(ToEnd(Invite()));
}

Task<> ExhibitionAdBonusPanel::Invite() {
  using enum model::ResourceChangedReason;
  isInviting = true;
  auto view = co_await Ads().UsePlacement(AdOf(*Run), ExhibitionAdBonusUsed);
  isInviting = false;
  if (view.Status == ads::AdStatus::Viewed) {
    ExhibitionScoreRewardDef looks;
    looks.Amount = Bonus;
    Get<model::RewardsController>().Apply(looks, ExhibitionAdBonusUsed);
    Run->NumAdBonusViews = 0;
    // Saved after both the reward and the reset count, so that the two are kept together.
    Get<state::GameStateController>().Save("ExhibitionAdBonus");
    if (auto* tram = ui::TweenTarget::Get("ExhibitionEventWindow/Tram")) ui::FlyReward(ui::MiddleOf(*tram), looks);
    SetVisible(false);
  }
  // Needed even after SetVisible, which returns early when the panel is hidden already.
  Update();
}

}  // namespace events
