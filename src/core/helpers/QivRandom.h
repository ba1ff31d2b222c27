#pragma once

#include <algorithm>
#include <iterator>
#include <type_traits>

#include "core/QivLog.h"
#include "engine/base/Random.h"

// Chance decisions and picks. Each makes one draw of the game's one source of chance. For a pick by weight, put each
// candidate into a list as often as it weighs (QivExtensions::AddN).
class QivRandom {
 public:
  static float AddPercent(int percent, float value) { return value * (1 + static_cast<float>(percent) / 100); }
  // The deviation is a share of the value: 0.2 varies 10 between 8 and 12.
  static float getRandomDeviation(float value, float deviation) {
    const float low = value * (1 - deviation), high = value * (1 + deviation);
    return value > 0 ? Random::Range(low, high) : Random::Range(high, low);
  }
  static int getRandomSign() { return getRandomBool() ? 1 : -1; }
  static bool getRandomBool() { return Random::Value() >= 0.5f; }
  // True with a chance of so many percent.
  static bool getRandomWeightageBool(float trueWeightage) { return Random::Value() <= trueWeightage / 100; }

  template <class Objects>
  static int getRandomIndex(const Objects& objects) {
    return Random::Range(0, static_cast<int>(std::size(objects)));
  }

  template <class T>
  static T pickRandom(T obj1, T obj2) {
    return getRandomBool() ? obj1 : obj2;
  }
  // The lowest draw takes the last one.
  template <class T>
  static T pickRandom(T obj1, T obj2, T obj3) {
    return PickOf({&obj3, &obj1, &obj2});
  }
  template <class T>
  static T pickRandom(T obj1, T obj2, T obj3, T obj4) {
    return PickOf({&obj4, &obj1, &obj2, &obj3});
  }
  template <class T>
  static T pickRandom(T obj1, T obj2, T obj3, T obj4, T obj5) {
    return PickOf({&obj5, &obj1, &obj2, &obj3, &obj4});
  }

  // From a list or an array; an empty one gives none or zero and makes no draw.
  template <class Objects>
  static auto pickRandom(const Objects& objects) {
    return pickRandom(objects, static_cast<int>(std::size(objects)));
  }
  // From its first `maxRange` elements.
  template <class Objects>
  requires requires(const Objects& objects) { std::size(objects); }
  static auto pickRandom(const Objects& objects, int maxRange) {
    using T = std::decay_t<decltype(*std::begin(objects))>;
    const int count = static_cast<int>(std::size(objects));
    if (count == 0) {
      QivLog::Error("pickRandom: passed null");
      return T{};
    }
    return T(*std::next(std::begin(objects), Random::Range(0, std::min(count, maxRange))));
  }

  // The value of the first range that holds the number.
  template <class TBound, class Limits, class TRes>
  static TRes GetBetween(TBound val, const Limits& limits, TRes defaultVal) {
    if (std::empty(limits)) QivLog::Error("Empty array");
    for (const auto& limit : limits) {
      if (limit.Lower <= val && val <= limit.Upper) return limit.Value;
    }
    return defaultVal;
  }

 private:
  template <class T>
  static T PickOf(std::initializer_list<T*> objects) {
    return *objects.begin()[Random::Range(0, static_cast<int>(objects.size()))];
  }
};
