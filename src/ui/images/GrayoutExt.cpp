/*
 * Switches a panel between its normal look and a locked one: locking swaps the materials below the
 * object and saves each text's look, and unlocking puts that look back.
 */
#include "ui/images/GrayoutExt.h"

#include "engine/text/Text.h"
#include "engine/ui/Image.h"

COMPONENT(GrayoutExt, Component) {
  FIELDS(lockMat, textLockMat);
  OPERATIONS(SetLocked, SetUnLocked);
}

void GrayoutExt::SetImages(const Ref<Material>& material, float ownAlpha) {
  for (const auto& image : gameObject->GetAllBelow<Image>()) image->material = material;
  if (const Ref<Image> own = gameObject->Get<Image>()) own->color.a = ownAlpha;
}

void GrayoutExt::SetLocked() {
  // A second lock is ignored, or the grey look would be saved as the original one.
  if (std::exchange(isSet, true)) return;
  SetImages(lockMat, 0);
  for (const auto& text : gameObject->GetAllBelow<RichText>()) {
    textMat.push_back({text->material, text->color});
    text->material = textLockMat;
    text->color = {0.25f, 0.25f, 0.25f, 1};
  }
}

void GrayoutExt::SetUnLocked() {
  if (!std::exchange(isSet, false)) return;
  SetImages(nullptr, 1);
  const auto texts = gameObject->GetAllBelow<RichText>();
  // Texts and saved entries are matched by position.
  for (size_t i = 0; i < std::min(texts.size(), textMat.size()); i++) {
    texts[i]->material = textMat[i].mat;
    texts[i]->color = textMat[i].colour;
  }
  textMat.clear();
}
