/*
 * Registers a content check that compares the harbours of the sea charts with the location files.
 * Each place first needs its text and its file, then quays and harbours are matched both ways, and
 * last the four seas are laid out to see which locations they ask for. What fails goes to
 * TableMistakes as a report.
 */
#include "engine/assets/asset.h"
#include "engine/content/check.h"
#include "game/catalogue/table_mistakes.h"
#include "game/world/location_file.h"
#include "game/world/sea_chart.h"
#include "game/world/sea_layout.h"
#include "game/world/sea_places.h"

namespace {

void ExpectPlace(const char* table, const std::string& name) {
  if (!Assets::Find<TextFile>("Locations/" + name))
    TableMistakes::Report(table, name, "content/source/places does not say what stands there");
}

// A harbour has its quay, and a quay its harbour. One that grows has a place for each size: t_bay, t_bay_1
// and so on.
void CheckQuays(const List<SeaPlace>& places) {
  for (const std::string& name : ContentCheck::Files("tables/Locations", ".txt")) {
    // A ship place of exactly zero counts as no quay.
    bool hasQuay = LocationFile::Read(Assets::Find<TextFile>("Locations/" + name)->text).shipPlace != Vec3{};
    auto place = std::ranges::find(places, name, &SeaPlace::name);
    // With a harbour t_bay, the file t_bay_1 may have a quay without a chart entry of its own.
    bool isGrown =
        std::ranges::any_of(places, [&](const SeaPlace& one) { return name.starts_with(one.name + "_"); });
    if (hasQuay && !isGrown && place == places.end())
      TableMistakes::Report(SeaPlacesTable, name,
                            "this place has a quay, but no chart has a harbour of its name");
    if (!hasQuay && place != places.end() && !place->isFort)
      TableMistakes::Report(SeaPlacesTable, name, "this harbour has no quay in content/source/places");
  }
}

// What the layout of a sea asks for.
void CheckLayout(int sea, const List<SeaPlace>& places) {
  SeaChart chart = SeaChart::Read(sea);
  const List<int>& grid = chart.grid;
  // The grid is filled row by row: were Columns 10, index 23 would be column 3, row 2. LayOutSea
  // comes after this, and the names are read only after that, from the same shared cells.
  for (int i = 0; i < grid.Count(); ++i)
    SeaGrid::At({i % SeaGrid::Columns, i / SeaGrid::Columns}).grid = grid[i];
  List<GridPlace> harbours;
  for (const SeaPlace& place : places)
    if (place.sea == sea) harbours.push_back(SeaGrid::Of({place.place.x, 0, place.place.y}));
  LayOutSea(static_cast<MapTypes>(sea), harbours, chart.places);
  for (int i = 0; i < grid.Count(); ++i) {
    const std::string& name = SeaGrid::At({i % SeaGrid::Columns, i / SeaGrid::Columns}).prefLocation;
    if (!name.empty()) ExpectPlace(SeaPlacesTable, name);
  }
}

}  // namespace

static const ContentCheck places([] {
  List<SeaPlace> all = SeaPlace::All();
  if (all.empty()) return;
  TableMistakes::Keys keys = TableMistakes::TextKeys();
  for (const SeaPlace& place : all) {
    TableMistakes::ExpectText(keys, SeaPlacesTable, place.name, place.name);
    ExpectPlace(SeaPlacesTable, place.name);
  }
  CheckQuays(all);
  for (int sea = 0; sea < 4; ++sea) CheckLayout(sea, all);
});
