/*
 * Starts the finished program through a shell and judges it as a user at a terminal would, by its
 * exit code, its output and the files it leaves. Play does this for all tests, with an empty
 * temporary folder as the working directory and without the variables that point to a display.
 * Relative paths in the options and in the checks therefore mean that folder.
 */
#include <gtest/gtest.h>
#include <sys/wait.h>

#include <cstdio>

#include "TestFolder.h"

namespace {

// The real program, started in an empty home without a display.
class TerminalTest : public testing::Test {
 protected:
  struct Outcome {
    int code;
    std::string said;
  };

  // The options go into the command without quotes, so the shell splits them into words. Error
  // output is merged into the ordinary one, so said holds both.
  Outcome Play(const std::string& options) const {
    const std::string command = "cd '" + home.Path() + "' && env -u DISPLAY -u WAYLAND_DISPLAY -u XDG_RUNTIME_DIR " +
                                "-u SDL_VIDEODRIVER XDG_DATA_HOME=saves \"$PROGRAM\" " + options + " 2>&1";
    setenv("PROGRAM", program.c_str(), 1);  // the project's folder may have any name, such as Kim's
    FILE* output = popen(command.c_str(), "r");
    std::string said;
    // Reads to the end before pclose, which waits for the program. The int keeps EOF apart from
    // each possible byte.
    for (int letter; (letter = std::fgetc(output)) != EOF;) said += static_cast<char>(letter);
    const int status = pclose(output);
    // An end without a regular exit status gives -1, which no test expects, so it fails the
    // comparison of codes.
    return {WIFEXITED(status) ? WEXITSTATUS(status) : -1, said};
  }

  const TestFolder home;
  // The program lies beside the test's own executable. It is not const because one test puts a
  // copy in its place.
  std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "blossara";
};

TEST_F(TerminalTest, WhatIsWrongGetsOneLine) {
  // An ordinary file, so that "file/below" in the last case cannot be made as a folder.
  home.Write("file", "");
  const struct {
    const char* options;
    int code;
    const char* begins;
  } cases[] = {
      {"--size nanxnan", 2, "--size needs width and height"},
      {"--size 720", 2, "--size needs width and height"},
      {"--seconds nan", 2, "--seconds needs a number"},
      {"--level 0.5", 2, "--level needs a whole number"},
      {"--data", 2, "--data needs a value"},
      {"--fly", 2, "--fly is no option"},
      {"--headless --data file/below", 1, "The folder file/below cannot be made"},
  };
  for (const auto& wrong : cases) {
    const auto [code, said] = Play(wrong.options);
    EXPECT_EQ(code, wrong.code) << wrong.options;
    EXPECT_TRUE(said.starts_with(wrong.begins)) << said;
    // Exactly one line break: neither a silent failure nor a message followed by a page of help
    // passes.
    EXPECT_EQ(std::ranges::count(said, '\n'), 1) << said;
  }
  EXPECT_EQ(Play("--help").code, 0);
}

TEST_F(TerminalTest, AProgramWithoutItsContentSaysSo) {
  std::filesystem::copy(program, home.Path());
  // Only the program itself was copied. Play changes to the home folder first, so the relative
  // path means the copy, which has no content beside it.
  program = "./blossara";
  const auto [code, said] = Play("");
  EXPECT_EQ(code, 1);
  EXPECT_TRUE(said.starts_with("The game's content is missing")) << said;
}

TEST_F(TerminalTest, AStartWithoutADisplayIsQuietAndLeavesThePlayersSaveAlone) {
  const auto [code, said] = Play("--seconds 4 --size 90x160");
  EXPECT_EQ(code, 0);
  EXPECT_EQ(said,
            "There is no display to open a window on, so the game plays unseen.\n"
            "Pictures of what would have been seen are in pictures\n");
  // The folder that Play names in XDG_DATA_HOME, where a save would have gone.
  EXPECT_FALSE(std::filesystem::exists(home.Path() + "/saves"));
  EXPECT_NE(Play("--seconds 4 --size 90x160 --log").said.find("Initializing Text Strings"), std::string::npos);
}

TEST_F(TerminalTest, NobodyElseOnTheMachineReadsASave) {
  ASSERT_EQ(Play("--headless --seconds 1 --size 90x160 --data save").code, 0);
  using std::filesystem::perms;
  for (const char* made : {"save", "save/preferences.db"}) {
    const perms rights = std::filesystem::status(home.Path() + "/" + made).permissions();
    // Masks out the owner's rights: 0600 or 0700 leaves nothing, while 0644 leaves the right to
    // read for the group and the others and fails.
    EXPECT_EQ(rights & (perms::group_all | perms::others_all), perms::none) << made;
  }
}

}  // namespace
