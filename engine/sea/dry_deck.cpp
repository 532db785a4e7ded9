/*
 * Lays a strip of quads just below the rail of each running deck within 30 units of the eye, and
 * draws all strips in one call with depth writes off. Each corner carries how far the rail there
 * stands above the waves. DrawSea calls this before it draws the surface; the strips are built
 * anew each time, since hulls and waves move.
 */
#include "engine/sea/dry_deck.h"

#include <algorithm>
#include <vector>

#include "engine/picture/camera.h"
#include "engine/picture/gl.h"
#include "engine/picture/material.h"
#include "engine/picture/picture.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"
#include "engine/sea/sea.h"
#include "engine/sea/sea_picture.h"

static const ComponentClass<DryDeck> registered("DryDeck");

namespace {

struct RailPost {
  Vec3 place;
  float clear;  // how high the rail there stands above the water
};

// A lid from side to side, right above the deck: from no side may it be seen over the rail.
std::vector<RailPost> LidOf(const DryDeck& deck, const Sea& sea) {
  constexpr float below = 0.02f, within = 0.94f;
  std::vector<RailPost> lid;
  float lowest = 0;
  for (const Vec3& point : deck.rail)
    for (float side : {-within, within}) {
      Vec3 place = deck.Owner().ToWorld({point.x * side, point.y - below, point.z});
      // Adding below again measures from the rail, not from the lid.
      float clear = place.y + below - sea.Height(place.x, place.z);
      // Starts at 0, so a dry rail changes nothing. With a lowest of -0.1, a corner that is 0.25
      // clear ends at 0.25 - 0.3 = -0.05.
      lowest = std::min(lowest, clear);
      lid.push_back({place, clear});
    }
  // What comes over the rail runs on to the other end.
  constexpr float runs = 3;
  for (RailPost& corner : lid) corner.clear += lowest * runs;
  return lid;
}

}  // namespace

void DryDeck::Fields(FieldList& f) { f.Content("rail", &DryDeck::rail); }

void DrawDryDecks(const View& view, const Sea& sea) {
  constexpr float farthest = 30;
  static auto& card =
      *new VertexArray({{VertexPart::Position, VertexPart::Float, 3, offsetof(RailPost, place)},
                        {VertexPart::Extra0, VertexPart::Float, 1, offsetof(RailPost, clear)}},
                       sizeof(RailPost));
  std::vector<RailPost> corners;
  std::vector<uint32_t> order;
  for (const DryDeck& deck : World::All<DryDeck>()) {
    if (!deck.IsRunning() || (deck.Owner().Position() - view.eye).Length() > farthest) continue;
    auto first = static_cast<uint32_t>(corners.size());
    std::vector<RailPost> lid = LidOf(deck, sea);
    corners.insert(corners.end(), lid.begin(), lid.end());
    // Starting at first keeps one hull's strip from joining the one before. Three rail points give
    // 6 corners and quads at first and first + 2; a single point gives none.
    for (uint32_t i = first; i + 3 < corners.size(); i += 2)
      order.insert(order.end(), {i, i + 1, i + 2, i + 1, i + 3, i + 2});
  }
  if (order.empty()) return;
  const ShaderProgram& shader = ShaderProgram::Load("dry");
  shader.Use();
  SetWater(shader, sea);
  Graphics::Set({.writeDepth = false, .twoSided = true, .keepsDry = true, .opacity = 0});
  card.SetVertices(corners, VertexArray::Use::Often);
  card.SetIndices(order, VertexArray::Use::Often);
  card.Draw();
}
