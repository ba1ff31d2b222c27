#pragma once

#include "core/QivUpdateManager.h"

class ET_Box;
class QivText;

// The ladder: the box that can be opened and the two that follow. Three box objects take turns in these roles.
class ET_UI : public QivUpdater {
 public:
  static void Describe(Members<ET_UI>& members);

  Ref<QivText> timerText;
  Ref<ET_Box> currentTierBox, lockedTierBox1, lockedTierBox2;
  Ref<GameObject> pos1, pos2, pos3;  // beside the boxes in the tree
  Ref<GameObject> pos4;              // where an opened box waits
  Ref<GameObject> rewardPos;

  void Show();
  void Close();
  void moveToFirst();
  Vector2 GetCurrentLadderPos() const { return Vector2(rewardPos->Position()); }

 private:
  void OnCreated() override { SetUpdateConfig(1, false); }
  void QivUpdate() override;
  void SlideIn(const Ref<ET_Box>& box, const Ref<GameObject>& slot, int ahead, float seconds);
  Task<> mover(Ref<ET_Box> box, Ref<GameObject> target, float seconds, bool refresh);
  void Refresh();

  bool closing = false;
};
