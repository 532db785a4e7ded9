#include "engine/scene/fields.h"
#include "engine/sound/source.h"
#include "game/onfoot/islands/forest_initer.h"
#include "game/save/saves_manager.h"
#include "game/world/relief.h"

// What lives in the jungle around the captain is heard: birds by day, and frogs at night. On a beach they are far
// away.
class JungleVoices : public Component {
 public:
  Ref<SoundSource> Day, Night;

  static void Fields(FieldList& f) {
    f.Content("Day", &JungleVoices::Day);
    f.Content("Night", &JungleVoices::Night);
  }

  void OnLate() override {
    constexpr float faint = 0.2f, loud = 0.8f, slowness = 120;
    Ref<SoundListener> ear = SoundListener::Active();
    if (!ear) return;
    Vec3 place = Owner().ToLocal(ear->Owner().Position());
    float woods = Relief::Of(Get<ForestIniter>()->island).WoodsAt({place.x, place.z});
    bool isDay = SavesManager::Profile()->map.IsTimeInRange(6, 18.5f);
    for (SoundSource* voice : {&*Day, &*Night}) {
      float wanted = (voice == &*Day) == isDay ? Lerp(faint, loud, woods) : 0;
      voice->volume += (wanted - voice->volume) / slowness;
    }
  }
};

static const ComponentClass<JungleVoices> registered("JungleVoices");
