#include <unistd.h>

#include <iostream>

#include "engine/assets/asset.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "game/events/events_data_asset.h"
#include "tools/make_scripts/scripts.h"

// Another build may write the same table, and a game read it, at this moment: each sees a whole one.
static void Write(const std::string& table) {
  std::string file = Assets::Root() + "tables/" + EventsDataAsset::Path + ".bytes";
  if (Files::Exists(file) && Files::Read(file) == table) return;
  Files::MakeFolder(file.substr(0, file.rfind('/')));
  std::string own = file + "." + ToText(getpid());
  Files::Replace(own, table);
  Files::Rename(own, file);
}

static void Print(const SourceScript& script) {
  const NewEvent& event = script.event;
  std::cout << event.ID << '\n';
  for (int i = 0; i < event.SCR.Count(); ++i) {
    std::string number = ToText(i);
    number.insert(0, 4 - std::min<size_t>(number.size(), 4), ' ');
    std::cout << number << "  " << script.lines[i].text << "  (" << static_cast<int>(event.SCR[i].type)
              << ")\n";
  }
}

// Writes the table of scripts that the game reads from those that people write in content/source/scripts, or
// from those of another content folder that is named. At a slip it says where, and writes nothing. With the
// id of a script behind the folder it also prints this one and its ways, with the numbers of their steps and
// of their kinds.
int main(int count, char** arguments) {
  return RunMaker(count, arguments, [&] {
    List<SourceScript> scripts = ReadScripts();
    Write(TableOf(scripts));
    if (count < 3) return;
    std::string id = arguments[2];
    for (const SourceScript& script : scripts)
      if (script.event.ID == id || script.event.ID.starts_with(id + "/")) Print(script);
  });
}
