#pragma once
#include "game/model/economy/cooldowns.h"
#include "game/model/restrictions.h"
#include "game/model/rewards.h"

// The large shop: pages side by side, with cards on them. A feature adds its own card from its own folder:
//
//   struct PiggyStoreElementDef : StoreElementDef {                     whether it is there now
//     StoreElements GetElements() const override {
//       return IsFull() ? StoreElementDef::GetElements() : StoreElements();
//     }
//   };
//   REFLECT(PiggyStoreElementDef, StoreElementDef)
//   struct PiggyStoreElement : GlobalStorePageElement { … };            what its view shows, see store_window.h
//   REFLECT(PiggyStoreElement, GlobalStorePageElement, …)
//   STORE_ELEMENT(PiggyStoreElement)
//
// and says where it stands, in a file content/definitions/storedefs/Piggy.json:
//
//   {"Pages": [{"Id": "Resources", "Elements": [{"$Type": "PiggyStoreElementDef", "Id": "Piggy",
//     "ElementTemplate": "UI/Piggy/StoreElement", "ElementClassName": "PiggyStoreElement"}]}]}
//
// One that fails is logged and left out; all others are there.
namespace shop {

struct StoreElementDef;

// A card that is there now.
struct StoreElementData {
  std::string Id;
  int Priority = 0;
  std::string ElementTemplate, ElementClassName;
  std::shared_ptr<const StoreElementDef> Def;
};
using StoreElements = std::vector<StoreElementData>;

struct EventOverrideWindow {
  std::string EventId, Template;
};

struct StoreElementDef {
  std::string Id;
  int Priority = 0;
  std::string ElementTemplate;   // its view
  std::string ElementClassName;  // the model of that view
  std::vector<EventOverrideWindow> WindowsOverride;
  model::Restrictions Restriction;  // for the kinds that ask for it

  virtual ~StoreElementDef() = 0;  // only kinds are made
  virtual StoreElements GetElements() const { return {{Id, Priority, ElementTemplate, ElementClassName, nullptr}}; }
  virtual std::vector<std::string> GetAllElementNames() const { return {Id}; }  // no news once the page was seen
  // Of a gift for nothing: whether it can be taken now. That is its news, however often the page was seen.
  virtual std::optional<bool> IsFree() const { return std::nullopt; }
  const std::string& GetWindowTemplate(std::string_view eventId) const;  // its view while that event runs
};

struct StorePageDef {
  std::string Id, NameLocalizationKey, Icon;
  std::vector<std::shared_ptr<StoreElementDef>> Elements;
};
struct GlobalStoreDef {
  bool IsEnabled = false;  // else the small shops open
  std::vector<StorePageDef> Pages;
};

struct StorePageData {
  std::string Id, NameLocalizationKey, Icon;
  StoreElements Elements;
  bool IsNew = false;   // has a card that the player hasn't seen
  bool IsFree = false;  // a gift waits
};

struct DailyStoreElementData {
  std::string Id;
  bool Activated = false;
};
struct GlobalStoreData {
  std::vector<std::string> LastElements, NewElements;
  std::vector<DailyStoreElementData> LastDailyStoreElements;
  DailyStoreElementData LastFreeDailyRewardStoreElement;  // taken today
  DailyStoreElementData LastAdDailyRewardStoreElement;    // drawn
};

class GlobalStoreController {
public:
  static constexpr auto DailyPage = "Daily";
  static constexpr auto DayLimit = "FreeDailyRewardCooldownDayLimit";

  Event<> OnElementsUpdates;  // once a second

  GlobalStoreController(GlobalStoreDef& def, GlobalStoreData& data, model::CooldownsController& cooldowns,
                        TimeProvider& time)
      : def(def), data(data), cooldowns(cooldowns), time(time) {}
  void Initialize();
  bool IsActive() const { return def.IsEnabled; }
  bool IsNew() const { return isNew; }
  bool IsFree() const { return isFree; }  // a gift waits

  std::vector<StorePageData> GetStoreElements();  // pages with cards only. What it finds counts as known from then on
  void RemoveFromNew(std::string_view pageId);    // the player has seen the page
  std::vector<std::string> GetRequiredResources();

  const std::string& GetLastFreeReward() const { return data.LastFreeDailyRewardStoreElement.Id; }
  const std::string& GetLastAdReward() const { return data.LastAdDailyRewardStoreElement.Id; }
  void SetLastActivatedFreeReward(std::string id) { data.LastFreeDailyRewardStoreElement = {std::move(id)}; }
  void SetLastActivatedAdReward(std::string id) { data.LastAdDailyRewardStoreElement = {std::move(id)}; }
  void UpdateFreeDailyReward();  // a new day begins with the first gift

private:
  Task<> Updating();
  void UpdateNewElements(std::vector<StorePageData>& pages);
  GlobalStoreDef& def;
  GlobalStoreData& data;
  model::CooldownsController& cooldowns;
  TimeProvider& time;
  bool isNew = false, isFree = false;

public:
  Scope scope;
};

}  // namespace shop
