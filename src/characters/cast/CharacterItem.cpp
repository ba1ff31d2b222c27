/*
 * Drives the player's character through a level: it enters, reacts to reports, throws boosts and
 * finally walks off with the basket or nest. Reports choose an animation, and the skeleton answers
 * through OnCompleted, which picks what follows, and OnEvent, which times grabbing and throwing to
 * the motion. Play is the gate for most of this and refuses while the boost animation runs. The
 * spawner at the end makes one copy of the character, sets its skin and keeps it until Free.
 */
#include "characters/cast/CharacterItem.h"

#include "board/bubbles/Bubble.h"
#include "characters/AnimCtrl.h"
#include "characters/AnimName.h"
#include "characters/GameplayAnimReporter.h"
#include "characters/birds/MotherBirdSpine.h"
#include "characters/themes/BubbleThemeManager.h"
#include "config/GlobalData.h"
#include "core/helpers/Extensions.h"
#include "core/helpers/QivRandom.h"
#include "core/loading/QivAssetBundleManager.h"
#include "economy/boosts/BoostDialogUI.h"
#include "engine/animation/SkeletonView.h"
#include "engine/records/EnumNames.h"
#include "engine/world/Tween.h"
#include "map/MapFlow.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "play/launcher/Canon.h"
#include "ui/audio/GameAudioManager.h"
#include "ui/audio/QivAudioSource.h"
#include "ui/motion/_TweenPosition.h"

using AnimName::PlayerAnimation;

COMPONENT(CharacterItem, Component) {
  FIELDS(skeleton, audioSource, me, moveMe, startPosition, endPosition, shadow, powerupPlace, pickBasketEvent,
         throwPowerUpEvent, basketPickPos);
}

void CharacterItem::OnCreated() {
  if (moveMe) gameObject->SetLocalPosition(startPosition);
  gameObject->SetActive(false);
}

void CharacterItem::OnStarted() {
  skeleton->Completed.AddOnce(this, &CharacterItem::OnCompleted);
  skeleton->Happened.AddOnce(this, &CharacterItem::OnEvent);
}

// Walks and delayed calls are tied to this object and call back into it, so they must not outlive
// it.
void CharacterItem::OnDestroyed() { Tween::Cancel(gameObject); }

void CharacterItem::Initialize(const std::string& skinName) {
  skeleton->SetSkin(skinName);
  skeleton->SetToSetup();
}

// --- what it is told

void CharacterItem::GameStarting() {
  // The character is already in place for a second attack, so the entry is skipped and the flags
  // of the first are cleared. Left set, isWin would make Aim and Win return at once.
  if (MapFlow::IsSecondWitchAttack) {
    isFinal = isWin = false;  // the first attack was won
    gameObject->SetLocalPosition(endPosition);
    return GoIdle();
  }
  gameObject->SetActive(true);
  // Long enough for two rounds of the looping entry: 0.95 seconds of animation give 1.9 of
  // walking. The later walks to the basket and off the screen use the same time.
  TOTAL_MOVE_TIME = 2 * AnimCtrl::GetAnimationDuration(skeleton, PlayerAnimation::Entry);
  const bool canEnter = AnimCtrl::IsValidAnimation(skeleton, PlayerAnimation::Entry);
  Play(canEnter ? PlayerAnimation::Entry : PlayerAnimation::Walk, true);
  if (moveMe) {
    WalkTo(endPosition, {this, &CharacterItem::GoIdle});
  } else {
    // A character that stays in place plays its entry for the same time before it idles.
    Tween::Call(TOTAL_MOVE_TIME, {this, &CharacterItem::GoIdle}, gameObject);
  }
}

void CharacterItem::Normal() {
  StopSound();
  const std::string usual = QivRandom::getRandomWeightageBool(80) ? PlayerAnimation::Idle[0] : PlayerAnimation::Idle[1];
  // Tension overrides the draw between the two ordinary idles.
  const std::string idle = GameplayAnimReporter::IsTension() ? PlayerAnimation::Idle_Tensed : usual;
  // An idle that is already running is not restarted, and a skeleton that plays nothing yet is
  // left alone.
  if (!skeleton->Current().empty() && skeleton->Current() != idle) Play(idle, true);
}

void CharacterItem::Lose() {
  StopSound();
  Play(PlayerAnimation::Continue, true);
}

void CharacterItem::GameOver() {
  if (isWin) return;
  StopSound();
  // The animation waits a second, but the sound stops at once.
  Tween::Call(
      1, [this] { Play(PlayerAnimation::Gameover, true); }, gameObject);
}

void CharacterItem::Win() {
  // The exchange sets the flag and returns its old value, so a repeated call leaves the running
  // celebration alone.
  if (std::exchange(isWin, true)) return;
  StopSound();
  const bool comboFirst = QivRandom::getRandomBool();
  Play(comboFirst ? PlayerAnimation::Happy_Combo : PlayerAnimation::Happy_Rescued, true);
  // The draw only decides the order: whichever celebration did not start is queued behind the
  // other.
  AnimCtrl::Queue(skeleton, comboFirst ? PlayerAnimation::Happy_Rescued : PlayerAnimation::Happy_Combo, true, 1);
}

void CharacterItem::Aim() {
  if (isWin) return;
  if (GameAudioManager::HasInstance()) audioSource->Play(GameAudioManager::Instance()->sfxCharacter.aim, 0.6f, true);
  Play(GameplayAnimReporter::IsTension() ? PlayerAnimation::Aim_Tense : PlayerAnimation::Aim, true);
}

// The state's number is the index into the table, so the rows must keep the order of SpecialState
// and a new state needs its own row. A null sound means that the reaction is silent.
void CharacterItem::Special(SpecialState specialState) {
  using Sound = Ref<AudioClip> GameAudioManager::SFXCharacter::*;
  struct Reaction {
    const char* animation;
    Sound sound;
    float volume;
  };
  static constexpr Reaction reactions[] = {
      {PlayerAnimation::Happy_Rescued, &GameAudioManager::SFXCharacter::birdRescured, 0.35f},
      {PlayerAnimation::Happy_Enemy_Hit, &GameAudioManager::SFXCharacter::enemyHit, 1},
      {PlayerAnimation::Happy_Combo, nullptr, 0},
      {PlayerAnimation::Happy_Bubble_Hit, nullptr, 0},
      {PlayerAnimation::Sad_BubbleMiss, nullptr, 0},
  };
  const Reaction& reaction = reactions[static_cast<size_t>(specialState)];
  Play(reaction.animation, false);
  if (reaction.sound && GameAudioManager::HasInstance()) {
    audioSource->Play(GameAudioManager::Instance()->sfxCharacter.*reaction.sound, reaction.volume, false);
  }
}

// --- how it moves on

bool CharacterItem::Play(const std::string& animation, bool loop, float timeScale) {
  // The flag is tested first, so during the boost animation the skeleton is not touched and the
  // caller gets false.
  return !isPlayingPowerUpAnimation && AnimCtrl::Play(skeleton, animation, loop, timeScale);
}

void CharacterItem::StopSound() {
  if (audioSource) audioSource->Stop();
}

void CharacterItem::GoIdle() {
  if (shadow) shadow->SetActive(true);
  Normal();
}

// While the level runs, an ended reaction returns to idle. After its end the character celebrates
// only if the last landing was final or the level is a lead-the-bird one; otherwise nothing new is
// started here.
void CharacterItem::AfterAction() {
  if (!GameplayController::Instance()->gameEnded) {
    GoIdle();
  } else if (isFinal || GlobalData::IsLeadTheBirdLevel()) {
    Win();
  }
}

void CharacterItem::OnCompleted(const std::string& animation) {
  static constexpr std::string_view actions[] = {PlayerAnimation::Happy_Rescued,   PlayerAnimation::Happy_Enemy_Hit,
                                                 PlayerAnimation::Happy_Combo,     PlayerAnimation::Happy_Bubble_Hit,
                                                 PlayerAnimation::Sad_BubbleMiss,  PlayerAnimation::Idle[1],
                                                 PlayerAnimation::PickingUp_Power, "Powerup Bell4"};
  // With the basket in hand it walks on; this is the second half of BasketPick.
  if (animation == PlayerAnimation::BasketPick) {
    Play(PlayerAnimation::Walk, true);
    WalkOff();
  } else if (std::find(std::begin(actions), std::end(actions), animation) != std::end(actions)) {
    // Cleared before AfterAction, because Play would still refuse the idle or the celebration
    // otherwise.
    if (animation.starts_with(PlayerAnimation::PickingUp_Power)) isPlayingPowerUpAnimation = false;
    AfterAction();
  }
}

void CharacterItem::OnEvent(const std::string& event) {
  if (event == pickBasketEvent) {
    TakeBasket();
  } else if (event == throwPowerUpEvent) {
    ThrowBoost();
  } else if (event == "Bell Sound" && GameAudioManager::HasInstance() && BoostDialogUI::HasInstance()) {
    BoostDialogUI::Instance()->myAudio->Play(GameAudioManager::Instance()->sfxBoosts.boostActivate, 0.55f, false);
  }
}

void CharacterItem::WalkTo(Vector3 place, Action<> then) {
  Tween::MoveLocal(gameObject, place, TOTAL_MOVE_TIME).OnComplete(std::move(then));
}

// --- boosts

void CharacterItem::SetPowerupAnim(float speed) {
  // The flag is set only when the animation has really started. Set after a refusal, it would wait
  // for a completion that might not come, and Play would stay blocked.
  if (Play(PlayerAnimation::PickingUp_Power, false, speed)) isPlayingPowerUpAnimation = true;
}

void CharacterItem::ThrowBoost() {
  const auto path = powerupPlace->gameObject->Get<_TweenPosition>();
  const auto level = GameplayController::Instance();
  powerupPlace->SetEnabled(false);  // it leaves the hand
  path->SetEnabled(true);
  // Listeners from an earlier throw are dropped before the new flight begins.
  path->onTweenComplete.Clear();
  // The flight starts wherever the hand is now and takes half a second to the launcher.
  // BoostBubbleLoaded is handed over as the action for its end.
  path->Tween({powerupPlace->gameObject->Position(), level->canon->gameObject->Position()}, false, 0.5f,
              Action<>(level, &GameplayController::BoostBubbleLoaded));
  const auto bringForward = [level] {
    // Checked when the call fires, since the level or its loaded bubble may be missing by then.
    if (level && level->_loadedBubble) level->_loadedBubble->UpdateRenderingOrder(2);
  };
  Tween::Call(0.05f, bringForward, gameObject);
}

// --- home with the basket

void CharacterItem::BasketPick() {
  // Here the character celebrates on the spot and does not walk to a basket.
  if (GlobalData::IsPetRescuableLevel()) {
    Play(PlayerAnimation::Happy_Combo, true);
    return;
  }
  Play(PlayerAnimation::Entry, true);
  if (!moveMe) return;
  // In these kinds of level nothing is picked up, so the character walks straight on when it
  // arrives.
  const bool hasBasket = !GlobalData::IsDragonLevel() && !GlobalData::IsFeedTheBakerLevel() &&
                         !GlobalData::IsFeedTheHamsterLevel() && !GlobalData::IsBigBirdLevel() &&
                         !GlobalData::IsFrootyFlyoutRescuableLevel() && !GlobalData::IsChariotLevel();
  WalkTo(basketPickPos, [this, hasBasket] {
    if (!hasBasket) return WalkOff();
    Play(PlayerAnimation::BasketPick, false);
    const auto mother = GameSceneController::Instance()->motherBirdSpine;
    if (GlobalData::IsLeadTheBirdLevel() && mother) {
      // The mother sets off two seconds after the pick begins, not when it ends.
      Tween::Call(2, {mother, &MotherBirdSpine::FollowDuvessaOut}, gameObject);
    }
  });
}

void CharacterItem::WalkOff() {
  // The goal lies 15 units to the right of the basket: from x = 2 it walks to x = 17. InQuad lets
  // it start slowly and gather speed.
  Tween::MoveLocal(gameObject, basketPickPos + Vector3{15, 0, 0}, TOTAL_MOVE_TIME).Ease(Easing::InQuad);
}

// The level keeps its own basket, empty, for the next time. Whoever sits in it comes along.
void CharacterItem::TakeBasket() {
  if (GameAudioManager::HasInstance()) {
    audioSource->PlayOneShot(GameAudioManager::Instance()->ingameEffect.victory[0]);
  }
  // Undoes what ThrowBoost switched, so that the hand leads the place again and not the flight
  // path.
  if (const auto path = powerupPlace->gameObject->Get<_TweenPosition>()) path->SetEnabled(false);
  powerupPlace->SetEnabled(true);
  if (GlobalData::IsLeadTheBirdLevel()) return TakeNest();

  const Ref<GameObject> basket = GameSceneController::Instance()->basket;
  GameObject* hand = powerupPlace->gameObject->Child(0);
  // The list is taken before anyone is moved, as moving them changes the children of the basket.
  const std::vector<GameObject*> passengers = basket->Child(0)->Children();
  // Passengers wait in the hand while the basket is copied, or the copy would contain them a
  // second time. Afterwards they move into the copy, and the emptied original is hidden.
  for (GameObject* passenger : passengers) passenger->SetParent(hand);
  GameObject* taken = GameObject::Copy(*basket, basket->Parent());
  taken->SetParent(hand);
  for (GameObject* passenger : passengers) passenger->SetParent(taken->Child(0));
  basket->SetActive(false);
}

// With whoever has hatched. In the next play the mother sits in it again.
void CharacterItem::TakeNest() {
  const auto mother = GameSceneController::Instance()->motherBirdSpine;
  // Until the mother has risen, the nest is still part of her object and stays there.
  if (mother && mother->isGameEnded) mother->GetNest()->SetParent(powerupPlace->gameObject->Child(0));
}

// --- spawner

COMPONENT(CharacterItemSpawner, Component) {}

std::string CharacterItemSpawner::GetPath() { return EnumName(BubbleThemeManager::Instance()->charTheme); }

Ref<CharacterItem> CharacterItemSpawner::Spawn() {
  // Repeated calls return the same character until Free drops it.
  if (item) return item;
  GameObject* character = GameObject::Copy(*QivAssetBundleManager::Instance()->GetCharacters(GetPath()), gameObject);
  item = character->GetBelow<CharacterItem>(Search::InactiveToo);
  if (!item) item = character->Add<CharacterItem>();
  // Keeps a stored index within the skins 0 to 14: 20 becomes 14 and -3 becomes 0.
  const int skin = std::clamp(static_cast<int>(BubbleThemeManager::Instance()->characterSkinIndex), 0, 14);
  item->Initialize(Extensions::GetSkinName(static_cast<CharacterSkin>(skin)));
  return item;
}

void CharacterItemSpawner::Free() {
  if (item) item->gameObject->Destroy();
  item = nullptr;
}
