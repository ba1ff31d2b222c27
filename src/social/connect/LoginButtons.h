#pragma once

#include "core/QivSingleton.h"
#include "text/G2UText.h"
#include "text/Localization.h"
#include "ui/buttons/QivButtonBase.h"

class Image;
class QivText;

// Signs in with one provider, or out again.
class LoginButton : public Component {
 public:
  static void Describe(Members<LoginButton>& members);

  Ref<QivText> buttonTxt;

  void Init(Localization::rowIds signIn, Localization::rowIds signOut);
  void UpdateText(bool signIn);
  bool OffersSignIn() const { return offersSignIn; }
  // Does nothing while the makers don't allow this login.
  void ToggleVisibility(bool show);
  void ToggleVisibilityByConfig(bool isAllowed);

 private:
  Localization::rowIds login{}, logout{};
  bool canShowButton = true;
  bool offersSignIn = true;
};

// The label of a button that opens the connect screen. Whoever is signed in reads so here: asked to connect at each
// start, he would tap the only button of that screen, which signs him out.
class ConnectText : public G2UText {
 public:
  static void Describe(Members<ConnectText>& members);

 private:
  void OnCreated() override;
  void OnDestroyed() override;
  void ApplyLanguage() override;
};

// Logs in with Facebook so that the friends can be seen.
class FbLoginButton : public QivButtonInteractable {
 public:
  static void Describe(Members<FbLoginButton>& members);
  void OnClick() override;
};

// Facebook's entry in the settings. It asks before it disconnects.
class FbSettingButton : public QivButtonInteractable {
 public:
  static void Describe(Members<FbSettingButton>& members);

  Ref<Image> photo, frame;
  Ref<QivText> connectText;

  void OnClick() override;

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void Check();
};

// Hides its object in a game without a backend.
class QivasEnableOnly : public Component {
 public:
  static void Describe(Members<QivasEnableOnly>& members);

 private:
  void OnEnabled() override;
};

// The friends' leaderboard goes when this object comes.
class HideQivasLeaderboard : public Component {
 public:
  static void Describe(Members<HideQivasLeaderboard>& members);

 private:
  void OnEnabled() override;
};
