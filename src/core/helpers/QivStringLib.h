#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "core/helpers/QivExtensions.h"
#include "engine/base/Lists.h"
#include "engine/culture/Culture.h"

class GameObject;

// Texts for players and for the log. Lengths count UTF-16 units, and numbers are written as the player is used to.
class QivStringLib {
 public:
  // "1,234,567"; with useK from 10,000 on "12.34K", "1235K" and "12M".
  static std::string getNumberString(int64_t value, bool useK = false);
  static std::string getCurrencyString(float price);
  // The amount in a store's price text; none when there is none.
  static std::optional<std::string> getCurrencyString(const std::string& price);
  // An old price for an offer: so many times the price, ending in .99.
  static std::string GetNewPrice(const std::string& price, float multi);

  static std::string GetDaysString(int64_t numDays);
  static std::string GetTimeStringFromSeconds(int seconds);  // "61:05"
  // All digits of the text as one number: 29 in "API-29".
  static int GetNumber(std::string_view name);

  // An address that changes every so many days of the month, so that no cache answers for longer.
  static std::string RandomizeDays(std::string url, int resetDays);
  static std::string RandomizeDaily(const std::string& url) { return RandomizeDays(url, 1); }
  static std::string RemoveParams(const std::string& url);

  // "Canvas.Panel.Button.", with the name of the active scene before it when asked for.
  static std::string GetPath(const Ref<GameObject>& child, bool prependSceneName = false);
  // A long name ends with a whole word where it can.
  static std::string Truncate(const std::string& name, int maxLength);
  static std::string Break(const std::string& value, int maxCharPerLine);
  // In numbered pieces, because long log lines are cut.
  static void PrintBigString(const std::string& name, const std::string& val);

  // ISO 3166-1 codes of two and of three letters. An unknown code comes back as it is.
  static std::string ConvertToISO2Country(const std::string& input);
  static std::string ConvertToISO3Country(const std::string& input);
  static bool IsISO3CountryValid(const std::string& input);

  template <class T>
  static bool IsListNullOrEmpty(const std::vector<T>& objs) {
    return objs.empty();
  }
  template <class T>
  static bool IsListNullOrEmpty(const Shared<T>& objs) {
    return !objs || objs->empty();
  }

  // Nothing in the game calls these yet.
  static std::string getFloatString(float val);
  static std::string GetTimeString(TimeSpan span);
  static std::string RandomizeWeekly(const std::string& url) { return RandomizeDays(url, 7); }
  template <class T>
  static std::string ToListString(const std::vector<T>& objs) {
    return QivExtensions::ToQivString(objs);
  }
  template <class T1, class T2>
  static std::string ToDictString(const Dictionary<T1, T2>& objs) {
    std::string text = "Dictionary (" + SimpleName(typeid(T1)) + " , " + SimpleName(typeid(T2)) + ") [ ";
    for (const auto& [key, value] : objs) text += Culture::Device().Format("({0},{1}) ", key, value);
    return text + "]";
  }

 private:
  static constexpr int MAX_PRINT = 400;

  static std::string SimpleName(const std::type_info& type);
};
