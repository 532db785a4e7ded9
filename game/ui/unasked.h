#pragma once

#include <string>

#include "game/ui/introductions.h"

// Windows that open by themselves: a gift, the news of a hunt. The captain has called none of them, so they
// come when the chart lies open and nothing else does, one each time that he opens it, and to nobody who has
// not yet been in a harbour. Once he has pointed at a place, or his ship sails, he has other plans: they wait
// until he opens it again.
namespace Unasked {

// Nothing is open, and nothing goes on that a window would break into.
bool IsCalm();

// Ask for it when all else is ready; whoever gets yes opens his window at once. He gets it once for each
// occasion, such as a day or an event, also after a restart.
bool TakeTurn(const std::string& window, const std::string& occasion, Topic topic);

// He has just had to do with something else: the next one waits until he opens the chart again.
void PutOff();

// The captain has opened the chart.
void BeginAnew();

}  // namespace Unasked
