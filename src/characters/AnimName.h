/*
 * Holds animation names as text constants in two forms. Figures that share one set of moves get a
 * struct of plain fields and a filled-in constant per figure, so the same code can read the same
 * field from whichever set it is given. The other structs have static members, which are read
 * through the type without an object. The names are text that is handed to a skeleton, so the
 * compiler can't notice a misspelt one. BirdAnimation::Idle is the one entry that can change while
 * the game runs.
 */
#pragma once

#include <array>

#include "engine/base/ProcessState.h"

// What the animations of the figures are called. An empty name means that the figure has none of that kind.
namespace AnimName {

// Fields default to an empty string and not to null, so a set may leave some out and what it
// leaves out can still be turned into a std::string.
struct EnemyAnimation {
  const char* Entry = "";
  std::array<const char*, 2> Idle = {"", ""};  // the usual one, and one to pass the time
  const char* Hit = "";
  const char* Happy = "";
  // Goes before Happy where that is a loop: MiniBossAnimation has "Happy Start" and "Happy Loop",
  // while BossAnimation has just "Happy" and leaves this empty.
  const char* Happy_Start = "";
  const char* Die = "";
  const char* Die_Ctd = "";  // again and again after dying
  const char* Aim = "";
  const char* Continue = "";
  // This and Continue_End frame the loop in Continue. Of the sets below, only MiniBossAnimation
  // fills them in.
  const char* Continue_Start = "";
  const char* Continue_End = "";
  const char* Bubble_Hit = "";
  const char* Bubble_Miss = "";
};

// Designated initializers must follow the order in which the fields are declared, so a field moved
// in EnemyAnimation has to be moved in these sets too. A field that isn't named, such as
// Happy_Start here, stays empty.
inline constexpr EnemyAnimation BossAnimation{.Entry = "Entry",
                                              .Idle = {"Idle", "Idle Action"},
                                              .Hit = "Hit",
                                              .Happy = "Happy",
                                              .Die = "Lose",
                                              .Aim = "Aim",
                                              .Continue = "Continue",
                                              .Bubble_Hit = "Bubble Hit",
                                              .Bubble_Miss = "Bubble Miss"};
// A copy made at compile time: a name changed in BossAnimation changes for the minions as well.
// Give them a set of their own before the two differ.
inline constexpr EnemyAnimation MinionAnimation = BossAnimation;
// Happy and Continue hold the looping middle part here, where the boss has one complete animation
// under the same field. The parts around it are in the _Start and _End fields.
inline constexpr EnemyAnimation MiniBossAnimation{.Entry = "Entry",
                                                  .Idle = {"Idle", "Idle Action"},
                                                  .Hit = "Hit",
                                                  .Happy = "Happy Loop",
                                                  .Happy_Start = "Happy Start",
                                                  .Die = "Lose",
                                                  .Aim = "Aim",
                                                  .Continue = "Continue Loop",
                                                  .Continue_Start = "Continue Start",
                                                  .Continue_End = "Continue End",
                                                  .Bubble_Hit = "Bubble Hit",
                                                  .Bubble_Miss = "Bubble Miss"};

// The two idle animations are separate fields here, not an array as in EnemyAnimation, so code
// written for one kind doesn't fit the other.
struct FriendAnimation {
  const char* Aim = "";
  const char* Collect = "";
  const char* Entry = "";
  const char* Exit = "";
  const char* Hit = "";
  const char* Idle = "";
  const char* Idle_Action = "";
  const char* Lose = "";
  const char* Miss = "";
  const char* Win = "";
};

inline constexpr FriendAnimation BakerAnimation{.Aim = "Aim",
                                                .Collect = "Collect",
                                                .Entry = "Entry",
                                                .Exit = "Exit",
                                                .Hit = "Hit",
                                                .Idle = "Idle",
                                                .Idle_Action = "Idle Action",
                                                .Lose = "Lose",
                                                .Miss = "Miss",
                                                .Win = "Win"};
// The names can't be built by putting "BurgerMode" before those of BakerAnimation: Idle_Action has
// no prefix, and Collect is "BurgerMode ItemDrop".
inline constexpr FriendAnimation HamsterAnimation{.Aim = "BurgerMode Aim",
                                                  .Collect = "BurgerMode ItemDrop",
                                                  .Entry = "BurgerMode Entry",
                                                  .Exit = "BurgerMode Exit",
                                                  .Hit = "BurgerMode Hit",
                                                  .Idle = "BurgerMode Idle",
                                                  .Idle_Action = "Idle Action",
                                                  .Lose = "BurgerMode Lose",
                                                  .Miss = "BurgerMode Miss",
                                                  .Win = "BurgerMode Win"};

struct PlayerAnimation {
  // Entry has no animation of its own and borrows the one called "Win", so a change to that
  // animation shows at both moments.
  static constexpr const char* Entry = "Win";
  static constexpr const char* Walk = "Basket Walk";
  static constexpr const char* BasketPick = "Basket Pickup";
  // The element type and the length are deduced from the list, here two const char*. A third name
  // would make the array longer without any other change in this line.
  static constexpr std::array Idle = {"Idle", "Idle Action"};
  static constexpr const char* Idle_Tensed = "Idle Tensed";
  static constexpr const char* Aim = "Aim";
  // The field ends in Tense but the text in "Tensed"; the text is what gets looked up.
  static constexpr const char* Aim_Tense = "Aim Tensed";
  static constexpr const char* Happy_Combo = "Combo Hit";
  static constexpr const char* Happy_Bubble_Hit = "Bubble Hit";
  static constexpr const char* Happy_Enemy_Hit = "Happy Enemy Hit";
  static constexpr const char* Happy_Rescued = "Rescued";
  static constexpr const char* PickingUp_Power = "Powerup Bell";
  static constexpr const char* Sad_BubbleMiss = "Bubble Miss";
  static constexpr const char* Continue = "Continue";
  static constexpr const char* Gameover = "Game Over";
};

struct BirdAnimation {
  // Wrapping the array gives it a default value: a newly made IdlePair already holds the two usual
  // names, where a bare array would start with null pointers.
  struct IdlePair {
    std::array<const char*, 2> names = {"Idle", "Idle Action"};
  };

  static constexpr const char* Flying = "Fly Down";
  static constexpr const char* Walk = "Walk";
  // Unlike its neighbours this is not constexpr, so read it when an animation is about to start
  // and don't keep an early copy.
  static inline Static<IdlePair> Idle;  // of the creatures that this level frees
  static constexpr const char* Happy_Rescued = "Happy Rescued";
  static constexpr const char* Win = "Win";
  static constexpr const char* Continue = "Continue";
  static constexpr const char* Gameover = "Lose";
  static constexpr const char* Transition = "Thank You";
  // Three fields have similar texts: Flying is "Fly Down", Fly_Down is "Fly Down Landing" and
  // Landing is "Landing". Go by the text when choosing one.
  static constexpr const char* Fly_Down = "Fly Down Landing";
  static constexpr const char* Fly = "Fly";
  static constexpr const char* Glide = "Glide";
  static constexpr const char* Landing = "Landing";
};

struct AttackingBirdAnimation {
  // The same text as BirdAnimation::Fly_Down, not that of BirdAnimation::Flying.
  static constexpr const char* Flying = "Fly Down Landing";
  static constexpr const char* Attack = "Attack";
};

struct MotherBirdAnimation {
  static constexpr const char* AIM = "Aim";
  static constexpr const char* HIT = "Hit";
  // Three entries, and "action" has a small letter here, unlike in the sets above. String
  // comparison heeds case, so keep it as it is.
  static constexpr std::array IDLE = {"Idle", "Idle action", "Idle action2"};
  static constexpr const char* LOSE = "Lose";
  static constexpr const char* WIN = "Win";
};

// AstarAgent takes its animations from here: IDLE both at rest and in flight, WIN at the end.
struct BabyBirdAnimation {
  static constexpr const char* IDLE = "Idle";
  static constexpr const char* WIN = "Win";
};

struct HatchlingAnimation {
  static constexpr const char* WIN = "Win";
  static constexpr const char* EGG_BREAK = "Egg break";
  static constexpr const char* FLY = "Fly";
  static constexpr const char* FULL_EGG = "Full egg";
  // CRACK and IDLE_CRACK run in parallel: index 0 is crack1 in both and index 1 is crack2, so keep
  // their order and length alike.
  static constexpr std::array CRACK = {"crack1", "crack2"};
  static constexpr std::array IDLE_CRACK = {"Idle  crack1", "Idle crack2"};  // the first has two spaces
  static constexpr std::array IDLE = {"Idle", "Idle action"};
};

// The texts start with "Raccoon_" whatever the type is called, and some differ from their fields
// in more than that: StealJump is "Raccoon_Hover" and StealDrop is "Raccoon_Landing".
struct MinionOtterAnimation {
  static constexpr const char* Idle = "Raccoon_Idle";
  static constexpr const char* Sleep = "Raccoon_Sleep";
  static constexpr const char* Caught = "Raccoon_Caught";
  static constexpr const char* StealPick = "Raccoon_Steal";
  static constexpr const char* StealJump = "Raccoon_Hover";
  static constexpr const char* StealDrop = "Raccoon_Landing";
  static constexpr const char* WakeUp = "Raccoon_Wakeup";
};

}  // namespace AnimName
