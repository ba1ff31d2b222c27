/*
 * Fetches assets by name from bundles that are opened for one read and closed again. Most getters
 * go through Remembered, which compares the name asked for with the asset in the getter's slot and
 * turns to Get only when they differ. Level texts take a separate static path without any slot,
 * and a failure there is thrown to the caller instead of being returned as none. The common
 * materials are opened in a task at the start and kept.
 */
#include "core/loading/QivAssetBundleManager.h"

#include "analytics/QivFirebaseCrashlytics.h"
#include "engine/animation/Skeleton.h"
#include "engine/app/App.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/culture/Culture.h"
#include "engine/picture/Picture.h"
#include "engine/sound/AudioClip.h"
#include "engine/world/Tween.h"

namespace {

// Two overloads, because a GameObject gives its name through a method and an Asset through a
// field; Remembered can then treat both alike.
const std::string& NameOf(const GameObject& object) { return object.Name(); }
const std::string& NameOf(const Asset& asset) { return asset.name; }

// Runs before the lookup, so the name is already on record if loading the asset brings the game
// down.
void Trace(const std::string& getter, const std::string& fileName) {
  QivFirebaseCrashlytics::SendLog("QivAssetBundleManager. " + getter + ": " + fileName);
  QivFirebaseCrashlytics::LastUIPopup(fileName);
}

}  // namespace

// Logs a failed open and still returns none, so the caller has to test the result.
Ref<Bundle> QivAssetBundleManager::Open(const std::string& bundleName) {
  const Ref<Bundle> bundle = Bundle::Open(bundleName);
  if (!bundle) Log::Message("Failed to load AssetBundle:" + bundleName);
  return bundle;
}

// A slot holds one asset: asking for A, B and A again loads three times, while A, A loads once. A
// failed load leaves the slot empty, which drops the former asset and makes the next call try
// again. The name inside the asset must equal fileName, or each call loads anew.
template <class T>
Ref<T> QivAssetBundleManager::Remembered(Ref<T>& last, const std::string& fileName, const char* bundleName) {
  if (!last || NameOf(*last) != fileName) last = Get<T>(fileName, bundleName);
  return last;
}

Ref<AudioClip> QivAssetBundleManager::GetGameMusic(const std::string& fileName) {
  return Remembered(lastGameMusic, fileName, AssetBundles::GAME_MUSIC_BUNDLE_NAME);
}

// Uses the same slot as GetGameMusic, so a clip already remembered under this name is returned
// whichever of the two sources it came from.
Ref<AudioClip> QivAssetBundleManager::GetGameMusicResources(const std::string& fileName) {
  if (!lastGameMusic || lastGameMusic->name != fileName) lastGameMusic = Resources::Get<AudioClip>(fileName);
  return lastGameMusic;
}

Ref<Sprite> QivAssetBundleManager::GetGameBg(const std::string& fileName) {
  return Remembered(lastGameBg, fileName, AssetBundles::GAME_BG_BUNDLE_NAME);
}

Ref<SkeletonData> QivAssetBundleManager::GetCharactersSkeltonData(const std::string& fileName) {
  Trace("GetCharactersSkeltonData", fileName);
  return Remembered(charactersSkeletonData, fileName, AssetBundles::CHARACTERS);
}

// Calls back before it returns, with none if the popup could not be loaded, and leaves the slots
// as they are.
void QivAssetBundleManager::GetPopUp(const std::string& fileName, const std::string&,
                                     const Action<Ref<GameObject>>& fetchObject) {
  fetchObject(Get<GameObject>(fileName, AssetBundles::PROFILE_BUNDLE_NAME));
}

Ref<GameObject> QivAssetBundleManager::GetFlowerHarvestPopup(const std::string& popupName) {
  return Get<GameObject>(popupName, AssetBundles::FLOWER_HARVEST);
}

// Defines a getter from its name, its slot and the AssetBundles constant. Two getters must not
// share a slot, or they would keep pushing out each other's asset.
#define GETTER(Getter, last, bundle)                                           \
  Ref<GameObject> QivAssetBundleManager::Getter(const std::string& fileName) { \
    return Remembered(last, fileName, AssetBundles::bundle);                   \
  }
// Crash reports tell what these were asked for.
#define TRACED_GETTER(Getter, last, bundle)                                    \
  Ref<GameObject> QivAssetBundleManager::Getter(const std::string& fileName) { \
    Trace(#Getter, fileName);                                                  \
    return Remembered(last, fileName, AssetBundles::bundle);                   \
  }

GETTER(GetStorePopUp, storeUIObj, SHOP_POPUP)
GETTER(GetPopUp, PopUpObj, GAME_POPUP_BUNDLE_NAME)
GETTER(GetTourneyPopUp, tourneyPopUpObj, TOURNEY_POPUP)
GETTER(GetPopUp2, PopUpObj2, GAME_POPUPS_2)
GETTER(GetLoveTalePopUp, lovetaleObj, LOVETALES_POPUP)
GETTER(GetChariotObject, chariotObj, CHARIOT_OBJECT)
GETTER(GetEventPopUp, eventObj, EVENT_POPUP)
GETTER(GetPiggyBankPopUp, piggybankObj, PIGGY_BANK)
GETTER(GetQIVDialog, qivdialogObj, QIVDIALOG)
GETTER(GetDuvessaPassPopUp, duvessapassObj, DUVESSA_PASS)
GETTER(GetRateUsPopUp, rateUsPopUpObj, RATE_US)
GETTER(GetMultiplayerRacePopUp, multiplayerRacePopUpObj, MULTIPLAYER_RACE)
GETTER(GetCrownRushPopUp, crownRushPopUpObj, CROWN_RUSH)
GETTER(GetGameSceneAsset, gsObj, GAME_SCENE_BUNDLE_NAME)
GETTER(GetProfilePopUp, profilePopUpObj, PROFILE_BUNDLE_NAME)
GETTER(GetSantaWorkshopInfoUI, santaWorkshopInofUI, SANTA_WORKSHOP)
GETTER(GetSantaWorkshopHowToPlay, santaWorkshopHowToPlay, SANTA_WORKSHOP)
GETTER(GetSantaWorkshopRewards, santaWorkshopRewards, SANTA_WORKSHOP)
TRACED_GETTER(GetNonRegularPopup, popup, NON_REGULAR_POPUP)
TRACED_GETTER(GetClanPopUp, clanObj, CLAN_SYSTEM)
TRACED_GETTER(GetTutorialPopUp, tutorialObj, TUTORIAL_POPUP)
TRACED_GETTER(GetCrossPromoPopUp, crossPromoObj, GAME_POPUP_BUNDLE_NAME)
TRACED_GETTER(GetCharacters, characters, CHARACTERS)
TRACED_GETTER(GetChristmasThemeAsset, christmasTheme, CHRISTMAS_THEME)
TRACED_GETTER(GetHalloweenThemeAsset, halloweenTheme, HALLOWEEN_THEME)
TRACED_GETTER(GetValentineThemeAsset, valentineTheme, VALENTINE_THEME)
TRACED_GETTER(GetMapSceneAsset, mapsceneAsset, MAP_SCENE_BUNDLE_NAME)

#undef TRACED_GETTER
#undef GETTER

std::string QivAssetBundleManager::LoadingLoveTaleLevelFromBundle(const std::string& levelBundleName, int levelNum) {
  // Opened directly, without the log line that Open writes on failure.
  const Ref<Bundle> bundle = Bundle::Open(levelBundleName);
  const Ref<TextAsset> level = bundle->Get<TextAsset>("config_level_data_" + std::to_string(levelNum));
  // Released before the text is read, so that a level absent from the bundle does not leave the
  // bundle open when the next line fails.
  bundle->Release();
  return level->text;
}

// Adds a crash report to LoadingLoveTaleLevelFromBundle. Only MissingReference is reported; other
// exceptions pass straight through.
std::string QivAssetBundleManager::LoadingLevelFromBundle(const std::string& levelBundleName, int levelNum) {
  try {
    return LoadingLoveTaleLevelFromBundle(levelBundleName, levelNum);
  } catch (const MissingReference&) {
    // Opened once more just for the report: it tells a bundle that cannot be opened (true for
    // bundle==null) from one that opens but lacks the level (false).
    const Ref<Bundle> bundle = Bundle::Open(levelBundleName);
    QivFirebaseCrashlytics::SendErrorReport(
        "qivassetbundlemanager.loadinglevelfrombundle",
        Format(":levelBundleName{0}, :levelNum {1}, bundles: {2}, :bundle==null {3}, :tempLevelData==null {4}",
               levelBundleName, levelNum, App::Options().contentFolder + "/bundles", !bundle, true));
    if (bundle) bundle->Release();
    // The caller still gets the original exception, since the report does not replace the missing
    // text.
    throw;
  }
}

void QivAssetBundleManager::LoadBundleAsync() {
  Log::Message("Fonts loaded");
  LoadCommonMaterials(true, [] { Log::Message("Materials loaded"); });
}

// The flag has no effect: the bundle is kept for true and false alike.
void QivAssetBundleManager::LoadCommonMaterials(bool, const Action<>& onLoaded) {
  StartTask(OpenCommonMaterials(onLoaded));
}

// The callback is taken by value because the task goes on after the caller's temporary is gone.
Task<> QivAssetBundleManager::OpenCommonMaterials(Action<> onLoaded) {
  const auto opening = Bundle::OpenLater(AssetBundles::COMMON_MATERIALS);
  co_await opening;
  // A failed open leaves the field as it was.
  if (const Ref<Bundle> bundle = opening.Result()) cachedPopUpBundle = bundle;
  // Runs after a failed open too, so the callback means that the attempt is over, not that the
  // materials are there.
  onLoaded();
}

// Drop also discards what was taken from the bundle, whereas the plain Release in Get must leave
// the asset usable, as Get returns it afterwards.
static void UnloadBundleContinue(const Ref<Bundle>& bundle) {
  if (bundle) bundle->Release(Bundle::Taken::Drop);
}

// Returns at once and drops the bundle 0.15 later. The manager is tested when that time is up, so
// nothing is dropped if it is gone by then.
void QivAssetBundleManager::UnloadBundle(const Ref<Bundle>& bundleToUnload) {
  Tween::Call(0.15f, [manager = Ref<QivAssetBundleManager>(this), bundleToUnload] {
    if (manager) UnloadBundleContinue(bundleToUnload);
  });
}
