/*
 * Guards the skeleton calls that the piggy components share, so that a figure without a skeleton
 * is skipped.
 */
#include "economy/piggy/PiggyFigure.h"

#include "core/QivLog.h"
#include "economy/piggy/GoldPiggyBankManager.h"

void PiggyFigure::PlayAnimation(const std::string& animName, bool loop, float timeScale) {
  if (!skeletonAnimation || !skeletonAnimation->HasState()) return QivLog::Error("Piggy animation state is missing");
  // Returns before timeScale is set, so a repeat neither restarts the animation nor changes its
  // speed.
  if (skeletonAnimation->Current() == animName) return;
  skeletonAnimation->timeScale = timeScale;
  skeletonAnimation->Play(animName, loop);
}

void PiggyFigure::SetSkin() {
  if (!skeletonAnimation) return;
  // Without a manager the piggy gets the plain skin.
  const bool isVault = GoldPiggyBankManager::HasInstance() && GoldPiggyBankManager::Instance()->IsVaultActive();
  skeletonAnimation->SetSkin(isVault ? "premium" : "base");
}
