/*
 * Fills and themes the popup for one pack, then watches the pack's time. Setup must come first: it
 * stores the ID that SetTheme and OnBuyClicked use, writes the contents and the price, and shows
 * the panel. OnFrame keeps the countdown going and closes the popup when RoyalPackManager has no
 * time left, which is also so once the pack is bought. Each way out leads through Close, which
 * acts a single time.
 */
#include "passes/offers/RoyalPackPopup.h"

#include "engine/ui/Image.h"
#include "events/timed/Countdown.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/BuyDialog.h"
#include "passes/offers/RoyalPackManager.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(RoyalPackPopup, Component) {
  FIELDS(tweener, coinsText, infiniteLifeText, bombText, arrowText, rainbowText, fireballText, timerText, priceText,
         tagText, fireballBooster, timerTextParent, backgroundImage, titleImage, borderShadow, fadeImage, bgImage,
         themeBG, titleBG);
  OPERATIONS(OnBuyClicked, Close);
}

namespace {

// The place is the anchored position of the timer's parent. The first colour tints the fade and
// the background, the second the border shadow; both are written as 0xRRGGBB.
struct CityTheme {
  std::string_view pack;
  Vector2 timerPlace;
  int color, shadow;
};

// In the order of their pictures.
const CityTheme cityThemes[] = {
    {ProductIds::ROYAL_PACK_A, {2.5f, -123}, 0x855c40, 0x623c27},
    {ProductIds::ROYAL_PACK_B, {16, -180}, 0x5f6700, 0x434201},
    {ProductIds::ROYAL_PACK_C, {14, -183}, 0xbf6600, 0x8a4000},
    {ProductIds::ROYAL_PACK_C2, {14, -183}, 0xad6a61, 0x7b453b},
    {ProductIds::ROYAL_PACK_D, {2.5f, -218}, 0xea7600, 0xa74b00},
    {ProductIds::ROYAL_PACK_D2, {8.6f, -228}, 0xbf6600, 0x8a4000},
    {ProductIds::ROYAL_PACK_E, {14, -150}, 0x8e4b20, 0x692e10},
    {ProductIds::ROYAL_PACK_F, {14, -155}, 0x86825f, 0x63533a},
    {ProductIds::ROYAL_PACK_G, {16, -165}, 0x7e6748, 0x5a412b},
    {ProductIds::ROYAL_PACK_G2, {16, -189}, 0x4c4c4c, 0x3a2b2e},
};

Color CityColor(int rgb) {
  // The shift is done before the mask. For 0x855c40 the channels are 0x85, 0x5c and 0x40, or 133,
  // 92 and 64, which become about 0.52, 0.36 and 0.25. Alpha is fixed at 1.
  const auto channel = [rgb](int shift) { return static_cast<float>(rgb >> shift & 0xff) / 255; };
  return {channel(16), channel(8), channel(0), 1};
}

// "90% Off". Some languages put the word first.
std::string TagText() {
  constexpr std::string_view wordFirst[] = {"AR", "IN", "TH", "VI"};
  const std::string off = TextStrings::Get(Localization::ID_OFF);
  // The count is 0 or 1 here and serves as a yes or no.
  return std::ranges::count(wordFirst, TextStrings::Instance()->LanguageCode()) ? off + " 90%" : "90% " + off;
}

}  // namespace

void RoyalPackPopup::Setup(const std::string& packID) {
  currentPackID = packID;
  const auto contents = BillingManager::GetRewardNumber(packID, true);
  coinsText->Set(contents->Gold < 1 ? "NA" : std::to_string(contents->Gold));
  // The field holds minutes for these packs, whatever its name says, and is shown as such.
  const int minutes = contents->InfiniteLifeHours;
  infiniteLifeText->Set(TextStrings::Instance()->IsEnglish() ? std::to_string(minutes) + "min"
                                                             : TextStrings::GetFmt(Localization::ID_MINUTES, minutes));
  bombText->Set("x" + std::to_string(contents->Bomb));
  arrowText->Set("x" + std::to_string(contents->Snake));  // these packs keep their arrows there
  rainbowText->Set("x" + std::to_string(contents->Colorful));
  fireballText->Set("x" + std::to_string(contents->Fireball));
  // A pack without fireballs hides the whole booster, so its "x0" isn't seen.
  fireballBooster->SetActive(contents->Fireball > 0);
  const std::string price = BillingManager::GetPrice(packID);
  // Falls back to the word for buying when the store gives no price.
  priceText->Set(price.empty() ? TextStrings::Get(Localization::ID_BUY) : price);
  tagText->Set(TagText());
  SetTheme();
  Countdown::Show(timerText, RoyalPackManager::Instance()->GetRemainingTime());
  tweener->Show();
}

void RoyalPackPopup::SetTheme() {
  const auto* theme = std::ranges::find(cityThemes, currentPackID, &CityTheme::pack);
  // An unknown pack keeps the look that the prefab came with.
  if (theme == std::end(cityThemes)) return;
  // The place in cityThemes is also the place in both picture lists. ROYAL_PACK_C is third, so it
  // takes themeBG[2] and titleBG[2]; a new city needs its entry at the same index in all three.
  const auto index = static_cast<size_t>(theme - cityThemes);
  backgroundImage->sprite = themeBG[index];
  titleImage->sprite = titleBG[index];
  SetTimerPosition(theme->timerPlace);
  SetFadeAndBG(CityColor(theme->color), CityColor(theme->shadow));
}

void RoyalPackPopup::SetTimerPosition(Vector2 place) { timerTextParent->SetAnchoredPosition(place); }

void RoyalPackPopup::SetFadeAndBG(Color color, Color shadow) {
  fadeImage->color = bgImage->color = color;
  borderShadow->color = shadow;
}

void RoyalPackPopup::OnFrame() {
  const TimeSpan left = RoyalPackManager::Instance()->GetRemainingTime();
  // The remaining time is zero, never negative, for a pack that has ended.
  left > TimeSpan() ? Countdown::Show(timerText, left) : Close();
}

void RoyalPackPopup::OnBuyClicked() {
  if (isClosing || BuyDialog::ShowEnableBilling(false)) return;
  BillingManager::Instance()->Purchase(currentPackID, "RoyalPackPopup");
  // Closes as soon as the purchase is started, without waiting for its result.
  Close();
}

void RoyalPackPopup::Close() {
  // OnFrame may ask again on later frames while the panel closes; only the first call starts the
  // tween.
  if (!std::exchange(isClosing, true)) tweener->CloseDestroy();
}
