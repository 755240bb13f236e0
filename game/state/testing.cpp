/*
 * Starts and ends the state's services for tests as the game would, over a temporary folder and
 * from a fixed time. The folder outlives End, so a following Start finds what was stored.
 */
#include "game/state/testing.h"

#include "engine/assets/catalogue.h"
#include "engine/async/worker.h"
#include "engine/core/time.h"
#include "engine/device/files.h"
#include "engine/loop.h"
#include "engine/scene/scene.h"
#include "game/model/game_def.h"
#include "game/state/restore.h"

namespace state {

REFLECT(PurseSave, void, Coins, Note)
SAVED_SECTION(PurseData, "TestPurse")

PurseSave PurseData::Save() const {
  // Lets a test see what happens when one section fails to save.
  if (IsBroken) throw std::runtime_error("the purse has a hole");
  return {Coins, Note};
}
void PurseData::Restore(const PurseSave& save) {
  Coins = save.Coins;
  Note = save.Note;
}

TestState::TestState(const std::string& server) : server(server) {
  Catalogue::Open("build/content");
  Time::Reset();
  Time::SetUtc(1'768'471'200);
  Start();
}

TestState::~TestState() {
  End();
  Time::Reset();
}

void TestState::Start() {
  Files::Open(folder.path);
  Settings::Open(folder.path);
  if (!server.empty()) KeyValueStorage("Servers").SetString("UserState", server);
  Container::Register<model::GameDef>();
  // Before Restore, which may already report problems.
  listening = Subscribe([this](const StateProblem& problem) { problems.push_back(problem.Type); });
  Detach(Restore());
}

void TestState::End(bool isKilled) {
  // A killed game gets no chance to do its work on quitting.
  if (!isKilled) Scene::Quit();
  Scene::Clear();
  listening.End();
  Container::Clear();
  // Workers may still post results, so they finish first; the settings close after both.
  FinishWorkers();
  RunPosts();
  Settings::Close();
}

void TestState::Advance(double seconds) {
  double end = Time::Real() + seconds;
  // Checks the time after the step, so even 0 seconds run one frame.
  do {
    FinishWorkers();
    Loop::Step(1 / 60.f, false);
  } while (Time::Real() < end);
  FinishWorkers();  // what they write is on the device
}

}  // namespace state
