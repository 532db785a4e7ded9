#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/data/temporary_folder.h"
#include "relay/relay.h"
#include "tools/drive/poor_line.h"
#include "tools/drive/script.h"

// Several captains in one run of `drive`. Each has a script, a process and a data folder of his own. They
// keep step, frame by frame, and this process plays the relay between them: so the same seed gives the same
// meeting.
class Meeting : private Relay::Lines {
 public:
  // What a game and its meeting tell each other begins with one of these.
  enum class Note : char {
    // from the game
    Begin,  // it has just started, and knows nothing of a line
    Open,   // a line to the relay
    Close,  //
    Say,    // a byte: whether it has to arrive; and the message
    Break,  // the line is dead for so many seconds
    Poor,   // so it is for everybody from now on: a LineQuality
    Relay,  // a byte: whether there is one
    Frame,  // is over: a byte, whether he waits for the others; and what is true of him
    // from the meeting
    Opened,
    Closed,
    Heard,  // the message
    Seen,   // another captain: the length of his name, the name, and what is true of him
    GoOn,   // the next frame: a byte, whether everybody has come so far
  };
  static void Write(int socket, Note note, std::string_view more = {});
  // False when nobody is there any more.
  static bool Read(int socket, Note& note, std::string& more);

  // 0 when all have played to their end. `play` plays one script, and gives its status.
  static int Hold(const List<std::pair<std::string, Script>>& parts, std::function<int(const Script&)> play);

 private:
  struct Captain {
    std::string name;
    int process = 0, socket = -1;
    std::string output;  // the file of what he prints
    std::string place;
    bool isWaiting = false, isOver = false;
    int line = -1;  // the relay's number for it
    PoorLine toRelay, toGame;
    double silentSince = 0;
  };

  Meeting();
  void Invite(const std::string& name, const Script& script, const std::function<int(const Script&)>& play);
  bool HearOf(Captain& captain);
  void Obey(Captain& captain, Note note, const std::string& more);
  void Lose(Captain& captain);
  void CarryLetters(Captain& captain, double till);
  void GiveUp(Captain& captain);
  void EndFrame();
  int Finish(Captain& captain);

  void Send(const std::vector<int>& lines, std::string_view message, bool isCertain) override;
  void Cut(int line) override;

  std::vector<std::unique_ptr<Captain>> captains;
  TemporaryFolder folder;
  Random keys{"keys of the relay"};
  Relay relay;
  bool isRelayOpen = true;
  double now = 0;
  int linesOpened = 0;
};
