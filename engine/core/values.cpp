/*
 * Lists the fields of the plain value types and the names of the eases for reflection, and gives
 * four types a text form of their own. FindTextForm hands out a pair of functions for such a type,
 * one that reads the text and one that writes it. The readers build on Numbers and, for gradients,
 * on ParseColor; what does not fit goes to Refuse with a description of what was expected. The
 * writers choose the short form where it reads back as the same value, except that gradients are
 * rounded first.
 */
#include <array>
#include <charconv>
#include <cmath>
#include <stdexcept>

#include "engine/core/convert.h"
#include "engine/core/curve.h"
#include "engine/core/format.h"

// The plain values that fields hold, and those texts of theirs that are more than numbers.
namespace engine {

REFLECT(Vec2, void, x, y)
REFLECT(Vec3, void, x, y, z)
REFLECT(Vec4, void, x, y, z, w)
REFLECT(Int2, void, x, y)
REFLECT(Int3, void, x, y, z)
REFLECT(Quat, void, x, y, z, w)
REFLECT(Color, void, r, g, b, a)
REFLECT(Rect, void, x, y, width, height)
REFLECT(Bounds, void, min, max)
REFLECT(Ray, void, origin, direction)
REFLECT(Curve::Key, void, time, value, in, out)
REFLECT(Curve, void, keys)
REFLECT(Gradient::ColorKey, void, time, color)
REFLECT(Gradient::AlphaKey, void, time, alpha)
REFLECT(Gradient, void, colors, alphas)
REFLECT_ENUM(Ease, Default, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic,
             InOutCubic, InQuart, OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo,
             InCirc, OutCirc, InOutCirc, InElastic, OutElastic, InOutElastic, InBack, OutBack, InOutBack, InBounce,
             OutBounce, InOutBounce, Flash, InFlash, OutFlash, InOutFlash)

namespace {

using detail::Refuse;

// Each piece between commas must be a number. There is at least one piece, so an empty text goes
// to Parse, too, and does not simply give an empty list.
std::vector<float> Numbers(std::string_view text) {
  std::vector<float> numbers;
  for (;;) {
    auto comma = text.find(',');
    numbers.push_back(Parse<float>(text.substr(0, comma)));
    if (comma == text.npos) return numbers;
    text.remove_prefix(comma + 1);
  }
}

Color ParseColor(std::string_view text) {
  constexpr std::string_view expected = "a colour like #FF8800, #FF880080 or 1,0.5,0,1";
  if (!text.starts_with('#')) {
    auto n = Numbers(text);
    if (n.size() != 4) Refuse(expected, text);
    return {n[0], n[1], n[2], n[3]};
  }
  std::string digits(text.substr(1));
  // Short forms grow to eight digits: F80 becomes FF8800 and then FF8800FF, which is opaque. Four
  // digits are not widened and fail the check of the size below.
  if (digits.size() == 3) digits = {digits[0], digits[0], digits[1], digits[1], digits[2], digits[2]};
  if (digits.size() == 6) digits += "FF";
  std::uint32_t bytes = 0;
  auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), bytes, 16);
  // from_chars stops without an error at the first character that is no hex digit, so the end has
  // to be compared as well: 12345G78 would otherwise pass as 12345.
  if (digits.size() != 8 || error != std::errc() || end != digits.data() + 8) Refuse(expected, text);
  auto part = [&](int shift) { return static_cast<float>(bytes >> shift & 255) / 255.f; };
  return {part(24), part(16), part(8), part(0)};
}

std::string ColorText(Color color) {
  std::string text = "#";
  for (float part : {color.r, color.g, color.b, color.a}) {
    float byte = std::round(part * 255);
    // Hex digits are used only if they give back exactly the same number. 0.5 * 255 rounds to 128,
    // and 128 / 255 is not 0.5, so such a colour is written as four numbers. The negated
    // comparison also catches NaN before it is cast to int.
    if (!(byte >= 0 && byte <= 255) || byte / 255.f != part) return ToText(Vec4{color.r, color.g, color.b, color.a});
    for (int digit : {static_cast<int>(byte) / 16, static_cast<int>(byte) % 16}) text += "0123456789ABCDEF"[digit];
  }
  return color.a == 1 ? text.substr(0, 7) : text;
}

Quat ParseQuat(std::string_view text) {
  auto n = Numbers(text);
  if (n.size() == 1) return Quat::Euler({0, 0, n[0]});
  if (n.size() == 3) return Quat::Euler({n[0], n[1], n[2]});
  if (n.size() == 4) return {n[0], n[1], n[2], n[3]};
  // No return follows, so Refuse must not come back to its caller.
  Refuse("an angle, three angles or x,y,z,w", text);
}

Curve ParseCurve(std::string_view text) {
  // The name of an ease wins; anything else is read as a list of keys.
  if (auto ease = EnumValueOf(typeid(Ease), text)) return Curve::Of(static_cast<Ease>(*ease));
  std::vector<Vec2> points;
  std::vector<Curve::Key> keys;
  for (auto& key : Parse<std::vector<std::string>>(text)) {
    auto n = Numbers(key);
    if (n.size() == 2) points.push_back({n[0], n[1]});
    else if (n.size() == 4) keys.push_back({n[0], n[1], n[2], n[3]});
    else Refuse("time,value or time,value,slope,slope", key);
  }
  if (!points.empty() && !keys.empty()) Refuse("slopes for all keys or for none", text);
  // Equal times pass, as only a step backwards counts as out of order. One of the two lists is
  // empty here, and an empty one is sorted.
  if (!std::ranges::is_sorted(points, {}, &Vec2::x) || !std::ranges::is_sorted(keys, {}, &Curve::Key::time))
    Refuse("keys in the order of their times", text);
  return points.empty() ? Curve{std::move(keys)} : Curve::Through(std::move(points));
}

std::string CurveText(const Curve& curve) {
  std::vector<Vec2> points;
  for (auto& key : curve.keys) points.push_back({key.time, key.value});
  // Keys without slopes are written only if Through would compute the very same slopes from them;
  // otherwise reading the text back would change the curve.
  return !points.empty() && Curve::Through(points) == curve ? ToText(points) : ToText(curve.keys);
}

Gradient ParseGradient(std::string_view text) {
  Gradient gradient;
  for (auto rest = text; !rest.empty();) {
    // Commas part the keys here, so a colour must have its # form: 1,0,0,1 would be torn into four
    // keys.
    auto comma = rest.find(',');
    auto key = Parse<std::vector<std::string>>(rest.substr(0, comma));
    if (key.size() != 2) Refuse("a time and a colour, as in 0 #FFF, 1 #000", rest.substr(0, comma));
    float time = Parse<float>(key[0]);
    auto color = ParseColor(key[1]);
    gradient.colors.push_back({time, color});
    // Both lists get the same times, which is why the check of the order below looks at the
    // colours alone.
    gradient.alphas.push_back({time, color.a});
    rest = comma == rest.npos ? "" : rest.substr(comma + 1);
  }
  if (!std::ranges::is_sorted(gradient.colors, {}, &Gradient::ColorKey::time))
    Refuse("keys in the order of their times", text);
  return gradient;
}

// With a key at each time that has one of either kind, and colours in steps of a 255th.
std::string GradientText(const Gradient& gradient) {
  std::vector<float> times;
  for (auto& key : gradient.colors) times.push_back(key.time);
  for (auto& key : gradient.alphas) times.push_back(key.time);
  // unique drops only neighbours that are equal, so the times must be sorted first. Colours at 0
  // and 1 with an alpha at 0.5 give three keys.
  std::ranges::sort(times);
  times.erase(std::unique(times.begin(), times.end()), times.end());
  std::string text;
  for (float time : times) {
    Color color = gradient.At(time);
    // Puts each part on a step that ColorText can write in hex. Its other form has commas, which
    // ParseGradient would take for the ends of keys.
    for (float* part : {&color.r, &color.g, &color.b, &color.a}) *part = std::round(Clamp01(*part) * 255) / 255.f;
    text += (text.empty() ? "" : ", ") + NumberText(time) + " " + ColorText(color);
  }
  return text;
}

// The functions are template arguments, so the lambdas capture nothing and each type has one
// constant form. The void pointers must point to a T, since nothing checks that here.
template <class T, T (*parse)(std::string_view), auto text>
constexpr detail::TextForm form{[](void* value, std::string_view from) { *static_cast<T*>(value) = parse(from); },
                                [](const void* value) { return std::string(text(*static_cast<const T*>(value))); }};

}  // namespace

const detail::TextForm* detail::FindTextForm(const std::type_info& type) {
  if (type == typeid(Color)) return &form<Color, ParseColor, ColorText>;
  if (type == typeid(Quat))
    return &form<Quat, ParseQuat, [](const Quat& q) { return ToText(Vec4{q.x, q.y, q.z, q.w}); }>;
  if (type == typeid(Curve)) return &form<Curve, ParseCurve, CurveText>;
  if (type == typeid(Gradient)) return &form<Gradient, ParseGradient, GradientText>;
  return nullptr;
}

}  // namespace engine
