/*
 * Checks the three kinds of singleton: one made on first use, one placed in a scene and one ticked
 * by the update manager. The test classes write each call they get into a shared text, whose order
 * the tests compare. The application is started and quit around each test, and the text is let go
 * only after quitting, because singletons still save then.
 */
#include <gtest/gtest.h>

#include "core/QivUpdateManager.h"
#include "engine/app/App.h"
#include "engine/world/Time.h"
#include "engine/world/World.h"

namespace {

std::string* told;

class Bank : public QivSingleton<Bank> {
 public:
  void Init() override {
    // The instance has to be known before Init runs, or code called from Init would try to make
    // another.
    EXPECT_EQ(Instance().Get() != nullptr, true);
    Say("init ");
  }
  void AppIsQuiting() override { Say("quitting "); }
  void Save() override { Say("save "); }
  void RefreshPause() override { Say("refresh "); }
  void Say(const char* what) {
    // Calls that come when no test is listening are dropped.
    if (told) *told += what;
  }
};

class Host : public QivSingletonScene<Host> {
 public:
  void Save() override {
    if (told) *told += "save ";
  }
};

class Clock : public QivSingletonUpdater<Clock> {
 public:
  int ticks = 0;

 private:
  void QivUpdate() override { ticks++; }
};

class Forgetful : public QivUpdater {
  void OnDisabled() override {}  // without the one of its base
};

class SingletonTest : public testing::Test {
 protected:
  void SetUp() override {
    told = &text;
    App::Start({});
  }
  void TearDown() override {
    App::Quit();
    told = nullptr;
  }
  std::string text;
};

TEST_F(SingletonTest, IsMadeOnFirstUseAndSavesOnPauseAndQuit) {
  EXPECT_FALSE(Bank::HasInstance());
  const Ref<Bank> bank = Bank::Instance();
  EXPECT_EQ(bank->gameObject->Name().substr(bank->gameObject->Name().find(" [")), " [Qiv.Singleton]");
  App::Pause();
  App::Resume();
  // Turns off saving alone: the second pause adds no "save", while both resumes add "refresh". The
  // flag is static and has to be set back.
  QivSingletonBase::CanSave = false;
  App::Pause();
  App::Resume();
  EXPECT_EQ(text, "init save refresh refresh ");
  // A second copy is removed together with its object, and the first stays the instance.
  GameObject::Create("second")->Add<Bank>();
  App::Step();
  EXPECT_FALSE(Scenes::FindObject("second"));
  EXPECT_EQ(Bank::Instance(), bank);
  text.clear();
  QivSingletonBase::CanSave = true;
  engine::World::Get().Quit();
  // Quitting is announced before the save; afterwards Instance gives nothing instead of making a
  // new one.
  EXPECT_EQ(text, "quitting save ");
  EXPECT_FALSE(Bank::Instance());
}

TEST_F(SingletonTest, ASceneManagerGivesItsRoleOnAndSavesOnce) {
  auto* first = GameObject::Create("first")->Add<Host>();
  GameObject::Create("second")->Add<Host>();
  App::Step();
  EXPECT_FALSE(Scenes::FindObject("second"));
  // Switching the first host off frees the role, so the third is not removed as a duplicate.
  first->gameObject->SetActive(false);
  auto* third = GameObject::Create("third")->Add<Host>();
  EXPECT_EQ(Host::Instance(), Ref<Host>(third));
  text.clear();
  third->gameObject->DestroyNow();
  EXPECT_EQ(text, "save ");
}

TEST_F(SingletonTest, UpdatersTickInRealTimeWhileTheGameStandsStill) {
  QivUpdateManager::Instance();
  const Ref<Clock> clock = Clock::Instance();
  Time::SetScale(0);
  App::Step();
  App::Step();
  // Ticks do not follow frames: two steps give one tick, and the next 60 give just one more,
  // although game time stands still.
  EXPECT_EQ(clock->ticks, 1);
  for (int i = 0; i < 60; i++) App::Step();
  EXPECT_EQ(clock->ticks, 2);
  clock->gameObject->SetActive(false);
  for (int i = 0; i < 60; i++) App::Step();
  EXPECT_EQ(clock->ticks, 2);
  clock->gameObject->SetActive(true);
  // Switched on again, it ticks on the very next step.
  App::Step();
  EXPECT_EQ(clock->ticks, 3);
}

TEST_F(SingletonTest, NoUpdaterIsCalledAfterItsEnd) {
  const auto loop = QivUpdateManager::Instance();
  const int seat = loop->GetEmptySeat();
  GameObject::Create("forgetful")->Add<Forgetful>();
  EXPECT_NE(loop->GetEmptySeat(), seat);
  Scenes::FindObject("forgetful")->DestroyNow();
  App::Step();
  // The updater never gave its seat back, so the loop itself has to notice the dead one and free
  // the seat during a step.
  EXPECT_EQ(loop->GetEmptySeat(), seat);
}

}  // namespace
