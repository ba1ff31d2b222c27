/*
 * Fills a scroll view with rows copied from a template object. The template is switched off at
 * creation; its copies land under the template's own parent and are kept in spawnedItems. Show
 * fills those copies again by index, while _Show appends a new one for each item, so both work on
 * one growing list.
 */
#include "ui/scrolling/ScrollableItemsManager.h"

#include "core/QivLog.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "ui/texts/QivText.h"

COMPONENT(ScrollableItemUI, Component) { FIELDS(img, txt, title); }

void ScrollableItemUI::Set(const Ref<Sprite>& sprite, const std::string& text, const std::string& titleText) {
  if (img) {
    img->sprite = sprite;
    img->SetEnabled(static_cast<bool>(sprite));
  }
  if (txt) txt->Set(text);
  if (title) {
    title->Set(titleText);
    title->gameObject->SetActive(!titleText.empty());  // leaves its room to the text
  }
}

COMPONENT(ScrollableItemsManager, Component) { FIELDS(itemTemplate, myScrollBar, headerItemTemplate); }

void ScrollableItemsManager::OnCreated() {
  if (!itemTemplate) itemTemplate = gameObject->Get<ScrollableItemUI>();
  if (!itemTemplate) QivLog::Error(gameObject->Name() + " - please attach the template of the rows");
  if (!myScrollBar) myScrollBar = gameObject->Get<ScrollView>();
  itemTemplate->gameObject->SetActive(false);
}

Ref<ScrollableItemUI> ScrollableItemsManager::AddRow(const Ref<ScrollableItemUI>& from) {
  // Header rows, too, go under the parent of itemTemplate, wherever their own template sits.
  const GameObject* row = GameObject::Copy(*from->gameObject, itemTemplate->gameObject->Parent());
  return spawnedItems.emplace_back(row->Get<ScrollableItemUI>());
}

// With 3 rows present and 5 items, two copies are added and all five are filled.
void ScrollableItemsManager::Show(const List<ScrollableItem>& items) {
  while (spawnedItems.Count() < items.Count()) AddRow(itemTemplate);
  for (size_t i = 0; i < items.size(); i++) {
    spawnedItems[i]->Set(items[i]);
    spawnedItems[i]->gameObject->SetActive(true);
  }
  myScrollBar->SetNormalizedPosition({0, 1});
}

void ScrollableItemsManager::_Show(const List<ScrollableItem>& items) {
  for (const ScrollableItem& item : items) {
    const Ref<ScrollableItemUI> row = AddRow(item.isHeader ? headerItemTemplate : itemTemplate);
    row->Set(item);
    // OnCreated has switched the template off, so each copy is switched on explicitly.
    row->gameObject->SetActive(true);
  }
  myScrollBar->SetNormalizedPosition({0, 1});
  const Ref<GameObject> content = myScrollBar->content;
  // Puts back the vertical offset alone; the sideways one is kept.
  content->SetAnchoredPosition({content->AnchoredPosition().x, 0});
}
