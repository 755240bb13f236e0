/*
 * Turns the text of an SVG into filled, closed shapes on the canvas, and what is wrong with it
 * into faults with a line number. A Reader walks down the elements, and each starts from a copy of
 * the look around it and adds its own fill, drying time and transform. For a shape, a Pen brings
 * the points onto the canvas and flattens curves into rings, while Words takes names and numbers
 * out of the attributes. Errors are thrown as the end of a sentence, such as "is empty", and the
 * Reader puts the subject in front. The canvas must be fitted first, since transforms and the
 * places in messages rest on it.
 */
#include "tools/picture/drawing.h"

#include <fmt/format.h>

#include <charconv>
#include <cmath>
#include <pugixml.hpp>
#include <stdexcept>

#include "engine/core/convert.h"
#include "engine/core/text.h"

namespace painting {
namespace {

// The points are counted over the whole drawing, not shape by shape, because the pens share one
// counter. The levels are groups within groups and keep the recursion of ReadGroup bounded.
constexpr int MostPoints = 200'000, MostShapes = 5'000, MostLevels = 100;
constexpr std::size_t MostBytes = 32 << 20;
constexpr double Smooth = .015;  // how far a line may leave its curve, on the canvas
// In canvas units after all transforms, and checked for x and y separately.
constexpr double Farthest = 8000;

struct Place {
  double x = 0, y = 0;
  Place operator+(Place b) const { return {x + b.x, y + b.y}; }
  Place operator-(Place b) const { return {x - b.x, y - b.y}; }
  Place operator*(double by) const { return {x * by, y * by}; }
};
double Size(Place p) { return std::hypot(p.x, p.y); }

// x' = a x + c y + e, y' = b x + d y + f
struct Transform {
  // Starts as the transform that changes nothing, so products can be built up from it.
  double a = 1, b = 0, c = 0, d = 1, e = 0, f = 0;
  Place operator()(Place p) const { return {a * p.x + c * p.y + e, b * p.x + d * p.y + f}; }
  // The right one meets the point first: (s * t)(p) is s(t(p)). So what is around an element
  // stands on the left and its own transform on the right.
  Transform operator*(const Transform& t) const {
    return {a * t.a + c * t.b, b * t.a + d * t.b,     a * t.c + c * t.d,
            b * t.c + d * t.d, a * t.e + c * t.f + e, b * t.e + d * t.f + f};
  }
};

// Reads words and numbers as paths, transforms and lists of points have them: "M1-2.5.5,3e2".
class Words {
public:
  // Keeps a view and copies nothing, so the text must outlive the reader.
  explicit Words(std::string_view text) : rest(text) {}
  bool IsOver() {
    Skip();
    return rest.empty();
  }
  // Takes the letter when there is one. 0 also comes back at the end of the text, so callers ask
  // IsOver first.
  char Letter() {  // 0 when a number follows
    Skip();
    if (rest.empty() || !std::isalpha(static_cast<unsigned char>(rest[0]))) return 0;
    char letter = rest[0];
    rest.remove_prefix(1);
    return letter;
  }
  // Gives what stands before the end character and takes that character away too, so the next read
  // begins behind it.
  std::string_view Until(char end) {
    Skip();
    auto at = rest.find(end);
    if (at == rest.npos) throw std::runtime_error(fmt::format("has no \"{}\" after \"{}\"", end, rest.substr(0, 20)));
    auto word = rest.substr(0, at);
    rest.remove_prefix(at + 1);
    return word;
  }
  double Number() {
    Skip();
    // from_chars takes a minus but no plus, so the plus has to go first.
    if (rest.starts_with('+')) rest.remove_prefix(1);
    double number = 0;
    // Stops at the first character that cannot belong to the number, which is what splits
    // "1-2.5.5" into 1, -2.5 and .5 without separators.
    auto [end, error] = std::from_chars(rest.data(), rest.data() + rest.size(), number);
    // from_chars also accepts "inf" and "nan", so a successful read is not enough.
    if (error != std::errc() || !std::isfinite(number))
      throw std::runtime_error(rest.empty() ? "ends in the middle"
                                            : fmt::format("has no number at \"{}\"", rest.substr(0, 20)));
    rest.remove_prefix(end - rest.data());
    return number;
  }
  bool Flag() {  // "01" are two
    Skip();
    if (!rest.starts_with('0') && !rest.starts_with('1'))
      throw std::runtime_error("has a flag that is neither 0 nor 1");
    // Takes a single character: in "0110" the two flags are 0 and 1, and the 10 is left as the
    // next number.
    bool flag = rest[0] == '1';
    rest.remove_prefix(1);
    return flag;
  }
  Place Point() {
    // x is read in a statement of its own, so that it surely comes before y.
    double x = Number();
    return {x, Number()};
  }

private:
  std::string_view rest;
  void Skip() {
    while (!rest.empty() && (std::isspace(static_cast<unsigned char>(rest[0])) || rest[0] == ','))
      rest.remove_prefix(1);
  }
};

// Multiplies the list from left to right, so its last entry meets the point first: "translate(10)
// scale(2)" takes 3,0 to 6,0 and then to 16,0.
Transform ReadTransform(std::string_view text) {
  Transform all;
  for (Words words(text); !words.IsOver();) {
    auto name = words.Until('(');
    while (name.ends_with(' ')) name.remove_suffix(1);
    std::vector<double> n;
    for (Words numbers(words.Until(')')); !numbers.IsOver();) n.push_back(numbers.Number());
    // The count is kept before the padding, as it tells "scale(2)", which is the same both ways,
    // from "scale(2 0)".
    auto count = n.size();
    // Numbers left out become 0: "translate(5)" moves by 5,0 and "rotate(90)" turns about 0,0.
    n.resize(6);
    // Worked out for whatever name came, but only the rotation and the skews use it, with degrees
    // turned into radians.
    double turn = n[0] * Pi / 180, sin = std::sin(turn), cos = std::cos(turn);
    if (name == "matrix" && count == 6) all = all * Transform{n[0], n[1], n[2], n[3], n[4], n[5]};
    else if (name == "translate" && count >= 1) all = all * Transform{1, 0, 0, 1, n[0], n[1]};
    else if (name == "scale" && count >= 1) all = all * Transform{n[0], 0, 0, count > 1 ? n[1] : n[0], 0, 0};
    else if (name == "rotate" && count >= 1)
      all = all * Transform{1, 0, 0, 1, n[1], n[2]} * Transform{cos, sin, -sin, cos, 0, 0} *
            Transform{1, 0, 0, 1, -n[1], -n[2]};
    else if (name == "skewX" && count == 1) all = all * Transform{1, 0, std::tan(turn), 1, 0, 0};
    else if (name == "skewY" && count == 1) all = all * Transform{1, std::tan(turn), 0, 1, 0, 0};
    else throw std::runtime_error(fmt::format("has an unknown transform \"{}\"", name.substr(0, 20)));
  }
  return all;
}

// Lines and curves on the canvas, as closed rings of points.
class Pen {
public:
  // Both are held by reference: the transform must outlive the pen, and each point put down lowers
  // the caller's count.
  Pen(const Transform& place, int& room) : place(place), room(room) {}
  std::vector<std::vector<Vec2>> rings;

  // Ends the ring before, which must be back at its start by now. No point is put yet, so a move
  // with nothing drawn after it leaves no ring.
  void Move(Place to) {
    End(false);
    start = at = to;
  }
  // The pen's own position stays in the units of the drawing; only the point that is added is on
  // the canvas.
  void Line(Place to) { Add(place(at = to)); }
  void Curve(Place one, Place two, Place to) {
    // The control points are transformed before the curve is split, so that Smooth is measured on
    // the canvas however much the drawing is scaled.
    Place a = place(at), b = place(one), c = place(two), d = place(to);
    // How far the control points are from being evenly spaced on a line. 0 means that one straight
    // line will do.
    double bend = std::max(Size(a - b * 2 + c), Size(b - c * 2 + d));
    // With n steps a cubic leaves its chords by at most .75 * bend / n², solved here for n. A bend
    // of 3 gives the root of 150, about 12.2, so 13 steps.
    double steps = std::ceil(std::sqrt(bend * .75 / Smooth));
    // Asked before the loop, so that a huge curve costs no time. Written with a negation so that a
    // NaN fails as well.
    if (!(steps <= room)) throw std::runtime_error("has too many points");
    for (double i = 1; i < steps; ++i) {
      double t = i / steps, s = 1 - t;
      Add(a * (s * s * s) + b * (3 * s * s * t) + c * (3 * s * t * t) + d * (t * t * t));
    }
    // The end is put exactly instead of being calculated at t = 1, and this also moves the pen
    // there.
    Line(to);
  }
  // Writes the curve as a cubic, with its controls two thirds of the way to the single one: 0,0 by
  // 3,3 to 6,0 gets the controls 2,2 and 4,2.
  void Quadratic(Place one, Place to) { Curve(at + (one - at) * (2 / 3.), to + (one - to) * (2 / 3.), to); }
  // The ways from one point of an ellipse to another, as SVG has them.
  void Arc(Place radius, double angle, bool isLong, bool isClockwise, Place to) {
    radius = {std::abs(radius.x), std::abs(radius.y)};
    // Without a radius or a distance the divisions below would be by 0, so a line takes the arc's
    // place. A full ellipse therefore needs two arcs.
    if (radius.x == 0 || radius.y == 0 || Size(to - at) == 0) return Line(to);
    double sin = std::sin(angle * Pi / 180), cos = std::cos(angle * Pi / 180);
    Transform turn{cos, sin, -sin, cos, 0, 0}, back{cos, -sin, sin, cos, 0, 0};
    // Where the ellipse is a circle of radius 1.
    auto flat = [&](Place p) {
      p = back(p);
      return Place{p.x / radius.x, p.y / radius.y};
    };
    Place a = flat(at), b = flat(to), half = (b - a) * .5;
    double apart = Size(half);
    // The ends are too far apart for the ellipse, which then grows until it just reaches. With
    // radius 5 and ends 20 apart, half the way is 2 radii, so the radius becomes 10 and the scaled
    // points shrink by half.
    if (apart > 1) {
      radius = radius * apart;
      a = a * (1 / apart);
      b = b * (1 / apart);
      half = half * (1 / apart);
      apart = 1;
    }
    // The middle lies on the line across the chord, on one side or the other depending on the two
    // flags. Rounding could bring the root slightly below 0, hence the max.
    double off = std::sqrt(std::max(0., 1 / (apart * apart) - 1)) * (isLong == isClockwise ? -1 : 1);
    Place middle = (a + b) * .5 + Place{-half.y, half.x} * off;
    double from = std::atan2(a.y - middle.y, a.x - middle.x), sweep = std::atan2(b.y - middle.y, b.x - middle.x) - from;
    // The difference of two angles may go the wrong way round. A full turn brings it to the wanted
    // direction; growing angles are clockwise because y points down in the drawing.
    if (isClockwise && sweep < 0) sweep += 2 * std::acos(-1);
    if (!isClockwise && sweep > 0) sweep -= 2 * std::acos(-1);
    // Pieces of at most 1.6 radians, a little over a quarter turn, so that rounding does not split
    // an exact quarter in two. Half a circle gives two pieces.
    int parts = static_cast<int>(std::ceil(std::abs(sweep) / 1.6));
    // How far the controls lie along the tangents for a cubic to follow the circle, about .552 for
    // a quarter turn. The max avoids a division by 0 when there are no parts.
    double step = sweep / std::max(parts, 1), reach = 4 / 3. * std::tan(step / 4);
    for (int i = 0; i < parts; ++i) {
      auto on = [&](double angle, double ahead) {
        Place p = middle + Place{std::cos(angle), std::sin(angle)} + Place{-std::sin(angle), std::cos(angle)} * ahead;
        // Undoes what flat did, in the opposite order: first the radii, then the angle.
        return turn(Place{p.x * radius.x, p.y * radius.y});
      };
      double start = from + step * i;
      // The last piece ends at the given point itself, so that rounding does not leave a gap
      // there.
      Curve(on(start, reach), on(start + step, -reach), i + 1 < parts ? on(start + step, 0) : to);
    }
  }
  void Close() {
    // The pen goes back to the start, so a line that follows without a move begins a new ring from
    // that same point.
    End(true);
    at = start;
  }
  // A ring that nobody has closed must at least return to its start.
  void End(bool isClosed) {
    // Nothing was drawn since the last move or close, so there is neither a ring to keep nor a gap
    // to complain about.
    if (ring.empty()) return;
    // The gap is judged on the canvas, where .1 is hardly seen, but told in the units of the
    // drawing, where it has to be mended.
    if (Place open = at - start; !isClosed && Size(place(at) - place(start)) > .1)
      throw std::runtime_error(
          fmt::format("is not closed: it begins at {:.6g},{:.6g} and ends {:.6g} away", start.x, start.y, Size(open)));
    rings.push_back(std::move(ring));
    ring.clear();
  }

  Place at, start;

private:
  const Transform& place;
  int& room;
  std::vector<Vec2> ring;

  void Add(Place p) {
    // The start is put only once something is drawn from it.
    if (ring.empty()) Put(place(start));
    Put(p);
  }
  void Put(Place p) {
    if (--room < 0) throw std::runtime_error("has too many points");
    // The negation catches NaN too, for which both comparisons are false.
    if (!(std::abs(p.x) < Farthest && std::abs(p.y) < Farthest))
      throw std::runtime_error("reaches far outside the drawing");
    ring.push_back({static_cast<float>(p.x), static_cast<float>(p.y)});
  }
};

// Goes through the commands one by one; a command without a letter repeats the one before. Throws
// when the text is malformed or a ring stays open.
void DrawPath(Pen& pen, std::string_view text) {
  Words words(text);
  char command = 0;
  Place control;  // of the curve before, for those that go on smoothly
  char before = 0;
  while (!words.IsOver()) {
    if (char letter = words.Letter()) command = letter;
    else if (command == 0 || command == 'Z' || command == 'z') throw std::runtime_error("does not begin with M");
    if (before == 0 && command != 'M' && command != 'm') throw std::runtime_error("does not begin with M");
    bool isRelative = std::islower(command);
    // Taken once for each command, so all points of a relative curve count from where the curve
    // begins, not from one another.
    Place from = isRelative ? pen.at : Place{};
    auto point = [&] { return from + words.Point(); };
    char kind = static_cast<char>(std::toupper(command));
    // Where a smooth curve goes on from one of its kind.
    auto opposite = [&](char same) { return before == same ? pen.at * 2 - control : pen.at; };
    switch (kind) {
      case 'M':
        pen.Move(point());
        command = isRelative ? 'l' : 'L';  // for the points that follow
        break;
      case 'L': pen.Line(point()); break;
      case 'H': pen.Line({from.x + words.Number(), pen.at.y}); break;
      case 'V': pen.Line({pen.at.x, from.y + words.Number()}); break;
      case 'C':
      case 'S': {
        Place one = kind == 'C' ? point() : opposite('C');
        // Each point is read in its own statement, because the order in which arguments of a call
        // are evaluated is not fixed.
        control = point();
        pen.Curve(one, control, point());
        // S counts as C from here on, and T as Q below, so that several smooth curves can follow
        // one another.
        kind = 'C';
        break;
      }
      case 'Q':
      case 'T':
        control = kind == 'Q' ? point() : opposite('Q');
        pen.Quadratic(control, point());
        kind = 'Q';
        break;
      case 'A': {
        Place radius = words.Point();
        double angle = words.Number();
        bool isLong = words.Flag(), isClockwise = words.Flag();
        pen.Arc(radius, angle, isLong, isClockwise, point());
        break;
      }
      case 'Z': pen.Close(); break;
      default: throw std::runtime_error(fmt::format("has an unknown command \"{}\"", command));
    }
    before = kind;
  }
  pen.End(false);
}

// The part of a family of colour names that people type by hand.
constexpr std::pair<std::string_view, std::string_view> ColorNames[] = {
    {"black", "#000"},   {"white", "#FFF"},    {"red", "#F00"},       {"lime", "#0F0"},      {"blue", "#00F"},
    {"yellow", "#FF0"},  {"cyan", "#0FF"},     {"magenta", "#F0F"},   {"aqua", "#0FF"},      {"fuchsia", "#F0F"},
    {"gray", "#808080"}, {"grey", "#808080"},  {"silver", "#C0C0C0"}, {"maroon", "#800000"}, {"green", "#008000"},
    {"navy", "#000080"}, {"olive", "#808000"}, {"purple", "#800080"}, {"teal", "#008080"},   {"orange", "#FFA500"},
    {"pink", "#FFC0CB"}, {"brown", "#A52A2A"}};

// Gives nothing for whatever is no plain colour, such as "none", a gradient or a name outside the
// table, and leaves the complaint to the caller. Names must be in lower case.
std::optional<Color> ReadColor(std::string_view text) {
  try {
    if (text.starts_with("rgb(") && text.ends_with(')')) {
      Words numbers(text.substr(4, text.size() - 5));
      auto part = [&] { return static_cast<float>(std::clamp(numbers.Number() / 255, 0., 1.)); };
      // The braces matter: they make the three parts be read from left to right.
      Color color{part(), part(), part()};
      return numbers.IsOver() ? std::optional(color) : std::nullopt;
    }
    auto known = std::ranges::find(ColorNames, text, &std::pair<std::string_view, std::string_view>::first);
    if (known != std::end(ColorNames)) text = known->second;
    if (text.starts_with('#') && (text.size() == 4 || text.size() == 7)) return Parse<Color>(text);
  } catch (const std::exception&) {}
  return std::nullopt;
}

// What elements have from those around them.
struct Look {
  std::string fill = "black", rule = "nonzero", stroke = "none";
  // Once set it stays set for everything inside, as nothing further in turns it off.
  bool isSeeThrough = false;
  DryingTime time;
  Transform place;
};

// From the style of an element, or else its attribute.
std::string Value(pugi::xml_node node, std::string_view name) {
  // The first entry with this name wins. An attribute counts only if the style has no such entry,
  // and the result is empty if neither exists.
  for (std::string_view style = node.attribute("style").value(); !style.empty();) {
    auto part = style.substr(0, style.find(';'));
    // The last entry may lack its semicolon, so no more is removed than is left.
    style.remove_prefix(std::min(part.size() + 1, style.size()));
    if (auto colon = part.find(':'); colon != part.npos && Trim(part.substr(0, colon)) == name)
      return std::string(Trim(part.substr(colon + 1)));
  }
  return std::string(Trim(node.attribute(std::string(name).c_str()).value()));
}

}  // namespace

class Reader {
public:
  Reader(Drawing& drawing, std::string_view svg) : drawing(drawing), text(svg) {}

  void Read() {
    if (text.size() > MostBytes) return Report({}, "the file is too large");
    pugi::xml_document document;
    // load_buffer parses a copy, so the text stays as it was and LineAt can still count its lines.
    auto result = document.load_buffer(text.data(), text.size());
    if (!result) {
      drawing.Faults.push_back({LineAt(result.offset), fmt::format("the file is broken: {}", result.description())});
      return;
    }
    auto root = document.document_element();
    if (root.name() != std::string_view("svg")) return Report(root, "the file is no SVG");
    try {
      Look look;
      look.place = FitToCanvas(root);
      ReadHead(root);
      ReadLook(root, look);
      ReadGroup(root, look, 0);
      if (drawing.Shapes.empty() && drawing.Faults.empty()) Report(root, "the drawing is empty");
    } catch (const std::exception& error) {
      // Only errors of the root itself arrive here; those of the elements inside are reported in
      // ReadGroup.
      Report(root, fmt::format("the drawing {}", error.what()));
    }
  }

private:
  Drawing& drawing;
  std::string_view text;
  int room = MostPoints;
  std::map<std::string, int> numbers;  // of elements without an id

  int LineAt(std::ptrdiff_t offset) const {
    offset = std::clamp<std::ptrdiff_t>(offset, 0, static_cast<std::ptrdiff_t>(text.size()));
    return 1 + static_cast<int>(std::count(text.begin(), text.begin() + offset, '\n'));
  }
  void Report(pugi::xml_node node, std::string what) {
    drawing.Faults.push_back({node ? LineAt(node.offset_debug()) : 0, std::move(what)});
  }

  // Puts the middle of the picture at 0,0 and turns y upwards: with the viewBox "0 0 200 100" the
  // point 100,50 goes to 0,0 and 100,0 to 0,50 times the scale. Also stores what Drawing::Place
  // needs to go back.
  Transform FitToCanvas(pugi::xml_node root) {
    double x = 0, y = 0, width, height;
    if (Words box(root.attribute("viewBox").value()); !box.IsOver()) {
      x = box.Number();
      y = box.Number();
      width = box.Number();
      height = box.Number();
    } else {
      width = root.attribute("width").as_double();
      height = root.attribute("height").as_double();
    }
    if (!(width > 0 && height > 0 && width < 1e9 && height < 1e9))
      throw std::runtime_error("has no size: its viewBox says which part is the picture");
    Rect canvas = Drawing::Canvas;
    // The smaller ratio, so that the whole picture fits and keeps its proportions.
    double scale = std::min(canvas.width / width, canvas.height / height);
    drawing.scale = static_cast<float>(scale);
    drawing.middle = {static_cast<float>(x + width / 2), static_cast<float>(y + height / 2)};
    return {scale, 0, 0, -scale, -scale * (x + width / 2), scale * (y + height / 2)};
  }

  void ReadHead(pugi::xml_node root) {
    drawing.Title = Trim(root.child("title").text().get());
    if (auto rarity = root.attribute("data-rarity")) drawing.Rarity = rarity.value();
    if (!std::ranges::count(std::array{"Common", "Rare", "Legendary"}, drawing.Rarity))
      Report(root, fmt::format("the drawing's rarity \"{}\" is unknown: Common, Rare or Legendary", drawing.Rarity));
  }

  static void ReadLook(pugi::xml_node node, Look& look) {
    for (auto [name, value] : {std::pair{"fill", &look.fill}, {"fill-rule", &look.rule}, {"stroke", &look.stroke}})
      if (auto own = Value(node, name); !own.empty() && own != "inherit") *value = own;
    // The element's own transform goes to the right, so it applies before those of the groups
    // around it.
    if (auto own = Value(node, "transform"); !own.empty()) look.place = look.place * ReadTransform(own);
    for (auto name : {"opacity", "fill-opacity"})
      if (auto own = Value(node, name); !own.empty() && Words(own).Number() < 1) look.isSeeThrough = true;
    if (auto own = node.attribute("data-dry")) {
      Words seconds(own.value());
      auto next = [&] { return static_cast<int>(std::clamp(seconds.Number(), 0., 3600.)); };
      // One number sets both times and a second replaces the easy one: "20 8" gives 20 and 8.
      // Fractions are cut off.
      look.time.Usual = look.time.Easy = next();
      if (!seconds.IsOver()) look.time.Easy = next();
    }
  }

  // Whether there was a shape.
  bool ReadGroup(pugi::xml_node group, const Look& around, int level) {
    bool found = false;
    for (auto node : group.children()) {
      std::string_view kind = node.name();
      if (node.type() != pugi::node_element || kind.find(':') != kind.npos) continue;  // those of drawing programs
      if (std::ranges::count(std::array{"title", "desc", "metadata", "defs"}, kind)) continue;
      if (Value(node, "display") == "none") continue;
      std::string id = node.attribute("id").value();
      auto name =
          fmt::format("{} {}", kind, id.empty() ? std::to_string(++numbers[std::string(kind)]) : '"' + id + '"');
      try {
        // A copy, so that what this element sets does not reach its siblings.
        Look look = around;
        ReadLook(node, look);
        if (kind == "g") {
          if (level == MostLevels) throw std::runtime_error("is nested too deeply");
          if (ReadGroup(node, look, level + 1)) found = true;
          else if (!Value(node, "fill").empty())
            throw std::runtime_error(fmt::format("has a colour that no shape uses: {}", look.fill));
        } else {
          // Set before the shape is read, so that one that fails there does not also make its
          // group complain about an unused colour.
          found = true;
          ReadShape(node, look, name);
        }
      } catch (const std::exception& error) {
        // Reported here, inside the loop, so that one broken element does not hide the faults of
        // the next.
        Report(node, fmt::format("{} {}", name, error.what()));
        // True, so that the group around does not add a complaint about its colour.
        if (drawing.Faults.size() >= 100 || room < 0) return true;
      }
    }
    return found;
  }

  void ReadShape(pugi::xml_node node, const Look& look, const std::string& name) {
    std::string_view kind = node.name();
    Pen pen(look.place, room);
    auto number = [&](const char* attribute) {
      std::string_view value = node.attribute(attribute).value();
      // A missing attribute counts as 0, while one that holds no number throws.
      return value.empty() ? 0 : Words(value).Number();
    };
    auto ellipse = [&](Place middle, Place radius) {
      if (!(radius.x > 0 && radius.y > 0)) throw std::runtime_error("is empty");
      pen.Move(middle - Place{radius.x, 0});
      pen.Arc(radius, 0, false, true, middle + Place{radius.x, 0});
      pen.Arc(radius, 0, false, true, middle - Place{radius.x, 0});
      pen.Close();
    };
    if (kind == "path") {
      DrawPath(pen, node.attribute("d").value());
    } else if (kind == "polygon" || kind == "polyline") {
      Words words(node.attribute("points").value());
      for (bool isFirst = true; !words.IsOver(); isFirst = false)
        if (isFirst) pen.Move(words.Point());
        else pen.Line(words.Point());
      pen.End(kind == "polygon");
    } else if (kind == "circle") {
      ellipse({number("cx"), number("cy")}, {number("r"), number("r")});
    } else if (kind == "ellipse") {
      ellipse({number("cx"), number("cy")}, {number("rx"), number("ry")});
    } else if (kind == "rect") {
      DrawRectangle(pen, {number("x"), number("y")}, {number("width"), number("height")},
                    {number(node.attribute("rx") ? "rx" : "ry"), number(node.attribute("ry") ? "ry" : "rx")});
    } else {
      throw std::runtime_error("is unknown: a picture is made of closed shapes");
    }
    // Must come before the checks below, since fail takes the place for its message from the first
    // ring.
    if (pen.rings.empty()) throw std::runtime_error("is empty");
    auto fail = [&](std::string_view what) {
      throw std::runtime_error(fmt::format("{} {}", what, drawing.Place(Contour(pen.rings[0]).Bounds.Center())));
    };
    auto color = ReadColor(look.fill);
    if (!color) fail(fmt::format("has no plain colour like #FF8800 but \"{}\"", look.fill.substr(0, 40)));
    if (look.stroke != "none") fail("has a stroke, make it a shape or take it off,");
    if (look.isSeeThrough) fail("is not opaque");
    if (drawing.Shapes.size() == MostShapes) {
      // Tells ReadGroup to stop, as if the points had run out.
      room = -1;
      fail("is one too many");
    }
    drawing.Shapes.push_back(
        {name, LineAt(node.offset_debug()), *color, {std::move(pen.rings), look.rule == "evenodd"}, look.time});
  }

  static void DrawRectangle(Pen& pen, Place from, Place size, Place round) {
    if (!(size.x > 0 && size.y > 0)) throw std::runtime_error("is empty");
    // A radius reaches at most half the side: 10 by 4 with only rx="3" gets 3 and 2. With radii of
    // 0 the arcs become lines to where the pen already is, so corners appear twice.
    round = {std::clamp(round.x, 0., size.x / 2), std::clamp(round.y, 0., size.y / 2)};
    Place to = from + size;
    pen.Move({from.x + round.x, from.y});
    pen.Line({to.x - round.x, from.y});
    pen.Arc(round, 0, false, true, {to.x, from.y + round.y});
    pen.Line({to.x, to.y - round.y});
    pen.Arc(round, 0, false, true, {to.x - round.x, to.y});
    pen.Line({from.x + round.x, to.y});
    pen.Arc(round, 0, false, true, {from.x, to.y - round.y});
    pen.Line({from.x, from.y + round.y});
    pen.Arc(round, 0, false, true, {from.x + round.x, from.y});
    pen.Close();
  }
};

Drawing::Drawing(std::string_view svg) { Reader(*this, svg).Read(); }

// The way back from the canvas to the units of the drawing, the reverse of FitToCanvas, so that
// people find the place in their drawing program.
std::string Drawing::Place(Vec2 point) const {
  return fmt::format("at {:.0f},{:.0f}", middle.x + point.x / scale, middle.y - point.y / scale);
}

}  // namespace painting
