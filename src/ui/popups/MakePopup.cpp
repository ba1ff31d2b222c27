/*
 * Clones a template below its parent and resets the clone before handing it out.
 */
#include "ui/popups/MakePopup.h"

#include "core/helpers/QivExtensions.h"

Ref<GameObject> MakePopup(const Ref<GameObject>& prefab, const Ref<GameObject>& parent) {
  const Ref<GameObject> popup = GameObject::Copy(*prefab, parent.Get());
  QivExtensions::Reset(popup);
  return popup;
}
