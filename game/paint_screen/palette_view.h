#pragma once
#include "engine/assets/template.h"
#include "engine/motion/tween.h"
#include "engine/ui/controls.h"
#include "engine/ui/text.h"
#include "game/painting/image_palette.h"

namespace paint_screen {

struct ColorCell : Component {
  Ref<Image> Ring, Paint, Second;  // half of it has another colour if there are two
  Ref<Image> Mark;                 // of an event for which it counts
  Ref<Text> Number;
  Ref<Node> Pan, Shaken;  // which nobody else moves

  void Show(const painting::PaletteItem& item);
  void SetAmount(const painting::PaletteItem& item);
  void SetSelected(bool selected);
  void Shake(float delay);
  void Leave();  // pops and is gone

  int Id = 0;
  float X = 0;  // where it belongs

private:
  Tween motion, shaking;
};

// The row of pans below the picture. Choosing one is the palette's affair; this shows what it says.
struct PaletteView : Component {
  Ref<Node> Cells, Sheet;
  Asset<Template> Cell;
  Event<int> Chosen;      // the place in the row, of a colour that the player taps
  bool IsInTurn = false;  // colours come one after the other: a tap chooses none

  void SetPalette(painting::ImagePalette& palette);
  void Shake(int colorId);
  void Reveal(int colorId);  // brings its cell into the middle, if there are more than fit
  ColorCell* Find(int colorId) const;
  void OnStart() override {
    Get<ScrollView>()->Scrolled.Always([this] { ShowEnds(); });
  }
  void OnRectChanged() override { Arrange(false); }

private:
  void AddCell(const painting::PaletteItem& item, int place);
  void Arrange(bool animated);
  void ShowEnds();
  float Scrolled() const;  // what is hidden at the left
  bool IsInView(const ColorCell& cell) const;
  painting::ImagePalette* palette = nullptr;
  std::vector<Ref<ColorCell>> cells;
  std::vector<Subscription> subscriptions;
  Tween resizing;
};

}  // namespace paint_screen
