#pragma once
#include "engine/core/random.h"
#include "game/live_events/token_reward.h"
#include "game/meta/events/chests.h"
#include "game/meta/events/track.h"
#include "game/model/levels.h"

// Bibi's trunks: boxes with pictures of her best tricks. What was in a box twice comes back as ink, and ink buys a
// picture that is still missing. Found pictures bring prizes; what ink is left at the end becomes something useful.
namespace events {

struct BoscaLuckyBoxDef {  // the chance of one more picture
  model::Restrictions Restriction;
  int BaseChance = 0, ChanceStep = 0;  // in percent; the second is added after each box without one
};

struct BoscaChestDef {
  std::string Id, OpenSkin, ItemSkin;
  int Drop = 0, Cost = 0;  // pictures, gold
  std::string AdPlacementId, Name, Description;
  std::optional<BoscaLuckyBoxDef> LuckyBox;
  meta::ChestCost GetCost() const;
};

struct BoscaQualityDef {
  int Cost = 0, Refund = 0;  // in ink
};

struct BoscaPaintRewardsDef {
  int Paint = 0;  // at least
  model::Rewards Rewards;
};
struct BoscaConverterDef {
  std::vector<BoscaPaintRewardsDef> Rewards;  // ascending: only the highest one that is reached is given
  model::Rewards CalculateRewards(int paint) const;
};

// What all runs share.
struct BoscaDef {
  int MaxPityTimer = 0;  // so many pictures that one has, and then there is a new one
  std::vector<BoscaChestDef> Chests;
  std::vector<BoscaQualityDef> Qualities;  // by the quality of a picture
  BoscaConverterDef Converter;
  std::string PaintAdPlacementId;

  const BoscaQualityDef& GetQualityDef(int quality) const;
  const BoscaChestDef& GetChestById(std::string_view id) const;
};

struct BoscaChestData {
  std::string DefId;
  int Amount = 0, LuckyBoxExtraChance = 0;  // free ones; in percent
};

struct BoscaEventSave : live_events::EventSave {  // as it is stored
  using Data = struct BoscaEventData;
  bool IsStarted = false;
  int Paint = 0;
  std::vector<BoscaChestData> Chests;
  int PityTimer = 0, UnappliedDeltaScore = 0;
  std::vector<int> RecentlyUnpackedLevels;
};
struct BoscaEventData : live_events::IEventData {
  Property<bool> IsStarted;  // the player has read what it is about
  Property<int> Paint;
  int UnappliedPaint = 0;  // of it: has come back from boxes, and the page has not counted it yet
  std::vector<BoscaChestData> Chests;
  Property<int> NumFreeChests;  // of all kinds
  int PityTimer = 0;
  int UnappliedDeltaScore = 0;              // found pictures whose prizes are still to come
  std::vector<int> RecentlyUnpackedLevels;  // that the page has not turned over yet

  using IEventData::IEventData;
  const struct BoscaEventDef& Def() const;
  BoscaEventSave Save() const;
  void Restore(const BoscaEventSave& save);
  BoscaChestData& GetOrCreateChest(const std::string& id);
  void CountFreeChests();
  bool HasUnappliedProgress() const {
    return UnappliedPaint > 0 || UnappliedDeltaScore > 0 || !RecentlyUnpackedLevels.empty();
  }
};

struct BoscaEventDef : live_events::EventKind<BoscaEventData> {
  std::string LevelCategoryId;
  model::Rewards StartRewards;
  meta::TrackDef Rewards;  // for found pictures; the last one is the great prize

  Task<bool> TryCompleteEvent(std::shared_ptr<live_events::IEventData>) const override { co_return false; }
  void Open(const std::shared_ptr<live_events::IEventData>& run) const override;
  bool IsAtHome(const live_events::IEventData& run) const override { return IsStarted(run) && !run.IsEnded; }
  bool WaitsForPlayer(const live_events::IEventData& run) const override { return IsStarted(run); }
  model::Rewards Settle(live_events::IEventData& run) const override;

private:
  static bool IsStarted(const live_events::IEventData& run) {
    return static_cast<const BoscaEventData&>(run).IsStarted;
  }
};

struct BoscaOpenChestResult {
  std::vector<std::string> NewLevels, RefundedLevels;
  int TotalRefund = 0;
  bool IsLucky = false;  // there was one more in it
  std::optional<meta::ChestError> Error;
};

// The one who changes a run. All of it is saved before anybody shows it.
class BoscaController {
public:
  explicit BoscaController(const BoscaDef& def) : def(def) {}

  std::shared_ptr<BoscaEventData> GetEvent() const;  // one that has ended and waits for the player comes first
  bool IsStarted() const;
  void Start();  // throws when there is none, or when it has begun

  int GetMaxScore() const;
  int GetNumAcquiredLevels() const;
  bool SellsChests() const;     // it runs, and some pictures are still missing
  int GetAppliedScore() const;  // those whose prizes are given
  // Gives the prizes up to that many pictures.
  model::Rewards TryApplyScore(int score);
  int GetNextMilestone() const;  // as far as the next prize, or all; -1 when there is nothing to count

  std::string DescribeChest(const std::string& id, const std::string& text) const;  // with its chances

  int GetAcquirableLevelIdx(int paint) const;  // the last missing picture that costs no more; -1 when there is none
  int GetLevelCost(const model::LevelDef& level) const { return def.GetQualityDef(level.Quality).Cost; }
  void AcquireLevel(const std::string& levelId);  // for ink. Throws when he has it, or too little

  void AddFreeChest(const std::string& chestId, int amount, model::ResourceChangedReason reason);
  Task<BoscaOpenChestResult> OpenChest(std::string chestId, meta::ChestConditions way);

private:
  BoscaOpenChestResult Unpack(BoscaEventData& run, const BoscaChestDef& chest);
  const BoscaDef& def;
  foundation::RandomGenerator random{[] { return Random::Range(0, 1 << 30); }, [](int) {}};
};

// What all pictures of the running event bring, with how many are found: "3/12". None when no event runs.
std::vector<std::shared_ptr<Context>> MakeGreatPrize();

// Drops of ink. A product, an ad and each of the event's own pictures bring some.
struct BoscaPaintRewardDef : live_events::TokenRewardDef<&BoscaEventData::Paint> {
  std::string GetRewardType() const override { return "BoscaPaint"; }
  std::string GetDefaultIconName() const override { return "ink"; }
  std::string GetRewardEffectTarget() const override { return "BoscaEventWindow/Paint"; }
};

struct BoscaChestRewardDef : model::RewardDef {
  std::string ChestId;
  std::string GetRewardType() const override { return "BoscaChest"; }
  std::string GetDefaultIconName() const override { return "BoscaChest"; }
  std::string GetGroupId() const override { return "BoscaChest" + ChestId; }
};

// Opens one. Without an answer nothing has happened; who lacks gold is in the shop by then.
Task<std::optional<BoscaOpenChestResult>> OpenBoscaChest(std::string chestId, meta::ChestConditions way);
// … and lets the player take out what is in it. Over when he has gone.
Task<> ShowBoscaChest(std::string chestId, meta::ChestConditions way);
Task<> ShowFreeBoscaChests(std::string chestId);  // all of the kind, one after the other

}  // namespace events
