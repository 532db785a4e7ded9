/*
 * Builds an island's shape on another thread and lays it out piece by piece. OnCreated starts the
 * work; OnFrame collects the result once, fills the lists of landings, and then adds one square a
 * frame until laidOut reaches their number. The meshes and heights stay in shape, which the
 * squares' objects point into.
 */
#include "game/world/island_land.h"

#include <chrono>

#include "engine/physics/ground.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/fields.h"
#include "game/ships/ship_state.h"
#include "game/world/island_shape.h"
#include "game/world/points_list.h"
#include "game/world/relief.h"

static const ComponentClass<IslandLand> registered("IslandLand");

void IslandLand::Fields(FieldList& f) {
  f.Content("island", &IslandLand::island);
  f.Content("land", &IslandLand::land);
  f.Content("woods", &IslandLand::woods);
  f.Content("LandingComplex", &IslandLand::LandingComplex);
  f.Content("ExitLandingComplex", &IslandLand::ExitLandingComplex);
}

void IslandLand::OnCreated() {
  // The name is copied into the task, so the thread does not touch the component. A future from
  // std::async waits in its destructor, so removing the component early waits for the work to end.
  coming = std::async(std::launch::async, [island = island] {
    return std::unique_ptr<const IslandShape>(new IslandShape(Relief::Of(island)));
  });
}

// Only somebody near it waits for it. A gallery has no ship, and shows it at once.
bool IslandLand::IsAwaited() const {
  constexpr float near = 60;
  return !MyShip() || (MyShip()->Owner().Position() - Owner().Position()).Length() < near;
}

// One square in a frame: it comes in sight far off.
void IslandLand::OnFrame() {
  if (!shape) {
    // A wait of zero seconds only asks whether the shape is ready. When the island is awaited this
    // test is skipped, and get blocks the frame until it is.
    if (!IsAwaited() && coming.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
    shape = coming.get();
    // Runs once, together with get, since it appends to the lists and a second run would double
    // every landing.
    LayOutLandings();
  }
  if (laidOut == shape->squares.size()) return;
  const IslandShape::Square& square = shape->squares[laidOut++];
  Ref<Object> object = Object::Create("Square", &Owner());
  object->SetLocalPosition({square.middle.x, 0, square.middle.y});
  Ref<MeshRenderer> renderer = object->Add<MeshRenderer>();
  // The renderer gets an address inside shape, so shape must stay as it is while these objects
  // live.
  renderer->mesh = Asset<Mesh>(&square.near);
  renderer->farMesh = Asset<Mesh>(&square.far);
  renderer->farGrain = 0.022f;
  renderer->Wear(land, 0);
  renderer->Wear(woods, 1);
  object->Add<Ground>()->SetHeights(IslandShape::Side / 2, square.heights);
}

// Both signs look inland.
void IslandLand::LayOutLandings() const {
  for (const auto& [ashore, ship] : Relief::Of(island).Landings()) {
    Vec2 way = ashore - ship;
    // The angle is measured from the z axis: a way along x alone gives 90 degrees, and one along z
    // gives 0.
    Quat inland = Quat::Yaw(std::atan2(way.x, way.y) * RadToDeg);
    // Entries of one landing share an index across the lists, so each list must get exactly one
    // per round. The landing point lies at sea level, the exit at the height of the ground.
    LandingComplex->points.push_back({ship.x, 0, ship.y});
    LandingComplex->rotations.push_back(inland);
    LandingComplex->assetIDs.push_back("landing-point");
    LandingComplex->additionalData.push_back({});
    ExitLandingComplex->points.push_back({ashore.x, Relief::Of(island).HeightAt(ashore), ashore.y});
    ExitLandingComplex->rotations.push_back(inland);
    ExitLandingComplex->assetIDs.push_back("exit-point");
  }
}
