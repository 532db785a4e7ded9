/*
 * Puts isles, icebergs and ships at measured places before the bow of a ship under way and reads
 * to which side the mate wants her turned. Places are worked out from where she lies at that
 * moment, so the order of sailing, placing and looking matters. The single cases cover distance,
 * side, neighbouring obstacles, prizes and a turn already begun; the last test steers by the cries
 * through many random fields.
 */
#include "game/ui/hud/land_ahead.h"

#include "engine/base/random.h"
#include "engine/base/time.h"
#include "engine/scene/template.h"
#include "game/events/events.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/ship_state.h"
#include "tests/control/helm_test.h"

namespace {

class LandAheadTest : public HelmTest {
 protected:
  // To whichever side the mate wants her turned.
  static std::string Cry() {
    // The mate gets twenty frames to look about. Names are joined, so a cry to both sides at once
    // would match no expected answer.
    Frames(20);
    std::string cry;
    for (const char* name : {"TurnLeft", "TurnRight"})
      if (World::Find(name)) cry += name;
    return cry;
  }
  // On the water, however she pitches.
  static Vec3 FromBow(float ahead, float toRight) {
    // Ahead is her negative z and right her negative x: ten ahead and two to the right is {-2, 0,
    // -10} before it is turned into the world.
    return Mine().Owner().ToWorld({-toRight, 0, -ahead}) * Vec3{1, 0, 1};
  }
};

}  // namespace

TEST_F(LandAheadTest, IsCriedWithTheSideThatLeadsClearOfIt) {
  Helm().OrderSails(100);
  Frames(600);
  EXPECT_EQ(Cry(), "");
  B_Core::MySelf->InitShipAsPlayer(0, {.SpounX = FromBow(4, 0).x, .SpounY = FromBow(4, 0).z});
  EXPECT_EQ(Cry(), "") << "a ship is no land";
  // The ship has to go before the isles come, so that the cries below are owed to land alone.
  ShipState::ClearShips();

  const Template& land = *Assets::Load<Template>("LocationsTemplates/isle-crown");
  // Sixty ahead is too far to matter, and seven to the left is passed without a turn. At ten
  // ahead, an isle two to one side sends her to the other.
  const struct {
    float ahead, toRight;
    const char* cry;
  } places[] = {{60, 0, ""}, {10, 2, "TurnLeft"}, {60, 0, ""}, {10, -2, "TurnRight"}, {10, -7, ""}};
  for (auto [ahead, toRight, cry] : places) {
    // She sails on between the passes, so each place is reckoned anew from her bow.
    Ref<Object> isle = World::Copy(land, Pose{FromBow(ahead, toRight), {}});
    EXPECT_EQ(Cry(), cry) << ahead << " ahead, " << toRight << " to the right";
    World::DestroyNow(*isle);
    Frames(320);  // by then he has forgotten to which side he has called her
  }
  World::Copy(land, Pose{FromBow(10, 0), {}});
  Helm().OrderSails(0);
  EXPECT_EQ(Cry(), "") << "she will stop";
}

TEST_F(LandAheadTest, IsCriedNoMoreAtAQuayWhereAPageStopsTheTime) {
  Helm().OrderSails(100);
  Frames(600);
  World::Copy(*Assets::Load<Template>("LocationsTemplates/isle-crown"), Pose{FromBow(10, 2), {}});
  ASSERT_EQ(Cry(), "TurnLeft");
  Events::InTown = true;
  // The isle still lies ahead, so the cry has to be taken back even though no scaled time passes
  // any more.
  Time::SetScale(0);
  EXPECT_EQ(Cry(), "");
}

// The floe lay to the right, and he was told to turn right, where there was more water behind it.
TEST_F(LandAheadTest, LeadsHerPastTheNearerEndOfAFloe) {
  Helm().OrderSails(100);
  Frames(720);
  auto put = [](const char* name, float scale, float ahead, float toRight) {
    World::Copy(*Assets::Load<Template>(name), Pose{FromBow(ahead, toRight), {}})
        ->SetLocalScale({scale, scale, scale});
  };
  put("LocationsTemplates/icebound-ship", 1.6f, 8, 1);
  put("LocationsTemplates/iceberg", 1.5f, 10.8f, -8);
  put("LocationsTemplates/iceberg", 1.3f, 14.2f, 8.7f);
  EXPECT_EQ(Cry(), "TurnLeft");
}

TEST_F(LandAheadTest, DoesNotLeadHerOntoTheNextRock) {
  Helm().OrderSails(100);
  Frames(720);
  const Template& land = *Assets::Load<Template>("LocationsTemplates/isle-crown");
  World::Copy(land, Pose{FromBow(8, -2), {}});
  // The first isle, a little to the left, would by itself send her right; the second closes that
  // side.
  World::Copy(land, Pose{FromBow(5, 8), {}});
  EXPECT_EQ(Cry(), "TurnLeft");
}

TEST_F(LandAheadTest, TurnsHerTowardWhomSheWantsToBoard) {
  Profile().topicsTold = -1;
  Helm().OrderSails(100);
  Frames(600);
  Vec3 place = FromBow(3, -7);
  Ref<ShipState> prize = StateOf(B_Core::MySelf->InitShipAsPlayer(
      *ShipListLoader::FindLast("Brig"), {.Flag = 105, .SpounX = place.x, .SpounY = place.z}));
  Frames(1);
  prize->parus_HP = 0;
  prize->RefreshDebuffs();
  Frames(1);
  // An isle two to the left would otherwise turn her right, but the prize lies seven to the left.
  World::Copy(*Assets::Load<Template>("LocationsTemplates/isle-crown"), Pose{FromBow(9, -2), {}});
  EXPECT_EQ(Cry(), "TurnLeft");
}

TEST_F(LandAheadTest, LeadsHerAroundTheNearerEndOfWhatHidesTheRing) {
  Profile().topicsTold = -1;
  Helm().OrderSails(100);
  Frames(600);
  Vec3 place = FromBow(15, 4);
  Ref<ShipState> prize = StateOf(B_Core::MySelf->InitShipAsPlayer(
      *ShipListLoader::FindLast("Brig"), {.Flag = 105, .SpounX = place.x, .SpounY = place.z}));
  Frames(1);
  prize->parus_HP = 0;
  prize->RefreshDebuffs();
  Frames(1);
  // The line to the prize passes 2.4 to the right at nine ahead (4 * 9 / 15), so the isle at 2.5
  // hides it. Its left end is the nearer one, although the prize itself lies to the right.
  World::Copy(*Assets::Load<Template>("LocationsTemplates/isle-crown"), Pose{FromBow(9, 2.5f), {}});
  EXPECT_EQ(Cry(), "TurnLeft");
}

TEST_F(LandAheadTest, CallsNobodyBackWhomTheMateHasJustTurned) {
  Helm().OrderSails(100);
  Frames(600);
  World::Copy(*Assets::Load<Template>("LocationsTemplates/isle-crown"), Pose{FromBow(8, 2), {}});
  // By its place this isle calls for a left turn; the advice given just before keeps her to the
  // right.
  LandAhead::Advise(LandAhead::Right);
  EXPECT_EQ(Cry(), "TurnRight");
}

TEST_F(LandAheadTest, LetsHerGoOnAsSheTurns) {
  Helm().OrderSails(100);
  Frames(600);
  NewControlling::setLeft_touch(true);
  Frames(90);
  // Whoever sails straight on is turned to the right there.
  World::Copy(*Assets::Load<Template>("LocationsTemplates/isle-crown"), Pose{FromBow(10, -2), {}});
  EXPECT_EQ(Cry(), "TurnLeft");
}

// A great ship among islets and icebergs, whose helmsman needs a moment for each order.
TEST_F(LandAheadTest, WhoeverDoesWhatIsCriedRunsOntoNothingAndHearsNoOtherSide) {
  // A look is six frames of a thirtieth of a second, so 0.2 seconds. A course thus lasts 80
  // seconds, soon is 8, and she has 4 to gather way.
  constexpr int courses = 60, obstacles = 90, looksInCourse = 400, aMoment = 2, soon = 40, gathersWay = 20;
  constexpr float farthest = 60, berth = 5, stopped = 0.25f;
  constexpr struct {
    const char* name;
    float radius, largest;
  } kinds[] = {{"isle-crown", 5, 1}, {"iceberg", 1.2f, 2.3f}, {"iceberg", 1.2f, 2.3f}};
  Random chance("courses");
  FittedShip::__Speed *= 2;
  Helm().OrderSails(100);
  Frames(900);
  const Vec3 start = Mine().Owner().Position();
  int cries = 0, changes = 0;
  for (int course = 0; course < courses; ++course) {
    SCOPED_TRACE(course);
    Ref<Object> field = Object::Create("field");
    // The start counts as taken with a radius of 9. With the berth of 5, an isle of radius 5 comes
    // no nearer to it than 19.
    List<std::pair<Vec3, float>> taken{{start, 9}};
    for (int i = 0; i < obstacles; ++i) {
      const auto& [name, radius, largest] = kinds[chance.Range(0, 3)];
      float scale = chance.Range(1.0f, largest), x = chance.Range(-farthest, farthest);
      Vec3 place = start + Vec3{x, 0, chance.Range(-farthest, farthest)};
      auto isNear = [&](const auto& other) {
        return (other.first - place).Length() < other.second + radius * scale + berth;
      };
      // A place too near to another is dropped and not drawn again, so a field may hold fewer than
      // ninety obstacles.
      if (std::ranges::any_of(taken, isNear)) continue;
      taken.push_back({place, radius * scale});
      // All land hangs below the field, so destroying that one object clears the course.
      Ref<Object> land =
          World::Copy(*Assets::Load<Template>(std::string("LocationsTemplates/") + name), field);
      land->SetPosition(place);
      land->SetLocalScale({scale, scale, scale});
    }
    Mine().Owner().SetPosition(start);
    NewGlobalMap::TurnShip(chance.Range(0.0f, 360.0f));
    int rudder = 0, heard = 0, heardFor = 0, last = 0, sinceCry = soon;
    for (int look = 0; look < looksInCourse; ++look) {
      Frames(6, 1 / 30.0);
      int cry = LandAhead::Cried();
      // The exchange stores the new cry and yields the one before. A changed cry starts at 0, so
      // the rudder follows on the third equal look in a row; silence counts likewise and puts it
      // amidships.
      heardFor = std::exchange(heard, cry) == cry ? heardFor + 1 : 0;
      if (heardFor >= aMoment) rudder = cry;
      NewControlling::setLeft_touch(rudder < 0);
      NewControlling::setRight_touch(rudder > 0);
      // Once she has gathered way, so low a speed means that she has run onto something.
      if (look > gathersWay) ASSERT_GT(Mine().Speed, stopped);
      ++sinceCry;
      if (cry == 0) continue;
      // A cry heard on the look before leaves sinceCry at 1 and is the same cry going on; only
      // after a gap is it counted anew.
      cries += sinceCry > 1;
      // The other side within forty looks of the last cry is a change of mind. As sinceCry begins
      // at soon, the first cry of a course is never one.
      changes += sinceCry < soon && cry != last;
      last = cry;
      sinceCry = 0;
    }
    World::DestroyNow(*field);
  }
  // More than thirty cries prove that the courses were hard enough to test anything; at most two
  // changes are allowed.
  EXPECT_GT(cries, courses / 2);
  EXPECT_LT(changes, courses / 20);
}
