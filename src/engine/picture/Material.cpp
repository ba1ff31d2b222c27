/*
 * Maps property and keyword names to the values of a material, gives these values the names by
 * which they are read, and makes copies.
 */
#include "engine/picture/Picture.h"

namespace {

// The one property that leads to the hole; each other name, also an unknown one, means the
// texture.
bool IsHole(const std::string& property) { return property == "_BlendTex"; }

}  // namespace

void Material::Describe(Members<Material>& members) {
  members("shader", &Material::shader);
  members("look", &Material::look);
  members("tint", &Material::tint);
  members("texture", &Material::texture);
  members("textureOffset", &Material::textureOffset);
  members("textureTiling", &Material::textureTiling);
  members("hole", &Material::hole);
  members("holeOffset", &Material::holeOffset);
  members("holeTiling", &Material::holeTiling);
  members("outline", &Material::outline);
  members("outlineColor", &Material::outlineColor);
  members("underlay", &Material::underlay);
  members("underlayColor", &Material::underlayColor);
  members("underlayOffset", &Material::underlayOffset);
}

void Material::SetColor(const std::string& property, Color color) {
  if (property == "_OutlineColor") {
    outlineColor = color;
  } else if (property == "_UnderlayColor") {
    underlayColor = color;
  } else {
    // Taken for each name not listed above, so an unknown one changes the tint too.
    tint = color;
  }
}

void Material::SetKeyword(const std::string& keyword, bool on) {
  // Off gives Normal, whatever the look was before. Keywords other than these two change nothing.
  if (keyword == "GRAY_OUT") look = on ? Look::Grey : Look::Normal;
  if (keyword == "UNDERLAY_ON") underlay = on;
}

void Material::SetTexture(const std::string& property, Ref<Texture> changed) {
  (IsHole(property) ? hole : texture) = changed;
}

void Material::SetTextureOffset(const std::string& property, Vector2 offset) {
  (IsHole(property) ? holeOffset : textureOffset) = offset;
}

void Material::SetTextureTiling(const std::string& property, Vector2 tiling) {
  (IsHole(property) ? holeTiling : textureTiling) = tiling;
}

Material* Material::Copy() const {
  auto* copy = new Material;
  copy->name = name;
  // Assigns the values alone, not what Asset keeps, which is why the name is copied by itself. The
  // caller owns the copy.
  static_cast<MaterialValues&>(*copy) = *this;
  return copy;
}
