/*
 * Shows the costume pack in the shop and on its own screen, and plays what follows a purchase.
 * Show fills the cells and the bar from CostumePackManager, then either starts the lesson for the
 * free costumes or asks other phones before it lets the player buy. A paid pack comes back through
 * OnPurchaseDone, with the costume already stored, and goes on as gifts, card and sticker until
 * its cell is lit. Blocker, preventClose and the purchase button are shared by these paths, so a
 * step that sets one relies on a later step to release it.
 */
#include "economy/costumes/CostumePackUI.h"

#include "backend/Qivas.h"
#include "backend/cloud/QivasScoreLoader.h"
#include "economy/costumes/CostumeCard.h"
#include "economy/costumes/CostumeCells.h"
#include "economy/costumes/CostumePackManager.h"
#include "economy/costumes/CostumePanels.h"
#include "engine/ui/Button.h"
#include "engine/world/Tween.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/BuyDialog.h"
#include "rewards/GiftManager.h"
#include "text/TextStrings.h"
#include "ui/lookups/SpriteLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/progress/ProgressBar_Controller.h"
#include "ui/texts/QivText.h"

namespace {

constexpr int costumeReward = 1;  // in each pack
// The order pairs each costume with the card of the same position in basicCards, and it is also
// the order in which they fly.
constexpr int basicCostumes[] = {0, 15, 1, 16};
constexpr int firstSkinOfRow[] = {0, CostumeConstants::StartingIndexForRareCostume,
                                  CostumeConstants::StartingIndexForSuperRareCostume};

// Adds two comparisons that are each 0 or 1: a skin below the rare ones gives 0, a rare one 1 and
// a super rare one 2.
int RowOf(int skin) { return (skin >= firstSkinOfRow[1]) + (skin >= firstSkinOfRow[2]); }
// The two characters alternate, the heroine first: skin 3 has slot 6 for her and slot 7 for the
// prince.
int SlotOf(Costume costume) { return 2 * costume.skin + (costume.IsHeroines() ? 0 : 1); }

}  // namespace

// --- what it holds

COMPONENT(CostumePackContents, Component) { FIELDS(coinsTxt, freezeBallTxt, costumeTxt, priceTxt, boosterIcon); }

void CostumePackContents::OnEnabled() {
  coinsTxt->Set("x" + std::to_string(CostumePackManager::PACK_GEMS));
  freezeBallTxt->Set("x" + std::to_string(CostumePackManager::PACK_BOOSTS));
  costumeTxt->Set("x" + std::to_string(costumeReward));
  ShowPrice();
  // The store may connect after the pack is on screen, and then the general label gives way to the
  // real price.
  BillingManager::BillingLoaded->AddOnce(this, &CostumePackContents::ShowPrice);
  RefreshFreeBoostIcon();
  CallLater(this, &CostumePackContents::RefreshFreeBoostIcon, 3, 3);
}

void CostumePackContents::OnDisabled() {
  CancelCalls();
  BillingManager::BillingLoaded->Remove(this, &CostumePackContents::ShowPrice);
}

void CostumePackContents::ShowPrice() {
  // The free offer is tested first, so a connected store does not put a price on it.
  if (CostumePackManager::Instance()->IsTutorialAvailable())
    return priceTxt->Set(TextStrings::Get(Localization::ID_FREE));
  priceTxt->Set(BillingManager::IsBillingConnected() ? BillingManager::GetPrice(ProductIds::ROYAL_WARDROBE)
                                                     : TextStrings::Get(Localization::ID_BUY));
}

void CostumePackContents::RefreshFreeBoostIcon() {
  // This draw is separate from the one in GetGifts, so the icon shows a boost the pack may hold,
  // not the one it will bring. While no boost can be drawn, the gems icon stands in.
  const BoostType boost = CostumePackManager::DrawPackBoost();
  boosterIcon->sprite = boost == BoostType::None ? GiftManager::Instance()->GetGiftIcon(GiftType::GEMS)
                                                 : SpriteLoader::Instance()->GetBoostIconSprite(boost);
  boosterIcon->gameObject->Get<TweenMe>()->Show();
}

// --- the screen

COMPONENT(CostumePackUI, Component) {
  FIELDS(tweener, rows, cellTemplate, contents, percentageTxt, chance, progressFill, purchaseBtn, rewardSticker,
         basicCards, tutorialOverlay, Blocker, toastUI);
  OPERATIONS(Close, OnClick_InfoButton, PurchaseRoyalWardrobe);
}

void CostumePackUI::OnEnabled() {
  CostumePackManager::OnPerkRewardToastInvoked->AddOnce(this, &CostumePackUI::ShowToastMassage);
  BillingManager::OnPurchasedFailed->AddOnce(this, &CostumePackUI::EnableButton);
}

void CostumePackUI::OnDisabled() {
  CostumePackManager::OnPerkRewardToastInvoked->Remove(this, &CostumePackUI::ShowToastMassage);
  BillingManager::OnPurchasedFailed->Remove(this, &CostumePackUI::EnableButton);
}

void CostumePackUI::EnableButton() { purchaseBtn->interactable = true; }

void CostumePackUI::Show(const Action<>& onClose) {
  const bool isLesson = CostumePackManager::Instance()->IsTutorialAvailable();
  onCloseCallBack = onClose;
  // The screen is kept and shown again, so whatever an earlier showing left behind is reset here.
  preventClose = false;
  toastUI->Hide();
  tutorialOverlay->SetActive(false);
  EnableButton();
  ShowAllCostumeList();
  SetTaskFill();
  tweener->Show(isLesson ? Action<>(this, &CostumePackUI::BeginLesson) : Action<>());
  Blocker->SetActive(isLesson);
  // May close the screen at once if all costumes are owned. The callback is already set by then,
  // and the IsRunning test below keeps a closed screen from asking the other phones.
  DisablePurchaseButton();
  if (isLesson || !IsRunning()) return;
  // Buying stays off until AskWhatIsPaid has its answer, so that the pack is not chosen from an
  // outdated count.
  purchaseBtn->interactable = false;
  StartTask(AskWhatIsPaid());
}

// A pack that was bought on another phone has brought a costume, and this one must bring the next.
Task<> CostumePackUI::AskWhatIsPaid() {
  co_await Qivas::Instance()->ScoreLoader->AskOtherPhones(QivasScoreLoader::PATIENCE_TO_SELL);
  EnableButton();
  // The answer may have added costumes, so the cells, the bar and the button are all worked out
  // again.
  ShowAllCostumeList();
  SetTaskFill();
  DisablePurchaseButton();
}

void CostumePackUI::Close() {
  if (preventClose) return;
  // Empties the member before the callback runs, so that closing again, even from inside the
  // callback, does not run it twice.
  std::exchange(onCloseCallBack, nullptr)();
  tweener->Close();
}

void CostumePackUI::OnClick_InfoButton() { CostumePackManager::Instance()->ShowInfoPopUp({}); }

// Costumes come from elsewhere too, so every opening looks anew at what is owned.
void CostumePackUI::ShowAllCostumeList() {
  for (int skin = 0; skin < CostumeConstants::CostumeCountPerCharacter; skin++) {
    for (const auto character : {CharacterTheme::PlrCharacter_1, CharacterTheme::PlrCharacter_2}) {
      const Costume costume{skin, character};
      // The loops follow the order of SlotOf, so a new cell lands exactly at its slot. On later
      // openings the cells exist already and are only set anew. Another loop order would break the
      // match between slot and position that CellOf depends on.
      if (SlotOf(costume) == CommonCostumeCell.Count()) {
        CommonCostumeCell.push_back(GameObject::Copy(*cellTemplate, rows[RowOf(skin)].Get())->Get<CostumeCell>());
      }
      CellOf(costume).Set(costume, CostumePackManager::Instance()->C_Data.Owns(costume));
    }
  }
}

CostumeCell& CostumePackUI::CellOf(Costume costume) const { return *CommonCostumeCell[SlotOf(costume)]; }

float CostumePackUI::Progress(int owned) {
  const int beyondBasics = owned - 4, step = beyondBasics % SuperRareCostumeInterval;
  // The bar is also full from 26 owned on, as 26 - 4 = 22, which is where GetCostumeIndex turns to
  // premium costumes for good.
  if (step == 0 || beyondBasics >= 22) return 1;
  // Below four costumes the remainder can be negative, and max then shows an empty bar.
  return std::max(0.0f, static_cast<float>(step) / SuperRareCostumeInterval);
}

// A full bar promises a premium costume. That comes also when all plainer ones are owned, but not in the free pack.
void CostumePackUI::SetTaskFill() {
  const auto wardrobe = CostumePackManager::Instance();
  const auto ownsAll = [&](int firstSkin, int endSkin) {
    for (int skin = firstSkin; skin < endSkin; skin++) {
      if (!wardrobe->C_Data.C_Duvessa[skin] || !wardrobe->C_Data.C_Prince[skin]) return false;
    }
    return true;
  };
  constexpr int premium = CostumeConstants::StartingIndexForSuperRareCostume;
  const int owned = wardrobe->GetPurchaseCount();
  // Once both characters own all plainer skins, the rare pool is empty and DrawCostume can find
  // only premium ones, so the promise holds whatever the count.
  const bool isDue = Progress(owned) == 1 || ownsAll(0, premium);
  const bool comes = owned > 0 && isDue && !ownsAll(premium, CostumeConstants::CostumeCountPerCharacter);
  chance->SetActive(comes);
  const float progress = comes ? 1 : Progress(owned);
  progressFill->SetCurValue(progress);
  percentageTxt->Set(std::to_string(static_cast<int>(progress * 100)) + "%");
}

// Levels earn the perk, not hours.
void CostumePackUI::ShowToastMassage(int skin, CharacterTheme) {
  toastUI->Show(*CostumeConstants::Perk(skin), TextStrings::Get(Localization::ID_COSTUME_COMPLETE_LEVEL));
}

void CostumePackUI::DisablePurchaseButton() {
  const bool ownsAll = CostumePackManager::Instance()->OwnsAll();
  purchaseBtn->gameObject->SetActive(!ownsAll);
  if (!ownsAll) return;
  // Raised before closing, so the shop button hides along with the offer.
  CostumePackManager::OnCostumePackFinished->Raise();
  Close();
}

// --- buying

void CostumePackUI::PurchaseRoyalWardrobe() {
  if (CostumePackManager::Instance()->IsTutorialAvailable()) return GiveBasicCostumes();
  if (BuyDialog::ShowEnableBilling(false) || !BillingManager::IsBillingConnected()) return;
  // Prevents a second order while the first is under way. OnPurchaseDone or a failed purchase
  // turns the button on again.
  purchaseBtn->interactable = false;
  BillingManager::Instance()->Purchase(ProductIds::ROYAL_WARDROBE, "Costume Purchase");
}

void CostumePackUI::OnPurchaseDone(Costume costume, const List<Shared<GiftReward>>& gifts) {
  EnableButton();
  // The bar already counts the new costume, while its cell waits until the sticker has landed.
  SetTaskFill();
  Blocker->SetActive(true);
  // Holds a Ref instead of a bare this, because the screen may be closed or gone when the burst
  // ends. The costume itself is stored by then, and only its animation is dropped.
  GiftManager::Instance()->GiveGiftsInBurst(gifts, gameObject->Position(), [self = Ref<CostumePackUI>(this), costume] {
    if (self && self->IsRunning()) self->GiveCostumeReward(costume);
  });
}

void CostumePackUI::SnapTo(Costume costume) {
  constexpr int cellPitch = 275;
  // Counts the slot from the start of its own row, taking off two slots for each skin in the rows
  // above.
  const int row = RowOf(costume.skin), slot = SlotOf(costume) - 2 * firstSkinOfRow[row];
  QivLog::Dbg("Position should be : " + std::to_string(cellPitch * slot) + " childCount" + std::to_string(slot));
  // The row may move only until its end meets the end of its parent. With a row 3000 wide in a
  // parent of 1000 the limit is 2000: slot 5 moves it by 1375, while slot 8 would need 2200 and
  // stops at 2000. A row that fits does not move.
  const float farthest = std::max(0.0f, rows[row]->Width() - rows[row]->Parent()->Width());
  const float x = std::min(static_cast<float>(cellPitch * slot), farthest);
  Tween::MoveAnchored(rows[row].Get(), {-x, rows[row]->AnchoredPosition().y}, 0.4f);
}

void CostumePackUI::GiveCostumeReward(Costume costume) {
  SnapTo(costume);
  const auto land = [this, costume] {
    Blocker->SetActive(false);
    CellOf(costume).Set(costume, true);
    DisablePurchaseButton();
  };
  CostumePackManager::ShowCardAnimation({costume.Index()}, [this, costume, land] {
    rewardSticker->Present(costume.Index());
    // The target is read when the card has closed, not before SnapTo, since the scrolling moves
    // the cell.
    rewardSticker->MoveToDestination(CellOf(costume).gameObject->Position(), 0.5f, land);
  });
}

// --- the free ones

void CostumePackUI::BeginLesson() {
  // The blocker set in Show stays until the info popup closes, so the player reads that before the
  // offer can be tapped.
  CostumePackManager::Instance()->ShowInfoPopUp([this] {
    tutorialOverlay->SetActive(true);
    Blocker->SetActive(false);
  });
}

void CostumePackUI::GiveBasicCostumes() {
  // All four are stored before the animation, so leaving in the middle of it loses none. From here
  // on IsTutorialAvailable is false, and for that reason ShowPrice and SetTaskFill come after the
  // loop. With exactly four owned the bar is full, and the next pack is the one with costume 10.
  for (const int index : basicCostumes) {
    const Costume costume = Costume::FromIndex(index);
    CostumePackManager::Instance()->AddCostumeData(costume.skin, costume.character);
  }
  preventClose = true;
  contents->ShowPrice();
  SetTaskFill();
  tutorialOverlay->SetActive(false);
  Blocker->SetActive(true);
  CostumePackManager::ShowTutorialAnimation({std::begin(basicCostumes), std::end(basicCostumes)},
                                            [this] { StartTask(FlyBasicCostumes()); });
}

Task<> CostumePackUI::FlyBasicCostumes() {
  constexpr float flight = 0.3f;
  // All cards show their costumes before the first one flies. There may be no more cards than
  // basicCostumes has entries.
  for (int i = 0; i < basicCards.Count(); i++) basicCards[i]->Present(basicCostumes[i]);
  for (int i = 0; i < basicCards.Count(); i++) {
    const Costume costume = Costume::FromIndex(basicCostumes[i]);
    basicCards[i]->MoveToDestination(CellOf(costume).gameObject->Position(), flight, {});
    // Waits for one flight to end before the cell lights up and the next card starts, so four
    // cards take 1.2 seconds.
    co_await Seconds(flight);
    CellOf(costume).Set(costume, true);
  }
  preventClose = false;
  Blocker->SetActive(false);
  CostumePackManager::Instance()->OpenPlayPopUp();
}

// --- in the shop

COMPONENT(CostumePackButton, QivButtonInteractable) {}

void CostumePackButton::OnEnabled() {
  QivButtonInteractable::OnEnabled();
  CostumePackManager::OnCostumePackFinished->AddOnce(this, &CostumePackButton::Hide);
}

void CostumePackButton::OnDisabled() {
  QivButtonInteractable::OnDisabled();
  CostumePackManager::OnCostumePackFinished->Remove(this, &CostumePackButton::Hide);
}

void CostumePackButton::Hide() { gameObject->SetActive(false); }

void CostumePackButton::OnClick() {
  QivButtonInteractable::OnClick();
  // The price in the shop is refreshed when the screen closes, because the free costumes may have
  // been taken there and the shop would still offer them.
  CostumePackManager::Instance()->OpenCostumeStoreProfile(
      {gameObject->Get<CostumePackContents>(), &CostumePackContents::ShowPrice});
}

COMPONENT(CostumeInfoPopUp, Component) {
  FIELDS(tweener);
  OPERATIONS(Close);
}

void CostumeInfoPopUp::Show(const Action<>& onClose) {
  onCloseCallBack = onClose;
  tweener->Show();
}

// The callback goes to the tweener along with the closing. BeginLesson depends on it to lift the
// blocker.
void CostumeInfoPopUp::Close() { tweener->Close(onCloseCallBack); }
