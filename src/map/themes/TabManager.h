#pragma once

#include "characters/themes/Themes.h"
#include "ui/buttons/QivButtonBase.h"

class Image;
class PlaneTweener;
class QivText;
class Sprite;
class TabButton;
class ThemeUI;

// Leafs through all who live in the game, one kind a tab. Character and enemy can be chosen here.
class TabManager : public Component {
 public:
  static void Describe(Members<TabManager>& members);
  enum class TabType { NONE, CHARACTER, BABY_BIRD, DRAGON, ANIMALS };

  struct CharacterLockedIcons {
    static void Describe(Members<CharacterLockedIcons>& members);
    Ref<Sprite> duvessaYlvie, princeOsrin;
  };

  static std::string GetName(TabType tab);
  static std::string LevelText(int level);
  Ref<Sprite> GetSprite(CharacterTheme character) const;

  void ShowTab(TabType tab);
  void Show();
  void Next();
  void Prev();
  void Set(CharacterTheme character);
  void Set(EnemyTheme enemy);
  void Set(RescueBirdTheme bird);
  void Set(Animals animal);
  void SelectClicked();
  void Close();

 private:
  void OnStarted() override { ShowTab(selectedTab); }
  template <class Kind>
  bool ShowLock(Kind kind, const Dictionary<Kind, int>& unlockLevels);

  Ref<QivText> tabText, nameText, lockDesc;
  Ref<Image> lockedImg;
  Ref<GameObject> lockObj, selectObj, selectedObj;
  CharacterLockedIcons characterLockedIcon;
  List<Ref<TabButton>> tabButtons;
  TabType selectedTab = TabType::CHARACTER;
  int index = 0;  // in the tab's order
};

// A tab of the showcase. The open one is larger and stands in front.
class TabButton : public QivButtonBase {
 public:
  static void Describe(Members<TabButton>& members);

  void OnClick() override;
  void TabValueChanged(TabManager::TabType type);

 private:
  TabManager::TabType me = TabManager::TabType::NONE;
  Ref<ThemeUI> manager;
  Ref<Sprite> selected, unselected;
};

// Shown on one tab of the showcase only.
class TabVisibilityItem : public Component {
 public:
  static void Describe(Members<TabVisibilityItem>& members);

  bool IsItMe(TabManager::TabType type) const { return type == me; }
  void TabValueChanged(TabManager::TabType type);

 private:
  TabManager::TabType me = TabManager::TabType::NONE;
};

// The panel around the showcase.
class BubbleThemeUI : public Component {
 public:
  static void Describe(Members<BubbleThemeUI>& members);

  void Show();
  void Close();

 private:
  Ref<PlaneTweener> myTweener;
};
