/*
 * Picks a view for the level and puts its pictures and music in place. Begin chooses the index at
 * once and applies it after a short wait; Activate turns the index into names, with defaults for
 * those left empty, and hands them to ShowBackground and PlayIngameMusic. Missing pictures or
 * clips leave what is there.
 */
#include "characters/themes/LevelThemeManager.h"

#include "config/AppConfig.h"
#include "config/GlobalData.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivRandom.h"
#include "core/loading/QivAssetBundleManager.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/sound/AudioClip.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "map/world/ViewManager.h"
#include "ui/audio/BgMusicManager.h"

COMPONENT(LevelThemeManager, Component) { FIELDS(Bgs); }

void LevelThemeManager::Begin() { StartTask(ActivateSoon(ViewOfLevel())); }

Task<> LevelThemeManager::ActivateSoon(int index) {
  co_await Seconds(0.01);
  Activate(index);
}

int LevelThemeManager::ViewOfLevel() const {
  // A test build takes any view at random, before the event or the level is looked at.
  if (AppConfig::TEST) return QivRandom::getRandomIndex(ViewManager::Instance()->gameViewsLoop);
  constexpr int viewOfLoveTale = 2;
  if (LoveTaleHandler::IsLoveTaleEventInProgress()) return viewOfLoveTale;
  // A negative region is logged and becomes view 0.
  const int level = GlobalData::Level, region = UnlockManager::Instance()->GetMyRegion(level);
  if (region >= 0) return region;
  QivLog::Error("Invalid Index: " + std::to_string(region) + " for level : " + std::to_string(level));
  return 0;
}

// What a view doesn't name is as in the first region.
void LevelThemeManager::Activate(int index) {
  // A negative index shows the default pictures and leaves the music alone.
  if (index < 0) {
    QivLog::Error("Invalid index to activate: " + std::to_string(index));
    return ShowBackground(DEFAULT_BG_TOP, DEFAULT_BG_BOTTOM);
  }
  const auto nameOr = [](const std::string& name, const char* usual) { return name.empty() ? usual : name; };
  const auto& views = ViewManager::Instance()->gameViewsLoop;
  // Regions beyond the last view start over: with 7 views, index 9 shows view 2. The list must
  // hold at least one view.
  const ViewManager::GameViewLoop& view = views[static_cast<size_t>(index) % views.size()];
  if (view.bgSprite_Top.empty()) QivLog::Error("Top bg name is empty: " + std::to_string(index));
  if (view.bgMusic.empty()) QivLog::Error("Top bg clip name is empty: " + std::to_string(index));
  ShowBackground(nameOr(view.bgSprite_Top, DEFAULT_BG_TOP), nameOr(view.bgSprite_Bottom, DEFAULT_BG_BOTTOM));
  PlayIngameMusic(QivAssetBundleManager::Instance()->GetGameMusic(nameOr(view.bgMusic, DEFAULT_CLIP)));
}

void LevelThemeManager::ShowBackground(const std::string& top, const std::string& bottom) {
  const auto show = [](const Ref<SpriteRenderer>& place, const std::string& name) {
    const Ref<Sprite> picture = QivAssetBundleManager::Instance()->GetGameBg(name);
    if (picture) place->sprite = picture;
    if (!picture) QivLog::Error("There is no background " + name);
  };
  // Bgs needs three places in this order; the top picture is used twice.
  show(Bgs[0], top);
  show(Bgs[1], bottom);
  show(Bgs[2], top);
}

void LevelThemeManager::PlayIngameMusic(const Ref<AudioClip>& clip) {
  // Without a clip or a music manager, whatever plays goes on.
  if (!clip || !BgMusicManager::HasInstance()) return;
  const std::string& name = clip->name;
  BgMusicManager::Instance()->PlayGameClip(clip, name == "InGame_1" ? 0.5f : name == "InGame_2" ? 0.95f : 0.9f);
}
