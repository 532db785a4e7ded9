// What stands on the sea around the ship. It comes and goes with her, cell by cell: near her all that there
// is, and farther out the outlines of the land, which grow out of the haze.

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <map>
#include <optional>
#include <utility>

#include "engine/app/fresh_start.h"
#include "engine/base/text.h"
#include "engine/physics/collider.h"
#include "engine/physics/query.h"
#include "engine/picture/ahead.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/control/auto_camera.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/core/log.h"
#include "game/events/events.h"
#include "game/events/micro_event.h"
#include "game/events/new_event.h"
#include "game/events/ruins.h"
#include "game/events/story_sight.h"
#include "game/online/map_ship.h"
#include "game/save/saves_manager.h"
#include "game/ships/pick_up.h"
#include "game/ships/sea_room.h"
#include "game/ships/ship_state.h"
#include "game/town/fort_detector.h"
#include "game/town/town_detector.h"
#include "game/world/life/taken_along.h"
#include "game/world/location_load.h"
#include "game/world/map_controller.h"
#include "game/world/new_global_map.h"
#include "game/world/point_on_map.h"
#include "game/world/sea_grid.h"

namespace {

// ---- what stands there

enum class Form { None, Outline, Whole };

struct Piece {
  GridPlace cell;
  Form form;
  Ref<Object> object;
};

List<Piece> pieces;                           // by cell
std::map<std::string, Ref<Object>> outlines;  // of what scripts put there
List<GridPlace> visited;  // places whose chests were laid out since the ship has last sailed on the chart

const FreshStart fresh([] {
  pieces.clear();
  outlines.clear();
  visited.clear();
});

constexpr int Near = 3, Far = 13;  // cells

// A square without its corners, and a wide circle around it.
Form FormAt(GridPlace cell, GridPlace ship) {
  GridPlace way = cell - ship;
  int columns = std::abs(way.column), rows = std::abs(way.row);
  if (columns <= Near && rows <= Near && columns + rows < 2 * Near) return Form::Whole;
  return way.Length() <= Far ? Form::Outline : Form::None;
}

// A beast follows him far from its place: it does not vanish, and keeps its wounds, as long as he sees it.
bool HasEnemyInSight(const Object& place) {
  Vec3 here = MyShip()->Owner().Position();
  return std::ranges::any_of(place.GetAllBelow<ShipState>(), [&](const Ref<ShipState>& ship) {
    return ship->IsEnemy() && !ship->DEFEATED &&
           (ship->Owner().Position() - here).LengthSquared() < NewControlling::InSight;
  });
}

Form FormOf(const Ref<Object>& place, GridPlace cell, GridPlace ship) {
  return place && HasEnemyInSight(*place) ? Form::Whole : FormAt(cell, ship);
}

// The ships and beasts of a place go too, but no loot.
void TakeAway(Ref<Object> thing) {
  if (!thing) return;
  for (const Ref<PickUp>& loot : thing->GetAllBelow<PickUp>()) loot->Owner().SetParent(nullptr);
  World::DestroyNow(thing);
}

Ref<Object> LayOutOutline(const std::string& file, const Vec3& onMap, float heading) {
  Location_Load& places = *Location_Load::Instance;
  places.Expect(file);
  return places.LoadOutline(file, onMap, heading);
}

Ref<Object> LayOutPlace(const std::string& file, const Vec3& onMap, float heading, bool isOfQuest,
                        int faction = Location_Load::Nobodys) {
  GridPlace cell = SeaGrid::Of(onMap);
  bool isNew = !visited.Contains(cell), mayHaveLoot = NewGlobalMap::AllowSpounLoot;
  if (isNew) visited.push_back(cell);
  NewGlobalMap::AllowSpounLoot &= isNew;
  Ref<Object> place = Location_Load::Instance->LOAD(file, onMap, heading, false, isOfQuest, faction);
  NewGlobalMap::AllowSpounLoot = mayHaveLoot;
  return place;
}

// ---- by cell: coasts, and places on the open sea

const Asset<Template>& CoastOf(int kind) {
  const NewGlobalMap& map = *NewGlobalMap::singletone;
  switch (kind) {
    case 33:
      return map.CONT_33;
    case 44:
      return map.CONT_44;
    case 52:
      return map.CONT_52;
    case 63:
      return map.CONT_63;
    case 73:
      return map.CONT_73;
    default:
      return map.CONT_95;
  }
}

Ref<Object> LayOutCoast(const SeaCell& cell, Form form) {
  Asset<Template> kind = CoastOf(cell.prefIndex);
  if (form == Form::Outline) kind = Assets::Load<Template>(kind->path + "-far");
  Vec3 place = Vec3{cell.prefOffsetX, 0, cell.prefOffsetY} - NewGlobalMap::OFFSET;
  Ref<Object> coast = World::Copy(*kind, Pose{place, Quat::Yaw(static_cast<float>(cell.prefRotate))});
  coast->SetLocalScale(coast->LocalScale() * cell.prefScale);
  if (form == Form::Outline) return coast;
  // From the last one, so that the others keep their numbers.
  const bool keptEdges[] = {cell.prefQ_UP, cell.prefQ_LEFT, cell.prefQ_DOWN, cell.prefQ_RGHT};
  for (int edge = 3; edge >= 0; --edge)
    if (!keptEdges[edge]) World::DestroyNow(coast->Child(edge));
  if (!cell.prefCollider) World::DestroyNow(Ref<Component>(coast->Get<Collider>()));
  return coast;
}

Ref<Object> LayOut(GridPlace place, Form form) {
  const SeaCell& cell = SeaGrid::At(place);
  if (cell.prefIndex > 0) return LayOutCoast(cell, form);
  if (cell.prefLocation.size() < 2) return {};
  Vec3 middle = SeaGrid::MiddleOf(place);
  auto heading = static_cast<float>(cell.prefRotate);
  return form == Form::Outline ? LayOutOutline(cell.prefLocation, middle, heading)
                               : LayOutPlace(cell.prefLocation, middle, heading, false);
}

void RefreshCells(GridPlace ship) {
  // On the open sea their models would be let go, and be missed where the next coast comes in sight.
  for (int kind : {33, 44, 52, 63, 73, 95}) Ahead::Ask(CoastOf(kind));
  std::erase_if(pieces, [ship](const Piece& piece) {
    if (piece.object && piece.form == FormOf(piece.object, piece.cell, ship)) return false;
    TakeAway(piece.object);
    return true;
  });
  for (int column = ship.column - Far; column <= ship.column + Far; ++column)
    for (int row = ship.row - Far; row <= ship.row + Far; ++row) {
      GridPlace place{column, row};
      Form form = FormAt(place, ship);
      if (form == Form::None || !SeaGrid::Has(place) || SeaGrid::At(place).prefGO) continue;
      Ref<Object> object = SeaGrid::At(place).prefGO = LayOut(place, form);
      if (object) pieces.push_back({place, form, object});
    }
}

// ---- by script: harbours and forts, and what a quest asks for

bool IsOnThisSea(const CMD& step) {
  return step.param_int[0] == SavesManager::Profile()->map.currentMapNumber;
}

struct Site {
  std::string key;  // of its outline
  std::string file;
  Vec3 onMap;
  float heading;
  bool isOfQuest;
  int faction = Location_Load::Nobodys;
};

// True when the whole place has just been laid out.
bool Refresh(Ref<Object>& whole, const Site& site, Form form) {
  Ref<Object>& outline = outlines[site.key];
  if (form != Form::Whole) TakeAway(whole);
  if (form != Form::Outline) TakeAway(outline);
  if (form == Form::Outline && !outline) outline = LayOutOutline(site.file, site.onMap, site.heading);
  if (form != Form::Whole || whole) return false;
  whole = LayOutPlace(site.file, site.onMap, site.heading, site.isOfQuest, site.faction);
  return true;
}

void LayInRuins(Object& fort, int fallen) {
  List<Ref<Object>> towers;
  for (Object* piece : fort.Children())
    if (StateOf(*piece)) towers.push_back(*piece);
  for (int i = 0; i < towers.Count(); ++i) {
    if ((fallen >> i & 1) == 0) continue;
    const Ref<Object>& tower = towers[i];
    Ref<Object> ruin = World::Copy(*Assets::Load<Template>("LocationsTemplates/ruined-tower"),
                                   Pose{tower->Position(), tower->Rotation()});
    ruin->SetParent(Ref<Object>(fort));
    World::DestroyNow(tower);
  }
}

void RefreshHarbour(const std::shared_ptr<NewEvent>& event, GridPlace ship) {
  const CMD& step = event->SCR[0];
  bool isTown = step.type == CommandTypes::Town;
  if (!(isTown || step.type == CommandTypes::Fort) || !step.visualComponent || step.param_strLOC.empty())
    return;
  Vec3 place = step.visualComponent->Position();
  bool isThere = event->ENABLE == 1 && IsOnThisSea(step);
  Form form = isThere ? FormAt(SeaGrid::Of(place), ship) : Form::None;
  Site site{event->ID, step.param_strLOC, place, step.param_flo[2], false, step.param_int[1]};
  if (!Refresh(event->loadedLocation, site, form)) return;
  if (isTown) {
    event->loadedLocation->Add<TownDetector>()->eventLink = event;
    return;
  }
  if (Ruins::DaysLeft(step) == 0) {
    Ref<FortDetector> watch = event->loadedLocation->Add<FortDetector>();
    watch->Fraction = step.param_int[1];
    watch->eventLink = event;
  }
  LayInRuins(*event->loadedLocation, Ruins::Towers(step));
}

// Even while its script rests.
void RefreshPlaceOfQuest(const std::shared_ptr<NewEvent>& event, int index, GridPlace ship) {
  CMD& step = event->SCR[index];
  bool isPlace = step.type == CommandTypes::IfVisitLocationInOpenWorld && !step.param_str.empty();
  if (!isPlace || !IsOnThisSea(step)) return;
  Vec3 place = Vec3{step.param_flo[0], 0, step.param_flo[1]} / NewGlobalMap::SCALE_COORD;
  Site site{event->ID + "/" + ToText(index), step.param_str[0], place, step.param_flo[2], true};
  const bool isNew = Refresh(step.microLocation, site, FormOf(step.microLocation, SeaGrid::Of(place), ship));
  if (const Ref<Object>& outline = outlines[site.key]; outline && MicroEvent::IsTold(*event, index))
    TakenAlong::From(*outline);
  if (!isNew) return;
  Ref<MicroEvent> part = step.microLocation->Add<MicroEvent>();
  part->MyEvent = event;
  part->MyCMDindex = index;
}

void RefreshScripts(GridPlace ship) {
  for (const auto& event : Events::NewEventsList()) {
    if (!event->SCR.empty()) RefreshHarbour(event, ship);
    for (int i = 0; i < event->SCR.Count(); ++i) RefreshPlaceOfQuest(event, i, ship);
  }
}

// ---- where she comes out of the chart

// The nearest one whose marker she has reached.
std::shared_ptr<NewEvent> HarbourInReach() {
  float reach = 0.1f;
  std::shared_ptr<NewEvent> nearest;
  Vec3 ship = NewGlobalMap::singletone->ShipPointVirtual;
  for (const auto& event : Events::NewEventsList()) {
    if (!event->loadedLocation || event->SCR[0].type != CommandTypes::Town) continue;
    float way = (event->SCR[0].visualComponent->Position() - ship).Length();
    if (way >= reach) continue;
    reach = way;
    nearest = event;
  }
  return nearest;
}

// As far as he can see it and his way out over the bow.
void ShowBeside(const Vec3& way) {
  constexpr float mostAside = 50;
  Auto_camera::LookAhead();
  V_camera& rig = *V_camera::CurCamera;
  float aside = SignedDegrees(std::atan2(way.x, way.z) * RadToDeg - rig.Rot_Z);
  rig.Rot_Z = rig.Targ_Rot_Z = rig.Rot_Z + Clamp(aside, -mostAside, mostAside);
}

void LieAtQuay(ShipState& ship, const NewEvent& harbour) {
  Log::Out("SPAWN_WORK");
  Location_Load& places = *Location_Load::Instance;
  places.SetPlayerSpawn(harbour.SCR[0].param_strLOC, *harbour.loadedLocation);
  Vec3 berth = places.PlayerSpawn->Position();
  ship.Owner().SetPosition({berth.x, ship.Owner().Position().y, berth.z});
  NewGlobalMap::TurnShip(places.PlayerSpawn->Euler().y);
  ShowBeside(harbour.loadedLocation->Position() - berth);
  ship.Ship_TargetSpeed = ship.Ship_CurrentSpeed = 0;
}

// The captain shall find a quest's place, and not lie there at once.
bool IsAtPlaceOfQuest(const Vec3& place) {
  constexpr float near = 6;
  for (const MicroEvent& quest : World::All<MicroEvent>())
    if ((quest.Owner().Position() - place).Length() < near) return true;
  return false;
}

// With room to turn, and not where a friend lies.
bool IsOpenWater(const ShipState& ship, const Vec3& place, const Vec3& bow) {
  constexpr float berth = 2.5f;
  if (MapShip::IsAnyAtSea(NewGlobalMap::ToMap(place), berth / NewGlobalMap::SCALE_COORD)) return false;
  constexpr float aboveLand = 5.5f, toSeabed = 6, overWaves = 0.02f, astern = 5, room = 2;
  if (!SeaGrid::IsWater(SeaGrid::Of(NewGlobalMap::ToMap(place))) || IsAtPlaceOfQuest(place)) return false;
  auto hits = [&](const Vec3& spot, float height, const Vec3& way, float length) {
    return Physics::RayHits({{spot.x, height, spot.z}, way}, length, Physics::RayLayers, ship.Owner());
  };
  Vec3 abeam = Cross(bow, Up);
  for (const Vec3& way : {Vec3{}, bow, abeam, -abeam})
    if (hits(place + way * room, aboveLand, -Up, toSeabed)) return false;
  return !hits(place, overWaves, -bow, astern);
}

// The chart does not know every rock, nor how far a beach reaches: she lies down beside them, and before them
// if there is room, so that one sees what she has come to. Nobody begins with a beach before his bow.
void KeepOffLand(ShipState& ship) {
  constexpr float step = 3, room = 15;
  constexpr int mostSteps = 21;
  Vec3 start = ship.Owner().Position(), bow = Quat::Yaw(ship.Ship_RotationCurr360) * -Forward;
  for (int i = 0; i < mostSteps; ++i)
    for (float turn : {180, 135, -135, 90, -90, 45, -45, 0}) {
      Vec3 place = start + Quat::Yaw(turn) * bow * (step * static_cast<float>(i));
      if (!IsOpenWater(ship, place, bow)) continue;
      ship.Owner().SetPosition(place);
      NewGlobalMap::TurnShip(ship.Ship_RotationCurr360 + CourseToOpenWater(ship, room));
      i > 0 ? ShowBeside(start - place) : Auto_camera::LookAhead();
      return;
    }
  ship.Owner().SetPosition(start + bow * (step * mostSteps));
}

// She comes exactly to what he has chosen on the chart.
constexpr float Chosen = 1;

Ref<MicroEvent> PlaceOfQuestHere(const ShipState& ship) {
  for (MicroEvent& quest : World::All<MicroEvent>())
    if ((quest.Owner().Position() - ship.Owner().Position()).Length() < Chosen) return quest;
  return {};
}

// In the midst of all that he comes to see there.
Vec3 SightOf(const MicroEvent& quest) {
  Vec3 sum;
  float pieces = 0;
  for (const Object* piece : quest.Owner().Children()) {
    if (quest.MyCircle == piece) continue;
    sum = sum + piece->Position();
    ++pieces;
  }
  return pieces > 0 ? sum / pieces : quest.Goal();
}

// By how many degrees she turns off that course to come from where the chart has shown her beside the place.
float TurnAsOnChart(const Vec3& course) {
  constexpr float clearly = 30, most = 45;
  const Object& marker = *NewGlobalMap::singletone->ShipPoint;
  const Vec3 toPlace = marker.Position() - marker.Child("Model")->Position();
  if (Vec2{toPlace.x, toPlace.z}.Length() < 0.01f) return 0;
  auto bearing = [](const Vec3& way) { return std::atan2(way.x, way.z) * RadToDeg; };
  const float off = SignedDegrees(bearing(toPlace) - bearing(course));
  return std::fabs(off) < clearly ? 0 : std::copysign(most, off);
}

// The ship has that place over her bow, with nothing in between; and behind its circle whatever stands there.
// False where there is no room for that. Where she only has to come into a circle, she is nearly there, and
// under way. `ways`: from how far, the best first.
bool LieBefore(ShipState& ship, const Vec3& goal, const Vec3& sight, const List<float>& ways, bool isCircle) {
  constexpr float overWaves = 0.1f, beside = 1, room = 2;
  const Vec3 toSight = sight - goal;
  Vec3 course =
      toSight.Length() > beside ? toSight.Normalized() : Quat::Yaw(ship.Ship_RotationCurr360) * -Forward;
  auto isBarred = [&](const Vec3& place, const Vec3& bow, float way) {
    return std::ranges::any_of(std::initializer_list<float>{-room, 0, room}, [&](float aside) {
      Vec3 start = place + Cross(bow, Up) * aside;
      return Physics::RayHits({{start.x, overWaves, start.z}, bow}, way - room, Physics::RayLayers,
                              ship.Owner());
    });
  };
  const float asOnChart = isCircle ? TurnAsOnChart(course) : 0;
  for (float way : ways)
    for (float turn : {asOnChart, 0.0f, 45.0f, -45.0f, 90.0f, -90.0f, 135.0f, -135.0f, 180.0f}) {
      Vec3 bow = Quat::Yaw(turn) * course, place = goal - bow * way;
      if (!IsOpenWater(ship, place, bow) || (isCircle && isBarred(place, bow, way))) continue;
      ship.Owner().SetPosition({place.x, ship.Owner().Position().y, place.z});
      NewGlobalMap::TurnShip(std::atan2(-bow.x, -bow.z) * RadToDeg);
      V_camera::LookAtTarget(goal);
      if (isCircle) ship.Ship_TargetSpeed = ship.Ship_CurrentSpeed = 1;
      return true;
    }
  return false;
}

bool LieBeforeChosen(ShipState& ship) {
  if (Ref<MicroEvent> quest = PlaceOfQuestHere(ship)) {
    const bool isCircle = static_cast<bool>(quest->MyCircle);
    const List<float> ways = isCircle ? List<float>{7, 9, 12} : List<float>{12, 15, 9};
    return LieBefore(ship, quest->Goal(), SightOf(*quest), ways, isCircle);
  }
  std::optional<StorySight> told = StorySight::Within(Chosen / NewGlobalMap::SCALE_COORD);
  if (!told) return false;
  const Vec3 place = NewGlobalMap::ToWorld({told->place.x, 0, told->place.y});
  return LieBefore(ship, place, place, {9, 12, 15, 20, 25}, false);  // the last ones off an island
}

}  // namespace

void NewGlobalMap::OpenWorld(bool RepositionOfPlayer, bool allowSpoun, bool signalLoaded) {
  openWorldLoaded |= signalLoaded;
  if (isDisabledOpenWorldResourcesLoading) return;
  if (RepositionOfPlayer) visited.clear();
  ShipState& ship = *MyShip();
  GridPlace cell = SeaGrid::Of(ToMap(ship.Owner().Position()));
  RefreshScripts(cell);
  RefreshCells(cell);
  if (MapController::Instance) MapController::Instance->UpdateIslands(-OFFSET);
  if (RepositionOfPlayer && LieBeforeChosen(ship)) return;
  std::shared_ptr<NewEvent> harbour = allowSpoun && MapShowed ? HarbourInReach() : nullptr;
  if (harbour)
    LieAtQuay(ship, *harbour);
  else if (RepositionOfPlayer)
    KeepOffLand(ship);
}

void NewGlobalMap::ClearOpenWorld() {
  if (MapController::Instance) MapController::Instance->HideIslands();
  for (const Piece& piece : pieces) TakeAway(piece.object);
  pieces.clear();
  for (const auto& [script, outline] : outlines) TakeAway(outline);
  for (const auto& event : Events::NewEventsList()) {
    TakeAway(event->loadedLocation);
    for (const CMD& step : event->SCR) TakeAway(step.microLocation);
  }
}
