#pragma once

#include <string_view>

class Ship;
class Telegraph;
struct Broadside;

// What the mate orders in a fight. He does not waver: whatever he has said last stays for as long as it is
// right, and goes at once when it no longer is. He leads his captain neither onto land nor into a wreck.
namespace OrdersInFight {

// This enemy, unless another one lies so well before his guns that she is worth a volley.
const Ship& WhomToFireAt(const Ship& mine, const Ship& enemy);
// The key of his words against this enemy; empty when nothing is safe. `given` is what he has said last.
std::string_view Next(const Ship& mine, const Ship& enemy, std::string_view given);
// He tells her helmsman where to go.
bool IsCourse(std::string_view order);
// He speaks of his own ship, whoever the enemy is.
bool IsOfOwnShip(std::string_view order);
// To which side she shall turn: -1 for the left one, 1 for the right one, and else 0.
int SideOf(std::string_view order);
// Whoever lies in this circle then is hurt.
bool IsAboutToStrike(const Telegraph& zone, const Ship& mine);

// What he says of a volley that has just been fired: well done, or why more balls did not hit.
std::string_view WordsFor(const Broadside& volley);

}  // namespace OrdersInFight
