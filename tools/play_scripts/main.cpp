#include <algorithm>
#include <iostream>

#include "engine/app/application.h"
#include "engine/app/engine.h"
#include "engine/app/screen.h"
#include "engine/base/date.h"
#include "engine/base/text.h"
#include "engine/data/temporary_folder.h"
#include "engine/scene/scenes.h"
#include "game/core/v_core.h"
#include "game/ships/hazards/tornado.h"
#include "game/world/new_global_map.h"
#include "tools/play_scripts/page_room.h"
#include "tools/play_scripts/playthrough.h"

static void BeginPlay() {
  Clock::Set(Date(2030, 5, 1, 12));
  NewGlobalMap::isDisabledOpenWorldResourcesLoading = Tornado::isDisabledTornado = true;
  Scenes::Open("Game");
  do Engine::RunFrame(1 / 60.0);
  while (!V_Core::Main_Gameplay);
  PutToSea();
}

// Those of content/source/scripts that the words name with all that belongs to them; without any, all.
static List<std::string> FaultsOf(const List<std::string>& names) {
  List<SourceScript> sources = ReadScripts();
  Playthrough playthrough(sources);
  auto isMeant = [&](const std::string& id) {
    return names.empty() ||
           std::ranges::any_of(names, [&](const auto& name) { return id.starts_with(name); });
  };
  List<std::string> faults;
  List<SourceScript> meant;
  std::ranges::copy_if(sources, std::back_inserter(meant),
                       [&](const SourceScript& source) { return isMeant(source.event.ID); });
  for (int language = 0; language < LanguageCount; ++language)
    std::ranges::move(TextsWithoutRoom(meant, static_cast<GameLanguage>(language)),
                      std::back_inserter(faults));
  for (const std::string& story : playthrough.Stories())
    if (isMeant(story)) std::ranges::move(playthrough.Play(story), std::back_inserter(faults));
  return faults;
}

// Plays the stories of content/source/scripts on each of their ways, and looks whether all that they say has
// room on a wide phone. Prints a line for each fault; the status is 1 when there is any. `play_scripts Frac_4
// Met_` takes only those whose ids begin so.
int main(int count, char** arguments) {
  TemporaryFolder folder;
  Application::SetDataFolder(folder.Path());
  Screen::SetSize(2340, 1080);
  try {
    BeginPlay();
    List<std::string> faults = FaultsOf(List<std::string>(arguments + 1, arguments + count));
    for (const std::string& fault : faults) std::cout << fault << '\n';
    std::cout << (faults.empty() ? "No faults" : ToText(faults.Count()) + " faults") << '\n';
    Engine::Reset();
    return faults.empty() ? 0 : 1;
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
