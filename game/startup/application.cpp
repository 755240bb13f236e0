#include "game/startup/application.h"

#include "engine/assets/template.h"
#include "engine/async/at_most.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/device/window.h"
#include "engine/loop.h"
#include "game/analytics/funnel.h"
#include "game/foundation/file_log_writer.h"
#include "game/foundation/key_value_storage.h"
#include "game/foundation/moments.h"
#include "game/foundation/version.h"
#include "game/library/levels_provider.h"
#include "game/library/library_window.h"
#include "game/live_events/editions.h"
#include "game/meta/launch/launch_screen.h"
#include "game/meta/main_screen/main_screen.h"
#include "game/model/common.h"
#include "game/platform/asset_service.h"
#include "game/platform/cache.h"
#include "game/platform/connection.h"
#include "game/platform/developer_arguments.h"
#include "game/platform/localization.h"
#include "game/platform/warm_up.h"
#include "game/play/loading_screen.h"
#include "game/play/settings_controller.h"
#include "game/startup/content.h"
#include "game/startup/game.h"
#include "game/state/account/state_choice.h"
#include "game/state/account/state_notice.h"
#include "game/state/definitions/definitions.h"
#include "game/state/definitions/remote.h"
#include "game/state/restore.h"
#include "game/ui/windows/blocking_windows.h"
#include "game/ui/windows/window_manager.h"

namespace startup {

REFLECT(Application, Component)

namespace {

enum FSMKey { StartState = 27, ReloadState = 26 };

meta::LaunchScreen* FindLaunchScreen() {
  auto* screen = Find<meta::LaunchScreen>();
  return screen && !screen->IsDestroyed() ? screen : nullptr;
}

}  // namespace

struct Application::Step {
  int Key;
  const char* Name;
  float Progress;                           // of the bar, while it lasts
  Task<> (Application::*Work)() = nullptr;  // none: what it stands for makes itself when somebody asks for it
  bool IsNeeded = false;                    // when it fails, there is nothing to go on with
};

// All steps, in their order.
const Application::Step Application::chain[] = {
    {StartState, "StartState", 0, &Application::Start},
    {5, "SetupAssetBundlesState", 0, &Application::SetupAssets},
    {6, "LocalizationState", 0, &Application::LoadWords},
    {1, "SetupBaseControllersAndServicesState", 0, &Application::SetupSound},
    {9, "SetupUIState", 0, &Application::SetupInterface, true},
    {20, "InitLaunchScreenState", 0, &Application::InitLaunchScreen},
    {33, "SetupConfigRemoteService", 0, &Application::LoadRemoteConfig},
    {32, "UpdateCatalogsState", 0, &Application::UpdateCatalogs},
    {10, "SetupConfigAndTimeProvider", 0},
    {31, "LoadSplitDefsState", .1f},  // their files are read with the others
    {28, "LoadEventsState", .15f, &Application::LoadEvents},
    {19, "WarmUpDefaultState", .175f, &Application::WarmUp},
    {3, "CreateAdProviderState", .2f},
    {4, "InitCrashReportingControllerState", .25f},
    {8, "SetupGameDataAndContinualQueueState", .3f},
    {7, "SetupSoundManagerState", .325f},  // it is there already: the first screen has its music
    {18, "CreateLocationServiceState", .35f},
    {25, "SetupUIControllers", .375f},
    {23, "SetupServiceControllers", .4f},
    {24, "SetupGameControllers", .45f},
    {13, "SetupRequiresResourceProviderAndGameFactory", .5f},
    {14, "InitializeAnalyticsAndLoadManifest", .55f, &Application::Connect},
    {29, "LoadDefsState", .6f, &Application::LoadDefs, true},
    {30, "LoadStateState", .65f, &Application::LoadState, true},
    {21, "DownLoadResourcesState", .7f},
    {17, "FillQueueState", .75f},  // features fill them by AT
    {15, "InitCoreState", .8f, &Application::InitCore},
    {50, "AbTestsDataApplier", .85f},
    {40, "SetupABTestedUIState", .9f},
    {16, "PrepareCoreState", .95f, &Application::PrepareCore},
    {ReloadState, "ReloadState", 0, &Application::Reload},  // entered from any other one
};

void Application::OnWake() {
  for (auto* step = std::begin(chain); step != std::end(chain); ++step) {
    bool isLast = step->Key == ReloadState || step[1].Key == ReloadState;
    stateMachine.AddState({step->Key, step->Name, isLast ? 0 : step[1].Key, [this, step] {
                             Loop::Hurry(1);  // longer waits are not worth the processor's time
                             ShowProgress(step->Progress);
                             Detach(Run(*step));
                           }});
  }
  stateMachine.IsHeld = [] { return Container::Get<platform::ConnectionManager>().IsStopped(); };
  stateMachine.ChangeState(StartState);
  OnUpdate();
}

void Application::OnUpdate() {
  while (stateMachine.UpdateLocal()) {}
  TellOfConnection();
}

void Application::OnDestroy() { Loop::Hurry(0); }

Task<> Application::Run(const Step& step) {
  try {
    if (step.Work) co_await (this->*step.Work)();
  } catch (...) {
    LogCurrentException(step.Name);
    if (step.IsNeeded) {
      if (Container::Find<ui::WindowManager>()) co_return ui::Make<ui::StartFaultWindow>(step.Name)->SetActive(true);
      Window::Say("Vantorell", "Vantorell can't start. Please install it again.");
      co_return Device::Quit();
    }
  }
  if (stateMachine.CurrentState() == step.Key) stateMachine.NextState();
}

void Application::ShowProgress(float progress) const {
  if (auto* launch = FindLaunchScreen()) launch->SetProgress(progress);
}

// Whatever was reported before there were windows is told as soon as there are.
void Application::TellOfConnection() {
  auto* connection = Container::Find<platform::ConnectionManager>();
  if (isConnectionTold || !connection || !connection->IsStopped()) return;
  if (!Container::Find<ui::WindowManager>()) return;
  isConnectionTold = true;
  ui::Make<ui::NoInternetWindow>(connection->Error(), true)->ForceActivation();
}

// ---- what the states do ----

namespace {

void Reached(const char* step) { Get<analytics::FunnelController>().RegisterStep(step); }

// The player reads why, and it goes on no further.
Task<> Stay() { co_await Completion<>(); }

}  // namespace

Task<> Application::Start() {
  platform::AppArgs::Read();
  Container::Get<FileLogWriter>();
  subscriptions.push_back(state::TellOfProblems());
  subscriptions.push_back(Subscribe([this](const state::GameMustReload&) { stateMachine.ChangeState(ReloadState); }));
  co_return;
}

Task<> Application::SetupAssets() {
  co_await CheckContent();
  Container::Register<state::Definitions>();  // a worker reads them from here on
}

Task<> Application::LoadWords() {
  auto& words = Container::Get<platform::LocalizationService>();
  words.Load();
  words.RestoreLanguage();
  Reached("LocalizationLoaded");
  co_return;
}

Task<> Application::SetupSound() {
  auto& sounds = platform::AssetService::GetAssetInstanceSync("Settings/SoundManager");
  Container::Register(*sounds.Get<ui::SoundManager>());
  co_return;
}

Task<> Application::SetupInterface() {
  ui::OpenWindows(Object());
  co_return;
}

Task<> Application::InitLaunchScreen() {
  Game::ShowFirst();
  if (auto* launch = FindLaunchScreen()) co_await launch->WhenReady();
  Game::FadeSplash();
}

Task<> Application::LoadRemoteConfig() { co_await Container::Get<state::RemoteConfigService>().TryLoad(); }

static double waited = 0;  // seconds, by this start, for newer content

Task<> Application::UpdateCatalogs() {
  double begun = Time::Real();
  bool hasChanged = co_await UpdateContent();
  waited = Time::Real() - begun;
  if (!hasChanged) co_return;
  Container::Get<state::Definitions>() = state::Definitions();  // they are read anew
  Container::Get<platform::LocalizationService>().Load();
  if (auto* launch = FindLaunchScreen()) launch->SetProgressText("");
}

Task<> Application::LoadEvents() {
  live_events::PatchEditions(Container::Get<state::Definitions>());
  co_return;
}

Task<> Application::WarmUp() {
  Container::Get<platform::WarmUpHelper>().WarmUpImmediately();
  co_return;
}

Task<> Application::Connect() {
  Reached("ManifestLoaded");  // the list of all content was read when the game was opened
  Reached("AnalytitcsInitialized");
  co_await AtMost(10, Reach(Moment::Connect));
}

AT(Connect, After("Time"), "TimeSynchronized", [] {
  if (!Get<platform::ConnectionManager>().IsStopped()) Reached("TimeSynchronized");
})

Task<> Application::LoadDefs() {
  auto definitions = std::make_shared<model::GameDef>();
  co_await Container::Get<state::Definitions>().Load(*definitions);
  Container::Register(std::move(definitions));
  co_await Container::Get<library::LevelsProvider>().AddPictures();  // older states speak of them
  Reached("DefsLoaded");
}

static Subscription savingLock;  // until the game has made sure that this player may go on with it

Task<> Application::LoadState() {
  Container::Get<platform::CacheController>().Initialize();
  savingLock = Container::Get<state::GameStateController>().Lock("Init");
  bool isRestored = co_await state::Restore();
  Container::Get<play::SettingsController>().RestoreSettings();
  if (!isRestored) co_await Stay();
  Container::Get<analytics::FunnelController>().Initialize();
  Reached("StateRestored");
}

Task<> Application::InitCore() { co_await Reach(Moment::Init); }

// A computer that shows this window can draw the rest, too. Testers play one that can't by the setting
// "Device.IsSupported".
AT(Init, BeforeAll, "DeviceCompatibility", []() -> Task<> {
  if (!KeyValueStorage("Device").GetBool("IsSupported").value_or(true)) {
    ui::Make<ui::UnsupportedDeviceWindow>()->SetActive(true);
    co_await Stay();
  }
  Reached("DeviceCompatibilityChecked");
})

AT(Init, After("DeviceCompatibility"), "VersionCompatibility", []() -> Task<> {
  if (ParseVersion(Device::Version()) < ParseVersion(Get<model::CommonDef>().CompatibleVersion)) {
    ui::Make<ui::ForceUpdateWindow>()->SetActive(true);
    co_await Stay();
  }
  Reached("VersionCompatibilityChecked");
})

AT(Init, After("VersionCompatibility"), "Saving", [] { savingLock = {}; })

AT(Init, After("Lobby"), "RequiredResources", []() -> Task<> {
  auto& warmUp = Get<platform::WarmUpHelper>();
  auto show = [](std::int64_t loaded, std::int64_t total) {
    if (auto* launch = FindLaunchScreen())
      loaded < total ? launch->OnDownLoad(loaded, total) : launch->SetProgressText("");
  };
  if (Get<analytics::FunnelsData>().LoadingIndex > 1) co_await warmUp.DownloadRequiredResources(show, 10 - waited);
  else Detach(platform::LoadRemote(platform::CalculateRequiredResources()));  // a new player is not held back
  Reached("RequiredResourcesLoaded");
})

// The story may need more after a picture. Whoever has to wait for it sees how far it is.
AT(QuitCore, After("Quests"), "RequiredResources", []() -> Task<> {
  auto& screen = Get<play::LazyLoadingLocationScreen>();
  bool isShown = false;
  co_await Get<platform::WarmUpHelper>().DownloadRequiredResources([&](auto loaded, auto total) {
    if (!std::exchange(isShown, true)) screen.SetActive(true);
    screen.SetProgress(loaded, total);
  });
  if (!isShown) co_return;
  co_await Delay(1);
  screen.SetActive(false);
})

AT(Init, AfterAll, "MainScreen", []() -> Task<> {
  if (!FindLaunchScreen()) co_return;                                    // it lies before it
  bool isThere = !!co_await Load<Template>("UI/MainScreen/MainScreen");  // else the player can paint all the same
  if (!FindLaunchScreen()) co_return;                                    // something else is shown in its place
  if (isThere) ui::Make<meta::MainScreen>(Get<meta::MainScreenElementManager>())->SetActive(true);
  else library::ShowLibrary();
})

AT(Init, After("MainScreen"), "WarmUp", [] { return Get<platform::WarmUpHelper>().WarmUpImmediatelyWaitReady(); })

Task<> Application::PrepareCore() {
  Reached("LoadingCompleted");
  if (auto* launch = FindLaunchScreen()) {
    launch->SetProgress(1);
    Loop::Hurry(0);
    auto* home = Container::Find<meta::MainScreen>();
    if (!co_await launch->WhenLeft()) {  // something else was shown in its place
      if (home) home->Destroy();
      co_await NextFrame();  // or the game was closed: then nobody begins to play
    }
  }
  co_await Reach(Moment::Prepare);
  Loop::Hurry(0);
  isOver = true;
}

Task<> Application::Reload() {
  Game::Restart();
  co_return;
}

}  // namespace startup
