#pragma once

#include "engine/base/date.h"

// What goes on at sea for some days, if our server has announced it: beasts come up from the deep, or robbers
// are about.
namespace LiveEvent {

enum class Kind { None, SeaRobbery, DeepSea };  // as VandrelokProperties::liveopsEventType has it

// Until it ends, by the device's clock. Nothing when it does not go on just now.
TimeSpan TimeLeft(Kind kind);
inline bool IsOn(Kind kind) { return TimeLeft(kind) > TimeSpan(); }

}  // namespace LiveEvent
