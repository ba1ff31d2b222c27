/*
 * Runs the wardrobe screen, where a costume is picked, bought, earned, worn and, in the lesson,
 * given away. The selection is skinIndex together with currentCharTheme, and nearly everything
 * shown is derived from it in UpdateUI. A new costume is first recorded as owned, then its perk is
 * presented, and last its card flies to the cell. In between, arriving makes the cell look locked
 * and Blocker is up, until CardLanded clears both. The lesson runs through the same path, with
 * isTeaching swapping the buy buttons for the free one.
 */
#include "economy/costumes/CostumeSelectionUI.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "characters/themes/BubbleThemeManager.h"
#include "config/UnlockManager.h"
#include "core/helpers/Extensions.h"
#include "core/helpers/QivExtensions.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "economy/costumes/CostumeCard.h"
#include "economy/costumes/CostumeCells.h"
#include "economy/costumes/CostumePackManager.h"
#include "economy/costumes/CostumePanels.h"
#include "engine/animation/SkeletonView.h"
#include "engine/records/EnumNames.h"
#include "engine/ui/Button.h"
#include "engine/world/Tween.h"
#include "map/arrival/ShowAdPopup.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/videos/VideoOffer.h"
#include "passes/subscriptions/RoyaltyPassManager.h"
#include "popups/PopupCanvas.h"
#include "rewards/GiftManager.h"
#include "text/TextStrings.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/panels/QivToast.h"
#include "ui/popups/MakePopup.h"
#include "ui/texts/QivText.h"

namespace {

// Skins 0 to 8 can be earned with videos, so skin 9 shows no video button and ignores the video
// cooldown.
constexpr int lastSkinForVideos = 8;
// The cell that the fifth step of the lesson taps for the player.
constexpr int lessonSkin = 4;

Ref<CostumePackManager> Wardrobe() { return CostumePackManager::Instance(); }

void UpdateCharacterWithCostume(Costume costume) {
  BubbleThemeManager::Instance()->SetCharacterSkin(costume.character, costume.Skin());
}

void Say(Localization::rowIds text) { QivToast::Instance()->Show(TextStrings::Get(text)); }

}  // namespace

COMPONENT(CostumeSelectionUI, Component) {
  FIELDS(tweener, characterCells, focusFrame, duvessaView, princeView, duvessaTab, princeTab, duvessaContainer,
         princeContainer, perkPanel, perkLock, playerState, equipButton, freeCostumeButton, giftIcon, nextTimerText,
         unlockText, toastUI, rewardPosition, Blocker, tutorials, costumeBuyPanel, costumePerkProgressPanel,
         rewardSticker);
  // TabClicked has two overloads, so the cast is needed to name the one that takes the index of a
  // tab.
  members.Operation("TabClicked", static_cast<void (CostumeSelectionUI::*)(int)>(&CostumeSelectionUI::TabClicked));
  OPERATIONS(Close, OnClickBuy, OnWatchAdButtonClick, OnClick_InfoButton, Equip, CloseTutorial, OnFreeButtonClicked,
             onTutorialEquipButtonClick);
}

void CostumeSelectionUI::OnEnabled() {
  QivUpdater::OnEnabled();
  CostumePackManager::OnCurrentStateChanged->AddOnce(this, &CostumeSelectionUI::UpdatePerkRewardData);
  CostumePackManager::OnToastMassageInvoked->AddOnce(this, &CostumeSelectionUI::ShowToastMassage);
  for (const auto& cell : characterCells) cell->OnCellClicked.AddOnce(this, &CostumeSelectionUI::HandleCellClicked);
}

void CostumeSelectionUI::OnDisabled() {
  QivUpdater::OnDisabled();
  // These events are static and outlive the screen, so a disabled screen has to leave them.
  CostumePackManager::OnCurrentStateChanged->Remove(this, &CostumeSelectionUI::UpdatePerkRewardData);
  CostumePackManager::OnToastMassageInvoked->Remove(this, &CostumeSelectionUI::ShowToastMassage);
  ShowAdPopup::IsPopUpOpen = false;
}

// Who owns no costume wears one of the two plainest.
void CostumeSelectionUI::Show() {
  const Costume worn = Costume::Worn();
  // Someone without a costume who wears skin 5 is put back to skin 0 of the same character, while
  // skins 0 and 1 stay. That is why skinIndex below asks for the worn costume again instead of
  // using the copy read before.
  if (Wardrobe()->IsFree() && worn.skin > 1) UpdateCharacterWithCostume({0, worn.character});
  isTeaching = Wardrobe()->IsTutorialAvailable();
  arriving.reset();
  toastUI->Hide();
  rewardSticker->gameObject->SetActive(false);
  for (const auto& step : tutorials) step->gameObject->SetActive(false);
  tweener->Show([this] {
    if (!isTeaching) return;
    Blocker->SetActive(false);
    ShowTutorial(1);
  });
  // During the lesson, input stays blocked until the tweener calls back and the first step
  // appears.
  Blocker->SetActive(isTeaching);
  skinIndex = Costume::Worn().skin;
  TabClicked(worn.character);
}

void CostumeSelectionUI::Close() {
  tweener->Close();
  // What gets reported is the costume selected at closing, whether or not it is worn.
  const CharacterSkin skin = Selected().Skin();
  QivFirebaseAnalytics::ThemeCharacterSelected(currentCharTheme, skin);
  QivGoogleAnalytics::Instance()->SendEventHit("CharacterSkin", EnumName(currentCharTheme), EnumName(skin), -1,
                                               "Level_" + std::to_string(UnlockManager::MaxLevelUnlocked()));
}

void CostumeSelectionUI::OnClick_InfoButton() { Wardrobe()->ShowStateInfoPopUp(); }

// --- what shows

void CostumeSelectionUI::TabClicked(int tabIndex) {
  const auto character = tabIndex == 0 ? CharacterTheme::PlrCharacter_1 : CharacterTheme::PlrCharacter_2;
  // A tap on the open tab does nothing. Show and AwaitCard use the other overload, which refreshes
  // the screen even when the character stays the same.
  if (character != currentCharTheme) TabClicked(character);
}

void CostumeSelectionUI::TabClicked(CharacterTheme character) {
  // Must come first, because Selected() is built from it. The skin is kept, so going from skin 3
  // of one character leads to skin 3 of the other.
  currentCharTheme = character;
  TogglePrinceAndDuvessa();
  UpdateUI();
}

void CostumeSelectionUI::TogglePrinceAndDuvessa() {
  const bool isHeroine = Selected().IsHeroines();
  duvessaTab->interactable = !isHeroine;
  princeTab->interactable = isHeroine;
  duvessaContainer->SetActive(isHeroine);
  princeContainer->SetActive(!isHeroine);
}

// A costume whose cell is hidden is not for sale, so it can't stay selected.
void CostumeSelectionUI::UpdateCells() {
  for (const auto& cell : characterCells) {
    const Costume costume{cell->Index, currentCharTheme};
    // A costume on its way is owned already, yet its cell stays locked until the card lands. When
    // nothing is arriving, the optional is empty and differs from every costume.
    cell->SetupCell(costume == Costume::Worn(), Wardrobe()->C_Data.Owns(costume) && costume != arriving,
                    currentCharTheme);
  }
  if (!characterCells[skinIndex]->gameObject->IsActive()) skinIndex = 0;
  focusFrame->SetParent(characterCells[skinIndex]->gameObject, Keep::Local);
  focusFrame->SetFirstSibling();
}

// The plume of skin 8 needs room.
void CostumeSelectionUI::SwitchSkin() {
  const auto view = Selected().IsHeroines() ? duvessaView : princeView;
  view->gameObject->SetLocalScale(skinIndex == 8 ? 55 : 60);
  view->SetSkin(Extensions::GetSkinName(Selected().Skin()));
}

void CostumeSelectionUI::UpdateUI() {
  // Callbacks such as the end of a video can get here while the screen is hidden.
  if (!gameObject->IsActive()) return;
  // Goes first, since it may move skinIndex back to 0 and it sets up the cells whose flags are
  // read below.
  UpdateCells();
  SwitchSkin();
  const CharacterCell& cell = *characterCells[skinIndex];
  giftIcon->Show(skinIndex);
  // Whether there is a perk to show is read from the badge, so the badge has to be filled in
  // before this line.
  perkPanel->SetActive(giftIcon->gameObject->IsActive() && !cell.IsEquipped);
  perkLock->SetActive(!cell.IsUnlocked);
  playerState->SetActive(cell.IsEquipped);
  equipButton->SetActive(cell.IsUnlocked && !cell.IsEquipped);
  // Takes the place of the buy panel during the lesson. While a card is arriving, neither of them
  // shows.
  freeCostumeButton->SetActive(isTeaching && !cell.IsUnlocked && !arriving);
  costumePerkProgressPanel->ShowPerk(cell.IsEquipped);

  costumeBuyPanel->Show(!cell.IsUnlocked && !isTeaching && !arriving);
  costumeBuyPanel->SetPrice(CostumeConstants::CostumePrices.at(skinIndex));
  const CostumeBuyPanelData& buttons = costumeBuyPanel->Current();
  buttons.adButton->gameObject->SetActive(skinIndex <= lastSkinForVideos);
  buttons.adText->Set(std::to_string(CharacterCell::AdCount(Selected())) + "/" + std::to_string(cell.maxAdCount));
  // Needs the buy panel to be shown or hidden already, because the unlock text appears only beside
  // an active panel.
  HandleUnlockLevel();
  UpdatePerkRewardData();
}

void CostumeSelectionUI::HandleUnlockLevel() {
  const int level = CostumeConstants::UnlockLevels.at(skinIndex);
  const bool isRoyal = skinIndex == CostumePackManager::ROYALTY_SKIN && RoyaltyPassManager::IsRoyal();
  // A costume for level 20 is ahead of a player who has reached 15, which disables both buttons.
  // The cooldown disables only the video button, and when both apply the text names the level.
  // Royal players skip the level check for the skin of their pass.
  const bool isAhead = !isRoyal && UnlockManager::MaxLevelUnlocked() < level;
  const bool isCoolingDown = Wardrobe()->GetAdTimeRemaining() > TimeSpan() && skinIndex <= lastSkinForVideos;
  const CostumeBuyPanelData& buttons = costumeBuyPanel->Current();
  buttons.BuyButton->interactable = !isAhead;
  buttons.adButton->interactable = !isAhead && !isCoolingDown;
  unlockText->gameObject->SetActive(buttons.Parent->IsActive() && (isAhead || isCoolingDown));
  unlockText->Set(isAhead ? TextStrings::GetFmt(Localization::ID_CARD_UNLOCK_LEVEL, level)
                          : TextStrings::Get(Localization::ID_AD_IS_LOADING));
}

void CostumeSelectionUI::QivUpdate() {
  // Cooldowns run out without an event, so these two parts are refreshed on each update as well.
  HandleUnlockLevel();
  UpdatePerkRewardData();
}

void CostumeSelectionUI::UpdatePerkRewardData() {
  const TimeSpan left = Wardrobe()->GetCoolDownTimeForCostume(skinIndex, currentCharTheme);
  // The waiting time shows only for the costume that is worn, and only while no perk is in another
  // state than Deactive.
  const bool waits = Wardrobe()->C_State() == CostumePackManager::PerkState::Deactive && left > TimeSpan();
  nextTimerText->gameObject->SetActive(waits && playerState->IsActive());
  if (waits) {
    nextTimerText->Set(TextStrings::Get(Localization::ID_NEXT_PERK_AVAILABLE) + " " + QivExtensions::ToQivString(left));
  }
}

void CostumeSelectionUI::ShowToastMassage(const GiftReward& reward) {
  const int level = UnlockManager::Instance()->boostUnlockMap.Get(CostumePackManager::RequiredBoost(reward));
  toastUI->Show(reward, TextStrings::GetFmt(Localization::ID_ACTIVATE_PERK, level));
}

void CostumeSelectionUI::HandleCellClicked(Ref<CharacterCell> cell) {
  // Set before anything else, because Selected() in the warning below reads it. Even a locked cell
  // becomes the selection, so that its price and perk can be looked at.
  skinIndex = cell->Index;
  if (!cell->IsUnlocked && !CostumePackManager::IsUnlocked()) {
    const std::string level = std::to_string(UnlockManager::COSTUME_UNLOCK_LEVEL());
    QivToast::Instance()->Show(TextStrings::Get(Localization::ID_UNLOCK_TEXT) + " " + level, 2);
  }
  if (cell->IsUnlocked && !cell->IsEquipped && Wardrobe()->C_State() == CostumePackManager::PerkState::Active) {
    const auto warning =
        MakePopup(PopUpAssetLoader::GetProfileUIPopup(COSTUME_CONFIRMATION_POPUP), gameObject->Parent());
    // The costume is copied at the tap, so the answer to the warning applies to it even if the
    // selection has moved on.
    warning->Get<CostumeWarningPopUp>()->Show([this, costume = Selected()] { ChangeCostume(costume); });
  }
  UpdateUI();
}

// --- wearing

void CostumeSelectionUI::Equip() {
  UpdateCharacterWithCostume(Selected());
  UpdateUI();
}

// What is left of the old costume's timed perk goes with it.
void CostumeSelectionUI::ChangeCostume(Costume costume) {
  // The old perk and its remaining time must be read before the costume changes and the timer
  // stops. With 90 seconds left, 90 are handed over to be taken from that boost. Less than a full
  // second is cut to 0 and skips this step. Only then does the new costume give its own reward.
  const auto perk = CostumeConstants::Perk(Costume::Worn().skin);
  const int left = static_cast<int>(Wardrobe()->GetTimeRemainingForInfiniteBoost().TotalSeconds());
  UpdateCharacterWithCostume(costume);
  if (perk && left > 0) {
    BoostManager::Instance()->ResetTimeRemainingForInfiniteBoost(CostumePackManager::GetBoostTypeFromGiftType(*perk),
                                                                 left);
  }
  Wardrobe()->StopTimer();
  Wardrobe()->GiveReward(rewardPosition);
  UpdateUI();
}

// --- getting

void CostumeSelectionUI::OnClickBuy() {
  const Costume costume = Selected();
  // A costume that is owned already must not be paid for again.
  if (Wardrobe()->C_Data.Owns(costume)) return;
  const int price = CostumeConstants::CostumePrices.at(costume.skin);
  if (ItemManager::Instance()->TrySpendGems(price, "CostumePackBuy")) {
    GiveGift(costume);
    return QivFirebaseAnalytics::LogCostumeBought(price, "CoinSpend", costume.character, costume.Skin());
  }
  // Without enough gems, the wardrobe makes way for the gem shop.
  Say(Localization::ID_NOT_ENOUGH_COINS);
  Close();
  PopupCanvas::Instance()->Show(PopupCanvas::PopupType::DIAMOND_SHOP);
}

// The video counts for the costume that was shown when it began.
void CostumeSelectionUI::OnWatchAdButtonClick() {
  if (!VideoOffer::CanStart()) return;
  // The claim uses no member of the screen, so it can run after the screen is gone, which is why
  // the costume and the needed count are copied. If 3 videos are needed, the count going from 1 to
  // 2 yields an empty prize, and going from 2 to 3 records the costume and returns its perk.
  const auto claim = [costume = Selected(),
                      needed = characterCells[Selected().skin]->maxAdCount]() -> OwedGifts::Prize {
    Wardrobe()->SetAdCoolDown();
    const int watched = CharacterCell::AdCount(costume) + 1;
    CharacterCell::SetAdCount(costume, watched);
    if (watched < needed || Wardrobe()->C_Data.Owns(costume)) return {};
    QivFirebaseAnalytics::LogCostumeBought(0, "WatchAd", costume.character, costume.Skin());
    return Own(costume);
  };
  const auto show = [self = Ref<CostumeSelectionUI>(this), costume = Selected()](const OwedGifts::Prize& perk) {
    // If the screen is gone there is no cell for a card to fly to, and just the perk is handed
    // out.
    if (!self) return GiftManager::Instance()->GiveGifts(perk);
    if (Wardrobe()->C_Data.Owns(costume)) self->ShowGift(costume, perk);
    self->UpdateUI();
  };
  AdvManager::Instance()->ShowRewardedVideo(AdPlacement("CostumeRewardVideo"), claim, show,
                                            [] { Say(Localization::ID_NO_ADS2); });
}

// Records the ownership and returns the perk as a prize with one entry, or an empty prize for a
// costume without a perk.
OwedGifts::Prize CostumeSelectionUI::Own(Costume costume) {
  Wardrobe()->AddCostumeData(costume.skin, costume.character);
  const auto perk = CostumeConstants::Perk(costume.skin);
  return perk ? OwedGifts::Prize{perk} : OwedGifts::Prize();
}

void CostumeSelectionUI::GiveGift(Costume costume) {
  ShowGift(costume, OwedGifts::Book([costume] { return Own(costume); }));
}

// The costume is the player's already. Its perk comes first, and then its card.
void CostumeSelectionUI::ShowGift(Costume costume, const OwedGifts::Prize& perk) {
  // Comes before the perk, so the cell stays locked and input blocked through the whole
  // presentation.
  AwaitCard(costume);
  const auto showCard = [self = Ref<CostumeSelectionUI>(this), costume] {
    if (self) self->GiveCostumeReward(costume, {});
  };
  if (perk.empty()) return showCard();
  // Own puts at most one perk into a prize, so the first entry is all there is.
  GiftManager::Instance()->GiveGift(perk[0], rewardPosition->Position(), showCard);
}

void CostumeSelectionUI::AwaitCard(Costume costume) {
  // Has to be set before TabClicked redraws the cells, or the costume would show as unlocked too
  // early. The selection also returns to this costume, in case another was picked while a video
  // ran.
  arriving = costume;
  Blocker->SetActive(true);
  skinIndex = costume.skin;
  TabClicked(costume.character);
}

void CostumeSelectionUI::GiveCostumeReward(Costume costume, const Action<>& onAwarded) {
  if (!IsRunning()) return;
  // CardLanded goes first, so that a follow-up such as Equip finds the cell unlocked.
  const auto land = [this, onAwarded] {
    CardLanded();
    onAwarded();
  };
  CostumePackManager::ShowCardAnimation({costume.Index()}, [this, costume, land] {
    rewardSticker->Present(costume.Index());
    rewardSticker->MoveToDestination(characterCells[costume.skin]->gameObject->Position(), 0.5f, land);
  });
}

void CostumeSelectionUI::CardLanded() {
  Blocker->SetActive(false);
  arriving.reset();
  // The flag is cleared as it is read, so the eighth step opens once. UpdateUI comes last because
  // it depends on both flags.
  if (std::exchange(isTeaching, false)) ShowTutorial(8);
  UpdateUI();
}

void CostumeSelectionUI::SelectRoyaltyPassItem() {
  constexpr Costume royal{CostumePackManager::ROYALTY_SKIN, CharacterTheme::PlrCharacter_1};
  AwaitCard(royal);
  const auto showCard = [this, royal] { GiveCostumeReward(royal, {this, &CostumeSelectionUI::Equip}); };
  // The cell is held back at once, but the card starts after a delay of 1. Equip then works on the
  // selection that AwaitCard made.
  Tween::Call(1, showCard, gameObject);
}

// --- the lesson

void CostumeSelectionUI::ShowTutorial(int step) {
  // Steps count from 1 and the list from 0, so step 8 is tutorials[7].
  tutorials[step - 1]->gameObject->SetActive(true);
  tutorials[step - 1]->Show();
}

// Closes a step and opens the next, so it suits steps 1 to 8 but not the last. Step 7 ends with
// the free button instead, and step 8 begins when the card lands.
void CostumeSelectionUI::CloseTutorial(int step) {
  if (step == 5) characterCells[lessonSkin]->FireClick();
  tutorials[step - 1]->CloseDisable();
  ShowTutorial(step + 1);
}

// The promise holds also when the cloud or the store has brought a costume since the lesson began.
void CostumeSelectionUI::OnFreeButtonClicked() {
  if (!isTeaching || arriving) return;
  tutorials[6]->CloseDisable();
  // There is nothing left to give, so the lesson goes straight on to its eighth step.
  if (Wardrobe()->C_Data.Owns(Selected())) return CardLanded();
  GiveGift(Selected());
}

void CostumeSelectionUI::onTutorialEquipButtonClick() {
  Equip();
  // This is the ninth step, and no other follows it.
  tutorials[8]->CloseDisable();
  QivFirebaseAnalytics::LogCostumeEquipped(currentCharTheme, Selected().Skin());
}
