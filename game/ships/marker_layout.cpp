#include "game/ships/marker_layout.h"

#include <algorithm>

#include "engine/app/screen.h"
#include "engine/picture/camera.h"
#include "engine/scene/world.h"
#include "game/core/whereabouts.h"
#include "game/ui/kept_clear.h"

namespace {

// After the cameras.
const ComponentClass<MarkerLayout> registered("MarkerLayout", 900);

// In the world, as the naked eye sees it: a spyglass brings ships nearer.
constexpr float FullSizeWithin = 6, FadesFrom = 46, Sight = 54;
constexpr float NakedEye = 35;  // degrees of view
constexpr float SmallestSize = 0.8f;

// In interface units.
constexpr float TopMargin = 64;   // from the edge of the screen to a ring
constexpr float LongestWay = 62;  // or nobody could tell whose name it is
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
  constexpr float nearest = 0.3f;
  Ref<Object> ship = marker.Owner().Parent();
  if (!ship || !eye.Sees(marker.Owner().Layer())) return {};
  float distance = (ship->Position() - eye.Owner().Position()).Length() / zoom;
  if (distance > Sight) return {};

  Vec3 top = eye.WorldToScreen(ship->Position() + Up * marker.height);
  Vec2 place = Screen::ToUnits({top.x, top.y}), screen = Screen::InterfaceSize();
  float waterline = Screen::ToUnits({0, eye.WorldToScreen(ship->Position()).y}).y;
  // The ship's bow or stern may still be in the picture, or her hull when the masts reach out of it.
  float halfLength = (place.y - waterline) * 0.6f;
  if (top.z < nearest || place.y < 0 || waterline > screen.y) return {};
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

// None for one so near that a name could not hide her.
std::optional<Rect> DistantShip(const SeaMarker::Spot& spot) {
  constexpr float tallest = 250, slimness = 0.8f, mastheads = 2 * Spare;
  float height = spot.masthead - spot.waterline;
  if (height > tallest || height < mastheads) return {};
  float width = height * slimness;
  return Rect{{spot.place.x - width / 2, spot.waterline}, {width, height - mastheads}};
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
  if (!way) return;
  one.spot.isOpen = true;
  one.spot.lift = *way;
  area.min.y += *way;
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
  const auto panels = static_cast<std::ptrdiff_t>(taken.size());
  FindMarkers(*eye);
  for (const Seen& one : seen)
    if (std::optional<Rect> ship = DistantShip(one.spot)) taken.push_back(*ship);
  plaques = 0;
  for (Seen& one : seen) {
    FindRoom(one);
    if (std::optional<Rect> sight = one.marker->SightAt(one.spot)) taken.push_back(*sight);
    // The bare rings all lie behind, in any order.
    one.marker->ShowAt(one.spot, *eye, one.spot.isOpen ? plaques : MostPlaques + 1);
  }
  KeptClear::ships.assign(taken.begin() + panels, taken.end());
}
