/*
 * Shows the season as a scrolling list of tier rows, with the pins, the time left and the state of
 * the pass. Show lends its graphics to the manager, opens the panel and starts a task that draws
 * everything, once while other phones are being asked and once after. From then on the manager's
 * events redraw the parts that change. Rows are found by tier through _tierRows, so BuildRows has
 * to run before anything that calls Row.
 */
#include "passes/season/TP_TiersPopUp.h"

#include "backend/Qivas.h"
#include "backend/cloud/QivasScoreLoader.h"
#include "engine/base/Strings.h"
#include "engine/culture/Culture.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/world/Tween.h"
#include "events/timed/Countdown.h"
#include "passes/season/DuvessaPassHelper.h"
#include "passes/season/TP_RewardItem.h"
#include "passes/season/TP_TierRow.h"
#include "passes/season/TundrelPassManager.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(TP_TiersPopUp, Component) {
  FIELDS(tweener, grayMat, indicators, chestBoxOpenFree, chestBoxOpenPaid, headerTxt, seasonTxt, starsCount, eventTimer,
         progressBar, scrollRect, scrollContainer, bottomPanel, passLockIcon, passActiveIndicator, rowTemplate,
         lastRowTemplate, currentActiveTierIndicator, hexaImageCurrentTier, currentTier, freeTierInfo, paidTierInfo,
         center, referenceRect);
  OPERATIONS(Close, ShowInfo, BuyPass, UpdateRect, SetScrollPosition);
}

void TP_TiersPopUp::OnCreated() {
  TundrelPassManager::OnEventTimeUpdate->AddOnce(this, &TP_TiersPopUp::UpdateTime);
  TundrelPassManager::OnEventEnd->AddOnce(this, &TP_TiersPopUp::Close);
  TundrelPassManager::OnTierChange->AddOnce(this, &TP_TiersPopUp::RefreshUIOnTierChange);
  TundrelPassManager::OnPassPurchased->AddOnce(this, &TP_TiersPopUp::RefreshUIOnPassPurchase);
  TundrelPassManager::OnSeasonLoaded->AddOnce(this, &TP_TiersPopUp::RefreshUI);
  TundrelPassManager::OnClickChestInfo->AddOnce(this, &TP_TiersPopUp::OnClickChestRewardInfo);
  TundrelPassManager::OnRewardCollected->AddOnce(this, &TP_TiersPopUp::HideChestInfo);
}

// The events are static and outlive the popup, so each handler added in OnCreated needs its Remove
// here.
void TP_TiersPopUp::OnDestroyed() {
  TundrelPassManager::OnEventTimeUpdate->Remove(this, &TP_TiersPopUp::UpdateTime);
  TundrelPassManager::OnEventEnd->Remove(this, &TP_TiersPopUp::Close);
  TundrelPassManager::OnTierChange->Remove(this, &TP_TiersPopUp::RefreshUIOnTierChange);
  TundrelPassManager::OnPassPurchased->Remove(this, &TP_TiersPopUp::RefreshUIOnPassPurchase);
  TundrelPassManager::OnSeasonLoaded->Remove(this, &TP_TiersPopUp::RefreshUI);
  TundrelPassManager::OnClickChestInfo->Remove(this, &TP_TiersPopUp::OnClickChestRewardInfo);
  TundrelPassManager::OnRewardCollected->Remove(this, &TP_TiersPopUp::HideChestInfo);
}

void TP_TiersPopUp::Show() {
  const auto pass = TundrelPassManager::Instance();
  // The rows take the hexagons and the gray material from the manager, so these must be handed
  // over before the first refresh.
  pass->indicators = indicators;
  pass->chestBoxOpenFree = chestBoxOpenFree;
  pass->chestBoxOpenPaid = chestBoxOpenPaid;
  pass->grayMat = grayMat;
  // OnFrame compares against this value; without it the popup would close at once.
  seasonEnd = TundrelPassManager::EventEndTime();
  CancelCalls();
  // The list can be placed only after the refresh started below has built the rows, hence the
  // delay.
  CallLater(this, &TP_TiersPopUp::SetPosition, 0.1f);
  // Has to come before the task, because RefreshUI does nothing while the tweener isn't showing.
  if (!tweener->IsShow()) tweener->Show();
  headerTxt->Set(pass->GetEventName());
  const std::string season = Trimmed(TextStrings::GetFmt(Localization::ID_SEASON, ""));
  seasonTxt->Set(season + " " + std::to_string(pass->CurrentSeasonNumber()));
  HideChestInfo();
  StartTask(AskWhatIsTaken());
}

Task<> TP_TiersPopUp::AskWhatIsTaken() {
  // Set before the first refresh, so that the rows are drawn with the flag already up. Without a
  // connection there is nobody to ask, and that one refresh is enough.
  isAsking = Qivas::IsAuthConnected();
  RefreshUI();
  if (!isAsking) co_return;
  co_await Qivas::Instance()->ScoreLoader->AskOtherPhones(QivasScoreLoader::PATIENCE_TO_GIVE);
  isAsking = false;
  // Draws the rows again now that the flag is down. If the popup has been closed during the wait,
  // RefreshUI returns at once.
  RefreshUI();
}

void TP_TiersPopUp::RefreshUI() {
  if (!tweener->IsShow()) return;
  SetStarsAndProgressBar();
  // Builds the rows, which the two calls after it look up.
  RefreshUIOnPassPurchase();
  UpdateTime();
  SetCurrentActiveTier();
}

// Its rows are those of the month in which it was opened.
void TP_TiersPopUp::OnFrame() {
  // The end time is the last second of the current month: a popup opened in June holds 30 June
  // 23:59:59, and closes when July makes it 31 July 23:59:59.
  if (tweener->IsShow() && TundrelPassManager::EventEndTime() != seasonEnd) Close();
}

void TP_TiersPopUp::Close() {
  if (gameObject->IsActive()) tweener->Close();
}

void TP_TiersPopUp::ShowInfo() { DuvessaPassHelper::ShowInfoPopup(); }
void TP_TiersPopUp::BuyPass() { TundrelPassManager::Instance()->ShowTundrelPassPurchasePopUp(); }

// A shorter month leaves out rows before the last one, which looks different.
void TP_TiersPopUp::BuildRows() {
  constexpr int mostTiers = 30;
  // Copies are made the first time only; later calls deal the same 30 rows out again.
  while (tierRows.Count() < mostTiers) {
    const bool isLast = tierRows.Count() == mostTiers - 1;
    tierRows.push_back(
        GameObject::Copy(isLast ? *lastRowTemplate : *rowTemplate, scrollContainer.Get())->Get<TP_TierRow>());
  }
  // With 28 tiers this takes rows 0 to 26, and the line below adds row 29 as tier 27; rows 27 and
  // 28 become spares. TotalTiers() has to lie between 1 and 30.
  _tierRows.assign(tierRows.begin(), tierRows.begin() + TundrelPassManager::TotalTiers() - 1);
  _tierRows.push_back(tierRows.back());
  for (const auto& row : tierRows) {
    // A row that isn't used this month has no index here, and the negative result hides it.
    const int tier = _tierRows.IndexOf(row);
    row->gameObject->SetActive(tier >= 0);
    row->gameObject->SetName(tier >= 0 ? "Tier " + std::to_string(tier) : "Spare");
  }
}

void TP_TiersPopUp::RefreshUIOnPassPurchase() {
  BuildRows();
  for (int tier = 0; tier < _tierRows.Count(); tier++) Row(tier)->SetData(tier);
  const bool isBought = TundrelPassManager::Instance()->IsPassPurchased();
  bottomPanel->SetActive(!isBought);
  passLockIcon->SetActive(!isBought);
  passActiveIndicator->SetActive(isBought);
}

// Takes the new current tier, which the manager raises after counting up and only while it is
// below TotalTiers(). So it is at least 1, and both rows redrawn below exist.
void TP_TiersPopUp::RefreshUIOnTierChange(int tier) {
  constexpr float seconds = 0.35f;
  GameObject* marker = currentActiveTierIndicator.Get();
  // Stops a change that is still running, whose end would otherwise move the marker a second time.
  Tween::Cancel(marker);
  Tween::Scale(marker, {0, 0, 0}, seconds).OnComplete([this, marker] {
    // The marker changes rows while it is too small to be seen. SetCurrentActiveTier also sets its
    // scale to 1, so it must be put back to 0 before it grows.
    SetCurrentActiveTier();
    marker->SetLocalScale(0);
    Tween::Scale(marker, {1, 1, 1}, seconds);
  });
  // The old tier loses the look of the current one and the new tier gains it; the other rows stay
  // as they are.
  for (const int changed : {tier - 1, tier}) Row(changed)->SetData(changed);
  SetStarsAndProgressBar();
}

void TP_TiersPopUp::SetStarsAndProgressBar() {
  const auto pass = TundrelPassManager::Instance();
  const int target = pass->GetFirstPinsTargetForCurrentTier();
  // Pins beyond the target count for the next tier and aren't shown: 23 of 20 reads "20/20" and
  // fills the bar.
  const int shown = std::min(pass->GetFirstPinsCollectedForCurrentTier(), target);
  starsCount->Set(std::to_string(shown) + "/" + std::to_string(target));
  progressBar->SetValue(static_cast<float>(shown) / static_cast<float>(target));
}

void TP_TiersPopUp::SetCurrentActiveTier() {
  const auto pass = TundrelPassManager::Instance();
  // The marker sits in the row after the current tier but bears the current tier's number. With 28
  // tiers and tier 4 current it is in row 5; from tier 27 on there is no such row, and it is
  // hidden.
  const int next = pass->CurrentTier() + 1;
  currentActiveTierIndicator->SetActive(next < _tierRows.Count());
  if (next >= _tierRows.Count()) return;
  currentActiveTierIndicator->SetParent(Row(next)->gameObject, Keep::Local);
  currentActiveTierIndicator->SetLocalScale(1);
  currentActiveTierIndicator->SetAnchoredPosition({0, 10});
  hexaImageCurrentTier->sprite = pass->GetHexaIndicator(pass->CurrentTier());
  currentTier->Set(std::to_string(pass->CurrentTier()));
}

void TP_TiersPopUp::UpdateTime() {
  if (!gameObject->IsActive()) return;
  Countdown::Show(eventTimer, TundrelPassManager::GetTimeRemaining());
  const int tier = TundrelPassManager::Instance()->CurrentTier();
  // After the last tier CurrentTier() equals the number of rows, and before the first opening
  // there are none; the check covers both.
  if (tier < _tierRows.Count()) Row(tier)->UpdateTimer();
}

// To the first reward that waits, or else to the tier that is being worked on.
void TP_TiersPopUp::SetPosition() {
  const auto pass = TundrelPassManager::Instance();
  QivLog::Info(Format("Position should be : {0}", static_cast<float>(pass->CurrentTier() - 1) * ROW_HEIGHT));
  const int tier = pass->IsRewardAvailable() ? pass->GetAvailableTier() : std::max(pass->CurrentTier() - 1, 0);
  // The furthest that the list can move, or 0 if it fits into the view. A list 6440 high in a view
  // of 1500 stops at 4940, although tier 25 would ask for 5750.
  const float end = std::max(scrollContainer->Size().y - scrollRect->gameObject->Size().y, 0.0f);
  // Otherwise a list still gliding from a swipe would drift off the position set next.
  scrollRect->StopMovement();
  scrollContainer->SetAnchoredPosition(
      {scrollContainer->AnchoredPosition().x, std::min(static_cast<float>(tier) * ROW_HEIGHT, end)});
}

void TP_TiersPopUp::SetScrollPosition() {
  const int tier = TundrelPassManager::Instance()->CurrentTier();
  // Each tier moves the list by 0.055 from 1 downwards: tier 10 gives 0.45 and tier 17 gives
  // 0.065. From tier 18 on it stays at 0.
  scrollRect->SetVerticalPosition(tier < 18 ? 1 - 0.055f * static_cast<float>(tier) : 0);
}

void TP_TiersPopUp::UpdateRect() {
  center->SetAnchors(referenceRect->AnchorMin(), referenceRect->AnchorMax());
  center->SetAnchoredPosition(referenceRect->AnchoredPosition());
  center->SetSizeDelta(referenceRect->SizeDelta());
}

// Above its row; in the row itself where the list would cut it off.
void TP_TiersPopUp::OnClickChestRewardInfo(int tier, bool paid) {
  // Closes both panels first, so that the free and the paid one don't show together.
  HideChestInfo();
  const auto panel = paid ? paidTierInfo : freeTierInfo;
  // Measures how far the row's top lies below the top of the view. With the list moved by 690,
  // tier 3 is at 0 and gets the panel inside the row; tier 4 is at 230, more than the 115 needed,
  // and gets it above.
  const bool hasRoomAbove =
      static_cast<float>(tier) * ROW_HEIGHT - scrollContainer->AnchoredPosition().y > ROW_HEIGHT / 2;
  // As a child of the row the panel scrolls along with it.
  panel->gameObject->SetParent(Row(tier)->gameObject, Keep::Local);
  panel->gameObject->SetLocalScale(1);
  panel->gameObject->SetAnchoredPosition({-116, hasRoomAbove ? 172.0f : 0.0f});
  panel->SetData(tier, paid);
}

void TP_TiersPopUp::HideChestInfo() {
  for (const auto& panel : {freeTierInfo, paidTierInfo}) panel->gameObject->SetActive(false);
}
