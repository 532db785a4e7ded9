/*
 * Works out from the event state and the profile's map who deals with the captain in a town; the
 * special cases are tested before the range of factions.
 */
#include "game/town/town_people.h"

#include <algorithm>

#include "game/events/events.h"
#include "game/save/saves_manager.h"
#include "game/town/our_town_script.h"
#include "game/world/map_loader.h"

TownPeople PeopleHere() {
  constexpr int academy = -2;
  int faction = Events::InTownFortFraction;
  if (!Events::Town_Event) return TownPeople::Nobody;
  if (OurTownScript::InOurTown()) return TownPeople::Own;
  // Has to come before the range test, which would turn -2 into Nobody.
  if (faction == academy) return TownPeople::Academy;
  if (faction < 0 || faction >= SavesManager::Fractions().fractionToPlayer.Count()) return TownPeople::Nobody;
  bool isNewWorld = SavesManager::Profile()->map.currentMapNumber == static_cast<int>(MapTypes::NewWorld);
  return isNewWorld ? TownPeople::Settlers : TownPeople::Faction;
}

int FactionHere() { return std::max(Events::InTownFortFraction, 0); }
