#pragma once

#include "engine/world/Component.h"

class Image;
class Sprite;
class SpriteRenderer;

// Sets the sprite of whatever its object shows one with, on a canvas or in the world.
class QivImage : public Component {
 public:
  static void Describe(Members<QivImage>& members);

  void Set(Ref<Sprite> sprite);
  Ref<Sprite> Get() const;

 protected:
  void OnCreated() override;

 private:
  Ref<Image> img;
  Ref<SpriteRenderer> sr;
};

// Shows one of its sprites by chance, when it is told to.
class RandomImage : public Component {
 public:
  static void Describe(Members<RandomImage>& members);

  List<Ref<Sprite>> images;

  void SetNow();

 private:
  void OnCreated() override;

  Ref<Image> img;
  Ref<SpriteRenderer> sr;
};

// Holds a built-in picture only while it is shown.
class ResourceImage : public QivImage {
 public:
  static void Describe(Members<ResourceImage>& members);

  std::string path;
  bool memory = false;  // looked for once only

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
};
