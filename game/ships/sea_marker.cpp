/*
 * Shows the sign over a ship at a spot that its caller has chosen, and fills in the lines and
 * rings on it. ShowAt glides the sign toward the spot, then turns interface units into a place and
 * a scale in the world. AreaAt and SightAt tell what room a spot would take without moving
 * anything. OnCreated has to run before these, as it finds the groups that are faded and remembers
 * where the aiming ring belongs.
 */
#include "game/ships/sea_marker.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/app/screen.h"
#include "engine/base/culture.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/interface/slider.h"
#include "engine/picture/camera.h"
#include "engine/scene/fields.h"
#include "game/ships/helm_state.h"
#include "game/ships/ship_state.h"

static const ComponentClass<SeaMarker> registered("SeaMarker");

// Of a name. The mate speaks of the enemy whose name is golden.
static constexpr Color Pale{0.965f, 0.906f, 0.757f}, Golden{1, 0.808f, 0.29f};

void SeaMarker::Fields(FieldList& f) {
  f.Content("Plate", &SeaMarker::Plate);
  f.Content("SailBar", &SeaMarker::SailBar);
  f.Content("CrewBar", &SeaMarker::CrewBar);
  f.Content("HullBar", &SeaMarker::HullBar);
  f.Content("Precision", &SeaMarker::Precision);
  f.Content("Title", &SeaMarker::Title);
  f.Content("Artefact", &SeaMarker::Artefact);
  f.Content("Fighters", &SeaMarker::Fighters);
  f.Content("WeakSign", &SeaMarker::WeakSign);
  f.Content("AllySign", &SeaMarker::AllySign);
  f.Content("QuestSign", &SeaMarker::QuestSign);
  f.Content("PlayerName", &SeaMarker::PlayerName);
  f.Content("Ring", &SeaMarker::Ring);
  f.Content("Stem", &SeaMarker::Stem);
  f.Content("Unaimed", &SeaMarker::Unaimed);
  f.Content("Percent", &SeaMarker::Percent);
}

void SeaMarker::OnCreated() {
  canvas = Get<Canvas>();
  whole = Get<CanvasGroup>();
  sight = Precision->Get<CanvasGroup>();
  sightPlace = Precision->Rectangle().AnchoredPosition();
  // The aiming ring's group is left out, since ShowAim sets its alpha and ShowAt would overwrite
  // it.
  for (const Object* part : Owner().Children())
    if (Ref<CanvasGroup> group = part->Get<CanvasGroup>(); group && group != sight) plaque.push_back(group);
  // isShown starts as true, so this call does switch the canvas off.
  Hide();
}

Rect SeaMarker::AreaAt(const Spot& spot) const {
  Rect area = Get<UiRect>()->Local();
  const Label& name = PlayerName->Owner().IsActive() ? *PlayerName : *Title;
  float width = name.Rectangle().PreferredSize(0);
  // Artefact comes last because it stands above Fighters when both are shown: the last active line
  // sets the height.
  for (const Ref<Label>& line : {Fighters, Artefact}) {
    if (!line->Owner().IsActive()) continue;
    width = std::max(width, line->Rectangle().PreferredSize(0));
    area.size.y = line->Rectangle().Local().Max().y + line->Rectangle().AnchoredPosition().y;
  }
  constexpr float letter = 9;  // to the next name
  // The room is never narrower than the sign itself nor wider than the name's label, apart from
  // the gap. With 80 and 160 for these, a name of 60 takes 89 and one of 200 takes 169.
  width = Clamp(width, area.size.x, name.Rectangle().Width()) + letter;
  return {spot.place + Vec2{-width / 2, area.min.y} * spot.size, Vec2{width, area.size.y} * spot.size};
}

std::optional<Rect> SeaMarker::SightAt(const Spot& spot) const {
  if (!Precision->Owner().IsActive()) return {};
  Rect area = Precision->Rectangle().Local();
  area.min += sightPlace;
  // The aiming ring stays at the ship when the plaque rises, and follows it only when it is moved
  // down without being under the ship. ShowAt places it by the same rule, so the two must change
  // together.
  Vec2 ring = spot.place + Vec2{0, spot.isUnder ? 0 : std::min(spot.lift, 0.0f)};
  return Rect{ring + area.min * spot.size, area.size * spot.size};
}

void SeaMarker::ShowAt(const Spot& spot, const Camera& eye, int rank) {
  constexpr float pace = 9;  // the share of the way that it covers in a second
  // From above her masts to below her hull it jumps, or it would hide her on its way.
  bool leaps = spot.leaps || IsUnder() != spot.isUnder;
  // A sign that was hidden starts at its spot instead of gliding there from an old one. Otherwise
  // a frame of 1/60 second covers 0.15 of what is left, and the clamp keeps a long frame from
  // overshooting.
  float step = std::exchange(isShown, true) && !leaps ? Clamp01(Time::RealFrame() * pace) : 1;
  lift = Lerp(lift, spot.lift, step);
  opening = Lerp(opening, spot.isOpen ? 1.0f : 0.0f, step);
  // Taken from the spot and not from the gliding values, so it is true as soon as the sign has to
  // move.
  gaveWay = spot.lift != 0 || !spot.isOpen;

  canvas->SetEnabled(true);
  // Ranks grow with distance, so the negated rank puts nearer signs in front.
  if (canvas->Order() != -rank) canvas->SetOrder(-rank);
  whole->alpha = spot.alpha;
  for (const Ref<CanvasGroup>& part : plaque) part->alpha = opening;
  Title->SetEnabled(!PlayerName->Owner().IsActive());
  Title->color = IsOpponents() ? Golden : Pale;
  // The ring's activity is also what IsUnder reads, so `leaps` has to be worked out before this
  // line.
  Ring->Owner().SetActive(!spot.isUnder);
  // The whole sign is moved by the lift, so the aiming ring is moved back by it. The offset is in
  // the sign's own units: a lift of 40 at a size of 0.5 takes 80.
  Precision->Rectangle().SetAnchoredPosition(
      sightPlace - Vec2{0, (spot.isUnder ? lift : std::max(lift, 0.0f)) / spot.size});
  ShowHull();
  Stem->SetSize(1, std::round(std::max(lift, 0.0f) / spot.size));

  // The sign faces the eye, and is as large on the screen at any distance.
  Vec2 pixel = Screen::ToPixel(spot.place + Vec2{0, lift});
  // Interface units become pixels first, then a point at the ship's depth.
  Vec3 place = eye.ScreenToWorld({pixel.x, pixel.y, spot.depth});
  float viewHeight = 2 * spot.depth * std::tan(eye.fieldOfView * DegToRad / 2);
  // One interface unit in the world at that depth. At a depth of 100 and a field of view of 60
  // degrees the view is 115.5 high, so with 1080 pixels each of them is 0.107.
  float unit = viewHeight / eye.PixelRect().size.y * Screen::PixelsPerUnit() * spot.size;
  Owner().SetPosition(place);
  Owner().SetRotation(eye.Owner().Rotation());
  // The parent's scale is divided out, or it would count twice. Only its y is read, so the parent
  // has to be scaled evenly.
  Owner().SetLocalScale(Vec3{unit, unit, unit} / Owner().Parent()->Scale().y);
}

bool SeaMarker::IsUnder() const { return !Ring->Owner().IsActive(); }

bool SeaMarker::IsOpponents() const {
  Ref<ShipState> opponent = StateOf(HelmState::Opponent);
  return opponent && opponent->MyMarker == &Owner();
}

// The hull's bar throbs while the ship is nearly beaten.
void SeaMarker::ShowHull() const {
  constexpr float littleLeft = 0.25f, beatsPerSecond = 1.4f, swell = 0.3f;
  // An empty bar does not throb.
  bool isFailing = HullBar->Value() > 0 && HullBar->Value() < littleLeft;
  auto beat = static_cast<float>(std::fmod(Time::Real() * beatsPerSecond, 1.0));
  // Each beat starts at 1.3 times the size and shrinks to 1 within about 0.7 seconds.
  float size = isFailing ? 1 + swell * (1 - beat) : 1;
  HullBar->Owner().SetLocalScale({size, size, 1});
}

void SeaMarker::Hide() {
  if (std::exchange(isShown, false)) canvas->SetEnabled(false);
}

void SeaMarker::ShowFighters(const std::string& line) {
  if (Fighters->Text() == line) return;
  constexpr float lineHeight = 17;
  float raise = line.empty() ? 0 : lineHeight;
  Fighters->SetText(line);
  Fighters->Owner().SetActive(!line.empty());
  // Artefact moves into the place of the empty line, or one line above it when there is text.
  Artefact->Rectangle().SetAnchoredPosition(Fighters->Rectangle().AnchoredPosition() + Vec2{0, raise});
}

void SeaMarker::ShowAim(float share, std::optional<int> hitChance) {
  constexpr float faint = 0.7f;
  Precision->fill = share;
  Unaimed->fill = 1 - share;
  // A chance of 0 is still a chance and shows the ring in full; without one it reaches 0.7 at
  // most.
  sight->alpha = hitChance ? 1 : share * faint;
  // The text is made anew only when the chance has changed, as this may be called again with the
  // same one.
  if (std::exchange(shownChance, hitChance) != hitChance)
    Percent->SetText(hitChance ? ToText(*hitChance) + Culture::device.percent : "");
}
