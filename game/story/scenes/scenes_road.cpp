/*
 * Registers two commands that play a scene in a test game and record it, and an example of a
 * window. The command film drives the scene forward: it advances in small steps, looks which
 * window is open, takes a picture and presses the button that leads on. Its pictures gather in a
 * Strip, which lays them out on one sheet at the end. The command shoot works at a fixed frame
 * rate instead and writes the picture of the world as a film, tapping dialogs away between frames.
 */
#include <unistd.h>

#define STB_IMAGE_WRITE_STATIC
#define STB_IMAGE_WRITE_IMPLEMENTATION
#include <stb/stb_image_write.h>

#include <filesystem>
#include <fstream>
#include <iterator>

#include "engine/render/texture.h"
#include "engine/scene/scene.h"
#include "engine/space/world_picture.h"
#include "game/foundation/container.h"
#include "game/rewards/reward_windows.h"
#include "game/story/scenes/last_dab_window.h"
#include "game/story/scenes/npc_answer_window.h"
#include "game/story/scenes/npc_dialog_window.h"
#include "game/story/scenes/preview_item_window.h"
#include "game/story/scenes/scenario_player.h"
#include "game/ui/windows/window_examples.h"
#include "game/ui/windows/window_manager.h"
#include "game/world/slots/slot_selector_window.h"
#include "game/world/wardrobe/skins_preview.h"
#include "tools/player/command.h"

namespace story {
namespace {

// Small pictures side by side.
class Strip {
public:
  void Add(TestGame& game) {
    // The process id in the name keeps two runs at the same time from overwriting each other's
    // picture.
    auto file = std::filesystem::temp_directory_path() / ("frame" + std::to_string(getpid()) + ".png");
    game.Picture(file);
    std::ifstream in(file, std::ios::binary);
    std::string bytes((std::istreambuf_iterator<char>(in)), {});
    frames.push_back(Texture::FromImage({reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()}));
    std::filesystem::remove(file);
  }
  int Count() const { return static_cast<int>(frames.size()); }
  void Save(const std::string& file) const {
    if (frames.empty()) return;
    constexpr int Columns = 4, Gap = 4;
    // The first frame sets the cell size for the whole sheet, so the others must be as large.
    Int2 size = frames[0]->Size();
    // Rounds up: 5 frames give (5 + 3) / 4 = 2 rows.
    int rows = (Count() + Columns - 1) / Columns;
    Texture sheet({(size.x + Gap) * Columns, (size.y + Gap) * rows});
    // Rows are filled from the highest y downwards: of 5 frames, 0 to 3 go to row 1 and frame 4 to
    // row 0.
    for (int i = 0; i < Count(); ++i)
      sheet.SetPixels({i % Columns * (size.x + Gap), (rows - 1 - i / Columns) * (size.y + Gap)}, size,
                      frames[i]->Pixels());
    std::ofstream(file, std::ios::binary) << sheet.ToPng();
  }

private:
  std::vector<std::shared_ptr<Texture>> frames;
};

// Plays a scene as a player does who reads it, with a picture of each line and of what happens between them.
const ::Command film("film SCENE FILE.png [A|B]", [](TestGame& game, Words& words) {
  auto scene = words.Next(), file = words.Next();
  // Serves as an index into the answers: 1 for "B", 0 for another word or none.
  int answer = words.AreLeft() && words.Next() == "B";
  constexpr double Look = .35, Between = 2, Longest = 240;
  Strip strip;
  bool isOver = false;
  Get<ScenarioPlayer>().Play("Scenes/" + scene, [&](bool) { isOver = true; });
  double seen = 0;
  // Only the steps of this loop count towards the limit; the longer waits in the branches come on
  // top.
  for (double time = 0; !isOver && time < Longest; time += .1) {
    game.Advance(.1);
    auto* dialog = Scene::First<NpcDialogWindow>();
    // One round handles one thing. A question or window comes before a dialog that is visible at
    // the same time.
    if (auto* question = Scene::First<NpcAnswerWindow>()) {
      question->Speech->Complete();
      game.Advance(Look);
      strip.Add(game);
      static_cast<NpcAnswerModel&>(*question->Context).Answers[answer]->OnClick();
    } else if (auto selector = Get<ui::WindowManager>().GetWindow<world::SlotSelectorWindow>()) {
      game.Advance(1);
      if (selector->Items.Count() > 0) selector->Items[0]->OnClick();
      game.Advance(1);
      strip.Add(game);
      selector->OnConfirmButtonClick();
    } else if (auto letter = Get<ui::WindowManager>().GetWindow<rewards::LetterWindow>()) {
      game.Advance(1);
      strip.Add(game);
      letter->OnCloseButtonClick();
    } else if (auto preview = Get<ui::WindowManager>().GetWindow<PreviewItemWindow>()) {
      game.Advance(1);
      strip.Add(game);
      preview->OnClaimButtonClick();
      game.Advance(1);
    } else if (auto clothes = Get<ui::WindowManager>().GetWindow<world::PreviewSkinWindow>()) {
      game.Advance(2);
      strip.Add(game);
      clothes->OnEquipButtonClick();
      game.Advance(1);
    } else if (auto dab = Get<ui::WindowManager>().GetWindow<LastDabWindow>(); dab && !dab->IsPainted) {
      game.Advance(5);  // a finger points there
      strip.Add(game);
      dab->OnPatchClick();
      game.Advance(1);
      strip.Add(game);
    } else if (dialog && dialog->IsVisible()) {
      game.Advance(Look);
      dialog->Speech->Complete();
      game.Advance(Look);
      strip.Add(game);
      dialog->OnSkipButtonClick();
    } else if (Get<ScenarioPlayer>().IsPlaying() && time - seen > Between) {
      // Nothing waits for a tap, so a picture is due once more than two counted seconds have
      // passed since the last.
      strip.Add(game);
    } else {
      // Passes over the assignment below, so that the pause is still measured from the last
      // picture.
      continue;
    }
    seen = time;
  }
  // Saved before the error is thrown, so a scene that hangs still leaves its pictures to look at.
  strip.Save(file);
  if (!isOver) throw std::runtime_error(scene + " never ends");
});

// The first seconds of a scene as a film of its place and people, without bubbles and buttons.
const ::Command shoot("shoot SCENE FILE.mjpeg SECONDS", [](TestGame& game, Words& words) {
  auto scene = words.Next(), file = words.Next();
  double seconds = words.Number();
  constexpr int Rate = 12, Quality = 82;
  Get<ScenarioPlayer>().Play("Scenes/" + scene);
  // Waits up to 100 * .05 = 5 seconds for the scene to begin, then records in either case.
  for (int i = 0; i < 100 && !Get<ScenarioPlayer>().IsPlaying(); ++i) game.Advance(.05);
  std::ofstream film(file, std::ios::binary);
  auto still = std::filesystem::temp_directory_path() / ("still" + std::to_string(getpid()) + ".png");
  for (int frame = 0; frame < seconds * Rate; ++frame) {
    // Nothing reads this file; the frame itself comes from the world's picture below.
    game.Picture(still);
    auto& picture = *WorldPicture::Find().Image();
    // stb keeps this setting until it is changed, so it is put back after the picture.
    stbi_flip_vertically_on_write(1);
    // The pictures follow one another in the same stream with nothing between them, which is all
    // that an MJPEG file is.
    stbi_write_jpg_to_func(
        [](void* to, void* data, int size) { static_cast<std::ofstream*>(to)->write(static_cast<char*>(data), size); },
        &film, picture.Size().x, picture.Size().y, 4, picture.Pixels().data(), Quality);
    stbi_flip_vertically_on_write(0);
    game.Advance(1. / Rate);
    if (auto* dialog = Scene::First<NpcDialogWindow>(); dialog && dialog->IsVisible()) {
      dialog->Speech->Complete();
      dialog->OnSkipButtonClick();
    }
  }
  std::filesystem::remove(still);
});

const ui::WindowExample preview("PreviewItemWindow", [] { ui::Make<PreviewItemWindow>("ToyTram")->SetActive(true); });

}  // namespace
}  // namespace story
