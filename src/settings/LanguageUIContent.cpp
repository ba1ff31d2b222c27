/*
 * Fills a scrolling list with copies of one template button, using the code and name rows of the
 * text table, and moves it in and out with a tweener. Show and Close both run Intiialize first,
 * because it also fetches that tweener. Scrolling is off from Show until the tweener calls
 * OnShown.
 */
#include "settings/LanguageUIContent.h"

#include "engine/ui/ScrollView.h"
#include "settings/LanguageButton.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"

COMPONENT(LanguageUIContent, Component) {
  FIELDS(buttonPrefab, parent, scrollRect);
  OPERATIONS(Close);
}

// The list stands still while it comes in.
void LanguageUIContent::Show() {
  scrollRect->SetEnabled(false);
  Intiialize();
  tweener->Show({this, &LanguageUIContent::OnShown});
}

void LanguageUIContent::OnShown() {
  scrollRect->SetEnabled(true);
  scrollRect->StopMovement();
}

void LanguageUIContent::Close() {
  Intiialize();
  tweener->Close();
}

void LanguageUIContent::Intiialize() {
  if (isInited) return;
  tweener = gameObject->Get<PlaneTweener>();
  const Ref<Localization> table = Localization::Instance();
  const Shared<LocalizationRow> names = table->GetRow(Localization::HEADER_VALUE);
  const Shared<LocalizationRow> codes = table->GetRow(Localization::HEADER_CODE);
  for (int column = 0; column < codes->Length(); column++) {
    const std::string code = (*codes)[column];
    // Skipping happens by column, so a code and its name still share the same index.
    if (code.empty() || code == "HI") continue;
    GameObject* copy = GameObject::Copy(*buttonPrefab->gameObject, parent.Get());
    copy->SetName(code);
    const auto& rtl = TextStrings::RTLLanguages;
    const bool isRTLCode = std::find(rtl.begin(), rtl.end(), code) != rtl.end();
    copy->Get<LanguageButton>()->Set((*names)[column], code, isRTLCode, {this, &LanguageUIContent::Close});
    copy->SetActive(true);
  }
  // The template is hidden so that it doesn't stand in the list as one more button.
  buttonPrefab->gameObject->SetActive(false);
  isInited = true;
}
