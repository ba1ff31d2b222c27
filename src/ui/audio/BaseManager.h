/*
 * Groups the clips of a sound player by their use, and lets a clip be named by a pointer to member
 * alone. GroupOf turns the type of such a pointer into the group that holds the clip, so a caller
 * needn't know which field of the manager that is.
 */
#pragma once

#include "ui/audio/BoostSounds.h"
#include "ui/audio/SoundPlayer.h"

// Plays the effects of menus, rewards and the map for the whole run. Nothing in the game calls PlaneOpenD yet.
class BaseManager : public SoundPlayer<QivSingletonSafe<BaseManager>> {
 public:
  static void Describe(Members<BaseManager>& members);
  using SFXPBoosts = ::SFXPBoosts;
  struct SFXUI {
    static void Describe(Members<SFXUI>& members);
    Ref<AudioClip> button, portalClick, spinWheel, continuePopUp, tap, open, close, coinPurchased, coinSalePopUp,
        newItemUnlock, cameraClicked;
  };
  struct SFXInGameEffect {
    static void Describe(Members<SFXInGameEffect>& members);
    Ref<AudioClip> swap, goldPinEffectClip, doorCloseClip, doorOpenClip;
  };
  struct SFXReward {
    static void Describe(Members<SFXReward>& members);
    Ref<AudioClip> boostAdded, coinAdded, fullLife, rewardSound, giftSound, piggyCoinAddition;
  };
  struct SFXBuildTheMap {
    static void Describe(Members<SFXBuildTheMap>& members);
    Ref<AudioClip> construtionProgress;
    List<Ref<AudioClip>> voiceOverForGoodWork;
  };

  SFXUI sfxUI;
  SFXPBoosts sfxBoosts;
  SFXInGameEffect ingameEffect;
  SFXReward sfxReward;
  SFXBuildTheMap sfxBuildTheMap;

  // The parameter has no name because only its type counts: &SFXUI::tap is a Ref<AudioClip>
  // SFXUI::*, so this overload is chosen and gives sfxUI. A new group needs its own overload.
  const SFXUI& GroupOf(Ref<AudioClip> SFXUI::*) const { return sfxUI; }
  const SFXPBoosts& GroupOf(Ref<AudioClip> SFXPBoosts::*) const { return sfxBoosts; }
  const SFXInGameEffect& GroupOf(Ref<AudioClip> SFXInGameEffect::*) const { return ingameEffect; }
  const SFXReward& GroupOf(Ref<AudioClip> SFXReward::*) const { return sfxReward; }
  // Fits construtionProgress only; voiceOverForGoodWork is a list, and its pointer doesn't match.
  const SFXBuildTheMap& GroupOf(Ref<AudioClip> SFXBuildTheMap::*) const { return sfxBuildTheMap; }

  void PlaneOpen();
  void PlaneClose();
  void PlaneOpenD(float delay) { CallLater(this, &BaseManager::PlaneOpen, delay); }

 private:
  void OnStarted() override;
};
