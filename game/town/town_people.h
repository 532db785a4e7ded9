#pragma once

// Who has something for the captain in the town where his ship lies.
enum class TownPeople {
  Nobody,
  Faction,
  Settlers,  // of a faction in the New World: they have other tasks, and do no favours
  Academy,   // founded by pirates, who still do theirs
  Own,       // it is his town
};

TownPeople PeopleHere();
// Theirs; pirates where it is none.
int FactionHere();
