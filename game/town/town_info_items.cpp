#include "game/town/town_info_items.h"

#include <algorithm>

#include "engine/interface/graphic.h"
#include "engine/interface/layout.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/catalogue/towar_list_load.h"
#include "game/events/new_event.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"

static const ComponentClass<TownInfoItems, UiPart> registered("TownInfoItems");

void TownInfoItems::Fields(FieldList& f) {
  f.Content("itemTemplate", &TownInfoItems::itemTemplate);
  f.Content("Wares", &TownInfoItems::Wares);
}

bool TownInfoItems::FractionBuyed(const Tovar& tovar) {
  return SavesManager::Profile()->GetTowarCountUNIVERSAL(tovar._SysIndex, SaveDataProfile::Hold) > 0;
}

void TownInfoItems::UpdateItems(const NewEvent& townEvent) {
  for (const Tovar* goods : townEvent.SCR[0].param_tovar) {
    bool isFaction = goods->_Type == KOR_global::SlotType::Fraction;
    if (isFaction ? FractionBuyed(*goods) : !goods->IsTownAll()) continue;
    ConfigPanel::SetIconTovar(goods, World::Copy(*itemTemplate, Wares)->Get<Image>(), true);
  }
  Owner().SetActive(Wares->ChildCount() > 0);

  constexpr int widest = 8;  // that a bubble has room for
  Ref<GridGroup> grid = Wares->Get<GridGroup>();
  GridOptions options = grid->Options();
  options.rows = std::max(options.rows, (Wares->ChildCount() + widest - 1) / widest);
  grid->SetOptions(options);
}
