/*
 * Finds a town on the present sea that is open to the captain and passes a test, and gives its
 * name in his language. The public calls all end in NameOfNearest and differ in the test they
 * bring.
 */
#include "game/events/nearest_town.h"

#include "game/events/goals.h"
#include "game/events/harbour_terms.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"

template <class Has>
static std::string NameOfNearest(Has has) {
  int sea = SavesManager::Profile()->map.currentMapNumber;
  List<Goal> towns = PlacesWhere([&](const CMD& place) {
    return place.type == CommandTypes::Town && place.param_int[0] == sea &&
           HarbourTerms::IsOpenTo(place.param_int[1]) && has(place);
  });
  // Counts on PlacesWhere to put the nearest place first.
  return towns.empty() ? "" : V_Localization::GetTextLang(towns[0].host->NAME);
}

std::string NearestTown::With(const char* service) {
  return NameOfNearest([service](const CMD& town) { return town.param_str.Contains(service); });
}

std::string NearestTown::WhereToRefit() {
  std::string town = With(Refits);
  // No town, no sentence, rather than one with a gap.
  return town.empty() ? "" : FillPlaceholder(V_Localization::GetTextLang("refit_at"), 0, town);
}

std::string NearestTown::That(const std::function<bool(const CMD& town)>& has) { return NameOfNearest(has); }
