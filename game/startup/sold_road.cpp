#include <sys/wait.h>
#include <unistd.h>

#include <iostream>

#include "engine/async/worker.h"
#include "game/foundation/key_value_storage.h"
#include "game/live_events/events_controller.h"
#include "game/model/economy/purchases.h"
#include "game/state/game_state_controller.h"
#include "tools/player/command.h"

// Nobody pays for nothing. All products are bought, and bought again, while their events end at the worst moment.
// Whenever the store takes money, the player must have more of what lasts. There is no list of products.
// roads/nobody_pays_for_nothing.road plays it.
namespace startup {
namespace {

using State = std::map<std::string, std::string>;  // each number and word that is saved, by its place

void Flatten(const Json& json, const std::string& path, State& state) {
  if (json.is_object()) {
    for (auto& [name, member] : json.get_object()) Flatten(member, path + "/" + std::string(name), state);
  } else if (json.is_array()) {
    int number = 0;
    for (auto& item : json.get_array()) {
      auto id = item.is_string() ? Write(item) : std::to_string(number++);
      if (item.is_object())
        for (auto name : {"Id", "Type", "DefId", "ProductId"})
          if (auto* member = FindMember(item, name)) id = Write(*member);
      Flatten(item, path + "/" + id, state);
    }
  } else {
    state[path] = Write(json);
  }
}
State Read(const std::string& save) {
  State state;
  Flatten(ParseJson(save), "", state);
  return state;
}
State Now() { return Read(Get<state::GameStateController>().Snapshot()->ToText()); }
State Stored() { return Read(KeyValueStorage("stateSaver").GetString("localState").value_or("{}")); }

// What no event takes away. Of the currencies energy, gold, stars and tickets for ads. Not the day without ads that
// each purchase brings: it would make all of them worth something.
bool IsLasting(std::string_view path) {
  static constexpr std::string_view places[] = {
      "/AcquiredOffers/",  "/Boosters/",       "/Buffs/",       "/GameBoards/",   "/HeroSkins/",   "/LevelPacks/",
      "/LevelStrips/",     "/Minions/",        "/Slots/",       "/Subscription/", "/Resources/0/", "/Resources/1/",
      "/MultiLevelPacks/", "/RewardedLevels/", "/Resources/2/", "/Resources/7/"};
  return std::ranges::any_of(places, [&](auto place) { return path.find(place) != path.npos; });
}
std::map<std::string, double> Gained(const State& before, const State& now) {
  std::map<std::string, double> gained;
  for (auto& [path, value] : now) {
    auto old = before.find(path);
    if (!IsLasting(path) || (old != before.end() && old->second == value)) continue;
    double more = std::atof(value.c_str()) - (old == before.end() ? 0 : std::atof(old->second.c_str()));
    if (more > 0 || old == before.end() || value == "true") gained[path] = more;
  }
  return gained;
}

enum class End { Before, AtTheTill, Unused };
constexpr std::pair<End, const char*> ends[] = {{End::Unused, "its event ends before it is used"},
                                                {End::AtTheTill, "its event ends at the till"},
                                                {End::Before, "its event has ended"}};

void BeginEvents() {
  for (auto& record : Get<live_events::EventsDef>().Events)
    if (!Get<live_events::EventsController>().GetEvent(record->Id))
      Get<live_events::EventsController>().RunAnyway(record->Id);
}
void EndEvents() {
  auto& events = Get<live_events::EventsController>();
  for (auto event : events.GetEvents()) event->EndTime = Get<TimeProvider>().GetUtcTime() - 1;
  events.UpdateExisting();
}

// Answers whether nobody has paid for nothing.
bool BuyAll(TestGame& game, End end, const std::string& when) {
  int paid = 0;
  bool isFair = true;
  State before;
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
  for (int time : {1, 2})  // then all is owned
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

const ::Command sold("sold", [](TestGame& game, Words&) {
  TestGame::FrameTime = .1f;
  bool isFair = true;
  for (auto& [end, when] : ends) {  // each in a copy of the program, so that nothing has been bought there
    FinishWorkers();
    pid_t copy = fork();
    if (!copy) try {
        _exit(BuyAll(game, end, when) ? 0 : 1);
      } catch (const std::exception& error) {
        std::cout << when << ": " << error.what() << "\n";
        _exit(1);
      }
    int status = 0;
    waitpid(copy, &status, 0);
    isFair &= status == 0;
  }
  if (!isFair) throw std::runtime_error("somebody pays for nothing");
});

}  // namespace
}  // namespace startup
