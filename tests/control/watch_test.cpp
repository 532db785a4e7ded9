/*
 * Moves ships about the player's by hand and checks what the helm makes of them at its next look:
 * whom he fights and sees, how the sails stand, which far ships are taken away and which waiting
 * ones are launched. LookOut makes the timed checks due and runs one frame, so a test need not
 * wait for them. The fight is remembered from one look to the next, hence the order of distances
 * within a test matters: the same distance can keep a fight and yet be too far to begin one. The
 * rest covers grappling, the trail on the map and the pause offered in stereo.
 */
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/interface/slider.h"
#include "engine/picture/sprite_renderer.h"
#include "game/control/grapples.h"
#include "game/onfoot/boarding_crews.h"
#include "game/outfit/config_panel.h"
#include "game/ships/boarding_ring.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/monsters/colossus_attack.h"
#include "game/ships/ship.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/ship_params.h"
#include "game/ships/telegraph.h"
#include "game/ui/v_message.h"
#include "game/world/new_global_map.h"
#include "tests/control/helm_test.h"

namespace {

class Watch : public HelmTest {
 protected:
  static constexpr int Friend = 0, Enemy = 100;

  static const ShipParams& Cutter() { return ShipListLoader::SingletoneEnemy->ShipParams[0]; }
  // Measured from where his ship is at the moment of the call. Once she has moved, the same
  // distance gives another place.
  static Vec3 Beside(float distance) { return Mine().Owner().Position() + Right * -distance; }
  static Ref<Ship> Launch(int flag, float distance, bool isAI = true) {
    Vec3 place = Beside(distance);
    Ref<Ship> ship = B_Core::MySelf->InitShipAsPlayer(
        Cutter(), {.Flag = flag, .SpounX = place.x, .SpounY = place.z, .isAI = isAI});
    Frames(1);
    return ship;
  }
  static List<Arrival>& Queue() { return Events::Singletone->arrivals; }
  // Only the address of params is kept, so they have to outlive the entry in the queue.
  static void Queue(const ShipParams& params, float distance, int flag = Friend) {
    Queue().push_back({.params = &params, .flag = flag, .place = Beside(distance)});
  }
  // Without the reset a check might not be due in this frame, and the test would read the result
  // of an earlier look.
  static void LookOut() {
    NewControlling::ResetTimers();
    Frames(1);
  }
  // Counts his own ship too: with one other ship the result is 2. The list is rebuilt first, as it
  // may lag behind.
  static int Ships() {
    Ship::RecalcShipList();
    return Ship::ShipsArray.Count();
  }
};

}  // namespace

TEST_F(Watch, KnowsWhoIsNearAndWhoIsInSight) {
  // A friend at 5 is nearer than the enemy in every case and must never be taken for one.
  Launch(Friend, 5);
  Ref<Ship> enemy = Launch(Enemy, 43);
  const struct {
    float distance;
    bool isNear, isSeen;
  } places[] = {{43, false, false}, {42, false, true}, {20.2f, false, true}, {19.8f, true, true}};
  for (auto [distance, isNear, isSeen] : places) {
    enemy->Owner().SetPosition(Beside(distance));
    LookOut();
    EXPECT_EQ(NewControlling::EnemyInAGR == enemy, isNear) << distance;
    EXPECT_EQ(NewControlling::EnemyInVISION == enemy, isSeen) << distance;
    EXPECT_EQ(B_Core::MyShip->NearestEnemyShip == enemy, isNear) << distance;
  }
}

TEST_F(Watch, GoesOnFightingWhoHasOnlyDriftedApart) {
  Ref<Ship> enemy = Launch(Enemy, 15);
  auto isFoughtAt = [&](const Vec3& place) {
    enemy->Owner().SetPosition(place);
    LookOut();
    return NewControlling::EnemyInAGR == enemy;
  };
  EXPECT_TRUE(isFoughtAt(Beside(15)));
  // Beyond the 20 at which a fight begins, yet it goes on.
  EXPECT_TRUE(isFoughtAt(Beside(27)));
  EXPECT_TRUE(isFoughtAt(Beside(35))) << "a gale blows her away";
  EXPECT_TRUE(isFoughtAt(Beside(27)));
  // She is put back to 35 again and again, as he may move meanwhile. After these 540 frames her
  // absence counts as lasting.
  for (int second = 0; second < 9; ++second, Frames(60)) enemy->Owner().SetPosition(Beside(35));
  EXPECT_FALSE(isFoughtAt(Beside(35))) << "she stays away";
  EXPECT_FALSE(isFoughtAt(Beside(27))) << "it has to begin anew";

  EXPECT_TRUE(isFoughtAt(Beside(15)));
  Mine().Ship_TargetSpeed = 1;
  // His forward axis points to the stern, so adding it puts her behind him.
  auto astern = [] { return Mine().Owner().Position() + Mine().Owner().ForwardAxis() * 24; };
  EXPECT_TRUE(isFoughtAt(astern()));
  // 24 is less than the 27 that kept the fight alive above. What ends it here is that he sails
  // away from her with his sails set. She gets his heading each time, so that she does not turn
  // across his wake.
  for (int i = 0; i < 12; ++i) {
    enemy->Owner().SetRotation(Mine().Owner().Rotation());
    Frames(30);
    isFoughtAt(astern());
  }
  EXPECT_FALSE(NewControlling::EnemyInAGR) << "he runs";
}

// He sails off to load, and comes about: on the pad his next press of Fire had opened the chart.
TEST_F(Watch, GoesOnFightingAFortThatHeHasHitUntilHeIsWellAway) {
  const struct {
    bool isHit;
    float astern;
    bool isFought;
  } cases[] = {{false, 25, false}, {true, 25, true}, {true, 30, false}};
  // The fort starts at 15 in each case, so that a fight has begun before he runs. Only the hit and
  // the distance astern differ.
  for (const auto& one : cases) {
    ShipState::ClearShips();
    Ref<Ship> tower = Launch(Enemy, 15);
    tower->IsTower = true;
    tower->hasCaptain = false;
    tower->wasHitByPlayer = one.isHit;
    LookOut();
    ASSERT_TRUE(NewControlling::EnemyInAGR == tower);
    Mine().Ship_TargetSpeed = 1;
    for (int i = 0; i < 14; ++i) {
      tower->Owner().SetPosition(Mine().Owner().Position() + Mine().Owner().ForwardAxis() * one.astern);
      Frames(30);
    }
    EXPECT_EQ(NewControlling::EnemyInAGR == tower, one.isFought) << one.isHit << ' ' << one.astern;
    // Where the fight goes on he must really be running, or it would have lasted for no better
    // reason than that he stayed.
    EXPECT_TRUE(Helm().IsRunning() || !one.isFought);
  }
}

TEST_F(Watch, LetsGoWhoHasGivenUpBeyondHisGuns) {
  Ref<Ship> enemy = Launch(Enemy, 10);
  auto isFoughtAt = [&](float distance) {
    enemy->Owner().SetPosition(Beside(distance));
    LookOut();
    return NewControlling::EnemyInAGR == enemy;
  };
  // Taken from the guns he carries, so the test holds for any range they have.
  float reach = B_Core::MyShip->left.Telegraph_->Radius;
  EXPECT_TRUE(isFoughtAt(19));
  enemy->ESC_SURREND = true;
  EXPECT_TRUE(isFoughtAt(reach - 0.1f));
  EXPECT_FALSE(isFoughtAt(reach + 0.1f));
  // Just within reach keeps a fight but does not begin one again. With one limit for both, a ship
  // drifting about it would start and end the fight at each look.
  EXPECT_FALSE(isFoughtAt(reach - 0.1f)) << "she has to come clearly nearer";
  EXPECT_TRUE(isFoughtAt(reach / 2));

  Ref<Ship> other = Launch(Enemy, 19);
  EXPECT_FALSE(isFoughtAt(reach + 1));
  EXPECT_TRUE(NewControlling::EnemyInAGR == other);
  EXPECT_TRUE(NewControlling::EnemyInVISION == other) << "she hides nobody who still comes";
  // 25 is beyond the distance that begins a fight, but this one has been going on since 19.
  other->Owner().SetPosition(Beside(25));
  EXPECT_FALSE(isFoughtAt(reach + 1));
  EXPECT_TRUE(NewControlling::EnemyInAGR == other) << "he has only drifted apart from that one";
}

TEST_F(Watch, EndsTheFightOnceForWhoeverLiesThereToBeBoarded) {
  Ref<Ship> enemy = Launch(Enemy, 10);
  auto isFoughtAt = [&](float distance) {
    enemy->Owner().SetPosition(Beside(distance));
    LookOut();
    return NewControlling::EnemyInAGR == enemy;
  };
  EXPECT_TRUE(isFoughtAt(19));
  enemy->ESC_SURREND = true;
  // Taking the sails is not enough: what follows from it is worked out by RefreshDebuffs.
  enemy->parus_HP = 0;
  enemy->RefreshDebuffs();
  Frames(30);
  EXPECT_TRUE(isFoughtAt(19));
  // The same ship at the same 19 was still fought before this note and is so after it. Only the
  // distance of 29 lets her go, and then 19 no longer brings the fight back, though it began it at
  // first. He has to come as near as 5.
  BoardingRing::NoteBoarding();
  Frames(30);
  EXPECT_TRUE(isFoughtAt(19)) << "a wreck without a ring does not get away either";
  EXPECT_FALSE(isFoughtAt(29));
  EXPECT_FALSE(isFoughtAt(19));
  EXPECT_TRUE(isFoughtAt(5)) << "he has come back for her";
}

TEST_F(Watch, SetsTheSailsForAFightUnlessTheCaptainHasFurledThem) {
  Launch(Enemy, 10);
  // Sets full sail, furls it in one of several ways and lets the helm see the enemy. It returns
  // what the sails are then.
  auto sailsAfter = [](void (*furl)()) {
    Helm().OrderSails(100);
    furl();
    LookOut();
    return Mine().Ship_TargetSpeed;
  };
  // The first two ways only change the speed and are undone. The last two are his own orders
  // through the button and the key, and they stand.
  EXPECT_EQ(sailsAfter([] { Mine().Ship_TargetSpeed = 0; }), 1);
  EXPECT_EQ(sailsAfter([] { Helm().SetParusSpeed(0); }), 1);
  EXPECT_EQ(sailsAfter([] { Helm().Toggle_Speed(); }), 0);
  EXPECT_EQ(sailsAfter([] { Press('s'), Press('s'); }), 0);
}

// The same key has just led him from the chart to her.
TEST_F(Watch, KeepsWhoeverHasComeToFightFromOpeningTheChartAgain) {
  NewGlobalMap::MapShowed = NewGlobalMap::MapTargetShowed = true;
  // The chart has to have been open for a moment, as its closing is what starts the delay for the
  // key.
  Frames(2);
  NewGlobalMap::MapShowed = NewGlobalMap::MapTargetShowed = false;
  // At 40 she is in sight but too far off for a fight, so it is not a fight that keeps the chart
  // shut.
  Launch(Enemy, 40);
  LookOut();
  Frames(90);
  Press('m');
  EXPECT_FALSE(V_blackScreen::WasShown);
  Frames(360);
  // Makes sure that the key works again because time has passed, with still no fight either way.
  ASSERT_FALSE(NewControlling::EnemyInAGR);
  Press('m');
  EXPECT_TRUE(V_blackScreen::WasShown);
}

TEST_F(Watch, EndsTheHurryWhenSomethingNeedsHisEyes) {
  const struct {
    const char* what;
    void (*change)(bool);
  } sights[] = {
      {"spyglass", [](bool on) { NewControlling::SetZoom(on); }},
      {"enemy", [](bool on) { on ? static_cast<void>(Launch(Enemy, 5)) : Ship::ClearShips(); }},
      {"colossus", [](bool on) { ColossusAttack::AttackCount = on; }},
      {"town", [](bool on) { Events::InTown = on; }},
  };
  for (auto [what, change] : sights) {
    // Lets the helm notice that the sight of the last round is gone, before the hurry starts anew.
    LookOut();
    V_Core::SetSlowMo(2);
    LookOut();
    // The hurry has to survive a look that finds nothing. Otherwise the check after the change
    // would prove little.
    EXPECT_EQ(V_Core::UserSlowMo, 2) << what;
    change(true);
    LookOut();
    EXPECT_EQ(V_Core::UserSlowMo, 1) << what;
    change(false);
  }
}

TEST_F(Watch, LetsFarShipsGoOneByOneUnlessAnotherPlayerIsThere) {
  Ref<Ship> near = Launch(Friend, 43), first = Launch(Friend, 60), second = Launch(Enemy, 70);
  Ref<Object> player = Object::Create("marker");
  // A bare object on the map at the place that belongs to 100 stands for the other player. While
  // it is listed, neither far ship goes.
  player->SetPosition(NewGlobalMap::ToMap(Beside(100)));
  Ship::MapShipsArray = {player};
  LookOut();
  EXPECT_TRUE(first && second);
  Ship::MapShipsArray.clear();
  LookOut();
  // One ship goes at a look, here the one at 60, and the one at 70 has to wait for the next. The
  // ship at 43 stays throughout.
  EXPECT_TRUE(!first && second);
  Frames(32);
  EXPECT_TRUE(near && !second);

  // At 60 like the first, but steered by no AI, and such a ship is never sent away.
  Ref<Ship> peer = Launch(Friend, 60, false);
  LookOut();
  EXPECT_TRUE(peer);
}

TEST_F(Watch, LaunchesTheQueueFromItsEndTwiceASecond) {
  Queue(Cutter(), 5);
  // Put in last and therefore launched first, which the place near 9 below confirms.
  Queue(Cutter(), 9, Enemy);
  Queue().back().withholdsRepair = true;
  LookOut();
  Ref<Ship> ship = B_Core::LastSpounedShip;
  EXPECT_NEAR(ship->Owner().Position().x, Beside(9).x, 0.1f);
  // Withholding the repair must not take the recruitment away as well.
  EXPECT_TRUE(ship->is_AI && ship->IsEnemy() && ship->isDisabledRepair && !ship->isDisabledRecruitment);
  // One frame of the look and these 28 make 29, just short of half a second at 60 a second. Four
  // more carry it past 30, and the second ship comes.
  Frames(28);
  EXPECT_EQ(Ships(), 2);
  Frames(4);
  EXPECT_EQ(Ships(), 3);
  EXPECT_TRUE(Queue().empty());
}

TEST_F(Watch, DropsFromTheQueueWhatMayNotCome) {
  // A copy, so that the new ID does not get into the shared list of ships.
  ShipParams reaper = Cutter();
  reaper.ID = "Grim_Reaper";
  // With this ship about, the reaper is not launched. Its entry must leave the queue all the same,
  // or it would be tried over and over.
  Launch(Friend, 5)->CaseIndex = 13;
  Queue(reaper, 9);
  LookOut();
  NewControlling::isDisabledEnemyShipSpawning = true;
  Queue(Cutter(), 9);
  LookOut();
  // His own ship and the friend, nothing from the queue.
  EXPECT_EQ(Ships(), 2);
  EXPECT_TRUE(Queue().empty());
}

TEST_F(Watch, GrapplesAShipThatLiesAlongside) {
  Ref<Ship> enemy = Launch(Enemy, 5);
  // Tries for 30 rounds of 6 frames to get her boarded. The ring is lit and put back each time,
  // since the frames in between may move or hide it, and the helm is updated directly with the
  // timers due.
  auto isBoardedAt = [&](float distance, float rudder = 0) {
    // Ropes left from the call before would shorten the wait, which is measured here.
    Grapples::LetGo();
    for (int tenth = 0; tenth < 30 && !Mine().UnderAbordage; ++tenth) {
      enemy->BoardingArea1->SetActive(true);
      enemy->BoardingArea1->SetPosition(Beside(distance));
      NewControlling::ResetTimers();
      Mine().Ship_RotationChange = rudder;
      Helm().UpdateMyShip();
      // Nothing may be final in the first 20 rounds. That is the time he has to steer clear.
      EXPECT_FALSE(tenth < 20 && Mine().UnderAbordage) << "he could not get away";
      Frames(6);
    }
    return Mine().UnderAbordage == enemy;
  };
  Ship::isDisabledAbordage = true;
  EXPECT_FALSE(isBoardedAt(0.5f));
  Ship::isDisabledAbordage = false;
  EXPECT_FALSE(isBoardedAt(5));
  // The rudder value with which he turns away from her, according to the side on which she lies.
  float away = Mine().Owner().ToLocal(enemy->Owner().Position()).x > 0 ? 1 : -1;
  EXPECT_FALSE(isBoardedAt(0.5f, away));
  // With grapeshot in his guns he first thins out a crew that might beat his.
  const Tovar* shot = std::exchange(HelmState::SelectedAmunition,
                                    FindTovar(TowarListLoad::singletone->Tovars, "AmmoS02"));
  Mine().Ship_TargetSpeed = 1;
  B_Core::MyShip->left.AUTO_reload = 0;
  const int blow = FittedShip::__AbordDamage_max;
  // Lowers the static damage until MightBeat holds or 0 is reached. WouldBeat must still be false
  // then, so the outcome is open and not settled, the case in which grapeshot makes him wait.
  while (!BoardingCrews::MightBeat(*B_Core::MyShip, *enemy) && FittedShip::__AbordDamage_max > 0)
    --FittedShip::__AbordDamage_max;
  EXPECT_FALSE(BoardingCrews::WouldBeat(*B_Core::MyShip, *enemy));
  EXPECT_FALSE(isBoardedAt(0.5f));
  HelmState::SelectedAmunition = shot;
  // Shared by the whole game, so it is put back for this last part and for the tests to come.
  FittedShip::__AbordDamage_max = blow;
  EXPECT_TRUE(isBoardedAt(0.5f));
  EXPECT_TRUE(enemy->UnderAbordage == B_Core::MyShip && enemy->BoardedOnce && V_blackScreen::WasShown);

  // Untied by hand, as if the boarding were over. She has been boarded once, so the next attempt
  // finishes her instead of starting another.
  Mine().UnderAbordage = enemy->UnderAbordage = nullptr;
  EXPECT_FALSE(isBoardedAt(0.5f));
  EXPECT_TRUE(enemy->DEFEATED);
}

TEST_F(Watch, LeavesDotsOnTheMapAndLetsTheHoursPass) {
  NewGlobalMap& map = *NewGlobalMap::singletone;
  map.WayPoints.resize(3);
  NewGlobalMap::WriteFromOpenWorld = 0;
  Vec3 start = NewGlobalMap::OpenWrldLastCrd = Mine().Owner().Position();
  int sailed = Profile().statistics.distancePassed, row = Helm().PrevOWcrdY;
  float hour = Profile().map.time;
  // Half a unit short of the 10 at which a step of the voyage is counted, and so nothing may
  // change yet.
  Mine().Owner().SetPosition(start - Forward * 9.5f);
  Frames(30);
  EXPECT_EQ(Profile().statistics.distancePassed, sailed);
  Mine().Owner().SetPosition(start - Forward * 10);
  Frames(30);
  EXPECT_EQ(Profile().statistics.distancePassed, sailed + 1);
  EXPECT_LT((NewGlobalMap::ToWorld(map.WayPoints[1]->Owner().Position()) - (start - Forward * 10)).Length(),
            0.1f);
  EXPECT_EQ(Helm().PrevOWcrdY, row - 1);
  EXPECT_NEAR(Profile().map.time - hour, 0.019f, 0.001f);

  // The ring is full: the oldest one goes.
  for (float way : {20, 30}) {
    Mine().Owner().SetPosition(start - Forward * way);
    Frames(1);
  }
  for (auto [dot, way] : {std::pair{1, 30}, {2, 20}})
    EXPECT_NEAR(NewGlobalMap::ToWorld(map.WayPoints[dot]->Owner().Position()).z, start.z - way, 0.1f);
}

TEST_F(Watch, DividesByNoMaximumOfZero) {
  Helm().CamShipLink[0] = Launch(Enemy, 5);
  // Nought divided by nought gives a value that is not equal to itself, so comparing the bar with
  // 0 would fail. The artefact power below has the same trouble with its maximum.
  Helm().CamShipLink[0]->Max_HP_case = 0;
  ConfigPanel::ActiveArtefacts = ConfigPanel::__ArtefMagicMax = 0;
  NewControlling::ResetTimers();
  Helm().UpdateMyShip();
  EXPECT_EQ(Helm().CamAlignHP[0]->fill, 0);
  EXPECT_EQ(Helm().ArtefactPower->Value(), 0);
}

TEST_F(Watch, OffersARestOnTheMapAfterAnHourInStereo) {
  V_camera::Stereo3D = Settings().TV3DRender = true;
  // 61 minutes at 50 steps a second, 183,000 steps. They are called directly because drawing that
  // many frames would take far too long.
  for (int step = 0; step < 61 * 60 * 50; ++step) Helm().OnStep();
  // The hour is over, but at sea he is not to be disturbed. The offer waits for the map.
  EXPECT_FALSE(V_Message::singletone->IsOpened());
  NewGlobalMap::MapShowed = true;
  Frames(2);
  // The second button accepts the rest: it has to switch the stereo setting off and close the
  // message.
  Click(Interface::FindTap(V_Message::singletone->Btns[1]->Owner()).pixel);
  EXPECT_FALSE(Settings().TV3DRender || V_Message::singletone->IsOpened());
}
