#include "game/library/level_element.h"

#include <numeric>

#include "engine/core/format.h"
#include "game/foundation/container.h"
#include "game/levels/levels_provider.h"
#include "game/library/story_controller.h"
#include "game/painting/levels_progress.h"
#include "game/painting/preview.h"
#include "game/painting/sprite_asset_provider.h"
#include "game/ui/windows/hint_manager.h"

namespace library {

using model::LevelDef;

REFLECT(LevelElementView, ui::ViewFacade, LevelButton, Preview, Frame, Corners, Bar, PercentText, Stars, RequiredEnergy,
        Title, Drops, IsNewLabel, HintPivot, HintMessage)

LevelElementModel::LevelElementModel(LevelDataExt data, std::shared_ptr<ui::ViewPool> pool)
    : MvvmElement(std::move(pool)),
      Data(std::move(data)),
      Stars(Get<PineStoryController>().CalculateStarsReward(Data.Def)) {}

struct LevelHint : ui::HintData {
  std::string Text;
  explicit LevelHint(std::string text) : HintData("UI/LevelItem/Hint"), Text(std::move(text)) {}
};
REFLECT(LevelHint, ui::HintData, Text)

void LevelElementModel::ViewHint(int value) const {
  auto* view = dynamic_cast<LevelElementView*>(View());
  if (!view || !view->HintPivot) return;
  auto text = Format(platform::Localize(view->HintMessage), value);
  Detach(Get<ui::HintManager>().ShowHint(std::make_shared<LevelHint>(text), view->HintPivot->Position(),
                                         ui::HintAlignment::Top));
}

void LevelElementLogic::InitializeInternal() {
  auto& id = Model->Data.Def.Id;
  View->Object().Name = id.substr(id.rfind('/') + 1);
  Subscriptions.ListenEvent(*View->LevelButton, [this] { Model->OnClick(*Model); });
  ShowLook();
  View->Preview->Object().SetActive(false);
  Detach(ShowPreview());
}

void LevelElementLogic::DeInitializeInternal() {
  fade.Kill();
  if (View && View->Preview) View->Preview->Sprite = nullptr;
}

void LevelElementLogic::ShowLook() {
  auto& data = Model->Data;
  auto& story = Get<PineStoryController>();
  if (View->Title) View->Title->Show(data.Def.GetName());
  if (View->RequiredEnergy) View->RequiredEnergy->Value = std::to_string(story.GetThematicCommonLevelCost());
  if (View->Stars) {
    View->Stars->Value = std::to_string(Model->Stars);
    View->Stars->Object().Parent()->SetActive(Model->Stars > 0 && !data.IsCompleted);
  }
  if (View->IsNewLabel) View->IsNewLabel->SetActive(data.IsNew);
  if (View->Bar) {  // by the picture's own file: after a kill it knows more than the player's state
    auto save = painting::LevelSaver::Read(data.Def.Id);
    int all = std::max(data.Def.SegmentsCount, 1);
    View->Bar->Amount = save ? static_cast<float>(save->CountPainted(all)) / static_cast<float>(all) : 0;
    View->PercentText->Value = painting::PercentText(View->Bar->Amount);
  }
  if (View->Drops) {
    auto& colors = Get<levels::LevelsProvider>().GetColors(data.Def.Id);
    for (int i = 0; auto* drop = View->Drops->Child(i); ++i) {
      drop->SetActive(i < std::ssize(colors));
      if (i < std::ssize(colors)) drop->Find("Paint")->Get<Image>()->Color = colors[i];
    }
  }
  if (View->Frame) {
    auto rarity = data.Def.GetRarity();
    std::string kind = rarity == model::LevelRarity::Rare ? "-rare" : rarity == model::LevelRarity::Legendary ? "-epic" : "";
    View->Frame->Sprite = LoadNow<Sprite>("Parts/frame" + kind);
    View->Corners->Sprite = LoadNow<Sprite>("Parts/corners" + kind);
  }
}

// What was painted since it was last drawn is drawn now. A finished picture whose paint has gone is shown in full.
static void DrawAnew(const LevelDataExt& data, const Node& drawing) {
  auto save = painting::LevelSaver::Read(data.Def.Id);
  if (!save && data.IsCompleted && !data.InProgress) {
    save.emplace().SegmentsCount = data.Def.SegmentsCount;
    save->PaintedSegments.resize(data.Def.SegmentsCount);
    std::iota(save->PaintedSegments.begin(), save->PaintedSegments.end(), 1);
  }
  if (auto preview = painting::DrawPreview(drawing, save))
    Get<painting::SpriteAssetProvider>().Override(data.Def.GetPreview(), preview);
}

Task<> LevelElementLogic::ShowPreview() {
  auto& previews = Get<painting::SpriteAssetProvider>();
  auto& data = Model->Data;
  auto name = data.Def.GetPreview();
  if ((data.InProgress || data.IsCompleted) && !previews.IsOverridden(name))
    if (auto drawing = co_await Load<Template>(data.Def.GetImage())) {
      drawing.LetGo();  // much data, for once
      DrawAnew(data, *drawing->Root);
    }
  auto sprite = co_await previews.GetSprite(name);
  if (!sprite || !View) co_return;
  View->Preview->Sprite = sprite;
  View->Preview->Object().SetActive(true);
  View->Preview->Color.a = 0;
  fade = Tween::Alpha(*View->Preview, 1, .18f);
}

}  // namespace library
