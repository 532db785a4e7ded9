#pragma once

#include <string>

#include "engine/base/date.h"
#include "engine/scene/component.h"

// A clock that the player cannot set, for daily rewards and timed offers. It asks a time server (by SNTP) how
// far the device's clock is off; until one has answered, it asks again every minute.
class UTCTime : public Component {
 public:
  static constexpr float refreshTime = 60;
  static constexpr double milis24h = 86'400'000, milis4days = 345'600'000;

  // The last query has succeeded: what depends on the time may be granted.
  static inline bool timeFromNetwork = false;

  // The server. A scene without this component has none to ask.
  std::string host;
  int port = 123;

  // The device's clock, put right by the last answer. Costs nothing.
  static Date GetTime();
  // Asks, and lets the game go on: the answer counts from the frame in which it arrives.
  static void Refresh();
  // It has not arrived yet; nor has it been given up.
  static bool IsAsking();
  // Asks, and holds up the frame for the answer, a second at most. Without one it is the device's own time.
  static Date CurrentUTCTime();
  // The device's clock in milliseconds since 1900.
  static double LocalTime();

  static void Fields(FieldList& f);
  void OnFrame() override;
  void OnDisabled() override;

 private:
  static void TakeAnswer();
  static void Fail(const std::string& why);

  static inline double deltaMillis = 0;
  static inline float refreshDelay = 0;
};
