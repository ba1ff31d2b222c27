#include "engine/assets/TextAsset.h"

static const AssetRegistration<TextAsset> texts({".txt", ".csv"}, [](const AssetFile& file) {
  auto* asset = new TextAsset;
  asset->text = file.Bytes();
  return asset;
});
