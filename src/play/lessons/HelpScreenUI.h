/*
 * Declares the help list in three parts: a singleton that holds the chosen tab and the open
 * content, a button that sets the tab, and the content that turns fixed arrays of types into list
 * items.
 */
#pragma once

#include "board/bubbles/BubbleType.h"
#include "core/QivSingleton.h"
#include "economy/BoostType.h"
#include "ui/buttons/QivButtonBase.h"
#include "ui/scrolling/ScrollableItemsManager.h"

class HelpScreenUIContent;
class PlaneTweener;

// The list of all boosts and special bubbles. It is made when it is opened.
class HelpScreenUI : public QivSingletonSafe<HelpScreenUI> {
 public:
  static void Describe(Members<HelpScreenUI>& members);

  // A new tab also needs a branch in HelpScreenUIContent::Show, which logs an error for values it
  // does not know.
  enum class TabType { BALLS = 0 };

  static constexpr const char* resourceName = "HelpScreenContent";

  // Empty until Check makes the popup, and tested there on each opening.
  Ref<HelpScreenUIContent> content;
  TabType tabType = TabType::BALLS;

  void Check();
};

class HelpScreenUIButton : public QivButtonInteractable {
 public:
  static void Describe(Members<HelpScreenUIButton>& members);

  HelpScreenUI::TabType tab = HelpScreenUI::TabType::BALLS;

  void OnClick() override;
};

class HelpScreenUIContent : public Component {
 public:
  static void Describe(Members<HelpScreenUIContent>& members);

  // The order in these arrays is the order in the list, each group under its own header. A type
  // missing here does not appear in the help.
  static constexpr std::array validPreLevelBoostTypes = {BoostType::Arrow, BoostType::Splash, BoostType::ThunderBubble};
  static constexpr std::array validPowerupBoostTypes = {BoostType::Bomb, BoostType::Magic, BoostType::Fireball,
                                                        BoostType::Snake};
  static constexpr std::array validBubbleTypes = {
      BubbleType::BLACK_STONE,   BubbleType::THUNDERBALL,         BubbleType::STAR_BUBBLE, BubbleType::FROST_BUBBLE,
      BubbleType::STONE_BUBBLE,  BubbleType::SKELETON_BUBBLE,     BubbleType::MUSHROOM,    BubbleType::SMILEY_BUBBLE,
      BubbleType::SPIDER_BUBBLE, BubbleType::HORIZONTAL_SCROLLER, BubbleType::SIXWHEEL,    BubbleType::BIGBIRD,
      BubbleType::ROCKETBUBBLE,  BubbleType::METEORBUBBLE};

  Ref<PlaneTweener> myTweener;
  Ref<ScrollableItemsManager> manager;
  Ref<ScrollView> scrollRect;
  // Kept between calls to Show and rebuilt by InitializeNow.
  List<ScrollableItem> bubbleItems;

  void Show(HelpScreenUI::TabType tab);
  void Close();
  // A player who changes the language reads the new one at the next opening.
  void InitializeNow();
  static std::string FormateText(const std::string& title, const std::string& info);

 private:
  void OnCreated() override;
  // Takes back the language subscription made in OnCreated.
  void OnDestroyed() override;
  void Initialize();
  void AddHeader(const std::string& text);
  void AddBoost(BoostType boost);
};
