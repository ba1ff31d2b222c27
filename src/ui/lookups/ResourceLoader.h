#pragma once

#include "core/QivSingleton.h"
#include "engine/base/Lists.h"
#include "engine/picture/Picture.h"
#include "engine/sound/AudioClip.h"

// Built-in resources by name. What is asked for with `memory` is looked for once only, found or not.
class ResourceLoader : public QivSingleton<ResourceLoader> {
 public:
  Ref<GameObject> GetObj(const std::string& name, bool memory);
  Ref<AudioClip> GetAudio(const std::string& name, bool memory);
  Ref<Sprite> GetSprite(const std::string& name, bool memory);

 private:
  Dictionary<std::string, Ref<AudioClip>> loadedClips;
  Dictionary<std::string, Ref<Sprite>> loadedSprites;
  Dictionary<std::string, Ref<GameObject>> loadedGameObjs;
};
