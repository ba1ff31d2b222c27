/*
 * Looks resources up by name and, on request, remembers the answers in one dictionary for each
 * kind of resource.
 */
#include "ui/lookups/ResourceLoader.h"

#include "engine/assets/Resources.h"

namespace {

template <class T>
Ref<T> Get(Dictionary<std::string, Ref<T>>& loaded, const std::string& name, bool memory) {
  // A stored answer is used whatever memory says now. A stored null counts as known too, so a
  // missing name is not searched for again.
  if (const Ref<T>* known = loaded.Find(name)) return *known;
  const Ref<T> found = Resources::Get<T>(name);
  if (memory) loaded.Set(name, found);
  return found;
}

}  // namespace

Ref<GameObject> ResourceLoader::GetObj(const std::string& name, bool memory) {
  return Get(loadedGameObjs, name, memory);
}
Ref<AudioClip> ResourceLoader::GetAudio(const std::string& name, bool memory) { return Get(loadedClips, name, memory); }
Ref<Sprite> ResourceLoader::GetSprite(const std::string& name, bool memory) { return Get(loadedSprites, name, memory); }
