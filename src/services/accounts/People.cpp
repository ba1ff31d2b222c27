/*
 * Lets the player pick one of the people and vouches for that choice with tokens. MakeToken files
 * the person's index in the shared file, and OwnerOf finds it again for services that are handed
 * the token.
 */
#include "services/accounts/People.h"

#include "engine/app/App.h"
#include "engine/base/Crypto.h"
#include "engine/ui/Cover.h"
#include "services/Services.h"
#include "services/shared/SharedFile.h"
#include "services/web/WebServers.h"

namespace {

// The file gets a hash in place of the token, and the network in the key keeps a token from
// counting at another one.
std::string TokenKey(const std::string& network, const std::string& token) {
  return network + "/" + Crypto::Hex(Crypto::Sha256(token));
}

}  // namespace

std::string Person::PictureSite() { return Service<WebServers>::Get()->DataSite() + "/people/"; }

void People::Choose(const std::string& title, int unseen, std::function<void(int)> chosen) {
  if (!App::HasWindow()) return chosen(unseen);
  Cover cover{title, "Who are you?", {}};
  for (const Person& person : all) cover.buttons.push_back(person.Name());
  cover.buttons.push_back("Cancel");
  // Buttons follow the order of the people, so with three of them Cancel is 3 and becomes nobody.
  Cover::Show(cover, [chosen](int button) { chosen(button < std::ssize(all) ? button : nobody); });
}

std::string People::MakeToken(const std::string& network, int person) {
  std::string token = Crypto::Hex(Crypto::RandomBytes(16));
  SharedFile file;
  file.Put("token", TokenKey(network, token), person);
  file.Commit();
  return token;
}

std::optional<Person> People::OwnerOf(const SharedFile& file, const std::string& network, const std::string& token) {
  const Json person = file.Get("token", TokenKey(network, token));
  if (person.IsNull()) return {};
  return all.at(static_cast<size_t>(person.AsInt64()));
}
