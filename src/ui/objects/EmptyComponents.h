/*
 * Declares component types without behaviour, so that scenes can hold them.
 */
#pragma once

#include "engine/world/Component.h"

// Scenes name these; they do nothing.

class Edito_MapSceneController : public Component {
 public:
  static void Describe(Members<Edito_MapSceneController>& members);
};

class MoveAnimation : public Component {
 public:
  static void Describe(Members<MoveAnimation>& members);
};

class IOSNativeUtility : public Component {
 public:
  static void Describe(Members<IOSNativeUtility>& members);
  // Static, so it is one value for the program, not one per component.
  static inline Static<bool, false> IsRunningTestFlightBeta;
};
