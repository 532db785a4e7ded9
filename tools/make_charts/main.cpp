#include <unistd.h>

#include <iostream>

#include "engine/assets/asset.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "game/world/sea_places.h"
#include "tools/make_charts/chart_files.h"
#include "tools/make_charts/sea_source.h"

// Another build may write the same file, and a game read it, at this moment: each sees a whole one.
static void Write(const std::string& name, const std::string& content) {
  std::string file = Assets::Root() + name, own = file + "." + ToText(getpid());
  Files::Replace(own, content);
  Files::Rename(own, file);
}

// Writes grid, coasts and picture of each sea, and the table of their places, from the charts that people
// draw in content/source/charts, or from those of another content folder that is named. At a mistake it says
// where, and writes nothing.
int main(int count, char** arguments) {
  if (count > 1) Assets::SetRoot(arguments[1]);
  try {
    List<SeaSource> seas;
    for (int sea = 0; sea < 4; ++sea) CheckSea(seas.emplace_back(sea));
    std::string places = PlacesFile(seas);
    for (const SeaSource& sea : seas) {
      std::string number = ToText(sea.number);
      Write("tables/Map_" + number + "_ColisStrt.txt", GridFile(sea));
      Write("tables/Map_" + number + ".bytes", ContoursFile(sea));
      Write("pictures/Map-" + number + ".png", PictureFile(sea));
    }
    Write("tables/" + std::string(SeaPlacesTable) + ".txt", places);
  } catch (const GameError& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
