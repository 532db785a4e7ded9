// From the sea to the chart and back. All of it happens at full black; the sea stands still meanwhile.

#include <utility>

#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/picture/ahead.h"
#include "engine/scene/routine.h"
#include "engine/scene/world.h"
#include "engine/sound/sound.h"
#include "game/control/auto_camera.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/core/chance.h"
#include "game/core/log.h"
#include "game/core/now.h"
#include "game/core/save_game.h"
#include "game/core/utc_time.h"
#include "game/core/v_core.h"
#include "game/core/v_sound_music.h"
#include "game/events/daily_reward_controller.h"
#include "game/events/events.h"
#include "game/events/ghost_ships_event_controller.h"
#include "game/events/story_sight.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/buoyancy.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/helm_state.h"
#include "game/ships/monsters/colossus_attack.h"
#include "game/ships/pick_up.h"
#include "game/ships/sea_monsters.h"
#include "game/ships/ship.h"
#include "game/store/ads/advertising.h"
#include "game/town/accum_dmg_refresh.h"
#include "game/ui/help_content.h"
#include "game/ui/hud/compass.h"
#include "game/ui/introductions.h"
#include "game/ui/open_screens.h"
#include "game/ui/unasked.h"
#include "game/ui/v_black_screen.h"
#include "game/world/floating_loot.h"
#include "game/world/new_global_map.h"
#include "game/world/place_of_ship.h"
#include "game/world/point_on_map.h"
#include "game/world/sea_content.h"
#include "game/world/sea_grid.h"
#include "game/world/weather_controller.h"

namespace {

// Nothing moves the ship while the chart is open.
void Anchor(Ship& ship, bool on) {
  // Either part may be absent. TakePlaceOfSea anchors the ship, and MakeShipReady lets her go
  // again.
  if (Ref<Collider> hull = ship.Get<Collider>()) hull->SetEnabled(!on);
  if (Ref<Body> body = ship.Get<Body>()) body->kinematic = on;
}

void RaiseWreck(Ship& ship) {
  ship.WasDestroyed = false;
  ship.Ship_CurrentSpeed = 0;
  ship.Get<Buoyancy>()->Sink(false);
  NewControlling::singletone->SetParusSpeed(0);
}

// On the sea, along which the ship may float a little.
bool IsFarFrom(const Ship& ship, const Vec3& place) {
  constexpr float far = 0.5f;
  // Height is left out, so waves do not count. A ship 0.3 off on both axes is 0.42 away and still
  // near; at 0.4 it is 0.57 and far.
  Vec3 way = ship.Owner().Position() - place;
  return Vec2{way.x, way.z}.Length() > far;
}

void LeaveLootBehind() {
  for (const Ref<Object>& loot : PickUp::lst_go) World::Destroy(loot);
  HelmState::AnyLootAround = false;
}

void BringCameraToShip() {
  Vec3 place = B_Core::MyShip->Owner().Position();
  Auto_camera::singletone->Owner().SetPosition(place);
  Auto_camera::MidPointSmooth = place;
  V_camera& rig = *V_camera::CurCamera;
  // The current and the target values are set together, so that the camera has no way left to
  // glide.
  rig.PaningX = rig.PaningX_targ = place.x;
  rig.PaningZ = rig.PaningZ_targ = place.z;
}

}  // namespace

// As the ship heads.
static void TurnMarker(float heading) {
  // A heading of 30 gives -120. OnMapClose turns this round: -90 + 120 is 30 again.
  NewGlobalMap::singletone->ShipPoint->SetLocalEuler({0, 0, -90 - heading});
}

// Starts the passage; the change itself waits for OnMapShow or OnMapClose. MapTargetShowed tells
// where it is going, MapShowed where the game is now.
void NewGlobalMap::ShowMap(bool Show, V_delegate AditionalFunc, bool ChangesMap) {
  // On the way there nobody turns round.
  if (Show != MapTargetShowed && !Now::Settled()) return;
  MapAditionalFunc = std::move(AditionalFunc);
  ItsMapChanging = ChangesMap;
  // A call for the side already chosen only replaces the function to be run on arrival and the
  // map-changing mark.
  if (Show == MapTargetShowed) return;
  MapTargetShowed = Show;

  ColossusAttack::AttackCount = 0;
  B_Core::MyShip->Ship_RotationChange = 0;
  V_Core::DisableTimeScale();
  V_Sound_Music::PlayClipAt(MapSound, {}, 1, 100, 1000);
  V_Sound_Music::playTrack(V_Sound_Music::Silence);
  if (!Show) return V_blackScreen::ShowBlackScreen({this, [this] { OnMapClose(); }});

  NewControlling::singletone->LinkToIt(-1);
  Ahead::Ask(Owner());
  V_blackScreen::CallBlackScreen({this, [this] { OnMapShow(); }});
}

// ---- to the chart

void NewGlobalMap::PutOnScreen() {
  Ahead::restingLayers = 0;
  V_camera::ChangeCamera(V_camera::MapCamera);
  // FallowShip goes on along with both marks of the chart, and CloseMap takes MapShowed back once
  // the sea is ready.
  MapShowed = MapTargetShowed = FallowShip = true;
  Owner().SetActive(true);
  Unasked::BeginAnew();
}

void NewGlobalMap::TakePlaceOfSea() {
  StorySight::Forget();
  NewControlling::ExitMouseLook();
  NewControlling::SetZoom(false);
  PutOnScreen();
  WeatherController::SetWeather(false);
  RefreshDate();
  V_Sound_Music::playTrack(Chance::show.Range(0, 100) < 51 ? 11 : 2);
  OpenScreens::CurrentHelpDataMobile = HelpData;
  // The camera already shows the chart when the sea's content is taken away.
  SeaContent::DestroySeaContent();
  SeaMonsters::LeaveSea();
  Anchor(*B_Core::MyShip, true);
}

void NewGlobalMap::OnMapShow() {
  Log::Out(Log::Lvl::GamePlayEvent, "Map Showed.");
  Introductions::Meet(Topic::Chart);
  // From here on true means that no save is needed. Outside the main gameplay, opening the chart
  // therefore does not save.
  isSaved = !V_Core::Main_Gameplay;
  Ship& ship = *B_Core::MyShip;
  // Read before RaiseWreck clears it. After a defeat it makes PlaceBesideMarker keep the marker's
  // place.
  AnyMapMovement = ship.WasDestroyed;
  AllowSpounLoot = false;
  PointOnMap::ClickedTown = false;
  Events::LockFightInOpenWorld = 0;
  OpenScreens::Call_BACK_All();
  Events::LeaveTown();
  if (ship.WasDestroyed) RaiseWreck(ship);
  ClearOpenWorld();
  TakePlaceOfSea();
  if (ship.DEFEATED) B_Core::HEAL_SHIP(false);
  // Men may have fallen.
  FittedShip::CalculateShipParametrs(false, false);
  // The crew is filled up only after the calculation, which may have changed the maximum.
  ship.team_HP = ship.Max_HP_team.Get();

  // Emptied before it is called, so that it cannot run a second time on the way back.
  std::exchange(MapAditionalFunc, {})();
  // The loading of a sea counts as a way, but here play goes on where it was left.
  if (isSaved) AnyMapMovement = false;
  // When the sea itself changes, the ship's place in the scene says nothing about the new chart.
  if (!ItsMapChanging) MeetShip();
  RescueFromLand();
  // Follows the steps that may move the marker, and uses the ship's own heading.
  TurnMarker(ship.Ship_RotationCurr360);

  V_Core::GhostShipsTestLaunch(true);
  for (GhostShipsEventController& hunt : World::All<GhostShipsEventController>()) hunt.RandomizePosition();
  Events::Singletone->NEW_DisablingEnablingEventsPoint();
  Events::Singletone->Refresh_small_icons();
  if (!ItsMapChanging) GoOnWithVoyage();
  if (!isSaved) SaveGame();
  DailyRewardController::TryToShowDailyRewardWindow();
  Advertising::singleton->ShowInterstitialVideo("on_map_show");
  if (!UTCTime::timeFromNetwork) UTCTime::Refresh();
}

// The marker comes to where the ship has sailed. After a defeat it is where she will be again, and at the
// start of play where she was last.
static Vec3 PlaceBesideMarker() {
  // OnMapClose sets the ship down within 0.5 of the scene's origin, so a ship still near it has
  // not sailed, and the marker is right as it stands.
  bool isAtMarker = NewGlobalMap::AnyMapMovement || !IsFarFrom(*B_Core::MyShip, {});
  return isAtMarker ? NewGlobalMap::singletone->ShipPointVirtual
                    : NewGlobalMap::ToMap(B_Core::MyShip->Owner().Position());
}

void NewGlobalMap::MeetShip() {
  if (Vec3 place = PlaceBesideMarker(); place != ShipPointVirtual) PutShipAt({place.x, place.z});
}

Vec3 PlaceOfShip() {
  return NewGlobalMap::MapShowed ? NewGlobalMap::singletone->ShipPointVirtual : PlaceBesideMarker();
}

// The ship may have sailed where the chart has land, or an older chart had none.
void NewGlobalMap::RescueFromLand() {
  constexpr int hopeless = 6;
  GridPlace cell = SeaGrid::Of(ShipPointVirtual);
  bool isAtEdge = cell.column == 0 || cell.column == SeaGrid::Columns - 1 || cell.row == 0 ||
                  cell.row == SeaGrid::Rows - 1;
  // Cells at the edge are left out, which also keeps the neighbours counted below inside the grid.
  if (isAtEdge || SeaGrid::IsWater(cell)) return;
  Log::Out("ONLANDGRID");
  int land = 0;
  for (int column = cell.column - 1; column <= cell.column + 1; ++column)
    for (int row = cell.row - 1; row <= cell.row + 1; ++row) land += !SeaGrid::IsWater({column, row});
  // The nine cells include the ship's own: with five of land she stays, with six she is moved.
  if (land < hopeless) return;
  Log::Out("NEED RESQUE");
  while (cell.row > 0 && !SeaGrid::IsWater(cell)) --cell.row;
  // The search may reach row 0 without finding water, and then she stays where she is.
  if (!SeaGrid::IsWater(cell)) return;
  Vec3 place = SeaGrid::MiddleOf(cell);
  PutShipAt({place.x, place.z});
}

// ---- and back

void NewGlobalMap::ComeOutAt(Vec2 place, float heading, V_delegate then) {
  Ship& ship = *B_Core::MyShip;
  if (ship.WasDestroyed) RaiseWreck(ship);
  if (ship.DEFEATED) B_Core::HEAL_SHIP(false);
  PutShipAt(place);
  // Right after the menu there is none yet, and it will look by itself.
  if (Ref<Compass> compass = Compass::Instance) compass->CheckNearestPoints();
  TurnMarker(heading);
  // As if the chart had been open, so that she comes out at a quay.
  MapShowed = true;
  // With no movement noted, OnMapClose keeps the host town.
  AnyMapMovement = MapTargetShowed = false;
  MapAditionalFunc = std::move(then);
  Owner().SetActive(true);
  OnMapClose();
}

void NewGlobalMap::OnMapClose() {
  Log::Out(Log::Lvl::GamePlayEvent, "Map Closed.");
  NewControlling::singletone->EndPointToSwim();
  AccumDmgRefresh::Play_Discover_Music();
  V_camera::ChangeCamera(V_camera::SeaCamera);

  Ship& ship = *B_Core::MyShip;
  if (AnyMapMovement) SavesManager::Profile()->hostTown.clear();
  // Worked out before the ship is set down near the origin, which would spoil the comparison. It
  // decides whether loot is left behind, the ship is turned and the sea is opened as another
  // place.
  bool isElsewhere = AnyMapMovement || IsFarFrom(ship, ToWorld(ShipPointVirtual));
  if (isElsewhere) {
    LeaveLootBehind();
    TurnShip(-90 - ShipPoint->LocalEuler().z);
  }
  Auto_camera::LookAhead();
  PrepareOFFSET();
  // Beside the origin by 0.1 on both axes, about 0.14, which IsFarFrom still takes as near.
  float beside = isElsewhere ? 0.1f : 0;
  ship.Owner().SetPosition({beside, ship.Owner().Position().y, beside});
  FloatingLoot::PutBack();

  // Cleared before the sea is opened, or CloseMap could go on with the mark of an earlier opening.
  openWorldLoaded = false;
  OpenWorld(isElsewhere, isElsewhere, true);
  Start(CloseMap());
}

Routine NewGlobalMap::CloseMap() {
  while (!openWorldLoaded) co_await NextFrame();
  // A save made when the chart opened is enough only if nothing has moved since. This must be read
  // before the next line clears the movement.
  isSaved &= !AnyMapMovement;
  AnyMapMovement = openWorldLoaded = MapShowed = false;
  AllowSpounLoot = true;
  B_Core::MyShip->Get<Buoyancy>()->InitializeHeight();
  OpenWrldLastCrd = B_Core::MyShip->Owner().Position();
  // Runs with the sea loaded and MapShowed already false, but still under the black screen.
  std::exchange(MapAditionalFunc, {})();
  NewControlling::ResetTimers();
  BringCameraToShip();
  MakeShipReady();
  OpenScreens::CurrentHelpDataMobile = ConfigPanel::Singleton->ShipControllingHelpData;
  if (!isSaved) SaveGame();
  V_blackScreen::HideBlackScreen();
  Owner().SetActive(false);
  Ahead::restingLayers = 1 << Layer;
}

void NewGlobalMap::MakeShipReady() {
  NewControlling& helm = *NewControlling::singletone;
  B_Core::MyShip->ClearPFX_caller();
  // First of all, as the reload time and the width of fire below are taken from its results.
  FittedShip::CalculateShipParametrs(false, true);
  helm.SetAmunition(SavesManager::Profile()->selectedAmunition_index, false);

  Ship& ship = *B_Core::MyShip;
  // A reload speed of 10 gives 8.5 for both sides.
  ship.left.AUTO_reload = ship.right.AUTO_reload = static_cast<float>(FittedShip::__ReloadSpeed) * 0.85f;
  HelmState::WIDE = static_cast<float>(FittedShip::__ShootZone_Wide) * 0.1f;
  helm.SetPrecission();
  ship.Get<Buoyancy>()->Sink(false);
  // Gives back the hull and the body's motion, which were taken when the chart opened.
  Anchor(ship, false);
  helm.ShowArtefactPower();
  helm.CheckArtefactEnabing();
}
