/*
 * Picks the help that a level starts with and holds the game while the player reads it.
 * ShowLevelHelp keeps a callback, and Check looks first for a lesson fixed to the level, then for
 * a boost, then for a new bubble, and shows the first it finds. Lessons that wait for the player
 * begin with PauseGame and end with UnPauseGame, which switches the object off; OnDisabled then
 * runs the callback. The splash lesson is started separately and runs the callback before it
 * begins.
 */
#include "play/launcher/NewBallHelper.h"

#include "config/GlobalData.h"
#include "core/helpers/QivExtensions.h"
#include "core/time/TimeScalor.h"
#include "engine/animation/Animator.h"
#include "engine/input/Touches.h"
#include "engine/physics/Collider.h"
#include "engine/picture/Camera.h"
#include "engine/records/EnumNames.h"
#include "engine/ui/Image.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "map/MapFlow.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "play/lessons/InGameOverlayTutorial.h"
#include "text/TextStrings.h"
#include "ui/buttons/Guidance.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/lookups/SpriteLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(NewBallHelper, Component) {
  FIELDS(animController, content, icon, title, description, bubbleName, tutorialParent, splashTutorialParent, tutorial);
  OPERATIONS(Close);
}

namespace {

// Check looks at these levels first, so on them it teaches neither a boost nor a new bubble.
constexpr int aimLevel = 1, secondAimLevel = 2, swapLevel = 4, wallLevel = 5;

Ref<GameplayController> Level() { return GameplayController::Instance(); }

}  // namespace

// A template of the tutorial bundle and what its animator shows.
struct NewBallHelper::Lesson {
  const char* name;
  // Sent to the animator as Tutorial_Index. Play also knows the swap lesson by it, so the numbers
  // must stay distinct.
  int index;
  BoostType boost = BoostType::None;
  // Teach then moves the template's first child onto the boost's button.
  bool pointsAtButton = false;

  static const Lesson SWAP, SPLASH, boosts[];
};

// Defined out here because Lesson is not yet a complete type inside its own body.
constexpr NewBallHelper::Lesson NewBallHelper::Lesson::SWAP{"Tutorial-Swap", 5};
constexpr NewBallHelper::Lesson NewBallHelper::Lesson::SPLASH{"Tutorial-Splash", 9, BoostType::Splash};
// The boosts that Check can teach. Splash is left out, since ShowSplashTutorial teaches it.
constexpr NewBallHelper::Lesson NewBallHelper::Lesson::boosts[] = {
    {"Tutorial-Powerup-Bomb", 2, BoostType::Bomb, true},   {"Tutorial-Powerup-Rainbow", 3, BoostType::Magic, true},
    {"Tutorial-Powerup-Peek", 4, BoostType::PeekUp},       {"Tutorial-Powerup-Fireball", 7, BoostType::Fireball, true},
    {"Tutorial-Powerup-Snake", 8, BoostType::Snake, true},
};

void NewBallHelper::Init() {
  DestroyLesson();
  IsSwapTutorialShown = false;
  content->gameObject->SetActive(false);
  tutorialParent->SetActive(false);
  tutorial->Init();
}

void NewBallHelper::ShowLevelHelp(Action<> callback) {
  // Stored first, because EndHelp may follow at once and the callback runs when the object goes
  // off.
  callbackOnDestroy = std::move(callback);
  if (LoveTaleHandler::IsLoveTaleEventInProgress()) return EndHelp();
  Check();
}

void NewBallHelper::Check() {
  content->gameObject->SetActive(false);
  const int level = GlobalData::Level;
  switch (level) {
    case aimLevel:
      return TeachAiming(&InGameOverlayTutorial::StartTutorial_Aim);
    case secondAimLevel:
      return TeachAiming(&InGameOverlayTutorial::StartTutorial_Aim2);
    case swapLevel:
      return TeachSwapping();
    case wallLevel:
      return TeachAiming(&InGameOverlayTutorial::StartTutorial_Wall);
    default:
      break;
  }
  const BoostType boost = UnlockManager::Instance()->ToUnlockBoost(level, true);
  for (const Lesson& lesson : Lesson::boosts) {
    // A boost without a row here ends the loop with no match, and the search goes on to the new
    // bubbles.
    if (lesson.boost != boost) continue;
    PauseGame();
    return Teach(lesson, 0);
  }
  for (const NewBall& ball : UnlockManager::Instance()->newBalls) {
    // Only the first new bubble of a level is explained.
    if (ball.Level != level) continue;
    Set(ball);
    return Show();
  }
  EndHelp();
}

// A finger that is on the screen just then holds nothing any more, or the cannon could never be tapped.
void NewBallHelper::PauseGame() {
  Level()->gamePaused = true;
  Level()->TouchEnded({}, 0);
}

void NewBallHelper::UnPauseGame() {
  Level()->gamePaused = false;
  TimeScalor::Instance()->StartTime();
  Level()->ResetArrow();
  // Comes last, so that the callback finds the game running again.
  EndHelp();
}

void NewBallHelper::EndHelp() {
  DestroyLesson();
  gameObject->SetActive(false);
}

void NewBallHelper::DestroyLesson() {
  if (tutorialObj) tutorialObj->Destroy();
  tutorialObj = nullptr;
}

void NewBallHelper::OnDisabled() { CallBack(); }

// The callback is taken out before it runs, so it runs only once, even if it leads back here.
// Later calls meet an empty Action, which therefore has to be harmless to call.
void NewBallHelper::CallBack() { std::exchange(callbackOnDestroy, nullptr)(); }

// ---- Lessons ----

// The player may shoot all the while.
void NewBallHelper::TeachAiming(void (InGameOverlayTutorial::*lesson)()) {
  PauseGame();
  // Resuming straight away still has its use: the touch is let go, the arrow is reset and the
  // callback runs before the overlay lesson starts.
  UnPauseGame();
  ((*tutorial).*lesson)();
}

void NewBallHelper::TeachSwapping() {
  // The game stays paused until OnFrame sees the swap.
  PauseGame();
  tutorialObj = Spawn(Lesson::SWAP, gameObject);
  Play(Lesson::SWAP);
  IsSwapTutorialShown = true;
}

// The first swap is taken here, because play stands still. Endless boosts, whenever they come, leave nothing to swap.
void NewBallHelper::OnFrame() {
  if (GlobalData::Level != swapLevel) return;
  if (IsSwapTutorialShown && MapFlow::UsingLevelUp) return UnPauseGame();
  if (!Touches::WasReleased()) return;
  const Vector3 touch = Camera::Main()->ScreenToWorld(Touches::Pointer());
  // CheckSwap gets whatever collider lies under the released touch; the lesson ends only when it
  // answers true.
  if (Level()->CheckSwap(Collider::At(Vector2(touch))) && IsSwapTutorialShown) UnPauseGame();
}

bool NewBallHelper::ShowSplashTutorial() {
  if (UnlockManager::Instance()->ToUnlockBoost(GlobalData::Level, false) != BoostType::Splash) return false;
  Level()->gamePaused = false;
  // Used up now, so closing the splash lesson later does not run it a second time.
  CallBack();
  DestroyLesson();
  // From here on CloseTutorial and ShowLevelHelp_Stage search below the splash lesson's parent.
  tutorialParent = splashTutorialParent;
  Teach(Lesson::SPLASH, MIN_TUTORIAL_TIME);
  animController = tutorialObj->GetBelow<Animator>(Search::InactiveToo);
  return true;
}

void NewBallHelper::ShowLevelHelp_Stage(int stage) {
  // The animator is looked up once and then kept; while there is none, the stage is dropped.
  if (!animController && tutorialParent) animController = tutorialParent->GetBelow<Animator>();
  if (animController) animController->SetInteger("Tutorial_Stage", stage);
}

void NewBallHelper::Teach(const Lesson& lesson, float closeDelay) {
  tutorialObj = Spawn(lesson, tutorialParent);
  tutorialParent->SetActive(true);
  if (lesson.pointsAtButton) {
    const Vector2 button = GameSceneController::Instance()->UnlockedBoosterPosition(lesson.boost);
    tutorialObj->Child(0)->SetPosition(button);
  }
  // A template without a binder gets no closing click from here, and something else has to call
  // CloseTutorial.
  if (const auto binder = tutorialObj->Get<ButtonEventBinder>()) {
    binder->BindEvent({this, &NewBallHelper::CloseTutorial}, closeDelay);
  }
  Play(lesson);
}

Ref<GameObject> NewBallHelper::Spawn(const Lesson& lesson, const Ref<GameObject>& parent) {
  return GameObject::Copy(*PopUpAssetLoader::GetTutorialPopUp(lesson.name), parent.Get());
}

void NewBallHelper::Play(const Lesson& lesson) {
  const auto animator = tutorialObj->Get<Animator>();
  animator->gameObject->SetActive(true);
  // The lesson can be destroyed while its panel is still opening, so the animator is checked again
  // when the panel is done. The index is copied, which frees the callback from the lesson's
  // lifetime.
  animator->gameObject->Get<PlaneTweener>()->Show([animator, index = lesson.index] {
    if (!animator) return;
    animator->SetInteger(AnimTutorialIndex, index);
    animator->SetBool(AnimPlayBool, true);
    animator->SetEnabled(true);
  });
  // The swap lesson's first child is placed at the loaded bubble, wherever that is in this level.
  if (lesson.index == Lesson::SWAP.index) animator->gameObject->Child(0)->SetPosition(Level()->GetLoadedBubblePos());
}

void NewBallHelper::CloseTutorial() {
  const auto lesson = tutorialParent->GetBelow<PlaneTweener>();
  // With no panel to report that it has closed, the game goes on at once.
  if (!lesson) return UnPauseGame();
  lesson->Close({this, &NewBallHelper::UnPauseGame});
}

// ---- New bubbles ----

namespace {

using Row = Localization::rowIds;

struct BubbleTexts {
  BubbleType bubble;
  Row name, help;
  // It also settles how GetBubbleName takes an empty name: as an error when true, as it stands
  // when false.
  bool isTurnedRound = true;  // in languages that run from right to left
};

using enum BubbleType;
// A bubble missing here gets empty texts and an error in the log, so a new kind needs a row.
constexpr BubbleTexts bubbleTexts[] = {
    {THUNDERBALL, Localization::ID_TWIN_CLEAVERS, Localization::ID_THUNDER_BALL},
    {BLACK_STONE, Localization::ID_ROCK_BUBBLE, Localization::ID_BLACK_STONE},
    {FROST_BUBBLE, Localization::ID_CHAIN_TRAP, Localization::ID_FROST_BUBBLE},
    {STAR_BUBBLE, Localization::ID_STAR_FRUIT, Localization::ID_STAR_BUBBLE},
    {SKELETON_BUBBLE, Localization::ID_NEGATIVE_FRUIT, Localization::ID_SKELETON_BUBBLE},
    {STONE_BUBBLE, Localization::ID_CRATE_BLOCK, Localization::ID_STONE_BUBBLE},
    {MUSHROOM, Localization::ID_MULTI_MELON, Localization::ID_MUSHROOM},
    {SMILEY_BUBBLE, Localization::ID_POSITIVE_FRUIT, Localization::ID_SMILEY_BUBBLE},
    {SPIDER_BUBBLE, Localization::ID_SPIDER_BUBBLE_NAME, Localization::ID_SPIDER_DESCRIPTION, false},
    {HORIZONTAL_SCROLLER, Localization::ID_HORIZONTALSCROLLER_BUBBLE_NAME,
     Localization::ID_HORIZONTALSCROLLER_DESCRIPTION, false},
    {SIXWHEEL, Localization::ID_SHIPWHEEL_BUBBLE_NAME, Localization::ID_SHIPWHEEL_DESCRIPTION, false},
    {BIGBIRD, Localization::ID_BIGBIRD_BUBBLE_NAME, Localization::ID_BIGBIRD_DESCRIPTION, false},
    {ROCKETBUBBLE, Localization::ID_ROCKET_BUBBLE, Localization::ID_ROCKET_BUBBLE_DESC},
    {METEORBUBBLE, Localization::ID_METEOR_BUBBLE, Localization::ID_METEOR_BUBBLE_DESC},
};

const BubbleTexts* TextsOf(BubbleType bubble) {
  const auto found = std::find_if(std::begin(bubbleTexts), std::end(bubbleTexts),
                                  [&](const BubbleTexts& texts) { return texts.bubble == bubble; });
  // Null stands for a bubble without a row, and both callers turn it into Unknown.
  return found == std::end(bubbleTexts) ? nullptr : found;
}

std::string Unknown(BubbleType bubble) {
  QivLog::Error("Unknown bubble type: " + EnumName(bubble));
  return "";
}

}  // namespace

void NewBallHelper::Set(const NewBall& newBall) {
  const std::string name = GetBubbleName(newBall.bubbleType);
  icon->sprite = SpriteLoader::Instance()->GetBubbleSprite(newBall.bubbleType);
  title->Set(TextStrings::Get(Localization::ID_NEW_BALL));
  bubbleName->Set(name);
  // The name appears twice, alone in bubbleName and again before the help text.
  description->Set(FormateText(name, GetBubbleHelp(newBall.bubbleType)));
}

void NewBallHelper::Show() {
  PauseGame();
  content->Show();
}

void NewBallHelper::Close() {
  // The game resumes only after the panel has closed, not at the click.
  if (content) content->Close({this, &NewBallHelper::UnPauseGame});
}

std::string NewBallHelper::FormateText(const std::string& title, const std::string& info) {
  // "Rock" and "Cannot be popped" would give "Rock: Cannot be popped".
  return title + ": " + info;
}

std::string NewBallHelper::GetBubbleName(BubbleType bubbleType) {
  const BubbleTexts* texts = TextsOf(bubbleType);
  if (!texts) return Unknown(bubbleType);
  std::string name = TextStrings::Get(texts->name);
  if (!texts->isTurnedRound) return name;
  // Checked before the turning round, so a missing text is logged in every language.
  if (name.empty()) return Unknown(bubbleType);
  return TextStrings::IsRTL() ? QivExtensions::ValidateRTL(name) : name;
}

std::string NewBallHelper::GetBubbleHelp(BubbleType bubbleType) {
  const BubbleTexts* texts = TextsOf(bubbleType);
  return texts ? TextStrings::Get(texts->help) : Unknown(bubbleType);
}
