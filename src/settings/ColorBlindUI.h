#pragma once

#include "core/QivSingleton.h"

class CustomToggle;
class PlaneTweener;

// A carousel of the colours to choose from, by the kinds of colour vision that they help.
class ColorBlindUIContent : public Component {
 public:
  static void Describe(Members<ColorBlindUIContent>& members);

  // Where a mode's panel stands when it is the chosen one, and where it waits on either side.
  Vector2 hidePosLeft, showPos, hidePosRight;
  float moveDuration = 0.3f;
  Ref<PlaneTweener> tweenMe;
  List<Ref<CustomToggle>> toggles;  // on the modes' panels
  std::string prevColorBlindMode;

  void Show();
  // To the next mode (1) or the one before (-1).
  void ChangeEffect(int direction);
  void OnToggleUpdate();
  void Close();
  static std::string ColorBlindName();

  // Nothing in the game calls this yet.
  static std::string ExtraInfo();

 private:
  void ChooseMode(int mode);
  int Slide(int mode, Vector2 from, Vector2 to, const Action<>& onComplete);

  int step = 0;  // to the next mode, while that slides in
};

class ColorBlindUI : public QivSingletonSafe<ColorBlindUI> {
 public:
  static void Describe(Members<ColorBlindUI>& members);

  Ref<ColorBlindUIContent> content;
  std::string resourceName = "ColorBlindUIContent[Off]";

  void Show();
  void Check();
};
