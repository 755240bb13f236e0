/*
 * Draws the finished picture and hands it to one sharing service when its button is tapped.
 * OnClick starts Share, which loads the drawing, shares it and, on success, sets IsShared before
 * it raises Rewarded, so listeners find the button already used.
 */
#include "game/paint_screen/finish/sharing_button.h"

#include "engine/assets/template.h"
#include "game/foundation/container.h"
#include "game/painting/preview.h"

namespace paint_screen {

REFLECT(SharingButtonItem, Context, Icon, GoldReward, IsShared, OnClick)

SharingButtonItem::SharingButtonItem(const play::SharingServiceDef& def, model::LevelDef level, std::string name)
    : Icon(def.Icon),
      GoldReward(def.Reward ? def.Reward->GetAmount() : 0),
      def(def),
      level(std::move(level)),
      name(std::move(name)) {}

void SharingButtonItem::OnClick() {
  // A second tap does nothing while the first is under way or once it has succeeded. After a
  // failure the player can try again.
  if (sharing.IsOver() && !IsShared) sharing = ToEnd(Share());
}

Task<> SharingButtonItem::Share() {
  auto drawing = co_await Load<Template>(level.GetImage());
  // A drawing that did not load leaves the picture null, and ShareLevel is still asked.
  auto picture = drawing ? painting::DrawFinished(level, *drawing->Root) : nullptr;
  if (!co_await Get<play::SharingController>().ShareLevel(def.Provider, picture, name)) co_return;
  IsShared = true;
  if (def.Reward) Rewarded(def.Reward);
}

std::vector<std::shared_ptr<SharingButtonItem>> MakeSharingButtons(const model::LevelDef& level,
                                                                   const std::string& name) {
  std::vector<std::shared_ptr<SharingButtonItem>> buttons;
  for (auto& service : Get<play::SharingDef>().Services)
    buttons.push_back(std::make_shared<SharingButtonItem>(service, level, name));
  return buttons;
}

}  // namespace paint_screen
