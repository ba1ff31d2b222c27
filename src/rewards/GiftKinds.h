#pragma once

#include "rewards/GiftUI.h"

// What must be on the screen for a gift to land.
enum GiftGroups { Counters = 1, Boosts = 2, BonusBoosts = 4, ExtraShots = 8 };

// How a kind flies.
struct GiftKind {
  GiftType type;
  Ref<MoveMe> GiftUI::*mover;
  Ref<GameObject> GiftUI::*target;
  int groups;
};

// None for kinds that don't fly.
const GiftKind* FindGiftKind(GiftType type);
int GroupsOf(GiftType type);
int GroupsOf(const List<GiftUI::Gift>& gifts);
