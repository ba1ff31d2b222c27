/*
 * Keeps the player's membership, the clan's record and the member list in step with the backend's
 * answers. An arrival on the map or a change of account starts a fetch that settles the membership
 * first, then asks for the record and only then runs the caller's callback. Changes to other
 * members come back through ClanChangeNotifier, to which Init subscribes, while the player's own
 * joining and leaving set mPlayer directly. Init has to run before any request, since it adds the
 * handler that sends them. Answers may come late, so what they say is checked against the clan the
 * player is in by then.
 */
#include "clans/ClanManager.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivFirebaseCrashlytics.h"
#include "backend/Qivas.h"
#include "clans/ClanApiHandler.h"
#include "clans/ClanChangeNotifier.h"
#include "clans/ClanConstants.h"
#include "clans/ProfanityFilter.h"
#include "clans/chat/ChatManager.h"
#include "clans/ui/ClanUIController.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/helpers/QivExtensions.h"
#include "economy/ItemManager.h"
#include "engine/base/Digits.h"
#include "engine/base/Utf16.h"
#include "engine/world/Tween.h"
#include "map/MapGameSceneTransitioner.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"
#include "social/account/QivFireAuthManager.h"
#include "text/TextStrings.h"
#include "ui/panels/QivToast.h"
#include "ui/texts/QivText.h"

COMPONENT(ClanManager, Component) {}

// The form starts at index 0, the level at which clans unlock, so the default shuts out nobody who
// can use clans.
ClanManager::ClanManager() : requiredLvlArray{UnlockManager::CLAN_UNLOCK_LEVEL(), 50, 100, 150, 200} {}

void ClanManager::Init() {
  if (!mApiHandler()) gameObject->Add<ClanApiHandler>();
  MapGameSceneTransitioner::OnSceneSwitched->AddOnce(this, &ClanManager::OnSceneSwitched);
  ClanChangeNotifier::SubscribeToRoleChangeInClanEvent({this, &ClanManager::OnUpdatePlayer});
  ClanChangeNotifier::SubscribeToKickPlayerInClanEvent({this, &ClanManager::RemovePlayer});
  ClanChangeNotifier::SubscribeToRefusalEvent({this, &ClanManager::LookAgain});
  QivFireAuthManager::onLogin->AddOnce(this, &ClanManager::SetUserJoinedAnyClan);
  QivFireAuthManager::onUserChanged->AddOnce(this, &ClanManager::OnUserChanged);
  LoadGiftData();
}

Ref<ClanApiHandler> ClanManager::mApiHandler() { return gameObject->Get<ClanApiHandler>(); }

void ClanManager::OnSceneSwitched(ActiveScene) {
  if (!Constants::Levels::IsMap()) {
    // Both flags belong to a single level, so leaving the map clears them and the next level
    // decides anew about the help.
    haveUsedHelp = isClanRewardEnabled = false;
    return;
  }
  if (ChatManager::Instance()->IsReady() && AmIPartOfClan()) {
    ChatManager::Instance()->ResetChatList();
    // Has to be set before the fetch below, which loads messages only while this flag is up;
    // otherwise the emptied chat would stay empty.
    fetchMessages = true;
  }
  // From here on a held edit is no longer laid over a fetched record. The edit itself stays in
  // myLocalClanInfo, and SendRequestToEditClan still takes its settings from there.
  haveLocalClanChanges = false;
  if (IsUserJoinedAnyClan) FetchMyClanData();
  // Needs mPlayer, which on a first arrival comes only with the answer to the fetch above. If that
  // is still missing by then, nothing is sent until the next arrival.
  Tween::Call(3, {this, &ClanManager::UpdateMyMaxLevelInClan});
}

void ClanManager::SetUserJoinedAnyClan() {
  IsUserJoinedAnyClan = true;
  isMembershipTold = false;
}

// Clan and chat belong to the account. Which lives were claimed stays with the device.
void ClanManager::OnUserChanged() {
  // Comes before the fetch below because it empties JoinedClanId: an answer still under way for
  // the former account's clan no longer matches, and the new fetch starts out from no clan.
  ResetPreviousData();
  myLocalClanInfo = nullptr;
  haveLocalClanChanges = false;
  SetUserJoinedAnyClan();
  if (ChatManager::HasInstance()) ChatManager::Instance()->ResetPreviousData();
  // Away from the map nothing is asked yet; the next arrival does it, as IsUserJoinedAnyClan has
  // just been raised.
  if (!Constants::Levels::IsMap()) return;
  if (ClanUIController::HasInstance()) ClanUIController::Instance()->ForgetClan();
  ClanChangeNotifier::OnMembershipTold();
  FetchMyClanData();
}

// The player has acted on something that others have changed meanwhile.
void ClanManager::LookAgain() {
  fetchMessages = true;
  FetchMyClanData();
}

// --- what is known

bool ClanManager::IsUnlocked() const { return UnlockManager::MaxLevelUnlocked() >= UnlockManager::CLAN_UNLOCK_LEVEL(); }

bool ClanManager::IsTutorialAvailable() {
  // Asking leaves a lasting mark: a member counts as having seen the tutorial, so it isn't offered
  // after leaving the clan either.
  if (!IsClanTutorialShown && AmIPartOfClan()) IsClanTutorialShown = true;
  return IsUnlocked() && !IsClanTutorialShown && Qivas::IsUserAuthorized();
}

CLAN_PLAYER_ROLE ClanManager::GetMyClanPlayerRole(const std::string& playerId) const {
  const Shared<ClanPlayer> member = mClanPlayers.Get(playerId);
  return member ? member->Role() : CLAN_PLAYER_ROLE::Elder;
}

Shared<PlayerData> ClanManager::GetMyClanPlayer(const std::string& playerId) const {
  const Shared<ClanPlayer> member = mClanPlayers.Get(playerId);
  return member ? member->PlayerData : nullptr;
}

void ClanManager::SetMyClanPlayersInfo(const std::optional<ClanPlayers>& players) {
  // No list at all keeps the members known so far, whereas an empty list clears them.
  if (!players) return;
  mClanPlayers.Clear();
  for (const Shared<ClanPlayer>& member : *players) {
    if (member && !member->PlayerId.empty()) mClanPlayers.Set(member->PlayerId, member);
  }
}

void ClanManager::CachePlayerNames(const std::string& playerId, const std::string& name) {
  if (!playerId.empty() && !name.empty()) leftPlayers.Set(playerId, name);
}

// Leaves the held edit and isMembershipTold alone; OnUserChanged resets those itself.
void ClanManager::ResetPreviousData() {
  mPlayer = nullptr;
  mClanInfo = nullptr;
  mClanPlayers.Clear();
  fetchMessages = true;
  leftPlayers.Clear();
}

// --- asking the backend

void ClanManager::FetchMyClanData(const Action<>& onComplete, const Action<>& onFailed) {
  // Neither callback runs in this case, so a caller must not wait for one.
  if (!Qivas::IsUserAuthorized() || !IsUnlocked()) return;
  const auto whenClanIsThere = [this, onComplete](Shared<ClanInfo>) {
    onComplete();
    ClanChangeNotifier::OnMembershipTold();
    // Taking the flag down here means that the messages are loaded once per request for them. If
    // the clan's record never comes, the flag stays up and the next fetch tries again.
    if (!std::exchange(fetchMessages, false)) return;
    const auto tellOpenChat = [](ClanChats messages) { ChatManager::Instance()->OnHelpReceived.Raise(messages); };
    ChatManager::Instance()->FetchMessagesFromServer(tellOpenChat, 0);
  };
  // The clan is noted at the time of asking. If a member of A leaves before the answer comes,
  // JoinedClanId is empty and differs from A, so the answer is dropped with neither callback;
  // taking it would bring A back.
  const auto told = [this, whenClanIsThere, onFailed, before = JoinedClanId()](Shared<GetMyClanDataResponse> answer) {
    if (JoinedClanId() != before) return;  // the player has come or gone meanwhile
    isMembershipTold = true;
    if (!answer->ClanPlayer || !answer->ClanPlayer->HasClan()) {
      ResetPreviousData();
      ClanChangeNotifier::OnMembershipTold();
      return onFailed();
    }
    mPlayer = answer->ClanPlayer;
    FetchMyClanInfo(mPlayer->ClanId, whenClanIsThere, onFailed);
    SetMyClanPlayersInfo(answer->ClanPlayerList);
    IsUserJoinedAnyClan = true;
    TellOfMyProfile();
  };
  mApiHandler()->SendRequestToGetMyClanData(false, told, onFailed);
}

void ClanManager::AskWhetherHasClan(const Action<bool>& answered) {
  if (!IsUnlocked() || !IsMembershipUnknown()) return answered(HasClan());
  // The answer goes to the caller alone. Neither mPlayer nor isMembershipTold changes, so another
  // call asks the backend again until FetchMyClanData has had its answer.
  const auto told = [answered](Shared<GetMyClanDataResponse> answer) {
    answered(answer->ClanPlayer && answer->ClanPlayer->HasClan());
  };
  // A refusal means that there is none; only then nobody is taken for a member any more.
  const auto untold = [this, answered] { answered(IsUserJoinedAnyClan); };
  mApiHandler()->SendRequestToGetMyClanData(false, told, untold);
}

void ClanManager::FetchMyClanInfo(const std::string& clanId, const Action<Shared<ClanInfo>>& onComplete,
                                  const Action<>& onFailed) {
  if (clanId.empty()) return;
  const auto fetched = [this, onComplete](Shared<GetClanResponse> answer) {
    mClanInfo = answer->Clan;
    // The backend has caught up with the edit, so there is nothing left to hold.
    if (myLocalClanInfo && myLocalClanInfo->HasSettingsOf(*mClanInfo)) {
      myLocalClanInfo = nullptr;
      haveLocalClanChanges = false;
    }
    // The fetched record is still the old one, so the edit is laid over it: renamed from "Wolves"
    // to "Foxes", the clan goes on showing "Foxes". The local pointer keeps the edit alive while
    // changeLocalClanInfo puts the new record in its place.
    if (const Shared<ClanInfo> edit = myLocalClanInfo; edit && haveLocalClanChanges) {
      changeLocalClanInfo(mClanInfo, edit->IconId, edit->Name, edit->Description, edit->Type, edit->MinLevel);
    }
    onComplete(mClanInfo);
  };
  mApiHandler()->SendRequestToGetClanInfo(clanId, fetched, onFailed);
}

void ClanManager::SendRequestToFetchClans(const Action<ClanInfos>& onComplete) {
  mApiHandler()->SendRequestToFetchClans(onComplete);
}

void ClanManager::SendRequestToSearchClans(const std::string& keyword, const Action<ClanInfos>& onComplete) {
  mApiHandler()->SendRequestToSearchClans(keyword, onComplete);
}

void ClanManager::SendRequestToGetClan(const std::string& clanId, const Action<Shared<ClanInfo>>& onComplete,
                                       const Action<>& onFailed) {
  // Unlike FetchMyClanInfo this leaves mClanInfo untouched, so looking at another clan doesn't
  // replace the player's own.
  const auto fetched = [onComplete](Shared<GetClanResponse> answer) { onComplete(answer->Clan); };
  mApiHandler()->SendRequestToGetClanInfo(clanId, fetched, onFailed);
}

void ClanManager::SendRequestToGetClanPlayers(const std::string& clanId, const Action<ClanPlayers>& onComplete) {
  mApiHandler()->SendRequestToGetAllClanPlayers(clanId, onComplete);
}

// --- founding and editing

namespace {

// Each of these is empty when nothing is wrong.

std::string ForbiddenWordFault(const std::string& text) {
  std::string word;
  if (!ProfanityFilter::Instance()->IsProfaneText(text, word)) return {};
  return TextStrings::Get(Localization::ID_TOURNEY_ERROR_PROFANE) + " \"" + word + "\"";
}

std::string EmptyFieldFault(Localization::rowIds field) {
  return TextStrings::Get(field) + " " + TextStrings::Get(Localization::ID_CANNOT_EMPTY);
}

std::string ClanNameFault(const std::string& name) {
  // The first fault wins, so a blank name is called empty rather than too short or too long.
  if (Trimmed(name).empty()) return EmptyFieldFault(Localization::ID_NAME);
  const std::u16string units = Utf16::Units(name);
  // Counted in UTF-16 units, where a character outside the basic plane takes two: two such emoji
  // make 4 and pass, while "ab" makes 2 and fails.
  if (units.size() < 3 || units.size() > 15) return TextStrings::Get(Localization::ID_CLAN_NAME_CHARACTER_LIMIT);
  // "12345" has a good length but is refused here; "1234a" goes on to the word filter.
  if (std::ranges::all_of(units, IsDigit)) return TextStrings::Get(Localization::ID_FULLY_NUMERIC_NAME);
  return ForbiddenWordFault(name);
}

std::string ClanDescriptionFault(const std::string& description) {
  if (Trimmed(description).empty()) return EmptyFieldFault(Localization::ID_DESCRIPTION);
  if (Utf16::Length(description) < 4) return TextStrings::Get(Localization::ID_CLAN_DESCRIPTION_CHARACTER_LIMIT);
  return ForbiddenWordFault(description);
}

}  // namespace

bool ClanManager::IsValidClanCreation(const std::string& name, const std::string& description, QivText& nameError,
                                      QivText& descriptionError, QivText& levelError) {
  // A label is written only when there is a fault, so text from an earlier check stays until the
  // caller clears it.
  const auto tell = [](QivText& label, const std::string& fault) {
    if (!fault.empty()) label.Set(fault);
    return !fault.empty();
  };
  // All checks run even after one has failed, so that every wrong field shows its fault at once.
  isBlockedName = tell(nameError, ClanNameFault(name));
  isBlockedDescription = tell(descriptionError, ClanDescriptionFault(description));
  // Founders must meet their own requirement: at level 60 a choice of 50 passes and 100 is
  // refused.
  isBlockedLevel = ChosenRequiredLevel() > UnlockManager::MaxLevelUnlocked();
  if (isBlockedLevel) levelError.Set(TextStrings::Get(Localization::ID_REQUIRED_LEVEL_EMPIRE_WARNING));
  return !isBlockedName && !isBlockedDescription && !isBlockedLevel;
}

void ClanManager::SendRequestToCreateClans(const std::string& name, const std::string& description, CLAN_TYPE type,
                                           int iconId, int requiredLevel,
                                           const Action<bool, Shared<CreateClanResponse>>& onComplete) {
  mApiHandler()->SendRequestToCreateClan(name, description, type, iconId, requiredLevel,
                                         UnlockManager::MaxLevelUnlocked(), onComplete);
}

void ClanManager::ClanCreatedSuccessfully(const Shared<ClanPlayer>& founder) {
  mPlayer = founder;
  if (!founder || !founder->HasClan()) {
    return QivToast::Instance()->Show(TextStrings::Get(Localization::ID_INTERNAL_ERROR));
  }
  if (!ItemManager::HasInstance()) return;
  // The clan exists, also for who has spent coins on something else meanwhile.
  const int price = std::min<int>(ClanConstants::CLAN_CREATE_COST, ItemManager::Gems);
  // With a cost of 2000, someone holding 5000 pays 2000 and someone holding 1500 pays 1500.
  ItemManager::Instance()->TrySpendGems(price, ReasonLabel::CreateClan);
  FetchMyClanInfo(founder->ClanId, [](Shared<ClanInfo> clan) {
    if (ClanUIController::HasInstance()) ClanUIController::Instance()->OnClanCreatedSuccessfully(clan);
    QivFirebaseAnalytics::SendClanCreateEvent(clan->Type);
  });
  // FetchMyClanInfo brings only the record and no members, so the founder is entered here.
  if (!mClanPlayers.Contains(founder->PlayerId)) mClanPlayers.Set(founder->PlayerId, founder);
}

void ClanManager::changeLocalClanInfo(const Shared<ClanInfo>& clan, int iconId, const std::string& name,
                                      const std::string& description, CLAN_TYPE type,
                                      std::optional<int> requiredLevel) {
  if (!clan) return;
  clan->IconId = iconId;
  clan->Name = name;
  clan->Description = description;
  clan->Type = type;
  clan->MinLevel = requiredLevel.value_or(ChosenRequiredLevel());
  // Subscribers are told before the edit is held, so a handler that reads myLocalClanInfo still
  // finds the previous one.
  ClanChangeNotifier::OnClanInfoUpdate(clan);
  myLocalClanInfo = clan;
  haveLocalClanChanges = true;
}

void ClanManager::SendRequestToEditClan(const Shared<ClanInfo>& clan, bool isNameChanged, bool isDescriptionChanged,
                                        bool isTypeChanged, bool isIconChanged, bool isLevelChanged,
                                        const Action<bool, Shared<ClanInfo>>& onComplete) {
  if (!clan) return mApiHandler()->SendRequestToEditClan({}, {}, {}, {}, {}, {}, onComplete);
  // The held edit supplies the values and the flags choose which of them are sent, so this has to
  // come before the fields are read.
  if (myLocalClanInfo) clan->TakeSettingsOf(*myLocalClanInfo);
  const auto when = [](bool isChanged, auto value) { return isChanged ? std::optional(value) : std::nullopt; };
  // If only the icon changed, to 7, the request carries empty texts, no type, icon 7 and no level.
  mApiHandler()->SendRequestToEditClan(clan->ClanId, isNameChanged ? clan->Name : "",
                                       isDescriptionChanged ? clan->Description : "", when(isTypeChanged, clan->Type),
                                       when(isIconChanged, clan->IconId), when(isLevelChanged, clan->MinLevel),
                                       onComplete);
}

// --- coming and going

void ClanManager::SendRequestToJoinOpenClan(const std::string& clanId, const Action<>& onFailed) {
  const auto joined = [this, onFailed](Shared<ClanPlayer> me) {
    QivLog::InfoGreen("Clan Join Success");
    OnClanJoined(me, CLAN_TYPE::Open, onFailed);
  };
  mApiHandler()->SendRequestToJoinOpenClan(clanId, UnlockManager::MaxLevelUnlocked(), joined, onFailed);
}

// When the clan's record doesn't come, whoever has joined can do so again.
void ClanManager::OnClanJoined(const Shared<ClanPlayer>& me, CLAN_TYPE type, const Action<>& onFailed) {
  // Must be set before the fetch, which notes JoinedClanId when it starts; set afterwards, the
  // clan would seem to have changed and the answer would be dropped.
  mPlayer = me;
  FetchMyClanData(&ClanChangeNotifier::OnClanJoined, onFailed);
  QivFirebaseAnalytics::SendClanJoinEvent(type);
}

void ClanManager::SendRequestToLeaveClan(const Action<>& onSuccess, const Action<>& onFailed) {
  const auto left = [this, onSuccess](Shared<ClanPlayer> me) {
    // The old membership is gone before onSuccess runs, which matters when switching, where
    // onSuccess sends the request to join.
    OnClanLeft(me);
    onSuccess();
  };
  mApiHandler()->SendRequestToLeaveClan(left, onFailed);
}

void ClanManager::OnClanLeft(const Shared<ClanPlayer>& me) {
  mPlayer = me;
  // Raised before anything is cleared, so handlers can still read the clan's record and members.
  ClanChangeNotifier::OnClanLeft();
  // The clan's own screen leads on. Who has been on another tab meanwhile is in the chat, without that screen.
  if (ClanUIController::HasInstance() && !ClanUIController::Instance()->IsPageCovered()) {
    ResetPreviousData();
    ClanChangeNotifier::OnMembershipTold();
  }
  QivFirebaseAnalytics::SendClanLeaveEvent();
}

void ClanManager::SendRequestToSwitchClan(const std::string& clanId, CLAN_TYPE type, const Action<>& onSuccess,
                                          const Action<>& onFailed) {
  // Success is reported as soon as the joining is granted, without waiting for the new clan's
  // record.
  const auto joined = [this, type, onSuccess](Shared<ClanPlayer> me) {
    OnClanJoined(me, type);
    onSuccess();
  };
  const auto join = [this, clanId, joined, onFailed] {
    mApiHandler()->SendRequestToJoinOpenClan(clanId, UnlockManager::MaxLevelUnlocked(), joined, onFailed);
  };
  // Joining starts only once leaving has been granted, so a refused departure keeps the player in
  // the old clan.
  SendRequestToLeaveClan(join, onFailed);
}

// --- the other members

void ClanManager::SendRequestToChangePlayerRoleClan(const std::string& clanId, const std::string& playerId,
                                                    CLAN_PLAYER_ROLE role) {
  // The answer goes out as an event, and this class hears it too: OnUpdatePlayer then puts the
  // changed member into the list. Kicking and declining reach RemovePlayer the same way.
  mApiHandler()->SendRequestToChangePlayerRole(clanId, playerId, role, &ClanChangeNotifier::OnRoleChangeInClan);
}

void ClanManager::SendRequestToKickPlayerClan(const std::string& playerId) {
  mApiHandler()->SendRequestToKickClanPlayer(playerId, {}, &ClanChangeNotifier::OnKickPlayerInClan);
}

void ClanManager::SendRequestToDeclinePlayer(const std::string& playerId) {
  mApiHandler()->SendRequestToKickClanPlayer(playerId, CLAN_PLAYER_ROLE::Pending,
                                             &ClanChangeNotifier::OnKickPlayerInClan);
}

void ClanManager::OnUpdatePlayer(const Shared<ClanPlayer>& member) {
  // Only someone still listed is replaced, so a late answer about a role can't bring back a member
  // who has been removed.
  if (member && mClanPlayers.Contains(member->PlayerId)) mClanPlayers.Set(member->PlayerId, member);
}

void ClanManager::RemovePlayer(const Shared<ClanPlayer>& member) {
  if (member && !member->PlayerId.empty()) {
    mClanPlayers.Remove(member->PlayerId);
    return;
  }
  const std::string id = QivExtensions::GetSafeValue([&] { return member->PlayerId; });
  QivFirebaseCrashlytics::SendErrorReport(
      "clanmanager.removeplayer",
      "clanPlayer==null: " + BoolText(!member) + ", clanPlayer.PlayerId: " + id + ", mClanPlayers==null: False");
}

// --- what the others see of the player

// Every level would be a request too many.
void ClanManager::UpdateMyMaxLevelInClan() {
  const int level = UnlockManager::MaxLevelUnlocked();
  // If the clan knows level 40, nothing is sent at 43, and 44 is sent. The membership test comes
  // first because it also makes sure that mPlayer is there.
  if (AmIPartOfClan() && level - 4 >= mPlayer->MaxLevel) UpdateMeInClan(level, nullptr);
}

// Whole, since the clan may have missed earlier changes.
void ClanManager::TellOfMyProfile() {
  const Shared<PlayerData> mine = PlayerData::GetMyPlayerData();
  // Compared as the JSON meant for the clan, so another object with the same content sends
  // nothing.
  if (!mPlayer || ToClanJson(mPlayer->PlayerData) == ToClanJson(mine)) return;
  // Set without waiting for the answer, so a second call meanwhile finds no difference. Should the
  // request fail, the next fetch brings the clan's older copy back and the profile is sent again.
  mPlayer->PlayerData = mine;
  UpdateMeInClan({}, mine);
}

void ClanManager::UpdateMeInClan(std::optional<int> level, const Shared<PlayerData>& profile) {
  // Someone still waiting to be let in passes this check, so a new profile reaches that clan as
  // well.
  if (!Qivas::IsUserAuthorized() || !mPlayer || mPlayer->ClanId.empty()) return;
  const auto updated = [this](Shared<UpdateClanPlayerResponse> answer) {
    // An answer about a clan that the player has left meanwhile must not replace mPlayer, or the
    // old membership would return.
    if (answer->ClanPlayer->ClanId == JoinedClanId()) mPlayer = answer->ClanPlayer;
  };
  mApiHandler()->SendRequestToUpdateClanPlayer(mPlayer->ClanId, level, profile, updated);
}
