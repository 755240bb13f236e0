#pragma once
#include "game/meta/events/event_window.h"
#include "game/meta/events/packs.h"
#include "game/ui/windows/hint_manager.h"

// Professor Blom's cabinet opens a drawer a day. What lies in it is for brass tickets, which new pictures bring.
namespace events {

struct CuriosityRewardDef {
  model::Reward Reward;  // a picture, a piece of furniture, clothes or a pet
  int Cost = 0;          // in tickets
  int SectorIdx = 0;     // its drawer
};

// What stays with the player when a cabinet moves on.
struct CuriosityData : Context {
  Property<int> Tickets;
  bool IsTutorialCompleted = false;
  bool IsEventEnding = false;  // it has gone, and he hasn't been told
};

// Tickets never get lost, whether a cabinet is there or not.
bool AddCuriosityTickets(int amount, model::ResourceChangedReason reason);

struct CuriosityEventData : live_events::IEventData {
  static constexpr std::int64_t DayInSeconds = 86400;

  std::int64_t LastViewTime = -1;  // drawers open while the player looks on
  Property<bool> IsStarted;        // he has read what it is about
  int PopupCounter = 0;            // how often he has looked in
  int OfferPopupCounter = 0;
  bool IsEndNotificationShown = false;

  using IEventData::IEventData;
  const struct CuriosityEventDef& Def() const;

  std::int64_t GetSectorOpenTime(int sectorIdx) const { return StartTime + sectorIdx * DayInSeconds; }
  int GetNumOpenedSectors() const { return CountSectors(LastViewTime); }
  bool HasNews() const;     // a drawer is due
  void RegisterViewTime();  // … and opens

  bool IsRewardPresented(int rewardIdx) const;
  bool IsRewardPurchased(int rewardIdx) const;  // he has it, wherever it is from
  bool IsAnythingLeft() const;                  // to be bought, in drawers that are shut, too
  // Gives it, takes the tickets and saves. False, and nothing has happened, when it can't be had.
  bool PurchaseReward(int rewardIdx);

private:
  int CountSectors(std::int64_t time) const;
};

struct CuriosityEventDef : live_events::EventKind<CuriosityEventData> {
  int PresentationDuration = 0;  // from the start to the sale, for notifications
  int NumSectors = 0;
  std::string TicketsAdPlacementId;
  int NumLevelTickets = 0;          // for a new picture
  int EndNotificationDuration = 0;  // so long before the end the player hears of it
  std::vector<meta::PackDef> Offers;
  std::vector<CuriosityRewardDef> Rewards;  // known by their place

  std::shared_ptr<live_events::IEventData> CreateEvent(
      std::int64_t currentTime, const live_events::EventRecord& record,
      const std::optional<live_events::ScheduleResult>& schedule) const override;
  Task<bool> TryCompleteEvent(std::shared_ptr<live_events::IEventData>) const override { co_return false; }
  void Open(const std::shared_ptr<live_events::IEventData>& run) const override;
  bool IsAtHome(const live_events::IEventData& run) const override { return IsStarted(run); }
  model::Rewards GetPictureRewards(const live_events::IEventData& run, const model::LevelDef& picture,
                                   bool isNew) const override;
  model::Rewards Settle(live_events::IEventData& run) const override;

private:
  static bool IsStarted(const live_events::IEventData& run) {
    return static_cast<const CuriosityEventData&>(run).IsStarted;
  }
};

inline std::shared_ptr<CuriosityEventData> FindCabinet() { return meta::FindEvent<CuriosityEventData>(); }

// What a drawer holds, for all who show it.
struct Curiosity : Context {
  const std::shared_ptr<CuriosityEventData> Run;
  const int Index;
  std::string Thing, Picture;  // a solid, or a picture in its frame
  const int Price;
  Property<bool> IsTaken;

  Curiosity(std::shared_ptr<CuriosityEventData> run, int index);
  void Update() { IsTaken = Run->IsRewardPurchased(Index); }
  void OnClick();  // it is tried or painted, and bought there
};

struct CuriosityDrawer : Context {
  const std::string Name;  // the key of a text
  const std::int64_t OpenTime;
  std::string Thing;  // looks out when another one is pulled out
  Property<bool> IsShut, IsOpen;
  Collection<Curiosity> Things;
  VariableContext<ui::HintData> Hint;  // of a shut one
  std::function<void()> Chosen;

  CuriosityDrawer(const std::shared_ptr<CuriosityEventData>& run, int index);
  void OnClick();
};

// How many tickets the player has, wherever he spends them. A tap is for more.
struct TicketPurse {
  Property<int> Tickets;
  TicketPurse();
  void OnTicketsClick();

private:
  Subscription changed;
};

}  // namespace events
