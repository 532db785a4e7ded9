#pragma once

#include "game/catalogue/slot_type.h"

template <class T>
class List;

namespace Berths {

struct Men {
  KOR_global::SlotType kind;
  int rank, count;
};
// Who would have to leave a ship with no more berths than these.
List<Men> Beyond(int berths);

}  // namespace Berths
