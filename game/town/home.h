#pragma once

#include <memory>
#include <string>

struct NewEvent;

// What a captain has left behind: his own town, and the ships that he doesn't sail.
namespace Home {

// The town's script; none where the scripts have none.
std::shared_ptr<NewEvent> Town();
std::string Title();
// How the town does and where the ships wait. Empty until he has been there, or has another ship.
std::string News();

}  // namespace Home
