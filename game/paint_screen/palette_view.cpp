/*
 * Keeps a row of colour cells in step with an image palette. SetPalette builds the cells and
 * subscribes; a tap is passed to the palette, and its SelectedItemChanged then enlarges the cell,
 * rearranges the row and scrolls to it. Cells must stand in the order of the palette's items,
 * because removals and returns arrive as an index. Arrange stores each cell's target in X, and
 * scrolling and shrinking at the ends are worked out from X, not from the moving node.
 */
#include "game/paint_screen/palette_view.h"

#include "game/paint_screen/effects.h"
#include "game/paint_screen/level.h"

namespace paint_screen {
namespace {

constexpr float PanSize = 116, Narrow = 112, Wide = 168, ChosenRoom = 146;  // room for a cell
constexpr float Larger = 150 / 116.f, Raised = 24;                          // the chosen one
constexpr float Margin = 18, Rim = 5;
constexpr float Light = 165 / 255.f;  // paints with numbers in ink
constexpr int Many = 5;               // a colour of so many regions leaves with a splash

}  // namespace

REFLECT(ColorCell, Component, Ring, Paint, Second, Mark, Number, Pan, Shaken)
REFLECT(PaletteView, Component, Cells, Sheet, Cell)

void ColorCell::Show(const painting::PaletteItem& item) {
  Id = item.Id;
  Object().Name = std::to_string(item.Id);
  Ring->Color = Paint->Color = item.Color;
  Second->Color = item.SecondColor;
  Second->Object().SetActive(item.SecondColor != item.Color);
  Number->Value = Object().Name;
  auto& color = item.Color;
  // The weights add up to 1, so this is brightness from 0 to 1: yellow (1, 1, 0) gives .89 and
  // gets ink, pure green gives .59 and stays below the limit of about .647.
  bool isLight = .3f * color.r + .59f * color.g + .11f * color.b > Light;
  Number->Color = isLight ? Color{.184f, .137f, .314f} : Color{};
  // The ring fills as the amount falls: with 3 of 12 left it stands at .75.
  Ring->Amount = 1 - static_cast<float>(item.Amount) / static_cast<float>(item.MaxAmount);
  Mark->Object().SetActive(!item.FrameSprite.empty());
  if (!item.FrameSprite.empty()) Mark->Sprite = LoadNow<Sprite>(item.FrameSprite);
}

void ColorCell::SetAmount(const painting::PaletteItem& item) {
  Tween::Fill(*Ring, 1 - static_cast<float>(item.Amount) / static_cast<float>(item.MaxAmount), .3f);
}

void ColorCell::SetSelected(bool selected) {
  // The tweens start from wherever the pan is now, so a quick change of choice must end the old
  // motion or both would pull at it.
  motion.Kill();
  motion = Sequence(*Pan)
               .Append(Tween::Scale(*Pan, selected ? Larger : 1, .2f).With(Ease::OutBack))
               .Join(Tween::MoveAnchored(*Pan, {0, selected ? Raised : 0}, .2f).With(Ease::OutBack));
}

void ColorCell::Shake(float delay) {
  shaking.Complete();
  shaking = Tween::Punch(*Shaken, {14, 0, 0}, .4f, 4).After(delay);
}

void ColorCell::Leave() {
  Object().Get<Button>()->Interactable = false;
  Object().SetSiblingIndex(0);  // below those that close up
  Number->Object().SetActive(false);
  motion.Kill();
  // The row drops its reference right after Leave, so the handler holds the node itself and
  // destroys it when the pop is over.
  Ref<Node> object = Object();
  Sequence(*Pan)
      .Append(Tween::Scale(*Pan, Larger * 1.2f, .12f))
      .Append(Tween::Scale(*Pan, 0, .16f).With(Ease::InBack))
      .OnEnd([object] { object->Destroy(); });
}

void PaletteView::SetPalette(painting::ImagePalette& to) {
  palette = &to;
  for (auto& cell : std::exchange(cells, {}))
    if (cell) cell->Object().DestroyNow();
  for (auto* item : to.Items()) AddCell(*item, static_cast<int>(cells.size()));
  Arrange(false);
  // Arrange has to come before Reveal, which scrolls to the X that Arrange has just set.
  auto select = [this](painting::PaletteItem* item) {
    for (auto& cell : cells)
      if (cell) cell->SetSelected(cell->Id == item->Id);
    Arrange(true);
    Reveal(item->Id);
  };
  subscriptions.clear();
  subscriptions.push_back(to.SelectedItemChanged.Subscribe(select));
  subscriptions.push_back(to.ColorAmountChanged.Subscribe([this](painting::PaletteItem* item) {
    auto* cell = Find(item->Id);
    if (!cell) return;
    cell->SetAmount(*item);
    if (item == palette->SelectedItem() && !IsInView(*cell)) Reveal(item->Id);
  }));
  subscriptions.push_back(to.ItemRemoved.Subscribe([this](painting::PaletteItem* item, int index) {
    // The splash takes the pan's position before Leave shrinks it. A colour of 5 regions gets one,
    // a colour of 4 does not.
    if (item->MaxAmount >= Many) TouchEffect::Play(*Cells, cells[index]->Pan->Position(), item->Color, 2);
    cells[index]->Leave();
    cells.erase(cells.begin() + index);
    Arrange(true);
  }));
  subscriptions.push_back(to.ItemReturned.Subscribe([this](painting::PaletteItem* item, int index) {
    AddCell(*item, index);
    Arrange(true);
  }));
  if (to.SelectedItem() && to.SelectedItem()->Amount > 0) select(to.SelectedItem());
}

void PaletteView::AddCell(const painting::PaletteItem& item, int place) {
  auto& cell = *Instantiate(*Cell->Root, &*Cells).Get<ColorCell>();
  cell.Show(item);
  // The handler keeps the id and looks up the place at each tap, because places shift when colours
  // leave or return.
  cell.Get<Button>()->Clicked.Always([this, id = item.Id] {
    if (IsInTurn) return Shake(palette->SelectedItem()->Id);
    auto* found = Find(id);
    auto place = std::ranges::find_if(cells, [&](auto& other) { return other == found; });
    palette->SelectItem(id);
    Chosen(static_cast<int>(place - cells.begin()));
  });
  cells.insert(cells.begin() + place, Ref<ColorCell>(cell));
}

ColorCell* PaletteView::Find(int colorId) const {
  auto found = std::ranges::find_if(cells, [&](auto& cell) { return cell && cell->Id == colorId; });
  return found == cells.end() ? nullptr : found->Get();
}

void PaletteView::Shake(int colorId) {
  auto* cell = Find(colorId);
  if (!cell) return;
  // Taken before Reveal starts to scroll: a cell out of view shakes .25 s later, when the .3 s
  // scroll has almost brought it in.
  bool isInView = IsInView(*cell);
  if (!isInView) Reveal(colorId);
  cell->Shake(isInView ? 0 : .25f);
}

void PaletteView::Arrange(bool animated) {
  // OnRectChanged can come before SetPalette; the row is empty then, so palette is not read while
  // it is null.
  if (cells.empty()) return;
  // The chosen one is larger: the others make room for it.
  float view = Cells->Parent()->Size().x, room = view - 2 * Margin, count = static_cast<float>(cells.size());
  // For a view of 1080 the room is 1044. Six cells get the full 168 each; eight would get 130.5,
  // less than the chosen one needs, so it takes 146 and the other seven share the rest at about
  // 128.
  float pitch = std::min(Wide, room / count);
  if (pitch < ChosenRoom && count > 1) pitch = (room - ChosenRoom) / (count - 1);
  if (pitch < Narrow) {  // the first one that does not fit peeks out
    float rest = view - 45 - Margin - ChosenRoom;
    // Ten cells in a view of 1080: rest is 871, which holds 7.8 narrow cells; that is cut to 7.5,
    // so the pitch is about 116 and half a cell shows at the edge. Cutting down to a half keeps
    // the pitch from falling below Narrow.
    pitch = rest / (std::floor(rest / Narrow + .5f) - .5f);
  }
  float more = std::max(0.f, ChosenRoom - pitch), width = pitch * count + more;
  Anchors content = Cells->RectAnchors();
  content.Size.x = std::max(view, width + 2 * Margin);
  Cells->SetRectAnchors(content);
  resizing.Kill();
  resizing = Tween::Value(*Sheet, Sheet->Size().x, std::min(Object().Size().x, width + 2 * (Margin + Rim)),
                          animated ? .3f : 0, [this](float size) { Sheet->SetSize(0, size); });
  int chosen = palette->SelectedItem() ? palette->SelectedItem()->Id : 0;
  // Centres a row that fits; in one that scrolls the content is width plus two margins, so this is
  // just Margin.
  float x = (content.Size.x - width) / 2;
  for (auto& cell : cells) {
    float own = pitch + (cell->Id == chosen ? more : 0);
    cell->X = x + (own - PanSize) / 2;
    x += own;
    Tween::MoveAnchored(cell->Object(), {cell->X, 0}, animated ? .3f : 0);
  }
  ShowEnds();
}

// Those that leave the sheet shrink on their way, so that nothing is cut off.
void PaletteView::ShowEnds() {
  float view = Cells->Parent()->Size().x, left = Scrolled();
  for (auto& cell : cells) {
    // Distance from the pan's middle to the nearer edge of the view. At 70 or more the cell has
    // full size, at 41 half, and at 12 or less it is switched off. This scales the cell's own
    // node, so it does not disturb the scale of the chosen Pan.
    float middle = cell->X + PanSize / 2 - left, inside = std::min(middle, view - middle);
    float scale = Clamp01((inside - 12) / (PanSize / 2));
    cell->Object().SetLocalScale({scale, scale, 1});
    cell->Object().SetActive(scale > 0);
  }
}

float PaletteView::Scrolled() const {
  float hidden = Cells->Size().x - Cells->Parent()->Size().x;
  // The scroll position is a fraction of the hidden width: .5 of 147 hidden is 73.5. A hidden
  // width of 1 or less counts as nothing to scroll, which also avoids dividing by zero in Reveal.
  return hidden > 1 ? Get<ScrollView>()->Position().x * hidden : 0;
}

bool PaletteView::IsInView(const ColorCell& cell) const {
  float left = cell.X - Scrolled();
  return left > 0 && left + PanSize < Cells->Parent()->Size().x;
}

void PaletteView::Reveal(int colorId) {
  auto* cell = Find(colorId);
  auto* scroll = Get<ScrollView>();
  float view = Cells->Parent()->Size().x, hidden = Cells->Size().x - view;
  if (!cell || !scroll || hidden <= 1) return;
  scroll->Stop();
  // Puts the cell's middle at the middle of the view; the clamp stops at the ends of the row, so
  // the first and last cells stay off centre.
  Tween::Scroll(*scroll, {Clamp01((cell->X + PanSize / 2 - view / 2) / hidden), 0}, .3f);
}

namespace {

struct Palette : LevelPart {
  Level& level;
  explicit Palette(Level& level) : level(level) {}
  Task<> Start() override {
    level.Palette.SetPalette(level.Image.Palette());
    co_return;
  }
};
// Saving restores the painted regions in its Start, so the cells are built from the amounts that
// are really left.
LEVEL_PART(Palette, After("Saving"))

}  // namespace

}  // namespace paint_screen
