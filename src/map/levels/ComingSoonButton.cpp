/*
 * Reacts to a tap only once the last level of the map is unlocked; the dialog itself is static, so
 * WhatsNextButton can open it without such a button.
 */
#include "map/levels/ComingSoonButton.h"

#include "config/UnlockManager.h"
#include "map/MapFlow.h"
#include "popups/QivDialog.h"
#include "text/TextStrings.h"
#include "ui/lookups/SpriteLoader.h"

COMPONENT(ComingSoonButton, QivButtonInteractable) {}

void ComingSoonButton::OnClick() {
  // Leaves before the base class hears of the tap, so its own click handling is skipped too.
  if (UnlockManager::MaxLevelUnlocked() < MapFlow::MAXLEVEL) return;
  QivButtonInteractable::OnClick();
  ShowComingSoonDialog();
}

void ComingSoonButton::ShowComingSoonDialog() {
  QivDialog::Instance()->Show({.title = TextStrings::Get(Localization::ID_THANK_YOU) + "!",
                               .text = TextStrings::Get(Localization::ID_ALL_LEVELS_COMPLETED),
                               .buttonsText = {},
                               .icon = SpriteLoader::Instance()->others.comingSoon});
}
