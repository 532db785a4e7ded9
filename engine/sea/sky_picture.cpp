#include "engine/sea/sky_picture.h"

#include "engine/picture/gl.h"
#include "engine/picture/picture.h"
#include "engine/scene/world.h"
#include "engine/sea/painting.h"
#include "engine/sea/sky.h"
#include "engine/sea/waves.h"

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

// Streaks that fall in a box around the eye.
void DrawRain(float rain) {
  constexpr int Streaks = 3000;
  static const auto& streaks = *[] {
    struct Corner {
      Vec3 place;  // in the box, 0 to 1
      Vec2 corner;
    };
    std::vector<Corner> corners;
    std::vector<uint32_t> order;
    Dice dice(5);
    for (uint32_t i = 0; i < Streaks * 4; i += 4) {
      Vec3 place{dice.Between(0, 1), dice.Between(0, 1), dice.Between(0, 1)};
      for (Vec2 corner : {Vec2{-1, 0}, Vec2{1, 0}, Vec2{-1, 1}, Vec2{1, 1}})
        corners.push_back({place, corner});
      order.insert(order.end(), {i, i + 1, i + 2, i + 1, i + 3, i + 2});
    }
    auto* made = new VertexArray({{VertexPart::Position, VertexPart::Float, 3, 0},
                                  {VertexPart::TexturePlace, VertexPart::Float, 2, offsetof(Corner, corner)}},
                                 sizeof(Corner));
    made->SetVertices(corners);
    made->SetIndices(order);
    return made;
  }();
  const ShaderProgram& shader = ShaderProgram::Load("rain");
  shader.Use();
  Vec2 wind = Waves::WindDirection() * (3 * rain);
  shader.Set("fall", Vec3{wind.x, -7, wind.y});
  Graphics::Set({.blend = Graphics::Blend::Alpha, .writeDepth = false, .twoSided = true});
  streaks.Draw(0, static_cast<int>(rain * Streaks) * 6);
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
  shader.Set("bolt", Vec2{sky->Bolt() * DegToRad, sky->flash});
  shader.Set("drift", sky->drift * DegToRad);
  shader.Set("heaps", heaps);
  shader.Set("ceiling", ceiling);
  Graphics::Set({.writeDepth = false});
  Everywhere().Draw();
  if (sky->rain > 0) DrawRain(sky->rain);
}
