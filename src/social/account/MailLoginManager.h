#pragma once

#include "core/QivSingleton.h"

// A mail login under way. It is stored sealed, and only until the account has the address.
struct MailLogin {
  int loginAttempt = 0;  // starts of the game at which it was taken up again
  std::string email, otp;
  std::string authToken;  // the secret that the backend gives for the right code
  bool isNewLogin = false;
  static void Describe(Members<MailLogin>& members);
};

// The backend mails a code to the player's address and gives the password of that address's account for it.
class MailLoginManager : public QivSingleton<MailLoginManager> {
 public:
  using Failed = Action<const std::string&>;

  static constexpr const char* mailLoginPPKey = "MailLoginKey";
  static constexpr int MOST_ATTEMPTS = 4;

  static inline Static<Event<>> OnLoginCompleted, OnLogout;

  // None also when it can't be opened.
  static Shared<MailLogin> ReadStoredLogin();
  bool IsValidLogin() const;

  // One of the two callbacks always runs.
  void SendOtpAPI(const std::string& email, const Failed& failed, const Action<>& succeeded);
  void ValidateOtpUserAPI(const std::string& email, const std::string& otp, const Failed& failed,
                          const Action<>& succeeded);
  // Calls back at once, and only when a code for this very address has been accepted.
  void GetSecretKeyAPI(const std::string& email, const Action<const std::string&>& found) const;
  void CheckMailLoginCompleted();
  void SaveMailLoginData() const;
  void DeleteMailLoginSaveData();
  void Logout();

 private:
  using Answered = std::function<void(bool success, const std::string& text)>;

  void OnStarted() override;
  Task<> Post(std::string endpoint, std::string json, Answered answered);
  Task<> WatchCompletion();

  MailLogin mailLogin;
  TaskHandle MailLoginCompletedCor;
};
