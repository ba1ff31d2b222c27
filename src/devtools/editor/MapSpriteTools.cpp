/*
 * Turns the images of a map laid out in UI into sprites, and then places or redresses those
 * sprites by number. The two steps are joined by names alone: GetName gives each sprite the prefix
 * NAME and its digits, and ForEachSprite finds it again by that prefix and reads the number back.
 */
#include "devtools/editor/MapSpriteTools.h"

#include "engine/app/Platform.h"
#include "engine/culture/Culture.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/ui/Image.h"
#include "engine/world/GameObject.h"

COMPONENT(EditorSpawnSprites, Component) {
  FIELDS(parent, CLEAN);
  OPERATIONS(Do);
}

COMPONENT(FixAllYPosition, Component) {
  FIELDS(toSet);
  OPERATIONS(SetY, SetSprites);
}

COMPONENT(QivEditorTest, Component) { OPERATIONS(Print); }
DATA_ASSET(SetAndroidPlatform) {}

// In the editor, enabling the component is enough to start the work. In a built game it does
// nothing.
void EditorSpawnSprites::OnEnabled() {
  if (Platform::IsEditor()) Do();
}

void EditorSpawnSprites::Do() {
  // The parent is emptied first, so a second run replaces the sprites instead of doubling them.
  Log::Message("--- MAP SPRITING -----");
  while (parent->ChildCount() > 0) parent->Child(0)->DestroyNow();
  for (const GameObject* child : gameObject->Children()) {
    // Each child must have a first child which has a first child of its own, and that one carries
    // the Image.
    const GameObject* source = child->Child(0)->Child(0);
    const Ref<Image> image = source->Get<Image>();
    GameObject* made = GameObject::Create(GetName(source->Name()), parent.Get());
    made->SetPosition(source->Position());
    made->SetLocalScale(1.23f);
    SpriteRenderer* renderer = made->Add<SpriteRenderer>();
    renderer->sprite = image->sprite;
    renderer->order = -2;
    // The sprite has been copied by now, so the image can be hidden, or destroyed as well when
    // CLEAN is set.
    image->SetEnabled(false);
    if (CLEAN) image->DestroyNow();
  }
  SetEnabled(false);
  if (CLEAN) DestroyNow();
}

// Keeps the digits wherever they stand and pads a single one: Map7 ends in 07, and Map12 in 12. A
// name without digits gives the bare prefix.
std::string EditorSpawnSprites::GetName(std::string_view name) {
  std::string digits;
  std::copy_if(name.begin(), name.end(), std::back_inserter(digits), [](char c) { return c >= '0' && c <= '9'; });
  return std::string(FixAllYPosition::NAME) + (digits.size() == 1 ? "0" : "") + digits;
}

void FixAllYPosition::ForEachSprite(const std::function<void(GameObject&, int)>& change) const {
  for (GameObject* child : gameObject->Children()) {
    if (!child->Name().starts_with(NAME)) continue;
    // Numbers in names count from 1 and the index from 0, so 07 is handed on as 6. A rest that is
    // not a whole number is skipped.
    if (const auto number = ParseWhole<int>(child->Name().substr(NAME.size()))) change(*child, *number - 1);
  }
  Log::Message("---- FixAllYPosition All position set-----");
}

void FixAllYPosition::SetY() {
  ForEachSprite([](GameObject& child, int index) {
    // Number 1 has index 0 and stands at YSTART; each further one is YGAP away from the last.
    const float y = static_cast<float>(index) * YGAP + YSTART;
    Log::Message(Format("Setting ypos for child: {0} at {1}", child.Name(), y));
    child.SetLocalPosition({0, y, 0});
  });
}

void FixAllYPosition::SetSprites() {
  ForEachSprite([this](GameObject& child, int index) {
    const auto renderer = child.Get<SpriteRenderer>();
    // Number 0 gives index -1, which must be stopped before the cast below makes it huge. The test
    // for an empty list keeps the remainder from dividing by zero.
    if (index < 0 || toSet.empty() || !renderer) return;
    // The sprites repeat in turn: with 4 of them, number 6 has index 5 and gets the sprite at 1.
    const size_t turn = static_cast<size_t>(index) % toSet.size();
    Log::Message(Format("Setting sprite for child: {0} at {1}", child.Name(), turn));
    renderer->sprite = toSet[turn];
  });
}

void QivEditorTest::Print(const std::string& msg) { Log::Message("QivEditorTest : " + msg); }
