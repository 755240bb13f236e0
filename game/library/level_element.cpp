/*
 * Fills a picture's card from its model and fades in the preview when it has loaded. The logic
 * writes all texts, bars and frames once when it gets a view, while the preview is loaded by a
 * task that runs beside it and may outlast the view. On the way out it stops the fade, removes the
 * guide and lets go of the sprite.
 */
#include "game/library/level_element.h"

#include "engine/async/waits.h"
#include "game/foundation/container.h"
#include "game/foundation/dates.h"
#include "game/library/levels_provider.h"
#include "game/library/library_controller.h"
#include "game/painting/levels_progress.h"
#include "game/painting/preview.h"
#include "game/rewards/reward_windows.h"
#include "game/ui/windows/hint_manager.h"

namespace library {

REFLECT(LevelElementView, ui::ViewFacade, LevelButton, Preview, Frame, Corners, Bar, PercentText, Stars, RequiredEnergy,
        Amount, Title, Drops, Day, Month, IsNewLabel, HintPivot, HintMessage)

LevelElementModel::LevelElementModel(LevelDataExt data, std::shared_ptr<ui::ViewPool> pool)
    : MvvmElement(std::move(pool)),
      Data(std::move(data)),
      Stars(Get<PineStoryController>().CalculateStarsReward(Data.Def)) {}

// The cast to a reference throws for a view of another type; ViewHint has checked the type before
// it calls this.
void LevelElementModel::ShowHint(const std::string& text) const {
  auto& pivot = dynamic_cast<LevelElementView&>(*View()).HintPivot;
  if (!pivot) return;
  Detach(Get<ui::HintManager>().ShowHint(std::make_shared<rewards::HelpHint>(text), pivot->Position(),
                                         ui::HintAlignment::Top));
}

void LevelElementLogic::InitializeInternal() {
  auto& id = Model->Data.Def.Id;
  // "Nature/Owl" becomes "Owl". Without a slash rfind gives npos, which wraps to 0 when 1 is
  // added, and the whole id is the name.
  View->Object().Name = id.substr(id.rfind('/') + 1);
  Subscriptions.ListenEvent(*View->LevelButton, [this] { Model->OnClick(*Model); });
  if (!Model->Guide.empty()) {
    guide = View->LevelButton->Object().Add<play::GuideView>();
    guide->Id = Model->Guide;
  }
  ShowLook();
  // Hidden until there is a sprite to show; ShowPreview turns it on again.
  View->Preview->Object().SetActive(false);
  Detach(ShowPreview());
}

void LevelElementLogic::DeInitializeInternal() {
  fade.Kill();
  if (guide) guide->DestroyNow();
  // The view may be gone by now, so it is checked first.
  if (View && View->Preview) View->Preview->Sprite = nullptr;
}

void LevelElementLogic::ShowLook() {
  auto& data = Model->Data;
  auto& library = Get<PineStoryController>();
  if (View->Title) View->Title->Show(data.Def.GetName());
  if (View->RequiredEnergy) {
    View->RequiredEnergy->Value = std::to_string(library.GetThematicCommonLevelCost());
    // The listener captures the resource's own flag by reference and not a local copy, so it sees
    // later changes.
    auto& isEndless = Get<model::ResourcesController>().GetResource(model::ResourceType::Energy).IsInfinite;
    Subscriptions.ListenEvent(
        isEndless, [this, &isEndless] { View->RequiredEnergy->Object().Parent()->SetActive(!isEndless); }, true);
  }
  if (View->Amount) View->Amount->Value = Model->Amount;
  if (View->Stars) {
    View->Stars->Value = std::to_string(Model->Stars);
    View->Stars->Object().Parent()->SetActive(Model->Stars > 1 && !data.IsCompleted);  // one is what all pay
  }
  // A picture without a date is skipped here. "2026.01.05" gives "5" and the key
  // "ui.Months.January". A view with a Day needs a Month as well, since only the first is checked.
  if (auto day = ParseDate(data.Def.GetDate(), DayFormat); day && View->Day) {
    View->Day->Value = FormatDate(*day, "%-d");
    View->Month->Show("ui.Months." + FormatDate(*day, "%B"));
  }
  if (View->IsNewLabel) View->IsNewLabel->SetActive(data.IsNew);
  if (View->Bar) {  // by the picture's own file: after a kill it knows more than the player's state
    auto save = painting::LevelSaver::Read(data.Def.Id);
    // At least 1, so that a picture without segments doesn't divide by zero. With 30 of 120
    // painted the bar stands at .25.
    int all = std::max(data.Def.SegmentsCount, 1);
    View->Bar->Amount = save ? static_cast<float>(save->CountPainted(all)) / static_cast<float>(all) : 0;
    View->PercentText->Value = painting::PercentText(View->Bar->Amount);
  }
  if (View->Drops) {
    // Asked by image and not by id: the id of a daily picture ends in its date, and the index of
    // pictures has no such key.
    auto& colors = Get<LevelsProvider>().GetColors(data.Def.GetImage());
    // The view decides how many drops there can be. With five drops and three colours the last two
    // are hidden; colours beyond the last drop are left out.
    for (int i = 0; auto* drop = View->Drops->Child(i); ++i) {
      drop->SetActive(i < std::ssize(colors));
      if (i < std::ssize(colors)) drop->Find("Paint")->Get<Image>()->Color = colors[i];
    }
  }
  if (View->Frame) {
    auto rarity = data.Def.GetRarity();
    std::string kind = rarity == model::LevelRarity::Rare        ? "-rare"
                       : rarity == model::LevelRarity::Legendary ? "-epic"
                                                                 : "";
    // A view with a Frame must have Corners too: they are not checked apart.
    View->Frame->Sprite = LoadNow<Sprite>("Parts/frame" + kind);
    View->Corners->Sprite = LoadNow<Sprite>("Parts/corners" + kind);
    Color ink = kind == "-epic" ? Color::White() : Color{.184f, .137f, .314f};  // violet is dark
    if (View->Title) View->Title->Get<Text>()->Color = ink;
    if (View->RequiredEnergy) View->RequiredEnergy->Color = ink;
  }
}

Task<> LevelElementLogic::ShowPreview() {
  constexpr double Pause = 10;  // seconds: by then it may have come from the server
  while (View) {
    auto sprite = co_await painting::LoadPreview(Model->Data.Def);
    // Checked again because the card may have lost its view during the loading.
    if (!sprite || !View) co_return;
    // When a later round brings the same sprite, the card is left alone and doesn't fade in again.
    if (View->Preview->Sprite != sprite) {
      View->Preview->Sprite = sprite;
      View->Preview->Object().SetActive(true);
      View->Preview->Color.a = 0;
      fade = Tween::Alpha(*View->Preview, 1, .18f);
    }
    // This sprite stands in for a picture that isn't there yet. With it the loop tries again after
    // the pause; another one ends it.
    if (sprite.Key() != "Wait/sheet") co_return;
    co_await DelayReal(Pause);
  }
}

}  // namespace library
