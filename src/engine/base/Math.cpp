/*
 * Works out the vector, turn, colour and affine arithmetic as plain functions of their arguments,
 * with no shared state. Euler angles become a product of AngleAxis turns, Affine::Of turns such a
 * rotation and a scale into three axis vectors, and the affine product and inverse work on those
 * axes and the origin. In both products the right-hand factor acts first. Zero vectors, zero
 * quaternions and flattened axes get a fallback value instead of a division by zero.
 */
#include "engine/base/Math.h"

#include <algorithm>
#include <numbers>

namespace {

constexpr float toRadians = std::numbers::pi_v<float> / 180;
constexpr float toDegrees = 180 / std::numbers::pi_v<float>;

// fmod keeps the sign of its input, so negative angles need one more turn added: -450 leaves -90
// and gives 270.
float FullTurn(float degrees) {
  const float turned = std::fmod(degrees, 360.0f);
  return turned < 0 ? turned + 360 : turned;
}

}  // namespace

// Lengths up to 0.00001 count as zero, so rounding noise is not blown up into a direction of
// length 1.
Vector3 Vector3::Normalized() const {
  const float length = Length();
  return length > 1e-5f ? *this / length : Vector3{};
}

Vector2 Vector2::Normalized() const {
  const float length = Length();
  return length > 1e-5f ? *this / length : Vector2{};
}

float Dot(Vector3 a, Vector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }

Vector3 Cross(Vector3 a, Vector3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }

float Distance(Vector3 a, Vector3 b) { return (a - b).Length(); }
float Clamp01(float value) { return std::clamp(value, 0.0f, 1.0f); }
float Lerp(float a, float b, float t) { return a + (b - a) * Clamp01(t); }
Vector3 Lerp(Vector3 a, Vector3 b, float t) { return LerpUnclamped(a, b, Clamp01(t)); }
Vector3 LerpUnclamped(Vector3 a, Vector3 b, float t) { return a + (b - a) * t; }

// With the default rounding mode 2.5 gives 2 and 3.5 gives 4. The clamp comes before the cast,
// because casting a double outside the range of int is undefined.
int RoundToInt(double value) {
  const double whole = std::nearbyint(value);
  return static_cast<int>(std::clamp(whole, -2147483648.0, 2147483647.0));
}

Quaternion Quaternion::operator*(Quaternion o) const {
  return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y + y * o.w + z * o.x - x * o.z,
          w * o.z + z * o.w + x * o.y - y * o.x, w * o.w - x * o.x - y * o.y - z * o.z};
}

// For a quaternion of length 1 this equals q * v * inverse(q), at the cost of two cross products.
// A turn of 90 about y has y = w = 0.7071: forward (0, 0, 1) gains (1, 0, 0) from the middle term
// and (0, 0, -1) from the last, and ends as right. Other lengths distort the result, since nothing
// is normalized here.
Vector3 Quaternion::operator*(Vector3 v) const {
  const Vector3 axis{x, y, z};
  const Vector3 twice = Cross(axis, v) * 2;
  return v + twice * w + Cross(axis, twice);
}

// Dividing by the squared length makes this hold for quaternions of any length but zero, which
// gives the identity.
Quaternion Quaternion::Inverse() const {
  const float squared = Dot(*this, *this);
  if (squared == 0) return {};
  return {-x / squared, -y / squared, -z / squared, w / squared};
}

Quaternion Quaternion::Normalized() const {
  const float length = std::sqrt(Dot(*this, *this));
  return length > 0 ? Quaternion{x / length, y / length, z / length, w / length} : Quaternion{};
}

// Turns are made about z first, then x, then y.
Quaternion Quaternion::FromEuler(Vector3 degrees) {
  return AngleAxis(degrees.y, Vector3::Up()) * AngleAxis(degrees.x, Vector3::Right()) *
         AngleAxis(degrees.z, Vector3::Forward());
}

// Undoes FromEuler through the entries of the matched rotation matrix; `sine` is the sine of the x
// angle. As asin covers only -90 to 90, the angles may differ from those put in while the turn is
// the same: (100, 0, 0) reads back as (80, 180, 180), and an x of -30 as 330.
Vector3 Quaternion::Euler() const {
  const Quaternion q = Normalized();
  const float sine = 2 * (q.w * q.x - q.y * q.z);
  if (std::abs(sine) > 0.99999f) {  // looking straight up or down: all other turning is one turn
    // Within about a quarter of a degree of the vertical, y and z turn about the same line, so z
    // is given as 0 and y carries both.
    return {FullTurn(std::copysign(90.0f, sine)), FullTurn(2 * std::atan2(q.y, q.w) * toDegrees), 0};
  }
  return {FullTurn(std::asin(sine) * toDegrees),
          FullTurn(std::atan2(2 * (q.w * q.y + q.x * q.z), 1 - 2 * (q.x * q.x + q.y * q.y)) * toDegrees),
          FullTurn(std::atan2(2 * (q.w * q.z + q.x * q.y), 1 - 2 * (q.x * q.x + q.z * q.z)) * toDegrees)};
}

// Sine and cosine take half the angle because a quaternion acts on a vector twice, from both
// sides. A zero axis turns nothing.
Quaternion Quaternion::AngleAxis(float degrees, Vector3 axis) {
  const Vector3 unit = axis.Normalized() * std::sin(degrees * toRadians / 2);
  return {unit.x, unit.y, unit.z, std::cos(degrees * toRadians / 2)};
}

Quaternion Quaternion::FromTo(Vector3 from, Vector3 to) {
  const Vector3 a = from.Normalized();
  const Vector3 b = to.Normalized();
  const float cosine = ::Dot(a, b);
  if (cosine < -0.99999f) return AngleAxis(180, std::abs(a.z) < 0.9f ? Vector3::Forward() : Vector3::Right());
  const Vector3 axis = Cross(a, b);
  // The cross product has length sin(angle) and w is 1 + cos(angle), which stand in the ratio of
  // the half angle's sine and cosine. For 90 degrees both are 1, and normalizing makes them
  // 0.7071. If either input is zero, the result is the identity.
  return Quaternion{axis.x, axis.y, axis.z, 1 + cosine}.Normalized();
}

Quaternion Quaternion::Slerp(Quaternion a, Quaternion b, float t) {
  t = Clamp01(t);
  float cosine = Dot(a, b);
  // A quaternion and its negative are the same turn; flipping b picks the shorter way round.
  if (cosine < 0) {
    b = {-b.x, -b.y, -b.z, -b.w};
    cosine = -cosine;
  }
  float fromA = 1 - t;
  float fromB = t;
  // For nearly equal turns sin(angle) gets close to zero and the division loses its precision, so
  // the plain shares stay and the final normalizing makes up for the length.
  if (cosine < 0.9995f) {
    const float angle = std::acos(cosine);
    fromA = std::sin(angle * (1 - t)) / std::sin(angle);
    fromB = std::sin(angle * t) / std::sin(angle);
  }
  return Quaternion{a.x * fromA + b.x * fromB, a.y * fromA + b.y * fromB, a.z * fromA + b.z * fromB,
                    a.w * fromA + b.w * fromB}
      .Normalized();
}

float Quaternion::Dot(Quaternion a, Quaternion b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }

Color Color::Lerp(Color a, Color b, float t) {
  return {::Lerp(a.r, b.r, t), ::Lerp(a.g, b.g, t), ::Lerp(a.b, b.b, t), ::Lerp(a.a, b.a, t)};
}

// Each channel loses value * saturation times a factor from 0 to 1 that depends on the hue. For
// hue 0, k is 5, 3 and 1, the factors are 0, 1 and 1, and full saturation gives pure red. Hue 1/3
// moves k to 1 for the blue shift of 5, no: it moves each k on by 2, so green has the factor 0.
Color Color::FromHsv(float hue, float saturation, float value) {
  const auto channel = [&](float shift) {
    const float k = std::fmod(shift + hue * 6, 6.0f);
    return value - value * saturation * std::clamp(std::min(k, 4 - k), 0.0f, 1.0f);
  };
  return {channel(5), channel(3), channel(1), 1};
}

// The axes are the images of the scaled unit axes, so a point is scaled first, then turned, then
// moved.
Affine Affine::Of(Vector3 position, Quaternion rotation, Vector3 scale) {
  // Nearly everything stands upright.
  if (rotation == Quaternion()) return {{scale.x, 0, 0}, {0, scale.y, 0}, {0, 0, scale.z}, position};
  return {rotation * Vector3{scale.x, 0, 0}, rotation * Vector3{0, scale.y, 0}, rotation * Vector3{0, 0, scale.z},
          position};
}

// (a * b).Point(p) equals a.Point(b.Point(p)) up to rounding. Axes go through Direction, because
// the outer origin must move only the inner origin.
Affine Affine::operator*(const Affine& inner) const {
  return {Direction(inner.right), Direction(inner.up), Direction(inner.forward), Point(inner.origin)};
}

Affine Affine::Inverse() const {
  // The determinant of the three axes. Where it is not zero, a, b and c are the rows of the
  // inverse matrix, and their components are regrouped into axes. A scale of 2 all round gives a
  // volume of 8 and a = (4, 0, 0) / 8 = (0.5, 0, 0).
  const float volume = Dot(right, Cross(up, forward));
  Affine result{{}, {}, {}, {}};
  if (volume != 0) {
    const Vector3 a = Cross(up, forward) / volume;
    const Vector3 b = Cross(forward, right) / volume;
    const Vector3 c = Cross(right, up) / volume;
    result = {{a.x, b.x, c.x}, {a.y, b.y, c.y}, {a.z, b.z, c.z}, {}};
  } else {
    // With no volume there is no true inverse, so each axis is inverted alone, which is right as
    // long as the axes are perpendicular. Scale (2, 0, 1) gives 0.5, 0 and 1.
    const auto axis = [](Vector3 v) {
      const float squared = v.SquaredLength();
      return squared > 0 ? v / squared : Vector3{};
    };
    const Vector3 a = axis(right);
    const Vector3 b = axis(up);
    const Vector3 c = axis(forward);
    result = {{a.x, b.x, c.x}, {a.y, b.y, c.y}, {a.z, b.z, c.z}, {}};
  }
  // Needs the finished axes of the result; it makes the inverse carry the old origin to zero.
  result.origin = -result.Direction(origin);
  return result;
}
