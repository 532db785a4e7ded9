#include "game/ui/hud/hud1717.h"

#include "engine/interface/canvas.h"
#include "engine/interface/layout.h"
#include "engine/scene/fields.h"
#include "game/shop/shop_dialog_new.h"
#include "game/store/purchaser.h"
#include "game/ui/in_front.h"
#include "game/world/new_global_map.h"

// After the panels, so that all of them change in one frame.
static const ComponentClass<Hud1717> registered("Hud1717", 810);

void Hud1717::Fields(FieldList& f) {
  f.Content("XpPointsPanelMobile", &Hud1717::XpPointsPanelMobile);
  f.Content("PiastrPlus", &Hud1717::PiastrPlus);
  f.Content("ScrollsPlus", &Hud1717::ScrollsPlus);
  f.Content("ScrollsBoard", &Hud1717::ScrollsBoard);
  f.Content("UI_offers_layout", &Hud1717::UI_offers_layout);
}

void Hud1717::OnLate() {
  // Offers go on counting their time behind a window.
  // While he points, the chart slides, and they would hop from one free place to the next.
  bool areSeen = !InFront::Holds(InFront::Orders) && !NewGlobalMap::DraggingFlag;
  UI_offers_layout->alpha = areSeen ? 1 : 0;
  UI_offers_layout->blocksHits = areSeen;

  // Over the shop nobody needs a way there, and its title needs the room.
  Ref<InFront> window = InFront::Reported();
  bool inRow = window && window->takesScrolls && !ShopDialogNew::IsShopActive();
  if (inRow != scrollsInRow) Arrange(inRow);
}

void Hud1717::Arrange(bool inRow) {
  // Between them there is a way to the shop, if that sells anything.
  constexpr UiPlace leftOfCoins{{0, 0.5f}, {0, 0.5f}, {1, 0.5f}, {-92, 0}, {82, 54}};
  XpPointsPanelMobile->Get<LayoutElement>()->SetIgnoreLayout(inRow);
  if (inRow) XpPointsPanelMobile->SetPlace(leftOfCoins);
  ScrollsBoard->SetActive(inRow);
  for (const Ref<Object>& plus : {PiastrPlus, ScrollsPlus}) plus->SetActive(inRow && Purchaser::Charges());
  scrollsInRow = inRow;
}
