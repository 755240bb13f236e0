/*
 * Works out rotations, 4x4 matrices, boxes, springs and noise from plain numbers. Apart from the
 * velocity that a spring's caller passes in again, and the box that grows in place, results depend
 * on the arguments alone. Much rests on Normalized, which answers exactly zero for a vector
 * without direction; Around, LookAt and Slerp test for that before they go on. Rotations are taken
 * to have length 1, and matrices lie column by column, so m[column * 4 + row] is one cell.
 */
#include "engine/core/math.h"

#include <limits>
#include <utility>

namespace engine {
namespace {

template <class T>
T NormalizedOf(T v) {
  float length = Length(v);
  // The limit is the distance below which == calls two vectors equal, so a result that equals zero
  // can only mean there was no direction.
  return length > 1e-5f ? v / length : T{};
}

// These let Damped work on a plain float. They must stand before it: for built-in types a template
// finds only functions declared earlier.
float Dot(float a, float b) { return a * b; }
float Length(float v) { return std::abs(v); }

// Solves the spring's motion exactly over delta rather than adding up small steps, so a long frame
// stays stable. Velocity is read and written, and must be passed back unchanged on the next call.
template <class T>
T Damped(T now, T target, T& velocity, float time, float delta, float greatestSpeed) {
  // Keeps omega finite when the time is 0.
  time = std::max(time, 1e-4f);
  float omega = 2 / time, decay = std::exp(-omega * delta);
  T away = now - target;
  // Pulls as if the target were nearer. With speed 20 and time .5 the distance counts as 10 at
  // most, and omega 4 then settles near 10 * 4 / 2 = 20 a second.
  if (float most = greatestSpeed * time, length = Length(away); length > most) away = away * (most / length);
  T push = (velocity + away * omega) * delta;
  // now - away is the target itself, or the nearer point when the distance was cut.
  T next = now - away + (away + push) * decay;
  velocity = (velocity - push * omega) * decay;
  // Negative or zero means that next has not gone beyond the real target as seen from now.
  if (Dot(target - now, next - target) <= 0) return next;
  velocity = T{};  // it would swing past the target
  return target;
}

// What one corner of a unit cell adds to the noise: the slope there in one of eight directions, none of them straight
// up or along, so that a walk along an axis never stands still.
float CornerNoise(std::uint32_t column, std::uint32_t row, float x, float y) {
  std::uint32_t hash = column * 0x9E3779B1u ^ row * 0x85EBCA77u;
  hash = (hash ^ hash >> 15) * 0x2C1B3C6Du;
  // Brings higher bits down, as only the lowest three choose the slope.
  hash ^= hash >> 13;
  if (hash & 1) std::swap(x, y);
  // The factors are the cosine and sine of 22.5 degrees, so every slope has length 1.
  return (hash & 2 ? x : -x) * .92388f + (hash & 4 ? y : -y) * .38268f;
}

}  // namespace

Vec2 Normalized(Vec2 v) { return NormalizedOf(v); }
Vec3 Normalized(Vec3 v) { return NormalizedOf(v); }

Quat Quat::Euler(Vec3 degrees) {
  return Around({0, 1, 0}, degrees.y) * Around({1, 0, 0}, degrees.x) * Around({0, 0, 1}, degrees.z);
}

Quat Quat::Around(Vec3 axis, float degrees) {
  axis = Normalized(axis);
  if (axis == Vec3()) return {};
  // A quaternion holds half the angle: 90 degrees about z gives {0, 0, .7071, .7071}.
  float half = degrees * ToRadians / 2;
  axis *= std::sin(half);
  return {axis.x, axis.y, axis.z, std::cos(half)};
}

// Builds three perpendicular unit axes, z along the direction, and turns the matrix with these
// columns into a quaternion.
Quat Quat::LookAt(Vec3 direction, Vec3 up) {
  Vec3 z = Normalized(direction);
  if (z == Vec3()) return {};
  Vec3 x = Normalized(Cross(up, z));
  // An up that is zero or parallel to the direction leaves no x; the world's up is tried next, and
  // a direction that is itself vertical takes the x axis.
  if (x == Vec3()) x = Normalized(Cross({0, 1, 0}, z));
  if (x == Vec3()) x = {1, 0, 0};
  Vec3 y = Cross(z, x);
  // The greatest of the four is safe to divide by.
  float w = 1 + x.x + y.y + z.z, a = 1 + x.x - y.y - z.z, b = 1 - x.x + y.y - z.z, c = 1 - x.x - y.y + z.z;
  // The four sums add up to 4, so the greatest is at least 1. Looking along {0, 0, -1} gives w, a
  // and c 0 and b 4, hence {0, 4, 0, 0}, which the division by its length makes a half turn about
  // y.
  Quat q;
  if (w >= std::max({a, b, c})) q = {y.z - z.y, z.x - x.z, x.y - y.x, w};
  else if (a >= std::max(b, c)) q = {a, x.y + y.x, z.x + x.z, y.z - z.y};
  else if (b >= c) q = {x.y + y.x, b, y.z + z.y, z.x - x.z};
  else q = {z.x + x.z, y.z + z.y, c, x.y - y.x};
  float length = std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
  return {q.x / length, q.y / length, q.z / length, q.w / length};
}

Vec3 Quat::ToEuler() const {
  // Half the sum and half the difference of yaw and roll can be read apart; at a pitch of 90 only one of them exists.
  float a = std::hypot(w + x, y - z), b = std::hypot(w - x, y + z);
  // These are half of yaw minus roll and half of yaw plus roll.
  float difference = std::atan2(y - z, w + x), sum = std::atan2(y + z, w - x);
  // At pitch 90 roll is read as 0 and yaw takes the whole difference: yaw 50 with roll 20 reads as
  // 30. At -90 it takes the sum, 70.
  if (b < 1e-6f) sum = difference;
  if (a < 1e-6f) difference = sum;
  auto degrees = [](float radians) {
    float turned = std::fmod(radians * ToDegrees, 360.f);
    if (turned < 0) turned += 360;
    return turned > 359.9999f ? 0 : turned;  // a hair below nothing is nothing
  };
  // a - b and a + b are twice the sine and cosine of half the pitch, so pitch lies within 90
  // degrees of level before wrapping.
  return {degrees(2 * std::atan2(a - b, a + b)), degrees(sum + difference), degrees(sum - difference)};
}

Quat Quat::operator*(Quat b) const {
  return {w * b.x + x * b.w + y * b.z - z * b.y, w * b.y - x * b.z + y * b.w + z * b.x,
          w * b.z + x * b.y - y * b.x + z * b.w, w * b.w - x * b.x - y * b.y - z * b.z};
}

// Equals turning v by this * v * inverse, with fewer products; it holds for length 1 only.
Vec3 Quat::operator*(Vec3 v) const {
  Vec3 axis{x, y, z}, turn = Cross(axis, v) * 2;
  return v + turn * w + Cross(axis, turn);
}

// Scales first, then rotates, then moves: the first three columns are the scaled axes after
// rotation.
Matrix Matrix::Place(Vec3 position, Quat rotation, Vec3 scale) {
  Vec3 x = rotation * Vec3{scale.x, 0, 0}, y = rotation * Vec3{0, scale.y, 0}, z = rotation * Vec3{0, 0, scale.z};
  return {{x.x, x.y, x.z, 0, y.x, y.y, y.z, 0, z.x, z.y, z.z, 0, position.x, position.y, position.z, 1}};
}

// Depth runs from -1 at near to 1 at far, so the two must differ.
Matrix Matrix::Orthographic(float halfWidth, float halfHeight, float near, float far) {
  float depth = far - near;
  return {{1 / halfWidth, 0, 0, 0, 0, 1 / halfHeight, 0, 0, 0, 0, 2 / depth, 0, 0, 0, -(far + near) / depth, 1}};
}

// The lone 1 copies z into w, and Project's division then shrinks what is far. At 90 degrees and
// aspect 2, x 10 at z 5 becomes 10 * .5 / 5 = 1.
Matrix Matrix::Perspective(float verticalDegrees, float aspect, float near, float far) {
  float slope = std::tan(verticalDegrees * ToRadians / 2), depth = far - near;
  return {{1 / (slope * aspect), 0, 0, 0, 0, 1 / slope, 0, 0, 0, 0, (far + near) / depth, 1, 0, 0,
           -2 * far * near / depth, 0}};
}

Matrix Matrix::operator*(const Matrix& b) const {
  Matrix result;
  for (int column = 0; column < 16; column += 4)
    for (int row = 0; row < 4; ++row)
      result.m[column + row] = m[row] * b.m[column] + m[4 + row] * b.m[column + 1] + m[8 + row] * b.m[column + 2] +
                               m[12 + row] * b.m[column + 3];
  return result;
}

Vec3 Matrix::Point(Vec3 p) const { return Direction(p) + Position(); }

Vec3 Matrix::Direction(Vec3 d) const {
  return {m[0] * d.x + m[4] * d.y + m[8] * d.z, m[1] * d.x + m[5] * d.y + m[9] * d.z,
          m[2] * d.x + m[6] * d.y + m[10] * d.z};
}

Vec3 Matrix::Project(Vec3 p) const { return Point(p) / (m[3] * p.x + m[7] * p.y + m[11] * p.z + m[15]); }

// Gauss-Jordan elimination, in double to keep rounding small.
Matrix Matrix::Inverse() const {
  std::array<std::array<double, 8>, 4> rows{};  // this matrix beside the identity: what turns one turns the other
  for (int row = 0; row < 4; ++row) {
    for (int column = 0; column < 4; ++column) rows[row][column] = m[column * 4 + row];
    rows[row][4 + row] = 1;
  }
  for (int at = 0; at < 4; ++at) {
    // The largest remaining value of the column becomes the divisor, which avoids zeros and limits
    // rounding errors.
    auto pivot = std::max_element(rows.begin() + at, rows.end(),
                                  [&](auto& a, auto& b) { return std::abs(a[at]) < std::abs(b[at]); });
    double by = 1 / (*pivot)[at];
    // A column with nothing left gives 1 / 0, so there is no inverse.
    if (!std::isfinite(by)) return {};
    std::swap(rows[at], *pivot);
    for (double& value : rows[at]) value *= by;
    for (auto& row : rows) {
      if (&row == &rows[at]) continue;
      // Copied first, because the loop's first pass clears row[at].
      double times = row[at];
      for (int column = at; column < 8; ++column) row[column] -= rows[at][column] * times;
    }
  }
  Matrix inverse;
  for (int row = 0; row < 4; ++row)
    for (int column = 0; column < 4; ++column) inverse.m[column * 4 + row] = static_cast<float>(rows[row][4 + column]);
  return inverse;
}

void Bounds::Add(Vec3 p) { Add(Bounds{p, p}); }

// Bounds::Nothing has min above max, so the first box added replaces both corners.
void Bounds::Add(const Bounds& b) {
  min = {std::min(min.x, b.min.x), std::min(min.y, b.min.y), std::min(min.z, b.min.z)};
  max = {std::max(max.x, b.max.x), std::max(max.y, b.max.y), std::max(max.z, b.max.z)};
}

Vec3 Bounds::Closest(Vec3 p) const {
  return {std::max(min.x, std::min(p.x, max.x)), std::max(min.y, std::min(p.y, max.y)),
          std::max(min.z, std::min(p.z, max.z))};
}

// Boxes that merely touch overlap here, unlike those of Rect.
bool Bounds::Overlaps(const Bounds& b) const {
  return min.x <= b.max.x && b.min.x <= max.x && min.y <= b.max.y && b.min.y <= max.y && min.z <= b.max.z &&
         b.min.z <= max.z;
}

Bounds Bounds::Moved(const Matrix& by) const {
  // A scale of 0 would otherwise shrink the empty box to a point, which no longer counts as empty.
  if (IsEmpty()) return *this;
  Vec3 center = by.Point(Center()), half = Size() * .5f, reach;
  // Absolute values add up the farthest any corner gets along an axis, without moving all eight.
  reach.x = std::abs(by.m[0]) * half.x + std::abs(by.m[4]) * half.y + std::abs(by.m[8]) * half.z;
  reach.y = std::abs(by.m[1]) * half.x + std::abs(by.m[5]) * half.y + std::abs(by.m[9]) * half.z;
  reach.z = std::abs(by.m[2]) * half.x + std::abs(by.m[6]) * half.y + std::abs(by.m[10]) * half.z;
  return {center - reach, center + reach};
}

Vec3 Slerp(Vec3 a, Vec3 b, float t) {
  Vec3 from = Normalized(a), to = Normalized(b);
  float cosine = Dot(from, to);
  // The part of to at right angles to from; its length is the sine of the angle between them.
  Vec3 side = to - from * cosine;
  float sine = Length(side);
  if (from == Vec3() || to == Vec3() || (sine < 1e-4f && cosine > 0)) return LerpUnclamped(a, b, t);
  if (sine < 1e-4f) side = Cross({0, 0, 1}, from);  // opposite ways: round the origin within the board's plane
  // From along z the cross product above is zero too.
  if (side == Vec3()) side = {1, 0, 0};
  float angle = std::atan2(sine, cosine) * t;
  Vec3 direction = from * std::cos(angle) + Normalized(side) * std::sin(angle);
  return direction * LerpUnclamped(Length(a), Length(b), t);
}

Quat Slerp(Quat a, Quat b, float t) {
  float cosine = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
  // q and -q are the same rotation; flipping one keeps the angle at 90 or less, so a small sine
  // below can only mean nearly equal rotations.
  if (cosine < 0) {
    b = {-b.x, -b.y, -b.z, -b.w};
    cosine = -cosine;
  }
  // Rounding can lift the cosine above 1, where acos gives not-a-number.
  float angle = std::acos(std::min(cosine, 1.f)), sine = std::sin(angle);
  float ofA = sine < 1e-3f ? 1 - t : std::sin((1 - t) * angle) / sine;
  float ofB = sine < 1e-3f ? t : std::sin(t * angle) / sine;
  return {a.x * ofA + b.x * ofB, a.y * ofA + b.y * ofB, a.z * ofA + b.z * ofB, a.w * ofA + b.w * ofB};
}

Vec3 MoveTowards(Vec3 from, Vec3 to, float step) {
  float distance = Distance(from, to);
  // The test for 0 also keeps a negative step from dividing by zero.
  return distance <= step || distance == 0 ? to : from + (to - from) * (step / distance);
}

float MoveTowards(float from, float to, float step) {
  return std::abs(to - from) <= step ? to : from + std::copysign(step, to - from);
}

float SmoothDamp(float now, float target, float& velocity, float time, float delta, float greatestSpeed) {
  return Damped(now, target, velocity, time, delta, greatestSpeed);
}
Vec2 SmoothDamp(Vec2 now, Vec2 target, Vec2& velocity, float time, float delta, float greatestSpeed) {
  return Damped(now, target, velocity, time, delta, greatestSpeed);
}
Vec3 SmoothDamp(Vec3 now, Vec3 target, Vec3& velocity, float time, float delta, float greatestSpeed) {
  return Damped(now, target, velocity, time, delta, greatestSpeed);
}

float Noise(float x, float y) {
  // Unsigned, so that column + 1 wraps at the limit instead of overflowing.
  std::uint32_t column = ToInt(std::floor(x)), row = ToInt(std::floor(y));
  x -= std::floor(x);
  y -= std::floor(y);
  // Its slope is 0 at both ends, so neighbouring cells join without a crease.
  auto smooth = [](float t) { return t * t * t * (t * (t * 6 - 15) + 10); };
  auto along = [&](std::uint32_t row, float y) {
    return Lerp(CornerNoise(column, row, x, y), CornerNoise(column + 1, row, x - 1, y), smooth(x));
  };
  // In a cell's middle each corner is .7071 away and adds at most that; times .7071 it is .5,
  // which fills 0 to 1. On whole coordinates the result is .5.
  return Clamp01(.5f + Lerp(along(row, y), along(row + 1, y - 1), smooth(y)) * .70710678f);
}

// Follows the thread's rounding mode, which by default sends halves to even.
double Round(double value) { return std::nearbyint(value); }

int ToInt(double value) {
  using Limits = std::numeric_limits<int>;
  // Not-a-number would pass through clamp, and converting it to int is undefined.
  if (std::isnan(value)) return 0;
  return static_cast<int>(std::clamp<double>(value, Limits::min(), Limits::max()));
}

}  // namespace engine
