#pragma once

#include <string>

#include "engine/base/Object.h"

class GameObject;
class PiggyAnimation;

// What the popups of the piggy bank and of the vault do alike.

// Each popup is made once and then shown again.
void ShowPiggyPopup(Ref<GameObject>& popup, const char* name, const Ref<GameObject>& parent);
std::string FreeBreakText();
// With the price, or just "Buy" while the store is away.
std::string BreakText(const std::string& productId);
// The piggy breaks before the player's eyes.
Ref<PiggyAnimation> ActivatePiggyAnimation();
// Starts the purchase. The gems come once it is paid for.
void BuyBreak(const std::string& productId, const std::string& source);
// The lesson of the first bank ends with its gems, and the map can be scrolled again.
void BreakFreePiggy();
void ShowPiggyHelp();
