#pragma once

#include "engine/world/Component.h"

class PlaneTweener;

// A dialog that tells its answer when it closes: the label of the button that was pressed.
class IQivDialog {
 public:
  virtual ~IQivDialog() = default;
  virtual void SubscribeClosed(const Action<const std::string&>& subscriber) = 0;
};

// What all dialogs have in common. They are hidden until they are filled in, and each showing takes one answer only,
// however many buttons are pressed while the dialog leaves.
class AnsweringDialog : public Component, public IQivDialog {
 public:
  static void Describe(Members<AnsweringDialog>& members);

  Event<const std::string&> Closed;
  Ref<PlaneTweener> tweener;

  void SubscribeClosed(const Action<const std::string&>& subscriber) override { Closed.Add(subscriber); }
  void ButtonClicked(const std::string& text);

 protected:
  void OnCreated() override;
  virtual void OnAnswered(const std::string&) {}
  void Activate();  // ready for an answer again

 private:
  bool isAnswered = false;
};
