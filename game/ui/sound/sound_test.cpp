/*
 * Checks the sound code by what a Listener hears while the test moves the clock on. SetUp builds
 * the manager from the game's own settings view and registers it, so the static calls find it as
 * they do in the game. Tests then show small views or call SoundManager directly, and compare
 * names, times and volumes. Listener.Take empties what it returns, so each comparison covers only
 * the time since the last one.
 */
#include "engine/async/worker.h"
#include "engine/audio/testing.h"
#include "engine/core/format.h"
#include "engine/motion/animator.h"
#include "engine/motion/clip.h"
#include "engine/ui/pointers.h"
#include "game/binding/testing.h"
#include "game/foundation/container.h"
#include "game/state/settings_data.h"
#include "game/ui/sound/sound_components.h"

namespace ui {
namespace {

struct Counter : Context {
  Property<int> Count{3};
  Property<bool> IsOpen;
};
REFLECT(Counter, Context, Count, IsOpen)

struct SoundTest : binding::ViewTest {
  std::shared_ptr<Counter> model = std::make_shared<Counter>();
  Listener listener;
  SoundManager* manager = nullptr;
  void SetUp() override {
    ViewTest::SetUp();
    manager = Instantiate(*LoadNow<Template>("Settings/SoundManager")->Root).Get<SoundManager>();
    // Without this the static calls find no manager, and every test would hear silence.
    Container::Register(*manager);
  }
  void TearDown() override {
    ViewTest::TearDown();
    Container::Clear();
    // These volumes belong to Audio and not to the manager, so they would carry over into the next
    // test.
    for (auto* name : {"MasterVolume", "MusicVolume", "EffectsVolume"}) Audio::SetVolume(name, 0);
  }
  // What is heard of a view, and when: "tab 0.50 tab 1.00 ", in seconds from now on.
  std::string Hear(float seconds) {
    std::string all;
    double start = Time::Now();
    // Sounds are taken after each step and bear the time of its end. What was played before the
    // call, by showing the view or acting on it, therefore reads 0.05.
    for (float passed = 0; passed < seconds; passed += .05f) {
      Step(.05f);
      if (auto heard = listener.Take(); !heard.empty()) all += heard + Format("{0:0.00} ", Time::Now() - start);
    }
    return all;
  }
  // In the order in which OnWake added them, channel by channel.
  std::vector<SoundSource*> Sources() const { return manager->Object().GetAll<SoundSource>(); }
};

}  // namespace

TEST_F(SoundTest, SourcesTakeTurnsSoThatTheOldestSoundGivesWay) {
  auto clip = LoadNow<Sound>("Sounds/picture-finished");
  auto ofChannel = [&] {
    std::string playing;
    // The key "Sounds/tab" without its first 7 characters gives "tab"; an idle source gives a dot.
    // The first 12 characters are then four busy sources, which counts on the UI channel coming
    // first and having four.
    for (auto* source : Sources()) playing += source->IsPlaying() ? source->Sound.Key().substr(7, 3) : ".";
    return playing.substr(0, 12);
  };
  for (int i = 0; i < 4; ++i) SoundManager::PlayEffect(clip, SoundChannelType::UI);
  EXPECT_EQ(ofChannel(), "picpicpicpic");
  // The fifth sound comes round to the first source and cuts the oldest.
  SoundManager::PlayEffect("tab", SoundChannelType::UI);
  EXPECT_EQ(ofChannel(), "tabpicpicpic");
  // A clip that can't be had returns before a source is taken, so nothing is cut.
  SoundManager::PlayEffect("none such", SoundChannelType::UI);
  SoundManager::PlayEffect(SoundManager::Clip(), SoundChannelType::UI);
  Container::Clear();
  SoundManager::PlayEffect("tab", SoundChannelType::UI);  // nobody plays it
  EXPECT_EQ(ofChannel(), "tabpicpicpic");
}

TEST_F(SoundTest, PlayersSwitchGroupsOnAndOff) {
  auto music = [] { return Audio::Volume("MusicVolume"); };
  float most = manager->MaxMusicVolume;
  EXPECT_EQ(music(), -80);
  SoundManager::SwitchChannel(SoundType::Music, true);
  Wait(manager->switchDuration / 2);
  float half = music();
  // The fade is linear in decibels: from -80 to a maximum of 0 the middle would be -40.
  EXPECT_NEAR(half, (most - 80) / 2, 5);
  SoundManager::SwitchChannel(SoundType::Music, false);
  Step(.01f);
  // Switched off in mid-fade, the volume has to go down from where it was and not jump to the
  // maximum first.
  EXPECT_LE(music(), half);
  SoundManager::SwitchChannel(SoundType::Music, true);
  {
    // Two at once show that they are counted. The music's fade runs on underneath, since Mute
    // touches only the master volume, and so it has reached its maximum by the end.
    Mute first;
    Mute second;
    EXPECT_EQ(Audio::Volume("MasterVolume"), -80);
    Wait(1);
  }
  EXPECT_EQ(Audio::Volume("MasterVolume"), manager->MaxMasterVolume);
  EXPECT_EQ(music(), most);
  EXPECT_EQ(Audio::Volume("EffectsVolume"), -80);
}

TEST_F(SoundTest, ThemesFadeIntoEachOtherAndGoOnWhereTheyWereLeft) {
  auto volumes = [&] {
    // Only sources that play are entered; a theme faded out to 0 is still among them.
    std::map<std::string_view, float> volumes;
    for (auto* source : Sources())
      if (source->IsPlaying()) volumes[source->Sound.Key()] = source->Volume;
    return volumes;
  };
  auto play = [](auto... themes) {
    (SoundManager::PlayTheme(themes), ...);  // the last counts, whichever is loaded first
    // Finishes the loading first, then gives the waiting LoadTheme tasks a step to go on.
    FinishWorkers();
    Step();
  };
  play("Music/MetaMusic");
  Wait(2.1f);
  // The first request is for the theme that is already playing, the second replaces it before
  // anything has loaded. Only CoreMusic may start.
  play("Music/MetaMusic", "Music/CoreMusic");
  Wait(1);
  auto half = volumes();
  // Halfway through a fade of two seconds, the sine curves put both at sin 45°, about 0.707.
  EXPECT_NEAR(half["Music/MetaMusic"], .707f, .05f);
  EXPECT_NEAR(half["Music/CoreMusic"], .707f, .05f);
  Wait(1.1f);
  EXPECT_EQ(volumes()["Music/MetaMusic"], 0);
  EXPECT_EQ(listener.Take(), "MetaMusic CoreMusic ");

  play("Music/MetaMusic");
  Wait(.5f);
  play("Music/CoreMusic");
  play("Music/MetaMusic");
  Wait(2.1f);
  EXPECT_EQ(volumes()["Music/MetaMusic"], 1);
  EXPECT_EQ(volumes()["Music/CoreMusic"], 0);
  // The listener notes a sound when it starts. Silence here, after three changes in the middle of
  // fades, shows that both themes were picked up where they were and not started again.
  EXPECT_EQ(listener.Take(), "");
}

TEST_F(SoundTest, ComponentsSpeakWhenTheirMomentComes) {
  auto click = [](Node& view) {
    PointerEvent event;
    // Calls the handlers directly on each component, without a real pointer, so no case depends on
    // layout or on what lies on top.
    for (auto* component : view.GetAll<Component>()) component->OnPointerClick(event);
  };
  auto press = [](Node& view) {
    PointerEvent event;
    for (auto* component : view.GetAll<Component>()) component->OnPointerDown(event);
  };
  auto off = [](Node& view) { view.SetActive(false); };
  auto destroy = [](Node& view) { view.Destroy(); };
  auto nothing = [](Node&) {};
  auto count = [this](int to) { return [this, to](Node&) { model->Count = to; }; };
  // Each case is a view, one act on it, and what should be heard with its times. A rise from 3 to
  // 7 is four sounds in one second; a fall to 2 is none for SoundDeltaBinding, but one for
  // SoundOnChangeBinding, which hears any change.
  struct {
    std::string xml;
    std::function<void(Node&)> act;
    std::string heard;
  } cases[] = {
      {R"(<SoundOnClick Clip="Sounds/tab"/>)", click, "tab 0.05 "},
      {R"(<Button/><SoundOnPress Clip="Sounds/tab" LockedClip="Sounds/locked"/>)", press, "tab 0.05 "},
      {R"(<Button Interactable="false"/><SoundOnPress Clip="Sounds/tab" LockedClip="Sounds/locked"/>)", press,
       "locked 0.05 "},
      {R"(<RandomSoundOnClick Clips="Sounds/tab"/><RandomSoundOnClick/>)", click, "tab 0.05 "},
      {R"(<SoundOnClickConditionalBinding Path="IsOpen" Clip="Sounds/tab"/>)", click, ""},
      {R"(<SoundOnClickConditionalBinding Path="IsOpen" Invert="true" Clip="Sounds/tab"/>)", click, "tab 0.05 "},
      {R"(<SoundOnEnable Clip="Sounds/tab"/>)", nothing, "tab 0.05 "},
      {R"(<SoundOnDisable Clip="Sounds/tab"/>)", off, "tab 0.05 "},
      {R"(<SoundOnDestroy Clip="Sounds/tab"/>)", destroy, "tab 0.05 "},
      {R"(<RandomSoundOnEnable Clips="Sounds/tab" Delay="0.5"/>)", nothing, "tab 0.50 "},
      {R"(<RandomSoundSequenceOnEnable Clips="Sounds/brush-loop" SequenceLength="1"/>)", nothing,
       "brush-loop 0.05 brush-loop 1.60 "},
      {R"(<RepeatRandomSounds Clips="Sounds/tab" Period="0.99"/>)", nothing, "tab 0.05 tab 1.00 tab 2.00 "},
      {R"(<SoundDeltaBinding Path="Count" Clip="Sounds/tab"/>)", count(7), "tab 0.05 tab 0.25 tab 0.50 tab 0.75 "},
      {R"(<SoundDeltaBinding Path="Count" Clip="Sounds/tab"/>)", count(2), ""},
      {R"(<SoundOnChangeBinding Path="Count" Clip="Sounds/tab"/>)", count(2), "tab 0.05 "},
      {R"(<SoundOnChangeBinding Path="Count" Clip="Sounds/tab" Delay="0.5"/>)",
       [&](Node&) {
         // The changes come at 0, 0.1 and 0.2, and each starts the Delay of 0.5 anew, so the sound
         // is due at 0.7. The last Wait ends at 0.3, which leaves 0.40 for Hear.
         for (int to : {5, 6, 7}) {
           model->Count = to;
           Wait(.1f);
         }
       },
       "tab 0.40 "},
  };
  for (auto& [xml, act, heard] : cases) {
    // Back to 3 before the view is shown, so that its bindings start from the same value whatever
    // the last case set.
    model->Count = 3;
    listener.Take();
    Node& view = Show(model, xml);
    act(view);
    // Long enough for the latest sound expected, at 2.00, and for one too many to show up.
    EXPECT_EQ(Hear(2.3f), heard) << xml;
    // The case that destroys its view may have left none to find.
    if (auto* left = Scene::Root().Find("View")) left->DestroyNow();
  }
}

TEST_F(SoundTest, ClipsAndAnimatorsCallThem) {
  // The events call reflected methods by name. Only the entry "star" may answer the first one, not
  // "Star", and "moon" has no entry, so nothing is heard at 0.40.
  Node& view = Show(model, R"xml(
    <SoundOnAnimation> <Clips> <ClipName Name="Star" Clip="Sounds/star-1"/> <ClipName Name="star" Clip="Sounds/star-2"/> </Clips> </SoundOnAnimation>
    <SoundOnAnimationByClip/> <RandomSoundOnAnimation Clips="Sounds/hop-1"/>
    <Animator Start="Idle"> <State Name="Idle"> <Behaviours> <SoundOnStateEnter Clip="Sounds/page"/> </Behaviours> </State> </Animator>
    <ClipPlayer PlayOnEnable="false"> <Clip Name="Dance" Length="1">
      <Event Time="0.2" Call=".:SoundOnAnimation.PlayClip(star)"/> <Event Time="0.4" Call=".:SoundOnAnimation.PlayClip(moon)"/>
      <Event Time="0.6" Call=".:SoundOnAnimationByClip.PlayClip(Sounds/tab)"/> <Event Time="0.8" Call=".:RandomSoundOnAnimation.PlayRandomClip"/>
    </Clip> </ClipPlayer>)xml");
  // The animator enters its Start state while the view is being shown, before the clip is played.
  EXPECT_EQ(listener.Take(), "page ");
  view.Get<ClipPlayer>()->Play("Dance");
  EXPECT_EQ(Hear(1), "star-2 0.20 tab 0.60 hop-1 0.80 ");
}

TEST_F(SoundTest, ASoundOfThreePartsEndsWhenItIsTold) {
  Node& view =
      Show(model, R"(<TileableSound Start="Sounds/brush-start" Loop="Sounds/brush-loop" End="Sounds/brush-end"/>)");
  auto& sound = *view.Get<TileableSound>();
  auto control = sound.Play();
  Wait(1);
  control->Stop();
  Wait(1);
  EXPECT_EQ(listener.Take(), "brush-start brush-loop brush-end ");
  // The source belonged to the task and went with it once End was over.
  EXPECT_FALSE(view.Get<SoundSource>());
  control = sound.Play();
  // Stopped before the first step, it still plays its beginning and its end, but no middle.
  control->Stop();  // in its first part
  Wait(1);
  EXPECT_EQ(listener.Take(), "brush-start brush-end ");

  Node& brief = Show(model, R"(<TilableSoundOnEnable Start="Sounds/brush-start" Loop="Sounds/brush-loop"/>)");
  for (int i = 0; i < 3; ++i) {
    brief.SetActive(false);
    Step();
    brief.SetActive(true);
  }
  // No End is set, so a stopped playing has nothing left to wait for and removes its source. Only
  // the one from the last enabling remains.
  EXPECT_EQ(brief.GetAll<SoundSource>().size(), 1u);
}

TEST_F(SoundTest, MusicIsThereAgainAfterOthersHaveUsedTheCard) {
  auto wanted = std::make_shared<state::SettingsData>();
  wanted->IsSfxEnabled = false;
  Container::Register(wanted);
  // Sets both switches against the settings, music off and effects on, so the refresh has to turn
  // each of them round.
  for (auto type : {SoundType::Music, SoundType::Effects}) SoundManager::SwitchChannel(type, type != SoundType::Music);
  SoundManager::PlayTheme(LoadNow<Sound>("Music/MetaMusic"));
  SoundManager::PlayEffect("picture-finished", SoundChannelType::UI);
  Wait(3);
  listener.Take();
  SoundManager::RefreshAudioSettings();
  // Of the two sounds started above, only the theme is played again. The first source is the one
  // that had the effect.
  EXPECT_EQ(listener.Take(), "MetaMusic ");
  EXPECT_FALSE(Sources()[0]->IsPlaying());
  // The switches fade, so their volumes are compared only after that time.
  Wait(1);
  EXPECT_EQ(Audio::Volume("MusicVolume"), manager->MaxMusicVolume);
  EXPECT_EQ(Audio::Volume("EffectsVolume"), -80);
}

TEST_F(SoundTest, RoomsHaveSoundsOfTheirOwn) {
  // An interval from 1 to 1 leaves nothing to chance. Birds has a SoundSource of its own, so its
  // sound doesn't take the place of the loop.
  Show(model, R"(<SoundSource MinDistance="15" MaxDistance="15"/> <PlayAmbientLoopSound AudioClip="Sounds/brush-loop"/>
                 <Object Name="Birds"> <SoundSource/> <PlayAmbientRandomSound clips="Sounds/tab" interval="1,1"/> </Object>)");
  EXPECT_EQ(listener.Take(), "brush-loop ");
  // The second tab is due one second after the first has ended, which is past these two seconds.
  EXPECT_EQ(Hear(2), "tab 1.00 ");
}

}  // namespace ui
