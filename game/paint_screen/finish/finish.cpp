#include "engine/async/waits.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/ui/canvas.h"
#include "game/paint_screen/finish/finish_stage.h"
#include "game/paint_screen/finish/sharing_button.h"
#include "game/paint_screen/game_commands.h"
#include "game/paint_screen/painting_screen.h"
#include "game/paint_screen/saving.h"
#include "game/painting/replay_recorder.h"
#include "game/platform/asset_service.h"
#include "game/platform/localized_views.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/ui/mascot/mascot.h"
#include "game/ui/motion/flight.h"
#include "game/ui/sound/sound_manager.h"

namespace paint_screen {
namespace {

using ui::IMascot, ui::MascotAlignment;

// What the view of the end shows.
struct FinishModel : GameRewards {
  std::string Name, Chest;  // of the picture; by how rare it is
  Collection<SharingButtonItem> SharingButtons;
  using GameRewards::GameRewards;
};
REFLECT(FinishModel, GameRewards, Name, Chest, SharingButtons)

// Wanda stands on the cards, or on the button, below all windows that may open over them.
struct StandsOnCards : ui::IMascotModification {
  Vec2 at;
  Ref<Node> point;
  Ref<Canvas> canvas;
  Anchors before;
  int orderBefore = 0;
  explicit StandsOnCards(Vec2 at) : at(at) {}
  void Apply(ui::Mascot& mascot) override {
    point = mascot.GetMascotPoint(MascotAlignment::Right);
    before = point->RectAnchors();
    point->SetRectAnchors({.Min = at, .Max = at, .Size = {}});
    canvas = mascot.canvas->Get<Canvas>();
    orderBefore = std::exchange(canvas->Order, 15);
  }
  void Drop(Vec2 to) {
    if (!point) return;
    Tween::Value(*point, at, to, .18f, [point = &*point](Vec2 now) {
      point->SetRectAnchors({.Min = now, .Max = now, .Size = {}});
    }).With(Ease::InQuad);
  }
  void Revert() override {
    if (!point) return;
    point->SetRectAnchors(before);
    canvas->Order = orderBefore;
  }
};

// All that follows the last fill, until the player goes on: gold, the picture painted once more, and what it brings.
// Whoever taps is ahead of it; whoever leaves has everything.
struct Finish : LevelPart {
  static constexpr float Replay = 1.7f;      // seconds, for a picture of any size …
  static constexpr float ReplayEnds = 2.5f;  // … after which one sees the whole for a moment
  static constexpr int Notes = 12;

  Level& level;
  PaintingScreen& screen;
  std::optional<painting::ReplayRecorder> recorder;
  Ref<FinishStage> stage;
  std::shared_ptr<StandsOnCards> stands;
  std::shared_ptr<FinishModel> model;
  Subscription finished, leaving, left;
  std::vector<Subscription> shared;  // the sheet may outlive the picture
  double began = 0;
  bool isHurried = false, hasLeft = false;
  int flying = 0;  // rewards
  Task<> replay;   // asked for by the player

  explicit Finish(Level& level) : level(level), screen(*level.Screen.Get<PaintingScreen>()) {}
  ~Finish() override {
    SayGoodbye();
    StepDown();
  }
  void SayGoodbye() {  // before the curtain closes; once, for she may be wanted elsewhere by then
    if (!stage || std::exchange(hasLeft, true)) return;
    if (auto* mascot = Find<IMascot>()) mascot->Hide();
  }
  void StepDown() {  // behind the curtain, before a lesson wants her in a place of its own
    auto* mascot = std::exchange(stands, nullptr) ? Find<IMascot>() : nullptr;
    if (mascot) mascot->RemoveModifications();
  }

  Task<> Start() override {
    recorder.emplace(level.Image);
    auto& lobby = Get<play::LobbyController>();
    leaving = lobby.OnGameUnloading.Subscribe([this](auto&) { SayGoodbye(); });
    left = lobby.PreGameUnloaded.Subscribe([this](auto&) { StepDown(); });
    finished = level.Image.OnFinished.Subscribe([this] { Detach(Play(true)); });
    // It was cut off before its end, or is looked at once more.
    if (level.Image.IsFinished()) Detach(Play(!level.Get<Saving>().Saver.HasEnded()));
    co_return;
  }

  // So long after the last fill, or at once for those in a hurry.
  auto At(float seconds) {
    return Until([this, seconds] { return isHurried || Time::Now() - began >= seconds; });
  }

  Task<> Play(bool endsGame) {
    began = Time::Now();
    level.Boosters.SelectTool(nullptr);
    level.Hint.Palette->Show(false);
    level.Controller.Scaler->SetLocked(true);
    screen.Panels->Get<CanvasGroup>()->TakesTouches = false;
    for (auto* panel : screen.Panels->AllBelow<SlidingPanel>()) panel->Show(false, .25f);
    co_await Delay(.35);

    if (endsGame) FinishGame(level);  // what it brings is the player's from here on
    Open();
    ui::SoundManager::PlayEffect("picture-finished", ui::SoundChannelType::Gameplay);
    Device::Haptic(HapticStrength::Medium);
    auto& painted = level.Image.PaintedSegments();
    stage->Rise(screen, painted.empty() ? screen.Object().Position() : painted.back()->Center());
    co_await At(.6f);
    stage->Come();
    co_await At(.8f);
    stage->Caption->SetActive(true);
    co_await At(1.1f);
    co_await ShowReplay();
    co_await Give();
  }

  // Paints the picture as the player has painted it. Whoever taps has seen enough.
  Task<> ShowReplay() {
    double begins = Time::Now();
    if (!isHurried) {
      Detach(recorder->Play(Replay));
      co_await PlayNotes();
    }
    co_await Until([this, begins] { return isHurried || Time::Now() - begins >= ReplayEnds; });
    recorder->Stop();
  }
  void OnStartReplayButtonClick() {
    if (!replay.IsOver()) return;
    isHurried = false;
    replay = ShowReplay();
  }

  void Open() {
    auto* playing = Get<play::LobbyController>().GetPlayingLevel();
    model::Rewards core;
    if (playing && playing->Result)
      for (auto& reward : playing->Result->Rewards)
        if (HasTag(*reward, "Core")) core.push_back(reward);
    model = std::make_shared<FinishModel>(core);
    model->Name = playing ? playing->Mode->GetName() : level.Def.GetName();
    model->Chest = ChestOf(level.Def.GetRarity());
    for (auto& part : level.Parts)
      if (auto* provider = dynamic_cast<IGameRewardProvider*>(part.get()))
        for (auto& item : provider->GetRewards()) model->Items.Add(item);
    for (auto& button : MakeSharingButtons(level.Def, model->Name)) {
      model->SharingButtons.Add(button);
      shared.push_back(button->Rewarded.Subscribe(
          [this](const model::Reward& reward) { Fly(*stage->Parts->Find("Finished/Sharing"), reward); }));
    }

    auto& view = platform::AssetService::GetAssetInstanceSync("UI/Finish/Finish", &level.Screen);
    stage = view.Get<FinishStage>();
    view.Add<ItemDataContext>()->SetContext(model);
    stage->Front->Get<Button>()->Clicked.Always([this] { isHurried = true; });
    stage->Button->Get<Button>()->Clicked.Always([this] { Detach(Collect()); });
    stage->Parts->Find("Replay")->Get<Button>()->Clicked.Always([this] { OnStartReplayButtonClick(); });
  }

  // Each colour is a note higher than the one before.
  Task<> PlayNotes() {
    auto steps = recorder->GetReplay();
    std::map<int, std::size_t> last;  // step of each colour
    for (std::size_t i = 0; i < steps.size(); ++i)
      for (int id : steps[i]) last[level.Image.GetFragment(id)->ColorId] = i;
    std::vector<std::size_t> ends;
    for (auto& [color, step] : last) ends.push_back(step);
    std::ranges::sort(ends);
    double start = Time::Now() + .4;  // it is blank by then
    for (std::size_t i = 0; i < ends.size(); ++i) {
      double due = start + Replay * static_cast<double>(ends[i] + 1) / static_cast<double>(steps.size());
      co_await Until([this, due] { return isHurried || Time::Now() >= due; });
      if (isHurried) co_return;
      int note = static_cast<int>(i * Notes / ends.size()) + 1;
      ui::SoundManager::PlayEffect("colour-" + std::to_string(note), ui::SoundChannelType::Gameplay);
    }
  }

  Task<> Give() {
    isHurried = false;  // the next tap is for what comes now
    began = Time::Now();
    bool hasRewards = model->Stars > 0 || model->Items.Count() > 0;
    stage->Hang();
    if (hasRewards) {
      Cheer("Mascot");
      stage->Put("Purse");
      stage->Put("Chest");
      co_await At(.55f);
      ui::SoundManager::PlayEffect("chest-open", ui::SoundChannelType::UIEffects);
      stage->Chest->Get<ClipPlayer>()->Play("Opening");
      if (model->Stars > 0) {
        stage->Star->SetActive(true);
        ui::SoundManager::PlayEffect("star-1", ui::SoundChannelType::UIEffects);
      }
      co_await At(.8f);
      stage->Parts->Find("Rewards")->SetSize(0, 250 * static_cast<float>(std::max(model->Items.Count(), 1)));
      stage->Put("Rewards", false);
      if (stands && model->Items.Count() == 0) stands->Drop(stage->PlaceFor("Alone"));  // only a star
      model->Extras = *stage->Parts->Find("Extras");
      model->Offer = *stage->Parts->Find("Offer");
      level.RewardsShown(model.get());
    } else {  // painted once more, for the joy of it
      Cheer("Alone");
      stage->Button->GetBelow<platform::LocalizeText>()->Show("ui.common.next");
    }
    stage->Put("Finished");
    stage->Put("Replay");
  }

  void Cheer(const char* place) {
    if (!stage->IsWide()) return;
    auto& mascot = Get<IMascot>();
    stands = std::make_shared<StandsOnCards>(stage->PlaceFor(place));
    mascot.ApplyModification(stands);
    mascot.Show(MascotAlignment::Right);
    mascot.PlayAnimation(ui::MascotAnimation::Clapping);
  }

  // All flies to the player's counters. Another tap goes on at once.
  Task<> Collect() {
    isHurried = false;
    replay.Stop();
    recorder->Stop();
    for (auto* part : {"Finished", "Replay", "Offer"}) stage->Parts->Find(part)->SetActive(false);
    if (auto& star = model->StarReward()) Fly(*stage->Star, star);
    for (auto* card : stage->Parts->Find("Rewards")->AllBelow<ItemDataContext>())
      if (auto item = std::dynamic_pointer_cast<ui::Given>(card->Context)) {
        model::Reward whole = Clone(*item->Reward);
        whole->Amount = item->Amount;
        Fly(card->Object(), whole);
      }
    stage->Star->SetActive(false);
    stage->Parts->Find("Rewards")->SetActive(false);
    if (stands) stands->Drop(stage->PlaceFor("Alone"));  // her cards have gone
    bool hasFlown = flying > 0;
    co_await Until([this] { return isHurried || flying == 0; });
    began = Time::Now();
    if (hasFlown) co_await At(.3f);  // one sees what it has come to
    screen.Leave();
  }

  void Fly(const Node& from, const model::Reward& reward) {
    auto icon = reward->GetDefaultIconName();
    std::string target = icon == "gold"                        ? "Gold"
                         : icon == "energy"                    ? "Energy"
                         : icon == "star" || icon == "newStar" ? "Stars"
                                                               : "PlayButton";
    ++flying;
    ui::FlyReward(
        ui::MiddleOf(from), *reward,
        [this, reward, left = reward->GetAmount(), gone = Ref<FinishStage>(stage)](int share) mutable {
          if (!gone) return;  // the player has left, and this part of the level with them
          model->Land(*reward, share);
          if ((left -= share) <= 0) --flying;
        },
        "GameRewardScreen/EffectsLocations/" + target);
  }
};
LEVEL_PART(Finish, After("PauseButton"))

}  // namespace
}  // namespace paint_screen
