#pragma once

#include <cmath>
#include <cstdint>

// Places and directions in the one world of the game: x to the right, y up, z away from the viewer.
struct Vector3 {
  float x = 0, y = 0, z = 0;

  Vector3 operator+(Vector3 o) const { return {x + o.x, y + o.y, z + o.z}; }
  Vector3 operator-(Vector3 o) const { return {x - o.x, y - o.y, z - o.z}; }
  Vector3 operator-() const { return {-x, -y, -z}; }
  Vector3 operator*(float f) const { return {x * f, y * f, z * f}; }
  Vector3 operator/(float f) const { return {x / f, y / f, z / f}; }
  Vector3& operator+=(Vector3 o) { return *this = *this + o; }
  Vector3& operator-=(Vector3 o) { return *this = *this - o; }
  Vector3& operator*=(float f) { return *this = *this * f; }
  friend Vector3 operator*(float f, Vector3 v) { return v * f; }
  bool operator==(const Vector3&) const = default;

  float SquaredLength() const { return x * x + y * y + z * z; }
  float Length() const { return std::sqrt(SquaredLength()); }
  Vector3 Normalized() const;  // zero stays zero

  static Vector3 One() { return {1, 1, 1}; }
  static Vector3 Up() { return {0, 1, 0}; }
  static Vector3 Right() { return {1, 0, 0}; }
  static Vector3 Forward() { return {0, 0, 1}; }
};

struct Vector2 {
  float x = 0, y = 0;

  constexpr Vector2() = default;
  constexpr Vector2(float x, float y) : x(x), y(y) {}
  explicit Vector2(Vector3 v) : x(v.x), y(v.y) {}
  operator Vector3() const { return {x, y, 0}; }

  Vector2 operator+(Vector2 o) const { return {x + o.x, y + o.y}; }
  Vector2 operator-(Vector2 o) const { return {x - o.x, y - o.y}; }
  Vector2 operator-() const { return {-x, -y}; }
  Vector2 operator*(float f) const { return {x * f, y * f}; }
  Vector2 operator/(float f) const { return {x / f, y / f}; }
  Vector2& operator+=(Vector2 o) { return *this = *this + o; }
  Vector2& operator-=(Vector2 o) { return *this = *this - o; }
  bool operator==(const Vector2&) const = default;

  float SquaredLength() const { return x * x + y * y; }
  float Length() const { return std::sqrt(SquaredLength()); }
  Vector2 Normalized() const;
};

float Dot(Vector3 a, Vector3 b);
Vector3 Cross(Vector3 a, Vector3 b);
float Distance(Vector3 a, Vector3 b);
// The share t is held between 0 and 1.
float Lerp(float a, float b, float t);
Vector3 Lerp(Vector3 a, Vector3 b, float t);
Vector3 LerpUnclamped(Vector3 a, Vector3 b, float t);
float Clamp01(float value);
// Half goes to the even neighbour, as everywhere in the game.
int RoundToInt(double value);

// A turn. Euler angles are degrees, read back between 0 and 360.
struct Quaternion {
  float x = 0, y = 0, z = 0, w = 1;

  Quaternion operator*(Quaternion o) const;
  Vector3 operator*(Vector3 v) const;
  bool operator==(const Quaternion&) const = default;

  Quaternion Inverse() const;
  Quaternion Normalized() const;
  Vector3 Euler() const;
  static Quaternion FromEuler(Vector3 degrees);
  static Quaternion AngleAxis(float degrees, Vector3 axis);
  static Quaternion FromTo(Vector3 from, Vector3 to);
  static Quaternion Slerp(Quaternion a, Quaternion b, float t);
  static float Dot(Quaternion a, Quaternion b);
};

// Channels are floats, usually between 0 and 1, so that fades end exactly.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  bool operator==(const Color&) const = default;
  Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  static Color Lerp(Color a, Color b, float t);
  static Color FromHsv(float hue, float saturation, float value);  // all between 0 and 1

  static Color White() { return {}; }
  static Color Black() { return {0, 0, 0, 1}; }
  static Color Clear() { return {0, 0, 0, 0}; }
};

struct Rect {
  float x = 0, y = 0, width = 0, height = 0;  // from the lower left corner

  bool operator==(const Rect&) const = default;
  float Left() const { return x; }
  float Right() const { return x + width; }
  float Bottom() const { return y; }
  float Top() const { return y + height; }
  Vector2 Center() const { return {x + width / 2, y + height / 2}; }
  Vector2 Size() const { return {width, height}; }
  bool Contains(Vector2 p) const { return p.x >= x && p.x < Right() && p.y >= y && p.y < Top(); }
};

// The room that a rectangle keeps free at its edges.
struct Margins {
  float left = 0, top = 0, right = 0, bottom = 0;
  bool operator==(const Margins&) const = default;
};

// Position, turn and scale of a whole branch in one: three axes and an origin.
struct Affine {
  Vector3 right{1, 0, 0}, up{0, 1, 0}, forward{0, 0, 1}, origin;

  static Affine Of(Vector3 position, Quaternion rotation, Vector3 scale);
  Affine operator*(const Affine& inner) const;
  Vector3 Point(Vector3 p) const { return origin + Direction(p); }
  Vector3 Direction(Vector3 d) const { return right * d.x + up * d.y + forward * d.z; }
  Affine Inverse() const;  // a flattened axis gives zero there
};
