#pragma once

#include "engine/world/Component.h"

// Components that matter to those who build scenes; players notice nothing of them.

// Fades a group while its scene is only being edited. In the running game the group is always there.
class HideInEditor : public Component {
 public:
  static void Describe(Members<HideInEditor>& members);
  static bool IsShow() { return true; }

 private:
  void OnEnabled() override;
};

// Writes into the log where a place of the world lies in a rectangle.
class TestRect : public Component {
 public:
  static void Describe(Members<TestRect>& members);

  Ref<GameObject> worldPoint, rectPoint, refRect;
  bool update = false;  // in the next frame

 private:
  void OnFrame() override;
};

class SetScale : public Component {
 public:
  static void Describe(Members<SetScale>& members);
  float scale = 1;
};

class RenderOrder : public Component {
 public:
  static void Describe(Members<RenderOrder>& members);
};

// Marks for whoever builds a scene; they do nothing.
class Edito_MapSceneController : public Component {
 public:
  static void Describe(Members<Edito_MapSceneController>& members);
};

class MoveAnimation : public Component {
 public:
  static void Describe(Members<MoveAnimation>& members);
};
