/*
 * Fills one row of the chat and carries out what its buttons ask for. SetData chooses the filling
 * by the type of the message, and a gift request can be refilled later through
 * UpdateRequestMsgType. Rows of people who want to join get only SetPlayerName and hold no
 * message, so the methods for gifts must not be used on them. Claims and donations go through
 * ChatManager, answers to join requests through ClanManager.
 */
#include "clans/chat/ChatMessageUI.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "backend/Qivas.h"
#include "clans/ClanManager.h"
#include "clans/chat/ChatManager.h"
#include "clans/ui/ClanUIController.h"
#include "clans/ui/PlayerText.h"
#include "core/storage/QivSetting.h"
#include "economy/ItemManager.h"
#include "economy/displays/LifeTimer.h"
#include "engine/text/Text.h"
#include "engine/ui/Button.h"
#include "rewards/GiftManager.h"
#include "rewards/ReasonLabel.h"
#include "text/TextStrings.h"
#include "ui/panels/QivToast.h"
#include "ui/progress/QIVprogressBar.h"

COMPONENT(ChatMessageUI, Component) {
  FIELDS(UserName, TextContent, Progress, progressBar_Controller, HelpBtn, ClaimBtn);
  OPERATIONS(ClaimReward, DonateRequest, AcceptRequest, DeclineRequest);
}

void ChatMessageUI::SetData(const Shared<ClanChat>& chat) {
  mChat = chat;
  // The payloads are read without a test, so a message must have passed IsWhole before it comes
  // here.
  switch (chat->Type) {
    case CHAT_TYPE::Text:
      SetName(chat->PlayerId);
      return ShowMessage(chat->TextData->Message);
    case CHAT_TYPE::GiftRequest:
      SetName(chat->PlayerId);
      return SetRequestProgress();
    case CHAT_TYPE::MemberJoin:
      return UserName->Show(NameOf(chat->MemberJoinData->MemberJoinPlayerData));
    case CHAT_TYPE::MemberLeft:
      return UserName->Show(NameOf(chat->MemberLeftData->MemberLeftPlayerData));
    case CHAT_TYPE::RoleChange:
      return ShowRoleChange(*chat->RoleChangeData);
    default:
      return;
  }
}

// The row grows with its text here and now, so that a long chat isn't measured again in every step.
void ChatMessageUI::ShowMessage(const std::string& message) {
  constexpr float tallest = 540;  // the longest message of wide letters, but single signs can be as wide as the row
  TextContent->Show(message);
  // The text has to be set before this, because its height is measured from what is shown.
  const float needed = std::min(TextContent->gameObject->Get<RichText>()->PreferredHeight(), tallest);
  const float missing = needed - TextContent->gameObject->Height();
  // A text part 100 high whose message needs 160 makes the row 60 higher; one that would need 700
  // is capped at 540 and adds 440. A short message never shrinks the row.
  if (missing > 0) gameObject->SetSize({gameObject->Width(), gameObject->Height() + missing});
}

void ChatMessageUI::ShowRoleChange(const ClanChat::ChatRoleChangeData& change) {
  // The name found by id is only the fallback. The one sent with the message replaces it where
  // there is one.
  SetName(change.RoleChangePlayerId);
  if (change.RoleChangePlayerData) UserName->Show(change.RoleChangePlayerData->Name);
  const auto nameOf = [](CLAN_PLAYER_ROLE role) {
    // The text key is built from the enum's name, so Leader asks for ID_CLAN_ROLE_LEADER. A new
    // role needs a text under its own key.
    return TextStrings::Get("ID_CLAN_ROLE_" + UpperCase(EnumName(role)));
  };
  const bool isFounding = change.OldRole == CLAN_PLAYER_ROLE::Leader && change.NewRole == CLAN_PLAYER_ROLE::Leader;
  TextContent->Show(
      isFounding
          ? TextStrings::GetFmt(Localization::ID_CLAN_CREATED_NOTE, ClanManager::Instance()->MyClanName())
          : TextStrings::GetFmt(Localization::ID_CLAN_ROLL_CHANGE, nameOf(change.OldRole), nameOf(change.NewRole)));
}

// Goes from the surest source to the weakest: the player's own settings, the present members, then
// the names remembered from join and leave messages. For the last, ChatUI must have cached the
// names before it fills the rows.
void ChatMessageUI::SetName(const std::string& playerId) {
  if (playerId == Qivas::FireAuthId()) return UserName->Show(QivSetting::Instance()->userSetting->GetAvtaarName());
  const Ref<ClanManager> clans = ClanManager::Instance();
  if (const Shared<PlayerData> member = clans->GetMyClanPlayer(playerId)) return UserName->Show(member->Name);
  const std::string remembered = clans->GetLeftClanName(playerId);
  UserName->Show(remembered.empty() ? "Unknown" : remembered);
}

// --- requests for lives

void ChatMessageUI::UpdateRequestMsgType(const Shared<ClanChat>& chat) {
  // The new message has to be in place first, since the progress, the donors and the claim are all
  // read from mChat.
  mChat = chat;
  SetRequestProgress();
}

void ChatMessageUI::SetRequestProgress() {
  const int given = mChat->GiftRequestData->Count, asked = mChat->GiftRequestData->MaxCount;
  // IsWhole has made sure that `asked` is above zero. 2 of 5 gives 0.4 and the text "2/5"; without
  // the casts the division would give 0.
  progressBar_Controller->SetCurValue(static_cast<float>(given) / static_cast<float>(asked));
  Progress->Set(std::to_string(given) + "/" + std::to_string(asked));
  if (mChat->PlayerId != Qivas::FireAuthId()) {
    // An update that arrives while a gift is still under way must not open the button again.
    EnableHelpButton(CanGiveDonation() && !isGiving);
    DisappearChatMsg(given, asked);
  } else if (ChatManager::HasInstance()) {
    // The player's own request stays even when it is full, because its lives may still wait to be
    // claimed.
    EnableClaimButton(ChatManager::Instance()->IsGiftClaimPending(mChat->MessageId, given));
  }
}

bool ChatMessageUI::CanGiveDonation() const {
  const ClanChat::ChatGiftRequestData& request = *mChat->GiftRequestData;
  // Whoever isn't in the list may give. With a limit of 1, a donor listed with a count of 1 may
  // not give again.
  return std::ranges::none_of(request.DonorList, [&](const auto& donor) {
    return donor.PlayerId == Qivas::FireAuthId() && donor.Count >= request.MaxDonationPerPlayer;
  });
}

void ChatMessageUI::DisappearChatMsg(int given, int asked) {
  if (given < asked) return;
  // Hiding comes first because ChatUI enters a new row in its table only after SetData, so a
  // request that arrives full can't be found there by its id yet.
  gameObject->SetActive(false);
  if (ClanUIController::HasInstance()) ClanUIController::Instance()->DeleteMessageFromChat(mChat->MessageId);
}

// Lives that there is no room for stay in the row.
void ChatMessageUI::ClaimReward() {
  const ClanChat::ChatGiftRequestData& request = *mChat->GiftRequestData;
  if (!ChatManager::HasInstance()) return DisappearChatMsg(request.Count, request.MaxCount);
  const int given = ChatManager::Instance()->GetAvailableGiftCount(mChat->MessageId, request.Count);
  if (given <= 0) return;
  // Lives that are due are added before the room is counted, or the room would come out too large.
  LifeTimer::GiveDueLifes();
  const int room = ItemManager::CapOfLife() - ItemManager::Instance()->GetLife();
  if (room <= 0) return QivToast::Instance()->Show(TextStrings::Get(Localization::ID_LIFE_FULL));
  // With 3 lives to claim and room for 2, 2 are taken. OnGiftClaimed records them, so the next tap
  // finds 1 left, and the button stays on for it.
  const int lives = std::min(given, room);
  ClanManager::Instance()->GiftClaimedFromChat(GetGiftType(request.RequestItem), lives);
  QivFirebaseAnalytics::SendClaimInChatEvent();
  ChatManager::Instance()->OnGiftClaimed(mChat->MessageId, lives);
  if (lives < given) return;
  EnableClaimButton(false);
  // A request that isn't full yet stays with its button off, ready for further gifts.
  DisappearChatMsg(request.Count, request.MaxCount);
}

// Giving costs nothing. The donor's reward doesn't depend on the row, which goes when his gift fills the request.
void ChatMessageUI::DonateRequest() {
  // The exchange sets the flag and turns away a second tap in one step. Without a ChatManager it
  // isn't reached, so the flag can't get stuck.
  if (!ChatManager::HasInstance() || std::exchange(isGiving, true)) return;
  EnableHelpButton(false);
  const auto ended = [row = Ref<ChatMessageUI>(this)](bool isGiven) {
    if (row) {
      row->isGiving = false;
      // The success flag is told last, after OnHelpReceived was raised. A listener that updates
      // this row has by then put in the donor list that is checked here.
      row->EnableHelpButton(row->CanGiveDonation());
    }
    if (!isGiven) return;
    GiftManager::Instance()->GiveGift(MakeShared<GiftReward>(GiftType::GEMS, DONOR_GEMS, ReasonLabel::ClanDonation));
    QivFirebaseAnalytics::SendGiveHelpInChatEvent();
  };
  ChatManager::Instance()->SendGiftDonationMessage(mChat->MessageId, ended, &OnGiftDonationMessageCallBack);
}

// It is static, so the news of a gift still goes out when the row that sent it is gone.
void ChatMessageUI::OnGiftDonationMessageCallBack(const ClanChats& messages) {
  if (ChatManager::HasInstance()) ChatManager::Instance()->OnHelpReceived.Raise(messages);
}

void ChatMessageUI::EnableClaimButton(bool on) { ClaimBtn->interactable = on; }
void ChatMessageUI::EnableHelpButton(bool on) { HelpBtn->interactable = on; }

GiftType ChatMessageUI::GetGiftType(CLAN_GIFT_TYPE gift) {
  return gift == CLAN_GIFT_TYPE::Life ? GiftType::LIFE : GiftType::GEMS;
}

// --- requests to join

void ChatMessageUI::SetPlayerName(const std::string& name, const std::string& playerId) {
  UserName->Show(name);
  ReqPlayerId = playerId;
}

// The row goes without waiting for the answer. If the player still waits after a later look at the
// clan, ChatUI gives him a new row.
void ChatMessageUI::AcceptRequest() {
  const Ref<ClanManager> clans = ClanManager::Instance();
  clans->SendRequestToChangePlayerRoleClan(clans->MyClanId(), ReqPlayerId, CLAN_PLAYER_ROLE::Member);
  DeleteOlderMsg();
}

void ChatMessageUI::DeclineRequest() {
  ClanManager::Instance()->SendRequestToDeclinePlayer(ReqPlayerId);
  DeleteOlderMsg();
}

// The rows below move up, under a finger that may tap twice.
void ChatMessageUI::DeleteOlderMsg() {
  // The buttons of the whole list are rested, not just those of this row.
  for (const Ref<Button>& button : gameObject->Parent()->GetAllBelow<Button>()) button->Rest(0.5);
  gameObject->SetActive(false);
  gameObject->Destroy();
}
