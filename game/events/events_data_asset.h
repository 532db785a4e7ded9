#pragma once

#include <string>
#include <string_view>

#include "engine/base/list.h"

struct NewEvent;

// The table of all scripts, as a new game begins with them. `make_scripts` writes it.
namespace EventsDataAsset {

constexpr const char* Path = "StarterSave/EventsDataAsset";

// A FormatError when it is cut off.
List<NewEvent> Read(std::string_view bytes);
std::string Write(List<NewEvent> events);

}  // namespace EventsDataAsset
