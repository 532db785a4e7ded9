#include "game/outfit/ship_stage.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/app/screen.h"
#include "engine/physics/ground.h"
#include "engine/physics/query.h"
#include "engine/picture/ahead.h"
#include "engine/picture/camera.h"
#include "engine/picture/light.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "engine/sea/wake.h"
#include "game/catalogue/tovar.h"
#include "game/control/auto_camera.h"
#include "game/control/v_camera.h"
#include "game/core/v_math.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "game/ships/wind_direction.h"

static const ComponentClass<ShipStage, UiPart> registered("ShipStage");

void ShipStage::Fields(FieldList& f) { f.Content("lamp", &ShipStage::lamp); }

namespace {

constexpr Rect WholePicture{{0, 0}, {1, 1}};

V_camera& SeaRig() { return *Auto_camera::singletone->MainCamera; }

// What the lamp gives: nothing by day.
constexpr float Brightness = 2.2f;
float LampLight() { return SavesManager::Profile()->map.IsNightTime() ? Brightness : 0; }

// Whether an eye that looks that way at the ship has nothing but water before it, and a little to both sides.
bool IsOverWater(const Ship& ship, float yaw) {
  constexpr float farthest = 9, step = 0.5f, aside = 18, aboveWater = 0.4f;
  Object& berth = ship.Owner();
  for (float turn : {-aside, 0.0f, aside}) {
    Vec3 back = Quat::Yaw(yaw + turn) * -Forward;
    if (Physics::RayHits({berth.Position() + Up * aboveWater, back}, farthest, Physics::RayLayers, berth))
      return false;
    for (float away = step; away <= farthest; away += step) {
      Vec3 place = berth.Position() + back * away;
      if (Ground::HeightAt(place.x, place.z) > 0) return false;
    }
  }
  return true;
}

// Before her bow, and from the water: behind the eye the land would be in the way.
float BestYaw(const Ship& ship) {
  constexpr float offTheBow = 45, away = 5;
  auto landBehind = [&ship](float yaw) {
    Vec3 eye = ship.Owner().Position() - Quat::Yaw(yaw) * Forward * away;
    return Ground::HeightAt(eye.x, eye.z);
  };
  float left = ship.Ship_RotationCurr360 - offTheBow, right = ship.Ship_RotationCurr360 + offTheBow;
  return landBehind(left) <= landBehind(right) ? left : right;
}

// How far he may turn her from there to one side, before the town's roofs would hide her.
float RoomToTurn(const Ship& ship, float best, float side) {
  constexpr float step = 5, least = 20;
  float room = step;
  while (room <= 180 && IsOverWater(ship, best + side * room)) room += step;
  return std::max(room - step, least);
}

// A mere model that lies as the captain's ship does: it neither floats nor touches anything, but the sea laps
// against it.
void LayOn(const Ship& berth, const Ship& model) {
  for (Component* part : model.Owner().Components())
    if (part != &model) part->SetEnabled(part == model.Get<Wake>().Get());
  model.Owner().SetParent(berth.Owner());
}

}  // namespace

void ShipStage::OnEnabled() {
  if (!B_Core::MyShip || !Auto_camera::singletone) return;
  V_camera& rig = SeaRig();
  wasOnDeck = Auto_camera::FirstPerson;
  if (wasOnDeck) rig.Exit_firstPerson();
  pitch = std::exchange(rig.Rot_X, 12);
  float best = BestYaw(*B_Core::MyShip);
  yaw = std::exchange(rig.Rot_Z, best);
  leftmost = best - RoomToTurn(*B_Core::MyShip, best, -1);
  rightmost = best + RoomToTurn(*B_Core::MyShip, best, 1);
  light = World::Copy(*lamp)->Get<Light>();
  light->intensity = LampLight();
}

Ref<Ship> ShipStage::Shown() const { return preview ? preview : B_Core::MyShip; }

void ShipStage::Show(const Tovar* hull) {
  if (preview) World::DestroyNow(preview->Owner());
  if (hull) {
    const Ship& berth = *B_Core::MyShip;
    preview = B_Core::MySelf->InitShipAsPreview(*hull, berth.Owner().Position(), berth.Owner().Rotation());
    LayOn(berth, *preview);
    ConfigPanel::Singleton->ShowLooks(*preview);
    preview->AlwaysShowFullSails = true;
    preview->SailsRefresh();
  }
  SeaRig().previewShip = preview;
  DressOwnShip(true);
}

// The captain's ship may be another one than in the frame before.
void ShipStage::DressOwnShip(bool isOnStage) const {
  if (!B_Core::MyShip) return;
  Ship& own = *B_Core::MyShip;
  own.AlwaysShowFullSails = isOnStage;
  if (own.MyVisualTransform) own.MyVisualTransform->SetActive(!preview);
  if (own.windDirection) own.windDirection->SetEnabled(!isOnStage);
  own.Get<Wake>()->SetEnabled(!preview);
}

void ShipStage::OnFrame() {
  DressOwnShip(true);
  Rect pixels = Rectangle().PixelArea();
  Vec2 whole = Screen::Size();
  V_camera::stage = {{pixels.min.x / whole.x, pixels.min.y / whole.y},
                     {pixels.size.x / whole.x, pixels.size.y / whole.y}};
  KeepOffTown();
}

// The view follows softly.
void ShipStage::KeepOffTown() const {
  float middle = (leftmost + rightmost) / 2, reach = (rightmost - leftmost) / 2;
  float aside = SignedDegrees(SeaRig().Rot_Z - middle);
  if (std::fabs(aside) > reach) SeaRig().Rot_Z = middle + std::copysign(reach, aside);
}

void ShipStage::OnLate() {
  if (light && V_camera::CurCamera) Illuminate();
}

// From over the beholder's shoulder.
void ShipStage::Illuminate() const {
  constexpr float seconds = 5;
  const Object& eye = V_camera::CurCamera->Owner();
  Vec3 way = Shown()->Owner().Position() - eye.Position();
  float away = way.Length();
  light->Owner().SetPosition(eye.Position() + way * 0.1f + Up * away * 0.25f);
  light->range = away * 1.6f;
  V_math::Fade(light->intensity, LampLight(), Brightness / seconds, false);
}

void ShipStage::OnDisabled() {
  if (light) World::Destroy(Ref<Object>(light->Owner()));
  if (preview) World::DestroyNow(preview->Owner());
  DressOwnShip(false);
  V_camera::stage = WholePicture;
  if (!Auto_camera::singletone || !Auto_camera::singletone->MainCamera) return;
  V_camera& rig = SeaRig();
  rig.Rot_X = pitch;
  rig.Rot_Z = yaw;
  if (std::exchange(wasOnDeck, false)) rig.Enter_firstPerson();
}
