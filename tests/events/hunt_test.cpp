// The hunt for beasts.

#include "game/events/event_deep_sea.h"
#include "game/events/fight_offer.h"
#include "game/events/m_event_result_win.h"
#include "game/services/vandrelok_properties.h"
#include "game/world/point_on_map.h"
#include "tests/events/scripts_test.h"

namespace {

class Hunt : public ScriptsTest {
 protected:
  Hunt() {
    Profile().tutorialFinished = true;
    // The hunt has to be announced before the chart opens, so that its signs can be there from the
    // start.
    Announce("1.5.2030 8:0:0");
    OpenChart();
  }
  static void Announce(const char* start) {
    VandrelokProperties::Apply(
        {{"liveops_event_type", "2"}, {"liveops_event_start", start}, {"liveops_event_end", "1.5.2050"}});
  }
  // As the chart shows it a moment later.
  static std::string Sign() {
    Frames(2, 1);
    // The names are joined, so comparing with a single one also proves that no second beast has
    // its sign out.
    std::string signs;
    for (const PointOnMap& place : World::All<PointOnMap>())
      if (EventDeepSea::BeastAt(*place.MyEvent)) signs += place.MyEvent->ID;
    return signs;
  }
};

TEST_F(Hunt, ABeastHasItsSignInItsSeaUnlessItRests) {
  EXPECT_EQ(Sign(), "") << "he has no ship for it";
  Stow("ShipCorvette", 1);
  EXPECT_EQ(Sign(), "DeepSea_Kraken");
  EXPECT_EQ(EventDeepSea::singletone->monsterDiff, MonsterDifficulty::Low);
  Quarry::Of(Quarry::Monster::Kraken).Rest(false);
  EXPECT_EQ(Sign(), "");
  // Another sea has its own beast, and the rest of the Kraken does not hold back the Serpent. The
  // better ship raises the difficulty from Low to High.
  Profile().map.currentMapNumber = 1;
  Stow("ShipL2", 1);
  EXPECT_EQ(Sign(), "DeepSea_Serpent");
  EXPECT_EQ(EventDeepSea::singletone->monsterDiff, MonsterDifficulty::High);
  VandrelokProperties::liveopsEventType = 1;
  EXPECT_EQ(Sign(), "");
}

TEST_F(Hunt, WhoeverEntersItsSignGetsTheBeastWhoeverElseOffersAFight) {
  Stow("ShipCorvette", 1);
  ASSERT_EQ(Sign(), "DeepSea_Kraken");
  for (PointOnMap& place : World::All<PointOnMap>())
    if (EventDeepSea::BeastAt(*place.MyEvent)) NewGlobalMap::singletone->PutShipAt(place.mypos);
  Frames(10);
  auto raid = std::make_shared<NewEvent>();
  raid->SCR.push_back({.type = CommandTypes::Fight, .param_int = {0, 4, 100, 1, -1}});
  // A fight offer is laid in the way at the beast's sign. Entering must bring the beast and leave
  // the offer untaken.
  Events::Singletone->FightBAR.push_back(std::make_shared<FightOffer>(raid, 0, 4, 4));
  M_Event_ResultWin::singletone->AcceptBtnAct();  // the news of the hunt
  Frames(10);
  PointOnMap::OfShip()->Enter();
  while (Now::Map()) Frames(1);
  Frames(60);
  EXPECT_FALSE(Events::FightBarEventCurrent);
  // The low kraken matches the difficulty that the corvette gave.
  EXPECT_TRUE(World::Find("SYS_kraken_low"));
}

TEST_F(Hunt, ARestLastsTenMinutesOfAClockThatRunsOn) {
  const Quarry& kraken = Quarry::Of(Quarry::Monster::Kraken);
  const Date begun(2030, 5, 1, 12, 0, 0, Date::Kind::Utc);
  Clock::Set(begun);
  kraken.Rest(false);
  // After nine and a half minutes 30 seconds are left, and at ten none. A clock put back by an
  // hour ends the rest at once, where plain subtraction would leave 70 minutes.
  for (auto [now, left] : {std::pair{begun + TimeSpan::FromMinutes(9.5), 30},
                           {begun + TimeSpan::FromMinutes(10), 0},
                           {begun - TimeSpan::FromHours(1), 0}}) {
    Clock::Set(now);
    EXPECT_EQ(kraken.RestLeft(), TimeSpan::FromSeconds(left)) << now.Print();
  }
}

TEST_F(Hunt, EachHuntCountsAnew) {
  // The running hunt must be noticed before the kills are set, or its own beginning would wipe
  // them out. A later start then counts as another hunt and brings the 4 back to 0.
  Frames(2, 1);
  Profile().statistics.deepSeaEventDragonKilled = 4;
  Frames(2, 1);
  EXPECT_EQ(Profile().statistics.deepSeaEventDragonKilled, 4);
  Announce("1.5.2030 9:0:0");
  Frames(2, 1);
  EXPECT_EQ(Profile().statistics.deepSeaEventDragonKilled, 0);
}

}  // namespace
