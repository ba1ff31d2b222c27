/*
 * Draws the daily quest on its screen: a row for each task, the reward with its button, and a
 * footer with the time left. Check is the full redraw; it replaces a quest that has run out, fills
 * the rows and then brings the reward and the total bar up to date. QivUpdate normally touches
 * just the footer and falls back to Check when the time is up. The state lives in QivQuestManager,
 * so the rows are filled from it and keep only the text for their info dialog.
 */
#include "rewards/quests/QivQuestUI.h"

#include "characters/themes/Themes.h"
#include "core/Constants.h"
#include "core/helpers/Extensions.h"
#include "economy/BoostType.h"
#include "engine/base/Strings.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "events/timed/Countdown.h"
#include "map/world/MapSpriteLoader.h"
#include "popups/QivDialog.h"
#include "rewards/GiftManager.h"
#include "rewards/quests/QivQuestManager.h"
#include "text/TextStrings.h"
#include "ui/buttons/QivButtonBase.h"
#include "ui/lookups/SpriteLoader.h"
#include "ui/progress/ProgressBar_Controller.h"
#include "ui/texts/QivText.h"

namespace {

// By the number of the colour, from 1 on.
constexpr struct {
  Localization::rowIds mission, name;
} questColors[] = {{Localization::ID_QUEST_POP_YELLOW_BUBBLE, Localization::ID_YELLOW},
                   {Localization::ID_QUEST_POP_PINK_BUBBLE, Localization::ID_PINK},
                   {Localization::ID_QUEST_POP_GREEN_BUBBLE, Localization::ID_GREEN}};

template <class Kind>
Kind SubjectOf(const QivQuestTask& task) {
  // A name the enum does not know falls back to the zero value, so a stored task with a strange
  // identifier still gets a picture and a text.
  return EnumFromName<Kind>(task.identifier).value_or(Kind{});
}

}  // namespace

COMPONENT(QivQuestTaskUI, Component) { FIELDS(icon, mission, progress, fill, mButton); }

void QivQuestTaskUI::Initialize(const QivQuestTask& task) {
  // Rows are initialized again on each redraw. Taking the handler off first keeps one tap from
  // opening the dialog several times.
  mButton->RemoveOnClick({this, &QivQuestTaskUI::OnClick});
  mButton->AddOnClick({this, &QivQuestTaskUI::OnClick});
  SetTaskData(task);
  // Counters run past their target, so a finished task shows a full bar and a word instead of
  // something like 320/300. A target of 0 with a counter of 0 also lands here, which keeps the
  // division below from dividing by zero.
  if (task.IsCompleted()) {
    fill->SetCurValue(1);
    progress->Set(TextStrings::Get(Localization::ID_COMPLETED));
  } else {
    fill->SetCurValue(static_cast<float>(task.counter) / static_cast<float>(task.endCounter));
    progress->Set(std::to_string(task.counter) + "/" + std::to_string(task.endCounter));
  }
  gameObject->SetActive(true);
}

void QivQuestTaskUI::SetTaskData(const QivQuestTask& task) {
  const auto sprites = SpriteLoader::Instance();
  const std::string target = std::to_string(task.endCounter);
  const auto words = [](Localization::rowIds row) { return TextStrings::Get(row); };
  // Sets the picture, the row's text and the longer text for the dialog together, so that the
  // three stay about the same task.
  const auto show = [this](const Ref<Sprite>& picture, const std::string& text, const std::string& info) {
    icon->sprite = picture;
    mission->Set(text);
    infoMessage = info;
  };
  // English is short and joins single words; their order and endings would be wrong elsewhere.
  const bool joinsWords = TextStrings::Instance()->IsEnglish();
  // An unknown bubble colour returns early, and without this the row would still explain the task
  // it showed before.
  infoMessage.clear();
  switch (task.type) {
    case QivQuestType::BUBBLE: {
      // Colours count from 1 and the table from 0, so "2" gives index 1. For "0" or text that is
      // no number the subtraction wraps round to the largest size_t, and the one check below turns
      // it away along with numbers that are too high.
      const size_t color = ParseWhole<size_t>(task.identifier).value_or(0) - 1;
      if (color >= std::size(questColors)) return;
      return show(
          MapSpriteLoader::Instance()->questBubbleSprites[color],
          TextStrings::GetFmt(questColors[color].mission, target),
          TextStrings::GetFmt(Localization::ID_QUEST_HELP_BUBBLE_DESCRIPTION, target, words(questColors[color].name)));
    }
    case QivQuestType::BABY_BIRD: {
      const auto bird = SubjectOf<RescueBirdTheme>(task);
      return show(sprites->GetBabyBirdIcon(bird),
                  words(Localization::ID_RESCUE) + " " + target + " " + Extensions::GetName(bird), "");
    }
    case QivQuestType::DRAGON: {
      const auto enemy = SubjectOf<EnemyTheme>(task);
      // The target is left out of the words, which fits the single defeat that the manager asks
      // for in these tasks.
      const std::string text = words(Localization::ID_DEFEAT) + " " + Extensions::GetName(enemy);
      return show(sprites->GetDragonIcon(enemy), text, text);
    }
    case QivQuestType::BOOST: {
      const auto boost = SubjectOf<BoostType>(task);
      const std::string name = Extensions::GetName(boost);
      const std::string info = TextStrings::GetFmt(Localization::ID_QUEST_HELP_BOOSTER_DESCRIPTION, target, name);
      const std::string joined =
          words(Localization::ID_USE) + " " + target + " " + name + " " + words(Localization::ID_BOOST);
      // The dialog always gets the full sentence; the row gets the joined words only in English.
      return show(sprites->GetBoostIconSprite(boost), joinsWords ? joined : info, info);
    }
    case QivQuestType::STARS: {
      const std::string stars = words(Localization::ID_STARS);
      const std::string info = TextStrings::GetFmt(Localization::ID_QUEST_HELP_STAR_DESCRIPTION, target, stars);
      const std::string joined = words(Localization::ID_COLLECT) + " " + target + " " + stars;
      return show(sprites->others.questStar, joinsWords ? joined : info, info);
    }
  }
}

void QivQuestTaskUI::OnClick() {
  // The row can be tapped elsewhere, but it explains itself only on the map.
  if (!Constants::Levels::IsMap()) return;
  QivDialog::Instance()->Show(QivDialogUI::Content{.title = TextStrings::Get(Localization::ID_QUEST_INFO),
                                                   .text = infoMessage,
                                                   .buttonsText = {},
                                                   .icon = icon->sprite});
}

COMPONENT(QivQuestUI, QivUpdater) {
  FIELDS(taskList, rewardIcon, rewardButton, rewardQuantity, collectWinText, collectedWinText, footerText, taskFill);
  OPERATIONS(ClaimReward);
}

void QivQuestUI::OnEnabled() {
  QivUpdater::OnEnabled();
  // Check comes first because it may replace the quest and sets the prefix that the footer needs.
  // The direct update then fills the footer without waiting for the next tick.
  Check();
  QivUpdate();
}

void QivQuestUI::QivUpdate() {
  const TimeSpan left = QivQuestManager::Instance()->ActiveQuest()->GetTimeRemaining();
  // While time is left only the footer changes. At zero or below, Check draws the next quest, and
  // the countdown comes back with the following update.
  if (left.TotalSeconds() > 0) return footerText->Set(preFixFooter + Countdown::Text(left));
  footerText->Set("...");
  Check();
}

void QivQuestUI::Check() {
  const auto quests = QivQuestManager::Instance();
  // The replacement must come before the tasks are fetched, since the reference below points into
  // the quest that the manager holds at that moment.
  if (!quests->ActiveQuest()->IsActive()) quests->RefreshQuest();
  const auto& tasks = quests->ActiveQuest()->tasks;
  // Tasks beyond the planned rows are logged and not shown. The loop runs over the rows, so spare
  // ones are hidden: with three rows and two tasks the third is switched off.
  if (tasks.size() > taskList.size()) {
    QivLog::Error("Quest have more than planned [" + std::to_string(taskList.size()) +
                  "] items :" + std::to_string(tasks.size()));
  }
  for (size_t row = 0; row < taskList.size(); row++) {
    if (row < tasks.size()) {
      taskList[row]->Initialize(*tasks[row]);
    } else {
      taskList[row]->gameObject->SetActive(false);
    }
  }
  CheckQuest();
  SetTaskFill();
}

void QivQuestUI::CheckQuest() {
  const auto quest = QivQuestManager::Instance()->ActiveQuest();
  // A finished quest counts down to the next one, an unfinished one to its own end.
  const bool isDone = quest->IsAwarded || quest->IsCompleted();
  preFixFooter = TextStrings::Get(isDone ? Localization::ID_NEXT_IN : Localization::ID_ENDING_IN) + " ";
  rewardButton->interactable = quest->CanBeClaimed();
  const std::string label = TextStrings::Get(quest->IsAwarded ? Localization::ID_AWARDED : Localization::ID_COLLECT);
  collectWinText->Set(label);
  collectedWinText->Set(label);
  // Exactly one of the two labels is visible. The second stands for both remaining cases, not
  // finished yet and already awarded, and the text tells them apart.
  collectWinText->gameObject->SetActive(quest->CanBeClaimed());
  collectedWinText->gameObject->SetActive(!quest->CanBeClaimed());
  // Before the claim the reward is shown as Fitting would give it now. Afterwards the stored one
  // is shown as it is, because ClaimReward has already replaced it with the fitted one, and
  // fitting again could show something other than what was given.
  const auto reward = quest->IsAwarded ? quest->reward : GiftManager::Fitting(quest->reward);
  rewardIcon->sprite = SpriteLoader::Instance()->GetQuestGiftIcon(reward->type);
  rewardQuantity->Set(reward->GetRewardText());
}

int QivQuestUI::GetComepletedTask() {
  const auto& tasks = QivQuestManager::Instance()->ActiveQuest()->tasks;
  return static_cast<int>(std::ranges::count_if(tasks, [](const auto& task) { return task->IsCompleted(); }));
}

void QivQuestUI::SetTaskFill() {
  const size_t all = QivQuestManager::Instance()->ActiveQuest()->tasks.size();
  // The division relies on the manager keeping at least one task in the quest. Two of three tasks
  // done fill the bar to about 0.67.
  taskFill->SetCurValue(static_cast<float>(GetComepletedTask()) / static_cast<float>(all));
}

void QivQuestUI::ClaimReward() {
  const auto quests = QivQuestManager::Instance();
  const auto quest = quests->ActiveQuest();
  if (!quest->CanBeClaimed()) return;
  // The fitted reward is stored so that what is saved, given and later shown is the same gift. The
  // quest is marked and saved before the gift goes out, so a second tap is turned away by
  // CanBeClaimed, and so is a claim after a restart once the save has been written.
  quest->reward = GiftManager::Fitting(quest->reward);
  quest->IsAwarded = true;
  quests->SaveLocal();
  GiftManager::Instance()->GiveGift(quest->reward);
  CheckQuest();
}
