#pragma once

#include "ui/buttons/QivButtonBase.h"

class Image;

class ClanIconChangeButton : public QivButtonInteractable {
 public:
  static void Describe(Members<ClanIconChangeButton>& members);

  Ref<Image> icon;

  void Set(int badge, const Action<int>& onChosen);
  void OnClick() override;

 private:
  int clanIconId = 0;
  Action<int> OnClose;
};

// All badges that a clan can have. Closing it without a choice tells nobody.
class SelectClanIconPopUp : public Component {
 public:
  static void Describe(Members<SelectClanIconPopUp>& members);

  Ref<ClanIconChangeButton> buttonPrefab;
  Ref<GameObject> parent;

  void Show(const Action<int>& onChosen);
  void Close();

 private:
  void Choose(int badge);

  Action<int> clanIconSelected;
};
