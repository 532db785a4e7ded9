/*
 * Implements what game code does with an object: its name and tag, place in the tree, components
 * and pose. Changes that bear on lists or hooks are passed on to Life. World poses are computed on
 * demand and cached: a setter marks the object as moved, and the next read computes it together
 * with the parents it depends on. Objects chain the children computed from them, so a change
 * reaches just those.
 */
#include "engine/scene/object.h"

#include <algorithm>
#include <utility>

#include "engine/base/text.h"
#include "engine/scene/life.h"
#include "engine/scene/name.h"
#include "engine/scene/scene.h"
#include "engine/scene/world.h"

Component::~Component() = default;

Object::Object() = default;
Object::~Object() = default;

Ref<Object> Object::Create(std::string_view name, Ref<Object> parent) {
  Object* object = Life::NewObject(name, parent.Get(), parent && parent->prototype);
  if (!object->prototype) Life::Awaken({object});
  return object;
}

// ---- name, tag, layer

const std::string& Object::Name() const { return name->text; }

void Object::SetName(std::string_view text) { Life::Rename(*this, NameEntry::Of(text)); }

const std::string& Object::Tag() const {
  static const std::string none;
  return tag ? tag->text : none;
}

void Object::SetTag(std::string_view text) { Life::Retag(*this, text.empty() ? nullptr : &NameEntry::Of(text)); }

void Object::SetLayer(int number) {
  if (number < 0 || number > 31) ThrowIndexOutOfRange(number, 32);
  layer = static_cast<uint8_t>(number);
}

std::string Object::FullName() const { return parent ? parent->FullName() + "/" + Name() : Name(); }

// ---- hierarchy

void Object::SetActive(bool on) {
  if (active == on) return;
  active = on;
  if (parent) parent->TellChildrenChanged();
  Life::UpdateActive(*this);
}

void Object::SetParent(Ref<Object> other, Keep keep) {
  // Loops that follow the parents, such as the one in IsBelow, would never end in a circle.
  if (other && (other == this || other->IsBelow(*this))) throw GameError(FullName() + " cannot be put below itself");
  if (leaving) return;
  // A copy, because the cached pose changes with the move.
  Pose before = World();
  Life::SetParent(*this, other.Get());
  if (keep == Keep::World) {
    if (parent) {
      const Pose& above = parent->World();
      // World scale 6 under a parent of scale 2 gives 3 here. Along an axis where the parent's
      // scale is zero, the world scale is taken over as it is.
      auto share = [](float part, float whole) { return whole == 0 ? part : part / whole; };
      localScale = {share(before.scale.x, above.scale.x), share(before.scale.y, above.scale.y), share(before.scale.z, above.scale.z)};
    } else {
      localScale = before.scale;
    }
    SetRotation(before.rotation);
    SetPosition(before.position);
  }
  // Needed even with the local pose kept, since the same local values mean another place under the
  // new parent. It comes before UpdateActive, whose hooks may read the pose.
  MarkMoved();
  Life::UpdateActive(*this);
}

void Object::KeepAcrossScenes() {
  if (leaving || prototype) return;
  // Keep takes the object out of its scene's roots, so it has to be one first.
  if (parent) SetParent(nullptr);
  Life::Keep(*this);
}

bool Object::IsBelow(const Object& other) const {
  for (const Object* above = parent; above; above = above->parent)
    if (above == &other) return true;
  return false;
}

Ref<Object> Object::Child(int index) const {
  if (index < 0 || index >= ChildCount()) ThrowIndexOutOfRange(index, ChildCount());
  return children[static_cast<size_t>(index)];
}

// Each step follows the first child of that name, so `Arm/Hand` looks for `Hand` below the first
// `Arm` and nowhere else.
Ref<Object> Object::Child(std::string_view path) const {
  size_t end = path.find('/');
  std::string_view first = path.substr(0, end);
  for (Object* child : children)
    if (child->Name() == first) return end == std::string_view::npos ? Ref<Object>(child) : child->Child(path.substr(end + 1));
  return {};
}

int Object::SiblingIndex() const {
  if (!parent) return 0;
  auto& siblings = parent->children;
  return static_cast<int>(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void Object::SetSiblingIndex(int index) {
  if (!parent || leaving) return;
  auto& siblings = parent->children;
  std::erase(siblings, this);
  // The object is already out of the list, so the index counts the others: of four siblings, 9 is
  // clamped to 3, the last place.
  siblings.insert(siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size())), this);
  parent->TellChildrenChanged();
}

void Object::DestroyChildren() {
  while (!children.empty()) World::Destroy(Ref<Object>(children.back()));
}

// ---- components

Component* Object::Get(const ComponentType& type) const {
  for (Component* component : components)
    if (component->Type().Is(type)) return component;
  return nullptr;
}

Component* Object::GetBelow(const ComponentType& type, Among among) const {
  if (among == Among::Active && !activeInHierarchy) return nullptr;
  if (Component* own = Get(type)) return own;
  for (const Object* child : children)
    if (Component* found = child->GetBelow(type, among)) return found;
  return nullptr;
}

void Object::CollectBelow(const ComponentType& type, Among among, std::vector<Component*>& found) const {
  if (among == Among::Active && !activeInHierarchy) return;
  for (Component* component : components)
    if (component->Type().Is(type)) found.push_back(component);
  for (const Object* child : children) child->CollectBelow(type, among, found);
}

Component* Object::GetAbove(const ComponentType& type) const {
  for (const Object* object = this; object; object = object->parent)
    if (Component* found = object->Get(type)) return found;
  return nullptr;
}

// ---- pose

const Object::Pose& Object::ComputeWorld() const {
  // May place this object anew, so it has to come before `moved` is looked at.
  if (poseSource) poseSource->SettlePose();
  if (!moved) return world;
  if (parent) {
    const Pose& above = parent->World();
    // Scale, then rotation, then position: without rotation, local x 3 under a parent at 10 with
    // scale 2 lands at 16.
    world.position = above.position + above.rotation * (above.scale * localPosition);
    world.rotation = above.rotation * localRotation;
    world.scale = above.scale * localScale;
    // Puts this object at the head of the parent's chain, once, for MarkMoved to find.
    if (!isChained && !leaving) {
      isChained = true;
      nextSettled = std::exchange(parent->firstSettled, this);
    }
  } else {
    world = {localPosition, localRotation, localScale};
  }
  moved = false;
  return world;
}

void Object::TellChildrenChanged() const {
  const Object* nearest = this;
  while (nearest && !nearest->poseSource) nearest = nearest->parent;
  if (nearest) nearest->poseSource->OnChildrenChanged();
}

void Object::MarkMoved() const {
  // Whoever is out of date has everything below it out of date too.
  if (moved) return;
  moved = true;
  for (PoseWatcher* watcher : watchers) watcher->OnPoseChanged();
  for (const Object* next = std::exchange(firstSettled, nullptr); next;) {
    // `next` is read before the child is told: a watcher may ask for the child's pose again, which
    // chains it anew and overwrites `nextSettled`.
    const Object& child = *std::exchange(next, next->nextSettled);
    child.isChained = false;
    child.MarkMoved();
  }
}

// The child still knows its parent, which no longer knows it.
void Object::LeaveParent() {
  std::erase(parent->children, this);
  // Unlinks the object from the old parent's chain, or moves of that parent would still reach it.
  // `link` points to the pointer to change, so the head needs no case of its own.
  if (std::exchange(isChained, false)) {
    const Object** link = &parent->firstSettled;
    while (*link != this) link = &(*link)->nextSettled;
    *link = nextSettled;
  }
  parent->TellChildrenChanged();
}

// Axis 0 is x, any other is y. Unlike SetLocalPosition it doesn't tell the pose source.
void Object::StoreLocalPosition(int axis, float value) {
  float& stored = axis == 0 ? localPosition.x : localPosition.y;
  if (stored == value) return;
  stored = value;
  MarkMoved();
}

void Object::SetLocalPosition(const Vec3& position) {
  if (poseSource) poseSource->PlaceAt(position);
  if (position == localPosition) return;
  localPosition = position;
  MarkMoved();
}

void Object::SetLocalRotation(const Quat& rotation) {
  if (rotation == localRotation) return;
  localRotation = rotation;
  MarkMoved();
}

void Object::SetLocalScale(const Vec3& scale) {
  if (scale == localScale) return;
  localScale = scale;
  MarkMoved();
}

void Object::SetPosition(const Vec3& position) { SetLocalPosition(parent ? parent->ToLocal(position) : position); }

void Object::SetRotation(const Quat& rotation) {
  SetLocalRotation(parent ? (parent->Rotation().Inverse() * rotation).Normalized() : rotation);
}

Vec3 Object::ToWorld(const Vec3& local) const {
  const Pose& pose = World();
  return pose.position + pose.rotation * (pose.scale * local);
}

// Undoes ToWorld step by step in reverse: without rotation, 16 seen from 10 with scale 2 is 3. An
// axis with zero scale gives 0 instead of a division by zero.
Vec3 Object::ToLocal(const Vec3& point) const {
  const Pose& pose = World();
  Vec3 turned = pose.rotation.Inverse() * (point - pose.position);
  auto share = [](float length, float scale) { return scale == 0 ? 0 : length / scale; };
  return {share(turned.x, pose.scale.x), share(turned.y, pose.scale.y), share(turned.z, pose.scale.z)};
}

Mat4 Object::WorldMatrix() const {
  const Pose& pose = World();
  return Mat4::Pose(pose.position, pose.rotation, pose.scale);
}
