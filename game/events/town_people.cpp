/*
 * Sorts those who hold a town by its ID, its faction and its sea, either for the town the ship is
 * in or for the one a script describes.
 */
#include "game/events/town_people.h"

#include <algorithm>

#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/events/our_town.h"
#include "game/save/saves_manager.h"
#include "game/world/map_loader.h"

static TownPeople PeopleOf(std::string_view town, int faction, int sea) {
  constexpr int academy = -2;
  // The order matters: the captain's own town comes before any faction, and the academy's -2
  // before the range check, which would make it Nobody.
  if (town == OurTown::Id) return TownPeople::Own;
  if (faction == academy) return TownPeople::Academy;
  if (faction < 0 || faction >= SavesManager::Fractions().fractionToPlayer.Count()) return TownPeople::Nobody;
  return sea == static_cast<int>(MapTypes::NewWorld) ? TownPeople::Settlers : TownPeople::Faction;
}

TownPeople PeopleHere() {
  const std::shared_ptr<NewEvent>& town = Events::Town_Event;
  if (!town) return TownPeople::Nobody;
  return PeopleOf(town->ID, Events::InTownFortFraction, SavesManager::Profile()->map.currentMapNumber);
}

TownPeople PeopleOf(const NewEvent& town) {
  // The first step of a town's script holds its sea at 0 and its faction at 1.
  const List<int>& place = town.SCR[0].param_int;
  return PeopleOf(town.ID, place[1], place[0]);
}

int FactionHere() { return std::max(Events::InTownFortFraction, 0); }
