/*
 * Brings two hulls to the harbours of four seas and measures how long she needs to get clear of
 * the berth, once with the rudder amidships and once with it hard over. ComeTo has to run before
 * SecondsUntilFree, which reads the berth and the ship's place on the chart that ComeTo has left
 * behind. Both work on the one ship and the one map that the whole game shares.
 */
#include "game/ships/ship_state.h"
#include "game/world/location_load.h"
#include "game/world/map_loader.h"
#include "game/world/new_global_map.h"
#include "tests/outfit/outfit_test.h"

namespace {

class QuayTest : public OutfitTest {
 protected:
  // As when the chart is closed there. The harbour takes her sails in.
  static void ComeTo(const std::shared_ptr<NewEvent>& harbour) {
    NewGlobalMap& map = *NewGlobalMap::singletone;
    Vec3 place = harbour->SCR[0].visualComponent->Position();
    map.PutShipAt({place.x, place.z});
    Mine().Owner().SetPosition(NewGlobalMap::ToWorld(place));
    NewGlobalMap::MapShowed = true;
    map.OpenWorld(true, true, false);
    NewGlobalMap::MapShowed = false;
    // Gives the harbour up to 300 frames to become the current town event. Running out of patience
    // is not reported here.
    for (int patience = 300; patience > 0 && Events::Town_Event != harbour; --patience) Frames(1);
  }
  // Under all sail, and with the rudder hard over to the open water, or amidships.
  static float SecondsUntilFree(bool isTurning) {
    constexpr float shipLength = 2, patience = 20, frame = 1 / 20.0f;
    Vec3 berth = Location_Load::Instance->PlayerSpawn->Position();
    Vec3 town = NewGlobalMap::ToWorld(NewGlobalMap::singletone->ShipPointVirtual);
    // The sign follows the side on which the town lies in the ship's own axes: 1 for a positive x,
    // otherwise -1.
    float rudder = !isTurning ? 0 : Mine().Owner().ToLocal(town).x > 0 ? 1 : -1, seconds = 0;
    ConfigPanel::Efective_Parus = 1;  // the ship has her men
    // A ship that stays stuck yields about 20 seconds, which fails the caller's limit of 12.
    for (; seconds < patience && (Mine().Owner().Position() - berth).Length() < shipLength;
         seconds += frame) {
      Mine().Ship_TargetSpeed = 1;  // the harbour takes in her sails once
      Mine().Ship_RotationChange = rudder;
      Frames(1, frame);
    }
    return seconds;
  }
};

TEST_F(QuayTest, EveryShipLeavesEveryHarbourAsSoonAsSheSetsSail) {
  NewGlobalMap::isDisabledOpenWorldResourcesLoading = false;
  int harbours = 0;
  for (const char* hull : {"ShipCutter", "ShipLs1"}) {
    Equip(Hull, hull);
    for (int sea = 0; sea < 4; ++sea) {
      NewGlobalMap::singletone->ClearOpenWorld();
      MapLoader::singletone->LOAD_MAP(sea);
      for (const auto& event : Events::NewEventsList()) {
        const CMD& step = event->SCR[0];
        if (step.type != CommandTypes::Town || step.param_int[0] != sea) continue;
        for (bool isTurning : {false, true}) {
          ComeTo(event);
          float seconds = SecondsUntilFree(isTurning);
          EXPECT_LT(seconds, 12) << hull << " at " << event->ID << (isTurning ? ", turning" : "");
        }
        ++harbours;
      }
    }
  }
  // Both hulls count, so 16 means eight different harbours. Without this, a list with no towns
  // would pass.
  EXPECT_GE(harbours, 16);
}

}  // namespace
