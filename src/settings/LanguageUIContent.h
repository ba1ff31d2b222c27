#pragma once

#include "engine/world/Component.h"

class LanguageButton;
class PlaneTweener;
class ScrollView;

// The list of languages, with a button for each column of the text table.
class LanguageUIContent : public Component {
 public:
  static void Describe(Members<LanguageUIContent>& members);

  void Show();
  void Close();
  void Intiialize();

 private:
  void OnShown();

  Ref<LanguageButton> buttonPrefab;
  Ref<GameObject> parent;
  Ref<ScrollView> scrollRect;
  Ref<PlaneTweener> tweener;
  bool isInited = false;
};
