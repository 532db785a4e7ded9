// What waits on the islands that the captain explores.

#include <vector>

#include "engine/scene/scenes.h"
#include "game/onfoot/cage_opening.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/chest_opening.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/islands/camp_data.h"
#include "game/onfoot/islands/isl_location.h"
#include "game/onfoot/islands/terrian_initer.h"
#include "game/onfoot/islands/terrian_initer_det.h"
#include "game/onfoot/skeleton.h"
#include "game/world/chunks_controller.h"
#include "game/world/relief.h"
#include "game/world/scenes_factory.h"
#include "tests/events/scripts_test.h"

namespace {

// The captain walks on IslLost.
class Islands : public ScriptsTest {
 protected:
  // Tests call this themselves instead of leaving it to SetUp, so that those with scripts can read
  // them first. The wait at the end means that nothing is still loading when the captain is first
  // put ashore.
  void Begin() {
    Explore::ExploreMode = true;
    walk = Scenes::Add("islands/IslLost");
    island = walk->Roots().front()->Get<TerrianIniterDet>();
    island->Init();
    Load();
  }
  // The places are unloaded while the scene that holds them is still open. The unit list and the
  // mode are static, so whatever stayed in them would reach into the next test.
  void End() {
    island->UnloadAllLocations();
    Scenes::Close(walk);
    CaptainOnFoot::Leave();
    Explore::AllEnemOrAllay.clear();
    Explore::ExploreMode = false;
    Frames(3);
  }
  // A test that never called Begin has no walk to end, and one that calls End itself must empty
  // walk afterwards, or everything would be closed twice.
  void TearDown() override {
    if (walk) End();
  }

  // There is no limit here: the frames run until the factory has nothing left to load, so a load
  // that never finishes hangs the test.
  void Load() const {
    while (!island->GetScenesFactory()->LoadingDone()) Frames(1);
  }
  // The first call brings the captain ashore, and later calls move him at one stroke. The first
  // frames let the places notice where he is and ask for their scenes, Load waits for those, and
  // the last frames let them act on what has arrived.
  void GoTo(int place) const {
    Vec3 there = Place(place).Owner().Position();
    if (CaptainOnFoot::Singletone)
      CaptainOnFoot::Singletone->Owner().SetPosition(there);
    else
      ChunksController::hero = CaptainOnFoot::Come(there, 0).Owner();
    // Filled up at each move, so that guards who strike him during these frames do not end the
    // test.
    Hero::health = 10'000;
    Frames(20);
    Load();
    Frames(10);
  }
  // Places are counted from 1 and the list from 0: Place(2) is element 1.
  IslLocation& Place(int number) const { return *island->AllIslLocationComplex[number - 1]; }
  // The place must be loaded, for its scene is used without a check.
  CampData& Camp(int place) const {
    return *Place(place).GetLocationScene()->Roots().front()->Get<CampData>();
  }
  List<Ref<Skeleton>> EnemiesAt(int place) const {
    std::vector<Ref<Skeleton>> all = Camp(place).Owner().GetAllBelow<Skeleton>(Among::All);
    return {all.begin(), all.end()};
  }

  Ref<Scene> walk;
  Ref<TerrianIniterDet> island;
};

}  // namespace

TEST_F(Islands, WhoeverWasLeftAtAPlaceIsThereWhenTheCaptainComesBack) {
  Begin();
  for (const Ref<IslLocation>& place : island->AllIslLocationComplex) {
    // Between 6 and 16 a place is loaded but hidden. From place 3 the second place has to fall
    // into that range, and from place 6 beyond it.
    place->loadDistance = 16;
    place->showDistance = 6;
  }
  GoTo(2);
  List<Ref<Skeleton>> guards = EnemiesAt(2);
  ASSERT_EQ(guards.Count(), 2);
  World::DestroyNow(Ref<Object>(guards[0]->Owner()));
  guards[1]->HP = 20;
  Place(2).OpenedChestsHere = 1;

  GoTo(3);
  EXPECT_TRUE(Place(2).IsLoaded()) << "he is still near";
  EXPECT_FALSE(Camp(2).Owner().IsActive());
  GoTo(6);
  EXPECT_FALSE(Place(2).IsLoaded());
  // On the way back he passes place 3, so place 2 is loaded anew before he stands in it.
  GoTo(3);
  GoTo(2);
  ASSERT_EQ(EnemiesAt(2).Count(), 1);
  EXPECT_LE(EnemiesAt(2)[0]->HP, 20);
  EXPECT_FALSE(Camp(2).AllChests[0]->IsFull());
}

TEST_F(Islands, ATownIsEnteredAmongItsHousesAndNotFromAfar) {
  Read(
      "IslLost title=Wine at-once\n  sign\n"
      "SYS_TOWN_1 title=Rum\n  harbour market within=IslLost faction=traders warehouse=575\n    market "
      "Wine\n");
  Begin();
  GoTo(4);
  EXPECT_TRUE(Camp(5).Owner().IsActive());
  EXPECT_FALSE(Events::InTown);
  GoTo(5);
  EXPECT_TRUE(Events::InTown);
  EXPECT_TRUE(Events::InTown_serv_market);
  // The number is the warehouse given in the script above.
  EXPECT_EQ(Events::InTown_SAVEINDEX, 575);
  GoTo(4);
  EXPECT_FALSE(Events::InTown);
  GoTo(5);
  // He leaves from the middle of the town, so End itself has to clear the flag. Emptying walk then
  // keeps TearDown from ending a second time.
  End();
  walk = {};
  EXPECT_FALSE(Events::InTown) << "he has gone back to his ship";
}

TEST_F(Islands, APlaceFromWhichHeHasTurnedAwayStaysHidden) {
  Begin();
  Place(1).Unload(true);
  Place(1).Show();
  Place(1).Hide();
  // Stands in for a scene whose loading ends after the place was hidden again. It is handed over
  // by hand, so the order of events does not hang on how fast anything loads.
  Ref<Object> late = Object::Create("Late");
  late->Add<CampData>();
  late->SetActive(false);
  Place(1).OnLocationLoad("islands/IslLost-1", late);
  EXPECT_FALSE(late->IsActive());
}

TEST_F(Islands, ATaskFillsItsPlaceOnceAndLeadsOnToTheNextOne) {
  Read(
      "IslLost title=Wine at-once\n  sign\n"
      "Errand title=Rum at-once\n  island 203 IslLost\n  favour traders 1\n  island 202 IslLost\n");
  Begin();
  GoTo(3);
  EXPECT_TRUE(Place(3).ProcIt);
  EXPECT_FALSE(Place(2).ProcIt);
  // A mark to tell by: if the second look for tasks filled the place again, the 1 would not be
  // expected to last.
  Place(3).OpenedChestsHere = 1;
  island->LookForTasks();
  EXPECT_EQ(Place(3).OpenedChestsHere, 1) << "the task has had its chest";

  // What is still to do is named in a fixed order, fight, cage, chest, so each step below removes
  // just the thing named last.
  auto expectTask = [this](const char* key) { EXPECT_EQ(Place(3).StillToDo(), key); };
  expectTask("island_task_fight");
  for (const Ref<Skeleton>& guard : EnemiesAt(3)) World::DestroyNow(Ref<Object>(guard->Owner()));
  expectTask("island_task_cage");
  Camp(3).AllCages[0]->SetActive(false);
  expectTask("island_task_chest");
  Frames(30);
  EXPECT_EQ(Script("Errand").EXE, 0);
  Camp(3).AllChests[0]->SetActive(false);
  Frames(60);
  // The script goes from 0 to 2 because the favour at step 1 asks nothing of him and is passed on
  // the way to the next island.
  EXPECT_EQ(Script("Errand").EXE, 2);
  EXPECT_FALSE(Place(3).ProcIt);
  EXPECT_TRUE(Place(2).ProcIt);
  Load();
  EXPECT_EQ(EnemiesAt(2).Count(), 2) << "the place is as new";
}

// He slides down slopes that he cannot climb, and is caught nowhere below them.
TEST_F(Islands, FromWhereverHeGetsHeGetsBackToHisBoat) {
  constexpr float step = 0.05f;
  for (const char* name : {"IslLost", "IslForgotten", "IslOskolok"}) {
    // The ground is made without the island's scene, so Begin is not called. HeightAt, MayStep and
    // LeadsDown are static, which is why currentIsland has to be set before they are asked.
    const Ref<TerrianIniter> ground = Object::Create(name)->Add<TerrianIniter>();
    ground->IslDetailsTemplate = name;
    TerrianIniter::currentIsland = ground;
    const Relief& land = Relief::Of(name);
    // The land is a grid with side squares in a row, numbered row by row from the corner at
    // -Reach. Square side + 3 is column 3 of row 1, so its x is 0.15 and its z 0.05 from that
    // corner.
    const int side = static_cast<int>(2 * land.Reach() / step);
    auto middleOf = [&](int square) {
      return Vec3{static_cast<float>(square % side) * step - land.Reach(), 0,
                  static_cast<float>(square / side) * step - land.Reach()};
    };
    // Fills the grid from the boat. With isBack each step is tested from the new square towards
    // the known one, which finds the squares that lead to the boat instead of those it leads to.
    // The two can differ, since a slope may be slid down but not climbed.
    auto reached = [&](bool isBack) {
      const Vec2 boat = land.Landings()[0].ashore;
      std::vector<bool> found(static_cast<size_t>(side * side));
      std::vector<int> open{static_cast<int>((boat.y + land.Reach()) / step) * side +
                            static_cast<int>((boat.x + land.Reach()) / step)};
      found[static_cast<size_t>(open[0])] = true;
      while (!open.empty()) {
        const int here = open.back();
        open.pop_back();
        for (int next : {here + 1, here - 1, here + side, here - side, here + side + 1, here + side - 1,
                         here - side + 1, here - side - 1}) {
          if (next < 0 || next >= side * side || found[static_cast<size_t>(next)]) continue;
          const Vec3 from = middleOf(isBack ? next : here), to = middleOf(isBack ? here : next);
          if (TerrianIniter::HeightAt(from) < 0 || TerrianIniter::HeightAt(to) < 0) continue;
          if (!TerrianIniter::MayStep(from, to) && !TerrianIniter::LeadsDown(from, to)) continue;
          found[static_cast<size_t>(next)] = true;
          open.push_back(next);
        }
      }
      return found;
    };
    const std::vector<bool> there = reached(false), back = reached(true);
    int places = 0, caught = 0;
    for (size_t square = 0; square < there.size(); ++square) {
      places += there[square];
      caught += there[square] && !back[square];
    }
    // Without this a fill that got nowhere would pass, having nobody caught. 10,000 squares of
    // 0.05 by 0.05 are 25 square units.
    EXPECT_GT(places, 10'000) << name;
    EXPECT_EQ(caught, 0) << name;
    TerrianIniter::currentIsland = nullptr;
    World::DestroyNow(Ref<Object>(ground->Owner()));
  }
}
