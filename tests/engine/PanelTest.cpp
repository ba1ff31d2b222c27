/*
 * Checks what lies above the game: testers' windows, covers that ask the player something, text
 * fields and the system's keyboard. Tests press touches and keys, advance the app and read back a
 * text into which callbacks write what happened, so the order of events is checked along with the
 * events. Many step counts are chosen close to a limit in time, at sixty steps a second.
 */
#include <gtest/gtest.h>

#include "engine/app/App.h"
#include "engine/base/Threads.h"
#include "engine/input/Keys.h"
#include "engine/input/Touches.h"
#include "engine/picture/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Cover.h"
#include "engine/ui/InputField.h"
#include "engine/ui/TestersPanel.h"
#include "engine/world/Time.h"

namespace {

// Takes y from the top, as one reads a screen, while touches count it from the bottom. Press and
// release both arrive before the next step; the three steps let the tap take effect, and a test
// below counts on exactly three.
void Tap(Vector2 fromTop) {
  Touches::Press({fromTop.x, static_cast<float>(App::Options().height) - fromTop.y});
  Touches::Release();
  for (int i = 0; i < 3; i++) App::Step();
}

// The engine creates the Panel, so it cannot be handed the fixture's text; it reaches it through
// this pointer, which has to be set while the app runs.
std::string* panelStory;

class Panel : public Component {
 public:
  static void Describe(Members<Panel>& members);

 private:
  void DrawTestersPanel() override {
    if (!open) {
      if (Gui::Button({600, 0, 100, 50}, "^")) open = true;
      // The step that opens the window does not draw it yet; the next one does.
      return;
    }
    Gui::Window(0, {100, 100, 500, 600}, "Tools", [this](int) {
      Gui::Row([this] {
        Gui::Column([this] {
          if (Gui::Button("Win", 200, 100)) *panelStory += "win ";
          if (Gui::Button("Close", 200, 100)) open = false;
        });
        Gui::Column([this] {
          Gui::Label("Level", 200, 50);
          // The box gives back the text as edited, which must be stored, or the next drawing would
          // start from the old one.
          level = Gui::TextBox(level, 200, 50);
          if (Gui::Button("Go", 200, 50)) *panelStory += "go" + level + " ";
        });
      });
    });
  }
  void OnPaused(bool paused) override { *panelStory += paused ? "paused " : "resumed "; }
  void OnFrame() override { frames++; }

  bool open = false;
  std::string level = "7";

 public:
  int frames = 0;
};

COMPONENT(Panel, Component) {}

class PanelTest : public testing::Test {
 protected:
  void SetUp() override {
    // Set before the app starts and cleared only after it has quit, so the panel's callbacks find
    // the text throughout.
    panelStory = &told;
    App::Start({});
    panel = GameObject::Create("Panel")->Add<Panel>();
    App::Step();
  }
  void TearDown() override {
    App::Quit();
    panelStory = nullptr;
  }
  // Hands over the story and empties it, so each check sees only what came since the last one.
  std::string Told() { return std::exchange(told, ""); }

  std::string told;
  Panel* panel;
};

TEST_F(PanelTest, TestersTapAndTypeInWindows) {
  Tap({650, 25});
  const float top = 100 + static_cast<float>(App::Options().height) / 24;  // below the window's title
  // The first column spans x from 100 to 300 with "Win" in its upper 100 pixels and "Close" below,
  // the second one begins at 300.
  Tap({150, top + 50});
  EXPECT_EQ(Told(), "win ");
  Tap({400, top + 75});
  // Removes the 7 the box starts with; without it "Go" would tell 742.
  Typing::Press(EditKey::Backspace);
  Typing::Text("42");
  App::Step();
  Tap({400, top + 125});
  EXPECT_EQ(Told(), "go42 ");
  Tap({150, top + 150});
  // Where "Win" was there is nothing once the window is closed.
  Tap({150, top + 50});
  EXPECT_EQ(Told(), "");
}

TEST_F(PanelTest, ACoverPausesTheGameAndItsAnswerComesAfterwardsInOrder) {
  Cover ad;
  ad.title = "Video";
  ad.buttons = {"Close"};
  ad.countdown = 3;
  Cover::Show(ad, [&](int button) { told += "answer" + std::to_string(button) + " "; });
  Threads::OnMain([&] { told += "paid "; });
  // The pause is told within Show itself, while the work for the main thread waits until the cover
  // is gone.
  EXPECT_EQ(Told(), "paused ");
  const int frames = panel->frames;
  const double real = Time::Real();
  // 170 steps are 2.83 s, just short of the countdown of 3.
  for (int i = 0; i < 170; i++) App::Step();
  EXPECT_EQ(panel->frames, frames);
  EXPECT_GT(Time::Real(), real + 2.5);
  EXPECT_EQ(Told(), "");
  App::Pause();  // the window is hidden meanwhile, and nothing counts down
  for (int i = 0; i < 60; i++) App::Step();
  App::Resume();
  EXPECT_TRUE(Cover::IsOpen());
  // 170 and 11 steps pass the 180 of the countdown; the 60 hidden ones do not count.
  for (int i = 0; i < 11; i++) App::Step();
  EXPECT_FALSE(Cover::IsOpen());
  // Pausing and resuming the app under the open cover told the panel nothing: it hears of one
  // pause and one end.
  EXPECT_EQ(Told(), "resumed ");
  App::Step();
  // -1 says that the countdown ended the cover and no button did. Work that was waiting comes
  // before the answer.
  EXPECT_EQ(Told(), "paid answer-1 ");
}

TEST_F(PanelTest, ACoversButtonsAnswerOneAfterTheOther) {
  Cover store;
  store.buttons = {"Buy", "Cancel"};
  const auto answer = [&](int button) { told += std::to_string(button) + " "; };
  Cover::Show(store, answer);
  store.pausesGame = false;
  // Waits for its turn behind the first cover and, unlike it, lets the game run.
  Cover::Show(store, answer);
  const Vector2 cancel{360, 825};
  const auto rest = [] {
    for (int i = 0; i < 30; i++) App::Step();
  };
  Tap(cancel);  // the second one of a double tap on the price
  EXPECT_EQ(Told(), "paused ");
  // A cover ignores taps right after it appears; half a second is enough to be heard.
  rest();
  Tap(cancel);
  // The game resumes as soon as the pausing cover is answered, though the next one is already up.
  // The 1 is the index of "Cancel".
  EXPECT_EQ(Told(), "resumed 1 ");
  const int frames = panel->frames;
  Tap({650, 25});  // lies under the cover
  // The game has run through the three steps of the tap, and the cover is still there.
  EXPECT_EQ(panel->frames, frames + 3);
  EXPECT_TRUE(Cover::IsOpen());
  rest();
  Tap(cancel);
  EXPECT_EQ(Told(), "1 ");

  // Answers in place of a player. Even so the answer arrives with the next step and not inside
  // Show, so callers need not expect their callback too early.
  Cover::AnswerBy([](const Cover& cover) { return cover.buttons.Count(); });
  Cover::Show(store, answer);
  EXPECT_EQ(Told(), "");
  App::Step();
  EXPECT_EQ(Told(), "2 ");
}

TEST_F(PanelTest, TheBackKeyAnswersACoverAndNeverReachesTheGameUnderIt) {
  // The key stands for the last button, or for 0 where there is none. A cover that must be
  // answered ignores it and ends by its countdown with -1.
  const struct {
    Cover cover;
    std::string answer;
  } cases[] = {
      {{.buttons = {"Buy", "Cancel"}}, "1 "},
      {{.buttons = {"Buy", "Cancel"}, .pausesGame = false}, "1 "},
      {{.countdown = 9, .fillsScreen = true}, "0 "},
      {{.buttons = {"Yes", "No"}, .countdown = 1, .mustChoose = true}, "-1 "},
  };
  for (const auto& [cover, answer] : cases) {
    std::string answers;
    Cover::Show(cover, [&](int button) { answers += std::to_string(button) + " "; });
    bool isHeard = false;
    const auto run = [&](int steps) {
      for (int i = 0; i < steps; i++) {
        App::Step();
        // Gathers over all steps whether the running game ever saw the key. The case that does not
        // pause is the strict one, since there only the cover can keep the key away.
        isHeard |= !App::IsPaused() && Keys::IsHeld(Key::Back);
      }
    };
    Keys::Press(Key::Back);  // too soon
    run(20);
    Keys::Release(Key::Back);
    // 32 steps in all, so even the countdown of one second is still running.
    run(12);
    EXPECT_TRUE(Cover::IsOpen());
    Keys::Press(Key::Back);
    // The key stays down after the cover has closed, and the game must not take that for a press
    // of its own. Only a new press, after a release, counts.
    run(60);
    EXPECT_EQ(answers, answer);
    EXPECT_FALSE(isHeard);
    Keys::Release(Key::Back);
    run(1);
    Keys::Press(Key::Back);
    run(1);
    EXPECT_TRUE(isHeard);
    // Lets go of the key so that the next case starts without it.
    Keys::Release(Key::Back);
    run(1);
  }
}

TEST_F(PanelTest, ATextBoxTakesWhatIsTypedUntilATapElsewhere) {
  auto* camera = GameObject::Create("Camera")->Add<Camera>();
  camera->gameObject->tag = "MainCamera";
  camera->gameObject->SetPosition({0, 0, -10});
  auto* canvas = GameObject::Create("Canvas")->Add<Canvas>();
  GameObject* box = GameObject::Create("Box", canvas->gameObject);
  box->SetSize({200, 60});
  box->Add<Image>();
  auto* field = box->Add<InputField>();
  auto* text = GameObject::Create("Text", box)->Add<Text>();
  field->textComponent = text;
  field->characterLimit = 6;
  field->onValueChanged.Add([&](const std::string& now) { told += now + " "; });
  // Nothing has the focus yet, so this must not turn up in the field later.
  Typing::Text("lost");
  App::Step();
  Tap({360, 640});
  EXPECT_TRUE(field->IsFocused());
  Typing::Text("Zoë");
  App::Step();
  Typing::Press(EditKey::Left);
  Typing::Press(EditKey::Backspace);
  Typing::Text("😀abc");
  App::Step();
  // One call for each edit, not for each letter. The limit of 6 counts UTF-16 units, of which the
  // emoji takes two: 1 + 2 + 1 + 1 + 1, so the c no longer fits.
  EXPECT_EQ(Told(), "Zoë Zë Z😀abë ");
  EXPECT_EQ(text->text, "Z😀abë");
  Tap({10, 10});
  EXPECT_FALSE(field->IsFocused());
  Typing::Text("x");
  App::Step();
  EXPECT_EQ(Told(), "");
}

TEST_F(PanelTest, OnlyTheFieldWithTheKeyboardHasACaret) {
  GameObject* box = GameObject::Create("Canvas")->Add<Canvas>()->gameObject;
  List<Ref<InputField>> fields;
  for (int i = 0; i < 2; i++) {
    auto* field = GameObject::Create("Field", box)->Add<InputField>();
    field->textComponent = GameObject::Create("Text", field->gameObject)->Add<Text>();
    fields.emplace_back(field);
  }
  const auto hasCaret = [](const Ref<InputField>& field) {
    const auto carets = field->gameObject->GetAllBelow<Image>();
    // A caret is an Image below the field; none at all and a disabled one both count as no caret.
    return !carets.empty() && carets[0]->IsEnabled();
  };
  // Goes back to the first field at the end, since a caret must also return after it has been
  // lost.
  for (const auto& [next, other] : {std::pair{0, 1}, {1, 0}, {0, 1}}) {
    fields[next]->Select();
    App::Step();
    EXPECT_TRUE(hasCaret(fields[next]));
    EXPECT_FALSE(hasCaret(fields[other]));
  }
  // Kept in a variable, because the keyboard has to stay open during the step.
  const auto keyboard = SystemKeyboard::Open();
  App::Step();
  EXPECT_FALSE(hasCaret(fields[0]));
}

TEST_F(PanelTest, ALineLongerThanItsFieldScrollsWithTheCaret) {
  GameObject* box = GameObject::Create("Canvas")->Add<Canvas>()->gameObject;
  auto* field = GameObject::Create("Field", box)->Add<InputField>();
  auto* text = GameObject::Create("Text", field->gameObject)->Add<Text>();
  text->gameObject->SetSize({200, 60});
  text->wrap = false;
  field->textComponent = text;
  field->scrolls = true;
  field->Select();
  const std::string address = "somebody.with.a.very.long.name@mail.example";
  Typing::Text(address);
  App::Step();
  // Only the end that fits is shown, as the caret stands behind the last letter; the field itself
  // keeps the whole text.
  EXPECT_TRUE(text->text.size() < address.size() && address.ends_with(text->text)) << text->text;
  EXPECT_LE(text->PreferredWidth(), 200);
  EXPECT_EQ(field->Text(), address);
  Typing::Press(EditKey::Home);
  App::Step();
  // The minimum length matters: an empty text would also count as a beginning.
  EXPECT_TRUE(text->text.size() > 5 && address.starts_with(text->text)) << text->text;
}

TEST_F(PanelTest, TheSystemsKeyboardIsReadByWhoeverOpenedIt) {
  Shared<SystemKeyboard> keyboard = SystemKeyboard::Open();
  Typing::Text("Hello");
  App::Step();
  EXPECT_EQ(keyboard->Text(), "Hello");
  EXPECT_TRUE(keyboard->IsActive());
  EXPECT_FALSE(keyboard->IsDone());
  Typing::Press(EditKey::Enter);
  // Typed in the same step as Enter, but after it, and therefore not part of the text.
  Typing::Text("more");
  App::Step();
  EXPECT_TRUE(keyboard->IsDone());
  EXPECT_FALSE(keyboard->IsActive());
  EXPECT_EQ(keyboard->Text(), "Hello");
  keyboard = SystemKeyboard::Open();
  // With its last owner gone the keyboard takes no more text, and typing on must do no harm.
  keyboard = nullptr;
  Typing::Text("x");
  App::Step();
}

}  // namespace
