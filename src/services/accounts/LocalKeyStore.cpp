#include <filesystem>

#include "engine/base/Crypto.h"
#include "engine/storage/Files.h"
#include "services/Services.h"
#include "services/accounts/KeyStore.h"

namespace {

// A file in a folder that only this machine's user can open.
class LocalKeyStore : public KeyStore {
 public:
  std::string Key() override {
    const std::string folder = Files::PersistentFolder() + "/services/keys", file = folder + "/game.key";
    if (!Files::Exists(file)) {
      Files::MakeFolder(folder);
      std::filesystem::permissions(folder, std::filesystem::perms::owner_all);
      Files::Write(file, Crypto::RandomBytes(32));
    }
    return Files::Read(file);
  }
};

}  // namespace

STAND_IN(KeyStore, LocalKeyStore);
