#pragma once

#include "engine/world/Component.h"

// Moves an object so that a point on it meets another point of the scene.
class AlignAttachPoints : public Component {
 public:
  static void Describe(Members<AlignAttachPoints>& members);

  Ref<GameObject> PointToAttachTo;
  bool FindPointToAttach = false;  // by its name, whenever this is enabled
  std::string PointToAttachName;   // or a path
  Ref<GameObject> ObjectToMove;
  Ref<GameObject> MoversAttachPoint;
  bool SkipXAxisMovement = false;
  bool SkipYAxisMovement = false;
  bool SkipZAxisMovement = false;
  bool AlignOnEnable = false;
  float OnEnableDelayInSeconds = 0;
  float AttachContinousTime = 0;  // keeps aligning for so many seconds

  void Align();

 private:
  void OnEnabled() override;
  void FindPoint();
  const GameObject* CanvasRoot() const;
  Task<> UpdateAttachment();
};
