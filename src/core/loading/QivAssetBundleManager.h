/*
 * Hands out assets from named bundles, either at once through Get and the named getters or later
 * through GetAsync and a callback. The named getters sit on top of Get and mostly keep their last
 * result in a slot of their own, while Get and GetAsync neither read nor fill those slots. Both
 * open the bundle, take one asset and close the bundle again unless told otherwise. Bundles that
 * stay open are held in cachedPopUpBundle.
 */
#pragma once

#include <string>

#include "core/QivSingleton.h"
#include "core/loading/AssetBundles.h"
#include "engine/assets/Bundle.h"
#include "engine/base/Log.h"

// Declared by name only, as this header uses them just inside Ref.
class AudioClip;
class SkeletonData;
class Sprite;

// Takes templates, pictures, sounds and level grids out of their bundles. Each getter remembers what it gave last, so
// that asking for the same popup again costs nothing; all of them give none for what is not there. Nothing in the game
// calls GetAsyncWithoutCache or UnloadBundle yet.
class QivAssetBundleManager : public QivSingleton<QivAssetBundleManager> {
 public:
  // Does not wait for the common materials, so other code may run before they are there.
  void Init() override { LoadBundleAsync(); }

  Ref<AudioClip> GetGameMusic(const std::string& fileName);
  // Shares its slot with GetGameMusic.
  Ref<AudioClip> GetGameMusicResources(const std::string& fileName);  // from the built-in resources
  Ref<Sprite> GetGameBg(const std::string& fileName);
  // Has a slot apart from GetCharacters, though both read the same bundle.
  Ref<SkeletonData> GetCharactersSkeltonData(const std::string& fileName);

  Ref<GameObject> GetStorePopUp(const std::string& fileName);
  Ref<GameObject> GetPopUp(const std::string& fileName);
  // From the profile's bundle, whatever bundle is named.
  void GetPopUp(const std::string& fileName, const std::string& bundleName, const Action<Ref<GameObject>>& fetchObject);
  Ref<GameObject> GetTourneyPopUp(const std::string& fileName);
  Ref<GameObject> GetPopUp2(const std::string& fileName);
  Ref<GameObject> GetLoveTalePopUp(const std::string& fileName);
  Ref<GameObject> GetChariotObject(const std::string& fileName);
  Ref<GameObject> GetEventPopUp(const std::string& fileName);
  Ref<GameObject> GetPiggyBankPopUp(const std::string& fileName);
  Ref<GameObject> GetQIVDialog(const std::string& fileName);
  Ref<GameObject> GetDuvessaPassPopUp(const std::string& fileName);
  Ref<GameObject> GetRateUsPopUp(const std::string& fileName);
  Ref<GameObject> GetMultiplayerRacePopUp(const std::string& fileName);
  Ref<GameObject> GetCrownRushPopUp(const std::string& fileName);
  Ref<GameObject> GetGameSceneAsset(const std::string& fileName);
  Ref<GameObject> GetProfilePopUp(const std::string& fileName);
  // This and the next two read one bundle but keep separate slots, so switching between the three
  // popups does not load them again.
  Ref<GameObject> GetSantaWorkshopInfoUI(const std::string& fileName);
  Ref<GameObject> GetSantaWorkshopHowToPlay(const std::string& fileName);
  Ref<GameObject> GetSantaWorkshopRewards(const std::string& fileName);
  Ref<GameObject> GetFlowerHarvestPopup(const std::string& popupName);  // remembers nothing
  Ref<GameObject> GetNonRegularPopup(const std::string& fileName);
  Ref<GameObject> GetClanPopUp(const std::string& fileName);
  Ref<GameObject> GetTutorialPopUp(const std::string& fileName);
  Ref<GameObject> GetCrossPromoPopUp(const std::string& fileName);
  Ref<GameObject> GetCharacters(const std::string& fileName);
  Ref<GameObject> GetChristmasThemeAsset(const std::string& fileName);
  Ref<GameObject> GetHalloweenThemeAsset(const std::string& fileName);
  Ref<GameObject> GetValentineThemeAsset(const std::string& fileName);
  Ref<GameObject> GetMapSceneAsset(const std::string& fileName);

  // The text of a level's grid. What keeps it from being read reaches the caller.
  static std::string LoadingLevelFromBundle(const std::string& levelBundleName, int levelNum);
  // The plain read behind LoadingLevelFromBundle, for callers that want no crash report on
  // failure.
  static std::string LoadingLoveTaleLevelFromBundle(const std::string& levelBundleName, int levelNum);

  // Loads anew on each call. None means that either the bundle or the asset in it was not found,
  // and only the former is logged. With autoUnload false the bundle is left open, and the caller
  // gets no handle to it from here.
  template <class T>
  Ref<T> Get(const std::string& fileName, const std::string& bundleName, bool autoUnload = true) {
    const Ref<Bundle> bundle = Open(bundleName);
    if (!bundle) return nullptr;
    const Ref<T> asset = bundle->Get<T>(fileName);
    // Comes after the asset is taken and also runs when the asset is none, so a wrong file name
    // does not leave the bundle open.
    if (autoUnload) bundle->Release();
    return asset;
  }
  // Over some steps. With `keep` the bundle stays open.
  template <class T>
  void GetAsync(const std::string& fileName, const std::string& bundleName, const Action<Ref<T>>& callback,
                bool keep = false) {
    // The manager goes along as a Ref because Fetch is static and needs it after the wait.
    StartTask(Fetch<T>(this, fileName, bundleName, callback, keep));
  }
  // Same as GetAsync without keep; the last flag is ignored.
  template <class T>
  void GetAsyncWithoutCache(const std::string& fileName, const std::string& bundleName, const Action<Ref<T>>& callback,
                            bool = true) {
    GetAsync<T>(fileName, bundleName, callback);
  }

  void LoadBundleAsync();
  // They stay open for the whole run.
  void LoadCommonMaterials(bool cache, const Action<>& onLoaded);
  // With everything that was taken from it, after a moment.
  void UnloadBundle(const Ref<Bundle>& bundleToUnload);

 private:
  // For the immediate path only. Fetch opens through Bundle::OpenLater and logs its own failures.
  static Ref<Bundle> Open(const std::string& bundleName);
  // Defined in the .cpp file, so it can be used only there.
  template <class T>
  Ref<T> Remembered(Ref<T>& last, const std::string& fileName, const char* bundleName);

  // Takes its arguments by value: they must live on in the task while it waits, when the caller's
  // strings may be gone. The callback runs exactly once if no call throws, with none for a bundle
  // that did not open.
  template <class T>
  static Task<> Fetch(Ref<QivAssetBundleManager> manager, std::string fileName, std::string bundleName,
                      Action<Ref<T>> callback, bool keep) {
    Log::Message("Bundle name: " + bundleName);
    const auto opening = Bundle::OpenLater(bundleName);
    co_await opening;
    const Ref<Bundle> bundle = opening.Result();
    if (!bundle) {
      QivLog::Error("Failed to load AssetBundle:" + bundleName);
      callback(nullptr);
      co_return;
    }
    const Ref<T> asset = bundle->Get<T>(fileName);
    if (keep) {
      // Takes the place of the bundle kept before, as there is one field for all kept bundles.
      manager->cachedPopUpBundle = bundle;
    } else {
      // The bundle is closed before the callback runs, so the callback can use the asset but
      // should not count on an open bundle.
      bundle->Release();
    }
    // May be none here as well, when the bundle opened but has no such file; that case is not
    // logged.
    callback(asset);
  }
  Task<> OpenCommonMaterials(Action<> onLoaded);

  // Filled from the music bundle and from the built-in resources alike.
  Ref<AudioClip> lastGameMusic;
  // Set by OpenCommonMaterials and by Fetch with keep; it holds whichever bundle came last.
  Ref<Bundle> cachedPopUpBundle;
  // From here on, each slot belongs to one getter and holds the last asset it loaded, or none
  // after a failed load.
  Ref<GameObject> storeUIObj;
  Ref<GameObject> PopUpObj;
  Ref<GameObject> tourneyPopUpObj;
  Ref<GameObject> PopUpObj2;
  Ref<GameObject> lovetaleObj;
  Ref<GameObject> chariotObj;
  Ref<GameObject> eventObj;
  Ref<GameObject> piggybankObj;
  Ref<GameObject> qivdialogObj;
  Ref<GameObject> duvessapassObj;
  Ref<Sprite> lastGameBg;
  Ref<GameObject> rateUsPopUpObj;
  Ref<GameObject> multiplayerRacePopUpObj;
  Ref<GameObject> crownRushPopUpObj;
  Ref<GameObject> gsObj;
  Ref<GameObject> profilePopUpObj;
  Ref<GameObject> santaWorkshopInofUI;
  Ref<GameObject> santaWorkshopHowToPlay;
  Ref<GameObject> santaWorkshopRewards;
  Ref<GameObject> popup;
  Ref<GameObject> clanObj;
  Ref<GameObject> tutorialObj;
  Ref<GameObject> crossPromoObj;
  Ref<GameObject> characters;
  Ref<SkeletonData> charactersSkeletonData;
  Ref<GameObject> christmasTheme;
  Ref<GameObject> halloweenTheme;
  Ref<GameObject> valentineTheme;
  Ref<GameObject> mapsceneAsset;
};
