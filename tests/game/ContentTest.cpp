#include <gtest/gtest.h>

#include "engine/app/App.h"
#include "engine/assets/ContentCheck.h"

namespace {

TEST(ContentTest, AllTemplatesScenesAndAssetsCanBeMade) {
  App::Start(App::WithContent());
  ASSERT_NE(App::Options().contentFolder, "");
  for (const std::string& wrong : engine::CheckContent()) ADD_FAILURE() << wrong;
  App::Quit();
}

}  // namespace
