/*
 * Fills the screen of a won level and leads on to the next one. Enabling it sets the heading and
 * tidies what the level still shows, while the stars and the score wait until AnimateStars and
 * ShowScore are called.
 */
#include "rewards/WinMenu.h"

#include "config/GlobalData.h"
#include "core/helpers/QivExtensions.h"
#include "engine/ui/Image.h"
#include "engine/world/Tween.h"
#include "events/wager/WagerEventManager.h"
#include "play/GameSceneController.h"
#include "play/effects/TextEffects.h"
#include "play/gameplay/GameplayController.h"
#include "text/TextStrings.h"
#include "ui/audio/QivAudioSource.h"
#include "ui/texts/QivText.h"

COMPONENT(WinMenu, Component) {
  FIELDS(StarObjs, StarPfxs, rays, levelTxt, scoreTxt, highScoreTxt);
  OPERATIONS(OnClickNext);
}

void WinMenu::OnEnabled() {
  levelTxt->Set(WagerEventManager::IsWagerLevel ? TextStrings::Get(Localization::ID_WAGER)
                                                : std::to_string(GlobalData::Level));
  // The heading is set by now; the rest needs a running level and is skipped without one.
  if (!GameplayController::HasInstance()) return;
  const auto level = GameplayController::Instance();
  QivExtensions::SafeSetActive(level->coinUI, true);
  // A player in a hurry comes here while the banner still stands.
  if (const auto words = level->textEffects) QivExtensions::SafeSetActive(words->winUIEffect, false);
}

void WinMenu::AnimateStars(int stars) {
  rays->SetActive(stars > 1);  // behind the middle one
  // Stars and effects share the index, so both lists must hold at least this many entries. Zero
  // starts no star.
  for (int i = 0; i < stars; i++) {
    GameObject* star = StarObjs[i].Get();
    star->SetActive(true);
    const Ref<Image> image = star->Get<Image>();
    // Colour and size both start from what the star has now and reach their full value in the same
    // half second.
    Tween::Value(
        image->color, Color::White(), 0.5f, [image](Color color) { image->color = color; }, star);
    Tween::Scale(star, Vector3::One(), 0.5f);
    if (const auto sound = star->Get<QivAudioSource>()) sound->Play();
    StarPfxs[i]->SetActive(true);
  }
}

void WinMenu::ShowScore(int score) {
  scoreTxt->Set(std::to_string(score));
  scoreTxt->gameObject->SetActive(true);
}

void WinMenu::OnClickNext() { GameSceneController::Instance()->NextLevel(); }
