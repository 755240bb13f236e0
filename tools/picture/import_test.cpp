/*
 * Checks whole imports of small SVG texts: the wording and line of faults, that broken or huge
 * input ends in a few messages, and the segments, palettes, groups and number sizes of good
 * drawings. Draw wraps shapes in a view of 1600 by 1200, twice the canvas, so lengths halve on
 * import and 800,600 becomes the origin.
 */
#include "tools/picture/import.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "game/painting/poly_label.h"

namespace painting {
namespace {

Import Draw(std::string_view shapes) {
  return Import(fmt::format("<svg viewBox='0 0 1600 1200'>\n{}\n</svg>", shapes));
}
std::string Faults(std::string_view shapes) {
  std::string all;
  for (auto& fault : Draw(shapes).Faults) all += fmt::format("{}: {}\n", fault.Line, fault.Text);
  return all;
}

// Fills the whole view, so that it is a fault-free drawing as long as the svg around it is
// complete.
constexpr std::string_view Ground = "<path id='ground' fill='#FFF' d='M0 0H1600V1200H0Z'/>";

}  // namespace

TEST(Drawings, FaultsNameTheShapeAndItsPlace) {
  // Some numbers behind the texts: the open path ends at 800,600, which is 1000 from its start;
  // the two tall rectangles share x from 800 to 900, with its middle at 850; the circle of radius
  // 3 is 1.5 on the canvas, less than the 2 that a number needs.
  for (auto [shapes, fault] : std::initializer_list<std::pair<const char*, const char*>>{
           {"<text id='a'>Hello</text>", "2: text \"a\" is unknown: a picture is made of closed shapes\n"},
           {"<path id='a' d='M0 0H800V600'/>", "2: path \"a\" is not closed: it begins at 0,0 and ends 1000 away\n"},
           {"<path id='a' d=''/>", "2: path \"a\" is empty\n"},
           {"<path d='M0 0L9 9Q'/>", "2: path 1 ends in the middle\n"},
           {"<rect/><rect id='a' width='9' height='9' fill='url(#a)'/>",
            "2: rect 1 is empty\n2: rect \"a\" has no plain colour like #FF8800 but \"url(#a)\" at 4,4\n"},
           {"<g id='a' fill='#123456'/><circle cx='800' cy='600' r='300'/>",
            "2: g \"a\" has a colour that no shape uses: #123456\n"},
           {"<path id='a' d='M0 0H900V1200H0Z'/>\n<path id='b' d='M800 0H1600V1200H800Z'/>",
            "3: path \"b\" overlaps path \"a\" at 850,600\n"},
           {"<path d='M0 0H1600V1200H0Z'/><circle id='eye' cx='400' cy='200' r='50'/>",
            "2: circle \"eye\" overlaps path 1 at 400,200\n"},
           {"<circle id='a' cx='400' cy='200' r='3'/>", "2: circle \"a\" is too small for a number at 400,200\n"},
           {"<circle id='a' cx='2000' cy='200' r='30'/>",
            "2: circle \"a\" is too small, or lies outside the picture, at 2000,200\n"},
           {"<circle id='a' cx='1e300' cy='200' r='30'/>", "2: circle \"a\" reaches far outside the drawing\n"}})
    EXPECT_EQ(Faults(shapes), fault);
}

TEST(Drawings, BrokenAndHostileFilesEndInAMessage) {
  auto repeat = [](std::string_view text, int count) {
    std::string all;
    for (int i = 0; i < count; ++i) all += text;
    return all;
  };
  std::string tangle = "<path d='M0 0";
  // Scatters 5000 points whose lines cross very often. The largest product, 4999 * 104729, is
  // about 524 million and fits an int.
  for (int i = 0; i < 5000; ++i) tangle += fmt::format("L{} {}", i * 7919 % 1600, i * 104729 % 1200);
  // The length 4 is needed because the text begins with a zero byte, which would otherwise end it.
  for (auto& text :
       {std::string(), std::string("\0\1\2<", 4), std::string("<svg"), std::string("<html/>"), std::string("<svg/>"),
        std::string("<svg viewBox='0 0 nan 1'/>"), std::string("<svg viewBox='0 0 1600 1200'>") + std::string(Ground),
        "<svg viewBox='0 0 9 9'>" + repeat("<g>", 100'000) + repeat("</g>", 100'000) + "</svg>",
        "<svg viewBox='0 0 9 9'><path d='M0 0" + repeat("L1 1L9 9", 500'000) + "Z'/></svg>",
        "<svg viewBox='0 0 9 9'>" + repeat("<path d='M0 0H9V9Z'/>", 9'000) + "</svg>",
        "<svg viewBox='0 0 1600 1200'>" + tangle + "Z'/></svg>"}) {
    Import import(text);
    ASSERT_EQ(import.Faults.empty(), false) << text.substr(0, 100);
    // Even 9000 shapes in one place may not flood the user with messages.
    EXPECT_LE(import.Faults.size(), 101u);
  }
}

TEST(Drawings, ShapesBecomeSegmentsPalettesAndGroups) {
  // The transform puts the ground's left edge at 100 - 2 * 50 = 0 and its width at 1600. Its
  // holes, of radius 100 around 500,600 and 1100,600, are exactly the circles of the second path,
  // so nothing overlaps and no gap remains.
  auto import = Draw(R"svg(
    <title>Two suns</title>
    <g style='fill: #0000ff' transform='translate(100 0) scale(2)'>
      <path fill-rule='evenodd' d='M-50 0h800v600h-800zM150 300a50 50 0 1 1 100 0a50 50 0 1 1-100 0z
        m300 0a50 50 0 1 1 100 0a50 50 0 1 1-100 0z'/>
    </g>
    <path fill='rgb(255,255,0)' d='M400 600A100 100 0 0 1 600 600A100 100 0 0 1 400 600Z
      M1000 600A100 100 0 0 1 1200 600A100 100 0 0 1 1000 600Z'/>)svg");
  ASSERT_TRUE(import.Faults.empty()) << import.Faults[0].Text;
  EXPECT_TRUE(import.Notes.empty());
  EXPECT_EQ(import.Info.Title, "Two suns");
  auto& image = import.Image;
  ASSERT_EQ(image.Segments.size(), 3u);
  EXPECT_EQ(image.Segments[0].Shape.PackedPolygon.size(), 3u);  // with two holes
  // A radius of 100 in the drawing is 50 on the canvas; the tolerance allows for curves made of
  // straight lines.
  EXPECT_NEAR(image.Segments[1].Area, Pi * 50 * 50, 10);
  EXPECT_EQ(image.Segments[1].Shape.Position.y, 0);
  ASSERT_EQ(image.Palettes.size(), 2u);
  EXPECT_EQ(image.Palettes[1].segments, (std::vector{1, 2}));
  ASSERT_EQ(image.Groups.size(), 1u);  // one shape in two parts is painted with one tap
  EXPECT_EQ(image.Groups[0].segments, (std::vector{1, 2}));
  EXPECT_EQ(image.Groups[0].paletteId, 2);
  // Room of about 50 would give scale 2.5, so the cap applies.
  EXPECT_EQ(image.Segments[1].TextScale, MaxFontScale);
}

// The box around two digits, with the scale that a number of two digits gets.
TEST(Drawings, NumbersStayInsideTheirRegions) {
  auto import = Draw(R"(
    <path fill="#111" d="M0 0H30V1200H0Z"/><path fill="#222" d="M30 0H1600L30 50Z"/>
    <path fill="#333" d="M1600 0V1200H30V50Z"/>)");
  ASSERT_TRUE(import.Faults.empty()) << import.Faults[0].Text;
  for (auto& segment : import.Image.Segments) {
    std::vector<Contour> contours;
    for (auto& contour : segment.Shape.PackedPolygon) contours.emplace_back(contour.Points);
    Polygon polygon(std::move(contours));
    // Half the box is 25 by 15 at full size. For room r the scale is .05 r, so its corner is 29.2
    // * .05 r / 1.5 = .97 r from the middle, just inside the circle. The strip has r = 7.5 and a
    // corner 7.3 away.
    Vec2 half = Vec2{1.25f * 40, DigitHeight} / 2 * (segment.TextScale / 1.5f);
    for (Vec2 corner : {Vec2{1, 1}, Vec2{1, -1}, Vec2{-1, 1}, Vec2{-1, -1}})
      EXPECT_TRUE(polygon.IsContains(segment.TextPosition + half * corner));
  }
}

}  // namespace painting
