/*
 * Keeps the install time and a gift count in the player's preferences, with no copy held here.
 */
#include "core/device/LoginManager.h"

#include "core/storage/QivPlayerPrefs.h"

DateTime LoginManager::GameInstallTime() const { return QivPlayerPrefs::GetDate(PP_KEY_GAME_INSTALL); }
void LoginManager::SetGameInstallTime(DateTime time) { QivPlayerPrefs::SetDate(PP_KEY_GAME_INSTALL, time); }

int LoginManager::NumberOfDeadUserGiftsGiven() const { return QivPlayerPrefs::GetInt(PP_KEY_DEAD_USER_GIFTS, 0); }
void LoginManager::SetNumberOfDeadUserGiftsGiven(int number) { QivPlayerPrefs::SetInt(PP_KEY_DEAD_USER_GIFTS, number); }

void LoginManager::OnEnabled() {
  // DateTime::Min counts as not set, so a stored time survives later enabling.
  if (GameInstallTime() == DateTime::Min()) SetGameInstallTime(DateTime::UtcNow());
}
