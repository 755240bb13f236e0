/*
 * Builds a scrolling wall of picture cards from the picture list and the saves, and opens a
 * picture when its card is tapped. OnStart fills and sorts the entries once; from then on an
 * entry's index is also its card's place among the siblings, which ShowCard and Return rely on. A
 * screen change puts the object to sleep or wakes it through Return, which rebuilds just the card
 * of the picture opened last. Previews load separately, once their cards come into view.
 */
#include "game/paint_screen/shelf.h"

#include "game/foundation/container.h"
#include "game/live_events/events_controller.h"
#include "game/paint_screen/game_screen.h"
#include "game/painting/level_saver.h"
#include "game/painting/levels_progress.h"
#include "game/painting/preview.h"
#include "game/platform/asset_service.h"
#include "game/ui/sound/sound_manager.h"
#include "game/ui/windows/window_manager.h"

namespace paint_screen {

using platform::AssetService;

REFLECT(ShelfCard, Component, Picture, Bar, Percent, Title, Drops)
REFLECT(Shelf, Component, Cards, Cover)

constexpr int FirstCards = 12;  // more than a screen shows

struct ShelfScreen : ui::Window {
  bool HasHome = Container::Get<ui::HistoryWindowManager>().GetCurrentScreen() != nullptr;  // a page to go back to
  ShelfScreen() : Window("UI/Shelf/Shelf") {}
  bool OnBackButtonClick() override {
    if (HasHome) Destroy();
    return HasHome;
  }
};
REFLECT(ShelfScreen, ui::Window, HasHome)

int Shelf::CountPainted(const painting::PictureInfo& info) {
  // A picture without a save counts as 0 regions, so it gets a "New" card.
  auto save = painting::LevelSaver::Read(info.Key);
  return save ? save->CountPainted(info.SegmentsCount) : 0;
}

void Shelf::OnStart() {
  auto list = LoadNow<painting::PictureList>("Pictures");
  if (!list) return;
  for (auto& info : list->Pictures) entries.push_back({info, CountPainted(info)});
  std::ranges::sort(entries, {}, [](auto& entry) {  // what waits to be finished comes first
    // Begun at 40 of 200 regions sorts before untouched with 50, since false comes before true.
    // New and finished pictures share the second group, smaller ones first; the key settles ties,
    // so the order is the same at each start.
    bool isBegun = entry.painted > 0 && entry.painted < entry.info.SegmentsCount;
    return std::tuple(!isBegun, entry.info.SegmentsCount, std::string_view(entry.info.Key));
  });
  for (int i = 0; i < static_cast<int>(entries.size()); ++i) ShowCard(i);
  // Card 0 starts at once, card 11 after .33 seconds; later ones stand at full size from the
  // beginning.
  for (int i = 0; i < std::min(FirstCards, static_cast<int>(entries.size())); ++i) {  // settle one after another
    auto& card = entries[i].card->Object();
    card.SetLocalScale({.92f, .92f, 1});
    Tween::Scale(card, 1, .3f).With(Ease::OutBack).After(.03f * static_cast<float>(i));
  }
}

void Shelf::ShowCard(int place) {
  auto& entry = entries[place];
  // The three kinds are different assets, so progress from "New" to "Begun" needs a new node, not
  // just new values. The old one goes first, so that the place given below is counted without it.
  if (entry.card) entry.card->Object().DestroyNow();
  int painted = entry.painted;
  const char* kind = painted == 0 ? "New" : painted < entry.info.SegmentsCount ? "Begun" : "Finished";
  auto& node = AssetService::GetAssetInstanceSync("UI/Shelf/" + std::string(kind) + "Card", &*Cards);
  // "animals/cat" becomes "cat"; without a slash, rfind gives npos, which wraps to 0 and keeps the
  // whole key.
  node.Name = entry.info.Key.substr(entry.info.Key.rfind('/') + 1);
  node.SetSiblingIndex(place);
  auto& card = *node.Get<ShelfCard>();
  entry.card = card;
  Detach(ShowPreview(entry.card, entry.info.Key));
  if (card.Bar) {
    // 30 of 120 regions give .25, and the text is made from the same number.
    card.Bar->Amount = static_cast<float>(painted) / static_cast<float>(entry.info.SegmentsCount);
    card.Percent->Value = painting::PercentText(card.Bar->Amount);
  }
  if (card.Title) card.Title->Show("level." + entry.info.Key + ".name");
  if (card.Drops)
    for (auto& color : entry.info.Colors)
      AssetService::GetAssetInstanceSync("UI/Common/Drop", &*card.Drops).Find("Paint")->Get<Image>()->Color = color;
  node.Get<Button>()->Clicked.Always([this, picture = entry.info.Key] { Detach(Open(picture)); });
}

// The card may be replaced by ShowCard during either wait, so the reference is checked again after
// each. Both arguments are copies because the task outlives the call that started it.
Task<> Shelf::ShowPreview(Ref<ShelfCard> card, std::string picture) {
  card->Picture->Color.a = 0;
  co_await Until([card] { return !card || card->Picture->IsVisible(); });  // most are further down
  if (!card) co_return;
  auto sprite = co_await painting::LoadPreview(painting::LevelOf(picture));
  if (!card) co_return;
  card->Picture->Sprite = sprite;
  Tween::Alpha(*card->Picture, 1, .18f);
}

// A second tap while a picture is still opening is dropped.
Task<> Shelf::Open(std::string picture) {
  if (std::exchange(opening, true)) co_return;
  co_await GameScreen::Open(std::move(picture));
  opening = false;
}

void Shelf::OnWake() {
  // The subscription is kept while the object is inactive: it is what wakes the shelf again.
  if (!screens)
    screens = Container::Get<ui::HistoryWindowManager>().ScreenChanged.Subscribe([this] { OnScreenChanged(); });
}

void Shelf::OnScreenChanged() {
  auto screen = Container::Get<ui::HistoryWindowManager>().GetCurrentScreen();
  bool isCovered = screen && screen->SceneObject() != &Object();
  if (auto* game = dynamic_cast<GameScreen*>(screen.get())) opened = game->Def.Id;
  if (isCovered) Object().SetActive(false);
  else if (!Object().IsActive()) Return();
}

void Shelf::Return() {
  Object().SetActive(true);
  ui::SoundManager::PlayEffect("back", ui::SoundChannelType::UI);
  Cover->SetActive(true);  // all of it appears from the wall: parts that fade alone show what lies behind them
  Cover->Get<CanvasGroup>()->Alpha = 1;
  Tween::Alpha(*Cover->Get<CanvasGroup>(), 0, .18f).OnEnd([this] { Cover->SetActive(false); });
  auto found = std::ranges::find(entries, opened, [](auto& entry) { return std::string_view(entry.info.Key); });
  if (found != entries.end()) {
    // Painting changed the save, not the entry, so it is counted anew. The entries are not sorted
    // again: the card stays where the player left it.
    found->painted = CountPainted(found->info);
    ShowCard(static_cast<int>(found - entries.begin()));
  }
  if (auto* events = Find<live_events::EventsController>()) events->Update();
}

}  // namespace paint_screen
