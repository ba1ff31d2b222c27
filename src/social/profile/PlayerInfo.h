#pragma once

#include "engine/world/Component.h"

class Image;
class PlayerText;
class QivText;
class Sprite;

// The player's name and flag, and in the tournament their rank.
class PlayerInfo : public Component {
 public:
  static void Describe(Members<PlayerInfo>& members);

  enum class UIType { MapScene = 0, ProfileUI = 1, Tourney = 2 };

  Ref<PlayerText> nameTxt, nameTxtGold;  // the golden one is for those who have bought the season's pass
  Ref<Image> flagIcon, tourneyRankIcon;
  Ref<QivText> tourneyRankTxt;
  Ref<GameObject> notificationIcon;
  UIType uiType = UIType::MapScene;

  // From here on the card follows changes of name and flag.
  void ShowUI();
  void TutorialBegin() { ShowUI(); }
  void SetData();
  void SetFlag();
  void ChangeName();
  void OnPlayerNameUpdate(const std::string& name);
  void OnFlagUpdate(const std::string& country);
  // Rank 0 is none.
  void SetTourneyRankAndIcon(int rank, Ref<Sprite> badge);
  void ShowRedAlertForNewItem(bool show);

 private:
  void OnEnabled() override { SetData(); }
  void OnStarted() override;
  void OnDestroyed() override;
};
