#pragma once

struct NewEvent;

// As charts, scripts and saves number them.
namespace Factions {
enum { Pirates, Returned, Seekers, BlackFlame, Traders, Kingdom, Dominion, Order, Protectorate };
}

// Who has something for the captain in the town where his ship lies.
enum class TownPeople {
  Nobody,
  Faction,
  Settlers,  // of a faction in the New World: they have other tasks, and do no favours
  Academy,   // of retired pirates, who do theirs
  Own,       // the town is the captain's
};

TownPeople PeopleHere();
TownPeople PeopleOf(const NewEvent& town);
// Theirs; pirates where it is none.
int FactionHere();
