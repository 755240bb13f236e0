#pragma once
#include "engine/assets/asset.h"
#include "game/painting/packed_image.h"
#include "game/painting/segment.h"

namespace painting {

struct BaseImage : Component {
  virtual void Unpack() = 0;
};

// Beside a picture: gives it other colours than its own.
struct SegmentedImageColorsProvider : Component {
  virtual std::vector<Color> GetColors() const = 0;
};

// A numbered picture, as large as the rectangle of its object. Its template holds the data; a copy is unpacked once and
// then has its segments as objects.
struct SegmentedImage : BaseImage {
  Asset<PackedSegmentedImage2> packedData2;  // empty once it is unpacked
  Ref<Node> segmentsRoot;
  float maxScale = 20;           // how far it can be zoomed in
  bool overlapSegments = false;  // neighbours cover each other's edge

  std::vector<Segment*> segments;  // by their id
  std::vector<LevelEditor::PaletteItem> paletteItems;
  std::vector<LevelEditor::SegmentsGroup> segmentsGroups;
  std::vector<std::vector<Segment*>> unitedSegments;  // sets that share one outline

  bool CanUnpack() const;  // false: its data is missing or damaged
  void Unpack() override;
  PackedSegmentedImage2 Pack() const;  // the data again
  const std::vector<Color>& GetColors() const { return colorList; }
  Vec2 GetSize() const { return Object().Size(); }
  // Numbers show one after the other as the player zooms in, the largest first.
  void SetUpVisibilityDistances();

private:
  std::vector<Color> colorList;
  Segment& CreateSegment(const PackedSegmentData2& data, const Node& number);
  void NumberColors();  // of a picture without palettes, in the order of its list
  void UniteOutlines();
};

}  // namespace painting
