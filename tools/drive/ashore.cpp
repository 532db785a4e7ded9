/*
 * Brings the captain to a landing by words of a script. WantLanding leaves a wish in
 * ExploreLandingTotems, LieBeforeIsland puts the ship before an island and plays frames until the
 * landing's ring is open, and LandOnIsland does the same and then goes ashore through that ring.
 */
#include "tools/drive/ashore.h"

#include <algorithm>
#include <cmath>

#include "engine/base/text.h"
#include "engine/scene/world.h"
#include "game/control/v_camera.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/explore_landing_totems.h"
#include "game/onfoot/islands/landing_ring.h"
#include "game/onfoot/islands/terrian_initer.h"
#include "game/onfoot/landing_kinds.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "game/ui/v_black_screen.h"
#include "game/world/map_loader.h"
#include "game/world/new_global_map.h"
#include "game/world/relief.h"
#include "tools/drive/play.h"
#include "tools/drive/words.h"

void WantLanding(Words& words) {
  std::string wanted = words.Next("a kind of landing");
  auto isWanted = [&](const LandingKind& kind) {
    return wanted == kind.id || wanted == ToText(static_cast<int>(kind.name));
  };
  auto kinds = LandingKind::All();
  auto kind = std::ranges::find_if(kinds, isWanted);
  if (kind == kinds.end()) throw GameError("no kind of landing is called " + wanted);
  ExploreLandingTotems::wantedKind = kind->name;
  // Without a further word the background becomes -1.
  ExploreLandingTotems::wantedBackground = words.AtEnd() ? -1 : words.NextInt("what stands above the gate");
}

void LieBeforeIsland(Words& words) {
  constexpr float before = 5;
  constexpr int patience = 600;
  std::string island = words.Next("an island");
  int number = words.NextInt("the number of a landing");
  // The loader's scene has no ship yet.
  for (int frame = 0; !B_Core::MyShip && frame < patience; ++frame) Play::Frames(1);
  constexpr int newWorld = static_cast<int>(MapTypes::NewWorld);
  if (SavesManager::Profile()->map.currentMapNumber != newWorld) MapLoader::singletone->LOAD_MAP(newWorld);

  // Landings are counted from 1 in the script and from 0 in the list.
  const Relief::Landing& landing = Relief::Of(island).Landings().at(static_cast<size_t>(number - 1));
  Vec2 way = landing.ashore - landing.ship, inland = way / way.Length();
  // The ship lies 5 units further out than the landing's own place for it, on the line to the
  // shore; the scale turns that offset into units of the chart.
  Vec2 place = Relief::OnChart(island) + (landing.ship - inland * before) / NewGlobalMap::SCALE_COORD;
  NewGlobalMap::singletone->ClearOpenWorld();
  // There already, so that nobody looks for open water.
  B_Core::MyShip->Owner().SetPosition(NewGlobalMap::ToWorld({place.x, 0, place.y}));
  // Turns the bow to the shore: inland (0, -1) gives 0 degrees, and (-1, 0) gives 90.
  float heading = std::atan2(-inland.x, -inland.y) * RadToDeg;
  NewGlobalMap::TurnShip(heading);
  NewGlobalMap::singletone->ComeOutAt(place, heading, {});
  // The ring may be missing at first, or be there and still closed, so both are asked in each
  // frame.
  for (int frame = 0; !LandingRing::inSight || !LandingRing::inSight->IsOpen(); ++frame) {
    if (frame == patience) throw GameError("no ring comes in sight before " + island);
    Play::Frames(1);
  }
  V_camera::LookAtTarget(LandingRing::inSight->Owner().Position());
}

void LandOnIsland(Words& words) {
  LieBeforeIsland(words);
  // The ring is certain to be there, since LieBeforeIsland throws when none opens.
  Explore::GoLandingChina(*LandingRing::inSight->Owner().GetAbove<TerrianIniter>());
  while (!Explore::ExploreMode || V_blackScreen::isManualMode) Play::Frames(1);
}
