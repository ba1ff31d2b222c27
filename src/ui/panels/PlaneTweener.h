#pragma once

#include "ui/panels/TweenMe.h"

class Image;

// Shows and closes a popup: TweenMe with the dimmed backdrop behind it, and the popup's object is inactive when it has
// closed. Called through a TweenMe it moves like any panel, and nothing else happens.
class PlaneTweener : public TweenMe {
 public:
  static void Describe(Members<PlaneTweener>& members);

  Ref<Image> themeBg, rotatingBg;  // decoration, hidden while the popup moves
  bool ReportToFrostOverlay = false;

  void Show() { Show(nullptr); }
  void Show(const Action<>& onComplete);
  void Close() { Close(nullptr); }
  void Close(const Action<>& onClose);
  void CloseDisable() { Close(nullptr); }
  void CloseDestroy() { CloseDestroy(nullptr); }
  void CloseDestroy(const Action<>& onDone);
  // The popup stays active; without an action the backdrop stays too.
  void CloseWithoutDisable();
  void CloseWithoutDisable(Action<> onClose);

  void ToggleBg(bool value);
  void SearchForRootCanvas();  // makes the themed background clear
  void ForcedInitialize() { TweenMe::Init(); }
  void Init() override;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void ReportOpen();
  void ReportClose();
  void ReportFailure() const;
};
