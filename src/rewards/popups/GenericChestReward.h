#pragma once

#include "rewards/popups/Popup.h"

class QivText;
class SkeletonView;
struct GiftReward;

// A treasure chest that opens, bursts its gifts towards the player's counters and is gone.
class GenericChestReward : public Popup {
 public:
  static void Describe(Members<GenericChestReward>& members);

  Ref<GameObject> rewardPos;  // where the gifts set off
  Ref<SkeletonView> treasureBoxSpine;
  Ref<QivText> titleText, messageText;
  int maxIdleAnimationCount = 1;  // after so many rounds of waiting it opens by itself

  // Makes one and shows it.
  static void Open(const List<Shared<GiftReward>>& gifts, const Action<>& complete, const std::string& title,
                   const std::string& message, bool disableChest);

  // It opens at once, and its contents are owed from now on. With `disableChest` it is hidden while the gifts fly.
  void Init(const List<Shared<GiftReward>>& contents, const Action<>& complete, const std::string& title,
            const std::string& message, bool disableChest);
  void OpenChest() { PlayAnim("open", false, 1); }
  void PlayAnim(const std::string& name, bool loop, float timeScale);

 private:
  void OnAnimationCompleted(const std::string& name);
  void GiveContents();
  void OnAwarded();

  List<Shared<GiftReward>> gifts;
  Action<> onComplete;
  bool m_disableChest = false;
  int counter = 0;
};
