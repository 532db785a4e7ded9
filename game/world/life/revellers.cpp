// Those who make merry on a quay.

#include "engine/scene/fields.h"
#include "engine/scene/object.h"

// Keeps a couple on both sides of the place around which it dances. The clip moves the man; his lady is led.
class Dance : public Component {
 public:
  Ref<Object> LinkedListToDanceCenter, MyLady;

  static void Fields(FieldList& f) {
    f.Content("LinkedListToDanceCenter", &Dance::LinkedListToDanceCenter);
    f.Content("MyLady", &Dance::MyLady);
  }

  void OnLate() override {
    Vec3 way = LinkedListToDanceCenter->Position() - Owner().Position();
    MyLady->SetPosition(MyLady->Position() + Vec3{way.x, 0, way.z});
  }
};

// A flute: it leads away from the hand that holds it.
class FluteProc : public Component {
 public:
  Ref<Object> HandLink;

  static void Fields(FieldList& f) { f.Content("HandLink", &FluteProc::HandLink); }
  void OnStep() override {
    Owner().SetRotation(Quat::LookRotation(Owner().Position() - HandLink->Position(), Forward));
  }
};

static const ComponentClass<Dance> registeredDance("Dance");
static const ComponentClass<FluteProc> registeredFlute("FluteProc");
