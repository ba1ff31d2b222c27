/*
 * Shows a level's targets as pictures with counters. SetFruitColor picks the group that suits the
 * level's type and mode and fills it from the board's colour counts; setFruitColorCount later
 * refreshes a single counter. The numbers are read from the board and the GameplayController each
 * time and not kept here. Filling a group doesn't hide the other groups, so Reset has to run
 * before the display is used for another kind of goal.
 */
#include "play/menus/SpecialFruitsUiShow.h"

#include "board/IBubbleBoard.h"
#include "board/bubbles/BubbleHolder.h"
#include "board/bubbles/BubbleIds.h"
#include "characters/cast/DragonItem.h"
#include "characters/cast/LevelCharacterManager.h"
#include "config/GlobalData.h"
#include "core/helpers/QivExtensions.h"
#include "engine/animation/SkeletonView.h"
#include "engine/ui/Image.h"
#include "play/gameplay/GameplayController.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

void SpecialFruitsUiShow::Goals::Describe(Members<Goals>& members) {
  members("Bg", &Goals::Bg);
  members("Images", &Goals::Images);
  members("Count", &Goals::Count);
}

COMPONENT(SpecialFruitsUiShow, Component) {
  FIELDS(CollectJamsHost, FeedBakerHost, fruits, rescue, rotten, jam, burger, frooty, pets, minion1Skeleton,
         minion2Skeleton, minion3GiantSkeleton, miniBossSkeleton, bossSkeleton, HostIcon, HostMessage, hamsterBg,
         hamsterTutorial, chariotBee, leadTheBird, hamsterCount, beeCount);
}

namespace {

const Dictionary<int, int>& Tally() { return GameplayController::Instance()->_bubbleBoard->colorCount; }

// A display may lack a counter, which is then skipped. A count that has dropped below zero is
// shown as 0.
void Show(const Ref<QivText>& counter, int count) {
  if (counter) counter->Set(std::to_string(std::max(count, 0)));
}

// One index serves both lists, so Count must be at least as long as Images.
void ShowItem(const SpecialFruitsUiShow::Goals& goals, size_t color, bool show) {
  goals.Images[color]->SetActive(show);
  goals.Count[color]->gameObject->SetActive(show);
}

}  // namespace

void SpecialFruitsUiShow::Reset() {
  for (const Goals* goals : {&fruits, &rescue, &rotten, &jam, &burger, &frooty, &pets}) {
    QivExtensions::SafeSetActive(goals->Bg, false);
    for (size_t i = 0; i < goals->Images.size(); i++) ShowItem(*goals, i, false);
  }
  for (const auto& part : {hamsterBg, hamsterTutorial, chariotBee, leadTheBird}) {
    QivExtensions::SafeSetActive(part, false);
  }
  // None matches none of the figures, so this hides them all.
  ShowEnemy(EnemyTheme::None);
  if (HostIcon) HostIcon->gameObject->SetActive(false);
  for (const auto& text : {HostMessage, hamsterCount, beeCount}) {
    if (text) text->Set("");
  }
}

// What the level's kind and mode ask for.
const SpecialFruitsUiShow::Goals& SpecialFruitsUiShow::GoalsOfLevel() const {
  const auto level = GameplayController::Instance();
  // Collecting is settled first: dragon levels get the rotten fruits, Fruits mode the plain ones,
  // and the other collecting modes the jam group. What matches nothing further down falls back to
  // rescue. The result refers to a member, which lets SetFruitColor tell the groups apart by
  // address.
  if (QivExtensions::IsCollectible(level->gameMode)) {
    if (GlobalData::IsDragonLevel()) return rotten;
    return level->gameMode == GameMode::Fruits ? fruits : jam;
  }
  if (level->levelType == LevelType::FeedTheHamster) return burger;
  if (level->gameMode == GameMode::Frooty) return frooty;
  return level->gameMode == GameMode::ResuablePet ? pets : rescue;
}

void SpecialFruitsUiShow::SetFruitColor() {
  const auto level = GameplayController::Instance();
  // These three kinds of level have displays of their own and return before the host or the colour
  // groups are touched.
  if (level->levelType == LevelType::FeedTheHamster) return SetBurgerItems();
  if (GlobalData::IsBigBirdLevel()) return SetHamsterCount();
  if (GlobalData::IsLeadTheBirdLevel()) return SetLeadTheBirdCount();
  ShowHost();
  if (level->gameMode == GameMode::ChariotMode) return SetBeeCount();

  const Goals& goals = GoalsOfLevel();
  const auto enemy = LevelCharacterManager::HasInstance() ? LevelCharacterManager::Instance()->selectedDragon : nullptr;
  // With no dragon selected the rotten fruits are still counted, just without a figure.
  if (&goals == &rotten && enemy) ShowEnemy(enemy->me);
  if (&goals == &jam) {
    const auto& holder = *BubbleHolder::Instance();
    // The jam group serves two goals and only swaps its pictures. The chosen list needs a sprite
    // for each entry of jam.Images.
    const auto& pictures = level->gameMode == GameMode::Jams ? holder.JamBubbleSprites : holder.CupcakeBubbleSprites;
    for (size_t i = 0; i < jam.Images.size(); i++) jam.Images[i]->Get<Image>()->sprite = pictures[i];
  }
  Fill(goals);
}

// A baker, or whoever else wants what is collected.
void SpecialFruitsUiShow::ShowHost() {
  // A display without a HostIcon skips the message too; one that has the icon must also have
  // HostMessage.
  if (!HostIcon) return;
  const GameMode mode = GameplayController::Instance()->gameMode;
  const bool isJams = mode == GameMode::Jams, isBaker = mode == GameMode::FeedTheBaker;
  HostIcon->gameObject->SetActive(isJams || isBaker);
  if (!isJams && !isBaker) return;
  HostIcon->sprite = isJams ? CollectJamsHost : FeedBakerHost;
  HostMessage->Set(TextStrings::Get(isJams ? Localization::ID_COLLECT_JAM_JAR : Localization::ID_FEED_THE_BAKER));
}

// Whoever has spoiled the fruits.
void SpecialFruitsUiShow::ShowEnemy(EnemyTheme enemy) {
  using enum EnemyTheme;
  // Sets each figure on or off, so a new enemy replaces the one before.
  for (const auto& [theme, figure] : {std::pair{Minion_First, minion1Skeleton},
                                      {Minion_Second, minion2Skeleton},
                                      {Giant, minion3GiantSkeleton},
                                      {MiniBoss, miniBossSkeleton},
                                      {Boss, bossSkeleton}}) {
    QivExtensions::SafeSetActive(figure, theme == enemy);
  }
  if (enemy != Giant || !minion3GiantSkeleton || !GlobalData::isGiantMinionLevel()) return;
  // The look changes every 60 levels and goes round in four: 60 gives Giant1, 120 Giant2, 180
  // Giant3, 240 leaves 0 and so gives Giant4, and 300 is Giant1 again.
  const int look = GlobalData::Level / 60 % 4;
  minion3GiantSkeleton->Get<SkeletonView>()->SetSkin("Giant" + std::to_string(look == 0 ? 4 : look));
}

void SpecialFruitsUiShow::Fill(const Goals& goals) {
  const auto& tally = Tally();
  for (size_t i = 0; i < goals.Images.size(); i++) {
    // Entry 0 stands for colour 1. A colour missing from the tally is hidden, while one that is
    // there with a count of 0 stays visible and reads "0".
    const int* count = tally.Find(static_cast<int>(i) + 1);
    ShowItem(goals, i, count != nullptr);
    if (count) Show(goals.Count[i], *count);
  }
}

void SpecialFruitsUiShow::setFruitColorCount(int colorId) {
  // The bees are counted by the controller and not by colour, so any colour refreshes the same
  // counter.
  if (GameplayController::Instance()->gameMode == GameMode::ChariotMode) return SetBeeCount();
  const Goals& goals = GoalsOfLevel();
  // Colour 0 becomes -1 and, as an unsigned number, a huge index, so the one check below rejects
  // it along with colours that are too high.
  const auto index = static_cast<size_t>(colorId - 1);
  if (index < goals.Count.size()) Show(goals.Count[index], Tally().Get(colorId));
}

void SpecialFruitsUiShow::SetHamsterCount() { Show(hamsterCount, Tally().Get(BubbleIds::BIG_BIRD_BUBBLE_PARENT)); }

void SpecialFruitsUiShow::SetBeeCount() {
  const auto level = GameplayController::Instance();
  chariotBee->SetActive(true);
  // With 10 required and 4 done it shows 6; going past the target shows 0.
  Show(beeCount, level->requiredSquirrel - level->currentSquirrel);
}

void SpecialFruitsUiShow::Close() {
  gameObject->Get<PlaneTweener>()->CloseDisable();
  // The pause ends in the same call, without waiting for the panel's tween to report back.
  GameplayController::Instance()->gamePaused = false;
}
