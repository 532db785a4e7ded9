#pragma once

#include "tools/make_scripts/scripts.h"

// Tells what is written well, and would go wrong in play.
void CheckScripts(const List<SourceScript>& scripts);
// Tells of landings that nobody could end.
void CheckLandings(const List<SourceScript>& scripts);
// Tells of markets that would make a captain rich without a voyage, or by a single one.
void CheckMarkets(const List<SourceScript>& scripts);
// Tells of harbours without tasks, and of those whose tasks lead elsewhere.
void CheckWork(const List<SourceScript>& scripts);
