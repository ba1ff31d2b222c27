/*
 * Holds the clips of a level in groups, so that a caller can name one by a pointer to member
 * alone. PlayClip in the base takes the pointer, asks GroupOf which object holds that group, and
 * plays the clip on a pooled source. PlayBurst chooses its own clip instead, from two of the
 * groups.
 */
#pragma once

#include "ui/audio/BoostSounds.h"
#include "ui/audio/SoundPlayer.h"

// Plays the effects of a level and goes with its scene.
class GameAudioManager : public SoundPlayer<QivSingletonScene<GameAudioManager>> {
 public:
  static void Describe(Members<GameAudioManager>& members);
  using SFXPBoosts = ::SFXPBoosts;
  struct SFXInGameEffect {
    static void Describe(Members<SFXInGameEffect>& members);
    Ref<AudioClip> bubblethrow, thunderBubble, bubbleBurst, loseClip, plusOneBubbleSound, minusBubbleSound,
        lanterPowerCompleteClip;
    List<Ref<AudioClip>> victory;
    List<Ref<AudioClip>> comboClips;
  };
  // What a shot does on its way; the pops after the first of a chain rise.
  struct SFXShot {
    static void Describe(Members<SFXShot>& members);
    Ref<AudioClip> bounce, snap, drop;
    // The order counts: entry 0 is for the second burst of a chain, entry 1 for the third.
    List<Ref<AudioClip>> pops;
  };
  struct SFXRescueBirds {
    static void Describe(Members<SFXRescueBirds>& members);
    Ref<AudioClip> release, landed, speech, flying, attack;
  };
  struct SFXCharacter {
    static void Describe(Members<SFXCharacter>& members);
    Ref<AudioClip> aim, birdRescured, enemyHit;
  };
  // Three fields below share this type, so the type alone cannot tell whose clip is meant.
  struct SFXEnemy {
    static void Describe(Members<SFXEnemy>& members);
    Ref<AudioClip> entry, win, femaleWin, gContinue, die, happy, femaleHappy, hit;
  };
  struct SFXOther {
    static void Describe(Members<SFXOther>& members);
    Ref<AudioClip> squeeze, paintSplash, paintDrop;
  };

  SFXPBoosts sfxBoosts;
  SFXInGameEffect ingameEffect;
  SFXRescueBirds sfxRescueBirds;
  SFXCharacter sfxCharacter;
  SFXEnemy sfxBoss;
  SFXEnemy sfxMiniBoss;
  SFXEnemy sfxMinions;
  SFXOther sfxOther;
  SFXShot sfxShot;

  // The class in the pointer selects the overload: &SFXShot::bounce leads to sfxShot. The pointer
  // itself is not read here. A group without an overload does not compile with PlayClip.
  const SFXPBoosts& GroupOf(Ref<AudioClip> SFXPBoosts::*) const { return sfxBoosts; }
  const SFXInGameEffect& GroupOf(Ref<AudioClip> SFXInGameEffect::*) const { return ingameEffect; }
  const SFXOther& GroupOf(Ref<AudioClip> SFXOther::*) const { return sfxOther; }
  const SFXShot& GroupOf(Ref<AudioClip> SFXShot::*) const { return sfxShot; }

  void PlayBurst();

 private:
  double lastBurst = 0;
  // Bursts since the first of the chain, which itself counts as 0.
  size_t chain = 0;
};
