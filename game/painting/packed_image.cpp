#include "game/painting/packed_image.h"

namespace painting {

REFLECT(PackedContour, void, Points)
REFLECT(PackedMeshData2, void, Position, PackedPolygon, SortingOrder)
REFLECT(PackedSegmentData2, void, Shape, Color, OriginalColor, TextPosition, TextScale, Area)
REFLECT(PackedPaletteData, void, id, segments, mainColors)
REFLECT(SegmentsGroupData, void, id, paletteId, segments)
REFLECT(UnitedSegmentsData, void, Segments)
REFLECT(PackedSegmentedImage2, void, Segments, Palettes, Groups, colors, UnitedSegmentsData)
REFLECT(PictureInfo, void, Key, Title, Topic, Rarity, Size, SegmentsCount, Colors)
REFLECT(PictureList, void, Version, Pictures)

}  // namespace painting
