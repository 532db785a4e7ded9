#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sea/afloat.h"
#include "game/ships/buoyancy.h"

// Sets a thing afloat when it is made: as its description says, or simply riding the waves without physics.
class BuoyancyIniter : public Component {
 public:
  BuoyancyDescriptor desc;
  bool simple = false;

  static void Fields(FieldList& f) {
    f.Content("desc", &BuoyancyIniter::desc);
    f.Content("simple", &BuoyancyIniter::simple);
  }

  void OnCreated() override {
    if (simple) {
      Owner().Add<Afloat>();
      return;
    }
    Owner().Add<Buoyancy>()->LoadFromDescriptor(desc);
    World::Destroy(Ref<Component>(this));
  }
};

static const ComponentClass<BuoyancyIniter> registered("BuoyancyIniter");
