#pragma once

#include "map/hud/CancelAutoPlayButton.h"

// On the map: tells the player's friends of the game.
class AddFbFriendButton : public CancelAutoPlayButton {
 public:
  static void Describe(Members<AddFbFriendButton>& members);

  bool showOnlyIfFbConnected = true;

  void Check();
  void OnClick() override;
  void FacebookInvite();
  void FacebookShare();

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDestroyed() override;
};
