#pragma once

#include "game/catalogue/slot_type.h"

class ShipState;
struct Tovar;
template <class T>
class List;
template <class T>
class Ref;

namespace Berths {

struct Men {
  KOR_global::SlotType kind;
  int rank, count;
};
// Who would have to leave a ship with no more berths than these.
List<Men> Beyond(int berths);

// As many as find room on her deck in a fight.
int PlacesOfBoarders(const Ref<ShipState>& ship);

// How many beginners such a ship could still use, beside the wounded who will be well again: none while her
// sails and guns have theirs.
int WantedBy(const Tovar& hull);

// Whether men wait in this harbour, for hire or to be taken back.
bool HasMenAshore();

}  // namespace Berths
