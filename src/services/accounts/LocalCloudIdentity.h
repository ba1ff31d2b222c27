#pragma once

#include "services/StandIn.h"
#include "services/accounts/CloudIdentity.h"

// Identities in the shared file, named after their region and a counter. Two that both have logins never merge.
class LocalCloudIdentity : public CloudIdentity, public StandIn {
 public:
  LocalCloudIdentity();

  void GetCredentials(const Credentials& credentials, Answered answered) override;
  void GetIdentityId(const Credentials& credentials, Answered answered) override;
  void Clear() override;
  void EnableDiagnostics(int longestLoggedResponse) override { Record("EnableDiagnostics", longestLoggedResponse); }

  std::deque<Answer> nextAnswers;  // one for each of the next requests, which then change nothing

 private:
  struct Kept {
    std::string identityId;
    static void Describe(Members<Kept>& members) { members("identityId", &Kept::identityId); }
  };
  void Ask(const std::string& request, const Credentials& credentials, Answered answered);
  Answer Resolve(const Credentials& credentials);

  std::mutex keptGuard;
  Kept kept;
};
