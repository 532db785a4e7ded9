// How scripts come into the game, and are found there.

#include "engine/app/fresh_start.h"
#include "engine/assets/asset.h"
#include "engine/scene/world.h"
#include "game/events/events.h"
#include "game/events/events_data_asset.h"
#include "game/events/ghost_ships_event_controller.h"
#include "game/events/new_event.h"
#include "game/events/new_event_loader.h"
#include "game/ships/ship_state.h"

namespace {

std::optional<List<NewEvent>> asset;  // in place of the table
const FreshStart fresh([] { asset.reset(); });

// Hands out copies, because ResetEvents moves the scripts out of this list and the asset has to
// serve the next reset too. With neither asset nor table the list is empty.
List<NewEvent> NewScripts() {
  List<NewEvent> events;
  if (asset)
    for (const NewEvent& event : *asset) events.push_back(event.Copy());
  else if (Asset<TextFile> table = Assets::Load<TextFile>(EventsDataAsset::Path))
    events = EventsDataAsset::Read(table->text);
  return events;
}

// Whoever held a script of the former game, holds its successor.
void Renew(std::shared_ptr<NewEvent>& event) {
  if (!event) return;
  // The old script has left the list, but this pointer still keeps it alive, so its ID can be
  // read.
  int index = Events::GetEventIndex(event->ID);
  event = index < 0 ? nullptr : Events::NewEventsList()[index];
}

}  // namespace

void Events::SetAsset(List<NewEvent> events) {
  asset = std::move(events);
  if (IsLoaded()) ResetEvents();
}

void Events::ResetEvents() {
  auto& scripts = Singletone->scripts;
  for (GhostShipsEventController& hunt : World::All<GhostShipsEventController>())
    World::DestroyNow(Ref<Object>(hunt.Owner()));
  // The markers go first, as they are reached through the steps that clear() lets go.
  for (const auto& event : scripts)
    for (const CMD& step : event->SCR) World::Destroy(step.visualComponent);
  scripts.clear();
  for (NewEvent& event : NewScripts()) scripts.push_back(std::make_shared<NewEvent>(std::move(event)));
  New_Event_Loader::ProcessEvents(scripts);
  Singletone->indices.clear();
  // Of two scripts with one ID, the first keeps the entry.
  for (int i = 0; i < scripts.Count(); ++i) Singletone->indices.emplace(scripts[i]->ID, i);

  ShowText_Event = Singletone->battle = nullptr;
  Singletone->DisableAllFightBars();
  Singletone->playerFightPlaced = false;
  // Renew looks IDs up in the new indices, so this has to follow their rebuilding.
  for (auto* event : {&Town_Event, &FightBarEventCurrent}) Renew(*event);
  for (Arrival& ship : Singletone->arrivals) Renew(ship.sender);
  for (const Ref<ShipState>& ship : AllShips())
    if (ship) Renew(ship->InitedFromHere);
}

const std::shared_ptr<NewEvent>& Events::StoryOf(const NewEvent& part) {
  // "a/b/c" gives "a"; an ID without a slash is taken whole, since substr then runs to its end.
  int story = GetEventIndex(part.ID.substr(0, part.ID.find('/')));
  // Without such a story the part stands for itself, and so must be in the list.
  return Singletone->scripts[story >= 0 ? story : GetEventIndex(part.ID)];
}

int Events::GetEventIndex(std::string_view id) {
  auto found = Singletone->indices.find(id);
  return found == Singletone->indices.end() ? -1 : found->second;
}
