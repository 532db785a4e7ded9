/*
 * Carries a thing with the finger and puts it back, or lets a target take it. OnDragBegin notes
 * where the thing belongs, then may leave a copy in its place, moves it to another parent, tints
 * it and lifts it. OnDragEnd undoes this in PutDown and leaves the thing in `released`, where
 * AcceptDrop::OnDrop picks it up, so the drop has to come after the end of the drag. `carried` is
 * shared, so one thing is carried at a time.
 */
#include "game/ui/drag.h"

#include <cmath>
#include <utility>

#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/interface/hits.h"
#include "engine/scene/fields.h"
#include "engine/scene/later.h"
#include "engine/scene/world.h"

static const ComponentClass<Drag, UiPart> registeredDrag("Drag");
static const ComponentClass<AcceptDrop> registeredDrop("AcceptDrop");

namespace {

// What is carried is a little larger. In real seconds: how fast it comes to the finger, and flies home.
constexpr float Lifted = 1.12f, LiftTime = 0.12f, HomeTime = 0.2f;

}  // namespace

void Drag::Fields(FieldList& f) {
  f.Content("onDragStartEvent", &Drag::onDragStartEvent, &BoundCalls::calls).Optional();
  f.Content("onDragEndEvent", &Drag::onDragEndEvent, &BoundCalls::calls).Optional();
  f.Content("makeCopy", &Drag::makeCopy);
  f.Content("setParent", &Drag::setParent).Optional();
  f.Content("dragColor", &Drag::dragColor);
  f.Content("dragColorImage", &Drag::dragColorImage).Optional();
  f.Content("highlightTargets", &Drag::highlightTargets).Optional();
  f.Content("positionOffset", &Drag::positionOffset);
  f.Content("dragDelay", &Drag::dragDelay);
  f.Content("upwards", &Drag::upwards);
  f.Content("extraData", &Drag::extraData).Optional();
}

void AcceptDrop::Fields(FieldList& f) {
  f.Content("onDropEvent", &AcceptDrop::onDropEvent, &BoundCalls::calls).Optional();
}

bool Drag::StartsDrag(const Pointer& pointer) {
  Vec2 way = pointer.position - pointer.pressedAt;
  // A pull of 30 up and 10 aside starts at once; 10 up and 30 aside has to wait for dragDelay.
  bool isPulledOut = upwards && pointer.hasMoved && way.y > std::abs(way.x);
  return !carried && (isPulledOut || pointer.SecondsHeld() >= dragDelay);
}

void Drag::OnDragBegin(const Pointer& pointer) {
  carried = this;
  goal = {};
  onDragStartEvent.Raise();
  Object& object = Owner();
  // Place, middle and size are all read before the parent changes, for afterwards they would be
  // measured against the new one.
  start = {object.Parent(), object.SiblingIndex(), Rectangle().Place(), object.LocalScale()};
  Vec3 middle = Middle();
  Vec2 size = Rectangle().Size();  // the thing may hang on the edges of its parent
  if (makeCopy) LeaveCopy();
  if (setParent) object.SetParent(setParent);
  Rectangle().SetPlace({.size = size});
  object.SetPosition(middle);
  // Otherwise the thing itself would lie under the finger and hide the target from it.
  object.Ensure<CanvasGroup>()->blocksHits = false;
  Tint();
  finger = pointer.position;
  Lift();
}

void Drag::LeaveCopy() {
  copy = World::Copy(Owner(), start.parent);
  copy->SetName("CopyPirate");
  copy->SetSiblingIndex(start.siblingIndex);
  copy->Ensure<CanvasGroup>()->blocksHits = false;
}

void Drag::Tint() {
  Ref<Image> own = dragColorImage ? dragColorImage : Get<Image>();
  // A default dragColor leaves the thing's own image alone. All old colours are noted before the
  // first is painted, so an image listed twice still gets its true one back.
  if (own && dragColor != Color()) tinted.emplace_back(own, own->color);
  for (const Ref<Image>& target : highlightTargets) tinted.emplace_back(target, target->color);
  for (auto& [image, before] : tinted) image->color = dragColor;
}

void Drag::Lift() {
  // Cancels the finger's distance at first, so the thing does not jump. With the finger at (30,
  // 10) and an offset of (0, 50), grip starts at (-30, -60) and the place is (0, 0); as grip
  // shrinks to nothing, the thing comes to the finger.
  Vec2 from = -Finger() - positionOffset;
  Vec3 scale = Owner().LocalScale();
  Later::Change(this, 0, 1,
                [=, this](float share) {
                  grip = from * (1 - share);
                  Owner().SetLocalScale(scale * Lerp(1.0f, Lifted, share));
                  Follow();
                },
                {.seconds = LiftTime, .ease = Ease::Out, .realTime = true});
}

void Drag::OnDrag(const Pointer& pointer) {
  finger = pointer.position;
  Follow();
}

Vec3 Drag::Middle() const {
  Vec2 middle = Rectangle().Local().Center();
  return Owner().ToWorld({middle.x, middle.y, 0});
}

Vec2 Drag::Finger() const { return Hits::Meet(Rectangle(), finger).value_or(Vec2()); }

void Drag::Follow() {
  // Measured in the thing's own space, so it is a step from where the thing is now.
  Vec2 place = Finger() + positionOffset + grip;
  Owner().SetPosition(Owner().ToWorld({place.x, place.y, 0}));
}

void Drag::OnDragEnd(const Pointer&) {
  // If the thing was put down before the finger let go, nothing is released and a drop has no
  // effect.
  released = carried == this ? this : nullptr;
  PutDown();
}

void Drag::PutDown() {
  if (carried != this) return;
  carried = {};
  // A lift still under way would go on moving and enlarging the thing after it is back.
  Later::Cancel(this);
  onDragEndEvent.Raise();
  // The list is emptied as it is read, and an image may have been destroyed during the drag.
  for (const auto& [image, before] : std::exchange(tinted, {}))
    if (image) image->color = before;
  // The thing's list may have gone meanwhile.
  if (start.parent && !Owner().IsLeaving()) return PutBack();
  World::Destroy(copy);
  World::Destroy(Ref<Object>(Owner()));
}

void Drag::PutBack() {
  Object& object = Owner();
  // Where the thing was let go, read before its parent and place are restored.
  Vec3 place = Middle();
  if (setParent) object.SetParent(start.parent);
  object.SetSiblingIndex(start.siblingIndex);
  object.SetLocalScale(start.scale);
  Rectangle().SetPlace(start.place);
  Get<CanvasGroup>()->blocksHits = true;
  if (copy)
    SendHome(std::exchange(copy, {}), place);
  else
    object.SetPosition(object.Position() + place - Middle());
}

// The copy flies from the finger to where the thing is once this frame has been laid out.
void Drag::SendHome(Ref<Object> ghost, Vec3 from) const {
  if (!setParent || !IsRunning()) return World::Destroy(ghost);
  Vec2 size = UiRect::Of(*ghost)->Size();
  ghost->SetParent(setParent);
  UiRect::Of(*ghost)->SetPlace({.size = size});
  ghost->SetPosition(from);
  Ref<const Drag> thing = this;
  Later::AtEndOfFrame({ghost, [ghost, thing] { Fly(ghost, thing); }});
}

void Drag::Fly(Ref<Object> ghost, Ref<const Drag> thing) {
  Glide glide{.seconds = HomeTime, .ease = Ease::Out, .realTime = true};
  // The target scale is read before the next line enlarges the copy, so it shrinks from 1.12 to
  // its usual size on the way.
  Later::Scale(ghost, ghost->LocalScale(), glide);
  ghost->SetLocalScale(ghost->LocalScale() * Lifted);
  // Set after the scaling has its glide, so only the move or the fade below destroys the copy.
  glide.done = {ghost, [ghost] { World::Destroy(ghost); }};
  if (!thing) {
    // Whoever took it has made something else of it.
    Ref<CanvasGroup> group = ghost->Get<CanvasGroup>();
    return Later::Change(group, group->alpha, 0, glide);
  }
  // A goal, when set during the drag, replaces the thing's own place as the end of the flight.
  const UiRect& place = thing->goal ? *thing->goal : thing->Rectangle();
  Vec2 home = place.AreaIn(*ghost->Parent()).Center();
  Later::Move(ghost, {home.x, home.y, 0}, glide);
  // Back under its old parent the thing stays visible throughout.
  if (thing->Owner().Parent() == thing->start.parent) return;
  // In a new place it is seen once its copy has arrived.
  Ref<CanvasGroup> group = thing->Get<CanvasGroup>();
  group->alpha = 0;
  Later::Change(group, group->alpha, 1, {.delay = HomeTime, .realTime = true});
}

void AcceptDrop::OnDrop(const Pointer& pointer) {
  // Taking it out lets one release serve one drop only.
  Ref<Drag> thing = std::exchange(Drag::released, {});
  if (thing && pointer.dragged == &thing->Owner()) onDropEvent.Raise(thing);
}
