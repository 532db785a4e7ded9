#pragma once

#include <cstdint>
#include <string_view>

// A stream of chance for one subject. What one subject draws leaves the luck of all others as it was.
class Random {
 public:
  constexpr explicit Random(std::string_view subject) : name(NumberOf(subject)) {}
  Random(const Random&) = delete;
  Random& operator=(const Random&) = delete;

  // All streams begin anew. The same seed gives the same game.
  static void Seed(uint64_t seed);
  // The seed and all that was drawn since, as one number.
  static uint64_t History();
  // From here on it draws what it always draws for this name, in every game.
  void BeginAs(std::string_view name);

  // From `low` up to, but not including, `high`; `low` when both are equal. Bounds given the wrong way round
  // are swapped.
  int Range(int low, int high);
  // Both ends included.
  float Range(float low, float high);

 private:
  static constexpr uint64_t NumberOf(std::string_view text) {
    uint64_t number = 0xCBF29CE484222325;
    for (char letter : text) number = (number ^ static_cast<unsigned char>(letter)) * 0x100000001B3;
    return number;
  }
  void Begin(uint64_t seed);
  uint64_t Next();

  uint64_t name;
  uint64_t state[4] = {};
  int beginning = 0;  // which of all seeds it goes by
};
