/*
 * Turns the directions of winds, ships, loot and map markers into places along a band, measured
 * from where the camera looks. `OnLate` depends on its order: ships and loot are first put where
 * they belong and gathered in `placed`, then `KeepApart` settles which of them stay in the row,
 * and only then do map points take the room that is left. `CheckNearestPoints` chooses those
 * points when the compass is enabled or when it is called; between calls the same list is placed
 * anew in each frame.
 */
#include "game/ui/hud/compass.h"

#include <algorithm>
#include <cmath>

#include "engine/interface/graphic.h"
#include "engine/picture/camera.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/fields.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/core/log.h"
#include "game/core/now.h"
#include "game/core/v_math.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/ships/pick_up.h"
#include "game/ships/ship_state.h"
#include "game/world/new_global_map.h"

static const ComponentClass<Compass> registered("Compass");

namespace {

// Half a turn, 180 degrees, is 306 units to either side of the middle.
constexpr float UnitsPerDegree = 1.7f;
constexpr float BelowLetters = -12;

// Where the picture's middle looks to. A rig may stand on a ship, which turns it too, and move the picture
// aside.
float Yaw() {
  const Camera& eye = *V_camera::CurCamera->CameraComponent;
  // The shift times the half view is the tangent of the angle by which the middle is moved;
  // without a shift the angle is 0 and the holder's own yaw counts.
  const float aside = std::atan(eye.aside.x * eye.HalfView().x) * RadToDeg;
  return V_camera::CurCamera->CamHolder->Euler().y - aside;
}

void PutAside(UiRect& mark, float degrees) {
  mark.SetAnchoredPosition({degrees * UnitsPerDegree, mark.AnchoredPosition().y});
}

// The difference is taken the short way round: a bearing of 350 seen at a yaw of 10 is -20
// degrees, 34 units left of the middle.
void PutAt(UiRect& mark, float bearing) { PutAside(mark, SignedDegrees(bearing - Yaw())); }

// Both ends are what is behind him: there a mark keeps its side until its goal clearly lies on the other one.
void PutToward(UiRect& mark, const Vec3& place) {
  constexpr float clearly = 20;
  Vec3 eye = V_camera::CurCamera->Owner().Position();
  float degrees = SignedDegrees(V_math::GetAngle2D(place.x, place.z, eye.x, eye.z) * RadToDeg - Yaw());
  // The side is remembered by the mark's own position, so nothing else may move it sideways
  // between frames. A mark at 175 whose goal passes to -175 differs by 350, more than 340, and is
  // held at 180. It crosses over once the goal has come round to -160.
  float before = mark.AnchoredPosition().x / UnitsPerDegree;
  if (std::fabs(degrees - before) > 360 - clearly) degrees = std::copysign(180.0f, before);
  PutAside(mark, degrees);
}

// The nearer a ship, the larger its mark.
float SizeAt(float distance) {
  // Full size up to 5, three quarters from 25 on, and 0.875 halfway at 15.
  constexpr float near = 5, far = 25, smallest = 0.75f;
  return Lerp(1.0f, smallest, Clamp01((distance - near) / (far - near)));
}

}  // namespace

void Compass::Fields(FieldList& f) {
  f.Content("N", &Compass::N);
  f.Content("S", &Compass::S);
  f.Content("W", &Compass::W);
  f.Content("E", &Compass::E);
  f.Content("Scale", &Compass::Scale);
  f.Content("Bow", &Compass::Bow);
  f.Content("Loot", &Compass::Loot);
  f.Content("Enemy", &Compass::Enemy);
  f.Content("Allay", &Compass::Allay);
  f.Content("TownsPoints", &Compass::TownsPoints);
  f.Game("currentEnemies", &Compass::currentEnemies);
  f.Game("currentAllies", &Compass::currentAllies);
}

// After the cameras, so that it never lags behind the picture.
void Compass::OnLate() {
  if (!V_camera::CurCamera) return Log::OutError("The compass has no camera");
  ShowWinds();
  placed.clear();
  ShowShips();
  ShowLoot();
  KeepApart();
  ShowMapPoints();
}

void Compass::ShowWinds() const {
  PutAt(*N, 0);
  PutAt(*E, 90);
  PutAt(*S, 180);
  PutAt(*W, 270);
  // As the scale repeats, it never has to move farther than 22.5 degrees: at a yaw of 50 it stands
  // at -5.
  PutAside(*Scale, std::remainder(-Yaw(), 45.0f));
  Bow->Owner().SetActive(static_cast<bool>(MyShip()));
  // The bow looks against the heading.
  if (MyShip()) PutAt(*Bow, MyShip()->Ship_RotationCurr360 + 180);
}

void Compass::ShowShips() {
  int enemies = 0, allies = 0;
  for (const Ref<ShipState>& ship : AllShips()) {
    if (!MyShip() || !ship || ship == MyShip() || ship->DEFEATED || !ship->Owner().IsActive()) continue;
    bool isEnemy = ship->IsEnemyOf(*MyShip());
    int& used = isEnemy ? enemies : allies;
    const List<Ref<UiRect>>& marks = isEnemy ? Enemy : Allay;
    // Marks are handed out in the order of `AllShips`, not by distance. Once one side has used up
    // its own, its further ships are passed over, while the other side can still get marks.
    if (used == marks.Count()) continue;
    const Ref<UiRect>& mark = marks[used++];
    PutToward(*mark, ship->Owner().Position());
    placed.push_back({mark, V_math::FindDistance3D(ship->Owner().Position(), MyShip()->Owner().Position())});
  }
  // Switches only the marks between the old count and the new one: from 3 to 5 it shows those at 3
  // and 4, from 5 to 3 it hides them. This relies on the marks from `shown` onward being off, so
  // nothing else should switch them.
  auto reveal = [](const List<Ref<UiRect>>& marks, int& shown, int count) {
    for (int i = std::min(shown, count); i < std::max(shown, count); ++i)
      marks[i]->Owner().SetActive(i < count);
    shown = count;
  };
  reveal(Enemy, currentEnemies, enemies);
  reveal(Allay, currentAllies, allies);
}

void Compass::ShowLoot() {
  const Object* nearest = nullptr;
  // `InSight` is a squared distance. Its root is the first limit to beat, so loot farther away is
  // never chosen and `nearest` stays null.
  float distance = std::sqrt(NewControlling::InSight);
  if (MyShip() && NewControlling::AnyLootAround && !Now::Combat())
    for (const Ref<Object>& object : PickUp::lst_go) {
      // What a location hides has to be found.
      if (object->IsLeaving() || object->Get<PickUp>()->spawnedFromLocation) continue;
      float away = V_math::FindDistance3D(object->Position(), MyShip()->Owner().Position());
      if (away < distance) distance = away, nearest = object.Get();
    }
  Loot->Owner().SetActive(nearest != nullptr);
  if (!nearest) return;
  PutToward(*Loot, nearest->Position());
  placed.push_back({Loot, distance});
}

// Only marks in the row below the letters take up room; beads do not. The exact comparison works
// because `KeepApart` sets the height from the same constant. Two marks 20 units apart collide,
// two that are 26 apart do not.
bool Compass::IsTaken(float place, std::vector<Mark>::const_iterator end) const {
  constexpr float room = 26;
  return std::any_of(placed.begin(), end, [place](const Mark& one) {
    Vec2 other = one.mark->AnchoredPosition();
    return other.y == BelowLetters && std::fabs(other.x - place) < room;
  });
}

// The nearest have their places, below the letters. A mark that would cover one of these is a bead that hangs
// from the band.
void Compass::KeepApart() {
  constexpr float beadSize = 0.42f, belowBand = -30;
  // Sorting has to come first: each mark is tested only against those before it, which are nearer
  // and have their height for this frame already.
  std::ranges::sort(placed, {}, &Mark::distance);
  for (auto one = placed.begin(); one != placed.end(); ++one) {
    float place = one->mark->AnchoredPosition().x;
    bool isBead = IsTaken(place, one);
    float size = isBead ? beadSize : SizeAt(one->distance);
    one->mark->SetAnchoredPosition({place, isBead ? belowBand : BelowLetters});
    one->mark->Owner().SetLocalScale({size, size, 1});
  }
}

// ---- the map

void Compass::CheckNearestPoints() {
  NearestmapPoints.clear();
  if (!Events::IsLoaded() || !NewGlobalMap::singletone) return;
  Vec3 here = NewGlobalMap::singletone->ShipPoint->Position();
  for (const auto& event : Events::NewEventsList()) {
    if (event->ENABLE != 1) continue;
    for (const CMD& step : event->SCR) {
      if (!step.visualComponent || !step.visualComponent->IsActive()) continue;
      Vec3 there = step.visualComponent->Position();
      NearestmapPoints.push_back(
          {V_math::FindDistance2D_opt(here.x, here.z, there.x, there.z), step.visualComponent});
    }
  }
  std::sort(NearestmapPoints.begin(), NearestmapPoints.end());
  // `ShowMapPoints` uses one index for both lists, so there must not be more points than marks.
  // Marks left over are switched off below, since that method does not visit them.
  if (NearestmapPoints.Count() > TownsPoints.Count()) NearestmapPoints.resize(TownsPoints.size());
  for (int i = 0; i < TownsPoints.Count(); ++i) {
    bool isUsed = i < NearestmapPoints.Count();
    TownsPoints[i]->Owner().SetActive(isUsed);
    if (isUsed)
      TownsPoints[i]->Get<Image>()->SetSprite(
          NearestmapPoints[i].point->GetBelow<SpriteRenderer>(Among::All)->sprite);
  }
}

// Where whatever is in sight, or a nearer one, leaves them room.
void Compass::ShowMapPoints() {
  for (int i = 0; i < NearestmapPoints.Count(); ++i) {
    const Ref<UiRect>& mark = TownsPoints[i];
    const Ref<Object>& point = NearestmapPoints[i].point;
    // The list outlives the frame, so a point may have gone since; its mark is then hidden. The
    // mark is moved before the test for room, which reads its new place.
    if (point) PutToward(*mark, NewGlobalMap::ToWorld(point->Position()));
    bool hasRoom = point && !IsTaken(mark->AnchoredPosition().x, placed.end());
    mark->Owner().SetActive(hasRoom);
    // Now the farther points that follow have to give way to this one. The distance no longer
    // matters, as the sorting is done.
    if (hasRoom) placed.push_back({mark, 0});
  }
}
