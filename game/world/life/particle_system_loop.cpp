#include "engine/picture/particles.h"
#include "engine/scene/fields.h"
#include "engine/sound/source.h"
#include "game/world/life/whim.h"

// Lets an effect, its sound or both play again and again, with a pause each time.
class ParticleSystemLoop : public Component {
 public:
  float intervalMin = 2, intervalMax = 5;  // seconds from one start to the next

  static void Fields(FieldList& f) {
    f.Content("intervalMin", &ParticleSystemLoop::intervalMin);
    f.Content("intervalMax", &ParticleSystemLoop::intervalMax);
  }

  void OnFirstRun() override { timer = Whim(Chance::show.Range(intervalMin, intervalMax)); }

  void OnFrame() override {
    if (!timer.Comes(intervalMin, intervalMax)) return;
    if (Ref<ParticleSystem> system = Get<ParticleSystem>()) system->Play();
    if (Ref<SoundSource> sound = Get<SoundSource>()) sound->Play();
  }

 private:
  Whim timer;
};

static const ComponentClass<ParticleSystemLoop> registered("ParticleSystemLoop");
