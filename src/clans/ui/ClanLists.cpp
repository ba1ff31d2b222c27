#include "clans/ui/ClanLists.h"

#include "engine/picture/DrawingWalk.h"

int CountRows(const GameObject& content) {
  return static_cast<int>(std::ranges::count_if(content.Children(), [](GameObject* row) { return !row->IsDoomed(); }));
}

void DestroyRows(GameObject& content) {
  for (GameObject* row : content.Children()) row->Destroy();
}

COMPONENT(ListRow, Component) {}

// The row lies in the content, and that in the window of the list.
void ListRow::Appear(engine::DrawingWalk& walk) {
  const GameObject& content = *gameObject->Parent();
  const Rect window = content.Parent()->OwnRect(), row = gameObject->OwnRect();
  const float y = content.LocalPosition().y + gameObject->LocalPosition().y;
  if (y + row.Top() < window.Bottom() || y + row.Bottom() > window.Top()) walk.Hide();
}
