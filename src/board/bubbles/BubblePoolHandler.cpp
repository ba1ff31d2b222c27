/*
 * Hands out bubbles and takes them back, making a new one only when none lies idle. A bubble is
 * reset when it leaves and ends its life when it returns, while made remembers those created here
 * so that ReturnAll can find the ones in use.
 */
#include "board/bubbles/BubblePoolHandler.h"

#include "board/bubbles/Bubble.h"

COMPONENT(BubblePoolHandler, Component) { FIELDS(BubblePrefab); }

Ref<Bubble> BubblePoolHandler::GetBubbleFromPool() {
  while (!bubblePool.empty() && !bubblePool.back()) bubblePool.pop_back();
  Ref<Bubble> bubble;
  if (bubblePool.empty()) {
    bubble = Make();
  } else {
    bubble = bubblePool.back();
    bubblePool.pop_back();
  }
  bubble->gameObject->SetActive(true);
  bubble->ResetSelf();
  return bubble;
}

void BubblePoolHandler::ReturnBubbleToPool(Ref<Bubble> bubble) {
  // Listed twice, the same bubble would be handed to two users.
  if (bubblePool.Contains(bubble)) {
    QivLog::Error("A bubble that lies in the pool already was returned once more");
    return;
  }
  bubble->EndLife();
  bubble->gameObject->SetParent(gameObject);
  bubble->gameObject->SetActive(false);
  if (bubblePool.Count() < maxIdle) bubblePool.push_back(bubble);
}

void BubblePoolHandler::ReturnAll() {
  for (const auto& bubble : made) {
    // Idle ones are skipped, as returning them would log an error.
    if (bubble && !bubblePool.Contains(bubble)) ReturnBubbleToPool(bubble);
  }
}

Ref<Bubble> BubblePoolHandler::Make() {
  const GameObject* bubble =
      GameObject::Copy(*BubblePrefab, gameObject->Position(), BubblePrefab->Rotation(), gameObject);
  made.push_back(bubble->Get<Bubble>());
  return made.back();
}
