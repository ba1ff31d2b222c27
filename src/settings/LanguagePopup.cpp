/*
 * Builds the popup from its resource on the first Show and reuses that object later; when no
 * resource is found, nothing is kept and the next Show tries again.
 */
#include "settings/LanguagePopup.h"

#include "settings/LanguageUIContent.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"

COMPONENT(LanguagePopup, Component) { FIELDS(resourceName); }

void LanguagePopup::Show() {
  if (!content) {
    const Ref<GameObject> resource = PopUpAssetLoader::GetPopUp2(resourceName);
    if (!resource) return;
    content = OpenPopup<LanguageUIContent>(resource, gameObject);
  }
  content->Show();
}

void LanguagePopup::Close() {
  if (content) content->Close();
}
