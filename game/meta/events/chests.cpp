/*
 * Draws the pictures for chests, settles how the next chest is paid for and plays the opening card
 * by card. ChestPrice::Update picks the way of payment, and a click carries that way through
 * AskAndOpen to the Open callback; PayForChest does the taking. ChestWindow moves cards from its
 * private list, inside, to the bound Cards, one with each tap or the rest through skip.
 * TotalRefund grows once for each duplicate, whether its card was shown or skipped.
 */
#include "game/meta/events/chests.h"

#include "engine/async/waits.h"
#include "engine/core/format.h"
#include "engine/core/time.h"
#include "game/ads/ads_controller.h"
#include "game/live_events/event_def.h"
#include "game/platform/localization.h"
#include "game/ui/motion/flight.h"
#include "game/ui/windows/question.h"

namespace meta {

REFLECT(ChestPrice, Context, Conditions, Cost, NumFreeChests, AdAvailableTime, IsAdDue, OnClick)
REFLECT(ChestCard, Context, Picture, Name, Refund, IsLucky, IsRefunded)
REFLECT(ChestWindow, ui::Window, Title, Skin, Cards, NumLevelsLeft, TotalRefund, IsOpened, IsFinished, IsLucky,
        HasAgain, Again, OnBackgroundClick, OnSkipButtonClick)

// ---- what is in one ----

// The one after so many others that are missing.
static int FindMissing(const std::vector<ChestPicture>& set, int rank) {
  // The rank drops only at missing pictures. With places 1 and 3 missing and rank 1, place 1
  // lowers the rank to 0 and place 3 is returned.
  for (int i = 0; i < std::ssize(set); ++i)
    if (!set[i].IsAcquired && rank-- == 0) return i;
  return 0;
}

// The pity is passed by value, but its Timer is a reference, so each change here reaches the
// caller's saved counter.
std::vector<ChestPicture> DrawPictures(const std::vector<ChestPicture>& set, int count, ChestPity pity,
                                       foundation::RandomGenerator& random) {
  int last = static_cast<int>(set.size()) - 1;
  std::vector<int> drawn;
  // The count is capped at the size of the set, since each draw needs a place not drawn before; an
  // empty set draws nothing.
  for (count = std::min(count, last + 1); count > 0; --count) {
    int place = random.Range(0, last, drawn);
    // Inserting at the upper bound keeps the drawn places sorted.
    drawn.insert(std::ranges::upper_bound(drawn, place), place);
  }
  int missing = static_cast<int>(std::ranges::count(set, false, &ChestPicture::IsAcquired));
  bool isNothingNew = std::ranges::all_of(drawn, [&](int place) { return set[place].IsAcquired; });
  // The counter restarts when something new came, and also when the set is complete or nothing was
  // drawn, as there is nothing to make up for.
  if (missing == 0 || !isNothingNew || drawn.empty()) {
    pity.Timer = 0;
  } else if (pity.Timer < pity.Most) {
    // With Most at 2 and openings counted, two openings without anything new raise the timer to 1
    // and 2; a third such opening takes the branch below. If pictures are counted and each opening
    // draws 3, the timer may step past Most, as from 0 to 3 to 6 with Most at 5.
    pity.Timer += pity.CountsPictures ? static_cast<int>(drawn.size()) : 1;
  } else {
    pity.Timer = 0;
    int found = FindMissing(set, random.Range(0, missing - 1));
    // Here all drawn pictures are known to be acquired, so replacing any one of them loses nothing
    // new and cannot repeat the missing one.
    drawn[random.Range(0, static_cast<int>(drawn.size()) - 1)] = found;
  }
  std::vector<ChestPicture> pictures;
  for (int place : drawn) pictures.push_back(set[place]);
  return pictures;
}

// ---- how it is paid ----

void ChestPrice::Update(const ChestCost& cost, int free, const live_events::IEventData& run, bool isForSale) {
  using enum ChestConditions;
  auto& ads = Get<ads::AdsController>();
  bool hasAd = !cost.AdPlacementId.empty();
  Cost = cost.Gold;
  NumFreeChests = free;
  AdAvailableTime = hasAd ? ads.GetAdUnlockTime(cost.AdPlacementId) : -1;
  // The order is the rule: a free chest comes before everything, even when none are for sale, and
  // gold is the way only if there is no ad to be had. A ticket replaces the ad where the placement
  // takes one.
  auto way = free > 0                                           ? Free
             : !isForSale                                       ? NotForSale
             : !hasAd || !ads.IsAdAvailable(cost.AdPlacementId) ? Gold
             : ads.TakesTicket(cost.AdPlacementId)              ? AdTicket
                                                                : Ad;
  Conditions = static_cast<int>(way);
  // The coming ad is announced only if it unlocks before the event ends; a negative EndTime means
  // no end. At time 100, an ad due at 400 counts in a run ending at 500 but not in one ending at
  // 300.
  IsAdDue = way == Gold && AdAvailableTime > Get<TimeProvider>().GetUtcTime() &&
            (run.EndTime < 0 || AdAvailableTime < run.EndTime);
  if (way == Ad || way == AdTicket) ads.UpdatePlacementShowInfo(cost.AdPlacementId);
}

// Before most of the player's gold goes.
struct ChestQuestionWindow : ui::Question {
  const std::string Text;
  ChestQuestionWindow(int cost, int gold)
      : Question("UI/Events/ChestQuestion"), Text(Format(platform::Localize("ui.ChestQuestion.Text"), cost, gold)) {}
};
REFLECT(ChestQuestionWindow, ui::Question, Text)

// In the way that the player has tapped: an ad may be there again by the time he has answered.
Task<> ChestPrice::AskAndOpen() {
  int gold = Get<model::ResourcesController>().Get(model::ResourceType::Gold);
  auto way = Way();
  // The question comes only for more than half of the gold: with 100, a cost of 50 passes without
  // it and 51 asks. A cost above what the player has skips the question and goes straight to Open.
  bool isMost = way == ChestConditions::Gold && Cost <= gold && Cost > gold / 2;
  if (!isMost || co_await ui::Ask(ui::Make<ChestQuestionWindow>(Cost, gold))) co_await Open(way);
}

// The cost is a copy because the coroutine may wait for an ad long after the caller's own value is
// gone. A result of nullopt means paid; where an error is returned, neither gold nor a free chest
// has been taken.
Task<std::optional<ChestError>> PayForChest(ChestConditions way, ChestCost cost, int& free) {
  auto& ads = Get<ads::AdsController>();
  if (way == ChestConditions::Free) {
    if (free <= 0) co_return ChestError::NoFreeChests;
    free -= 1;
  } else if (way == ChestConditions::Gold) {
    auto& resources = Get<model::ResourcesController>();
    if (!resources.HasEnough(model::ResourceType::Gold, cost.Gold)) co_return ChestError::NoEnoughGold;
    resources.Spend(model::ResourceType::Gold, cost.Gold, cost.ByGold, cost.Params);
  } else {
    auto view = way == ChestConditions::Ad ? co_await ads.ShowAd(cost.AdPlacementId)
                                           : co_await ads.SkipByAdTicket(cost.AdPlacementId, cost.ByAdTicket);
    if (view.Status != ads::AdStatus::Viewed) co_return ChestError::AdFailed;
  }
  co_return std::nullopt;
}

// ---- how it is opened ----

ChestWindow::ChestWindow(std::string title, std::string skin, model::Reward refund, ChestCards cards)
    : Title(std::move(title)), Skin(std::move(skin)), refund(std::move(refund)) {
  Fill(std::move(cards));
}

// TotalRefund is not reset here, so it runs on when another box is filled into the same window.
void ChestWindow::Fill(ChestCards cards) {
  inside = std::move(cards);
  Cards.Clear();
  NumLevelsLeft = static_cast<int>(inside.size());
  IsOpened = IsFinished = IsLucky = false;
}

void ChestWindow::OnBackgroundClick() {
  constexpr double Glance = .6;  // at the last one: who taps quickly sees it, too
  // A tap first hurries a duplicate that is still waiting, one card for each tap; only when none
  // waits does it take out the next card or close the window.
  for (auto card : Cards)
    if (card->Refund > 0 && !card->IsRefunded) return TurnIntoRefund(*card);
  if (!inside.empty()) TakeOut();
  else if (Time::Real() - lastTaken > Glance) Destroy();
}

// Needs at least one card inside; both callers check that first.
void ChestWindow::TakeOut() {
  auto card = inside.front();
  inside.erase(inside.begin());
  NumLevelsLeft = static_cast<int>(inside.size());
  IsOpened = true;
  IsLucky = card->IsLucky;
  lastTaken = Time::Real();
  // The card has to be in Cards before Show runs, because Show looks for the view that the list
  // makes for it.
  Cards.Add(card);
  Detach(Show(card));
  IsFinished = inside.empty();
}

void ChestWindow::OnSkipButtonClick() { Detach(TakeOutAll()); }

Task<> ChestWindow::TakeOutAll() {
  std::ranges::copy(OpenRest(), std::back_inserter(inside));
  // Duplicates still inside are added to the total and dropped without a card. With refunds 0, 20,
  // 0 and 30 the total grows by 50 and two cards are left to take out. Those already in Cards are
  // not in this sum, so they are not counted twice.
  for (auto& card : inside) TotalRefund += card->Refund;
  std::erase_if(inside, [](auto& card) { return card->Refund > 0; });
  NumLevelsLeft = static_cast<int>(inside.size());
  IsOpened = true;
  IsFinished = inside.empty();
  // The list is tested anew after each delay, since a tap in between may have taken the last card.
  while (!inside.empty()) {
    TakeOut();
    co_await DelayReal(.1);
  }
}

Node* ChestWindow::ViewOf(const ChestCard& card) const {
  if (!SceneObject()) return nullptr;
  for (auto* item : SceneObject()->AllBelow<ItemDataContext>())
    if (item->Context.get() == &card) return &item->Object();
  return nullptr;
}

// It flies out of the box to its place. One that the player has stays for a moment.
Task<> ChestWindow::Show(std::shared_ptr<ChestCard> card) {
  co_await NextFrame();  // it has a place
  auto* view = ViewOf(*card);
  auto* box = SceneObject() ? SceneObject()->Find("Box") : nullptr;
  if (view && box) {
    auto& face = *view->Find("Face");
    face.SetPosition(ui::MiddleOf(*box));
    // The target is asked for again as the card flies, because the list may move its places; if
    // the view is gone, the last known position serves.
    auto place = [view = Ref<Node>(view), last = view->Position()]() mutable {
      return last = view ? ui::MiddleOf(*view) : last;
    };
    ui::Fly(face, place, {0, 1, 0}, {.Seconds = .34f, .Progress = Curve::Of(Ease::OutQuad)});
  }
  if (card->Refund == 0) co_return;
  co_await DelayReal(1.2);
  // A tap may have turned this card during the delay; the IsRefunded check makes the second call
  // do nothing.
  TurnIntoRefund(*card);
}

void ChestWindow::TurnIntoRefund(ChestCard& card) {
  if (card.IsRefunded) return;
  card.IsRefunded = true;
  TotalRefund += card.Refund;
  // The refund is a template shared by all cards, so a clone takes the amount of this one.
  model::Reward part = Clone(*refund);
  part->Amount = card.Refund;
  if (auto* view = ViewOf(card)) ui::FlyReward(ui::MiddleOf(*view), *part, {}, "Chest/Refund");
}

}  // namespace meta
