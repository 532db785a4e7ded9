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
#include "game/onfoot/side_by_side.h"
#include "game/onfoot/skeleton.h"
#include "game/ships/ship_state.h"

static const ComponentClass<FightView> registered("FightView");

namespace {

// Where those stand who are alive; before there are any, all places for men.
std::vector<Vec3> Fighters() {
  std::vector<Vec3> places;
  for (const Ref<Skeleton>& man : Explore::AllEnemOrAllay)
    if (man && man->HP > 0) places.push_back(man->Owner().Position());
  if (!places.empty()) return places;
  for (const Ref<Object>& deck :
       {MyShip()->CrewSpounPoints, StateOf(MyShip()->UnderAbordage)->CrewSpounPoints})
    for (const Object* place : deck->Children()) places.push_back(place->Position());
  return places;
}

// From his own ship over to the other one, and a little along the decks.
float YawOverDecks() {
  constexpr float aside = 15;
  const Object &mine = MyShip()->Owner(), &other = StateOf(MyShip()->UnderAbordage)->Owner();
  return mine.Euler().y + SideBySide::SideOf(other, mine) * 90 + aside;
}

struct Framing {
  Vec3 middle;
  float away;     // so far off the eye sees them all
  float nearest;  // of them
};

// `picture` is half of what the eye sees at a distance of 1.
Framing FrameAll(std::vector<Vec3> places, const Quat& view, Vec2 picture) {
  // A man's height, and room for the bars along the edges.
  constexpr float margin = 0.1f, closest = 0.6f;
  Vec3 low{INFINITY, INFINITY, INFINITY}, high = -low;
  for (Vec3& place : places) {
    place = view.Inverse() * place;
    low = {std::min(low.x, place.x), std::min(low.y, place.y), std::min(low.z, place.z)};
    high = {std::max(high.x, place.x), std::max(high.y, place.y), std::max(high.z, place.z)};
  }
  Vec3 center = (low + high) / 2;
  float away = closest;
  for (const Vec3& place : places) {
    Vec3 off = place - center;
    float wide = (std::fabs(off.x) + margin) / picture.x, tall = (std::fabs(off.y) + margin) / picture.y;
    away = std::max(away, std::max(wide, tall) - off.z);
  }
  return {view * center, away, away + low.z - center.z};
}

}  // namespace

void FightView::OnFrame() {
  V_camera& rig = *Get<V_camera>();
  bool watches = V_camera::CurCamera == &rig && Whereabouts::OnDeck() && MyShip() && MyShip()->UnderAbordage;
  bool isNew = !std::exchange(isWatching, watches);
  if (!watches) return;
  if (isNew) rig.Rot_Z = rig.Targ_Rot_Z = YawOverDecks();
  Quat view = Quat::FromEuler({rig.Targ_Rot_X, rig.Targ_Rot_Z, 0});
  Vec2 picture = rig.CameraComponent->HalfView();
  // The question what becomes of the prize leaves only a part of it free, near the top.
  constexpr float freePart = 0.36f, risenBy = 0.42f;
  bool isAsked = Now::BoardingResult();
  Framing wanted = FrameAll(Fighters(), view, {picture.x, picture.y * (isAsked ? freePart : 1)});
  // No mast stands before them.
  rig.CameraComponent->shownPlace = wanted.middle;
  rig.CameraComponent->clearing = SideBySide::ClearingPastMasts(Owner(), wanted.nearest, wanted.middle.y);
  if (isAsked) wanted.middle -= view * Up * (picture.y * risenBy * wanted.away);
  if (isNew) {
    rig.PanAtOnce(wanted.middle);
    away = wanted.away;
  }
  rig.SetPanPoint(wanted.middle);
  V_math::Flow(away, wanted.away, 2, 3, false);
  // On foot a rig leaves its camera where it is.
  Owner().SetLocalPosition(-Forward * (away + rig.Zoom_targ));
}
