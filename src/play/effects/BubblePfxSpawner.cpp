/*
 * Shows particle bursts on the board. Coloured bursts come from a pool that FillPool builds up to
 * MAX_PFX, meteor bursts from a pool that starts empty and grows on demand, and bomb and hammer
 * effects are copied anew for each use. In both pools an inactive object counts as free.
 */
#include "play/effects/BubblePfxSpawner.h"

#include "engine/animation/ParticleSystem.h"
#include "engine/picture/SpriteRenderer.h"

COMPONENT(BubblePfxSpawner, Component) {
  FIELDS(bubbleBurstParticle, bombBurstParticle, hammerExplosionParticle, meteorBurstParticle, bubbleBurstColors,
         bubbleBurstGradient);
}

namespace {

Ref<GameObject> FreeOne(const List<Ref<GameObject>>& pool) {
  // Entries whose object is gone are skipped; the result is null when nothing is free.
  const auto free = std::find_if(pool.begin(), pool.end(),
                                 [](const Ref<GameObject>& effect) { return effect && !effect->IsActive(); });
  return free == pool.end() ? nullptr : *free;
}

}  // namespace

void BubblePfxSpawner::OnStarted() { StartOwnedTask(FillPool()); }

Task<> BubblePfxSpawner::FillPool() {
  while (bubbleBurstParticleList.Count() < MAX_PFX) {
    const Ref<GameObject> burst = GameObject::Copy(*bubbleBurstParticle, gameObject);
    burst->SetActive(false);
    bubbleBurstParticleList.push_back(burst);
    // One copy per frame spreads the cost of filling the pool. Until it is full, fewer coloured
    // bursts can show at once.
    co_await NextFrame();
  }
}

void BubblePfxSpawner::SpawnColoredParticleEffect(int colorIndex, Vector3 position) {
  const Ref<GameObject> burst = FreeOne(bubbleBurstParticleList);
  if (!burst) return;
  // Picks from both the colours and the gradients, so the two lists need the same order and an
  // entry for each colorIndex passed in.
  const auto index = static_cast<size_t>(colorIndex);
  const auto particles = burst->Get<ParticleSystem>();
  particles->startColor = bubbleBurstColors[index];
  particles->colorOverLife = bubbleBurstGradient[index];
  for (const auto& splash : burst->GetAllBelow<SpriteRenderer>(Search::InactiveToo)) {
    splash->color = bubbleBurstColors[index];
  }
  burst->SetPosition(position);
  // Activated last, so that the burst appears with its colours and place already set.
  burst->SetActive(true);
}

Ref<GameObject> BubblePfxSpawner::SpawnCopy(const Ref<GameObject>& effect, Vector3 position) {
  const Ref<GameObject> made = GameObject::Copy(*effect, position, {}, gameObject);
  made->SetActive(true);
  return made;
}

void BubblePfxSpawner::ShowMeteorBubbleDestory(Vector3 position) {
  if (const Ref<GameObject> burst = FreeOne(meteorBurstParticleList)) {
    burst->SetPosition(position);
    burst->SetActive(true);
  } else {
    meteorBurstParticleList.push_back(SpawnCopy(meteorBurstParticle, position));
  }
}
