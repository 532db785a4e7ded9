#include <gtest/gtest.h>

#include "engine/app/engine.h"
#include "engine/base/text.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/gangway.h"
#include "game/ships/b_core.h"
#include "game/ships/buoyancy.h"
#include "game/ships/ship.h"

namespace {

constexpr int Hulls = 14;
constexpr float RunsPerSecond = 0.167f;

// Two hulls alongside, as in a boarding, and nothing else.
class Decks : public testing::Test {
 protected:
  ~Decks() override { Engine::Reset(); }

  static Ref<Ship> Moor(int hull) {
    Ref<Ship> ship = World::Copy(*Assets::Load<Template>("Ships/Rank" + ToText(hull)))->Get<Ship>();
    ship->SetEnabled(false);
    ship->Get<Buoyancy>()->SetEnabled(false);
    ship->Get<Body>()->kinematic = true;
    ship->Get<HullCollider>()->SetEnabled(false);
    ship->SetShipView(Ship::ViewType::Boarding);
    return ship;
  }
  void Lay(int myHull, int otherHull, float side, float heading) {
    mine = Moor(myHull);
    other = Moor(otherHull);
    mine->UnderAbordage = other;
    other->UnderAbordage = mine;
    B_Core::MyShip = mine;
    mine->Owner().SetEuler({0, heading, 0});
    other->Owner().SetEuler({0, heading + 180, 0});
    Vec3 a = mine->BoardingSizer->LocalPosition(), b = other->BoardingSizer->LocalPosition();
    other->Owner().SetPosition(mine->Owner().ToWorld({side * (a.x + b.x), 0, a.z + b.z}));
    Gangway::Lay(*mine, *other);
    Explore::AbordageMode = true;
  }
  void Part() {
    Gangway::Remove();
    World::DestroyNow(mine->Owner());
    World::DestroyNow(other->Owner());
  }

  static Ref<Body> Man(const Vec3& place) {
    Ref<Object> man = Object::Create("Man");
    man->Add<CapsuleCollider>()->SetSize(0.012f, 0.06f);
    man->Get<CapsuleCollider>()->SetCenter({0, 0.03f, 0});
    Ref<Body> body = man->Add<Body>();
    body->canTurn = {};
    body->friction = 0;
    man->SetPosition(place);
    Explore::SetZcoord(*man, 0, true);
    return body;
  }
  static float Apart(const Vec3& a, const Vec3& b) { return std::hypot(a.x - b.x, a.z - b.z); }

  Ref<Ship> mine, other;
};

// Each from a place of his own ship to one of the other, and one along his own deck.
TEST_F(Decks, AWayLeadsFromEveryHullToEveryOther) {
  for (int i = 0; i < Hulls * Hulls; ++i) {
    int myHull = i % Hulls + 1, otherHull = i / Hulls + 1;
    SCOPED_TRACE(ToText(myHull) + " alongside " + ToText(otherHull));
    Lay(myHull, otherHull, i % 3 == 0 ? -1 : 1, static_cast<float>(i * 37));
    auto place = [](const Ref<Ship>& ship, bool isLast) {
      Object& places = *ship->CrewSpounPoints;
      return places.Child(isLast ? places.ChildCount() - 1 : 0)->Position();
    };
    struct Walk {
      Ref<Body> man;
      Vec3 goal;
    };
    Walk walks[] = {{Man(place(mine, false)), place(other, false)},
                    {Man(place(other, true)), place(mine, true)},
                    {Man(place(mine, true)), place(mine, false)}};
    for (int frame = 0; frame < 1200; ++frame) {
      int arrived = 0;
      for (Walk& walk : walks) {
        Object& man = walk.man->Owner();
        Vec3 way = Gangway::NextStep(man.Position(), walk.goal) - man.Position();
        way.y = 0;
        bool isThere = Apart(man.Position(), walk.goal) < 0.03f;
        walk.man->velocity = isThere ? Vec3{} : way.Normalized() * RunsPerSecond;
        arrived += isThere;
        Explore::SetZcoord(man, 0, true);
      }
      if (arrived == 3) break;
      Engine::RunFrame(1 / 60.0);
    }
    for (Walk& walk : walks) {
      EXPECT_LT(Apart(walk.man->Owner().Position(), walk.goal), 0.03f);
      World::DestroyNow(walk.man->Owner());
    }
    Part();
  }
}

}  // namespace
