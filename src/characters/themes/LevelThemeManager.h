#pragma once

#include "engine/world/Component.h"

class AudioClip;
class SpriteRenderer;

// Dresses each level as the region of the map in which it lies.
class LevelThemeManager : public Component {
 public:
  static void Describe(Members<LevelThemeManager>& members);

  static constexpr const char* DEFAULT_BG_TOP = "IngameBG_TOP_1";
  static constexpr const char* DEFAULT_BG_BOTTOM = "IngameBG_BOTTOM_1";
  static constexpr const char* DEFAULT_CLIP = "InGame_1";

  List<Ref<SpriteRenderer>> Bgs;  // the upper one, the lower one, and the sky that goes on above high boards

  // With each play, also one that follows another without a visit to the map.
  void Begin();
  void Activate(int index);
  void PlayIngameMusic(const Ref<AudioClip>& clip);

 private:
  int ViewOfLevel() const;
  Task<> ActivateSoon(int index);
  void ShowBackground(const std::string& top, const std::string& bottom);
};
