/*
 * Keeps a record of a long game and stops it when it gets nowhere. Note is meant for each frame:
 * it sorts the frame's time under the place where the player is, lets WatchWay throw Stuck if
 * nothing has changed for too long, and prints a report after every 30 minutes. All spans are
 * counted in frames, so they are minutes of the game and not of the clock on the wall.
 */
#include "tools/drive/log_book.h"

#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <fstream>
#include <utility>

#include "engine/scene/object.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/core/whereabouts.h"
#include "game/save/saves_manager.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/ship_state.h"
#include "game/ui/in_front.h"
#include "game/world/new_global_map.h"
#include "tools/drive/play.h"

namespace {

constexpr int Minute = 60 * Play::FramesPerSecond;

// What the system has given it.
double Megabytes() {
  // The first two numbers are pages, all and resident. If the file cannot be read, the result is
  // 0.
  std::ifstream file("/proc/self/statm");
  double all = 0, resident = 0;
  file >> all >> resident;
  return resident * static_cast<double>(sysconf(_SC_PAGESIZE)) / 1e6;
}

// What the game holds of that.
double MegabytesInUse() {
  // Large blocks that malloc maps on their own are not part of uordblks, so hblkhd is added.
  struct mallinfo2 heap = mallinfo2();
  return static_cast<double>(heap.uordblks + heap.hblkhd) / 1e6;
}

}  // namespace

void LogBook::Times::Add(double milliseconds) {
  // Each step is wider than the one before by the factor Growth, so few counters cover short and
  // long times alike. First * Growth^2.5 falls into step 2. What is shorter than First goes into
  // step 0, what is too long into the last.
  double step = std::log(std::max(milliseconds, First) / First) / std::log(Growth);
  ++steps[std::min(static_cast<size_t>(step), steps.size() - 1)];
  ++count;
}

double LogBook::Times::At(double share) const {
  // Walks up the steps until the wanted share of times is used up. For half of 5 times that is 3;
  // with 2, 2 and 1 in the steps it stops at step 1 and gives that step's upper edge, First *
  // Growth^2.
  int left = static_cast<int>(std::ceil(share * count));
  size_t step = 0;
  while (step < steps.size() && (left -= steps[step]) > 0) ++step;
  return First * std::pow(Growth, static_cast<double>(step + 1));
}

LogBook::Where LogBook::Here() {
  // The first that fits wins, so a black screen counts as Dark wherever he is.
  if (!Now::Clear()) return Dark;
  if (!V_Core::Main_Gameplay) return Menu;
  if (Whereabouts::OnDeck()) return Deck;
  if (Whereabouts::OnFoot()) return Ashore;
  if (Now::Map()) return Chart;
  return Now::Town() ? Harbour : Sea;
}

void LogBook::Note() {
  Where here = Here();
  times[here].Add(Play::frameTime);
  WatchWay(here);
  if (++frames % (30 * Minute) == 0) Print();
}

void LogBook::WatchWay(Where here) {
  constexpr int longestNight = Minute / 2, aground = 3 * Minute / 2, hangingAbout = 40 * Minute;
  dark = here == Dark ? dark + 1 : 0;
  if (dark > longestNight) throw Stuck{"the screen stays black"};

  // Any change of place starts the count again, and a black screen is a place too.
  atOnePlace = here == std::exchange(before, here) ? atOnePlace + 1 : 0;
  if (atOnePlace > hangingAbout) throw Stuck{std::string("he cannot get away: ") + Names[here]};

  constexpr float way = 0.3f;
  bool isSailing = !InFront::Holds(InFront::Orders) && FittedShip::GRUZOPODJOMmul > 0 && !Now::Boarding() &&
                   !Now::Defeated() &&
                   ((here == Sea && MyShip()->Ship_TargetSpeed > 0) ||
                    (here == Chart && NewGlobalMap::IsSailing() && !V_Core::Pause));
  // Lying still only counts while the ship should be moving; any other frame clears the count.
  if (!isSailing) {
    still = 0;
    return;
  }
  Vec3 place = here == Chart ? NewGlobalMap::singletone->ShipPointVirtual * NewGlobalMap::SCALE_COORD
                             : MyShip()->Owner().Position();
  // Measured from where she last counted as moved, not from the frame before, so slow progress
  // adds up. Circling within 0.3 for a minute and a half still counts as lying still.
  bool hasMoved = (place - lastPlace).Length() > way;
  if (hasMoved) lastPlace = place;
  still = hasMoved ? 0 : still + 1;
  if (still > aground)
    throw Stuck{here == Chart ? "the ship lies still on the chart" : "the ship is aground"};
}

void LogBook::Print() {
  // A second call without a new frame prints nothing.
  if (frames == printed) return;
  printed = frames;
  const SaveDataProfile& profile = *SavesManager::Profile();
  const SaveDataStatistics& deeds = profile.statistics;
  std::printf(
      "%4d min: %.0f MB, %.0f of them in use; sea %d, ship %d, gold %d; %d won, %d lost, %d boarded, %d "
      "tasks\n",
      frames / Minute, Megabytes(), MegabytesInUse(), profile.map.currentMapNumber + 0,
      MyShip() ? MyShip()->CaseIndex : 0, profile.piastresAmount.Get(), deeds.kills.Get(), deeds.lose.Get(),
      deeds.abordagesTotal.Get(), deeds.questsDone.Get());
  for (size_t where = 0; where < times.size(); ++where)
    if (const Times& here = times[where]; here.Count() > 0)
      std::printf("  %-8s %5.1f min  %.2f ms, one of 100 above %.2f, the longest %.1f\n", Names[where],
                  static_cast<double>(here.Count()) / Minute, here.At(0.5), here.At(0.99), here.At(1));
  std::fflush(stdout);
  // The frame times start afresh with each report, while the minutes and deeds above run on.
  times = {};
}
