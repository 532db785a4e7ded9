// The places of the map to which scripts lead.

#include "engine/picture/sprite_renderer.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/core/chance.h"
#include "game/core/log.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/events/new_event_loader.h"
#include "game/events/step_kind.h"
#include "game/save/saves_manager.h"
#include "game/world/lct_nav_mesh.h"
#include "game/world/new_global_map.h"
#include "game/world/place_of_ship.h"
#include "game/world/point_on_map.h"

namespace {

using enum CommandTypes;

// The position in the table is the icon's number, so a row put in, moved or left out would give
// other icons' pictures to the numbers behind it. The name serves only the log line of
// GetEventIcon.
struct Icon {
  const char *name, *picture;
};
// By EventIcons.
constexpr Icon Icons[] = {{"None", nullptr},      {"Ship", "ship"},       {"Monster", "monster"},
                          {"Skull", "skull"},     {"Chest", "chest"},     {"Fort", "fort"},
                          {"Map", "map"},         {"Land", "land"},       {"Town", "village"},
                          {"Town1", "town"},      {"Town2", "city"},      {"Town3", "capital"},
                          {"DlcTown1", "town"},   {"DlcTown2", "town"},   {"DlcTown3", "city"},
                          {"Academy", "academy"}, {"GhostShip", "ghost"}, {"Passage", "passage"}};

constexpr int OrderOfMaps = 71;  // an old map lies over everything

void ShowIcon(SpriteRenderer& renderer, int icon) {
  renderer.sprite = New_Event_Loader::GetEventIcon(static_cast<EventIcons>(icon));
  if (icon == static_cast<int>(EventIcons::Map)) renderer.sortingOrder = OrderOfMaps;
}

// A number outside the list, such as -1, leaves the marker's first child as the template has it.
void ShowFlag(Object& marker, int faction) {
  const List<Asset<Sprite>>& flags = NewGlobalMap::singletone->FractionFlags;
  if (faction < 0 || faction >= flags.Count()) return;
  marker.Child(0)->Get<SpriteRenderer>()->sprite = flags[faction];
  marker.Child(0)->SetActive(true);
}

void MakeMarker(const std::shared_ptr<NewEvent>& event, int index, const StepMarker& kind) {
  constexpr float townSize = 1.4f;
  CMD& step = event->SCR[index];
  Vec2 place = Vec2{step.param_flo[0], step.param_flo[1]} * kind.scale;
  Ref<Object> marker = World::Copy(*Assets::Load<Template>("Map/marker"), NewGlobalMap::singletone->Owner());
  // The marker is only prepared here and stays hidden; IsTaken relies on this when it takes an
  // active marker for one that the chart shows.
  marker->SetActive(false);
  marker->SetName(kind.prefix + event->NAME);
  marker->SetPosition({place.x, 0, place.y});
  if (step.type == Town) marker->SetLocalScale(marker->LocalScale() * townSize);
  PointOnMap& point = *marker->Get<PointOnMap>();
  // These two lead back from the marker to its step. IsTaken compares the index with the step at
  // which the script stands.
  point.MyEvent = event;
  point.MyCMDindex = index;
  // The flat place is kept beside the position in the world, where its y is z. Distances are
  // measured by mypos, so whoever moves a marker has to set both.
  point.mypos = place;
  // A negative kind.icon means that the step's numbers hold no icon, and the fort stands in.
  // Otherwise it is an index into param_int, which the caller has checked against the list's
  // length.
  ShowIcon(*marker->Get<SpriteRenderer>(),
           kind.icon < 0 ? static_cast<int>(EventIcons::Fort) : step.param_int[kind.icon]);
  if (!kind.isFight) ShowFlag(*marker, step.param_int[1]);
  step.visualComponent = marker;
}

void MakeMarker(const std::shared_ptr<NewEvent>& event, int index) {
  constexpr Color outOfBounds{94 / 255.0f, 29 / 255.0f, 0, 1}, ink{0.36f, 0.2f, 0.08f, 1};
  CMD& step = event->SCR[index];
  if (step.type == IfVisitArea || step.type == IfLeaveArea) {
    New_Event_Loader::SetAreaRadial(step, step.type == IfVisitArea ? ink : outOfBounds);
    if (step.visualComponent) step.visualComponent->SetName("EPArea_" + event->NAME);
  }
  const StepMarker& marker = StepKind::Of(step.type).marker;
  // A fight without an icon comes to wherever the player is, and a town within an island has none of its own.
  bool hasOwn = step.param_int.Count() > marker.icon && !(step.type == Town && !step.param_event.empty());
  // A kind without a prefix has no marker. One whose icon is number 2 of the step needs at least
  // three numbers, or it gets none.
  if (marker.prefix && hasOwn) MakeMarker(event, index, marker);
}

}  // namespace

// Every step gets its marker beforehand, not only the one at which its script stands.
void New_Event_Loader::MakeMarkers(const Scripts& scripts) {
  if (!NewGlobalMap::singletone) return;
  for (const auto& event : scripts)
    for (int i = 0; i < event->SCR.Count(); ++i) MakeMarker(event, i);
}

Asset<Sprite> New_Event_Loader::GetEventIcon(EventIcons icon) {
  // A negative number becomes a huge one here, so a single comparison guards both ends of the
  // table. Of its 18 rows, None has no picture: it is logged by name, while 18 and above are
  // logged as numbers. Both give an empty sprite.
  auto number = static_cast<size_t>(icon);
  const char* picture = number < std::size(Icons) ? Icons[number].picture : nullptr;
  if (picture) return Assets::Load<Sprite>(std::string("chart/places/") + picture);
  Log::OutError("Can't find icon " +
                (number < std::size(Icons) ? Icons[number].name : std::to_string(number)));
  return {};
}

// The first flag tells whether the area is drawn at all. Each entry of param_vec3 is a circle,
// with its centre in x and y and its radius in z; the first one also gives the place of the whole
// area.
void New_Event_Loader::SetAreaRadial(CMD& step, const Color& color) {
  if (step.param_bool.empty() || !step.param_bool[0] || step.param_vec3.empty()) return;
  Ref<Object> area = World::Copy(*Assets::Load<Template>("Map/area"), NewGlobalMap::singletone->Owner());
  area->SetActive(false);
  area->SetPosition({step.param_vec3[0].x, 0, step.param_vec3[0].y});
  for (const Vec3& circle : step.param_vec3) {
    Ref<Object> ring = World::Copy(*Assets::Load<Template>("Map/circle"), area);
    ring->SetPosition({circle.x, 0, circle.y});
    // The scale is the diameter: a radius of 0.3 gives 0.6.
    ring->SetLocalScale({2 * circle.z, 2 * circle.z, 1});
    ring->Get<SpriteRenderer>()->color = color;
  }
  bool hasIcon = step.param_bool.Count() > 1 && step.param_bool[1] && step.param_int.Count() > 2;
  // Child 0 has to be the icon that the template brings along, not one of the rings.
  area->Child(0)->SetActive(hasIcon);
  if (hasIcon) ShowIcon(*area->Child(0)->Get<SpriteRenderer>(), step.param_int[2]);
  step.visualComponent = area;
}

// ---- a fight that waits somewhere

namespace {

// Water alone is not enough, for it may be cut off from the ship. A path of length zero counts as
// none.
bool IsReachable(Vec2 place) {
  GridPlace ship = SeaGrid::Of(PlaceOfShip()), cell = SeaGrid::Of({place.x, 0, place.y});
  return SeaGrid::IsWater(cell) && NewGlobalMap::mesh->GetPath(ship, cell).Length() > 0;
}

// Another marker of the same sea stands too near, or soon will: after a start the chart has shown none yet.
bool IsTaken(Vec2 place, int sea, float berth) {
  for (const PointOnMap& other : World::All<PointOnMap>(Among::All)) {
    const CMD* step = other.Step();
    // The distance has to be smaller than the berth: with 0.2, a marker exactly 0.2 away does not
    // hinder.
    if (!step || step->param_int[0] != sea || (other.mypos - place).Length() >= berth) continue;
    // The script is on and stands at this very step, so its marker counts although it may still be
    // hidden.
    bool isAwaited = other.MyEvent->ENABLE == 1 && other.MyEvent->EXE == other.MyCMDindex;
    if (isAwaited || other.Owner().IsActive()) return true;
  }
  return false;
}

}  // namespace

// Draws up to 200 random places and takes the first that passes. The markers are checked before
// the path is searched. Nothing is returned when all tries fail, which on a crowded chart can
// happen even if some gap is left.
std::optional<Vec2> New_Event_Loader::FreePlace(int sea, float berth) {
  constexpr int tries = 200;
  for (int i = 0; i < tries; ++i) {
    Vec2 place{Chance::encounters.Range(-2.1f, 2.1f), Chance::encounters.Range(-1.0f, 1.0f)};
    if (!IsTaken(place, sea, berth) && IsReachable(place)) return place;
  }
  return std::nullopt;
}

void Events::ChangeFightPosition(CMD& step) {
  // The way is tested from the ship on the present map, so a fight in another sea cannot be placed
  // now.
  bool isOnChart = step.param_int[0] == SavesManager::Profile()->map.currentMapNumber;
  if (playerFightPlaced || !isOnChart || !step.param_bool[1] || !step.visualComponent) return;
  // Where all is full it stays where it is.
  playerFightPlaced = true;
  // The step's own marker is not left out of the search: while it is shown or awaited, the new
  // place lies at least 0.2 from the old one.
  std::optional<Vec2> place = New_Event_Loader::FreePlace(step.param_int[0], 0.2f);
  if (!place) return;
  // The step, the marker's position and mypos change together. With the old mypos, later searches
  // would keep clear of a place that is empty now.
  step.param_flo[0] = place->x;
  step.param_flo[1] = place->y;
  step.visualComponent->SetPosition({place->x, 0, place->y});
  step.visualComponent->Get<PointOnMap>()->mypos = *place;
}
