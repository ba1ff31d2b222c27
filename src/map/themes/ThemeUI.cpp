/*
 * Runs the screen on which a skin is viewed and put on for one of two characters. Show starts from
 * the worn skin, hides the figures and after a short delay lets ShowContinue choose between
 * announcing a new skin and free choice. From there on, tabs and arrows meet in SwitchSkin, which
 * derives what is visible from currentCharTheme and skinIndex; BtnOk hands these two to
 * BubbleThemeManager. A new skin is noted in the stored DueSkin and counts as announced once
 * ShowContinue writes PP_UNLOCKED_SKIN_INDEX.
 */
#include "map/themes/ThemeUI.h"

#include "characters/themes/BubbleThemeManager.h"
#include "config/UnlockManager.h"
#include "core/helpers/Extensions.h"
#include "economy/levelup/LevelUpMonitor.h"
#include "engine/animation/SkeletonView.h"
#include "engine/ui/Image.h"
#include "engine/world/Tween.h"
#include "map/arrival/ShowAdPopup.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(ThemeUI, Component) {
  FIELDS(showcase, themePlane, duvessaSpin, princeSpin, characterImg, duvessaLockedSprites, princeLockedSprites,
         headerTxt, characterNameTxt, unlockTxt, skinIndexTxt, newObj, unlockBaseObj, nextBtn, prevBtn, btnSelect,
         btnSelectLocked, btnSelected, btnGroupSelectCostume, btnGroupChangeCostume, duvessaTabActiveObjs,
         princeTabActiveObj);
  // TabClicked is overloaded, so the cast has to name the version that takes a tab index.
  members.Operation("TabClicked", static_cast<void (ThemeUI::*)(int)>(&ThemeUI::TabClicked));
  OPERATIONS(Next, Prev, BtnOk, Close);
}

void ThemeUI::OnCreated() {
  QivSingletonSafe::OnCreated();
  themePlane->gameObject->SetActive(false);
  BubbleThemeManager::ThemeChanged->AddOnce(this, &ThemeUI::FollowShowcase);
}

// The character can be changed in the showcase, which opens above this screen.
void ThemeUI::FollowShowcase() {
  if (!showcase->IsRunning()) return;
  TabClicked(BubbleThemeManager::Instance()->DressedCharacter());
  SwitchSkin(skinIndex);
}

int ThemeUI::NewThemeUnlocked() {
  const int won = UnlockManager::MaxLevelUnlocked() - 1, skin = won / NEW_THEME_START_LEVEL;
  // True at the very level that brings a skin: with 31 unlocked, 30 are won and skin 2 has come,
  // while 32 gives -1. Skin 0 is there from the start and is not announced.
  const bool hasJustCome = won % NEW_THEME_START_LEVEL == 0 && skin > 0 && skin < MAX_SKIN_INDEX;
  return hasJustCome && skin != PP_UNLOCKED_SKIN_INDEX ? skin : -1;
}

void ThemeUI::NoticeNewSkin() {
  const int skin = NewThemeUnlocked();
  if (skin < 0) return;
  DueSkin = skin;
  // Otherwise SkinToAnnounce, which wants DueSkin to be the greater, would hold the skin back:
  // after a stored 5, skin 2 would go unheard.
  if (PP_UNLOCKED_SKIN_INDEX > skin) PP_UNLOCKED_SKIN_INDEX = -1;  // another account has heard of more
}

int ThemeUI::SkinToAnnounce() {
  const bool isHere = DueSkin <= (UnlockManager::MaxLevelUnlocked() - 1) / NEW_THEME_START_LEVEL;  // for this account
  return isHere && DueSkin > PP_UNLOCKED_SKIN_INDEX ? DueSkin : -1;
}

void ThemeUI::ChangedSkin() const {
  if (skinIndex != 0) PP_SKIN_CHANGED = true;
}

void ThemeUI::Show(bool showForNewSkin, int newThemeIndex) {
  skinIndex = static_cast<int>(BubbleThemeManager::Instance()->characterSkinIndex);
  characterImg->gameObject->SetActive(false);
  duvessaSpin->gameObject->SetActive(false);
  princeSpin->gameObject->SetActive(false);
  const auto goOn = [=, this] { ShowContinue(showForNewSkin, newThemeIndex); };
  Tween::Call(0.1f, goOn, gameObject);
  isClosed = false;
  themePlane->Show();
}

// Who has never chosen a skin sees the newest one first.
void ThemeUI::ShowContinue(bool showForNewSkin, int newThemeIndex) {
  btnGroupSelectCostume->SetActive(!showForNewSkin);
  btnGroupChangeCostume->SetActive(showForNewSkin);
  nextBtn->SetActive(!showForNewSkin);
  prevBtn->SetActive(!showForNewSkin);
  headerTxt->Set(TextStrings::Get(showForNewSkin ? Localization::ID_NEW_CHARACTER : Localization::ID_SELECT_CHARACTER));
  // The character must be set before SwitchSkin, which picks figure, sprite and worn state by it.
  TabClicked(BubbleThemeManager::Instance()->DressedCharacter());
  if (showForNewSkin) {
    PP_UNLOCKED_SKIN_INDEX = newThemeIndex;
    return SwitchSkin(newThemeIndex);
  }
  // SwitchSkin caps the result: 300 unlocked levels give 299 / 15 = 19, which becomes 14.
  SwitchSkin(IsSkinChanged() ? skinIndex : (UnlockManager::MaxLevelUnlocked() - 1) / NEW_THEME_START_LEVEL);
}

void ThemeUI::TabClicked(CharacterTheme character) {
  currentCharTheme = character;
  for (const auto& highlight : duvessaTabActiveObjs) highlight->SetActive(IsHeroineShown());
  for (const auto& highlight : princeTabActiveObj) highlight->SetActive(!IsHeroineShown());
  characterNameTxt->Set(Extensions::GetName(character));
}

void ThemeUI::TabClicked(int tabIndex) {
  const auto character = tabIndex == 0 ? CharacterTheme::PlrCharacter_1 : CharacterTheme::PlrCharacter_2;
  if (character == currentCharTheme) return;
  TabClicked(character);
  SwitchSkin(skinIndex);
}

void ThemeUI::SwitchSkin(int index) {
  skinIndex = std::clamp(index, 0, MAX_SKIN_INDEX - 1);
  const auto skin = static_cast<CharacterSkin>(skinIndex);
  const auto chosen = BubbleThemeManager::Instance();
  const int levelBefore = NEW_THEME_START_LEVEL * skinIndex, reached = UnlockManager::MaxLevelUnlocked();
  // Skin 2 needs 30 levels won: it is locked at 30 unlocked, with level 30 in the text, and free
  // at 31.
  const bool isLocked = levelBefore >= reached;
  const bool isWorn = currentCharTheme == chosen->charTheme && skin == chosen->characterSkinIndex;

  duvessaSpin->gameObject->SetActive(!isLocked && IsHeroineShown());
  princeSpin->gameObject->SetActive(!isLocked && !IsHeroineShown());
  (IsHeroineShown() ? duvessaSpin : princeSpin)->SetSkin(Extensions::GetSkinName(skin));
  // New means worn, just reached and not yet played: for skin 2, exactly 31 unlocked and a play
  // count of 0.
  newObj->SetActive(isWorn && reached == levelBefore + 1 && LevelUpMonitor::Instance()->GetPlayCount(reached) < 1);
  btnSelect->SetActive(!isLocked && !isWorn);
  btnSelected->SetActive(!isLocked && isWorn);

  characterImg->gameObject->SetActive(isLocked);
  // Read for unlocked skins too, so both lists need a sprite for each index from 0 to 14.
  characterImg->sprite = (IsHeroineShown() ? duvessaLockedSprites : princeLockedSprites)[skinIndex];
  unlockBaseObj->SetActive(isLocked);
  unlockTxt->Set(isLocked ? TabManager::LevelText(levelBefore) : "");
  btnSelectLocked->SetActive(isLocked);
  skinIndexTxt->Set(std::to_string(skinIndex + 1) + "/" + std::to_string(MAX_SKIN_INDEX));
}

void ThemeUI::BtnOk() {
  if (isClosed) return;
  ChangedSkin();
  BubbleThemeManager::Instance()->SetCharacterSkin(currentCharTheme, static_cast<CharacterSkin>(skinIndex));
  Close();
}

void ThemeUI::Close() {
  // isClosed starts as true and Show clears it, so a Close without a Show, or a second one, does
  // nothing.
  if (std::exchange(isClosed, true)) return;
  themePlane->CloseDisable();
  ShowAdPopup::SetIsPopUpOpen(false);
}
