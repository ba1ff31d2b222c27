/*
 * Ties the keys of the remote service to typed constants that are called like functions. While
 * static objects are constructed, each setting with a built-in value enters it under its key
 * through AddDefault, and defaultConfigValues() gives these values out for the service. A call on
 * a setting looks its key up through GetBool, GetLong or GetString, picked by the stored type.
 * Settings keep no value of their own, so copies made under another type read the same number, and
 * new values come in through PreCacheAllValues.
 */
#pragma once

#include <cstdint>
#include <string>

#include "services/config/RemoteConfig.h"

// One remote setting: `QivFireConfig::AD_GAP()` reads it. `Shown` is the type in which the game gets to see it.
template <class Stored, class Shown = Stored>
class RemoteSetting {
 public:
  // Besides keeping the key it enters the built-in value in the table for the service. To read the
  // same key as another type, use the converting constructor, which copies the key and enters
  // nothing.
  RemoteSetting(const char* key, Stored builtIn);
  // Without a built-in value the service is never asked: it stays false, 0 or empty.
  explicit RemoteSetting(const char* key) : key(key) {}
  // The same setting, shown as another type.
  template <class Other>
  explicit RemoteSetting(const RemoteSetting<Stored, Other>& same) : key(same.key) {}
  // Looks the value up at each call, so a result kept in a variable misses a later
  // PreCacheAllValues. Code that needs one steady value over several steps should read it once.
  Shown operator()() const;

 private:
  // The converting constructor reads the private key of a setting with another Shown, which is a
  // different class to the compiler, so all instantiations have to be friends.
  template <class S, class T>
  friend class RemoteSetting;
  // The only state of a setting. Copies in other headers take it over during static
  // initialization, so the setting they copy must be defined before them; including this header
  // first ensures that order for inline variables.
  const std::string key;
};

// All settings that the makers can change for players without a new release, and their built-in values. They can be
// read from any thread. Until the service has answered they are the built-in ones, and between two answers they don't
// change.
class QivFireConfig {
 public:
  // Sets of bits.
  enum class WillChurnStrategy { None = 0, GiveGift = 1, AwardBalls = 2 };
  enum class WillBuyStrategy { None = 0, NoAds = 1, ShowBuyPopup = 2 };
  enum class SkillStrategy { None = 0, Add = 1, Subtract = 2 };

 private:
  using Flag = RemoteSetting<bool>;
  using Number = RemoteSetting<int64_t>;
  // Private, so that other code has to ask ENABLE_INTERSTITIAL_ADS(), which also takes the common
  // switch ENABLE_ANY_ADS into account.
  static inline const Flag interstitialAds{"enable_interstitial_ads", true};
  static inline const Flag rewardVideoAds{"enable_reward_video_ads", true};

 public:
  // Features that can be switched off.
  static inline const Flag ENABLE_TOURNEY{"enable_tourney", true};
  static inline const Flag ENABLE_CROWNRUSH{"enable_crownrush", true};
  static inline const Flag ENABLE_KEYRUSH{"enable_keyrush", false};
  static inline const Flag ENABLE_ENDLESS_TREASURE{"enable_endless_treasure", true};
  static inline const Flag ENABLE_FLOWER_HARVEST{"enable_flower_harvest", true};
  static inline const Flag ENABLE_WAGER_EVENT{"enable_wager_event", true};
  static inline const Flag ENABLE_CATCH_THE_THIEF{"enable_catch_the_thief", true};
  static inline const Flag ENABLE_MULTIPLAYER_RACE{"enable_multiplayer_race", true};
  static inline const Flag ENABLE_LOVETALES{"enable_lovetales", true};
  static inline const Flag ENABLE_CUPIDISLAND_EVENT{"enable_cupidisland_event", true};
  // Has no built-in value, so AddDefault isn't called and the key is absent from
  // defaultConfigValues(). To let the service decide this flag, give it a built-in value here.
  static inline const Flag CUPIDISLAND_FIRSTPURCHASE_JACKPOTVENT{"cupidisland_firstpurchase_jackpot"};
  static inline const Flag ENABLE_ADVENTURE_SUPPLIES{"enable_adventure_supplies", true};
  static inline const Flag ENABLE_ROYAL_PACK{"enable_royal_pack", true};
  static inline const Flag Enable_LANTERN{"enable_lantern", true};
  static inline const Flag ENABLE_PLAYER_HELPER{"enable_player_helper", false};
  static inline const Flag ENABLE_NOTIFY_TRACKING{"enable_notify_tracking", false};
  static inline const Flag ENABLE_INTERNETWARNING{"enable_internetwarning", true};
  static inline const Flag GIVE_INFINITE_LIFE{"give_infinite_life_v2", false};
  static inline const Flag CAN_SHOW_LOCKED_BUTTON{"can_show_locked_btn"};
  static inline const Flag NEW_SET_LEVELS{"new_set_levels_v3"};

  // The levels from which on something is there.
  static inline const Number LOCAL_GIFT_UNLOCK_LEVEL{"local_gift_unlock_level", 9};
  static inline const Number QUEST_UNLOCK_LEVEL{"quest_unlock_level", 9};
  static inline const Number DAILY_LOGIN_UNLOCK_LEVEL{"daily_login_unlock_level", 10};
  static inline const Number MIN_RATE_LEVEL{"min_rate_level", 12};
  static inline const Number LEVEL_UP_UNLOCK_LEVEL{"level_up_unlock_level", 12};
  static inline const Number PIGGY_BANK_UNLOCK_LEVEL{"piggy_bank_unlock_level", 12};
  static inline const Number SPIN_WHEEL_UNLOCK_LEVEL{"spin_wheel_unlock_level", 13};
  static inline const Number REWARD_MULTIPLIER_METER_UNLOCK_LEVEL{"reward_multiplier_unlock_level", 14};
  // The key joins the setting to the parameter at the service, so its spelling must be the same on
  // both sides. Respelled only here, the setting would stay at 16 whatever the service holds.
  static inline const Number CATCH_THEIF_UNLOCK_LEVEL{"catch_theif_unlock_level", 16};
  static inline const Number CLAN_UNLOCK_LEVEL{"clan_unlock_level", 20};
  static inline const Number COSTUME_UNLOCK_LEVEL{"costume_unlock_level", 20};
  static inline const Number ENDLESS_TREASSURE_UNLOCK_LEVEL{"endless_treassure_unlock_level", 22};
  static inline const Number TOURNEY_UNLOCK_LEVEL{"tourney_unlock_level", 40};
  static inline const Number WAGER_UNLOCK_LEVEL{"wager_unlock_level", 40};
  static inline const Number COIN_BONANZA_UNLOCK_LEVEL{"coin_bonanza_unlock_level", 45};
  static inline const Number MULTIPLAYER_RACE_UNLOCK_LEVEL{"multiplayer_race_unlock_level", 46};
  static inline const Number CROWN_RUSH_UNLOCK_LEVEL{"crown_rush_unlock_level", 55};
  static inline const Number LOVE_TALE_UNLOCK_LEVEL{"love_tale_unlock_level", 60};
  static inline const Number TUNDREL_PASS_UNLOCK_LEVEL{"tundrel_pass_unlock_level", 61};
  static inline const Number FLOWER_HARVEST_UNLOCK_LEVEL{"flower_harvest_unlock_level", 70};
  static inline const Number ROYAL_PACK_UNLOCK_LEVEL{"royal_pack_unlock_level", 30};
  // UnlockManager reads this key through two of its levels, for IsSubscriptionUnlocked and
  // IsRoyaltyPackUnlocked, so moving it moves both.
  static inline const Number SUBSCRIPTION_PASS_WEEKLY_UNLOCKLEVEL{"subscription_pass_weekly_unlock_level", 6};
  static inline const Number UNLOCKLEVEL_ADVENTURE_SUPPLIES{"unlocklevel_adventure_supplies", 61};
  static inline const Number AD_LEVEL{"ad_level", 11};
  // UnlockManager builds several levels from this one key, among them BANNER_AD and
  // CONTINUE_REWARDED_VIDEO. Moving one alone takes a key of its own.
  static inline const Number REWARDED_AD_LEVEL{"rewarded_ad_level", 15};
  static inline const Number CROSS_LEVEL{"cross_level", 12};
  static inline const Number ADD_TEN_BUBBLES_LEVEL{"add_ten_bubbles_level", 1};
  static inline const Number ADD_THREE_BUBBLES_LEVEL{"add_three_bubbles_level", 1};
  static inline const RemoteSetting<int64_t, int> PUSH_NOTIFICATION_LEVEL{"push_notification_level", 5};

  // Advertising, with gaps in seconds. ENABLE_ANY_ADS leaves the banners as they are.
  static inline const Flag ENABLE_ANY_ADS{"enable_any_ads", true};
  // Both flags have to be true. They are combined at each call, so switching off ENABLE_ANY_ADS
  // stops interstitials even while enable_interstitial_ads stays true.
  static bool ENABLE_INTERSTITIAL_ADS() { return interstitialAds() && ENABLE_ANY_ADS(); }
  static bool ENABLE_REWARD_VIDEO_ADS() { return rewardVideoAds() && ENABLE_ANY_ADS(); }
  static inline const Flag ENABLE_GAME_BANNER_ADS{"enable_game_banner_ads_v3", true};
  static inline const Flag DISABLE_ADS_ON_LOW_MEMORY{"disable_ads_on_low_memory", true};
  static inline const Number AD_GAP{"ad_gap", 100};
  static inline const Number REWARDED_VIDEO_EXPECTED_GAP{"rewarded_video_expected_gap", 300};
  static inline const Flag FORCE_CONVERT_INTERSTITIAL{"force_convert_interstitial", true};
  static inline const Flag ENABLE_ADD_THREE_BUBBLES_LEVEL{"enable_add_three_bubbles_level", true};
  static inline const Flag ENABLE_ADD_TEN_BUBBLES_LEVEL{"enable_add_ten_bubbles_level", true};
  static inline const Flag ENABLE_UMP{"enable_ump", true};

  // What is expected of this player, and what the game does about it.
  static inline const Flag PREDICTED_CHURN{"predicted_churn", false};
  // 3 is 1 + 2, so the built-in choice is GiveGift and AwardBalls together. Such a sum has no name
  // in the enum: test the single bits, since comparing with one name misses it.
  static inline const RemoteSetting<int64_t, WillChurnStrategy> WILL_CHURN_STRATEGY{"will_churn_strategy", 3};
  static inline const RemoteSetting<int64_t, SkillStrategy> SKILL_STRATEGY{"skill_strategy", 0};
  static inline const Number LEVELUP_STRATEGY_ID{"levelup_strategy_id", 6};
  static inline const Flag GAMELEVELS_CONFIG_ABTEST{"gamelevels_config_abtest", false};
  static inline const Flag IAP_PACK_ORDER_ABTEST{"iap_pack_order_abtest", false};

  // Passes.
  static inline const Flag ENABLE_SUBSCRIPTIONS{"enable_subscriptions", true};
  static inline const Flag ROYALTYPASS_ABTEST{"royaltypass_abtest", true};
  static inline const Flag ENABLE_ROYALTYPASS{"enable_royaltypass", true};
  static inline const Flag ENABLE_SUBSCRIPTION_FREE_TRIAL{"enable_subscription_free_trial", true};
  // In English; other languages have their own.
  static inline const RemoteSetting<std::string> ROYALTYPASS_TRAIL_TEXT{"royaltypass_trail_text",
                                                                        "Try 1 week for free"};
  static inline const Number ROYALTYPASS_CONTINUE_PER_LEVEL{"royaltypass_continue_per_level", 3};
  // Only what the offer promises, in 20 gems each: the gift is always 300 gems.
  static inline const Number SUBSCRIPTION_PASS_WEEKLY_COIN{"subscription_pass_weekly_coin", 15};

  // Login buttons.
  static inline const Flag SHOW_FB_LOGIN{"show_fb_login", true};
  static inline const Flag SHOW_APPLE_LOGIN{"show_apple_login", true};
  static inline const Flag SHOW_GOOGLE_LOGIN{"show_google_login", true};
  static inline const Flag SHOW_MAIL_LOGIN{"show_mail_login", false};
  static bool ENABLE_MAIL_LOGIN() { return SHOW_MAIL_LOGIN(); }

  static bool GetBool(const std::string& key, bool defaultVal);
  static int64_t GetLong(const std::string& key, int64_t defaultVal);
  static std::string GetString(const std::string& key, const std::string& defaultVal);

  // The built-in values by their keys.
  static const Dictionary<std::string, RemoteValue>& defaultConfigValues();
  // Takes over what the service has activated.
  static void PreCacheAllValues();
  // What this player got, for the log.
  static std::string ToConfigString();

  // These change nothing but a line of the log.
  static inline const Flag PREDICTED_BUY{"predicted_buy", false};
  static inline const Flag PREDICTED_NOT_BUY{"predicted_not_buy", false};
  static inline const RemoteSetting<int64_t, WillBuyStrategy> WILL_BUY_STRATEGY{"will_buy_strategy", 1};
  static inline const Number INTERSTITIAL_GAP_IN_SEC{"interstitial_gap_sec", 600};
  static inline const Flag ENABLE_LOW_MEMORY_ADS{"enable_low_memory_ads", false};
  static inline const Flag DISABLE_REWARDED_ADS_ON_LOW_MEMORY{"low_mem_no_rewarded", true};
  static inline const Flag DISABLE_INTERSTITIAL_ADS_ON_LOW_MEMORY{"low_mem_no_interstitial", true};
  static inline const Flag LOW_MEMORY_EVENT{"low_memory_event", false};

  // Nothing in the game reads these yet.
  static inline const Number NATIVE_AD_UNLOCK_LEVEL{"native_ad_unlock_level", 20};
  static inline const Flag ENABLE_ADCHOICES_ASSET{"enable_adchoices_asset", true};
  static inline const Flag ENABLE_TOURNEY_UI{"enable_tourney_ui", false};
  static inline const Number SPIN_WHEEL_UNLOCK_LEVEL_TESTING{"spin_wheel_unlock_level_testing", 15};
  static inline const Number APP_OPEN_ADS_UNLOCK_LEVEL{"app_open_ads_unlock_level", 50};
  static inline const Flag FORCE_ATT_ALERT{"force_att_alert", true};
  static inline const Number SHOW_ATT_CONSENT_POPUP{"show_att_consent", 0};
  static inline const Flag ENABLE_APP_OPEN_ADS{"enable_app_open_ads", false};
  static inline const Number APP_OPEN_ADS_GAP_IN_SEC{"app_open_ads_gap_in_sec", 1000};

 private:
  template <class Stored, class Shown>
  friend class RemoteSetting;
  // Runs during static initialization, once for each setting with a built-in value. What it writes
  // to must already be usable then, whatever the order in which source files are initialized.
  static void AddDefault(const std::string& key, RemoteValue value);
};

template <class Stored, class Shown>
RemoteSetting<Stored, Shown>::RemoteSetting(const char* key, Stored builtIn) : key(key) {
  // Stored decides the kind of RemoteValue: the 100 of AD_GAP arrives as int64_t, not as int, and
  // a flag as bool. That matches the getter which operator() picks for the same type.
  QivFireConfig::AddDefault(key, std::move(builtIn));
}

template <class Stored, class Shown>
Shown RemoteSetting<Stored, Shown>::operator()() const {
  // The choice has to be made at compile time: the number branch casts to Shown, which wouldn't
  // compile for a std::string.
  if constexpr (std::is_same_v<Stored, bool>) {
    // The fallback is false and not the built-in value, which the setting doesn't keep; that one
    // has to come from the table filled by AddDefault.
    return QivFireConfig::GetBool(key, false);
  } else if constexpr (std::is_same_v<Stored, std::string>) {
    return QivFireConfig::GetString(key, {});
  } else {
    // Gives an int or an enum as Shown asks: the 5 of PUSH_NOTIFICATION_LEVEL becomes an int, the
    // 3 of WILL_CHURN_STRATEGY an enum with both bits set. Numbers above 2147483647 don't survive
    // the cast to int, so remote values for such settings must stay below that.
    return static_cast<Shown>(QivFireConfig::GetLong(key, 0));
  }
}
