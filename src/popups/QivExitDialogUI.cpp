/*
 * Fills in and runs the dialog that asks whether to leave. Initialize sets the texts and buttons,
 * picks the figure and the stakes, shows the panel and may start a countdown. The buttons, the
 * countdown and a change of scene all end in ButtonClicked, so an answer has one way out. Enabling
 * and disabling switch the life display of the gameplay controller, and disabling also stops the
 * countdown.
 */
#include "popups/QivExitDialogUI.h"

#include "characters/themes/BubbleThemeManager.h"
#include "config/LevelPlayerPrefs.h"
#include "core/Constants.h"
#include "core/helpers/QivExtensions.h"
#include "economy/ItemManager.h"
#include "engine/animation/SkeletonView.h"
#include "engine/ui/Image.h"
#include "engine/world/Tween.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/wager/WagerEventManager.h"
#include "monetization/ads/AdvManager.h"
#include "play/gameplay/GameplayController.h"
#include "text/TextStrings.h"
#include "ui/dialogs/QivDialogButton.h"
#include "ui/lookups/SpineLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(QivExitDialogUI, AnsweringDialog) {
  FIELDS(descriptionTxt, titleTxt, button2, button1, heartObject, loveTaleFlower, wagerAttempt, goldPinObject,
         heartIcon, goldPinIcon, levelContent, quitContent, divider, disableMaterial, skeletonGraphic);
}

void QivExitDialogUI::OnEnabled() {
  Scenes::ActiveChanged->AddOnce(this, &QivExitDialogUI::CloseExitDialog);
  ShowHearts(true);
}

void QivExitDialogUI::OnDisabled() {
  Scenes::ActiveChanged->Remove(this, &QivExitDialogUI::CloseExitDialog);
  // Without this a countdown could still answer for a dialog that is no longer shown. The id is
  // set to 0 as it is read, so the same tween is not cancelled twice.
  Tween::Cancel(std::exchange(tweenId, 0));
  ShowHearts(false);
}

void QivExitDialogUI::ShowHearts(bool show) {
  if (GameplayController::HasInstance()) GameplayController::Instance()->ShowLifeUI(show);
}

void QivExitDialogUI::CloseExitDialog(const Scene&) { ButtonClicked("Scene changed, hence closing popup"); }

// A level that is left needs no banner any more.
void QivExitDialogUI::OnAnswered(const std::string& label) {
  if (!Constants::Levels::IsGame() || !GameplayController::HasInstance() || !AdvManager::HasInstance()) return;
  // Whatever is not the text of ID_NO counts as leaving, also the label that a change of scene
  // passes.
  if (label != TextStrings::Get(Localization::ID_NO)) AdvManager::Instance()->DestroyBannerAd();
}

void QivExitDialogUI::Initialize(const QivDialog::ExitQuestion& question) {
  Activate();
  titleTxt->Set(question.title);
  descriptionTxt->Set(question.text);
  button1->Set(question.button1Text, {this, &QivExitDialogUI::ButtonClicked});
  button2->Set(question.button2Text, {this, &QivExitDialogUI::ButtonClicked});

  ShowCharacter();
  ShowWhatIsAtStake();
  // Exactly one of the two contents is active, and both are set each time because the dialog may
  // have asked the other kind of question before.
  levelContent->SetActive(!question.isGameQuitPanel);
  quitContent->SetActive(question.isGameQuitPanel);

  tweener->showEffect = question.showEffect;
  // None leaves the pivot as it is. Effect and pivot are set before Show, which starts the
  // opening.
  if (question.pivot != QivPivot::None) gameObject->SetPivot(QivExtensions::ToVector2(question.pivot));
  tweener->Show();
  // A dialog that is filled in again may still be counting for its last question, and that
  // countdown would answer the new one.
  Tween::Cancel(std::exchange(tweenId, 0));
  if (question.autoClose) StartCountdown(question.text, question.duration, question.pressedButtonText);
}

// Whoever plays for the player says goodbye.
void QivExitDialogUI::ShowCharacter() {
  skeletonGraphic->data = SpineLoader::Instance()->GetSkeletonData(BubbleThemeManager::Instance()->DressedCharacter());
  skeletonGraphic->Initialize(true);
  skeletonGraphic->SetSkin("Dress-01");
}

// The gold pin can be lost at the first try only, and no life by those who have them without end.
void QivExitDialogUI::ShowWhatIsAtStake() {
  // In an ordinary level at least one thing is shown. A first try with limited lives shows heart,
  // divider and pin; a first try with infinite life shows the pin alone; a level played before
  // shows the heart alone.
  const bool played = LevelPlayerPrefs::IsLevelPreviouslyPlayed(false);
  const bool infinite = ItemManager::Instance()->HasInfiniteLife();
  const bool isLoveTale = LoveTaleHandler::IsLoveTaleEventInProgress();
  // The love tale goes before the wager, so just one of the three kinds holds at a time.
  const bool isWager = WagerEventManager::IsWagerLevel && !isLoveTale, isOrdinary = !isWager && !isLoveTale;
  loveTaleFlower->SetActive(isLoveTale);
  wagerAttempt->SetActive(isWager);
  heartObject->SetActive(isOrdinary && (played || !infinite));
  goldPinObject->SetActive(isOrdinary && !played);
  divider->SetActive(isOrdinary && !played && !infinite);
  heartIcon->Get<Image>()->material = infinite && !played ? disableMaterial : nullptr;
  goldPinIcon->Get<Image>()->material = played ? disableMaterial : nullptr;
}

void QivExitDialogUI::StartCountdown(const std::string& text, float duration, const std::string& answer) {
  const auto show = [this, text, duration](float passed) {
    // Adding 1 before the fraction is cut off makes the last second read 1 and not 0: with a
    // duration of 5, 0.5 seconds passed gives 5.5 and shows 5, and 4.5 passed gives 1.5 and shows
    // 1.
    descriptionTxt->Set(text + "   " + std::to_string(static_cast<int>(duration - passed + 1)));
  };
  // Text and answer are copied into the callbacks, which run long after the question they came
  // from may be gone.
  tweenId = Tween::Value(0, duration, duration, show, gameObject).OnComplete([this, answer] { ButtonClicked(answer); });
}
