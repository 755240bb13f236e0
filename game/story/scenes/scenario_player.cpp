/*
 * Takes a scene from its asset to its end: it waits its turn at the gate, loads the play, makes
 * others step aside, goes to the room, brings the cast and lets the timeline run. What it changes
 * on the way is held by local guards in PlayScene, which are released in reverse order on an end,
 * a stop or an exception, before Run calls back. Stop() cancels by raising a count, which a scene
 * compares with the one it was given when it was asked for. Asides are registered by name at
 * static initialization and their guards are made anew for each scene.
 */
#include "game/story/scenes/scenario_player.h"

#include "engine/assets/asset.h"
#include "engine/async/waits.h"
#include "engine/scene/scene.h"
#include "engine/space/world_picture.h"
#include "engine/walking/walk_mesh.h"
#include "game/analytics/analytics.h"
#include "game/foundation/service.h"
#include "game/platform/asset_service.h"
#include "game/play/loading_screen.h"
#include "game/story/plays/play.h"
#include "game/story/quests/quests.h"
#include "game/story/scenes/npc_dialog_window.h"
#include "game/story/scenes/scenarios.h"
#include "game/story/scenes/timeline_references.h"
#include "game/ui/windows/back_button.h"
#include "game/ui/windows/window_manager.h"
#include "game/world/heroes/hero_skins.h"
#include "game/world/heroes/hero_view.h"
#include "game/world/heroes/heroes_controller.h"
#include "game/world/rooms/location_manager.h"
#include "game/world/rooms/locations.h"
#include "game/world/rooms/scene_visibility.h"

namespace story {

SERVICE(ScenarioPlayer)

struct CutsceneSkipUsed {
  std::string CutsceneName;
};
REFLECT(CutsceneSkipUsed, void, CutsceneName)

namespace {

// A static inside a function, because ASIDE adds to it during static initialization, when the
// order between source files isn't fixed. The keys are views, so a name must be a literal or live
// as long as the map. Guards are made in order of name: "Distractions" before "People".
std::map<std::string_view, std::function<std::shared_ptr<void>()>>& Asides() {
  static std::map<std::string_view, std::function<std::shared_ptr<void>()>> all;
  return all;
}

// Comes back in reverse order, whatever ended the scene.
struct StepAside {
  std::vector<std::shared_ptr<void>> guards;
  StepAside() {
    // Each is tried on its own: one that throws is logged and left out, and the others still step
    // aside.
    for (auto& [name, make] : Asides()) try {
        guards.push_back(make());
      } catch (...) {
        LogCurrentException(name);
      }
  }
  // Popped one by one, since a vector doesn't promise in which order it destroys its elements.
  ~StepAside() {
    while (!guards.empty()) guards.pop_back();
  }
};

// The scene may be of a place that the story hasn't opened yet, as when its writer looks at it. Then the player is back
// where he was.
struct Glimpse {
  bool isOn = false;
  Task<> Of(const std::string& place) {
    // Set before the preview starts, so that one broken off halfway is cancelled too.
    isOn = true;
    return Get<world::LocationsController>().PreviewLocation(place);
  }
  ~Glimpse() {
    auto* locations = isOn ? Find<world::LocationsController>() : nullptr;
    if (locations) Detach(locations->CancelPreview());
  }
};

// Answers the room, or null when there is none for this place.
Task<Node*> GoTo(std::string place, Glimpse& glimpse) {
  static constexpr std::string_view views[] = {"view"};
  auto& locations = Get<world::LocationsController>();
  auto& rooms = Get<world::LocationManager>();
  auto* location = locations.GetLocationDef(place);
  bool isThere = location && Catalogue::Find(views, location->Template);
  co_await rooms.ShowViewingLocation();  // one may still be on its way
  // An open place is really travelled to, a closed one is previewed unless it is in view already.
  // For an unknown one nobody moves, and the scene is staged without a room.
  if (isThere && IsPasses(location->Restriction)) co_await world::GoTo(place);
  else if (isThere && locations.GetViewingLocation() != place) co_await glimpse.Of(place);
  co_await Until([] { return !Walking::IsBeingBuilt(); });
  co_return isThere ? rooms.Location() : nullptr;
}

}  // namespace

// A second aside of the same name is dropped and answers false, so names have to differ across the
// whole program.
bool detail::AddAside(const char* name, std::function<std::shared_ptr<void>()> make) {
  return Asides().emplace(name, std::move(make)).second;
}

ASIDE("Distractions", [] { return world::Undisturbed(); })

void ScenarioPlayer::Play(std::string path, std::function<void(bool)> onComplete) {
  Detach(Run(std::move(path), std::move(onComplete)));
}

Task<> ScenarioPlayer::Run(std::string path, std::function<void(bool)> onComplete) {
  // Scenes that wait at the gate count as well: if a second is asked for during the first, the
  // depth goes 1, 2, 1, 0 and each event fires once.
  if (recursionDepth++ == 0) PlayingStarted();
  bool wasPlayed = false;
  try {
    wasPlayed = co_await PlayScene(std::move(path), stops);
  } catch (...) {
    LogCurrentException("scene");
  }
  // A scene that begins in here belongs to the same playing.
  if (onComplete) try {
      onComplete(wasPlayed);
    } catch (...) {
      LogCurrentException("scene");
    }
  if (--recursionDepth == 0) PlayingStopped();
}

// Answers true when the scene ran to its end and no Stop() came since it was asked for. If stopped
// is 2 and a Stop() makes the count 3, the scene gives up at its next comparison, even if it was
// still at the gate.
Task<bool> ScenarioPlayer::PlayScene(std::string path, int stopped) {
  // Declared first and so released last: the next scene can't enter while this one still has its
  // node or its guards.
  auto pass = co_await stage.Enter();
  if (stops != stopped) co_return false;
  auto play = co_await Load<story::Play>(path);
  if (!play) {
    Console::Error("There is no scene " + path);
    co_return false;
  }
  co_await Get<ui::WindowManager>().WaitUntilWindowsProgressDone();
  if (stops != stopped) co_return false;

  struct Screen {
    std::shared_ptr<QuestScreen>& screen;
    ~Screen() { std::exchange(screen, nullptr)->Destroy(); }
  };
  questScreen = ui::Make<QuestScreen>([this] { OnCutsceneSkip(); });
  questScreen->SetActive(true);
  Screen screen{questScreen};
  ui::BackButtonLock noWayBack;
  StepAside aside;

  auto curtain = Get<play::LazyLoadingLocationScreen>().StaysClosed.Hold();
  Glimpse glimpse;
  Node* place = co_await GoTo(play->Location, glimpse);
  if (stops != stopped) co_return false;
  auto staging = Stage(*play, place);
  for (auto& error : staging.Errors) Console::Error(error);
  Node& object = Scene::Root().AddChild(play->Name);
  // From here until the node is destroyed IsPlaying() is true. Earlier, Stop() works by its count
  // alone.
  playingScenario = object.Add<TimelinePlayer>();
  playingScenario->Tracks = std::move(staging.Tracks);
  struct Ended {
    Ref<Node> scene;
    ~Ended() {
      NpcDialogWindow::StopShowing();
      if (scene) scene->DestroyNow();
    }
  } ended{object};
  for (auto& who : staging.People) {
    co_await BringPerson(who, object);
    if (!ended.scene || stops != stopped) co_return false;
  }
  object.Add<TimelineReferenceBinder>();
  auto playing = playingScenario->Play();
  co_await Delay(.25f);  // everybody has taken his place
  curtain.End();
  co_await playing;                                               // over as well when it is stopped or destroyed
  if (!ended.scene || !ended.scene->IsActive()) co_return false;  // the game was closed, and it is played anew
  co_return stops == stopped;
}

Task<> ScenarioPlayer::BringPerson(std::string who, Ref<Node> scene) {
  int before = stops;
  auto* actor =
      co_await platform::AssetService::GetAssetInstance("People/" + who, scene->AddChild(who), {.Hidden = true});
  if (!actor || !scene || stops != before) co_return;
  auto* hero = actor->Get<world::HeroView>();
  if (hero) hero->SetAi(false);
  actor->SetLayer(PeopleLayer);
  actor->SetPosition(world::HeroesController::HeroSpawnPoint);
  // Tracks find their actor by name, and this has to be done before the timeline is played.
  for (auto& track : playingScenario->Tracks)
    if (track->Name == who) track->Bound = actor;
  actor->SetActive(true);
  if (hero) co_await hero->SetSkin(Get<world::HeroSkinsController>().CurrentScenarioSkin(hero->Type));
}

void ScenarioPlayer::Stop() {
  // Counted first, so that whatever wakes when the timeline stops already sees the new count.
  ++stops;
  if (playingScenario) playingScenario->Stop();
}

// Only reports. The skipping itself is done by the actions added to the window, which have run
// just before.
void ScenarioPlayer::OnCutsceneSkip() {
  if (!playingScenario) return;
  analytics::SendOptions options{.Attribution = {.Token = "skipsc"}};
  auto* quests = Find<QuestsData>();
  if (quests && quests->CurrentQuest) options.More["CurrentQuest"] = quests->CurrentQuest->Id;
  auto* scenarios = Find<ScenariosController>();
  if (scenarios && scenarios->IsPlaying()) options.More["CurrentScenario"] = scenarios->GetPlayingScenarioId();
  analytics::Send(CutsceneSkipUsed{.CutsceneName = playingScenario->Object().Name}, options);
}

}  // namespace story
