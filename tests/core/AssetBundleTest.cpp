/*
 * Checks loading of popup templates and level texts from bundles, which here are folders of small
 * files in a temporary content folder. The fixture writes them before it starts the app on that
 * folder, and the tests then go through QivAssetBundleManager, either directly or with a callback.
 * Callbacks of the GetAsync calls and the unloading of a bundle need App::Step() to take effect.
 */
#include <gtest/gtest.h>

#include "TestFolder.h"
#include "core/QivFire.h"
#include "core/loading/QivAssetBundleManager.h"
#include "engine/app/App.h"
#include "services/crashes/LocalCrashReports.h"

namespace {

class AssetBundleTest : public testing::Test {
 protected:
  AssetBundleTest() {
    content.Write("bundles/popups/Farewell.json", R"({"position": [3, 4]})");
    content.Write("bundles/popups/Welcome.json", "{}");
    content.Write("bundles/DuvessaProfile/Profile.json", "{}");
    content.Write("bundles/levelbundle2001_3000/config_level_data_2500.txt", "1 2 3");
    App::Start({.contentFolder = content.Path(), .handDriven = true});
    Log::Clear();
  }
  ~AssetBundleTest() override { App::Quit(); }

  // As a member it is built before the constructor's body and destroyed after App::Quit(), so the
  // app doesn't outlive its content folder.
  TestFolder content;
};

TEST_F(AssetBundleTest, TemplatesComeFromTheirBundleUntilTheyAreGone) {
  const auto bundles = QivAssetBundleManager::Instance();
  const auto farewell = bundles->GetPopUp("Farewell");
  ASSERT_TRUE(farewell);
  EXPECT_EQ(farewell->Name(), "Farewell");
  EXPECT_EQ(bundles->GetPopUp("Welcome")->Name(), "Welcome");
  EXPECT_EQ(bundles->GetPopUp("Farewell"), farewell);
  EXPECT_FALSE(bundles->GetPopUp("Profile"));
  Ref<GameObject> profile;
  // Profile lies in the DuvessaProfile folder, not in popups, and is still delivered. It comes
  // before the call returns, as no step is run here.
  bundles->GetPopUp("Profile", "popups", [&](const Ref<GameObject>& fetched) { profile = fetched; });
  EXPECT_TRUE(profile);

  bundles->GetPopUp("Farewell");
  bundles->UnloadBundle(Bundle::Open("popups"));
  // Unloading takes effect within these steps. The Ref doesn't keep its template alive: it turns
  // empty, and a later GetPopUp loads the template anew.
  for (int i = 0; i < 15; i++) App::Step();
  EXPECT_FALSE(farewell);
  EXPECT_TRUE(bundles->GetPopUp("Farewell"));
}

TEST_F(AssetBundleTest, AMissingBundleGivesNoneAndOneLine) {
  const auto bundles = QivAssetBundleManager::Instance();
  Log::Clear();
  EXPECT_FALSE(bundles->GetStorePopUp("Shop"));
  ASSERT_EQ(Log::Lines().size(), 1u);
  EXPECT_EQ(Log::Lines()[0].text, "Failed to load AssetBundle:shop");
}

TEST_F(AssetBundleTest, LaterLoadsAnswerInAnyCase) {
  const auto bundles = QivAssetBundleManager::Instance();
  int answers = 0;
  Ref<GameObject> welcome;
  bundles->GetAsync<GameObject>("Welcome", "popups", [&](const Ref<GameObject>& fetched) { welcome = fetched; });
  // There is no shop bundle, yet the callback has to run, and just once, or a caller waiting for
  // it would hang.
  bundles->GetAsyncWithoutCache<GameObject>("Shop", "shop", [&](const Ref<GameObject>&) { answers++; });
  EXPECT_FALSE(welcome);
  for (int i = 0; i < 3; i++) App::Step();
  EXPECT_TRUE(welcome);
  EXPECT_EQ(answers, 1);
}

TEST_F(AssetBundleTest, ALevelTextThatIsMissingReachesTheCaller) {
  EXPECT_EQ(QivAssetBundleManager::LoadingLevelFromBundle("levelbundle2001_3000", 2500), "1 2 3");
  *QivFire::IsAvailable = true;
  *QivFire::isInitialized = true;
  // The bundle exists but has no text for level 2501. The exception is recorded once for the crash
  // reports and still reaches the caller; the next case, a missing bundle, throws the same type.
  EXPECT_THROW(QivAssetBundleManager::LoadingLevelFromBundle("levelbundle2001_3000", 2501), MissingReference);
  EXPECT_EQ(Service<CrashReports>::As<LocalCrashReports>()->Calls("RecordException").size(), 1u);
  EXPECT_THROW(QivAssetBundleManager::LoadingLevelFromBundle("levelbundle3001_4000", 3500), MissingReference);
}

}  // namespace
