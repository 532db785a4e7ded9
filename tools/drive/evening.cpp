/*
 * Lets a captain play up to some frame, stops him as if the power failed, and checks the next time
 * that the loaded game is one he really had. PlayOn notes his possessions after each frame in
 * memory that the processes share, and ends the play with an exception. ExpectFrom has to compare
 * before PlayOn is called again, because that starts the notes anew.
 */
#include "tools/drive/evening.h"

#include <sys/mman.h>

#include <algorithm>
#include <utility>

#include "engine/base/error.h"
#include "engine/base/random.h"
#include "engine/base/time.h"
#include "game/catalogue/tovar.h"
#include "game/save/saves_manager.h"
#include "tools/drive/equip.h"
#include "tools/drive/persistent_captain.h"
#include "tools/drive/play.h"
#include "tools/drive/possessions.h"
#include "tools/drive/words.h"

namespace {

constexpr int Minute = 62 * Play::FramesPerSecond;  // with the second for which a save may wait

// All processes of a script share it.
struct Memory {
  // A ring: once Minute frames are noted, the next one overwrites the oldest.
  std::array<Possessions, Minute> minute;
  int frames = 0;
  unsigned evenings = 0;

  // While he reads, nothing is played.
  void Note() {
    if (Time::Frame() == 0 && frames > 0) --frames;
    minute[static_cast<size_t>(frames++ % Minute)] = Possessions::Now();
  }
  const Possessions& Before(int past) const {
    // With five frames noted, past 0 reads index 4. It has to be smaller than Length().
    return minute[static_cast<size_t>((frames - 1 - past) % Minute)];
  }
  int Length() const { return std::min(frames, Minute); }
};

Memory& Remembered() {
  // The mapping begins as zero bytes, and no constructor runs. Possessions must not point into the
  // memory of one process, since another one reads them.
  static void* shared =
      mmap(nullptr, sizeof(Memory), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  if (shared == MAP_FAILED) throw IoError("no memory can be shared");
  return *static_cast<Memory*>(shared);
}

// Before the first game begins, or each would have its own.
const Memory& made = Remembered();

// Every process begins with the luck of the script.
unsigned DrawSeed() {
  static Random luck("evening");
  return static_cast<unsigned>(luck.Range(0, 1 << 20)) + 7919 * Remembered().evenings++;
}

void ExpectFrom(int frames) {
  const Memory& memory = Remembered();
  Possessions found = Possessions::Now();
  std::string least;
  for (int past = 0; past < frames; ++past) {
    std::string difference = found.DifferenceFrom(memory.Before(past));
    if (past == 0 || difference.size() < least.size()) least = difference;
    if (!difference.empty()) continue;
    // Any frame of the window may match, but the hours may not fall below those of its oldest
    // frame.
    if (found.hours < memory.Before(frames - 1).hours - 0.01) throw GameError("hours are lost");
    return;
  }
  if (frames > 0) throw GameError("no frame of the last minute had such " + least);
}

struct ItIsLate {};

void PlayOn(unsigned seed, int frames, bool isLast) {
  Memory& memory = Remembered();
  memory.frames = 0;
  memory.Note();
  auto before = std::exchange(Play::afterFrame, [&memory, left = frames]() mutable {
    memory.Note();
    // The frame is noted before he is stopped, so the last one counts too.
    if (--left == 0) throw ItIsLate{};
  });
  try {
    PersistentCaptain captain(seed);
    while (!isLast || !PersistentCaptain::HasServedAll()) captain.DoNextThing();
  } catch (const ItIsLate&) {
    if (isLast) throw GameError("he is still at " + PersistentCaptain::WhatIsLeft());
  }
  Play::afterFrame = before;
  // What was handed to the disk before the power fails is there.
  SavesManager::Instance->WaitForWriter();
}

}  // namespace

void PlayEvening(Words& words) {
  int most = words.NextInt("the seconds") * Play::FramesPerSecond;
  bool isWhole = !words.AtEnd() && words.Next("whole") == "whole";
  ExpectFrom(isWhole ? 1 : Remembered().Length());
  unsigned seed = DrawSeed();
  // From 1 to most frames: with most at 600, a seed of 1300 gives 101.
  PlayOn(seed, 1 + static_cast<int>(seed) % most, false);
}

void PlayToTheEnd(Words& words) {
  ExpectFrom(Remembered().Length());
  PlayOn(DrawSeed(), words.NextInt("the seconds") * Play::FramesPerSecond, true);
  while (!words.AtEnd()) {
    const Tovar& goods = NextGoods(words);
    int paid = SavesManager::Profile()->GetTowarCountUNIVERSAL(goods._SysIndex, SaveDataProfile::Hold);
    if (paid != 1) throw GameError("he has " + goods._ID + " " + std::to_string(paid) + " times");
  }
}
