#pragma once

#include "core/QivUpdateManager.h"

class QivText;

// Beside a text: all texts of the same group take the largest size with which each of them fits, so that the labels of
// a row look alike.
class TextGroup : public QivUpdater {
 public:
  static void Describe(Members<TextGroup>& members);

  void Refresh() { refreshPending = true; }

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnRectResized() override { Refresh(); }
  void QivUpdate() override;
  void TextChanged() { Refresh(); }

  std::string groupName = "Default";  // empty is no group
  Ref<QivText> qivText;
  bool refreshPending = false;
};

// Finds the common sizes, at most once a frame.
class TextGroupGlobal : public QivSingleton<TextGroupGlobal> {
 public:
  void Register(const std::string& groupName, const Ref<QivText>& label);
  void DeRegister(const std::string& groupName, const Ref<QivText>& label);
  void QueueRefresh() { refreshPending = true; }

 private:
  using Labels = List<Ref<QivText>>;
  void OnFrame() override;
  static void Refresh(const Labels& labels);

  static constexpr int MAX_FONT_SIZE = 100;
  Dictionary<std::string, Labels> dict;
  bool refreshPending = false;
};
