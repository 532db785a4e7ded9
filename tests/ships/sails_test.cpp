/*
 * Checks how sails, ropes, arms and paint look after a given order, and that the hull templates
 * hold the lists that are read by number. Yard launches a ship and disables her Ship component, so
 * that her sails stay as a test sets them through sailsController. Basic sails and junk panels
 * answer SetSails at once, while the black ship's sails can take time, which is why Order also
 * runs frames. The template checks read the templates without launching anything.
 */
#include "engine/picture/camera.h"
#include "engine/picture/line_renderer.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/template.h"
#include "game/ships/junk_sails.h"
#include "game/ships/rank13_sail.h"
#include "game/ships/rank13_ship.h"
#include "game/ships/sails_grim_reaper.h"
#include "game/ships/ship.h"
#include "tests/ships/fleet_test.h"

namespace {

// Hull numbers count from one, as in the template names Ships/Rank1 to Ships/Rank16; Launch takes
// one off because InitShipAsPlayer counts from zero.
constexpr int Hulls = 16, Junk = 6, BlackShip = 13;

class Yard : public FleetTest {
 protected:
  // The ship lies still, and shows what she is told to.
  static Ship& Launch(int number) {
    B_Core::MySelf->InitShipAsPlayer(number - 1,
                                     {.SpounX = 30 + 3.0f * static_cast<float>(number), .TargetSpped = 1});
    Frames(2);
    B_Core::LastSpounedShip->SetEnabled(false);
    return *B_Core::LastSpounedShip;
  }
  static void Order(Ship& ship, float wanted, float set, int frames) {
    ship.Ship_TargetSpeed = wanted;
    ship.sailsController->SetSails(set);
    Frames(frames);
  }
};

TEST_F(Yard, BasicSailsKeepATenthOfTheirCanvas) {
  Ship &ship = Launch(4), &sister = Launch(4);
  // The offset is -0.85 * (1 - set), with set held at 0.1 or more: half sail gives -0.425, and
  // both 0.1 and 0 give -0.765. The sister's zero shows that the offset belongs to one ship and
  // not to her class.
  for (auto [set, offset] : {std::pair{1.0f, 0.0f}, {0.5f, -0.425f}, {0.1f, -0.765f}, {0.0f, -0.765f}}) {
    ship.sailsController->SetSails(set);
    EXPECT_NEAR(ship.ParusesModel->LookOf().GetColor("_offset").g, offset, 1e-5f) << set;
    EXPECT_TRUE(ship.sailsController->WindAllowed());
  }
  EXPECT_EQ(sister.ParusesModel->LookOf().GetColor("_offset").g, 0);
}

TEST_F(Yard, AJunksPanelsSlideBetweenTheirPosesAndFlutterOnlyWhenSet) {
  Ship& junk = Launch(Junk);
  ASSERT_TRUE(junk.IsJunk());
  const JunkSails& rig = *junk.Owner().GetBelow<JunkSails>();
  for (auto [set, flutters] :
       {std::pair{0.0f, false}, {0.25f, false}, {0.96f, false}, {0.97f, true}, {1.0f, true}}) {
    // 0.25 puts a panel a quarter of the way up from its furled place. The flutter begins between
    // 0.96 and 0.97, just before the panels are fully up.
    junk.sailsController->SetSails(set);
    EXPECT_EQ(junk.sailsController->WindAllowed(), flutters) << set;
    for (int i = 0; i < junk.ParusJunk.Count(); ++i) {
      Vec3 up = rig.ParusJunkStartPos[i]->LocalPosition(), down = rig.ParusJunkFinPos[i]->LocalPosition();
      EXPECT_GT(up.y, down.y);
      EXPECT_LT((junk.ParusJunk[i]->LocalPosition() - Lerp(down, up, set)).Length(), 1e-5f);
    }
  }
}

TEST_F(Yard, TheBlackShipTakesTenSecondsAndTurnsBackOnTheWay) {
  Ship& ship = Launch(BlackShip);
  const Rank13Ship& rig = *ship.Owner().GetBelow<Rank13Ship>();
  const Rank13Sail &course = *rig.allSails[0], &topsail = *rig.BattleSails[0];

  // At 60 frames a second 240 frames are four seconds, four tenths of the way down, so the course
  // stands at 0.6. An order of 0.5 furls the course and leaves the topsail at 1; an order of 0
  // takes both down.
  Order(ship, 0.5f, 0.9f, 240);
  EXPECT_NEAR(course.currentStatus, 0.6f, 0.01f);
  EXPECT_EQ(topsail.currentStatus, 1);
  Order(ship, 0, 0.8f, 120);
  EXPECT_NEAR(course.currentStatus, 0.4f, 0.01f);
  EXPECT_NEAR(topsail.currentStatus, 0.8f, 0.01f);
  // The order turns round before the course is furled: 0.4 and three more seconds make 0.7, while
  // the topsail needs just two seconds from 0.8 and is set.
  Order(ship, 1, 0.7f, 180);
  EXPECT_NEAR(course.currentStatus, 0.7f, 0.01f);
  EXPECT_EQ(topsail.Status, Rank13Sail::SailStatus::Set);
  Order(ship, 0.3f, 0.7f, 1);
  EXPECT_EQ(rig.CurrentSailSetting(), Rank13Ship::SailSetting::Full) << "only the three settings are orders";
}

TEST_F(Yard, TheBlackShipsRopesFollowSailsThatAreFurledAtOnce) {
  Ship& ship = Launch(BlackShip);
  const Rank13Sail& course = *ship.Owner().GetBelow<Rank13Sail>();
  const LineRenderer& sheet = *ship.Owner().GetBelow<LineRenderer>();
  // Rope points are local to the rope, so its end is taken to world space before it is compared
  // with the sail's first child.
  auto gap = [&] {
    return (sheet.Owner().ToWorld(sheet.points[0]) - course.SailFull->Owner().Child(0)->Position()).Length();
  };

  ship.Ship_TargetSpeed = 0;
  ship.Owner().GetBelow<Sails_GrimReaper>()->SetSails(0);
  Frames(1);
  EXPECT_EQ(course.SailFull->Owner().LocalScale(), Lerp(course.FurledScale, course.FullScale, 0.0f));
  EXPECT_LT(gap(), 1e-4f);
  Order(ship, 1, 1, 1);
  EXPECT_EQ(course.currentStatus, 1);
  EXPECT_LT(gap(), 1e-4f);
}

TEST_F(Yard, RopesRunBetweenNamedPointsAndSag) {
  Ref<Object> model = Object::Create("model");
  model->Add<Rank13Ship>()->lineRendererTemplate = Assets::Load<Template>("Ships/parts/rope");
  // Of the names given here just b has its Line_b, so one rope is made. Its twelve points end at x
  // = 10, and point 5, next to the middle, hangs 1.5 below the ends.
  Object::Create("LineS_a_b_nowhere", model);
  Object::Create("Line_b", Object::Create("yard", model))->SetPosition({10, 0, 0});
  Frames(2);
  auto ropes = model->GetAllBelow<LineRenderer>();
  ASSERT_EQ(ropes.size(), 1u);
  const List<Vec3>& points = ropes[0]->points;
  ASSERT_EQ(points.Count(), 12);
  EXPECT_NEAR(points[11].x, 10, 1e-4f);
  EXPECT_NEAR(points[5].y, -1.5f, 0.02f);
}

TEST_F(Yard, EveryRigWearsArmsAndKeepsThemWhenItIsTorn) {
  for (int number : {2, Junk, BlackShip}) {
    Ship& ship = Launch(number);
    // Arms count from zero and their files from one, so 3 is Herb4. -1 keeps the arms she has,
    // while the unknown 77 falls back to Herb1.
    ship.SetHerb(3);
    ship.SetHerb(-1);
    ship.SetSailsTextureAndMaterial(ship.GetHerbTexture(), ship.ParusesDamage[2]);
    for (const Ref<MeshRenderer>& canvas : ship.ParusesModel->Owner().GetAllBelow<MeshRenderer>()) {
      EXPECT_EQ(canvas->LookOf().GetTexture("_DetailAlbedoMap"), Assets::Load<Texture>("Herbs/Herb4"));
      EXPECT_EQ(canvas->LookOf().path, "sail-rags");
    }
    ship.SetHerb(77);
    EXPECT_EQ(ship.GetHerbTexture(), Assets::Load<Texture>("Herbs/Herb1"))
        << "unknown arms leave the sail bare";
  }
}

TEST_F(Yard, AShipWearsThePaintThatItsNumberSays) {
  Ship& ship = *World::Copy(*Assets::Load<Template>("Ships/Rank3"))->Get<Ship>();
  ship.SetEnabled(false);
  // -1 and 9 come after 1 and must leave paint 1 on. The look is compared by address: the parts
  // have to share the listed material and not wear a copy.
  for (auto [wish, worn] : {std::pair{0, 0}, {1, 1}, {-1, 1}, {9, 1}, {2, 2}}) {
    ship.SetCaseColor(wish);
    EXPECT_EQ(ship.CaseColor, worn);
    for (const Ref<MeshRenderer>& part : ship.PaintParts)
      EXPECT_EQ(&part->LookOf(), B_Core::MySelf->Ship_Cases_Mtrl[worn].Get()) << wish;
  }
}

// Lists that code reads by number, and sides that must not be mixed up.
TEST(Templates, GiveEveryHullWhatTheRulesCountOn) {
  for (int number = 1; number <= Hulls; ++number) {
    SCOPED_TRACE(number);
    const Ship& ship = *Assets::Load<Template>("Ships/Rank" + std::to_string(number))->Root().Get<Ship>();
    EXPECT_EQ(ship.CaseIndex, number);
    EXPECT_TRUE(ship.sailsController && ship.Wheel && ship.MapFP && ship.MapPointFP && ship.Deck);
    EXPECT_EQ(ship.ArtefactPlacingGO->ChildCount(), ship.ArtefactsLimit);
    EXPECT_EQ(ship.Damages.Count(), 6);
    EXPECT_EQ(ship.DamagesDeck.Count(), 6);
    EXPECT_EQ(ship.LeftRightDamageCamera.Count(), 12);

    int guns = ship.MyShootPoints->ChildCount();
    // The first half of these points lies on +x: of ten guns, 0 to 4. ShootPoint and Canons below
    // run the other way, with 0 to 2 on -x.
    for (int i = 0; i < guns; ++i) EXPECT_EQ(ship.MyShootPoints->Child(i)->Position().x > 0, i < guns / 2);
    for (int i = 0; i < 6; ++i) {
      float left = i < 3 ? -1.0f : 1.0f;
      EXPECT_GT(ship.ShootPoint[i]->Position().x * left, 0);
      EXPECT_NEAR(ship.Canons[i]->RightAxis().x, left, 1e-3f) << "it recoils inboard";
      EXPECT_NEAR(ship.Canons[i]->ForwardAxis().y, 1, 1e-3f) << "it turns about the upright";
    }
    for (int i = 0; i < 4; ++i)
      EXPECT_EQ(ship.LeftRightDamageCamera[i]->Owner().Position() * (Vec3{-1, 1, 1}),
                ship.LeftRightDamageCamera[i + 4]->Owner().Position());
  }
}

}  // namespace
