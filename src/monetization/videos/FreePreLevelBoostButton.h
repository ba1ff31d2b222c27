#pragma once

#include "economy/BoostType.h"
#include "monetization/videos/RewardedVideoGiftType.h"
#include "rewards/OwedGifts.h"
#include "ui/buttons/QivButtonBase.h"

class Image;
class PreLevelPopUp;
class RewardedVideoPreRoll;
class Sprite;
class TweenMe;

// Gives a surprise for a video before a level: a boost that comes along, or a few gems when there is none to give.
class FreePreLevelBoostButton : public QivButtonInteractable {
 public:
  static void Describe(Members<FreePreLevelBoostButton>& members);

  RewardedVideoGiftType videoButtonType = RewardedVideoGiftType::PreLevel_Boost;
  Ref<TweenMe> contentTweenMe;  // all that is to be seen of it
  Ref<GameObject> preRollParent;
  Ref<::PreLevelPopUp> PreLevelPopUp;
  Ref<Image> boosterIcon;  // shows in turn what can be won
  Vector2 position;

  // The callback learns which boost was won.
  void Show(const Action<BoostType>& callback);
  void OnClick() override;

  // The claim of such a video, and its box, which opens by itself.
  static OwedGifts::Prize ClaimSurprise(const List<BoostType>& boosts);
  static void ShowSurprise(const OwedGifts::Prize& gems, const Action<>& then);

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  bool CanShowFreeButton() const;
  bool PreRollEnabled() const;
  bool IsRewardPending() const;
  std::string GetEventLevel() const;
  void CheckVisibility();
  void OnRewardedVideoAdClosed(const std::string&) { CheckVisibility(); }
  void EnableButton();
  void DisableButton();
  void Hide();
  void RefreshFreeBoostIcon();
  Ref<Sprite> GetValidRewardIcon() const;
  void PlayBoostIconAnimation();
  void RewardedBoost();
  void SetLayover(bool isRequired);
  void GiveReward(const OwedGifts::Prize& gems);
  void StartLevel();

  bool isRewardRecieved = false;  // what was won may still wait for its level
  Ref<RewardedVideoPreRoll> preRoll;
  Action<BoostType> callback;
};
