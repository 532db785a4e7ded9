// The captain runs about a landing, with all that stands and grows there.

#include <algorithm>
#include <cmath>
#include <optional>
#include <string>

#include "engine/app/screen.h"
#include "engine/input/input.h"
#include "engine/interface/ui_rect.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/query.h"
#include "engine/picture/camera.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/template.h"
#include "game/control/faded_things.h"
#include "game/onfoot/abstract_explore_logic.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/chest_opening.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/explore_landing_totems.h"
#include "game/onfoot/fire_trail.h"
#include "game/onfoot/foliage_destr.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/kept_free.h"
#include "game/onfoot/landing_ground.h"
#include "game/onfoot/landing_ways.h"
#include "game/onfoot/shoulder_view.h"
#include "game/onfoot/skeleton.h"
#include "game/onfoot/totems_mission_additional_data.h"
#include "game/onfoot/trap.h"
#include "game/onfoot/underfoot.h"
#include "game/ui/hud/land_arrow.h"
#include "game/world/life/gates.h"
#include "tests/control/helm_test.h"

namespace {

// Tests here go ashore on a real landing of a chosen kind, set the captain on his spot, turn the
// view and feed keys as a player would. Much of what they touch is static, such as health, the
// list of fighters and the held keys, so a test lets go of its keys and calls Leave at its end.
class Walk : public HelmTest {
 protected:
  // Nobody keeps him from walking there, and nothing leads him away.
  static void Land(ExploreLevelName kind) {
    // The kind must be wished for before he goes ashore, since the landing is made from then on.
    ExploreLandingTotems::wantedKind = kind;
    Explore::GoAshore("treasure");
    // The wait ends when he is there and the black screen has cleared. The limit of 3000 frames
    // keeps a landing that never comes from hanging the run.
    for (int frame = 0; frame < 3000 && !(Hero::figure && V_blackScreen::IsClear()); ++frame) Frames(1);
    ASSERT_TRUE(Hero::figure);
    // Some entries may already be empty. The list is cleared after the loop, not while it is being
    // walked through.
    for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay)
      if (unit) World::DestroyNow(Ref<Object>(unit->Owner()));
    Explore::AllEnemOrAllay.clear();
    Explore::Singletone->exploreLogic->escaper = nullptr;
    // Chests are switched off and not destroyed, so a test that needs them can switch them on
    // again.
    for (ChestOpening& chest : World::All<ChestOpening>()) chest.SetActive(false);
    for (const Trap& trap : World::All<Trap>()) trap.Owner().SetActive(false);
    for (const FoliageDestr& bush : World::All<FoliageDestr>()) World::DestroyNow(bush.Owner());
  }
  static void Leave() {
    Explore::Singletone->ExitBoarding(true, true);
    Frames(5);
  }

  // Whether he still gets on after a while. Where the land ends everybody stops.
  static bool GetsOn(const Vec3& from, float yaw) {
    // He must cover 0.02 in the last 8 frames, about a quarter of a second. The 20 frames before
    // them give him time to run up against whatever stands in his way.
    constexpr float least = 0.02f, girth = 0.026f, chest = 0.03f;
    Hero::figure->SetPosition(from);
    Hero::health = Hero::Hale;
    ShoulderView::singleton->LookAlong(yaw);
    InputFeed::Key('w', true);
    Frames(20, 1 / 30.0);
    Vec3 before = Hero::figure->Position();
    Frames(8, 1 / 30.0);
    InputFeed::Key('w', false);
    Frames(1);
    Vec3 here = Hero::figure->Position();
    // The ball hangs 0.03 above his feet with a radius of 0.026, so it clears flat ground by 0.004
    // and touches only what rises beside him. If that is the land itself or the side of a bridge,
    // his stop is no fault.
    return (here - before).Length() > least ||
           std::ranges::any_of(Physics::InSphere(here + Up * chest, girth), [](const Ref<Collider>& thing) {
             const std::string& name = thing->Owner().Name();
             return name == "Ground" || name.starts_with("BridgesColiders");
           });
  }
};

}  // namespace

TEST_F(Walk, FromAnywhereEachWayLeadsOn) {
  // Two walks in a hundred may end: of 400 walks, fewer than 8.
  constexpr float apart = 0.41f, few = 0.02f;
  using enum ExploreLevelName;
  int walks = 0, ends = 0;
  for (ExploreLevelName kind : {ThePirateCamp, TheForsakenTown, SwordsAndPincers}) {
    Land(kind);
    for (float x = -1.4f; x < 1.2f; x += apart)
      for (float z = 0.65f; z < 4; z += apart) {
        Vec3 place = Underfoot::On({x, 0, z});
        // Places inside rocks or houses are no fair start. The count at the end makes sure that
        // enough others were left: more than 300 walks at eight directions each need at least 38
        // places.
        if (!LandingWays::HasRoom(place)) continue;
        for (float yaw = 0; yaw < 360; yaw += 45) {
          ++walks;
          ends += !GetsOn(place, yaw);
        }
      }
    Leave();
  }
  EXPECT_GT(walks, 300);
  EXPECT_LT(static_cast<float>(ends), static_cast<float>(walks) * few);
}

// The fire is between the eye and him, and left out until he comes near to it.
TEST_F(Walk, WhoeverRunsTowardTheEyeSeesWhatStopsHim) {
  Land(ExploreLevelName::ThePirateCamp);
  const Ref<Object> fire = World::Find("FireCamp");
  auto isShown = [&] { return fire->GetBelow<MeshRenderer>()->opacity > 0; };
  // The view looks along z, so the eye is on the near side of him and the fire lies between them.
  Hero::figure->SetPosition(fire->Position() + Forward * 0.1f);
  ShoulderView::singleton->LookAlong(0);
  Frames(60);
  EXPECT_FALSE(isShown());
  // Back is toward the eye, and so toward the fire.
  InputFeed::Key('s', true);
  Frames(25);
  EXPECT_TRUE(isShown());
  InputFeed::Key('s', false);
  Leave();
}

// Beside either tower, whichever way he looks for the treasure.
TEST_F(Walk, NoOpenGateHidesWhoStandsInIt) {
  Land(ExploreLevelName::ThePirateCamp);
  const Ref<Object> gate = World::Find("MainGateFnd");
  // The gate is opened by its flag, and ten seconds let it swing all the way before anything is
  // measured.
  gate->Get<Gates>()->Opened = true;
  Frames(600);
  const Object& eye = ShoulderView::singleton->Owner();
  auto isShown = [&] { return gate->GetBelow<MeshRenderer>()->opacity > 0; };
  for (float x : {-0.04f, -0.12f, -0.2f})
    for (float yaw = -90; yaw <= 90; yaw += 15) {
      Hero::figure->SetPosition(Underfoot::On({x, 0, 4.18f}));
      ShoulderView::singleton->LookAlong(yaw);
      Frames(40);
      const Vec3 head = Hero::figure->Position() + Up * 0.06f;
      // A gate that is left out may stand before his head, and a gate that is shown may not.
      EXPECT_FALSE(isShown() && Hides(*gate, eye.Position(), {&head, 1})) << x << ", " << yaw;
      // Looking straight ahead, the gate must be shown, or a gate that is simply left out all the
      // time would pass.
      if (yaw == 0) EXPECT_TRUE(isShown()) << x;
    }
  Leave();
}

// The player holds him back all the while. He neither leaves his way nor whirls round.
TEST_F(Walk, TheViewComesRoundBehindWhoeverRunsTowardIt) {
  Land(ExploreLevelName::TheValleyOfDeath);
  const Vec3 from = Underfoot::On({0.09f, 0, 1.45f});
  // He sheathes his sword, for nobody is left.
  for (int frame = 0; frame < 600 && CaptainOnFoot::Singletone->Weapon; ++frame) Frames(1);
  auto turnOf = [](const Vec3& way) { return std::atan2(way.x, way.z) * RadToDeg; };
  for (const char* keys : {"s", "sa", "sd"}) {
    SCOPED_TRACE(keys);
    Hero::figure->SetPosition(from);
    ShoulderView::singleton->LookAlong(0);
    Frames(30);
    for (const char* key = keys; *key; ++key) InputFeed::Key(*key, true);
    Frames(30);
    const Object& body = *CaptainOnFoot::Singletone->PersonagueSubRot;
    // His way is taken once, after half a second of running, and each later frame is held against
    // it. Were it taken anew each time, a slow drift would go unseen.
    const float way = turnOf(body.ForwardAxis());
    for (int frame = 0; frame < 300; ++frame) {
      // He is set back before each frame, so he runs on one spot and neither banks nor rocks
      // change his way.
      Hero::figure->SetPosition(from);
      Frames(1);
      // SignedDegrees brings the difference into half a turn: from 179 to -179 is 2 degrees and
      // not 358.
      ASSERT_NEAR(SignedDegrees(turnOf(Hero::figure->Get<Body>()->velocity) - way), 0, 8) << frame;
      ASSERT_NEAR(SignedDegrees(turnOf(body.ForwardAxis()) - way), 0, 8) << frame;
    }
    // For the key s the view begins about 180 degrees from his way, so it must have come most of
    // the way round.
    EXPECT_LT(std::abs(SignedDegrees(ShoulderView::singleton->Yaw() - way)), 50);
    for (const char* key = keys; *key; ++key) InputFeed::Key(*key, false);
    Frames(2);
  }
  Leave();
}

// He stands there, and looks on to where he went.
TEST_F(Walk, WhoeverIsLetGoMeanwhileIsSeenFromBehindAllTheSame) {
  Land(ExploreLevelName::TheValleyOfDeath);
  const Vec3 from = Underfoot::On({0.09f, 0, 1.45f});
  for (int frame = 0; frame < 600 && CaptainOnFoot::Singletone->Weapon; ++frame) Frames(1);
  // The key is let go after one second, nearly two, and more than two and a half, to catch the
  // view at different stages of its turn.
  for (int held : {60, 110, 160}) {
    SCOPED_TRACE(held);
    Hero::figure->SetPosition(from);
    ShoulderView::singleton->LookAlong(0);
    Frames(30);
    InputFeed::Key('s', true);
    Frames(held);
    InputFeed::Key('s', false);
    for (int frame = 0; frame < 240; ++frame) {
      Frames(1);
      const Vec3 looks = CaptainOnFoot::Singletone->PersonagueSubRot->ForwardAxis();
      // A product below -0.95 keeps him within about 18 degrees of straight back, so he does not
      // turn along with the view.
      ASSERT_LT(Dot(looks, Forward), -0.95f) << frame;
    }
    // The view may have come round by either side, at 175 or at -175, so only the size of the
    // angle counts.
    EXPECT_GT(std::abs(SignedDegrees(ShoulderView::singleton->Yaw())), 170);
  }
  Leave();
}

// He stands before a chest, and somebody comes to fight him. Another one is not far away.
TEST_F(Walk, TheStarStaysOverTheChestBeforeWhichHeStands) {
  Land(ExploreLevelName::ThePirateCamp);
  Ref<ChestOpening> chest = World::First<ChestOpening>();
  // Land switched the chests off. They are needed here, the others too, so that another goal is
  // there to tempt the star.
  for (ChestOpening& other : World::All<ChestOpening>()) other.SetActive(true);
  const Vec3 mark = chest->OpenArea->Position();
  Hero::figure->SetPosition(Underfoot::On(mark + Right * 0.12f));
  const Pose there{Underfoot::On(mark - Forward * 0.25f), {}};
  Ref<Skeleton> foe = World::Copy(*Assets::Load<Template>("People/crew-1"), there)->Get<Skeleton>();
  // The foe is disabled, so that whom he hunts is set by this test alone.
  foe->SetEnabled(false);
  Explore::AllEnemOrAllay = {foe};
  // The goal must be the same whether the foe is after the captain or not.
  for (bool isHunted : {false, true}) {
    foe->NearestTargArg = isHunted ? Hero::figure : nullptr;
    Frames(60);
    EXPECT_TRUE(Explore::Singletone->NextGoal() == chest->OpenArea) << isHunted;
  }
  Leave();
}

// He comes to each bridge from aside, and runs at its post.
TEST_F(Walk, NoPostOfABridgeStopsHim) {
  constexpr float before = 0.07f, over = 0.03f, chest = 0.03f, girth = 0.02f;
  Land(ExploreLevelName::ThePirateCamp);
  int posts = 0;
  for (const Rect& bridge : LandingGround::Bridges()) {
    Vec3 middle = Underfoot::On({bridge.Center().x, 0, bridge.Center().y}) + Up * chest;
    // A whole bridge leaves the air above its middle free. If the ball touches something there,
    // the bridge counts as broken.
    bool isBroken = !Physics::InSphere(middle, girth).empty();
    // He runs along z, so bridges that are longer in x are passed over.
    if (isBroken || bridge.size.x > bridge.size.y) continue;
    // The posts stand at both edges in x, and he runs straight at either one.
    for (float post : {bridge.min.x, bridge.Max().x}) {
      ++posts;
      Hero::figure->SetPosition(Underfoot::On({post, 0, bridge.min.y - before}));
      ShoulderView::singleton->LookAlong(0);
      InputFeed::Key('w', true);
      // In two seconds he must come from 0.07 before the bridge to 0.03 beyond its beginning,
      // which he cannot do while a post holds him.
      Frames(60, 1 / 30.0);
      InputFeed::Key('w', false);
      Frames(1);
      EXPECT_GT(Hero::figure->Position().z, bridge.min.y + over) << post;
    }
  }
  // If each bridge were passed over, the loop would check nothing and the test would still pass.
  EXPECT_GT(posts, 0);
  Leave();
}

// Before him is the gorge, and at his side a stone. The bridge begins right on his other side.
TEST_F(Walk, WhoeverIsCaughtBesideABridgeGoesOverIt) {
  Land(ExploreLevelName::TheFieryPaths);
  const Rect& bridge = LandingGround::Bridges()[1];
  // He stands 0.015 to the left of the bridge's edge and 0.04 before its beginning.
  const Vec3 from = Underfoot::On({bridge.min.x - 0.015f, 0, bridge.min.y - 0.04f});
  Ref<Object> stone = Object::Create("Stone");
  // The stone is 0.06 wide and its middle is 0.055 away, so its near face is 0.025 from his
  // middle.
  stone->SetPosition(from - Right * 0.055f);
  stone->Add<BoxCollider>()->SetSize({0.06f, 0.2f, 0.08f});
  // He looks straight on or to the left, and the bridge lies to his right. He gets over only if
  // something guides him aside.
  for (float yaw : {-50.0f, -25.0f, 0.0f}) {
    Hero::figure->SetPosition(from);
    ShoulderView::singleton->LookAlong(yaw);
    InputFeed::Key('w', true);
    Frames(35, 1 / 30.0);
    InputFeed::Key('w', false);
    Frames(1);
    EXPECT_GT(Hero::figure->Position().z, bridge.min.y + 0.1f) << yaw;
  }
  World::DestroyNow(stone);
  Leave();
}

TEST_F(Walk, NoBankStopsHimAndTheViewStaysWhereHeLooks) {
  Land(ExploreLevelName::TheValleyOfDeath);
  // The yaw is the way he should go for those keys while the view looks along 0.
  const struct {
    const char* keys;
    float yaw;
  } ways[] = {{"w", 0}, {"wd", 45}, {"d", 90}, {"sd", 135}, {"s", 180}, {"sa", 225}, {"a", 270}, {"wa", 315}};
  for (const auto& way : ways) {
    SCOPED_TRACE(way.keys);
    Vec3 from = Underfoot::On({0.09f, 0, 1.45f});
    Hero::figure->SetPosition(from);
    ShoulderView::singleton->LookAlong(0);
    Frames(30);
    for (char key : std::string(way.keys)) InputFeed::Key(key, true);
    // This is short on purpose. Held for 60 frames, the key s alone brings the view round, as the
    // test before shows, and here it must stay within a degree.
    Frames(50);
    for (char key : std::string(way.keys)) InputFeed::Key(key, false);
    Vec3 went = Hero::figure->Position() - from;
    EXPECT_GT(went.Length(), 0.15f);
    EXPECT_NEAR(SignedDegrees(std::atan2(went.x, went.z) * RadToDeg - way.yaw), 0, 5);
    EXPECT_NEAR(SignedDegrees(ShoulderView::singleton->Yaw()), 0, 1);
    // The point lies a little beyond him on the way he went, so it must be in view even when he
    // runs toward the eye.
    EXPECT_TRUE(Camera::Main()->HasInView(Hero::figure->Position() + went.Normalized() * 0.05f, 0))
        << "he sees where he treads";
  }
  Leave();
}

TEST_F(Walk, WithABankAtHisBackHeSeesWhatLiesAhead) {
  Land(ExploreLevelName::TheValleyOfDeath);
  Hero::figure->SetPosition(Underfoot::On({-0.3f, 0, 1.95f}));
  // He looks back along z, so what lies ahead of him has a smaller z, and the bank is on the far
  // side of him from there.
  ShoulderView::singleton->LookAlong(180);
  Frames(90);
  EXPECT_TRUE(Camera::Main()->HasInView(Hero::figure->Position() - Forward * 0.8f, 0));
  Leave();
}

// At the fire, until he is hale again.
TEST_F(Walk, AFortSparesWhoeverDressesHisWounds) {
  constexpr int frames = 30;  // in a second
  Land(ExploreLevelName::TheSecretFort);
  Hero::figure->SetPosition(Underfoot::On({-0.08f, 0, 1.0f}));
  Hero::health = 20;
  Frames(frames, 1.0 / frames);
  EXPECT_TRUE(World::Find("Guide")->Child("Rest")->IsActive());
  // Each second must heal something, or the assertion ends the test. So this loop cannot run for
  // ever.
  while (Hero::health < Hero::Hale) {
    const float before = Hero::health;
    Frames(frames, 1.0 / frames);
    ASSERT_GT(Hero::health, before);
  }
  // Once he is hale the fort no longer spares him. It has 20 seconds to harm him, and the loop
  // ends at the first loss.
  for (int second = 0; second < 20 && Hero::health == Hero::Hale; ++second) Frames(frames, 1.0 / frames);
  EXPECT_LT(Hero::health, Hero::Hale);
  Leave();
}

// He leans against the rocks at a rim. Meanwhile the land changes elsewhere, so all ways are measured anew
// from there.
TEST_F(Walk, AnArrowLeadsHimFromWhereverHeStands) {
  Land(ExploreLevelName::TheSealOfDeath);
  const struct {
    float x, z, yaw;
  } places[] = {{-1.118f, 3.85f, 90}, {-1.502f, 3.543f, 200}, {-0.832f, 0.578f, 0}, {0.982f, 2.6f, 90}};
  for (const auto& [x, z, yaw] : places) {
    SCOPED_TRACE(testing::Message() << x << ' ' << z);
    Hero::figure->SetPosition(Underfoot::On({x, 0, z}));
    ShoulderView::singleton->LookAlong(yaw);
    // The post is put up after he has taken his place, so the ways are measured while he is
    // already leaning there.
    Ref<Object> post = Object::Create("Post");
    post->SetPosition(Underfoot::On({0.3f, 0, 0.8f}));
    post->Add<CapsuleCollider>()->SetSize(0.05f, 1);
    Frames(320);
    EXPECT_TRUE(IsLedByArrow());
    Vec3 gate = Explore::Singletone->NextGoal()->Position();
    // If the next step were the gate itself, the distance would be 0 and the arrow would point
    // straight through the rocks. More than 0.3 means that he is led to a point on the way.
    EXPECT_GT((Explore::StepTowards(Hero::figure->Position(), gate) - gate).Length(), 0.3f);
    World::DestroyNow(post);
  }
  Leave();
}

// The last one stands in his sight, beyond a bridge that is broken. He leans against another one, and looks
// for a way.
TEST_F(Walk, OneArrowLeadsAroundTheGorgeToAPyre) {
  constexpr float step = 0.03f, mostTurn = 60;
  Land(ExploreLevelName::TheFieryPaths);
  TotemsMissionAdditionalData& bridges = *World::First<TotemsMissionAdditionalData>();
  // Only bridges 1 and 5 are left whole, so the way to the pyre has to go round.
  for (int number = 0; number < 7; ++number) bridges.SetBridgeEnabled(number, number == 1 || number == 5);
  // This sets the flag on each trail, not only on some: final pyres left of x 0.8 count as burned,
  // and everything else as not burned. What remains to be lit lies to the right.
  for (FireTrail& pyre : World::All<FireTrail>())
    pyre.Burned = pyre.Final && pyre.Owner().Position().x < 0.8f;
  Frames(320);
  for (float z = 3.47f; z < 3.65f; z += step) {
    // Each row begins without an earlier direction, since the leap from the end of one row to the
    // start of the next is no small step.
    std::optional<float> before;
    for (float x = 0.2f; x < 0.33f; x += step) {
      SCOPED_TRACE(testing::Message() << x << ' ' << z);
      Hero::figure->SetPosition(Underfoot::On({x, 0, z}));
      ShoulderView::singleton->LookAlong(75);
      Frames(2);
      EXPECT_TRUE(IsLedByArrow());
      const Vec3 pyre = Explore::Singletone->NextGoal()->Position(),
                 way = Explore::StepShownTowards(pyre) - Hero::figure->Position();
      const float yaw = std::atan2(way.x, way.z) * RadToDeg;
      // On the first place of a row the direction is compared with itself, which gives 0. After
      // that a step of 0.03 may turn the arrow by less than 60 degrees.
      EXPECT_LT(std::abs(SignedDegrees(yaw - before.value_or(yaw))), mostTurn);
      before = yaw;
      const Ref<Object> sign = World::Find("Guide")->Child("Goal");
      const float middle = UiRect::Of(*sign)->Place().anchorMin.x;
      // The sign may be hidden or stand in the outer tenth of the screen on either side, but not
      // in the middle, where it would point across the gorge.
      EXPECT_TRUE(!sign->IsActive() || middle < 0.1f || middle > 0.9f) << "it draws him to the gorge";
    }
  }
  Leave();
}

// Beside a fire he sheathes it, and whoever stands behind a log there seems far.
TEST_F(Walk, WhoeverIsStruckAtAFireStrikesBack) {
  Land(ExploreLevelName::ThePirateCamp);
  for (Vec2 place : {Vec2{-0.091f, 1.034f}, Vec2{-0.197f, 1.095f}}) {
    Hero::figure->SetPosition(Underfoot::On({place.x, 0, place.y}));
    // Whoever comes from outside leaves him alone there.
    Pose there{Underfoot::On({place.x, 0, place.y + 0.15f}), {}};
    Ref<Skeleton> foe = World::Copy(*Assets::Load<Template>("People/crew-1"), there)->Get<Skeleton>();
    Explore::AllEnemOrAllay = {foe};
    // With much HP, no block and no shots, the foe lasts the ten seconds, and what he loses shows
    // whether blows reach him.
    foe->HP = 1000;
    foe->CanUseBlock = false;
    foe->Shoots = 0;
    foe->NearestTargArg = Hero::figure;
    InputFeed::Key('e', true);
    for (int second = 0; second < 10; ++second) {
      // He is healed once a second so that he does not fall before the foe has been struck often
      // enough.
      Hero::health = Hero::Hale;
      Frames(30, 1 / 30.0);
    }
    InputFeed::Key('e', false);
    // More than 50 of 1000 must be gone, so a single light scratch does not pass.
    EXPECT_LT(foe->HP, 950) << place.x;
    World::DestroyNow(Ref<Object>(foe->Owner()));
    Explore::AllEnemOrAllay.clear();
  }
  Leave();
}

// In his camp nothing grows around a pirate, as around a tent. But he is no thing that the view leaves out.
TEST_F(Walk, WhoeverFightsHimInACampIsSeen) {
  Land(ExploreLevelName::ThePirateCamp);
  const Vec3 here = Underfoot::On({0.09f, 0, 1.45f});
  Hero::figure->SetPosition(here);
  ShoulderView::singleton->LookAlong(0);
  Ref<Skeleton> foe =
      World::Copy(*Assets::Load<Template>("Ashore/fighters/swordsman"), Pose{here + Forward * 0.08f, {}})
          ->Get<Skeleton>();
  // The mark that keeps plants away is added by hand, so that the test does not depend on who puts
  // fighters into a camp.
  foe->Owner().Add<KeptFree>();
  foe->NearestTargArg = Hero::figure;
  Explore::AllEnemOrAllay = {foe};
  for (int frame = 0; frame < 30; ++frame) {
    Frames(1);
    // All his parts are checked in each frame, since a fighter who vanishes only for a moment
    // would be missed at the end.
    for (const Ref<Renderer>& part : foe->Owner().GetAllBelow<Renderer>()) ASSERT_GT(part->opacity, 0);
  }
  Leave();
}

// Of a giant behind the captain less is left than of a man, and what is left of his own men hides no foe.
TEST_F(Walk, NobodyHidesTheCaptainOrWhomHeFights) {
  Land(ExploreLevelName::ThePirateCamp);
  const Vec3 here = Underfoot::On({0.09f, 0, 1.45f});
  Hero::figure->SetPosition(here);
  ShoulderView::singleton->LookAlong(0);
  // Places are given from the captain: a positive z is beyond him as the eye sees it, a negative
  // one between him and the eye.
  auto put = [&](const std::string& kind, const Vec3& off, bool isFriend) {
    const Pose pose{here + off, {}};
    Ref<Skeleton> unit =
        World::Copy(*Assets::Load<Template>("Ashore/fighters/" + kind), pose)->Get<Skeleton>();
    unit->Join(isFriend);
    // They may not move, since the fading asked about below depends on where they stand.
    unit->DontMove = true;
    Explore::AllEnemOrAllay.push_back(unit);
    return unit;
  };
  // The foe is straight ahead. One sailor stands almost in the line to him, only 0.03 aside, the
  // other at 0.1 is clear of it, and the crab is behind the captain.
  const Ref<Skeleton> foe = put("swordsman", {0, 0, 0.15f}, false),
                      before = put("sailor", {0.03f, 0, 0.08f}, true),
                      beside = put("sailor", {0.1f, 0, 0.08f}, true),
                      crab = put("crab", {0, 0, -0.06f}, false);
  foe->NearestTargArg = Hero::figure;
  Frames(20);
  auto opacityOf = [](const Skeleton& unit) { return unit.Owner().GetBelow<Renderer>()->opacity; };
  EXPECT_EQ(opacityOf(*foe), 1);
  EXPECT_EQ(opacityOf(*beside), 1);
  // Whoever is in the way is faded to less than half but not gone, so the player still knows that
  // he is there.
  for (const Ref<Skeleton>& unit : {before, crab}) {
    EXPECT_GT(opacityOf(*unit), 0);
    EXPECT_LT(opacityOf(*unit), 0.5f);
  }
  Leave();
}

// He has turned the view himself, and looks at the sea.
TEST_F(Walk, ASignLeadsToWhoeverIsAfterHimOutOfHisSight) {
  Land(ExploreLevelName::ThePirateCamp);
  const Vec3 here = Underfoot::On({0.09f, 0, 1.45f});
  Ref<Skeleton> foe =
      World::Copy(*Assets::Load<Template>("Ashore/fighters/swordsman"), Pose{here + Forward * 0.25f, {}})
          ->Get<Skeleton>();
  foe->DontMove = true;
  Explore::AllEnemOrAllay = {foe};
  // The sign is due only in the first case. In the second the foe is in sight, and in the third he
  // is not after the captain.
  const struct {
    float yaw;
    bool isAfterHim;
  } cases[] = {{180, true}, {0, true}, {180, false}};
  for (auto [yaw, isAfterHim] : cases) {
    foe->SetEnabled(isAfterHim);
    for (int frame = 0; frame < 60; ++frame) {
      // Target, place and view are set again before each frame, so that nothing the game does in
      // between can turn the view to the foe.
      foe->NearestTargArg = isAfterHim ? Hero::figure : nullptr;
      Hero::figure->SetPosition(here);
      ShoulderView::singleton->LookAlong(yaw);
      Frames(1);
    }
    EXPECT_EQ(!!World::Find("LastFoe"), yaw == 180 && isAfterHim) << yaw;
  }
  Leave();
}

// Of two who fight him the view turns to one. Whoever strikes from behind his back as he sees it is no hat
// alone.
TEST_F(Walk, NobodyWhoFightsHimHidesBehindHim) {
  constexpr float head = 0.06f;
  Land(ExploreLevelName::ThePirateCamp);
  const Vec3 here = Underfoot::On({0.09f, 0, 1.45f});
  Hero::figure->SetPosition(here);
  ShoulderView::singleton->LookAlong(0);
  auto stand = [&](const Vec3& way) {
    Ref<Skeleton> foe =
        World::Copy(*Assets::Load<Template>("Ashore/fighters/swordsman"), Pose{here + way, {}})
            ->Get<Skeleton>();
    foe->DontMove = true;
    foe->NearestTargArg = Hero::figure;
    return foe;
  };
  // One foe stands clearly to the right. The other is 0.07 ahead and only 0.016 aside, so the
  // captain's body would cover him in a view from straight behind.
  Ref<Skeleton> seen = stand({0.05f, 0, 0.03f}), hidden = stand({-0.016f, 0, 0.07f});
  Explore::AllEnemOrAllay = {seen, hidden};
  for (int frame = 0; frame < 60; ++frame) {
    Hero::health = Hero::Hale;
    Hero::figure->SetPosition(here);
    Frames(1);
  }
  auto heightOf = [](const Vec3& place) { return Camera::Main()->WorldToScreen(place).y; };
  // Both heights are taken on the screen. The foe's face has to come out above the top of the
  // captain's hat, and not merely beside it.
  const float hat = heightOf(here + Up * 0.071f), face = heightOf(hidden->Owner().Position() + Up * head);
  EXPECT_GT(face, hat);
  Leave();
}

// One after the other comes nearest, and he only stands and strikes.
TEST_F(Walk, BetweenFoesOnAllSidesTheViewDoesNotSwingToAndFro) {
  constexpr float away = 0.11f, nearest = 0.06f, chest = 0.03f;
  constexpr int second = 60;
  Land(ExploreLevelName::ThePirateCamp);
  const Vec3 here = Underfoot::On({0.09f, 0, 1.45f});
  Hero::figure->SetPosition(here);
  ShoulderView::singleton->LookAlong(0);
  for (int side = 0; side < 4; ++side) {
    Ref<Skeleton> foe =
        World::Copy(*Assets::Load<Template>("Ashore/fighters/swordsman"), Pose{here, {}})->Get<Skeleton>();
    foe->DontMove = true;
    foe->HP = 10000;
    Explore::AllEnemOrAllay.push_back(foe);
  }
  float least = 0, most = 0;
  InputFeed::Key('e', true);
  for (int frame = 0; frame < 6 * second; ++frame) {
    // The nearest foe changes once a second, in the order 0, 3, 2, 1, 0, 3. In the fourth second,
    // for example, 3 * 3 % 4 = 1.
    const int next = frame / second * 3 % 4;
    for (int side = 0; side < 4; ++side) {
      Skeleton& foe = *Explore::AllEnemOrAllay[static_cast<size_t>(side)];
      foe.NearestTargArg = Hero::figure;
      const float off = side == next ? nearest : away;
      // The four stand at 20, 110, 200 and 290 degrees around him, the nearest at 0.06 and the
      // others at 0.11.
      foe.Owner().SetPosition(here + Quat::Yaw(static_cast<float>(side) * 90 + 20) * Forward * off);
    }
    Hero::health = Hero::Hale;
    Hero::figure->SetPosition(here);
    Frames(1);
    // The view began at 0, which is also where both bounds start, so they span its whole swing as
    // signed angles.
    const float yaw = SignedDegrees(ShoulderView::singleton->Yaw());
    least = std::min(least, yaw);
    most = std::max(most, yaw);
    // In the first second the view may still be finding its place. Its swing is counted, but the
    // foe need not be in view yet.
    if (frame < second) continue;
    const Ref<Skeleton>& foe = Explore::AllEnemOrAllay[static_cast<size_t>(next)];
    ASSERT_TRUE(Camera::Main()->HasInView(foe->Owner().Position() + Up * chest, 0)) << frame;
  }
  InputFeed::Key('e', false);
  EXPECT_LT(most - least, 50);
  Leave();
}

// The planks on which he walks stay. Of a broken bridge its posts are left.
TEST_F(Walk, NoPostOfABridgeHidesHim) {
  constexpr float beside = 0.03f, beyond = 0.07f, belt = 0.04f;
  Land(ExploreLevelName::ThePirateCamp);
  for (int number : {0, 1, 3, 4, 5}) {
    // A bridge is found under one of two names, depending on whether it is whole. The names are
    // numbered like the list of bridges.
    Ref<Object> way = World::Find("Bridges_" + std::to_string(number));
    const bool isBroken = !way;
    if (isBroken) way = World::Find("BridgesBroken_" + std::to_string(number));
    const Rect& bridge = LandingGround::Bridges()[static_cast<size_t>(number)];
    const float right = bridge.Max().x - beside;
    // In the first three cases he has left the bridge and looks away from it, so its posts come
    // between him and the eye. In the last he stands on it.
    const struct {
      Vec2 place;
      float yaw;
      bool isOnIt;
    } cases[] = {{{right, bridge.Max().y + beyond}, 0, false},
                 {{right, bridge.Max().y + 0.005f}, 20, false},
                 {{right, bridge.min.y - 0.005f}, 200, false},
                 {{right, bridge.Center().y}, -30, true}};
    for (const auto& [place, yaw, isOnIt] : cases) {
      // Nobody can stand on a broken bridge.
      if (isOnIt && isBroken) continue;
      SCOPED_TRACE(testing::Message() << way->Name() << ", " << yaw);
      Hero::figure->SetPosition(Underfoot::On({place.x, 0, place.y}));
      ShoulderView::singleton->LookAlong(yaw);
      Frames(30);
      const Vec3 eye = Camera::Main()->Owner().Position(), middle = Hero::figure->Position() + Up * belt;
      const auto parts = way->GetAllBelow<MeshRenderer>();
      // Each part is judged alone: it may be left out or stay, as long as it does not cover his
      // belt.
      for (const Ref<MeshRenderer>& part : parts)
        EXPECT_FALSE(part->opacity > 0 && Hides(part->Owner(), eye, {&middle, 1})) << part->Owner().Name();
      // While he is on the bridge its first part must be fully shown, so leaving out the whole
      // bridge is no answer.
      EXPECT_TRUE(!isOnIt || parts[0]->opacity == 1);
    }
  }
  Leave();
}

// He steps back at it, so the eye has no room there. Nearer to him it would see nothing but his back.
TEST_F(Walk, WhateverIsAtHisBackTheViewKeepsItsDistance) {
  constexpr float least = 0.13f, head = 0.06f;
  Land(ExploreLevelName::TheSealOfDeath);
  const Vec3 meadow = Underfoot::On({0.05f, 0, 2.3f}), beforeGate = Underfoot::On({0.08f, 0, 4.08f});
  const struct {
    const char* thing;
    Vec3 feet;
    float behind;
  } cases[] = {{"bushes/line", meadow, 0.05f}, {"complexes/7", meadow, 0.103f}, {nullptr, beforeGate, 0}};
  // Where no thing is named, the gate of the landing itself is at his back, and nothing is put
  // there or taken away.
  for (const auto& [thing, feet, behind] : cases) {
    SCOPED_TRACE(thing ? thing : "the gate");
    Ref<Object> put;
    if (thing)
      put =
          World::Copy(*Assets::Load<Template>("Ashore/" + std::string(thing)), {feet + Forward * behind, {}});
    ShoulderView::singleton->LookAlong(180);
    // The view looks back along z, so stepping back takes him toward greater z, where the thing
    // was put.
    InputFeed::Key('s', true);
    float nearest = 1;
    for (int frame = 0; frame < 60; ++frame) {
      Hero::figure->SetPosition(feet);
      Frames(1);
      // The distance is measured to his head, and the least of 60 frames counts, so a view that
      // comes too near for one frame fails as well.
      nearest = std::min(nearest, (Camera::Main()->Owner().Position() - feet - Up * head).Length());
    }
    InputFeed::Key('s', false);
    EXPECT_GT(nearest, least);
    if (put) World::DestroyNow(put);
  }
  Leave();
}
