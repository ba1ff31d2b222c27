/*
 * Shows coins flying to a counter and keeps that counter in step with CoinManager. GlobalCoinsUI
 * copies a prefab for each flight, animates it with tweens and adds the coins to the manager
 * shortly before the copy is destroyed. The manager then raises NumCoinsChanged, on which
 * UpdateCoinsUI runs its text to the new balance.
 */
#include "economy/coins/CoinsUI.h"

#include "core/helpers/QivStringLib.h"
#include "economy/coins/BaseCoinManager.h"
#include "engine/picture/Graphic.h"
#include "engine/text/Text.h"
#include "engine/world/Tween.h"
#include "ui/texts/QivText.h"

COMPONENT(CoinsUI, Component) {}

COMPONENT(GlobalCoinsUI, Component) {
  FIELDS(coinsPrefab, finalPosition, backupFinalPosition, defaultSpawnPosition, alphaCoinsTime);
}

COMPONENT(UpdateCoinsUI, Component) { FIELDS(myType, uiText); }

void CoinsUI::OnCreated() { label = gameObject->GetBelow<AnyText>(); }

void CoinsUI::Set(int value) { label->text = QivStringLib::getNumberString(value, true); }

// ---- Coins on their way ----

void GlobalCoinsUI::AddCoinsDefault(int value, int saleCoins, float startDelay, bool ignoreTimeScale) {
  AddCoins(defaultSpawnPosition->Position(), value, saleCoins, startDelay, 2, 0, 1.25f, ignoreTimeScale);
}

void GlobalCoinsUI::AddCoins(Vector3 spawnPosition, int value, int saleCoins, float startDelay, float animTime,
                             float spawnDelay, float saleSpawnDelay, bool ignoreTimeScale) {
  // Without a main amount nothing is sent at all, not even the sale coins.
  if (value < 1) return QivLog::Error(gameObject->Name() + " : asking me to add zero coins at: ");
  SpawnLater({spawnPosition, value, startDelay, animTime, ignoreTimeScale}, spawnDelay);
  if (saleCoins <= 0) return;
  const Vector3 below = spawnPosition - Vector3{0, 0.5f, 0};
  SpawnLater({below, saleCoins, startDelay, animTime, ignoreTimeScale}, spawnDelay + saleSpawnDelay);
}

// The flight is captured by value, because the caller's temporary is gone by the time the delayed
// call runs.
void GlobalCoinsUI::SpawnLater(const Flight& flight, float delay) {
  Tween::Call(
      delay, [this, flight] { Spawn(flight); }, gameObject)
      .RealTime(flight.realTime);
}

void GlobalCoinsUI::Spawn(const Flight& flight) {
  GameObject* coins = GameObject::Copy(*coinsPrefab, flight.from, {}, gameObject);
  coins->Get<CoinsUI>()->Set(flight.value);
  const bool hasBackup = backupFinalPosition && backupFinalPosition->IsActiveInTree();
  GameObject& goal = hasBackup ? *backupFinalPosition : *finalPosition;
  coins->SetParent(&goal);

  const Ref<AnyText> label = coins->GetBelow<AnyText>();
  const auto fade = [label](float alpha) { label->graphic.color.a = alpha; };
  // With alphaCoinsTime 0.5, no start delay and a flight of 2 seconds, start is 0.5. The number
  // fades in until 0.5, moves from 0.5 and fades out from 1.5; the coins are credited at 2.1 and
  // the copy is destroyed at 2.3.
  const float start = std::max(alphaCoinsTime, flight.startDelay), half = flight.seconds / 2;
  const bool real = flight.realTime;
  Tween::Value(0, 1, alphaCoinsTime, fade, coins).RealTime(real);
  Tween::Move(coins, goal.Position(), flight.seconds).Delay(start).Ease(Easing::OutExpo).RealTime(real);
  Tween::Value(1, 0, std::max(alphaCoinsTime, half), fade, coins).Delay(start + half).RealTime(real);
  const auto arrive = [this, value = flight.value] { AddCurrency(value); };
  // Tied to this object and not to the copy, unlike the fades.
  Tween::Call(start + 0.8f * flight.seconds, arrive, gameObject).RealTime(real);
  Tween::Call(
      start + 0.9f * flight.seconds, [coins] { coins->Destroy(); }, coins)
      .RealTime(real);
}

void GlobalCoinsUI::AddCurrency(int value) { CoinManager::Instance()->Add(value); }

// ---- The counter ----

void UpdateCoinsUI::OnCreated() {
  if (!uiText) uiText = gameObject->Get<QivText>();
  if (!uiText) QivLog::Error(gameObject->Name() + " : uiText is null in UpdateCoinsUI.");
  manager = CoinManager::Instance();
  if (manager) currentCoins = manager->GetCoins();
}

void UpdateCoinsUI::OnEnabled() {
  if (!manager) return QivLog::Error("CoinManager is null in UpdateCoinsUI.");
  // Changes made while this was disabled weren't heard, so the balance is read anew and shown
  // without a run.
  currentCoins = manager->GetCoins();
  Show(currentCoins);
  manager->NumCoinsChanged.AddOnce(this, &UpdateCoinsUI::NumCoinsChanged);
}

void UpdateCoinsUI::OnDisabled() {
  if (manager) manager->NumCoinsChanged.Remove(this, &UpdateCoinsUI::NumCoinsChanged);
}

void UpdateCoinsUI::NumCoinsChanged(int coins) {
  // currentCoins becomes the target at once, and the text follows: from 100 to 150, a share of 0.5
  // shows 125. A change during a run cancels it and starts from the last target.
  const double from = std::exchange(currentCoins, coins), way = coins - from;
  const auto step = [this, from, way](float share) { Show(static_cast<int>(from + way * share)); };
  Tween::Cancel(gameObject);
  Tween::Value(0, 1, SCORE_ANIM_TIME, step, gameObject);
}

void UpdateCoinsUI::Show(int coins) {
  if (uiText) uiText->Set(QivStringLib::getNumberString(coins, true));
}
