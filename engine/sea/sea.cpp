/*
 * Keeps the state from which the waves are computed and builds them anew whenever time, origin or
 * weather changes. Steps advance the clock and ease storm and height toward the fields; frames
 * only move the waves to the moment shown. All of these paths end in SetTime, and the queries for
 * height, normal and displacement read its result.
 */
#include "engine/sea/sea.h"

#include "engine/base/time.h"
#include "engine/picture/picture.h"
#include "engine/scene/fields.h"
#include "engine/sea/sea_picture.h"

template <>
struct EnumNames<SeaQuality> {
  static constexpr std::pair<const char*, SeaQuality> values[] = {
      {"low", SeaQuality::Low}, {"middle", SeaQuality::Middle}, {"high", SeaQuality::High}};
};

// Before everything that floats.
static const ComponentClass<Sea> registered("Sea", -100);

void Sea::Fields(FieldList& f) {
  f.Content("weatherIntensity", &Sea::weatherIntensity);
  f.Content("waveScale", &Sea::waveScale);
  f.Content("choppiness", &Sea::choppiness);
  f.Content("surfaceColor", &Sea::surfaceColor);
  f.Content("quality", &Sea::quality);
}

Vec2 Sea::Wind() const { return Waves::WindDirection() * state.storm; }

bool Sea::UsePreset(std::string_view name) {
  for (auto& [known, value] : EnumNames<SeaQuality>::values)
    if (name == known) return quality = value, true;
  return false;
}

// Uses the time last set, be it a step's or a frame's, so that moving the origin does not shift
// the waves in time.
void Sea::SetOrigin(Vec2 place) {
  state.origin = place;
  SetTime(state.time);
}

void Sea::Settle() {
  state.storm = weatherIntensity;
  state.height = waveScale / FullScale;
  SetTime(stepTime);
}

void Sea::OnCreated() {
  Picture::SetPainter(Picture::Stage::Sea, DrawSea);
  Settle();
  hasData = true;
}

void Sea::OnStep() {
  constexpr float Follow = Time::Step / 2;  // two seconds for most of the way
  state.storm = Lerp(state.storm, weatherIntensity, Follow);
  state.height = Lerp(state.height, waveScale / FullScale, Follow);
  stepTime += Time::Step;
  SetTime(stepTime);
}

// With BetweenSteps at 0.25, the waves are those of 0.75 steps before stepTime. stepTime itself
// stays, and the next OnStep puts the step's waves back.
void Sea::OnFrame() {
  // Bodies are shown between their last two steps, and so are the waves under them.
  SetTime(stepTime - (1 - FrameClock::BetweenSteps()) * Time::Step);
}

// Choppiness is taken over at once, unlike storm and height, which are eased.
void Sea::SetTime(double time) {
  state.time = time;
  state.choppiness = choppiness;
  waves = Waves(state);
}
