/*
 * Runs several scripted games in step and stands between them as their relay. Hold forks a process
 * for each captain, then goes round by round: HearOf reads each game's notes until its frame is
 * over, and EndFrame moves the common clock and answers every game that still plays. What a game
 * says to the relay waits in toRelay and what it is told waits in toGame, until the clock reaches
 * the time of arrival. That clock counts frames and not real time, and the captains are heard in a
 * fixed order, so the timing of the processes does not change the order of events.
 */
#include "tools/drive/meeting.h"

#include <fcntl.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <climits>
#include <cmath>
#include <iostream>

#include "engine/base/error.h"
#include "engine/base/text.h"
#include "engine/data/bytes.h"
#include "engine/data/files.h"
#include "tools/drive/commands.h"
#include "tools/drive/play.h"
#include "tools/drive/seat.h"

namespace {

// A relay and a game give each other up after so many seconds without a word; and a game that finds no relay
// gives up too.
constexpr double Patience = 8, Search = 4;

std::string With(Meeting::Note note, std::string_view more = {}) {
  std::string text(1, static_cast<char>(note));
  return text.append(more);
}

}  // namespace

// ---- what is told by a socket

void Meeting::Write(int socket, Note note, std::string_view more) {
  std::string text = With(note, more);
  // The socket keeps message bounds, so one send is one whole note. MSG_NOSIGNAL turns writing to
  // a game that has gone into a failed call instead of a signal that would end the meeting.
  send(socket, text.data(), text.size(), MSG_NOSIGNAL);
}

bool Meeting::Read(int socket, Note& note, std::string& more) {
  char text[4096];
  ssize_t size = recv(socket, text, sizeof text, 0);
  // Zero means that the other end is closed, less is an error. Past this check there is at least
  // the byte of the note.
  if (size <= 0) return false;
  note = static_cast<Note>(text[0]);
  more.assign(text + 1, static_cast<size_t>(size) - 1);
  return true;
}

// ---- the games

Meeting::Meeting() : relay(*this, [this] { return static_cast<uint64_t>(keys.Range(1, INT_MAX)); }) {}

void Meeting::Invite(const std::string& name, const Script& script,
                     const std::function<int(const Script&)>& play) {
  int ends[2];
  if (socketpair(AF_UNIX, SOCK_SEQPACKET, 0, ends) != 0) throw IoError("no line to a captain can be opened");
  // The captain joins the list before the fork, so his own process finds him there too: it closes
  // the meeting's end of his line below, and the list's size is his number, from 1 on.
  Captain& captain = *captains.emplace_back(std::make_unique<Captain>());
  captain.name = name;
  captain.socket = ends[0];
  captain.output = folder.Path() + name;
  captain.process = fork();
  if (captain.process < 0) throw IoError("no process can be started");
  if (captain.process > 0) {
    // If this process kept the game's end open, Read would never see the line end when the game
    // goes.
    close(ends[1]);
    return;
  }
  prctl(PR_SET_PDEATHSIG, SIGKILL);
  // Whoever holds an end of another one's line would hide that he has gone.
  for (const auto& other : captains) close(other->socket);
  int output = open(captain.output.c_str(), O_CREAT | O_WRONLY | O_APPEND, 0600);
  dup2(output, STDOUT_FILENO);
  Seat::Take(ends[1], static_cast<int>(captains.size()), name);
  RunCommand("seed 1");  // unless the script names another one
  int status = play(script);
  // _Exit flushes no streams, so what cout still holds has to go out first.
  std::cout.flush();
  std::_Exit(status);
}

// The line is closed before the wait: a game that is blocked reading it wakes up, where it would
// otherwise hold up waitpid for good. The output is printed only once the process has ended, so
// the captains' lines do not mix. A game killed by a signal counts as 1.
int Meeting::Finish(Captain& captain) {
  close(captain.socket);
  int status = 0;
  waitpid(captain.process, &status, 0);
  for (const std::string& line : Split(Files::Read(captain.output), '\n'))
    if (!line.empty()) std::cout << captain.name << ": " << line << std::endl;
  return WIFEXITED(status) ? WEXITSTATUS(status) : 1;
}

// Needs at least one part, for the seeds are taken from the first. They are run before the Meeting
// is built and before the forks.
int Meeting::Hold(const List<std::pair<std::string, Script>>& parts, std::function<int(const Script&)> play) {
  // The line has the luck of the script too.
  for (const Script::Line& line : parts[0].second.lines)
    if (line.text.starts_with("seed ")) RunCommand(line.text);
  Meeting meeting;
  for (const auto& [name, script] : parts) meeting.Invite(name, script, play);
  int failed = 0;
  auto isPlaying = [&] {
    return std::ranges::any_of(meeting.captains, [](const auto& captain) { return !captain->isOver; });
  };
  while (isPlaying() && !failed) {
    for (const auto& captain : meeting.captains) {
      // HearOf blocks on one captain at a time, in the order of the list. A false means that his
      // process has closed its end, so he can be finished at once.
      if (captain->isOver || meeting.HearOf(*captain)) continue;
      captain->isOver = true;
      failed |= meeting.Finish(*captain);
    }
    if (!failed) meeting.EndFrame();
  }
  // Without one of them the others would wait in vain.
  for (const auto& captain : meeting.captains)
    if (!captain->isOver) meeting.Finish(*captain);
  return failed;
}

// ---- a frame

// Until his frame is over. False when his game has ended.
bool Meeting::HearOf(Captain& captain) {
  Note note;
  std::string more;
  while (Read(captain.socket, note, more)) {
    if (note != Note::Frame) {
      Obey(captain, note, more);
      continue;
    }
    // The first byte says whether he waits, the rest is what the others will be told of him in
    // EndFrame.
    captain.isWaiting = more[0] != 0;
    captain.place = more.substr(1);
    return true;
  }
  Lose(captain);
  return false;
}

void Meeting::Obey(Captain& captain, Note note, const std::string& more) {
  ByteReader values(more);
  switch (note) {
    case Note::Begin:
      // A script may go on in a new process on the same socket. The line of the game before it
      // must not pass to this one.
      return Lose(captain);
    case Note::Open:
      // The refusal is dated ahead: asked at second 10, it is due at 14.
      if (!isRelayOpen || captain.toRelay.IsDead(now))
        return captain.toGame.Tell(With(Note::Closed), now + Search);
      // Numbers begin at 1 and are not used twice, and -1 stands for no line. A game that asks
      // again while it has a line is answered, but the relay is not told of a second one.
      if (captain.line < 0) relay.OnOpened(captain.line = ++linesOpened, now);
      return captain.toGame.Say(With(Note::Opened), true, now + PoorLine::quality.delay);
    case Note::Close:
      // What was said before still arrives.
      CarryLetters(captain, INFINITY);
      return Lose(captain);
    case Note::Say:
      // The leading byte stays in the letter, and CarryLetters takes it off again.
      return captain.toRelay.Say(more, more[0] != 0, now);
    case Note::Break: {
      double till = now + values.Read<float>();
      captain.toRelay.Break(till);
      captain.toGame.Break(till);
      captain.silentSince = now;
      return;
    }
    case Note::Poor:
      // The braces make the two reads happen from left to right, as the values lie in the note.
      // The quality is shared by the lines of all captains.
      PoorLine::quality = {values.Read<float>(), values.Read<float>()};
      return;
    case Note::Relay:
      isRelayOpen = more[0] != 0;
      return;
    default:
      throw GameError("a game has said what only its meeting says");
  }
}

// The relay will hear nothing more of that line.
void Meeting::Lose(Captain& captain) {
  captain.toRelay.Forget();
  captain.toGame.Forget();
  // The field is already -1 when the relay hears of it, so a Send or Cut that it makes in answer
  // passes this captain by.
  if (captain.line >= 0) relay.OnClosed(std::exchange(captain.line, -1), now);
}

void Meeting::CarryLetters(Captain& captain, double till) {
  captain.toRelay.Arrive(till, [&](const std::string& letter) {
    // Asked anew for each letter, because the relay may cut the line while it hears the one
    // before.
    if (captain.line >= 0)
      relay.OnHeard(captain.line, std::string_view(letter).substr(1), letter[0] != 0, now);
  });
}

// Neither end hears anything for too long.
void Meeting::GiveUp(Captain& captain) {
  // Both must hold: the line is still dead, and 8 seconds have passed since it broke. Broken at
  // 100 for 20 seconds, it is given up at about 108; broken for 5, it is alive again by then and
  // stays.
  if (captain.line < 0 || !captain.toRelay.IsDead(now) || now - captain.silentSince < Patience) return;
  // Lose empties toGame, so the word of the closing has to come after it.
  Lose(captain);
  captain.toGame.Tell(With(Note::Closed), now);
}

void Meeting::EndFrame() {
  constexpr double frame = 1.0 / Play::FramesPerSecond;
  // The relay's clock ticks once a second, in the frame that crosses a whole number, as from 2.99
  // to 3.01.
  bool isNewSecond = std::floor(now) != std::floor(now + frame);
  now += frame;
  for (const auto& captain : captains) {
    GiveUp(*captain);
    CarryLetters(*captain, now);
  }
  if (isNewSecond) relay.OnTime(now);

  // Whoever has ended counts as come, or the rest would wait for him forever.
  bool haveAllCome = std::ranges::all_of(
      captains, [](const auto& captain) { return captain->isWaiting || captain->isOver; });
  for (const auto& captain : captains) {
    if (captain->isOver) continue;
    for (const auto& other : captains) {
      if (other == captain || other->isOver) continue;
      // The byte of length tells where the name stops: for Anne it is 4, then the name, then what
      // is true of her. The length has to fit into that byte.
      Write(captain->socket, Note::Seen, static_cast<char>(other->name.size()) + other->name + other->place);
    }
    captain->toGame.Arrive(now, [&](const std::string& letter) {
      Write(captain->socket, static_cast<Note>(letter[0]), std::string_view(letter).substr(1));
    });
    // Goes last, behind all that belongs to this frame.
    Write(captain->socket, Note::GoOn, std::string(1, haveAllCome));
  }
}

// ---- the relay's lines

void Meeting::Send(const std::vector<int>& lines, std::string_view message, bool isCertain) {
  // Letters to a game begin with their note, which EndFrame splits off when they arrive.
  for (const auto& captain : captains)
    if (std::ranges::find(lines, captain->line) != lines.end())
      captain->toGame.Say(With(Note::Heard, message), isCertain, now);
}

void Meeting::Cut(int line) {
  for (const auto& captain : captains) {
    if (captain->line != line) continue;
    // OnClosed is not called, since the relay itself cuts. Only toRelay is emptied: what the relay
    // said before is still on its way to the game, and the closing follows it.
    captain->line = -1;
    captain->toRelay.Forget();
    captain->toGame.Say(With(Note::Closed), true, now);
  }
}
