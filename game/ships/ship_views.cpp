// Which parts of a ship are shown: to a camera at sea, on its deck, in a boarding, beside its captain, and
// behind his spyglass.

#include <utility>

#include "engine/interface/graphic.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/query.h"
#include "engine/picture/camera.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/picture/particles.h"
#include "engine/scene/world.h"
#include "engine/sea/dry_deck.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/core/whereabouts.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/ships/pfx_officers.h"
#include "game/ships/ship.h"
#include "game/ships/v_flag.h"
#include "game/ships/wind_direction.h"

namespace {

using enum Ship::ViewType;

void Show(const Ref<Object>& object, bool on) {
  if (object) object->SetActive(on);
}

template <class T>
void Show(const Ref<T>& component, bool on) {
  if (component) component->Owner().SetActive(on);
}

void Show(const List<Ref<Object>>& objects, bool on) {
  for (const Ref<Object>& object : objects) Show(object, on);
}

// What nobody sees stays so, such as the wall around a deck: no ball meets it.
void PutAllOn(Object& object, int layer) {
  if (object.Layer() != Physics::UnseenLayer) object.SetLayer(layer);
  for (Object* child : object.Children()) PutAllOn(*child, layer);
}

// A junk's panels too, and the flag at the masthead.
void PutSailsOn(const Ship& ship, int layer) {
  if (ship.ParusesModel) PutAllOn(ship.ParusesModel->Owner(), layer);
  if (!ship.FlagsArray.empty() && ship.FlagsArray[0]) PutAllOn(ship.FlagsArray[0]->Owner(), layer);
}

void PutRigOn(const Ship& ship, int layer) {
  if (ship.CaseDET_Macht) ship.CaseDET_Macht->SetLayer(layer);
  PutSailsOn(ship, layer);
}

// While nobody sees the near hull, it does not sail along.
void ShowNearHull(const Ship& ship, bool on) {
  if (!ship.CaseDET) return;
  Object& hull = *ship.CaseDET;
  if (on) {
    hull.SetParent(ship.MyVisualTransform == ship.CaseDET ? ship.Owner() : ship.MyVisualTransform);
    hull.SetLocalPosition(ship.DetailCaseCoord);
    hull.SetLocalRotation(ship.DetailCaseRot);
  }
  hull.SetActive(on);
  if (!on) hull.SetParent(ship.Owner().Parent());
}

// What stands on deck is in the way only of those who fight there.
void SetDeckSolid(const Ship& ship, bool isSolid) {
  for (const Ref<Object>& thing : ship.WithCollisionsOrRigid) {
    if (!thing) continue;
    for (Component* component : thing->Components())
      if (component->Type().Is(TypeOf<Collider>())) component->SetEnabled(isSolid);
    if (Ref<Body> body = thing->Get<Body>()) body->kinematic = !isSolid;
  }
}

// Whoever fights on deck looks past masts and ropes. They go whole: thinned, they would be rows of dots.
void ClearView(const Ship& ship) {
  auto clear = [](const Ref<Object>& rig) {
    if (Ref<MeshRenderer> wood = rig ? rig->Get<MeshRenderer>() : nullptr)
      wood->OwnLook().Set("_Clears", 1);
  };
  clear(ship.CaseDET_Macht);
  if (ship.CaseDET) clear(ship.CaseDET->Child("Spars"));
}

void ShowModel(Ship& ship, Ship::ViewType view) {
  bool isAboard = view != Default && view != Zoom;
  PutRigOn(ship, view == Zoom ? Ship::PlayersLayer : Ship::ModelLayer);
  if (view == Boarding) PutSailsOn(ship, Ship::AloftLayer);
  if (view == Boarding) ClearView(ship);
  if (view == FirstPerson || view == Boarding) SetDeckSolid(ship, view == Boarding);
  if (view != CaptainSkills) Show(ship.WithCollisionsOrRigid, isAboard);
  ShowNearHull(ship, isAboard);
  Show(ship.CaseLOD, view == Default);
  // Where no hull is seen, the sea must have no hole.
  if (Ref<DryDeck> deck = ship.Owner().GetBelow<DryDeck>(Among::All)) deck->SetEnabled(view != Zoom);
  Show(ship.CaseDET_Macht, view == Boarding || view == CaptainSkills);
  Show(ship.LootChests, view == Boarding && !ship.is_Me);
  Show(ship.ArtefactGO, view != Boarding && view != Zoom);
  // Flames and smoke that are seen across the water would hide all of the deck from those who stand on it.
  Show(ship.MyFirePFX, view != Boarding);
  Show(ship.MySmokePFX, view != Boarding);
  Show(ship.FirstPersonCampos, view == FirstPerson || view == CaptainSkills);
  Show(ship.PirateOnShip_, view == CaptainSkills);
  Show(ship.Deck, view != CaptainSkills);  // coils and balls would lie cut off before him
  ship.AllowOffixerSprite = !isAboard;
  if (view == Zoom) return;
  Show(ship.Officers1, view == Default);
  Show(ship.MyNightLightsPFX, view == Default);
  if (isAboard) Show(ship.MapFP, view == FirstPerson);
}

// Whether the player has chosen an ornament or not: that is its object's business.
template <class Kind>
void DrawDecor(const List<Ref<Object>>& ornaments, bool on) {
  for (const Ref<Object>& ornament : ornaments)
    if (ornament)
      for (const Ref<Kind>& renderer : ornament->GetAllBelow<Kind>(Among::All)) renderer->SetEnabled(on);
}

void ShowDecor(const Ship& ship, Ship::ViewType view) {
  DrawDecor<Renderer>(ship.Decor_BORT, view == Default || view == CaptainSkills);
  DrawDecor<Renderer>(ship.Decor_AURA, view == Default);
}

void ShowControls(const Ship& ship, Ship::ViewType view) {
  Ref<NewControlling> helm = NewControlling::singletone;
  if (!helm) return;
  if (ship.is_Me) Show(helm->shturwal, view == Default && SavesManager::Instance->Settings().wheelEnabled);
  if (ship.is_Me || view == Boarding) Show(helm->ArefactBlock, view != Boarding);
  if (view != Boarding) return;
  helm->SetParusSpeed(0);
}

void HeaveTo(Ship& ship) { ship.Ship_CurrentSpeed = ship.Ship_TargetSpeed = 0; }

void Steady(V_camera& camera, bool isBoarding) {
  if (isBoarding) camera.Zoom = camera.Zoom_targ = 2.2f;
  camera.TARGposOfsX = camera.TARGposOfsY = camera.TARGposOfsZ = 0;
  camera.randXkeep = camera.randYkeep = camera.randZkeep = 0;
  camera.XrotOfs = camera.YrotOfs = camera.ZrotOfs = 0;
  camera.Targ_Rot_Y = camera.Rot_Y = 0;
}

// The shipyard puts on what it wants to show.
void Undress(Ship& preview) {
  preview.AllowOffixerSprite = false;
  Show(preview.Officers1, false);
  for (const List<Ref<Object>>* ornaments : preview.AllDecor()) Show(*ornaments, false);
  preview.DecoInx_Nose = preview.DecoInx_Bort = preview.DecoInx_Aura = -2;
  preview.DecoInx_Watr = preview.DecoInx_Path = -2;
}

}  // namespace

void Ship::SetShipView(ViewType view) {
  ShowModel(*this, view);
  if (view != Zoom) {
    ShowDecor(*this, view);
    ShowControls(*this, view);
  }
  if (view == Boarding) {
    HeaveTo(*this);
    if (UnderAbordage) HeaveTo(*UnderAbordage);
  }
  if (is_Preview) Undress(*this);
  if (!is_Me) return;

  if (windDirection) windDirection->SetEnabled(!Whereabouts::OnFoot());
  if (!V_camera::CurCamera) return;
  if (view == Default) Steady(*V_camera::CurCamera, static_cast<bool>(UnderAbordage));
  V_camera::Set3Dsettings();
}

void Ship::PutModelOnItsLayer() {
  for (const Ref<Object>& hull : {CaseLOD, CaseDET})
    if (hull) hull->SetLayer(ModelLayer);
  PutRigOn(*this, ModelLayer);
}

void Ship::changeLayer(Object& go) {
  PutAllOn(go, PlayersLayer);
  PutModelOnItsLayer();
}

void Ship::InitCameraStacking() {
  constexpr int firstDecorCamera = 7;
  if (std::exchange(isCamerasStacked, true)) return;
  for (Camera& overlay : World::All<Camera>()) {
    if (overlay.Owner().Name().find("UI") == std::string::npos) continue;
    for (int i = firstDecorCamera; i < LeftRightDamageCamera.Count(); ++i)
      if (LeftRightDamageCamera[i]) LeftRightDamageCamera[i]->overlays.emplace_back(overlay);
  }
}

void Ship::OnLanguageChanged() {
  static constexpr Array<const char*, 4> points{{"Nor", "Sou", "Wes", "Eas"}};
  if (!is_Me) return;
  for (int i = 0; i < std::min(Compass_.Count(), points.Count()); ++i)
    if (Ref<Label> letter = Compass_[i] ? Compass_[i]->Get<Label>() : nullptr)
      letter->SetText(V_Localization::GetTextLang(points[i]));
  if (NewControlling::singletone) NewControlling::singletone->UpdatemainPanel();
}

std::optional<Bounds> Ship::ModelBounds() const {
  Ref<MeshRenderer> model = IsTower && DestructibleHolder ? DestructibleHolder->Get<MeshRenderer>() : nullptr;
  if (!model) model = mainRenderer;
  if (!model && CaseDET) model = CaseDET->Get<MeshRenderer>();
  if (!model) return {};
  return model->WorldBounds();
}
