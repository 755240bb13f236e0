#pragma once
#include "game/foundation/stackable_bool.h"
#include "game/live_events/event_def.h"
#include "game/state/game_state_controller.h"
#include "game/world/wardrobe/wardrobe_defs.h"

// The market at the tram stop. For the likes that an exhibition has left, the twins sell clothes, pets, furniture and
// pictures; what is still missing costs gold. Likes that are left become gold.
namespace events {

struct FairLikeCostDef {
  int MinAmount = 0, MaxAmount = 0;  // bought at once, with both ends
  float Rate = 0;                    // gold for a like
};
struct FairLikesDef {
  std::vector<FairLikeCostDef> Cost;  // the first that fits counts
  float GetRate(int likeAmount) const;
};

struct FairRewardedSet {
  std::string SetId;
  model::Restrictions Restriction;
};
struct FairLevelsDef {
  int Cost = 0;  // of each picture
  std::vector<FairRewardedSet> RewardedSets;
};

struct FairSlotDef {
  std::string ItemId;  // it has no price in its room
  int Cost = 0;
  model::Restrictions Restriction;
};
struct FairSlotsCategoryDef {
  std::string Name;
  std::vector<FairSlotDef> Items;
};
struct FairSlotsDef {
  std::vector<FairSlotsCategoryDef> Categories;
};

enum class FairRouletteRewardType { Likes50, Likes100, Likes150, Likes200, Level, Decor, SkinMinion };

struct FairRouletteRewardDef {
  FairRouletteRewardType Type{};
  int Quality = 0;          // how rare it looks
  std::vector<int> Amount;  // how often it comes up in a round: at first, once it was won, twice … The last one stays
};
struct FairRouletteDef {
  bool IsEnabled = false;
  std::vector<FairRouletteRewardDef> Rewards;
  std::vector<FairRouletteRewardType> Tape;  // by sector
  std::string AdPlacementId, ProductId;      // that bring turns
  const FairRouletteRewardDef& GetDef(FairRouletteRewardType type) const;
};

struct FairDef {
  FairLikesDef Likes;
  FairLevelsDef Levels;
  FairSlotsDef Slots;
  FairRouletteDef Roulette;
};

struct FairEventSave : live_events::EventSave {  // as it is stored
  int NumOpenings = 0;
};
struct FairEventData : live_events::IEventData, live_events::IHasNumOpenings {
  Property<int> Openings;
  FairEventSave Save() const { return {{}, Openings}; }
  void Restore(const FairEventSave& save) { Openings = save.NumOpenings; }
  using IEventData::IEventData;
  int NumOpenings() const override { return Openings; }
};

struct FairEventDef : live_events::EventKind<FairEventData> {
  model::Restrictions BonusLikesRestriction;
  int BonusLikesAmount = 0;  // the twins add them at the start
  bool HideTimer = false;
  std::string EventName;

  Task<bool> TryCompleteEvent(std::shared_ptr<live_events::IEventData>) const override { co_return false; }
  void OnEventStarted(live_events::IEventData& run) const override;
  void Open(const std::shared_ptr<live_events::IEventData>& run) const override;
  bool IsAtHome(const live_events::IEventData& run) const override;
};

bool IsFairToCome();  // after the exhibition that runs

// Clothes and pets that name this are for sale at the market, and in the wardrobe as long as it is there.
struct WardrobeFairDef : world::WardrobeItemAcquireDef {
  model::Reward Reward;
  int Cost = 0;
  std::string GetAcquireText() const override { return std::to_string(Cost); }
  std::string GetAcquireIcon() const override { return "Icons/likes"; }
  Task<bool> Acquire() const override;
};

enum class FairCategory { Skins, Levels, SlotItems, Minions };

struct FairGood {
  FairCategory Category{};
  std::string Id;  // "HomeSofaCarriage", "Guests/HoneySlowly", "PainterTwoStallsSkin"
  std::string Picture;
  int Cost = 0;                                            // in likes
  std::shared_ptr<world::WardrobeItemContentDef> Clothes;  // or a pet
  model::Reward Reward;                                    // that gives them
  std::string Shelf;                                       // of furniture: the key of what is written above it
};

struct FairPictureSet {
  std::string Id, Name, Banner;  // the name is the key of a text
  std::vector<FairGood> Pictures;
};

class FairController {
public:
  Event<const FairGood&> ProductPurchased;
  foundation::StackableBool IsServing;  // the player tries something, or pays: his likes stay what they are until then

  FairController(const FairDef& def, model::ResourcesController& resources, state::GameStateController& state)
      : def(def), resources(resources), state(state) {}

  int GetLikes() const { return resources.Get(model::ResourceType::Likes); }
  bool HasEnoughLikes(int amount) const { return GetLikes() >= amount; }
  int GetLikeCost(int likeAmount) const;  // in gold
  void PurchaseLikes(int likeAmount);     // throws without enough gold

  std::vector<FairGood> GetGoods(FairCategory category) const;                         // as things are now
  std::vector<FairPictureSet> GetPictureSets() const;                                  // … pictures set by set
  std::optional<FairGood> FindGood(FairCategory category, std::string_view id) const;  // none: not for sale any more
  bool IsPurchased(const FairGood& good) const;
  bool CanBeInstalled(const FairGood& good) const;  // furniture, at once
  // Takes the likes, gives it, puts it up where there is room, and saves. Throws, and changes nothing, when the player
  // has it or can't pay.
  void Purchase(const FairGood& good);
  void Give(const FairGood& good, model::ResourceChangedReason reason);

  // What the player hasn't seen on its stall. That is kept on the device.
  bool IsNew(const FairGood& good) const;
  void MarkAsSeen(FairCategory category);

private:
  const FairDef& def;
  model::ResourcesController& resources;
  state::GameStateController& state;
};

// How many likes the player has, wherever he spends them. A tap says what they are for.
struct LikesPurse {
  Property<int> Likes;
  LikesPurse();
  void OnLikesClick();

private:
  Subscription changed;
};

// Sells the likes that are missing, if any. Whether there are enough then.
Task<bool> EnsureEnoughLikes(int amount);
// … and then the good.
Task<bool> BuyAtFair(FairGood good);
// In one's own room, or in the dressing room, before it is paid. From there one goes on to its neighbours on the stall.
Task<> TryAtFair(std::vector<FairGood> stall, int index);
void ShowPictureAtFair(const FairGood& picture);  // large, before it is paid

}  // namespace events
