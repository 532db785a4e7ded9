#pragma once

#include "game/loc/game_language.h"
#include "tools/make_scripts/scripts.h"

// Whether all that scripts say has room where it is read: their titles, pages, questions, answers and notes,
// without any scrolling. The game scene has to be there, with these scripts in it. Tells a line for each text
// that has none.
List<std::string> TextsWithoutRoom(const List<SourceScript>& sources, GameLanguage language);
