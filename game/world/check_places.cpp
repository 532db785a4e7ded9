#include "engine/content/check.h"
#include "game/catalogue/table_mistakes.h"
#include "game/world/sea_places.h"

static const ContentCheck places([] {
  List<SeaPlace> all = SeaPlace::All();
  if (all.empty()) return;
  TableMistakes::Keys keys = TableMistakes::TextKeys();
  for (const SeaPlace& place : all) TableMistakes::ExpectText(keys, SeaPlacesTable, place.name, place.name);
});
