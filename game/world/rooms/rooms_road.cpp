/*
 * Two commands of the test player that travel between rooms: one goes to a place and waits, the
 * other goes there and back again and again. The round trip notes through events where the heroes
 * stand as home is left and once it has loaded again, then compares the two and looks at the size
 * of the heap. A check that fails ends it with an exception.
 */
#include <fmt/format.h>
#include <malloc.h>

#include "engine/core/convert.h"
#include "game/foundation/container.h"
#include "game/world/heroes/hero_view.h"
#include "game/world/heroes/heroes_controller.h"
#include "game/world/rooms/location_manager.h"
#include "game/world/rooms/locations.h"
#include "tools/player/command.h"

namespace world {
namespace {

void Visit(TestGame& game, const std::string& place) {
  Detach(GoTo(place));
  game.Advance(3);
}

std::map<HeroType, Vec3> WhoIsWhere() {
  std::map<HeroType, Vec3> all;
  auto& heroes = Get<HeroesController>();
  for (auto& hero : heroes.GetHeroesDef())
    if (auto* view = heroes.GetHeroView(hero.Id)) all[hero.Id] = view->Object().LocalPosition();
  return all;
}

}  // namespace

const ::Command visit("visit PLACE", [](TestGame& game, Words& words) { Visit(game, words.Next()); });

// Back from there everybody is where he was, and from the third time on nothing is left behind.
const ::Command commute("commute PLACE TIMES", [](TestGame& game, Words& words) {
  auto place = words.Next(), home = Get<LocationsController>().GetCurrentLocation();
  std::map<HeroType, Vec3> before, after;
  // Both ways raise this event; the test of the current location lets through just the leaving of
  // home.
  auto leaving = Get<LocationsController>().BeforeLocationChanged.Subscribe([&] {
    if (Get<LocationsController>().GetCurrentLocation() == home) before = WhoIsWhere();
  });
  bool isOpen = false;
  auto coming = Get<LocationManager>().LocationLoaded.Subscribe([&] {
    isOpen = true;
    after = WhoIsWhere();
  });
  auto later = Get<HeroesController>().VisibilityUpdated.Subscribe([&] {
    // merge adds those still missing and leaves the rest, so a hero is judged by the place where
    // he was first seen.
    if (isOpen) after.merge(WhoIsWhere());  // some come a moment after the room
  });
  double second = 0, megabytes = 0;
  for (int time = 1, times = static_cast<int>(words.Number(10)); time <= times; ++time) {
    Visit(game, place);
    isOpen = false;
    // The way out has filled this with whoever was in the other place.
    after.clear();
    Visit(game, home);
    if (before.empty()) throw std::runtime_error("nobody was at home");
    for (auto& [who, at] : before) {
      // A hero noted at a height of .5 may be up to 2.2 away, one at 0 no more than 1.
      float reach = at.y > .3f ? 2.2f : 1;  // who sat has got up: where a table is in the way, beside the sofa
      if (!after.contains(who) || Distance(at, after[who]) > reach)
        throw std::runtime_error(fmt::format("{} isn't where he was, back for the {}. time", ToText(who), time));
    }
    auto memory = mallinfo2();
    // Blocks that malloc maps directly are missing from uordblks and are counted in hblkhd.
    megabytes = static_cast<double>(memory.uordblks + memory.hblkhd) / 1e6;
    if (time == 2) second = megabytes;
  }
  std::printf("%.1f MB after the second time, %.1f MB after the last\n", second, megabytes);
  // The second round is the measure: after 40 MB there, 45 still pass and 45.1 throw.
  if (megabytes > second + 5) throw std::runtime_error("each way leaves something behind");
});

}  // namespace world
