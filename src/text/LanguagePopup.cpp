/*
 * Copies the language list from the asset called resourceName on the first Show and keeps that
 * copy for later ones; without the asset nothing appears, and the next Show tries again.
 */
#include "text/LanguagePopup.h"

#include "core/QivExtensions.h"
#include "text/LanguageUIContent.h"
#include "ui/lookups/PopUpAssetLoader.h"

COMPONENT(LanguagePopup, Component) { members("resourceName", &LanguagePopup::resourceName); }

void LanguagePopup::Show() {
  if (!content) {
    const Ref<GameObject> resource = PopUpAssetLoader::GetPopUp2(resourceName);
    if (!resource) return;
    GameObject* list = GameObject::Copy(*resource, gameObject);
    QivExtensions::Reset(*list);
    list->SetActive(true);
    content = list->Get<LanguageUIContent>();
  }
  content->Show();
}

void LanguagePopup::Close() {
  if (content) content->Close();
}
