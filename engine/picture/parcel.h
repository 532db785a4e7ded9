#pragma once

#include <cstddef>

// Something of content on its way to the graphics card. Another thread reads it; a fixed number of pictures
// later it is sent, as far as each picture has room for it. Whoever draws it earlier sends it at once.
class Parcel {
 public:
  Parcel() = default;
  Parcel(const Parcel&) = delete;
  virtual ~Parcel() { Recall(); }

  // Before each picture: sends what is due.
  static void DeliverAll();
  // Of the pictures so far.
  static int Count() { return count; }
  // Of what was drawn before it had arrived.
  static int LateCount() { return lateCount; }

 protected:
  void Dispatch();
  // The parcel is drawn, and not there yet.
  void DeliverNow();
  // The parcel does not come any more, or is there already.
  void Recall();

 private:
  // It is so large that to wait for it would halt the game, and not read yet.
  virtual bool IsHeavy() const { return false; }
  // Waits for what has not been read yet. Takes the bytes that it sends from the room; false: there is more.
  virtual bool Deliver(size_t& room) = 0;

  static inline int count = 0, lateCount = 0;
};
