/*
 * Shows which kinds of goods lie in the hold, the warehouse and the market, and slides the three
 * tiles sideways. GoodsAt gives the goods, KindOf turns them into mark numbers, and ShowKinds
 * lights the marks and tells whether words must stand in their place. News of changed goods only
 * raises isOutdated, and the next frame redraws. Swipes and the shared requests set TargOffsetX
 * alone, and OnFrame moves the tiles there.
 */
#include "game/trade/trum_managment_new.h"

#include <array>
#include <utility>

#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/catalogue/tovar.h"
#include "game/core/v_math.h"
#include "game/events/events.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/goods_here.h"
#include "game/ui/help_content.h"
#include "game/ui/hud_panels.h"
#include "game/ui/in_front.h"

static const ComponentClass<Trum_managment_new, UiPart> registered("Trum_managment_new");

namespace {

using KOR_global::SlotType;

// Marks for what lies beyond Canonballs; the types up to that one are their own mark number.
constexpr int Ships = 8, Others = 9, Looks = 10;

int KindOf(const Tovar& goods) {
  if (goods._Type <= SlotType::Canonballs) return static_cast<int>(goods._Type);
  if (goods._Type == SlotType::SHIP) return Ships;
  return goods.IsDecor() || goods._Type == SlotType::Fraction ? Looks : Others;
}

// False when there is nothing in it.
bool ShowKinds(const List<Ref<Object>>& marks, GoodsPlace place) {
  // One flag for a kind, however many piles there are of it. A list of marks may be shorter than
  // this, but not longer.
  std::array<bool, Looks + 1> has{};
  for (const GoodsEntry& entry : GoodsAt(place)) has[static_cast<size_t>(KindOf(*entry.goods))] = true;
  bool hasAny = false;
  for (int kind = 0; kind < marks.Count(); ++kind) {
    marks[kind]->SetActive(has[static_cast<size_t>(kind)]);
    hasAny |= has[static_cast<size_t>(kind)];
  }
  // Counts only kinds that have a mark: a place with nothing but unmarked kinds is told as empty.
  return hasAny;
}

// What can be done with what is aboard.
const char* UseOfHold() {
  // The market is asked first, so it wins in a town that has both services.
  return Events::InTown_serv_market    ? "tile_hold"
         : Events::InTown_serv_storage ? "tile_hold_stow"
                                       : "tile_hold_throw";
}

// In the place of the marks, why there are none.
void Explain(const Object& tile, bool isOpen, bool isEmpty, const char* closed) {
  tile.Child(0)->Get<Button>()->interactable = isOpen;
  Object& words = *tile.Child("None");
  // A closed place that has marks lit shows them, and not the reason.
  words.SetActive(isEmpty);
  V_Localization::ChangeLocaHolder(*words.Get<Label>(), isOpen ? "nothing_inside" : closed);
}

}  // namespace

void Trum_managment_new::Fields(FieldList& f) {
  f.Shared("SetTrumAndStorage", &SetTrumAndStorage);
  f.Shared("SetTrumAndMarket", &SetTrumAndMarket);
  f.Content("Trum", &Trum_managment_new::Trum);
  f.Content("Storage", &Trum_managment_new::Storage);
  f.Content("Market", &Trum_managment_new::Market);
  f.Content("Trum_Categories", &Trum_managment_new::Trum_Categories);
  f.Content("Storage_Categories", &Trum_managment_new::Storage_Categories);
  f.Content("Market_Categories", &Trum_managment_new::Market_Categories);
  f.Content("buttonAllToStorage", &Trum_managment_new::buttonAllToStorage);
  f.Content("buttonAllToShip", &Trum_managment_new::buttonAllToShip);
  f.Content("HelpData", &Trum_managment_new::HelpData);
}

void Trum_managment_new::OnCreated() {
  InGameEventManager::Subsribe(InGameEvents::OnItemsCountChanged,
                               Hears<&Trum_managment_new::OnItemsCountChanged>(this));
}

void Trum_managment_new::OnDestroyed() {
  InGameEventManager::Unsubsribe(InGameEvents::OnItemsCountChanged,
                                 Hears<&Trum_managment_new::OnItemsCountChanged>(this));
}

const char* Trum_managment_new::Name() { return Events::InTown_serv_market ? "trading" : "conf_title_5"; }

void Trum_managment_new::OnEnabled() {
  singletone = this;
  HudPanels::Instance->SetTopTitleOnMobile(Name());
  ConfigPanel::CurrentHelpDataMobile = HelpData;
  // Requests raised before the screen opened are dropped, and the tiles start at 0 without sliding
  // there.
  SetTrumAndStorage = SetTrumAndMarket = false;
  TargOffsetX = 0;
  SlideTo(0);
  Refresh();
}

void Trum_managment_new::Refresh() {
  RefreshTrum();
  RefreshStorage();
  RefreshMarket();
}

void Trum_managment_new::RefreshTrum() {
  bool isFull = ShowKinds(Trum_Categories, GoodsPlace::Hold);
  Explain(*Trum, true, !isFull, "");
  V_Localization::ChangeLocaHolder(*Trum->Child("Open/Plate/Detail")->Get<Label>(), UseOfHold());
  buttonAllToStorage->SetActive(isFull && Events::InTown_serv_storage);
}

void Trum_managment_new::RefreshStorage() {
  Storage->SetActive(Events::InTown);
  bool isFull = ShowKinds(Storage_Categories, GoodsPlace::Warehouse);
  Explain(*Storage, Events::InTown_serv_storage, !isFull, "no_warehouse");
  buttonAllToShip->SetActive(isFull);
}

void Trum_managment_new::RefreshMarket() {
  Market->SetActive(Events::InTown);
  bool isFull = ShowKinds(Market_Categories, GoodsPlace::Market);
  Explain(*Market, Events::InTown_serv_market, !isFull, "no_market");
}

// ---- what is in the middle

void Trum_managment_new::OnFrame() {
  // Several changes before a frame cost one redraw. The flag is cleared before Refresh runs.
  if (std::exchange(isOutdated, false)) Refresh();
  // The cursor reaches all three from where they are, and whoever has looked into one finds them there again.
  if (SetTrumAndMarket || SetTrumAndStorage || InFront::Covers(InFront::Ways)) TargOffsetX = 0;
  // A request lasts one frame: it pulls the target back to 0 once, and a later swipe can move it
  // away again.
  SetTrumAndMarket = SetTrumAndStorage = false;
  if (OffsetX == TargOffsetX) return;
  float x = OffsetX;
  V_math::Flow(x, TargOffsetX, 1, 2, true);
  V_math::Fade(x, TargOffsetX, 5, true);
  SlideTo(x);
}

void Trum_managment_new::SlideTo(float x) {
  // Only x belongs to the slide; the height is kept as it is.
  OffsetX = x;
  Rectangle().SetAnchoredPosition({x, Rectangle().AnchoredPosition().y});
}

// At sea there is nothing beside the hold.
bool Trum_managment_new::StartsDrag(const Pointer& pointer) { return pointer.hasMoved && Events::InTown; }

void Trum_managment_new::OnDragBegin(const Pointer& pointer) {
  constexpr float slide = 188;  // half a tile, with half the gap
  // Only the direction counts. Pressed at 500 and now at 460 gives -188; a swipe back goes
  // straight to 188, not to 0.
  TargOffsetX = pointer.position.x < pointer.pressedAt.x ? -slide : slide;
}
