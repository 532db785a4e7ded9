// Artefacts: what each kind does whoever uses it, what it costs the player, and what stands on deck.

#include "engine/picture/particles.h"
#include "engine/scene/template.h"
#include "game/control/new_controlling.h"
#include "game/loc/v_localization.h"
#include "game/ships/artefacts/artefact_kind.h"
#include "game/ships/artefacts/deck_artefact.h"
#include "game/ships/artefacts/fx_tex_trans.h"
#include "game/ships/artefacts/octopus.h"
#include "game/ships/canon_ball.h"
#include "game/ships/hazards/mine_on_waves.h"
#include "game/ships/sea_marker.h"
#include "game/ships/telegraph.h"
#include "game/ships/v_anim_rotation.h"
#include "game/world/weather_controller.h"
#include "tests/ships/battered_test.h"

namespace {

class Artefacts : public BatteredTest {
 protected:
  static constexpr int Plenty = 1000, Hostile = 105;

  void SetUp() override {
    BatteredTest::SetUp();
    // The lock spares the player's men: without them he would get the numbers of his outfit back.
    Ship::isDisabledAutoShoot = Ship::isDisabledShipRam = Ship::isLockedMyShipHP = true;
    ConfigPanel::__Def_case = ConfigPanel::__Def_pars = ConfigPanel::__Def_team = 0;
    Profile().currentArtefactPower = 100;
  }

  // Puts the kind into slot 0 and has the ship rebuild her slots. Goods already chosen for the
  // slot may stay, so the returned ones are what a test should reckon with.
  static const Tovar& Fit(Ship& ship, ArtefactKind kind) {
    ship.ArtefactOnBoard[0] = static_cast<int>(kind);
    ship.ResetMyArtefacts();
    return *ship.ArtefactTovar[0];
  }
  // Fires slot 0 as it stands, with the same target in all three places. An empty target means
  // that there is none.
  static void Use(Ship& ship, Ref<Ship> target = {}, float power = 100) {
    ship.RunArtefact(0, power, {target, target, target}, false, false);
  }
  // Refits slot 0 first, so several kinds used in a row replace one another there.
  static void Use(Ship& ship, ArtefactKind kind, Ref<Ship> target = {}) {
    Fit(ship, kind);
    Use(ship, target);
  }
  // The ship stays where she is, and outlasts any hit.
  static Ship& Sturdy(Ship& ship) {
    ship.SetFullHP(Plenty, Plenty, Plenty);
    // Without defence a loss equals the damage of the goods, and the tests can compare the two
    // directly.
    ship.DefenceCase = ship.DefenceParus = ship.DefenceTeam = 0;
    ship.Ship_TargetSpeed = ship.Ship_CurrentSpeed = 0;
    return ship;
  }
  // Counted from Plenty, so it holds only for a ship that went through Sturdy: a hull of 955 gives
  // 45.
  static Pools Lost(const Ship& ship) {
    return {Plenty - ship.case_HP.Get(), Plenty - ship.parus_HP.Get(), Plenty - ship.team_HP.Get()};
  }
  static Ship& Tower() {
    Ref<Ship> tower =
        World::Copy(*Assets::Load<Template>("Ships/tower"), Pose{Beside(5, 0), {}})->Get<Ship>();
    tower->FlagIndex = Hostile;
    // Set before Ready runs its two frames, so that the tower does not use an artefact by herself.
    // SetOff gives her a captain when she should.
    tower->hasCaptain = false;
    return Ready(tower);
  }
  // The ball has only left when this returns. Frames must run before it can hurt.
  static Ref<CanonBall> Shoot(Ship& from, Ship& at) {
    const Tovar& shot = TowarListLoad::singletone->Tovars[Goods("AmmoB03")];
    Ref<CanonBall> ball = CanonBall::Load(*B_Core::MySelf->AllSnarTypeList[0], from, &shot);
    ball->AimToHit(at);
    ball->Leave(from.Owner().Position() + Up * 0.1f, {});
    return ball;
  }
};

// ---- all sixteen, in the hands of all who can have them

enum class User { Player, Captain, Tower };

struct Case {
  ArtefactKind kind;
  User user;
};

// Sixteen kinds for the player and for a captain, and eight for a tower: 40 cases.
std::vector<Case> AllCases() {
  std::vector<Case> cases;
  for (int code = 1; code <= 16; ++code)
    for (User user : {User::Player, User::Captain}) cases.push_back({static_cast<ArtefactKind>(code), user});
  for (int code : {1, 2, 4, 5, 6, 8, 9, 11}) cases.push_back({static_cast<ArtefactKind>(code), User::Tower});
  return cases;
}

class EachArtefact : public Artefacts, public testing::WithParamInterface<Case> {
 protected:
  // The computer has to find its target and its moment by itself.
  static void SetOff(Ship& user, Ship& victim) {
    // The player's artefact is fired directly, at the given victim. For the others one use is
    // allowed and made due at once, and a single frame must bring it about.
    if (user.is_Me) return Use(user, victim);
    user.hasCaptain = true;
    user.ArtefUseCount = 1;
    user.ArtefUseTimer = 0;
    Frames(1);
    // Without a captain she does not act again during the checks. Sturdy then undoes what that
    // frame did to her pools and speed.
    user.hasCaptain = false;
    Sturdy(user);
    // Still 1 would mean that the computer found no target or no moment.
    EXPECT_EQ(user.ArtefUseCount, 0);
  }
  static Pools Times(int hits, const Tovar& goods) {
    return {hits * goods._damage_case, hits * goods._damage_parus, hits * goods._damage_team};
  }
  static void ExpectWork(ArtefactKind kind, Ship& user, Ship& victim);
};

// Must follow SetOff at once, since the times below count from the moment of use. Each case runs
// its own frames, and the order of waits and checks within it matters.
void EachArtefact::ExpectWork(ArtefactKind kind, Ship& user, Ship& victim) {
  const Tovar& goods = *user.ArtefactTovar[0];
  switch (kind) {
    case ArtefactKind::Shield:
    case ArtefactKind::Magnet: {
      int stock = InHold("AmmoB03");
      Shoot(victim, user);
      Seconds(4);
      EXPECT_EQ(Lost(user), (Pools{0, 0, 0}));
      // The caught ball goes into the player's hold: one more for his magnet, none for a shield or
      // for another ship. The truth value serves as that 1 or 0.
      EXPECT_EQ(InHold("AmmoB03") - stock, kind == ArtefactKind::Magnet && user.is_Me);
      // By now 5.1 seconds have gone by and the protection has ended, so the second ball must
      // hurt.
      Seconds(1.1);
      Shoot(victim, user);
      Seconds(1);
      EXPECT_GT(Lost(user).hull, 0);
      break;
    }
    case ArtefactKind::Repair:
      // The crew lacks 3 points, so that mending has to stop at the full number instead of passing
      // it.
      Set(user, {700, 700, Plenty - 3});
      Frames(160);
      // About 23 steps of 7 points, so 861, give or take two steps.
      EXPECT_NEAR(user.case_HP.Get(), 700 + 7 * 23, 7 * 2);
      // Sails gain 5 points for every 7 of the hull: after 23 steps 115 and 161, and both products
      // are 805.
      EXPECT_EQ((user.parus_HP - 700) * 7, (user.case_HP - 700) * 5);
      EXPECT_EQ(user.team_HP.Get(), Plenty);
      // The player's mended hull is also written to his profile. Another ship's must not be.
      EXPECT_EQ(Profile().shipCaseHP[Me().hullIndex()].Get() == user.case_HP.Get(), user.is_Me);
      break;
    case ArtefactKind::FastReload:
      user.left.AUTO_reload = -20;
      Seconds(3);
      // Three seconds of ordinary reloading and 5 more from the artefact bring -20 to -12.
      EXPECT_NEAR(user.left.AUTO_reload, -20 + 3 + 5, 0.2);
      break;
    case ArtefactKind::Octopus:
    case ArtefactKind::Kraken:
      // The damage is there at once, before a frame is run. The grip lasts longer and ends between
      // 3.8 and 6.3 seconds.
      EXPECT_EQ(Lost(victim), kind == ArtefactKind::Kraken ? (Pools{45, 45, 35}) : (Pools{40, 40, 30}));
      Seconds(3.8);
      EXPECT_TRUE(victim.OctoOnMe);
      Seconds(2.5);
      EXPECT_FALSE(victim.OctoOnMe);
      break;
    case ArtefactKind::Meteor:
      Seconds(3.5);
      EXPECT_EQ(Lost(victim).hull, 0);
      Frames(150);
      EXPECT_EQ(Lost(victim), Times(3, goods));
      break;
    case ArtefactKind::Freeze:
      Seconds(1.4);
      EXPECT_EQ(Lost(victim).hull, 0);
      Frames(330);
      // Sixteen small hits, give or take one that falls on the other side of the last frame.
      EXPECT_NEAR(Lost(victim).sails, Times(16, goods).sails, goods._damage_parus);
      break;
    // These three share one check and differ in the wait before it: 2.3 seconds for the mortar,
    // 0.3 for the barrels, none for lightning.
    case ArtefactKind::Mortar:
      Seconds(2);
      EXPECT_EQ(Lost(victim).hull, 0);
      [[fallthrough]];
    case ArtefactKind::MultiBarrel:
      Seconds(0.3);
      [[fallthrough]];
    case ArtefactKind::Lightning:
      EXPECT_EQ(Lost(victim), Times(1, goods));
      EXPECT_EQ(victim.lastHitedBy, &user);
      break;
    case ArtefactKind::Speed:
      EXPECT_NEAR(user.Artef_speedUP, 2.25f, 0.02);
      break;
    case ArtefactKind::Flamethrower:
      Frames(85);
      EXPECT_FALSE(victim.FireOnShip);
      EXPECT_NEAR(Lost(victim).sails, 130, 10);
      Frames(10);
      EXPECT_TRUE(victim.FireOnShip);
      EXPECT_NEAR(victim.UnfireAuto, 7.5, 0.2);
      break;
    case ArtefactKind::Mine:
      ASSERT_EQ(CountOf<MineOnWaves>(), 1);
      EXPECT_EQ(World::First<MineOnWaves>()->MyMine, &user.Owner());
      break;
    case ArtefactKind::Rotor: {
      float heading = user.Owner().Euler().y;
      Seconds(1.5);
      // The remainder folds the turn into -180 to 180 degrees. From 359 to 1 it gives 2 and not
      // 358, so a small turn across north is not taken for a large one.
      EXPECT_GT(std::abs(std::remainder(user.Owner().Euler().y - heading, 360.0f)), 10);
      EXPECT_GT(user.PropellerCache->SpeedZ, 900);
      break;
    }
    // The one kind without a case of its own, which poisons and blinds. A new kind would land here
    // too.
    default:
      EXPECT_NEAR(victim.PoisonTimer, 3, 0.11);
      EXPECT_NEAR(victim.BlindTimer, 3.5, 0.11);
  }
}

TEST_P(EachArtefact, DoesItsWorkAndThenRests) {
  auto [kind, who] = GetParam();
  // Lightning refuses to strike without rain.
  WeatherController::RAIN = true;
  // The flamethrower needs its victim close by, hence 1.4 instead of 5.
  Ship& foe = Sturdy(who == User::Tower ? Tower() : Foe(kind == ArtefactKind::Flamethrower ? 1.4f : 5));
  // After the foe is made, because Ready sets the player's pools to 600, 500 and 80.
  Sturdy(Me());
  Ship &user = who == User::Player ? Me() : foe, &victim = who == User::Player ? foe : Me();
  Seconds(0.5);
  Fit(user, kind);
  ASSERT_TRUE(user.ArtefactGO[0]);

  SetOff(user, victim);
  ExpectWork(kind, user, victim);

  // Seven seconds in long frames, enough for the effects to end. What still glows or plays
  // afterwards was left behind.
  Frames(35, 0.2);
  EXPECT_FALSE(user.Artefact_ON_pfx[0]);
  for (const Ref<ParticleSystem>& sparks : user.ArtefactGO[0]->GetAllBelow<ParticleSystem>())
    EXPECT_FALSE(sparks->IsPlaying()) << sparks->Owner().Name();
  EXPECT_EQ(CountOf<FxTexTrans>(), 0);
}

// Gives names such as Captain7, from the user and the number of the kind.
std::string NameOf(const testing::TestParamInfo<Case>& info) {
  constexpr const char* users[] = {"Player", "Captain", "Tower"};
  return users[static_cast<int>(info.param.user)] + std::to_string(static_cast<int>(info.param.kind));
}

INSTANTIATE_TEST_SUITE_P(Kinds, EachArtefact, testing::ValuesIn(AllCases()), NameOf);

// ---- the player

TEST_F(Artefacts, CostThePlayerEnergyAndAWaitAndTakeTheirPowerFromHisPerks) {
  const Tovar& shield = Fit(Me(), ArtefactKind::Shield);
  ConfigPanel::Artef_perk_EnCost[0] = -5;
  ConfigPanel::Artef_perk_Power[0] = 20;
  // Perk and catalogue add up to 40 whatever the catalogue says, so the expected wait of 4 does
  // not depend on it.
  ConfigPanel::Artef_perk_Culldown[0] = 40 - shield._ArtefCulldown;
  // Exactly two uses at the price the perk has lowered by 5.
  Profile().currentArtefactPower = 2 * (shield._ArtefEnergyCost - 5);

  Use(Me(), {}, 1);
  EXPECT_FLOAT_EQ(Me().Artef_Shld, 6);
  EXPECT_FLOAT_EQ(ConfigPanel::ArtefactACTIVATION[0], 4);
  Profile().totemBuffs[5] = 1;
  // No frame has run since the first use: the wait does not stop a direct call, and the energy
  // just suffices.
  Use(Me());
  EXPECT_FLOAT_EQ(Me().Artef_Shld, 12);
  EXPECT_FLOAT_EQ(ConfigPanel::ArtefactACTIVATION[0], 3);
  EXPECT_EQ(Profile().currentArtefactPower, 0);
  // No energy is left, so the shield keeps its 12.
  Use(Me());
  EXPECT_FLOAT_EQ(Me().Artef_Shld, 12);
}

TEST_F(Artefacts, ThatCannotStrikeSayWhyAndCostNothing) {
  Ship& foe = Foe();
  Use(Me(), ArtefactKind::Lightning, foe);
  EXPECT_EQ(ToastsOf(V_Notify::singletone->No_rain), 1);
  // With a foe given but no rain, the weather is the one reason shown.
  EXPECT_EQ(ToastsOf(V_Notify::singletone->No_targ), 0);
  Use(Me(), ArtefactKind::Octopus);
  EXPECT_EQ(ToastsOf(V_Notify::singletone->No_targ), 1);
  EXPECT_EQ(PoolsOf(foe), (Pools{100, 100, 100}));
  EXPECT_EQ(Profile().currentArtefactPower, 100);
  EXPECT_EQ(ConfigPanel::ArtefactACTIVATION[0], 0);
}

// ---- what may go wrong

TEST_F(Artefacts, ASlotKeepsTheGoodsThatWereChosenAndAnEmptiedOneIsDead) {
  // Other goods put into the slot by hand, which Fit must leave there.
  const Tovar* cracked = Me().ArtefactTovar[0] = &TowarListLoad::singletone->Tovars[Goods("Artef_weak_5")];
  EXPECT_EQ(&Fit(Me(), ArtefactKind::Meteor), cracked);
  Ref<Object> model = Me().ArtefactGO[0];
  Me().ArtefactOnBoard[0] = 0;
  Me().ResetMyArtefacts();
  // The reference turns false once the model is destroyed, which shows that the emptied slot
  // cleared it away.
  EXPECT_FALSE(model);
  // The emptied slot and numbers on either side of the slots: the call has to do nothing and take
  // no energy.
  for (int slot : {-1, 0, 4}) Me().RunArtefact(slot, 100, {Foe(), Foe(8), {}}, false, false);
  EXPECT_EQ(Profile().currentArtefactPower, 100);
}

TEST_F(Artefacts, OutliveTheirVictimAndTheirModel) {
  using enum ArtefactKind;
  Profile().currentArtefactPower = Plenty;
  Ship &foe = Sturdy(Foe(1.4f)), &gunner = Foe(-5);
  // Each use refits slot 0 and so takes the model from the one before, while its effect is still
  // under way.
  for (ArtefactKind kind : {Repair, Magnet, Rotor, Mortar, Kraken, Flamethrower}) Use(Me(), kind, foe);
  Shoot(gunner, Me());
  Seconds(0.5);
  // The victim goes half a second in. The seven seconds after it let every effect run on to its
  // end without her.
  World::DestroyNow(Ref<Object>(foe.Owner()));
  Seconds(7);
  EXPECT_EQ(CountOf<FxTexTrans>(), 0);
}

TEST_F(Artefacts, ASecondOctopusLengthensTheGripOfTheFirst) {
  Ship& foe = Sturdy(Foe());
  Use(Me(), ArtefactKind::Octopus, foe);
  Seconds(3);
  Use(Me(), foe);
  Seconds(3);
  EXPECT_TRUE(foe.OctoOnMe);
  // The second use must prolong the first octopus, not add another beside it.
  EXPECT_EQ(CountOf<Octopus>(), 1);
}

TEST_F(Artefacts, AShieldIsSeenAgainAfterALookThroughTheSpyglass) {
  Use(Me(), ArtefactKind::Shield);
  Me().SetShipView(Ship::ViewType::Zoom);
  Seconds(2);
  Me().SetShipView(Ship::ViewType::Default);
  // 4.5 seconds after its use the shield still holds, so its picture must be back after the
  // spyglass has hidden it.
  Seconds(2.5);
  EXPECT_EQ(CountOf<FxTexTrans>(), 1);
}

TEST_F(Artefacts, MendNothingDuringAPause) {
  Ship& foe = Sturdy(Foe());
  Set(foe, {500, 500, 500});
  Use(foe, ArtefactKind::Repair);
  foe.Artef_01_period = 0;
  // The next step of mending is due at once, but these frames have no length, so it must not come.
  Frames(20, 0);
  EXPECT_EQ(foe.case_HP.Get(), 500);
}

TEST_F(Artefacts, TheMagnetLetsItsOwnShotFly) {
  Ship& foe = Sturdy(Foe());
  Use(Me(), ArtefactKind::Magnet);
  Shoot(Me(), foe);
  Seconds(1);
  EXPECT_GT(Lost(foe).hull, 0);
}

// ---- boarding

TEST_F(Artefacts, ACrippledShipOffersTheSideOnWhichThePlayerLiesUntilItIsMended) {
  Ship::isDisabledAbordage = false;
  Ship& foe = Foe();
  auto offers = [&] {
    // Runs a frame first, because the two areas follow the ship's state only when she is updated.
    return Frames(1), std::pair(foe.BoardingArea1->IsActive(), foe.BoardingArea2->IsActive());
  };
  EXPECT_EQ(offers(), std::pair(false, false));
  // Leaves 10 of 100 hull points, which makes her a ship that can be boarded.
  Hit(foe, {0, 90, 0});
  EXPECT_EQ(offers(), std::pair(false, true));
  foe.Owner().SetPosition(Beside(-5, 0));
  EXPECT_EQ(offers(), std::pair(false, true)) << "it does not jump while he is far";
  // Now he is near, and the offer changes to the side on which he lies.
  foe.Owner().SetPosition(Beside(-1.1f, 0));
  EXPECT_EQ(offers(), std::pair(true, false));

  Ship::isDisabledAbordage = true;
  EXPECT_EQ(offers(), std::pair(false, false));
  Ship::isDisabledAbordage = false;
  // A ship with a player's name is not offered for boarding, crippled or not.
  foe.MultiplayerName = "Anne";
  EXPECT_EQ(offers(), std::pair(false, false));
  foe.MultiplayerName = "";
  EXPECT_EQ(offers(), std::pair(true, false));

  Use(foe, ArtefactKind::Repair);
  Seconds(0.5);
  EXPECT_EQ(offers(), std::pair(false, false));
}

TEST_F(Artefacts, AreNamedOverTheShipThatUsesThem) {
  Ship& foe = Foe();
  Use(foe, ArtefactKind::Speed);
  const Label& name = *foe.MyMarker->Get<SeaMarker>()->Artefact;
  EXPECT_TRUE(name.Owner().IsActive());
  EXPECT_EQ(name.Text(), V_Localization::GetTextLang("Artef_speed"));
  Frames(310);
  EXPECT_FALSE(name.Owner().IsActive());
}

}  // namespace
