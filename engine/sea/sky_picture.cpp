#include "engine/sea/sky_picture.h"

#include "engine/picture/gl.h"
#include "engine/picture/picture.h"
#include "engine/scene/world.h"
#include "engine/sea/painting.h"
#include "engine/sea/sky.h"

namespace {

CardTexture Send(const Painting& painting) {
  return CardTexture(painting.width, painting.height, PixelFormat::Color, painting.pixels.data(),
                     CardTexture::Edge::Repeat);
}

// A triangle that covers the whole picture.
const VertexArray& Everywhere() {
  static const auto& triangle = *[] {
    const Vec3 corners[] = {{-1, -1, 1}, {-1, 3, 1}, {3, -1, 1}};
    const uint32_t order[] = {0, 1, 2};
    auto* made = new VertexArray({{VertexPart::Position, VertexPart::Float, 3, 0}}, sizeof(Vec3));
    made->SetVertices(corners, sizeof corners, VertexArray::Use::Once);
    made->SetIndices(order);
    return made;
  }();
  return triangle;
}

}  // namespace

void SetAir(const ShaderProgram& shader, const Sky& sky) {
  SkyColors colors = sky.Colors();
  shader.Set("zenith", Vec3{colors.zenith.r, colors.zenith.g, colors.zenith.b});
}

void DrawSky(const View& view) {
  Ref<Sky> sky = World::First<Sky>();
  if (!sky) return;
  static const auto& heaps = *new CardTexture(Send(PaintClouds()));
  static const auto& ceiling = *new CardTexture(Send(PaintCeiling()));
  const ShaderProgram& shader = ShaderProgram::Load("sky");
  shader.Use();
  SetAir(shader, *sky);
  SkyColors colors = sky->Colors();
  shader.Set("reach", Vec2{1 / view.projection.m[0], 1 / view.projection.m[5]});
  shader.Set("cloudLight", colors.cloudLight);
  shader.Set("cloudShade", colors.cloudShade);
  shader.Set("sunPlace", sky->ToSun());
  shader.Set("moonPlace", sky->ToMoon());
  shader.Set("moonShare", sky->moon);
  shader.Set("stars", sky->Stars());
  shader.Set("cover", sky->clouds);
  shader.Set("rain", sky->rain);
  shader.Set("drift", sky->drift * DegToRad);
  shader.Set("heaps", heaps);
  shader.Set("ceiling", ceiling);
  Graphics::Set({.writeDepth = false});
  Everywhere().Draw();
}
