/*
 * Looks for the next level that brings something new and makes the button show and explain it.
 * LookAhead walks up from the newest unlocked level, and LookAt decides for each level whether it
 * has anything to offer. The first hit sets the icon and the click action together through Offer;
 * if there is none, a click opens the coming soon dialog. SetWhatsNextPosition relies on the level
 * that LookAhead has stored, so UpdateWhatsNext runs them in this order.
 */
#include "map/hud/WhatsNextButton.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "competition/tourney/QivasTournamentManager.h"
#include "config/GlobalData.h"
#include "config/UnlockManager.h"
#include "core/helpers/Extensions.h"
#include "engine/ui/Image.h"
#include "map/MapFlow.h"
#include "map/arrival/UnlockUI.h"
#include "map/levels/ComingSoonButton.h"
#include "map/levels/SelectLevel.h"
#include "map/world/MapWorldManager.h"
#include "popups/PopupCanvas.h"
#include "text/TextStrings.h"
#include "ui/lookups/SpriteLoader.h"

COMPONENT(WhatsNextButton, CancelAutoPlayButton) { FIELDS(icon, parentObj, isFloatingButton); }

void WhatsNextButton::OnEnabled() {
  CancelAutoPlayButton::OnEnabled();
  LookAhead();
}

void WhatsNextButton::UpdateWhatsNext() {
  LookAhead();
  SetWhatsNextPosition();
}

void WhatsNextButton::SetWhatsNextPosition() {
  if (!QivasTournamentManager::GetIsTourneyUnlocked()) return;
  // The stored level is -1 when no locked level is left to look at.
  if (!isFloatingButton || unlockedLevel <= 0 || !MapWorldManager::HasInstance()) return;
  const auto level = MapWorldManager::Instance()->GetLevelButton(unlockedLevel);
  // A level without a button in the world manager has no place to float over, so the parent is
  // hidden.
  parentObj->SetActive(static_cast<bool>(level));
  if (level) parentObj->SetPosition(level->gameObject->Position());
}

// The button stands beside the map until the player has joined the tournament, and floats on it from then on.
void WhatsNextButton::LookAhead() {
  // Of a floating and a fixed button just one is active at a time, as each compares its own kind
  // with the same condition.
  gameObject->SetActive(isFloatingButton == QivasTournamentManager::GetIsTourneyUnlocked());
  onClickEvent = {};
  unlockedLevel = -1;
  for (int level = UnlockManager::MaxLevelUnlocked() + 1; level <= MapFlow::MAXLEVEL; level++) {
    // Noted before the level is tried, so on a hit it is already the level that the icon stands
    // for.
    unlockedLevel = level;
    if (LookAt(level)) return;
  }
  if (parentObj && isFloatingButton) parentObj->SetActive(false);
  onClickEvent = &ComingSoonButton::ShowComingSoonDialog;
}

// Returns false if the level brings nothing, which sends the search on. A level can bring several
// things but only one is offered: a baby bird goes before an enemy, an enemy before a boost, and a
// boss comes last.
bool WhatsNextButton::LookAt(int level) {
  const auto unlocks = UnlockManager::Instance();
  const auto icons = SpriteLoader::Instance();
  const EnemyTheme enemy = unlocks->ToUnlockDragonTheme(level, false);
  const BoostType boost = unlocks->ToUnlockBoost(level, false);
  if (const RescueBirdTheme bird = unlocks->ToUnlockBabyBirdTheme(level, false); bird != RescueBirdTheme::None) {
    Offer(icons->GetBabyBirdIcon(bird), [bird](const Ref<UnlockUI>& popup) { popup->UnlockBabyBirdTheme(bird, true); });
  } else if (Extensions::IsSpecific(enemy)) {
    Offer(icons->GetDragonIcon(enemy), [enemy](const Ref<UnlockUI>& popup) { popup->UnlockDragonTheme(enemy, true); });
  } else if (boost != BoostType::None && !Extensions::IsDavaduzavBoost(boost)) {
    Offer(icons->GetBoostIconSprite(boost),
          [boost](const Ref<UnlockUI>& popup) { popup->UnlockBoost(boost, QivPivot::None, true); });
  } else if (GlobalData::IsDragonLevel(level)) {
    const EnemyTheme boss = BossOf(level);
    Offer(icons->GetDragonIcon(boss), [boss, level](const Ref<UnlockUI>& popup) {
      popup->ShowDragonMeet(boss, TextStrings::Get(Localization::ID_MEET_BOSS),
                            TextStrings::GetFmt(Localization::ID_MEET_AT_LEVEL, level));
    });
  } else {
    return false;
  }
  return true;
}

void WhatsNextButton::Offer(const Ref<Sprite>& shown, const Action<Ref<UnlockUI>>& tell) {
  icon->sprite = shown;
  // The action holds its own copy of tell, since it runs long after Offer has returned.
  onClickEvent = [tell] { PopupCanvas::Instance()->ShowUnlockUI(tell); };
}

EnemyTheme WhatsNextButton::BossOf(int level) {
  // Levels 60 and 120 have the giant. 180 can be divided by 45 as well, so it goes on to the
  // checks below.
  if (level % 60 == 0 && level % 45 != 0) return EnemyTheme::Giant;
  if (GlobalData::IsDragonDoubleBossLevel(level)) return EnemyTheme::Boss;
  if (GlobalData::IsDragonMiniBossLevel(level)) return EnemyTheme::MiniBoss;
  // Reached only if no check above took the level. 15 / 15 is 1 and gives the first minion; 30 /
  // 15 is 2 and gives the second. A remainder of 0 gives the second too.
  return level / 15 % 3 == 1 ? EnemyTheme::Minion_First : EnemyTheme::Minion_Second;
}

void WhatsNextButton::OnClick() {
  Log::Message(gameObject->Name() + " -- - On click --- ");
  CancelAutoPlayButton::OnClick();
  QivGoogleAnalytics::Instance()->SendEventHit("Button", "MapButtonClicked", "MapWhatsNext");
  QivFirebaseAnalytics::SendButtonHit("WhatsNext", "MapButton");
  onClickEvent();
}
