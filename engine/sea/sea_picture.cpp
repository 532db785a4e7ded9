#include "engine/sea/sea_picture.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>

#include "engine/picture/ahead.h"
#include "engine/picture/camera.h"
#include "engine/picture/gl.h"
#include "engine/picture/picture.h"
#include "engine/picture/scenery.h"
#include "engine/scene/world.h"
#include "engine/sea/dry_deck.h"
#include "engine/sea/painting.h"
#include "engine/sea/sea.h"
#include "engine/sea/shoals.h"
#include "engine/sea/sky.h"
#include "engine/sea/sky_picture.h"
#include "engine/sea/spray_picture.h"
#include "engine/sea/wake_picture.h"

namespace {

// The surface is a fan before the eye: rings whose distance grows with the distance from the eye, so that its
// triangles look alike in size from the ship's side to the horizon. It has no seams, and its columns keep
// their bearing while the eye turns, so that waves do not swim. Where waves are no higher than a pixel or
// two, a few rings do for the rest of the way: slivers cost as much to colour as triangles that are seen. A
// processor colours blocks of 4 by 4 pixels for each triangle that touches them, so fewer rings are cheaper.
struct Fan {
  int columns, rings;
  // On a calm sea and on a foaming one, and the same near a coast.
  std::array<const char*, 4> shaders;
};

constexpr Fan FanOf(SeaQuality quality) {
  switch (quality) {
    case SeaQuality::Low:
      return {32, 64, {"sea+ROUGH", "sea+ROUGH+FOAMING", "sea+ROUGH+SHALLOW", "sea+ROUGH+FOAMING+SHALLOW"}};
    case SeaQuality::Middle:
      return {40, 48, {"sea", "sea+FOAMING", "sea+SHALLOW", "sea+FOAMING+SHALLOW"}};
    case SeaQuality::High:
      return {80, 240, {"sea+FINE", "sea+FINE+FOAMING", "sea+FINE+SHALLOW", "sea+FINE+FOAMING+SHALLOW"}};
  }
  return {};
}

// Triangles lie in blocks, so that only those over a coast need its shader.
constexpr int BlockColumns = 4, BlockRings = 8, BlockCorners = BlockColumns * BlockRings * 6;

VertexArray MakeFan(const Fan& fan) {
  std::vector<Vec2> places;
  for (int ring = 0; ring <= fan.rings; ++ring)
    for (int column = 0; column <= fan.columns; ++column)
      places.push_back({static_cast<float>(column - fan.columns / 2), static_cast<float>(ring)});
  std::vector<uint32_t> order;
  auto addBlock = [&](int firstRing, int firstColumn) {
    for (int ring = firstRing; ring < firstRing + BlockRings; ++ring)
      for (int column = firstColumn; column < firstColumn + BlockColumns; ++column) {
        auto near = static_cast<uint32_t>(ring * (fan.columns + 1) + column),
             far = near + static_cast<uint32_t>(fan.columns) + 1;
        order.insert(order.end(), {near, far, near + 1, near + 1, far, far + 1});
      }
  };
  for (int ring = 0; ring < fan.rings; ring += BlockRings)
    for (int column = 0; column < fan.columns; column += BlockColumns) addBlock(ring, column);
  VertexArray made({{VertexPart::Position, VertexPart::Float, 2, 0}}, sizeof(Vec2));
  made.SetVertices(places);
  made.SetIndices(order);
  return made;
}

// What the camera sees of the sea.
struct Sight {
  float bearing, width;  // of its middle and from side to side, in radians
  float nearest;         // distance
};

Sight SightOf(const View& view) {
  // Looking down past its own feet, it sees all around.
  float depth = 0;
  Vec3 feet = view.viewProjection.Project(view.eye - Up, &depth);
  if (depth > 0 && std::fabs(feet.x) < 1.2f && std::fabs(feet.y) < 1.2f) return {0, 2 * Pi, 0};

  Mat4 toWorld = view.viewProjection.Inverse();
  float bearing = std::atan2(view.forward.x, view.forward.z), width = 0, steepest = 0;
  constexpr float ahead = 0.99f;
  for (Vec2 corner : {Vec2{-1, -1}, Vec2{1, -1}, Vec2{-1, 1}, Vec2{1, 1}, Vec2{0, -1}}) {
    Vec3 way = toWorld.Project({corner.x, corner.y, ahead}) - view.eye;
    width = std::max(width, 2 * std::fabs(std::remainder(std::atan2(way.x, way.z) - bearing, 2 * Pi)));
    steepest = std::max(steepest, -way.y / std::hypot(way.x, way.z));
  }
  // In steps: columns that moved with every nod of the camera would make the waves swim.
  width = std::min(2 * Pi * std::exp2(std::ceil(4 * std::log2(width / (2 * Pi))) / 4), 2 * Pi);
  constexpr float HighestWave = 0.5f;
  return {bearing, width, std::max(view.eye.y - HighestWave, 0.0f) / std::max(steepest, 0.001f)};
}

}  // namespace

void SetWater(const ShaderProgram& shader, const Sea& sea) {
  static const auto& water = *[] {
    Painting painted = PaintWater();
    auto* made = new CardTexture(painted.width, painted.height, PixelFormat::Color, painted.pixels.data(),
                                 CardTexture::Edge::Repeat);
    made->CalmDistance();
    return made;
  }();
  const Waves::Numbers& waves = sea.Surface().ForShader();
  shader.Set("waves", std::span(waves.alongX, sizeof waves / sizeof(float)));
  shader.Set("shoals", Shoals::Picture());
  shader.Set("shoalsAre", Vec3{1 / Shoals::Period, Shoals::Deepest, Shoals::Highest - Shoals::Deepest});
  shader.Set("water", water);
  shader.Set("origin", sea.Origin());
  shader.Set("tint", sea.surfaceColor);
}

// What the light needs of each wave: how steep it is along x and z, how much it presses the water together at
// its crest, and its turns for each unit.
static void SetSlopes(const ShaderProgram& shader, const Waves::Numbers& waves) {
  struct {
    float steepX[Waves::Count], steepZ[Waves::Count], press[Waves::Count], shortness[Waves::Count];
  } slopes;
  for (int i = 0; i < Waves::Count; ++i) {
    slopes.steepX[i] = waves.height[i] * waves.alongX[i] * 2 * Pi;
    slopes.steepZ[i] = waves.height[i] * waves.alongZ[i] * 2 * Pi;
    slopes.press[i] = (waves.pullX[i] * waves.alongX[i] + waves.pullZ[i] * waves.alongZ[i]) * 2 * Pi;
    slopes.shortness[i] = std::hypot(waves.alongX[i], waves.alongZ[i]);
  }
  shader.Set("slopes", std::span(slopes.steepX, sizeof slopes / sizeof(float)));
}

namespace {

// How the fan lies before an eye; the shader places its corners in the same way.
struct Spread {
  float bearing, bearingStep, eyeHeight, firstRing, ringStep, wavyRings, flatRingStep;
  float zoom;  // things look as near as they are through the usual eye

  Spread(const Fan& fan, const View& view) {
    Sight sight = SightOf(view);
    bearingStep = sight.width / static_cast<float>(fan.columns - 2);
    bearing = std::round(sight.bearing / bearingStep) * bearingStep;
    eyeHeight = std::max(std::fabs(view.eye.y), 0.2f);
    firstRing = std::asinh(sight.nearest / eyeHeight);
    float last = std::asinh(view.camera.farPlane * 0.99f / eyeHeight);
    zoom = 1 / (view.projection.m[5] * std::tan(17.5f * DegToRad));
    constexpr float FlatFrom = 45, FlatRings = 8;
    float flat = std::min(std::asinh((sight.nearest + FlatFrom / zoom) / eyeHeight), last);
    wavyRings = static_cast<float>(fan.rings) - FlatRings;
    ringStep = (flat - firstRing) / wavyRings;
    flatRingStep = (last - flat) / FlatRings;
  }

  void Set(const ShaderProgram& shader) const {
    shader.Set("bearing", bearing);
    shader.Set("bearingStep", bearingStep);
    shader.Set("eyeHeight", eyeHeight);
    shader.Set("firstRing", firstRing);
    shader.Set("wavyRings", wavyRings);
    shader.Set("ringStep", ringStep);
    shader.Set("flatRingStep", flatRingStep);
    shader.Set("zoom", zoom);
  }

  float AwayAt(int ring) const {
    float number = static_cast<float>(ring), beyond = std::max(number - wavyRings, 0.0f);
    return eyeHeight * std::sinh(firstRing + (number - beyond) * ringStep + beyond * flatRingStep);
  }
  // From the eye.
  Vec2 WayTo(int column, float away) const {
    float turn = bearing + static_cast<float>(column) * bearingStep;
    return Vec2{std::sin(turn), std::cos(turn)} * away;
  }
};

bool IsShallow(const Fan& fan, const Spread& spread, const Vec3& eye, int block) {
  constexpr float seenUpTo = 60, waves = 1;
  int across = fan.columns / BlockColumns, ring = block / across * BlockRings,
      column = block % across * BlockColumns - fan.columns / 2;
  float near = spread.AwayAt(ring), far = std::min(spread.AwayAt(ring + BlockRings), seenUpTo);
  if (near > seenUpTo) return false;
  Rect part;
  for (float away : {near, far})
    for (int side : {0, BlockColumns / 2, BlockColumns}) {
      Vec2 place = Vec2{eye.x, eye.z} + spread.WayTo(column + side, away);
      part = part.With({place - Vec2{waves, waves}, Vec2{waves, waves} * 2});
    }
  return Shoals::AreIn(part);
}

}  // namespace

void DrawSea(const View& view) {
  Ref<Sea> sea = World::First<Sea>();
  Ref<Sky> sky = World::First<Sky>();
  if (!sea || !sea->IsEnabled() || !view.camera.Sees(sea->Owner().Layer())) return;
  static auto& fans = *new std::map<SeaQuality, VertexArray>;
  Fan fan = FanOf(sea->quality);
  VertexArray& surface = fans[sea->quality];
  if (!surface) surface = MakeFan(fan);

  // By night and in rain one hardly sees shadows on the water.
  const auto withoutShadows = FanOf(std::min(sea->quality, SeaQuality::Middle)).shaders;
  bool hasShadows = Scenery::shadowStrength > 0 && (!sky || sky->Stars() < 0.5f);
  Spread spread(fan, view);
  float storm = sea->Wind().Length(), gusts = sky ? sky->Gusts() : 0, shadows = sky ? sky->Shadows() : 0;
  auto prepare = [&](const char* name) {
    const ShaderProgram& shader = ShaderProgram::Load(name);
    shader.Use();
    shader.Set("sand", Shoals::sand);
    if (sky) SetAir(shader, *sky);
    SetWater(shader, *sea);
    SetSlopes(shader, sea->Surface().ForShader());
    spread.Set(shader);
    shader.Set("storm", storm);
    shader.Set("glitters", sky ? Clamp01(1 - 1.3f * sky->rain) * (1 - sky->Mist()) : 1);
    shader.Set("gusts", gusts);
    shader.Set("shadows", shadows);
  };
  DrawDryDecks(view, *sea);
  Graphics::Set({.twoSided = true, .water = true});
  if (Ahead::isDark)
    for (const auto& shaders : {fan.shaders, withoutShadows})
      for (const char* shader : shaders) {
        prepare(shader);
        surface.Draw(0, 3);
      }
  constexpr float BeginsToFoam = 0.17f;
  bool isFoaming = storm > BeginsToFoam || gusts > 0 || shadows > 0, isShore = Shoals::AreNear(view.eye);
  int blocks = fan.rings / BlockRings * (fan.columns / BlockColumns);
  auto drawBlocks = [&](bool shallow) {
    prepare((hasShadows ? fan.shaders : withoutShadows)[(isFoaming ? 1 : 0) + (shallow ? 2 : 0)]);
    auto belongs = [&](int block) { return (isShore && IsShallow(fan, spread, view.eye, block)) == shallow; };
    for (int first = 0, end = 0; first < blocks; first = end + 1) {
      for (end = first; end < blocks && belongs(end);) ++end;
      if (end > first) surface.Draw(first * BlockCorners, (end - first) * BlockCorners);
    }
  };
  drawBlocks(false);
  if (isShore) drawBlocks(true);
  DrawWakes(view, *sea);
  DrawSpray(view, *sea);
}
