/*
 * Shows a prize in its own view if the catalogue has one, else in the caller's window, and then
 * places its furniture.
 */
#include "game/meta/events/great_prize.h"

#include "engine/assets/catalogue.h"
#include "game/rewards/reward_windows.h"
#include "game/world/slots/auto_preview_items.h"

namespace meta {

Task<> ShowGreatPrize(model::Reward prize, std::string folder, std::function<std::shared_ptr<ui::Window>()> cards) {
  constexpr std::string_view View[] = {"view"};
  std::vector<std::string> furniture;
  for (auto* part : model::Unpack({prize}))
    if (TypeName(*part) == "SlotItemRewardDef") furniture.push_back(part->GetDefaultIconName());
  auto own = furniture.empty() ? "" : folder + "/" + furniture[0];
  auto window =
      !own.empty() && Catalogue::Find(View, own) ? ui::Make<rewards::TemplateRewardWindow>(own, nullptr) : cards();
  window->SetActive(true);
  // The pointer moves into a temporary that goes when this statement ends, so the window isn't
  // held here while the furniture is put up.
  co_await std::exchange(window, nullptr)->WhenDestroyed();
  if (!furniture.empty()) co_await world::AutoPreviewItems(furniture);
}

}  // namespace meta
