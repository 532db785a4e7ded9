// What another captain of the room does to ships, and what of it is seen here. He is there without a game.

#include "engine/scene/template.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/core/map_scale.h"
#include "game/online/room_messages.h"
#include "game/online/room_ships.h"
#include "game/online/v_network.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/hazards/tornado.h"
#include "game/ships/ship.h"
#include "game/ships/telegraph.h"
#include "game/ui/v_profile.h"
#include "game/world/life/gates.h"
#include "game/world/weather_controller.h"
#include "tests/game_test.h"
#include "tests/online/captain.h"

namespace {

// Ann opens the room before the game joins it, which makes her the first there; the test of
// waterspouts rests on that. She takes the game's version, as another one can be a reason to
// refuse.
class Deeds : public GameTest {
 protected:
  // Below zero, as captains' ships are: RoomMessages reads even a captain's ship sent as 500 with
  // a negative number.
  static constexpr int AnnesShip = -77;

  Deeds() {
    Start();
    relay.Open();
    SavesManager::Profile()->playerName = "Ruth";
    V_profile::SendName();
    ann = std::make_unique<Captain>("Ann", V_Network::singletone->Version());
    ann->Create("Nassau");
    V_Network::singletone->JoinOrCreate("Nassau");
    Frames(60);
    AnneSails();
  }

  static void Say(Captain& captain, const RoomMessage& message) {
    captain.rooms.Send(RoomMessages::Write(message), RoomService::Delivery::Certain);
    Frames(1);
  }
  void AnneSays(const RoomMessage& message) { Say(*ann, message); }
  // Describes her ship and then gives its pose, 4 units from mine along x and in full health.
  // Called again, it puts her back there.
  void AnneSails() {
    ShipPlace where = RoomShips::PlaceOfMine();
    where.place += {4, 0, 0};
    AnneSays(ShipDescription{.UniqueID = AnnesShip,
                             .isCaptains = true,
                             .hullIndex = 3,
                             .where = where,
                             .FlagIndex = 10,
                             .FracIndex = 5,
                             .CaseColor = 2});
    AnneSays(ShipPose{.UniqueID = AnnesShip, .where = where, .case_HP = 100, .team_HP = 100});
    Frames(2);
  }
  static Ship& Mine() { return *B_Core::MyShip; }
  static Ship& Annes() { return *ShipState::Find(AnnesShip); }
  static int Scrolls() {
    return Profile().GetTowarCountUNIVERSAL(TowarListLoad::ID_Xp_point, SaveDataProfile::Hold);
  }

  PracticeRelay relay;
  // Declared after the relay, so that Ann goes before it does.
  std::unique_ptr<Captain> ann;
};

}  // namespace

TEST_F(Deeds, AVolleyHitsAsOftenAsWhereItWasFired) {
  VolleyFired volley{.UniqueID_from = AnnesShip,
                     .UniqueID_to = Mine().UniqueID,
                     .CanonTovarIndx = TowarListLoad::singletone->GetTypeByID("AmmoB02"),
                     .ZalpCount = 8};
  for (int hits : {0, 3, 8}) {
    int before = Mine().case_HP;
    // The precision is a percentage of the volley: 3 hits of 8 are sent as 37.5.
    volley.Precission = 100.0f * static_cast<float>(hits) / 8;
    AnneSays(volley);
    EXPECT_EQ(Annes().right.Hits(), hits);
    // Her pose is sent anew every few frames, to keep her in place while the shot flies.
    for (int i = 0; i < 20; ++i, Frames(10)) AnneSails();
    // The macro splits this at the comma into two comparisons: my hull has lost something exactly
    // when there were hits.
    EXPECT_EQ(Mine().case_HP<before, hits> 0);
  }

  Captain bert("Bert", V_Network::singletone->Version());
  bert.Join("Nassau");
  int before = Mine().case_HP;
  // The volley still has the precision of the last round, 100, so it would do harm if it were
  // taken from Bert.
  Say(bert, volley);
  Frames(120);
  EXPECT_EQ(Mine().case_HP, before) << "these are not his guns";
}

TEST_F(Deeds, MeteorsStrikeAsHardAsWhereTheyWereCalled) {
  for (const char* id : {"Artef_weak_5", "Artef_meteor"}) {
    const Tovar& goods = *FindTovar(TowarListLoad::singletone->Tovars, id);
    // She gets the goods in her first slot before she uses them; -1 leaves a slot empty.
    AnneSays(ShipPose{.UniqueID = AnnesShip,
                      .where = RoomShips::PlaceOfMine(),
                      .case_HP = 100,
                      .team_HP = 100,
                      .artefacts = {{goods._SysIndex, -1, -1, -1}}});
    AnneSays(ArtefactUsed{.WhoUseID = AnnesShip, .LotTargID = Mine().UniqueID});
    int harm = 0;
    for (const Telegraph& zone : World::All<Telegraph>())
      if (zone.WithDamage) harm = zone.DmgCase;
    EXPECT_EQ(harm, goods._damage_case) << id;
  }
}

TEST_F(Deeds, AGateIsKnownByItsPlaceOnTheMap) {
  Asset<Template> gates = Assets::Load<Template>("LocationsTemplates/gates");
  auto build = [&](float x) { return World::Copy(*gates, Pose{{x, 0, 0}, {}})->Get<Gates>(); };
  Ref<Gates> meant = build(20), other = build(22.1f);
  int sea = SavesManager::Profile()->map.currentMapNumber;
  // Slightly off on purpose: about 0.67 from the gate at 20 and 1.53 from the one at 22.1, so only
  // the nearer may open.
  Vec3 place = MapScale::OFFSET + Vec3{20.6f, 0, 0.3f};
  // The wrong sea comes first, since a gate already open could not show that this message was
  // ignored.
  AnneSays(GateOpened{sea + 1, place});
  EXPECT_FALSE(meant->Opened);
  AnneSays(GateOpened{sea, place});
  EXPECT_TRUE(meant->Opened);
  EXPECT_FALSE(other->Opened);
}

TEST_F(Deeds, WhoFightsBesideHerHasAPartOfHerExperience) {
  auto gain = [&](int worth) {
    int before = Scrolls();
    NewControlling::EnemyInAGR = B_Core::MyShip;
    AnneSays(ExperienceShared{worth});
    return Scrolls() - before;
  };
  // The pairs follow half the worth, rounded down and kept from 1 to 40: 7 gives 3, 1 and -5 still
  // give 1, and 1000 gives 40.
  for (auto [worth, part] : {std::pair{-5, 1}, {1, 1}, {3, 1}, {4, 2}, {7, 3}, {1000, 40}})
    EXPECT_EQ(gain(worth), part) << worth;
  ann->rooms.LeaveRoom();
}

TEST_F(Deeds, TheFirstInTheRoomSaysWhereWaterspoutsAre) {
  Ref<Tornado> spout = *World::All<Tornado>().begin();
  AnneSays(WaterspoutsMoved{{2, 3}});
  EXPECT_NEAR(spout->globalRootation, 2, 0.01f);
  Captain bert("Bert", V_Network::singletone->Version());
  bert.Join("Nassau");
  // Bert is not the first in the room, so the angle stays at Ann's 2 and does not become 1.
  Say(bert, WaterspoutsMoved{{1, 1}});
  EXPECT_NEAR(spout->globalRootation, 2, 0.01f);

  // It never forms over him.
  Vec3 place = Mine().Owner().Position() + MapScale::OFFSET;
  // With the distance set to my own, only the angle keeps the spout away. The message then names
  // my very angle, in radians, and must change nothing.
  spout->globalDistance = std::hypot(place.x, place.z);
  AnneSays(WaterspoutsMoved{{WrapDegrees(std::atan2(place.x, place.z) * RadToDeg) * DegToRad, 3}});
  EXPECT_NEAR(spout->globalRootation, 2, 0.01f);
}

TEST_F(Deeds, RainComesAndGoesForAll) {
  WeatherController::SetRain(false);
  float clear = WeatherController::WEA_PrecissinOffset;
  AnneSays(WeatherSet{true});
  EXPECT_TRUE(WeatherController::RAIN);
  EXPECT_LT(WeatherController::WEA_PrecissinOffset, clear);
  AnneSays(WeatherSet{false});
  EXPECT_FALSE(WeatherController::RAIN);
  // Compared exactly, so the end of rain must bring back the very same value and not one close to
  // it.
  EXPECT_EQ(WeatherController::WEA_PrecissinOffset, clear);
}
