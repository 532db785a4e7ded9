#pragma once

#include <string>

class Words;

// This game's seat at a meeting of several captains.
namespace Seat {

// Before anything is played. `number` tells the captains apart.
void Take(int socket, int number, const std::string& name);
bool IsTaken();
// 0 for who plays alone.
int Number();
// Before each start of the game: from now on it keeps step with the others, and has a line to their relay.
void SitDown();
// After it: a new captain is called as the script calls him.
void GiveName();

// ---- commands

// Until all others have come so far.
void AwaitOthers(Words& words);
// MILLISECONDS PERCENT: what the line takes from captain to captain, and loses on each way.
void MakeLinePoor(Words& words);
// SECONDS
void BreakLine(Words& words);
// Until a captain opens one.
void TakeRelayAway(Words& words);
// [NUMBER]: the same ships float in the games of all captains who are at sea in the room, one of these drives
// each, and so many are the computer's.
void ExpectAgreement(Words& words);
// NAME SECONDS: his ship is in sight, and never jumps, nor sails where he has not been.
void WatchGlide(Words& words);

}  // namespace Seat
