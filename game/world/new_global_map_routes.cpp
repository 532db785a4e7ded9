// A tap on the chart, and the ship goes there: her route, its dots, and her way along it.

#include <algorithm>
#include <cmath>
#include <initializer_list>
#include <optional>
#include <utility>

#include "engine/app/fresh_start.h"
#include "engine/assets/asset.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"
#include "game/control/commands.h"
#include "game/control/v_camera.h"
#include "game/control/v_input.h"
#include "game/core/log.h"
#include "game/core/now.h"
#include "game/core/v_math.h"
#include "game/events/goals.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/sailing.h"
#include "game/ships/ship_state.h"
#include "game/ui/hud/button_speed_up_down.h"
#include "game/ui/in_front.h"
#include "game/ui/v_notify.h"
#include "game/world/lct_nav_mesh.h"
#include "game/world/map_hl_autohide.h"
#include "game/world/new_global_map.h"
#include "game/world/place_info.h"
#include "game/world/point_on_map.h"
#include "game/world/sea_grid.h"

namespace {

// ---- from where, and where to

// The nearest water to either side along the chart's edge, for a ship that has sailed beyond it.
GridPlace BackOnChart(const Vec3& ship) {
  GridPlace edge = SeaGrid::Of(ship);
  bool isBesideIt =
      ship.x < NewGlobalMap::GridToWrldX(0) || ship.x >= NewGlobalMap::GridToWrldX(SeaGrid::Columns);
  bool isBeyondIt =
      ship.z < NewGlobalMap::GridToWrldY(0) || ship.z >= NewGlobalMap::GridToWrldY(SeaGrid::Rows);
  if (!isBesideIt && !isBeyondIt) return edge;
  for (int away = 0; away < SeaGrid::Columns; ++away)
    for (int step : {away, -away}) {
      GridPlace cell =
          isBesideIt ? GridPlace{edge.column, edge.row + step} : GridPlace{edge.column + step, edge.row};
      if (SeaGrid::IsWater(cell)) return cell;
    }
  return edge;
}

// For land, the nearest water in eight directions; of several the one on the ship's side.
GridPlace NearestWater(GridPlace cell, GridPlace ship) {
  constexpr GridPlace directions[] = {{-1, 0}, {-1, -1}, {1, 0}, {1, 1}, {0, -1}, {0, 1}, {1, -1}, {-1, 1}};
  if (SeaGrid::IsWater(cell)) return cell;
  for (int away = 1; away < SeaGrid::Columns; ++away) {
    std::optional<GridPlace> nearest;
    for (GridPlace direction : directions) {
      GridPlace place = cell + direction * away;
      if (!SeaGrid::IsWater(place)) continue;
      if (!nearest || (place - ship).Length() < (*nearest - ship).Length()) nearest = place;
    }
    if (nearest) return *nearest;
  }
  return cell;
}

// A captain keeps off the coast where he has room. He comes to it only at the end of his way, and leaves it
// toward his goal, not straight out to sea.
void KeepOffShore(List<Vec3>& way) {
  constexpr int approach = 4;  // dots
  const float cell = NewGlobalMap::GridToWrldX(1) - NewGlobalMap::GridToWrldX(0), hull = 0.45f * cell;
  auto isClear = [&](const Vec3& place) {
    return std::ranges::all_of(
        std::initializer_list<Vec3>{{-1, 0, -1}, {1, 0, -1}, {-1, 0, 1}, {1, 0, 1}},
        [&](const Vec3& side) { return SeaGrid::IsWater(SeaGrid::Of(place + side * hull)); });
  };
  for (int i = 0; i < way.Count(); ++i) {
    const int toEnd = std::min(i + 1, way.Count() - 1 - i);
    const float share = std::min(static_cast<float>(toEnd) / approach, 1.0f);
    Vec3 aside = SeaGrid::WayOffShore(way[i], 3.5f * cell) * share;
    for (int tries = 0; tries < 3 && !isClear(way[i] + aside); ++tries) aside = aside / 2;
    if (isClear(way[i] + aside)) way[i] += aside;
  }
}

// On the paper, whose z looks down: a way to the east has 0 degrees, and one to the north 90.
float AngleOf(const Vec3& way) { return std::atan2(way.z, way.x) * RadToDeg; }

// ---- how fast

// As the captain wants time to pass on the map.
float Pace() { return SavesManager::Instance->Settings().mapTimeSpeed + 0.5f; }

float HoursPerSecond() { return 1.152f * Pace() * (1 - 0.13f * static_cast<float>(Now::FightOffers())); }

// What is left of her sails, and of the men who set them.
float DriveOf(const ShipState& ship) {
  float sails = V_math::Share(ship.parus_HP, ship.Max_HP_parus);
  return (0.0035f + 0.012f * sails) * (0.2f + 0.8f * FittedShip::Efective_Parus);
}

// On the map, in a second. Whoever offers a fight slows the ship down.
float SpeedOf(const ShipState& ship, const Vec3& place, float heading) {
  float hull = static_cast<float>(FittedShip::__Speed) * FittedShip::GRUZOPODJOMmul;
  float wind =
      Sailing::WindFactor(Sailing::Fairness((place.x + place.z) * NewGlobalMap::SCALE_COORD, heading));
  float offers = 1 - 0.2f * static_cast<float>(Now::FightOffers());
  return DriveOf(ship) * hull * 0.7f * wind * 0.35f * Pace() * offers;
}

// Of play, to the end of her way.
float SecondsToGoal() {
  float seconds = 0;
  Vec3 place = NewGlobalMap::singletone->ShipPointVirtual;
  for (int i = NewGlobalMap::SwimTo; i < NewGlobalMap::MyWay.Count(); ++i) {
    const Vec3 leg = NewGlobalMap::MyWay[i] - place;
    seconds += leg.Length() / SpeedOf(*MyShip(), place, -90 - AngleOf(leg));
    place = NewGlobalMap::MyWay[i];
  }
  return seconds;
}

// ---- places on the way

Vec2 OnPaper(const Vec3& place) { return {place.x, place.z}; }

// Another captain who lies there, if any.
Ref<PointOnMap> CaptainAt(Vec2 goal) {
  Ref<PointOnMap> nearest;
  float reach = PointOnMap::Reach;
  for (PointOnMap& place : World::All<PointOnMap>()) {
    const float away = (goal - place.mypos).Length();
    if (!place.IsGhostShip() || away >= reach) continue;
    nearest = place;
    reach = away;
  }
  return nearest;
}

// Of others she only hears the name. So she does of a captain who has come there by himself.
void EnterPlaceOfShip() {
  Ref<PointOnMap> place = PointOnMap::OfShip();
  if (!place) return;
  const bool isSoughtCaptain = place->IsGhostShip() && place == NewGlobalMap::singletone->soughtCaptain;
  place->IsTown() || isSoughtCaptain ? place->Enter() : PlaceInfo::TellOnArrival(*place);
}

bool IsBeforeHarbour(Vec2 ship) {
  constexpr float off = 1.2f * PointOnMap::Reach;
  for (const PointOnMap& place : World::All<PointOnMap>())
    if (place.IsTown() && (ship - place.mypos).Length() < off) return true;
  return false;
}

// Water for those who come, on one side at least: in a river they would stand on land, and at the chart's
// frame on the table.
bool IsOpenTo(const Vec3& ship, float bearing) {
  constexpr float farthest = 32 / MapScale::SCALE_COORD, steps = 4;
  const Vec3 way = Quat::Yaw(bearing) * Forward * (farthest / steps);
  for (float step = 1; step <= steps; ++step) {
    const Vec3 place = ship + way * step;
    if (place != SeaGrid::InFrame(place) || !SeaGrid::IsWater(SeaGrid::Of(place))) return false;
  }
  return true;
}

bool IsAtOpenSea(const Vec3& ship) {
  constexpr int bearings = 16, wide = 3;
  constexpr float apart = 360.0f / bearings;
  for (int i = 0, open = 0; i < bearings + wide; ++i) {
    open = IsOpenTo(ship, apart * static_cast<float>(i)) ? open + 1 : 0;
    if (open == wide) return true;
  }
  return false;
}

// By key or pad, once these have chosen a target, unless they work the open chest. While fights are on offer,
// one of the buttons leads to them.
bool IsConfirmed() {
  constexpr int south = 3, west = 4;
  if (InFront::Top()) return false;
  return Commands::KeyWentDown(Command::Fire) || V_input::PadEntryDown(south) ||
         (V_input::PadEntryDown(west) && Now::FightOffers() == 0);
}

}  // namespace

// Once she is. An enemy who then slows her changes no button under the captain's thumb.
static bool isNearlyThere = false;
// How often she sails on in a frame while time flies; 0 until she has begun.
static int haste = 0;
static const FreshStart freshWay([] {
  isNearlyThere = false;
  haste = 0;
});

bool NewGlobalMap::Crawls() {
  constexpr float whole = 0.0155f;
  return DriveOf(*MyShip()) < 0.55f * whole;
}

// There is nothing to do while she crawls home, so she shall be there in a few seconds.
static int StepsAtOnce() {
  constexpr int inTournament = 5;
  constexpr float longest = 16, most = 40;  // seconds of play: a third as long for whoever plays
  if (Now::Tournament()) return inTournament;
  if (haste == 0)
    haste = NewGlobalMap::Crawls() ? static_cast<int>(1 + std::min(most, SecondsToGoal() / longest)) : 1;
  return Time::Scale() > 1 && Now::FightOffers() == 0 ? haste : 1;
}

Ref<PointOnMap> NewGlobalMap::GoalAhead() {
  if (!MapShowed || !IsSailing()) return {};
  const float soon = 4 * Time::Scale() * static_cast<float>(StepsAtOnce());  // of the captain's own seconds
  const Vec3 ship = singletone->ShipPointVirtual;
  const Vec2 end = OnPaper(MyWay.back());
  const float heading = -90 - singletone->ShipPoint->LocalEuler().z;
  isNearlyThere |= (end - OnPaper(ship)).Length() <= soon * SpeedOf(*MyShip(), ship, heading);
  if (!isNearlyThere) return {};
  for (PointOnMap& place : World::All<PointOnMap>())
    if (place.IsVisited() && (place.mypos - end).Length() < PointOnMap::Reach) return place;
  return {};
}

// ---- planning

void NewGlobalMap::MapFindWay() {
  if (discountSign && !discountSign->IsActive()) FindDiscountAndMove(wantsLowOffer);
  bool isTapped = V_input::Click[0] && !V_input::OnGui;
  if (!isTapped && !(IsConfirmed() && MySelection->IsActive())) return;
  // By key or pad he may still be moving the target.
  if (!isTapped) MoveTarget({});
  DraggingFlag = false;
  orderedAt = Time::Real();
  PlanRouteTo(Drag_targ);
  if (!isTapped) TellWhatWaits(Drag_targ, PlaceInfo::PlaceAt(Drag_targ));
}

void NewGlobalMap::ShipGotoCoords(float toWrldX, float toWrldY) {
  PlanRouteTo({toWrldX, toWrldY});
  MapCreatePath();
}

void NewGlobalMap::PlanRouteTo(Vec2 place) {
  GridPlace ship = SeaGrid::Of(ShipPointVirtual), target = SeaGrid::Of({place.x, 0, place.y});
  PlanRoute(NearestWater(BackOnChart(ShipPointVirtual), ship), NearestWater(target, ship));
  soughtCaptain = CaptainAt(place);
}

List<Vec3> NewGlobalMap::FindPath(GridPlace start, GridPlace target) {
  LctPath way;
  if (mesh) way = mesh->GetPath(start, target);
  const bool isAtSea = way.Length() > 0;
  if (!isAtSea) way.path = {PPoint::MiddleOf(start), PPoint::MiddleOf(target)};
  List<Vec3> points;
  for (int leg = 1; leg < way.Length(); ++leg) {
    Vec3 from = way[leg - 1], to = way[leg];
    int steps = std::max(Truncate((to - from).Length()), 1);
    for (int i = 1; i <= steps; ++i) {
      Vec3 point = Lerp(from, to, static_cast<float>(i) / static_cast<float>(steps));
      points.push_back({GridToWrldX(point.x), 0, GridToWrldY(point.z)});
    }
  }
  if (isAtSea) KeepOffShore(points);
  return points;
}

void NewGlobalMap::PlanRoute(GridPlace start, GridPlace target) {
  V_camera::CurCamera->Pan_By_LMB_or_Finger = false;
  ClearMapTrack();
  MyWay = FindPath(start, target);
  if (MyWay.Count() > WayPoints.Count()) {
    Log::OutError("lastPointWrite >= WayPoints.Length");
    MyWay.resize(WayPoints.size());
  }
  MySelection->SetPosition(SeaGrid::MiddleOf(target));
  MySelection->SetActive(true);
}

void NewGlobalMap::ClearMapTrack() {
  MyWay.clear();
  isNearlyThere = false;
  haste = 0;
  lastPointWrite = SwimTo = 0;
  if (!singletone) return;
  singletone->keepsWatch = false;
  for (const Ref<SpriteRenderer>& dot : singletone->WayPoints) dot->Owner().SetActive(false);
  singletone->MySelection->SetActive(false);
}

void NewGlobalMap::MapCreatePath() {
  if (lastPointWrite == MyWay.Count()) return;
  int i = lastPointWrite++;
  const Vec3& before = i > 0 ? MyWay[i - 1] : ShipPointVirtual;
  const Vec3& after = MyWay[std::min(i + 1, MyWay.Count() - 1)];
  LeaveDot(i, MyWay[i], AngleOf(after - before));
  WayPoints[i]->sprite = NewPointWay;
  if (lastPointWrite == MyWay.Count()) FallowShip = true;
}

void NewGlobalMap::LeaveDot(int index, const Vec3& place, float angle) {
  SpriteRenderer& dot = *WayPoints[index];
  dot.sprite = PassedPointWay;
  dot.Owner().SetPosition(place);
  // The captain draws without a ruler.
  dot.Owner().SetLocalEuler({0, 0, angle + 8 * std::sin(static_cast<float>(index) * 2.4f)});
  dot.Owner().SetActive(true);
}

// ---- sailing

void NewGlobalMap::GlobalMapSwimming() {
  if (FittedShip::GRUZOPODJOMmul <= 0) {
    if (!MyWay.empty()) ClearMapTrack();
    FittedShip::WarnOfOverload();
  }
  for (int steps = IsSailing() ? StepsAtOnce() : 0; steps > 0 && IsSailing(); --steps) SailOn();
  ShipPoint->SetPosition(Lerp(ShipPoint->Position(), ShipPointVirtual, 0.36f));
}

void NewGlobalMap::SailOn() {
  AnyMapMovement = AllowSpounLoot = true;
  DayProcAdd(Time::Frame() * HoursPerSecond(), true);
  // A script may have ended the route in that hour.
  if (!IsSailing()) return;
  Vec3 next = MyWay[SwimTo];
  if (!SeaGrid::IsWater(SeaGrid::Of(next))) return ClearMapTrack();

  float angle = ShipPoint->LocalEuler().z;
  Vec3 way = next - ShipPointVirtual;
  float step = SpeedOf(*MyShip(), ShipPointVirtual, -90 - angle) * Time::Frame();
  if (step >= way.Length()) return PassDot();
  ShipPointVirtual += way.Normalized() * step;
  V_math::AngularFlow_GRAD(angle, AngleOf(way), 2, 3, false);
  ShipPoint->SetLocalEuler({0, 0, angle});
}

void NewGlobalMap::PassDot() {
  ShipPointVirtual = MyWay[SwimTo];
  WayPoints[SwimTo]->sprite = PassedPointWay;
  int_z& sailed = SavesManager::Profile()->statistics.distancePassed;
  sailed = CappedSum(sailed, 1);
  ++SwimTo;
  // Scripts are asked when the hour strikes, and half an hour before it is called by its name.
  float hour = SavesManager::Profile()->map.time;
  bool hasStruck = hour - std::floor(hour) < 0.5f;
  if (keepsWatch && hasStruck && !HourAwaitedHere()) {
    V_Notify::TakeBack(Assets::Load<Sprite>("icons/moon"));
    return ClearMapTrack();
  }
  if (SwimTo < MyWay.Count()) return;
  EnterPlaceOfShip();
  if (std::optional<int> awaited = HourAwaitedHere())
    KeepWatch(*awaited);
  else if (keepsWatch)
    SwimTo = 0;
  else if (IsTooSoundHere())
    V_Notify::AddNotify(
        {.view = Assets::Load<Sprite>("icons/ship"), .ReplaceSame = true, .text = "chart_too_sound"});
}

// Time passes only under sail, so she goes around the place until somebody comes, or the captain has another
// idea.
void NewGlobalMap::KeepWatch(int hour) {
  constexpr int dots = 8;
  if (!keepsWatch)
    V_Notify::AddNotify(
        {.view = Assets::Load<Sprite>("icons/moon"),
         .ReplaceSame = true,
         .text = FillPlaceholder(V_Localization::GetTextLang("chart_until"), 0, ToText(hour))});
  ClearMapTrack();
  keepsWatch = true;
  const float around = 1.3f * (GridToWrldX(1) - GridToWrldX(0));
  for (int i = 0; i < dots; ++i) {
    float angle = 2 * Pi * static_cast<float>(i) / dots;
    MyWay.push_back(ShipPointVirtual + Vec3{std::cos(angle), 0, std::sin(angle)} * around);
  }
  MyWay.push_back(ShipPointVirtual);
}

void NewGlobalMap::InterruptVoyage() {
  hasWatchToGoOn = keepsWatch;
  interrupted.reset();
  // Whoever enters a place has been put there, and his goal with him, but for what is lost in reckoning: else
  // he would go in again as soon as he opens the chart at its quay.
  constexpr float lost = 0.001f;
  const Vec3 goal = MySelection->Position();
  const bool isThere = (goal - ShipPointVirtual).Length() < lost;
  if (IsSailing() && !keepsWatch && !isThere)
    interrupted = {.from = ShipPointVirtual, .goal = goal, .endedAt = Time::Game()};
}

void NewGlobalMap::GoOnWithVoyage() {
  constexpr double aMoment = 30;
  const std::optional<Voyage> voyage = std::exchange(interrupted, {});
  if (std::exchange(hasWatchToGoOn, false))
    if (std::optional<int> awaited = HourAwaitedHere()) return KeepWatch(*awaited);
  if (!voyage || isDisabledMapMovement || Time::Game() - voyage->endedAt > aMoment) return;
  if ((ShipPointVirtual - voyage->from).Length() < PointOnMap::Reach)
    ShipGotoCoords(voyage->goal.x, voyage->goal.z);
}

bool NewGlobalMap::HasRoomToFight(const Vec3& ship) {
  return !IsBeforeHarbour({ship.x, ship.z}) && IsAtOpenSea(ship);
}

void NewGlobalMap::FindRoomToFight() {
  Vec3 place = ShipPointVirtual;
  List<GridPlace> reached{SeaGrid::Of(place)};
  for (int i = 0; !HasRoomToFight(place) && i < reached.Count(); ++i) {
    const GridPlace cell = reached[i];
    place = SeaGrid::MiddleOf(cell);
    for (GridPlace way : {GridPlace{1, 0}, {-1, 0}, {0, 1}, {0, -1}})
      if (SeaGrid::IsWater(cell + way) && !reached.Contains(cell + way)) reached.push_back(cell + way);
  }
  PutShipAt({place.x, place.z});
}

// ---- a lesson's errand

void NewGlobalMap::SetTestDiscountOnMove(bool test, bool lowPrice, Ref<Object> testUI) {
  discountSign = test ? testUI : nullptr;
  wantsLowOffer = lowPrice;
}

void NewGlobalMap::FindDiscountAndMove(bool lowOffer) {
  // Of a place's marker.
  constexpr int dear = 5, cheap = 6;
  int sign = lowOffer ? cheap : dear;
  PointOnMap* nearest = nullptr;
  auto way = [this](const PointOnMap& place) {
    return (place.Owner().Position() - ShipPointVirtual).Length();
  };
  for (PointOnMap& place : World::All<PointOnMap>()) {
    const Object& marker = place.Owner();
    bool isWanted = marker.ChildCount() > sign && marker.Child(sign)->IsActive();
    if (isWanted && (!nearest || way(place) < way(*nearest))) nearest = &place;
  }
  if (!nearest) return;
  const Object& marker = nearest->Owner();
  if (nearest->MapHighlight) nearest->MapHighlight->Get<Map_HL_autohide>()->SetEnable(false);
  SetTestDiscountOnMove(true, lowOffer, marker.Child(sign));
  ShipGotoCoords(marker.Position().x, marker.Position().z);
  if (ButtonSpeedUpDown::singletone) ButtonSpeedUpDown::singletone->SetSlowMo_nonstatc(0);
}
