#pragma once

// What a product of the shop contains.
struct Currency {
  int Gold = 0;  // gems
  int Diamond = 0;
  int Bomb = 0;
  int Colorful = 0;
  int Fireball = 0;
  int Snake = 0;  // arrows in the packs named after cities
  int Hearts = 0;
  int InfiniteLifeHours = 0;

  static Shared<Currency> Empty();
  static Shared<Currency> FromGold(int gold);
  static Shared<Currency> FromBundle(int gold, int bomb, int colorful, int fireball, int snake);

  // A running sale adds so many percent.
  void AddGoldSale(int sale);

  bool operator==(const Currency&) const = default;

  // Nothing in the game calls these yet.
  static Shared<Currency> FromGems(int gold, int diamond, int sale);
  static Shared<Currency> FromBoost(int hearts, int bomb, int colorful, int infiniteLifeHours);
  static Shared<Currency> FromRoyalPack(int gold, int infiniteLifeHours, int bomb, int arrow, int colorful,
                                        int fireball);
};
