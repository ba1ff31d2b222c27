/*
 * Names the clips of the sound groups for the engine and sets up the manager's audio sources. Each
 * Describe gives the fields of one group under string names, and COMPONENT lists the groups
 * themselves, so together they reach down to the single clips. OnStarted then adds the sources,
 * and PlaneOpen and PlaneClose play two of the clips.
 */
#include "ui/audio/BaseManager.h"

namespace {

constexpr int sourcesAtStart = 25;

}  // namespace

// A clip added to the struct needs a line here too, or the description won't contain it.
void SFXPBoosts::Describe(Members<SFXPBoosts>& members) {
  members("bomb", &SFXPBoosts::bomb);
  members("magic", &SFXPBoosts::magic);
  members("fireball", &SFXPBoosts::fireball);
  members("snake", &SFXPBoosts::snake);
  members("prelevelActivation", &SFXPBoosts::prelevelActivation);
  members("levelUpActive", &SFXPBoosts::levelUpActive);
  members("boostActivate", &SFXPBoosts::boostActivate);
}

void BaseManager::SFXUI::Describe(Members<SFXUI>& members) {
  members("button", &SFXUI::button);
  members("portalClick", &SFXUI::portalClick);
  members("spinWheel", &SFXUI::spinWheel);
  members("continuePopUp", &SFXUI::continuePopUp);
  members("tap", &SFXUI::tap);
  members("open", &SFXUI::open);
  members("close", &SFXUI::close);
  members("coinPurchased", &SFXUI::coinPurchased);
  members("coinSalePopUp", &SFXUI::coinSalePopUp);
  members("newItemUnlock", &SFXUI::newItemUnlock);
  members("cameraClicked", &SFXUI::cameraClicked);
}

void BaseManager::SFXInGameEffect::Describe(Members<SFXInGameEffect>& members) {
  members("swap", &SFXInGameEffect::swap);
  members("goldPinEffectClip", &SFXInGameEffect::goldPinEffectClip);
  members("doorCloseClip", &SFXInGameEffect::doorCloseClip);
  members("doorOpenClip", &SFXInGameEffect::doorOpenClip);
}

void BaseManager::SFXReward::Describe(Members<SFXReward>& members) {
  members("boostAdded", &SFXReward::boostAdded);
  members("coinAdded", &SFXReward::coinAdded);
  members("fullLife", &SFXReward::fullLife);
  members("rewardSound", &SFXReward::rewardSound);
  members("giftSound", &SFXReward::giftSound);
  members("piggyCoinAddition", &SFXReward::piggyCoinAddition);
}

void BaseManager::SFXBuildTheMap::Describe(Members<SFXBuildTheMap>& members) {
  members("construtionProgress", &SFXBuildTheMap::construtionProgress);
  // Unlike construtionProgress this is a list of clips, not a single one.
  members("voiceOverForGoodWork", &SFXBuildTheMap::voiceOverForGoodWork);
}

COMPONENT(BaseManager, Component) { FIELDS(mySource, sfxUI, sfxBoosts, ingameEffect, sfxReward, sfxBuildTheMap); }

void BaseManager::OnStarted() {
  // mySource is part of the condition, so without it no source is added; with it the loop adds 25,
  // for i from 0 to 24.
  for (int i = 0; i < sourcesAtStart && mySource; i++) Add(*gameObject);
}

void BaseManager::PlaneOpen() { PlayOneShot(sfxUI.open, 0.8f); }
void BaseManager::PlaneClose() { PlayOneShot(sfxUI.close, 0.9f); }
