/*
 * Builds objects from JSON files and checks every reference, override and error message that comes
 * of it. A test writes its files into a temporary content folder, calls Start, and then loads
 * templates from bundles or whole scenes. Templates serve as patterns: GameObject::Copy makes the
 * objects that tests change, and the pattern must stay as it was. Problems in a file don't throw
 * here but end up in the log, so Logged is both a subject of the tests and the explanation when
 * one fails. The last tests cover the work done ahead of a scene load.
 */
#include <gtest/gtest.h>

#include "TestFolder.h"
#include "engine/app/App.h"
#include "engine/assets/AssetStore.h"
#include "engine/assets/Bundle.h"
#include "engine/assets/DataAsset.h"
#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/assets/TextAsset.h"
#include "engine/base/Log.h"
#include "engine/world/Preparation.h"
#include "engine/world/Scenes.h"
#include "engine/world/WidgetEvent.h"

namespace {

// A plain struct that files can fill through Describe. A field left out in the file keeps its
// default, so {} is a valid prize with an amount of 1.
struct Prize {
  static void Describe(Members<Prize>& members) {
    members("name", &Prize::name);
    members("amount", &Prize::amount);
  }
  std::string name;
  int amount = 1;
};

class Price : public DataAsset {
 public:
  static void Describe(Members<Price>& members);
  int coins = 0;
};
DATA_ASSET(Price) { members("coins", &Price::coins); }

// Has a field of each kind that the tests fill from files: plain values, lists, shared structs,
// references to objects, components and assets, and events. Files reach its operations by name.
class Shelf : public Component {
 public:
  static void Describe(Members<Shelf>& members);
  void Open() { opened++; }
  void Fill(int amount) { filled += amount; }

  std::string label = "none";
  // A list in a file replaces this default as a whole: [7] gives one size and not four.
  List<int> sizes{1, 2, 3};
  List<Shared<Prize>> prizes;
  Ref<GameObject> door;
  Ref<Shelf> neighbour;
  List<Ref<GameObject>> rows;
  Ref<GameObject> row;
  Ref<Price> price;
  Ref<TextAsset> text;
  WidgetEvent<> onPress;
  WidgetEvent<int> onCount;
  // Not among the FIELDS. They count what the operations did, so a test can tell that an event
  // reached the right shelf.
  int opened = 0, filled = 0;
};
COMPONENT(Shelf, Component) {
  FIELDS(label, sizes, prizes, door, neighbour, rows, row, price, text, onPress, onCount);
  OPERATIONS(Open, Fill);
}

class TemplateTest : public testing::Test {
 protected:
  // Not done in SetUp, because each test has to write its files first. Clearing the log drops what
  // the start itself wrote, so that tests can count the lines.
  void Start() {
    App::Start({.dataFolder = {}, .contentFolder = content.Path()});
    Log::Clear();
  }
  void TearDown() override { App::Quit(); }
  // Needs a bundle named shop, so the test must have written one. The result is used long after
  // the bundle is released; it is empty if the template has errors.
  Ref<GameObject> Load(const std::string& asset) {
    const Ref<Bundle> bundle = Bundle::Open("shop");
    const auto found = bundle->Get<GameObject>(asset);
    bundle->Release();
    return found;
  }
  std::string Logged() {
    std::string all;
    for (const auto& line : Log::Lines()) all += line.text + "\n";
    return all;
  }
  TestFolder content;
};

TEST_F(TemplateTest, FilesBecomeTreesWhoseReferencesLeadInside) {
  // Shows the ways to name a target: a path such as "Wall/Door", "." for the object itself, and a
  // class name for a component on it. In "/:Shelf#2" the slash leads to the root, and #2 counts
  // from 1, so it means shelves[1].
  content.Write("bundles/shop/Shop.json", R"({
    "anchor": "stretch", "tag": "popup", "layer": 5,
    "Shelf": [{"label": "first", "door": "Wall/Door", "neighbour": "Wall", "sizes": [7],
               "prizes": [{"name": "gem", "amount": 5}], "rows": ["Wall", "Wall/Door"]},
              {"enabled": false, "neighbour": "Shelf"}],
    "children": {
      "Wall": {"anchor": "top stretch", "height": 80, "margin": 10, "Shelf": {"neighbour": "Shelf"}, "children": {
        "Door": {"active": false, "position": [3, 4], "scale": 2, "rotation": 90,
                 "Shelf": {"neighbour": "/:Shelf#2", "door": "."}}}}}
  })");
  Start();
  const Ref<GameObject> shop = Load("Shop");
  ASSERT_TRUE(shop) << Logged();
  // From here on the copy is looked at, so each expected reference must lead to an object inside
  // the copy and not back into the template.
  auto* copy = GameObject::Copy(*shop);
  const auto shelves = copy->GetAll<Shelf>();
  const Ref<GameObject> wall = copy->Find("Wall"), door = copy->Find("Wall/Door");
  EXPECT_EQ(copy->Name(), "Shop");
  EXPECT_EQ(copy->tag, "popup");
  EXPECT_EQ(shelves[0]->label, "first");
  EXPECT_EQ(shelves[0]->sizes, List<int>{7});
  EXPECT_EQ(shelves[0]->door, door);
  // The file names only the object "Wall"; the type of the field picks the Shelf on it.
  EXPECT_EQ(shelves[0]->neighbour, wall->Get<Shelf>());
  EXPECT_EQ(shelves[0]->rows, (List<Ref<GameObject>>{wall, door}));
  EXPECT_EQ(shelves[1]->sizes.Count(), 3);
  EXPECT_FALSE(shelves[1]->IsEnabled());
  EXPECT_EQ(wall->Get<Shelf>()->neighbour, wall->Get<Shelf>());
  EXPECT_EQ(door->Get<Shelf>()->neighbour, shelves[1]);
  EXPECT_EQ(door->Get<Shelf>()->door, door);
  EXPECT_FALSE(door->IsActive());
  copy->SetSize({600, 1000});
  // The width follows the parent less the margin on both sides, 600 - 2 * 10, while the height is
  // fixed by the file.
  EXPECT_EQ(wall->Size(), (Vector2{580, 80}));
  EXPECT_EQ(door->AnchoredPosition(), (Vector2{3, 4}));

  // Shared structs are copied too, so the change must not show in the template.
  shelves[0]->prizes[0]->amount = 9;
  EXPECT_EQ(shop->Get<Shelf>()->prizes[0]->amount, 5);
}

TEST_F(TemplateTest, UsedTemplatesAreAdjusted) {
  // The label goes through three hands: "label" here, "text" where Button uses it, and "Buy" where
  // the shop reaches inside the button. The outermost one wins.
  content.Write("bundles/widgets/Label.json", R"({"size": [50, 20], "Shelf": {"label": "label", "door": "."}})");
  content.Write("bundles/widgets/Button.json", R"({
    "size": [200, 80], "Shelf": {"label": "button", "sizes": [4, 5], "door": "Label"},
    "children": {"Label": {"use": "widgets/Label", "Shelf": {"label": "text"}}}
  })");
  // "inside" adjusts objects that came with the used template and may add children to them, while
  // "children" next to it would add to the button itself.
  content.Write("bundles/shop/Shop.json", R"({"children": {
    "Buy": {"use": "widgets/Button", "anchor": "bottom", "Shelf": {"neighbour": "Close"},
            "inside": {"Label": {"Shelf": {"label": "Buy"}, "children": {"Coin": {}}}}},
    "Close": {"use": "widgets/Button", "Shelf": {"sizes": [6]}}}})");
  Start();
  const Ref<GameObject> shop = Load("Shop");
  ASSERT_TRUE(shop) << Logged();
  const Ref<GameObject> buy = shop->Find("Buy"), close = shop->Find("Close");
  // The Shelf in the shop's file adjusts the button's own one instead of adding a second.
  EXPECT_EQ(buy->GetAll<Shelf>().Count(), 1);
  EXPECT_EQ(buy->Get<Shelf>()->label, "button");
  // A path from the button's file stays within this button, while "Close" from the shop's file
  // finds the neighbour in the shop.
  EXPECT_EQ(buy->Get<Shelf>()->door, buy->Find("Label"));
  EXPECT_EQ(buy->Get<Shelf>()->neighbour, close->Get<Shelf>());
  EXPECT_EQ(buy->Find("Label")->Get<Shelf>()->label, "Buy");
  EXPECT_TRUE(buy->Find("Label/Coin"));
  EXPECT_EQ(buy->Size(), (Vector2{200, 80}));
  // What was adjusted inside Buy doesn't touch another use of the same template.
  EXPECT_EQ(close->Find("Label")->Get<Shelf>()->label, "text");
  EXPECT_EQ(close->Get<Shelf>()->sizes, List<int>{6});
}

TEST_F(TemplateTest, EventsRunTheOperationsThatTheFileBinds) {
  // The raw string needs a delimiter of its own, because the )" after SetActive(false would end a
  // plain one. An event takes one operation or a list. Arguments stand in parentheses; without
  // them, as in onCount, the operation gets the value that was raised.
  content.Write("bundles/shop/Shop.json", R"json({
    "Shelf": {"onPress": ["Door.SetActive(false)", "Door.Fill(3)", "Shelf.Open"], "onCount": "Door:Shelf.Fill"},
    "children": {"Door": {"Shelf": {}}}})json");
  Start();
  const Ref<GameObject> shop = Load("Shop");
  ASSERT_TRUE(shop) << Logged();
  auto* copy = GameObject::Copy(*shop);
  copy->Get<Shelf>()->onPress.Raise();
  copy->Get<Shelf>()->onCount.Raise(4);
  EXPECT_EQ(copy->Get<Shelf>()->opened, 1);
  EXPECT_FALSE(copy->Find("Door")->IsActive());
  // 3 from the file and 4 from the raised value. The first operation has already hidden the door
  // by then, which doesn't keep Fill from running.
  EXPECT_EQ(copy->Find("Door")->Get<Shelf>()->filled, 7);
  EXPECT_EQ(shop->Find("Door")->Get<Shelf>()->filled, 0);
}

TEST_F(TemplateTest, EveryErrorIsNamedWithItsPlace) {
  content.Write("bundles/widgets/Broken.json", R"({"Shelf": {"label": 4}})");
  // Holds eleven errors of its own, and the broken label adds the twelfth. Reading goes on after
  // each of them, so that one load names them all.
  content.Write("bundles/shop/Shop.json", R"({
    "anchor": "topp", "Shelff": {},
    "Shelf": {"label": [], "colour": "red", "door": "Dor", "price": "@shop/None", "onPress": "Door.Shut",
              "prizes": [{}, {"nme": "x"}]},
    "inside": {"Window": {}},
    "children": {"Door": {"use": "widgets/Broken", "active": 1}, "Self": {"use": "shop/Shop"}}})");
  // The comma after the brace is the 13th character of the second line, the place that the message
  // has to give.
  content.Write("bundles/shop/NoJson.json", "{\n  \"Shelf\": {,}\n}");
  Start();
  EXPECT_FALSE(Load("Shop"));
  const std::string logged = Logged();
  for (const char* line : {
           "shop/Shop: there is no component class \"Shelff\"",
           "shop/Shop: anchor: \"topp\" is none of left, right, top, bottom, center and stretch",
           "shop/Shop: inside: there is no object \"Window\"",
           "shop/Shop: Door.active: true or false was expected",
           "shop/Shop: Self.use: \"shop/Shop\" uses itself",
           "shop/Shop: Shelf.label: a text was expected",
           "shop/Shop: Shelf: there is no field \"colour\"",
           "shop/Shop: Shelf.door: there is no object \"Dor\"",
           "shop/Shop: Shelf.price: there is no Price \"@shop/None\"",
           "shop/Shop: Shelf.onPress: there is no operation Shut in \"Door.Shut\"",
           "shop/Shop: Shelf.prizes[1]: there is no field \"nme\"",
           "shop/Shop: Door uses widgets/Broken: Shelf.label: a text was expected",
       }) {
    // The line break belongs to the search, so the message has to end where the expected text
    // does.
    EXPECT_NE(logged.find(std::string(line) + "\n"), std::string::npos) << line;
  }
  // Exactly as many lines as are listed above, so no error is told twice or draws others after it.
  EXPECT_EQ(std::count(logged.begin(), logged.end(), '\n'), 12) << logged;
  Log::Clear();
  EXPECT_FALSE(Load("NoJson"));
  EXPECT_NE(Logged().find("shop/NoJson: parse error at line 2, column 13"), std::string::npos) << Logged();
}

TEST_F(TemplateTest, AssetsComeFromBundlesAndResourcesByNameAndType) {
  // Row and Shop refer to each other, so neither can be finished before the other is begun.
  // "@shop/Shop" names a bundle and an asset in it, while "@prices/Cheap" and "@Note" are found
  // among the resources.
  content.Write("bundles/shop/Row.json",
                R"({"Shelf": {"row": "@shop/Shop", "price": "@prices/Cheap", "text": "@Note"}})");
  content.Write("bundles/shop/Shop.json", R"({"Shelf": {"row": "@shop/Row", "neighbour": "@shop/Row"}})");
  content.Write("resources/prices/Cheap.data.json", R"({"type": "Price", "coins": 5})");
  content.Write("resources/Note.txt", "hello");
  // A bundle may also be a single pack file. It is opened by its name without the ending, just
  // like a folder.
  engine::WritePack(content.Path() + "/bundles/levels.pack", {{"grid 1.txt", "1,2"}, {"grid 2.txt", "3\n\n4"}});
  Start();
  EXPECT_FALSE(Bundle::Open("none"));
  const Ref<GameObject> shop = Load("Shop"), row = Load("Row");
  ASSERT_TRUE(shop) << Logged();
  // Both ways around, the reference leads to the very template that the bundle hands out and not
  // to a second one.
  EXPECT_EQ(shop->Get<Shelf>()->row, row);
  EXPECT_EQ(shop->Get<Shelf>()->neighbour, row->Get<Shelf>());
  EXPECT_EQ(row->Get<Shelf>()->row, shop);
  EXPECT_EQ(row->Get<Shelf>()->price->coins, 5);
  EXPECT_EQ(row->Get<Shelf>()->price, Resources::Get<Price>("prices/Cheap"));
  EXPECT_EQ(row->Get<Shelf>()->text->text, "hello");
  // The note lies in the root of the resources, so a path through a folder must not find it.
  EXPECT_FALSE(Resources::Get<TextAsset>("shop/Note"));
  EXPECT_EQ(Resources::GetAll<Price>("prices").Count(), 1);

  Ref<Bundle> levels = Bundle::Open("levels");
  const auto texts = levels->GetAll<TextAsset>();
  ASSERT_EQ(texts.Count(), 2);
  EXPECT_EQ(texts[1]->text, "3\n\n4");
  EXPECT_EQ(levels->Get<TextAsset>("grid 1")->name, "grid 1");
  // Keep lets go of the bundle but leaves what was taken from it alive.
  levels->Release(Bundle::Taken::Keep);
  EXPECT_FALSE(levels);
  EXPECT_TRUE(texts[1]);
  // Drop also takes the texts that were handed out through the earlier opening, so the old
  // reference turns empty. Opening the bundle once more reads them anew.
  Bundle::Open("levels")->Release(Bundle::Taken::Drop);
  EXPECT_FALSE(texts[1]);
  EXPECT_EQ(Bundle::Open("levels")->Get<TextAsset>("grid 2")->text, "3\n\n4");

  // Even a bundle that was opened before is handed over only in the next step.
  Bundle::Opening opening = Bundle::OpenLater("shop");
  EXPECT_FALSE(opening.IsDone());
  App::Step();
  EXPECT_TRUE(opening.IsDone());
  EXPECT_EQ(opening.Result()->Get<GameObject>("Row"), row);
}

TEST_F(TemplateTest, ScenesComeFromContent) {
  content.Write("scenes.json", R"(["Title", "Broken"])");
  content.Write("scenes/Title.json",
                R"({"Hall": {"Shelf": {"door": "Garden/Gate"}}, "Garden": {"children": {"Gate": {}}}})");
  content.Write("scenes/Broken.json", R"({"Hall": {"Shelf": {"door": "Gate"}}})");
  Start();
  Scenes::Load(0);
  App::Step();
  App::Step();
  EXPECT_EQ(Scenes::Active().name, "Title");
  ASSERT_TRUE(Scenes::FindFirst<Shelf>()) << Logged();
  EXPECT_EQ(Scenes::FindFirst<Shelf>()->door, Scenes::FindObject("Garden/Gate"));
  const SceneLoad broken = Scenes::Load(1);
  App::Step();
  App::Step();
  EXPECT_TRUE(broken.HasFailed());
  // The message names the object, component and field, just as for templates, and the error fails
  // the whole load.
  EXPECT_NE(Logged().find("Hall/Shelf.door: there is no object \"Gate\""), std::string::npos) << Logged();
}

// Two templates refer to each other, and a third is only a part of the scene.
TEST_F(TemplateTest, WhatASceneNeedsIsMadeBefore) {
  content.Write("scenes/Title.json", R"({"Hall": {"use": "shop/Wall"}})");
  content.Write("bundles/shop/Wall.json", R"({"Shelf": {"door": "@shop/Box"}})");
  content.Write("bundles/shop/Box.json", R"({"Shelf": {"door": "@shop/Lid"}})");
  content.Write("bundles/shop/Lid.json", R"({"Shelf": {"door": "@shop/Box"}})");
  Start();
  // A call may do just a part of the work and returns true when nothing is left. The bound of 100
  // keeps the circle of Box and Lid from hanging the test.
  for (int i = 0; i < 100 && !engine::PrepareScene("Title"); i++) {
  }
  for (const char* name : {"shop/Box", "shop/Lid"}) EXPECT_TRUE(engine::AssetStore::Get().IsMade(name)) << name;
  // The scene uses the wall as a part of itself, so no template of it has to be made. What the
  // wall refers to is needed nevertheless.
  EXPECT_FALSE(engine::AssetStore::Get().IsMade("shop/Wall"));
  EXPECT_EQ(Logged(), "");
}

// The label only looks like the name of a broken file, which the scene can do without.
TEST_F(TemplateTest, NothingThatFailsAheadEndsALoad) {
  content.Write("scenes.json", R"(["Title"])");
  content.Write("scenes/Title.json", R"({"Hall": {"Shelf": {"label": "@shop/Torn"}}})");
  content.Write("bundles/shop/Torn.json", R"({"Shelf": )");
  Start();
  // Taken before the loop replaces the function, so that the first round runs the engine's own
  // preparation and the second one that throws.
  const auto prepare = *engine::prepareScene;
  ASSERT_TRUE(prepare);
  const auto fail = [](const std::string&) -> bool { throw std::runtime_error("no memory"); };
  for (const auto& way : {prepare, std::function<bool(const std::string&)>(fail)}) {
    *engine::prepareScene = way;
    const SceneLoad load = Scenes::Load(0);
    // A preparation may take several steps, so the load gets up to 100 of them.
    for (int i = 0; i < 100 && !load.IsDone(); i++) App::Step();
    EXPECT_TRUE(load.IsDone());
    EXPECT_FALSE(load.HasFailed()) << Logged();
    EXPECT_TRUE(Scenes::FindObject("Hall"));
  }
}

TEST_F(TemplateTest, LaterLoadsWaitForOneThatIsBeingPrepared) {
  content.Write("scenes.json", R"(["Title"])");
  content.Write("scenes/Title.json", R"({"Hall": {}})");
  content.Write("scenes/More.json", R"({"More": {}})");
  Start();
  // Holds back the preparation of "Title" until it is set, while "More" is ready at once.
  bool isReady = false;
  *engine::prepareScene = [&](const std::string& name) { return isReady || name == "More"; };
  Scenes::Load(0);
  const SceneLoad more = Scenes::LoadMore("More");
  for (int i = 0; i < 3; i++) App::Step();
  // More must not overtake: the load of Title replaces what is there and would take More's objects
  // with it.
  EXPECT_FALSE(more.IsDone());
  isReady = true;
  // Once Title is ready, a single step carries out both loads in the order in which they were
  // asked for.
  App::Step();
  for (const char* name : {"Hall", "More"}) EXPECT_TRUE(Scenes::FindObject(name)) << name;
}

}  // namespace
