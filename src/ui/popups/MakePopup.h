#pragma once

#include "engine/world/GameObject.h"

// Copies the template of a popup below `parent`, at the place and size that it has there. It is as active as its
// template.
Ref<GameObject> MakePopup(const Ref<GameObject>& prefab, const Ref<GameObject>& parent);

// The same, switched on.
template <class T>
Ref<T> OpenPopup(const Ref<GameObject>& prefab, const Ref<GameObject>& parent) {
  const Ref<GameObject> popup = MakePopup(prefab, parent);
  popup->SetActive(true);
  return popup->Get<T>();
}
