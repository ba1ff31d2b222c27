/*
 * Gives the texts of a named group one common font size. Each TextGroup enrols its text with
 * TextGroupGlobal while enabled and marks changes in a flag, which QivUpdate passes on. The
 * singleton has a flag of its own and measures all groups anew in OnFrame, so many changes share
 * one pass.
 */
#include "ui/texts/TextGroup.h"

#include "ui/texts/QivText.h"

COMPONENT(TextGroup, QivUpdater) { FIELDS(groupName); }

void TextGroup::OnCreated() {
  qivText = gameObject->Get<QivText>();
  SetUpdateConfig(0, true);
}

void TextGroup::OnEnabled() {
  QivUpdater::OnEnabled();
  if (qivText) qivText->OnTextChanged.AddOnce(this, &TextGroup::TextChanged);
  if (!groupName.empty()) TextGroupGlobal::Instance()->Register(groupName, qivText);
}

void TextGroup::OnDisabled() {
  QivUpdater::OnDisabled();
  if (qivText) qivText->OnTextChanged.Remove(this, &TextGroup::TextChanged);
  if (!groupName.empty() && TextGroupGlobal::HasInstance()) {
    TextGroupGlobal::Instance()->DeRegister(groupName, qivText);
  }
}

void TextGroup::QivUpdate() {
  if (!std::exchange(refreshPending, false)) return;
  if (!groupName.empty() && TextGroupGlobal::HasInstance()) TextGroupGlobal::Instance()->QueueRefresh();
}

void TextGroupGlobal::Register(const std::string& groupName, const Ref<QivText>& label) {
  if (groupName.empty() || !label) {
    QivLog::Error("Register: Invalid groupname or obj: " + groupName + (label ? label->gameObject->Name() : ""));
    return;
  }
  Labels* labels = dict.Find(groupName);
  if (!labels) labels = &dict.Set(groupName, {});
  // Enrolling a text twice leaves one entry.
  if (!labels->Contains(label)) labels->push_back(label);
  refreshPending = true;
}

void TextGroupGlobal::DeRegister(const std::string& groupName, const Ref<QivText>& label) {
  if (groupName.empty() || !label) {
    QivLog::Error("DeRegister: Invalid groupname or obj: " + groupName + (label ? label->gameObject->Name() : ""));
    return;
  }
  Labels* labels = dict.Find(groupName);
  if (!labels) return;
  labels->Remove(label);
  // The remaining texts may have room to grow once the narrowest has left.
  refreshPending = true;
}

void TextGroupGlobal::OnFrame() {
  if (!std::exchange(refreshPending, false)) return;
  for (const auto& [name, labels] : dict) Refresh(labels);
}

// Takes the smallest size that fits: 40, 28 and 60 give 28 for all three. Empty texts have no say
// in it but receive the result.
void TextGroupGlobal::Refresh(const Labels& labels) {
  int size = MAX_FONT_SIZE;
  for (const Ref<QivText>& label : labels) {
    if (label->Get().empty()) continue;
    if (const int fits = label->GetBestFitFontSize(); fits > 0) size = std::min(size, fits);
  }
  // Reached when all texts are empty or fit at the cap; their settings then stay as they are.
  if (size == MAX_FONT_SIZE) return;
  for (const Ref<QivText>& label : labels) {
    // Best fit has to go off, or it would override the common size.
    label->SetBestFit(false);
    label->SetFontSize(size);
  }
}
