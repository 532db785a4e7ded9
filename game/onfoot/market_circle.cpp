/*
 * Opens the trade or the crew screen when the ring is stepped on and notes that in OpenedOnce.
 * Once he is no longer near, the flag falls and the open screens are called back.
 */
#include "game/onfoot/market_circle.h"

#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/onfoot/foot_mark.h"
#include "game/outfit/config_panel.h"
#include "game/ui/open_screens.h"

static const ComponentClass<MarketCircle> registered("MarketCircle");

void MarketCircle::Fields(FieldList& f) {
  f.Content("OpenArea", &MarketCircle::OpenArea);
  f.Content("OpenStore", &MarketCircle::OpenStore);
  f.Content("OpenTabern", &MarketCircle::OpenTabern);
  f.Game("OpenedOnce", &MarketCircle::OpenedOnce);
}

void MarketCircle::OnFrame() {
  // Asked before the flag falls below, so the frame of leaving still passes the old value.
  bool isEntered = FootMark::IsSteppedOn(*OpenArea, !OpenedOnce);
  if (OpenedOnce && !FootMark::IsNear(*OpenArea)) {
    OpenedOnce = false;
    OpenScreens::Call_BACK_All();
  }
  if (!isEntered) return;
  OpenedOnce = true;
  OpenArea->SetActive(false);
  if (OpenStore) ConfigPanel::Singleton->Call_Trum_Store_Storage();
  if (OpenTabern) ConfigPanel::Singleton->Call_TeamWindow();
}
