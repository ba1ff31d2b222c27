#pragma once

#include "engine/world/Component.h"

class Image;
class RichText;

// Shows the picture of another image.
class DuplicateImage : public Component {
 public:
  static void Describe(Members<DuplicateImage>& members);

  Ref<Image> referenceImage, selfImage;  // none is the own image

  void Set();

 private:
  void OnEnabled() override;
  void OnFrame() override;
};

// Shows the text of another label.
class DuplicateLabel : public Component {
 public:
  static void Describe(Members<DuplicateLabel>& members);

  Ref<RichText> referenceLabel, selfLabel;  // none is the own label

  void Set();

 private:
  void OnEnabled() override;
  void OnFrame() override;
};
