/*
 * Runs the content and text checks over the real content, and then checks the text check itself
 * with labels made to fail. Each test starts the app with its content and quits it at the end, so
 * none depends on another.
 */
#include <gtest/gtest.h>

#include "engine/app/App.h"
#include "engine/assets/ContentCheck.h"
#include "engine/text/Text.h"
#include "text/TextCheck.h"
#include "ui/texts/QivText.h"

namespace {

TEST(ContentTest, AllTemplatesScenesAndAssetsCanBeMade) {
  App::Start(App::WithContent());
  ASSERT_NE(App::Options().contentFolder, "");
  // Each finding becomes a failure of its own, so one run lists them all.
  for (const std::string& wrong : engine::CheckContent()) ADD_FAILURE() << wrong;
  App::Quit();
}

TEST(ContentTest, AllTextsFitInAllLanguages) {
  App::Start(App::WithContent());
  for (const std::string& wrong : CheckTexts()) ADD_FAILURE() << wrong;
  App::Quit();
}

TEST(ContentTest, TextsThatDoNotFitAreNamed) {
  App::Start(App::WithContent());
  struct Case {
    const char* english;
    Vector2 box;
    bool autoSize;
    TextOverflow overflow;
    const char* fault;  // none when all languages fit
  };
  // The first two rows share a text and differ only in the box: 400 wide suits all languages,
  // while 150 is too narrow for the Russian one.
  const Case cases[] = {{"Level 12", {400, 60}, false, TextOverflow::Show, nullptr},
                        {"Level 12", {150, 40}, false, TextOverflow::Show, "in RU runs over its box"},
                        {"Day 12", {130, 45}, false, TextOverflow::Dots, "in FI is cut"},
                        {"Shield Activated", {170, 400}, false, TextOverflow::Show, "in SV breaks inside a word"},
                        {"Choose your boosters", {170, 20}, true, TextOverflow::Show, "in ES shrinks too far"}};
  for (const Case& tried : cases) {
    GameObject* object = GameObject::Create("Label");
    object->MakeRect();
    object->SetSize(tried.box);
    RichText* text = object->Add<RichText>();
    text->autoSize = tried.autoSize;
    text->overflow = tried.overflow;
    object->Add<QivText>()->Set(tried.english);
    std::string faults;
    for (const std::string& fault : TextWatch().Look()) faults += fault + "\n";
    // A row with a fault passes when that fault is among those found, while a row without one
    // needs an empty list.
    EXPECT_TRUE(tried.fault ? faults.find(tried.fault) != std::string::npos : faults.empty())
        << tried.english << faults;
    // Removed at once, so the next row's look does not find this label again.
    object->DestroyNow();
  }
  App::Quit();
}

}  // namespace
