/*
 * Offers the veteran's crown gift and hands it over. CheckVeteranAvailability reads the crown and
 * the years from AppConfig into the handler, and Show passes them on to the popup, so the check
 * has to come before Show. The popup draws itself from crownType and years, and its button asks
 * the handler again at each press: while a gift is due it is given, otherwise the popup closes.
 */
#include "rewards/veteran/VeteranHandler.h"

#include "analytics/QivGoogleAnalytics.h"
#include "backend/Qivas.h"
#include "config/AppConfig.h"
#include "engine/culture/Culture.h"
#include "engine/records/EnumNames.h"
#include "engine/ui/Image.h"
#include "engine/world/Tween.h"
#include "map/arrival/ShowAdPopup.h"
#include "rewards/GiftManager.h"
#include "text/TextStrings.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/popups/MakePopup.h"
#include "ui/texts/QivText.h"

namespace VeteranReward {

// The crown is stored before CheckRewardTaken runs, as that one asks about the stored crown.
bool VeteranHandler::CheckVeteranAvailability() {
  crownType = AppConfig::GetCrownType();
  years = AppConfig::years;
  return crownType != CrownType::NONE && !CheckRewardTaken();
}

bool VeteranHandler::CheckRewardTaken() const { return AppConfig::CheckRewardTaken(crownType); }

void VeteranHandler::Show() {
  OpenPopup(popup, PopUpAssetLoader::GetPopUp(POPUP_NAME), ShowAdPopup::Instance()->UIParent);
  SetCrownDetail();
  popup->Show();
}

void VeteranHandler::SetCrownDetail() {
  // Set before UpdateUI, which picks the sprite and the row of counts by it.
  popup->crownType = crownType;
  popup->UpdateUI(years);
  // Zero years means a crown earned by days: 100 days give the bare "100" and the onlydays label,
  // while 2 years give "2" and the plural unit in one text.
  const bool isDays = years == 0;
  const std::string count = std::to_string(isDays ? *AppConfig::days : years);
  const std::string unit = TextStrings::Get(isDays       ? Localization::ID_DAYS
                                            : years == 1 ? Localization::ID_YEAR
                                                         : Localization::ID_YEARS);
  popup->UpdatePopupText(isDays ? count : count + " " + unit,
                         Format(TextStrings::Get(Localization::ID_VETERAN_DESCRIPTION), count, unit), isDays);
}

// ---- The popup ----

void VeteranData::Describe(Members<VeteranData>& members) {
  members("cType", &VeteranData::cType);
  members("rewardsCount", &VeteranData::rewardsCount);
}

void VeteranRow::Describe(Members<VeteranRow>& members) {
  members("row", &VeteranRow::row);
  members("icon", &VeteranRow::icon);
  members("text", &VeteranRow::text);
  members("iconSprite", &VeteranRow::iconSprite);
  members("veteranData", &VeteranRow::veteranData);
}

}  // namespace VeteranReward

COMPONENT(VeteranUIHandler, Component) {
  FIELDS(veteranRows, crown, crowns, daysPlayed, information, exactDays, onlydays, collectText, planeTweener);
  OPERATIONS(CollectRewards, GetReward);
}

void VeteranUIHandler::OnEnabled() {
  collectText->Set(TextStrings::Get(Localization::ID_COLLECT));
  UpdateUI(years);
}

void VeteranUIHandler::Show() { planeTweener->Show(); }

void VeteranUIHandler::UpdateUI(int crownYears) {
  years = crownYears;
  SetCrown();
  SetUI();
}

void VeteranUIHandler::SetCrown() {
  crown->sprite = crowns[static_cast<size_t>(crownType)];
  daysPlayed->gameObject->SetActive(years > 0);
  daysPlayed->Set(std::to_string(years));
}

// The list of rows serves twice: each row has its own icon and text, but all the counts come from
// the one row whose number is the crown's. Its rewardsCount therefore needs an entry for each row.
void VeteranUIHandler::SetUI() {
  constexpr size_t livesRow = 1, boostsRow = 2;
  const List<int>& counts = veteranRows[static_cast<size_t>(crownType)].veteranData.rewardsCount;
  for (size_t i = 0; i < veteranRows.size(); i++) {
    const auto& row = veteranRows[i];
    // The third row stays hidden for BRONZE, yet its count is still read below.
    row.row->SetActive(i != boostsRow || crownType != CrownType::BRONZE);
    row.icon->sprite = row.iconSprite;
    const std::string hours = TextStrings::Get(counts[i] == 1 ? Localization::ID_HOUR : Localization::ID_HOURS);
    row.text->Set("+" + std::to_string(counts[i]) + " " + (i == livesRow ? hours : ""));
  }
}

void VeteranUIHandler::UpdatePopupText(const std::string& postfix, const std::string& description, bool isDays) {
  onlydays->gameObject->SetActive(isDays);
  exactDays->Set(postfix);
  information->Set(description);
}

// The first press gives the gift and marks it; the next finds it taken and closes, unless another
// crown has come due by then.
void VeteranUIHandler::CollectRewards() {
  if (!planeTweener->IsShow()) return;
  if (VeteranReward::VeteranHandler::Instance()->CheckVeteranAvailability()) return RewardGiftInStyle();
  planeTweener->CloseDestroy([] { ShowAdPopup::IsPopUpOpen = false; });
}

// The day of the next crown may have come while the popup was open; it is then that one which is given and marked.
void VeteranUIHandler::RewardGiftInStyle() {
  crownType = AppConfig::GetCrownType();
  if (crownType == CrownType::NONE) return;
  // Marked before the gifts go out, so that another press on the button in the meantime finds them
  // taken.
  AppConfig::SaveData(crownType);
  Qivas::Instance()->SaveScoreNow();  // before the player turns to another device
  const auto anniversaryGifts = AppConfig::SetAnniversaryGifts();
  GiftManager::Instance()->GiveGifts(anniversaryGifts[static_cast<size_t>(crownType)].Gifts,
                                     [self = Ref<VeteranUIHandler>(this)] {
                                       // The giving may outlast the popup, so self is tested
                                       // before it is used.
                                       if (self) Tween::Call(0.0005f, {self, &VeteranUIHandler::OnAwarded});
                                     });
}

void VeteranUIHandler::OnAwarded() {
  QivGoogleAnalytics::Instance()->SendEventHit("Anniversary Gift Claimed", "RewardClaimed", EnumName(crownType), -1);
  collectText->Set(TextStrings::Get(Localization::ID_BACK));
}
