#pragma once

#include <vector>

#include "engine/base/math.h"

class SoundSource;

// A battle has more sounds than there are voices, and many of them are alike. This chooses who is heard.

struct Heard {
  SoundSource* source;
  float loudness;
  float claim;  // to a voice
};

// Those of the playing sources that get one of so many voices. A new bang goes before the last rumble of a
// louder one, and each further copy of one sound is softer, so that guns do not drown all else.
void Mix(const Vec3& ear, size_t voices, std::vector<Heard>& heard);
