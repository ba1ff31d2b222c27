/*
 * Finds clan pictures by a number that counts from 1, and draws a random clan name from a JSON
 * list.
 */
#include "clans/ui/ClanAssetsHandler.h"

#include "clans/ClanConstants.h"
#include "core/helpers/QivRandom.h"
#include "core/storage/QivJsonConvert.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/picture/Picture.h"

DATA_ASSET(ClanAssetsHandler) {
  members("topRank", &ClanAssetsHandler::topRank);
  members("clanIconSprite", &ClanAssetsHandler::clanIconSprite);
}

Ref<ClanAssetsHandler> ClanAssetsHandler::Instance() {
  // Takes the place of an asset that can't be loaded, so callers get a handler either way.
  static Static<ClanAssetsHandler> empty;
  const auto shipped = Resources::Get<ClanAssetsHandler>("ClanAssetsHandler");
  return shipped ? shipped : &*empty;
}

// With 5 sprites, 0 gives place 0, 3 gives place 2 and 9 gives place 4.
Ref<Sprite> ClanAssetsHandler::Nearest(const List<Ref<Sprite>>& sprites, int number) {
  return sprites.empty() ? nullptr : sprites[static_cast<size_t>(std::clamp(number, 1, sprites.Count()) - 1)];
}

// Unlike Nearest, a number beyond the last badge falls back to the first one.
std::string ClanAssetsHandler::GetClanIconSpriteName(int badge) {
  const bool exists = badge >= ClanConstants::CLAN_ICON_FIRST_ID && badge <= ClanConstants::CLAN_ICON_LAST_ID;
  return "Clan-Icon-" + std::to_string(exists ? badge : ClanConstants::CLAN_ICON_FIRST_ID);
}

std::string RandomClanNameUtil::GetRandomName() {
  const Ref<TextAsset> file = Resources::Get<TextAsset>("ClanNamingOptions");
  return QivRandom::pickRandom(QivJsonConvert::Deserialize<List<std::string>>(file->text));
}
