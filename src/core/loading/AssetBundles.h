/*
 * Holds the bundle names as compile-time strings, so that the code which opens a bundle need not
 * spell its name out. QivAssetBundleManager passes them on to Bundle::Open and Bundle::OpenLater,
 * which are given nothing but this text. A value changed here must therefore match the name of the
 * bundle itself.
 */
#pragma once

// The names of the bundles in content/bundles.
struct AssetBundles {
  static constexpr const char* GAME_MUSIC_BUNDLE_NAME = "ingamemusic";
  static constexpr const char* GAME_BG_BUNDLE_NAME = "ingamebg";
  static constexpr const char* DUVESSA_PASS = "duvessapass";
  static constexpr const char* EVENT_POPUP = "eventpopups";
  // Read by GetPopUp2 only. GetPopUp does not fall back to it when a popup is absent from
  // "popups".
  static constexpr const char* GAME_POPUPS_2 = "popups2";
  static constexpr const char* GAME_SCENE_BUNDLE_NAME = "game";
  static constexpr const char* RATE_US = "rateus";
  static constexpr const char* LOVETALES_POPUP = "lovetale";
  // Serves GetPopUp and GetCrossPromoPopUp, which remember their last popup separately.
  static constexpr const char* GAME_POPUP_BUNDLE_NAME = "popups";
  // Read by GetProfilePopUp and by the GetPopUp that takes a callback.
  static constexpr const char* PROFILE_BUNDLE_NAME = "DuvessaProfile";
  // Opened at the start and not released afterwards, unlike the bundles that getters open for a
  // single asset.
  static constexpr const char* COMMON_MATERIALS = "commonmaterials";
  static constexpr const char* TOURNEY_POPUP = "tourney";
  static constexpr const char* PIGGY_BANK = "piggybank";
  static constexpr const char* CROWN_RUSH = "crownrush";
  static constexpr const char* SHOP_POPUP = "shop";
  static constexpr const char* QIVDIALOG = "qivdialog";
  static constexpr const char* MULTIPLAYER_RACE = "multiplayerrace";
  static constexpr const char* CHARIOT_OBJECT = "chariot";
  static constexpr const char* LEVEL_BUNDLE_1_1000_NAME = "levelbundle1_1000";
  static constexpr const char* LEVEL_BUNDLE_1001_2000_NAME = "levelbundle1001_2000";
  static constexpr const char* LEVEL_BUNDLE_2001_3000_NAME = "levelbundle2001_3000";
  static constexpr const char* LEVEL_BUNDLE_3001_4000_NAME = "levelbundle3001_4000";  // and all boards beyond
  static constexpr const char* LEVEL_BUNDLE_DAVADUZAV_NAME = "levelbundle_davaduzav";
  static constexpr const char* LEVEL_BUNDLE_LOVETALE_NAME = "levelbundle_lovetale";
  static constexpr const char* NON_REGULAR_POPUP = "nonregularpopup";
  // One bundle behind three getters, each with a memory of its own.
  static constexpr const char* SANTA_WORKSHOP = "santaworkshop";
  static constexpr const char* FLOWER_HARVEST = "flowerharvest";
  static constexpr const char* CLAN_SYSTEM = "clan";
  static constexpr const char* TUTORIAL_POPUP = "tutorial";
  // Gives templates through GetCharacters and skeleton data through GetCharactersSkeltonData.
  static constexpr const char* CHARACTERS = "characters";
  static constexpr const char* CHRISTMAS_THEME = "christmastheme";
  static constexpr const char* HALLOWEEN_THEME = "halloweentheme";
  static constexpr const char* VALENTINE_THEME = "valentinetheme";
  static constexpr const char* MAP_SCENE_BUNDLE_NAME = "map";

  // Nothing in the game reads this yet.
  static constexpr const char* FONT_ASSET = "gamefont";
};
