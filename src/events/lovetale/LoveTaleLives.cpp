/*
 * Marks used lives from the pending count to the end of the row: with 2 pending of 3 icons, only
 * index 2 changes. Earlier icons are left as they are, not reset.
 */
#include "events/lovetale/LoveTaleLives.h"

#include "engine/ui/Image.h"
#include "events/lovetale/LoveTaleHandler.h"

void LoveTaleLives::Show(const List<Ref<Image>>& icons, const List<Ref<GameObject>>& crosses, Color usedColor) {
  for (int i = LoveTaleHandler::Instance()->GetPendingLifes(); i < icons.Count(); i++) {
    icons[i]->color = usedColor;
    if (i < crosses.Count()) crosses[i]->SetActive(true);
  }
}
