#include <algorithm>

#include "engine/interface/ui_rect.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/core/now.h"
#include "game/outfit/config_panel.h"
#include "game/ui/hud_panels.h"

// Where the buttons of the sails stand: in a row above those of the rudder, or one above the other beside the
// wheel, for whoever steers by that. In a fight the row of four artefacts reaches as far, in a harbour that
// of its offers, and they stand above it.
class SailsPlace : public Component {
 public:
  Ref<Object> Sails, shturwal;

  static void Fields(FieldList& f) {
    f.Content("Sails", &SailsPlace::Sails);
    f.Content("shturwal", &SailsPlace::shturwal);
  }

  void OnFirstRun() override { row = UiRect::Of(*Sails)->Place(); }
  void OnLate() override {
    Place wanted = !shturwal->IsActive() ? AboveRudder : IsTaken() ? AboveRow : BesideWheel;
    if (wanted == place) return;
    place = wanted;
    UiPlace column = row;
    column.position = {290, place == AboveRow ? 166.0f : 0.0f};
    column.size = {86, 248};
    UiRect::Of(*Sails)->SetPlace(place == AboveRudder ? row : column);
  }

 private:
  enum Place { AboveRudder, BesideWheel, AboveRow };

  static bool IsTaken() {
    if (Now::Town()) return true;
    return HudPanels::Instance->UI_artefact_btns->IsActive() &&
           std::ranges::all_of(ConfigPanel::__ArtefTovarLink, [](const Tovar* artefact) { return artefact; });
  }

  UiPlace row;
  Place place = AboveRudder;
};

static const ComponentClass<SailsPlace> registered("SailsPlace");
