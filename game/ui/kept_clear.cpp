#include "game/ui/kept_clear.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <iterator>
#include <limits>
#include <unordered_set>

#include "engine/app/screen.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/drawn.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/ui/in_front.h"

static const ComponentClass<KeptClear> registered("KeptClear");

template <>
struct EnumNames<KeptClear::Other> {
  static constexpr std::pair<const char*, KeptClear::Other> values[] = {
      {"news", KeptClear::News}, {"panels", KeptClear::Panels}, {"signs", KeptClear::Signs}};
};

void KeptClear::Fields(FieldList& f) {
  f.Content("of", &KeptClear::of);
  f.Content("rim", &KeptClear::rim);
}

static bool CoversScreen(const DrawnGraphic& drawn) {
  constexpr float plain = 0.35f, grace = 0.01f;
  if (drawn.color.a < plain) return false;
  Rect area = drawn.graphic->Rectangle().PixelArea();
  Vec2 screen = Screen::Size(), far = area.Max() + screen * grace, near = area.min - screen * grace;
  return near.x <= 0 && near.y <= 0 && far.x >= screen.x && far.y >= screen.y;
}

// All that is seen before the last sheet that covers the screen, and whatever holds some of it.
static std::unordered_set<const Object*> ReadNow() {
  std::unordered_set<const Object*> objects;
  for (const DrawnCanvas& canvas : CollectDrawn())
    for (const DrawnGraphic& drawn : canvas.graphics) {
      if (!canvas.canvas->IsInWorld() && CoversScreen(drawn)) objects.clear();
      const Object* object = &drawn.graphic->Owner();
      while (object && objects.insert(object).second) object = object->Parent().Get();
    }
  return objects;
}

static Rect AreaOf(const UiRect& panel) {
  Rect area = panel.WorldArea();
  return {area.min + Screen::InterfaceSize() / 2, area.size};
}

std::optional<Rect> KeptClear::Area() const {
  if (Ref<CanvasGroup> group = Get<CanvasGroup>(); group && group->alpha <= 0) return {};
  Rect area = AreaOf(*UiRect::Of(Owner()));
  Vec2 edge = Vec2{rim, rim} * Owner().Scale().y;
  return Rect{area.min + edge, area.size - edge * 2};
}

// With their names, which stand below them; but for a sheet that can be pressed, and signs in the world.
static void AddButtons(std::vector<Rect>& areas, const std::function<bool(const Object&)>& isRead) {
  constexpr float name = 18, most = 0.1f;  // of the screen
  const Vec2 screen = Screen::InterfaceSize();
  for (const Button& button : World::All<Button>()) {
    if (!isRead(button.Owner()) || Canvas::Of(button.Owner())->IsInWorld()) continue;
    Rect area = AreaOf(button.Rectangle());
    if (area.size.x * area.size.y < screen.x * screen.y * most)
      areas.push_back({area.min - Vec2{0, name}, area.size + Vec2{0, name}});
  }
}

std::vector<Rect> KeptClear::Of(Other who, const Object* besides) {
  std::vector<Rect> areas;
  AddTo(areas, who, besides);
  return areas;
}

void KeptClear::AddTo(std::vector<Rect>& areas, Other who, const Object* besides) {
  bool isInWindow = who == News && InFront::Holds(InFront::Orders);
  std::unordered_set<const Object*> read = isInWindow ? ReadNow() : std::unordered_set<const Object*>();
  auto isRead = [&](const Object& object) { return !isInWindow || read.contains(&object); };
  for (const KeptClear& one : World::All<KeptClear>()) {
    if (!one.of.Contains(who) || &one.Owner() == besides || !isRead(one.Owner())) continue;
    if (std::optional<Rect> area = one.Area()) areas.push_back(*area);
  }
  if (who == News) AddButtons(areas, isRead);
}

std::optional<Rect> KeptClear::NearestRoom(const Rect& wanted, const std::vector<Rect>& taken) {
  constexpr float gap = 1, sideways = 2;  // a step to the side counts as so many
  const Vec2 most = Screen::InterfaceSize() - wanted.size;
  bool isOnScreen =
      wanted.min.x >= 0 && wanted.min.y >= 0 && wanted.min.x <= most.x && wanted.min.y <= most.y;
  auto isHidden = [&](const Rect& other) { return other.Overlaps(wanted); };
  if (isOnScreen && std::ranges::none_of(taken, isHidden)) return wanted;
  std::vector<float> across{Clamp(wanted.min.x, 0, most.x)}, up{Clamp(wanted.min.y, 0, most.y)};
  for (const Rect& other : taken) {
    across.insert(across.end(), {other.min.x - gap - wanted.size.x, other.Max().x + gap});
    up.insert(up.end(), {other.min.y - gap - wanted.size.y, other.Max().y + gap});
  }
  std::optional<Rect> best;
  float least = std::numeric_limits<float>::max();
  for (float x : across) {
    float aside = sideways * std::fabs(x - wanted.min.x);
    if (x < 0 || x > most.x || aside >= least) continue;
    std::vector<Rect> column;
    std::ranges::copy_if(taken, std::back_inserter(column), [&](const Rect& other) {
      return other.min.x < x + wanted.size.x && x < other.Max().x;
    });
    for (float y : up) {
      Rect place{{x, y}, wanted.size};
      float way = aside + std::fabs(y - wanted.min.y);
      if (y < 0 || y > most.y || way >= least) continue;
      if (std::ranges::any_of(column, [&](const Rect& other) { return other.Overlaps(place); })) continue;
      least = way;
      best = place;
    }
  }
  return best;
}

void KeptClear::PlaceBeside(UiRect& panel, Vec2 home) {
  float scale = panel.Owner().Parent()->Scale().y;
  Rect area = AreaOf(panel);
  area.min += (home - panel.AnchoredPosition()) * scale;
  std::optional<Rect> room = NearestRoom(area, Of(Panels, &panel.Owner()));
  Vec2 place = room ? home + (room->min - area.min) / scale : home;
  if (panel.AnchoredPosition() != place) panel.SetAnchoredPosition(place);
}
