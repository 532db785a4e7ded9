/*
 * Puts a captain near a reef that a story sends him to, and checks what he sees of it and when the
 * story moves on. Both tests read a three-step script and take the reef's place from its first
 * step. One goes from chart to sea and back; the other only notes the way.
 */
#include "game/events/story_sight.h"
#include "engine/picture/camera.h"
#include "engine/scene/world.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/world/new_global_map.h"
#include "tests/events/scripts_test.h"

namespace {

class StorySightTest : public ScriptsTest {};

// Wherever in these waters he has heard of it, and whether he has sailed since or not.
TEST_F(StorySightTest, WhoeverGoesToSeaHasItBeforeHisBowAndIsPromisedItOnce) {
  NewGlobalMap& map = *NewGlobalMap::singletone;
  NewGlobalMap::isDisabledOpenWorldResourcesLoading = false;
  for (bool hasSailed : {false, true}) {
    SCOPED_TRACE(hasSailed);
    Read("Gin title=Rum at-once\n  reach lamp_reef\n  wait 2 days\n  morale 5\n");
    const Vec3 reef = Events::NewEventsList()[0]->SCR[0].param_vec3[0];
    OpenChart();
    // About 0.09 off on the chart, the root of 0.07² + 0.06².
    map.PutShipAt({reef.x - 0.07f, reef.y - 0.06f});
    NewGlobalMap::AnyMapMovement = hasSailed;
    Frames(2);
    Events::Singletone->NEW_DisablingEnablingEventsPoint();
    ASSERT_TRUE(StorySight::Ahead());
    NEW_UI_aditional::singletne->Ship_Map_TimeGoStop_nodelegat();
    Frames(120);
    Ref<Object> place = World::Find("reef_with_lamp");
    ASSERT_TRUE(place);
    EXPECT_LT((place->Position() - Mine().Owner().Position()).Length(), 16);
    // The bow points down the local z axis, so this means more than 8 ahead.
    EXPECT_LT(Mine().Owner().ToLocal(place->Position()).z, -8);
    EXPECT_TRUE(Camera::Main()->HasInView(place->Position(), 0));
    OpenChart();
    NewGlobalMap::AnyMapMovement = true;
    EXPECT_FALSE(StorySight::Ahead()) << "whoever sails past it later has seen it";
    map.ShowMap(false, {}, false);
    Frames(120);
  }
}

TEST_F(StorySightTest, AtSeaItIsToldWhenItIsInView) {
  Read("Gin title=Rum at-once\n  reach lamp_reef\n  wait 2 days\n  morale 5\n");
  const NewEvent& story = *Events::NewEventsList()[0];
  const Vec3 reef = story.SCR[0].param_vec3[0];
  // The far place comes first, as a step once taken stays taken: 0.1 leaves the story at 0, 0.05
  // brings it to 1.
  for (auto [way, step] : {std::pair{0.1f, 0}, {0.05f, 1}}) {
    NewGlobalMap::singletone->PutShipAt({reef.x - way, reef.y});
    Events::Singletone->NoteWay();
    EXPECT_EQ(story.EXE, step) << way;
  }
}

}  // namespace
