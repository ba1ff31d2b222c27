#pragma once

#include "characters/themes/Themes.h"
#include "core/QivSingleton.h"
#include "core/storage/StoredValue.h"
#include "map/themes/TabManager.h"

class Image;
class PlaneTweener;
class QivText;
class SkeletonView;
class Sprite;

// Dresses the heroine or the prince. One more skin can be chosen with every world, whatever costumes the player owns.
class ThemeUI : public QivSingletonSafe<ThemeUI> {
 public:
  static void Describe(Members<ThemeUI>& members);
  using TabType = TabManager::TabType;

  static constexpr int MAX_SKIN_INDEX = 15;
  static constexpr int NEW_THEME_START_LEVEL = 15;                                     // levels from skin to skin
  static constexpr StoredValue<int> PP_UNLOCKED_SKIN_INDEX{"PP_UnlockSkinIndex", -1};  // the last one announced
  static constexpr StoredValue<int> DueSkin{"ThemeUI.DueSkin", -1};                    // the last one that has come
  static constexpr StoredValue<bool> PP_SKIN_CHANGED{"PP_SKinChanged", false};

  Ref<TabManager> showcase;

  // The skin that has just come and was not yet announced, or -1.
  static int NewThemeUnlocked();
  // Remembers it for a quick player, who may win on before he hears of it.
  static void NoticeNewSkin();
  // The one that was noticed last, until it is announced; else -1.
  static int SkinToAnnounce();
  static bool IsSkinChanged() { return PP_SKIN_CHANGED; }
  void ChangedSkin() const;

  void Show(bool showForNewSkin, int newThemeIndex);
  void ShowContinue(bool showForNewSkin, int newThemeIndex);
  void TabClicked(CharacterTheme character);
  void TabClicked(int tabIndex);
  void SwitchSkin(int index);
  void Next() { SwitchSkin((skinIndex + 1) % MAX_SKIN_INDEX); }
  void Prev() { SwitchSkin((skinIndex + MAX_SKIN_INDEX - 1) % MAX_SKIN_INDEX); }
  void BtnOk();
  void Close();

 private:
  void OnCreated() override;
  void FollowShowcase();
  bool IsHeroineShown() const { return currentCharTheme == CharacterTheme::PlrCharacter_1; }

  Ref<PlaneTweener> themePlane;
  Ref<SkeletonView> duvessaSpin, princeSpin;
  Ref<Image> characterImg;  // stands in for the figure of a locked skin
  List<Ref<Sprite>> duvessaLockedSprites, princeLockedSprites;
  Ref<QivText> headerTxt, characterNameTxt, unlockTxt, skinIndexTxt;
  Ref<GameObject> newObj, unlockBaseObj, nextBtn, prevBtn;
  Ref<GameObject> btnSelect, btnSelectLocked, btnSelected, btnGroupSelectCostume, btnGroupChangeCostume;
  List<Ref<GameObject>> duvessaTabActiveObjs, princeTabActiveObj;

  CharacterTheme currentCharTheme = CharacterTheme::PlrCharacter_1;
  int skinIndex = 0;
  bool isClosed = true;
};
