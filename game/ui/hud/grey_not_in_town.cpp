#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/events/events.h"

// The icon of something that only towns offer is grey elsewhere.
class GreyNotInTown : public Component {
 public:
  Ref<Image> myIcon;

  static void Fields(FieldList& f) { f.Content("myIcon", &GreyNotInTown::myIcon); }
  void OnFirstRun() override { startColor = myIcon->color; }
  void OnFrame() override {
    myIcon->color = Events::InTown ? startColor : Color{0.333f, 0.333f, 0.333f, 0.999f};
  }

 private:
  Color startColor;
};

static const ComponentClass<GreyNotInTown> registered("GreyNotInTown");
