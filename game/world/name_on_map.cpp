#include "game/world/name_on_map.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/interface/graphic.h"
#include "engine/picture/camera.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/control/v_camera.h"
#include "game/core/now.h"
#include "game/events/landings.h"
#include "game/world/chart_view.h"
#include "game/world/map_text.h"
#include "game/world/point_on_map.h"

static const ComponentClass<NameOnMap> registered("NameOnMap");

void NameOnMap::Fields(FieldList& f) { f.Content("Name", &NameOnMap::Name); }

List<Rect> NameOnMap::Written() {
  List<Rect> places;
  for (const NameOnMap& name : World::All<NameOnMap>())
    if (name.Name->Owner().IsActive()) places.push_back(name.place);
  return places;
}

void NameOnMap::OnLate() {
  if (Now::Map()) ShowSign();
  bool isSeen = Now::Map() && isSignShown;
  if (Ref<PointOnMap> sign = Get<PointOnMap>(); sign && isSeen)
    Name->SetText(HasName(*sign) ? sign->Name() : "");
  bool isWritten = isSeen && !Name->Text().empty();
  if (isWritten) Dip();
  // Letters that lay on the chart would slant beside its middle.
  if (isWritten) Name->Owner().SetRotation(Camera::Main()->Owner().Rotation());
  Name->Owner().SetActive(isWritten && FindRoom());
}

// Where a panel hides only what hangs on its rim, the rest is shown.
void NameOnMap::ShowSign() {
  constexpr float slip = 11, all = 45;  // interface units
  constexpr float drop = 0.64f;         // of the sign's size: so far above it hangs what calls to a task
  const Vec3 call = Owner().Position() + Forward * (drop * Owner().LocalScale().x);
  isSignShown =
      !ChartView::IsBehindPanel(Owner().Position()) && !(IsCalling() && ChartView::IsBehindPanel(call, slip));
  const bool isWhole = isSignShown && !ChartView::IsBehindPanel(Owner().Position(), all);
  if (std::exchange(wasWhole, isWhole) && isWhole) return;
  for (const Ref<SpriteRenderer>& part : Owner().GetAllBelow<SpriteRenderer>(Among::All))
    part->SetEnabled(isSignShown && !ChartView::IsBehindPanel(part->Owner().Position(), slip));
}

bool NameOnMap::HasName(const PointOnMap& sign) {
  const CMD* step = sign.Step();
  bool hasOwn = sign.IsTown() || sign.IsFort() || sign.IsGhostShip() || sign.IsIsland();
  return hasOwn || (step && Landings::DaysOfRest(*step) > 0);
}

// Into the ink with which the chart's own names are written.
void NameOnMap::Dip() {
  Ref<MapText> chart = World::First<MapText>();
  if (!chart) return;
  Name->color = chart->ink;
  Name->outline = chart->paper.WithAlpha(1);
}

bool NameOnMap::FindRoom() {
  constexpr float usual = 0.01f, below = 0.65f, flag = 0.85f;  // of the sign's size
  float letters = Name->Format().size, sign = Owner().LocalScale().x;
  float size = usual * std::max(1.0f, ChartView::SizeToRead(Owner().Position()) / (letters * usual * sign));
  Name->Owner().SetLocalScale({size, size, size});
  const float half = Name->PreferredWidth() * sign * size / 2;
  const float above = std::max(0.88f, ChartView::Overhead(Owner()) + 0.6f);
  auto fits = [&](float shift, float side, float nearest, float farthest) {
    Name->Owner().SetLocalPosition({shift / sign, side, 0});
    std::optional<float> aside = ChartView::AsideToRead(Name->Owner().Position(), half);
    const float away = aside ? std::abs(shift + *aside) : -1;
    if (away < nearest || away > farthest) return false;
    Name->Owner().SetLocalPosition({(shift + *aside) / sign, side, 0});
    return HasRoom(half);
  };
  // Between two signs it stands a little aside.
  for (float shift : {0.0f, -0.6f * half, 0.6f * half})
    for (float side : {-below - letters * size / 2, above + letters * size / 2})
      if (fits(shift, side, 0, half)) return true;
  const float beside = half + flag * sign;
  return fits(-beside, 0, beside, beside) || fits(beside, 0, beside, beside);
}

bool NameOnMap::IsCalling() const {
  auto isSeen = [this](const char* call) {
    Ref<Object> sign = Owner().Child(call);
    return sign && sign->IsActive();
  };
  return isSeen("Quest") || isSeen("Legend");
}

// Of two names, that of a place to which a story calls stays, or else the one that was made first.
bool NameOnMap::HasRoom(float half) {
  constexpr float flag = 0.28f;  // beyond a sign's rim, as a share of it
  const Object& name = Name->Owner();
  float sign = Owner().LocalScale().x, height = Name->Format().size * (sign * name.LocalScale().x);
  Vec3 middle = name.Position();
  if (!ChartView::HasRoom(middle, half, height / 2 + flag * sign, Owner())) return false;
  // With half a letter before and behind it.
  place = {{middle.x - half - height / 2, middle.z - height / 2}, {2 * half + height, height}};
  const bool isCalling = IsCalling();
  bool isOlder = true;
  for (const NameOnMap& other : World::All<NameOnMap>()) {
    if (&other == this) {
      isOlder = false;
      continue;
    }
    if (!other.Name->Owner().IsActive() || !other.place.Overlaps(place)) continue;
    if (const bool calls = other.IsCalling(); calls == isCalling ? isOlder : calls) return false;
  }
  return true;
}
