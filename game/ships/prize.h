#pragma once

class Ship;
class ShipState;
struct Tovar;

// Whom a story wants boarded, nobody shall sink.
namespace Prize {

// She is one of these, and he has not boarded enough of them yet. Her script knows: its room has the body.
bool IsWanted(const ShipState& ship);
// She bears the sign of a task: to beat her, or to board her, will do for it.
bool IsMarked(const ShipState& ship);
// Volleys of it take her sails while she still floats, and has men. Of a wanted one they may take the men who
// would set them.
bool IsTakenWith(const Tovar& ammunition, const Ship& ship);
// A volley would now cost him his prize.
bool IsSpared(const Ship& ship);

}  // namespace Prize
