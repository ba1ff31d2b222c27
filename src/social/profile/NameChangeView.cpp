/*
 * Edits the player's name next to the avatar and flag tabs. Show and Initialize both load the
 * stored profile into the field and the flag grid. Nothing typed, drawn at random or picked among
 * the flags is stored until OnConfirmClick, which validates the name and then writes name and
 * country together. IsValidName writes the reason for a refusal into ErrorText, and its caller
 * makes the error visible.
 */
#include "social/profile/NameChangeView.h"

#include "clans/ProfanityFilter.h"
#include "competition/tourney/TournamentPopup.h"
#include "competition/tourney/TourneyPage.h"
#include "core/helpers/RandomNameUtil.h"
#include "core/storage/QivSetting.h"
#include "engine/base/Strings.h"
#include "engine/base/Utf16.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "social/profile/FlagChangeView.h"
#include "social/profile/ProfileChangeView.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(NameChangeView, Component) {
  FIELDS(ErrorContent, ErrorText, InputField, currentProfile, AvtaarContent, FlagContent, flagChangeView, avtaarIcon,
         flagIcon, normalSprite, pressedSprite, PopupContent);
  OPERATIONS(OnConfirmClick, OnRefreshNameClick, HidePopUP, OnClickAvtaarTab, OnClickFlagTab);
}

void NameChangeView::OnStarted() {
  BlockedWords = ProfanityFilter::ReadWordList("Profane");
  StrictBlockedWords = ProfanityFilter::ReadWordList("StrictProfane");
  ErrorText->Set("invalid name");
  ErrorContent->SetActive(false);
}

bool NameChangeView::IsValidName(const std::string& name) {
  // Sets the message and returns false, so each check can refuse in one statement; a blocked word
  // is quoted behind the message.
  const auto refuse = [&](Localization::rowIds why, const std::string& word = {}) {
    ErrorText->Set(TextStrings::Get(why) + (word.empty() ? "" : " \"" + word + "\""));
    return false;
  };
  if (name.empty() || name.find(' ') != std::string::npos) return refuse(Localization::ID_TOURNEY_APPROPRIATE_NAME);
  // Counts UTF-16 units, not bytes or visible signs. An emoji outside the basic plane takes two,
  // so four of them make 8 and pass, while five make 10 and are refused.
  if (Utf16::Length(name) > LONGEST_NAME) return refuse(Localization::ID_TOURNEY_ERROR_LENGTH);
  const std::string lower = LowerCase(name);
  // With "abc" in this list "ABC" is refused but "xabcy" passes; in the strict list below both are
  // refused.
  for (const std::string& word : BlockedWords) {
    if (lower == LowerCase(word)) return refuse(Localization::ID_TOURNEY_ERROR_PROFANE, word);
  }
  for (const std::string& word : StrictBlockedWords) {
    // An empty entry in the strict list would refuse every name, as empty text is found in any
    // text.
    if (lower.find(LowerCase(word)) != std::string::npos) return refuse(Localization::ID_TOURNEY_ERROR_PROFANE, word);
  }
  return true;
}

void NameChangeView::Show() {
  PopupContent->Show();
  ShowStoredProfile();
}

void NameChangeView::Initialize() {
  OnClickAvtaarTab();
  ShowStoredProfile();
}

void NameChangeView::ShowStoredProfile() {
  InputField->SetText(QivSetting::Instance()->userSetting->GetAvtaarName());
  ErrorContent->SetActive(false);
  // Also puts the mark back on the stored country, dropping a flag that was picked but not
  // confirmed.
  flagChangeView->Intiialize();
}

void NameChangeView::OnConfirmClick() {
  // A phone's keyboard leaves a blank behind each word that it completes.
  const std::string name = Trimmed(InputField->Text());
  // Leaves before anything is written, so a refused name keeps the chosen flag from being stored
  // too.
  if (!IsValidName(name)) return ErrorContent->SetActive(true);
  const Ref<FlagChangeButton> flag = flagChangeView->CurrentFlagButton;
  QivSetting::UserSetting& setting = *QivSetting::Instance()->userSetting;
  // Without a chosen flag the first country of the grid is stored.
  setting.SetAvtaarCountry(flag && !flag->FlagId.empty() ? flag->FlagId : FlagChangeView::FIRST_COUNTRY);
  setting.SetAvtaarName(name);
  QivSetting::Instance()->SaveSetting();
  // The editor also works where no tournament manager exists; then only the setting changes.
  if (TourneyPopupManager::HasInstance()) {
    TourneyPopupManager::Instance()->UpdatePlayerName(name);
    TourneyPopupManager::Instance()->tourneyPopup->Show();
  }
  HidePopUP();
}

void NameChangeView::OnRefreshNameClick() {
  InputField->SetText(RandomNameUtil::GetRandomName());
  // The old error spoke of the replaced text. The new name is checked at confirming like a typed
  // one.
  ErrorContent->SetActive(false);
}

void NameChangeView::HidePopUP() { PopupContent->Close(); }

void NameChangeView::ShowTab(bool flags) {
  AvtaarContent->SetActive(!flags);
  FlagContent->SetActive(flags);
  avtaarIcon->sprite = flags ? normalSprite : pressedSprite;
  flagIcon->sprite = flags ? pressedSprite : normalSprite;
  // Both tabs are mirrored together when the flags are open, and turned back for the avatars.
  for (const Ref<Image>& tab : {avtaarIcon, flagIcon}) tab->gameObject->SetLocalScale({flags ? -1.f : 1.f, 1, 1});
}

void NameChangeView::OnAvtaarClick(const Ref<AvtaarView>& cell) {
  cacheView = cell;
  currentProfile->sprite = cell->Avtaar->sprite;
}
