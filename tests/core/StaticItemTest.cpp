/*
 * Checks that a static item is made once a run, is told to save through the manager, and starts
 * afresh after a restart.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "core/QivStaticItem.h"

namespace {

struct LateItem : QivStaticItem<LateItem>, IQivStatic {
  void Save() override { saves++; }
  int saves = 0;
};

struct EarlyItem : QivStaticItem<EarlyItem>, IQivStatic {
  void Init() override { Instance()->inits++; }
  // Registers an item while the manager goes through its items, so that pass must bear a growing
  // list.
  void Save() override { LateItem::Register(); }
  int inits = 0;
};

TEST(StaticItemTest, IsMadeOnceARunAndHearsOfAPauseThroughTheManager) {
  Driver game;
  game.Step();
  EarlyItem::Register();
  EXPECT_EQ(EarlyItem::Instance()->inits, 1);
  QivStaticManager::Instance();
  game.Pause();
  EXPECT_EQ(LateItem::Instance()->saves, 1);  // made during that very pass
  game.Resume();
  game.Restart();
  EXPECT_EQ(LateItem::Instance()->saves, 0);
}

}  // namespace
