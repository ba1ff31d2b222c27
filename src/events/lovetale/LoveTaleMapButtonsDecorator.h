#pragma once

#include "core/QivSingleton.h"

class LoveTaleLevel;
class Sprite;

// The eight levels on the love tale's map.
class LoveTaleMapButtonsDecorator : public QivSingletonScene<LoveTaleMapButtonsDecorator> {
 public:
  static void Describe(Members<LoveTaleMapButtonsDecorator>& members);

  List<Ref<LoveTaleLevel>> loveTaleLevels;  // in their order
  Ref<Sprite> playedLevel, unPlayedLevel;

  void SetupMapButtons(const std::array<int32_t, 8>& levels);
  void PlayCurrentLevel();

 private:
  void OnStarted() override;
  void OnDestroyed() override;
};
