/*
 * Shows the player's stars against the goal of the current block of levels, and explains them in a
 * dialog on a tap. While enabled, the button listens for changes of the star total and writes its
 * text anew. ShowStars is the one place that writes this text; it reads the total afresh and is
 * given only the goal. StartStarCounterUpdate is a sequence of its own: the panel opens, the goal
 * counts up, and the panel closes again. TotalStarsCounter is a simpler text that is filled once
 * at its start.
 */
#include "map/hud/TotalStarButton.h"

#include "analytics/QivGoogleAnalytics.h"
#include "config/LevelPlayerPrefs.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivExtensions.h"
#include "engine/culture/Culture.h"
#include "engine/world/Tween.h"
#include "map/MapFlow.h"
#include "popups/QivDialog.h"
#include "text/TextStrings.h"
#include "ui/lookups/SpriteLoader.h"
#include "ui/panels/TweenMe.h"

COMPONENT(TotalStarButton, QivButtonInteractable) { FIELDS(tweenMe, starTxt); }

// Gives a number of stars, not of levels. Up to level 20 the division yields 0 and the goal is 60;
// level 21 yields 1 and the goal is 120.
int TotalStarButton::TotalLevels() { return GetStarCountForRegion(UnlockManager::MaxLevelUnlocked()); }

void TotalStarButton::OnStarted() { totalStars = LevelPlayerPrefs::GetTotalStars(); }

void TotalStarButton::OnEnabled() {
  QivButtonInteractable::OnEnabled();
  LevelPlayerPrefs::TotalStarsUpdated->AddOnce(this, &TotalStarButton::OnTotalStarsUpdated);
  ShowStars(TotalLevels());
}

void TotalStarButton::OnDisabled() {
  QivButtonInteractable::OnDisabled();
  // Matches the AddOnce in OnEnabled, so a disabled button isn't told of new stars.
  LevelPlayerPrefs::TotalStarsUpdated->Remove(this, &TotalStarButton::OnTotalStarsUpdated);
}

void TotalStarButton::ShowStars(int goal) {
  totalStars = LevelPlayerPrefs::GetTotalStars();
  starTxt->Set(Culture::Free().Format("<color=#FACF00FF>{0}</color>/{1}", totalStars, goal));
}

void TotalStarButton::OnClick() {
  QivButtonInteractable::OnClick();
  QivGoogleAnalytics::Instance()->SendEventHit("Button", "MapButtonClicked", "MapStar");
  totalStars = LevelPlayerPrefs::GetTotalStars();
  Explain(StarLine(totalStars, TotalLevels()));
}

std::string TotalStarButton::StarLine(int stars, int goal) {
  return "\n<size=60><color=#611c04>" + std::to_string(stars) + "/" + std::to_string(goal) + "</color></size>\n";
}

Ref<QivDialogUI> TotalStarButton::Explain(const std::string& line) {
  return QivDialog::Instance()->Show({.title = TextStrings::Get(Localization::ID_EARNED_STARS),
                                      .text = TextStrings::GetFmt(Localization::ID_EARNED_STARS_TEXT, line) + "\n" +
                                              TextStrings::Get(Localization::ID_EARNED_STARS_TEXT_NEW),
                                      .buttonsText = {},
                                      .icon = SpriteLoader::Instance()->iconStarPopUp});
}

void TotalStarButton::Show() {
  ShowStars(TotalLevels());
  tweenMe->Show();
}

void TotalStarButton::Close(Action<> onClosed) {
  tweenMe->Close([panel = tweenMe, onClosed] {
    // The panel is switched off only after its closing tween, and before the caller hears of it.
    panel->gameObject->SetActive(false);
    onClosed();
  });
}

// The goal as it was one level earlier, where StartStarCounterUpdate begins to count. With level
// 21 unlocked this is 60. Level 1 asks for level 0, which still gives 60 because the division
// rounds towards zero.
void TotalStarButton::ShowMap() { ShowStars(GetStarCountForRegion(LevelPlayerPrefs::GetMaxUnlockedLevel() - 1)); }

void TotalStarButton::StartStarCounterUpdate() {
  const int level = LevelPlayerPrefs::GetMaxUnlockedLevel();
  const auto from = static_cast<float>(GetStarCountForRegion(level - 1));
  const auto to = static_cast<float>(GetStarCountForRegion(level));
  const auto count = [this](float goal) { ShowStars(static_cast<int>(goal)); };
  const auto wait = [this] { Tween::Call(1, {this, &TotalStarButton::StartStarCounterUpdateContinue}, gameObject); };
  // At level 21 the goal runs from 60 to 120 in two seconds; inside a block both ends are equal
  // and the number stands still. The wait of one second starts when the count is done, and then
  // the panel closes.
  tweenMe->Show([=, this] { Tween::Value(from, to, 2, count, gameObject).OnComplete(wait); });
}

void TotalStarButton::StartStarCounterUpdateContinue() { Close({}); }

COMPONENT(TotalStarsCounter, QivText) {}

void TotalStarsCounter::OnStarted() {
  totalStars = LevelPlayerPrefs::GetTotalStars();
  totalLevels = std::min(LevelPlayerPrefs::GetMaxUnlockedLevel(), MapFlow::MAXLEVEL);
  // Three stars a level, without blocks: 25 unlocked levels give 75, where the button above would
  // show 120.
  Set(std::to_string(totalStars) + "/" + std::to_string(3 * totalLevels));
}
