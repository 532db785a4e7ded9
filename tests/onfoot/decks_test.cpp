/*
 * Moors two hulls side by side, lays a gangway between them and checks that men can walk, be
 * pushed, fall and fight there without leaving the decks. Lay sets up a pair and Part takes it
 * down, so a test can go through many pairs in one run. Men get their velocity anew before each
 * frame, are set to the height of the deck by Explore::SetZcoord, and then move when
 * Engine::RunFrame runs. Whether somebody is aboard is judged from the outlines of the hulls and
 * from the gangway, not from his height.
 */
#include <gtest/gtest.h>

#include "engine/app/engine.h"
#include "engine/base/text.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/query.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/onfoot/deck.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/figure.h"
#include "game/onfoot/footing.h"
#include "game/onfoot/gangway.h"
#include "game/onfoot/polygon_collider.h"
#include "game/onfoot/skeleton.h"
#include "game/ships/b_core.h"
#include "game/ships/buoyancy.h"
#include "game/ships/ship.h"

namespace {

constexpr int Hulls = 16;
constexpr float RunsPerSecond = 0.167f;

// Two hulls alongside, as in a boarding, and nothing else.
class Decks : public testing::Test {
 protected:
  ~Decks() override { Engine::Reset(); }

  static Ref<Ship> Moor(int hull) {
    Ref<Ship> ship = World::Copy(*Assets::Load<Template>("Ships/Rank" + ToText(hull)))->Get<Ship>();
    // With the ship's own workings, its buoyancy and its hull collider off and its body kinematic,
    // the deck stays where Lay puts it while frames run.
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
    // The two lie head to stern. Their headings must be set before ToWorld below, which depends on
    // that of mine.
    other->Owner().SetEuler({0, heading + 180, 0});
    Vec3 a = mine->BoardingSizer->LocalPosition(), b = other->BoardingSizer->LocalPosition();
    // As the other ship is turned by 180 degrees, its own offset counts backwards here, and the
    // two boarding points meet. With a.x = 0.1, b.x = 0.08 and side 1 it lies at 0.18, and its
    // point at 0.18 - 0.08 = 0.1. Side -1 mirrors this.
    other->Owner().SetPosition(mine->Owner().ToWorld({side * (a.x + b.x), 0, a.z + b.z}));
    Gangway::Lay(*mine, *other);
    Explore::AbordageMode = true;
  }
  void Part() {
    // The gangway goes while both ships still exist. Men are not removed here; whoever made them
    // has to do it.
    Gangway::Remove();
    World::DestroyNow(mine->Owner());
    World::DestroyNow(other->Owner());
  }

  static Ref<Body> Man(const Vec3& place) {
    Ref<Object> man = Object::Create("Man");
    man->Add<CapsuleCollider>()->SetSize(0.012f, 0.06f);
    // Half the height of 0.06, so that his position is at his feet and not at his middle.
    man->Get<CapsuleCollider>()->SetCenter({0, 0.03f, 0});
    Ref<Body> body = man->Add<Body>();
    // He can't topple, and without friction he keeps the speed he is given.
    body->canTurn = {};
    body->friction = 0;
    man->SetPosition(place);
    Explore::SetZcoord(*man, 0, true);
    return body;
  }
  struct Walk {
    Ref<Body> man;
    Vec3 goal;
  };
  // One from either ship to the other, and one along his own deck.
  void WalkAbout() {
    auto place = [](const Ref<Ship>& ship, bool isLast) {
      Object& places = *ship->CrewSpounPoints;
      return places.Child(isLast ? places.ChildCount() - 1 : 0)->Position();
    };
    // All three walk at the same time, so they may have to get past one another.
    GoAll({{Man(place(mine, false)), place(other, false)},
           {Man(place(other, true)), place(mine, true)},
           {Man(place(mine, true)), place(mine, false)}});
  }
  // Wherever the captain has struck his last blow, he finds the chests, and from there his helm.
  void GoHome() {
    for (const Ref<Ship>& ship : {mine, other})
      for (const Object* place : ship->CrewSpounPoints->Children()) {
        // The chests are those of the prize even for a man who starts on mine, so he has to cross.
        // The side of his place picks the first chest or the last.
        const Ref<Object>& chest =
            other->LootChests[place->Position().x > 0 ? 0 : other->LootChests.Count() - 1];
        SCOPED_TRACE(place->Name() + (ship == mine ? " of mine" : " of the prize"));
        GoAll({{Man(place->Position()), chest->ToWorld(Forward * 0.04f)}});
      }
    for (const Ref<Object>& chest : other->LootChests) {
      SCOPED_TRACE(chest->Name());
      GoAll({{Man(chest->ToWorld(Forward * 0.04f)), mine->FirstPersonCampos->Position()}});
    }
  }
  // Takes the men over: they are destroyed at the end, so the caller must not use them again.
  static void GoAll(std::vector<Walk> walks) {
    auto isThere = [](const Walk& walk) { return Apart(walk.man->Owner().Position(), walk.goal) < 0.03f; };
    // 900 frames are 15 seconds, enough for a way of about 2.5 at this speed. Whoever needs longer
    // fails below.
    for (int frame = 0; frame < 900 && !std::ranges::all_of(walks, isThere); ++frame) {
      for (Walk& walk : walks) {
        Object& man = walk.man->Owner();
        // Asks for the next step anew in each frame, so a man who was pushed aside finds his way
        // from where he is. Without the height, he is as fast on stairs as on the level.
        Vec3 before = man.Position(), way = Gangway::NextStep(before, walk.goal) - before;
        way.y = 0;
        // Whoever has arrived stands still until the others are there, too.
        walk.man->velocity = isThere(walk) ? Vec3{} : way.Normalized() * RunsPerSecond;
        Explore::SetZcoord(man, 0, true);
        // The height is compared before the frame runs, so this is the step that SetZcoord alone
        // has made.
        EXPECT_LT(std::fabs(man.Position().y - before.y), 0.012f) << "he hops";
      }
      Engine::RunFrame(1 / 60.0);
    }
    for (Walk& walk : walks) {
      EXPECT_TRUE(isThere(walk));
      World::DestroyNow(walk.man->Owner());
    }
  }
  bool IsAboard(const Vec3& place, float beyond = 0) const {
    for (const Ref<Ship>& ship : {mine, other}) {
      // In the ship's own space her middle line is x = 0, so one breadth serves both sides. What
      // is allowed beyond it widens the hulls, but not the gangway.
      Vec3 here = ship->Owner().ToLocal(place);
      if (std::fabs(here.x) < ship->boardingCollider->Get<PolygonCollider>()->HalfBreadthAt(here.z) + beyond)
        return true;
    }
    return Gangway::HeightAt(place).has_value();
  }
  // His head and his feet, which are below his hips.
  void ExpectAboard(const Object& bone, float beyond) const {
    // For a bone of another name the condition is true at once; the recursion below then goes on
    // to its children.
    for (const char* end : {"Head", "RightFoot", "LeftFoot"})
      EXPECT_TRUE(bone.Name() != end || IsAboard(bone.Position(), beyond)) << end;
    for (const Object* next : bone.Children()) ExpectAboard(*next, beyond);
  }
  static float Apart(const Vec3& a, const Vec3& b) { return std::hypot(a.x - b.x, a.z - b.z); }

  Ref<Ship> mine, other;
};

TEST_F(Decks, AWayLeadsFromEveryHullToEveryOther) {
  int pairs = 0;
  for (int hull = 1; hull <= Hulls; ++hull)
    for (int another = hull; another <= Hulls; ++another) {
      // The counter varies the setting from pair to pair: odd pairs swap the roles, each third one
      // lies on the other side, and the heading grows by 37 degrees. Pair 3 is swapped, lies on
      // side -1 and heads 111.
      bool isSwapped = ++pairs % 2;
      SCOPED_TRACE(ToText(hull) + (isSwapped ? " boarded by " : " alongside ") + ToText(another));
      Lay(isSwapped ? another : hull, isSwapped ? hull : another, pairs % 3 ? 1 : -1,
          static_cast<float>(pairs * 37));
      WalkAbout();
      GoHome();
      Part();
    }
}

// Wherever somebody is pushed, the wall holds him.
TEST_F(Decks, NobodyIsPushedOverboard) {
  for (int hull = 1; hull <= Hulls; ++hull) {
    SCOPED_TRACE(hull);
    // Hull 1 meets 16, and later 16 meets 1, so both hulls of a pair are once mine and once the
    // prize.
    Lay(hull, Hulls + 1 - hull, hull % 2 == 0 ? 1 : -1, 70);
    std::vector<Ref<Body>> men;
    for (const Ref<Ship>& ship : {mine, other})
      for (int i = 0; i < 16; ++i)
        men.push_back(Man(ship->CrewSpounPoints->Child(i % ship->CrewSpounPoints->ChildCount())->Position()));
    for (int frame = 0; frame < 240; ++frame) {
      for (size_t i = 0; i < men.size(); ++i) {
        // Steps of 22.5 degrees make a full circle of 16 men, so the crew of either ship pushes in
        // all those directions, at twice the running speed and for four seconds.
        men[i]->velocity = Quat::Yaw(static_cast<float>(i) * 22.5f) * Forward * (2 * RunsPerSecond);
        Explore::SetZcoord(men[i]->Owner(), 0, true);
      }
      Engine::RunFrame(1 / 60.0);
    }
    for (const Ref<Body>& man : men) {
      EXPECT_TRUE(IsAboard(man->Owner().Position()));
      World::DestroyNow(man->Owner());
    }
    Part();
  }
}

// Beside guns and steps, too, and whichever way he falls.
TEST_F(Decks, WhoeverFallsAtARailLiesAboard) {
  // A fallen man may reach this far over the outline, and he starts this far inside it.
  constexpr float rail = 0.008f, elbow = 0.013f;
  for (int hull = 1; hull <= Hulls; ++hull) {
    SCOPED_TRACE(hull);
    Lay(hull, Hulls + 1 - hull, hull % 2 == 0 ? 1 : -1, 70);
    std::vector<Ref<Object>> men;
    for (const Ref<Ship>& ship : {mine, other})
      for (int i = 0; i < 24; ++i) {
        const PolygonCollider& outline = *ship->boardingCollider->Get<PolygonCollider>();
        // Goes along the hull from 0.9 to -0.825 of the first outline point's z, changing sides
        // with each man.
        float z = outline.points[0].z * (0.9f - 0.075f * static_cast<float>(i)),
              x = (outline.HalfBreadthAt(z) - elbow) * (i % 2 ? 1.0f : -1.0f);
        Vec3 place = Explore::CharacterMovementOnShip(ship->Owner().ToWorld({x, 0, z}), 0);
        // A sphere resting on the deck finds places where something solid stands; nobody is put
        // there.
        bool isInGun = !Physics::InSphere(place + Up * elbow, elbow, Physics::RayLayers).empty();
        if (isInGun) continue;
        Ref<Object> man = World::Copy(*Assets::Load<Template>("People/crew-1"));
        man->Get<Skeleton>()->SetEnabled(false);
        man->SetPosition(place);
        man->SetEuler({0, static_cast<float>(i) * 75, 0});
        man->GetBelow<Figure>()->Play("Death" + ToText(i % 5));
        men.push_back(man);
      }
    // Of 48 places more than 30 must remain, or too little of the rail would be tried.
    EXPECT_GT(men.size(), 30u);
    // Two seconds for the fall, before anyone looks where he lies.
    for (int frame = 0; frame < 120; ++frame) Engine::RunFrame(1 / 60.0);
    for (const Ref<Object>& man : men) {
      ExpectAboard(*man->GetBelow<Footing>()->Hips, rail);
      World::DestroyNow(man);
    }
    Part();
  }
}

// On stairs, beside them, and over the edge of a higher deck.
TEST_F(Decks, WhoeverCanStrikeCanBeStruck) {
  constexpr float apart = 0.055f, step = 0.03f;
  auto fighter = [] {
    Ref<Skeleton> man = World::Copy(*Assets::Load<Template>("People/crew-1"))->Get<Skeleton>();
    man->SetEnabled(false);
    return man;
  };
  for (int hull = 1; hull <= Hulls; ++hull) {
    SCOPED_TRACE(hull);
    Lay(hull, hull, 1, 70);
    // Inside this loop, other is the second fighter and hides the ship of that name. Part still
    // takes down the ship.
    Ref<Skeleton> one = fighter(), other = fighter();
    int onStairs = 0;
    // Puts both men on the deck of mine at places given in her own space. Their reach must be
    // mutual, so either man's answer can be returned.
    auto reach = [&](const Vec3& here, const Vec3& there) {
      one->Owner().SetPosition(Explore::CharacterMovementOnShip(mine->Owner().ToWorld(here), 0));
      other->Owner().SetPosition(Explore::CharacterMovementOnShip(mine->Owner().ToWorld(there), 0));
      bool strikes = one->IsInReachOf(other->Owner());
      EXPECT_EQ(strikes, other->IsInReachOf(one->Owner())) << here.x << " " << here.z;
      return strikes;
    };
    for (const Rect& stairs : mine->Get<Deck>()->stairs) {
      // The y of the rectangle is the ship's z.
      Vec2 middle = stairs.min + stairs.size / 2;
      for (float along = -0.09f; along < 0.09f; along += step)
        for (float aside : {-0.05f, 0.0f})
          for (float yaw : {0.0f, 45.0f, 90.0f, 135.0f}) {
            Vec3 here{middle.x + aside, 0, middle.y + along};
            onStairs += reach(here, here + Quat::Yaw(yaw) * Forward * apart);
          }
    }
    // A hull without stairs has nothing to count. Elsewhere more than 20 pairs must be in reach,
    // since two men who never reach each other would agree as well.
    EXPECT_TRUE(mine->Get<Deck>()->stairs.empty() || onStairs > 20) << onStairs;
    World::DestroyNow(one->Owner());
    World::DestroyNow(other->Owner());
    Part();
  }
}

}  // namespace
