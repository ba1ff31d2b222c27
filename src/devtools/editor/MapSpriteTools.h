#pragma once

#include "engine/assets/DataAsset.h"
#include "engine/world/Component.h"

class Sprite;

// For whoever reworks the map's pictures. The running game uses none of this.

// Turns the images below its children into sprites of the world.
class EditorSpawnSprites : public Component {
 public:
  static void Describe(Members<EditorSpawnSprites>& members);

  Ref<GameObject> parent;  // of the sprites; what it holds goes
  bool CLEAN = false;      // the images and this component go too

  void Do();
  static std::string GetName(std::string_view name);

 private:
  void OnEnabled() override;
};

// Lays the numbered sprites among its children out as a strip, from the bottom up.
class FixAllYPosition : public Component {
 public:
  static void Describe(Members<FixAllYPosition>& members);

  static constexpr std::string_view NAME = "WorldSprite";
  static constexpr float YSTART = 0, YGAP = 7.68f;

  List<Ref<Sprite>> toSet;  // they take turns

  void SetY();
  void SetSprites();

 private:
  void ForEachSprite(const std::function<void(GameObject& child, int index)>& change) const;
};

// Where a build for a phone would be fitted to its store. There is no such build, so nothing is to be done.
class SetAndroidPlatform : public DataAsset {
 public:
  static void Describe(Members<SetAndroidPlatform>& members);

  static void CheckPackage(bool) {}
  static void CheckAndroidIcon(bool) {}
  static void Validate() {}
  static void SetFromQivas() {}
  static void CleanSdkForAndroid() {}
  static void CleanSdkForAmazon() {}
};

class QivEditorTest : public Component {
 public:
  static void Describe(Members<QivEditorTest>& members);
  void Print(const std::string& msg);
};
