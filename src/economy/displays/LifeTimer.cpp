/*
 * Draws the lives and the countdown to the next one, and books the lives that the timer has made
 * due. QivUpdate chooses between the endless view and the count, and while there is room it calls
 * GiveDueLifes before it reads the time left. The static isIdle is shared by all timers on screen:
 * it is set when the lives are seen full, and GiveDueLifes clears it when room appears.
 */
#include "economy/displays/LifeTimer.h"

#include "config/AppConfig.h"
#include "config/QivFireConfig.h"
#include "core/helpers/QivExtensions.h"
#include "core/time/QivEventManager.h"
#include "economy/ItemManager.h"
#include "engine/ui/Image.h"
#include "text/TextStrings.h"
#include "text/UnicodeText.h"

COMPONENT(LifeTimer, QivUpdater) {
  FIELDS(lifeCountText, lifeTimerText, heartIcon, infiniteImg, normalIcon, infiniteIcon, addMoreLife, palyPopup,
         effectPos, spwanPos);
}

void LifeTimer::QivUpdate() {
  if (ItemManager::Instance()->HasInfiniteLife()) return ShowInfinite();
  ShowCount();
  if (ItemManager::Instance()->IsLifeFull()) {
    QivExtensions::SafeSetActive(addMoreLife, false);
    lifeTimerText->SetUnicode(TextStrings::Get(Localization::ID_FULL));
    // Without this mark, time that ran while the lives were full would count towards the first one
    // lost later.
    isIdle = true;
  } else {
    QivExtensions::SafeSetActive(addMoreLife, true);
    AddLifesFromTimer();
  }
  PlaceEffect();
}

void LifeTimer::AddLifesFromTimer() {
  GiveDueLifes();
  const auto timers = QivEventManager::Instance();
  lifeTimerText->SetPlain(QivExtensions::ToQivString(timers->GetTimeRemaining(ItemManager::EVENT_LIFE_TIMER)));
}

void LifeTimer::GiveDueLifes() {
  if (ItemManager::Instance()->IsLifeFull()) return;
  const auto timers = QivEventManager::Instance();
  // There is room because the player may hold more lives than before: the first of them takes its whole time.
  if (std::exchange(*isIdle, false)) timers->ResetEvent(ItemManager::EVENT_LIFE_TIMER);
  // A wrong date may have put the next life far off. Nobody needs to be online for a wait to become shorter.
  const double wait = timers->GetTimeRemaining(ItemManager::EVENT_LIFE_TIMER).TotalSeconds();
  if (wait > ItemManager::LIFE_TIMER_SEC) timers->ResetEvent(ItemManager::EVENT_LIFE_TIMER);
  // Counted after the resets above, so that time which was thrown away yields no lives. Several
  // may be due at once and are added together.
  const int due = timers->GetReadyCount(ItemManager::EVENT_LIFE_TIMER);
  if (due >= 1) ItemManager::Instance()->AddLife(due, true, false);
}

bool LifeTimer::HasLife() {
  // Lives may have come due with no timer on screen, so they are booked before the count is read.
  GiveDueLifes();
  return ItemManager::Instance()->GetLife() > 0 || ItemManager::Instance()->HasInfiniteLife();
}

void LifeTimer::ShowInfinite() {
  QivExtensions::SafeSetActive(addMoreLife, false);
  // Endless lives from the configuration or the test switch have no end to count down to, so the
  // text says full.
  if (QivFireConfig::GIVE_INFINITE_LIFE() || AppConfig::TEST_INFINITE_LIVES) {
    lifeTimerText->SetUnicode(TextStrings::Get(Localization::ID_FULL));
  } else {
    lifeTimerText->SetPlain(QivExtensions::ToQivString(ItemManager::Instance()->GetInfiniteTimeRemaining()));
  }
  // The sign is written as text unless both the heart and its endless picture are there; with them
  // the picture says it and the number is cleared.
  if (!heartIcon || !infiniteIcon) return lifeCountText->Set(INFINITY_SIGN);
  if (infiniteImg) infiniteImg->gameObject->SetActive(true);
  heartIcon->sprite = infiniteIcon;
  lifeCountText->Set("");
}

void LifeTimer::ShowCount() {
  // Takes back what ShowInfinite changed, for the moment when endless lives run out.
  if (heartIcon && normalIcon) heartIcon->sprite = normalIcon;
  lifeCountText->Set(std::to_string(ItemManager::Instance()->GetLife()));
  if (infiniteImg) infiniteImg->gameObject->SetActive(false);
}

void LifeTimer::PlaceEffect() {
  // Once effectPos has children it is left in place, so that they are not moved along with it.
  if (!palyPopup || !effectPos || !spwanPos || !effectPos->Children().empty()) return;
  if (palyPopup->IsActiveInTree() && ItemManager::Lifes >= 1) {
    effectPos->SetPosition(spwanPos->Position());
  } else {
    effectPos->SetLocalPosition({0.9f, 12.1f, 0});
  }
}
