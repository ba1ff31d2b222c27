#pragma once

#include "core/QivUpdateManager.h"

class Button;
class Image;
class ProgressBarBase;
class QivButtonInteractable;
class QivText;
struct QivQuestTask;

// One task with its progress. A tap explains it.
class QivQuestTaskUI : public Component {
 public:
  static void Describe(Members<QivQuestTaskUI>& members);

  Ref<Image> icon;
  Ref<QivText> mission, progress;
  Ref<ProgressBarBase> fill;
  Ref<QivButtonInteractable> mButton;

  void Initialize(const QivQuestTask& task);
  void OnClick();

 private:
  void SetTaskData(const QivQuestTask& task);

  std::string infoMessage;
};

// The tasks of the day, their reward, and the time that is left.
class QivQuestUI : public QivUpdater {
 public:
  static void Describe(Members<QivQuestUI>& members);

  List<Ref<QivQuestTaskUI>> taskList;
  Ref<Image> rewardIcon;
  Ref<Button> rewardButton;
  Ref<QivText> rewardQuantity, collectWinText, collectedWinText, footerText;
  Ref<ProgressBarBase> taskFill;

  void Check();
  void ClaimReward();

 private:
  void OnCreated() override { SetUpdateConfig(1, false); }
  void OnEnabled() override;
  void QivUpdate() override;
  void CheckQuest();
  void SetTaskFill();
  static int GetComepletedTask();

  std::string preFixFooter;
};
