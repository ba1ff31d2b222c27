/*
 * Builds a player name by joining a random adjective to a random noun from a JSON resource, and
 * gives an empty string when that resource is absent.
 */
#include "core/helpers/RandomNameUtil.h"

#include "core/helpers/QivRandom.h"
#include "core/storage/QivJsonConvert.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/base/Utf16.h"

void PlayerNamingOptions::Describe(Members<PlayerNamingOptions>& members) {
  members("Adjectives", &PlayerNamingOptions::Adjectives);
  members("Nouns", &PlayerNamingOptions::Nouns);
}

std::string RandomNameUtil::GetRandomName() {
  const Ref<TextAsset> file = Resources::Get<TextAsset>("PlayerNamingOptions");
  if (!file) return {};
  const auto options = QivJsonConvert::Deserialize<PlayerNamingOptions>(file->text);
  const std::string name = QivRandom::pickRandom(options.Adjectives) + QivRandom::pickRandom(options.Nouns);
  // "SlyOwl" has 6 characters, so room is 2 and the upper bound is 19; "LuckyFox" has 8, so it
  // gets no number.
  const int room = 8 - Utf16::Length(name);
  return room > 0 ? name + std::to_string(Random::Range(0, 10 * room - 1)) : name;
}
