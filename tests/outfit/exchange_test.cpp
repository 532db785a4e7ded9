/*
 * Changes the hull in its slot, which replaces the whole ship object, and checks what passes to
 * the new one. Place, heading, layer and id go over, while hit points stay with each hull and
 * return with it. After an exchange the tests reach the ship through Mine() or B_Core::MyShip
 * again, since a Ref to the old one is empty. Later tests carry the hit points through restarts
 * and loaded profiles, and see where goods and men go for whom the new ship has no room.
 */
#include <set>

#include "engine/interface/graphic.h"
#include "engine/picture/camera.h"
#include "engine/scene/scene.h"
#include "game/control/auto_camera.h"
#include "game/control/v_camera.h"
#include "game/core/v_core.h"
#include "game/crew/crew.h"
#include "game/ships/ship.h"
#include "game/ui/alert.h"
#include "tests/outfit/outfit_test.h"

using ShipExchange = OutfitTest;

TEST_F(ShipExchange, PutsTheNewShipWhereTheOldOneWas) {
  Ref<Ship> old = B_Core::MyShip;
  int id = old->UniqueID;
  old->Owner().SetEuler({0, 75, 0});
  Frames(1);
  old->Owner().SetPosition({7, 0, -3});
  old->Owner().SetLayer(9);
  // Twice in a frame: the one between has never sailed.
  Equip(Hull, "ShipCutter");
  // The second exchange takes over from a ship that has not seen a frame, so place, heading and id
  // must already have reached her.
  Equip(Hull, "ShipGalleon");

  EXPECT_FALSE(old);
  EXPECT_EQ(Mine().hullIndex(), 7);
  EXPECT_EQ(Mine().UniqueID, id);
  EXPECT_EQ(Mine().Owner().Layer(), 9);
  EXPECT_EQ(Mine().Owner().Position(), (Vec3{7, 0, -3}));
  EXPECT_NEAR(Mine().Owner().Euler().y, 75, 0.5);
  EXPECT_EQ(HP(), (Points{2200, 1190}));
  Frames(30);
  // Neither the first ship nor the one between may still be listed as his own.
  EXPECT_EQ(std::ranges::count_if(Ship::ShipsArray, [](const Ref<Ship>& ship) { return ship->is_Me; }), 1);
}

TEST_F(ShipExchange, LeavesNothingOfTheOldShipBehind) {
  // Markers, aim zones and the like stand apart from their ship.
  auto roots = [] {
    // A multiset counts equal names, so a second marker of the same name shows up, which a plain
    // set would hide.
    std::multiset<std::string> names;
    for (const Ref<Object>& root : Mine().Owner().HomeScene()->Roots()) names.insert(root->Name());
    return names;
  };
  Frames(5);
  auto before = roots();
  // The row ends with the hull on which the test began, so the same names must stand in the scene
  // as before.
  for (const char* hull : {"ShipCutter", "ShipLs1", "ShipJunk", "ShipS0"}) {
    Equip(Hull, hull);
    Frames(5);
  }
  EXPECT_EQ(roots(), before);
}

TEST_F(ShipExchange, TheCameraGoesOnWithTheNewShipFromEveryView) {
  // The usual view, the first person and a special view on the ship herself. The last two hang on
  // the old ship at the moment of the exchange.
  void (*views[])() = {[] {}, [] { V_camera::CurCamera->Enter_firstPerson(); },
                       [] { Auto_camera::SetRakurs(B_Core::MyShip->LeftRightDamageCamera[0], 5, {}); }};
  for (auto look : views) {
    // Each round begins on the small ship again, since the one before ended on the galleon.
    Equip(Hull, "ShipS0");
    Frames(2);
    look();
    Frames(10);
    Equip(Hull, "ShipGalleon");
    Frames(2);
    // A camera within 7 of the ship that stayed behind would be at least 8 away after this move of
    // 15, and fail the check below.
    Mine().Owner().SetPosition(Mine().Owner().Position() + Vec3{15, 0, 0});
    Frames(240);
    const Camera& eye = *V_camera::CurCamera->CameraComponent;
    EXPECT_TRUE(eye.IsRunning());
    EXPECT_LT((eye.Owner().Position() - Mine().Owner().Position()).Length(), 7);
    // Otherwise the special view would last beyond its round.
    Auto_camera::LeaveSpecialViews();
  }
}

TEST_F(ShipExchange, LeavesEachHullItsOwnDamage) {
  Hurt({417, 333});
  Equip(Hull, "ShipGalleon");
  EXPECT_EQ(HP(), MaxHP());
  Hurt({1500, 900});
  for (int round = 0; round < 3; ++round) {
    Equip(Hull, "ShipS0");
    EXPECT_EQ(HP(), (Points{417, 333}));
    Equip(Hull, "ShipGalleon");
    EXPECT_EQ(HP(), (Points{1500, 900}));
    // No frame, then one, then two pass between the rounds, so the damage must be kept even when
    // exchanges follow each other within a frame.
    Frames(round);
  }
}

TEST_F(ShipExchange, AShipThatWasLeftWholeIsWholeWithBetterMen) {
  Equip(Hull, "ShipGalleon");
  // The better men come aboard while the other hull is in use. She was left with all her 600
  // points, and must return with the new maximum and not with the old 600.
  Stow("TC_4", 20);
  Stow("TP_4", 10);
  Equip(Hull, "ShipS0");
  EXPECT_GT(MaxHP().hull, 600);
  EXPECT_EQ(HP(), MaxHP());
}

TEST_F(ShipExchange, ANewShipHasNothingOfTheOneThatHeHadBefore) {
  int galleon = Goods("ShipGalleon")._SysIndex;
  constexpr int hold = SaveDataProfile::Hold;
  Equip(Hull, "ShipGalleon");
  Hurt({40, 30});
  Equip(Hull, "ShipS0");
  // Taking away and adding in one call is a move. The galleon goes ashore and returns, and her
  // damage stays with her.
  Profile().ChangeGoods({{galleon, -1, hold}, {galleon, 1, Warehouse}});
  Profile().ChangeGoods({{galleon, -1, Warehouse}, {galleon, 1, hold}});
  Equip(Hull, "ShipGalleon");
  EXPECT_EQ(HP(), (Points{40, 30})) << "she has only been laid up";
  // Two ways to get a ship. Plain function pointers allow no captures, so the second looks the
  // number up again.
  void (*ways[])() = {[] { Stow("ShipGalleon", 1); },
                      [] {
                        Profile().ChangeGoods({{Goods("ShipGalleon")._SysIndex, 1, hold}});
                      }};
  for (auto get : ways) {
    // The round before ended with a whole ship, so she needs new damage that could be carried
    // over.
    Hurt({40, 30});
    Equip(Hull, "ShipS0");
    // Taken away with nothing added in return, the galleon is gone for good, and the next one must
    // come whole.
    Profile().ChangeGoods({{galleon, -1, hold}});
    get();
    Equip(Hull, "ShipGalleon");
    EXPECT_EQ(HP(), MaxHP());
  }
}

TEST_F(ShipExchange, HitPointsOutlastRestarts) {
  // The cutter is also the hull on which every game is first launched.
  for (const char* hull : {"ShipS0", "ShipCutter"}) {
    Equip(Hull, hull);
    // Both a whole ship and a damaged one must come through.
    for (Points left : {MaxHP(), Points{417, 333}}) {
      Hurt(left);
      Compute();
      // Several starts in a row would also show a loss that each start adds to.
      for (int start = 0; start < 5; ++start) {
        Restart();
        ASSERT_EQ(HP(), left) << hull;
      }
    }
  }
}

TEST_F(ShipExchange, AProfileThatIsLoadedBringsItsOwnHitPoints) {
  Hurt({417, 333});
  Compute();
  Restart();
  // This damage is not followed by Compute, and loading must put the stored 417 and 333 in its
  // place.
  Hurt({50, 50});
  V_Core::GLOBAL_LOAD(true, true, true, true);
  EXPECT_EQ(HP(), (Points{417, 333}));
  Compute();
  // The hull has number 2, and her points stand at index 1.
  EXPECT_EQ(Profile().shipCaseHP[1], 417);

  // A new profile must not inherit the 417 of the one before.
  SavesManager::Instance->SetProfile(SavesManager::CreateProfile());
  Compute();
  EXPECT_EQ(HP(), (Points{600, 500}));
}

TEST_F(ShipExchange, InATownWhatHasNoSlotGoesIntoTheHoldWithoutCostingHitPoints) {
  EnterTown();
  Equip(Hull, "ShipGalleon");
  Equip(18, "Hull04");
  Equip(50, "Off_C_1");
  // Being disabled does not empty a slot: its goods stay through the exchange, while those in slot
  // 18 go into the hold.
  Slot(50).Enabled = false;
  Equip(Hull, "ShipS0");
  EXPECT_FALSE(Slot(18).GetEquippedTovar());
  EXPECT_EQ(Profile().GetTowarCountUNIVERSAL("Hull04", SaveDataProfile::Hold), 1);
  EXPECT_TRUE(Slot(50).GetEquippedTovar());
  EXPECT_EQ(MaxHP(), (Points{600, 500}));
  EXPECT_EQ(HP(), MaxHP());
}

TEST_F(ShipExchange, GunsWithoutMenCallForSomeThoughNoBerthIsFree) {
  // FindStack gives a negative number for men he has not got, and those are passed over.
  for (const char* id : {"TA_1", "TA_2", "TA_3", "TA_4", "TA_5", "TC_1", "TC_2", "TC_3", "TC_4", "TC_5"})
    if (int stack = Profile().FindStack(TowarListLoad::singletone->GetTypeByID(id), 0); stack >= 0)
      Profile().itemCount[stack] = 0;
  // As many as the crew may number, so the warning cannot depend on a free berth.
  Stow("TP_1", ConfigPanel::__TeamMAX);
  ConfigPanel::CalculateShipParametrs(true, true);
  const Object& mark = *ConfigPanel::Singleton->AvailableTeamProblems[0];
  EXPECT_TRUE(mark.IsActive());
  EXPECT_EQ(mark.Get<Alert>()->alertText->Text(), "!");
}

TEST_F(ShipExchange, InATownMenWithoutABerthWaitInTheWarehouseAsBoarders) {
  EnterTown();
  Stow("TW_1", 2);
  Stow("TP_1", 15);  // 33 men for 16 berths: one of each rank goes, and then another boarder
  Equip(Hull, "ShipCutter");

  // Id, number in the hold, number in the warehouse. 15 TP_1 and one TW_1 fill the 16 berths. TC_3
  // is in neither place, since those men go ashore as boarders.
  constexpr std::tuple<const char*, int, int> aboardAndAshore[] = {
      {"TA_1", 0, 3}, {"TA_4", 0, 3}, {"TA_5", 0, 4}, {"TC_3", 0, 0}, {"TP_1", 15, 0}, {"TW_1", 1, 0}};
  for (auto [id, aboard, ashore] : aboardAndAshore) {
    EXPECT_EQ(Profile().GetTowarCountUNIVERSAL(id, SaveDataProfile::Hold), aboard) << id;
    EXPECT_EQ(Profile().GetTowarCountUNIVERSAL(id, Warehouse), ashore) << id;
  }
  EXPECT_EQ(MaxHP(), (Points{370, 515}));
  EXPECT_EQ(HP(), MaxHP());
  EXPECT_TRUE(ConfigPanel::Singleton->AvailableTeamProblems[0]->IsActive());

  // No tavern is needed to take them back.
  ASSERT_FALSE(Crew::HasTavern());
  Equip(Hull, "ShipGalleon");
  // The argument is a rank: 5 brings one TA_5 aboard. It is asked only if men are waiting.
  EXPECT_TRUE(Crew::HasMenAshore() && Crew::TakeBack(5));
  EXPECT_EQ(Profile().GetTowarCountUNIVERSAL("TA_5", SaveDataProfile::Hold), 1);
}
