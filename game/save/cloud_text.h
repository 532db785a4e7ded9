#pragma once

#include <string>

#include "engine/base/list.h"

// What is sent to the cloud: the text of a save file around a CloudDataContainer.
struct CloudText {
  std::string text;
  List<std::string> errors;  // why seas are missing in it
};
