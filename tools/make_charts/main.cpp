#include "engine/base/text.h"
#include "game/world/sea_places.h"
#include "tools/make_charts/chart_files.h"
#include "tools/make_charts/sea_source.h"

// Writes grid, coasts and picture of each sea, and the table of their places, from the charts that people
// draw in content/source/charts, or from those of another content folder that is named. At a mistake it says
// where, and writes nothing.
int main(int count, char** arguments) {
  return RunMaker(count, arguments, [] {
    List<SeaSource> seas;
    for (int sea = 0; sea < 4; ++sea) CheckSea(seas.emplace_back(sea));
    std::string places = PlacesFile(seas);
    for (const SeaSource& sea : seas) {
      std::string number = ToText(sea.number);
      WriteMade("tables/Map_" + number + "_ColisStrt.txt", GridFile(sea));
      WriteMade("tables/Map_" + number + ".bytes", ContoursFile(sea));
      WriteMade("pictures/Map-" + number + ".png", PictureFile(sea));
    }
    WriteMade("tables/" + std::string(SeaPlacesTable) + ".txt", places);
  });
}
