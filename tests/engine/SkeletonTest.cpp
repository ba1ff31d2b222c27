/*
 * Plays a small figure in a running app and checks which events it tells in which step, where its
 * bones stand and what it draws. SetUp writes the figure's files, starts the app and hooks up
 * three handlers that note starts, ends and events; Steps runs the app and returns these notes.
 * The expected step numbers follow from the lengths at sixty steps a second, so 0.3 seconds are 18
 * steps. A test that adds files quits first and calls SetUp again, which also renews the view.
 */
#include <gtest/gtest.h>

#include "TestFolder.h"
#include "engine/animation/SkeletonView.h"
#include "engine/app/App.h"
#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/world/Time.h"

namespace {

// The hand's rest point is (100, 50): the arm sits at (100, 0) and is turned by 90, so the hand's
// 50 along it point up. The crown slot stays empty until a piece is put in.
constexpr const char* otter = R"({
  "type": "SkeletonData", "folder": "looks",
  "bones": {"root": {}, "arm": {"parent": "root", "at": [100, 0], "turn": 90}, "hand": {"parent": "arm", "at": [50, 0]}},
  "slots": {"body": {"bone": "root"}, "crown": {"bone": "hand", "piece": ""}},
  "skins": {"default": {"body": {"picture": "body"}, "gold": {"picture": "crown"}}, "Dress-01": {"body": {"picture": "blue"}}},
  "animations": {
    "Idle": {"length": 0.5, "bones": {"arm": {"turn": [[0, 0], [0.25, 90, "Linear"], [0.5, 0]]}}},
    "Throw": {"length": 0.3, "events": [[0, "Start"], [0.1, "Drop"], [0.3, "Last"]]},
    "Wave": {"length": 0.2, "bones": {"arm": {"move": [[0, 0, 0], [0.1, 0, 100, "Linear"]]}}}
  }
})";

class SkeletonTest : public testing::Test {
 protected:
  void SetUp() override {
    content.Write("resources/otter.data.json", otter);
    for (const char* picture : {"body", "crown", "blue"}) {
      content.Write("resources/looks/" + std::string(picture) + ".svg",
                    "<svg xmlns='http://www.w3.org/2000/svg' width='8' height='8'><rect width='8' height='8'/></svg>");
    }
    App::Start({.contentFolder = content.Path()});
    Log::Clear();
    view = GameObject::Create("otter")->Add<SkeletonView>();
    view->data = Resources::Get<SkeletonData>("otter");
    ASSERT_TRUE(view->data);
    view->Started.Add([this](const std::string& name) { Tell("+" + name); });
    view->Completed.Add([this](const std::string& name) { Tell("-" + name); });
    view->Happened.Add([this](const std::string& name) { Tell("!" + name); });
  }
  void TearDown() override { App::Quit(); }
  // The sign tells what happened: + for a start, - for an end, ! for an event. The number counts
  // the steps since Steps last returned, so what Play tells at once gets 0.
  void Tell(const std::string& what) { told += what + "@" + std::to_string(Time::Steps() - since) + " "; }
  // What was told since the last call and while so many steps ran, each with the step in which it came.
  std::string Steps(int count) {
    for (int i = 0; i < count; i++) App::Step();
    since = Time::Steps();
    return std::exchange(told, "");
  }

  TestFolder content;
  SkeletonView* view = nullptr;
  std::string told;
  int64_t since = 0;
};

TEST_F(SkeletonTest, TellsOfEventsAndOfEachEnd) {
  view->Play("Throw", false);
  // An event at time 0 comes with the first step and not with Play, and one at the very end still
  // comes before the end itself.
  EXPECT_EQ(Steps(30), "+Throw@0 !Start@1 !Drop@6 !Last@18 -Throw@18 ");
  EXPECT_EQ(view->Current(), "Throw") << "an ended animation stays the current one";
  view->Play("Wave", true);
  EXPECT_EQ(Steps(25), "+Wave@0 -Wave@12 -Wave@24 ");
  view->Play("Idle", true);
  EXPECT_EQ(Steps(10), "+Idle@0 ") << "the replaced one is not completed";
  view->timeScale = 2;
  EXPECT_EQ(Steps(10), "-Idle@10 ");
  view->gameObject->SetActive(false);
  EXPECT_EQ(Steps(60), "");
}

TEST_F(SkeletonTest, HandlersPlayWhatComesNext) {
  view->Completed.Add([this](const std::string& name) {
    if (name == "Throw") view->Play("Wave", true);
    // The figure is destroyed from within its own call, and though Wave loops, nothing more is
    // told.
    if (name == "Wave") view->gameObject->Destroy();
  });
  view->Play("Throw", false);
  EXPECT_EQ(Steps(60), "+Throw@0 !Start@1 !Drop@6 !Last@18 -Throw@18 +Wave@18 -Wave@30 ");
}

TEST_F(SkeletonTest, QueuedAnimationsWaitForTheEndOfAPass) {
  view->Play("Wave", true);
  Steps(3);
  view->Queue("Throw", false);
  view->Queue("Idle", true);
  // Wave has run 3 of its 12 steps, so its pass ends at 9, and Throw runs 18 from there to 27.
  EXPECT_EQ(Steps(30), "-Wave@9 +Throw@9 !Start@10 !Drop@15 !Last@27 -Throw@27 +Idle@27 ");
  view->Play("Wave", true);
  // The delay of 0.3 seconds is over after 18 steps, in the middle of a pass, so Throw waits for
  // the pass to end at 24.
  view->Queue("Throw", false, 0.3f);
  EXPECT_EQ(Steps(26), "+Wave@0 -Wave@12 -Wave@24 +Throw@24 !Start@25 ");
  view->Queue("Idle", true);
  view->Play("Wave", false);
  EXPECT_EQ(Steps(60), "+Wave@0 -Wave@12 ") << "playing drops what waits";
}

TEST_F(SkeletonTest, UnknownNamesAreLoggedAndChangeNothing) {
  view->Play("Idle", true);
  view->Play("Dance", true);
  view->Queue("Dance", true);
  view->SetSkin("Dress-99");
  view->SetPiece("hat", "gold");
  EXPECT_EQ(view->Current(), "Idle");
  EXPECT_EQ(view->Skin(), "");
  EXPECT_EQ(view->Duration("Dance"), 0);
  EXPECT_EQ(Log::Lines().size(), 4u);
  EXPECT_EQ(Log::Lines().front().text, "otter has no animation \"Dance\"");
  auto* empty = GameObject::Create("empty")->Add<SkeletonView>();
  EXPECT_FALSE(empty->HasState());
  empty->Play("Idle", true);
  App::Step();
  EXPECT_EQ(empty->Current(), "");
}

TEST_F(SkeletonTest, BonesMoveInTheWorld) {
  view->gameObject->SetPosition({1, 2, 0});
  // In hundredths of a unit, which are the figure's pixels: at rest 1 + 1.00 and 2 + 0.50 give
  // 200,250.
  const auto hand = [&] {
    const Vector3 at = view->BonePosition("hand");
    return std::to_string(RoundToInt(at.x * 100)) + "," + std::to_string(RoundToInt(at.y * 100));
  };
  EXPECT_EQ(hand(), "200,250");
  view->Play("Idle", true);
  Steps(15);
  // After 15 steps Idle adds 90 to the arm's 90, so the hand points back: 100 - 50 = 50, plus the
  // object's 100.
  EXPECT_EQ(hand(), "150,200");
  view->scaleX = -1;
  EXPECT_EQ(hand(), "50,200");
  view->ClearTrack();
  Steps(15);
  EXPECT_EQ(hand(), "50,200") << "the pose stays";
  view->SetToSetup();
  EXPECT_EQ(hand(), "0,250");
  auto* basket = GameObject::Create("basket")->Add<BoneFollower>();
  basket->skeleton = view;
  basket->bone = "hand";
  App::Step();
  EXPECT_LT(Distance(basket->gameObject->Position(), {0, 2.5f, 0}), 0.001f);
}

TEST_F(SkeletonTest, InitializingAgainDropsWhatWasThere) {
  view->startAnimation = "Idle";
  view->Play("Throw", false);
  view->SetSkin("Dress-01");
  // With false a state that is there is kept; true builds a new one without a skin and plays
  // startAnimation.
  view->Initialize(false);
  EXPECT_EQ(view->Current() + view->Skin(), "ThrowDress-01");
  view->Initialize(true);
  EXPECT_EQ(view->Current() + view->Skin(), "Idle");
  view->data = nullptr;
  view->Initialize(true);
  EXPECT_FALSE(view->HasState());
}

// Writes down the colours of what is drawn, which tell the pieces apart.
class Notes : public Painter {
 public:
  void Triangles(const Texture* texture, const Material*, std::span<const Vertex> vertices,
                 std::span<const int>) override {
    // Alpha in tenths follows the name, so 10 is opaque and 5 half clear.
    drawn += texture->name + std::to_string(RoundToInt(vertices.front().color.a * 10)) + " ";
  }
  void Quad(const Texture*, const Material*, const Rect&, const Rect&, Color) override {}
  float PixelsPerUnit() const override { return 100; }
  std::string drawn;
};

TEST_F(SkeletonTest, SkinsAndSlotsDecideWhatIsDrawn) {
  const auto drawn = [&] {
    Notes notes;
    view->Draw(notes);
    return notes.drawn;
  };
  Steps(1);
  EXPECT_EQ(drawn(), "body10 ");
  view->SetPiece("crown", "gold");
  view->Play("Idle", true);
  view->SetSkin("Dress-01");
  // Dress-01 has no gold, so the crown comes from the default skin.
  EXPECT_EQ(drawn(), "blue10 crown10 ") << "what is put into a slot stays while animations change";
  view->color.a = 0.5f;
  view->SetSlotAlpha("body", 0);
  EXPECT_EQ(drawn(), "crown5 ");
  view->SetToSetup();
  // The slots are as at first, with body visible and crown empty, but the skin and the view's own
  // colour stay.
  EXPECT_EQ(drawn(), "blue5 ");
}

TEST_F(SkeletonTest, AFigureLikeAnotherSaysOnlyWhatDiffers) {
  App::Quit();
  content.Write("resources/prince.data.json", R"({
    "type": "SkeletonData", "like": "@otter",
    "bones": {"tail": {"parent": "root"}}, "slots": {"tail": {"piece": "gold"}},
    "skins": {"default": {"body": {"picture": "crown", "color": "#ffffff80"}}},
    "animations": {"Throw": {"length": 3}}
  })");
  SetUp();
  view->data = Resources::Get<SkeletonData>("prince");
  view->Initialize(true);
  Notes notes;
  view->Draw(notes);
  // The body is half clear from the 80 in its colour, 128 of 255; the tail slot names no bone and
  // takes the one of its own name.
  EXPECT_EQ(notes.drawn, "crown5 crown10 ");
  view->SetSkin("Dress-01");
  notes.drawn.clear();
  view->Draw(notes);
  EXPECT_EQ(notes.drawn, "blue10 crown10 ");
  EXPECT_EQ(view->Duration("Idle"), 0.5f);
  EXPECT_EQ(view->Duration("Throw"), 3);
}

TEST_F(SkeletonTest, FilesThatDoNotFitTogetherGiveNone) {
  // A parent must come earlier in the file, a slot without a bone needs one of its own name, an
  // unknown member is refused, and the third entry of a turn key cannot be a number.
  const struct {
    const char* file;
    const char* problem;
  } cases[] = {
      {R"({"type": "SkeletonData", "bones": {"a": {"parent": "b"}, "b": {}}})",
       "bones.a: the parent \"b\" must stand before"},
      {R"({"type": "SkeletonData", "slots": {"a": {}}})", "slots.a: there is no bone \"a\""},
      {R"({"type": "SkeletonData", "bones": {"a": {"trun": 5}}})", "trun"},
      {R"({"type": "SkeletonData", "bones": {"a": {}}, "animations": {"x": {"bones": {"a": {"turn": [[0, 1, 2]]}}}}})",
       "turn"},
  };
  App::Quit();
  for (size_t i = 0; i < std::size(cases); i++) {
    content.Write("resources/bad" + std::to_string(i) + ".data.json", cases[i].file);
  }
  SetUp();
  for (size_t i = 0; i < std::size(cases); i++) {
    EXPECT_FALSE(Resources::Get<SkeletonData>("bad" + std::to_string(i)));
    EXPECT_NE(Log::Lines().back().text.find(cases[i].problem), std::string::npos) << Log::Lines().back().text;
  }
}

}  // namespace
