/*
 * Draws a strip or a fan of sea through the material's shader. Flat nets are made on the
 * processor, kept by their count of cells and shared by all patches; place, direction and shape
 * reach the shader as numbers at each draw. SetStrip or SetFan has to be called first, since a
 * patch with a reach of 0 is not listed for drawing.
 */
#include "engine/sea/sea_patch.h"

#include <map>

#include "engine/picture/draw_list.h"
#include "engine/picture/gl.h"
#include "engine/picture/material_fields.h"
#include "engine/scene/world.h"
#include "engine/sea/sea.h"
#include "engine/sea/sea_picture.h"

static const ComponentClass<SeaPatch, Renderer> registered("SeaPatch");

namespace {

// Fine enough for the shortest waves, and no finer: a software renderer pays for every sliver.
constexpr float CellSize = 0.5f;
constexpr int MostCells = 32;
constexpr float HighestWave = 1;
// Below the foam and the driftwood of a SeaMark.
constexpr int Queue = 2800;

// An even number, so that the middle is a line of the net.
uint32_t CellsFor(float length) {
  // A length of 3.2 gives 2 * 4 = 8 cells, and from 16 units on it stays at 32. With even counts
  // from 4 to 32 there are 15 choices each way, which also bounds how many nets are ever kept.
  return static_cast<uint32_t>(std::clamp(2 * Truncate(std::ceil(length / CellSize / 2)), 4, MostCells));
}

// From -1 to 1 across, and from 0 to 1 along.
VertexArray MakeNet(uint32_t columns, uint32_t rows) {
  std::vector<Vec2> knots;
  std::vector<uint32_t> order;
  for (uint32_t row = 0; row <= rows; ++row)
    for (uint32_t column = 0; column <= columns; ++column) {
      knots.push_back({static_cast<float>(column) / static_cast<float>(columns) * 2 - 1,
                       static_cast<float>(row) / static_cast<float>(rows)});
      // The last row and the last column add knots but begin no cell; without this the indices
      // would run past the net.
      if (row == rows || column == columns) continue;
      uint32_t near = row * (columns + 1) + column, far = near + columns + 1;
      order.insert(order.end(), {near, far, near + 1, near + 1, far, far + 1});
    }
  VertexArray net({{VertexPart::Position, VertexPart::Float, 2, 0}}, sizeof(Vec2));
  net.SetVertices(knots);
  net.SetIndices(order);
  return net;
}

}  // namespace

void SeaPatch::Fields(FieldList& f) {
  Renderer::Fields(f);
  f.Content("material", &SeaPatch::material);
}

void SeaPatch::SetStrip(float length, float width) {
  isFan = false;
  reach = length;
  half = width / 2;
}

void SeaPatch::SetFan(float radius, float halfAngle) {
  isFan = true;
  reach = radius;
  // Beyond Pi to each side the fan would cover itself.
  half = std::min(halfAngle, Pi);
}

Bounds SeaPatch::WorldBounds() const {
  Vec3 place = Owner().Position();
  // A strip's farthest point is a far corner: 4 long and 6 wide gives hypot(4, 3) = 5. Either way
  // the bounds hold for every heading.
  float farthest = isFan ? reach : std::hypot(reach, half);
  return {{place.x, 0, place.z}, {farthest, HighestWave, farthest}};
}

void SeaPatch::ListParts(DrawList& list) const {
  if (reach > 0) list.AddTransparent(*this, 0, Owner().Position(), Queue);
}

void SeaPatch::DrawTransparent(Brush& brush, int) const {
  Ref<Sea> sea = World::First<Sea>();
  if (!sea) return;
  static auto& nets = *new std::map<std::pair<uint32_t, uint32_t>, VertexArray>;
  // A fan is measured along its arc: radius 4 and half angle 0.5 give a length of 4, thus 8
  // columns.
  uint32_t columns = CellsFor(2 * half * (isFan ? reach : 1)), rows = CellsFor(reach);
  VertexArray& net = nets[{columns, rows}];
  if (!net) net = MakeNet(columns, rows);
  // Without its height the direction is level, so a pitching object does not shorten the patch.
  Vec3 place = Owner().Position(), ahead = (Owner().ForwardAxis() * Vec3{1, 0, 1}).Normalized();

  // Quads the brush has gathered have to go out before shader and state change under them.
  brush.Flush();
  const ShaderProgram& shader = ShaderProgram::Load(material->shader);
  shader.Use();
  shader.Set(*material);
  SetWater(shader, *sea);
  shader.Set("start", Vec2{place.x, place.z});
  shader.Set("ahead", Vec2{ahead.x, ahead.z});
  shader.Set("isFan", isFan);
  // The true radius, while netReach is a little more: at radius 4, half angle 1 and 16 columns it
  // is 4 / cos(1 / 16), about 4.008, which brings the middle of each straight edge out to the arc.
  shader.Set("reach", reach);
  shader.Set("halfWidth", half);
  // The straight edges of a fan's cells have to lie outside its arc.
  shader.Set("netReach", isFan ? reach / std::cos(half / static_cast<float>(columns)) : reach);
  Graphics::Set(
      {.blend = Graphics::Blend::Premultiplied, .writeDepth = false, .twoSided = true, .water = true});
  net.Draw();
}
