/*
 * Tells where things on the chart stand on the screen and what covers them, so that signs, names
 * and the view can find clear places. Tests against panels turn chart places into interface units
 * through the main camera, while distances between markers are measured on the chart itself. What
 * covers signs and names is gathered once a frame and shared by those tests. ClearOfPanels goes
 * further and tries out other places for the view.
 */
#include "game/world/chart_view.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "engine/app/fresh_start.h"
#include "engine/app/screen.h"
#include "engine/base/time.h"
#include "engine/picture/camera.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/world.h"
#include "game/control/v_camera.h"
#include "game/core/now.h"
#include "game/ui/in_front.h"
#include "game/ui/kept_clear.h"
#include "game/world/name_on_map.h"
#include "game/world/new_global_map.h"

// Drawn around waters, as wide as it is scaled.
class CircleOnMap : public Component {
 public:
  static void Fields(FieldList&) {}

  // Around a panel that hides its seal it would seem to be a part of that.
  void OnLate() override {
    if (Now::Map()) Get<SpriteRenderer>()->SetEnabled(!ChartView::IsBehindPanel(Owner().Position()));
  }

  // Zero on the line itself, and growing both inwards and outwards: at a scale of 2 the radius is
  // 1, and places 0.4 and 1.6 from the middle both give 0.6.
  float WayToRim(Vec2 place) const {
    const Vec3 middle = Owner().Position();
    return std::abs((place - Vec2{middle.x, middle.z}).Length() - Owner().LocalScale().x / 2);
  }
};
static const ComponentClass<CircleOnMap> registeredCircle("CircleOnMap");

namespace {

std::vector<Rect> Panels() { return KeptClear::Of(KeptClear::Signs); }

Vec2 SeenBy(const Camera& eye, const Vec3& place) {
  Vec3 pixel = eye.WorldToScreen(place);
  return Screen::ToUnits({pixel.x, pixel.y});
}

// The captain's own ship, as large as she is drawn: her sails stand to the north.
Rect OwnShip() {
  // At a size of 0.2 this is 0.28 wide and 0.4 high on the chart, most of it north of her
  // position.
  constexpr Vec3 low{-0.7f, 0, -0.35f}, high{0.7f, 0, 1.65f};  // of her size
  const Object& ship = *NewGlobalMap::singletone->ShipPoint->Child("Model");
  const float size = ship.LocalScale().x;
  const Vec2 corner = ChartView::OnScreen(ship.Position() + low * size);
  return {corner, ChartView::OnScreen(ship.Position() + high * size) - corner};
}

// The same for all signs and names of a frame.
struct Covers {
  std::vector<Rect> ofSigns, ofNames;
  std::vector<Rect> onceClosed;  // what was there before the window that is open
  int frame = -1;
};
Covers covers;
const FreshStart freshCovers([] { covers = {}; });

const Covers& CoversNow() {
  // The frame's number is stored as it is compared, so the first call in a frame gathers
  // everything and later ones get the same result. A panel that moves in between counts from the
  // next frame.
  if (std::exchange(covers.frame, Time::FrameCount()) == Time::FrameCount()) return covers;
  covers.ofSigns = Panels();
  // No sign takes the place of a button that a window has sent away: when that closes it is back, and would
  // be pressed instead.
  if (InFront::Holds(InFront::Orders))
    covers.ofSigns.insert(covers.ofSigns.end(), covers.onceClosed.begin(), covers.onceClosed.end());
  else
    covers.onceClosed = covers.ofSigns;
  // Copied once ofSigns is complete, for names avoid all that signs avoid, and the ship besides.
  covers.ofNames = covers.ofSigns;
  KeptClear::AddTo(covers.ofNames, KeptClear::Names);
  covers.ofNames.push_back(OwnShip());
  return covers;
}

// With room for a sign of that size around it. Signs are round: off a panel's corner they have more of it.
bool IsBehind(const std::vector<Rect>& panels, Vec2 place, float halfSign) {
  return std::ranges::any_of(panels, [&](const Rect& panel) {
    const Vec2 high = panel.Max(),
               edge{Clamp(place.x, panel.min.x, high.x), Clamp(place.y, panel.min.y, high.y)};
    // Clamping gives the panel's point nearest to the place. With a half of 10, a sign 8 aside and
    // 8 above a corner is 11.3 away and so is clear. A place inside the panel is 0 away, which
    // counts as behind for a half above 0.
    return (place - edge).Length() < halfSign;
  });
}

constexpr float rim = 0.55f;  // of a marker's size

}  // namespace

Vec2 ChartView::OnScreen(const Vec3& place) { return SeenBy(*Camera::Main(), place); }

// Looks how long a small step north appears at that very place, and gives the size on the chart
// that appears 16 units high there. If the step of 0.01 is seen as 0.4 units, the result is 16 *
// 0.01 / 0.4 = 0.4.
float ChartView::SizeToRead(const Vec3& place) {
  constexpr float legible = 16, step = 0.01f;  // interface units; and a little way to the north
  const Camera& eye = *Camera::Main();
  return legible * step / (SeenBy(eye, place + Forward * step) - SeenBy(eye, place)).Length();
}

bool ChartView::IsBehindPanel(const Vec3& sign, float half) {
  return IsBehind(CoversNow().ofSigns, OnScreen(sign), half);
}

std::vector<Rect> ChartView::Signs() {
  std::vector<Rect> signs{OwnShip()};
  for (const NameOnMap& sign : World::All<NameOnMap>()) signs.push_back(SealOf(sign.Owner()));
  return signs;
}

std::vector<Rect> KeptClear::ShipsOrSigns() { return Now::Map() ? ChartView::Signs() : ships; }

std::vector<Rect> ChartView::SignsBeside(const Object& panel) {
  constexpr Vec2 room{8, 8};
  const std::vector<Rect> others = KeptClear::Of(KeptClear::Signs, &panel);
  std::vector<Rect> signs{OwnShip()};
  for (const NameOnMap& sign : World::All<NameOnMap>())
    if (!IsBehind(others, OnScreen(sign.Owner().Position()), HalfSign)) signs.push_back(SealOf(sign.Owner()));
  // A sign of 40 by 40 becomes 56 by 56 around the same middle.
  for (Rect& sign : signs) sign = {sign.min - room, sign.size + room * 2};
  return signs;
}

// Gives how far along x, in chart units, a name has to move to be read whole, or nothing if that
// takes more than half its width or no clear place is found. A name wholly off the screen gets 0
// and stays.
std::optional<float> ChartView::AsideToRead(const Vec3& middle, float half) {
  constexpr float margin = 6, halfHeight = 9;
  const Camera& eye = *Camera::Main();
  const Vec2 from = SeenBy(eye, middle - Right * half), to = SeenBy(eye, middle + Right * half);
  const Rect screen{{0, 0}, Screen::InterfaceSize()};
  Rect name{{from.x, from.y - halfHeight}, {to.x - from.x, 2 * halfHeight}};
  if (!name.Overlaps(screen)) return 0;

  const float start = name.min.x;
  name.min.x = Clamp(start, margin, screen.size.x - margin - name.size.x);
  const std::vector<Rect>& panels = CoversNow().ofNames;
  for (const Rect& panel : panels) {
    // Widened to the sides alone: a panel above or below may come close, one beside the name may
    // not.
    if (!panel.Overlaps({name.min - Vec2{margin, 0}, name.size + Vec2{2 * margin, 0}})) continue;
    float west = panel.min.x - margin - name.size.x, east = panel.min.x + panel.size.x + margin;
    // The shorter way wins: from 100, with 40 to the west and 130 to the east, it goes to 130.
    // Each panel starts from where the one before has left the name, so a later one can push it
    // back over an earlier; the check below finds that.
    name.min.x = name.min.x - west < east - name.min.x ? west : east;
  }
  // Beside one panel there may be the next one, or the edge.
  bool isWhole = name.min.x >= 0 && name.Max().x <= screen.size.x &&
                 std::ranges::none_of(panels, [&](const Rect& panel) { return panel.Overlaps(name); });
  // The name's width on the screen stands for 2 * half on the chart: 30 units of 120, with a half
  // of 0.2, are 0.1.
  float aside = (name.min.x - start) / name.size.x * 2 * half;
  return isWhole && std::abs(aside) <= half ? std::optional(aside) : std::nullopt;
}

bool ChartView::AreSeen(const List<Vec2>& places, float room) {
  const Camera& eye = *Camera::Main();
  const std::vector<Rect>& panels = CoversNow().ofNames;
  const Rect screen{{0, 0}, Screen::InterfaceSize()};
  return std::ranges::all_of(places, [&](Vec2 place) {
    const Vec3 onMap{place.x, 0, place.y};
    const Vec2 seen = SeenBy(eye, onMap);
    const float half = (SeenBy(eye, onMap + Right * room) - seen).Length();
    // Smaller by the radius on each side, so the whole circle around a place has to be on the
    // screen and not just its middle.
    const Rect whole{screen.min + Vec2{half, half}, screen.size - Vec2{half, half} * 2};
    return whole.Contains(seen) && !IsBehind(panels, seen, half);
  });
}

// The way to the nearest marker's rim: one of size 0.2 at a distance of 0.3 leaves 0.3 - 0.11 =
// 0.19. It is negative within a marker, and the largest float when there is none.
float ChartView::RoomAt(Vec2 place, const Object* besides) {
  float room = std::numeric_limits<float>::max();
  for (const NameOnMap& point : World::All<NameOnMap>()) {
    const Object& marker = point.Owner();
    if (&marker == besides) continue;
    Vec3 middle = marker.Position();
    room = std::min(room, (place - Vec2{middle.x, middle.z}).Length() - rim * marker.LocalScale().x);
  }
  return room;
}

List<float> ChartView::RoomAt(const List<Vec2>& places) {
  constexpr float aura = 0.8f, north = 0.13f;  // of a marker's size, and how far it is moved
  struct Sign {
    Vec2 middle;
    float size;
  };
  List<Sign> signs;
  for (const NameOnMap& point : World::All<NameOnMap>()) {
    const Object& marker = point.Owner();
    const Vec3 middle = marker.Position();
    const float size = marker.LocalScale().x;
    signs.push_back({{middle.x, middle.z + north * size}, aura * size});
  }
  List<float> rooms;
  for (const Vec2& place : places) {
    float room = std::numeric_limits<float>::max();
    for (const Sign& sign : signs) room = std::min(room, (place - sign.middle).Length() - sign.size);
    rooms.push_back(room);
  }
  return rooms;
}

// Circles count by their line, so a place deep inside a wide one is not crossed. Of the captain's
// way the dots are measured, not the stretches between them.
bool ChartView::IsCrossed(const List<Vec2>& places, float room) {
  for (const CircleOnMap& circle : World::All<CircleOnMap>())
    if (std::ranges::any_of(places, [&](Vec2 place) { return circle.WayToRim(place) < room; })) return true;
  return std::ranges::any_of(NewGlobalMap::MyWay, [&](const Vec3& dot) {
    return std::ranges::any_of(places, [&](Vec2 place) {
      return (place - Vec2{dot.x, dot.z}).Length() < room;
    });
  });
}

float ChartView::Overhead(const Object& marker) {
  constexpr float skulls = 1, call = 0.45f;
  auto shows = [&marker](const char* part) {
    Ref<Object> child = marker.Child(part);
    return child && child->IsActive();
  };
  // The skulls reach higher, so they decide when a call is shown as well. A child that is missing
  // counts as not shown.
  return shows("Danger") ? skulls : shows("Quest") || shows("Legend") ? call : 0;
}

Rect ChartView::SealOf(const Object& marker) {
  constexpr float flagTop = 0.65f;
  const Vec3 place = marker.Position(), north = Forward * marker.LocalScale().x;
  const Vec2 middle = OnScreen(place);
  const float half = std::max(OnScreen(place + north * flagTop).y - middle.y, HalfSign);
  const float over = OnScreen(place + north * Overhead(marker)).y - middle.y;
  // What stands overhead adds height at the top alone: a half of 20 and 10 overhead give 40 by 50,
  // from 20 below the middle to 30 above it.
  return {middle - Vec2{half, half}, Vec2{half * 2, half * 2 + over}};
}

// Tries five points of a level line, from one end to the other, against each marker but the one
// left out.
bool ChartView::HasRoom(const Vec3& middle, float half, float room, const Object& besides) {
  constexpr int steps = 4;
  for (const NameOnMap& point : World::All<NameOnMap>()) {
    const Object& marker = point.Owner();
    if (&marker == &besides) continue;
    const Vec3 sign = marker.Position();
    // The quick test below allows 3 * size to north and south, which is 1.65 of the marker's
    // scale. Rim and skulls together need 1.55, so it passes over none that matters; with taller
    // skulls it would have to be wider.
    const float size = rim * marker.LocalScale().x;
    // Nearly all are far away.
    if (std::abs(sign.z - middle.z) > room + 3 * size || std::abs(sign.x - middle.x) > half + room + size)
      continue;
    const float top = Overhead(marker) * marker.LocalScale().x;
    const float away = middle.z - sign.z - Clamp(middle.z - sign.z, 0, top);
    for (int i = 0; i <= steps; ++i) {
      float aside = half * (2 * static_cast<float>(i) / steps - 1);
      if (Vec2{middle.x + aside - sign.x, away}.Length() - size < room) return false;
    }
  }
  return true;
}

// The screen without a quarter at each side: of 800 by 600, from 200 to 600 and from 150 to 450.
static Rect Middle() {
  constexpr float edge = 0.25f;
  const Vec2 whole = Screen::InterfaceSize();
  return {whole * edge, whole * (1 - 2 * edge)};
}

bool ChartView::IsAmidst(const Vec3& place) {
  return Middle().Contains(OnScreen(place)) && !IsBehindPanel(place);
}

Vec3 ChartView::ClearOfPanels(const Vec3& wanted, const List<Vec3>& signs) {
  constexpr int farthest = 16;
  // Wider than in the first test, so a sign that the search counts as seen passes that test with
  // something to spare.
  constexpr float halfSign = HalfSign + 2;
  constexpr Vec3 directions[] = {{1, 0, 0}, {-1, 0, 0}, {0, 0, 1},  {0, 0, -1},
                                 {1, 0, 1}, {-1, 0, 1}, {1, 0, -1}, {-1, 0, -1}};
  const V_camera& eye = *V_camera::CurCamera;
  const Vec3 shown{eye.PaningX_targ, 0, eye.PaningZ_targ};
  const Vec3 middle = eye.WithinLimits(wanted);
  const std::vector<Rect> panels = Panels();
  // The camera need not move for a trial: a view from another point shows a sign where the present
  // one shows it shifted the opposite way.
  auto seenFrom = [&](const Vec3& point, const Vec3& sign) { return OnScreen(sign - point + shown); };
  auto isCovered = [&](const Vec3& sign) { return IsBehind(panels, seenFrom(middle, sign), HalfSign); };
  // Without signs it ends here as well, so there is a signs[0] for what follows.
  if (std::ranges::none_of(signs, isCovered)) return middle;

  const Vec2 room{halfSign, halfSign};
  const Rect screen{room, Screen::InterfaceSize() - room * 2};
  auto isLost = [&](const Vec3& point, const Vec3& sign) {
    Vec2 seen = seenFrom(point, sign);
    return !screen.Contains(seen) || IsBehind(panels, seen, halfSign);
  };
  // For the others she does not go nearer to the screen's edge than that.
  const Vec2 seen = seenFrom(middle, signs[0]), step{1, 1};
  const Rect amidst = Middle().With({seen - step, step * 2});
  // The first sign outweighs all others. Of three signs, a view that loses it costs 7 to 9, one
  // that shows it too near the edge 3 to 5, and one that has it amidst 0 to 2.
  auto countLost = [&](const Vec3& point) {
    const auto lost = std::ranges::count_if(signs, [&](const Vec3& sign) { return isLost(point, sign); });
    if (isLost(point, signs[0])) return lost + 2 * signs.Count();
    return amidst.Contains(seenFrom(point, signs[0])) ? lost : lost + signs.Count();
  };
  Vec3 best = middle;
  auto fewest = countLost(middle);
  for (int away = 1; away <= farthest; ++away)
    for (const Vec3& direction : directions) {
      // At a zoom of 2 the rings lie 0.02 apart, up to 0.32; slanting directions reach 1.41 times
      // as far.
      const Vec3 aside = middle + direction * (0.01f * static_cast<float>(away) * eye.Zoom_targ);
      // Brought within the limits before it is judged, or a view could win that the camera may not
      // take.
      const Vec3 point = eye.WithinLimits(aside);
      // Of equally good views the first found stays, which is one from the nearest ring, or the
      // wanted one itself when none is better.
      if (auto lost = countLost(point); lost < fewest) {
        fewest = lost;
        best = point;
      }
    }
  return best;
}
