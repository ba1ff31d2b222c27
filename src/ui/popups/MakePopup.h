#pragma once

#include <type_traits>

#include "engine/world/GameObject.h"

// Copies the template of a popup below `parent`, at the place and size that it has there. It is as active as its
// template.
Ref<GameObject> MakePopup(const Ref<GameObject>& prefab, const Ref<GameObject>& parent);

// For a popup that is kept: it is made only when it is missing, as after a new scene. T is the popup's own component.
template <class T>
Ref<T> MakePopup(Ref<T>& kept, const Ref<GameObject>& prefab, const Ref<GameObject>& parent) {
  if (kept) return kept;
  if constexpr (std::is_same_v<T, GameObject>) {
    return kept = MakePopup(prefab, parent);
  } else {
    return kept = MakePopup(prefab, parent)->Get<T>();
  }
}

// The same two, switched on.
template <class T = GameObject>
Ref<T> OpenPopup(const Ref<GameObject>& prefab, const Ref<GameObject>& parent) {
  const Ref<GameObject> popup = MakePopup(prefab, parent);
  popup->SetActive(true);
  if constexpr (std::is_same_v<T, GameObject>) {
    return popup;
  } else {
    return popup->Get<T>();
  }
}

template <class T>
Ref<T> OpenPopup(Ref<T>& kept, const Ref<GameObject>& prefab, const Ref<GameObject>& parent) {
  if (!kept) return kept = OpenPopup<T>(prefab, parent);
  if constexpr (std::is_same_v<T, GameObject>) {
    kept->SetActive(true);
  } else {
    kept->gameObject->SetActive(true);
  }
  return kept;
}
