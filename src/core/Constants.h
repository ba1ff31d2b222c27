/*
 * Holds scene numbers, report texts and the tests on the active scene. The tests read the scene
 * and the transitioner's mode at each call and keep nothing, so an answer can change between two
 * calls. The texts form two main vocabularies: Firebase, with events and their keys, and
 * Analytics, with categories and numbered slots. Many texts occur in both as separate constants,
 * so changing one leaves its twin behind. Renaming an identifier touches code alone, while
 * changing a text changes what is reported. The texts are char pointers: == compares addresses, so
 * compare them as std::string.
 */
#pragma once

#include <string>

// The vocabularies that many parts of the game share. What stands in quotes is sent to the analytics services as it is.
// Most reports write these names out themselves: change both.
struct Constants {
  // Build indices of the scenes, and tests on the scene that is showing.
  struct Levels {
    // These numbers must agree with the scene order of the build. One changed only here makes the
    // code that uses it compare with a different scene.
    static constexpr int PRELOADER = 0;
    static constexpr int UILOADER = 1;
    static constexpr int MENU = 2;
    // This index alone does not say what is on screen. With scene 3 active, the transitioner's
    // mode decides which one of IsMap, IsLoveTale and IsGame can be true.
    static constexpr int MAP = 3;  // the world map and the levels
    // IsGame does not look at this index. It accepts scene 3 in game mode, or scene 5.
    static constexpr int GAME = 4;
    static constexpr int DAVADUZAV_GAME = 5;
    // IsLoveTale does not compare with this number either; it asks for the love tale mode of scene
    // 3.
    static constexpr int LOVETALE_LEVEL = 21;
    // Negative, so that it equals none of the indices above, which start at 0.
    static constexpr int VIRTUAL_GAME = -1;  // no scene at all

    // Needs the index alone, so it works without a transitioner.
    static bool IsMenu();
    // False while the transitioner has no instance, even if scene 3 is already active. During that
    // time IsLoveTale is false as well, so a false answer here does not mean that another scene is
    // showing.
    static bool IsMap();
    static bool IsLoveTale();
    // True in two cases: scene 3 with the transitioner in game mode, or scene 5 whatever the mode.
    // Code that needs the transitioner must still check for its instance, because scene 5 passes
    // without one.
    static bool IsGame();
    // Gives "Game" only for the game mode of scene 3. In scene 5 IsGame is true as well, but the
    // scene's own name comes back, so the two cases stay distinct in the result.
    static std::string GetActiveSceneName();
    // The same number that IsMenu compares with, so loading by it and testing for it stay in step.
    static int MenuScene() { return MENU; }
  };

  struct VideoQuest {
    static constexpr int MAX_STREAK = 3;
    // The numbers are written out so that reordering the names can't shift them. Locked is 0,
    // which is also what a zero-initialised State holds.
    enum class State { Locked = 0, Unlocked = 1, Claimed = 2 };
  };

  // Both texts are plain words without a prefix. PURCHASE differs from the Firebase event
  // "purchase" by its capital letter alone, and a comparison that respects case keeps them apart.
  struct ShowAdReq {
    static constexpr const char* SHOW_ADS = "RequestShowAds";
    static constexpr const char* PURCHASE = "Purchase";
  };

  struct Firebase {
    static constexpr const char* FIREBASE_DISABLED_TAG = "FIREBASE_DISABLED";

    // These keys are mostly written in capitalised words, while most keys under Events are lower
    // case with underscores. "Result" here and "result" in LevelMonitor are therefore two
    // different keys.
    struct Dimensions {
      static constexpr const char* RESULT = "Result";
      static constexpr const char* CATEGORY = "Category";
      static constexpr const char* NAME = "Name";
      static constexpr const char* SOURCE = "Source";
      static constexpr const char* TYPE = "Type";
      static constexpr const char* UI_NAME = "UIName";
      static constexpr const char* PLACEMENT = "Placement";
      static constexpr const char* VIEW_COUNT = "ViewCount";
      static constexpr const char* LEVEL_NAME = "LevelName";
      // The session count goes by three names: "SessionCount" here, "session_num" in HitProperties
      // and slot 7 in Analytics::CustomDimensions.
      static constexpr const char* SESSION_COUNT = "SessionCount";
      static constexpr const char* SCENE_NAME = "SceneName";
      static constexpr const char* DAY_COUNT = "DayCount";
      static constexpr const char* GAME_TYPE = "GameType";
      static constexpr const char* LIVE_EVENT = "LiveEvent";
      static constexpr const char* REPORTING_LEVEL = "ReportingLevel";
      static constexpr const char* ACTUAL_LEVEL = "ActualLevel";
      static constexpr const char* PROGRESS = "Progress";
      static constexpr const char* TARGET = "Target";
      // The text doesn't follow the identifier here, so search reports for "QivAppVersion".
      // UserProperties has "app_version" and "build_version" as further keys of its own.
      static constexpr const char* BUNDLE_VERSION = "QivAppVersion";
      static constexpr const char* BUILD_TIME = "QivBuildTime";
      static constexpr const char* PLATFORM = "QivPlatform";
      static constexpr const char* Rewards = "Rewards";
      static constexpr const char* POPUPNAME = "PopupName";
      static constexpr const char* ACCESSTYPE = "AccessType";
      static constexpr const char* MODE_TYPE = "ModeType";
      static constexpr const char* DEVICE_TIME = "DeviceTime";
      static constexpr const char* SERVER_TIME = "ServerTime";
      // The same text as UserProperties::DEVICE_ID, and lower case unlike its neighbours. Change
      // both together if they are to stay equal.
      static constexpr const char* DEVICE_ID = "device_id";
      static constexpr const char* OTHER = "Other";
    };

    // Three of these concern time and have separate texts: "ActualTime", "Time" and "PlayTime".
    // Values sent under one are not found under another.
    struct Metrics {
      static constexpr const char* ACTUAL_TIME = "ActualTime";
      static constexpr const char* BALLS = "Balls";
      static constexpr const char* STARS = "Stars";
      static constexpr const char* SCORE = "Score";
      static constexpr const char* COINS = "Coins";
      static constexpr const char* TIME = "Time";
      static constexpr const char* BOARD_BALLS = "BoardBalls";
      static constexpr const char* BOARD_ROWS = "BoardRows";
      static constexpr const char* AD_REV = "AdRevenue";
      static constexpr const char* IAP_REV = "IapRevenue";
      // A key of its own. Nothing here adds up the two revenues above, so whoever reports a total
      // has to supply it.
      static constexpr const char* TOTAL_REV = "TotalRevenue";
      static constexpr const char* SKAN_VALUE = "SkanValue";
      static constexpr const char* LEVEL_SET = "LevelSet";
      static constexpr const char* EVENT_TYPE = "EventType";
      static constexpr const char* PLAYTIME = "PlayTime";
      static constexpr const char* LEVELS_PLAYED = "LevelsPlayed";
      static constexpr const char* TASK_DONE = "TaskDone";
      static constexpr const char* TOTAL_TASK = "TotalTask";
      static constexpr const char* COMPLETION_RATE = "CompletionRate";
      static constexpr const char* RETRY = "Retry";
    };

    struct VirtualCurrencyNames {
      static constexpr const char* GEMS = "Gems";
      static constexpr const char* SPIN_WHEEL = "SpinWheel";
      // A prefix, to be completed by the caller. Two char pointers can't be added, so start from a
      // string: std::string(BOOST_PRE) + "X" gives "Boost_X".
      static constexpr const char* BOOST_PRE = "Boost_";
    };

    // Several of these texts return as categories in Analytics: "Button", "MapButton" and
    // "GameSceneButton" in Buttons, "TourneyButton" in TournamentsButtons. Keep each pair equal if
    // reports are to be matched across the two.
    struct ViewedCategoryValues {
      static constexpr const char* ADMIN_GIFT = "AdminGift";
      static constexpr const char* FIREBASE_CHURN_GIFT = "FirebaseChurnGift";
      static constexpr const char* BUTTON = "Button";
      static constexpr const char* MAP_BUTTON = "MapButton";
      // The text is narrower than the identifier: it is reported as "IngameWinButton", so it
      // doesn't suit just any button in a level.
      static constexpr const char* INGAME_BUTTON = "IngameWinButton";
      static constexpr const char* TOURNEY_BUTTON = "TourneyButton";
      static constexpr const char* QIV_CROSS = "QivCross";
      static constexpr const char* NOTIFICATION = "Notification";
      // A complete value, unlike CLOUD_ERROR_PRE, which expects something after its underscore.
      // With "404" added the prefix gives "CloudError_404", and a filter for exactly "CloudError"
      // misses that. The two Lambda texts are split in the same way.
      static constexpr const char* CLOUD_ERROR = "CloudError";
      static constexpr const char* LAMBDA_ERROR = "LambdaError";
      static constexpr const char* VANTIX_PRE = "Vantix_";
      static constexpr const char* CLOUD_ERROR_PRE = "CloudError_";
      static constexpr const char* LAMBDA_ERROR_PRE = "LambdaError_";
      static constexpr const char* NO_INTERNET = "NoInternet";
      static constexpr const char* MENU_SCENE_BUTTON = "MenuSceneButton";
      static constexpr const char* GAME_SCENE_BUTTON = "GameSceneButton";
      static constexpr const char* MAP_FOOTER = "MapFooter";
    };

    // These texts are spelled out one by one and not built from parts, so a new prefix such as
    // "Tourney" has to be changed in every entry that bears it. The five that start with it are
    // repeated in Analytics::TournamentsButtons.
    struct ViewedNameValues {
      static constexpr const char* REWARDED_VIDEO = "RewardedVideo";
      static constexpr const char* LOCAL_GIFT = "LocalGift";
      // The same text is also a virtual currency name and a purchase source. On its own it doesn't
      // tell which is meant; the key it is sent under has to.
      static constexpr const char* SPIN_WHEEL = "SpinWheel";
      static constexpr const char* VIDEO_QUEST = "VideoQuest";
      static constexpr const char* QUEST = "Quest";
      static constexpr const char* IN_APP_PRODUCT = "InAppProduct";
      static constexpr const char* THEME = "Theme";
      static constexpr const char* SALE = "Sale";
      static constexpr const char* WHATS_NEXT = "WhatsNext";
      static constexpr const char* ADD_FRIEND = "AddFriend";
      static constexpr const char* MAP_CROSS_PROMO = "MapCrossPromo";
      static constexpr const char* GAME_CROSS_PROMO = "GameCrossPromo";
      static constexpr const char* MAP_TOURNEY = "MapTourney";
      static constexpr const char* TOURNEY_GLOBAL = "TourneyGlobal";
      static constexpr const char* TOURNEY_COUNTRY = "TourneyCountry";
      static constexpr const char* TOURNEY_LEAGUE = "TourneyLeague";
      static constexpr const char* TOURNEY_PREMIUM = "TourneyPremium";
      static constexpr const char* TOURNEY_PROFILE = "TourneyProfile";
      static constexpr const char* PUSH_NOTIFICATION_OPENED = "PushNotificationOpened";
      static constexpr const char* PUSH_NOTIFICATION_CHALLENGE_ACCEPETED = "PushNotificationChallengeAccepted";
      static constexpr const char* PUSH_NOTIFICATION_REWARD = "PushNotificationReward";
      static constexpr const char* PUSH_NOTIFICATION_CHALLENGE_NAME = "PushNotificationChallengeName";
      static constexpr const char* PUSH_NOTIFICATION_CHALLENGE_COMPLETED = "PushNotificationChallengeCompleted";
      static constexpr const char* PUSH_NOTIFICATION_TARGET = "PushNotificationTarget";
      static constexpr const char* PUSH_NOTIFICATION_CHALLENGE_STATUS = "PushNotificationChallengeStatus";
      // This text is also the start of four others: those ending in Accepted, Name, Completed and
      // Status. Match it whole, since a search by prefix finds all five.
      static constexpr const char* PUSH_NOTIFICATION_CHALLENGE = "PushNotificationChallenge";
      static constexpr const char* PUSH_NOTIFICATION_IN_GAME_REWARD = "PushNotificationInGameReward";
      static constexpr const char* PUSH_NOTIFICATION_IN_CHEST_REWARD = "PushNotificationInChestReward";
      static constexpr const char* PUSH_NOTIFICATION_INVENTORY_REWARD = "PushNotificationInventoryReward";
    };

    // Here one word holds both the thing and the direction, as in "GemsAdded". Analytics::Currency
    // keeps "Gems" and "Added" apart, so the two forms don't compare equal.
    struct ContentCategoryValues {
      static constexpr const char* BOOST_PACK_SIZE = "BoostPackSize";
      static constexpr const char* THEME_CHARACTER = "ThemeCharacter";
      static constexpr const char* GEMS_ADDED = "GemsAdded";
      static constexpr const char* BOOST_ADDED = "BoostAdded";
    };

    // Most of these have a numbered counterpart in Analytics::CustomDimensions, such as "qivas_id"
    // and slot 3. FIRE_AUTH_ID has none, so a new property does not get a slot by itself.
    struct UserProperties {
      static constexpr const char* ADVERTISTING_ID = "adv_id";
      static constexpr const char* DEVICE_ID = "device_id";
      static constexpr const char* QIVAS_ID = "qivas_id";
      static constexpr const char* FIRE_AUTH_ID = "fire_auth_id";
      static constexpr const char* GAME_SERVICE_ID = "game_service_id";
      static constexpr const char* FB_ID = "fb_id";
      static constexpr const char* GAME_LANGUAGE = "game_language";
      static constexpr const char* SCREEN_RESOLUTION = "screen_resolution";
      static constexpr const char* ASPECT_RATIO = "aspect_ratio";
      static constexpr const char* QIV_ADS_PROFILER_ON = "qiv_ads_profiler_on";
      static constexpr const char* APP_VERSION = "app_version";
      static constexpr const char* BUILD_TIME = "build_time";
      static constexpr const char* BUILD_VERSION = "build_version";
    };

    // The four counterparts of slots 7 to 10 in Analytics::CustomDimensions: session 7, level 8,
    // gems 9 and configuration version 10.
    struct HitProperties {
      static constexpr const char* SESSION_COUNT = "session_num";
      static constexpr const char* LEVEL_CONFIG_VERSION = "level_config_version";
      static constexpr const char* LEVEL_NUM = "level_num";
      static constexpr const char* GEMS_COUNT = "gems_count";
    };

    // Each struct keeps an event's name beside its keys. Keys such as "error", "source" and "path"
    // occur in more than one event, so a key identifies a value only together with the event name.
    struct Events {
      struct Notifications {
        static constexpr const char* EVENT_NAME = "notifications";
        static constexpr const char* TITLE_KEY = "title";
        static constexpr const char* DESCRIPTION_KEY = "description";
      };

      // Written with capitals, unlike most events here: "Max_Level" and "Result" must be matched
      // in exactly that form.
      struct Wager {
        static constexpr const char* EVENT_NAME = "Wager";
        static constexpr const char* ATTEMPTS = "Attempts";
        static constexpr const char* MAX_LEVEL = "Max_Level";
        static constexpr const char* COIN_WON = "Coin_Won";
        static constexpr const char* COIN_SPEND = "Coin_Spend";
        static constexpr const char* RESULT = "Result";
      };

      struct Purchase {
        static constexpr const char* EVENT_NAME = "purchase";
        static constexpr const char* SKU_KEY = "sku";
        static constexpr const char* TIER_KEY = "tier";
        static constexpr const char* TRANSACTION_ID_KEY = "transaction_id";
        static constexpr const char* ERROR_KEY = "error";
        static constexpr const char* PURCHASE_OBJ_KEY = "purchase_obj";
        // PurchaseActionValues below lists the values that go with this key. They are capitalised
        // although the key is not.
        static constexpr const char* ACTION_KEY = "action";

        struct PurchaseActionValues {
          static constexpr const char* START = "Start";
          static constexpr const char* FINISHED = "Finished";
          static constexpr const char* CANCELLED = "Cancelled";
        };
      };

      struct LevelMonitor {
        static constexpr const char* EVENT_NAME = "level_monitor";
        static constexpr const char* LEVEL_KEY = "level";
        static constexpr const char* BALLS_KEY = "balls";
        static constexpr const char* SCORE_KEY = "score";
        static constexpr const char* RESULT_KEY = "result";

        // Values for RESULT_KEY. LevelUp stands beside Win and Lose as a third value, so code that
        // reads the result can't treat it as a yes or no.
        struct ResultValues {
          static constexpr const char* WIN = "Win";
          static constexpr const char* LOSE = "Lose";
          static constexpr const char* LEVEL_UP = "LevelUp";
        };
      };

      // Reported as "CharacterSkin", not under the name of the struct. Its two keys also differ in
      // style, "name" and "SkinId", so copy neither form to the other.
      struct Theme {
        static constexpr const char* EVENT_NAME = "CharacterSkin";
        static constexpr const char* NAME_KEY = "name";
        static constexpr const char* SKIN_ID = "SkinId";
      };

      // Adding and spending are two events that share their keys. The event name carries the
      // direction, so a quantity of 3 means nothing without it.
      struct Boost {
        static constexpr const char* ADDED_EVENT_NAME = "boost_added";
        static constexpr const char* SPEND_EVENT_NAME = "boost_spend";
        static constexpr const char* BOOST_KEY = "level";
        static constexpr const char* SOURCE_KEY = "source";
        static constexpr const char* QUANTITY_KEY = "quantity";
      };

      // Split into two events like Boost, but with no key for which currency it was. A report on
      // more than one currency has to tell them apart by something else.
      struct Currency {
        static constexpr const char* ADDED_EVENT_NAME = "currency_added";
        static constexpr const char* SPEND_EVENT_NAME = "currency_spend";
        static constexpr const char* SOURCE_KEY = "source";
        static constexpr const char* QUANTITY_KEY = "quantity";
      };

      struct Login {
        static constexpr const char* EVENT_NAME = "login";
        static constexpr const char* PLATFORM_KEY = "platform";

        // Analytics::Login has these five texts too, and "Apple" and "Mail" besides. A value taken
        // from there may therefore have no equal here.
        struct PlatformValues {
          static constexpr const char* DEFAULT = "Default";
          static constexpr const char* FACEBOOK = "Facebook";
          static constexpr const char* TWITTER = "Twitter";
          static constexpr const char* GAME_CENTER = "GameCenter";
          static constexpr const char* GOOGLE = "Google";
        };
      };

      // Shares its three key texts with Lambda below. Only the event name separates the two in a
      // report, so a mix-up of the structs would still compile and send valid keys.
      struct CloudAPI {
        static constexpr const char* EVENT_NAME = "cloud_api";
        static constexpr const char* PATH_KEY = "path";
        static constexpr const char* ERROR_KEY = "error";
        static constexpr const char* REQUEST_KEY = "request";
      };

      struct Lambda {
        static constexpr const char* EVENT_NAME = "lambda";
        static constexpr const char* PATH_KEY = "path";
        static constexpr const char* ERROR_KEY = "error";
        static constexpr const char* REQUEST_KEY = "request";
      };

      // Width and height are separate keys here, while UserProperties has a single
      // "screen_resolution". "aspect_ratio" is the same text in both.
      struct SystemInfo {
        static constexpr const char* EVENT_NAME = "system_info";
        static constexpr const char* WIDTH_KEY = "width";
        static constexpr const char* HEIGHT_KEY = "height";
        static constexpr const char* ASPECT_RATIO_KEY = "aspect_ratio";
        static constexpr const char* SYSTEM_LANGUAGE_KEY = "system_language";
        static constexpr const char* OPERATING_SYSTEM_KEY = "operating_system";
        static constexpr const char* DEVICE_MODEL_KEY = "device_model";
        static constexpr const char* DEVICE_NAME_KEY = "device_name";
        static constexpr const char* DEVICE_TYPE_KEY = "device_type";
      };

      // The event is called just "errors". Purchase, CloudAPI and Lambda also use the key "error",
      // so searching by that key alone brings in their entries.
      struct VantixErrors {
        static constexpr const char* EVENT_NAME = "errors";
        static constexpr const char* LOG_TYPE_KEY = "log_type";
        static constexpr const char* ERROR_KEY = "error";
        static constexpr const char* STACK_TRACE_KEY = "stack_trace";
        static constexpr const char* SCREEN_KEY = "screen";
      };

      struct AdminGift {
        static constexpr const char* EVENT_NAME = "admin_gift";
        static constexpr const char* GIFT_ID = "gift_id";
        static constexpr const char* GIFT_MESSAGE = "gift_message";
      };

      // Two ranks travel side by side, one global and one in the league. The same player can hold
      // different places in them, so don't put one under the other's key.
      struct TourneyResult {
        static constexpr const char* EVENT_NAME = "tourney_result";
        static constexpr const char* TOURNEY_ID = "tourney_id";
        static constexpr const char* LEAGUE_ID = "league_id";
        static constexpr const char* GLOBAL_RANK = "global_rank";
        static constexpr const char* LEAGUE_RANK = "league_rank";
        static constexpr const char* STARS = "stars";
      };
    };
  };

  struct Analytics {
    static constexpr const char* LOW_MEMORY = "LowMemory";

    // These texts are compared and counted whole. "MapAdPopup" is also the start of
    // "MapAdPopup.Sale", so a search by prefix counts the sale under both.
    struct PurchaseSource {
      static constexpr const char* BUY_DIALOG = "BuyDialog";
      static constexpr const char* IN_APP_BUTTON = "InAppButton";
      static constexpr const char* MAP_AD_POPUP = "MapAdPopup";
      static constexpr const char* MAP_AD_POPUP_SALE = "MapAdPopup.Sale";
      static constexpr const char* LEVELUP_BUTTON = "LevelUpButton";
      static constexpr const char* SHOP = "Shop";
      static constexpr const char* CONTINUE = "Continue";
      static constexpr const char* BOOST = "Boost";
      static constexpr const char* LIFE = "Life";
      static constexpr const char* SALE_BUTTON = "SaleButton";
      static constexpr const char* SPIN_WHEEL = "SpinWheel";
      static constexpr const char* DAVADUZAV = "Davaduzav";
      static constexpr const char* LOVETALE = "LoveTale";
      static constexpr const char* CLAN_CREATION = "ClanCreate";
    };

    struct Notifications {
      static constexpr const char* CATEGORY = "Notifications";
    };

    struct Ads {
      static constexpr const char* CATEGORY = "Ads";
      static constexpr const char* INTERSTITIAL = "Interstitial";
      static constexpr const char* VIDEO = "Video";
      static constexpr const char* BANNER = "Banner";
      static constexpr const char* APP_OPEN_AD = "App_Open";
      static constexpr const char* MAP_BUTTON = "MapButton";
      static constexpr const char* VIDEO_QUEST = "VideoQuest";
      static constexpr const char* REWARD_ROULETTE = "Coin_Roulette";
      static constexpr const char* PIGGY_BANK_DOUBLE_UP = "Piggy_Bank_Double_Up";
      static constexpr const char* SUBSCRIPTION_PURCHASED = "SubscriptionPurchased";
      static constexpr const char* ARE_ADS_DISABLED = "AreAdsDisabled";
      // A prefix ending in a hyphen. With SUCCESS added it gives
      // "REWARDED-FROM-INTER-CONDITIONAL-Success". The prefixes under Firebase end in an
      // underscore, so code that splits at a separator must know which kind it has.
      static constexpr const char* REWARDED_FROM_INTER_CONDITIONAL = "REWARDED-FROM-INTER-CONDITIONAL-";
      static constexpr const char* SUCCESS = "Success";
      static constexpr const char* REWARDED_FROM_INTER_FAILURE = "REWARDED-FROM-INTER-FAIL-";
      static constexpr const char* IS_INTERSTITIAL_READY = "IsInterstitialAdReady";
      static constexpr const char* MAP_REWARD_SCREEN = "MapRewardScreen";
      static constexpr const char* IN_GAME = "InGame";
      // Not the same as Buttons::ADD_THREE_BUBBLES, which lacks "InGame_" at the front.
      static constexpr const char* ADD_THREE = "InGame_Add_Three_Bubbles";
      static constexpr const char* CONTINUE = "Continue";
    };

    struct USER {
      static constexpr const char* PREDICTED_BUYER = "PredictedBuyer";
      static constexpr const char* PAID_USER = "PaidUser";
      static constexpr const char* PREMIUM_USER = "PremiumUser";
    };

    struct Currency {
      static constexpr const char* GEMS = "Gems";
      static constexpr const char* BOOST = "Boost";
      static constexpr const char* ADD = "Added";
      static constexpr const char* SPEND = "Spend";
    };

    struct Social {
      static constexpr const char* SHARED = "Shared";
      static constexpr const char* VIDEO = "Buy";
      static constexpr const char* PHOTO = "Gifted";
      static constexpr const char* GIFT = "Spend";
      static constexpr const char* LINKFRIEND = "LinkFriend";
    };

    // The number is what identifies a slot, so giving a used one to another value mixes two kinds
    // of data. The list is not in numeric order: 10 and 11 come before 8 and 9. Numbers 1 to 12
    // are taken, which makes 13 the next one free in this list.
    struct CustomDimensions {
      static constexpr int ADVERTISTING_ID = 1;
      static constexpr int DEVICE_ID = 2;
      static constexpr int QIVAS_ID = 3;
      static constexpr int GAME_SERVICE_ID = 4;
      static constexpr int FB_ID = 5;
      static constexpr int GAME_LANGUAGE = 6;
      static constexpr int SESSION_COUNT = 7;
      static constexpr int LEVEL_CONFIG_VERSION = 10;
      static constexpr int QIV_ADS_PROFILER_ON = 11;
      static constexpr int LEVEL_NUM = 8;
      static constexpr int GEMS_COUNT = 9;
      static constexpr int COLOR_BLIND_TYPE = 12;
    };

    // Numbered from 1 again, apart from the list above. Slot 1 is the platform here but the
    // advertising id there, so an index from one set must not be used with the other.
    struct CustomDimensionsCrossPromo {
      static constexpr int PLATFORM = 1;
      static constexpr int FROM_APP = 2;
      static constexpr int PLACEMENT = 3;
      static constexpr int ACTION = 4;
    };

    struct Login {
      static constexpr const char* CATEGORY = "Login";
      static constexpr const char* DEFAULT = "Default";
      static constexpr const char* FACEBOOK = "Facebook";
      static constexpr const char* TWITTER = "Twitter";
      static constexpr const char* GAME_CENTER = "GameCenter";
      static constexpr const char* GOOGLE = "Google";
      static constexpr const char* APPLE = "Apple";
      static constexpr const char* MAIL = "Mail";
    };

    // Holds three categories, for buttons in general, on the map and in the game scene. Pick the
    // category that fits the place; the button texts themselves don't all name it.
    struct Buttons {
      static constexpr const char* CATEGORY = "Button";
      static constexpr const char* MAP_BTN_CATEGORY = "MapButton";
      // Contains a space, unlike the texts around it, and has to be matched with it.
      static constexpr const char* RATE_ME = "Rate Me";
      static constexpr const char* PLUS_ONE = "PlusOne";
      static constexpr const char* FB_LOGIN = "FacebookLogin";
      static constexpr const char* GUEST_LOGIN = "GuestLogin";
      static constexpr const char* BUY_DIALOG = "BuyDialog";
      static constexpr const char* THEME_CHARACTER_SELECTED = "ThemeCharacterSelected";
      static constexpr const char* THEME_DRAGON_SELECTED = "ThemeDragonSelected";
      static constexpr const char* CROSSPROMO = "QivCrossPromo";
      static constexpr const char* MAP_CROSSPROMO_BUTTON = "MapCrossPromo";
      static constexpr const char* GAME_CROSSPROMO_BUTTON = "GameCrossPromo";
      static constexpr const char* MAP_HEADER = "Header";
      static constexpr const char* MAP_EVENT = "Event";
      static constexpr const char* ADD_TEN_BUBBLES = "Add_Ten_Bubbles";
      static constexpr const char* ADD_THREE_BUBBLES = "Add_Three_Bubbles";
      static constexpr const char* GAME_BTN_CATEGORY = "GameSceneButton";
    };

    // Apart from the category, these five equal the Tourney names in Firebase::ViewedNameValues.
    // Change them in pairs.
    struct TournamentsButtons {
      static constexpr const char* CATEGORY = "TourneyButton";
      static constexpr const char* LEAGUE = "TourneyLeague";
      static constexpr const char* PREMIUM = "TourneyPremium";
      static constexpr const char* GLOBAL = "TourneyGlobal";
      static constexpr const char* COUNTRY = "TourneyCountry";
      static constexpr const char* PROFILE = "TourneyProfile";
    };

    struct MapButtons {
      static constexpr const char* ACTION = "MapButtonClicked";
      static constexpr const char* MAP_QUEST_BUTTON = "MapQuest";
      static constexpr const char* MAP_STAR_BUTTON = "MapStar";
      static constexpr const char* MAP_THEME_BUTTON = "MapTheme";
      static constexpr const char* MAP_THEME_STAR_BUTTON = "MapThemeStar";
      static constexpr const char* MAP_DAVADUZAV_BUTTON = "MapDavaduzav";
      static constexpr const char* MAP_WHATSNEXT_BUTTON = "MapWhatsNext";
      static constexpr const char* MAP_ADDFRIEND_BUTTON = "MapAddFriend";
      // The one button text here without "Map" at the front. Firebase::ViewedNameValues has
      // "MapTourney", so the two vocabularies don't match on this button.
      static constexpr const char* MAP_TOURNEY_BUTTON = "Tourney";
      static constexpr const char* MAP_SPINWHEEL_BUTTON = "MapSpinWheel";
      static constexpr const char* MAP_VIDEO_QUEST_BUTTON = "MapVideoQuestButton";
      static constexpr const char* MAP_LOCALGIFT_BUTTON = "MapLocalGift";
      static constexpr const char* MAP_INAPPPRODUCT_BUTTON = "MapInAppProduct";
      static constexpr const char* MAP_SALE_BUTTON = "MapSale";
      static constexpr const char* MAP_REWARDEDVIDEO_BUTTON = "MapRewardedVideo";
      static constexpr const char* MAP_REWARDED_SPINWHEEL_BUTTON = "MapRewardedWheel";
    };

    // The category is "Continue_VerClose", while PurchaseSource and Ads use plain "Continue". A
    // filter for exactly one of them leaves out the other.
    struct Continue {
      static constexpr const char* CATEGORY = "Continue_VerClose";
      static constexpr const char* CONTINUE_SHOW = "ContinueShown";
      static constexpr const char* CONTINUE_PURCHASED = "Purchase";
      static constexpr const char* CONTINUE_VIDEO = "Video";
      // This text is contained in "NotCloseContinue" below. Compare the whole text, because a
      // substring search finds both outcomes.
      static constexpr const char* SO_CLOSE = "CloseContinue";
      static constexpr const char* NOT_SO_CLOSE = "NotCloseContinue";
      static constexpr const char* CONTINUE_BILLING = "Billing";
    };

    // Has its own category, which is why "Shown" can stay short where Continue writes
    // "ContinueShown".
    struct Crownrush {
      static constexpr const char* CATEGORY = "CrownrushContinue";
      static constexpr const char* SHOWN = "Shown";
      static constexpr const char* CONTINUED = "Continued";
    };

    // Has no category of its own, so the caller has to choose one from another group.
    struct InGame {
      static constexpr const char* INGAMEWINCOIN = "IngameCoinRewardClick";
      static constexpr const char* INGAME_WIN_REWARDEDVIDEO_BUTTON = "IngameWinRewardedVideo";
    };

    struct ColorBlind {
      static constexpr const char* CATEGORY = "ColorBlind";
      static constexpr const char* OPEN = "Open";
      static constexpr const char* CLOSE = "Close";
    };

    // The answers are texts and not a bool: "Internet-Yes" and "Internet-No", with a hyphen. Both
    // are non-null pointers, so either one counts as true in a condition.
    struct InternetTracker {
      static constexpr const char* INTERSTITIAL_FAILED = "InterstitialFailed";
      static constexpr const char* INTERNET_YES = "Internet-Yes";
      static constexpr const char* INTERNET_NO = "Internet-No";
      static constexpr const char* AD_LOAD_FAILURE = "Consecutive failure per session";
    };

    struct Clan {
      static constexpr const char* CATEGORY = "Clan";
      static constexpr const char* CLAN_TYPE = "ClanType";
    };
  };

  // Nothing in the game reads these yet.
  static constexpr float EPSILON = 0.001f;
  // Plain whole numbers without a unit. Settle what each counts, such as seconds or calls, before
  // putting it to use.
  struct RefreshConstants {
    static constexpr int TOURNEY_REFRESH_AFTER = 3;
    static constexpr int LINK_FRIEND_REFRESH_AFTER = 4;
    static constexpr int APPS_FLYER_REFRESH_AFTER = 3;
    static constexpr int FIRECONFIG_REFRESH_AFTER = 2;
  };
};
