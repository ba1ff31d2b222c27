#pragma once

#include <array>

#include "text/Localization.h"

// Who the game is to the outside world, and the texts with which it speaks to players who are elsewhere: in
// notifications, in what they share, in the question for a rating.
class Communicator {
 public:
  static constexpr const char* GAME_NAME = "Blossara";
  static constexpr const char* MAKER_NAME = "Qivas";
  static constexpr const char* ZUNO_LINK = "blossara.example/play";
  static constexpr const char* WEBSITE_URI = "https://blossara.example";
  static constexpr const char* QIV_GAMES_WEBSITE_LINK = "https://blossara.example/games";
  static constexpr const char* GOOGLE_STORE_SITE = "https://play.store.example";
  static constexpr const char* AMAZON_STORE_SITE = "https://amazon.store.example";
  static constexpr const char* APPLE_STORE_SITE = "apps.store.example";
  static constexpr const char* IOS_APP_ID = "1020304050";
  static constexpr const char* SUPPORT_MAIL = "support@blossara.example";
  static constexpr const char* FB_APP_ID = "204060801012";
  // The pool in which the cloud keeps the players' identities.
  static constexpr const char* QIVAS_IDENTITY = "us-east-1:6b1f0c52-8d3a-4e77-9a41-5c2e7d90b3f8";

  // The shapes of screens, height divided by width, that the game is drawn for.
  struct SupportedAspectRatio {
    static constexpr float MIN_ASPECT_RATIO = 1.3f;
    static constexpr float MAX_ASPECT_RATIO = 2.34f;
    static constexpr float CANVAS_SCALOR_MIN_AR = 1.3334f;
    static constexpr float CANVAS_SCALOR_MAX_AR = 1.7778f;

    // Nothing in the game reads this yet.
    static constexpr float CANVAS_SCALOR_GAME_MAX_AR = 2.0f;
  };

  struct AndroidNotificationIcons {
    static constexpr const char* CURRENCY_ICON = "currency";
    static constexpr const char* LIFE_ICON = "life";
    static constexpr const char* SPIN_WHEEL_ICON = "spinwheel";
    static constexpr const char* BOSS_ICON = "boss";
    static constexpr const char* MINI_BOSS_ICON = "miniboss";
    static constexpr const char* MINION_ICON = "minion";
    static constexpr const char* DEFAULT_SMALL_ICON = "notify_icon_small";
    static constexpr const char* DEFAULT_ICON = "gameicon";
    static constexpr const char* TOURNEY_ICON = "tourneyicon";
    static constexpr const char* RACE_ICON = "race";
    static constexpr const char* PIGGY_Bank = "piggy";
    static constexpr const char* WAGER_ICON = "wager";
  };

  // The name of the app's package, and its page in the store that the app came from: in the store's app, and on the
  // web.
  static std::string PACKAGE();
  static std::string STORE_PAGE();
  static std::string STORE_WEB_PAGE();
  // The page of any app at Apple's store, which knows apps by number.
  static std::string ApplePage(const std::string& scheme, const std::string& iosId) {
    return scheme + "://" + APPLE_STORE_SITE + "/app/id" + iosId;
  }

  // The address of a picture to share, another one each time.
  static std::string GetMyPromoPicPath();
  static std::string GetSharingTextWithoutLink();
  static std::string GetSharingText();
  static Localization::rowIds GetRateDialogId();

  // For "BIG_BOSS", "MINION_BOSS" and "MINI_BOSS"; empty for others.
  static std::string GetBossNotificationTitle(const std::string& bossType);
  static std::string GetBossNotificationMsg(const std::string& bossType);
  static std::string GetPiggyBankTitle();
  static std::string GetPiggyBankMessage();
  static std::string GetTundrelPassTitle();
  static std::string GetTundrelPassMessage();
  static std::string GetFreeGiftTitle();
  static std::string GetFreeGiftMessage();
  // For players who stay away, in another order with each call.
  static const List<std::string>& GetMissYouNotificationMessage();

  // Nothing in the game calls this yet.
  static const List<std::string>& GetMissYouNotificationTitle();

  // Nothing in the game reads these yet.
  static constexpr const char* WEBSITE_LINK = "blossara.example";
  static constexpr const char* IOS_URL_SCHEME = "blossara";
  static constexpr const char* DEFAULT_CHINESE_CODE = "ZH-CN";

 private:
  static void CheckLanguage();

  static constexpr std::array myShareImagesName = {"1.png", "2.png", "3.png", "4.png", "5.png", "6.png", "7.png"};

  // Empty until they are asked for in the present language.
  static inline Static<List<std::string>> missYouText, missYouMessage, sharingText;
  static inline Static<std::string> lastLanguage;
};
