#include "game/events/new_event_loader.h"

#include "engine/base/text.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/core/log.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/world/new_global_map.h"
#include "game/world/point_on_map.h"
#include "game/world/sea_places.h"

namespace {

// By the numbers that scripts hold.
constexpr const char* Icons[] = {nullptr, "ship", "monster", "skull",   "chest", "fort",
                                 "map",   "land", "village", "town",    "city",  "city",
                                 "town",  "town", "city",    "academy", "ghost"};
constexpr int FortIcon = 5;

void ShowIcon(Object& marker, int icon) {
  if (icon <= 0 || icon >= std::ssize(Icons)) return Log::OutError("Can't find icon " + ToText(icon));
  marker.Get<SpriteRenderer>()->sprite = Assets::Load<Sprite>(std::string("chart/places/") + Icons[icon]);
}

void ShowFlag(Object& marker, int faction) {
  const List<Asset<Sprite>>& flags = NewGlobalMap::singletone->FractionFlags;
  if (faction < 0 || faction >= flags.Count()) return;
  marker.Child(0)->Get<SpriteRenderer>()->sprite = flags[faction];
  marker.Child(0)->SetActive(true);
}

// Where it lies is told by the step's first two numbers, and whose it is and how it looks by its second and
// third whole one.
void MakeMarker(const std::shared_ptr<NewEvent>& event, int index, const char* kind) {
  CMD& step = event->SCR[index];
  NewGlobalMap& map = *NewGlobalMap::singletone;
  Vec2 place{step.param_flo[0], step.param_flo[1]};
  Ref<Object> marker = World::Copy(*Assets::Load<Template>("Map/marker"), map.Owner());
  marker->SetName(kind + event->NAME);
  marker->SetActive(false);
  marker->SetPosition({place.x, 0, place.y});
  PointOnMap& point = *marker->Get<PointOnMap>();
  point.MyEvent = event;
  point.MyCMDindex = index;
  point.mypos = place;
  ShowIcon(*marker, step.type == CommandTypes::Fort ? FortIcon : step.param_int[2]);
  ShowFlag(*marker, step.param_int[1]);
  step.visualComponent = marker;
}

}  // namespace

void New_Event_Loader::ProcessEvents() {
  if (!NewGlobalMap::singletone) return;
  for (const auto& event : Events::NewEventsList())
    for (int i = 0; i < event->SCR.Count(); ++i) {
      const CMD& step = event->SCR[i];
      if (step.param_flo.Count() < 2 || step.param_int.Count() < 3) continue;
      if (step.type == CommandTypes::Town) MakeMarker(event, i, "EPTown_");
      if (step.type == CommandTypes::Fort) MakeMarker(event, i, "EPFort_");
    }
}

List<NewEvent> New_Event_Loader::FirstPlaces() {
  List<NewEvent> scripts;
  for (const SeaPlace& place : SeaPlace::All()) {
    CMD step{.type = place.isFort ? CommandTypes::Fort : CommandTypes::Town, .WAIT = true};
    step.param_int = {place.sea, place.faction, place.icon};
    step.param_flo = {place.place.x, place.place.y, place.heading};
    step.param_strLOC = place.name;
    step.param_int_save = 100;
    CMD again{.type = CommandTypes::GoToBeginning, .DO = true};
    scripts.push_back(
        {.ID = place.name, .NAME = place.name, .SCR = {step, again}, .SaveIndex = place.saveIndex});
    scripts.back().ENABLE = 1;
  }
  return scripts;
}
