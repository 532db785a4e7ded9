/*
 * Checks two ornaments of the chart: clouds that thin out where the ship or the view has been, and
 * names written letter by letter along a curve. The fixture opens a small gallery scene for this,
 * and one test opens the whole game instead. Clouds are judged by their alpha or their number,
 * names by the letters that are active.
 */
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/scenes.h"
#include "game/loc/v_localization.h"
#include "game/world/fog_of_war_system.h"
#include "game/world/map_hider.h"
#include "game/world/map_text.h"
#include "game/world/new_global_map.h"
#include "tests/game_test.h"

namespace {

class MapOrnaments : public GameTest {
 protected:
  MapOrnaments() {
    Scenes::Open("gallery/Chart");
    Frames(1);
  }

  static std::string Name() {
    std::string name;
    // Letters that are not active are left out, since the list may hold more of them than the name
    // needs.
    for (const Ref<Object>& letter : World::First<MapText>()->Letters)
      if (letter->IsActive()) name += letter->Child("Glyph")->Get<Label>()->Text();
    return name;
  }
};

}  // namespace

TEST_F(MapOrnaments, CloudsThinOutForGoodWhereTheShipHasBeen) {
  MapHider& cloud = *World::First<MapHider>();
  // A reference, so each check below reads the alpha as it is by then.
  float& alpha = cloud.Get<SpriteRenderer>()->color.a;
  Object& ship = *NewGlobalMap::singletone->ShipPoint;
  ship.SetPosition(cloud.Owner().Position() + Right * 0.3f);
  Frames(2);
  EXPECT_NEAR(alpha, 0.6f, 0.01f);
  ship.SetPosition(Right * 3);
  Frames(2);
  EXPECT_NEAR(alpha, 0.6f, 0.01f);

  // From here the cloud changes only when told: each call takes 0.3 away, from 0.6 to 0.3 to 0,
  // and at 0 the cloud is switched off.
  cloud.ManualSetAlpha = true;
  for (float left : {0.3f, 0.0f}) {
    EXPECT_TRUE(cloud.Owner().IsActive());
    cloud.ManualUpdate(cloud.Owner().Position());
    EXPECT_NEAR(alpha, left, 0.01f);
  }
  EXPECT_FALSE(cloud.Owner().IsActive());
}

TEST_F(MapOrnaments, OnlyUnknownWatersLieUnderClouds) {
  Scenes::Open("Game");
  Frames(3);
  NewGlobalMap::singletone->PutOnScreen();
  Frames(2);
  // Looked up anew at each call, because the number below the chart shrinks as clouds go.
  auto clouds = [] { return World::First<NewGlobalMap>()->Owner().Child("Clouds")->GetAllBelow<MapHider>(); };
  auto drawn = clouds().size();
  ASSERT_GT(drawn, 5u);
  FogOfWarSystem::Instance->ExternalUpdateViewDistance(clouds()[0]->Owner().Position(), 20);
  Frames(120);
  EXPECT_LT(clouds().size(), drawn);
  EXPECT_GT(clouds().size(), 0u);
}

TEST_F(MapOrnaments, NamesAreWrittenAnewInEachLanguage) {
  EXPECT_EQ(Name(), "CALM WATERS");
  for (auto [language, name] :
       {std::pair{GameLanguage::Russian, "СПОКОЙНЫЕ ВОДЫ"}, {GameLanguage::Japanese, "凪の海"}}) {
    V_Localization::SetLang(language);
    EXPECT_EQ(Name(), name);
    const List<Ref<Object>>& letters = World::First<MapText>()->Letters;
    // The last letter is found by the length in characters, not by the end of the list. Angles run
    // from 0 to 360, so a first letter at 350 mirrors a last one at 10.
    float last = letters[TextLength(name) - 1]->LocalEuler().z;
    EXPECT_NEAR(letters[0]->LocalEuler().z, 360 - last, 0.01f) << "its middle stays in its place";
  }
}
