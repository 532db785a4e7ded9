/*
 * Keeps the list of bodies and the tree of boxes through which colliders are found. A change only
 * puts a body or a solid on a waiting list; Settle works off both lists, bodies first, because
 * solids are placed by their body's `now`. For each solid it renews the carrier, shape, offset and
 * box in that order, as each builds on those before. The lists and the tree hold bare pointers, so
 * whatever goes must leave here first.
 */
#include "engine/physics/space.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/physics/body.h"
#include "engine/physics/bullet.h"
#include "engine/physics/collider.h"
#include "engine/physics/contacts.h"

namespace {

// A box in the tree is larger than what is in it, so that it need not be put elsewhere at every step.
constexpr float Slack = 0.02f * Enlargement;
// The way that a box is stretched ahead when it is put elsewhere: at 5 units a second that is 1
// unit.
constexpr float SecondsAhead = 0.2f;

struct {
  btDbvt tree;
  // Bodies and solids draw their numbers from this one count, so the two kinds never share a
  // number in `whole`. 0 means not numbered yet.
  uint32_t joined = 0;
  std::vector<Body*> bodies;
  std::vector<Body*> unread;
  std::vector<Solid*> unsettled;
} space;

// Where a part stands in the frame of an object above it, in the world's lengths. The way by the world's
// poses would blur it far from the origin.
Pose Within(const Object& whole, const Object& part) {
  if (&part == &whole) return {};
  const Object& parent = *part.Parent();
  // Under a parent with a scale of 2, a local position of 1 becomes a length of 2. `whole` must
  // stand above `part`, or the climb finds no end.
  return Within(whole, parent) * Pose{parent.Scale() * part.LocalPosition(), part.LocalRotation()};
}

}  // namespace

btDbvt& Space::Tree() { return space.tree; }
const std::vector<Body*>& Space::Bodies() { return space.bodies; }

void Space::Join(Body& body) {
  body.number = ++space.joined;
  space.bodies.push_back(&body);
  // Colliders that came earlier may now be carried by this body. Those without a solid are settled
  // when they join themselves.
  for (Ref<Collider>& collider : body.Owner().GetAllBelow<Collider>())
    if (collider->solid) Unsettle(*collider->solid);
}

void Space::Leave(Body& body) {
  std::erase(space.bodies, &body);
  std::erase(space.unread, &body);
  for (Solid* solid : body.solids) {
    // Cleared by hand: Attach would erase from the very list that this loop walks.
    solid->body = nullptr;
    Unsettle(*solid);
  }
  body.solids.clear();
}

void Space::Join(Collider& collider) {
  collider.solid = std::make_unique<Solid>(collider);
  Unsettle(*collider.solid);
}

void Space::Leave(Collider& collider) {
  Solid& solid = *collider.solid;
  // Body, waiting list and tree each point to the solid, so all three let go of it before it is
  // destroyed.
  Attach(solid, nullptr);
  if (!solid.settled) std::erase(space.unsettled, &solid);
  Remove(solid);
  collider.solid.reset();
}

void Space::Unsettle(Body& body) {
  if (body.isRead) space.unread.push_back(&body);
  body.isRead = false;
}

void Space::Unsettle(Solid& solid) {
  // The flag is false just while the solid waits, so it is listed once however often it changes.
  if (solid.settled) space.unsettled.push_back(&solid);
  solid.settled = false;
}

void Space::Settle() {
  for (Body* body : space.unread) body->ReadPose();
  space.unread.clear();
  for (Solid* solid : space.unsettled) Settle(*solid);
  space.unsettled.clear();
}

void Space::Settle(Solid& solid) {
  solid.settled = true;
  Collider& collider = solid.collider;
  Object& object = collider.Owner();
  Body* body = collider.Carrier().Get();
  // Number 0 marks a solid's first settling: without a body, the comparison of carriers alone
  // would see nothing new.
  if (body != solid.body || !solid.number) {
    Attach(solid, body);
    solid.number = ++space.joined;
  }
  // If body 3 carries solid colliders 4 and 5 and trigger 6, their wholes are 3, 3 and 6.
  solid.whole = body && !collider.IsTrigger() ? body->number : solid.number;
  Vec3 scale = object.Scale();
  // Whoever wants a new shape at the same scale must empty `shape` first. While there is none,
  // each settling tries again.
  if (!solid.shape || scale != solid.scale) {
    solid.scale = scale;
    Guarded(object.FullName() + " " + collider.Type().Name(),
            [&] { solid.shape = collider.MakeShape(scale); });
  }
  Pose pose = body ? Within(body->Owner(), object) : Pose{object.Position(), object.Rotation()};
  solid.within = pose * Pose{scale * collider.center, {}};
  Place(solid);
  Contacts::Loosen(solid);
  if (body) Measure(*body);
}

void Space::Attach(Solid& solid, Body* body) {
  if (solid.body) std::erase(solid.body->solids, &solid);
  // Only the old body is measured here. The new one has to wait until Settle knows the solid's
  // shape and offset.
  if (solid.body) Measure(*solid.body);
  solid.body = body;
  if (body) body->solids.push_back(&solid);
}

void Space::Place(Solid& solid) {
  btVector3 low, high;
  solid.place = Enlarge(solid.body ? solid.body->now * solid.within : solid.within);
  if (solid.shape) solid.shape->getAabb(solid.place, low, high);
  // One bad number would lead everybody's searches astray.
  if (!solid.shape || !std::isfinite(low.length2() + high.length2())) {
    Remove(solid);
    return;
  }
  solid.box = btDbvtVolume::FromMM(low, high);
  btDbvtVolume roomy = solid.box;
  if (solid.leaf) {
    btVector3 way = solid.body ? Enlarge(solid.body->velocity) * SecondsAhead : btVector3(0, 0, 0);
    // The tree leaves the leaf alone while its roomy box still holds the new one, and only
    // otherwise enlarges and moves it.
    space.tree.update(solid.leaf, roomy, way, Slack);
  } else {
    roomy.Expand(btVector3(Slack, Slack, Slack));
    solid.leaf = space.tree.insert(roomy, &solid);
  }
}

void Space::Remove(Solid& solid) {
  if (solid.leaf) space.tree.remove(solid.leaf);
  solid.leaf = nullptr;
}

void Space::Measure(Body& body) {
  btDbvtVolume around = NoBox();
  body.extent = {};
  for (const Solid* solid : body.solids) {
    if (!solid->shape || solid->collider.IsTrigger()) continue;
    btVector3 low, high;
    solid->shape->getAabb(Enlarge(solid->within), low, high);
    Merge(around, btDbvtVolume::FromMM(low, high), around);
    // Written inside the loop, so a body without solid shapes keeps an empty extent and not the
    // inside-out one of NoBox.
    body.extent = {Reduce(around.Center()), Reduce(around.Extents())};
  }
}

void Space::Reset() {
  // The solids' `leaf` pointers are not cleared here, so all colliders should have left before.
  space.tree.clear();
  space.joined = 0;
}
