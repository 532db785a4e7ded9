/*
 * Draws another captain's ship on the chart from reports that come now and then. A report starts a
 * glide from where she is drawn to where she should be; OnFrame moves her along it by the
 * countdown in `OSM_SyncTime`, and destroys her when that has run too low. OnLate moves her name
 * plate below those it would cover. The order in `ShipState::MapShipsArray` decides who gives way.
 */
#include "game/online/map_ship.h"

#include <algorithm>

#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/interface/ui_rect.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/core/now.h"
#include "game/ships/player_ship_config.h"
#include "game/ships/ship_state.h"
#include "game/world/new_global_map.h"

static const ComponentClass<MapShip> registered("MapShip");

namespace {

// What OSM_SyncTime counts down from, how fast, and where she is given up: 6.6 seconds after the last report.
constexpr float Fresh = 0.5f, PerSecond = 0.5f, Lost = -2.8f;
// No ship sails so far in one glide: this one has been put there.
constexpr float Leap = 0.7f;

constexpr Color Friendly{0, 0.34f, 1, 1}, Hostile{1, 0.23f, 0, 1};

}  // namespace

void MapShip::Fields(FieldList& f) {
  f.Content("PlayerName", &MapShip::PlayerName);
  f.Content("Flag", &MapShip::Flag);
  f.Content("Glow", &MapShip::Glow);
  f.Content("Plate", &MapShip::Plate);
  f.Content("Course", &MapShip::Course);
  f.Game("UniquieID", &MapShip::UniquieID);
  f.Game("Fraction", &MapShip::Fraction);
  f.Game("OwnerOnMap", &MapShip::OwnerOnMap);
  f.Game("OSM_MustBeHere", &MapShip::OSM_MustBeHere);
  f.Game("OSM_MustBeRotation", &MapShip::OSM_MustBeRotation);
  f.Game("OSM_SyncTime", &MapShip::OSM_SyncTime);
}

bool MapShip::IsAnyAtSea(const Vec3& onMap, float near) {
  // Goes by the place last reported, not by where the glide has brought her. Empty markers, and
  // those without a MapShip, are passed over.
  return std::ranges::any_of(ShipState::MapShipsArray, [&](const Ref<Object>& marker) {
    Ref<MapShip> captain = marker ? marker->Get<MapShip>() : nullptr;
    return captain && !captain->OwnerOnMap && (captain->OSM_MustBeHere - onMap).Length() < near;
  });
}

void MapShip::Introduce(const std::string& name, int fraction) {
  PlayerName->SetText(name);
  // `Fraction` starts at -1, so the first call with a real one sets flag and colours; after that
  // they are touched only when it changes.
  if (fraction == Fraction) return;
  Fraction = fraction;
  Glow->color = fraction < HostileFaction ? Friendly : Hostile;
  PlayerName->color = Lerp(Color{}, Glow->color, 0.3f);
  // Friend and foe share their flags: with 100 as the bound, 103 is hostile and flies flag 3.
  Flag->SetSprite(NewGlobalMap::singletone->FractionFlags[fraction % HostileFaction]);
}

void MapShip::Appear(const Vec3& place, float heading) {
  // Both ends of the glide are the same, so OnFrame holds her here whatever its share.
  OSM_PrevMustBeHere = OSM_MustBeHere = place;
  OSM_PrevMustBeRotation = OSM_MustBeRotation = -90 - heading;
  Owner().SetPosition(place);
  Course->SetLocalEuler({0, 0, OSM_MustBeRotation});
}

void MapShip::Report(const Vec3& place, float heading, bool isOnMap) {
  OwnerOnMap = isOnMap;
  OSM_SyncTime = Fresh;
  // While nobody sees the map, she is simply there.
  if (!Now::Map() || (place - Owner().Position()).Length() > Leap) return Appear(place, heading);
  // From where she is drawn, not from the last target: a report that comes in the middle of a
  // glide makes no jump.
  OSM_PrevMustBeHere = Owner().Position();
  OSM_PrevMustBeRotation = Course->LocalEuler().z;
  OSM_MustBeHere = place;
  OSM_MustBeRotation = -90 - heading;
}

void MapShip::OnFrame() {
  // Others sail on, however fast this game goes.
  OSM_SyncTime -= PerSecond * Time::RealFrame();
  // Nothing below may run once she has been given up.
  if (OSM_SyncTime <= Lost) return World::Destroy(Ref<Object>(Owner()));
  // Right after a report this is 0. Half a second later the countdown is at 0.25 and the share
  // 0.5; after one second it is 1, and the clamp keeps her at the target until the next report.
  float share = Clamp01(1 - OSM_SyncTime / Fresh);
  float turn = SignedDegrees(OSM_MustBeRotation - OSM_PrevMustBeRotation);
  Owner().SetPosition(Lerp(OSM_PrevMustBeHere, OSM_MustBeHere, share));
  Course->SetLocalEuler({0, 0, OSM_PrevMustBeRotation + turn * share});
}

// The names of those who sail together stand one below the other.
void MapShip::OnLate() {
  constexpr float belowShip = -12, gap = 4;
  // `size` turns distances on the map into the units of the plate.
  float height = belowShip, size = Plate->Owner().Scale().x;
  for (const Ref<Object>& marker : ShipState::MapShipsArray) {
    Ref<MapShip> other = marker ? marker->Get<MapShip>() : nullptr;
    // She gives way only to those before her in the array, so two ships never push each other down
    // in turn.
    if (other == this) break;
    if (!other) continue;
    Vec3 way = (other->Owner().Position() - Owner().Position()) / size;
    float top = way.z + other->Plate->AnchoredPosition().y;
    bool isBeside = std::abs(way.x) > (Plate->Size().x + other->Plate->Size().x) / 2;
    // Two ships at one place with plates 10 high: the other's top is -12 and so is `height`, they
    // overlap, and this plate goes to -12 - 10 - 4 = -26. A third ship there passes both and ends
    // at -40.
    if (isBeside || top - Plate->Size().y > height || top + Plate->Size().y < height) continue;
    height = top - Plate->Size().y - gap;
  }
  Plate->SetAnchoredPosition({0, height});
}
