#pragma once
#include "game/foundation/lineup.h"
#include "game/foundation/time_provider.h"
#include "game/library/owned/owned_pictures.h"
#include "game/library/packs/pack_card.h"

namespace live_events {
struct IEventData;
}

// The shelf of packs in the library: what players know of, what is new, and which one is cheap today. Whoever has
// packs, bought whole, door by door or chosen, puts them there:
//
//   LIBRARY_PACKS("MyPacks", [] { return GetMyPacks(); })    a list of std::shared_ptr<PinePack>
namespace library {

enum class PackSorting { Default = -1, Acquired = 0, Cheap = 2, Expensive = 3, New = 4 };

// Whoever shows or plays one holds it.
struct PinePack : OwnedPictures {
  std::string Id, Name, Cover;  // the name is the key of a text, or words
  float Rating = 0;             // players hear of the best ones first
  model::Restrictions Restriction;
  bool CanBeDiscounted = true;
  std::vector<model::LevelDef> Levels;

  virtual bool IsAcquired(const std::string& levelId) const = 0;
  virtual void SetCompleted(const std::string& levelId) = 0;
  virtual std::string GetProductId(bool hasDiscount) const { return ""; }  // none: it isn't sold
  // A picture that the player doesn't have was tapped: says how he gets it. False: he buys the pack.
  virtual bool ExplainLocked(const model::LevelDef& level) const { return false; }
  std::shared_ptr<live_events::IEventData> GetOffer() const;  // that sells it, too
  bool HasOffer() const { return GetOffer() != nullptr; }
  int CountAcquired() const;
  bool IsFullyAcquired() const { return CountAcquired() == std::ssize(Levels); }

  void CompleteLevel(const std::string& levelId) final;  // counts for the streak, too
  std::string GameModeType() const override { return "PinePack"; }
  model::Reward GetReward() const override;
  model::ResourceChangedReason GetReason() const override {
    return model::ResourceChangedReason::PinePackLevelCompleted;
  }
};
// Below the kinds of events that sell packs: for less than the shelf, in parts or with something more.
struct IPackOffer {
  virtual ~IPackOffer() = default;
  virtual bool Has(std::string_view packId) const = 0;
  virtual bool IsOnShelf() const { return false; }  // at the same price; else the shelf leads to the offer
};

using PinePackPtr = std::shared_ptr<PinePack>;
using PinePackPtrs = std::vector<PinePackPtr>;

struct PinePacksDef {
  model::Restrictions Restriction;  // without any pack the library has no tab for them until these pass
  int StartPackAmount = 0;          // that players know of then
  int SaleDuration = 0;             // in seconds; for so long a pack is cheap
  model::Reward Reward;             // of each finished picture, beside its own
};

struct PinePacksData {
  bool IsUnlocked = false;
  std::vector<std::string> DiscoveredPacks;  // and not owned yet
  std::string SalePackId;
  std::int64_t SaleStartTime = 0;
  std::vector<std::string> NewLevels, NewPacks;
  int SortingType = static_cast<int>(PackSorting::New);
};

// Whoever asks for changes saves.
class PinePacksController {
public:
  Event<> Changed;  // the player has got pictures

  PinePacksController(PinePacksDef& def, PinePacksData& data, foundation::TimeProvider& time)
      : def(def), data(data), time(time) {}
  void Initialize();  // reads all packs anew
  const PinePackPtrs& GetPacks() const { return packs; }
  PinePackPtr GetPack(std::string_view id) const;  // null for one that nobody has
  std::shared_ptr<PackCard> MakeCard(const PinePack& pack) const;

  bool CanBeUnlocked() const;
  void UnlockFeature();               // with its first packs
  bool UnlockNextPack();              // false: players know all of them
  PinePackPtrs GetDiscoveredPacks();  // and those that are owned

  void UpdateSale();  // before the next three are asked: another pack may have its turn
  PinePackPtr GetSalePack() const;
  bool IsSalePackPurchased() const;
  std::int64_t GetSaleEndTime() const { return data.SaleStartTime + def.SaleDuration; }

  void Acquired(const std::vector<model::LevelDef>& levels);  // sources say so
  bool IsLevelNew(const std::string& levelId) const { return std::ranges::count(data.NewLevels, levelId) > 0; }
  bool IsPackNew(const PinePack& pack) const;
  void MarkPackAsSeen(const PinePack& pack);

  PackSorting GetSorting() const { return static_cast<PackSorting>(data.SortingType); }
  void SetSorting(PackSorting sorting) { data.SortingType = static_cast<int>(sorting); }

private:
  bool Discover(int count);
  std::string DrawSalePack();
  PinePacksDef& def;
  PinePacksData& data;
  foundation::TimeProvider& time;
  PinePackPtrs packs;
};

// What stands beside the shelf: the pack that is cheap today, or when there is one again.
struct SalePack : Context {
  std::shared_ptr<PackCard> Card;
  bool IsThere = false, IsSold = false, IsNone = false;
  std::int64_t NextTime = 0;
  explicit SalePack(std::shared_ptr<PackCard> card);  // null when there is none
};

// The page of a pack, and that of all of them, with one in sight.
PineConfigurator AtPack(PinePackPtr pack);
PineConfigurator AtPacks(std::string packId = {});
void ShowPack(std::string_view packId);  // opens the library there, and closes all windows over it
// The window before a picture: to paint it, or to buy its pack.
void OpenPackPicture(const PinePackPtr& pack, const model::LevelDef& level);
void ReportPacks(std::vector<std::string> seen);  // when the player leaves the shelf

// A card that stands before all packs, for as long as `make` answers one.
using MakePackCard = std::shared_ptr<PackCard> (*)();
std::vector<std::shared_ptr<PackCard>> MakeFirstPackCards();

namespace detail {
bool AddPacks(foundation::Place place, const char* name, PinePackPtrs (*make)());
inline bool AddPacks(const char* name, PinePackPtrs (*make)()) { return AddPacks({}, name, make); }
bool AddPackCard(const char* name, MakePackCard make);
}  // namespace detail

}  // namespace library

#define LIBRARY_PACKS(...) \
  [[maybe_unused]] static const bool ENGINE_JOIN(libraryPacks, __COUNTER__) = ::library::detail::AddPacks(__VA_ARGS__);
