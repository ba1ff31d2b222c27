/*
 * Holds a fixed table that tells, for a gift type, which item GiftUI copies for the flight, where
 * that copy goes and which bars have to be on the screen. The rows hold pointers to members, so
 * they mean nothing until they are applied to a GiftUI. GiftUI looks a type up for the two objects
 * and asks separately for the groups, which are bits and can be joined for a whole list.
 */
#include "rewards/GiftKinds.h"

#include "map/hud/TopBar.h"
#include "rewards/MoveMe.h"
#include "ui/panels/TweenMe.h"

namespace {

using enum GiftType;
using UI = GiftUI;

// clang-format off
constexpr GiftKind kinds[] = {
    {GEMS, &UI::gemMover, &UI::gemDestination, Counters},
    {LIFE, &UI::lifeMover, &UI::lifeDestination, Counters},
    {INFINITE_LIFE, &UI::infiniteLifeGift, &UI::lifeDestination, Counters},
    {BOMB, &UI::bombMover, &UI::bombDestination, Boosts},
    {COLORFUL, &UI::colorfulMover, &UI::colorfulDestination, Boosts},
    {ARROW, &UI::arrowMover, &UI::arrowDestination, Boosts},
    {INFINITE_ARROW, &UI::arrowMover, &UI::arrowDestination, Boosts},
    {FIREBALL, &UI::fireballMover, &UI::fireballDestination, Boosts},
    {SNAKE, &UI::snakeMover, &UI::snakeDestination, Boosts},
    {SPLASH, &UI::TP_SplashMover, &UI::splashDestination, Boosts},
    {INFINITE_SPLASH, &UI::TP_SplashMover, &UI::splashDestination, Boosts},
    {THUNDER_BUBBLE, &UI::TP_ThunderBubbleMover, &UI::thunderDestination, Boosts},
    {INFINITE_THUNDER_BOOST, &UI::TP_ThunderBubbleMover, &UI::thunderDestination, Boosts},
    {INFINITE_DOUBLE_SCORE, &UI::TP_DoubleScoreMover, &UI::doublescoreDestination, Boosts},
    {PLUS_THREE_BUBBLES, &UI::plusThreeBubbles, &UI::plusThreeBubblesDestination, ExtraShots},
    {INFINITE_PLUS_THREE_BUBBLES, &UI::plusThreeBubbles, &UI::plusThreeBubblesDestination, Boosts | ExtraShots},
    {INFINITE_PLUS_FIVE_BUBBLES, &UI::plusThreeBubbles, &UI::plusThreeBubblesDestination, Boosts | ExtraShots},
    {PLUS_TEN_BUBBLES, &UI::plustenBubbles, &UI::plusThreeBubblesDestination, 0},
    {DAVADUZAV_TICKET, &UI::ticketMover, &UI::ticketDestination, 0},
    {FREEZE, &UI::freezeMover, &UI::freezeDestination, BonusBoosts},
    {SUPER_BOMB, &UI::superbombMover, &UI::superbombDestination, BonusBoosts},
    {PARACHUTE, &UI::parachuteMover, &UI::parachuteDestination, BonusBoosts},
    {SHEILD, &UI::sheildMover, &UI::sheildDestination, BonusBoosts},
    {DOUBLE_KEY, &UI::doubleKeysMover, &UI::doubleKeysDestination, BonusBoosts},
    {SNOWBALL, &UI::snowball, &UI::snowballDestination, 0},
};
// clang-format on

}  // namespace

// The result points into the table, which lives as long as the program, so nobody frees it.
// PIGGY_GEMS and JACKPOT have no row and give null.
const GiftKind* FindGiftKind(GiftType type) {
  const auto found = std::ranges::find(kinds, type, &GiftKind::type);
  return found == std::end(kinds) ? nullptr : found;
}

int GroupsOf(GiftType type) {
  // A kind without a row gives 0, so no bar is raised or closed for it.
  const GiftKind* kind = FindGiftKind(type);
  return kind ? kind->groups : 0;
}

int GroupsOf(const List<GiftUI::Gift>& gifts) {
  // Bits are joined, not added up: GEMS (1) with two BOMBs (2) gives 3, and an empty list gives 0.
  int groups = 0;
  for (const auto& gift : gifts) groups |= GroupsOf(gift->type);
  return groups;
}

// A mover or destination that is empty at run time costs only the flight: GiftUI::ToSpawn then
// finds nothing to show and the gift is booked at once.
COMPONENT(GiftUI, Component) {
  FIELDS(gemMover, lifeMover, infiniteLifeGift, bombMover, colorfulMover, arrowMover, fireballMover, snakeMover,
         TP_SplashMover, TP_ThunderBubbleMover, TP_DoubleScoreMover, plusThreeBubbles, plustenBubbles, ticketMover,
         freezeMover, superbombMover, parachuteMover, sheildMover, doubleKeysMover, snowball, gemDestination,
         lifeDestination, bombDestination, colorfulDestination, arrowDestination, fireballDestination, snakeDestination,
         splashDestination, thunderDestination, doublescoreDestination, plusThreeBubblesDestination, ticketDestination,
         freezeDestination, superbombDestination, parachuteDestination, sheildDestination, doubleKeysDestination,
         snowballDestination, highLightDest, giftBoostUI, giftDavaduzavBoostUI, plusThreeBubbblesUI, giftTopBar,
         layover, bottomUI);
  OPERATIONS(ShowTopBar, HideTopBar);
}
