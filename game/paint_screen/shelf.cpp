#include "game/paint_screen/shelf.h"

#include "game/foundation/container.h"
#include "game/live_events/events_controller.h"
#include "game/paint_screen/painting_screen.h"
#include "game/painting/levels_progress.h"
#include "game/painting/preview.h"
#include "game/painting/sprite_asset_provider.h"
#include "game/platform/asset_service.h"
#include "game/ui/windows/custom_window.h"

namespace paint_screen {

using platform::AssetService;

REFLECT(ShelfCard, Component, Picture, Bar, Percent, Title, Drops)
REFLECT(Shelf, Component, Cards, Cover)

constexpr int FirstCards = 12;  // more than a screen shows

int Shelf::CountPainted(const painting::PictureInfo& info) {
  auto save = painting::LevelSaver::Read(info.Key);
  return save ? save->CountPainted(info.SegmentsCount) : 0;
}

void Shelf::OnStart() {
  auto list = LoadNow<painting::PictureList>("Pictures");
  if (!list) return;
  for (auto& info : list->Pictures) entries.push_back({info, CountPainted(info)});
  std::ranges::sort(entries, {}, [](auto& entry) {  // what waits to be finished comes first
    bool isBegun = entry.painted > 0 && entry.painted < entry.info.SegmentsCount;
    return std::tuple(!isBegun, entry.info.SegmentsCount, std::string_view(entry.info.Key));
  });
  for (int i = 0; i < static_cast<int>(entries.size()); ++i) ShowCard(i);
  for (int i = 0; i < std::min(FirstCards, static_cast<int>(entries.size())); ++i) {  // settle one after another
    auto& card = entries[i].card->Object();
    card.SetLocalScale({.92f, .92f, 1});
    Tween::Scale(card, 1, .3f).With(Ease::OutBack).After(.03f * static_cast<float>(i));
  }
  for (int i = 0; i < static_cast<int>(entries.size()); ++i)
    if (entries[i].info.Key == Opened) Detach(Open(i));
}

void Shelf::ShowCard(int place) {
  auto& entry = entries[place];
  if (entry.card) entry.card->Object().DestroyNow();
  int painted = entry.painted;
  const char* kind = painted == 0 ? "New" : painted < entry.info.SegmentsCount ? "Begun" : "Finished";
  auto& node = AssetService::GetAssetInstanceSync("UI/Shelf/" + std::string(kind) + "Card", &*Cards);
  node.Name = entry.info.Key.substr(entry.info.Key.rfind('/') + 1);
  node.SetSiblingIndex(place);
  auto& card = *node.Get<ShelfCard>();
  entry.card = card;
  Detach(ShowPreview(entry.card, entry.info.Key, painted > 0));
  if (card.Bar) {
    card.Bar->Amount = static_cast<float>(painted) / static_cast<float>(entry.info.SegmentsCount);
    card.Percent->Value = painting::PercentText(card.Bar->Amount);
  }
  if (card.Title) card.Title->Show("level." + entry.info.Key + ".name");
  if (card.Drops)
    for (auto& color : entry.info.Colors)
      AssetService::GetAssetInstanceSync("UI/Common/Drop", &*card.Drops).Find("Paint")->Get<Image>()->Color = color;
  node.Get<Button>()->Clicked.Always([this, place] { Detach(Open(place)); });
}

Task<> Shelf::ShowPreview(Ref<ShelfCard> card, std::string picture, bool isBegun) {
  auto& previews = Container::Get<painting::SpriteAssetProvider>();
  auto name = painting::PreviewName(picture);
  card->Picture->Color.a = 0;
  co_await Until([card] { return !card || card->Picture->IsVisible(); });  // most are further down
  if (!card) co_return;
  if (isBegun && !previews.IsOverridden(name))
    if (auto drawing = co_await Load<Template>(picture)) {
      drawing.LetGo();  // much data, for once
      if (auto preview = painting::DrawPreview(*drawing->Root, painting::LevelSaver::Read(picture)))
        previews.Override(name, preview);
    }
  auto sprite = co_await previews.GetSprite(name);
  if (!card) co_return;
  card->Picture->Sprite = sprite;
  Tween::Alpha(*card->Picture, 1, .18f);
}

Task<> Shelf::Open(int place) {
  if (std::exchange(opening, true)) co_return;
  // By workers: the card goes on springing back.
  auto view = Load<Template>(PaintingScreen::Template), picture = Load<Template>(entries[place].info.Key);
  auto loaded = std::pair(co_await view, co_await picture);
  opening = false;
  auto* drawing = loaded.second ? loaded.second->Root->Get<painting::SegmentedImage>() : nullptr;
  if (!drawing || !drawing->CanUnpack()) {
    Console::Error("The picture " + entries[place].info.Key + " is damaged");
    ui::Make<ui::MessageWindow>("ui.common.error", "ui.Picture.Damaged", ui::BannerType::Failture)->SetActive(true);
    co_return;
  }
  auto* screen = PaintingScreen::Open(*Object().Parent(), entries[place].info.Key);
  if (!screen) co_return;
  Opened = entries[place].info.Key;
  Object().SetActive(false);
  screen->Left.Always([this, place] {
    Opened.clear();
    Object().SetActive(true);
    ui::SoundManager::PlayEffect("back", ui::SoundChannelType::UI);
    Cover->SetActive(true);  // all of it appears from the wall: parts that fade alone show what lies behind them
    Cover->Get<CanvasGroup>()->Alpha = 1;
    Tween::Alpha(*Cover->Get<CanvasGroup>(), 0, .18f).OnEnd([this] { Cover->SetActive(false); });
    entries[place].painted = CountPainted(entries[place].info);
    ShowCard(place);
    if (auto* events = Find<live_events::EventsController>()) events->Update();
  });
}

}  // namespace paint_screen
