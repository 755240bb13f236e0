/*
 * Works out which shop pages and cards are there at the moment, which of them are news and whether
 * a gift waits. GetStoreElements asks the definitions for their cards, drops pages without any and
 * passes the rest to UpdateNewElements, which writes the saved id lists and the flags behind IsNew
 * and IsFree. After Initialize a loop does this about once a second and then raises
 * OnElementsUpdates, so listeners read fresh flags. RemoveFromNew takes a page's cards off the
 * news, which shows in the flags after the next pass.
 */
#include "game/shop/store.h"

#include "engine/async/waits.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/section_files.h"
#include "game/model/sections.h"
#include "game/platform/warm_up.h"

namespace shop {

REFLECT(EventOverrideWindow, void, EventId, Template)
REFLECT(StoreElementDef, void, Id, Priority, ElementTemplate, ElementClassName, WindowsOverride, Restriction)
REFLECT(StorePageDef, void, Id, NameLocalizationKey, Icon, Elements)
REFLECT(GlobalStoreDef, void, IsEnabled, Pages)
SECTION(GlobalStoreDef, "GlobalStore")
SECTION_FILES(.Section = "GlobalStore", .Folder = "storedefs", .Keys = {{"Pages", "Id"}})
REFLECT(DailyStoreElementData, void, Id, Activated)
REFLECT(GlobalStoreData, void, LastElements, NewElements, LastDailyStoreElements, LastFreeDailyRewardStoreElement,
        LastAdDailyRewardStoreElement)
SAVED_SECTION(GlobalStoreData, "GlobalStore")
SERVICE(GlobalStoreController)
AT(Init, "GlobalStore", [] { Get<GlobalStoreController>().Initialize(); })
REQUIRED_RESOURCES("GlobalStore", [] { return Get<GlobalStoreController>().GetRequiredResources(); })

// Always there.
struct StaticStoreElement : StoreElementDef {};
REFLECT(StaticStoreElement, StoreElementDef)

StoreElementDef::~StoreElementDef() = default;

const std::string& StoreElementDef::GetWindowTemplate(std::string_view eventId) const {
  // The first override for the event wins. The result refers into this definition, so it must not
  // outlive it.
  auto found = std::ranges::find(WindowsOverride, eventId, &EventOverrideWindow::EventId);
  return found == WindowsOverride.end() ? ElementTemplate : found->Template;
}

void GlobalStoreController::Initialize() {
  if (IsActive()) Detach(Updating());
}

Task<> GlobalStoreController::Updating() {
  for (;;) {
    co_await Delay(1);
    // The pages are dropped here: the call is made for its side effects, the saved lists and the
    // flags.
    GetStoreElements();
    try {
      UpdateFreeDailyReward();
    } catch (const std::exception& error) {  // the rest of the shop goes on
      Console::ErrorOnce(std::string("[GlobalStore] ") + error.what());
    }
    OnElementsUpdates();
  }
}

std::vector<StorePageData> GlobalStoreController::GetStoreElements() {
  std::vector<StorePageData> pages;
  for (auto& page : def.Pages) {
    StorePageData found{page.Id, page.NameLocalizationKey, page.Icon, {}};
    for (auto& element : page.Elements) {
      if (!element) continue;  // of a kind that nobody knows
      try {
        // StoreElementDef::GetElements leaves Def null, so it is filled in here. UpdateNewElements
        // calls Def->IsFree() without a check.
        for (auto& data : element->GetElements()) found.Elements.emplace_back(std::move(data)).Def = element;
      } catch (const std::exception& error) {
        Console::ErrorOnce("[GlobalStore] " + element->Id + " is left out: " + error.what());
      }
    }
    if (!found.Elements.empty()) pages.push_back(std::move(found));
  }
  UpdateNewElements(pages);
  return pages;
}

static bool Has(const std::vector<std::string>& ids, const std::string& id) {
  return std::ranges::find(ids, id) != ids.end();
}

void GlobalStoreController::UpdateNewElements(std::vector<StorePageData>& pages) {
  std::vector<std::string> current;
  for (auto& page : pages)
    for (auto& [id, priority, view, model, def] : page.Elements) {
      // With LastElements {A} and cards A and B, B becomes news and LastElements turns into {A,
      // B}. Since that list holds just the current cards, one that was gone for a pass is news
      // again when it returns.
      if (!Has(data.LastElements, id) && !Has(data.NewElements, id)) data.NewElements.push_back(id);
      if (!Has(current, id)) current.push_back(id);
    }
  data.LastElements = std::move(current);
  isNew = isFree = false;
  for (auto& page : pages) {
    for (auto& element : page.Elements)
      if (auto isGift = element.Def->IsFree()) page.IsFree |= *isGift;
      else page.IsNew |= Has(data.NewElements, element.Id);
    isNew |= page.IsNew;
    isFree |= page.IsFree;
  }
}

void GlobalStoreController::RemoveFromNew(std::string_view pageId) {
  auto page = std::ranges::find(def.Pages, pageId, &StorePageDef::Id);
  if (page == def.Pages.end()) return;
  // Goes by the definitions, not by the cards on show, so names of cards that are away for now are
  // cleared too.
  for (auto& element : page->Elements)
    if (element)
      for (auto& name : element->GetAllElementNames()) std::erase(data.NewElements, name);
}

std::vector<std::string> GlobalStoreController::GetRequiredResources() {
  std::vector<std::string> views;
  for (auto& page : GetStoreElements())
    for (auto& element : page.Elements)
      if (!Has(views, element.ElementTemplate)) views.push_back(element.ElementTemplate);
  return views;
}

void GlobalStoreController::UpdateFreeDailyReward() {
  auto& refill = cooldowns.GetCooldownDef(DayLimit).Refill;
  // With a period that starts at midnight, a gift used at 23:00 is forgotten at the first pass
  // after midnight, while one used at 00:30 stays.
  if (refill && cooldowns.GetCooldownData(DayLimit).UseTime < refill->GetStartOfPeriod(time.GetUtcTime()))
    SetLastActivatedFreeReward({});
}

}  // namespace shop
