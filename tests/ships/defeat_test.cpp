/*
 * Beats ships, towers, monsters and the player, and checks what follows: the wreck's end,
 * reputation, kill counts, scripts, loot, rewards and the player's rescue. A typical test builds a
 * victim, gives it loot, sinks it and compares the profile with numbers read beforehand. Loot
 * tables pass through one member of the fixture, to which the ships keep a pointer. Damage is
 * dealt first and frames are run afterwards, so the order of the two matters in nearly every test.
 */
#include "engine/data/preferences.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/template.h"
#include "game/catalogue/loot.h"
#include "game/control/auto_camera.h"
#include "game/control/v_camera.h"
#include "game/core/now.h"
#include "game/save/profile_news.h"
#include "game/ships/buoyancy.h"
#include "game/ships/pick_up.h"
#include "game/ships/spoils.h"
#include "game/world/new_global_map.h"
#include "tests/ships/battered_test.h"

namespace {

class Defeat : public BatteredTest {
 protected:
  static SaveDataStatistics& Statistics() { return Profile().statistics; }
  static int Reputation(int faction) { return Profile().fractions.fractionToPlayer[faction]; }
  // The first number of a hit is the hull's, and 9999 is meant to exceed it. The frame afterwards
  // gives the game one update in which to act on the loss.
  static void Sink(Ship& ship, bool byPlayer = true) {
    Hit(ship, {9999, 0, 0}, byPlayer);
    Frames(1);
  }
  static Ship& Tower(int guns, const char* kind, int faction = 106) {
    Ref<Ship> tower = Bare(guns, true);
    // A tower comes from Bare without a class, so its kind and parameters are set before Ready is
    // called.
    tower->Sys_config = kind;
    tower->ParamsLink = &Class(kind);
    Ready(tower).FracIndex = faction;
    return *tower;
  }
  static void WaitForRescue() {
    // Gives up without a failure after 340 steps of 0.05, which is 17 seconds. A test that depends
    // on the rescue has to check DEFEATED itself.
    for (int i = 0; i < 17 * 20 && Me().DEFEATED; ++i) Seconds(0.05);
    CloseChart();
    Frames(120);
  }

  // All but the last row are aboard.
  void Load(Ship& ship, Loot table) {
    // The table moves into the fixture because the ship keeps only a pointer to it. A second Load
    // therefore also changes what an earlier ship points to. The table needs at least one row,
    // since the flags number one fewer than the rows: three rows give two.
    loot = std::move(table);
    ship.LootLink = &loot;
    ship.LootSolver.assign(loot.TowarIndex.size() - 1, true);
  }

  Loot loot;
};

TEST_F(Defeat, AWreckGoesDownAndIsGoneAfterItsTime) {
  Ref<Ship> foe = Foe(), odd = Foe(8);
  ShipParams params = Class("Brig");
  // Both ships are hit at the start, but the hull with CaseIndex 8 is still there when the
  // ordinary one has gone. Its sinkin is moved on to 2.84 further down, so the test need not wait
  // for the rest.
  params.CaseIndex = 8;
  odd->ParamsLink = &params;
  Hit(*odd, {100, 0, 0});
  Sink(*foe);
  EXPECT_TRUE(foe->DEFEATED && !foe->MyMarker);
  Seconds(42);
  // Reading the position also proves that the wreck still exists after 42 seconds. One second
  // later it must be gone.
  EXPECT_LT(foe->Owner().Position().y, -0.5f);
  Seconds(1);
  EXPECT_FALSE(foe);
  EXPECT_TRUE(odd);
  odd->sinkin = 2.84f;
  Seconds(1);
  EXPECT_FALSE(odd);
}

TEST_F(Defeat, ACrewIsBeatenOnlyInAFightAndItsShipStaysAfloat) {
  Ship& foe = Foe(30);
  Hit(foe, {0, 0, 100}, true);
  Seconds(1);
  ASSERT_FALSE(Now::Fight());
  EXPECT_FALSE(foe.DEFEATED);

  // Out of a fight the lost crew did not count as a defeat. The same ship is now brought near the
  // player, without a second hit, and is beaten.
  foe.Owner().SetPosition(Beside(5, 0));
  Seconds(5);
  EXPECT_TRUE(foe.DEFEATED && foe.AlreadyLooted);
  EXPECT_EQ(foe.sinkin, 0);
  EXPECT_FALSE(foe.Get<Buoyancy>()->sink);

  // The beaten ship does not vanish from the surface when its hull goes too.
  Sink(foe);
  EXPECT_TRUE(foe.Get<Buoyancy>()->sink);
  // The ship was beaten twice, first by its crew and then by its hull, yet it is one kill.
  EXPECT_EQ(Statistics().kills, 1);
}

TEST_F(Defeat, AKillChangesWhatFactionsThink) {
  constexpr int own = 5;
  struct Case {
    int faction, sailsAs;
    bool byPlayer;
    int theirs, ours;
  };
  // Sinking a ship that sails as 106 costs 7 with faction 6 and wins 7 with the player's own. In
  // the second row the victim belongs to the player's faction, so both columns read the same entry
  // and show -14. The other rows change nothing: faction 1, a ship that sails as plain 6, and a
  // kill that is not the player's.
  for (Case c : {Case{6, 106, true, -7, 7},
                 {own, 205, true, -14, -14},
                 {1, 101, true, 0, 0},
                 {6, 6, true, 0, 0},
                 {6, 106, false, 0, 0}}) {
    SCOPED_TRACE(c.sailsAs);
    Ship& ship = Foe();
    ShipParams params = Class("Brig");
    params.Fraction = c.faction;
    ship.ParamsLink = &params;
    ship.FracIndex = c.sailsAs;
    Me().FracIndex = own;
    int theirs = Reputation(c.faction), ours = Reputation(own), kills = Statistics().kills;
    Sink(ship, c.byPlayer);
    // The sinking has already been counted, so this further call must not move the differences
    // below.
    ship.CountItQuest(true, true, true);
    EXPECT_EQ(Reputation(c.faction) - theirs, c.theirs);
    EXPECT_EQ(Reputation(own) - ours, c.ours);
    EXPECT_EQ(Statistics().kills - kills, c.byPlayer ? 1 : 0);
    // The ship points to params, which ends with this pass of the loop, so the ship has to go
    // first.
    World::DestroyNow(Ref<Object>(ship.Owner()));
  }
}

TEST_F(Defeat, NobodyTellsOfReputationThatIsLostAndWonAtOnce) {
  int judged = 0;
  ProfileNews::ReputationJudged.Add(&Me(), [&](int, int) { ++judged; });
  Me().FracIndex = 0;
  // The count is never reset, so the silent case comes first. Victim 0 is the player's own faction
  // here and brings no news, while victim 6 brings two judgements.
  for (int victim : {0, 6}) {
    Spoils::ChangeReputation(victim, false);
    EXPECT_EQ(judged, victim == 0 ? 0 : 2);
  }
}

TEST_F(Defeat, ScriptsHearOfAShipOnceWhoeverBeatsIt) {
  using enum CommandTypes;
  Events::SetAsset({{.ID = "Waves",
                     .SCR = {{.type = MultiPhaseSeaBattle,
                              .WAIT = true,
                              .param_int = List<int>(6),
                              .param_flo = {0, 0},
                              .waterMultiPhase = WaterMultiPhase{}},
                             {.type = IfBoardedInPreviousFight, .param_int = {2}, .param_int_save = 0},
                             {.type = IfDoneEnemyDestructions, .param_int = {-1, 4}, .param_int_save = 0}},
                     .ENABLE = 1}});
  Ship &sunk = Foe(8), &boarded = Foe(11), &tower = Tower(2, "SYS_fort_tow");
  // Ties each ship to the running event, whose steps are then read for the totals.
  for (Ship* ship : {&sunk, &boarded, &tower}) ship->InitedFromHere = Events::NewEventsList()[0];
  // This ship is counted as boarded before it is sunk with the others. Its sinking must not count
  // again, so the totals are three destroyed and one boarded, not four.
  boarded.CountItQuest(true, true, true);
  for (Ship* ship : {&sunk, &boarded, &tower}) Sink(*ship, false);
  Frames(5);
  List<CMD>& steps = Script("Waves").SCR;
  EXPECT_EQ(steps[0].waterMultiPhase->statistics[WaterFightCondiotonType::ShipsDestroid], 3);
  EXPECT_EQ(*steps[1].param_int_save, 1);
  EXPECT_EQ(*steps[2].param_int_save, 3);
}

TEST_F(Defeat, WhatWasAboardFloatsAroundTheWreck) {
  Ship& foe = Foe();
  Load(foe, {"", {-1, Goods("Rum"), Goods("Wine")}, {50, 10, 1}, {51, 11, 2}, {100, 99, 100}});
  // The 20 raises the 50 of type -1 to 60, which is 50 times 1.2, but leaves the ten of rum at
  // ten. Wine is in the last row, which Load keeps off the ship, so no pickup appears for it.
  ConfigPanel::__LootSearching = 20;
  Sink(foe);
  Frames(5);
  List<std::pair<int, int>> found;
  for (const Ref<Object>& pickup : PickUp::lst_go) {
    found.emplace_back(pickup->Get<PickUp>()->Type, pickup->Get<PickUp>()->Count);
    EXPECT_LT((pickup->Position() - foe.Owner().Position()).Length(), 1.1f);
  }
  EXPECT_EQ(found, (List<std::pair<int, int>>{{-1, 60}, {Goods("Rum"), 10}}));
}

TEST_F(Defeat, ATowerPaysThePlayerAtOnceAndOnlyOnce) {
  // The pass without the player comes first because the wine and the destroyed towers are compared
  // as totals, not as differences.
  for (bool byPlayer : {false, true}) {
    Ship& tower = Tower(2, "SYS_fort_tow");
    Load(tower, {"", {-2, Goods("Wine"), -1}, {5, 3, 1}, {6, 4, 2}, {50, 50, 50}});
    int gold = Profile().piastresAmount, reputation = Reputation(6);
    Sink(tower, byPlayer);
    // Further frames pass before the profile is read, so a payment repeated on each update would
    // show up.
    Frames(5);
    EXPECT_TRUE(tower.DEFEATED && !tower.MyMarker);
    EXPECT_EQ(Profile().piastresAmount - gold, byPlayer ? 65 : 0);
    EXPECT_EQ(InHold("Wine"), byPlayer ? 3 : 0);
    EXPECT_EQ(Reputation(6) - reputation, byPlayer ? -7 : 0);
    EXPECT_EQ(Statistics().towersDestroyed, byPlayer ? 1 : 0);
  }
}

TEST_F(Defeat, EachMonsterOfTheHuntHasItsReward) {
  struct Case {
    const char *kind, *timeout, *trophy;
    // A pointer to a member lets one loop set and read a different counter for each monster.
    int_z SaveDataStatistics::*kills;
    int before, trophies, gold, points;
  };
  using S = SaveDataStatistics;
  for (Case c :
       {Case{"SYS_kraken_low", "KrakenTimeout", "Krakens_eye", &S::deepSeaEventKrakenKilled, 0, 1, 1000, 5},
        {"SYS_dragon_high", "DragonTimeout", "Snake_skin_gold_event", &S::deepSeaEventDragonKilled, 3, 2,
         2100, 11},
        {"SYS_unicorn_medium", "SerpentTimeout", "Snake_skin", &S::deepSeaEventSerpentKilled, 20, 9, 2500,
         17}}) {
    SCOPED_TRACE(c.kind);
    Ship& host = Tower(0, c.kind, 500);
    Load(host, {"", {-1, -1}, {7, 7}, {8, 8}, {100, 100}});
    Statistics().*c.kills = c.before;
    int gold = Profile().piastresAmount, points = InHold("Xp_point");
    Sink(host);
    EXPECT_EQ(Statistics().*c.kills, c.before + 1);
    // The trophies are compared as a total in the hold, which works because each case has a trophy
    // of its own. Gold and points add up over the cases and need differences.
    EXPECT_EQ(InHold(c.trophy), c.trophies);
    EXPECT_EQ(Profile().piastresAmount - gold, c.gold);
    EXPECT_EQ(InHold("Xp_point") - points, c.points);
    // The end of the hunt is stored as a number in text form. Its kind has to survive the way
    // back, or a local time could pass for UTC.
    Date ended = Date::FromStored(std::stoll(Preferences::GetText(c.timeout)));
    EXPECT_EQ(ended.GetKind(), Date::Kind::Utc);
    EXPECT_NEAR((Clock::UtcNow() - ended).TotalSeconds(), 0, 1);
  }
  Sink(Tower(0, "SYS_crab", 500));
  // The three beasts of the hunt and the crab make four. None counts as a tower, although Tower
  // built them all.
  EXPECT_EQ(std::pair(Statistics().monstersKilled.Get(), Statistics().towersDestroyed.Get()),
            std::pair(4, 0));
}

// ---- the player

TEST_F(Defeat, ThePlayerLosesHisWaresAndThatIsSavedAtOnce) {
  constexpr int warehouse = 3;
  // The same nine goods lie in the hold and in a warehouse, to show that only the hold is emptied.
  for (int place : {0, warehouse}) Profile().AddTovarUNIVERSAL(Goods("Goods01"), 9, place, false, false);
  // One pickup belongs to the location and one does not. Only the first may outlast the defeat.
  for (bool ofLocation : {false, true}) B_Core::MySelf->Put_PickUp(Beside(2, 0), -1, 5, ofLocation, {});
  Object::Create("SYS_unicorn_high");
  int gold = Profile().piastresAmount, balls = InHold("AmmoB02");
  Sink(Me(), false);
  Frames(1);
  ASSERT_EQ(PickUp::lst_go.Count(), 1);
  EXPECT_TRUE(PickUp::lst_go[0]->Get<PickUp>()->spawnedFromLocation);
  EXPECT_EQ(NewGlobalMap::singletone->ShipPointVirtual,
            (Vec3{Profile().respawnPosX, 0, Profile().respawnPosY}));

  // The game restarts without waiting for the rescue, so the losses found afterwards must have
  // been saved at the defeat itself.
  Restart();
  Frames(5);
  EXPECT_FALSE(Me().DEFEATED);
  EXPECT_EQ(Statistics().lose, 1);
  EXPECT_EQ(std::tuple(InHold("Goods01"), InHold("AmmoB02"), Profile().piastresAmount.Get()),
            std::tuple(0, balls, gold));
  EXPECT_EQ(Profile().GetTowarCountUNIVERSAL("Goods01", warehouse), 9);
  EXPECT_EQ(Preferences::GetInt("SerpentWin"), 1);
}

TEST_F(Defeat, AGhostShipTakesNothing) {
  Profile().AddTovarUNIVERSAL(Goods("Goods01"), 9, 0, false, false);
  Foe().is_PlayerAI = true;
  Sink(Me(), false);
  EXPECT_EQ(std::pair(InHold("Goods01"), Profile().analitics.battlesWithGhost), std::pair(9, 1));
  // A second defeat, after the rescue, does take the goods. This shows that it was the ghost that
  // spared them the first time.
  WaitForRescue();
  Sink(Me(), false);
  EXPECT_EQ(InHold("Goods01"), 0);
}

TEST_F(Defeat, ThePlayerComesBackAfloatHoweverHeWasBeaten) {
  ShipParams odd = *Me().ParamsLink;
  odd.CaseIndex = 8;
  const ShipParams* usual = Me().ParamsLink;
  int defeats = 0;
  // The three ways to lose are by the hull, by the crew alone, and by the hull of a ship with
  // CaseIndex 8.
  for (auto [hit, params] :
       {std::pair{Pools{999, 999, 0}, usual}, {{0, 0, 999}, usual}, {{999, 0, 0}, &odd}}) {
    SCOPED_TRACE(hit);
    Ref<Ship> foe = Foe();
    Seconds(1);
    Me().ParamsLink = params;
    Me().Owner().SetPosition(Beside(0, 3));
    Me().FireFreq = 0;  // or poison would spare the last man
    Hit(Me(), hit, false, ShipDamageType::Poison);
    Frames(1);
    ASSERT_TRUE(Me().DEFEATED);
    // Set high after the defeat, so that the check below sees the rescue clear the timer and not
    // one that was zero all along.
    Me().PoisonTimer = 99;
    Seconds(14.5);
    // The player must not be rescued within 14.5 seconds, and the victor stays until then.
    // WaitForRescue allows up to 17 seconds more.
    ASSERT_TRUE(Me().DEFEATED && foe);
    WaitForRescue();
    // Puts the usual class back before the next pass, so that only the last case is played with
    // the odd one.
    Me().ParamsLink = usual;

    EXPECT_FALSE(foe || Me().DEFEATED || Me().WasDestroyed || Me().FireOnShip || Me().PoisonTimer > 0);
    EXPECT_GE(Me().case_HP, Me().Max_HP_case / 5);
    EXPECT_EQ(Me().team_HP.Get(), Me().Max_HP_team.Get());
    EXPECT_NEAR(Me().Owner().Position().y, 0, 0.2f);
    EXPECT_GT(Me().Owner().UpAxis().y, 0.97f);
    EXPECT_LT((Auto_camera::MidPointSmooth - Me().Owner().Position()).Length(), 0.5f);
    EXPECT_EQ(Statistics().lose, ++defeats);
  }
}

}  // namespace
