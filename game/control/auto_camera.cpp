#include "game/control/auto_camera.h"

#include <algorithm>
#include <array>
#include <utility>

#include "engine/app/fresh_start.h"
#include "engine/base/time.h"
#include "engine/interface/control.h"
#include "engine/physics/body.h"
#include "engine/physics/ground.h"
#include "engine/physics/query.h"
#include "engine/picture/camera.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sea/water_edge.h"
#include "game/control/high_sights.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/control/v_input.h"
#include "game/core/chance.h"
#include "game/core/is_due.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/core/v_math.h"
#include "game/core/whereabouts.h"
#include "game/events/pirate_animation.h"
#include "game/save/saves_manager.h"
#include "game/ships/aim.h"
#include "game/ships/b_core.h"
#include "game/ships/boarding_ring.h"
#include "game/ships/buoyancy.h"
#include "game/ships/monsters/colossus_attack.h"
#include "game/ships/monsters/octopus_kraken.h"
#include "game/ships/sea_room.h"
#include "game/ships/ship.h"
#include "game/ships/ship_decorative.h"
#include "game/ui/hud/land_ahead.h"

// After the pointers, before the rigs.
static const ComponentClass<Auto_camera> registered("Auto_camera", -20);

namespace {

Ref<Ship> enemyAhead;      // in sight, and he could fight her
bool leavesEnemy = false;  // she is in sight astern, and he sails on
Ref<Ship> firedAt;         // by the broadside that the cinematic view shows
const FreshStart freshSight([] {
  enemyAhead = firedAt = nullptr;
  leavesEnemy = false;
});

constexpr float Crawl = 0.05f;  // slower than this, a ship lies still

// The camera stands so much farther off than its zoom says,
constexpr float LeastRoom = 0.7f;
// and so much more for each unit by which masts are taller than this.
constexpr float MastsThatFit = 0.65f, RoomForMasts = 2;
// For each unit beyond this, it aims so much higher,
constexpr float MastsBelowAim = 1, RiseForMasts = 0.4f;
// and in a fight so much: it has to see the enemy over the own sails.
constexpr float MastsSeenOver = 0.45f, RiseInFight = 0.65f;
// From so far, and aiming so much higher, the colossus fits into the picture.
constexpr float RoomForColossus = 8, RiseForColossus = 1;
// So much farther and higher, the kraken's head does, with its marker.
constexpr float RoomForKraken = 1, RiseForKraken = 0.27f;

// The view's time goes too, or the end of that would take away whichever camera the player has by then.
void ForgetCinematicView() {
  Auto_camera::Rakurs = false;
  NewControlling::cinematic = 0;
}

void ReturnToUsualCamera() {
  V_camera::ChangeCamera(Now::Map() ? V_camera::MapCamera : V_camera::SeaCamera);
  ForgetCinematicView();
}

bool IsHandOnView() {
  using enum Command;
  bool isFinger = (V_input::Downed[0] && !V_input::OnGui) || V_input::Downed[1];
  return isFinger || std::ranges::any_of(std::array{LookLeft, LookRight, LookUp, LookDown},
                                         [](Command look) { return Commands::Strength(look) > 0; });
}

// Three seconds without a hand at the helm are long under fire.
bool IsInReachOfOthers(const Ship& ship, const Ref<Ship>& target) {
  return std::ranges::any_of(Ship::ShipsArray, [&](const Ref<Ship>& other) {
    return other && other != target && other->IsEnemyOf(ship) && !other->DEFEATED && !other->ESC_SURREND &&
           (other->Owner().Position() - ship.Owner().Position()).LengthSquared() < Ship::WarningRange;
  });
}

// Between its yardarms, and from bowsprit to boom, or nearly there.
bool IsAmidRigging(const Vec3& eye, const Ship& ship) {
  constexpr float beyondAnyShip = 2.5f, clearance = 0.3f;
  if ((eye - ship.Owner().Position()).Length() > beyondAnyShip) return false;
  Ref<Buoyancy> hull = ship.Get<Buoyancy>();
  if (!hull) return false;
  Vec3 aboard = ship.Owner().ToLocal(eye);
  return std::abs(aboard.x) < hull->size.x + clearance &&
         std::abs(aboard.z) < hull->size.y * 0.8f + clearance;
}

bool IsInAnotherShip(const Vec3& eye) {
  return std::ranges::any_of(Ship::ShipsArray, [&](const Ref<Ship>& ship) {
    return ship && !ship->is_Me && !ship->IsTower && IsAmidRigging(eye, *ship);
  });
}

bool HasClearView(const Ref<Camera>& camera, const Ship& ship) {
  if (!camera) return false;
  Vec3 eye = camera->Owner().Position(), way = eye - ship.Owner().Position();
  return !IsInAnotherShip(eye) && !Physics::RayHits({ship.Owner().Position(), way.Normalized()}, way.Length(),
                                                    Physics::RayLayers, ship.Owner());
}

float MastHeightOf(const Ship& ship) {
  float height = 0;
  if (!ship.CaseLOD) return height;
  for (Ref<MeshRenderer> part : ship.CaseLOD->GetAllBelow<MeshRenderer>(Among::All))
    if (part->mesh)
      height = std::max(height, ship.Owner().ToLocal(part->Owner().ToWorld(part->mesh->Box().Max())).y);
  return height;
}

// Whether the target is to be seen over, before or behind her masts; these begin so far from her middle, as a
// share of her length.
constexpr float BowspritAndBoom = 0.85f, OuterMasts = 0.5f;
bool SeesPast(const Ship& ship, const Vec3& eye, const Vec3& target, float masts) {
  Vec3 from = ship.Owner().ToLocal(eye), way = ship.Owner().ToLocal(target) - from;
  Vec3 amidships = from - way * (from.x / way.x);
  return std::abs(amidships.z) > ship.Get<Buoyancy>()->size.y * masts || amidships.y > MastHeightOf(ship);
}

// Whether both are between the panels and buttons when the camera looks so, she with all her masts. One that
// they are in already may show them a little farther aside.
bool ShowsBoth(const Camera& camera, const Quat& gaze, const Ship& ship, const Ship& target, float farther) {
  const float left = -0.8f - farther, right = 0.42f + farther, up = 0.7f + farther;
  Vec2 half = camera.HalfView();
  float reach = ship.Get<Buoyancy>()->size.y * OuterMasts;
  std::array<Vec3, 3> spots{target.Owner().Position(), ship.Owner().ToWorld({0, 0, reach}),
                            ship.Owner().ToWorld({0, 0, -reach})};
  return std::ranges::all_of(spots, [&](const Vec3& spot) {
    Vec3 seen = gaze.Inverse() * (spot - camera.Owner().Position());
    float x = seen.x / half.x, y = std::abs(seen.y) / half.y;
    return seen.z > 0 && x > left * seen.z && x < right * seen.z && y < up * seen.z;
  });
}

Quat GazeAt(const Camera& camera, const Ship& target) {
  return Quat::LookRotation(target.Owner().Position() - camera.Owner().Position());
}

// A ship's own cameras look past her, wherever her enemy is.
void BeginWith(V_camera& rig, const Quat& gaze) {
  Vec3 angles = (rig.CamHolder->Parent()->Rotation().Inverse() * gaze).ToEuler();
  rig.Rot_X = rig.Targ_Rot_X = angles.x;
  rig.Rot_Z = rig.Targ_Rot_Z = angles.y;
  rig.CamHolder->SetLocalEuler({angles.x, angles.y, 0});
}

// The ship's own cameras see what the sea's camera sees.
void ShareLayers(const Ship& ship, const V_camera& main) {
  for (const Ref<Camera>& camera : ship.LeftRightDamageCamera)
    if (camera) camera->cullingMask = main.CameraComponent->cullingMask;
}

float YawOverBow(const Ship& ship) {
  constexpr float pastOwnMasts = 8;
  return ship.Ship_RotationCurr360 + 180 - pastOwnMasts;
}

Ref<Ship> FindEnemyAhead(const Ship& ship) {
  const Ref<Ship>& enemy = NewControlling::EnemyInVISION;
  bool isComing = enemy && !enemy->DEFEATED && !enemy->ESC_SURREND && !NewControlling::isDisabledAutoFocus;
  leavesEnemy = isComing && LeavesAstern(ship, enemy->Owner().Position(), leavesEnemy);
  return isComing && !leavesEnemy ? enemy : nullptr;
}

// Over the bow, or so far aside that an enemy in sight is between the panels.
float YawAhead(const Ship& ship, const Ref<Ship>& enemy, const Camera& camera) {
  constexpr float betweenPanels = 0.5f;  // of half the picture
  float ahead = YawOverBow(ship);
  if (!enemy) return ahead;
  Vec3 way = enemy->Owner().Position() - ship.Owner().Position();
  float bearing = std::atan2(way.x, way.z) * RadToDeg;
  float reach = std::atan(camera.HalfView().x * betweenPanels) * RadToDeg;
  return bearing + Clamp(SignedDegrees(ahead - bearing), -reach, reach);
}

// How far the view has to look past what lies there, to show it so far aside of the own masts. In radians, on
// the water and in the picture.
float AsideOnWater(const Vec3& place, float inPicture) {
  constexpr float most = 0.6f;
  const V_camera& rig = *V_camera::CurCamera;
  float away = rig.Zoom + rig.StandOff;
  float distance = std::max((place - B_Core::MyShip->Owner().Position()).Length(), 0.1f);
  return std::min(inPicture + std::asin(std::min(std::sin(inPicture) * away / distance, 1.0f)), most);
}

// Beside the own masts, near or far: on them a name would seem to be hers. Side 1 is their left, -1 their
// right.
void LookBesideMasts(const Vec3& place, float inPicture, float side, float further) {
  float aside = Auto_camera::FirstPerson ? 0 : side * AsideOnWater(place, inPicture);
  V_camera::LookPast(place, further + aside);
}

// From the enemy whom he watches half the way to another one at whom his guns aim, so that both are in the
// picture.
float WayToAimed(const Ship& ship, const Ship& watched) {
  constexpr float widest = 1.2f;
  Ref<Ship> aimed = ship.left.AimedAt() ? ship.left.AimedAt() : ship.right.AimedAt();
  if (!aimed || Aim::IsOn(ship, watched)) return 0;
  auto bearing = [&](const Ship& other) {
    Vec3 way = other.Owner().Position() - ship.Owner().Position();
    return std::atan2(way.x, way.z);
  };
  float way = std::remainder(bearing(*aimed) - bearing(watched), 2 * Pi);
  return std::abs(way) < widest ? way / 2 : 0;
}

// Degrees by which the view may look past what lies so far from the ship, and still have it this side of that
// share of half the picture.
float MostPast(const V_camera& rig, float distance, float share) {
  float reach = std::atan(rig.CameraComponent->HalfView().x * share);
  float beyond = std::sin(reach) * (rig.Zoom + rig.StandOff) / std::max(distance, 0.1f);
  return beyond < 1 ? (reach + std::asin(beyond)) * RadToDeg : 180;  // so near, it is seen from any side
}

// So much farther back the eye has to be to see what lies there, though the view looks past it by so many
// degrees.
float StepBackFor(const V_camera& rig, float distance, float past, float away) {
  constexpr float besidePanels = 0.6f, besideArtefacts = 0.42f, farthest = 3;
  if (std::abs(past) > 90) return 0;
  float share = past < 0 ? besideArtefacts : besidePanels;
  Vec2 place{std::sin(std::abs(past) * DegToRad) * distance, std::cos(past * DegToRad) * distance};
  return Clamp(place.x / (rig.CameraComponent->HalfView().x * share) - place.y - away, 0, farthest);
}

// How far the picture has to move to the right to bring her between the panels, while his own ship stays
// there.
float ShiftToShow(const V_camera& rig, const Ship& enemy, const Ship& ship) {
  constexpr float left = -0.55f, right = 0.36f, most = 0.25f, ownLeft = -0.42f, ownRight = 0.3f;
  auto across = [&](const Ship& shown) {
    Vec3 seen = rig.Owner().Rotation().Inverse() * (shown.Owner().Position() - rig.Owner().Position());
    return seen.z > 0 ? seen.x / (seen.z * rig.CameraComponent->HalfView().x) : 0;
  };
  const float hers = across(enemy), own = across(ship);
  return Clamp(Clamp(hers, left, right) - hers, std::max(-most, std::min(ownLeft - own, 0.0f)),
               std::min(most, std::max(ownRight - own, 0.0f)));
}

// Whoever is warned of land sees it: the view turns toward his bow, and no farther than it must.
void ShowLandAhead(const Ship& ship, V_camera& rig) {
  constexpr float besidePanels = 0.65f;
  float ahead = ship.Ship_RotationCurr360 + 180;
  float most = MostPast(rig, WaterToward(ship, 0, RoomToTurnAway(ship)), besidePanels);
  rig.Rot_Z = ahead + Clamp(SignedDegrees(rig.Rot_Z - ahead), -most, most);
}

float Bearing(const Vec3& way) { return std::atan2(way.x, way.z) * RadToDeg; }

// As far as the one who lies before his guns stays between the panels.
void KeepBetweenPanels(const Vec3& way, V_camera& rig) {
  constexpr float besidePanels = 0.7f, besideArtefacts = 0.5f;
  float bearing = Bearing(way), distance = way.Length();
  float past = SignedDegrees(rig.Rot_Z - bearing);
  rig.Rot_Z =
      bearing + Clamp(past, -MostPast(rig, distance, besideArtefacts), MostPast(rig, distance, besidePanels));
}

Vec3 WayTo(const Ship& enemy, const Ship& ship) { return enemy.Owner().Position() - ship.Owner().Position(); }

// Degrees in a second. He takes his bearings from the view: it takes its time, and while he has the rudder
// hard over it hardly turns, unless she has left the free part of the picture. When she has run past his
// stern, it has to come all the way around the bow, and hurries.
float PaceTowardEnemy(const Ship& ship, const Ship& enemy, const V_camera& rig, float way) {
  constexpr float swift = 95, slow = 65, slower = 35, slowest = 25, besidePanels = 0.5f,
                  besideArtefacts = 0.35f;
  Vec3 there = WayTo(enemy, ship);
  float past = SignedDegrees(rig.Rot_Z - Bearing(there));
  bool isLost = std::abs(past) > MostPast(rig, there.Length(), past < 0 ? besideArtefacts : besidePanels);
  if (isLost) return Clamp(std::abs(way) * 2, slow, swift);
  if (!IsHardOver(ship) || LandAhead::IsCried()) return slow;
  return Clamp(std::abs(way), slowest, slower);
}

// In degrees off the bow. To the right it turns farther: there the artefacts would hide her.
float FarthestByHelm(float side) { return side > 0 ? 130 : 115; }

// Degrees to that yaw, past the bow and never past the stern. Where a ship comes toward the eye, left and
// right have changed places under the player's hand: so the view turns hardly farther than abeam, and does
// not move for whoever is right astern. If he turns on, it awaits her where she comes up.
float WayByHelm(const Ship& ship, float yaw, float goal) {
  constexpr float rightAstern = 165, soon = 1.5f;
  float ahead = ship.Ship_RotationCurr360 + 180;
  float now = SignedDegrees(yaw - ahead), next = SignedDegrees(goal - ahead);
  if (std::abs(next) > FarthestByHelm(next)) {
    float then = SignedDegrees(next - ship.rigidBody->spin.y * RadToDeg * soon);
    next = std::abs(then) > rightAstern ? now : std::copysign(FarthestByHelm(then), then);
  }
  return Clamp(next, -FarthestByHelm(-1), FarthestByHelm(1)) - now;
}

// Whether it hides a part of her from the eye. What has done so stays away until it is well out of the way.
bool StandsBefore(const Ship& ship, const Object& thing, const Vec3& eye, bool hasHidden) {
  constexpr float shown = 0.6f;  // of her length, from her middle
  constexpr float widest = 4;    // of all that stands there
  constexpr float wellOut = 0.1f;
  Vec2 size = ship.Get<Buoyancy>()->size;
  float reach = size.y * shown;
  if ((thing.Position() - eye).Length() > (ship.Owner().Position() - eye).Length() + widest) return false;
  std::array<Vec3, 5> spots{{{}, {0, 0, reach}, {0, 0, -reach}, {size.x, 0, 0}, {-size.x, 0, 0}}};
  for (Vec3& spot : spots) spot = ship.Owner().ToWorld(spot) + Up * (reach / 2);
  return hasHidden ? IsOnWay(thing, eye, spots, wellOut) : Hides(thing, eye, spots);
}

// By how many degrees it has to look up to see those of them whole that stand before it.
float WayUpTo(const List<Vec3>& tops, const V_camera& rig) {
  constexpr float belowPanels = 0.8f, besidePanels = 0.9f, highest = -7;
  const Vec2 half = rig.CameraComponent->HalfView();
  const Vec3 eye = rig.Owner().Position();
  const float edge = std::atan(half.y * belowPanels) * RadToDeg;
  const float usual = SignedDegrees(rig.Rot_X);
  float pitch = usual;
  for (const Vec3& top : tops) {
    Vec3 seen = Quat::Yaw(rig.Targ_Rot_Z).Inverse() * (top - eye);
    if (seen.z > 0 && std::abs(seen.x) < half.x * besidePanels * seen.z)
      pitch = std::min(pitch, edge - std::atan2(seen.y, seen.z) * RadToDeg);
  }
  return usual - std::max(pitch, std::min(highest, usual));
}

void HoldSpyglass(Ship& ship) {
  Auto_camera::MidPointSmooth = ship.Owner().Position();
  if (ship.CaseDET && ship.MyNewVisualTransform &&
      ship.CaseDET->Parent() != ship.MyNewVisualTransform->Child(0)) {
    ship.CaseDET->SetParent(ship.MyNewVisualTransform->Child(0));
    ship.CaseDET->SetLocalPosition({});
  }
  if (ship.FirstPersonCampos) V_camera::CurCamera->PanAtOnce(ship.FirstPersonCampos->Position());
}

// Whoever is nearest to the middle of the glass.
Ref<Ship> ShipInGlass(float yaw) {
  float least = 12;  // degrees from there to the brass
  Ref<Ship> nearest;
  for (const Ref<Ship>& ship : Ship::ShipsArray) {
    if (!ship || ship->is_Me || !ship->Owner().IsActive()) continue;
    float aside = std::abs(SignedDegrees(YawThroughGlass(*ship) - yaw));
    if (aside >= least) continue;
    least = aside;
    nearest = ship;
  }
  return nearest;
}

}  // namespace

Vec2 LookAside(float yaw, float heading) {
  constexpr float freely = 0.4f;  // beyond this it gives way less
  Vec2 look{std::sin(yaw), std::cos(yaw)};
  V_math::RotPointInLocalSpace(look.x, look.y, -heading);
  float across = look.x * 1.1f, within = Clamp(across, -freely, freely);
  Vec2 aside{within + (across - within) * 0.25f, 0};
  V_math::RotPointInLocalSpace(aside.x, aside.y, heading);
  return aside * 0.85f;
}

float YawThroughGlass(const Ship& ship) {
  const Ship& mine = *B_Core::MyShip;
  const Object& hand = mine.FirstPersonCampos ? *mine.FirstPersonCampos : mine.Owner();
  return Bearing(ship.Owner().Position() - hand.Position());
}

bool StandsBeforeEye(const Ship& ship) {
  constexpr float near = 0.3f;  // of its width
  const Camera& eye = *Camera::Main();
  const Rect picture = eye.PixelRect();
  Vec3 place = eye.WorldToScreen(ship.Owner().Position());
  return place.z > 0 && std::abs(place.x - picture.Center().x) < near * picture.size.x;
}

void Auto_camera::Fields(FieldList& f) {
  f.Shared("FirstPerson", &FirstPerson);
  f.Shared("Rakurs", &Rakurs);
  f.Shared("isTurnedAway", &isTurnedAway);
  f.Shared("MidPointSmooth", &MidPointSmooth);
  f.Shared("TargRot", &TargRot);
  f.Shared("CurRot", &CurRot);
  f.Content("MainCamera", &Auto_camera::MainCamera);
  f.Operation(
      "SetRakurs", +[](Ref<Camera> side) { SetRakurs(side, NewControlling::CinematicSeconds, {}); });
}

void Auto_camera::ComeAboard(Ship& ship) {
  if (singletone) ShareLayers(ship, *singletone->MainCamera);
  if (V_camera::CurCamera)
    V_camera::CurCamera->Pan_As_Align_To_Object = ship.CameraOffsetGO ? ship.CameraOffsetGO : ship.Owner();
}

void Auto_camera::LeaveLostShip() {
  NewControlling::SetZoom(false);
  if (FirstPerson) V_camera::CurCamera->Exit_firstPerson();
}

// ---- the cinematic view

void Auto_camera::SetRakurs(Ref<Camera> setIt, float OnTime, Ref<Object> TargOn) {
  if (Whereabouts::OnFoot() || NewControlling::zoom || V_camera::FreeCameraMode || !setIt) return;
  V_camera::ChangeCamera(setIt);
  V_camera& rig = *V_camera::CurCamera;
  if (rig.CameraComponent != setIt) return;
  if (FirstPerson && B_Core::MyShip) B_Core::MyShip->SetShipView(Ship::ViewType::Default);
  rig.Rot_As_Fallow_object = TargOn;
  rig.SmoothPowerRotMin0 = 5;
  Rakurs = true;
  firedAt = nullptr;
  NewControlling::cinematic = OnTime;
}

void Auto_camera::OffRakurs() {
  if (Whereabouts::OnFoot() || NewControlling::zoom) return;
  if (FirstPerson && B_Core::MyShip) B_Core::MyShip->SetShipView(Ship::ViewType::FirstPerson);
  ReturnToUsualCamera();
}

void Auto_camera::OfferViewOfBroadside(const Ship& ship, const Broadside& side) {
  constexpr int camerasOfSide = 4;
  bool isWanted = static_cast<float>(Chance::show.Range(0, 100)) <
                  SavesManager::Instance->Settings().cinematicCameraDuration;
  bool isTouching = V_input::Down[0] || V_input::Downed[0] || V_input::Downed[1];
  bool isGood = side.Hits() * 2 >= side.ZalpMAX;
  if (!isWanted || !isGood || isTouching || NewControlling::cinematic_culldown > 0) return;
  if (ship.LeftRightDamageCamera.Count() < 2 * camerasOfSide) return;

  // Nobody shall lose sight of the enemy whom he watches.
  Ref<Ship> target = side.AimedAt(), watched = NewControlling::singletone->InView();
  if ((watched && watched != target) || IsInReachOfOthers(ship, target)) return;
  int first = side.isLeft ? 0 : camerasOfSide, drawn = Chance::show.Range(0, camerasOfSide);
  for (int next = 0; next < camerasOfSide; ++next) {
    Ref<Camera> camera = ship.LeftRightDamageCamera[first + (drawn + next) % camerasOfSide];
    bool showsBoth =
        !target || (ShowsBoth(*camera, GazeAt(*camera, *target), ship, *target, 0) &&
                    SeesPast(ship, camera->Owner().Position(), target->Owner().Position(), BowspritAndBoom));
    if (!showsBoth || !HasClearView(camera, ship)) continue;
    SetRakurs(camera, NewControlling::CinematicSeconds, target ? target->CameraOffsetGO : nullptr);
    if (target && Rakurs) BeginWith(*V_camera::CurCamera, GazeAt(*camera, *target));
    firedAt = target;
    NewControlling::cinematic_culldown = NewControlling::cinematic_culldown_set;
    return;
  }
}

void Auto_camera::LeaveSpecialViews() {
  ForgetCinematicView();
  if (FirstPerson) singletone->MainCamera->Exit_firstPerson();
}

void Auto_camera::LoseCamera() {
  if (singletone && singletone->IsRunning()) ReturnToUsualCamera();
}

// ---- leading the sea's camera

void Auto_camera::OnFirstRun() {
  if (B_Core::MyShip) ShareLayers(*B_Core::MyShip, *MainCamera);
}

void Auto_camera::OnLate() {
  if (!B_Core::MyShip || !V_camera::CurCamera) return;
  Ship& ship = *B_Core::MyShip;
  if (Rakurs && ((V_input::Downed[0] && !V_input::OnGui) || V_input::Downed[1])) OffRakurs();
  if (Rakurs && IsInAnotherShip(V_camera::CurCamera->Owner().Position())) OffRakurs();
  // She turns on, and the view with her.
  constexpr float farther = 0.1f;
  if (Rakurs && firedAt) {
    const Camera& camera = *V_camera::CurCamera->CameraComponent;
    Vec3 eye = camera.Owner().Position();
    if (!ShowsBoth(camera, camera.Owner().Rotation(), ship, *firedAt, farther) ||
        !SeesPast(ship, eye, firedAt->Owner().Position(), OuterMasts))
      OffRakurs();
  }
  // The spyglass has cut it short, and was lowered again.
  if (Rakurs && V_camera::CurCamera == MainCamera) ForgetCinematicView();

  bool leads = LeadsCamera(), trails = leads && V_Core::Main_Gameplay && !FirstPerson;
  if (leads && FirstPerson)
    StandOnDeck(ship);
  else
    wasWaterX.reset();
  if (leads && V_Core::Main_Gameplay) {
    HandOverTurn();
    ReturnToOpponent();
    KeepEnemyInView(ship);
    LookOverBow(ship);
    LookUpAtSights(ship);
  }
  if (trails) {
    OpenZoom();
    const Ship& shown = *MainCamera->DeckShip();
    V_camera::IsShipOnStage() ? FrameWhole(shown) : Frame(shown);
    Trail(ship);
  }
  seenThrough.Fade(trails ? ThingsInTheWay(ship) : List<Ref<Object>>{});
  instantFirstMove = !trails;
  if (!NewControlling::zoom) {
    inGlass = {};
    return;
  }
  HoldSpyglass(ship);
  KeepInGlass();
}

// Both sail on, and she would have left the glass before he has looked at her: it goes with her, and his hand
// turns it from there.
void Auto_camera::KeepInGlass() {
  V_camera& rig = *V_camera::CurCamera;
  if (inGlass && inGlass->Owner().IsActive())
    for (float* yaw : {&rig.Rot_Z, &rig.Targ_Rot_Z})
      *yaw += SignedDegrees(YawThroughGlass(*inGlass) - yawInGlass);
  inGlass = ShipInGlass(rig.Rot_Z);
  if (inGlass) yawInGlass = YawThroughGlass(*inGlass);
}

bool Auto_camera::LeadsCamera() const {
  bool isCaptainTalking = PirateAnimation::singletone && PirateAnimation::singletone->Owner().IsActive();
  return V_camera::CurCamera == MainCamera && !Now::Map() && !isCaptainTalking && !Rakurs;
}

void Auto_camera::StandOnDeck(Ship& ship) {
  V_camera& rig = *MainCamera;
  Ship& shown = *rig.DeckShip();
  Ref<Object> deck = shown.FirstPersonCampos;
  if (!deck) return rig.Exit_firstPerson();
  // A ship that has taken the place of the last one comes in its usual looks.
  if (rig.Pan_As_Align_To_Object != deck || !deck->IsActive()) {
    shown.SetShipView(Ship::ViewType::FirstPerson);
    rig.Pan_As_Align_To_Object = deck;
    wasWaterX.reset();
  }

  // Sea legs take up a part of the ship's motion.
  constexpr float feltPitch = 0.35f, feltRoll = 0.7f;
  float pitch = deck->Euler().x, nod = SignedDegrees(pitch - wasWaterX.value_or(pitch)) * feltPitch;
  wasWaterX = pitch;
  rig.Rot_X += nod;
  rig.Targ_Rot_X += nod;
  if (ship.MyNewVisualTransform)
    rig.Rot_Y = rig.Targ_Rot_Y = SignedDegrees(ship.MyNewVisualTransform->LocalEuler().z) * feltRoll;
  MidPointSmooth = ship.Owner().Position();
}

// Behind the main menu the scene holds the camera close.
void Auto_camera::OpenZoom() const {
  constexpr float farthestBeforePlay = 1.4f;
  V_camera& rig = *MainCamera;
  if (rig.Zoom_max != farthestBeforePlay) return;
  rig.Zoom = 2.5f;
  rig.Zoom_min = NearestZoom;
  rig.Zoom_max = 5;
  rig.Pan_align_offset.y = FirstHeight;
}

// The farther away the camera is and the taller the ship, the higher it aims.
void Auto_camera::Frame(const Ship& ship) {
  Measure(ship);
  V_camera& rig = *MainCamera;
  bool isFighting = NewControlling::EnemyInAGR || NewControlling::singletone->InView();
  float rise = isFighting ? std::max(mastHeight - MastsSeenOver, 0.0f) * RiseInFight
                          : std::max(mastHeight - MastsBelowAim, 0.0f) * RiseForMasts;
  float height = std::max(rig.Zoom * 0.13f + 0.12f, 0.314f) + rise;
  float room = LeastRoom + std::max(mastHeight - MastsThatFit, 0.0f) * RoomForMasts;
  // Or her hull would sink out of the picture.
  if (isFighting) room += rise;
  room += stepBack;
  float looming = ColossusAttack::LoomsOver(ship.Owner().Position());
  room += looming * std::max(RoomForColossus - rig.Zoom, 0.0f);
  height += looming * RiseForColossus;
  if (Octopus_kraken::IsUpFor(ship)) {
    room += RoomForKraken;
    height += RiseForKraken;
  }
  if (instantFirstMove) {
    rig.Pan_align_offset.y = height;
    rig.StandOff = room;
  }
  V_math::Flow(rig.Pan_align_offset.y, height, 2, 3, false);
  V_math::Flow(rig.StandOff, room, 2, 3, false);
}

// From any side, and at once when it is another ship.
void Auto_camera::FrameWhole(const Ship& ship) {
  constexpr float flagAndWater = 0.3f, bowspritAndBoom = 0.85f, nearEndIsLower = 0.1f;
  bool isNew = measured != &ship;
  Measure(ship);
  V_camera& rig = *MainCamera;
  Vec2 view = rig.CameraComponent->HalfView() * V_camera::stage.size;
  float height = mastHeight + flagAndWater, reach = ship.Get<Buoyancy>()->size.y * bowspritAndBoom;
  float away = std::max(height / 2 / view.y, reach / view.x) + reach / 2;
  float middle = mastHeight / 2 - reach * nearEndIsLower;
  V_math::Flow(rig.Pan_align_offset.y, middle, 2, 3, false);
  V_math::Flow(rig.StandOff, away - rig.Zoom, 2, 3, false);
  if (!isNew) return;
  rig.Skip_Smooth_Camera_Paning_Once = true;
  rig.Pan_align_offset.y = middle;
  rig.StandOff = away - rig.Zoom;
}

void Auto_camera::Measure(const Ship& ship) {
  if (measured == &ship) return;
  measured = &ship;
  mastHeight = MastHeightOf(ship);
}

void Auto_camera::HandOverTurn() {
  V_math::AngularFlow_RAD(CurRot, TargRot, 3, 4);
  MainCamera->Rot_Z += SignedDegrees((CurRot - Rot_wasZ) * RadToDeg);
  Rot_wasZ = CurRot;
}

void Auto_camera::LookAhead() {
  V_camera& rig = *singletone->MainCamera;
  rig.Rot_Z = rig.Targ_Rot_Z = YawOverBow(*B_Core::MyShip);
  isTurnedAway = false;
}

// Long enough to have seen what the player has looked around for. Whoever has a view that doesn't turn with
// the ship keeps it.
bool Auto_camera::HasSailedOn(const Ship& ship) {
  constexpr float longEnough = 8, longBeforeEnemy = 3;
  bool isFollowing = SavesManager::Instance->Settings().cameraFollow;
  handsOff = isFollowing && ship.Speed > Crawl && !IsHandOnView() ? handsOff + Time::Frame() : 0;
  if (handsOff < (enemyAhead ? longBeforeEnemy : longEnough)) return false;
  handsOff = 0;
  return true;
}

// Whoever has looked around in a fight has seen enough soon, and shall not fire at somebody behind him.
void Auto_camera::ReturnToOpponent() {
  constexpr float longEnough = 3, toMeanAnother = 1;
  bool isAside = HelmState::Opponent && NewControlling::LinkIt < 0 && !NewControlling::isDisabledAutoFocus &&
                 SavesManager::Instance->Settings().cameraFollow && !IsHandOnView() &&
                 !NewControlling::singletone->IsRunning();
  lookedAway = isAside ? lookedAway + Time::Frame() : 0;
  if (lookedAway > toMeanAnother && NewControlling::singletone->WatchWhomHeSees()) return;
  if (lookedAway > longEnough) NewControlling::singletone->WatchOpponent();
}

// Icebergs, gates and houses that stand in the water before her, or this side of her before a ship that she
// fights: nobody shall run into what he doesn't see. A tower stands amid its fort, and gulls around a boat
// only fly past.
List<Ref<Object>> Auto_camera::ThingsInTheWay(const Ship& ship) const {
  Vec3 eye = MainCamera->Owner().Position();
  float away = (ship.Owner().Position() - eye).Length();
  List<Ref<Object>> found;
  for (const WaterEdge& edge : World::All<WaterEdge>()) {
    Object& thing = edge.Owner();
    if (Vec3 place = thing.Position(); Ground::HeightAt(place.x, place.z) > 0) continue;
    bool hasHidden = seenThrough.Contains(&thing), isNearer = (thing.Position() - eye).Length() < away;
    auto isHidden = [&](const Ship* shown) {
      return shown && shown->Get<Buoyancy>() && StandsBefore(*shown, thing, eye, hasHidden);
    };
    if ((isHidden(&ship) || (isNearer && isHidden(HelmState::Opponent.Get()))) &&
        !edge.Around().knots.empty())
      found.push_back(&thing);
  }
  // Nobody finds his own masts behind those of a ship at anchor. One sees through between them: so all of her
  // counts, as if she had hidden him already.
  for (const ShipDecorative& anchored : World::All<ShipDecorative>())
    if (ship.Get<Buoyancy>() && StandsBefore(ship, anchored.Owner(), eye, true))
      found.push_back(&anchored.Owner());
  return found;
}

// The buttons of three artefacts reach so far into the picture that they would hide her.
static bool IsRightOfMastsFree() {
  constexpr auto most = 2;
  return std::ranges::count_if(NewControlling::singletone->Artefact_ICON,
                               [](const auto& icon) { return icon->Owner().IsActiveInHierarchy(); }) <= most;
}

void Auto_camera::KeepEnemyInView(const Ship& ship) {
  NewControlling& helm = *NewControlling::singletone;
  // That passes the link on, or drops it.
  if (NewControlling::LinkIt >= 0 && (!helm.InView() || helm.InView()->DEFEATED)) helm.RefreshCamPanel();
  Ref<Ship> enemy = helm.InView();
  if (!enemy) {
    toAimed = 0;
    V_math::Flow(stepBack, 0, 9, 10, false);
    V_math::Flow(shift, 0, 9, 10, false);
    return;
  }
  V_math::Flow(toAimed, WayToAimed(ship, *enemy), 50, 51, false);
  V_camera& rig = *MainCamera;
  float before = rig.Rot_Z;
  Ref<Object> ring = BoardingRing::Of(*enemy);
  constexpr float besideMasts = 0.12f, ringWidth = 0.4f, nearest = 1.6f, clearly = 0.2f;
  // The view shall turn less far from his bow than she lies: on the other side of the masts his ship would
  // come toward the eye whenever she is abeam.
  Vec3 there = WayTo(*enemy, ship);
  float toStarboard = std::sin((Bearing(there) - ship.Ship_RotationCurr360 - 180) * DegToRad);
  if (!IsRightOfMastsFree())
    sideOfMasts = 1;
  else if (toStarboard * sideOfMasts > clearly)
    sideOfMasts = -sideOfMasts;
  if (ring && !FirstPerson) {
    // At the left there is room for what is written at it. From afar it is small, and farther aside it would
    // lie behind the panels.
    sideOfMasts = 1;
    float away = std::max((ring->Position() - rig.Owner().Position()).Length(), nearest);
    LookBesideMasts(ring->Position(), besideMasts + ringWidth / away, sideOfMasts, 0);
  } else {
    LookBesideMasts(enemy->Owner().Position(), besideMasts, sideOfMasts, toAimed);
  }
  if (LandAhead::IsCried() && !FirstPerson) {
    ShowLandAhead(ship, rig);
    if (Aim::IsOn(ship, *enemy)) KeepBetweenPanels(there, rig);
  }
  // Whoever is nearer than the eye would stand before it. One to whom it looks back has to be well away.
  constexpr float wellAway = 1.7f;
  auto isAbaft = [&](float yaw) {
    float offBow = SignedDegrees(yaw - ship.Ship_RotationCurr360 - 180);
    return std::abs(offBow) > FarthestByHelm(offBow) + 1;
  };
  float away = rig.Zoom + rig.StandOff - stepBack, distance = there.Length();
  bool isNear = isAbaft(before) ? distance < away * wellAway : distance < away && isAbaft(Bearing(there));
  // While he comes about the view rests on her, and only his ship turns: to go around the bow instead, it
  // would whirl past the whole horizon. Whoever lets the rudder go for a moment hasn't done with it.
  constexpr float steadied = 2;  // seconds
  sinceHardOver = IsHardOver(ship) ? 0 : sinceHardOver + Time::Frame();
  bool comesAbout = sinceHardOver < steadied && rig.CameraComponent->HasInView(enemy->Owner().Position(), 0);
  bool mayLookBack = FirstPerson || isNear || comesAbout || enemy == lookedBackAt || ship.Speed < Crawl;
  float way = mayLookBack ? SignedDegrees(rig.Rot_Z - before) : WayByHelm(ship, before, rig.Rot_Z);
  rig.Rot_Z = before;
  float most = PaceTowardEnemy(ship, *enemy, rig, way) * Time::Frame();
  rig.Rot_Z += Clamp(way, -most, most);
  float past = SignedDegrees(rig.Rot_Z - Bearing(there));
  V_math::Flow(stepBack, FirstPerson ? 0 : StepBackFor(rig, distance, past, away), 9, 10, false);
  const bool mayMove = !FirstPerson && !LandAhead::IsCried();
  V_math::Flow(shift, mayMove ? ShiftToShow(rig, *enemy, ship) : 0, 4, 5, false);
}

void Auto_camera::LookOverBow(const Ship& ship) {
  constexpr float degreesPerSecond = 50, pitchAtPeace = 10;
  bool hadEnemyAhead = !!std::exchange(enemyAhead, FindEnemyAhead(ship));
  bool isWatching = static_cast<bool>(NewControlling::singletone->InView());
  isTurnedAway |= HasSailedOn(ship) || isWatching || (enemyAhead && !hadEnemyAhead);
  bool isFighting = NewControlling::EnemyInAGR && !NewControlling::singletone->IsRunning();
  if (!isTurnedAway || isWatching || isFighting || ship.DEFEATED) return;
  float most = degreesPerSecond * Time::Frame();
  float way = SignedDegrees(YawAhead(ship, enemyAhead, *MainCamera->CameraComponent) - MainCamera->Rot_Z);
  MainCamera->Rot_Z += Clamp(way, -most, most);
  // Whoever looks down at an enemy hardly sees the horizon.
  float above = std::max(SignedDegrees(MainCamera->Rot_X) - pitchAtPeace, 0.0f);
  MainCamera->Rot_X -= std::min(above, most);
  isTurnedAway = enemyAhead || std::max(std::abs(way), above) > most;
}

// A giant would stand above the picture, and nobody looks up for what he doesn't know. In peace the view does
// it for him, and never against his hand.
void Auto_camera::LookUpAtSights(const Ship& ship) {
  constexpr float longEnough = 8, halvesPerSecond = 1.5f, lookingDown = 16;
  restingHand = instantFirstMove ? longEnough : IsHandOnView() ? 0 : restingHand + Time::Frame();
  V_camera& rig = *MainCamera;
  bool isAtPeace = !FirstPerson && !Now::Combat() && !enemyAhead && !NewControlling::singletone->InView() &&
                   !V_camera::IsShipOnStage();
  if (isAtPeace && restingHand < longEnough) return;
  if (IsDue(sinceSightsSought, 0.5f)) highSights = TopsOfHighSights(ship.Owner().Position());
  bool mayLookUp =
      isAtPeace && SavesManager::Instance->Settings().cameraFollow && SignedDegrees(rig.Rot_X) < lookingDown;
  // In a harbour his ship shall not slip behind the row of buttons.
  const float most = Now::Town() ? 11 : 90;
  const float up = mayLookUp ? std::min(WayUpTo(highSights, rig), most) : 0;
  V_math::Flow(rig.towardSights, up, halvesPerSecond, false);
}

void Auto_camera::Trail(const Ship& ship) {
  constexpr float lowest = 0.04f;
  V_camera& rig = *MainCamera;
  Vec3 place = ship.Owner().Position();
  // After a cut the camera is with the ship at once, however that has sailed and turned meanwhile.
  if (instantFirstMove) {
    MidPointSmooth = place;
    rig.Skip_Smooth_Camera_Paning_Once = true;
    rig.Targ_Rot_Z = rig.Rot_Z;
  }
  // It lags so many seconds behind her: with a gale in her sails she would run out of the picture.
  constexpr float lag = 0.4f, usualSpeed = 1.5f;
  if (ship.rigidBody && ship.Speed > usualSpeed)
    place = place + ship.rigidBody->velocity * (lag * (1 - usualSpeed / ship.Speed));
  MidPointSmooth = (place + MidPointSmooth * 4) / 5;
  MidPointSmooth.y = std::max(MidPointSmooth.y, lowest);
  Vec2 aside = V_camera::IsShipOnStage() ? Vec2{} : LookAside(rig.Rot_Z * DegToRad, ship.Ship_RotationCurr);
  Owner().SetPosition(MidPointSmooth + Vec3{aside.x, 0, aside.y});
  rig.Pan_As_Align_To_Object = Owner();
  rig.Rot_Y = 0;
}
