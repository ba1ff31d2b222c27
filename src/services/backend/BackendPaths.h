#pragma once

#include <initializer_list>
#include <stdexcept>
#include <string>

#include "engine/culture/DateTime.h"
#include "services/shared/SharedFile.h"

// A request that has passed the gate. All that its handler writes is kept when it returns, and nothing when it throws.
struct BackendCall {
  std::string userId;  // who asks, as the token says; never empty
  DateTime now;        // UTC, by the trusted clock of that player
  const Json& body;
  SharedFile& file;
};

// Thrown by a handler, it becomes the answer's "Status" and "ErrorMessage".
struct BackendRefusal : std::runtime_error {
  explicit BackendRefusal(const std::string& message, int status = 1) : std::runtime_error(message), status(status) {}
  int status;
};

// What the local backend answers. Each family of paths is one file that ends in its table:
//   const BackendPaths scorePaths = {{"ScoreAPI/get", LoadScores}, {"ScoreAPI/save", SaveScores}};
// Handlers read and write plain JSON, not the game's records, so that a misspelt key can't agree with itself.
class BackendPaths {
 public:
  // Gives the members of the answer. "ServerTime" is added, and "Status" 0 unless it has one.
  using Handler = Json (*)(const BackendCall& call);
  struct Row {
    const char* path;
    Handler handler;
  };

  BackendPaths(std::initializer_list<Row> rows);
  // None for a path that nobody answers.
  static Handler Find(const std::string& path);
};

// Throws for so many levels that only a changed game sends them. Counting them would keep all others waiting, and their
// stars would add up to more than a game can read. `most` is enough for a request, and for a week's wins.
void MustFitTheGame(size_t levels, size_t most = 10'000);

// What others will see of the asker. It goes out with all of their answers, so one that is blown up is refused.
const Json& ProfileIn(const Json& request);
