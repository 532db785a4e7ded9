/*
 * Fills the block of values that shaders read while one camera draws, and sends it to the card.
 * The constructor takes the camera's own values first; then sun, fog and lamps are taken from the
 * scene, with Scenery as the fallback for the sun. Send copies the object byte for byte, so the
 * order and padding of its members are part of the agreement with the shaders.
 */
#include "engine/picture/frame_values.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/base/time.h"
#include "engine/picture/camera.h"
#include "engine/picture/light.h"
#include "engine/picture/picture.h"
#include "engine/picture/scenery.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"

// Squaring turns a colour as seen into an amount of light, which can be added up: 0.5 becomes
// 0.25. Fog colours go through Seen and stay as they are.
static Vec3 Linear(const Color& seen) { return {seen.r * seen.r, seen.g * seen.g, seen.b * seen.b}; }
static Vec3 Seen(const Color& color) { return {color.r, color.g, color.b}; }

static void TakeSun(FrameValues& values) {
  values.toSun = Scenery::toSun.Normalized();
  values.sunColor = Linear(Scenery::sunColor) * Scenery::sunStrength;
  values.shadowStrength = Scenery::shadowStrength;
  // The first running directional light replaces the sun of Scenery, and any further ones are
  // passed over. The shadow strength stays that of Scenery unless this light casts none.
  for (const Light& light : World::All<Light>()) {
    if (light.kind != LightKind::Directional || !light.IsRunning()) continue;
    values.toSun = -light.Owner().ForwardAxis();
    values.sunColor = Linear(light.color) * light.intensity;
    if (!light.shadows) values.shadowStrength = 0;
    return;
  }
}

static void TakeFog(FrameValues& values) {
  values.fogColor = Seen(Scenery::fogColor);
  values.fogGlow = Seen(Scenery::fogGlow);
  values.landHaze = Scenery::landHaze;
  if (Scenery::fog == FogKind::Exponential) values.fogDensity = Scenery::fogDensity;
  if (Scenery::fog != FogKind::Linear) return;
  values.fogStart = Scenery::fogStart;
  // Fog from 10 to 60 gives 0.02. The max keeps an end at or before the start from dividing by
  // nought.
  values.fogScale = 1 / std::max(Scenery::fogEnd - Scenery::fogStart, 0.001f);
}

// Those that reach furthest into the picture. Each of them costs at every corner that is drawn.
static void TakeLamps(FrameValues& values, const Camera& camera) {
  static std::vector<std::pair<float, const Light*>> lamps;
  lamps.clear();
  for (const Light& light : World::All<Light>()) {
    if (light.kind != LightKind::Point || !light.IsRunning() || light.range <= 0 || light.intensity <= 0)
      continue;
    if (!camera.HasInView(light.Owner().Position(), light.range)) continue;
    // Distance is measured in ranges: a lamp 10 away with range 20 gets 0.5 and goes before one 5
    // away with range 5. This needs values.eye, which is set before the constructor's body runs.
    lamps.push_back({(light.Owner().Position() - values.eye).Length() / light.range, &light});
  }
  size_t count = std::min<size_t>(lamps.size(), FrameValues::MostLights);
  std::partial_sort(lamps.begin(), lamps.begin() + static_cast<long>(count), lamps.end());
  for (size_t i = 0; i < count; ++i) {
    const Light& light = *lamps[i].second;
    values.lights[i] = {light.Owner().Position(), 1 / (light.range * light.range),
                        Linear(light.color) * light.intensity};
  }
  values.lightCount = static_cast<float>(count);
}

FrameValues::FrameValues(const View& from)
    : viewProjection(from.viewProjection),
      view(from.view),
      eye(from.eye),
      time(static_cast<float>(std::fmod(Time::Game(), 3600.0))),
      skyLight(Linear(Scenery::skyLight)),
      groundLight(Linear(Scenery::groundLight)),
      pixels{static_cast<float>(from.width), static_cast<float>(from.height)},
      clearing(from.camera.clearing),
      snow(Scenery::snow),
      shownPlace(from.camera.shownPlace),
      shownRadius(from.camera.shownRadius),
      laneEnd(from.camera.laneEnd),
      laneWidth(from.camera.laneWidth),
      ledge(from.camera.ledge),
      ledgeAt(from.camera.ledgeAt),
      ledgeBehind(from.camera.ledgeBehind) {
  TakeSun(*this);
  TakeFog(*this);
  TakeLamps(*this, from.camera);
}

void FrameValues::Send() const {
  static const GLuint buffer = [] {
    GLuint made;
    glGenBuffers(1, &made);
    return made;
  }();
  glBindBuffer(GL_UNIFORM_BUFFER, buffer);
  // Fresh storage each time, so draws already under way keep the values they were given.
  glBufferData(GL_UNIFORM_BUFFER, sizeof *this, this, GL_STREAM_DRAW);
  glBindBufferBase(GL_UNIFORM_BUFFER, Binding, buffer);
}
