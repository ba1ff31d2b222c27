#pragma once

#include "engine/world/Component.h"

// A bar that shows no fill for next to nothing, and a clearly visible one for anything more.
class ProgressBarBase : public Component {
 public:
  static void Describe(Members<ProgressBarBase>& members);

  float minRange = 0.15f;  // the smallest share that is drawn
  float minProgressVal = 0.025f;
  Ref<GameObject> progressBarFill;

  float CurValue() const { return curValue; }
  void SetCurValue(float value);
  float MaxRange() const { return maxRange; }
  // The present value keeps its share of the range; the bar itself changes with the next value.
  void SetMaxRange(float value);

 private:
  virtual void Draw(float share) = 0;

  float maxRange = 1;
  float curValue = 25;
};

// Draws the fill by its width.
class ProgressBar_Controller : public ProgressBarBase {
 public:
  static void Describe(Members<ProgressBar_Controller>& members);

  float sizeX = 0;  // of the whole fill
  float sizeY = 0;

 private:
  void Draw(float share) override;
};

// Draws the fill by the fill amount of its image.
class ProgressBar_Fill_Controller : public ProgressBarBase {
 public:
  static void Describe(Members<ProgressBar_Fill_Controller>& members);

 private:
  void Draw(float share) override;
};
