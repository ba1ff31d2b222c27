#pragma once

#include "engine/world/Component.h"

class QivText;

// What a won level shows: its number, the stars that fly in, and the score.
class WinMenu : public Component {
 public:
  static void Describe(Members<WinMenu>& members);

  List<Ref<GameObject>> StarObjs;
  List<Ref<GameObject>> StarPfxs;  // one for each star
  Ref<GameObject> rays;
  Ref<QivText> levelTxt, scoreTxt, highScoreTxt;

  void AnimateStars(int stars);
  void ShowScore(int score);
  void ShowHighScore(int) {}  // the best score stands elsewhere
  void OnClickNext();

 private:
  void OnEnabled() override;
};
