/*
 * Runs the economy for tests in a container of its own. Open fills the definitions from JSON,
 * restores what was saved last and calls Start; Save writes the sections into one JSON text, which
 * is all of the player's sections that outlives Close. Restart is therefore Close and Open on the
 * same clock and the same settings folder.
 */
#include "game/model/testing.h"

#include "engine/async/worker.h"
#include "engine/core/time.h"
#include "engine/device/settings.h"
#include "engine/loop.h"
#include "engine/scene/scene.h"
#include "game/foundation/application_event_provider.h"
#include "game/model/economy/purchases.h"
#include "game/model/start.h"

namespace model {
namespace {

// Stands for the player's state, which knows more than these tests need.
struct LiveData : Sections<state::GameData> {
  LiveData() : Sections(true) {}
};
struct Records : Sections<state::GameSave> {};

}  // namespace

TestEconomy::TestEconomy(std::string_view definitions) : definitions(definitions) {
  // Set here and not in Open, so that a Restart doesn't turn the clock back.
  Time::Reset();
  Time::SetUtc(1'768'471'200);
  Open();
}
TestEconomy::~TestEconomy() {
  Close();
  Time::Reset();
}

void TestEconomy::Open() {
  Settings::Open(folder.path);
  auto& def = Container::Register<GameDef>();
  auto document = ParseJson(definitions);
  // Sections that the JSON doesn't name keep their defaults.
  for (auto& section : def.All())
    if (auto* json = FindMember(document, section.type->name))
      FillValue(*section.type->value, section.object.get(), *json);
  auto& data = Container::Register<LiveData>();
  // Must be registered before Start asks for the applier: this one saves through the test.
  Container::Register(std::make_shared<GameRewardApplier>(
      Get<InAppService>(), Get<InAppsDef>(), Get<InAppsController>(), Get<RewardsController>(),
      [this](std::string reason) { return Save(std::move(reason)); }));
  if (!stored.empty()) {
    Records records;
    auto state = ParseJson(stored);
    for (auto& section : data.All()) {
      auto* record = FindMember(state, section.type->name);
      void* into = records.Find(section.type->name);
      // A section without a record stays as a new player has it.
      if (!record) continue;
      // Find gives a bare pointer, so the section is looked up again by its object to learn the
      // type that reads the JSON.
      FillValue(*std::ranges::find(records.All(), into, [](auto& it) { return it.object.get(); })->type->value, into,
                *record);
      section.type->restore(section.object.get(), into);
    }
  }
  Start();
}

void TestEconomy::Close() {
  Scene::Clear();
  Container::Clear();
  // Workers end before the posts are run, so that what they posted last is dealt with here and not
  // after the next Open.
  FinishWorkers();
  RunPosts();
  Settings::Close();
}

void TestEconomy::Restart() {
  Close();
  Open();
}

Task<> TestEconomy::Save(std::string reason) {
  saves.push_back(reason);
  // The reason is already noted, but stored keeps the save before, and whoever awaits this one
  // never goes on. A Restart then shows what a kill in the middle of saving leaves.
  if (!canSave) co_await Completion<>();  // for ever
  Records records;
  stored = "{";
  for (auto& section : Get<LiveData>().All()) {
    void* record = records.Find(section.type->name);
    section.type->save(section.object.get(), record);
    auto& type = *std::ranges::find(records.All(), record, [](auto& it) { return it.object.get(); })->type->value;
    stored += (stored.size() > 1 ? ",\"" : "\"") + std::string(section.type->name) + "\":" + WriteValue(type, record);
  }
  stored += "}";
}

void TestEconomy::Advance(double seconds) {
  double end = Time::Real() + seconds;
  // Steps last .1 s at most and the last one isn't shortened, so the clock may pass the end by
  // less than a step. Even Advance(0) makes one step.
  do Loop::Step(static_cast<float>(std::min(seconds, .1)), false);
  while (Time::Real() < end);
}

void TestEconomy::Give(std::string_view reward) {
  Get<RewardsController>().Apply(*Read<RewardDef>(reward), ResourceChangedReason{});
}

}  // namespace model
