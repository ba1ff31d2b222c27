/*
 * Makes two purchases in the local store, one that the player accepts and one that is declined, in
 * an app that has a window but draws through SDL's dummy driver. Cover::AnswerBy stands in for the
 * player's choice. The questions and the store's callbacks all write to told, so a single
 * comparison checks both their content and their order.
 */
#include "services/store/LocalStore.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/app/App.h"
#include "engine/ui/Cover.h"

namespace {

// In a window that nobody sees.
TEST(LocalStoreTest, ThePlayerDecidesOnEachPurchase) {
  // SDL reads this hint when video starts, so it has to be set before App::Start.
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
  App::Start(App::WithContent({.window = true, .width = 90, .height = 160, .handDriven = true}));
  ASSERT_TRUE(App::HasWindow());
  List<std::string> told;
  int answer = 0;
  Cover::AnswerBy([&](const Cover& cover) {
    told.push_back(cover.message);
    return answer;
  });
  const auto store = Service<Store>::Get();
  store->Initialize({{"gem_small"}},
                    {.initialized = [&] { told.push_back("open"); },
                     .initializeFailed = {},
                     .processPurchase =
                         [&](const auto& product) {
                           told.push_back("sold " + product->definition.id);
                           return PurchaseProcessingResult::Complete;
                         },
                     .purchaseFailed = [&](const auto&, auto reason) { told.push_back(EnumName(reason)); },
                     .purchaseDeferred = {}});
  for (int i = 0; i < 40; i++) App::Step();
  // The handler holds answer by reference: 0 accepts the first purchase, 1 cancels the second.
  for (; answer < 2; answer++) {
    store->Purchase("gem_small");
    App::Step();
  }
  const std::string question = "Handful of Coins for $1.99?\nNobody takes any money.";
  EXPECT_EQ(told, (List<std::string>{"open", question, "sold gem_small", question, "UserCancelled"}));
  App::Quit();
  SDL_ResetHint(SDL_HINT_VIDEODRIVER);
}

}  // namespace
