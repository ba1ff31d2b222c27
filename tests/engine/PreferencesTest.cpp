/*
 * Runs the whole app on a folder of its own and checks what the preferences still hold after a
 * restart, a damaged file, a full disk or a kill. A test sets values, lets a step or a quit store
 * them and starts again, so that what it then reads must come from the file. A quit stands between
 * two starts, also where the first one threw. The kill test plays in a forked child and compares
 * the store with a step counter that both processes share.
 */
#include "engine/storage/Preferences.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/file.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <limits>
#include <optional>
#include <random>
#include <thread>

#include "FullDisk.h"
#include "engine/app/App.h"
#include "engine/base/Log.h"

namespace fs = std::filesystem;

namespace {

class PreferencesTest : public testing::Test {
 protected:
  // The process id keeps test processes that run side by side apart; a leftover folder of an
  // earlier process with the same id is emptied first.
  PreferencesTest() : folder(Memory() / ("preferences" + std::to_string(getpid()))) {
    fs::remove_all(folder);
    fs::create_directories(folder);
  }
  ~PreferencesTest() override {
    if (App::IsRunning()) App::Quit();
    fs::remove_all(folder);
  }
  // Hundreds of starts would spend their time waiting for a real disk.
  static fs::path Memory() { return fs::exists("/dev/shm") ? "/dev/shm" : fs::temp_directory_path(); }
  void Start() { App::Start({.dataFolder = folder}); }
  void Restart() {
    App::Quit();
    Start();
  }
  std::string File() const { return folder / "preferences.db"; }
  fs::path folder;
};

TEST_F(PreferencesTest, EveryTypeComesBackAfterARestart) {
  // The length is given because the text holds a zero byte, where a plain C string would end; 0xff
  // is in no valid UTF-8 text.
  const std::string odd("a\0b\xff", 4);
  Start();
  Preferences::SetText("text", odd);
  Preferences::SetInt("int", std::numeric_limits<int32_t>::min());
  Preferences::SetInt64("int64", std::numeric_limits<int64_t>::max());
  Preferences::SetFloat("float", 0.1f);
  Preferences::SetDouble("double", std::numeric_limits<double>::quiet_NaN());
  Preferences::SetBool("bool", true);
  Preferences::SetText("'; DROP TABLE preferences; --", "x");
  Preferences::SetInt("gone", 1);
  // The step stores the entry, so the delete below has to reach the file too.
  App::Step();
  Preferences::Delete("gone");
  Restart();
  EXPECT_EQ(Preferences::GetText("text"), odd);
  EXPECT_EQ(Preferences::GetInt("int"), std::numeric_limits<int32_t>::min());
  EXPECT_EQ(Preferences::GetInt64("int64"), std::numeric_limits<int64_t>::max());
  EXPECT_EQ(Preferences::GetFloat("float"), 0.1f);
  EXPECT_TRUE(std::isnan(Preferences::GetDouble("double")));
  EXPECT_TRUE(Preferences::GetBool("bool"));
  EXPECT_TRUE(Preferences::Has("'; DROP TABLE preferences; --"));
  EXPECT_FALSE(Preferences::Has("gone"));
  // Another type's question gets the default, also where the number would fit.
  EXPECT_EQ(Preferences::GetInt("int64", 7), 7);
  EXPECT_EQ(Preferences::GetInt64("int", 7), 7);
  EXPECT_EQ(Preferences::GetText("bool", "none"), "none");
  Preferences::DeleteAll();
  Preferences::SetInt("after", 1);
  Restart();
  EXPECT_FALSE(Preferences::Has("text"));
  EXPECT_EQ(Preferences::GetInt("after"), 1);
  // After a wipe the running game still reads what it sets, 2 here, but nothing of it is there
  // after the restart.
  Preferences::Wipe();
  Preferences::SetInt("after", 2);
  App::Step();
  EXPECT_EQ(Preferences::GetInt("after"), 2);
  Restart();
  EXPECT_FALSE(Preferences::Has("after"));
}

TEST_F(PreferencesTest, NoGameStartsOnASaveThatIsInUseOrOutOfReach) {
  Start();
  Preferences::SetInt("level", 41);
  App::Quit();

  const int otherGame = open(folder.c_str(), O_RDONLY);
  // A flock belongs to the opened descriptor, so this one shuts out the game even within the same
  // process; closing it gives the lock back.
  ASSERT_EQ(flock(otherGame, LOCK_EX | LOCK_NB), 0);
  EXPECT_THROW(Start(), std::runtime_error);
  App::Quit();
  close(otherGame);

  fs::create_directory(File() + "-wal");  // nothing can be written there
  EXPECT_THROW(Start(), std::runtime_error);
  App::Quit();
  fs::remove(File() + "-wal");
  Start();
  EXPECT_EQ(Preferences::GetInt("level"), 41);
}

// What is played would be lost, so it says so at once. Root may write anywhere and gives that up here.
TEST_F(PreferencesTest, NoGameStartsOnASaveThatMayNotBeWritten) {
  Start();
  Preferences::SetInt("level", 41);
  App::Quit();
  // Runs in the child process of EXPECT_EXIT and leaves through _exit, so that the child never
  // runs the fixture's destructor on the folder. Code 1 means the start was refused, 0 that it
  // went through and 2 that root could not give up its rights.
  const auto startAsGuest = [this] {
    if (getuid() == 0 && setresuid(65534, 65534, 65534) != 0) _exit(2);
    try {
      Start();
    } catch (const std::runtime_error& error) {
      std::cerr << error.what();
      _exit(1);
    }
    _exit(0);
  };
  constexpr auto readOnly = fs::perms::owner_read | fs::perms::group_read | fs::perms::others_read;
  // Without the right to enter the folder the file could not even be reached, and the case would
  // not be about writing.
  constexpr auto mayEnter = fs::perms::owner_exec | fs::perms::group_exec | fs::perms::others_exec;
  const struct {
    fs::perms ofFolder, ofFile;
  } cases[] = {{readOnly | mayEnter, fs::perms::all}, {fs::perms::all, readOnly}};
  for (const auto& rights : cases) {
    fs::permissions(File(), rights.ofFile);
    fs::permissions(folder, rights.ofFolder);
    EXPECT_EXIT(startAsGuest(), testing::ExitedWithCode(1), "The game cannot be saved in .*: Permission denied");
  }
  fs::permissions(folder, fs::perms::all);
  fs::permissions(File(), fs::perms::all);
  Start();
  EXPECT_EQ(Preferences::GetInt("level"), 41);
}

TEST_F(PreferencesTest, AnUnreadableFileIsPutAside) {
  Start();
  for (int i = 0; i < 1000; i++) Preferences::SetInt("key" + std::to_string(i), i);
  App::Quit();
  const auto size = fs::file_size(File());
  {
    // Opened for reading too, as writing alone would cut the file to nothing. The bytes from the
    // half to three quarters are overwritten, so the size stays the same.
    std::fstream file(File(), std::ios::in | std::ios::out | std::ios::binary);
    file.seekp(static_cast<std::streamoff>(size / 2));
    file << std::string(size / 4, '#');
  }
  for (const std::string damage : {"", "no database at all"}) {
    if (!damage.empty()) std::ofstream(File()) << damage;
    Log::Clear();
    Start();
    ASSERT_EQ(Log::Lines().size(), 1u);
    EXPECT_FALSE(Preferences::Has("key1"));
    Preferences::SetInt("new", 1);
    Restart();
    EXPECT_EQ(Preferences::GetInt("new"), 1);
    EXPECT_EQ(Log::Lines().size(), 0u);
    App::Quit();
  }
  // The first file keeps its full size, so it was moved and not emptied, and the second gets a
  // number of its own instead of replacing it.
  EXPECT_EQ(fs::file_size(File() + ".unreadable1"), size);
  EXPECT_TRUE(fs::exists(File() + ".unreadable2"));
}

// As after a kill, when the newest steps stand in the log beside the file.
TEST_F(PreferencesTest, AGameOnAFullDiskGoesOnAndIsStoredWhenThereIsRoom) {
  Start();
  Preferences::SetInt("level", 41);
  App::Step();
  const fs::path killed = folder / "killed";
  fs::create_directory(killed);
  for (const char* part : {"", "-wal"}) fs::copy(File() + part, killed);
  App::Quit();

  std::optional<FullDisk> full(std::in_place);
  App::Start({.dataFolder = killed});
  EXPECT_EQ(Preferences::GetInt("level"), 41);
  int heard = 0;
  Log::Written().Add([&](const Log::Line&) { heard = Preferences::GetInt("level"); });  // as error reports do
  Log::Clear();
  for (int level = 42; level < 45; level++) {
    Preferences::SetInt("level", level);
    App::Step();
    Preferences::Save();
  }
  EXPECT_EQ(Log::Lines().size(), 1u);
  // The handler read the level set just before the first failed step; 43 or 44 would mean a later
  // line.
  EXPECT_EQ(heard, 42);
  full.reset();
  App::Step();
  // Full again before the quit, so only the one step with room can have stored 44.
  full.emplace();
  App::Quit();
  App::Start({.dataFolder = killed});
  EXPECT_EQ(Preferences::GetInt("level"), 44);
}

TEST_F(PreferencesTest, WhoBeginsOnAFullDiskIsKeptOnceThereIsRoom) {
  std::optional<FullDisk> full(std::in_place);
  for (int start = 0; start < 2; start++) {
    Log::Clear();
    Start();
    EXPECT_FALSE(Preferences::Has("level"));
    for (int level = 2; level < 5; level++) {
      Preferences::SetInt("level", level);
      App::Step();
    }
    EXPECT_EQ(Log::Lines().size(), 1u);
    if (start == 0) App::Quit();
  }
  full.reset();
  for (int step = 0; step < 60; step++) App::Step();
  full.emplace();
  App::Quit();
  Start();
  EXPECT_EQ(Preferences::GetInt("level"), 4);
}

// Writes the step's number under changing keys, a large text and a fresh store now and then.
[[noreturn]] void PlayUntilKilled(const fs::path& folder, std::atomic<int>& finished) {
  App::Start({.dataFolder = folder});
  for (int step = finished + 1;; step++) {
    if (step % 50 == 0) Preferences::DeleteAll();
    for (int i = 0; i < 10; i++) Preferences::SetInt("n" + std::to_string(i), step);
    Preferences::SetText("long",
                         std::string(static_cast<size_t>(step % 7) * 20000, static_cast<char>('a' + step % 26)));
    // Step 9 sets odd1 and deletes odd0, step 10 the other way round, so exactly one of them is
    // there after each step.
    Preferences::SetBool("odd" + std::to_string(step % 2), true);
    Preferences::Delete("odd" + std::to_string((step + 1) % 2));
    App::Step();
    // Counted only after the step, so a kill in between leaves the store one ahead of the counter.
    finished = step;
  }
}

TEST_F(PreferencesTest, AKilledGameKeepsExactlyItsFinishedSteps) {
  // Shared memory, since after a fork the child would count in its own copy of ordinary memory.
  auto* finished =
      new (mmap(nullptr, sizeof(std::atomic<int>), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0))
          std::atomic<int>(0);
  std::mt19937 random(1);
  for (int kill = 0; kill < 300; kill++) {
    const int before = *finished;
    const pid_t child = fork();
    if (child == 0) PlayUntilKilled(folder, *finished);
    while (*finished == before) std::this_thread::yield();
    std::this_thread::sleep_for(std::chrono::microseconds(random() % 8000));
    ::kill(child, SIGKILL);
    // Start refuses a folder in use, so the child has to be gone entirely.
    waitpid(child, nullptr, 0);

    Log::Clear();
    Start();
    const int step = Preferences::GetInt("n0");
    ASSERT_TRUE(step == *finished || step == *finished + 1) << step << " after " << *finished;
    // Ten keys with one number show that a step is stored whole or not at all.
    for (int i = 1; i < 10; i++) ASSERT_EQ(Preferences::GetInt("n" + std::to_string(i)), step);
    ASSERT_EQ(Preferences::GetText("long"),
              std::string(static_cast<size_t>(step % 7) * 20000, static_cast<char>('a' + step % 26)));
    ASSERT_TRUE(Preferences::Has("odd" + std::to_string(step % 2)));
    ASSERT_FALSE(Preferences::Has("odd" + std::to_string((step + 1) % 2)));
    ASSERT_TRUE(Log::Lines().empty());
    *finished = step;
    // The next child starts a game of its own, so none may run when it is forked.
    App::Quit();
  }
}

}  // namespace
