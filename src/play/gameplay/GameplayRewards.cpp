/*
 * Shows rewards as copies of template objects, coinGift for gems and KeyObj for keys, which a
 * MoveMe on the copy carries to its destination. Whoever needs to act on the arrival hands in a
 * callback. The depth mostly comes from the template, so that a reward found elsewhere on the
 * board is still drawn in the usual layer.
 */
#include "characters/GameplayAnimReporter.h"
#include "config/AppConfig.h"
#include "economy/ItemManager.h"
#include "engine/picture/Camera.h"
#include "engine/world/Tween.h"
#include "events/keyrush/KeyProgressionUI.h"
#include "play/gameplay/GameplayController.h"
#include "rewards/GiftManager.h"
#include "rewards/MoveMe.h"
#include "rewards/ReasonLabel.h"

// Gems show themselves where they were found, and then fly to their counter.
void GameplayController::RewardCoinsAfterDeath(const Shared<GiftReward>& reward, Vector3 newPos) {
  GameObject* gems = GameObject::Copy(*coinGift, coinGift->Parent());
  const Vector3 usual = coinGift->Position();
  // A position of zero stands for none given, and the gems then appear at the template's place.
  const bool isPlaced = newPos.Length() > 0.00001f;
  gems->SetActive(true);
  gems->SetPosition(isPlaced ? Vector3{newPos.x, newPos.y, usual.z} : usual);
  const auto flight = gems->Get<MoveMe>();
  // The copy is its own destination, so this part of the show stays on the spot. The gift is given
  // in the callback, from the place where the copy was put.
  flight->destination = gems;
  flight->Show(reward->quantity,
               [reward, place = gems->Position()] { GiftManager::Instance()->GiveGift(reward, place); });
}

void GameplayController::FlyMeterCoins(int coinsCount, const Ref<GameObject>& from, const Ref<GameObject>& to,
                                       const Action<>& onComplete) {
  GameObject* coins = GameObject::Copy(*coinGift, coinGift->Parent());
  coins->SetActive(true);
  coins->SetPosition(from->Position());
  const auto flight = coins->Get<MoveMe>();
  flight->destination = to;
  flight->Show(coinsCount, onComplete);
}

// What a bird brings is paid at once, and shows itself at the edge, where it is in nobody's way.
void GameplayController::BirdIsDead(Vector3 birdPosition) {
  constexpr float margin = 0.5f;
  const int gems = AppConfig::GetBirdKillGold(false);
  // The gems are booked before the delayed calls below. Those are tied to this object and are
  // cancelled when a new play begins, which costs the player the show but not the gems. The flight
  // gets no callback, so nothing is paid twice.
  ItemManager::Instance()->AddGems(gems, ReasonLabel::DuckHunt);
  // The sign of the bird's position picks the side: with a view 6 wide, a bird at -1.2 shows its
  // gems at -2.5.
  birdPosition.x = std::copysign(Camera::Main()->ViewSize().x / 2 - margin, birdPosition.x);
  const auto cheer = [] { GameplayAnimReporter::Instance()->SpecialAnim(SpecialState::BubbleHit); };
  const auto show = [this, gems, birdPosition] {
    GameObject* found = GameObject::Copy(*coinGift, coinGift->Parent());
    found->SetPosition({birdPosition.x, birdPosition.y, coinGift->Position().z});
    const auto flight = found->Get<MoveMe>();
    flight->destination = found;
    flight->Show(gems);
  };
  Tween::Call(0.8f, cheer, gameObject);
  Tween::Call(0.9f, show, gameObject);
}

// The key flies to the counter, which shows itself for a moment.
void GameplayController::ShowKey(Vector3 position) {
  KeyProgressionUI->Show();
  // The counter is refreshed by the callback, when the key has arrived.
  ShowKeyRushIncreaseEffect(position, KeyDestination, {KeyProgressionUI.Get(), &::KeyProgressionUI::UpdateHUD});
}

void GameplayController::ShowKeyRushIncreaseEffect(Vector3 startPosition, const Ref<GameObject>& endPoint,
                                                   const Action<>& onMoveComplete) {
  GameObject* key = GameObject::Copy(*KeyObj, rewardParent.Get());
  key->SetPosition({startPosition.x, startPosition.y, KeyObj->Position().z});
  key->SetActive(true);
  const auto flight = key->Get<MoveMe>();
  flight->destination = endPoint;
  flight->travelTime = 0.75f;
  flight->Show(1, onMoveComplete);
}
