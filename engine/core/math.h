#pragma once
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>

// Values of space and colour. x runs right, y up, z away from the viewer; angles are in degrees.
namespace engine {

constexpr float Pi = 3.14159265358979f;
constexpr float ToRadians = Pi / 180, ToDegrees = 180 / Pi;

struct Vec2 {
  float x = 0, y = 0;

  constexpr Vec2 operator+(Vec2 b) const { return {x + b.x, y + b.y}; }
  constexpr Vec2 operator-(Vec2 b) const { return {x - b.x, y - b.y}; }
  constexpr Vec2 operator*(Vec2 b) const { return {x * b.x, y * b.y}; }
  constexpr Vec2 operator/(Vec2 b) const { return {x / b.x, y / b.y}; }
  constexpr Vec2 operator*(float b) const { return {x * b, y * b}; }
  constexpr Vec2 operator/(float b) const { return {x / b, y / b}; }
  constexpr Vec2 operator-() const { return {-x, -y}; }
  constexpr Vec2& operator+=(Vec2 b) { return *this = *this + b; }
  constexpr Vec2& operator-=(Vec2 b) { return *this = *this - b; }
  constexpr Vec2& operator*=(float b) { return *this = *this * b; }
  constexpr float operator[](int axis) const { return axis == 0 ? x : y; }
  constexpr float& operator[](int axis) { return axis == 0 ? x : y; }
};

struct Vec3 {
  float x = 0, y = 0, z = 0;

  constexpr Vec3() = default;
  constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  constexpr Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
  constexpr operator Vec2() const { return {x, y}; }
  constexpr Vec3 operator+(Vec3 b) const { return {x + b.x, y + b.y, z + b.z}; }
  constexpr Vec3 operator-(Vec3 b) const { return {x - b.x, y - b.y, z - b.z}; }
  constexpr Vec3 operator*(Vec3 b) const { return {x * b.x, y * b.y, z * b.z}; }
  constexpr Vec3 operator*(float b) const { return {x * b, y * b, z * b}; }
  constexpr Vec3 operator/(float b) const { return {x / b, y / b, z / b}; }
  constexpr Vec3 operator-() const { return {-x, -y, -z}; }
  constexpr Vec3& operator+=(Vec3 b) { return *this = *this + b; }
  constexpr Vec3& operator-=(Vec3 b) { return *this = *this - b; }
  constexpr Vec3& operator*=(float b) { return *this = *this * b; }
};

struct Vec4 {
  float x = 0, y = 0, z = 0, w = 0;
  constexpr bool operator==(const Vec4&) const = default;
};

struct Int2 {
  int x = 0, y = 0;
  constexpr bool operator==(const Int2&) const = default;
};
struct Int3 {
  int x = 0, y = 0, z = 0;
  constexpr bool operator==(const Int3&) const = default;
};

constexpr float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
constexpr float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr float Cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }
constexpr Vec3 Cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
inline float Length(Vec2 v) { return std::sqrt(Dot(v, v)); }
inline float Length(Vec3 v) { return std::sqrt(Dot(v, v)); }
inline float Distance(Vec3 a, Vec3 b) { return Length(a - b); }
inline float Distance(Vec2 a, Vec2 b) { return Length(a - b); }

// Vectors closer than a hundred thousandth are the same.
constexpr bool operator==(Vec2 a, Vec2 b) { return Dot(a - b, a - b) < 1e-10f; }
constexpr bool operator==(Vec3 a, Vec3 b) { return Dot(a - b, a - b) < 1e-10f; }

// A vector too short to have a direction becomes zero.
Vec2 Normalized(Vec2 v);
Vec3 Normalized(Vec3 v);

struct Color {
  float r = 1, g = 1, b = 1, a = 1;  // never clamped: an alpha above 1 carries meaning for some shaders

  constexpr bool operator==(const Color&) const = default;
  constexpr Color operator*(Color c) const { return {r * c.r, g * c.g, b * c.b, a * c.a}; }
  constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  static constexpr Color White() { return {}; }
  static constexpr Color Clear() { return {0, 0, 0, 0}; }
};

struct Quat {
  float x = 0, y = 0, z = 0, w = 1;

  // Pitch, yaw and roll turn about z, then x, then y. Saved games hold such angles.
  static Quat Euler(Vec3 degrees);
  static Quat Around(Vec3 axis, float degrees);
  static Quat LookAt(Vec3 direction, Vec3 up = {0, 1, 0});  // a zero direction gives no rotation
  Vec3 ToEuler() const;                                     // each from 0 to 360
  Quat Inverse() const { return {-x, -y, -z, w}; }
  Quat operator*(Quat b) const;  // b first, then this
  Vec3 operator*(Vec3 v) const;
  bool operator==(const Quat&) const = default;
};

// Columns of a 4x4 matrix; points are column vectors: (a * b) * p applies b first.
struct Matrix {
  std::array<float, 16> m{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

  static Matrix Place(Vec3 position, Quat rotation, Vec3 scale);
  static Matrix Orthographic(float halfWidth, float halfHeight, float near, float far);
  static Matrix Perspective(float verticalDegrees, float aspect, float near, float far);
  Matrix operator*(const Matrix& b) const;
  Vec3 Point(Vec3 p) const;      // for matrices that place things
  Vec3 Direction(Vec3 d) const;  // without the translation
  Vec3 Project(Vec3 p) const;    // with the division by w
  Matrix Inverse() const;        // a matrix without an inverse gives the identity
  Vec3 Position() const { return {m[12], m[13], m[14]}; }
  bool operator==(const Matrix&) const = default;
};

struct Rect {
  float x = 0, y = 0, width = 0, height = 0;  // from the lower left corner

  constexpr Vec2 Min() const { return {x, y}; }
  constexpr Vec2 Max() const { return {x + width, y + height}; }
  constexpr Vec2 Size() const { return {width, height}; }
  constexpr Vec2 Center() const { return {x + width / 2, y + height / 2}; }
  constexpr bool Contains(Vec2 p) const { return p.x >= x && p.x < x + width && p.y >= y && p.y < y + height; }
  constexpr bool Overlaps(const Rect& b) const {
    return x < b.x + b.width && b.x < x + width && y < b.y + b.height && b.y < y + height;
  }
  constexpr bool operator==(const Rect&) const = default;
};

struct Bounds {
  Vec3 min, max;

  static Bounds Nothing() { return {{1e30f, 1e30f, 1e30f}, {-1e30f, -1e30f, -1e30f}}; }  // grows from here
  bool IsEmpty() const { return min.x > max.x; }
  Vec3 Center() const { return (min + max) * .5f; }
  Vec3 Size() const { return max - min; }
  void Add(Vec3 p);
  void Add(const Bounds& b);
  Vec3 Closest(Vec3 p) const;
  bool Overlaps(const Bounds& b) const;
  Bounds Moved(const Matrix& by) const;  // the box around this one after the matrix has moved it
};

struct Ray {
  Vec3 origin, direction{0, 0, 1};
  Vec3 At(float distance) const { return origin + direction * distance; }
};

constexpr float Clamp01(float t) { return t < 0 ? 0 : t > 1 ? 1 : t; }

template <class T>
constexpr T LerpUnclamped(T a, T b, float t) {
  return a + (b - a) * t;
}
constexpr Color LerpUnclamped(Color a, Color b, float t) {
  return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}
template <class T>
constexpr T Lerp(T a, T b, float t) {
  return LerpUnclamped(a, b, Clamp01(t));
}
constexpr float InverseLerp(float a, float b, float value) { return a == b ? 0 : Clamp01((value - a) / (b - a)); }

// Turns the direction about the world's origin and blends the length. t may leave 0 to 1: flights overshoot.
Vec3 Slerp(Vec3 a, Vec3 b, float t);
Quat Slerp(Quat a, Quat b, float t);  // the shorter way round
Vec3 MoveTowards(Vec3 from, Vec3 to, float step);
float MoveTowards(float from, float to, float step);

// A critically damped spring towards the target; the caller keeps the velocity.
float SmoothDamp(float now, float target, float& velocity, float time, float delta, float greatestSpeed = 1e9f);
Vec2 SmoothDamp(Vec2 now, Vec2 target, Vec2& velocity, float time, float delta, float greatestSpeed = 1e9f);
Vec3 SmoothDamp(Vec3 now, Vec3 target, Vec3& velocity, float time, float delta, float greatestSpeed = 1e9f);

float Noise(float x, float y);  // smooth, 0 to 1
double Round(double value);     // halves go to the even neighbour
int ToInt(double value);        // cuts the fraction, stops at the limits; not-a-number is 0

}  // namespace engine
