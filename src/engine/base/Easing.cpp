#include "engine/base/Easing.h"

#include <cmath>
#include <numbers>

namespace {

constexpr float pi = std::numbers::pi_v<float>;

float Bounce(float t) {
  constexpr float strength = 7.5625f;
  constexpr float width = 2.75f;
  if (t < 1 / width) return strength * t * t;
  const float middle = t < 2 / width ? 1.5f : t < 2.5f / width ? 2.25f : 2.625f;
  const float rest = t < 2 / width ? 0.75f : t < 2.5f / width ? 0.9375f : 0.984375f;
  t -= middle / width;
  return strength * t * t + rest;
}

float In(Easing kind, float t, float overshoot) {
  switch (kind) {
    case Easing::InQuad:
      return t * t;
    case Easing::InCubic:
      return t * t * t;
    case Easing::InSine:
      return 1 - std::cos(t * pi / 2);
    case Easing::InExpo:
      return t <= 0 ? 0 : std::pow(2.0f, 10 * (t - 1));
    case Easing::InCirc:
      return 1 - std::sqrt(std::max(0.0f, 1 - t * t));
    case Easing::InBack: {
      const float back = 1.70158f * overshoot;
      return t * t * ((back + 1) * t - back);
    }
    default:
      return t;
  }
}

float Out(Easing in, float t, float overshoot) { return 1 - In(in, 1 - t, overshoot); }

float InOut(Easing in, float t, float overshoot) {
  return t < 0.5f ? In(in, 2 * t, overshoot) / 2 : 1 - In(in, 2 - 2 * t, overshoot) / 2;
}

}  // namespace

float Ease(Easing kind, float t, float overshoot) {
  switch (kind) {
    case Easing::Linear:
      return t;
    case Easing::OutQuad:
      return Out(Easing::InQuad, t, overshoot);
    case Easing::InOutQuad:
      return InOut(Easing::InQuad, t, overshoot);
    case Easing::OutCubic:
      return Out(Easing::InCubic, t, overshoot);
    case Easing::InOutCubic:
      return InOut(Easing::InCubic, t, overshoot);
    case Easing::OutSine:
      return Out(Easing::InSine, t, overshoot);
    case Easing::InOutSine:
      return (1 - std::cos(t * pi)) / 2;
    case Easing::OutExpo:
      return Out(Easing::InExpo, t, overshoot);
    case Easing::InOutExpo:
      return InOut(Easing::InExpo, t, overshoot);
    case Easing::OutCirc:
      return Out(Easing::InCirc, t, overshoot);
    case Easing::InOutCirc:
      return InOut(Easing::InCirc, t, overshoot);
    case Easing::OutBack:
      return Out(Easing::InBack, t, overshoot);
    case Easing::InOutBack:
      return InOut(Easing::InBack, t, overshoot * 1.525f);
    case Easing::OutElastic:
      if (t <= 0 || t >= 1) return Clamp01(t);
      return std::pow(2.0f, -10 * t) * std::sin((t - 0.075f) * 2 * pi / 0.3f) + 1;
    case Easing::OutBounce:
      return Bounce(t);
    case Easing::Spring: {
      const float swing = std::sin(t * pi * (0.2f + 2.5f * t * t * t)) * std::pow(1 - t, 2.2f) + t;
      return swing * (1 + 1.2f * (1 - t));
    }
    case Easing::Hold:
      return t < 1 ? 0 : 1;
    default:
      return In(kind, t, overshoot);
  }
}

Curve Curve::Line(float fromTime, float fromValue, float toTime, float toValue) {
  const float slope = toTime > fromTime ? (toValue - fromValue) / (toTime - fromTime) : 0;
  return Curve({{fromTime, fromValue, slope, slope}, {toTime, toValue, slope, slope}});
}

float Curve::At(float time) const {
  if (keys.empty()) return 0;
  if (time <= keys.front().time) return keys.front().value;
  if (time >= keys.back().time) return keys.back().value;
  size_t next = 1;
  while (keys[next].time <= time) next++;
  const Key& a = keys[next - 1];
  const Key& b = keys[next];
  const float length = b.time - a.time;
  const float t = (time - a.time) / length;
  const float t2 = t * t;
  const float t3 = t2 * t;
  return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * length * a.out + (3 * t2 - 2 * t3) * b.value +
         (t3 - t2) * length * b.in;
}

void Codec<Curve>::Write(const Curve& curve, Json& to, const WriteRules&) {
  Json::Array keys;
  for (const Curve::Key& key : curve.Keys()) keys.push_back(Json::Array{key.time, key.value, key.in, key.out});
  to = std::move(keys);
}

void Codec<Curve>::Read(Curve& curve, const Json& from, ReadScope&) {
  List<Curve::Key> keys;
  for (const Json& item : from.Items()) {
    Curve::Key key;
    engine::ReadNumbers(item, &key.time, item.Items().size() == 4 ? 4 : 2);
    if (!keys.empty() && key.time <= keys.back().time) throw ReadError("keys must rise in time");
    keys.push_back(key);
  }
  for (size_t i = 0; i < keys.size(); i++) {
    if (from.Items()[i].Items().size() == 4) continue;
    const auto& before = keys[i > 0 ? i - 1 : 0];
    const auto& after = keys[std::min(i + 1, keys.size() - 1)];
    const float span = after.time - before.time;
    keys[i].in = keys[i].out = span > 0 ? (after.value - before.value) / span : 0;
  }
  curve = Curve(std::move(keys));
}

Vector3 Bezier(Vector3 from, Vector3 firstControl, Vector3 secondControl, Vector3 to, float t) {
  const float s = 1 - t;
  return from * (s * s * s) + firstControl * (3 * s * s * t) + secondControl * (3 * s * t * t) + to * (t * t * t);
}
