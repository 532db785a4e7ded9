/*
 * Plays the helm's fire command and its choice of ammunition in a running game and reads back what
 * the press has done. Most tests lay a ship beside the player's, set the reload and aiming
 * counters of a broadside directly, call Manual_Shoot() and then look at the counters, the notice,
 * the camera or the dial. A counter that has gone back to about zero is the usual sign that a side
 * has fired. The selected ammunition, the opponent and the profile are shared state that steps of
 * a test leave behind for later ones, so those steps cannot be reordered freely.
 */
#include <map>

#include "engine/interface/canvas.h"
#include "engine/picture/camera.h"
#include "game/control/auto_camera.h"
#include "game/control/v_camera.h"
#include "game/control/v_input.h"
#include "game/core/now.h"
#include "game/core/v_math.h"
#include "game/loc/v_localization.h"
#include "game/save/achievement.h"
#include "game/save/ammunition.h"
#include "game/ships/aim.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/v_notify.h"
#include "tests/ships/guns_test.h"

namespace {

class FireCommand : public GunsTest {
 protected:
  // Adds to what the hold has already, unlike the helper of the same name in HelmTest, which sets
  // the count.
  static void Stow(std::string_view id, int count) {
    Profile().AddTovarUNIVERSAL(Goods(id)._SysIndex, count, SaveDataProfile::Hold, true, true);
  }
  // Only the counts go to zero. The selection is not touched here, so a test that depends on it
  // calls SetAmunition() or stows something afterwards.
  static void ThrowAllAmmunitionAway() {
    for (int stack = 0; stack < Profile().StackCount(); ++stack)
      if (AmmunitionIn(Profile(), stack)) Profile().itemCount[stack] = 0;
  }
  static int Manoeuvres() {
    return Profile().achievements.achievementValues[static_cast<int>(Achievement::Manuevers)];
  }
  // -1 for none of them.
  static int SideCamera() { return Me().LeftRightDamageCamera.IndexOf(V_camera::CurCamera->CameraComponent); }
};

TEST_F(FireCommand, EachSideFiresWhenItIsLoadedAndHasATarget) {
  // A counter that merely equals the reload time is not loaded yet: it has to have passed it. No
  // frame runs between setting it and looking at it, so an unchanged value proves that nothing was
  // fired.
  Broadside &left = Me().left, &right = Me().right;
  Abeam(left, 3);
  float period = left.AUTO_reload = Ship::PlayersReloadTime();
  Helm().Manual_Shoot();
  EXPECT_EQ(left.AUTO_reload, period);

  Load();
  // The lock has to be lifted again below, or the volleys that follow would fail for this reason
  // instead of their own.
  NewControlling::isDisabledShooting = true;
  Helm().Manual_Shoot();
  EXPECT_EQ(left.Zalp, 0);
  NewControlling::isDisabledShooting = false;
  // No aiming at all, for the weakest volley. It is kept in snapShot to be compared with a fully
  // aimed one.
  left.PrecissionTime = 0;
  Helm().Manual_Shoot();
  float snapShot = left.Zalp_Precission;
  EXPECT_EQ(left.AUTO_reload, 0);
  // The right side is loaded but has no target, so its counter keeps the 100 from Load(), and a
  // volley from one side is no manoeuvre.
  EXPECT_EQ(right.AUTO_reload, 100);
  EXPECT_EQ(Manoeuvres(), 0);

  Load();
  Abeam(right, 3);
  left.PrecissionTime = NewControlling::PrecissionShootTime;
  // With these two set, the counters start again at -3 instead of 0, on both sides. The next
  // volley is that many seconds further away.
  Me().debuf_C_reload = true;
  Profile().totemBuffs[1] = 1;
  Helm().Manual_Shoot();
  // A snap shot has 0.3 of the precision of a fully aimed one: where full aim gives 60, it gives
  // 18.
  EXPECT_FLOAT_EQ(left.Zalp_Precission * 0.3f, snapShot);
  EXPECT_EQ(left.AUTO_reload, -3);
  EXPECT_EQ(right.AUTO_reload, -3);
  // Two sides fired by one press count as one manoeuvre, not two.
  EXPECT_EQ(Manoeuvres(), 1);
}

TEST_F(FireCommand, HeMeansWhomHeFiresAtUnlessHeHasChosenAnother) {
  Ref<Ship> near = Abeam(Me().left, 3), other = Abeam(Me().right, 4);
  ASSERT_TRUE(Until([&] { return Helm().InView() == near; }));
  for (bool hasChosen : {false, true}) {
    // The first pass has left the other ship in view, so the near one must be picked by hand here.
    // She may stand in either of the two entries.
    if (hasChosen) Helm().LinkToIt(Helm().CamShipLink[0] == near ? 0 : 1);
    Frames(2);
    Load();
    // Comes after Load() so that only the right side can fire. The volley then goes to the other
    // ship in both passes, and only the earlier choice makes a difference to whom he means.
    Me().left.AUTO_reload = 0;
    Helm().Manual_Shoot();
    Frames(2);
    EXPECT_EQ(Helm().InView(), hasChosen ? near : other);
    EXPECT_EQ(HelmState::Opponent, Helm().InView());
  }
}

TEST_F(FireCommand, APressThatFiresNothingIsToldWhy) {
  Ref<Ship> enemy = Spawn(105, 0, -6);
  Frames(40);
  // Presses and reads the notice at once, without a frame between. The reason for the latest press
  // must therefore stand at index 0, whatever notices came before it.
  auto answer = [] {
    Helm().Manual_Shoot();
    return V_Notify::singletone->TextOf(0).Text();
  };
  Load();
  EXPECT_EQ(answer(), V_Localization::GetTextLang("guns_not_abeam"));
  enemy->canBeTargeted = false;
  EXPECT_EQ(answer(), V_Localization::GetTextLang("guns_hidden"));
  enemy->canBeTargeted = true;
  Me().Owner().SetPosition({-100, 0, -100});  // far from the islets
  // In the ship's own coordinates plus x is her left and plus z lies astern. Half the reach on
  // each axis puts the enemy about 0.71 of the reach away, near enough but 45 degrees abaft the
  // beam, so that turning is the answer.
  const float abaft = 0.5f * Aim::ReachOf(Me());
  for (float side : {-1.0f, 1.0f}) {
    enemy->Owner().SetPosition(Me().Owner().ToWorld({side * abaft, 0, abaft}));
    EXPECT_EQ(answer(), V_Localization::GetTextLang(side > 0 ? "guns_turn_left" : "guns_turn_right"));
  }
  // Square abeam but a fifth beyond the reach, so that distance is the only thing wrong.
  Vec3 toLeft = Me().Owner().RightAxis() * 1.2f * Aim::ReachOf(Me());
  enemy->Owner().SetPosition(Me().Owner().Position() + toLeft);
  EXPECT_EQ(answer(), V_Localization::GetTextLang("guns_too_far"));
  Me().right.AUTO_reload = 0;
  EXPECT_EQ(answer(), V_Localization::GetTextLang("guns_too_far")) << "she lies on the other side";
  HelmState::Opponent = enemy;
  // A second enemy is set as EnemyInAGR, yet the answer still speaks of the opponent.
  HelmState::EnemyInAGR = Spawn(105, 0, -4);
  EXPECT_EQ(answer(), V_Localization::GetTextLang("guns_too_far")) << "he does not look at the other one";
  // Now the side that faces her is unloaded too. Loading is told before distance, and below an
  // empty hold is told before loading, although the earlier reasons still hold.
  Me().left.AUTO_reload = 0;
  EXPECT_EQ(answer(), V_Localization::GetTextLang("guns_loading"));
  ThrowAllAmmunitionAway();
  EXPECT_EQ(answer(), V_Localization::GetTextLang("guns_empty"));
}

TEST_F(FireCommand, APressAMomentBeforeTheyAreLoadedCountsWhenTheyAre) {
  Broadside& left = Me().left;
  Ship& foe = Abeam(left, 3);
  ASSERT_TRUE(Until(Now::Combat));
  // Sets the counter so many seconds short of loaded and presses. A press less than half a second
  // early is remembered, which the button shows by its full alpha.
  auto firesWhenPressed = [&](float secondsEarly) {
    left.AUTO_reload = Ship::PlayersReloadTime() - secondsEarly;
    Helm().Manual_Shoot();
    Frames(1);
    EXPECT_EQ(Helm().FireFace->alpha == 1, secondsEarly < 0.5f) << "he sees that it has been heard";
    // A second is enough to finish loading even from 0.9 seconds short, so a side that has not
    // fired has forgotten the press. One pressed 0.4 seconds early fires after some 24 frames and
    // stands at about 0.6 by the end.
    Frames(60);
    return left.AUTO_reload < 1;
  };
  EXPECT_TRUE(firesWhenPressed(0.4f));
  EXPECT_FALSE(firesWhenPressed(0.9f));
  // Six units along the player's length take her out of the lane without bringing her nearer.
  foe.Owner().SetPosition(foe.Owner().Position() + Me().Owner().ForwardAxis() * 6);
  EXPECT_FALSE(firesWhenPressed(0.4f)) << "nobody is in the lane";
  foe.Owner().SetPosition(foe.Owner().Position() - Me().Owner().ForwardAxis() * 6);
  // She is back and the guns are loaded, but the press is more than a second old. The counter
  // running on past the reload time shows that it has lapsed.
  Frames(60);
  EXPECT_GT(left.AUTO_reload, Ship::PlayersReloadTime()) << "nor does it count any longer";
}

TEST_F(FireCommand, APressAMomentAfterSheHasSlippedOutOfTheLaneCountsWhenSheIsBack) {
  Broadside& left = Me().left;
  Ship& foe = Abeam(left, 3);
  ASSERT_TRUE(Until([&] { return left.AimedAt() == &foe; }));
  const Vec3 there = foe.Owner().Position();
  foe.Owner().SetPosition(there + Me().Owner().ForwardAxis() * 6);
  // The press below has to follow soon after the guns have lost her, since only a moment's grace
  // is given.
  ASSERT_TRUE(Until([&] { return !left.AimedAt(); }));
  Load();
  Helm().Manual_Shoot();
  Frames(10);
  // Ten frames without a target must not fire, nor may they use up the press.
  EXPECT_GT(left.AUTO_reload, Ship::PlayersReloadTime());
  foe.Owner().SetPosition(there);
  Frames(30);
  EXPECT_LT(left.AUTO_reload, 1);
}

TEST_F(FireCommand, GunsHaveTheirMarkAsSoonAsTheyAreLoaded) {
  Abeam(Me().left, 3);
  Frames(40);
  // Waits of 16 to 30 frames let the guns become loaded at fifteen different moments, so that a
  // search which runs only at intervals could not pass by luck.
  for (int wait = 0; wait < 15; ++wait) {
    Me().left.AUTO_reload = 0;
    Frames(16 + wait);
    // Unloaded guns have no mark. Without this check an old mark could pass for a new one below.
    ASSERT_FALSE(Me().left.AimedAt());
    Load();
    Frames(3);
    EXPECT_TRUE(Me().left.AimedAt()) << wait;
  }
}

TEST_F(FireCommand, ABroadsideCutsToACameraOfItsSideThatIsInNoShip) {
  Object& enemy = Abeam(Me().right, 5).Owner();
  enemy.SetPosition(enemy.Position() - Me().Owner().ForwardAxis() * 0.5f);
  // Ends the camera of the volley before, whose index would otherwise be read again as the answer
  // to this one.
  auto fire = [] {
    Auto_camera::OffRakurs();
    Load();
    Me().right.PrecissionTime = NewControlling::PrecissionShootTime;
    Helm().Manual_Shoot();
    return SideCamera();
  };
  EXPECT_EQ(fire(), -1);
  Settings().cinematicCameraDuration = 100;
  V_input::Downed[0] = true;
  EXPECT_EQ(fire(), -1);
  V_input::Downed[0] = false;

  Ref<Ship> friendly = Spawn(Me().FracIndex, 0, 20);
  Load();
  Frames(30);
  auto lieAtCamera = [&](int camera) {
    // Dropping the height puts her on the water right under the camera.
    friendly->Owner().SetPosition(Me().LeftRightDamageCamera[camera]->Owner().Position() * Vec3{1, 0, 1});
  };
  lieAtCamera(6);
  EXPECT_EQ(fire(), -1) << "the other one that shows both is beside it";
  lieAtCamera(5);
  // Hits vary, so many volleys are tried. At least half the shots must hit for a cut: 5 of 10 will
  // do, 4 will not. With the friend at camera 5, cameras 4 and 6 are left to choose from.
  for (int volley = 0; volley < 20; ++volley) {
    int camera = fire();
    bool isGood = Me().right.Hits() * 2 >= Me().right.ZalpMAX;
    EXPECT_TRUE(isGood ? V_math::In(camera, {4, 6}) : camera == -1) << camera;
  }
  // Links the view to the friend, who is not the one fired at. It is released again before the
  // next condition is tried, so that each refusal has one cause.
  Helm().CamShipLink[0] = friendly;
  NewControlling::LinkIt = 0;
  EXPECT_EQ(fire(), -1) << "he would lose sight of the one whom he watches";
  NewControlling::LinkIt = -1;
  Ref<Ship> second = Spawn(Hostile, 0, 9);
  Frames(1);
  EXPECT_EQ(fire(), -1) << "another enemy could fire at him meanwhile";
  // Moved off, the second enemy no longer forbids the cut.
  second->Owner().SetPosition({0, 0, 16});
  // Fires until a volley is good enough for a cut. The next step needs the index of a running
  // camera and could do nothing with -1.
  for (int volley = 0; volley < 20 && fire() < 0; ++volley) {
  }
  lieAtCamera(SideCamera());
  // A camera that already runs is left, too, once a ship lies in it.
  Frames(2);
  EXPECT_EQ(SideCamera(), -1);
}

TEST_F(FireCommand, AmmunitionIsChosenFromWhatTheHoldHas) {
  ThrowAllAmmunitionAway();
  // With nothing to choose from, the selection becomes null and the text shows a zero.
  Helm().SetAmunition(0, true);
  EXPECT_FALSE(NewControlling::SelectedAmunition);
  EXPECT_EQ(Helm().SelectedAmunText->Text(), "0");
  // The first ammunition to come aboard is selected without being asked for.
  Stow("AmmoS02", 5);
  EXPECT_EQ(NewControlling::SelectedAmunition, &Goods("AmmoS02"));
  Stow("AmmoB03", 7);
  Stow("Rum", 9);
  // Goes to place 3 and not to the hold, so its stack exists but cannot be fired from.
  Profile().AddTovarUNIVERSAL(Goods("AmmoF01")._SysIndex, 5, 3, false, false);
  int stored = Profile().FindStack(Goods("AmmoF01")._SysIndex, 3);

  struct Case {
    int stack;
    bool isAuto;
    const char* chosen;
  };
  // The cases build on each other. The first takes the stack as asked, the second lets the helm
  // choose and gets another kind. The rest name rum, stored shot or no stack at all, and must
  // leave that choice as it is.
  for (Case c : {Case{StackOf("AmmoS02"), false, "AmmoS02"},
                 {StackOf("AmmoS02"), true, "AmmoB03"},
                 {StackOf("Rum"), false, "AmmoB03"},
                 {stored, false, "AmmoB03"},
                 {-1, false, "AmmoB03"},
                 {99999, false, "AmmoB03"}}) {
    Helm().SetAmunition(c.stack, c.isAuto);
    EXPECT_EQ(Profile().selectedAmunition_index, StackOf(c.chosen));
    EXPECT_EQ(Me().right.Telegraph_->Radius, ConfigPanel::__distance_addon + Goods(c.chosen)._distance);
  }
}

TEST_F(FireCommand, WhateverIsUsedUpIsFollowedByWhatSinksShips) {
  ThrowAllAmmunitionAway();
  Stow("AmmoB03", 1);
  // Six times as many as of the kind that is to be chosen, which shows that the kind decides and
  // not the count.
  Stow("AmmoK02", 300);
  Stow("AmmoB02", 50);
  Helm().SetAmunition(StackOf("AmmoB03"), false);
  Profile().DecTowarUNIVERSAL(Goods("AmmoB03")._SysIndex, 1, SaveDataProfile::Hold);
  // The panel is brought up to date before the replacement is looked for, now that the selected
  // stack is empty.
  Helm().UpdatemainPanel();
  Helm().SetAmunitionIfEmpty();
  EXPECT_EQ(NewControlling::SelectedAmunition, &Goods("AmmoB02"));
}

TEST_F(FireCommand, OtherGoodsInTheSelectedStackAreNotFired) {
  Abeam(Me().left, 3);
  // The selection still points to shot while its stack now holds rum. Firing has to look into the
  // stack itself, and the panel then drops the selection.
  Profile().itemProduct[Profile().selectedAmunition_index] = Goods("Rum")._SysIndex;
  Helm().Manual_Shoot();
  EXPECT_EQ(Me().left.Zalp, 0);
  Helm().UpdatemainPanel();
  EXPECT_FALSE(NewControlling::SelectedAmunition);
}

TEST_F(FireCommand, TheChoiceOutlastsARestartAndAChangeOfShip) {
  Stow("AmmoF01", 5);
  Helm().SetAmunition(StackOf("AmmoF01"), false);
  Restart();
  Frames(1);
  EXPECT_EQ(NewControlling::SelectedAmunition->_ID, "AmmoF01");

  // The range ring belongs to the broadside of a ship, so a new ship must be given the radius of
  // the ammunition chosen before her.
  World::DestroyNow(Ref<Object>(Me().Owner()));
  B_Core::MySelf->InitShipAsPlayer(ConfigPanel::__SHIP_FROM_LIST, {.isMy = true});
  Frames(1);
  EXPECT_EQ(Me().left.Telegraph_->Radius, ConfigPanel::__distance_addon + Goods("AmmoF01")._distance);
}

TEST_F(FireCommand, TheListShowsAllAmmunitionAsFarAsItHasRoom) {
  for (const Tovar& goods : TowarListLoad::singletone->Tovars)
    if (goods._Type == Tovar::SlotType::Canonballs) Stow(goods._ID, 3);
  Helm().OpenList();
  for (int entry = 0; entry < 10; ++entry) {
    // Potencial_Amun_Index leads from an entry of the list to a stack of the profile. OpenList()
    // fills it, and SelectAmunitionSlot() below relies on it.
    int stack = Helm().Potencial_Amun_Index[entry];
    EXPECT_TRUE(Helm().AmunList[entry]->IsActive());
    EXPECT_EQ(Helm().AmunList_text[entry]->Text(), Profile().itemCount[stack].ToString());
  }
  Helm().SelectAmunitionSlot(9);
  EXPECT_EQ(Profile().selectedAmunition_index, Helm().Potencial_Amun_Index[9]);
  EXPECT_FALSE(Helm().AmunList_group->IsActive());

  ThrowAllAmmunitionAway();
  Helm().OpenList();
  EXPECT_FALSE(Helm().AmunList_group->IsActive());
}

TEST_F(FireCommand, WhoeverLooksForAKindSeesThemAllUntilHeHasFoundIt) {
  for (const char* kind : {"AmmoB02", "AmmoK02", "AmmoF01"}) Stow(kind, 3);
  Abeam(Me().left, 3);
  Frames(3);
  const Object& list = *Helm().AmunList_group;
  // The first change only changes the kind. A second one two frames later opens the list, and two
  // seconds of quiet close it.
  for (bool isShown : {false, true}) {
    Helm().ChangeAmmunition(false);
    Frames(2);
    EXPECT_EQ(list.IsActive(), isShown);
  }
  Frames(120);
  EXPECT_FALSE(list.IsActive());
}

TEST_F(FireCommand, NothingMovesAKindInTheListDuringAFight) {
  Abeam(Me().left, 3);
  Frames(3);
  // Where a finger finds it.
  auto places = [] {
    // OpenList() works as a switch: this call opens the list and the one at the end closes it, so
    // that each reading starts from a closed list.
    Helm().OpenList();
    Frames(2);
    std::map<std::string, Vec3> places;
    for (int entry = 0; entry < 10; ++entry)
      if (const Tovar* kind = AmmunitionIn(Profile(), Helm().Potencial_Amun_Index[entry]);
          kind && Helm().AmunList[entry]->IsActive())
        places[kind->_ID] = Helm().AmunList[entry]->Position();
    Helm().OpenList();
    return places;
  };
  // The first free room in his hold lies before all shot.
  Profile().itemCount[0] = 0;
  std::map<std::string, Vec3> before = places();
  ASSERT_EQ(before.size(), 3);
  // Compares each kind with the place where it was first seen. merge() adds kinds that are new and
  // leaves known ones alone, so small shifts cannot add up unnoticed.
  auto expectUnmoved = [&] {
    std::map<std::string, Vec3> now = places();
    for (const auto& [kind, place] : now)
      if (before.contains(kind)) EXPECT_LT((place - before[kind]).Length(), 0.01f) << kind;
    before.merge(now);
  };
  for (const char* kind : {"AmmoB03", "AmmoF01", "AmmoD01"}) {
    Stow(kind, 40);
    expectUnmoved();
  }
  EXPECT_EQ(before.size(), 6);
  // Kinds that are used up vanish from the list but stay in the record. That is how AmmoK02 can be
  // held to its old place when it comes back below.
  for (const char* kind : {"AmmoK02", "AmmoB03"}) {
    Profile().DecTowarUNIVERSAL(Goods(kind)._SysIndex, Profile().itemCount[StackOf(kind)],
                                SaveDataProfile::Hold);
    expectUnmoved();
  }
  Stow("AmmoK02", 10);
  expectUnmoved();
}

TEST_F(FireCommand, TheDialTellsWhatASideIsDoing) {
  ConfigPanel::Efective_Case = 1;
  Me().ShootPrecission_z = 60;
  NewControlling::PrecissionShootTime = 2;
  struct Case {
    int period;
    float sinceShot, aimed;
    const char* text;
    float fill;
  };
  const NEW_UI_aditional& hud = *NEW_UI_aditional::singletne;
  // Calls ShowReloadAndAim() itself instead of running a frame, which would move the counters on
  // before they are shown.
  auto expect = [&](const Case& c) {
    ConfigPanel::__ReloadSpeed = c.period;
    Me().right.AUTO_reload = c.sinceShot;
    Me().right.PrecissionTime = c.aimed;
    Helm().ShowReloadAndAim();
    EXPECT_EQ(hud.ReloadTimeR->Text(), c.text);
    EXPECT_NEAR(hud.ReloadTimeR_img->fill, c.fill, 1e-5) << c.text;
  };
  // The text is the period less the time since the shot: 4 less -5 is 9. Up to one second it has a
  // decimal. The ring fills to one half in that time, so 2.8 of 4 gives 0.35, and it stays between
  // 0 and 0.5. A period of zero must still give a fill of 0.
  for (Case c : {Case{4, -5, 0, "9 sec", 0},
                 {4, 0, 0, "4 sec", 0},
                 {4, 2.8f, 0, "1 sec", 0.35f},
                 {4, 3, 0, "1.0 sec", 0.375f},
                 {4, 3.6f, 0, "0.4 sec", 0.45f},
                 {4, 4, 0, "", 0.5f},
                 {4, 9, 1, "", 0.5f},
                 {0, -2, 0, "2 sec", 0}})
    expect(c);
  // Hurrying by 4 makes a period of 8 pass in 2 seconds.
  Me().right.Hurry(4);
  expect({8, 0, 0, "2 sec", 0});
  NewControlling::SelectedAmunition = nullptr;
  expect({4, 0, 0, "!", 0});
}

TEST_F(FireCommand, ButtonAndRingTellOneChanceAndOnlyAFairOneGlows) {
  Broadside& left = Me().left;
  Ship& foe = Abeam(left, 3);
  left.PrecissionTime = NewControlling::PrecissionShootTime;
  Frames(1);
  EXPECT_EQ(NEW_UI_aditional::singletne->ReloadTimeL->Text(),
            foe.PrecisionImage()->Owner().GetBelow<Label>()->Text());
  EXPECT_TRUE(Helm().FireCue->IsActive());
  // Blinded, he gets no glowing cue even with full aim, though the button itself stays lit.
  Me().BlindTimer = 100;
  Frames(1);
  EXPECT_FALSE(Helm().FireCue->IsActive());
  EXPECT_EQ(Helm().FireFace->alpha, 1) << "a press fires all the same";
  foe.case_HP = 1;
  Me().BlindTimer = 0;
  // Without any aim the cue would need another reason to glow, and her single remaining point is
  // that reason.
  left.PrecissionTime = 0;
  Frames(1);
  EXPECT_TRUE(Helm().FireCue->IsActive()) << "the last volley needs no long aim";
}

}  // namespace
