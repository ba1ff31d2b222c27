/*
 * Builds the player's own public profile from the saved settings and the season pass, and gives
 * the names under which a profile goes to and from JSON. Profiles that arrive from other players
 * go through the codec at the end. It tries each member alone first and hands on only those that
 * passed, so one bad value costs no more than itself.
 */
#include "backend/PlayerData.h"

#include "core/storage/QivSetting.h"
#include "engine/culture/Culture.h"
#include "passes/season/TundrelPassManager.h"

void PlayerData::Describe(Members<PlayerData>& members) {
  members("NewAvtaarId", &PlayerData::NewAvtaarId).NotDefault();
  // NotNull where the others have NotDefault, since 0 is a real choice here and must not be taken
  // for a missing one.
  members("AvtaarId", &PlayerData::AvtaarId).NotNull();
  members("NewAvatarId", &PlayerData::NewAvatarId).NotDefault();
  members("Name", &PlayerData::Name).NotDefault();
  members("IsTundrelPassPurchased", &PlayerData::IsTundrelPassPurchased).NotDefault();
  members("Country", &PlayerData::Country).NotDefault();
}

Shared<PlayerData> PlayerData::GetMyPlayerData() {
  auto me = MakeShared<PlayerData>();
  // Without saved settings the face stays unset and name and country stay empty; the caller gets a
  // record all the same.
  if (QivSetting::HasUserSetting()) {
    QivSetting::UserSetting& setting = *QivSetting::Instance()->userSetting;
    me->AvtaarId = setting.AvtaarId;
    me->Name = setting.GetAvtaarName();
    me->Country = setting.GetAvtaarCountry();
  }
  if (TundrelPassManager::HasInstance()) me->IsTundrelPassPurchased = TundrelPassManager::Instance()->IsPassPurchased();
  return me;
}

std::string PlayerData::ToString() const {
  return Format("[PlayerData: AvtaarId={0}, NewAvatarId={1}, Name={2}, PassPurchased={3}]", AvtaarId.value_or(0),
                NewAvatarId, Name, BoolText(IsTundrelPassPurchased));
}

void Codec<Shared<PlayerData>>::Read(Shared<PlayerData>& profile, const Json& from, ReadScope& scope) {
  // The trial fills a throwaway profile, so a failure halfway leaves the real one untouched. Only
  // a runtime_error counts as unreadable; other exceptions go on to the caller.
  const auto isUnreadable = [&](const Json::Member& member) {
    try {
      PlayerData alone;
      Codec<PlayerData>::Read(alone, Json::Members{member}, scope);
      return false;
    } catch (const std::runtime_error& error) {
      QivLog::Warn(std::string("Of a profile this can't be read: ") + error.what());
      return true;
    }
  };
  // A number, text or list in place of a profile is read as an empty object. Null stays null and
  // skips the filter, as it has no members.
  Json readable = from.IsObject() || from.IsNull() ? from : Json::EmptyObject();
  if (readable.IsObject()) std::erase_if(readable.Entries(), isUnreadable);
  SharedCodec::Read(profile, readable, scope);
}
