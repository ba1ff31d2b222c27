#pragma once

#include "economy/costumes/CostumeConstants.h"
#include "engine/world/GameObject.h"

class Image;
class ParticleSystem;
class PlaneTweener;
class QivText;
class Sprite;

// The picture of a perk with its count or its minutes.
class PerkBadge : public Component {
 public:
  static void Describe(Members<PerkBadge>& members);

  Ref<Image> giftIcon;

  // Hidden for a skin without a perk.
  void Show(int skin);
  void Show(const GiftReward& reward);

 private:
  Ref<QivText> quantity;
  Ref<GameObject> infinitySign;  // of a timed perk
};

// A costume that the player has just got, on a card in the colour of its rank.
class CostumeCard : public Component {
 public:
  static void Describe(Members<CostumeCard>& members);
  enum class MedalState { BRONZE, SILVER, GOLD };

  MedalState m_CurrentState = MedalState::BRONZE;

  static Ref<Sprite> Portrait(Costume costume);
  void PrintTicket(int costumeIndex);
  void ResetTicket();
  // From its home, newly printed.
  void Present(int costumeIndex);
  void MoveToDestination(Vector3 destination, float duration, const Action<>& callback);
  void PlayPFXFromAnimation();

 private:
  void Hide() { gameObject->SetActive(false); }

  List<Ref<Sprite>> cardFaces;  // by medal
  Ref<Image> cardImage, characterImage;
  Ref<PerkBadge> perk;
  Ref<GameObject> sourcePosition;
  Ref<ParticleSystem> simplePFX, premiumPFX;
};

// Turns cards up in the middle of the screen, and is gone when its animation says so.
class CostumeCardAnimation : public Component {
 public:
  static void Describe(Members<CostumeCardAnimation>& members);

  void Show(const List<int>& costumeIndices, const Action<>& onClose);
  void OnAnimationFinished();
  void PlayPFX(int card) { costumeCard[card]->PlayPFXFromAnimation(); }

 private:
  List<Ref<CostumeCard>> costumeCard;
  Ref<PlaneTweener> tweener;
  Action<> onComplete;
};
