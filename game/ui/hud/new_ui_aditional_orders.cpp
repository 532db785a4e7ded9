// What keys and buttons order of the HUD.

#include <optional>
#include <utility>

#include "engine/app/application.h"
#include "engine/scene/object.h"
#include "game/core/analytics.h"
#include "game/core/log.h"
#include "game/core/menu_state.h"
#include "game/core/now.h"
#include "game/events/events.h"
#include "game/events/journal.h"
#include "game/events/story_sight.h"
#include "game/online/map_ship.h"
#include "game/online/v_network.h"
#include "game/outfit/config_panel.h"
#include "game/services/services.h"
#include "game/ships/ship_state.h"
#include "game/ships/telegraph.h"
#include "game/shop/shop_dialog_new.h"
#include "game/store/purchaser.h"
#include "game/trade/ui_hold.h"
#include "game/ui/fight_bar_pickup_hider_ui.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/in_front.h"
#include "game/ui/introductions.h"
#include "game/world/new_global_map.h"
#include "game/world/point_on_map.h"
#include "game/world/weather_controller.h"

// ---- the journal

void NEW_UI_aditional::Call_Journal() {
  MenuState::MM_ResumeOrPause(true);
  ConfigPanel& outfit = *ConfigPanel::Singleton;
  outfit.EnterSubWindow();
  Journal& journal = *Journal::singletone;
  // The back action runs after this method has returned. It may keep the reference, since that
  // names the singleton itself and not the local variable.
  ConfigPanel::PushBackActionMobile(*UI_Journal, {journal, [&journal] { journal.Close_Journal(); }});
  outfit.SetBackBtnInteractableMobile(false);
  SetTopTitleOnMobile("");
  ConfigPanel::CurrentHelpDataMobile = journal.HelpData;
  journal.Recalc_Reputation();
  journal.TurnToNews();
  UI_Journal->SetActive(true);
  Analytics::EventJournalFirstTap();
  FightBarPickupHiderUI::Hide();
}

// ---- the map

static void ComeToSea() {
  WeatherController::SetWeather(false);
  Events::LeaveTown();
}

// Who plays with others may come out where one of them already sails. Then that sea is his.
static bool IsTaken(const Vec3& place) {
  constexpr float near = 0.1f;
  return V_Network::InRoom && MapShip::IsAnyAtSea(place, near);
}

// Both checks come before anything is changed: without a map or a ShipPoint the voyage and the
// track stay as they were, and addIt is dropped.
void NEW_UI_aditional::Ship_Map_TimeGoStop(V_delegate addIt) {
  Ref<NewGlobalMap> map = NewGlobalMap::singletone;
  if (!map) return Log::OutError("Ship_Map_TimeGoStop(...):: gmap == null");
  if (!map->ShipPoint) return Log::OutError("Ship_Map_TimeGoStop(...):: ShipPoint == null");
  map->InterruptVoyage();
  NewGlobalMap::ClearMapTrack();
  V_delegate atSea = ComeToSea;
  // ComeToSea is in the delegate in either case. If the place is taken, addIt is left out for
  // good, not put off: with another's ship within 0.1 of ShipPoint in a room, the captain just
  // comes to sea.
  if (!IsTaken(map->ShipPoint->Position())) atSea += std::move(addIt);
  map->ShowMap(false, atSea, false);
}

// The first that applies wins. A place under the ship ends it at once; a fight that is taken does
// too. If TakeFight returns false, the fight bars are put away and the way leads on to the sea.
void NEW_UI_aditional::Ship_Map_TimeGoStop_nodelegat() {
  if (Ref<PointOnMap> place = PointOnMap::OfShip()) return place->EnterByKey();
  if (Events::FightBAR_cnt() > 0 && !MyShip()->InMapTown) {
    if (Events::Singletone->TakeFight()) return;
    Events::Singletone->DisableAllFightBars();
  }
  // The ship is put at the sight first, because Ship_Map_TimeGoStop tests the place where she
  // stands by then.
  if (std::optional<StorySight> sight = StorySight::Ahead())
    NewGlobalMap::singletone->PutShipAt(sight->place);
  Ship_Map_TimeGoStop({});
}

// ---- the goods, and the shop

void NEW_UI_aditional::onHoldPointUP(int window) {
  // Set before the window is activated, so that whatever runs on activation already finds the
  // right kind.
  UI_Hold::WindowType = window;
  UI_Hold_Window->SetActive(true);
}

// A window whose report is "Market" and that takes scrolls gives "MarketByCoin" or
// "MarketByScroll". With no window, or one that takes no scrolls, the result is empty, which
// OnGoldClicked reads as a sign to name the screen instead.
std::string NEW_UI_aditional::GetResourceShopSource(bool isCoin) const {
  Ref<InFront> window = InFront::Reported();
  return window && window->takesScrolls ? window->report + (isCoin ? "ByCoin" : "ByScroll") : "";
}

// The map goes before any window: one that is open over the chart is still reported as
// "GlobalMap".
std::string NEW_UI_aditional::GetCurrentScreenName() const {
  if (Now::Map()) return "GlobalMap";
  Ref<InFront> window = InFront::Reported();
  return window ? window->report : "Sea";
}

void NEW_UI_aditional::OnGoldClicked() {
  // Asked before the shop is opened, while the window in front is still the one he came from.
  std::string source = GetResourceShopSource(true);
  Analytics::EventShopFrom(source.empty() ? GetCurrentScreenName() : source);
  Log::Out(Log::Lvl::GamePlayEvent, "Shop Button Clicked");
  const Pack* sale = Purchaser::OnSale();
  Introductions::Meet(Topic::Shop);
  // A pack on sale decides the category; without one, OnSale gives null and the shop opens at
  // FreeGold.
  ShopDialogNew::Activate(sale ? sale->category : ECategory::FreeGold);
}

void NEW_UI_aditional::OnClickCrossPromo() {
  Application::OpenAddress(Services::Address("catalogue") + "/catalog/?genre=brisvel_direct&source=brisvel");
}

// ---- what is seen

void NEW_UI_aditional::OnEnabled() { Telegraph::areSeen = true; }
void NEW_UI_aditional::OnDisabled() { Telegraph::areSeen = false; }
