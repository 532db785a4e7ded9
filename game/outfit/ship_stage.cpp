#include "game/outfit/ship_stage.h"

#include <utility>

#include "engine/app/screen.h"
#include "engine/physics/ground.h"
#include "engine/picture/ahead.h"
#include "engine/picture/camera.h"
#include "engine/picture/light.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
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
constexpr float Brightness = 1.6f;
float LampLight() { return SavesManager::Profile()->map.IsNightTime() ? Brightness : 0; }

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

// A mere model that lies as the captain's ship does: it neither floats nor touches anything.
void LayOn(const Ship& berth, const Ship& model) {
  for (Component* part : model.Owner().Components())
    if (part != &model) part->SetEnabled(false);
  model.Owner().SetParent(berth.Owner());
}

}  // namespace

void ShipStage::OnEnabled() {
  if (!B_Core::MyShip || !Auto_camera::singletone) return;
  V_camera& rig = SeaRig();
  wasOnDeck = Auto_camera::FirstPerson;
  if (wasOnDeck) rig.Exit_firstPerson();
  pitch = std::exchange(rig.Rot_X, 12);
  yaw = std::exchange(rig.Rot_Z, BestYaw(*B_Core::MyShip));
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
}

void ShipStage::OnFrame() {
  DressOwnShip(true);
  Rect pixels = Rectangle().PixelArea();
  Vec2 whole = Screen::Size();
  V_camera::stage = {{pixels.min.x / whole.x, pixels.min.y / whole.y},
                     {pixels.size.x / whole.x, pixels.size.y / whole.y}};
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
  light->Owner().SetPosition(eye.Position() + way * 0.35f + Up * away * 0.25f);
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
