#pragma once

#include "engine/world/GameObject.h"
#include "ui/buttons/QivButtonBase.h"

class Image;
class PlaneTweener;
class ScrollView;
class TournamentPopup;

// One flag of the grid.
class FlagChangeButton : public QivButtonInteractable {
 public:
  static void Describe(Members<FlagChangeButton>& members);

  Ref<Image> icon;
  Ref<GameObject> currentFlag;  // marks the chosen one
  Action<Ref<FlagChangeButton>> OnClose;
  std::string FlagId;
  int Id = 0;  // its place in the grid

  void Set(const std::string& code, int id, const Action<Ref<FlagChangeButton>>& tapped);
  void SetSelection() { currentFlag->SetActive(true); }
  void ResetSelection() { currentFlag->SetActive(false); }
  void OnClick() override;
};

// The flags of all countries to choose from. The choice is stored by the name editor, when the player confirms,
// or by Close, where the flags have a window of their own.
class FlagChangeView : public Component {
 public:
  static void Describe(Members<FlagChangeView>& members);

  static constexpr const char* FIRST_COUNTRY = "USA";

  Ref<FlagChangeButton> buttonPrefab;
  Ref<GameObject> parent;
  Ref<ScrollView> scrollRect;
  Ref<Image> playerFlagIcon;
  Ref<PlaneTweener> tweener;
  Ref<TournamentPopup> tourneyPopup;  // shown again at the end
  List<Ref<FlagChangeButton>> FlagButtons;
  Ref<FlagChangeButton> CurrentFlagButton;

  void Show() { Intiialize(); }
  // Fills the grid at the first time, and marks the player's country.
  void Intiialize();
  void OnClickFlagButton(Ref<FlagChangeButton> button);
  void SetPreviousFlag();
  void Close();

 private:
  void AddButton(const std::string& code);
  void Choose(const Ref<FlagChangeButton>& button);

  bool wasTapped = false;
};
