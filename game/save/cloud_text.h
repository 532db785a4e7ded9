#pragma once

#include <future>
#include <string>

#include "engine/base/list.h"

// What is sent to the cloud: the text of a save file around a CloudDataContainer.
struct CloudText {
  std::string text;
  List<std::string> errors;  // why seas are missing in it
};

// The writer's thread has yet to finish it.
struct ComingCloudText : std::shared_future<CloudText> {};
