#include "engine/sea/sea_patch.h"

#include "engine/picture/draw_list.h"
#include "engine/picture/gl.h"
#include "engine/picture/material_fields.h"
#include "engine/scene/world.h"
#include "engine/sea/sea.h"
#include "engine/sea/sea_picture.h"

static const ComponentClass<SeaPatch, Renderer> registered("SeaPatch");

namespace {

// Along each side of the net: fine enough for the shortest waves under a patch of ten units.
constexpr uint32_t Cells = 24;
constexpr float HighestWave = 1;
// Below the foam and the driftwood of a SeaMark.
constexpr int Queue = 2800;

// From -1 to 1 across, and from 0 to 1 along.
VertexArray MakeNet() {
  std::vector<Vec2> knots;
  std::vector<uint32_t> order;
  for (uint32_t row = 0; row <= Cells; ++row)
    for (uint32_t column = 0; column <= Cells; ++column) {
      knots.push_back({static_cast<float>(column) / Cells * 2 - 1, static_cast<float>(row) / Cells});
      if (row == Cells || column == Cells) continue;
      uint32_t near = row * (Cells + 1) + column, far = near + Cells + 1;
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
  half = std::min(halfAngle, Pi);
}

Bounds SeaPatch::WorldBounds() const {
  Vec3 place = Owner().Position();
  float farthest = isFan ? reach : std::hypot(reach, half);
  return {{place.x, 0, place.z}, {farthest, HighestWave, farthest}};
}

void SeaPatch::ListParts(DrawList& list) const {
  if (reach > 0) list.AddTransparent(*this, 0, Owner().Position(), Queue);
}

void SeaPatch::DrawTransparent(Brush& brush, int) const {
  Ref<Sea> sea = World::First<Sea>();
  if (!sea) return;
  static const auto& net = *new VertexArray(MakeNet());
  Vec3 place = Owner().Position(), ahead = (Owner().ForwardAxis() * Vec3{1, 0, 1}).Normalized();

  brush.Flush();
  const ShaderProgram& shader = ShaderProgram::Load(material->shader);
  shader.Use();
  shader.Set(*material);
  SetWater(shader, *sea);
  shader.Set("start", Vec2{place.x, place.z});
  shader.Set("ahead", Vec2{ahead.x, ahead.z});
  shader.Set("isFan", isFan);
  shader.Set("reach", reach);
  shader.Set("halfWidth", half);
  // The straight edges of a fan's cells have to lie outside its arc.
  shader.Set("netReach", isFan ? reach / std::cos(half / Cells) : reach);
  Graphics::Set({.blend = Graphics::Blend::Premultiplied, .writeDepth = false, .twoSided = true});
  net.Draw();
}
