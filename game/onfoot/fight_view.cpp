#include "game/onfoot/fight_view.h"

#include <algorithm>
#include <utility>

#include "engine/picture/camera.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/control/v_camera.h"
#include "game/core/now.h"
#include "game/core/v_math.h"
#include "game/core/whereabouts.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/skeleton.h"
#include "game/ships/ship_state.h"

static const ComponentClass<FightView> registered("FightView");

std::vector<Vec3> FightView::Fighters() {
  std::vector<Vec3> places;
  for (const Ref<Skeleton>& man : Explore::AllEnemOrAllay)
    if (man && man->HP > 0) places.push_back(man->Owner().Position());
  if (!places.empty()) return places;
  for (const Ref<Object>& deck :
       {MyShip()->CrewSpounPoints, StateOf(MyShip()->UnderAbordage)->CrewSpounPoints})
    for (const Object* place : deck->Children()) places.push_back(place->Position());
  return places;
}

void FightView::OnFrame() {
  V_camera& rig = *Get<V_camera>();
  bool watches = V_camera::CurCamera == &rig && Whereabouts::OnDeck() && MyShip() && MyShip()->UnderAbordage;
  bool isNew = !std::exchange(isWatching, watches);
  if (!watches) return;
  if (isNew) {
    // Over his own rail, and a little along it.
    constexpr float aside = 25;
    Vec3 way = StateOf(MyShip()->UnderAbordage)->Owner().Position() - MyShip()->Owner().Position();
    rig.Rot_Z = rig.Targ_Rot_Z = std::atan2(way.x, way.z) * RadToDeg + aside;
  }

  Quat view = Quat::FromEuler({rig.Targ_Rot_X, rig.Targ_Rot_Z, 0});
  Vec3 low{INFINITY, INFINITY, INFINITY}, high = -low;
  for (const Vec3& place : Fighters()) {
    Vec3 seen = view.Inverse() * place;
    low = {std::min(low.x, seen.x), std::min(low.y, seen.y), std::min(low.z, seen.z)};
    high = {std::max(high.x, seen.x), std::max(high.y, seen.y), std::max(high.z, seen.z)};
  }
  // A man's height, and room for the bars along the edges.
  constexpr float margin = 0.12f, closest = 0.6f;
  Vec3 half = (high - low) / 2 + Vec3{margin, margin, 0}, middle = view * ((low + high) / 2);
  Vec2 picture = rig.CameraComponent->HalfView();
  // The question what becomes of the prize leaves only a part of it free, near the top.
  constexpr float freePart = 0.36f, risenBy = 0.42f;
  bool isAsked = Now::BoardingResult();
  float height = isAsked ? picture.y * freePart : picture.y;
  float away = std::max({half.x / picture.x, half.y / height, closest}) + half.z;
  if (isAsked) middle -= view * Up * (picture.y * risenBy * away);
  if (isNew) {
    rig.PanAtOnce(middle);
    rig.StandOff = away;
  }
  rig.SetPanPoint(middle);
  V_math::Flow(rig.StandOff, away, 2, 3, false);
}
