#include "game/ships/marker_layout.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "engine/app/screen.h"
#include "engine/picture/camera.h"
#include "engine/scene/world.h"
#include "game/core/now.h"
#include "game/core/whereabouts.h"
#include "game/ships/b_core.h"
#include "game/ships/buoyancy.h"
#include "game/ships/ship.h"
#include "game/ships/ship_state.h"
#include "game/ui/kept_clear.h"

namespace {

// After the cameras.
const ComponentClass<MarkerLayout> registered("MarkerLayout", 900);

constexpr float Nearest = 0.3f;  // to the eye

// In the world, as the naked eye sees it: a spyglass brings ships nearer.
constexpr float FullSizeWithin = 6, FadesFrom = 46, Sight = 54;
constexpr float NakedEye = 35;  // degrees of view
constexpr float SmallestSize = 0.8f;

// In interface units.
constexpr float TopMargin = 64;   // from the edge of the screen to a ring
constexpr float LongestWay = 62;  // or nobody could tell whose name it is
constexpr float Farthest = 170;   // for the nearest and his opponent
// One that has given way comes back only when there is room to spare, or the swell would make it dither.
constexpr float Spare = 4;

// More would be a wall of letters.
constexpr int MostPlaques = 12;

// How much the eye magnifies.
float ZoomOf(const Camera& eye) {
  return std::tan(NakedEye * DegToRad / 2) / std::tan(std::min(eye.fieldOfView, NakedEye) * DegToRad / 2);
}

// None when its ship is out of sight.
std::optional<SeaMarker::Spot> SpotOf(const SeaMarker& marker, const Camera& eye, float zoom) {
  Ref<Object> ship = marker.Owner().Parent();
  if (!ship || !eye.Sees(marker.Owner().Layer())) return {};
  float distance = (ship->Position() - eye.Owner().Position()).Length() / zoom;
  if (distance > Sight) return {};

  Vec3 top = eye.WorldToScreen(ship->Position() + Up * marker.height);
  Vec2 place = Screen::ToUnits({top.x, top.y}), screen = Screen::InterfaceSize();
  float waterline = Screen::ToUnits({0, eye.WorldToScreen(ship->Position()).y}).y;
  // Some of her sails may still be in the picture, or her hull when the masts reach out of it.
  float halfLength = (place.y - waterline) * 0.3f;
  if (top.z < Nearest || place.y < 0 || waterline > screen.y) return {};
  if (place.x < -halfLength || place.x > screen.x + halfLength) return {};
  float masthead = place.y;
  place.y = std::min(place.y, screen.y - TopMargin);
  float farness = Clamp01((distance - FullSizeWithin) / (FadesFrom - FullSizeWithin));
  return SeaMarker::Spot{.place = place,
                         .depth = top.z,
                         .size = Lerp(1.0f, SmallestSize, std::sqrt(farness)),
                         .alpha = Clamp01((Sight - distance) / (Sight - FadesFrom)),
                         .waterline = waterline,
                         .masthead = masthead};
}

Rect OutlineOf(const SeaMarker::Spot& spot) {
  constexpr float slimness = 0.8f, mastheads = 2 * Spare;
  float height = spot.masthead - spot.waterline, width = height * slimness;
  return {{spot.place.x - width / 2, spot.waterline}, {width, std::max(height - mastheads, 0.0f)}};
}

// Else a name could not hide her.
bool IsDistant(const Rect& ship) {
  constexpr float tallest = 240;
  return ship.size.y > 0 && ship.size.y < tallest;
}

// Her hull and her masts; none while the captain looks from among them.
std::vector<Rect> OwnShip(const Camera& eye) {
  constexpr float yards = 0.16f;  // to each side, as a share of her height
  const Ref<Ship>& ship = B_Core::MyShip;
  if (!ship) return {};
  const float height = SeaMarker::HeightOver(*ship), width = height * yards,
              length = ship->Get<Buoyancy>()->size.y / 2;
  std::vector<Rect> own;
  for (Vec2 part : {Vec2{1, 0.4f}, Vec2{0.35f, 1}}) {  // of her length and height
    Rect area;
    for (float up : {0.0f, part.y * height})
      for (float aside : {-width, width})
        for (float along : {-part.x * length, part.x * length}) {
          Vec3 pixel = eye.WorldToScreen(ship->Owner().ToWorld({aside, up, along}));
          if (pixel.z < Nearest) return {};
          area = area.With({Screen::ToUnits({pixel.x, pixel.y}), {1, 1}});
        }
    own.push_back(area);
  }
  return own;
}

// At the edge of the picture a name stays whole.
void KeepInPicture(const SeaMarker& marker, SeaMarker::Spot& spot) {
  constexpr float margin = 5;
  float half = marker.AreaAt(spot).size.x / 2 + margin;
  spot.place.x = Clamp(spot.place.x, half, Screen::InterfaceSize().x - half);
}

// How far up (1) or down (-1) an area has to go to be free of all others.
float WayOut(const Rect& area, float direction, const std::vector<Rect>& others) {
  constexpr float gap = 0.5f;
  Rect moved = area;
  auto isInWay = [&](const Rect& one) { return one.Overlaps(moved); };
  for (auto other = others.begin(); (other = std::ranges::find_if(others, isInWay)) != others.end();)
    moved.min.y = direction > 0 ? other->Max().y + gap : other->min.y - area.size.y - gap;
  return moved.min.y - area.min.y;
}

// Up, or down when that is shorter and not too deep. What has gone one way stays there while the other one
// saves little.
float ShorterWay(const Rect& area, const std::vector<Rect>& others, float deepest, bool isLow) {
  constexpr float faithful = 12;
  const float up = WayOut(area, 1, others), down = WayOut(area, -1, others);
  return -down <= deepest && up + down > (isLow ? -faithful : faithful) ? down : up;
}

// Above and below the picture there is no room.
void AddEdges(std::vector<Rect>& taken) {
  const Vec2 screen = Screen::InterfaceSize();
  taken.insert(taken.end(), {{{0, screen.y}, screen}, {{0, -screen.y}, screen}});
}

}  // namespace

void MarkerLayout::FindRoom(Seen& one) {
  // Of her height. Once it is under her it stays there for a while. A tower's walls bear its name.
  const bool isTower = one.marker->Owner().Parent()->Get<ShipState>()->IsTower;
  const float topmasts = isTower ? 0.8f : one.marker->IsUnder() ? 0.3f : 0.4f;
  one.spot.isOpen = false;
  if (plaques >= MostPlaques) return;
  Rect area = one.marker->AreaAt(one.spot);
  const Vec2 spare = one.marker->HasGivenWay() ? Vec2{Spare, Spare} : Vec2{};
  const Rect wanted{area.min - spare, area.size + spare * 2}, ship = OutlineOf(one.spot);
  others = taken;
  std::ranges::copy_if(distant, std::back_inserter(others), [&](const Rect& other) { return other != ship; });
  const bool isLow = one.marker->Lift() < 0;
  float way = ShorterWay(wanted, others, topmasts * ship.size.y, isLow);
  if (way > LongestWay) {
    const Vec2 below{wanted.min.x, one.spot.waterline - Spare - wanted.size.y};
    one.spot.isUnder = WayOut({below, wanted.size}, -1, others) == 0;
    // The nearest and the opponent have a name, if it be over the ships behind them.
    const bool isNeeded = plaques == 0 || one.marker->IsOpponents();
    way = one.spot.isUnder ? below.y - wanted.min.y : ShorterWay(wanted, taken, LongestWay, isLow);
    if (!one.spot.isUnder && !isNeeded) return;
    // Between a panel above her and one below she bears it before her sails.
    if (way > Farthest) way = ShorterWay(wanted, taken, Farthest, isLow);
    if (way > Farthest) return;
  }
  one.spot.isOpen = true;
  one.spot.lift = way;
  area.min.y += way;
  taken.push_back(area);
  ++plaques;
}

// Under panels the sight comes down her masts.
void MarkerLayout::UncoverSight(const SeaMarker& marker, SeaMarker::Spot& spot) const {
  std::optional<Rect> sight = marker.SightAt(spot);
  if (!sight) return;
  const float way = WayOut(*sight, -1, taken);
  if (sight->min.y + way > spot.waterline) spot.place.y += way;
}

// On deck there are no markers, for they would lie over those who fight there.
static bool IsSea(const Camera& eye) { return !eye.orthographic && !Whereabouts::OnDeck(); }

// The nearest comes first.
void MarkerLayout::FindMarkers(const Camera& eye) {
  const bool isSea = IsSea(eye);
  auto isHidden = [&](const SeaMarker& marker) {
    Vec3 hull = eye.WorldToScreen(marker.Owner().Parent()->Position());
    Vec2 place = Screen::ToUnits({hull.x, hull.y});
    return std::ranges::any_of(taken, [&](const Rect& panel) { return panel.Contains(place); });
  };
  float zoom = ZoomOf(eye);
  seen.clear();
  for (SeaMarker& marker : World::All<SeaMarker>()) {
    std::optional<SeaMarker::Spot> spot = isSea ? SpotOf(marker, eye, zoom) : std::nullopt;
    if (!spot || isHidden(marker)) {
      // News may be what lies on her, and slide away: to where her name will not send them back.
      if (spot && IsDistant(OutlineOf(*spot))) {
        distant.push_back(OutlineOf(*spot));
        wanting.push_back(marker.AreaAt(*spot));
      } else if (spot) {
        covered.push_back(OutlineOf(*spot));
      }
      marker.Hide();
      continue;
    }
    KeepInPicture(marker, *spot);
    UncoverSight(marker, *spot);
    seen.push_back({marker, *spot});
  }
  std::ranges::sort(seen, {}, [](const Seen& one) { return one.spot.depth; });
}

void MarkerLayout::OnLate() {
  Ref<Camera> eye = Camera::Main();
  if (!eye) return;
  taken.clear();
  distant.clear();
  wanting.clear();
  covered.clear();
  KeptClear::AddTo(taken, KeptClear::Signs);
  const auto panels = static_cast<std::ptrdiff_t>(taken.size());
  FindMarkers(*eye);
  KeptClear::sails = IsSea(*eye) ? OwnShip(*eye) : std::vector<Rect>();
  taken.insert(taken.end(), KeptClear::sails.begin(), KeptClear::sails.end());
  AddEdges(taken);
  const auto others = static_cast<std::ptrdiff_t>(taken.size());
  for (const Seen& one : seen) {
    const Rect ship = OutlineOf(one.spot);
    (IsDistant(ship) ? distant : KeptClear::sails).push_back(ship);
  }
  KeptClear::sails.insert(KeptClear::sails.end(), covered.begin(), covered.end());
  plaques = 0;
  for (Seen& one : seen) {
    FindRoom(one);
    Rect last = one.marker->AreaAt(one.spot);
    last.min.y += one.marker->Lift();
    one.spot.leaps = std::any_of(taken.begin(), taken.begin() + panels,
                                 [&](const Rect& panel) { return panel.Overlaps(last); });
    if (std::optional<Rect> sight = one.marker->SightAt(one.spot)) taken.push_back(*sight);
    // The bare rings all lie behind, in any order.
    one.marker->ShowAt(one.spot, *eye, one.spot.isOpen ? plaques : MostPlaques + 1);
  }
  if (Now::Map()) return;  // there news keep off its signs
  KeptClear::ships = distant;
  // The near side of a hull, and the foot of a tower, lie lower than her middle.
  constexpr float nearSide = 0.15f;
  for (Rect& ship : KeptClear::ships) {
    const float below = nearSide * ship.size.y;
    ship = {ship.min - Vec2{0, below}, ship.size + Vec2{0, below}};
  }
  KeptClear::ships.insert(KeptClear::ships.end(), taken.begin() + others, taken.end());
  KeptClear::ships.insert(KeptClear::ships.end(), wanting.begin(), wanting.end());
  // Whose name has gone under her waits for the place over her masts, and so does one that finds no room:
  // news may have taken it.
  for (const Seen& one : seen)
    if (one.spot.isUnder || (!one.spot.isOpen && plaques < MostPlaques))
      KeptClear::ships.push_back(one.marker->AreaAt(one.spot));
}
