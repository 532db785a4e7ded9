/*
 * A fight whose story asks for a boarding is played here from the guns' side: a ship that is
 * wanted alive must not be sunk by accident, is marked, and can be grappled. SetUp ties the
 * galleon to the story through InitedFromHere, and the rules ask that story whether boardings are
 * still owed. Tests switch them off by setting param_int_save to 1. RefreshDebuffs follows where a
 * pool is written directly and its effects are needed.
 */
#include "game/ships/prize.h"

#include "game/events/new_event.h"
#include "game/ships/aim.h"
#include "game/ships/boarding_ring.h"
#include "game/ships/sea_marker.h"
#include "tests/ships/guns_test.h"

namespace {

// The story that has sent the galleon wants one boarded.
class Prizes : public GunsTest {
 protected:
  void SetUp() override {
    GunsTest::SetUp();
    Settings().autoshoot = true;
    // param_int holds how many boardings are wanted, param_int_save how many there have been: 1
    // and 0, so one is still owed.
    story->SCR = {{.type = CommandTypes::Fight, .WAIT = true},
                  {.type = CommandTypes::IfBoardedInPreviousFight, .param_int = {1}, .param_int_save = 0}};
    foe = Abeam(Me().left, 4);
    foe->InitedFromHere = story;
    foe->SetFullHP(800, 400, 800);
  }

  static void LoadWith(std::string_view id) {
    Profile().AddTovarUNIVERSAL(Goods(id)._SysIndex, 400, SaveDataProfile::Hold, true, true);
    // Selected by its stack, which exists only once the goods are in the hold.
    Helm().SetAmunition(StackOf(id), false);
  }
  // Zalp is set to 0 first, so a volley from an earlier call cannot count. A false answer takes
  // the full 240 frames.
  static bool FiresByItself() {
    Load();
    Me().left.Zalp = 0;
    return Until([] { return Me().left.Zalp > 0; });
  }

  std::shared_ptr<NewEvent> story = std::make_shared<NewEvent>(NewEvent{.ID = "Prize", .ENABLE = 1});
  Ref<Ship> foe;
};

}  // namespace

TEST_F(Prizes, AreSparedByGunsThatFireByThemselves) {
  LoadWith("AmmoB02");
  EXPECT_FALSE(FiresByItself()) << "round shot would sink her";
  EXPECT_FALSE(Aim::IsWorthVolley(Me().left));
  LoadWith("AmmoK02");
  EXPECT_TRUE(FiresByItself());

  foe->SetFullHP(800, 400, 800);
  // Even with hardly any hull left she may be fired at, since this shot takes sails.
  foe->case_HP = 10;
  EXPECT_TRUE(FiresByItself());
  Frames(120);
  EXPECT_FALSE(foe->DEFEATED) << "chain shot sinks nobody";

  foe->SetFullHP(800, 400, 800);
  // With the sails nearly gone she can be boarded, and more fire would gain nothing.
  foe->parus_HP = 10;
  foe->RefreshDebuffs();
  Frames(30);
  EXPECT_FALSE(FiresByItself()) << "she lies there to be boarded";

  // The debt is paid, so she is an enemy like any other and round shot is fine again.
  story->SCR[1].param_int_save = 1;
  LoadWith("AmmoB02");
  EXPECT_TRUE(FiresByItself()) << "he has boarded another one";
}

// Another ship of her name may sail beside her.
TEST_F(Prizes, BearASignUntilHeHasBoardedEnough) {
  Ref<Ship> stranger = Abeam(Me().right, 4);
  auto isMarked = [](const Ref<Ship>& ship) {
    return ship->MyMarker->Get<SeaMarker>()->QuestSign->IsActive();
  };
  Frames(2);
  EXPECT_TRUE(isMarked(foe) && !isMarked(stranger));
  story->SCR[1].param_int_save = 1;
  Frames(2);
  EXPECT_FALSE(isMarked(foe));
}

TEST_F(Prizes, StayAfloatOnceTheyCanBeBoarded) {
  // Without sails she can be boarded, and then even a fire of 5000 leaves her afloat. With full
  // sails the same harm sinks her, although the story still wants her.
  foe->parus_HP = 0;
  foe->DamageShip(5000, 0, 0, ShipDamageType::Fire, true, false);
  Frames(30);
  EXPECT_FALSE(foe->DEFEATED);
  foe->parus_HP = foe->Max_HP_parus;
  foe->DamageShip(5000, 0, 0, ShipDamageType::Plain, true, true);
  Frames(2);
  EXPECT_TRUE(foe->DEFEATED) << "she could still sail: that was round shot";
}

TEST_F(Prizes, KeepSomebodyToBeBoarded) {
  // Far more than the crew has, yet one man is left while a boarding is owed. The same blow after
  // the debt is paid finishes her.
  foe->DamageShip(0, 0, 5000, ShipDamageType::Plain, true, true);
  Frames(2);
  EXPECT_TRUE(foe->team_HP == 1 && !foe->DEFEATED);
  story->SCR[1].param_int_save = 1;
  foe->DamageShip(0, 0, 5000, ShipDamageType::Plain, true, true);
  Frames(2);
  EXPECT_TRUE(foe->DEFEATED) << "he has boarded another one";
}

// With a long ship he would sail round and round the ring.
TEST_F(Prizes, AreGrappledByWhoeverPassesThem) {
  Ship::isDisabledAbordage = false;
  foe->Owner().SetPosition(Me().Owner().ToWorld({3, 0, -1}));
  foe->parus_HP = 0;
  foe->RefreshDebuffs();
  Me().Ship_TargetSpeed = Me().Ship_CurrentSpeed = 1;
  EXPECT_TRUE(Until([] { return static_cast<bool>(Me().UnderAbordage); }));
}

TEST_F(Prizes, AreGrappledByWhoeverHasRunPast) {
  Ship::isDisabledAbordage = false;
  // No boarding is owed here, so the grapple has to come without the story's help.
  story->SCR[1].param_int_save = 1;
  foe->parus_HP = 0;
  foe->team_HP = foe->Max_HP_team / 4;  // or his men would lose, and throw nothing
  foe->RefreshDebuffs();
  Me().Ship_TargetSpeed = Me().Ship_CurrentSpeed = 1;
  // She is astern for five frames and then ahead again, so having once left her behind must not
  // rule out a later grapple.
  foe->Owner().SetPosition(Me().Owner().ToWorld({1, 0, -3}));
  Frames(5);
  foe->Owner().SetPosition(Me().Owner().ToWorld({1.5f, 0, 2}));
  EXPECT_TRUE(Until([] { return static_cast<bool>(Me().UnderAbordage); }));
}

TEST_F(Prizes, AreNoFriends) {
  foe->parus_HP = 0;
  foe->RefreshDebuffs();
  Frames(2);
  EXPECT_TRUE(BoardingRing::IsShown(*foe));
  foe->FracIndex = Me().FracIndex;
  Frames(2);
  EXPECT_FALSE(BoardingRing::IsShown(*foe));
}

// Three decks in one battle are two too many.
TEST_F(Prizes, AreOnePerFightUnlessAStoryWantsMore) {
  foe->parus_HP = 0;
  foe->RefreshDebuffs();
  Frames(2);
  EXPECT_TRUE(BoardingRing::IsShown(*foe));
  // One boarding is noted for this fight. The story's ship keeps her ring; once she belongs to no
  // story, the limit of one applies and it goes.
  BoardingRing::NoteBoarding();
  Frames(2);
  EXPECT_TRUE(BoardingRing::IsShown(*foe));
  foe->InitedFromHere = nullptr;
  LoadWith("AmmoB02");
  Frames(2);
  EXPECT_FALSE(BoardingRing::IsShown(*foe));
}

TEST_F(Prizes, KeepTheGunsLoadedWithWhatTakesTheirSails) {
  LoadWith("AmmoB02");
  LoadWith("AmmoK01");
  // Loaded last and therefore selected, so the stock emptied below is this one. Of the two kinds
  // left, the other chain shot must be taken and not the round shot.
  LoadWith("AmmoK02");
  Frames(2);
  Stock() = 0;
  Helm().UpdatemainPanel();
  Helm().SetAmunitionIfEmpty();
  EXPECT_EQ(NewControlling::SelectedAmunition, &Goods("AmmoK01"));
}
