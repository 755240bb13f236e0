#include "game/meta/notices/new_booster_window.h"

#include "engine/core/text.h"
#include "game/platform/localization.h"

namespace meta {

REFLECT(NewBoosterWindow, ui::GiveWindow, Name, Description, Icon, Amount)

NewBoosterWindow::NewBoosterWindow(const play::BoosterDef& booster,
                                   const std::shared_ptr<play::BoosterRewardDef>& given)
    : GiveWindow("UI/NewBoosterWindow/NewBoosterWindow", {given}),
      Name(ToUpper(platform::Localize(booster.Name))),
      Description(platform::Localize(booster.Description)),
      Icon(booster.Icon),
      Amount(given->Amount) {}

}  // namespace meta
