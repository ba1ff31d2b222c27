#pragma once

#include "clans/chat/ChatRecords.h"
#include "core/QivUpdateManager.h"

class ChatMessageUI;
class Image;
class InputField;
class PlayerText;
class QivText;
class ScrollView;
class SystemKeyboard;

// Somebody who waits to be let into the clan.
struct RequestedPlayer {
  std::string Name;
  std::string PlayerId;
};

// The chat of the player's clan, where he also asks for lives, gives and claims them, and lets newcomers in. Its rows
// stay while it is closed: a later list only adds what is new and brings the requests up to date.
class ChatUI : public QivUpdater {
 public:
  static void Describe(Members<ChatUI>& members);

  // The rows to copy.
  Ref<GameObject> MessageObjOther, MessageObjMe, ReceiveDonationObj, SendRequestObj;
  Ref<GameObject> MemberJoinObj, MemberLeftObj, RollChangeObj, JoinClanRequest;
  Ref<Image> ClanIcon;
  Ref<PlayerText> ClanName;
  Ref<GameObject> RequestObj, RequestCoolDownObj;
  Ref<QivText> TimerTxt;
  Ref<ScrollView> scrollView;
  Ref<GameObject> scrollContent;
  // A keyboard with real keys has no display, so the screen shows its line.
  Ref<GameObject> keyboardBar;
  Ref<PlayerText> keyboardLine;
  Ref<GameObject> MessageBox;
  Ref<::InputField> InputField;

  void Show();
  void Close();
  const std::string& ShownClanId() const { return shownClanId; }
  void SetClanChatHeader(const Shared<ClanInfo>& clan);
  void ShowClanDetailsUI();

  void OnChatBtnClick() { OpenKeyboard(); }
  void OnSendBtnClick();
  void CloseKeyboard();
  void OnSendMsgFromEditor(int);
  void OnCancelMsgFromEditor() { MessageBox->SetActive(false); }
  void SendGiftRequest();

  void CloudMessagesReceived(const ClanChats& messages);
  void HelpRecieved(const ClanChats& messages) { StartTask(AddPlayersToScroll(messages)); }
  void DeleteMessageFromChat(const std::string& messageId);
  void DeletePreviousChat();

 private:
  static constexpr const char* GIFT_REQUEST_TIMER_KEY = "ChatUI.IsGiftRequestOpen";
  static constexpr float EXPIRE_DURATION_HOUR = 8;
  static constexpr int LONGEST_MESSAGE = 160;
  static constexpr float SECONDS_BETWEEN_LOOKS = 60;

  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;
  void QivUpdate() override;

  void OpenKeyboard();
  void Send(const std::string& message);
  void PutBack(const std::string& message);
  void OnSendGiftRequestCallBack(const std::string& messageId, const ClanChats& messages);
  void GiftRequestButtonStatus(bool whenNeverAsked);
  void SetRequestButton();

  void OnSent(const ClanChats& messages);
  void LookForJoinRequests();
  void OnMembersTold();
  Task<> AddPlayersToScroll(ClanChats messages);
  Task<> ScrollDown();
  bool ShowMessage(const Shared<ClanChat>& message);
  Ref<GameObject> RowFor(const ClanChat& message) const;
  bool ShowJoinRequests();

  Shared<SystemKeyboard> keyboard;
  std::string InputMessage;
  List<std::string> unsentMessages;  // the first stands in the field when it opens again
  bool sendingMessage = false;
  ClanChats CloudMessages;
  std::string shownClanId;
  Dictionary<std::string, Ref<ChatMessageUI>> messagesInChat;
  Dictionary<std::string, Ref<ChatMessageUI>> requestMessages;  // by who asks; none when he was answered
  List<std::string> newRequests;                                // of those, whose row the player hasn't seen before
  bool IsGiftRequestOpen = true;
};
