#include "social/account/RecordOwner.h"

#include "backend/cloud/QivasScoreManager.h"
#include "core/storage/StoredValue.h"
#include "social/account/QivFireAuthManager.h"

namespace {

constexpr const char* ownerKey = "RecordOwner.Owner";
constexpr StoredValue<bool> isSignedOut{"RecordOwner.HasSignedOut", false};

// Earlier versions kept only the owner of the scores.
std::string Owner() {
  return Preferences::GetText(ownerKey, Preferences::GetText(QivasScoreManager::MY_SCORE_MAP_OWNER_KEY));
}

// An anonymous account owns nothing, whatever the cloud tells of it.
std::string SignedInAccount() {
  const bool hasLogin = QivFireAuthManager::HasInstance() && QivFireAuthManager::Instance()->IsAuthLoggedIn();
  return hasLogin ? QivFireAuthManager::Instance()->UserId() : "";
}

}  // namespace

bool RecordOwner::AwaitsChange() {
  const std::string account = SignedInAccount(), owner = Owner();
  return isSignedOut && !account.empty() && !owner.empty() && account != owner;
}

// Who is back may add another login at once, and takes everything along to that.
void RecordOwner::SignedIn() {
  if (SignedInAccount() == Owner()) isSignedOut = false;
}

bool RecordOwner::HasSignedOut() { return isSignedOut; }

void RecordOwner::SignedOut() { isSignedOut = true; }

// Earlier versions didn't note a logout.
void RecordOwner::StartedWithoutLogin(const std::string& account) {
  if (!Owner().empty() && Owner() != account) isSignedOut = true;
}

void RecordOwner::RecordCame(bool isNewAccount) {
  const std::string owner = SignedInAccount(), former = Owner();
  if (owner.empty()) return;
  const bool isSomebodyElse = AwaitsChange();
  Preferences::SetText(ownerKey, owner);
  isSignedOut = false;
  if (isSomebodyElse) Changed->Raise({former, owner, isNewAccount});
}
