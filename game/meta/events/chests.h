#pragma once
#include "game/binding/lists/collection_binding.h"
#include "game/foundation/random_generator.h"
#include "game/model/rewards.h"
#include "game/ui/windows/window.h"

// Boxes with pictures in them: Bibi's trunks, crates of an exhibition. An event says what is in them and what comes
// back for a picture that the player has already; the rest is here.
namespace live_events {
struct IEventData;
}

namespace meta {

using model::ResourceChangedReason;

// ---- what is in one ----

struct ChestPicture {
  std::string LevelId;
  bool IsAcquired = false;  // by the player, before it is opened
};

// After openings that brought nothing new there is something new for sure.
struct ChestPity {
  int& Timer;  // saved
  int Most = 0;
  bool CountsPictures = false;  // not openings
};

// So many of a set, each once, in the order of the set.
std::vector<ChestPicture> DrawPictures(const std::vector<ChestPicture>& set, int count, ChestPity pity,
                                       foundation::RandomGenerator& random);

// ---- how it is paid ----

enum class ChestConditions { Gold, Ad, Free, AdTicket, NotForSale };
enum class ChestError { NoFreeChests, NoEnoughGold, AdFailed };

struct ChestCost {
  int Gold = 0;
  std::string AdPlacementId;  // none: never for an ad
  ResourceChangedReason ByGold{}, ByAd{}, ByAdTicket{};
  std::string Params{};  // what reports of the gold tell of it
};

// What the next one costs. Its button is UI/Events/ChestPrice.
struct ChestPrice : Context {
  Property<int> Conditions, Cost, NumFreeChests;
  Property<std::int64_t> AdAvailableTime{-1};
  Property<bool> IsAdDue;                           // then; until its time has come
  std::function<Task<>(ChestConditions way)> Open;  // its page may be gone by then

  // Not for sale: only free ones can be opened.
  void Update(const ChestCost& cost, int free, const live_events::IEventData& run, bool isForSale);
  ChestConditions Way() const { return static_cast<ChestConditions>(Conditions.Value()); }
  void OnClick() {
    if (opening.IsOver()) opening = ToEnd(AskAndOpen());  // a second finger pays nothing
  }

private:
  Task<> AskAndOpen();
  Task<> opening;
};

// Takes gold, an ad, a ticket, or one of `free`. Answers why not. Whoever goes on at once and saves loses nothing.
Task<std::optional<ChestError>> PayForChest(ChestConditions way, ChestCost cost, int& free);

// ---- how it is opened ----

// A picture that has come out. The player has it already, or what comes back for it.
struct ChestCard : Context {
  std::string Picture, Name;  // its preview, and the key of a text
  int Refund = 0;             // for one that he had before
  bool IsLucky = false;       // nobody had counted on it
  Property<bool> IsRefunded;
};
using ChestCards = std::vector<std::shared_ptr<ChestCard>>;

// A shut box. Each tap brings a card out of it, which turns; one that the player has turns into what comes back for it.
// When it is empty, he opens the next one from here, or goes. Its view is UI/Families/Chest.
struct ChestWindow : ui::Window {
  std::string Title, Skin;  // as it is read; the solids Items/SkinShut and Items/SkinOpen
  Collection<ChestCard> Cards;
  Property<int> NumLevelsLeft, TotalRefund;
  Property<bool> IsOpened, IsFinished, IsLucky;
  Property<bool> HasAgain;  // another one is worth it
  std::shared_ptr<ChestPrice> Again = std::make_shared<ChestPrice>();

  // `refund`: what comes back for a picture, of any amount.
  ChestWindow(std::string title, std::string skin, model::Reward refund, ChestCards cards);
  void OnBackgroundClick();  // a tap anywhere
  void OnSkipButtonClick();  // all that is left, at once
  bool OnBackButtonClick() override {
    OnBackgroundClick();
    return true;
  }

protected:
  void Fill(ChestCards cards);                  // another box
  virtual ChestCards OpenRest() { return {}; }  // those that can be opened for nothing, when the player skips

private:
  void TakeOut();
  Task<> TakeOutAll();
  Task<> Show(std::shared_ptr<ChestCard> card);
  void TurnIntoRefund(ChestCard& card);
  Node* ViewOf(const ChestCard& card) const;
  const model::Reward refund;
  ChestCards inside;
  double lastTaken = 0;
};

}  // namespace meta
