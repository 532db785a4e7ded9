/*
 * Tests what bodies learn of their contacts and how they move when they meet. A Listener writes
 * down each contact that it hears and can answer it, which lets a test destroy objects in the
 * middle of a step. The tests build small worlds of boxes, balls, people and walls, let them run
 * and then read the notes and positions. Where one test plays several rounds, Engine::Reset clears
 * the world between them.
 */
#include "engine/physics/contact.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/random.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "tests/physics/physics_test.h"

namespace {

class Listener : public Component {
 public:
  std::vector<Contact> heard;
  std::function<void(const Contact&)> answer;

  void OnContact(const Contact& contact) override {
    // Written down first, since the answer may destroy the object that this listener belongs to.
    heard.push_back(contact);
    if (answer) answer(contact);
  }
};
const ComponentClass<Listener> registeredListener("PhysicsTestListener");

class ContactTest : public PhysicsTest {
 protected:
  static Ref<Listener> Listen(Object& object) { return object.Add<Listener>(); }

  // People on foot: upright, and only ever moved sideways.
  static Ref<Body> MakePerson(const Vec3& position) {
    Ref<Object> object = Make("person", position);
    object->Add<CapsuleCollider>()->SetSize(0.01f, 0.06f);
    Ref<Body> body = object->Add<Body>();
    body->canMove = {1, 0, 1};
    body->canTurn = {};
    return body;
  }
};

}  // namespace

TEST_F(ContactTest, BothSidesHearOnceHowFastTheyMet) {
  Ref<Body> ram = MakeBox("ram", {0, 0, -1}), other = MakeBox("other", {0.2f, 0, 1});
  // A second hull that touches a moment later is no new meeting.
  Ref<Object> bow = Make("bow", {-0.2f, 0, 0.99f}, other->Owner());
  bow->Add<BoxCollider>();
  ram->velocity = {0, 0, 0.2f};
  other->velocity = {0, 0, -0.1f};
  Ref<Listener> a = Listen(ram->Owner()), b = Listen(other->Owner()), onBow = Listen(*bow);
  Run(6);
  // Hull and bow belong to one body, so touching both is a single meeting.
  ASSERT_EQ(a->heard.size(), 1u);
  ASSERT_EQ(b->heard.size(), 1u);
  EXPECT_EQ(onBow->heard.size(), 1u) << "the collider's own object hears it too";
  const Contact &seen = a->heard[0], &back = b->heard[0];
  EXPECT_EQ(seen.object->Name(), "other");
  // The contact names the body's object as the one met, but the collider is the bow's, which lies
  // 0.01 nearer than the hull.
  EXPECT_EQ(seen.collider, bow->Get<Collider>());
  EXPECT_EQ(back.object->Name(), "ram");
  // The speed is that of the other as seen by the listener, from before the blow: -0.1 - 0.2 =
  // -0.3, and the reverse for the other side.
  EXPECT_NEAR(seen.velocity.z, -0.3f, 1e-5f);
  EXPECT_NEAR(back.velocity.z, 0.3f, 1e-5f);
  // The normal points from the other towards the listener.
  EXPECT_NEAR(seen.normal.z, -1, 1e-3f);
  EXPECT_NEAR(back.normal.z, 1, 1e-3f);
  // With boxes one unit long the gap is 0.99, from -0.5 to 0.49. At 0.3 it closes in 3.3 seconds,
  // in which the ram's front gets from -0.5 to 0.16.
  EXPECT_NEAR(seen.point.z, 0.16f, 0.02f);
  EXPECT_NEAR(ram->velocity.z, other->velocity.z, 0.01f) << "and they go on together";
}

TEST_F(ContactTest, ATriggerTellsWhoComesAndLetsThemPass) {
  Ref<Object> gate = Make("gate", {0, 0, 2});
  gate->Add<BoxCollider>()->SetTrigger(true);
  Ref<Listener> atGate = Listen(*gate);
  Ref<Body> ship = MakeBox("ship", {});
  ship->velocity = {0, 0, 1};
  Run(5);
  ASSERT_EQ(atGate->heard.size(), 1u);
  EXPECT_TRUE(atGate->heard[0].isTrigger);
  EXPECT_EQ(atGate->heard[0].object->Name(), "ship");
  EXPECT_EQ(ship->velocity, (Vec3{0, 0, 1}));
  // After five seconds the ship is at z 5, well past the gate, so setting her back into it counts
  // as a new arrival.
  ship->kinematic = true;
  ship->Owner().SetPosition({0, 0, 2});
  RunSteps(1);
  EXPECT_EQ(atGate->heard.size(), 2u) << "also who is put there by hand";
}

TEST_F(ContactTest, ANoticeMayDestroyAnyone) {
  for (bool now : {false, true})
    for (const char* who : {"self", "other", "both"}) {
      // The boxes stand 0.9 apart and overlap by 0.1, so the ball touches both neighbours in the
      // very first step.
      Ref<Body> ball = MakeBox("ball", {}), ship = MakeBox("ship", {0.9f, 0, 0}),
                next = MakeBox("next", {-0.9f, 0, 0});
      Ref<Listener> onBall = Listen(ball->Owner()), onShip = Listen(ship->Owner()),
                    onNext = Listen(next->Owner());
      auto destroy = [now](Ref<Object> object) { now ? World::DestroyNow(object) : World::Destroy(object); };
      onBall->answer = [&](const Contact& contact) {
        // The first letter decides: "self" destroys the ball, "other" whatever it met, and "both"
        // the two of them.
        if (*who != 'o') destroy(ball->Owner());
        if (*who != 's') destroy(contact.object);
      };
      RunSteps(1);
      // A Ref turns false once its object is gone, so these lines ask who is still alive.
      EXPECT_EQ(static_cast<bool>(ball), *who == 'o') << who;
      EXPECT_EQ(static_cast<bool>(ship), *who == 's') << who;
      if (ship) {
        // Destroyed at once, the ball is gone before the ship's turn to hear; destroyed later, it
        // lasts long enough for her to be told.
        EXPECT_EQ(onShip->heard.size(), now ? 0u : 1u) << "nobody is left whom it could hear of";
        EXPECT_TRUE(onNext->heard.empty()) << "the ball was gone before it met the second one";
      }
      // A few more steps, to show that no contact of the dead is still being worked on.
      RunSteps(3);
      Engine::Reset();
    }
}

TEST_F(ContactTest, AFastBallDoesNotJumpThroughAShip) {
  for (int shot = 0; shot < 30; ++shot) {
    Ref<Body> ship = MakeBox("ship", {}, {0.04f, 0.2f, 1});
    Ref<Listener> hit = Listen(ship->Owner());
    // In 1/60 second the ball flies 0.17, almost three times the 0.06 that ship and ball measure
    // together. Starting each shot 0.01 further away makes the steps fall differently around the
    // ship, so that a gap between them would be found.
    Ref<Object> ball = Make("ball", {1 + 0.01f * static_cast<float>(shot), 0, 0.1f});
    ball->Add<SphereCollider>()->SetRadius(0.01f);
    ball->Add<Body>()->velocity = {-10, 0, -1};
    ball->Get<Body>()->mass = 0.001f;
    Run(0.5f);
    ASSERT_EQ(hit->heard.size(), 1u) << shot;
    // The full speed is reported, not what the impact left of it.
    EXPECT_NEAR(hit->heard[0].velocity.x, -10, 1e-3f);
    EXPECT_GT(ball->Position().x, 0) << "it came no further";
    Engine::Reset();
  }
}

TEST_F(ContactTest, PeopleNeitherShakeNorPassThroughWallsAndEachOther) {
  // A wall as it is put around a deck, met from its back and from its front.
  for (float side : {1.0f, -1.0f}) {
    Ref<Object> wall = Make("wall", {});
    // Two triangles that share an edge and are wound the same way, so the two sides meet opposite
    // faces.
    wall->Add<WallCollider>()->SetTriangles({{-1, 0.1f, 0}, {-1, -0.1f, 0}, {1, 0.1f, 0}, {1, -0.1f, 0}},
                                            {0, 2, 1, 2, 3, 1});
    std::vector<Ref<Body>> people;
    for (int i = 0; i < 4; ++i)
      people.push_back(MakePerson({0, 0, side * (0.05f + 0.03f * static_cast<float>(i))}));
    std::vector<float> settled;
    for (int frame = 0; frame < 240; ++frame) {
      // Set anew in each frame, so that they go on pressing against the wall after it has stopped
      // them.
      for (Ref<Body>& person : people) person->velocity = {0, 0, -0.25f * side};
      Engine::RunFrame(1 / 60.0);
      for (size_t i = 0; i < people.size(); ++i) {
        float place = people[i]->Owner().Position().z * side;
        ASSERT_GT(place, 0.005f) << "not through the wall";
        // The first 120 frames, two seconds, are for settling. The places at frame 120 are then
        // the measure for the rest, and nobody may tremble by more than 0.00001.
        if (frame < 120) continue;
        if (frame == 120) settled.push_back(place);
        ASSERT_NEAR(place, settled[i], 1e-5f) << i;
      }
    }
    // Each is 0.01 in radius: the first stands 0.01 from the wall, and each one behind him 0.02
    // further, at 0.03, 0.05 and 0.07.
    for (size_t i = 0; i < people.size(); ++i)
      EXPECT_NEAR(settled[i], 0.01f + 0.02f * static_cast<float>(i), 0.001f) << "in a row, side by side";
    Engine::Reset();
  }
}

TEST_F(ContactTest, TheSameSeedGivesTheSameBitsWhateverLivedBefore) {
  // Plays the same scene after a different past and returns the final positions as raw bytes.
  // `lumber` sets how much memory and how many boxes came before.
  auto play = [](int lumber) {
    // Shifts everything that follows to other addresses.
    std::vector<std::unique_ptr<char[]>> memory;
    for (int i = 0; i < lumber; ++i) {
      memory.push_back(std::make_unique<char[]>(static_cast<size_t>(40 + i * 37 % 700)));
      // Frees some of the earlier blocks, so that later objects also land in the gaps.
      if (i % 3) memory[static_cast<size_t>(i) / 2].reset();
      MakeBox("lumber", {static_cast<float>(i) * 0.8f, 0, 0});
    }
    // The 300 boxes run for three steps and the 77 for none, so the physics too has a different
    // past each time.
    RunSteps(lumber / 100);
    Engine::Reset();

    // Seeded after the lumber, so that the places do not depend on it.
    Random::Seed(5);
    Random places("places");
    std::vector<Ref<Body>> ships;
    for (int i = 0; i < 60; ++i) {
      Vec3 place{places.Range(-3.0f, 3.0f), 0, places.Range(-3.0f, 3.0f)};
      ships.push_back(MakeBox("ship", place, {0.3f, 0.3f, 1}));
      if (i % 2) Make("mast", place, ships.back()->Owner())->Add<CapsuleCollider>()->SetSize(0.1f, 1);
      ships.back()->canMove = {1, 0, 1};
      ships.back()->drag = 1;
    }
    std::string bits;
    for (int frame = 0; frame < 200; ++frame) {
      // Pulls every ship towards the middle, so that they keep crowding against each other.
      for (Ref<Body>& ship : ships)
        if (ship) ship->Push(-ship->Owner().Position());
      // Frames 0, 20 and so on to 180 destroy ships 0 to 9, which changes the crowd while it is in
      // contact.
      if (frame % 20 == 0) World::Destroy(Ref<Object>(ships[static_cast<size_t>(frame) / 20]->Owner()));
      Engine::RunFrame(1 / 60.0);
    }
    for (Ref<Body>& ship : ships)
      if (ship) {
        Vec3 place = ship->Owner().Position();
        // The bytes are kept, not rounded numbers, so a difference in the last bit counts.
        bits.append(reinterpret_cast<const char*>(&place), sizeof place);
      }
    Engine::Reset();
    return bits;
  };
  std::string first = play(0);
  // Sixty ships less the ten destroyed.
  EXPECT_EQ(first.size(), 50 * sizeof(Vec3));
  // Compared inside EXPECT_TRUE, so that a failure does not print hundreds of raw bytes.
  EXPECT_TRUE(first == play(300));
  EXPECT_TRUE(first == play(77));
}
