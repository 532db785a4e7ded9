/*
 * Draws rain, splashes on the sea and lightning. Rain and splashes share one mesh of random
 * triangles, built at the first draw and kept, and the strength of the rain decides how long a
 * part of it is drawn. DrawRain sets the blend state that its splashes then rely on, while
 * lightning covers the whole picture with a pass of its own.
 */
#include "engine/sea/weather_picture.h"

#include <vector>

#include "engine/picture/camera.h"
#include "engine/picture/gl.h"
#include "engine/picture/picture.h"
#include "engine/scene/world.h"
#include "engine/sea/painting.h"
#include "engine/sea/sea.h"
#include "engine/sea/sea_picture.h"
#include "engine/sea/sky.h"
#include "engine/sea/waves.h"

namespace {

constexpr int MostStreaks = 2800;

// Streaks that fall in a box around the eye.
const VertexArray& Streaks() {
  static const auto& streaks = *[] {
    struct Corner {
      Vec3 place;  // in the box, 0 to 1
      Vec2 corner;
    };
    std::vector<Corner> corners;
    std::vector<uint32_t> order;
    Dice dice(5);
    // Three corners share one random place, and i is the index of the first: the second streak has
    // corners 3, 4 and 5. As the places are random, any first part of the list is spread over the
    // whole box, so a weak rain can draw just that.
    for (uint32_t i = 0; i < MostStreaks * 3; i += 3) {
      Vec3 place{dice.Between(0, 1), dice.Between(0, 1), dice.Between(0, 1)};
      for (Vec2 corner : {Vec2{-1, 0}, Vec2{1, 0}, Vec2{0, 1}}) corners.push_back({place, corner});
      order.insert(order.end(), {i, i + 1, i + 2});
    }
    auto* made = new VertexArray({{VertexPart::Position, VertexPart::Float, 3, 0},
                                  {VertexPart::TexturePlace, VertexPart::Float, 2, offsetof(Corner, corner)}},
                                 sizeof(Corner));
    made->SetVertices(corners);
    made->SetIndices(order);
    return made;
  }();
  return streaks;
}

}  // namespace

static void DrawSplashes(const View& view, const Sky& sky, const Sea& sea) {
  const ShaderProgram& shader = ShaderProgram::Load("rain_splash");
  shader.Use();
  SetWater(shader, sea);
  constexpr float ahead = 4.5f;
  shader.Set("middle", view.eye + view.forward * ahead);
  // Half as many as the streaks in the air. At rain 0.5 the Lerp gives 700.5, cut to 700 before
  // the times 3, so that whole triangles are drawn.
  Streaks().Draw(0, static_cast<int>(Lerp(1, MostStreaks / 2, Clamp01(sky.rain))) * 3);
}

void DrawRain(const View& view, const Sky& sky) {
  const ShaderProgram& shader = ShaderProgram::Load("rain");
  shader.Use();
  // The wind grows with the rain: at full strength it is 5 sideways against 7 down.
  Vec2 wind = Waves::WindDirection() * (5 * sky.rain);
  shader.Set("fall", Vec3{wind.x, -7, wind.y});
  Graphics::Set({.blend = Graphics::Blend::Alpha, .writeDepth = false, .twoSided = true});
  Streaks().Draw(0, static_cast<int>(Lerp(1, MostStreaks, Clamp01(sky.rain))) * 3);
  if (Ref<Sea> sea = World::First<Sea>()) DrawSplashes(view, sky, *sea);
}

void DrawLightning(const View& view, const Sky& sky) {
  const ShaderProgram& shader = ShaderProgram::Load("lightning");
  shader.Use();
  SetReach(shader, view);
  constexpr float away = 30;
  shader.Set("away", away);
  shader.Set("depth", view.projection.Project({0, 0, away}).z);
  shader.Set("bearing", sky.Bolt() * DegToRad);
  shader.Set("flash", sky.flash);
  Graphics::Set({.blend = Graphics::Blend::Additive, .writeDepth = false});
  VertexArray::WholePicture().Draw();
}

void SetReach(const ShaderProgram& shader, const View& view) {
  shader.Set("reach", view.camera.HalfView());
  shader.Set("aside", view.camera.aside);
}
