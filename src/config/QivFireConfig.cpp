/*
 * Answers typed questions about settings from a cache that is filled in bulk. PreCacheAllValues
 * asks the service for each registered default and swaps in the results; reads never ask the
 * service themselves. Until QivFire is ready, and for keys the cache lacks, a read falls back to
 * the registered default and then to the caller's. One mutex guards the cache, but not the table
 * of defaults.
 */
#include "config/QivFireConfig.h"

#include <mutex>
#include <unordered_map>

#include "core/QivFire.h"
#include "core/QivLog.h"
#include "engine/base/Strings.h"
#include "engine/culture/Culture.h"
#include "services/Services.h"

namespace {

using Values = std::unordered_map<std::string, RemoteValue>;

// What the settings are from one answer of the service to the next.
struct RuntimeCache {
  std::mutex guard;
  Values values;
};
Static<RuntimeCache> runtimeCache;

constexpr std::string_view DUMMY_VALUE = "None";  // the service has no value, either

// Throws when the text is nothing of the kind.
template <class T>
T FromText(const std::string& text) {
  if constexpr (std::is_same_v<T, std::string>) {
    return text;
  } else {
    // Stays empty when the text can't be parsed, which tells a failure from a real false or 0.
    std::optional<T> value;
    if constexpr (std::is_same_v<T, bool>) {
      value = ParseBool(text);
    } else {
      value = ParseWhole<T>(text);
    }
    if (!value) throw std::invalid_argument("\"" + text + "\" cannot be read as this kind of setting");
    return *value;
  }
}

template <class T>
T As(const RemoteValue& value) {
  // Text is parsed and may throw, other values become text through Format, and the rest is cast: a
  // number asked for as a bool is true unless it is 0.
  return std::visit(
      [](const auto& held) -> T {
        using Held = std::decay_t<decltype(held)>;
        if constexpr (std::is_same_v<Held, std::string>) {
          return FromText<T>(held);
        } else if constexpr (std::is_same_v<T, std::string>) {
          return Format("{0}", held);
        } else {
          return static_cast<T>(held);
        }
      },
      value);
}

Dictionary<std::string, RemoteValue>& Defaults() {
  // Built at the first call, so AddDefault also works while other global variables are still being
  // set up.
  static Dictionary<std::string, RemoteValue> defaults;
  return defaults;
}

template <class T>
T TryGetFallbackValue(const std::string& key, const T& defaultVal) {
  // A registered default goes before the caller's, which serves only when there is none or it
  // can't be converted.
  const RemoteValue* builtIn = Defaults().Find(key);
  if (!builtIn) return defaultVal;
  try {
    return As<T>(*builtIn);
  } catch (const std::exception& error) {
    QivLog::Error("Invalid defaultConfigValues fallback for " + key);
    QivLog::Exception(error);
    return defaultVal;
  }
}

template <class T>
T Read(const std::string& key, const T& defaultVal) {
  // Nothing is cached yet at this stage.
  if (!QivFire::IsReady()) return TryGetFallbackValue(key, defaultVal);
  {
    // The inner block gives the lock back before the second one below; a std::mutex must not be
    // locked twice by the same thread.
    const std::lock_guard lock(runtimeCache->guard);
    const auto cached = runtimeCache->values.find(key);
    if (cached != runtimeCache->values.end()) return As<T>(cached->second);
  }
  const T value = TryGetFallbackValue(key, defaultVal);
  const std::lock_guard lock(runtimeCache->guard);
  // For a key without a registered default this keeps the caller's value, and later callers get it
  // until the next PreCacheAllValues.
  runtimeCache->values.insert_or_assign(key, value);
  return value;
}

RemoteValue FromService(const std::string& key, const RemoteValue& builtIn) {
  try {
    const std::string text = Service<RemoteConfig>::Get()->Value(key);
    if (text.empty() || text == DUMMY_VALUE) return builtIn;
    // The built-in value decides the type. With a built-in whole number 30, the text "45" gives
    // 45, while "abc" throws and gives 30.
    return std::visit([&](const auto& own) -> RemoteValue { return FromText<std::decay_t<decltype(own)>>(text); },
                      builtIn);
  } catch (const std::exception&) {
    return builtIn;
  }
}

}  // namespace

void QivFireConfig::AddDefault(const std::string& key, RemoteValue value) { Defaults().Set(key, std::move(value)); }

const Dictionary<std::string, RemoteValue>& QivFireConfig::defaultConfigValues() { return Defaults(); }

bool QivFireConfig::GetBool(const std::string& key, bool defaultVal) { return Read(key, defaultVal); }
int64_t QivFireConfig::GetLong(const std::string& key, int64_t defaultVal) { return Read(key, defaultVal); }
std::string QivFireConfig::GetString(const std::string& key, const std::string& defaultVal) {
  return Read(key, defaultVal);
}

// At once, since whoever hears of an update reads the new values in that very call.
void QivFireConfig::PreCacheAllValues() {
  if (!QivFire::IsReady()) return;
  Values fresh;
  // The service is asked before the lock is taken, so readers on other threads don't wait for it.
  for (const auto& [key, builtIn] : Defaults()) fresh.emplace(key, FromService(key, builtIn));
  {
    const std::lock_guard lock(runtimeCache->guard);
    // Swapping replaces the cache in one go, and keys without a registered default drop out. The
    // old values are destroyed with fresh, after the lock is released.
    runtimeCache->values.swap(fresh);
  }
  Log::Message("QivFireConfig: Bulk pre-caching completed successfully!");
}

std::string QivFireConfig::ToConfigString() {
  // The arguments follow the placeholders by position, {0} to {16}, so a new setting needs both in
  // the same place.
  return Format(
      "PREDICTED_CHURN={0}, PREDICTED_BUY={1}, PREDICTED_NOT_BUY={2}, WILL_CHURN_STRATEGY={3}, "
      "WILL_BUY_STRATEGY={4},SKILL_STRATEGY={5}, CROSS_LEVEL={6}, REWARDED_AD_LEVEL={7} , GIVE_INFINITE_LIFE={8} , "
      "ENABLE_LOW_MEMORY_ADS = {9}, INTERSTITIAL_GAP_SEC={10}, LOW_MEM_NO_REWARDED={11}, "
      "LOW_MEM_NO_INTERSTITIAL={12},Enable_Lantern={13},Enable_CTT={14},Enable_LT={15},LOW_MEMORY={16}",
      PREDICTED_CHURN(), PREDICTED_BUY(), PREDICTED_NOT_BUY(), WILL_CHURN_STRATEGY(), WILL_BUY_STRATEGY(),
      SKILL_STRATEGY(), CROSS_LEVEL(), REWARDED_AD_LEVEL(), GIVE_INFINITE_LIFE(), ENABLE_LOW_MEMORY_ADS(),
      INTERSTITIAL_GAP_IN_SEC(), DISABLE_REWARDED_ADS_ON_LOW_MEMORY(), DISABLE_INTERSTITIAL_ADS_ON_LOW_MEMORY(),
      Enable_LANTERN(), ENABLE_CATCH_THE_THIEF(), ENABLE_LOVETALES(), LOW_MEMORY_EVENT());
}
