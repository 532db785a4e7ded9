#include "game/world/sea_start.h"

#include <utility>

#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sea/sky.h"
#include "game/control/auto_camera.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/core/v_core.h"
#include "game/events/m_event_result_win.h"
#include "game/online/v_network.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/buoyancy.h"
#include "game/ships/ship.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/menu/v_menu.h"
#include "game/ui/v_black_screen.h"
#include "game/world/new_global_map.h"

// After V_Core, which loads the game.
static const ComponentClass<SeaStart> registered("SeaStart", 1001);

namespace {

// ---- coming to sea: the world map will do this whenever it closes

void BringCameraToShip() {
  Vec3 place = B_Core::MyShip->Owner().Position();
  Auto_camera::singletone->Owner().SetPosition(place);
  Auto_camera::MidPointSmooth = place;
  V_camera& rig = *V_camera::CurCamera;
  rig.PaningX = rig.PaningX_targ = place.x;
  rig.PaningZ = rig.PaningZ_targ = place.z;
}

void MakeShipReady() {
  NewControlling& helm = *NewControlling::singletone;
  B_Core::MyShip->ClearPFX_caller();
  ConfigPanel::CalculateShipParametrs(false, true);
  ConfigPanel::Singleton->RefreshAvailableSkillPoint();
  helm.SetAmunition(SavesManager::Profile()->selectedAmunition_index, false);

  Ship& ship = *B_Core::MyShip;
  ship.left.AUTO_reload = ship.right.AUTO_reload = static_cast<float>(ConfigPanel::__ReloadSpeed) * 0.85f;
  NewControlling::WIDE = static_cast<float>(ConfigPanel::__ShootZone_Wide) * 0.1f;
  helm.SetPrecission();

  ship.Get<Buoyancy>()->Sink(false);
  ship.Get<Collider>()->SetEnabled(true);
  ship.Get<Body>()->kinematic = false;

  helm.ShowArtefactPower();
  helm.CheckArtefactEnabing();
}

// ---- after a defeat: the map will open here, and wait for the player to set sail

// Where the game begins, at rest and on an even keel.
void RaiseWreck(Ship& ship) {
  ship.WasDestroyed = false;
  ship.Owner().SetPosition({});
  ship.Owner().SetRotation(Quat::Yaw(ship.Ship_RotationCurr360));
  ship.Get<Buoyancy>()->InitializeHeight();
  ship.rigidBody->velocity = ship.rigidBody->spin = {};
  ship.Ship_CurrentSpeed = 0;
  NewControlling::singletone->OrderSails(0);
}

// Its time on the map would see to these.
void CureAilments(Ship& ship) {
  ship.FireOnShip = false;
  ship.UnfireAuto = ship.PoisonTimer = ship.BlindTimer = 0;
}

void PassThroughMap(const V_delegate& onMap) {
  Ship::ClearShips();
  NewControlling::SetZoom(false);
  Ship& ship = *B_Core::MyShip;
  if (ship.DEFEATED) B_Core::HEAL_SHIP(false);
  if (ship.WasDestroyed) RaiseWreck(ship);
  CureAilments(ship);
  onMap();

  NewGlobalMap::MapTargetShowed = NewGlobalMap::AnyMapMovement = false;
  // Towers would have gone with their island.
  for (const Ref<Ship>& other : Ship::ShipsArray)
    if (other && other->MyMarker) other->MyMarker->SetActive(true);
  NewControlling::singletone->EndPointToSwim();
  NewControlling::ResetTimers();
  BringCameraToShip();
  MakeShipReady();
}

// ---- an hour at sea: the world map's clock will do this, and much more

void OnNextHour(bool CheckEvents) {
  if (!B_Core::MyShip->DEFEATED) B_Core::HEAL_SHIP(false);
  if (!CheckEvents) return;
  SaveDataProfile& profile = *SavesManager::Profile();
  profile.currentArtefactPower = std::min(profile.currentArtefactPower + 10, ConfigPanel::__ArtefMagicMax);
  NewControlling::singletone->CheckArtefactEnabing();
}

// ---- which panels are seen: the HUD will know that by itself

void ShowPanels() {
  NEW_UI_aditional& hud = *NEW_UI_aditional::singletne;
  NewControlling& helm = *NewControlling::singletone;
  const ConfigPanel& outfit = *ConfigPanel::Singleton;
  const Ship& ship = *B_Core::MyShip;

  bool onMap = NewGlobalMap::MapShowed, zoom = NewControlling::zoom, clear = V_blackScreen::IsClear();
  bool watching = V_Network::TournamentSpectator, boarding = static_cast<bool>(ship.UnderAbordage);
  bool back = outfit.BackBtn->IsActive(), result = M_Event_ResultWin::singletone->MySelf->IsActive();
  bool reading = result || hud.UI_Journal->IsActive();
  bool sailing = !boarding && !outfit.AnyBackButtonsActive() && !zoom && !onMap && !ship.DEFEATED && !reading;
  bool fighting = !watching && NewControlling::EnemyInAGR && !onMap && !ship.DEFEATED;
  bool steering = !watching && sailing;
  bool hasArtefact = std::ranges::any_of(ConfigPanel::__ArtefTovarLink, std::identity());

  hud.UI_Zoom->SetActive(!back && zoom && !onMap && clear);
  hud.UI_fight->SetActive(fighting);
  hud.UI_fight_controll->SetActive(steering);
  hud.UI_Compass->SetActive(sailing);
  hud.UI_artefact_btns->SetActive(fighting && steering && hasArtefact);
  hud.ui_InfoBar_Mobile->SetActive(!watching && !back && !reading && clear);
  if (helm.BTTN_ZOOM)
    helm.BTTN_ZOOM->SetActive(!watching && !boarding && helm.ICON_ZOOM->GetSprite() && !back && !result &&
                              !helm.BoardingResult->IsActive() && !NewControlling::isDisabledSpyGlass);
  // A button that has gone is never let go.
  if (!steering) NewControlling::Pressed_Left = NewControlling::Pressed_Right = false;
}

}  // namespace

void SeaStart::Fields(FieldList& f) {
  f.Shared("beginsPlay", &beginsPlay);
  f.Shared("sendsSquadrons", &sendsSquadrons);
}

void SeaStart::OnFirstRun() {
  if (!beginsPlay) return SetEnabled(false);
  // The menu's button will do this.
  V_Menu::singletone->MM_Play();
  // Until there are fights on deck: a boarding would never end, and ships that are held in one can't be hurt.
  Ship::isDisabledAbordage = true;
  // Until there is a screen of settings on which to choose them.
  SaveDataSettings& settings = SavesManager::Instance->Settings();
  settings.clickToSwim = settings.wheelEnabled = true;
  NewControlling::singletone->shturwal->SetActive(true);
  BringCameraToShip();
  MakeShipReady();
}

void SeaStart::OnLate() {
  ShowPanels();
  // The weather will move the sun.
  World::First<Sky>()->hour = SavesManager::Profile()->map.time;
}

void NewGlobalMap::ShowMap(bool Show, V_delegate MapAditionalFunc, bool /*ItsMapChanging*/) {
  if (!Show || std::exchange(MapTargetShowed, true)) return;
  B_Core::MyShip->Ship_RotationChange = 0;
  V_Core::DisableTimeScale();
  NewControlling::singletone->LinkToIt(-1);
  NewControlling::ExitMouseLook();
  V_blackScreen::CallBlackScreen({this, [onMap = std::move(MapAditionalFunc)] { PassThroughMap(onMap); }});
}

void NewGlobalMap::DayProcAdd(float time, bool CheckEvents) {
  SaveDataMap& calendar = SavesManager::Profile()->map;
  float hour = calendar.time + time;
  if (Truncate(hour) != Truncate(calendar.time)) OnNextHour(CheckEvents);
  for (; hour >= 24; hour -= 24) calendar.IncreaseDate();
  calendar.time = hour;
}
