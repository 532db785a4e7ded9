/*
 * Copies two locks onto two pairs of buttons in every OnLate, so that a pair goes dead or comes
 * back without whoever sets the lock having to know the buttons.
 */
#include "engine/interface/control.h"
#include "engine/scene/fields.h"
#include "game/core/locks.h"

// While a lesson holds rudder or sails, their buttons look it.
class HelmLocks : public Component {
 public:
  Ref<Button> ROT_LEFT, ROT_RIGHT, LessSail, MoreSail;

  static void Fields(FieldList& f) {
    f.Content("ROT_LEFT", &HelmLocks::ROT_LEFT);
    f.Content("ROT_RIGHT", &HelmLocks::ROT_RIGHT);
    f.Content("LessSail", &HelmLocks::LessSail);
    f.Content("MoreSail", &HelmLocks::MoreSail);
  }
  void OnLate() override {
    ROT_LEFT->interactable = ROT_RIGHT->interactable = !locks.isDisabledShipRotation;
    LessSail->interactable = MoreSail->interactable = !locks.isDisabledShipSails;
  }
};

static const ComponentClass<HelmLocks> registered("HelmLocks");
