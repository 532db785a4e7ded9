#include "engine/assets/asset.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "tools/make_places/place.h"

static void WriteAll(const Things& things, const List<Place>& places) {
  const std::string folder = "tables/Locations/";
  List<std::string> files;
  for (const Place& place : places) {
    files.push_back(place.Name().text + ".txt");
    WriteMade(folder + files.back(), place.File().Print());
  }
  // A harbour would still find what it was called before.
  for (const std::string& file : Files::Names(Assets::Root() + folder))
    if (!files.Contains(file)) Files::Delete(Assets::Root() + folder + file);
  WriteMade("templates/Game/things.xml",
            "<!-- Made by make_places. -->\n<object><Location_Load templateNames=\"" + things.Names() +
                "\"/></object>\n");
}

// Writes what stands at each place of the sea, and the list of all things, from what people write in
// content/source/places, or in another content folder that is named. It tells the first mistake of each place
// that has one, and writes nothing then.
int main(int count, char** arguments) {
  return RunMaker(count, arguments, [] {
    std::vector<Land> lands = Land::Read(Files::Read(Assets::Root() + "models/lands.txt"));
    Things things(lands);
    List<Place> places;
    List<Record> names;
    std::string mistakes;
    for (const std::string& source : SourceFiles("places"))
      for (const List<Piece>& entry : ReadEntries(source)) try {
          names.push_back({places.emplace_back(entry, things, lands).Name()});
        } catch (const GameError& error) {
          mistakes += (mistakes.empty() ? "" : "\n") + std::string(error.what());
        }
    if (!mistakes.empty()) throw FormatError(mistakes);
    ExpectUniqueIds(names);
    WriteAll(things, places);
  });
}
