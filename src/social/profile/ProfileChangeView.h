#pragma once

#include "ui/lookups/SpriteLoader.h"

class FlagChangeView;
class Image;
class PlaneTweener;
class ScrollView;

using Avtaar = SpriteLoader::PlayerAvtaar;

// One face of the grid.
class AvtaarView : public Component {
 public:
  static void Describe(Members<AvtaarView>& members);

  int Id = 0;
  Ref<Image> Avtaar;
  Color BG_Color;
  Ref<GameObject> Selection;
  Action<Ref<AvtaarView>> selectedAvtaar;

  void SetAvtaarImage(Ref<Sprite> picture, Color color, int id, const Action<Ref<AvtaarView>>& tapped);
  void OnAvtaarClick() { selectedAvtaar(this); }
};

// On the avatar popup: what the profile card needs to fill it.
class AvatarPopupHelper : public Component {
 public:
  static void Describe(Members<AvatarPopupHelper>& members);

  Ref<GameObject> avatarParent;
  Ref<AvtaarView> avtaarView;
  Ref<ScrollView> scrollRect;
  Action<> onClose;

  void Close() { onClose(); }
};

// The player's face in its frame, and the choice of another one, which holds at once.
class ProfileChangeView : public Component {
 public:
  static void Describe(Members<ProfileChangeView>& members);

  Ref<PlaneTweener> PopupContent;
  Ref<Image> PlayerProfileImage, PlayerProfileBGImage, ProfileFrameImage;
  Ref<Sprite> ProfileWhiteFrame, ProfileGoldenFrame;
  Ref<GameObject> PremiumShine;
  List<Avtaar> PlayerProfileAvtaars;  // those of the SpriteLoader unless the template has its own
  Ref<GameObject> AvtaarSelectionPopup, Holder;
  Ref<AvtaarView> AvtaarViewReference;
  Ref<ScrollView> scrollRect;
  List<Ref<AvtaarView>> AvtaarViewList;
  Ref<FlagChangeView> flagChangeView;
  Ref<AvtaarView> CachedAvtaarView;  // the chosen cell
  int previousAvtaarViewId = 0;

  void Show();
  void Hide();
  void OnPlayerAvtarEditClick();
  // Takes the popup over and fills it at the first time; then opens it.
  void InitializeAvtaarView(Ref<GameObject> popup);
  void OnAvtaarClick(Ref<AvtaarView> cell);
  void OnAvtarSelectionClose();
  void ResettoPreviousOne();
  void SetSelectionID(int id) { CachedAvtaarView->Id = id; }

 private:
  void OnEnabled() override;
  void OnStarted() override { HoldStoredChoice(); }
  void HoldStoredChoice();
  void Adopt(const Ref<GameObject>& popup);
  void Select(const Ref<AvtaarView>& cell);
  void ShowFace(const Ref<Sprite>& face, Color behind);
  Avtaar FindAvtaar(int id) const;
};
