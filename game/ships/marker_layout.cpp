#include "game/ships/marker_layout.h"

#include <algorithm>
#include <cmath>

#include "engine/app/screen.h"
#include "engine/picture/camera.h"
#include "engine/scene/world.h"
#include "game/core/whereabouts.h"
#include "game/ships/b_core.h"
#include "game/ships/buoyancy.h"
#include "game/ships/ship.h"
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
constexpr float Farthest = 170;   // to the side, for the nearest and his opponent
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
  // The ship's bow or stern may still be in the picture, or her hull when the masts reach out of it.
  float halfLength = (place.y - waterline) * 0.6f;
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

// None while the captain looks from among his own masts.
std::optional<Rect> OwnShip(const Camera& eye) {
  constexpr float yards = 0.16f;  // to each side, as a share of her height
  const Ref<Ship>& ship = B_Core::MyShip;
  if (!ship) return {};
  float height = SeaMarker::HeightOver(*ship), width = height * yards,
        length = ship->Get<Buoyancy>()->size.y / 2;
  Rect own;
  for (float up : {0.0f, height})
    for (float aside : {-width, width})
      for (float along : {-length, length}) {
        Vec3 pixel = eye.WorldToScreen(ship->Owner().ToWorld({aside, up, along}));
        if (pixel.z < Nearest) return {};
        own = own.With({Screen::ToUnits({pixel.x, pixel.y}), {1, 1}});
      }
  return own;
}

// At the edge of the picture a name stays whole.
void KeepInPicture(const SeaMarker& marker, SeaMarker::Spot& spot) {
  constexpr float margin = 5;
  float half = marker.AreaAt(spot).size.x / 2 + margin;
  spot.place.x = Clamp(spot.place.x, half, Screen::InterfaceSize().x - half);
}

}  // namespace

std::optional<float> MarkerLayout::WayOut(const Rect& area, float direction) const {
  constexpr float gap = 0.5f;
  Rect moved = area;
  while (std::fabs(moved.min.y - area.min.y) <= LongestWay) {
    auto other = std::ranges::find_if(taken, [&](const Rect& one) { return one.Overlaps(moved); });
    if (other == taken.end()) return moved.min.y - area.min.y;
    moved.min.y = direction > 0 ? other->Max().y + gap : other->min.y - area.size.y - gap;
  }
  return {};
}

void MarkerLayout::FindRoom(Seen& one) {
  one.spot.isOpen = false;
  if (plaques >= MostPlaques) return;
  Rect area = one.marker->AreaAt(one.spot);
  Vec2 spare = one.marker->HasGivenWay() ? Vec2{Spare, Spare} : Vec2{};
  Rect wanted{area.min - spare, area.size + spare * 2};
  std::optional<float> way = WayOut(wanted, 1);
  if (!way || area.Max().y + *way > Screen::InterfaceSize().y) way = WayOut(wanted, -1);
  // Or under her, when a panel hides the water above.
  Vec2 below{wanted.min.x, one.spot.waterline - Spare - wanted.size.y};
  one.spot.isUnder = !way && WayOut({below, wanted.size}, -1) == 0.0f;
  if (one.spot.isUnder) way = below.y - wanted.min.y;
  if (!way) {
    if (plaques > 0 && !one.marker->IsOpponents()) return;
    std::optional<Vec2> aside = KeptClear::StepAside(wanted, one.marker->Beside(), taken);
    if (!aside || aside->Length() > Farthest) return;
    one.spot.beside = *aside;
    one.spot.place = one.spot.place + *aside;
  }
  one.spot.isOpen = true;
  one.spot.lift = way.value_or(0);
  area.min = area.min + one.spot.beside + Vec2{0, one.spot.lift};
  taken.push_back(area);
  ++plaques;
}

// Under a panel the sight comes down her masts.
void MarkerLayout::UncoverSight(const SeaMarker& marker, SeaMarker::Spot& spot) const {
  constexpr float gap = 2;
  std::optional<Rect> sight = marker.SightAt(spot);
  if (!sight) return;
  float lowest = spot.waterline;
  for (const Rect& panel : taken)
    if (panel.Overlaps(*sight) && panel.min.y - gap - sight->size.y > lowest) {
      spot.place.y -= sight->Max().y - panel.min.y + gap;
      sight = marker.SightAt(spot);
    }
}

// The nearest comes first. On deck there are none, for they would lie over those who fight there.
void MarkerLayout::FindMarkers(const Camera& eye) {
  bool isSea = !eye.orthographic && !Whereabouts::OnDeck();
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
  KeptClear::AddTo(taken, KeptClear::Signs);
  FindMarkers(*eye);
  KeptClear::sails.clear();
  if (std::optional<Rect> own = seen.empty() ? std::nullopt : OwnShip(*eye)) {
    KeptClear::sails.push_back(*own);
    taken.push_back(*own);
  }
  const auto others = static_cast<std::ptrdiff_t>(taken.size());
  for (const Seen& one : seen) {
    const Rect ship = OutlineOf(one.spot);
    (IsDistant(ship) ? taken : KeptClear::sails).push_back(ship);
  }
  plaques = 0;
  for (Seen& one : seen) {
    FindRoom(one);
    if (std::optional<Rect> sight = one.marker->SightAt(one.spot)) taken.push_back(*sight);
    // The bare rings all lie behind, in any order.
    one.marker->ShowAt(one.spot, *eye, one.spot.isOpen ? plaques : MostPlaques + 1);
  }
  KeptClear::ships.assign(taken.begin() + others, taken.end());
}
