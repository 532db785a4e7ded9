#include "engine/app/pace.h"

namespace {

constexpr double Frame = 1.0 / 60;
constexpr int MostInOnePicture = 4;

}  // namespace

Pace::Due Pace::Take(double now) {
  // Waking up a little early is on time.
  int frames = static_cast<int>((now - done) / Frame + 0.05);
  if (frames <= MostInOnePicture) {
    done += frames * Frame;
    return {frames, Frame};
  }
  double gap = now - done;
  done = now;
  return {1, gap};
}

double Pace::Next() const { return done + Frame; }
