/*
 * Draws costume cards and the perk badges on them. PrintTicket turns a costume index into a skin
 * and character, picks the card's rank, portrait and perk, and the chosen rank later decides which
 * particle effect plays. A single card is presented at its home position, flies to a destination
 * and hides there. CostumeCardAnimation prints a whole set of cards and reports back when its
 * animation ends.
 */
#include "economy/costumes/CostumeCard.h"

#include "engine/animation/ParticleSystem.h"
#include "engine/ui/Image.h"
#include "engine/world/Tween.h"
#include "map/world/MapSpriteLoader.h"
#include "rewards/GiftManager.h"
#include "rewards/QivGiftExtensions.h"
#include "text/TextStrings.h"
#include "ui/audio/BaseManager.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(PerkBadge, Component) { FIELDS(giftIcon, quantity, infinitySign); }

void PerkBadge::Show(int skin) {
  const auto reward = CostumeConstants::Perk(skin);
  gameObject->SetActive(reward != nullptr);
  if (reward) Show(*reward);
}

void PerkBadge::Show(const GiftReward& reward) {
  // A timed perk reads its quantity as minutes and gets the infinity sign; any other shows a count
  // such as x2.
  const bool isTimed = QivGiftExtensions::IsInfiniteTypeGift(reward.type);
  giftIcon->sprite = GiftManager::Instance()->GetGiftIcon(reward.type);
  infinitySign->SetActive(isTimed);
  quantity->Set(isTimed ? TextStrings::GetFmt(Localization::ID_MINUTES, reward.quantity)
                        : "x" + std::to_string(reward.quantity));
}

// --- a card

COMPONENT(CostumeCard, Component) {
  FIELDS(cardFaces, cardImage, characterImage, perk, sourcePosition, simplePFX, premiumPFX);
  OPERATIONS(PlayPFXFromAnimation);
}

Ref<Sprite> CostumeCard::Portrait(Costume costume) {
  const auto pictures = MapSpriteLoader::Instance();
  return (costume.IsHeroines() ? pictures->duvessaCostume : pictures->princeCostume)[costume.skin];
}

void CostumeCard::PrintTicket(int costumeIndex) {
  const Costume costume = Costume::FromIndex(costumeIndex);
  // Skins 0 to 3 are bronze, 4 to 7 silver and the rest gold. Index 20 is skin 5 of the second
  // character, so silver. cardFaces must be in the order of MedalState.
  m_CurrentState = costume.skin < CostumeConstants::StartingIndexForRareCostume        ? MedalState::BRONZE
                   : costume.skin < CostumeConstants::StartingIndexForSuperRareCostume ? MedalState::SILVER
                                                                                       : MedalState::GOLD;
  cardImage->sprite = cardFaces[static_cast<size_t>(m_CurrentState)];
  characterImage->sprite = Portrait(costume);
  characterImage->gameObject->SetActive(true);
  perk->Show(costume.skin);
}

void CostumeCard::ResetTicket() {
  // A landed card still has a Hide pending for 0.8 seconds; left alone, it would switch off a card
  // that is presented again in that time.
  CancelCalls();
  gameObject->SetPosition(sourcePosition->Position());
  characterImage->gameObject->SetActive(false);
  perk->gameObject->SetActive(false);
}

void CostumeCard::Present(int costumeIndex) {
  ResetTicket();
  PrintTicket(costumeIndex);
  gameObject->SetActive(true);
}

// It swings out to one side before it lands.
void CostumeCard::MoveToDestination(Vector3 destination, float duration, const Action<>& callback) {
  const Vector3 from = gameObject->Position();
  // The middle point of the path lies one unit beside the destination: to the left when the goal
  // is higher and not further right, otherwise to the right.
  const float side = destination.x <= from.x && destination.y > from.y ? -1 : 1;
  Tween::MoveAlong(gameObject, destination, destination + Vector3(side, 0, 0), destination, duration)
      .OnComplete([this, callback] {
        PlayPFXFromAnimation();
        BaseManager::PlayClip(&BaseManager::SFXReward::rewardSound, 0.5f);
        // Scheduled before the callback, so a callback that resets this card also cancels its
        // hiding.
        CallLater(this, &CostumeCard::Hide, 0.8f);
        callback();
      });
}

void CostumeCard::PlayPFXFromAnimation() { (m_CurrentState == MedalState::GOLD ? premiumPFX : simplePFX)->Restart(); }

// --- the popup

COMPONENT(CostumeCardAnimation, Component) {
  FIELDS(costumeCard, tweener);
  OPERATIONS(OnAnimationFinished, PlayPFX);
}

void CostumeCardAnimation::Show(const List<int>& costumeIndices, const Action<>& onClose) {
  // The list needs at least one index for each card in the popup.
  for (int i = 0; i < costumeCard.Count(); i++) costumeCard[i]->PrintTicket(costumeIndices[i]);
  onComplete = onClose;
  tweener->Show();
}

void CostumeCardAnimation::OnAnimationFinished() {
  // The callback is taken out of the member before it runs, and the popup closes only afterwards.
  std::exchange(onComplete, nullptr)();
  tweener->CloseDestroy();
}
