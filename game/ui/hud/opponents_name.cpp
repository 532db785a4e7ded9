#include "engine/interface/graphic.h"
#include "engine/interface/ui_rect.h"
#include "engine/scene/fields.h"
#include "game/control/new_controlling.h"
#include "game/ships/ship.h"
#include "game/ships/ship_report.h"

// Under the mark of an enemy at the picture's edge: her name in gold, as over her masts, while it is she whom
// the captain fights.
class OpponentsName : public UiPart {
 public:
  int entry = 0;  // of the marks

  static void Fields(FieldList& f) { f.Content("entry", &OpponentsName::entry); }

  void OnLate() override {
    const Ref<Ship>& enemy = NewControlling::singletone->CamShipLink[entry];
    bool isHers = enemy && enemy == HelmState::Opponent;
    Owner().Get<Label>()->SetText(isHers ? ShipReport::NameOf(*StateOf(enemy)) : "");
  }
};

static const ComponentClass<OpponentsName, UiPart> registered("OpponentsName");
