#pragma once

#include <algorithm>
#include <deque>
#include <string>

#include "engine/base/random.h"

struct LineQuality {
  float delay = 0.01f;  // seconds, more or less
  float loss = 0;       // the share of all packets
};

// One way of a line between a game and its relay: what is said there arrives late, and some of it never does.
class PoorLine {
 public:
  static inline LineQuality quality;  // of all of them

  // What has to arrive is said again until it does, and holds up whatever has to come after it.
  void Say(std::string message, bool isCertain, double now) {
    double arrival = std::max(now, deadTill) + Delay();
    for (; IsLost(); arrival += Again)
      if (!isCertain) return;
    if (!isCertain && now < deadTill) return;
    Queue(std::move(message), isCertain ? certain : latest, arrival);
  }
  // Comes by itself, whatever the line is like.
  void Tell(std::string message, double arrival) { Queue(std::move(message), certain, arrival); }
  // Nothing gets through until then.
  void Break(double till) { deadTill = till; }
  bool IsDead(double now) const { return now < deadTill; }
  void Forget() {
    certain.clear();
    latest.clear();
  }

  template <class Listener>
  void Arrive(double now, Listener&& hear) {
    for (std::deque<Letter>* way : {&certain, &latest})
      while (!way->empty() && way->front().arrival <= now) {
        std::string message = std::move(way->front().message);
        way->pop_front();
        hear(message);
      }
  }

 private:
  struct Letter {
    double arrival;
    std::string message;
  };
  static constexpr double Again = 0.2;  // seconds until it is sent once more
  static inline Random chance{"a line to the relay"};

  static double Delay() { return quality.delay * chance.Range(0.8f, 1.3f); }
  static bool IsLost() { return chance.Range(0.0f, 1.0f) < quality.loss; }
  // Nothing overtakes its like.
  static void Queue(std::string message, std::deque<Letter>& way, double arrival) {
    if (!way.empty()) arrival = std::max(arrival, way.back().arrival);
    way.push_back({arrival, std::move(message)});
  }

  std::deque<Letter> certain, latest;
  double deadTill = 0;
};
