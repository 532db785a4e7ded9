// The quests that a town has for the captain.

#include <algorithm>

#include "engine/base/text.h"
#include "game/core/now.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/world/map_loader.h"

namespace {

constexpr int Academy = -2;

// What a faction has to think of him before it gives him its quests, two by two.
constexpr int LeastRegard[] = {-1000, -1000, 0, 0, 250, 250, 500, 500, 750, 750};

enum class State { Missing, Waits, Runs };

State StateOf(const std::string& id) {
  int index = Events::GetEventIndex(id);
  if (index < 0) return State::Missing;
  return Events::NewEventsList()[index]->ENABLE == 1 ? State::Runs : State::Waits;
}

bool IsAvailable(int faction, int number) {
  std::string name = ToText(faction) + "_" + ToText(number);
  bool isNewWorld = SavesManager::Profile()->map.currentMapNumber == static_cast<int>(MapTypes::NewWorld);
  // He is given it again when its time of rest is over.
  std::string rest = (isNewWorld ? "Drac_" : "Frac_") + name + "_culldown";
  return StateOf((isNewWorld ? "DLCFrac_" : "Frac_") + name) == State::Waits && StateOf(rest) != State::Runs;
}

int CountFor(int faction) {
  if (faction == Academy) return 1;
  if (faction < 0) return 0;
  int regard = SavesManager::Fractions().fractionToPlayer[faction], count = 0;
  for (int quest = 0; quest < static_cast<int>(std::size(LeastRegard)); ++quest)
    count += regard >= LeastRegard[quest] && IsAvailable(faction, quest + 1);
  return count;
}

}  // namespace

int ConfigPanel::CountAvailableQwests() const {
  int count = Events::Town_Event && !Now::Tournament() ? CountFor(Events::InTownFortFraction) : 0;
  AvailableQwestsCounter->SetActive(count > 0 && Events::InTown);
  return count;
}
