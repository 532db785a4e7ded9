/*
 * Ranks all playing sources by their claim, then walks down the ranking and keeps those that get a
 * voice. The result is built in the front of the same list.
 */
#include "engine/sound/mix.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/world.h"
#include "engine/sound/sound.h"
#include "engine/sound/source.h"

constexpr long MostCopies = 4;

// Music, the sea and the interface go before all that happens in the world; what is played once there dies
// away.
static float ClaimOf(const SoundSource& source, float loudness) {
  // Loudness is at most 1, so a claim above 1 beats everything in the world.
  if (source.spatialBlend == 0) return loudness > 0 ? 1 + loudness : 0;
  if (source.loop) return loudness;
  // Halfway through, a loudness of 0.8 claims 0.8 * 0.125 = 0.1, less than a new sound of 0.2.
  float left = 1 - source.Position() / source.sound->length;
  return loudness * left * left * left;
}

void Mix(const Vec3& ear, size_t voices, std::vector<Heard>& heard) {
  heard.clear();
  if (SoundListener::paused) return;
  for (SoundSource& source : World::All<SoundSource>()) {
    if (!source.IsPlaying() || !source.sound) continue;
    float volume = source.ignoresListenerVolume ? 1 : SoundListener::volume;
    float loudness = Clamp01(source.LoudnessAt(ear) * volume);
    heard.push_back({&source, loudness, ClaimOf(source, loudness)});
  }
  std::ranges::stable_sort(heard, std::greater(), &Heard::claim);

  auto chosen = heard.begin();
  for (Heard one : heard) {
    if (chosen == heard.begin() + static_cast<long>(std::min(voices, heard.size()))) break;
    long copies = std::count_if(heard.begin(), chosen,
                                [&](const Heard& other) { return other.source->sound == one.source->sound; });
    if (copies == MostCopies) continue;
    // The second copy plays at 0.71 of its loudness, the fourth at half.
    one.loudness /= std::sqrt(static_cast<float>(copies + 1));
    *chosen++ = one;
  }
  heard.erase(chosen, heard.end());
}
