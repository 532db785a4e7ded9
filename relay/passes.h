#pragma once

#include <cstdint>

// Shows that somebody hears what is sent to his address: nobody can guess the pass of another one. So nobody
// opens lines in the name of others, and has the relay answer them.
class Passes {
 public:
  // `secret`: two numbers that nobody can guess.
  Passes(uint64_t secret, uint64_t moreSecret) : secret{secret, moreSecret} {}

  // Holds for a minute at least.
  uint32_t For(uint32_t address, double now) const { return Make(address, Minute(now)); }
  bool IsGood(uint32_t pass, uint32_t address, double now) const {
    return pass == Make(address, Minute(now)) || pass == Make(address, Minute(now) - 1);
  }

 private:
  static uint32_t Minute(double now) { return static_cast<uint32_t>(now / 60); }
  uint32_t Make(uint32_t address, uint32_t minute) const;

  uint64_t secret[2];
};
