#pragma once

class GameObject;
class Image;

// The three lives of a run as its screens show them.
class LoveTaleLives {
 public:
  // Lives that are gone take the colour and, where there are such, show their cross.
  static void Show(const List<Ref<Image>>& icons, const List<Ref<GameObject>>& crosses, Color usedColor);
};
