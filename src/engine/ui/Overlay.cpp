/*
 * Builds boxes, texts and buttons in code under one root, which is made on the first request and
 * survives scene loads. Each widget starts as a child object on layer 31, placed by its upper left
 * corner, and then gets its component. The root's camera draws that layer alone, so a widget on
 * another layer would not show there.
 */
#include "engine/ui/Overlay.h"

#include "engine/picture/Camera.h"
#include "engine/picture/Screen.h"
#include "engine/ui/Canvas.h"

namespace {

constexpr int ownLayer = 31;

struct Shapes {
  std::unique_ptr<Texture> texture;
  std::unique_ptr<Sprite> rounded;

  Shapes() {
    texture.reset(Texture::Decode(R"(<svg xmlns="http://www.w3.org/2000/svg" width="64" height="64">)"
                                  R"(<rect width="64" height="64" rx="24" fill="#fff"/></svg>)",
                                  "rounded"));
    rounded.reset(Sprite::Whole(texture.get()));
    // The border equals the corner radius of 24 drawn above, so slicing stretches the straight
    // parts and leaves the corners round.
    rounded->border = {24, 24, 24, 24};
    rounded->pixelsPerUnit = 200;
  }
};

Static<Shapes> shapes;
Static<Ref<GameObject>> root;

}  // namespace

namespace engine {

GameObject* Overlay::Root() {
  if (*root) return root->Get();
  GameObject* object = GameObject::Create("Overlay");
  object->SurviveSceneLoads();
  object->layer = ownLayer;
  auto* camera = GameObject::Create("Camera", object)->Add<Camera>();
  camera->depth = 1000;
  camera->layers = 1 << ownLayer;
  camera->clearColor = Color::Clear();
  GameObject* widgets = GameObject::Create("Widgets", object);
  widgets->layer = ownLayer;
  auto* canvas = widgets->Add<Canvas>();
  canvas->worldCamera = camera;
  // The size is read once, when the root is made, so that one canvas unit matches one pixel.
  canvas->referenceResolution = {static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
  // Keeps the inner object, so that what callers add becomes a child of the canvas.
  root = Ref<GameObject>(widgets);
  return widgets;
}

void Overlay::Place(GameObject& widget, const Rect& place) {
  // Both anchors lie on the same point, so the size delta is the widget's full size.
  widget.SetAnchors({0, 1}, {0, 1});
  widget.SetPivot({0, 1});
  widget.SetSizeDelta(place.Size());
  // Places count y downwards and anchored positions count it upwards: {10, 20} becomes (10, -20).
  widget.SetAnchoredPosition({place.x, -place.y});
}

static GameObject* Add(GameObject* parent, const char* name, const Rect& place) {
  GameObject* made = GameObject::Create(name, parent);
  made->layer = ownLayer;
  Overlay::Place(*made, place);
  return made;
}

Image* Overlay::AddBox(GameObject* parent, const Rect& place, Color color, bool rounded) {
  auto* image = Add(parent, "Box", place)->Add<Image>();
  image->color = color;
  if (rounded) {
    image->sprite = shapes->rounded.get();
    image->type = Image::Type::Sliced;
  }
  return image;
}

Text* Overlay::AddText(GameObject* parent, const Rect& place, const std::string& label, float size, Color color) {
  auto* text = Add(parent, "Text", place)->Add<Text>();
  text->text = label;
  text->autoSize = true;
  // A label too long for its place shrinks to a third at most: size 30 may go down to 10.
  text->minSize = size / 3;
  text->maxSize = size;
  text->color = color;
  text->catchesTouches = false;
  return text;
}

Button* Overlay::AddButton(GameObject* parent, const Rect& place, const std::string& label, float size) {
  Image* box = AddBox(parent, place, accent);
  AddText(box->gameObject, {0, 0, place.width, place.height}, label, size, Color::White());
  return box->gameObject->Add<Button>();
}

}  // namespace engine
