#pragma once

#include "engine/world/Component.h"
#include "rewards/OwedGifts.h"

class QivText;
class TweenMe;

// A card that offers more shots for a video.
class PrelevelBallReward : public Component {
 public:
  static void Describe(Members<PrelevelBallReward>& members);
  static constexpr const char* BEFORE_LEVEL = "InGame_PLUS_MOVES_REWARD";
  static constexpr const char* CONTINUE = "Continue";  // leads into the offer that follows a lost level

  int Id = 0;  // of the card's look
  int moves = 0;
  std::string location;
  Ref<TweenMe> rewardedContent;
  Ref<QivText> moveCount;

  void Set(int id, int count, const std::string& place);
  void WacthAd();

 private:
  void PrelevelBubbleReward();
  void PostlevelBubbleReward();
  void OnWatched(const OwedGifts::Prize& shots);
};
