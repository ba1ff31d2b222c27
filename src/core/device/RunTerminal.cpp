/*
 * Splits a command line into words, hands them to sh as separate arguments and blocks until the
 * shell has ended.
 */
#include "core/device/RunTerminal.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>
#include <iomanip>
#include <sstream>
#include <system_error>
#include <vector>

void RunTerminal::RunShell(const std::string& pathWithArgs) {
  // The first word is the program's own name. The text run.sh "a b" c gives sh, run.sh, a b and c.
  std::vector<std::string> words{"sh"};
  std::istringstream text(pathWithArgs);
  for (std::string word; text >> std::quoted(word);) words.push_back(word);
  if (words.size() == 1) return;  // it would wait for commands
  // These pointers lead into the strings of words, which must stay unchanged until the shell has
  // been started.
  std::vector<char*> arguments;
  arguments.reserve(words.size() + 1);
  for (std::string& word : words) arguments.push_back(word.data());
  arguments.push_back(nullptr);

  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  posix_spawn_file_actions_addopen(&files, STDOUT_FILENO, "/dev/null", O_WRONLY, 0);
  pid_t shell = 0;
  const int error = posix_spawnp(&shell, "sh", &files, nullptr, arguments.data(), environ);
  posix_spawn_file_actions_destroy(&files);
  // posix_spawnp returns its error code, so errno is not asked here.
  if (error != 0) throw std::system_error(error, std::generic_category(), "sh cannot be started");
  while (waitpid(shell, nullptr, 0) < 0 && errno == EINTR) continue;
}
