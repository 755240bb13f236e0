/*
 * Flattens a saved game, which is JSON, into a map from path to amount, so that two moments can be
 * compared place by place. The game in memory and the one in the store take the same way through
 * Read and Take. Elsewhere forks, plays in the child and brings the text back through a pipe, so
 * what changes in memory ends with the child.
 */
#include <sys/wait.h>
#include <unistd.h>

#include <iostream>

#include "engine/async/worker.h"
#include "game/foundation/key_value_storage.h"
#include "game/live_events/events_controller.h"
#include "game/state/game_state_controller.h"
#include "game/state/past_moments.h"
#include "tools/player/possessions.h"

namespace {

// What no event takes away. Of the currencies energy, gold, stars and tickets for ads. Not the day without ads that
// each purchase brings: it would make all of them worth something.
bool IsLasting(std::string_view path) {
  static constexpr std::string_view places[] = {
      "/AcquiredOffers/",  "/Boosters/",       "/Buffs/",       "/GameBoards/",   "/HeroSkins/",   "/LevelPacks/",
      "/LevelStrips/",     "/Minions/",        "/Slots/",       "/Subscription/", "/Resources/0/", "/Resources/1/",
      "/MultiLevelPacks/", "/RewardedLevels/", "/Resources/2/", "/Resources/7/"};
  // With a slash on both sides "/Resources/1/" doesn't match "/Resources/10/". What lies below the
  // top member Events is out, even with "/Boosters/" further on.
  return !path.starts_with("/Events/") &&
         std::ranges::any_of(places, [&](auto place) { return path.find(place) != path.npos; });
}

void Take(const Json& json, const std::string& path, Possessions& all) {
  if (json.is_object()) {
    for (auto& [name, member] : json.get_object())
      if (!state::HasBeen(name)) Take(member, path + "/" + std::string(name), all);  // a moment is no possession
  } else if (json.is_array()) {
    int number = 0;
    for (auto& item : json.get_array()) {
      // A plain index would shift when the list changes, and look like a gain. An object goes by
      // the last of the names below that it has: with Id 3 and DefId 7 it is 7.
      auto id = item.is_string() ? Write(item) : std::to_string(number++);
      if (item.is_object())
        for (auto name : {"Id", "Type", "DefId", "ProductId"})
          if (auto* member = FindMember(item, name)) id = Write(*member);
      Take(item, path + "/" + id, all);
    }
  } else if (IsLasting(path)) {
    // Strings and null count 0, so they show in Gained only when their path is new.
    all[path] = json.is_bool() ? json.get_bool() : json.is_number() ? json.to_number<double>() : 0;
  }
}
Possessions Read(const std::string& save) {
  Possessions all;
  Take(ParseJson(save), "", all);
  return all;
}

}  // namespace

Possessions Now() { return Read(Get<state::GameStateController>().Snapshot()->ToText()); }
Possessions Stored() { return Read(KeyValueStorage("stateSaver").GetString("localState").value_or("{}")); }

Possessions Gained(const Possessions& before, const Possessions& now) {
  Possessions gained;
  for (auto& [place, amount] : now) {
    auto old = before.find(place);
    // Even with amount 0: callers must ask whether the place is there, not how much.
    if (old == before.end()) gained[place] = amount;
    else if (amount > old->second) gained[place] = amount - old->second;
  }
  return gained;
}

void EndEvents() {
  auto& events = Get<live_events::EventsController>();
  for (auto event : events.GetEvents()) event->EndTime = Get<TimeProvider>().GetUtcTime() - 1;
  events.UpdateExisting();
}

std::string Elsewhere(const std::function<std::string()>& play) {
  KeyValueStorage store("InAppService");
  auto book = store.GetString("Purchases");
  int ends[2];
  if (pipe(ends)) throw std::runtime_error("there is no pipe");
  FinishWorkers();  // their threads would be missing there
  std::cout << std::flush;
  pid_t copy = fork();
  if (!copy) {
    std::string word;
    try {
      word = play();
    } catch (const std::exception& error) {
      std::cout << error.what() << std::endl;
      _exit(1);
    }
    for (std::string_view rest = word; !rest.empty();) {
      auto size = write(ends[1], rest.data(), rest.size());
      if (size <= 0) _exit(1);
      rest.remove_prefix(size);
    }
    _exit(0);
  }
  // While this end is open here, read would never report the end, and the loop below would hang.
  close(ends[1]);
  std::string word;
  char part[4096];
  for (ssize_t size; (size = read(ends[0], part, sizeof part)) > 0;) word.append(part, size);
  close(ends[0]);
  int status = 0;
  // Only after reading: a child whose text overfills the pipe can't exit before somebody empties
  // it.
  waitpid(copy, &status, 0);
  store.SetString("Purchases", book.value_or("{}"));
  if (status) throw std::runtime_error("the copy of the game has failed");
  return word;
}
