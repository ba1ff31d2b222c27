#pragma once

#include "engine/world/Component.h"

class Image;
class QivText;
class ScrollView;
class Sprite;

// What one row of a list shows.
struct ScrollableItem {
  Ref<Sprite> sprite = {};
  std::string text = {};
  std::string title = {};
  bool isHeader = false;
};

class ScrollableItemUI : public Component {
 public:
  static void Describe(Members<ScrollableItemUI>& members);

  Ref<Image> img;
  Ref<QivText> txt, title;

  void Set(const ScrollableItem& item) { Set(item.sprite, item.text, item.title); }
  void Set(const Ref<Sprite>& sprite, const std::string& text, const std::string& titleText);
};

// Fills a list with rows, copies of one template in it. Nothing in the game calls Show yet.
class ScrollableItemsManager : public Component {
 public:
  static void Describe(Members<ScrollableItemsManager>& members);

  Ref<ScrollableItemUI> itemTemplate;  // the one on the same object when none is named
  Ref<ScrollView> myScrollBar;         // likewise
  Ref<ScrollableItemUI> headerItemTemplate;
  List<Ref<ScrollableItemUI>> spawnedItems;

  // Takes the rows that are there already and adds what is missing; rows beyond the items stay as they are.
  void Show(const List<ScrollableItem>& items);
  // Adds a row for each item, headers with a look of their own.
  void _Show(const List<ScrollableItem>& items);

 private:
  void OnCreated() override;
  Ref<ScrollableItemUI> AddRow(const Ref<ScrollableItemUI>& from);
};
