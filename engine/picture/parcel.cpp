/*
 * Keeps dispatched parcels in one queue and sends them in that order, from the sixth picture after
 * their dispatch on, as far as each picture has room.
 */
#include "engine/picture/parcel.h"

#include <algorithm>
#include <cstdint>
#include <deque>

#include "engine/picture/ahead.h"

namespace {

struct Waiting {
  Parcel* parcel;
  int due;
};

std::deque<Waiting>& Queue() {
  static auto& queue = *new std::deque<Waiting>;
  return queue;
}

}  // namespace

void Parcel::Dispatch() {
  constexpr int way = 6;  // pictures, a tenth of a second
  Queue().push_back({this, count + way});
}

void Parcel::Recall() {
  std::erase_if(Queue(), [this](const Waiting& one) { return one.parcel == this; });
}

void Parcel::DeliverNow() {
  ++lateCount;
  size_t room = SIZE_MAX;
  Deliver(room);
  Recall();
}

void Parcel::DeliverAll() {
  constexpr size_t usualRoom = 1 << 20, roomInTheDark = 8 << 20;
  constexpr int patience = 60;  // pictures
  ++count;
  size_t room = Ahead::isDark ? roomInTheDark : usualRoom;
  while (!Queue().empty() && Queue().front().due <= count && room > 0) {
    const auto& [parcel, due] = Queue().front();
    // A heavy parcel holds up all behind it until 60 pictures past its due; then Deliver may wait
    // for it.
    if (!Ahead::isDark && parcel->IsHeavy() && count < due + patience) return;
    // Unfinished, it stays in front and goes on with the next picture.
    if (!parcel->Deliver(room)) return;
    Queue().pop_front();
  }
}
