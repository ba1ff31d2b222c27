#pragma once

#include "engine/world/Component.h"
#include "events/island/CupidIslandGameData.h"

class ClipPlayer;
class CupidTileRewardHandler;
class Image;

// A card of the island's board: a cover, and a reward below it. Nothing in the game calls SetContainerData,
// HideRewardHandlerObject, AfterClickShuffle, ObjectToItsPosiiton or StaticAnimation yet.
class CupidIslandBoardTile : public Component {
 public:
  static void Describe(Members<CupidIslandBoardTile>& members);

  Ref<GameObject> cover;  // holds both pictures; the clips fold it away
  Ref<Image> tileSprite, tilePremiumSprite;
  Ref<CupidTileRewardHandler> rewardHandler;
  Ref<GameObject> particleEffectSparkle, particleEffectSparkleBurst;
  Ref<ClipPlayer> objectAnimation;
  Vector3 shufflePosition{0, -500, 0};

  CupidIslandTileContainerData containerData;
  List<Shared<GiftReward>> gifts;  // what it shows of a pick
  bool isTilePicked = false;
  bool isTileRewardGiven = false;

  void SetData();
  void SetTile();
  void SetTileAlpha();  // a clip may have left the covers tinted
  void SetObject(bool shown);
  void SetContainerData(const CupidIslandTileContainerData& data) { containerData = data; }
  void HideRewardHandlerObject();
  void AfterClickShuffle(const Action<>& then);
  void Reset();
  void OnTileClick();

  void MoveObjectsToCenter() { DoShuffle(shufflePosition, 0.2f); }
  void ObjectToCenterPosition();
  void ObjectToItsPosiiton();
  Task<> MoveObjectsToItsPosition();  // ends when the next tile may follow

  void EntryAnimation();
  void RevelCardsWithWait();
  void HideCards() { Play("Tile-Hide-Normal"); }
  void TransitionToPremium();
  void PlayIdleAnimation();
  void ShowShineAnimation();
  void StaticAnimation();

 private:
  void OnCreated() override;
  void Play(const char* clip);
  void OnTileRevealed(bool isNewPick);
  void DoShuffle(Vector3 to, float seconds);
  Task<> DoAnimation(CupidIslandTileRewardContainerData reward, bool isNewPick);

  std::optional<Vector3> originalPosition;
};
