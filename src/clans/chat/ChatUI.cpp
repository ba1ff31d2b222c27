/*
 * Shows the clan's chat as a scrolling list of rows and takes in what the player writes or asks
 * for. Lists from ChatManager arrive in CloudMessagesReceived, and AddPlayersToScroll makes a row
 * for each message whose id isn't in messagesInChat yet. Join requests come from the clan's member
 * list instead and are tracked by player in requestMessages, where a key with an empty row means
 * that the request was answered. Writing runs through the system keyboard, which is polled in
 * QivUpdate; lines that fail to go out wait in unsentMessages.
 */
#include "clans/chat/ChatUI.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "backend/Qivas.h"
#include "clans/ClanChangeNotifier.h"
#include "clans/ClanConstants.h"
#include "clans/ClanManager.h"
#include "clans/chat/ChatManager.h"
#include "clans/chat/ChatMessageUI.h"
#include "clans/ui/ClanAssetsHandler.h"
#include "clans/ui/ClanLists.h"
#include "clans/ui/ClanUIController.h"
#include "clans/ui/PlayerText.h"
#include "core/helpers/QivExtensions.h"
#include "core/time/QivEventManager.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/world/Tween.h"
#include "events/timed/Countdown.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/popups/MakePopup.h"

COMPONENT(ChatUI, Component) {
  FIELDS(MessageObjOther, MessageObjMe, ReceiveDonationObj, SendRequestObj, MemberJoinObj, MemberLeftObj, RollChangeObj,
         JoinClanRequest, ClanIcon, ClanName, RequestObj, RequestCoolDownObj, TimerTxt, scrollView, scrollContent,
         keyboardBar, keyboardLine, MessageBox, InputField);
  OPERATIONS(ShowClanDetailsUI, OnChatBtnClick, OnSendBtnClick, CloseKeyboard, OnSendMsgFromEditor,
             OnCancelMsgFromEditor, SendGiftRequest);
}

// Each subscription here needs its twin in OnDisabled, or a hidden screen would go on reacting to
// the clan.
void ChatUI::OnEnabled() {
  QivUpdater::OnEnabled();
  ChatManager::Instance()->OnHelpReceived.AddOnce(this, &ChatUI::HelpRecieved);
  ClanChangeNotifier::SubscribeToClanInfoChangeEvent({this, &ChatUI::SetClanChatHeader});
  ClanChangeNotifier::SubscribeToClanLeaveEvent({this, &ChatUI::DeletePreviousChat});
  ClanChangeNotifier::SubscribeToMembershipEvent({this, &ChatUI::OnMembersTold});
  ClanChangeNotifier::SubscribeToRefusalEvent({this, &ChatUI::LookForJoinRequests});
}

// A line that was confirmed is still sent at the next opening; nobody types into one that he can't see.
void ChatUI::OnDisabled() {
  QivUpdater::OnDisabled();
  if (ChatManager::HasInstance()) ChatManager::Instance()->OnHelpReceived.Remove(this, &ChatUI::HelpRecieved);
  ClanChangeNotifier::UnsubscribeFromClanInfoChangeEvent({this, &ChatUI::SetClanChatHeader});
  ClanChangeNotifier::UnsubscribeFromClanLeaveEvent({this, &ChatUI::DeletePreviousChat});
  ClanChangeNotifier::UnsubscribeFromMembershipEvent({this, &ChatUI::OnMembersTold});
  ClanChangeNotifier::UnsubscribeFromRefusalEvent({this, &ChatUI::LookForJoinRequests});
  if (keyboard && keyboard->IsActive()) CloseKeyboard();
  // Requests that were listed while the screen was open count as seen from now on.
  newRequests.clear();
}

void ChatUI::Show() {
  const Ref<ClanManager> clans = ClanManager::Instance();
  // Who was thrown out has never left, and still has the old clan's rows.
  if (std::exchange(shownClanId, clans->MyClanId()) != clans->MyClanId()) DeletePreviousChat();
  // This comes after the clan check, so the rest of the method works with rows of the present clan
  // only.
  GiftRequestButtonStatus(true);
  SetClanChatHeader(clans->MyClanInfo());
  gameObject->Get<PlaneTweener>()->Show();
  const Ref<ChatManager> chat = ChatManager::Instance();
  // Members are looked up under the same gap as the chat. The question has to come before the
  // fetch, whose answer sets the time that it goes by.
  if (chat->CanFetchNewMessages(SECONDS_BETWEEN_LOOKS)) LookForJoinRequests();
  // The callback may run at once with kept messages, some of them perhaps from the old clan.
  // AddPlayersToScroll sorts those out by shownClanId, which must be up to date by now.
  chat->FetchMessagesFromServer({this, &ChatUI::CloudMessagesReceived}, SECONDS_BETWEEN_LOOKS);
}

void ChatUI::Close() { gameObject->Get<PlaneTweener>()->CloseDisable(); }

void ChatUI::SetClanChatHeader(const Shared<ClanInfo>& clan) {
  // Without clan data the header keeps what it showed last.
  if (!clan) return;
  ClanName->Show(clan->Name);
  ClanIcon->sprite = ClanAssetsHandler::Instance()->GetClanIconSpriteID(clan->IconId);
}

void ChatUI::ShowClanDetailsUI() {
  CloseKeyboard();
  if (const auto clan = ClanManager::Instance()->MyClanInfo()) ClanUIController::Instance()->ShowClanInfoUI(clan);
}

void ChatUI::QivUpdate() {
  if (keyboard && keyboard->IsDone()) {
    // Either way CloseKeyboard lets go of the keyboard, so one line is handled once.
    sendingMessage ? OnSendBtnClick() : CloseKeyboard();
  }
  // While the wait runs this looks again at every update, so the button comes back by itself when
  // the time is over.
  if (!IsGiftRequestOpen) GiftRequestButtonStatus(true);
}

// --- writing

void ChatUI::OpenKeyboard() {
  // Lines that wait stay in the queue while another is being written.
  if (keyboard && keyboard->IsActive()) return;
  std::string line;
  if (!unsentMessages.empty()) {
    line = unsentMessages.front();
    // The line now lives in the keyboard alone. If sending fails again, PutBack queues it anew at
    // the end.
    unsentMessages.erase(unsentMessages.begin());
  }
  keyboard = SystemKeyboard::Open(line, LONGEST_MESSAGE);
  sendingMessage = true;
  keyboardBar->SetActive(true);
  keyboardLine->Show("|");
}

void ChatUI::OnFrame() {
  if (!keyboard) return;
  InputMessage = keyboard->Text();
  // The caret is drawn into a copy: "hi" with the caret at byte 1 shows as "h|i", while
  // InputMessage stays "hi" for sending.
  keyboardLine->Show(std::string(InputMessage).insert(keyboard->CaretByte(), "|"));
}

void ChatUI::OnSendBtnClick() {
  // The text is read again because keys may have been pressed since the last frame.
  if (keyboard) InputMessage = keyboard->Text();
  // Trimming only decides whether there is anything to send; the message keeps its spaces. It must
  // be sent before CloseKeyboard, which clears InputMessage.
  if (!Trimmed(InputMessage).empty()) Send(InputMessage);
  CloseKeyboard();
  // The next line that failed is offered right after this one.
  if (!unsentMessages.empty()) OpenKeyboard();
}

void ChatUI::Send(const std::string& message) {
  // The failure handler holds its own copy of the text, since the caller clears InputMessage long
  // before an answer can be counted on. It also checks that the screen still exists.
  ChatManager::Instance()->SendTextMessage(message, {this, &ChatUI::OnSent}, [screen = Ref<ChatUI>(this), message] {
    if (screen) screen->PutBack(message);
  });
}

// It takes the keys from nothing that the player is writing meanwhile.
void ChatUI::PutBack(const std::string& message) {
  unsentMessages.push_back(message);
  // On a hidden or covered page the line stays queued until the keyboard is next opened.
  if (gameObject->IsActiveInTree() && !ClanUIController::Instance()->IsPageCovered()) OpenKeyboard();
}

void ChatUI::CloseKeyboard() {
  // May be called with no keyboard open. What was typed and not sent is dropped.
  sendingMessage = false;
  InputMessage.clear();
  keyboard = nullptr;
  if (keyboardBar) keyboardBar->SetActive(false);
}

void ChatUI::OnSendMsgFromEditor(int) {
  if (InputField->Text().empty()) return;
  Send(InputField->Text());
}

// --- asking for lives

// The wait begins also when the screen has gone meanwhile.
void ChatUI::SendGiftRequest() {
  ChatManager::Instance()->SendGiftRequestMessage([screen = Ref<ChatUI>(this)](std::string id, ClanChats messages) {
    // In test mode the wait is 2 / 60 of an hour, which is two minutes.
    const float hours = ClanConstants::IsClanTestOn() ? 2 / 60.0f : EXPIRE_DURATION_HOUR;
    // The wait must be registered before the screen is told, because the button's state and the
    // countdown are read from it.
    QivEventManager::Instance()->ResetRegisterEventHours(GIFT_REQUEST_TIMER_KEY, hours);
    if (screen) screen->OnSendGiftRequestCallBack(id, messages);
    QivFirebaseAnalytics::SendGiftRequestInChatEvent();
  });
}

void ChatUI::OnSendGiftRequestCallBack(const std::string& messageId, const ClanChats& messages) {
  GiftRequestButtonStatus(false);
  // If the new request has the id of an older one, the old row would merely be updated in its
  // place. With it gone, OnSent finds the id unknown and puts a fresh row at the end.
  DeleteMessageFromChat(messageId);
  OnSent(messages);
}

void ChatUI::GiftRequestButtonStatus(bool whenNeverAsked) {
  // The flag must be set before SetRequestButton, which reads it. `whenNeverAsked` is handed on as
  // the answer for a wait that was never registered.
  IsGiftRequestOpen = QivEventManager::Instance()->IsReady(GIFT_REQUEST_TIMER_KEY, whenNeverAsked);
  SetRequestButton();
  if (!IsGiftRequestOpen) {
    Countdown::Show(TimerTxt, QivEventManager::Instance()->GetTimeRemaining(GIFT_REQUEST_TIMER_KEY));
  }
}

void ChatUI::SetRequestButton() {
  QivExtensions::SafeSetActive(RequestObj, IsGiftRequestOpen);
  QivExtensions::SafeSetActive(RequestCoolDownObj, !IsGiftRequestOpen);
}

// --- the list

void ChatUI::CloudMessagesReceived(const ClanChats& messages) {
  CloudMessages = messages;
  // A hidden screen makes no rows. ChatManager keeps the messages and hands them over again at the
  // next Show.
  if (gameObject->IsActiveInTree()) StartTask(AddPlayersToScroll(messages));
}

// What the player has sent stands last, and whoever waits above it is no longer new to him. It stays where it is when
// another answer was faster and has shown it already.
void ChatUI::OnSent(const ClanChats& messages) {
  const std::string sentId = messages.empty() ? "" : messages.back()->MessageId;
  // This has to be asked before the messages are passed on, since that adds the missing rows.
  const bool isShown = messagesInChat.Contains(sentId);
  CloudMessagesReceived(messages);
  if (isShown) return;
  // Relies on AddPlayersToScroll making all its rows before its first co_await, so that the new
  // row can be found here.
  if (const Ref<ChatMessageUI> sent = messagesInChat.Get(sentId)) sent->gameObject->SetLastSibling();
  newRequests.clear();
}

// Who was answered by now and waits all the same has asked anew, or the answer was lost or refused.
void ChatUI::LookForJoinRequests() {
  if (!ClanManager::Instance()->CanEditClan()) return;
  // The answered players are noted before the fetch. Somebody answered while it is under way may
  // still be listed as waiting in what it brings, and must not get a row for that.
  List<std::string> answered;
  for (const auto& [playerId, row] : requestMessages) {
    if (!row) answered.push_back(playerId);
  }
  ClanManager::Instance()->FetchMyClanData([screen = Ref<ChatUI>(this), answered] {
    if (!screen) return;
    for (const std::string& playerId : answered) {
      // Looks once more, because a player may have got a new row in the meantime.
      if (!screen->requestMessages.Get(playerId)) screen->requestMessages.Remove(playerId);
    }
  });
}

void ChatUI::OnMembersTold() {
  if (ShowJoinRequests()) StartTask(ScrollDown());
}

void ChatUI::DeleteMessageFromChat(const std::string& messageId) {
  const Ref<ChatMessageUI> row = messagesInChat.Get(messageId);
  // The id leaves the table together with the row, so the same message would get a new row if it
  // came again. An id that isn't known does nothing.
  messagesInChat.Remove(messageId);
  if (row) row->DeleteOlderMsg();
}

void ChatUI::DeletePreviousChat() {
  // Rows and tables go together: a table left full would pass for a chat already shown. The unsent
  // lines go too, because they were written to the old clan.
  DestroyRows(*scrollContent);
  messagesInChat.Clear();
  requestMessages.Clear();
  unsentMessages.clear();
}

namespace {

void RememberNamesIn(const ClanChats& messages) {
  const Ref<ClanManager> clans = ClanManager::Instance();
  // The names are gathered afresh from each list, and before any row is made, because
  // ChatMessageUI::SetName looks them up for writers who are no longer members.
  clans->ClearLeftPlayersInfo();
  for (const Shared<ClanChat>& message : messages) {
    if (message->Type == CHAT_TYPE::MemberJoin) {
      const auto& join = *message->MemberJoinData;
      clans->CachePlayerNames(join.MemberJoinPlayerId, ChatMessageUI::NameOf(join.MemberJoinPlayerData));
    } else if (message->Type == CHAT_TYPE::MemberLeft) {
      const auto& left = *message->MemberLeftData;
      clans->CachePlayerNames(left.MemberLeftPlayerId, ChatMessageUI::NameOf(left.MemberLeftPlayerData));
    }
  }
}

// That somebody has asked to join, or no longer does, is not announced.
bool IsAboutJoinRequest(const ClanChat& message) {
  constexpr auto pending = CLAN_PLAYER_ROLE::Pending;
  // A join as Pending is a request and is left out; a join as Member is announced.
  if (message.Type == CHAT_TYPE::MemberJoin) return message.MemberJoinData->Role == pending;
  return message.Type == CHAT_TYPE::MemberLeft && message.MemberLeftData->MemberLeftPlayerRole == pending;
}

// Only the leaders let somebody in.
List<RequestedPlayer> PendingPlayers() {
  List<RequestedPlayer> pending;
  const Ref<ClanManager> clans = ClanManager::Instance();
  if (!clans->CanEditClan()) return pending;
  for (const auto& [id, player] : clans->MyClanPlayers()) {
    if (clans->GetMyClanPlayerRole(id) != CLAN_PLAYER_ROLE::Pending) continue;
    pending.push_back({ChatMessageUI::NameOf(player->PlayerData), id});
  }
  // The chat is for more than these. Who has asked last is among them, also where the others are never answered.
  constexpr int most = ClanConstants::MAX_PLAYERS_IN_CLAN;
  // The end of the list is kept. If the limit were 50 and 60 people waited, the first 10 would be
  // dropped.
  if (pending.Count() > most) pending.erase(pending.begin(), pending.end() - most);
  return pending;
}

}  // namespace

Task<> ChatUI::AddPlayersToScroll(ClanChats messages) {
  // The list came by value, so this leaves the kept messages alone. A message without a clan id
  // passes, since there is nothing to compare.
  std::erase_if(messages, [this](const Shared<ClanChat>& message) {
    return !message->IsWhole() || (!message->ClanId.empty() && message->ClanId != shownClanId);
  });
  RememberNamesIn(messages);
  // Must be read before the loop below fills the table.
  const bool isFirstChat = messagesInChat.Count() == 0;
  bool hasNewLine = false;
  // The |= calls ShowMessage for each message, where a || would stop making rows after the first
  // new one.
  for (const Shared<ClanChat>& message : messages) hasNewLine |= ShowMessage(message);
  // ShowJoinRequests stands first for the same reason: behind a true hasNewLine it would be
  // skipped.
  const bool hasNewRow = ShowJoinRequests() || hasNewLine;
  // Whoever the player hasn't seen yet stands below what the others wrote meanwhile.
  for (const auto& [playerId, row] : requestMessages) {
    // In a first chat all requests go to the bottom. Later only the unseen ones do, and only when
    // a new line has pushed in below them.
    const bool isNew = isFirstChat || (hasNewLine && newRequests.Contains(playerId));
    if (row && isNew) row->gameObject->SetLastSibling();
  }
  // Without a new row the list stays where the player has scrolled it.
  if (hasNewRow) co_await ScrollDown();
}

// The rows move up, under a finger that may be on its way to let somebody in.
Task<> ChatUI::ScrollDown() {
  for (const auto& [playerId, row] : requestMessages) {
    if (!row) continue;
    for (const Ref<Button>& button : row->gameObject->GetAllBelow<Button>()) button->Rest(0.5);
  }
  // New rows get two frames to be laid out before the position is read.
  co_await EndOfFrame();
  co_await EndOfFrame();
  const auto scroll = [view = scrollView](float position) { view->SetVerticalPosition(position); };
  // Glides from the present position to 0, the lower end, in 0.2 seconds of real time.
  Tween::Value(scrollView->VerticalPosition(), 0, 0.2f, scroll, gameObject).RealTime();
}

// True when the message got a new row.
bool ChatUI::ShowMessage(const Shared<ClanChat>& message) {
  // These people get their rows from the member list, in ShowJoinRequests.
  if (IsAboutJoinRequest(*message)) return false;
  if (const Ref<ChatMessageUI> shown = messagesInChat.Get(message->MessageId)) {
    // A request is the one kind whose row follows later changes, such as new donors. If a list
    // holds the same id twice, the later state wins.
    if (message->Type == CHAT_TYPE::GiftRequest) shown->UpdateRequestMsgType(message);
    return false;
  }
  const Ref<GameObject> model = RowFor(*message);
  // Types without a template end here. They aren't entered in the table, so they are logged again
  // with each list that holds them.
  if (!model) {
    QivLog::Error("ChatUI.AddPlayersToScroll(): Chat object or scrollContent is null.");
    return false;
  }
  const Ref<ChatMessageUI> row = OpenPopup<ChatMessageUI>(model, scrollContent);
  row->SetData(message);
  messagesInChat.Set(message->MessageId, row);
  return true;
}

Ref<GameObject> ChatUI::RowFor(const ClanChat& message) const {
  // Must match the test in ChatMessageUI::SetRequestProgress, which uses only the claim button for
  // the player's own request and only the help button for others, as each template has only the
  // parts it needs.
  const bool isMine = message.PlayerId == Qivas::FireAuthId();
  switch (message.Type) {
    case CHAT_TYPE::Text:
      return isMine ? MessageObjMe : MessageObjOther;
    case CHAT_TYPE::GiftRequest:
      return isMine ? SendRequestObj : ReceiveDonationObj;
    case CHAT_TYPE::GiftDonation:
      return ReceiveDonationObj;
    case CHAT_TYPE::MemberJoin:
      return MemberJoinObj;
    case CHAT_TYPE::MemberLeft:
      return MemberLeftObj;
    case CHAT_TYPE::RoleChange:
      return RollChangeObj;
    default:
      return nullptr;
  }
}

// True when somebody got a new row. Those go whom another leader has answered meanwhile. Whoever was answered gets none
// again, since what was asked before may still tell that he waits.
bool ChatUI::ShowJoinRequests() {
  const List<RequestedPlayer> pending = PendingPlayers();
  for (const auto& [playerId, row] : requestMessages) {
    // The key stays when the row goes, so the player counts as answered until LookForJoinRequests
    // forgets him.
    if (row && std::ranges::count(pending, playerId, &RequestedPlayer::PlayerId) == 0) row->DeleteOlderMsg();
  }
  const int before = requestMessages.Count();
  for (const RequestedPlayer& player : pending) {
    // Asks for the key and not for the row, because an empty row stands for an answered request.
    if (requestMessages.Contains(player.PlayerId)) continue;
    const Ref<ChatMessageUI> row = OpenPopup<ChatMessageUI>(JoinClanRequest, scrollContent);
    row->SetPlayerName(player.Name, player.PlayerId);
    requestMessages.Set(player.PlayerId, row);
    newRequests.push_back(player.PlayerId);
  }
  // The loop above removes no keys, so a higher count can only come from new rows.
  return requestMessages.Count() > before;
}
