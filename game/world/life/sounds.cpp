// What is heard on a shore.

#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sound/source.h"
#include "game/save/saves_manager.h"

// Chooses between the voices of an island by day and by night, when the ship comes near.
class IslandNature : public Component {
 public:
  Ref<SoundSource> Day, Night;

  static void Fields(FieldList& f) {
    f.Content("Day", &IslandNature::Day);
    f.Content("Night", &IslandNature::Night);
  }

  void OnFirstRun() override {
    bool isDay = SavesManager::Profile()->map.IsTimeInRange(7, 17.9f);
    (isDay ? Day : Night)->Play();
    (isDay ? Night : Day)->Stop();
    World::Destroy(Ref<Component>(this));
  }
};

// Others bend a sound's pitch, and may have been cut short before they put it back.
class AntiBugPitch : public Component {
 public:
  void OnEnabled() override { Get<SoundSource>()->pitch = 1; }
};

static const ComponentClass<IslandNature> registeredNature("IslandNature");
static const ComponentClass<AntiBugPitch> registeredPitch("AntiBugPitch");
