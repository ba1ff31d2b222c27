/*
 * Declares the popup whose caller picks a body with one Show method and may then add the escape
 * key with AddEscape.
 */
#pragma once

#include "core/QivUpdateManager.h"
#include "text/TextStrings.h"

class QivText;

// The thief's popup, made anew for each of its four bodies.
class CatchTheMinionPopupUI : public QivUpdater {
 public:
  static void Describe(Members<CatchTheMinionPopupUI>& members);

  Ref<QivText> header, timeLeftText, levelNum;
  Ref<GameObject> eventStartPopUp, eventInfoPopUp, thiefCaughtPopup, eventFailedPopUp;
  Ref<GameObject> countdown;  // holds timeLeftText
  Ref<GameObject> playButton, closeButton;
  Ref<GameObject> tundrelPassObj;  // the season pass brings an hour more
  Ref<QivText> extraHourText;

  void ShowEventStartPopUp();
  void ShowEventInfoPopUp();
  void ShowThiefCaughtPopUp(const Action<>& onClosed);
  void ShowEventFailedPopUp();
  void AddEscape();

  void Continue();
  void ClosePopUp() { Close(false); }
  void PurchaseTundrelPass();

 private:
  void OnCreated() override { SetUpdateConfig(1, false); }
  void OnDestroyed() override;
  void QivUpdate() override;
  // Hides just the offer; the popup stays open.
  void OnPassPurchased() { tundrelPassObj->SetActive(false); }
  void ShowChase(const Ref<GameObject>& body);
  void Show(Localization::rowIds title, const Ref<GameObject>& body);
  void Close(bool thenPlay);

  // Set before the failed body appears, or QivUpdate would close it for lack of time.
  bool eventFailPopUpShown = false;
  // Set by the first Close and not reset, as the popup is made anew each time.
  bool closing = false;
  // Set for the caught body alone.
  Action<> callback;
};
