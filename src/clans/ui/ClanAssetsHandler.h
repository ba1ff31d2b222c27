#pragma once

#include "engine/assets/DataAsset.h"

class Sprite;

// The badges of clans and the medals of their best three. A number that is too small or too large gives the nearest.
class ClanAssetsHandler : public DataAsset {
 public:
  static void Describe(Members<ClanAssetsHandler>& members);

  List<Ref<Sprite>> topRank, clanIconSprite;

  static Ref<ClanAssetsHandler> Instance();
  Ref<Sprite> GetClanIconSpriteID(int badge) const { return Nearest(clanIconSprite, badge); }
  Ref<Sprite> GetTopRank(int rank) const { return Nearest(topRank, rank); }
  static std::string GetClanIconSpriteName(int badge);

 private:
  static Ref<Sprite> Nearest(const List<Ref<Sprite>>& sprites, int number);
};

class RandomClanNameUtil {
 public:
  static std::string GetRandomName();
};
