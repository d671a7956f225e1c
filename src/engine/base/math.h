// Vectors, rotations and colours. y is up, z forward, x right; a positive turn about y takes forward to right.
#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>

#include "engine/base/describe.h"

namespace engine {

constexpr float Pi = std::numbers::pi_v<float>;
constexpr float DegreesToRadians = Pi / 180;
constexpr float RadiansToDegrees = 180 / Pi;

struct Vector2 {
  float x = 0, y = 0;
  DESCRIBE(Vector2, x, y)

  constexpr Vector2 operator+(Vector2 o) const { return {x + o.x, y + o.y}; }
  constexpr Vector2 operator-(Vector2 o) const { return {x - o.x, y - o.y}; }
  constexpr Vector2 operator-() const { return {-x, -y}; }
  constexpr Vector2 operator*(float f) const { return {x * f, y * f}; }
  constexpr Vector2 operator*(Vector2 o) const { return {x * o.x, y * o.y}; }
  constexpr Vector2 operator/(float f) const { return {x / f, y / f}; }
  constexpr Vector2& operator+=(Vector2 o) { return *this = *this + o; }
  constexpr Vector2& operator-=(Vector2 o) { return *this = *this - o; }
  constexpr Vector2& operator*=(float f) { return *this = *this * f; }
  float Length() const { return std::sqrt(x * x + y * y); }
  constexpr float SquaredLength() const { return x * x + y * y; }
};

struct Vector2Int {
  static constexpr bool IsPlainValue = true;
  int32_t x = 0, y = 0;
  DESCRIBE(Vector2Int, x, y)
  constexpr Vector2Int operator+(Vector2Int o) const { return {x + o.x, y + o.y}; }
  constexpr Vector2Int operator-(Vector2Int o) const { return {x - o.x, y - o.y}; }
  constexpr bool operator==(const Vector2Int&) const = default;
};

struct Vector3 {
  static constexpr bool IsPlainValue = true;
  float x = 0, y = 0, z = 0;
  DESCRIBE(Vector3, x, y, z)

  constexpr Vector3 operator+(Vector3 o) const { return {x + o.x, y + o.y, z + o.z}; }
  constexpr Vector3 operator-(Vector3 o) const { return {x - o.x, y - o.y, z - o.z}; }
  constexpr Vector3 operator-() const { return {-x, -y, -z}; }
  constexpr Vector3 operator*(float f) const { return {x * f, y * f, z * f}; }
  constexpr Vector3 operator*(Vector3 o) const { return {x * o.x, y * o.y, z * o.z}; }
  constexpr Vector3 operator/(float f) const { return {x / f, y / f, z / f}; }
  constexpr Vector3& operator+=(Vector3 o) { return *this = *this + o; }
  constexpr Vector3& operator-=(Vector3 o) { return *this = *this - o; }
  constexpr Vector3& operator*=(float f) { return *this = *this * f; }
  float Length() const { return std::sqrt(SquaredLength()); }
  constexpr float SquaredLength() const { return x * x + y * y + z * z; }
  // Zero for a vector too short to have a direction.
  Vector3 Normalized() const {
    const float length = Length();
    return length > 1e-5f ? *this / length : Vector3{};
  }
  constexpr Vector3 Flat() const { return {x, 0, z}; }

  static constexpr Vector3 Forward() { return {0, 0, 1}; }
  static constexpr Vector3 Right() { return {1, 0, 0}; }
  static constexpr Vector3 Up() { return {0, 1, 0}; }
  static constexpr Vector3 One() { return {1, 1, 1}; }
};

// Also the four corners or edges of something, in the order that its user names.
struct Vector4 {
  float x = 0, y = 0, z = 0, w = 0;
  DESCRIBE(Vector4, x, y, z, w)
  constexpr Vector4 operator+(Vector4 o) const { return {x + o.x, y + o.y, z + o.z, w + o.w}; }
  constexpr Vector4 operator-(Vector4 o) const { return {x - o.x, y - o.y, z - o.z, w - o.w}; }
  constexpr Vector4 operator*(float f) const { return {x * f, y * f, z * f, w * f}; }
};

struct Color {
  float r = 1, g = 1, b = 1, a = 1;
  DESCRIBE(Color, r, g, b, a)
  constexpr Color operator+(Color o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
  constexpr Color operator-(Color o) const { return {r - o.r, g - o.g, b - o.b, a - o.a}; }
  constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  constexpr Color operator*(float f) const { return {r * f, g * f, b * f, a * f}; }
  constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  constexpr bool operator==(const Color&) const = default;
};

struct Rect {
  float x = 0, y = 0, width = 0, height = 0;  // x and y: the lower left corner
  DESCRIBE(Rect, x, y, width, height)
  constexpr Vector2 Center() const { return {x + width / 2, y + height / 2}; }
  constexpr Vector2 Size() const { return {width, height}; }
  constexpr bool Contains(Vector2 p) const { return p.x >= x && p.x < x + width && p.y >= y && p.y < y + height; }
};

// A box along the axes of the world.
struct Bounds {
  Vector3 min, max;
  constexpr Vector3 Center() const { return (min + max) * 0.5f; }
  constexpr Vector3 Size() const { return max - min; }
};

constexpr float Dot(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }
constexpr float Dot(Vector3 a, Vector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr Vector3 Cross(Vector3 a, Vector3 b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float Distance(Vector2 a, Vector2 b) { return (a - b).Length(); }
inline float Distance(Vector3 a, Vector3 b) { return (a - b).Length(); }

// Equal for the eye: closer than a hundred thousandth of a unit.
constexpr bool operator==(Vector2 a, Vector2 b) { return (a - b).SquaredLength() < 1e-10f; }
constexpr bool operator==(Vector3 a, Vector3 b) { return (a - b).SquaredLength() < 1e-10f; }
bool ApproximatelyEqual(float a, float b);

template <class T>
constexpr T LerpUnclamped(T from, T to, float t) {
  return from + (to - from) * t;
}
template <class T>
constexpr T Lerp(T from, T to, float t) {
  return LerpUnclamped(from, to, std::clamp(t, 0.0f, 1.0f));
}
float InverseLerp(float from, float to, float value);  // clamped to 0..1; 0 when both ends are equal
float MoveTowards(float from, float to, float most);
Vector3 MoveTowards(Vector3 from, Vector3 to, float most);
Vector2 MoveTowards(Vector2 from, Vector2 to, float most);
float Repeat(float value, float length);      // 0 up to, but not including, length
float PingPong(float value, float length);    // to length and back
float AngleDifference(float from, float to);  // degrees, -180 to 180, the short way
float AngleBetween(Vector3 a, Vector3 b);     // degrees, 0 to 180
float SignedAngle(Vector3 from, Vector3 to, Vector3 axis);
Vector3 ProjectOnPlane(Vector3 v, Vector3 normal);

struct Quaternion {
  float x = 0, y = 0, z = 0, w = 1;
  DESCRIBE(Quaternion, x, y, z, w)

  static Quaternion Euler(Vector3 degrees);  // about z, then x, then y: yaw is outermost
  static Quaternion Euler(float x, float y, float z) { return Euler({x, y, z}); }
  static Quaternion AngleAxis(float degrees, Vector3 axis);
  static Quaternion Look(Vector3 direction, Vector3 up = Vector3::Up());  // no turn for a zero direction
  static Quaternion FromTo(Vector3 from, Vector3 to);

  Quaternion operator*(Quaternion o) const;  // turns by o first
  Vector3 operator*(Vector3 v) const;
  constexpr Quaternion Inverse() const { return {-x, -y, -z, w}; }
  Quaternion Normalized() const;
  Vector3 EulerAngles() const;  // degrees, each 0 to 360
};
constexpr float Dot(Quaternion a, Quaternion b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }
constexpr bool operator==(Quaternion a, Quaternion b) { return Dot(a, b) > 0.999999f; }
Quaternion Slerp(Quaternion from, Quaternion to, float t);  // t clamped to 0..1
Quaternion Lerp(Quaternion from, Quaternion to, float t);   // normalised, t clamped
float AngleBetween(Quaternion a, Quaternion b);             // degrees
Quaternion RotateTowards(Quaternion from, Quaternion to, float mostDegrees);
Vector3 RotateTowards(Vector3 from, Vector3 to, float mostDegrees);  // keeps the length of `from`

// Column by column, as the graphics card wants it.
struct Matrix {
  float m[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

  static Matrix Placement(Vector3 position, Quaternion rotation, Vector3 scale);
  Matrix operator*(const Matrix& o) const;
  Vector3 Point(Vector3 p) const;      // rotates, scales and moves
  Vector3 Direction(Vector3 d) const;  // rotates and scales
  Vector3 Position() const { return {m[12], m[13], m[14]}; }
  Matrix Inverse() const;  // of a placement; a flattened axis stays flat
};

}  // namespace engine
