/*
 * Keeps the services in the order they were added, and makes listed ones when they are first
 * needed. Container::Add fills the place of a type, which is read without a lock, and the
 * registry's map, for callers that know the type only at run time. The engine asks through
 * FindOrMake, which looks in that map and otherwise runs the maker given to AddService. Clear
 * takes services out from the latest to the first.
 */
#include "game/foundation/service.h"

#include <mutex>
#include <shared_mutex>
#include <stdexcept>
#include <typeindex>
#include <unordered_map>

#include "engine/async/worker.h"
#include "game/foundation/list_utils.h"

namespace foundation {
namespace {

using detail::ServicePlace;

struct Entry {
  ServicePlace* place;
  std::shared_ptr<void> owned;
  // On the heap, because the place points to this Ref, and entries move when the vector grows.
  std::unique_ptr<Ref<Living>> life;
};

struct Registry {
  std::vector<Entry> entries;
  std::shared_mutex mutex;
  std::unordered_map<std::type_index, ServicePlace*> places;
};
Registry& TheRegistry() {
  static auto& registry = *new Registry;  // what is left when the program ends is not destroyed in a random order
  return registry;
}

struct ListedService {
  const char* name;
  void (*make)();
};
auto& TheListed() {
  static std::unordered_map<std::type_index, ListedService> listed;
  return listed;
}
bool isClosing = false;
std::vector<const char*> beingMade;

void* FindMade(const std::type_info& type) {
  auto& registry = TheRegistry();
  std::shared_lock lock(registry.mutex);
  auto found = registry.places.find(type);
  return found == registry.places.end() ? nullptr : found->second->Get();
}

void* FindOrMake(const std::type_info& type, bool) {
  if (void* made = FindMade(type)) return made;
  auto listed = TheListed().find(type);
  // Neither the list nor beingMade has a lock, so other threads get only what is already made.
  // Null means that there is no such service.
  if (listed == TheListed().end() || isClosing || !IsMainThread()) return nullptr;
  auto [name, make] = listed->second;
  // If A needs B and B needs A, the second request for A finds it here and throws with "A, B, A"
  // instead of recursing without end.
  if (std::ranges::count(beingMade, name))
    throw std::logic_error("Services need each other: " + Join(beingMade, ", ") + ", " + name);
  beingMade.push_back(name);
  // Takes the name off even when make throws; otherwise the next request would look like a circle.
  struct Done {
    ~Done() { beingMade.pop_back(); }
  } done;
  make();
  return FindMade(type);
}
// Setting up this constant is what puts FindOrMake into the engine's findService.
[[maybe_unused]] const auto hook = findService = FindOrMake;

}  // namespace

void detail::AddService(const std::type_info& type, const char* name, void (*make)()) {
  if (!TheListed().emplace(type, ListedService{name, make}).second)
    throw std::logic_error("The service " + std::string(name) + " is listed twice");
}

void Container::Add(ServicePlace& place, void* service, std::shared_ptr<void> owned, Living* living) {
  if (!service) throw std::invalid_argument("Service is null: " + ShortName(place.type));
  // Get also answers null for a component that has died, so a new one may take its place.
  if (place.Get()) throw std::logic_error("There is a service " + ShortName(place.type) + " already");
  auto& registry = TheRegistry();
  std::unique_lock lock(registry.mutex);
  auto& entry = registry.entries.emplace_back(&place, std::move(owned));
  if (living) entry.life = std::make_unique<Ref<Living>>(living);
  place.life = entry.life.get();
  // Stored after life, with release, so that a reader who sees the service also sees the Ref that
  // tells whether it lives.
  place.service.store(service, std::memory_order_release);
  registry.places[place.type] = &place;
}

void Container::Clear() {
  isClosing = true;  // what ends brings nothing back to life
  auto& registry = TheRegistry();
  while (!registry.entries.empty()) {
    std::unique_lock lock(registry.mutex);
    Entry last = std::move(registry.entries.back());
    registry.entries.pop_back();
    registry.places.erase(last.place->type);
    // Emptied before the service is destroyed, so it cannot find itself from its own destructor.
    last.place->service = nullptr;
    last.place->life = nullptr;
    // Locals go in reverse order, so last would be destroyed with the lock still held, and a
    // destructor that calls FindMade would wait for its own thread.
    lock.unlock();  // while it ends, it still finds those before it
  }
  isClosing = false;
}

}  // namespace foundation
