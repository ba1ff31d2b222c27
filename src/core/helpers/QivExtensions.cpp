/*
 * A collection of independent helpers for times, prices, text, vectors, gifts, pivots, flags and
 * the names of engine objects. Most of them work only on their arguments; day differences also
 * read the unbiased clock, shuffles the local one, and flags look for pictures among the
 * resources. The longest path is ValidateRTL, which walks over a text, skips tags and turns runs
 * of ASCII characters around through Swap. GetFlag and GetCountry share the small functions before
 * them, so both judge a country code alike.
 */
#include "core/helpers/QivExtensions.h"

#include <cmath>
#include <random>

#include "config/AppConfig.h"
#include "config/GlobalData.h"
#include "core/helpers/QivStringLib.h"
#include "core/time/Interval.h"
#include "core/time/QivUnbiasedTime.h"
#include "economy/BoostType.h"
#include "engine/assets/Asset.h"
#include "engine/assets/Resources.h"
#include "engine/base/Crypto.h"
#include "engine/base/Utf16.h"
#include "engine/picture/Picture.h"
#include "engine/world/GameObject.h"
#include "rewards/GiftReward.h"
#include "text/TextStrings.h"

std::string QivExtensions::ToQivString(TimeSpan span) {
  // From four days on only whole days are shown: 4 days and 23 hours give a 4.
  if (span.TotalDays() >= 4) return Format("{0} {1}", span.Days(), TextStrings::Get(Localization::ID_DAYS));
  // Total hours, not the hours of the day, as days are not shown here: 3 days, 2 hours, 5 minutes
  // and 9 seconds become "74:05:09". Below one hour the hours are left out, as in "05:09".
  const int hours = static_cast<int>(span.TotalHours());
  if (hours >= 1) return Format("{0:00}:{1:00}:{2:00}", hours, span.Minutes(), span.Seconds());
  return Format("{0:00}:{1:00}", static_cast<int>(span.TotalMinutes()), span.Seconds());
}

std::string QivExtensions::ToQivString(DateTime time) { return time.ToText("yyyy-MM-ddTHH:mm:ss"); }

std::string QivExtensions::ToQivUtcString(DateTime time) { return time.ToText("yyyy-MM-dd HH:mm:ssZ"); }

std::string QivExtensions::ToQivString(const Interval& interval) {
  return Format("[{0}:{1}]", interval.start, interval.end);
}

bool QivExtensions::IsDayDifference(DateTime dateTime, int daysToCompare) {
  // Counts elapsed time, not dates on the calendar, and the limit itself does not pass: with 1 day
  // to compare, 36 hours are a yes and exactly 24 a no. The test switch makes every answer yes.
  return AppConfig::TEST_DAY_DIFFERENCE || (QivUnbiasedTime::UtcNow() - dateTime).TotalDays() > daysToCompare;
}

int QivExtensions::GetDayCount(DateTime input) {
  const DateTime QIV_EPOCH_DATE(2000, 1, 1);
  return (input - QIV_EPOCH_DATE).Days();
}

DateTime QivExtensions::EndOfDay(DateTime date) {
  // The last millisecond that still belongs to the day, 23:59:59.999.
  return date.Date() + TimeSpan::FromDays(1) - TimeSpan::FromMilliseconds(1);
}

DateTime QivExtensions::NextDay(DateTime from, Weekday dayOfWeek) {
  // Adding 7 keeps the remainder from being negative: from a Friday to a Wednesday it is (3 - 5 +
  // 7) % 7 = 5. The same weekday gives 0 and then means a full week, so the result is never the
  // starting day.
  const int ahead = (static_cast<int>(dayOfWeek) - static_cast<int>(from.DayOfWeek()) + 7) % 7;
  return from.AddDays(ahead == 0 ? 7 : ahead);
}

float QivExtensions::FromMicro(int64_t priceInMicros) {
  // Whole units and the rest are converted apart: 4990000 gives 4 and 990000, together 4.99.
  constexpr int64_t MICRO = 1'000'000;
  const float rest = std::fmod(static_cast<float>(priceInMicros), static_cast<float>(MICRO));
  return static_cast<float>(priceInMicros / MICRO) + rest / static_cast<float>(MICRO);
}

std::string QivExtensions::Reverse(std::string_view input) { return Utf16::Reverse(input); }

std::string QivExtensions::TruncateMaxLength(const std::string& val, int maxLength) {
  return Utf16::Cut(val, 0, maxLength);
}

// A text of nothing but blanks counts as empty.
bool QivExtensions::IsValid(std::string_view str) { return !Trimmed(str).empty(); }

std::string QivExtensions::ByteArrayToString(std::string_view ba) { return UpperCase(Crypto::Hex(ba)); }

std::string QivExtensions::QivNormalize(std::string_view text) {
  static constexpr std::pair<char16_t, char16_t> FullToHalfWidthSymbolMap[] = {{u'\uff04', u'$'},
                                                                               {u'\uffe5', u'\u00a5'},
                                                                               {u'\uffe1', u'\u00a3'},
                                                                               {u'\uffe0', u'\u00a2'},
                                                                               {u'\uffe6', u'\u20a9'}};
  // As UTF-16 each of these symbols is one unit and can be replaced in place; in UTF-8 the two
  // forms may differ in length. No replacement is itself a key of the map, so the inner loop can
  // run on after a match.
  std::u16string units = Utf16::Units(Normalized(text));
  for (char16_t& unit : units) {
    for (const auto& [full, half] : FullToHalfWidthSymbolMap) {
      if (unit == full) unit = half;
    }
  }
  return Utf16::FromUnits(units);
}

namespace {

// The end of the tag or line feed that begins here; the same place when there is none.
size_t EndOfTag(const std::u16string& text, size_t at) {
  if (text[at] == u'\n') return at + 1;
  if (text[at] != u'<' || at + 1 == text.size()) return at;
  const char16_t first = text[at + 1];
  // A slash or a letter must follow, so the sign in "3 < 5" stays ordinary text. So does a "<"
  // that is never closed.
  const bool isTag = first == u'/' || (first >= u'a' && first <= u'z') || (first >= u'A' && first <= u'Z');
  const size_t end = text.find(u'>', at);
  return isTag && end != std::u16string::npos ? end + 1 : at;
}

}  // namespace

// Turns runs of ASCII characters around so that they read properly when the whole text is drawn
// from right to left. With A for a letter of such a script, "AA 25!" becomes "AA 52!": the blank
// and the mark keep their places.
std::string QivExtensions::ValidateRTL(std::string_view input) {
  constexpr size_t none = std::u16string::npos;
  std::u16string text = Utf16::Units(input);
  // Beside words that run from right to left, spaces and sentence marks go their way, too: "Attempts: 25!"
  const bool isMixed = std::any_of(text.begin(), text.end(), [](char16_t unit) { return !IsASCII(unit); });
  const auto isBetween = [&](char16_t unit) {
    return IsNeutralASCII(unit) || (isMixed && std::u16string_view(u".,:;!?").find(unit) != none);
  };
  size_t run = none;  // where the characters below 128 began
  const auto turn = [&](size_t end) {
    if (run == none) return;
    // So does a bracket whose partner stands beyond such words, and it faces the other way.
    const std::u16string whole = text.substr(run, end - run);
    // This test also changes text: a lone bracket is flipped when it is passed over. The partner
    // is looked for in the copy, which such flips don't touch.
    const auto staysOut = [&](char16_t& unit) {
      constexpr std::u16string_view brackets = u"()[]{}";
      const size_t bracket = isMixed ? brackets.find(unit) : none;
      if (bracket == none) return isBetween(unit);
      // Partners stand side by side, at 0 and 1, 2 and 3, 4 and 5, so flipping the lowest bit
      // leads from one to the other.
      const char16_t partner = brackets[bracket ^ 1];
      if (whole.find(partner) != none) return false;
      unit = partner;
      return true;
    };
    while (run < end && staysOut(text[run])) run++;
    while (isMixed && run < end && staysOut(text[end - 1])) end--;
    // The end lies behind the run, while Swap wants the last place itself. If everything was
    // passed over, start is greater than end and nothing happens.
    Swap(text, static_cast<int>(run), static_cast<int>(end) - 1);
    run = none;
  };
  for (size_t at = 0; at < text.size(); at++) {
    // A tag or line feed closes the run before it and is jumped over, so markup is never reversed
    // and each line is turned by itself. The loop adds the 1 that is taken off here.
    if (const size_t end = EndOfTag(text, at); end > at) {
      turn(at);
      at = end - 1;
    } else if (!IsASCII(text[at])) {
      turn(at);
    } else if (run == none) {
      run = at;
    }
  }
  // A run that reaches the end of the text has nothing behind it to close it.
  turn(text.size());
  return Utf16::FromUnits(text);
}

// Both ends belong to the stretch, hence the + 1 for reverse.
void QivExtensions::Swap(std::u16string& input, int start, int end) {
  if (start < end) std::reverse(input.begin() + start, input.begin() + end + 1);
}

float QivExtensions::InverseLerp(Vector3 value, Vector3 a, Vector3 b) {
  // Projects the value onto the line from a to b: 0 at a, 1 at b, and beyond these outside them.
  // With a at the origin and b at (10, 0, 0), the value (5, 3, 0) gives 50 / 100 = 0.5. The two
  // points must differ, as their squared distance is the divisor.
  return Dot(value - a, b - a) / Dot(b - a, b - a);
}

std::vector<size_t> QivExtensions::ShuffleDraws(size_t count) {
  std::vector<size_t> draws;
  if (count < 2) return draws;
  std::mt19937 generator(static_cast<unsigned>(DateTime::Now().Millisecond()));
  // The draws suit a shuffle that fills places from the last one down. A count of 4 gives three
  // draws, at most 3, 2 and 1; the first place needs none.
  for (size_t n = count; n > 1; n--) draws.push_back(std::uniform_int_distribution<size_t>(0, n - 1)(generator));
  return draws;
}

bool QivExtensions::IsCollectible(GameMode gameMode) {
  return gameMode == GameMode::Fruits || gameMode == GameMode::Jams || gameMode == GameMode::FeedTheBaker;
}

BoostType QivExtensions::ToBoostType(GiftType giftType) {
  static constexpr std::pair<GiftType, BoostType> boosts[] = {
      {GiftType::BOMB, BoostType::Bomb},
      {GiftType::COLORFUL, BoostType::Magic},
      {GiftType::ARROW, BoostType::Arrow},
      {GiftType::FIREBALL, BoostType::Fireball},
      {GiftType::SNAKE, BoostType::Snake},
      {GiftType::FREEZE, BoostType::Freeze},
      {GiftType::SUPER_BOMB, BoostType::SuperBomb},
      {GiftType::PARACHUTE, BoostType::Parachute},
      {GiftType::SHEILD, BoostType::Sheild},
      {GiftType::INFINITE_LIFE, BoostType::inifiniteLife},
      {GiftType::INFINITE_SPLASH, BoostType::Infinite_Splash},
      {GiftType::INFINITE_THUNDER_BOOST, BoostType::Infinite_ThunderBubble},
      {GiftType::INFINITE_ARROW, BoostType::Infinite_Arrow},
      {GiftType::SPLASH, BoostType::Splash},
      {GiftType::THUNDER_BUBBLE, BoostType::ThunderBubble},
      {GiftType::PLUS_THREE_BUBBLES, BoostType::ThreeBubbles},
      {GiftType::INFINITE_DOUBLE_SCORE, BoostType::Infinite_DoubleScore},
      {GiftType::INFINITE_PLUS_THREE_BUBBLES, BoostType::Infinite_Plus_Three_Bubbles},
      {GiftType::INFINITE_PLUS_FIVE_BUBBLES, BoostType::Infinite_Plus_Five_Bubbles},
  };
  for (const auto& [gift, boost] : boosts) {
    if (gift == giftType) return boost;
  }
  // Gifts that are no boosts end up here, so callers have to expect None.
  return BoostType::None;
}

// Moves corners and edge centers a little out of the frame: TopRight becomes (1.2, 1.25) and
// BottomCenter (0.5, -0.25). The middle is left alone.
Vector2 QivExtensions::ToVector2(QivPivot value) {
  const Vector2 corner = ToVector2Orig(value);
  if (corner.y == 0.5f) return corner;
  // The x of a corner is 0, 0.5 or 1, and doubled it is the index 0, 1 or 2. Another x in
  // ToVector2Orig would break this.
  const float besideX[] = {-0.2f, 0.5f, 1.2f};
  return {besideX[static_cast<int>(corner.x * 2)], corner.y == 0 ? -0.25f : 1.25f};
}

Vector2 QivExtensions::ToVector2Orig(QivPivot value) {
  switch (value) {
    case QivPivot::TopLeft:
      return {0, 1};
    case QivPivot::TopCenter:
      return {0.5f, 1};
    case QivPivot::TopRight:
      return {1, 1};
    case QivPivot::BottomLeft:
      return {0, 0};
    case QivPivot::BottomCenter:
      return {0.5f, 0};
    case QivPivot::BottomRight:
      return {1, 0};
    // Every pivot without a case of its own lands in the middle.
    default:
      return {0.5f, 0.5f};
  }
}

void QivExtensions::Reset(const Ref<GameObject>& go) { ResetPlacement(*go); }

void QivExtensions::Reset(Transform& t) { ResetPlacement(t); }

void QivExtensions::SafeSetActive(const Ref<GameObject>& go, bool value) {
  if (go) go->SetActive(value);
}

Sprite* QivExtensions::ToSprite(Texture* texture) { return Sprite::Whole(texture); }

namespace {

// Two letters, or whatever was given.
std::string FlagCode(const std::string& iso) {
  // Two letters are taken as they are. Anything else goes through the map first, and through the
  // converter only if that gives no two letters.
  const std::string code = iso.size() == 2 ? iso : GlobalData::ISO_MAP().Get(iso, iso);
  return code.size() == 2 ? code : QivStringLib::ConvertToISO2Country(code);
}

Ref<Sprite> FlagOf(const std::string& code) { return Resources::Get<Sprite>("Flags/" + LowerCase(code)); }

bool IsUnknown(const std::string& iso) { return iso.empty() || SameIgnoringCase(iso, "Unknown"); }

}  // namespace

Ref<Sprite> QivExtensions::GetFlag(const std::string& iso) {
  // An unknown country and a code without a picture both fall back to the general flag.
  const Ref<Sprite> flag = IsUnknown(iso) ? nullptr : FlagOf(FlagCode(iso));
  return flag ? flag : Resources::Get<Sprite>("Flags/Country");
}

std::string QivExtensions::GetCountry(const std::string& iso) {
  if (IsUnknown(iso)) return "";
  const std::string code = FlagCode(iso);
  // Returns the code, not a name, and only if there is a flag for it.
  return FlagOf(code) ? code : "";
}

std::string QivExtensions::ObjectText(const Object& object) {
  // typeid on a reference to a polymorphic object gives its real type, not Object.
  std::string type = engine::TypeName(typeid(object));
  // A game object is told by its name alone. Components take the name of the object they sit on
  // and assets their own, each with the type in brackets; anything else has only its type.
  if (const auto* thing = dynamic_cast<const GameObject*>(&object)) return thing->Name();
  if (const auto* component = dynamic_cast<const Component*>(&object))
    return component->gameObject->Name() + " (" + type + ")";
  if (const auto* asset = dynamic_cast<const Asset*>(&object)) return asset->name + " (" + type + ")";
  return type;
}
