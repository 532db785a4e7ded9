#include <signal.h>
#include <string.h>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <iostream>

#include "engine/app/application.h"
#include "engine/app/engine.h"
#include "engine/base/date.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/data/temporary_folder.h"
#include "tools/drive/commands.h"
#include "tools/drive/condition.h"
#include "tools/drive/live.h"
#include "tools/drive/meeting.h"
#include "tools/drive/play.h"
#include "tools/drive/script.h"
#include "tools/drive/seat.h"

// Plays the game by a script, a command a line; without arguments it lists them.
//
// The game runs in a process of its own. So a script can end it as a power cut does and begin anew with what
// is on the disk, and a crash has a line number.

namespace {

// What the processes know of each other.
struct Course {
  int next = 0;  // the line to go on with
  long long date = 0;
};

int Complain(const Script& script, int line, std::string_view reason) {
  const Script::Line& at = script.lines[line];
  std::cerr << script.file << ':' << at.number << ": " << at.text << ": " << reason << std::endl;
  return HasComplained;
}

template <class Work>
int Try(const Script& script, int line, Work work) {
  try {
    work();
    return 0;
  } catch (const std::exception& error) {
    return Complain(script, line, error.what());
  }
}

int RunLine(const Script& script, int line) {
  return Try(script, line, [&] { RunCommand(script.lines[line].text); });
}

// Until the script ends the game, or is at its end itself.
int PlayLines(const Script& script, Course& course) {
  Seat::SitDown();
  if (int status = Try(script, course.next, Play::Start)) return status;
  Seat::GiveName();
  std::string_view text;
  while (text != "close" && course.next < script.lines.Count()) {
    int line = course.next++;
    text = script.lines[line].text;
    if (int status = RunLine(script, line)) return status;
    bool isExpected =
        course.next < script.lines.Count() && script.lines[course.next].text.starts_with("throws ");
    if (HasThrown() && !isExpected) return Complain(script, line, "the game threw an exception");
    course.date = Clock::UtcNow().Ticks();
  }
  Engine::Reset();
  return HasThrown() ? Complain(script, course.next - 1, "the game threw an exception while it ended") : 0;
}

int PlayInOwnProcess(const Script& script, Course& course) {
  pid_t game = fork();
  if (game < 0) throw IoError("no process can be started");
  if (game == 0) {
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    int status = PlayLines(script, course);
    // A game that was broken off has not cleared up: the sanitizers would complain.
    status == 0 ? std::exit(0) : std::_Exit(status);
  }
  int status = 0;
  waitpid(game, &status, 0);
  int line = std::max(course.next - 1, 0);
  if (WIFSIGNALED(status))
    return Complain(script, line, std::string("the game crashed: ") + strsignal(WTERMSIG(status)));
  if (status != 0 && WEXITSTATUS(status) != HasComplained)
    return Complain(script, line, "the game broke off");
  return WEXITSTATUS(status);
}

int PlayScript(const Script& script) {
  TemporaryFolder folder;
  Application::SetDataFolder(folder.Path());
  void* shared = mmap(nullptr, sizeof(Course), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  if (shared == MAP_FAILED) throw IoError("no memory can be shared");
  Course& course = *new (shared) Course;

  while (true) {
    for (; course.next < script.lines.Count() && IsSetup(script.lines[course.next].text); ++course.next)
      if (int status = RunLine(script, course.next)) return status;
    if (course.next == script.lines.Count()) return 0;
    int first = course.next;
    if (int status = PlayInOwnProcess(script, course)) return status;
    for (int line = first; line < course.next; ++line) RememberNames(script.lines[line].text);
    Clock::Set(Date(course.date));
  }
}

int Drive(const std::string& file) {
  Script script = Script::Read(file);
  auto captains = script.OfCaptains();
  return captains.empty() ? PlayScript(script) : Meeting::Hold(captains, PlayScript);
}

// The script's file, or --live; empty when the words make no sense.
std::string ReadArguments(const List<std::string_view>& words) {
  int next = 0;
  for (; next + 2 < words.Count(); next += 2) {
    auto number = ParseInt(words[next + 1]);
    if (!number || *number < 0) return "";
    if (words[next] == "--seed")
      wishes.seed = *number;
    else if (words[next] == "--pictures")
      wishes.pictures = *number;
    else
      return "";
  }
  return next + 1 == words.Count() ? std::string(words[next]) : "";
}

}  // namespace

int main(int count, char** arguments) {
  std::string file = ReadArguments(List<std::string_view>(arguments + 1, arguments + count));
  if (file.empty()) {
    std::cout
        << "drive FILE plays the game by the commands in a file;\n"
           "drive --seed 4 --pictures 1 FILE with this seed, and only the first picture;\n"
           "drive --live takes them from standard input, and answers each by `ok`, or `no: ` and why:\n\n";
    ListCommands();
    return 2;
  }
  try {
    if (wishes.seed) Random::Seed(*wishes.seed);
    // No gold rush begins for some hours, and nothing else goes on that comes by the calendar.
    Clock::Set(Date(2030, 5, 1, 13));
    if (file != "--live") {
      int status = Drive(file) == 0 ? 0 : 1;
      // The game's process began as a copy of this one, and has looked for leaks in both.
      std::cout.flush();
      std::_Exit(status);
    }
    PlayLive();
    return 0;
  } catch (const std::exception& error) {
    std::cerr << error.what() << std::endl;
    return 1;
  }
}
