#pragma once

#include <string_view>

class Object;
class Ship;
class Telegraph;
struct Broadside;

enum class FightOrder {
  None,
  Flee,
  Escape,
  Stand,
  SetSail,
  Load,
  Aim,
  Fire,
  LongShot,
  Finish,
  Spare,
  Await,
  CloseIn,
  CloseLeft,
  CloseRight,
  TurnLeft,
  TurnRight,
};

// What the mate orders in a fight. He does not waver: whatever he has said last stays for as long as it is
// right, and goes at once when it no longer is. He leads his captain neither onto land nor into a wreck.
namespace OrdersInFight {

// This enemy, unless another one lies so well before his guns that she is worth a volley.
const Ship& WhomToFireAt(const Ship& mine, const Ship& enemy);
// Against this enemy; none when nothing is safe. `given` is what he has ordered last.
FightOrder Next(const Ship& mine, const Ship& enemy, FightOrder given);
// Into the ring beside a prize: one that closes in, or none.
FightOrder TowardRing(const Ship& mine, const Object& ring, FightOrder given);
// The key of his words.
const char* WordsOf(FightOrder order);
// He tells her helmsman where to go.
bool IsCourse(FightOrder order);
// He speaks of his own ship, whoever the enemy is.
bool IsOfOwnShip(FightOrder order);
// To which side she shall turn: -1 for the left one, 1 for the right one, and else 0.
int SideOf(FightOrder order);
// Whoever lies in this circle then is hurt.
bool IsAboutToStrike(const Telegraph& zone, const Ship& mine);

// What he says of a volley that has just been fired: well done, or why more balls did not hit.
std::string_view WordsFor(const Broadside& volley);

}  // namespace OrdersInFight
