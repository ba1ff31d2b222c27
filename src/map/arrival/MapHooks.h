#pragma once

// What the map itself shows at an arrival: things that come with the player's level or with the day.
namespace MapHooks {

bool ShowSpinWheel();
bool ExplainFirstPin();
bool TeachFreeGift();
bool OfferWelcomePack();
bool ShowAllLevelsDone();
bool UnlockAnimal();
bool UnlockBird();
bool UnlockEnemy();
bool OpenAchievementBox();
bool OpenGate();
bool AskForRating();

}  // namespace MapHooks
