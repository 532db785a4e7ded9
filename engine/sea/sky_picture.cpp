/*
 * Draws the sky over the whole picture, then lightning and rain after it. DrawSky does nothing
 * unless the world has a Sky; otherwise ShaderOf picks one of nine programs by stars, climate and
 * cover, and the sky's state and colours are set into it before one shape is drawn. Programs and
 * textures are made once and kept, so later frames only choose and set.
 */
#include "engine/sea/sky_picture.h"

#include <algorithm>

#include "engine/picture/ahead.h"
#include "engine/picture/gl.h"
#include "engine/picture/picture.h"
#include "engine/scene/world.h"
#include "engine/sea/painting.h"
#include "engine/sea/sky.h"
#include "engine/sea/weather_picture.h"

namespace {

CardTexture Send(const Painting& painting) {
  return CardTexture(painting.width, painting.height, PixelFormat::Color, painting.pixels.data(),
                     CardTexture::Edge::Repeat);
}

const ShaderProgram& ShaderOf(const Sky& sky) {
  struct Three {
    const ShaderProgram &open, &closed, &changing;
  };
  auto made = [](const std::string& name) {
    return Three{ShaderProgram::Load(name), ShaderProgram::Load(name + "+CLOSED"),
                 ShaderProgram::Load(name + "+CLOSED+CHANGING")};
  };
  // All for the first picture, or the first evening and the first storm would halt the game.
  static const Three day = made("sky"), night = made("sky+NIGHT"), northern = made("sky+NORTHERN+NIGHT");
  constexpr float beginsToClose = 0.55f, hidesStars = 0.92f;
  bool hasStars = sky.Stars() > 0 && sky.clouds < hidesStars && sky.front != 1;
  const Three& now = !hasStars ? day : sky.climate == Climate::Cold ? northern : night;
  // Change wins over closure: with a cover of 0.7 and no shadows, `front` 0 gives the closed
  // program, 0.5 the changing one and 1 the closed one again. From 2 on, `front` no longer counts.
  bool isChanging = (sky.front > 0 && sky.front < 2 && sky.front != 1) || sky.Shadows() > 0;
  return isChanging ? now.changing : sky.clouds > beginsToClose || sky.front == 1 ? now.closed : now.open;
}

}  // namespace

static Vec3 Seen(const Color& color) { return {color.r, color.g, color.b}; }

void SetAir(const ShaderProgram& shader, const Sky& sky) { shader.Set("zenith", Seen(sky.Colors().zenith)); }

void DrawSky(const View& view) {
  Ref<Sky> sky = World::First<Sky>();
  if (!sky) return;
  static const auto& heaps = *new CardTexture(Send(PaintClouds()));
  static const auto& ceiling = *new CardTexture(Send(PaintCeiling()));
  const ShaderProgram& shader = ShaderOf(*sky);
  // SetAir expects the program to be in use, so this comes before it.
  shader.Use();
  SetAir(shader, *sky);
  SetReach(shader, view);
  shader.Set("sunPlace", sky->ToSun());
  shader.Set("moonPlace", sky->ToMoon());
  shader.Set("bowPlace", sky->ToRainbow());
  shader.Set("moonShare", sky->moon);
  shader.Set("stars", sky->Stars());
  SkyColors colors = sky->Colors();
  shader.Set("cloudLight", Seen(colors.cloudLight));
  shader.Set("cloudShade", Seen(colors.cloudShade));
  shader.Set("ceilingShade", Seen(colors.ceiling));
  shader.Set("cover", sky->clouds);
  shader.Set("towers", sky->towers);
  // Those of the dust tower so high that they would be columns. Twice as broad, they still close their ring.
  shader.Set("breadth", sky->climate == Climate::Dusty ? 2.0f : 1.0f);
  // ShaderOf treats a front of 2 or more like none, and the shader must get the same answer.
  shader.Set("front", sky->front < 2 ? sky->front : 0);
  shader.Set("mist", sky->Mist());
  shader.Set("shreds", std::max(sky->Shadows(), sky->Rainbow()));
  shader.Set("rainbow", sky->Rainbow());
  shader.Set("rain", sky->rain);
  shader.Set("drift", sky->drift * DegToRad);
  shader.Set("heaps", heaps);
  shader.Set("ceiling", ceiling);
  // The shape covers every pixel; writing its depth would disturb what is tested against depth
  // later.
  Graphics::Set({.writeDepth = false});
  VertexArray::WholePicture().Draw();
  if (sky->flash > 0 || Ahead::isDark) DrawLightning(view, *sky);
  if (sky->rain > 0 || Ahead::isDark) DrawRain(view, *sky);
}
