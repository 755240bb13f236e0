#pragma once
#include "game/events/exhibition/exhibition.h"

namespace events {

// Asks the whole tram in, for an ad. It comes up by itself once, and again after the player has done so.
struct ExhibitionAdBonusPanel : Context {
  const std::shared_ptr<ExhibitionEventData> Run;
  const int Bonus = Run->Def().AdBonus.Score;
  Property<bool> IsVisible, IsAvailable, HasAdTickets;
  Property<std::int64_t> UnlockTime;

  explicit ExhibitionAdBonusPanel(std::shared_ptr<ExhibitionEventData> run);
  void Update();
  void SetVisible(bool isVisible);
  bool IsWorthAReminder() const;
  void OnCloseButtonClick() { SetVisible(false); }
  void OnWatchButtonClick();

private:
  Task<> Invite();
  bool isInviting = false;
};

}  // namespace events
