#pragma once

#include "engine/world/GameObject.h"

// Rows that are about to go don't count.
int CountRows(const GameObject& content);
void DestroyRows(GameObject& content);

// On a row of a long list: while it is scrolled out of sight, drawing and touches skip all of it.
class ListRow : public Component {
 public:
  static void Describe(Members<ListRow>& members);

 private:
  void Appear(engine::DrawingWalk& walk) override;
};
