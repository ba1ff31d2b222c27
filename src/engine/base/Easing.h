#pragma once

#include "engine/base/Lists.h"
#include "engine/base/Math.h"
#include "engine/records/Codec.h"

// How a movement spreads over its time.
enum class Easing {
  Linear,
  InQuad,
  OutQuad,
  InOutQuad,
  InCubic,
  OutCubic,
  InOutCubic,
  InSine,
  OutSine,
  InOutSine,
  InExpo,
  OutExpo,
  InOutExpo,
  InCirc,
  OutCirc,
  InOutCirc,
  InBack,
  OutBack,
  InOutBack,
  OutElastic,
  OutBounce,
  Spring,
  Hold,  // all at the end
};

// The share of the way at a share of the time. Some kinds swing beyond 1; `overshoot` scales how far the Back kinds do.
float Ease(Easing kind, float time, float overshoot = 1);

// A curve through keys, smooth between them; flat before the first and after the last.
class Curve {
 public:
  struct Key {
    float time = 0, value = 0, in = 0, out = 0;  // in and out are slopes
  };

  Curve() = default;
  explicit Curve(List<Key> keys) : keys(std::move(keys)) {}
  static Curve Line(float fromTime, float fromValue, float toTime, float toValue);

  float At(float time) const;
  bool IsEmpty() const { return keys.empty(); }
  const List<Key>& Keys() const { return keys; }

 private:
  List<Key> keys;
};

// A list of [time, value] or [time, value, slope in, slope out]; without slopes the curve runs smoothly through the
// key.
template <>
struct Codec<Curve> {
  static void Write(const Curve& curve, Json& to, const WriteRules& rules);
  static void Read(Curve& curve, const Json& from, ReadScope& scope);
};

// The point of a cubic Bezier segment with two control points.
Vector3 Bezier(Vector3 from, Vector3 firstControl, Vector3 secondControl, Vector3 to, float share);
