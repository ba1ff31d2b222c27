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

const GiftKind* FindGiftKind(GiftType type) {
  const auto found = std::ranges::find(kinds, type, &GiftKind::type);
  return found == std::end(kinds) ? nullptr : found;
}

int GroupsOf(GiftType type) {
  const GiftKind* kind = FindGiftKind(type);
  return kind ? kind->groups : 0;
}

int GroupsOf(const List<GiftUI::Gift>& gifts) {
  int groups = 0;
  for (const auto& gift : gifts) groups |= GroupsOf(gift->type);
  return groups;
}

COMPONENT(GiftUI, Component) {
  members("gemMover", &GiftUI::gemMover);
  members("lifeMover", &GiftUI::lifeMover);
  members("infiniteLifeGift", &GiftUI::infiniteLifeGift);
  members("bombMover", &GiftUI::bombMover);
  members("colorfulMover", &GiftUI::colorfulMover);
  members("arrowMover", &GiftUI::arrowMover);
  members("fireballMover", &GiftUI::fireballMover);
  members("snakeMover", &GiftUI::snakeMover);
  members("TP_SplashMover", &GiftUI::TP_SplashMover);
  members("TP_ThunderBubbleMover", &GiftUI::TP_ThunderBubbleMover);
  members("TP_DoubleScoreMover", &GiftUI::TP_DoubleScoreMover);
  members("plusThreeBubbles", &GiftUI::plusThreeBubbles);
  members("plustenBubbles", &GiftUI::plustenBubbles);
  members("ticketMover", &GiftUI::ticketMover);
  members("freezeMover", &GiftUI::freezeMover);
  members("superbombMover", &GiftUI::superbombMover);
  members("parachuteMover", &GiftUI::parachuteMover);
  members("sheildMover", &GiftUI::sheildMover);
  members("doubleKeysMover", &GiftUI::doubleKeysMover);
  members("snowball", &GiftUI::snowball);
  members("gemDestination", &GiftUI::gemDestination);
  members("lifeDestination", &GiftUI::lifeDestination);
  members("bombDestination", &GiftUI::bombDestination);
  members("colorfulDestination", &GiftUI::colorfulDestination);
  members("arrowDestination", &GiftUI::arrowDestination);
  members("fireballDestination", &GiftUI::fireballDestination);
  members("snakeDestination", &GiftUI::snakeDestination);
  members("splashDestination", &GiftUI::splashDestination);
  members("thunderDestination", &GiftUI::thunderDestination);
  members("doublescoreDestination", &GiftUI::doublescoreDestination);
  members("plusThreeBubblesDestination", &GiftUI::plusThreeBubblesDestination);
  members("ticketDestination", &GiftUI::ticketDestination);
  members("freezeDestination", &GiftUI::freezeDestination);
  members("superbombDestination", &GiftUI::superbombDestination);
  members("parachuteDestination", &GiftUI::parachuteDestination);
  members("sheildDestination", &GiftUI::sheildDestination);
  members("doubleKeysDestination", &GiftUI::doubleKeysDestination);
  members("snowballDestination", &GiftUI::snowballDestination);
  members("highLightDest", &GiftUI::highLightDest);
  members("giftBoostUI", &GiftUI::giftBoostUI);
  members("giftDavaduzavBoostUI", &GiftUI::giftDavaduzavBoostUI);
  members("plusThreeBubbblesUI", &GiftUI::plusThreeBubbblesUI);
  members("giftTopBar", &GiftUI::giftTopBar);
  members("layover", &GiftUI::layover);
  members("bottomUI", &GiftUI::bottomUI);
  members.Operation("ShowTopBar", &GiftUI::ShowTopBar);
  members.Operation("HideTopBar", &GiftUI::HideTopBar);
}
