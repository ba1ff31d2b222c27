/*
 * Tests the base class of local services through a small bank built on it, and the local links
 * service at the end. Pay records its call and begins a request; when that ends, the balance is
 * changed, stored and told to the caller. The fixture has requests answered at once, and single
 * tests replace this by holding them or by setting a pace.
 */
#include "services/StandIn.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "TestFolder.h"
#include "engine/app/App.h"
#include "engine/base/Log.h"
#include "engine/base/Threads.h"
#include "engine/storage/Preferences.h"
#include "services/links/LocalLinks.h"

namespace {

class Bank {
 public:
  virtual ~Bank() = default;
  virtual void Pay(int coins, std::function<void(int balance)> paid) = 0;
};

// Describe names the fields for Recall and Remember; one that is not listed here would not be
// stored.
struct Account {
  int balance = 0;
  static void Describe(Members<Account>& members) { members("balance", &Account::balance); }
};

class LocalBank : public Bank, public StandIn {
 public:
  LocalBank() : StandIn("Bank") { Recall(account); }
  void Pay(int coins, std::function<void(int)> paid) override {
    Record("Pay", coins, "gold");
    // The request ends after Pay has returned, so coins and paid are copied. The bank itself is
    // held by pointer and must still exist then. Storing comes before paid, so the caller hears of
    // a balance that is already kept.
    Begin("Pay", 3, [=, this] {
      account.balance += coins;
      Remember(account);
      paid(account.balance);
    });
  }
  Account account;
};

STAND_IN(Bank, LocalBank);

class StandInTest : public testing::Test {
 protected:
  StandInTest() { Start(); }
  ~StandInTest() override { App::Quit(); }
  // Also called by tests after App::Quit. The folder stays the same, so a new start finds the
  // files of the one before.
  void Start() {
    App::Start({.dataFolder = folder.Path(), .handDriven = true});
    StandIn::AnswerAtOnce();
  }
  TestFolder folder;
};

TEST_F(StandInTest, AnswersComeWhenAndWhereTheyAreWanted) {
  std::string told;
  const auto pay = [&](int coins) {
    Service<Bank>::Get()->Pay(coins, [&told](int balance) {
      told += (Threads::IsMain() ? "main " : "worker ") + std::to_string(balance) + " ";
    });
  };
  pay(1);
  // Even an answer at once waits for the next step and does not arrive inside Pay.
  EXPECT_EQ(told, "");
  App::Step();
  EXPECT_EQ(told, "main 1 ");

  const auto bank = Service<Bank>::As<LocalBank>();
  bank->HoldRequests();
  bank->AnswerOnWorker();
  pay(2);
  pay(3);
  App::Step();
  EXPECT_EQ(told, "main 1 ");
  EXPECT_EQ(bank->OpenRequests("Pay"), 2);
  // Ends the oldest request first: 1 + 2 = 3, then 3 + 3 = 6. The third call finds none open and
  // returns false.
  EXPECT_TRUE(bank->Complete());
  EXPECT_TRUE(bank->Complete("Pay"));
  EXPECT_FALSE(bank->Complete());
  App::Step();
  EXPECT_EQ(told, "main 1 worker 3 worker 6 ");
  ASSERT_EQ(bank->Calls("Pay").size(), 3u);
  EXPECT_EQ(bank->Calls().back().ToText(), "Pay(3,\"gold\")");
}

TEST_F(StandInTest, ThePaceSaysWhenARequestEndsAndWhetherItDoes) {
  struct Pace : ServicePace {
    double SecondsFor(const std::string& service, const std::string& request) override {
      asked += service + "." + request + " ";
      // "Bank.Pay " has 9 characters, so the first request takes half a second. The second makes
      // it 18, and that request does not end at all.
      return asked.size() > 10 ? INFINITY : 0.5;
    }
    void BeforeAnswer(const std::string&, const std::string&) override { asked += "answered "; }
    std::string asked;
  };
  const auto pace = std::make_shared<Pace>();
  StandIn::SetPace(pace);
  for (int i = 0; i < 2; i++) Service<Bank>::Get()->Pay(1, [](int) {});
  for (int i = 0; i < 25; i++) App::Step();
  EXPECT_EQ(pace->asked, "Bank.Pay Bank.Pay ");
  for (int i = 0; i < 1000; i++) App::Step();
  EXPECT_EQ(pace->asked, "Bank.Pay Bank.Pay answered ");
  EXPECT_EQ(Service<Bank>::As<LocalBank>()->account.balance, 1);
}

TEST_F(StandInTest, WhatAServiceKnowsOutlivesTheGameAndItsPreferences) {
  Service<Bank>::Get()->Pay(5, [](int) {});
  App::Step();
  Preferences::DeleteAll();
  App::Quit();
  Start();
  EXPECT_EQ(Service<Bank>::As<LocalBank>()->account.balance, 5);
  App::Quit();
  // Half a JSON object cannot be read, so the bank starts from 0 again and one line is logged.
  folder.Write("services/Bank.json", "{\"balance\":");
  Start();
  EXPECT_EQ(Service<Bank>::As<LocalBank>()->account.balance, 0);
  EXPECT_EQ(Log::Lines().size(), 1u);
}

TEST_F(StandInTest, AServiceCanBeAbsentUntilTheGameEnds) {
  Service<Bank>::Replace(nullptr);
  EXPECT_FALSE(Service<Bank>::IsPresent());
  EXPECT_THROW(Service<Bank>::Get()->Pay(1, {}), MissingReference);
  App::Quit();
  Start();
  EXPECT_TRUE(Service<Bank>::IsPresent());
}

TEST_F(StandInTest, LinksThatNoAppOpensThrow) {
  const auto links = Service<Links>::As<LocalLinks>();
  links->OpenUrl("https://example.com/games");
  EXPECT_THROW(links->OpenUrl("market://details?id=game"), std::runtime_error);
  links->schemes.insert("market");
  EXPECT_NO_THROW(links->OpenUrl("market://details?id=game"));
  // The call that threw is recorded too.
  EXPECT_EQ(links->Calls("OpenUrl").size(), 3u);
}

}  // namespace
