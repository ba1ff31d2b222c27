#pragma once

#include "core/QivLog.h"
#include "engine/world/Component.h"

class Image;
class SpriteRenderer;

// The first object of the game. It makes all managers in their order while the progress bar fills, loads the scenes of
// the user interface and of the title behind a white fade, and then removes itself.
class Loader : public Component {
 public:
  static void Describe(Members<Loader>& members);

  // Over so many seconds of real time.
  void UpdateProgressBar(float duration, float value);

 private:
  void OnCreated() override;
  void OnStarted() override;
  Task<> Start();
  Task<> CreateManagers();
  static void ReportDuration(double seconds);

  QivLog::LoggingLevel logging = QivLog::INFO;
  Ref<GameObject> cloudParent;
  Ref<SpriteRenderer> whiteTransition;
  Ref<Image> progressBarFill;
  float FADE_TIME = 0.3f;
  float MAX_FILL_VALUE = 1;
};

// The short way to the title, with nothing but a picture that fills.
class SceneLoader : public Component {
 public:
  static void Describe(Members<SceneLoader>& members);

 private:
  void OnStarted() override { StartTask(Load()); }
  Task<> Load();

  int LEVEL_INDEX = 2;
  Ref<Image> progressImg;
};
