#pragma once

#include "core/QivSingleton.h"
#include "engine/animation/Track.h"

// The particles of whatever bursts on the board. Bursts are lent again and again and give themselves back by becoming
// inactive.
class BubblePfxSpawner : public QivSingletonScene<BubblePfxSpawner> {
 public:
  static void Describe(Members<BubblePfxSpawner>& members);

  static constexpr int MAX_PFX = 35;

  Ref<GameObject> bubbleBurstParticle, bombBurstParticle, hammerExplosionParticle, meteorBurstParticle;
  List<Color> bubbleBurstColors;
  List<Track> bubbleBurstGradient;  // over a particle's life
  List<Ref<GameObject>> bubbleBurstParticleList;
  List<Ref<GameObject>> meteorBurstParticleList;

  // Nothing shows when all are in use.
  void SpawnColoredParticleEffect(int colorIndex, Vector3 position);
  Ref<GameObject> SpawnBombParticleEffect(Vector3 position) { return SpawnCopy(bombBurstParticle, position); }
  void SpawnHammerExplosion(Vector3 position) { SpawnCopy(hammerExplosionParticle, position); }
  void ShowMeteorBubbleDestory(Vector3 position);

 private:
  void OnStarted() override;
  Task<> FillPool();
  Ref<GameObject> SpawnCopy(const Ref<GameObject>& effect, Vector3 position);
};
