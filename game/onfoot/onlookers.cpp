#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/core/chance.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/figure.h"
#include "game/onfoot/skeleton.h"

// People who watch a fight from afar. Now and then one of them cheers, and all do when somebody falls.
class Onlookers : public Component {
 public:
  static void Fields(FieldList&) {}

  void OnFirstRun() override {
    for (const Object* person : Owner().Children()) people.push_back({person->GetBelow<Figure>()});
  }

  void OnFrame() override {
    int standing = 0;
    for (const Ref<Skeleton>& fighter : Explore::AllEnemOrAllay) standing += fighter && fighter->IsAlive();
    bool hasAnyoneFallen = standing < wereStanding;
    wereStanding = standing;
    for (Person& person : people) {
      if ((person.rest -= Time::Frame()) > 0 && !hasAnyoneFallen) continue;
      bool cheers = hasAnyoneFallen || Chance::show.Range(0, 100) < 30;
      person.body->Play(cheers ? "HQ_Win" + ToText(Chance::show.Range(1, 4)) : "Idle",
                        Chance::show.Range(0.0f, 0.3f));
      person.rest = Chance::show.Range(2.5f, 7.0f);
    }
  }

 private:
  struct Person {
    Ref<Figure> body;
    float rest = 0;  // seconds until he does something else
  };
  List<Person> people;
  int wereStanding = 0;
};

static const ComponentClass<Onlookers> registered("Onlookers");
