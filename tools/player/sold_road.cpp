#include <iostream>
#include <sstream>

#include "engine/core/random.h"
#include "game/foundation/key_value_storage.h"
#include "game/live_events/events_controller.h"
#include "game/model/economy/purchases.h"
#include "game/state/game_state_controller.h"
#include "tools/player/command.h"
#include "tools/player/possessions.h"

// Nobody pays for nothing. All products are bought, and bought again, while their events end at the worst moment.
// Whenever the store takes money, the player must have more of what lasts. There is no list of products.
// roads/nobody_pays_for_nothing.road plays it.
namespace {

enum class End { Before, AtTheTill, Unused };
constexpr std::pair<End, const char*> ends[] = {{End::Unused, "its event ends before it is used"},
                                                {End::AtTheTill, "its event ends at the till"},
                                                {End::Before, "its event has ended"}};

void BeginEvents() {
  for (auto& record : Get<live_events::EventsDef>().Events)
    if (!Get<live_events::EventsController>().GetEvent(record->Id))
      Get<live_events::EventsController>().RunAnyway(record->Id);
}
// Answers whether nobody has paid for nothing.
bool BuyAll(TestGame& game, End end, const std::string& when) {
  int paid = 0;
  bool isFair = true;
  Possessions before;
  auto tell = [&](const std::string& product, const std::string& what) {
    std::cout << product << ", " << when << ": " << what << std::endl;
    isFair = false;
  };
  auto pay = [&] {
    if (end == End::AtTheTill) EndEvents();
    before = Now();
    ++paid;
  };
  Get<model::InAppService>().Ask = [&](model::ProductMetadata) -> Task<bool> {
    pay();
    co_return true;
  };
  auto gain = [&](const std::string& product) {
    game.Advance(.1);
    auto now = Now();
    if (auto lost = Gained(Stored(), now); !product.empty() && !lost.empty())
      tell(product, "a kill takes " + lost.begin()->first);
    if (end != End::Unused) return Gained(before, now);
    EndEvents();
    return Gained(before, Now());
  };

  if (end == End::Before) EndEvents();
  else BeginEvents();
  pay();
  auto anyway = gain("");  // events leave that to who has bought nothing
  paid = 0;
  for (int time = 1; time <= (end == End::AtTheTill ? 2 : 1); ++time)  // then all is owned
    for (auto& product : Get<model::InAppsDef>().Products) {
      if (end != End::Before) BeginEvents();
      int others = paid;
      Detach(Get<model::InAppsController>().Purchase(product.Id, "Test"));
      if (paid == others) continue;  // it isn't sold now
      auto gained = gain(product.Id);
      auto isNew = [&](auto& one) { return !anyway.contains(one.first) || one.second > anyway[one.first]; };
      if (std::ranges::none_of(gained, isNew)) tell(product.Id, time == 1 ? "nothing for it" : "nothing for it again");
    }
  std::cout << paid << " bought: " << when << std::endl;
  return isFair;
}

// What is sold once comes back with "Restore purchases" to who has lost his progress: all but amounts, of which there
// can always be more. Answers what is missing then.
std::string Forgotten(TestGame& game, const model::ProductDef& product) {
  auto& inApps = Get<model::InAppsController>();
  if (!Get<model::RewardsController>().IsNeeded(product.Rewards)) return "";
  auto gain = [&](auto way) {
    auto before = Now();
    Detach(way());
    game.Advance(.1);
    return Gained(before, Now());
  };
  std::istringstream things(Elsewhere([&] {
    Get<model::InAppService>().Ask = [](model::ProductMetadata) -> Task<bool> { co_return true; };
    if (!inApps.IsWorthBuying(product.Id)) BeginEvents();
    std::string places;
    for (auto& [place, amount] : gain([&] { return inApps.Purchase(product.Id, "Test"); }))
      if (amount == 0) places += place + "\n";
    EndEvents();
    BeginEvents();
    return inApps.IsWorthBuying(product.Id) ? "" : places;
  }));
  if (things.peek() == EOF) return "";
  return Elsewhere([&] {
    SeededRandom otherLuck(2);
    auto book = R"({"Purchases": [{"TransactionId": "Lost", "IsPending": false, "Sku": ")" + product.Id + "\"}]}";
    KeyValueStorage("InAppService").SetString("Purchases", book);
    auto back = gain([&] { return inApps.RestorePurchases(); });
    for (std::string place; std::getline(things, place);)
      if (!back.contains(place)) return place;
    return std::string();
  });
}

const ::Command sold("sold", [](TestGame& game, Words&) {
  TestGame::FrameTime = .1f;
  bool isFair = true;
  for (auto& [end, when] : ends)  // each in a copy of the program, so that nothing has been bought there
    isFair &= Elsewhere([&] { return BuyAll(game, end, when) ? "fair" : ""; }) == "fair";
  for (auto& product : Get<model::InAppsDef>().Products)
    if (auto lost = Forgotten(game, product); !lost.empty()) {
      std::cout << product.Id << ", sold once, doesn't come back: " << lost << std::endl;
      isFair = false;
    }
  if (!isFair) throw std::runtime_error("somebody pays for nothing");
});

// Until when events run, and what is true of them: that the pass is golden, that the tram takes no tickets.
void AddEvents(Possessions& all) {
  auto state = ParseJson(Get<state::GameStateController>().Snapshot()->ToText());
  for (auto& [kind, runs] : state.at("Events").as_object()) {
    if (!runs.is_array()) continue;
    for (auto& run : runs.get_array()) {
      auto* id = FindMember(run, "DefId");
      if (!id || !Get<live_events::EventsController>().GetEvent(id->as_string())) continue;
      for (auto& [name, member] : run.as_object())
        if (name == "EndTime" || member.is_bool())
          all["Events/" + std::string(id->as_string()) + "/" + std::string(name)] =
              member.is_bool() ? member.get_bool() : member.to_number<double>();
    }
  }
}

// One after the other, so that he has it all. "bought still": nothing of it has gone since, as by a wrong clock.
const ::Command bought("bought [still]", [](TestGame& game, Words& words) {
  KeyValueStorage note("Bought");
  if (words.AreLeft() && words.Next() == "still") {
    auto now = Now();
    AddEvents(now);
    auto before = ParseJson(note.GetString("Possessions").value());
    for (auto& [place, amount] : before.get_object())
      if (!now.contains(place) || now[place] < amount.to_number<double>())
        throw std::runtime_error("gone is " + std::string(place));
    return;
  }
  for (auto event : Get<live_events::EventsController>().GetEvents())
    if (auto isStarted = event->FindProperty<bool>("IsStarted", nullptr)) *isStarted = true;  // he has met them all
  Get<model::InAppService>().Ask = [](model::ProductMetadata) -> Task<bool> { co_return true; };
  for (auto& product : Get<model::InAppsDef>().Products) {
    Detach(Get<model::InAppsController>().Purchase(product.Id, "Test"));
    game.Advance(.1);
  }
  auto now = Now();
  AddEvents(now);
  JsonObject all;
  for (auto& [place, amount] : now) all[place] = amount;
  note.SetString("Possessions", Write(Json(std::move(all))));
});

}  // namespace
