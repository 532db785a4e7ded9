#include "engine/interface/ui_rect.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"

// Where the buttons of the sails stand: in a row above those of the rudder, or one above the other beside the
// wheel, for whoever steers by that.
class SailsPlace : public Component {
 public:
  Ref<Object> Sails, shturwal;

  static void Fields(FieldList& f) {
    f.Content("Sails", &SailsPlace::Sails);
    f.Content("shturwal", &SailsPlace::shturwal);
  }

  void OnFirstRun() override { row = UiRect::Of(*Sails)->Place(); }
  void OnLate() override {
    if (shturwal->IsActive() == isBeside) return;
    isBeside = !isBeside;
    UiPlace column = row;
    column.position = {290, 0};
    column.size = {86, 248};
    UiRect::Of(*Sails)->SetPlace(isBeside ? column : row);
  }

 private:
  UiPlace row;
  bool isBeside = false;
};

static const ComponentClass<SailsPlace> registered("SailsPlace");
