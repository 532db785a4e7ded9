/*
 * Sends three ghost ships out on the chart through a small script, then meets, beats, flees or
 * ignores them and checks what remains of them, of the gold and of the script. Await opens the
 * chart and gives the ghosts time to come; Meet puts the captain on a ghost's sign, enters it and
 * hands back the enemy ship, which a test sinks by setting its case_HP to 0. Much of it runs over
 * frames, so the checks come after a fixed number of them. Where captains are made by a replaced
 * function, the usual one has to be put back.
 */
#include "game/control/new_controlling.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/core/now.h"
#include "game/core/utc_time.h"
#include "game/events/m_event_result_win.h"
#include "game/events/map_ship_ghost.h"
#include "game/services/vds_client.h"
#include "game/ships/player_ship_config.h"
#include "game/ships/ship_list_loader.h"
#include "game/town/town_detector.h"
#include "game/ui/in_front.h"
#include "game/ui/v_ui_sign.h"
#include "game/world/point_on_map.h"
#include "tests/events/scripts_test.h"

// Other captains on the chart, from their coming to the last victory.

namespace {

constexpr const char* Lines = "GhostShips\n  ghosts-rest\n  ghosts-come\n  ghosts 3\n  ghosts-leave\n";

class GhostShips : public ScriptsTest {
 protected:
  GhostShips() {
    Read(Lines);
    Profile().analitics.battlesStarted = 20;
  }

  static List<Ref<MapShipGhost>> Afloat() {
    List<Ref<MapShipGhost>> ghosts;
    for (MapShipGhost& ghost : World::All<MapShipGhost>(Among::All)) ghosts.push_back(&ghost);
    return ghosts;
  }
  // A set would merge two ghosts of one name, so comparing it with an expected set also shows that
  // the right one has gone.
  static std::set<std::string> Names() {
    std::set<std::string> names;
    for (const Ref<MapShipGhost>& ghost : Afloat()) names.insert(ghost->ship.playerName);
    return names;
  }
  static void Await() {
    OpenChart();
    Frames(60 * 4);
  }
  // As he does it on the chart. Gives her ship.
  static Ref<ShipState> Meet(const Ref<MapShipGhost>& ghost) {
    // Of the last one.
    while (Now::Result()) M_Event_ResultWin::singletone->AcceptBtnAct();
    // A test may call this from the chart or from the midst of a fight, so the chart is opened
    // only when it is not there yet.
    if (!Now::Map()) OpenChart();
    PointOnMap& sign = *ghost->Get<PointOnMap>();
    NewGlobalMap::singletone->PutShipAt(sign.mypos);
    Frames(10);
    sign.Enter();
    while (Now::Map()) Frames(1);
    Frames(60);
    // She explains herself to whoever has never met one.
    M_Event_ResultWin::singletone->AcceptBtnAct();
    // Holds only until another ship is launched, so callers take the enemy before they add one.
    return StateOf(B_Core::LastSpounedShip);
  }
  static int Gold() { return Profile().piastresAmount; }
};

}  // namespace

TEST_F(GhostShips, AreBeatenOneByOneAndPayOnceEach) {
  Await();
  ASSERT_EQ(Afloat().Count(), 3);
  std::set<std::string> names = Names();

  // Her own ship decides, whoever else is about, and wherever he has drifted meanwhile.
  Ref<MapShipGhost> first = Afloat()[0];
  names.erase(first->ship.playerName);
  int gold = Gold();
  Ref<ShipState> enemy = Meet(first);
  EXPECT_EQ(enemy->MultiplayerName, first->ship.playerName);
  // A second computer-steered ship comes after the enemy and is thus the last one launched; the
  // victory must still belong to the ghost that was met.
  B_Core::MySelf->InitShipAsPlayer(*ShipListLoader::Find("Brig"),
                                   {.Flag = 105, .SpounX = Mine().Owner().Position().x + 6, .isAI = true});
  Mine().Owner().SetPosition(Mine().Owner().Position() + Right * 60);
  enemy->case_HP = 0;
  Frames(2);
  int paid = Gold() - gold;
  // The reward lies from the minimum up to, but not including, the maximum.
  EXPECT_GE(paid, NimbusRemoteSettings::ghostShipsCoinRewardMin);
  EXPECT_LT(paid, NimbusRemoteSettings::ghostShipsCoinRewardMax);
  EXPECT_EQ(Names(), names);

  // The power fails before he has read a word.
  scripts = {};
  // The scripts are copied and set back to their first step before the restart, so the victory
  // cannot hang on how far a script had come. Gold and names must then be as they were: the reward
  // neither lost nor paid again, and the beaten ghost not back.
  for (const auto& script : Events::NewEventsList()) scripts.push_back(script->Copy());
  for (NewEvent& script : scripts) script.MoveTo(0);
  Frames(90);
  Restart();
  while (V_blackScreen::singletone->Owner().IsActive()) Frames(1);
  OpenChart();
  Frames(5);
  EXPECT_EQ(Gold(), gold + paid);
  EXPECT_EQ(Names(), names);

  while (!Afloat().empty()) {
    enemy = Meet(Afloat()[0]);
    enemy->case_HP = 0;
    Frames(60);
  }
  // The others rest, and are not kept from coming by a clock that was ahead.
  ShipState::ClearShips();
  Await();
  EXPECT_TRUE(Afloat().empty());
  // The time of the last coming now lies about three days ahead. If the rest were simply reckoned
  // from it, it would last days longer; instead three new ghosts come with the next chart.
  Profile().lastTimeGhostShipsGenerate += TimeSpan::FromDays(3);
  CloseChart();
  Await();
  EXPECT_EQ(Afloat().Count(), 3);
}

TEST_F(GhostShips, StayUntilSheIsBeatenAndPayNobodyWhoHidesInAHarbour) {
  Await();
  Ref<MapShipGhost> ghost = Afloat()[0];
  int gold = Gold();
  Meet(ghost);
  OpenChart();
  EXPECT_EQ(Afloat().Count(), 3) << "he has left the fight";
  // Leaving by the chart kept all three, so the same ghost can be met again. Entering a harbour
  // out of the fight removes her, yet pays nothing.
  Meet(ghost);
  TownDetector::SysEnterTown(Events::NewEventsList()[Events::GetEventIndex("Mothers_CAP")], 0);
  Frames(5);
  EXPECT_EQ(Afloat().Count(), 2);
  EXPECT_EQ(Gold(), gold);
}

TEST_F(GhostShips, TheirPayIsToldWhenHeHasClosedHisWindow) {
  Await();
  Meet(Afloat()[0])->case_HP = 0;
  Ref<Object> window = Object::Create("Crew");
  window->Add<InFront>();
  // The window is held open for 720 frames to show that the result waits for it and is not merely
  // late; once it is gone, 120 frames are enough.
  Frames(60 * 12);
  EXPECT_FALSE(Now::Result());
  World::Destroy(window);
  Frames(60 * 2);
  EXPECT_TRUE(Now::Result());
}

TEST_F(GhostShips, NobodyCrossesTheSeaWhileTheClockStandsStill) {
  Await();
  Vec3 place = Afloat()[0]->Owner().Position();
  CloseChart();
  OpenChart();
  EXPECT_EQ(Afloat()[0]->Owner().Position(), place);
  CloseChart();
  // Closing and opening the chart does not move a ghost by itself; a new date does.
  Profile().map.IncreaseDate();
  OpenChart();
  EXPECT_NE(Afloat()[0]->Owner().Position(), place);
}

TEST_F(GhostShips, WhoeverIsChosenIsMetThoughAnotherIsNearToo) {
  Await();
  Ref<MapShipGhost> chosen = Afloat()[1], other = Afloat()[0];
  // The chosen ghost lies a hair within reach and the other one close by, so both could be entered
  // from where the ship is.
  constexpr float beside = 0.04f, atTheEdge = PointOnMap::Reach - 0.001f;
  // The ghost's body and the point of her sign are kept apart, and both must move, or she would be
  // seen in one place and entered in another.
  auto put = [](const MapShipGhost& ghost, float east) {
    Vec3 ship = NewGlobalMap::singletone->ShipPointVirtual;
    ghost.Owner().SetPosition(ship + Right * east);
    ghost.Get<PointOnMap>()->mypos = {ship.x + east, ship.z};
  };
  put(*other, beside);
  put(*chosen, atTheEdge);
  Frames(2);
  chosen->Get<PointOnMap>()->Enter();
  while (Now::Map()) Frames(1);
  Frames(60);
  EXPECT_EQ(StateOf(B_Core::LastSpounedShip)->MultiplayerName, chosen->ship.playerName);
}

// She may lie where his way ends, and then fights nobody who has not asked for it.
TEST_F(GhostShips, OnlyWhomHeHasSoughtIsMetAtTheEndOfHisWay) {
  Await();
  NewGlobalMap& map = *NewGlobalMap::singletone;
  MapShipGhost& ghost = *Afloat()[0];
  PointOnMap& sign = *ghost.Get<PointOnMap>();
  const Vec3 from = map.ShipPointVirtual;
  const Vec2 elsewhere = sign.mypos, goal{from.x + 0.15f, from.z};
  auto put = [&](Vec2 place) {
    ghost.Owner().SetPosition({place.x, 0, place.y});
    sign.mypos = place;
  };
  for (bool isSought : {false, true}) {
    SCOPED_TRACE(isSought);
    map.PutShipAt({from.x, from.z});
    // What lies at the goal when the course is set decides whether she is sought. In the first
    // round she is still elsewhere and moves there only afterwards; in the second she is there
    // already.
    put(isSought ? goal : elsewhere);
    map.ShipGotoCoords(goal.x, goal.y);
    put(goal);
    Frames(2);
    ASSERT_TRUE(NewGlobalMap::IsSailing());
    while (!sign.ClickHighlight->IsActive()) Frames(1);
    // Pressing the sign of a ghost he did not set out for must leave his course and its target as
    // they were.
    if (!isSought) sign.Get<V_UI_button>()->ActClick();
    ASSERT_TRUE(NewGlobalMap::MapTargetShowed) << "he was still pressing something else";
    while (NewGlobalMap::IsSailing()) Frames(1);
    // The target mark goes when the voyage ends in a meeting, and stays when he merely arrives
    // beside her.
    ASSERT_EQ(NewGlobalMap::MapTargetShowed, !isSought);
  }
}

TEST_F(GhostShips, SailNoFartherWhileHeReads) {
  Await();
  NewGlobalMap& map = *NewGlobalMap::singletone;
  map.ShipGotoCoords(map.ShipPointVirtual.x + 0.5f, map.ShipPointVirtual.z);
  Frames(2);
  ASSERT_TRUE(NewGlobalMap::IsSailing());
  Object::Create("Page")->Add<InFront>();
  const Vec3 place = Afloat()[0]->Owner().Position();
  // Long enough for a ghost to have moved visibly, had the open page not held her.
  Frames(60 * 80);
  EXPECT_EQ(Afloat()[0]->Owner().Position(), place);
}

TEST_F(GhostShips, ABadArchiveEndsNothingForGood) {
  // Kept to be put back below, since the replacement would otherwise stay for whatever runs next.
  // The checks in between are EXPECTs, which let the test go on to that point even when one fails.
  auto usual = VDSClient::MakeCaptains;
  // Ships that no player can have: there is nobody to fight, and so it is over.
  VDSClient::MakeCaptains = [](int) {
    return VDSClient::Captains{
        {"a", "{"}, {"b", "{}"}, {"c", R"({"shipTovarIndex":2,"Base_Shoot_count":1000000})"}};
  };
  Await();
  EXPECT_TRUE(Afloat().empty());
  EXPECT_EQ(Script("GhostShips").ENABLE, 0);
  // An empty answer is a failure: the next chart asks again.
  Profile().lastTimeGhostShipsGenerate = {};
  VDSClient::MakeCaptains = [](int) { return VDSClient::Captains(); };
  CloseChart();
  Await();
  VDSClient::MakeCaptains = usual;
  CloseChart();
  Await();
  EXPECT_EQ(Afloat().Count(), 3);
}

TEST_F(GhostShips, AreAsStrongAsTheySay) {
  PlayerShipConfig own;
  // He has signed long ago, when every sign was let through.
  Profile().playerName = "<color=red>Bob{0} #1";
  own.FillFromCurrentShip(false);
  EXPECT_FALSE(FaultOf(own)) << FaultOf(own);
  EXPECT_EQ(PlayerShipConfig::CreateFromJson(own.SaveToJsonString()).SaveToJsonString(),
            own.SaveToJsonString());
  // Nobody has bought his first boat to meet him with her.
  PlayerShipConfig boat = own;
  // The weak boat is saved, but the strengths below are measured against his own ship, so she must
  // not draw the captains down to her level.
  boat.Max_HP_case /= 10;
  boat.SaveToJsonFile("");
  for (int wave = 0; wave < 30; ++wave) {
    List<float> strengths;
    for (const auto& [id, text] : VDSClient::MakeCaptains(3)) {
      PlayerShipConfig ship = PlayerShipConfig::CreateFromJson(text);
      EXPECT_FALSE(FaultOf(ship)) << FaultOf(ship);
      strengths.push_back(ship.StrengthNextTo(own));
    }
    // Sorted, because the order in which captains are made says nothing of their strength. Each
    // wave needs one clearly weaker, one within 0.05 of his own and one clearly stronger.
    std::ranges::sort(strengths);
    EXPECT_LT(strengths[0], 0.85f);
    EXPECT_NEAR(strengths[1], 1, 0.05f);
    EXPECT_GT(strengths[2], 1.15f);
  }
}
