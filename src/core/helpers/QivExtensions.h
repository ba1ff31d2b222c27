#pragma once

#include <iterator>
#include <string>
#include <string_view>

#include "core/helpers/QivPivot.h"
#include "core/storage/QivJsonConvert.h"
#include "engine/culture/Culture.h"
#include "engine/culture/DateTime.h"

class GameObject;
class Sprite;
class Texture;
class Transform;
enum class BoostType;
enum class GameMode;
enum class GiftType;
struct Interval;

// Small operations on values of all kinds.
class QivExtensions {
 public:
  // The text of a countdown: "4 days", "95:59:59" or "59:59".
  static std::string ToQivString(TimeSpan span);
  static std::string ToQivString(DateTime time);  // 2024-03-07T14:05:09
  static std::string ToIsoString(DateTime dt) { return ToQivString(dt); }
  static std::string ToQivString(const Interval& interval);  // [3:7]

  // Whole days since the start of the year 2000.
  static int GetDayCount(DateTime input);
  // The first later day of this name, a week later when the date is one itself; at the same time of day.
  static DateTime NextDay(DateTime from, Weekday dayOfWeek);

  static std::string ToLevelString(int value) { return Culture::Free().Text(value, "d4"); }
  static std::string ToFloatStr(float value) { return Culture::Free().Text(value, "f2"); }

  static std::string Reverse(std::string_view input);
  static bool IsValid(std::string_view str);
  // Prices come with signs that fonts lack: full-width letters and currencies become ordinary ones.
  static std::string QivNormalize(std::string_view text);
  // Texts from right to left are drawn as they stand, so numbers and words of other scripts in them are turned round
  // beforehand. Tags stay whole, and so does the order of lines.
  static std::string ValidateRTL(std::string_view input);
  static bool IsASCII(char16_t input) { return input < 128; }
  static bool IsNeutralASCII(char16_t input) { return input == u' '; }
  // Turns the characters from start to end round, both included.
  static void Swap(std::u16string& input, int start, int end);

  // Records as JSON without what is none; an empty text when that fails.
  template <class T>
  static std::string ToJson(const T& val) {
    return QivJsonConvert::SerializeObjectIgnoreNull(val);
  }
  template <class T>
  static std::string ToJsonIdent(const T& val) {
    return QivJsonConvert::SerializeObjectIgnoreNull(val, QivJsonConvert::Indented);
  }
  // Lists as JSON.
  template <class T>
  static std::string ToQivString(const std::vector<T>& list) {
    return QivJsonConvert::SerializeObject(list);
  }

  template <class Source>
  static int Count(const Source& source) {
    return static_cast<int>(std::distance(std::begin(source), std::end(source)));
  }
  template <class T>
  static List<T> TakeLast(const std::vector<T>& source, int N) {
    const int skipped = std::max(0, Count(source) - std::max(N, 0));
    return List<T>(source.begin() + skipped, source.end());
  }
  // Of nothing it is no number.
  template <class Numbers>
  static float Average(const Numbers& input) {
    float sum = 0;
    for (const float number : input) sum += number;
    return sum / static_cast<float>(Count(input));
  }
  template <class Array, class T>
  static bool Contains(const Array& arr, const T& item) {
    return std::find(std::begin(arr), std::end(arr), item) != std::end(arr);
  }
  template <class T>
  static void AddN(std::vector<T>& list, const std::type_identity_t<T>& elem, int num) {
    for (int i = 0; i < num; i++) list.push_back(elem);
  }
  // By a source of chance of its own, which the time of day seeds.
  template <class T>
  static void Shuffle(std::vector<T>& list) {
    size_t n = list.size();
    for (const size_t k : ShuffleDraws(n)) std::swap(list[k], list[--n]);
  }

  // Whether the level is won by collecting.
  static bool IsCollectible(GameMode gameMode);
  // None for gifts that are no boost.
  static BoostType ToBoostType(GiftType giftType);

  static bool IsNone(QivPivot value) { return value == QivPivot::None; }
  // The pivot with which a popup stands beside the place that it belongs to.
  static Vector2 ToVector2(QivPivot value);
  // The corner or edge itself.
  static Vector2 ToVector2Orig(QivPivot value);

  // Onto the place of the parent: position 0, no turn, scale 1.
  static void Reset(const Ref<GameObject>& go);
  static void Reset(Transform& t);
  static void SafeSetActive(const Ref<GameObject>& go, bool value);
  static Sprite* ToSprite(Texture* texture);

  // The flag of a country by a code of two or three letters, or a common one where there is none.
  static Ref<Sprite> GetFlag(const std::string& iso);
  static bool IsFlagPresent(const std::string& iso) { return !GetCountry(iso).empty(); }
  // The code of two letters if it has a flag, else empty.
  static std::string GetCountry(const std::string& iso);

  // A value for a crash report: the function that reads it may fail.
  template <class Getter>
  static std::string GetSafeValue(Getter getter) {
    try {
      return SafeText(getter());
    } catch (const std::exception&) {
      return "null or inaccessible";
    }
  }

  // Nothing in the game calls these yet.
  static std::string ToQivUtcString(DateTime time);  // 2024-03-07 14:05:09Z, whatever the date's kind
  // Whether the date was ever set.
  static bool IsValidDate(DateTime dateTime) { return dateTime != DateTime::Min(); }
  // Whether the trusted clock is more than so many days past the date.
  static bool IsDayDifference(DateTime dateTime, int daysToCompare);
  static DateTime EndOfDay(DateTime date);
  static std::string ToBallsString(int value) { return Culture::Free().Text(value, "d3"); }
  static float FromMicro(int64_t priceInMicros);
  static std::string TruncateMaxLength(const std::string& val, int maxLength);
  static std::string ByteArrayToString(std::string_view ba);  // "0AFF"
  // Where the value lies on the way from a (0) to b (1), and beyond.
  static float InverseLerp(Vector3 value, Vector3 a, Vector3 b);
  template <class T>
  static std::string ToQivStringIdent(const std::vector<T>& list) {
    return ToJsonIdent(list);
  }
  // Shared records in it are copied too.
  template <class T>
  static List<T> QivClone(const std::vector<T>& listToClone) {
    List<T> clones(listToClone.size());
    for (size_t i = 0; i < clones.size(); i++) engine::CopyValue<T>(clones[i], listToClone[i]);
    return clones;
  }
  // The value of that name in any case; the first one, and an error in the log, when there is none.
  template <class T>
  static T ToEnum(std::string_view value) {
    const auto named = EnumFromName<T>(value, true);
    if (!named) QivLog::Error(engine::TypeName(typeid(T)) + " has no value named " + std::string(value));
    return named.value_or(T{});
  }

 private:
  static std::vector<size_t> ShuffleDraws(size_t count);

  static std::string SafeText(const char* value) { return value ? value : "null"; }
  static std::string ObjectText(const Object& object);
  template <class T>
  static std::string SafeText(const T& value) {
    if constexpr (requires { *value, static_cast<bool>(value); }) {
      return value ? SafeText(*value) : "null";
    } else if constexpr (std::is_base_of_v<Object, T>) {
      return ObjectText(value);
    } else if constexpr (std::is_class_v<T> && !std::is_convertible_v<T, std::string_view> &&
                         !std::is_same_v<T, DateTime> && !std::is_same_v<T, TimeSpan>) {
      return engine::TypeName(typeid(T));
    } else {
      return Culture::Device().Text(value);
    }
  }
};
