#include "game/foundation/service.h"

#include <mutex>
#include <shared_mutex>
#include <stdexcept>
#include <typeindex>

namespace foundation {
namespace {

using detail::ServicePlace;

struct Entry {
  ServicePlace* place;
  std::shared_ptr<void> owned;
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

struct Listed {
  std::map<std::type_index, detail::ListedService> services;
  bool isOpen = false;
};
Listed& TheListed() {
  static Listed listed;
  return listed;
}

void* FindMade(const std::type_info& type) {
  auto& registry = TheRegistry();
  std::shared_lock lock(registry.mutex);
  auto found = registry.places.find(type);
  return found == registry.places.end() ? nullptr : found->second->Get();
}
void* FindByType(const std::type_info& type, bool) {
  if (void* made = FindMade(type)) return made;
  auto& listed = TheListed();
  auto service = listed.services.find(type);
  if (!listed.isOpen || service == listed.services.end()) return nullptr;
  thread_local std::vector<const char*> making;
  if (std::ranges::count(making, service->second.name))
    throw std::logic_error(std::string(service->second.name) + " and " + making.back() + " need each other");
  making.push_back(service->second.name);
  struct Done {
    ~Done() { making.pop_back(); }
  } done;
  service->second.make();
  return FindMade(type);
}
[[maybe_unused]] const auto hook = findService = FindByType;

}  // namespace

bool detail::AddService(const ListedService& service) {
  return TheListed().services.emplace(*service.type, service).second;
}

void OpenServices() { TheListed().isOpen = true; }

void StartServices() {
  std::map<std::string_view, const detail::ListedService*> byName;
  for (auto& [type, service] : TheListed().services) byName[service.name] = &service;
  for (auto& [name, service] : byName) FindByType(*service->type, true);
  for (auto& [name, service] : byName)
    if (service->start) service->start();
}

void Container::Add(ServicePlace& place, void* service, std::shared_ptr<void> owned, Living* living) {
  if (!service) throw std::invalid_argument("Service is null: " + ShortName(place.type));
  if (place.Get()) throw std::logic_error("There is a service " + ShortName(place.type) + " already");
  auto& registry = TheRegistry();
  std::unique_lock lock(registry.mutex);
  auto& entry = registry.entries.emplace_back(&place, std::move(owned));
  if (living) entry.life = std::make_unique<Ref<Living>>(living);
  place.life = entry.life.get();
  place.service.store(service, std::memory_order_release);
  registry.places[place.type] = &place;
}

void Container::Clear() {
  TheListed().isOpen = false;
  auto& registry = TheRegistry();
  while (!registry.entries.empty()) {
    std::unique_lock lock(registry.mutex);
    Entry last = std::move(registry.entries.back());
    registry.entries.pop_back();
    registry.places.erase(last.place->type);
    last.place->service = nullptr;
    last.place->life = nullptr;
    lock.unlock();  // while it ends, it still finds those before it
  }
}

}  // namespace foundation
