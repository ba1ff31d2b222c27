/*
 * Plays the account service on a SharedFile that holds the accounts and the people whose tokens
 * count. The requests hand Ask a piece of work that runs when the request ends: its changes are
 * committed if it returns, and an AuthError that it throws becomes the error of the outcome. A
 * user in the outcome becomes the current one before the caller hears of it. The device itself
 * remembers just this user's id and the name of the world he belongs to, which FindUser restores
 * before the first work runs.
 */
#include "services/accounts/LocalAuthentication.h"

#include "engine/base/Crypto.h"
#include "engine/net/Reachability.h"
#include "services/accounts/People.h"
#include "services/shared/SharedFile.h"

STAND_IN(Authentication, LocalAuthentication);

namespace {

using AuthUser = Authentication::User;

// An account holds "email", "name" and, under "logins", whose each of its logins is: for a network the person's id, for
// an address the digest of its password.
struct Claim {
  std::string provider, proof, email, name;
  bool IsMail() const { return provider == Authentication::EMAIL; }
};

// Turns a credential into what accounts store. A network's token must belong to a known person; an
// address and password are only brought into form here, and whether they fit an account is for the
// caller to find out.
Claim Verified(const SharedFile& file, const Authentication::Credential& credential) {
  if (credential.secret.empty()) throw AuthError::InvalidCredential;
  if (credential.provider == Authentication::EMAIL) {
    return {credential.provider, Crypto::Hex(Crypto::Sha256(credential.secret)), LowerCase(credential.email), ""};
  }
  const auto person = People::OwnerOf(file, credential.provider, credential.secret);
  if (!person) throw AuthError::InvalidCredential;
  return {credential.provider, person->id, person->email, person->Name()};
}

std::string AccountWith(const SharedFile& file, const std::function<bool(const Json&)>& isIt) {
  for (const auto& [id, account] : file.All("account")) {
    if (isIt(account)) return id;
  }
  return {};
}

std::string AccountWith(const SharedFile& file, const Claim& claim) {
  return AccountWith(file, [&](const Json& account) {
    // A person's id settles it for a network. Two accounts may have the same password and so the
    // same digest, which is why a mail login has to match the address as well.
    return TextOf(*account.Find("logins"), claim.provider) == claim.proof &&
           (!claim.IsMail() || TextOf(account, "email") == claim.email);
  });
}

// Null when there is no such account, which is how callers notice that a remembered or linked user
// is gone.
Shared<const AuthUser> ReadUser(const SharedFile& file, const std::string& id) {
  const Json account = file.Get("account", id);
  if (account.IsNull()) return nullptr;
  AuthUser user{id, TextOf(account, "email"), TextOf(account, "name"), {}};
  for (const auto& [provider, proof] : account.Find("logins")->Entries()) user.providers.push_back(provider);
  return std::make_shared<const AuthUser>(std::move(user));
}

// Made once for each shared file, as 16 hex digits. Account ids are counted, so "user-1" can exist
// in two worlds; the name tells them apart.
std::string NameOfWorld(SharedFile& file) {
  if (file.Get("world", "name").IsNull()) file.Put("world", "name", Crypto::Hex(Crypto::RandomBytes(8)));
  return file.Get("world", "name").AsText();
}

std::string NewAccount(SharedFile& file) {
  std::string id = "user-" + std::to_string(file.NextId("account"));
  file.Put("account", id, Json::Members{{"logins", Json::EmptyObject()}});
  return id;
}

Authentication::Outcome AddLogin(SharedFile& file, const std::string& id, const Claim& claim) {
  Json account = file.Get("account", id);
  account["logins"][claim.provider] = claim.proof;
  // A mail login sets the account's address, since AccountWith compares it at the next sign-in. A
  // network only fills in an address or name that is still empty.
  if (claim.IsMail() || TextOf(account, "email").empty()) account["email"] = claim.email;
  if (TextOf(account, "name").empty()) account["name"] = claim.name;
  file.Put("account", id, account);
  return {.user = ReadUser(file, id)};
}

}  // namespace

LocalAuthentication::LocalAuthentication() : StandIn("Authentication") {
  AnswerOnWorker();
  SharedFile::TryBriefly([this] { FindUser(); });  // else the first request does it
}

void LocalAuthentication::FindUser() {
  if (isUserFound) return;
  Kept kept;
  Recall(kept);
  SharedFile file;
  world = NameOfWorld(file);
  // A user remembered from another world is dropped, even if an account here has the same id. A
  // record without a world is taken as it is.
  const auto user = kept.world == world || kept.world.empty() ? ReadUser(file, kept.userId) : nullptr;
  file.Commit();
  // Set only after the commit, so that a failure before it leaves the search to the next request.
  isUserFound = true;
  SetUser(user);
}

std::string LocalAuthentication::AccountOf(const SharedFile& file, const std::string& email) {
  // Accounts without an address have an empty one too, and would be found by it.
  if (email.empty()) return {};
  return AccountWith(file, [&](const Json& account) { return TextOf(account, "email") == LowerCase(email); });
}

Shared<const AuthUser> LocalAuthentication::CurrentUser() {
  const std::lock_guard lock(userGuard);
  return current;
}

void LocalAuthentication::SetUser(const Shared<const User>& user) {
  const auto idOf = [](const Shared<const User>& one) { return one ? one->id : ""; };
  {
    const std::lock_guard lock(userGuard);
    // Only the id counts as a change. After a new login on the same account the fresh user is
    // stored, but nothing is written and no event raised.
    if (idOf(std::exchange(current, user)) == idOf(user)) return;
    Remember(Kept{idOf(user), world});
  }
  // Raised outside the lock, since handlers may well ask for CurrentUser, which takes it.
  StateChanged.Raise();
}

// Whether a scripted outcome or a missing network answers is settled when the request is made, not
// when it ends. Such an outcome goes straight to the caller: no work runs and the current user
// stays.
void LocalAuthentication::Ask(const std::string& request, std::function<Outcome(SharedFile&)> work, Done done) {
  Record(request);
  std::optional<Outcome> scripted;
  if (!nextOutcomes.empty()) {
    scripted = nextOutcomes.front();
    nextOutcomes.pop_front();
  } else if (Reachability::Get() == NetworkKind::None) {
    scripted = {.error = AuthError::Unreachable};
  }
  Begin(request, 0.2, [=, this] {
    if (scripted) return done(*scripted);
    FindUser();
    Outcome outcome;
    try {
      SharedFile file;
      outcome = work(file);
      file.Commit();
    } catch (AuthError error) {
      outcome.error = error;
    }
    if (outcome.user) SetUser(outcome.user);
    done(outcome);
  });
}

void LocalAuthentication::SignOut() {
  Record("SignOut");
  SetUser(nullptr);
}

void LocalAuthentication::SignInAnonymously(Done done) {
  // Who was found or has signed in since then stays, whatever his logins.
  const auto work = [this, before = CurrentUser()](SharedFile& file) -> Outcome {
    const auto user = CurrentUser();
    // With nobody there, a new account is made. A user without logins stays. One with logins stays
    // only if he was not yet current at the call; otherwise he makes way for a new account.
    const bool stays = user && (user->providers.empty() || user != before);
    return {.user = stays ? user : ReadUser(file, NewAccount(file))};
  };
  Ask("SignInAnonymously", work, std::move(done));
}

void LocalAuthentication::Link(const Credential& credential, Done done) {
  // The login goes to whoever was current at the call, even if another user has signed in before
  // the work runs. He is read again because his account may have changed or gone since.
  const auto work = [credential, linked = CurrentUser()](SharedFile& file) {
    const Claim claim = Verified(file, credential);
    const auto user = linked ? ReadUser(file, linked->id) : nullptr;
    if (!user) throw AuthError::NoSuchUser;
    if (user->providers.Contains(claim.provider)) throw AuthError::ProviderLinkedBefore;
    if (!claim.IsMail() && !AccountWith(file, claim).empty()) throw AuthError::CredentialOfAnotherAccount;
    const std::string owner = AccountOf(file, claim.email);
    // The address may be the account's own: a mail login can join a network login that brought the
    // same address.
    if (!owner.empty() && owner != user->id) throw AuthError::EmailAlreadyInUse;
    return AddLogin(file, user->id, claim);
  };
  Ask("Link", work, std::move(done));
}

void LocalAuthentication::SignIn(const Credential& credential, Done done) {
  const auto work = [credential](SharedFile& file) -> Outcome {
    const Claim claim = Verified(file, credential);
    // A known login wins before addresses are compared. After that a mail login can only fail,
    // while a network login with a free address gets a new account.
    if (const std::string id = AccountWith(file, claim); !id.empty()) return {.user = ReadUser(file, id)};
    const bool isTaken = !AccountOf(file, claim.email).empty();
    if (claim.IsMail()) throw isTaken ? AuthError::WrongPassword : AuthError::NoSuchUser;
    if (isTaken) throw AuthError::AccountExistsWithDifferentCredentials;
    return AddLogin(file, NewAccount(file), claim);
  };
  Ask("SignIn", work, std::move(done));
}

void LocalAuthentication::CreateUser(const std::string& email, const std::string& password, Done done) {
  const auto work = [email, password](SharedFile& file) {
    // Asked before the account is made, as the new one must be the only one with this address.
    if (!AccountOf(file, email).empty()) throw AuthError::EmailAlreadyInUse;
    return AddLogin(file, NewAccount(file), Verified(file, {EMAIL, password, email}));
  };
  Ask("CreateUser", work, std::move(done));
}

void LocalAuthentication::FetchProviders(const std::string& email, Done done) {
  const auto work = [email](SharedFile& file) -> Outcome {
    // An address without an account gives an empty list, not an error.
    const auto user = ReadUser(file, AccountOf(file, email));
    return {.providers = user ? user->providers : List<std::string>()};
  };
  Ask("FetchProviders", work, std::move(done));
}

void LocalAuthentication::DeleteUser(Done done) {
  const auto work = [user = CurrentUser()](SharedFile& file) {
    if (!user) throw AuthError::NoSuchUser;
    file.Delete("account", user->id);
    return Outcome();
  };
  Ask("DeleteUser", work, std::move(done));
}
