#include "engine/physics/contacts.h"

#include <BulletCollision/BroadphaseCollision/btCollisionAlgorithm.h>
#include <BulletCollision/CollisionDispatch/btCollisionDispatcher.h>
#include <BulletCollision/CollisionDispatch/btCollisionWorld.h>
#include <BulletCollision/CollisionDispatch/btDefaultCollisionConfiguration.h>
#include <BulletCollision/CollisionShapes/btConvexShape.h>
#include <BulletDynamics/ConstraintSolver/btSequentialImpulseConstraintSolver.h>
#include <BulletDynamics/Dynamics/btRigidBody.h>

#include <algorithm>

#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/physics/bullet.h"
#include "engine/physics/collider.h"
#include "engine/physics/contact.h"
#include "engine/physics/space.h"
#include "engine/scene/life.h"

namespace {

// Two that part for no more steps than this have not parted: what lies on the ground knocks only once.
constexpr int StepsApart = 5;

// From this distance on two are looked at. It is the way of a walker in one step, so that he stops where he
// touches, and not inside.
constexpr float Nearness = 0.005f * Enlargement;
// Where a fast body is stopped it reaches so far into the other one that they are seen to touch.
constexpr float Overlap = 0.0005f * Enlargement;

constexpr uint64_t KeyOf(uint32_t a, uint32_t b) { return uint64_t{std::min(a, b)} << 32 | std::max(a, b); }

// Two colliders that are close to each other.
struct Pair {
  uint64_t key;  // made of their numbers: the order of pairs must not depend on addresses
  Solid* a;      // the older one
  Solid* b;
  btCollisionAlgorithm* algorithm = nullptr;
  btPersistentManifold* points = nullptr;
  bool isSwapped = false;  // the points see `b` first

  bool IsTrigger() const { return a->collider.IsTrigger() || b->collider.IsTrigger(); }
};

// Two wholes that touch, at one place or at many.
struct Touch {
  uint64_t who;
  int step;  // the last one in which they did
};

struct Notice {
  Ref<Collider> a;
  Ref<Collider> b;
  Contact contact;  // as `a` sees it
};

// Most games have a few that touch. For more there is other memory; what the library wants to keep ready is 4
// MB.
btDefaultCollisionConstructionInfo RoomForFew() {
  btDefaultCollisionConstructionInfo room;
  room.m_defaultMaxPersistentManifoldPoolSize = room.m_defaultMaxCollisionAlgorithmPoolSize = 128;
  return room;
}

struct Machine {
  btDefaultCollisionConfiguration configuration{RoomForFew()};
  btCollisionDispatcher dispatcher{&configuration};
  btDispatcherInfo looking;
  btSequentialImpulseConstraintSolver solver;
  btContactSolverInfo solving;
  btCollisionObject ground;  // stands for all that nobody carries

  int step = 0;
  std::vector<Pair> pairs;
  std::vector<Pair> found;
  std::vector<Touch> touches;
  std::vector<btCollisionObject*> bodies;
  std::vector<btPersistentManifold*> contacts;
  std::vector<Notice> notices;

  Machine() {
    // The dispatcher would measure its bodies' shapes, and they have none: a collider's shape is its Solid's.
    dispatcher.setDispatcherFlags(0);
    looking.m_timeStep = solving.m_timeStep = Time::Step;
    gContactBreakingThreshold = Nearness;
    // Whoever stands inside another is moved out of it, without getting speed or turning from that.
    solving.m_splitImpulsePenetrationThreshold = 0;
    solving.m_splitImpulseTurnErp = 0;
    // People who press against each other stand still: each step starts with the pressure of the last one.
    solving.m_warmstartingFactor = 1;
  }
  ~Machine() {
    for (Pair& pair : pairs) Free(pair);
  }
  void Free(Pair& pair) {
    if (!pair.algorithm) return;
    pair.algorithm->~btCollisionAlgorithm();
    dispatcher.freeCollisionAlgorithm(pair.algorithm);
  }
};

std::unique_ptr<Machine> machine;

bool IsLoose(const Solid& solid) { return solid.body && !solid.body->kinematic; }

bool LetsPass(const Solid& one, const Solid& other) {
  return one.body && other.body && one.body->letsPass == other.body;
}

bool MayMeet(const Solid& a, const Solid& b) {
  if (a.body == b.body || !a.collider.IsRunning() || !b.collider.IsRunning()) return false;
  if (LetsPass(a, b) || LetsPass(b, a)) return false;
  // A trigger notices what is moved by hand too, but no other trigger.
  if (a.collider.IsTrigger() != b.collider.IsTrigger()) return true;
  return !a.collider.IsTrigger() && (IsLoose(a) || IsLoose(b));
}

// Those of the last step that are found again keep what they know.
void Replace(std::vector<Pair>& pairs, std::vector<Pair>& found) {
  std::sort(found.begin(), found.end(), [](const Pair& x, const Pair& y) { return x.key < y.key; });
  auto known = pairs.begin();
  for (Pair& pair : found) {
    for (; known != pairs.end() && known->key < pair.key; ++known) machine->Free(*known);
    if (known == pairs.end() || known->key != pair.key) continue;
    pair.algorithm = known->algorithm;
    pair.points = known->points;
    ++known;
  }
  for (; known != pairs.end(); ++known) machine->Free(*known);
  pairs.swap(found);
}

void Look(Pair& pair, const btCollisionObject& first, const btCollisionObject& second) {
  btCollisionObjectWrapper a(nullptr, pair.a->shape.get(), &first, pair.a->place, -1, -1);
  btCollisionObjectWrapper b(nullptr, pair.b->shape.get(), &second, pair.b->place, -1, -1);
  if (!pair.algorithm)
    pair.algorithm = machine->dispatcher.findAlgorithm(&a, &b, nullptr, BT_CONTACT_POINT_ALGORITHMS);
  btManifoldResult result(&a, &b);
  pair.algorithm->processCollision(&a, &b, machine->looking, &result);
  pair.points = result.getPersistentManifold();
  pair.isSwapped = pair.points && pair.points->getBody0() != &first;
}

// As `a` sees it.
Contact Describe(const Pair& pair, const btManifoldPoint& touch) {
  auto velocityAt = [](const Solid& solid, const Vec3& point) {
    return solid.body ? solid.body->VelocityAt(point) : Vec3{};
  };
  Contact contact;
  contact.point = Reduce(touch.getPositionWorldOnB());
  contact.normal = FromBullet(touch.m_normalWorldOnB) * (pair.isSwapped ? -1.0f : 1.0f);
  contact.velocity = velocityAt(*pair.b, contact.point) - velocityAt(*pair.a, contact.point);
  contact.isTrigger = pair.IsTrigger();
  return contact;
}

bool IsNew(const Pair& pair) {
  uint64_t who = KeyOf(pair.a->whole, pair.b->whole);
  std::vector<Touch>& touches = machine->touches;
  auto known = std::lower_bound(touches.begin(), touches.end(), who,
                                [](const Touch& t, uint64_t w) { return t.who < w; });
  if (known == touches.end() || known->who != who) {
    touches.insert(known, {who, machine->step});
    return true;
  }
  known->step = machine->step;
  return false;
}

// Keeps a notice when they begin to touch, or will before the step is over.
void Note(const Pair& pair) {
  Contact deepest;
  float least = 0;
  bool isTouching = false;
  for (int i = 0; i < pair.points->getNumContacts(); ++i) {
    const btManifoldPoint& touch = pair.points->getContactPoint(i);
    Contact contact = Describe(pair, touch);
    float gap = touch.getDistance() / Enlargement - Dot(contact.velocity, contact.normal) * Time::Step;
    if (gap > least) continue;
    least = gap;
    deepest = contact;
    isTouching = true;
  }
  if (isTouching && IsNew(pair)) machine->notices.push_back({pair.a->collider, pair.b->collider, deepest});
}

void TellOne(Collider& self, Collider& other, Contact contact) {
  contact.collider = other;
  contact.object = other.Thing();
  Object& thing = self.Thing();
  Life::NotifyContact(thing, contact);
  if (&self.Owner() != &thing) Life::NotifyContact(self.Owner(), contact);
}

}  // namespace

void Contacts::StopAtObstacle(Body& body) {
  Vec3 way = body.velocity * Time::Step, size = body.extent.extents;
  float reach = std::min({size.x, size.y, size.z});
  if (reach == 0 || way.Length() <= reach) return;
  struct : btCollisionWorld::ConvexResultCallback {
    btScalar addSingleResult(btCollisionWorld::LocalConvexResult& hit, bool) override {
      return m_closestHitFraction = hit.m_hitFraction;
    }
  } first;
  for (const Solid* solid : body.solids) {
    if (!solid->leaf || solid->collider.IsTrigger() || !solid->shape->isConvex()) continue;
    auto& shape = static_cast<const btConvexShape&>(*solid->shape);
    btTransform end = solid->place;
    end.getOrigin() += Enlarge(way);
    btDbvtVolume passed = solid->box;
    passed.SignedExpand(Enlarge(way));
    Space::Near(passed, [&](const Solid& other) {
      if (other.collider.IsTrigger() || !MayMeet(*solid, other)) return;
      btCollisionWorld::objectQuerySingle(&shape, solid->place, end, nullptr, other.shape.get(), other.place,
                                          first, Overlap);
    });
  }
  if (!first.hasHit()) return;
  body.now.position += way * first.m_closestHitFraction;
  body.PlaceSolids();
}

void Contacts::Find(const Body& body) {
  btDbvtVolume around = NoBox();
  for (const Solid* solid : body.solids)
    if (solid->leaf) Merge(around, solid->box, around);
  around.Expand(btVector3(Nearness, Nearness, Nearness));
  Space::Near(around, [&](Solid& other) {
    if (other.body == &body) return;
    btDbvtVolume near = other.box;
    near.Expand(btVector3(Nearness, Nearness, Nearness));
    for (Solid* solid : body.solids) {
      // Two that are both carried find each other twice.
      if (other.body && other.number < solid->number) continue;
      if (!solid->leaf || !Intersect(solid->box, near) || !MayMeet(*solid, other)) continue;
      auto [older, newer] =
          solid->number < other.number ? std::pair(solid, &other) : std::pair(&other, solid);
      machine->found.push_back({KeyOf(older->number, newer->number), older, newer});
    }
  });
}

btRigidBody& Contacts::Counterpart(Body& body) {
  btRigidBody& twin = *body.counterpart;
  if (twin.getUserIndex() == machine->step) return twin;
  twin.setUserIndex(machine->step);

  twin.setMassProps(body.kinematic ? 0 : body.mass, btVector3(1, 1, 1));
  if (!body.kinematic)
    twin.setInvInertiaDiagLocal(ToBullet(body.InverseInertia() / body.mass) / (Enlargement * Enlargement));
  twin.setFriction(body.friction);
  twin.setLinearFactor(ToBullet(body.canMove));
  twin.setAngularFactor(ToBullet(body.canTurn));
  twin.setCenterOfMassTransform(Enlarge(Pose{body.now.position + body.CenterOffset(), body.now.rotation}));
  twin.setLinearVelocity(Enlarge(body.velocity));
  twin.setAngularVelocity(ToBullet(body.spin));
  machine->bodies.push_back(&twin);
  return twin;
}

void Contacts::TakeOver(const btRigidBody& twin) {
  // Only the difference: nobody is moved by the way to Bullet's numbers and back.
  Body& body = *static_cast<Body*>(twin.getUserPointer());
  body.velocity += Reduce(twin.getLinearVelocity() - Enlarge(body.velocity));
  body.spin += FromBullet(twin.getAngularVelocity() - ToBullet(body.spin));
  body.now.position +=
      Reduce(twin.getWorldTransform().getOrigin() - Enlarge(body.now.position + body.CenterOffset()));
}

btCollisionObject& Contacts::Side(const Solid& solid) {
  return solid.body ? Counterpart(*solid.body) : machine->ground;
}

void Contacts::Resolve() {
  if (!machine) machine = std::make_unique<Machine>();
  ++machine->step;
  machine->bodies.clear();
  machine->contacts.clear();
  machine->found.clear();
  for (Body* body : Space::Bodies()) StopAtObstacle(*body);
  for (const Body* body : Space::Bodies()) Find(*body);
  Replace(machine->pairs, machine->found);
  for (Pair& pair : machine->pairs) {
    Look(pair, Side(*pair.a), Side(*pair.b));
    if (!pair.points || pair.points->getNumContacts() == 0) continue;
    if (!pair.IsTrigger()) machine->contacts.push_back(pair.points);
    Note(pair);
  }
  std::erase_if(machine->touches, [](const Touch& touch) { return machine->step - touch.step > StepsApart; });
  if (machine->contacts.empty()) return;
  auto& bodies = machine->bodies;
  auto& contacts = machine->contacts;
  machine->solver.solveGroup(bodies.data(), static_cast<int>(bodies.size()), contacts.data(),
                             static_cast<int>(contacts.size()), nullptr, 0, machine->solving, nullptr,
                             &machine->dispatcher);
  for (const btCollisionObject* body : bodies) TakeOver(*btRigidBody::upcast(body));
}

void Contacts::Tell() {
  if (!machine) return;
  for (const Notice& notice : machine->notices) {
    // An earlier notice may have ended one of them.
    if (!notice.a || !notice.b || !notice.a->IsRunning() || !notice.b->IsRunning()) continue;
    Contact contact = notice.contact;
    TellOne(*notice.a, *notice.b, contact);
    contact.normal = -contact.normal;
    contact.velocity = -contact.velocity;
    if (notice.a && notice.b && notice.b->IsRunning()) TellOne(*notice.b, *notice.a, contact);
  }
  machine->notices.clear();
}

void Contacts::Loosen(const Solid& solid) {
  if (!machine) return;
  for (const Pair& pair : machine->pairs)
    if ((pair.a == &solid || pair.b == &solid) && pair.points) pair.points->clearManifold();
}

void Contacts::Reset() { machine.reset(); }
