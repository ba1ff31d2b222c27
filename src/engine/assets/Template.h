#pragma once

#include <string>
#include <vector>

#include "engine/assets/Asset.h"

class GameObject;

namespace engine {

// Objects from the JSON files of content. CONTRIBUTING.md shows how these files look.
// Both throw an error that names everything that is wrong in the file.
GameObject* LoadTemplate(const AssetFile& file);
std::vector<GameObject*> LoadSceneObjects(const std::string& scene);

// Makes some of the assets that the scene needs, for a moment; true once all are there.
bool PrepareScene(const std::string& scene);

// Files that others use are parsed once; this lets them go.
void ForgetParsedFiles();

// Scenes come from content/scenes; content/scenes.json lists those with a build index in their order, and
// content/layers.json the sorting layers.
void UseContentScenes();

}  // namespace engine
