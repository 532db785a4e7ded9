// What is heard on a shore.

#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sea/sea.h"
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

// Where the captain lands: the farther he goes inland from here, the less he hears of the sea.
class WaterLine : public Component {
 public:
  float reach = 3.5f;

  static void Fields(FieldList& f) { f.Content("reach", &WaterLine::reach); }

  void OnEnabled() override { atSea = Surf().volume; }
  void OnDisabled() override {
    if (World::First<Sea>()) Surf().volume = atSea;
  }
  void OnLate() override {
    constexpr float least = 0.15f;
    Ref<SoundListener> ear = SoundListener::Active();
    if (!ear) return;
    float inland = (ear->Owner().Position() - Owner().Position()).Length() / reach;
    Surf().volume = atSea * Lerp(1.0f, least, Clamp01(inland));
  }

 private:
  static SoundSource& Surf() { return *World::First<Sea>()->Get<SoundSource>(); }

  float atSea = 0;
};

// Others bend a sound's pitch, and may have been cut short before they put it back.
class AntiBugPitch : public Component {
 public:
  void OnEnabled() override { Get<SoundSource>()->pitch = 1; }
};

static const ComponentClass<IslandNature> registeredNature("IslandNature");
static const ComponentClass<WaterLine> registeredWaterLine("WaterLine");
static const ComponentClass<AntiBugPitch> registeredPitch("AntiBugPitch");
