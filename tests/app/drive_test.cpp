/*
 * Runs the drive program as a process of its own and checks what it prints and how it ends. Two
 * tests play a whole script through Drive; the third gives commands one by one through a named
 * pipe and reads the answer to each before it goes on.
 */
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <sys/wait.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <string>

#include "engine/data/files.h"
#include "engine/data/temporary_folder.h"

namespace {

struct Outcome {
  int status;
  std::string output;
};

// The program lies beside this test's own binary, so it is found from any working directory.
std::string Program() { return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "drive"; }

// Plays these lines in the trial scene.
Outcome Drive(const std::string& lines) {
  TemporaryFolder folder;
  std::string script = folder.Path() + "script.txt";
  // These two lines come first, so the caller's lines begin at the third.
  Files::Replace(script, "content tests/drive/trial\nscene Trial\n" + lines);
  FILE* pipe = popen((Program() + " " + script + " 2>&1").c_str(), "r");
  Outcome run;
  // Read to the end before pclose, which waits for the program: it could otherwise get stuck on a
  // full pipe.
  for (int c; (c = fgetc(pipe)) != EOF;) run.output += static_cast<char>(c);
  run.status = WEXITSTATUS(pclose(pipe));
  return run;
}

}  // namespace

TEST(Drive, EndsAtTheFirstLineThatCannotBeDone) {
  struct Case {
    const char* line;
    const char* reason;
  };
  for (auto [line, reason] : std::initializer_list<Case>{
           {"sink Tug", "no such command"},
           {"expect Flagship", "there is no Flagship"},
           {"expect Tug Engineer.push > 5", "Engineer.push = 2"},
           {"set Tug Engineer.push fast", "a number"},
           {"set Tug Engineer.pull 5", "no field is called pull"},
           {"until Rock active 20", "waited in vain: Rock is not active"},
           {"tap Rock", "Rock is inactive"},
           {"frames 1 2", "nobody needs"},
           {"call Lookout.Fall", "the game threw an exception"},
       }) {
    // After "frames 1" the line under test is the script's fourth, hence the 4 in the message. The
    // last line must leave no trace.
    Outcome run = Drive("frames 1\n" + std::string(line) + "\nprint Yard\n");
    EXPECT_EQ(run.status, 1) << line;
    EXPECT_NE(run.output.find("script.txt:4: " + std::string(line)), std::string::npos) << run.output;
    EXPECT_NE(run.output.find(reason), std::string::npos) << run.output;
    EXPECT_EQ(run.output.find("Yard"), std::string::npos) << "nothing follows";
  }
}

TEST(Drive, BeginsAnewWithWhatIsOnTheDisk) {
  for (const char* end : {"kill", "close"}) {
    Outcome run = Drive("set Tug Engineer.push 5\ncall Lookout.Write ahoy\n" + std::string(end) +
                        "\nprint Tug Engineer.push\nprint Mast Lookout.log\n");
    // The field is back at 2, while what the game wrote to its log outlives both ways to end.
    EXPECT_EQ(run.output, "Tug Engineer.push = 2\nMast Lookout.log = ahoy\n") << end;
    EXPECT_EQ(run.status, 0);
  }
}

TEST(Drive, LiveAnswersEachCommandBeforeTheNextIsGiven) {
  TemporaryFolder folder;
  std::string commands = folder.Path() + "commands";
  ASSERT_EQ(mkfifo(commands.c_str(), 0600), 0);
  // Opening a named pipe waits for the other end, so the reader has to be started before `player`
  // opens it to write.
  FILE* game = popen((Program() + " --live < " + commands + " 2> /dev/null").c_str(), "r");
  std::ofstream player(commands);
  auto hear = [&] {
    char line[200] = "";
    return fgets(line, sizeof line, game) ? std::string(line) : "nothing";
  };
  struct Case {
    const char* command;
    const char* answer;
  };
  for (auto [command, answer] : std::initializer_list<Case>{
           {"content tests/drive/trial", "ok\n"},
           {"scene Trial", "ok\n"},
           {"", "ok\n"},
           {"sink Tug", "no: there is no such command\n"},
           {"call Lookout.Fall", "no: the game threw an exception: "},
           {"frames 1", "ok\n"},
           {"print Tug Engineer.push", "Tug Engineer.push = 2\n"},
       }) {
    // The flush matters: a command left in the buffer would have both sides wait forever.
    player << command << std::endl;
    EXPECT_EQ(hear().find(answer), 0U) << command;
  }
  // A print answers with the value and then "ok". The loop reads one line for each command, so the
  // last one's "ok" is still to come.
  EXPECT_EQ(hear(), "ok\n");
  player << "close" << std::endl;
  EXPECT_EQ(hear(), "ok\n");
  // `player` is still open, so it was the command that ended the program and not the end of its
  // input.
  EXPECT_EQ(hear(), "nothing") << "the program has ended, though it could still be given commands";
  EXPECT_EQ(pclose(game), 0);
}
