/*
 * Opens the help list and fills it with boosts and bubbles. A button sets the tab and calls Check,
 * which makes the popup if there is none and tells its content to show itself. The content builds
 * its items once, hands them to the scroll manager and slides in. Closing destroys the popup's
 * content object, so the next opening builds a new one.
 */
#include "play/lessons/HelpScreenUI.h"

#include "config/UnlockManager.h"
#include "core/helpers/Extensions.h"
#include "engine/records/EnumNames.h"
#include "engine/ui/ScrollView.h"
#include "play/launcher/NewBallHelper.h"
#include "text/TextStrings.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/lookups/SpriteLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/popups/MakePopup.h"

COMPONENT(HelpScreenUI, Component) {}

void HelpScreenUI::Check() {
  if (!content) {
    const auto screen = MakePopup(PopUpAssetLoader::GetPopUp2(resourceName), gameObject);
    // The search includes inactive objects, so content that is switched off in the popup is found
    // too.
    content = screen->GetBelow<HelpScreenUIContent>(Search::InactiveToo);
  }
  content->Show(tabType);
}

COMPONENT(HelpScreenUIButton, QivButtonInteractable) { FIELDS(tab); }

void HelpScreenUIButton::OnClick() {
  QivButtonInteractable::OnClick();
  const auto screen = HelpScreenUI::Instance();
  screen->tabType = tab;
  screen->Check();
}

COMPONENT(HelpScreenUIContent, Component) {
  FIELDS(myTweener, manager, scrollRect);
  OPERATIONS(Close);
}

void HelpScreenUIContent::OnCreated() {
  if (!myTweener) myTweener = gameObject->GetBelow<PlaneTweener>(Search::InactiveToo);
  myTweener->gameObject->SetActive(false);
  // Paired with the Remove in OnDestroyed, without which a change of language would still call a
  // destroyed object.
  TextStrings::LanguageChanged->AddOnce(this, &HelpScreenUIContent::InitializeNow);
}

void HelpScreenUIContent::OnDestroyed() {
  TextStrings::LanguageChanged->Remove(this, &HelpScreenUIContent::InitializeNow);
}

void HelpScreenUIContent::Show(HelpScreenUI::TabType tab) {
  // The list cannot be scrolled while the panel slides in. The callback below enables it again and
  // stops any movement left over.
  scrollRect->SetEnabled(false);
  // The items have to exist before the manager is given them.
  Initialize();
  if (tab == HelpScreenUI::TabType::BALLS) {
    manager->_Show(bubbleItems);
  } else {
    QivLog::Error(gameObject->Name() + " Unknown tab type: " + EnumName(tab));
  }
  myTweener->gameObject->SetActive(true);
  myTweener->Show([list = scrollRect] {
    list->SetEnabled(true);
    list->StopMovement();
  });
}

void HelpScreenUIContent::Close() {
  if (!myTweener) return;
  // Destroyed only after the closing animation. The reference is checked because the object may be
  // gone by then.
  myTweener->Close([object = Ref<GameObject>(gameObject)] {
    if (object) object->DestroyNow();
  });
}

// ---- What the list says ----

void HelpScreenUIContent::Initialize() {
  // An empty list means that nothing was built yet; a filled one is used again as it is.
  if (bubbleItems.empty()) InitializeNow();
}

void HelpScreenUIContent::InitializeNow() {
  // Cleared first, because a change of language runs this on a filled list and each entry would
  // appear twice.
  bubbleItems.clear();
  AddHeader(TextStrings::Get(Localization::ID_BOOSTER_TITLE));
  for (const BoostType boost : validPreLevelBoostTypes) AddBoost(boost);
  AddHeader(TextStrings::Get(Localization::ID_POWERUPS));
  for (const BoostType boost : validPowerupBoostTypes) AddBoost(boost);
  AddHeader(TextStrings::Get(Localization::ID_BUBBLES));
  for (const BubbleType bubble : validBubbleTypes) {
    bubbleItems.push_back({.sprite = SpriteLoader::Instance()->GetBubbleSprite(bubble),
                           .text = NewBallHelper::GetBubbleHelp(bubble),
                           .title = NewBallHelper::GetBubbleName(bubble)});
  }
}

void HelpScreenUIContent::AddHeader(const std::string& text) {
  bubbleItems.push_back({.text = text, .isHeader = true});
}

// An unlocked boost shows its icon, name and description. A locked one shows the lock and its
// unlock level, without a title.
void HelpScreenUIContent::AddBoost(BoostType boost) {
  const auto unlocks = UnlockManager::Instance();
  const auto sprites = SpriteLoader::Instance();
  if (unlocks->IsUnlocked(boost)) {
    bubbleItems.push_back({.sprite = sprites->GetBoostIconSprite(boost),
                           .text = Extensions::GetDescription(boost),
                           .title = Extensions::GetName(boost)});
    return;
  }
  const std::string level = std::to_string(unlocks->boostUnlockMap[boost]);
  const std::string text = FormateText(TextStrings::Get(Localization::ID_UNLOCK_TEXT), level);
  bubbleItems.push_back({.sprite = sprites->boostButton.locked, .text = text});
}

// "Level" and "12" become "Level: 12".
std::string HelpScreenUIContent::FormateText(const std::string& title, const std::string& info) {
  return title + ": " + info;
}
