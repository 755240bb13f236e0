#include "game/paint_screen/shelf.h"

#include "game/paint_screen/painting_screen.h"
#include "game/painting/preview.h"

namespace paint_screen {
namespace {
constexpr Int2 PreviewSize{480, 360};
constexpr std::size_t MostDrops = 5;
}  // namespace

REFLECT(ShelfCard, Component, Picture, Bar, Percent, Title, Drops)
REFLECT(Shelf, Component, Cards, Cover)

void Shelf::OnStart() {
  auto list = LoadNow<painting::PictureList>("Pictures");
  if (!list) return;
  for (auto& info : list->Pictures) entries.push_back({info});
  std::ranges::sort(entries, {}, [](auto& entry) { return std::tie(entry.info.SegmentsCount, entry.info.Key); });
  for (int i = 0; i < static_cast<int>(entries.size()); ++i) ShowCard(i);
  Detach(DrawPreviews());
}

void Shelf::ShowCard(int place) {
  auto& entry = entries[place];
  if (entry.card) entry.card->Object().DestroyNow();
  auto save = painting::LevelSaver::Read(entry.info.Key);
  int painted = save ? static_cast<int>(save->PaintedSegments.size()) : 0;
  const char* kind = painted == 0 ? "New" : painted < entry.info.SegmentsCount ? "Begun" : "Finished";
  auto& node = Instantiate(*LoadNow<Template>("UI/Shelf/" + std::string(kind) + "Card")->Root, &*Cards);
  node.Name = entry.info.Key.substr(entry.info.Key.rfind('/') + 1);
  node.SetSiblingIndex(place);
  auto& card = *node.Get<ShelfCard>();
  entry.card = card;
  entry.drawn = false;
  card.Picture->Color.a = 0;
  if (card.Bar) {
    card.Bar->Amount = static_cast<float>(painted) / static_cast<float>(entry.info.SegmentsCount);
    card.Percent->Value = std::to_string(std::clamp(static_cast<int>(card.Bar->Amount * 100), 1, 99)) + "%";
  }
  if (card.Title) card.Title->Value = entry.info.Title;
  node.Get<Button>()->Clicked.Always([this, place] { Detach(Open(place)); });
}

Task<> Shelf::DrawPreviews() {
  if (std::exchange(drawing, true)) co_return;
  while (true) {
    // What can be seen comes first.
    auto isDue = [](Entry& entry) { return !entry.drawn && entry.card; };
    auto next =
        std::ranges::find_if(entries, [&](Entry& entry) { return isDue(entry) && entry.card->Picture->IsVisible(); });
    if (next == entries.end()) next = std::ranges::find_if(entries, isDue);
    if (next == entries.end()) break;
    next->drawn = true;
    auto place = next - entries.begin();
    auto picture = co_await Load<Template>(next->info.Key);
    auto& entry = entries[place];
    if (!picture || !entry.card) continue;
    auto preview = painting::DrawPreview(*picture->Root, painting::LevelSaver::Read(entry.info.Key), PreviewSize);
    auto sprite = std::make_shared<Sprite>(preview.Image, Rect{0, 0, PreviewSize.x, PreviewSize.y});
    entry.card->Picture->Sprite = Asset<Sprite>(sprite);
    Tween::Alpha(*entry.card->Picture, 1, .18f);
    if (auto& drops = entry.card->Drops)
      for (std::size_t i = 0; i < preview.Colors.size() && i < MostDrops; ++i)
        Instantiate(*LoadNow<Template>("UI/Common/Drop")->Root, &*drops).Find("Paint")->Get<Image>()->Color =
            preview.Colors[i];
    co_await NextFrame();
  }
  drawing = false;
  UnloadUnused();  // the pictures' data
}

Task<> Shelf::Open(int place) {
  if (std::exchange(opening, true)) co_return;
  auto picture = co_await Load<Template>(entries[place].info.Key);  // by a worker: the card goes on springing back
  opening = false;
  auto* screen = PaintingScreen::Open(*Object().Parent(), entries[place].info.Key);
  if (!screen) co_return;
  Object().SetActive(false);
  screen->Left.Always([this, place] {
    Object().SetActive(true);
    Get<PaintingSounds>()->Play("back");
    Cover->SetActive(true);  // all of it appears from the wall: parts that fade alone show what lies behind them
    Cover->Get<CanvasGroup>()->Alpha = 1;
    Tween::Alpha(*Cover->Get<CanvasGroup>(), 0, .18f).OnEnd([this] { Cover->SetActive(false); });
    ShowCard(place);
    Detach(DrawPreviews());
  });
}

}  // namespace paint_screen
