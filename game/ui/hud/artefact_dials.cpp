#include <algorithm>
#include <optional>
#include <utility>

#include "engine/base/text.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/catalogue/tovar.h"
#include "game/control/new_controlling.h"
#include "game/core/v_math.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/ships/ship_state.h"

// Names each artefact, and shows what it is waiting for: the ring around its button fills while it cools
// down, or while energy gathers, and is golden when it is ready. It glows when a press would also reach
// somebody, and is dim while all that it could strike are too far away.
class ArtefactDials : public Component {
 public:
  List<Ref<Image>> Ring;
  List<Ref<Object>> Glow;
  List<Ref<Label>> Name;
  Ref<Label> Energy;
  Color ready, cooling, charging;

  static void Fields(FieldList& f) {
    f.Content("Ring", &ArtefactDials::Ring);
    f.Content("Glow", &ArtefactDials::Glow);
    f.Content("Name", &ArtefactDials::Name);
    f.Content("Energy", &ArtefactDials::Energy);
    f.Content("ready", &ArtefactDials::ready);
    f.Content("cooling", &ArtefactDials::cooling);
    f.Content("charging", &ArtefactDials::charging);
  }

  void OnLate() override {
    int energy = SavesManager::Profile()->currentArtefactPower;
    std::pair written{energy, ConfigPanel::__ArtefMagicMax};
    if (std::exchange(writtenEnergy, written) != written)
      Energy->SetText(ToText(written.first) + "/" + ToText(written.second));
    const auto areOfUse = NewControlling::singletone->ArtefactsOfUse();
    for (int place = 0; place < ShipState::ArtefactSlots; ++place) Show(place, energy, areOfUse[place]);
  }

 private:
  void Show(int place, int energy, bool isOfUse) {
    constexpr float outOfReach = 0.55f;
    const Tovar* artefact = ConfigPanel::__ArtefTovarLink[place];
    if (std::exchange(named[place], artefact) != artefact && artefact)
      V_Localization::ChangeLocaHolder(*Name[place], artefact->_ID);

    float wait = ConfigPanel::ArtefactACTIVATION[place];
    int cost = NewControlling::EnergyCostAt(place);
    wholeWait[place] = wait > 0 ? std::max(wholeWait[place], wait) : 0;

    Image& ring = *Ring[place];
    ring.fill = wait > 0 ? 1 - wait / wholeWait[place] : energy < cost ? V_math::Share(energy, cost) : 1;
    ring.color = wait > 0 ? cooling : energy < cost ? charging : ready;
    bool isReady = wait <= 0 && energy >= cost;
    Glow[place]->SetActive(isOfUse);
    ring.Owner().Parent()->Get<CanvasGroup>()->alpha = isReady && !isOfUse ? outOfReach : 1;
  }

  Array<float, ShipState::ArtefactSlots> wholeWait{};
  Array<const Tovar*, ShipState::ArtefactSlots> named{};
  std::optional<std::pair<int, int>> writtenEnergy;  // and how much the ship holds
};

static const ComponentClass<ArtefactDials> registered("ArtefactDials");
