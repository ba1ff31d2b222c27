/*
 * Ties the clips of a level to their names, group by group, and picks the sound of each burst.
 * PlayBurst keeps the time of the last burst and the length of the chain between calls. The clip
 * it picks goes to CreatePlayAudioObject, which takes an idle source or a new one, so quick bursts
 * overlap instead of cutting each other off.
 */
#include "ui/audio/GameAudioManager.h"

#include "engine/world/Time.h"

void GameAudioManager::SFXInGameEffect::Describe(Members<SFXInGameEffect>& members) {
  members("bubblethrow", &SFXInGameEffect::bubblethrow);
  members("thunderBubble", &SFXInGameEffect::thunderBubble);
  members("bubbleBurst", &SFXInGameEffect::bubbleBurst);
  members("victory", &SFXInGameEffect::victory);
  members("loseClip", &SFXInGameEffect::loseClip);
  members("plusOneBubbleSound", &SFXInGameEffect::plusOneBubbleSound);
  members("minusBubbleSound", &SFXInGameEffect::minusBubbleSound);
  members("lanterPowerCompleteClip", &SFXInGameEffect::lanterPowerCompleteClip);
  members("comboClips", &SFXInGameEffect::comboClips);
}

void GameAudioManager::SFXShot::Describe(Members<SFXShot>& members) {
  members("bounce", &SFXShot::bounce);
  members("snap", &SFXShot::snap);
  members("drop", &SFXShot::drop);
  members("pops", &SFXShot::pops);
}

void GameAudioManager::SFXRescueBirds::Describe(Members<SFXRescueBirds>& members) {
  members("release", &SFXRescueBirds::release);
  members("landed", &SFXRescueBirds::landed);
  members("speech", &SFXRescueBirds::speech);
  members("flying", &SFXRescueBirds::flying);
  members("attack", &SFXRescueBirds::attack);
}

void GameAudioManager::SFXCharacter::Describe(Members<SFXCharacter>& members) {
  members("aim", &SFXCharacter::aim);
  members("birdRescured", &SFXCharacter::birdRescured);
  members("enemyHit", &SFXCharacter::enemyHit);
}

void GameAudioManager::SFXEnemy::Describe(Members<SFXEnemy>& members) {
  members("entry", &SFXEnemy::entry);
  members("win", &SFXEnemy::win);
  members("femaleWin", &SFXEnemy::femaleWin);
  members("gContinue", &SFXEnemy::gContinue);
  members("die", &SFXEnemy::die);
  members("happy", &SFXEnemy::happy);
  members("femaleHappy", &SFXEnemy::femaleHappy);
  members("hit", &SFXEnemy::hit);
}

void GameAudioManager::SFXOther::Describe(Members<SFXOther>& members) {
  members("squeeze", &SFXOther::squeeze);
  members("paintSplash", &SFXOther::paintSplash);
  members("paintDrop", &SFXOther::paintDrop);
}

// mySource comes from the SoundPool base. While it is empty, CanPlay is false and the level has no
// effects.
COMPONENT(GameAudioManager, Component) {
  FIELDS(mySource, sfxBoosts, ingameEffect, sfxRescueBirds, sfxCharacter, sfxBoss, sfxMiniBoss, sfxMinions, sfxOther,
         sfxShot);
}

// With three pops, bursts at 10.0, 10.3, 10.6, 10.9 and 11.2 s play bubbleBurst, then pops 0, 1, 2
// and 2 again. The last pop repeats for as long as the chain lasts.
void GameAudioManager::PlayBurst() {
  constexpr double longestGap = 0.4;
  const double now = Time::Game();
  // The gap counts from the latest burst, not from the start of the chain, because each call
  // stores its own time while it reads the one before.
  chain = now - std::exchange(lastBurst, now) > longestGap ? 0 : chain + 1;
  // This must be settled before the index below: a chain of 0 or an empty list would make it 0 -
  // 1, which wraps round to a huge unsigned number.
  const bool isFirst = chain == 0 || sfxShot.pops.empty();
  CreatePlayAudioObject(isFirst ? ingameEffect.bubbleBurst : sfxShot.pops[std::min(chain, sfxShot.pops.size()) - 1],
                        0.25f);
}
