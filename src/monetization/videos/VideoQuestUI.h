#pragma once

#include "core/Constants.h"
#include "core/QivUpdateManager.h"
#include "rewards/OwedGifts.h"

class Button;
class Image;
class Material;
class PlaneTweener;
class QivText;
class RichText;

// The card of one video of the quest.
class VideoQuestItem : public Component {
 public:
  static void Describe(Members<VideoQuestItem>& members);

  Ref<Image> ButtonImage;
  Ref<::Button> Button;
  Ref<QivText> CoinReward, ButtonTag;
  Ref<Material> LockedMaterial, UnlockedMaterial;
  int32_t Index = 0;

  void SetItem(int step, int reward, Constants::VideoQuest::State state, bool locked);
};

// What turns grey on a card once its prize is taken.
struct UIElements {
  static void Describe(Members<UIElements>& members);

  List<Ref<Image>> groups;
  List<Ref<RichText>> info;  // only the first one changes
};

// Marks the time that the quest has left; the popup writes it.
class VideoQuestTimer : public QivUpdater {
 public:
  static void Describe(Members<VideoQuestTimer>& members);
};

// Three videos a day, one after the other, each for a larger prize. All that shows comes from the quest's record.
class VideoQuestUI : public QivUpdater {
 public:
  static void Describe(Members<VideoQuestUI>& members);
  static constexpr int MaxStreak = Constants::VideoQuest::MAX_STREAK;

  List<Ref<VideoQuestItem>> Streak;
  List<::UIElements> UIElements;
  Ref<Material> claimedFontMatarial, unlockedFontMatarial;
  Ref<QivText> EndsIn;
  List<int> CoinReward{40, 60, 80};
  Ref<::PlaneTweener> PlaneTweener;

  static bool IsQuestAvailable();
  void Show();
  void RefreshUI();
  void SetUI(int current);
  void UpdateUI(int step, const Ref<Material>& material, const Ref<Material>& fontMaterial);
  void VideoItemClick(int step);

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void QivUpdate() override;
  void GivePrize(const OwedGifts::Prize& prize);
};
