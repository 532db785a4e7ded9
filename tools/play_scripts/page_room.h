#pragma once

#include "tools/make_scripts/scripts.h"

// Whether all that a script says has room where it is read: its pages, questions, answers and notes, without
// any scrolling, in every language, on a wide phone. The game scene has to be there, with these scripts in
// it. Tells a line for each text that has none.
List<std::string> TextsWithoutRoom(const SourceScript& source);
