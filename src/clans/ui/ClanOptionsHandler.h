#pragma once

#include "engine/world/Component.h"

class ButtonBgChanger;
class ClanCreateUI;
class ClanPickerUI;
class ClanSearchUI;
class QivText;
class SkeletonView;
class TweenMe;

// What a player without a clan can do: join a suggested one, search, or found his own. At first a guide shows him the
// three tabs.
class ClanOptionsHandler : public Component {
 public:
  static void Describe(Members<ClanOptionsHandler>& members);

  enum class PanelTypes { None = -1, Join, Search, Create };
  enum class TutorialStep { None = -1, ButtonStep, CharacterStep, NextButtonStep };

  Ref<ButtonBgChanger> joinBtn, searchBtn, createBtn;
  Ref<GameObject> ResponseErrorInfoPopup;  // while the last request got no answer
  Ref<GameObject> panelParent;
  // The tour: a pointer at each tab, the guide with her words, and what takes the taps.
  Ref<TweenMe> Join, Search, Create;
  Ref<TweenMe> CharacterObj;
  Ref<GameObject> ButtonOverlay, TapToContinue;
  Ref<QivText> desText;
  Ref<SkeletonView> guide;

  void Show(bool canOpenJoinClan);
  void Close();
  void ShowClanPickerUI();
  void ShowClanSearchUI();
  void ShowClanCreateUI();
  // Each tab takes two steps: it is pointed at, then explained.
  void NextTutorial();
  void SetTutorialText(int tab);

 private:
  static constexpr const char* TapOnJoin = "Clan_FTUT_Join";
  static constexpr const char* TapOnSearch = "Clan_FTUT_Search";
  static constexpr const char* TapOnCreate = "Clan_FTUT_Create";

  void OnStarted() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnClanResponse(bool isAnswered);
  void OnJoinedClan();
  void ListAnew();
  template <class Panel>
  void Select(PanelTypes tab, ButtonBgChanger& button, Ref<Panel>& panel, const char* name);

  void BeginTour();
  void TourJoinTab();
  void TourSearchTab();
  void TourCreateTab();
  void PointAt(TweenMe& pointer);
  void Explain(TweenMe& pointer, int tab);

  Ref<ClanPickerUI> m_clanPickerUI;
  Ref<ClanSearchUI> m_clanSearchUI;
  Ref<ClanCreateUI> m_clanCreateUI;
  PanelTypes selectedPanel = PanelTypes::None;
  TutorialStep step = TutorialStep::None;
  bool JoinedTab = false, SearchTab = false, CreateTab = false;  // where the tour is
};
