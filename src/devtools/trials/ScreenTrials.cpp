/*
 * Brings up popups, animations and effects on demand, by on-screen keys, at start or when a field
 * changes. The components share no state and can be used singly. Popups come from PopupCanvas
 * through a callback, so what to show is passed along and applied when the popup arrives. The
 * others act on what sits on or below their own object, so it matters where they are placed.
 */
#include "devtools/trials/ScreenTrials.h"

#include "core/helpers/QivRandom.h"
#include "devtools/GuiPlace.h"
#include "engine/animation/Animator.h"
#include "engine/app/App.h"
#include "engine/app/Platform.h"
#include "engine/picture/Screen.h"
#include "engine/storage/Files.h"
#include "engine/text/Text.h"
#include "engine/ui/TestersPanel.h"
#include "map/arrival/UnlockUI.h"
#include "monetization/store/BuyDialog.h"
#include "popups/PopupCanvas.h"
#include "rewards/MoveMe.h"
#include "social/RateDialog.h"
#include "social/sharing/PhotoUI.h"

COMPONENT(TestScreenshot, Component) {}
COMPONENT(TestUnlockUI, Component) {}
COMPONENT(TestAnimations, Component) { FIELDS(Anim); }
COMPONENT(TestDummy, Component) {}
COMPONENT(TestEnvironmentEffects, Component) { FIELDS(testBg); }
COMPONENT(LTTest, Component) {}

COMPONENT(BuyDialogTest, QivButtonInteractable) { FIELDS(itemId, mytext); }

namespace {

// At the right edge, so far below the middle.
bool EdgeKey(int below, const char* label) {
  // Negative values lie above the middle: on a screen 1920 high, -200 puts the key at 760.
  return Gui::Button(GuiPlace(Screen::Width() - 100, Screen::Height() / 2 + below, 80, 50), label);
}

// Both ends can be drawn; the + 1 makes up for an upper bound that Range leaves out. Every number
// between the two must be a value of the enum.
template <class Look>
Look AnyBetween(Look first, Look last) {
  return Look{Random::Range(static_cast<int>(first), static_cast<int>(last) + 1)};
}

// The method and the look are copied into the callback, so it does not matter if the popup arrives
// after this has returned. Both arguments must agree on the type of look.
template <class Look>
void ShowUnlocked(void (UnlockUI::*show)(Look, bool autoHide), Look look) {
  PopupCanvas::Instance()->ShowUnlockUI([=](Ref<UnlockUI> popup) { ((*popup).*show)(look, false); });
}

}  // namespace

void TestScreenshot::DrawTestersPanel() {
  const int width = Screen::Width(), height = Screen::Height();
  if (Gui::Button(GuiPlace(width - width / 8 - 40, height - width / 15 - 10, width / 8, width / 15), "Photo"))
    SharePhoto();
}

void TestScreenshot::SharePhoto() {
  PopupCanvas::Instance()->ShowPhotoUI([](Ref<PhotoUI> photo) {
    // The same key closes the photo popup if it is already up.
    if (photo->IsShowing()) return photo->Close();
    photo->Show(true, false);
  });
}

void TestUnlockUI::DrawTestersPanel() {
  if (EdgeKey(0, "Photo")) PopupCanvas::Instance()->ShowPhotoUI([](Ref<PhotoUI> photo) { photo->Show(true, false); });
  if (EdgeKey(-200, "Animals"))
    ShowUnlocked(&UnlockUI::UnlockAnimal, AnyBetween(Animals::Bg_Creature_1, Animals::Bg_Creature_4));
  if (EdgeKey(-100, "Witches")) {
    const auto theme =
        QivRandom::pickRandom(CharacterTheme::Random, CharacterTheme::PlrCharacter_1, CharacterTheme::PlrCharacter_2);
    Log::Message("Unlocking character theme" + EnumName(theme));
  }
  if (EdgeKey(100, "BabyBird")) {
    const auto bird = AnyBetween(RescueBirdTheme::FlyAway_Bird_Pink, RescueBirdTheme::Attacking_Bird_Second);
    Log::Message("Unlocking flying bird: " + EnumName(bird));
    ShowUnlocked(&UnlockUI::UnlockBabyBirdTheme, bird);
  }
  if (EdgeKey(200, "Dragon")) {
    const auto dragon = AnyBetween(EnemyTheme::Minion_First, EnemyTheme::Boss);
    Log::Message("Unlocking Dragon: " + EnumName(dragon));
    ShowUnlocked(&UnlockUI::UnlockDragonTheme, dragon);
  }
}

// The animators are gathered once, inactive ones included. Those added later are not played.
void TestAnimations::OnStarted() { anims = gameObject->GetAllBelow<Animator>(Search::InactiveToo); }

void TestAnimations::OnFrame() {
  // `preAnim` starts empty, so the first frame plays the chosen state even if it is Normal. After
  // that only a change plays. The enum's names are passed on as state names and must match those
  // in the animators.
  if (EnumName(Anim) == preAnim) return;
  preAnim = EnumName(Anim);
  for (const auto& animator : anims) animator->Play(preAnim);
}

void TestDummy::OnStarted() {
  Log::Message("persistentDataPath: " + Files::PersistentFolder());
  Log::Message("temporaryCachePath: " + Files::CacheFolder());
  Log::Message("dataPath: " + App::Options().contentFolder);
  CallLater(this, &TestDummy::ShowRate, 1, 5);
}

void TestDummy::ShowRate() { RateDialog::Instance()->Prompt(); }

// The effects component must sit on this same object.
void TestEnvironmentEffects::OnEnabled() { gameObject->Get<EnvironmentEffects>()->ShowEffect(testBg); }

void TestEnvironmentEffects::OnFrame() {
  // In the editor the effect is set each frame, so a change of `testBg` shows at once. Elsewhere
  // it takes a new enabling.
  if (Platform::IsEditor()) OnEnabled();
}

void LTTest::OnStarted() {
  for (const auto& reward : gameObject->GetAllBelow<MoveMe>()) reward->Show(0);
}

void BuyDialogTest::OnClick() {
  QivButtonInteractable::OnClick();
  // The purchase comes before the next draw, so the tapped product is the one offered. The draw
  // may give the same product twice running.
  BuyDialog::Instance()->BuyItem(itemId, {});
  itemId = QivRandom::pickRandom<const char*>("GemSmall", "WelcomePack", "PremiumPack", "LevelUp1", "GemLarge");
}

void BuyDialogTest::OnFrame() {
  // The label is optional, and follows `itemId` even when that is changed from outside.
  if (mytext) mytext->text = itemId;
}
