/*
 * Runs the enemy of a level, from its walk in through taunts and hits to its defeat. Reports from
 * the level choose animations out of the set that OnCreated picks for this enemy, and OnCompleted
 * brings it back to idle after short ones. BirdLanded starts TakeHit, which goes on to Die for the
 * final bird. isEntered holds back the idle that follows a reaction until the walk in is over, and
 * isDead stops idling after defeat. The spawner keeps one copy of the enemy until Free.
 */
#include "characters/cast/DragonItem.h"

#include "characters/AnimCtrl.h"
#include "characters/AnimName.h"
#include "characters/GameplayAnimReporter.h"
#include "config/GlobalData.h"
#include "core/helpers/QivRandom.h"
#include "core/loading/QivAssetBundleManager.h"
#include "engine/animation/SkeletonView.h"
#include "engine/records/EnumNames.h"
#include "engine/world/Tween.h"
#include "play/gameplay/GameplayController.h"
#include "ui/audio/GameAudioManager.h"

namespace {

// In seconds; -1 for an enemy that laughs only once.
struct Timing {
  // The slide out starts DieAnimDelay seconds after the death begins and lasts slidingOut seconds.
  // For Minion_First that is 3.5 and 3.7, so it is gone after 7.2.
  float DieAnimDelay, slidingOut, untilSecondLaugh;
};

Timing TimingOf(EnemyTheme enemy) {
  switch (enemy) {
    case EnemyTheme::Minion_First:
      return {3.5f, 3.7f, -1};
    case EnemyTheme::Minion_Second:
      return {2, 2.2f, 1.4f};
    case EnemyTheme::MiniBoss:
      return {2, 2.2f, 3.4f};
    case EnemyTheme::Boss:
      return {2, 2.2f, 5.2f};
    default:
      return {0, 0.2f, 1.4f};
  }
}

const AnimName::EnemyAnimation& AnimationsOf(EnemyTheme enemy) {
  // The two bosses have sets of their own; every other value falls back to that of the minions.
  if (enemy == EnemyTheme::MiniBoss) return AnimName::MiniBossAnimation;
  return enemy == EnemyTheme::Boss ? AnimName::BossAnimation : AnimName::MinionAnimation;
}

using Sound = Ref<AudioClip> GameAudioManager::SFXEnemy::*;

void PlaySound(const DragonItem& enemy, Sound sound, float volume = 1, bool loop = false) {
  // Without the audio manager or a source the enemy simply stays silent.
  if (!GameAudioManager::HasInstance() || !enemy.audioSource) return;
  const auto sounds = GameAudioManager::Instance();
  // The same member is looked up in a different bank for each kind of enemy, so callers name the
  // sound and not its owner.
  const auto& own = enemy.me == EnemyTheme::MiniBoss ? sounds->sfxMiniBoss
                    : enemy.me == EnemyTheme::Boss   ? sounds->sfxBoss
                                                     : sounds->sfxMinions;
  enemy.audioSource->Play(own.*sound, volume, loop);
}

}  // namespace

COMPONENT(DragonItem, Component) {
  FIELDS(skeleton, me, startPosition, endPosition, audioSource, idleTimeScale, hitTimeScale, happyTimeScale, error,
         slidesOut, exitPosition);
}

void DragonItem::OnCreated() {
  if (startPosition != Vector3()) gameObject->SetLocalPosition(startPosition);
  if (!audioSource) audioSource = gameObject->GetBelow<QivAudioSource>(Search::InactiveToo);
  // Set before the enemy can be told anything, since nearly every reaction reads its names through
  // this pointer.
  enemyAnimation = &AnimationsOf(me);
  skeleton->Completed.AddOnce(this, &DragonItem::OnCompleted);
  gameObject->SetActive(false);
}

void DragonItem::OnDestroyed() { Tween::Cancel(gameObject); }

void DragonItem::ChangeSkin(const std::string& skinName) { skeleton->SetSkin(skinName); }

// --- what it is told

void DragonItem::GameStarting() {
  // A positive error shortens the walk but not the animation: an entry of 2.4 seconds with an
  // error of 0.4 gives a walk of 2.
  totalMoveTime = AnimCtrl::GetAnimationDuration(skeleton, enemyAnimation->Entry) - error;
  gameObject->SetLocalPosition(startPosition);
  Tween::Call(1, {this, &DragonItem::WalkIn});
}

void DragonItem::WalkIn() {
  gameObject->SetActive(true);
  Play(enemyAnimation->Entry, false, 1);
  // Loops for the whole walk; the arrival below stops it.
  PlaySound(*this, &GameAudioManager::SFXEnemy::entry, 1, true);
  Tween::MoveLocal(gameObject, endPosition, totalMoveTime).OnComplete([this] {
    StopSound();
    // Must come before GoIdle, which does nothing while this is false.
    isEntered = true;
    GoIdle();
  });
}

void DragonItem::Normal() {
  // The usual idle is not restarted, but the rarer one is open to a new draw.
  if (isDead || skeleton->Current() == enemyAnimation->Idle[0]) return;
  StopSound();
  Play(PickIdle(), true, idleTimeScale);
}

void DragonItem::Aim() { Play(enemyAnimation->Aim, true, happyTimeScale); }

void DragonItem::Lose() {
  // This tests the first character of the name: an enemy whose set has no opening animation goes
  // straight to the loop.
  if (*enemyAnimation->Continue_Start) {
    Play(enemyAnimation->Continue_Start, false, happyTimeScale);
    Queue(enemyAnimation->Continue, true, happyTimeScale);
  } else {
    Play(enemyAnimation->Continue, true, happyTimeScale);
  }
  const bool isFemale = me == EnemyTheme::Minion_First;
  PlaySound(*this, isFemale ? &GameAudioManager::SFXEnemy::femaleHappy : &GameAudioManager::SFXEnemy::gContinue);
}

void DragonItem::GameOver() {
  // With a closing animation, three parts run in a row: the end of the taunt, the start of the
  // laugh and the laugh itself, which loops.
  if (*enemyAnimation->Continue_End) {
    Play(enemyAnimation->Continue_End, false, happyTimeScale);
    Queue(enemyAnimation->Happy_Start, false, happyTimeScale);
    Queue(enemyAnimation->Happy, true, happyTimeScale);
  } else {
    Play(enemyAnimation->Happy, true, happyTimeScale);
  }
  PlayWinSound();
  const float untilSecond = TimingOf(me).untilSecondLaugh;
  // The Boss laughs again 5.2 seconds after the first time; the -1 of Minion_First skips this.
  if (untilSecond >= 0) CallLater(this, &DragonItem::PlayWinSound, untilSecond);
}

void DragonItem::PlayWinSound() {
  const bool isFemale = me == EnemyTheme::Minion_First;
  PlaySound(*this, isFemale ? &GameAudioManager::SFXEnemy::femaleWin : &GameAudioManager::SFXEnemy::win);
}

void DragonItem::Special(SpecialState specialState) {
  if (specialState == SpecialState::BubbleHit) Play(enemyAnimation->Bubble_Hit, false, 1);
  // Other states end here, among them the EnemyHit that TakeHit itself reports.
  if (specialState != SpecialState::BubbleMiss) return;
  Play(enemyAnimation->Bubble_Miss, false, 1);
  const bool isFemale = me == EnemyTheme::Minion_First;
  PlaySound(*this, isFemale ? &GameAudioManager::SFXEnemy::femaleHappy : &GameAudioManager::SFXEnemy::happy);
}

// --- hits

// One step later, because the others are still being told of the landing.
Task<> DragonItem::TakeHit(bool final) {
  co_await Seconds(0);
  Play(final ? enemyAnimation->Die : enemyAnimation->Hit, false, hitTimeScale);
  if (final) GameplayController::Instance()->isBossDeathAnimationStart = true;
  GameplayAnimReporter::Instance()->SpecialAnim(SpecialState::EnemyHit);
  if (final) {
    // Die comes back without waiting unless a mini boss has to withdraw in a double boss level. In
    // that case isDead is set about a second later.
    co_await Die();
  } else {
    PlaySound(*this, &GameAudioManager::SFXEnemy::hit, 0.5f);
  }
  isDead = final;
}

Task<> DragonItem::Die() {
  // If the set has a continuation, it loops after the death animation.
  if (*enemyAnimation->Die_Ctd) Queue(enemyAnimation->Die_Ctd, true, 1);
  PlaySound(*this, &GameAudioManager::SFXEnemy::die);
  const Timing timing = TimingOf(me);
  if (slidesOut) {
    // The enemy may be destroyed during the delay, so the call holds a Ref and tests it before it
    // moves anything.
    const auto slide = [self = Ref<DragonItem>(this), timing] {
      if (self) Tween::MoveLocal(self->gameObject, self->exitPosition, timing.slidingOut);
    };
    Tween::Call(timing.DieAnimDelay, slide);
  }
  // Only the mini boss of a double boss level goes back to where it came from, one second on and
  // over 2.2 seconds.
  if (me != EnemyTheme::MiniBoss || !GlobalData::IsDragonDoubleBossLevel()) co_return;
  co_await Seconds(1);
  Tween::MoveLocal(gameObject, startPosition, timing.slidingOut);
}

// --- how it moves on

void DragonItem::Play(const std::string& animation, bool loop, float timeScale) {
  // An animation that cannot be played is replaced by one round of an idle, so the enemy does not
  // freeze.
  if (!AnimCtrl::Play(skeleton, animation, loop, timeScale)) AnimCtrl::Play(skeleton, PickIdle(), false, 1);
}

void DragonItem::Queue(const std::string& animation, bool loop, float timeScale) {
  AnimCtrl::Queue(skeleton, animation, loop, timeScale);
}

void DragonItem::StopSound() {
  if (audioSource) audioSource->Stop();
}

std::string DragonItem::PickIdle() const { return enemyAnimation->Idle[QivRandom::getRandomWeightageBool(75) ? 0 : 1]; }

void DragonItem::GoIdle() {
  if (isEntered) Normal();
}

void DragonItem::OnCompleted(const std::string& animation) {
  // A hit that it survives runs on into Bubble_Hit, and the end of that leads to the idle.
  if (animation == enemyAnimation->Hit && !isDead) {
    Play(enemyAnimation->Bubble_Hit, false, 1);
  } else if (animation == enemyAnimation->Bubble_Hit || animation == enemyAnimation->Bubble_Miss ||
             animation == enemyAnimation->Idle[1]) {
    // Idle[1] comes here to be drawn again, while Idle[0] is not listed and loops until something
    // else happens.
    GoIdle();
  }
}

// --- spawner and picture

COMPONENT(DragonItemSpawner, Component) { FIELDS(me, dragonPath); }

std::string DragonItemSpawner::GetPath() const { return EnumName(me); }

Ref<DragonItem> DragonItemSpawner::Spawn() {
  if (!item) {
    const auto original = QivAssetBundleManager::Instance()->GetCharacters(GetPath());
    // OnCreated switches the enemy off, so the search has to include inactive objects.
    item = GameObject::Copy(*original, gameObject)->GetBelow<DragonItem>(Search::InactiveToo);
  }
  return item;
}

void DragonItemSpawner::Free() {
  if (item) item->gameObject->Destroy();
  // Emptied so that the next Spawn makes a new copy.
  item = nullptr;
}

COMPONENT(DragonImageBlinker, ResourceImageBlinker) { FIELDS(me); }

void DragonImageBlinker::OnEnabled() {
  // The folder has to be known before the base class starts on its pictures.
  folderPath = "Dragons/" + EnumName(me) + "/Images/Idle/";
  ResourceImageBlinker::OnEnabled();
}
