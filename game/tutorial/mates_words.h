#pragma once

#include <string>

#include "engine/base/math.h"

// How the mate puts what he has to say.
namespace MatesWords {

// By the key of their text.
std::string Words(const char* key);
// With what the text leaves open.
std::string TellOf(const char* words, const std::string& what);
std::string TellOf(const char* words, const std::string& what, const std::string& where);

// Why the guns load for so long.
std::string TellOfFewGunners();

struct Cries {
  const char *seen, *behind, *left, *right;
};
// By what the screen shows, wherever the bow points.
const char* CryFor(const Vec3& place, const Cries& cries);

}  // namespace MatesWords

// What he says once, for some seconds.
struct MatesRemark {
  int quarters = 40;    // of a second
  int understood = 16;  // after so many of them
  bool hasBegun = false;
  int said = 0;       // quarters of a second
  double saidAt = 0;  // the last one

  // If something comes between then, he does not say it again.
  bool IsDue();
  // Once there is a reason for it, he says it to the end.
  bool IsDueSince(bool hasReason) { return (hasBegun |= hasReason) && IsDue(); }
};
