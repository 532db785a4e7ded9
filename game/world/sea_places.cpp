/*
 * Reads the table of places as words, nine to a place, until one doesn't parse; those before it
 * are kept.
 */
#include "game/world/sea_places.h"

#include <sstream>

#include "engine/assets/asset.h"

List<SeaPlace> SeaPlace::All() {
  Asset<TextFile> table = Assets::Load<TextFile>(SeaPlacesTable);
  if (!table) return {};
  List<SeaPlace> places;
  std::istringstream words(table->text);
  // Fractions need a dot, whatever the global locale.
  words.imbue(std::locale::classic());
  for (SeaPlace p; words >> p.name >> p.sea >> p.place.x >> p.place.y >> p.heading >> p.isFort >> p.faction >>
                   p.icon >> p.saveIndex;)
    places.push_back(p);
  return places;
}
