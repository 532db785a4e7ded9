/*
 * Names the nearest town on the present map that is open to the captain and has what he looks for.
 * With and That differ only in the test they hand to Find; where no town passes, the answer is an
 * empty string.
 */
#include "game/town/nearest_town.h"

#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/town/town_detector.h"
#include "game/world/new_global_map.h"

static bool IsOpen(const NewEvent& event) {
  if (event.ENABLE != 1 || event.SCR.empty() || event.SCR[0].type != CommandTypes::Town) return false;
  const CMD& town = event.SCR[0];
  return town.visualComponent && town.param_int[0] == SavesManager::Profile()->map.currentMapNumber &&
         TownDetector::IsOpenTo(town.param_int[1]);
}

template <class Has>
static std::string Find(Has has) {
  Vec3 ship = NewGlobalMap::singletone->ShipPointVirtual;
  const NewEvent* nearest = nullptr;
  auto way = [&](const NewEvent& town) { return (town.SCR[0].visualComponent->Position() - ship).Length(); };
  for (const auto& event : Events::NewEventsList())
    if (IsOpen(*event) && has(event->SCR[0]) && (!nearest || way(*event) < way(*nearest)))
      nearest = event.get();
  return nearest ? V_Localization::GetTextLang(nearest->NAME) : "";
}

std::string NearestTown::With(const char* service) {
  return Find([service](const CMD& town) { return town.param_str.Contains(service); });
}

std::string NearestTown::That(bool (*has)(const CMD& town)) { return Find(has); }
