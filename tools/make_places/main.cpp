#include <iostream>

#include "engine/assets/asset.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "tools/make_places/place.h"

static void WriteAll(const Things& things, const List<Place>& places) {
  for (const Place& place : places)
    WriteMade("tables/Locations/" + place.Name().text + ".txt", place.File().Print());
  WriteMade("templates/Game/things.xml",
            "<!-- Made by make_places. -->\n<object><Location_Load templateNames=\"" + things.Names() +
                "\"/></object>\n");
}

// Writes what stands at each place of the sea, and the list of all things, from what people write in
// content/source/places, or in another content folder that is named. It tells the first mistake of each place
// that has one, and writes nothing then.
int main(int count, char** arguments) {
  if (count > 1) Assets::SetRoot(arguments[1]);
  bool hasFailed = false;
  auto tell = [&](const GameError& error) {
    std::cerr << error.what() << '\n';
    hasFailed = true;
  };
  try {
    std::vector<Land> lands = Land::Read(Files::Read(Assets::Root() + "models/lands.txt"));
    Things things(lands);
    List<Place> places;
    List<Record> names;
    for (const std::string& source : SourceFiles("places"))
      for (const List<Piece>& entry : ReadEntries(source)) try {
          names.push_back({places.emplace_back(entry, things, lands).Name()});
        } catch (const GameError& error) {
          tell(error);
        }
    ExpectUniqueIds(names);
    if (!hasFailed) WriteAll(things, places);
  } catch (const GameError& error) {
    tell(error);
  }
  return hasFailed;
}
