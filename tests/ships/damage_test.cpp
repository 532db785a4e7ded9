/*
 * Tests how hits change a ship's hull, sails and crew, and what follows from it. Most tests set
 * the pools, deal blows through Hit and read the pools back, always in the order hull, sails,
 * crew. The middle part covers the men lost, fire and poison, which need many trials or many
 * frames. Then come collisions, delivered as contacts by Touch, and last what the player sees:
 * wreckage, figures on deck and rising numbers.
 */
#include "engine/physics/contact.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/picture/particles.h"
#include "engine/scene/template.h"
#include "game/control/v_camera.h"
#include "game/events/journal.h"
#include "game/save/achievement.h"
#include "game/ships/pfx_officers.h"
#include "game/ui/v_ui_popup_text.h"
#include "tests/ships/battered_test.h"

namespace {

using Damage = BatteredTest;
using enum ShipDamageType;

TEST_F(Damage, DefencesComeOffEachHitAndNeverHeal) {
  Ship& foe = Foe();
  foe.DefenceCase = 3;
  foe.DefenceParus = 9;
  foe.DefenceTeam = -2;
  Hit(foe, {200, 4, 4});
  // Each defence is taken from its own part: the hull loses 200 - 3, the sails nothing as 4 is
  // less than 9, and the crew 4 + 2, since a negative defence adds to the blow. The hull may go
  // below zero, and Hit alone does not mark her as defeated.
  EXPECT_EQ(PoolsOf(foe), (Pools{-97, 100, 94}));
  EXPECT_FALSE(foe.DEFEATED || foe.lastHitedBy);

  ConfigPanel::__Def_case = 4;
  Hit(Me(), {7, 3, -10}, true);
  // The panel's defence of 4 helps the hull alone: 7 - 4 = 3. A blow of -10 to the crew does not
  // heal.
  EXPECT_EQ(PoolsOf(Me()), (Pools{597, 497, 80}));
  // The player's pools are also written to the profile, under the index of the hull.
  EXPECT_EQ(Profile().shipCaseHP[Me().hullIndex()], 597);
  EXPECT_EQ(Profile().shipSailsHP[Me().hullIndex()], 497);
  EXPECT_FALSE(Me().lastHitedBy);
}

TEST_F(Damage, NoneInABoardingOrInATown) {
  Ship &boarded = Foe(), &other = Foe(8);
  // This shields the ship whose field is set, but not the one it points to, which loses 5 from
  // each pool below.
  boarded.UnderAbordage = &other;
  Events::InTown = true;
  for (Ship* ship : {&boarded, &other, &Me()}) Hit(*ship, {5, 5, 5}, true, Fire);
  EXPECT_FALSE(boarded.case_HP < 100 || boarded.FireOnShip || boarded.lastHitedBy);
  EXPECT_EQ(PoolsOf(Me()), (Pools{600, 500, 80}));
  EXPECT_EQ(PoolsOf(other), (Pools{95, 95, 95}));
}

TEST_F(Damage, AnotherPlayersShipIsNotHurtHereButFeedsThePlayer) {
  Ship& peer = Foe();
  peer.driver = 1;
  Set(Me(), {598, 70, 0});
  Me().debuf_P_freez = true;
  Profile().currentArtefactPower = 0;
  ConfigPanel::__ArtefMagicMax = 5;
  for (ShipDamageType type : {Poison, Fire, Drain, ArtefactEnergy})
    for (int i = 0; i < 5; ++i) Hit(peer, {9, 9, 9}, true, type);
  EXPECT_EQ(PoolsOf(peer), (Pools{100, 100, 100}));
  EXPECT_FALSE(peer.FireOnShip || peer.PoisonTimer > 0);
  EXPECT_EQ(peer.lastHitedBy, B_Core::MyShip);
  // Five draining hits bring 2 each to the sails, 70 to 80, while the hull stops at its maximum of
  // 600.
  EXPECT_EQ(PoolsOf(Me()), (Pools{600, 80, 0}));
  // The sails went from 14 to 16 percent of 500, back over the limit below which she cannot sail.
  EXPECT_FALSE(Me().debuf_P_freez);
  EXPECT_EQ(Profile().currentArtefactPower, 5);

  // A hull at 0 is not revived by draining. Of the two hits, just the one dealt by the player
  // feeds him, so the sails gain 2 and not 4.
  Me().case_HP = 0;
  Hit(peer, {}, true, Drain);
  Hit(peer, {}, false, Drain);
  EXPECT_EQ(PoolsOf(Me()), (Pools{0, 82, 0}));
}

TEST_F(Damage, LessonsHoldThePoolsUp) {
  Ship& foe = Foe();
  Ship::isLockedMyShipHP = Ship::isLockedEnemyShipCaseHP = true;
  Ship::isLockedEnemyShipParusHP = Ship::isLockedEnemyShipTeamHP = true;
  Profile().tutorialFinished = false;
  for (Ship* ship : {&foe, &Me()}) Hit(*ship, {999, 999, 999});
  // The floors are shares of the maximum: 55, 16 and 16 percent for the foe. The player keeps 55
  // percent of hull and sails, 330 of 600 and 275 of 500, and 15 percent of his crew, 12 of 80.
  EXPECT_EQ(PoolsOf(foe), (Pools{55, 16, 16}));
  EXPECT_EQ(PoolsOf(Me()), (Pools{330, 275, 12}));
  EXPECT_EQ(InHold("TC_1"), 1);

  Me().SetFullHP(50, 50, 20);
  Hit(Me(), {0, 0, 1});
  EXPECT_EQ(Me().team_HP, 3);
}

TEST_F(Damage, DebuffsBeginBelowTheirShares) {
  struct Case {
    Pools left;
    bool reload, slow, freeze;
  };
  Ship& foe = Foe();
  // All maxima are 100, so the figures are percentages. Below half the hull reloading suffers,
  // below 60 percent of the sails she slows, and between 16 and 14 she stops. The limits do not
  // depend on each other.
  for (Case c : {Case{{50, 61, 1}, false, false, false},
                 {{49, 59, 1}, true, true, false},
                 {{100, 16, 1}, false, true, false},
                 {{100, 14, 1}, false, true, true}}) {
    Set(foe, c.left);
    // An empty hit works out the debuffs anew, which setting the pools does not do.
    Hit(foe, {});
    EXPECT_EQ(std::tuple(foe.debuf_C_reload, foe.debuf_P_slow, foe.debuf_P_freez),
              std::tuple(c.reload, c.slow, c.freeze))
        << c.left;
  }
}

TEST_F(Damage, RepeatedWarningsKeepOneToastEach) {
  Ship::isLockedMyShipHP = true;
  const V_Notify& toasts = *V_Notify::singletone;
  for (int ball = 0; ball < 20; ++ball) {
    Hit(Me(), {0, 9999, 0}, false, Poison);
    // Five blows a second, so a new warning comes long before the old toast has gone.
    Frames(12);
    EXPECT_EQ(std::pair(ToastsOf(toasts.Slower), ToastsOf(toasts.Poisoned)), std::pair(1, 1));
  }
  Seconds(12);
  EXPECT_EQ(ToastsOf(toasts.Slower) + ToastsOf(toasts.Poisoned), 0);
}

// The lowest rank has two men, all others one.
TEST_F(Damage, HullCostsGunnersAndSailsCostSailors) {
  struct Case {
    bool isBeginner;
    Pools hit;
    std::string left;  // gunners and sailors, by rank
    int unpaidHull, unpaidSails;
  };
  MakeMenFrail();
  // The figures fit a price of 8 points times the rank, doubled for beginners. On the sails, 9
  // costs one man of rank 1 and leaves 1. On the hull, 50 pays for 8 + 16 + 24 and leaves 2. A
  // blow of 200 pays 120 for one man of each rank and leaves 80, though rank 1 still has a man.
  // Exactly 8, or 16 for a beginner, costs nobody.
  for (const Case& c : {Case{false, {8, 9, 0}, "21111 11111", 8, 1},
                        {false, {5, 0, 2}, "11111 21111", 1, 0},
                        {false, {50, 0, 0}, "10011 21111", 2, 0},
                        {false, {0, 200, 0}, "21111 10000", 0, 80},
                        {true, {16, 17, 9}, "21111 11111", 16, 1}}) {
    for (std::string kind : {"TC_", "TP_"})
      for (char rank = '1'; rank <= '5'; ++rank)
        Profile().AddTovarUNIVERSAL(Goods(kind + rank), (rank == '1' ? 2 : 1) - InHold(kind + rank), 0, false,
                                    false);
    // What one row left unpaid would otherwise be charged to the next.
    ConfigPanel::DamageAccumC = ConfigPanel::DamageAccumP = 0;
    Profile().tutorialFinished = !c.isBeginner;
    Hit(Me(), c.hit);
    std::string left;
    for (std::string kind : {"TC_", "TP_"}) {
      for (char rank = '1'; rank <= '5'; ++rank) left += std::to_string(InHold(kind + rank));
      if (kind == "TC_") left += ' ';
    }
    EXPECT_EQ(std::tuple(left, ConfigPanel::DamageAccumC, ConfigPanel::DamageAccumP),
              std::tuple(c.left, c.unpaidHull, c.unpaidSails));
  }
}

TEST_F(Damage, NobodyFallsForBlowsFromBeforeHisTime) {
  MakeMenFrail();
  Profile().tutorialFinished = true;
  auto man = [](char rank, int count) {
    std::string id = std::string("TC_") + rank;
    Profile().AddTovarUNIVERSAL(Goods(id), count - InHold(id), 0, false, false);
  };
  for (char rank = '1'; rank <= '5'; ++rank) man(rank, 0);
  // With no gunners aboard, nobody can pay for this. The debt must not wait for the men who come
  // next.
  Hit(Me(), {300, 0, 0});
  for (char rank = '1'; rank <= '5'; ++rank) man(rank, 1);
  Hit(Me(), {1, 0, 0});
  for (char rank = '1'; rank <= '5'; ++rank) EXPECT_EQ(InHold(std::string("TC_") + rank), 1) << rank;
}

TEST_F(Damage, TheSurgeonSavesMoreOfTheFallen) {
  MakeMenFrail();
  for (auto [skill, saved] : {std::pair{0, 49}, {4, 79}}) {
    Profile().skills.healChance = skill;
    Profile().AddTovarUNIVERSAL(Goods("TP_1"), 400, 0, false, false);
    int before = InHold("TW_1");
    for (int i = 0; i < 400; ++i) {
      // Nine points are just enough for one sailor of rank 1, so each empty hit costs one man: 400
      // trials from 400 men.
      ConfigPanel::DamageAccumP = 9;
      Hit(Me(), {});
    }
    // The saved turn up as TW_1. Dividing by 4 turns a count out of 400 into a percentage.
    EXPECT_NEAR((InHold("TW_1") - before) / 4, saved, 7);
  }
}

TEST_F(Damage, OnlyAHullThatWasLowBeforeTheHitCatchesFire) {
  struct Case {
    int hull, damage, percent;
  };
  Ship& foe = Foe();
  // A hull of 40 that drops to 10 does not burn, as it was too high before the blow. At 34 a blow
  // of 1 sets it alight in a fifth of the cases, but one of 0 never does.
  for (Case c : {Case{40, 30, 0}, {34, 0, 0}, {34, 1, 20}}) {
    int fires = 0;
    for (int i = 0; i < 1000; ++i) {
      foe.case_HP = c.hull;
      Hit(foe, {c.damage, 0, 0});
      // Reads the flag and clears it, so one fire is not counted again in the next trial.
      fires += std::exchange(foe.FireOnShip, false);
    }
    // The tolerance is a fifth of the expected share, so where 0 is expected not a single fire is
    // allowed.
    EXPECT_NEAR(fires / 10.0, c.percent, c.percent / 5.0);
  }
}

TEST_F(Damage, FireEatsWhatHasNoArmour) {
  Ship& foe = Foe();
  foe.SetFullHP(1000, 1000, 1000);
  foe.DefenceParus = 1;
  foe.DefenceTeam = 2;
  Hit(foe, {}, false, Fire);
  Frames(400);
  EXPECT_FALSE(foe.FireOnShip);
  EXPECT_NEAR(foe.case_HP, 890, 12);
  // Defences apply to each bite of the fire. Bites of 2 take 2 from the bare hull, 1 from the
  // sails with defence 1, and nothing from the crew with defence 2.
  EXPECT_EQ(1000 - foe.case_HP.Get(), 2 * (1000 - foe.parus_HP.Get()));
  EXPECT_EQ(foe.team_HP, 1000);
}

TEST_F(Damage, PoisonLeavesTheLastOfACrew) {
  Ship &foe = Foe(), &few = Foe(8), &immune = Foe(11);
  few.team_HP = 5;
  // Without the effect object a ship cannot be poisoned: her crew stays at 100.
  immune.MyPoison = nullptr;
  Journal::snake = 100;
  Hit(foe, {}, false, Poison);
  for (int i = 0; i < 12; ++i)
    for (Ship* ship : {&foe, &few, &immune}) Hit(*ship, {}, true, Poison);
  // Thirteen doses do not add up to a longer poisoning.
  EXPECT_EQ(foe.PoisonTimer, 12.5f);
  Frames(70);
  EXPECT_NEAR(foe.team_HP, 89, 1);
  EXPECT_TRUE(foe.MyPoison->emits);
  // With the 70 frames before, this is some 15 seconds, past the end of the poison. Both crews
  // come out at 15, even the one that began with 5.
  Frames(840);
  EXPECT_EQ(std::tuple(foe.team_HP.Get(), few.team_HP.Get(), immune.team_HP.Get()), std::tuple(15, 15, 100));
  EXPECT_FALSE(foe.MyPoison->emits);
}

// ---- ramming

void Touch(Ship& ship, Ship& other, float speed) {
  // Tells just the first ship of the contact. A collision that both feel takes two calls, one each
  // way.
  ship.OnContact({.object = other.Owner(), .velocity = {speed, 0, 0}, .isTrigger = false});
}

TEST_F(Damage, ACrashCostsHullOnceInThreeSeconds) {
  struct Case {
    int model, hull;
    float speed;
    int first, second;
  };
  Ship &ship = Foe(), &other = Foe(8);
  // A copy, so that changing the model does not alter the class that other brigs share. The ship
  // points to this local, and has to be given the shared one back before it goes out of scope.
  ShipParams params = Class("Brig");
  ship.ParamsLink = &params;
  // Up to 0.18 costs nothing. At 0.19 a hull of 300 loses 21, or 7 percent. The same share of 2000
  // would be 140, yet 60 is taken. Model 8 loses 280 on both touches, so neither that limit nor
  // the pause protects it.
  for (Case c :
       {Case{3, 300, 0.18f, 0, 0}, {3, 300, 0.19f, 21, 0}, {3, 2000, 9, 60, 0}, {8, 2000, 1, 280, 280}}) {
    params.CaseIndex = c.model;
    ship.SetFullHP(c.hull, 1, 1);
    // Ends the pause left by the row before. The second touch, with no frame between, then shows
    // whether the pause holds.
    ship.BlockRam = 0;
    Touch(ship, other, c.speed);
    EXPECT_EQ(ship.case_HP, c.hull - c.first);
    Touch(ship, other, c.speed);
    EXPECT_EQ(ship.case_HP, c.hull - c.first - c.second);
  }
  ship.ParamsLink = &Class("Brig");
  EXPECT_NE(Me().ParamsLink->hullIndex(), 8) << "the player would break up on every rock";
}

TEST_F(Damage, OnlyThePlayersRammingCountsAsHisDeed) {
  Ship &foe = Foe(), &other = Foe(8);
  const int_z* kills = &Profile().achievements.achievementValues[static_cast<int>(Achievement::RamKills)];
  // Lifts the pause on both ships and leaves the weak one a single point of hull, so that the
  // contact is enough to sink her.
  auto ram = [](Ship& one, Ship& into, Ship& weak) {
    one.BlockRam = into.BlockRam = 0;
    weak.case_HP = 1;
    Touch(one, into, 0.2f);
  };
  // A foe sunk by another foe, and the player's own ship sunk, are not his kills.
  ram(foe, other, foe);
  ram(Me(), foe, Me());
  EXPECT_EQ(*kills, 0);
  ram(foe, Me(), foe);
  EXPECT_EQ(*kills, 1);

  // With the gift, the other one pays for both.
  Journal::ram = 100;
  Me().case_HP = 600;
  ram(Me(), foe, foe);
  Touch(foe, Me(), 0.2f);
  // The foe had 1 left and lost 14, twice the 7 percent of her 100, while his hull stays whole.
  EXPECT_EQ(std::tuple(Me().case_HP.Get(), foe.case_HP.Get(), kills->Get()), std::tuple(600, -13, 2));
  EXPECT_EQ(Profile().statistics.RAM_hits, 2);
}

TEST_F(Damage, HisShipAndAPrizeAlongsideBearEachOther) {
  Ship& prize = Foe();
  prize.case_HP = 20;
  prize.DEFEATED = true;
  int hull = Me().case_HP;
  // Tried from both sides, because each ship handles her own contact.
  Touch(prize, Me(), 0.2f);
  Touch(Me(), prize, 0.2f);
  EXPECT_EQ(prize.case_HP, 20);
  EXPECT_EQ(Me().case_HP, hull);
}

// ---- what is seen of it

std::string Shown(const List<Ref<Object>>& objects) {
  // One letter per object in the order of the list, so a failed comparison shows at once which
  // piece is wrong.
  std::string shown;
  for (const Ref<Object>& object : objects) shown += object->IsActive() ? 'x' : '.';
  return shown;
}

TEST_F(Damage, WreckageGrowsAndGoesWithThePools) {
  struct Case {
    Pools left;
    const char *hull, *deck;
    int sails;
    float men;
    bool smokes;
  };
  Ship& foe = Foe();
  // The last row repairs the ship, and the wreckage has to go again. The share of men shown is 0.1
  // plus 0.9 of the crew: 50 percent gives 0.55 and 20 gives 0.28, and a crew below zero counts as
  // none.
  for (Case c : {Case{{75, 75, 50}, "xx....", "....xx", 0, 0.55f, false},
                 {{59, 26, 20}, "xx....", "..xxxx", 1, 0.28f, true},
                 {{-9, 25, -9}, "xxxxxx", "xxxxxx", 2, 0.1f, true},
                 {{92, 100, 100}, "......", "......", 0, 1, false}}) {
    SCOPED_TRACE(c.left);
    Set(foe, c.left);
    foe.RefreshShipDamageView();
    EXPECT_EQ(Shown(foe.Damages), c.hull);
    EXPECT_EQ(Shown(foe.DamagesDeck), c.deck);
    EXPECT_EQ(2 - foe.CurTexPrs1, c.sails);
    EXPECT_NEAR(foe.Officers1->PercentHP, c.men, 1e-4);
    EXPECT_EQ(foe.MySmokePFX->emits, c.smokes);
  }
}

TEST_F(Damage, ADeckIsClearedWhileThePlayerStandsOnIt) {
  Me().SetShipView(Ship::ViewType::FirstPerson);
  Ship::isLockedMyShipHP = true;
  Hit(Me(), {0, 0, 9999});
  EXPECT_EQ(Shown(Me().DamagesDeck), "xxxxxx");
  EXPECT_FALSE(Me().Officers1->Owner().IsActive());
  B_Core::HEAL_SHIP(true);
  EXPECT_EQ(Shown(Me().DamagesDeck), "......");
}

TEST_F(Damage, FiguresAreOnlyOnNearShips) {
  Ship& foe = Foe();
  Frames(10);
  ParticleSystem& men = *foe.Officers1->Get<ParticleSystem>();
  int count = men.LivingCount();
  // Level with the sea and a little over 50 to the side of the camera.
  foe.Owner().SetPosition(V_camera::CurCamera->Owner().Position() * Vec3{1, 0, 1} + Vec3{50.5f, 0, 0});
  Frames(10);
  EXPECT_FALSE(men.Owner().IsActive());
  foe.Owner().SetPosition(Beside(5, 0));
  Frames(10);
  EXPECT_TRUE(men.Owner().IsActive());
  // The same men are back at once: hiding them has not emptied the particle system.
  EXPECT_EQ(men.LivingCount(), count);
}

TEST_F(Damage, NumbersRiseFadeAndGo) {
  Ship& foe = Foe();
  foe.Owner().SetPosition(Mine().Owner().ToWorld({0, 0, -14}));  // below the compass
  Frames(2);
  Ship::ShowDamageDeal(54, foe.MyMarker);
  Ref<Label> number = foe.MyMarker->GetBelow<V_UI_popup_text>()->Get<Label>();
  Ref<Label> onFoot = World::Copy(*B_Core::MySelf->HPDamage, Pose{Up, {}})->Get<Label>();
  Frames(60);
  EXPECT_EQ(number->Text(), "54");
  EXPECT_NEAR(number->Owner().LocalPosition().y, 130, 2);
  // Half gone after one second, which fits a fade over two. At 123 frames, just past two seconds,
  // both labels have been destroyed and their references are empty.
  EXPECT_NEAR(number->color.a, 0.5, 0.02);
  EXPECT_GT(onFoot->Owner().Position().y, 1.01f);
  EXPECT_NEAR(onFoot->Owner().Euler().y, V_camera::CurCamera->Owner().Euler().y, 2);
  Frames(63);
  EXPECT_FALSE(number || onFoot);
}

}  // namespace
