/*
 * Runs the shipyard's row of ships, with the chosen one on show, her numbers and the deals offered
 * for her. SetShipsView and SetCustomizeView swap the two views, and the static isShipsView tells
 * which is open. ShowChosen draws what belongs to the chosen tile and leaves the buttons and the
 * remark to ShowDeals. A deal that went through ends in Refresh, which hands the row fresh states.
 * Two pointers outlast a single showing: newShip for the ship just bought, formerShip for the one
 * just left.
 */
#include "game/outfit/config_customize_mobile.h"

#include <algorithm>
#include <utility>

#include "engine/base/text.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/ui_cursor.h"
#include "engine/picture/ahead.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "game/catalogue/tovar.h"
#include "game/control/v_input.h"
#include "game/core/analytics.h"
#include "game/core/extensions.h"
#include "game/events/events.h"
#include "game/events/nearest_town.h"
#include "game/loc/named_value.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/deal_button.h"
#include "game/outfit/equip_slot_new.h"
#include "game/outfit/goods_numbers.h"
#include "game/outfit/info_ship_params_mobile.h"
#include "game/outfit/large_sum.h"
#include "game/outfit/ship_repair.h"
#include "game/outfit/ship_stage.h"
#include "game/outfit/showpiece_row.h"
#include "game/save/save_data_profile.h"
#include "game/ships/b_core.h"
#include "game/ships/ship_state.h"
#include "game/ships/spoils.h"
#include "game/ui/help_content.h"
#include "game/ui/hud_panels.h"
#include "game/ui/v_message.h"

static const ComponentClass<ConfigCustomizeMobile> registered("ConfigCustomizeMobile");

using State = CustomizeItemMobile::States;

void ConfigCustomizeMobile::Fields(FieldList& f) {
  // Shared is given the address of a static, whereas Content is given a pointer to a member.
  f.Shared("isShipsView", &isShipsView);
  f.Content("ShipsView", &ConfigCustomizeMobile::ShipsView);
  f.Content("CustomizeView", &ConfigCustomizeMobile::CustomizeView);
  f.Content("HelpData", &ConfigCustomizeMobile::HelpData);
  f.Content("Hull", &ConfigCustomizeMobile::Hull);
  f.Content("Ships", &ConfigCustomizeMobile::Ships);
  f.Content("Stage", &ConfigCustomizeMobile::Stage);
  f.Content("Numbers", &ConfigCustomizeMobile::Numbers);
  f.Content("SlotCounts", &ConfigCustomizeMobile::SlotCounts);
  f.Content("same", &ConfigCustomizeMobile::same);
  f.Content("better", &ConfigCustomizeMobile::better);
  f.Content("worse", &ConfigCustomizeMobile::worse);
  f.Content("shipTitleText", &ConfigCustomizeMobile::shipTitleText);
  f.Content("actionText", &ConfigCustomizeMobile::actionText);
  f.Content("BuyButton", &ConfigCustomizeMobile::BuyButton);
  f.Content("SellButton", &ConfigCustomizeMobile::SellButton);
  f.Content("ChooseButton", &ConfigCustomizeMobile::ChooseButton);
  f.Content("RepairButton", &ConfigCustomizeMobile::RepairButton);
  f.Operation("SetShipsView", &ConfigCustomizeMobile::SetShipsView);
  f.Operation("SetCustomizeView", &ConfigCustomizeMobile::SetCustomizeView);
  f.Operation("ShowChosen", &ConfigCustomizeMobile::ShowChosen);
  f.Operation("PressChosen", &ConfigCustomizeMobile::PressChosen);
  f.Operation("BuySellButtonOnClick", &ConfigCustomizeMobile::BuySellButtonOnClick);
  f.Operation("ChooseButtonClick", &ConfigCustomizeMobile::ChooseButtonClick);
  f.Operation("RepairButtonOnClick", &ConfigCustomizeMobile::RepairButtonOnClick);
}

namespace {

std::string Words(const std::string& key) { return V_Localization::GetTextLang(key); }
std::string Words(const std::string& key, int gold) {
  return FillPlaceholder(Words(key), 0, Int32Extensions::ToStringWithThousands(gold));
}

// Asked for anew each time, so that Open and Update get the states as they are after a deal.
List<Showpiece> ShipsHere() {
  constexpr KOR_global::SlotType ships[] = {KOR_global::SlotType::SHIP};
  return Showroom::Of(ships, Events::townState);
}

void Offer(const Ref<DealButton>& button, const DealButton::Deal& deal, bool isOffered) {
  button->Owner().SetActive(isOffered);
  if (isOffered) button->Show(deal);
}

// Who is damaged reads where she can be mended, and whoever has another ship, such as a prize, where he can
// change to her, when that is not here.
std::string RemarkOnOwn(bool hasToSailForOther) {
  // Having no ship counts as whole, which also keeps DamageOf from being asked about a null ship.
  bool isWhole = !MyShip() || ShipRepair::DamageOf(*MyShip()) == 0;
  // Stays empty when she is whole or can be mended in this port, and then the other ship gets its
  // turn.
  std::string harbour = isWhole || ShipRepair::IsOffered() ? "" : NearestTown::With(NearestTown::Repairs);
  // Damage goes before the wish to change, so the remark names one harbour at most. With a damaged
  // ship, and another one elsewhere, he reads where the first can be mended.
  if (!harbour.empty()) return FillPlaceholder(Words("ship_mended_where"), 0, harbour);
  if (hasToSailForOther) harbour = NearestTown::With(NearestTown::Refits);
  return Words("ship_yours") +
         (harbour.empty() ? "" : " " + FillPlaceholder(Words("ship_change_at"), 0, harbour));
}

std::string WhereToTakeHelm() {
  std::string where = NearestTown::WhereToRefit();
  // With no town to name, the general sentence stands alone, without a space behind it.
  return where.empty() ? Words("ship_change_where") : Words("ship_change_where") + " " + where;
}

// What costs much, or is gone for good, is asked about first.
V_Message& Ask(const std::string& question, const Tovar& ship, const char* yes, V_delegate act) {
  // The trim is needed for the question about buying, which ends in two line breaks when
  // MenWantedBy has nothing to say.
  return V_Message::ShowMessage(Trim(question), yes, "cancel", std::move(act)).Entitle(ship._ID);
}

}  // namespace

void ConfigCustomizeMobile::OnCreated() {
  SingletonBehaviour::OnCreated();
  V_Localization::LanguageChanged.Add(this, [this] {
    // The flag is false while the looks are open and after OnDisabled, when this text is not on
    // show.
    if (isShipsView) ShowChosen();
  });
}

// ---- the two views

void ConfigCustomizeMobile::SetShipsView() {
  CustomizeView->SetActive(false);
  ShipsView->SetActive(true);
  isShipsView = true;
  // ConfigCustomizeLooks writes another title and clears the help when it opens, so both are set
  // again on the way back from there.
  HudPanels::Instance->SetTopTitleOnMobile("shipyard_title");
  ConfigPanel::CurrentHelpDataMobile = HelpData;
  Ships->Open(ShipsHere(), newShip);
  // The captain will look at one ship after the other.
  for (const ShowpieceRow::Tile& tile : Ships->All())
    Ahead::Ask(B_Core::LoadShip(tile->goods.Tovar_->_UnvrsalSysIndex));
}

void ConfigCustomizeMobile::SetCustomizeView() {
  ShipsView->SetActive(false);
  isShipsView = false;
  CustomizeView->SetActive(true);
  // Going back from the looks leads to the ships and not out of the shipyard.
  ConfigPanel::PushBackActionMobile(*CustomizeView, {this, [this] { SetShipsView(); }});
}

// ---- the chosen ship

// Who was asked may have left the shipyard before he answered.
void ConfigCustomizeMobile::Refresh() {
  if (IsRunning()) Ships->Update(ShipsHere());
}

void ConfigCustomizeMobile::ShowChosen() {
  // The row must have a chosen ship by now, as the result is dereferenced untested.
  const CustomizeItemMobile& tile = *Ships->Chosen();
  const Tovar& ship = *tile.goods.Tovar_;
  // The exchange uses formerShip up, so it counts for one showing. When he leaves A for B, B is
  // compared with A once; if he then looks at C, she is compared with B. Without a ship of his
  // own, the chosen one is compared with herself and shows no difference.
  const Tovar *former = std::exchange(formerShip, nullptr), *own = ConfigPanel::Singleton->GetMyShipTovar();
  // Null clears the stage, because his own ship already lies on the water.
  Stage->Show(tile.State() == State::Equipped ? nullptr : &ship);
  shipTitleText->SetText(Words(ship._ID));
  Compare(ship, former ? *former : own ? *own : ship);
  ShowDeals(tile);
}

void ConfigCustomizeMobile::ShowDeals(const CustomizeItemMobile& tile) const {
  const Tovar& ship = *tile.goods.Tovar_;
  State state = tile.State();
  bool isOwn = state == State::Equipped, isForSale = state == State::CanBuy;
  DealButton::Deal buy{
      .name = "buy", .gold = -ConfigPanel::PriceToBuy(ship, 1), .hasBarter = HasBarterFor(ship)};
  // The sale brings gold in and has a positive sum; buying and repairing take it and are negative.
  DealButton::Deal sell{.name = "sell", .gold = ConfigPanel::PriceToSell(ship)};
  Offer(BuyButton, buy, isForSale);
  // Being owned is not enough for a sale: a ship in the state CanEquip gets no such button.
  Offer(SellButton, sell, state == State::CanSellOrEquip);
  // If the hull may not be changed here, this button is missing and RemarkOn tells where he can
  // take her helm.
  ChooseButton->SetActive(tile.IsOwned() && !isOwn && Hull->MayChange());
  Offer(RepairButton, {.name = "repair_do", .gold = -ShipRepair::PriceNow()},
        isOwn && ShipRepair::IsOffered());
  actionText->SetText(RemarkOn(tile));
}

std::string ConfigCustomizeMobile::RemarkOn(const CustomizeItemMobile& tile) const {
  const Tovar& ship = *tile.goods.Tovar_;
  if (tile.State() == State::Equipped) {
    auto isOther = [](const ShowpieceRow::Tile& any) {
      return any->IsOwned() && any->State() != State::Equipped;
    };
    // Where he can change ships on the spot, the others need no mention, and the search through
    // the row is spared.
    return RemarkOnOwn(!Hull->MayChange() && std::ranges::any_of(Ships->All(), isOther));
  }
  if (tile.IsOwned()) return Hull->MayChange() ? "" : WhereToTakeHelm();
  // Or he learns an hour later what he has paid for.
  std::string prize = Spoils::MayBeTrophy(ship) ? V_Localization::GetTextLang("ship_or_board") : "";
  if (tile.State() != State::CanBuy) return Showroom::WhereSold(ship) + " " + prize;
  std::string besides;
  // Each line ends with a break, so that the remark about a prize starts on a line of its own.
  for (const GoodsLine& line : BarterFor(ship)) besides += NamedValue(line.name, line.value) + "\n";
  // If something is lacking the whole list is coloured, not just the goods that are short.
  return (HasBarterFor(ship) ? besides : "<color=#FF8A70>" + besides + "</color>") + prize;
}

// ---- deals

void ConfigCustomizeMobile::PressChosen() {
  if (V_input::singletone->Gamepad_Cursor->IsShown() && Ships->Chosen()->State() == State::CanBuy)
    BuySellButtonOnClick();
}

void ConfigCustomizeMobile::BuySellButtonOnClick() {
  // Buying and selling share this method. The state of the chosen tile decides which it is, not
  // the button that was pressed.
  const CustomizeItemMobile& tile = *Ships->Chosen();
  const Tovar& ship = *tile.goods.Tovar_;
  int price = ConfigPanel::PriceToBuy(ship, 1);
  if (tile.State() == State::CanSellOrEquip)
    return Ask(Words("ship_ask_sell", ConfigPanel::PriceToSell(ship)), ship, "sell",
               {this, [this, &ship] { Sell(ship); }})
        .BeginOnSecond();
  if (tile.State() != State::CanBuy) return;
  // Gold and barter are both tested before the question, so that he does not say yes to a deal
  // that fails afterwards.
  bool canPay = ConfigPanel::Profile().IsEnoughPiastres(price, false) && HasBarterFor(ship);
  if (!canPay) return Buy(ship);  // which says what is missing
  auto& question = Ask(Words("ship_ask_buy", price) + "\n\n" + MenWantedBy(ship), ship, "buy",
                       {this, [this, &ship] { Buy(ship); }});
  // Nobody spends most of his gold by a press too many.
  if (IsLargeSum(price, ConfigPanel::Profile().piastresAmount)) question.BeginOnSecond();
}

void ConfigCustomizeMobile::Buy(const Tovar& ship) {
  // A purchase that did not go through leaves the row, the count for analytics and newShip as they
  // were.
  if (!ConfigPanel::Singleton->BUY_TOVAR_MOBILE(ship)) return;
  Analytics::EventShipAchieved(ship._ID);
  // Kept until he sells a ship or changes into one, and handed to Open when he comes back from the
  // looks.
  newShip = &ship;
  Refresh();
}

void ConfigCustomizeMobile::Sell(const Tovar& ship) {
  if (!ConfigPanel::Singleton->SELL_Selected_Mobile(ship, 1, SaveDataProfile::Hold)) return;
  // Cleared whichever ship was sold, since she may be the very one it points to.
  newShip = nullptr;
  Refresh();
}

void ConfigCustomizeMobile::ChooseButtonClick() {
  const TovarData& ship = Ships->Chosen()->goods;
  // The index is the stack from which the hull is equipped; a negative one gives nothing to equip.
  // The hull is tested here too, and not just when the button is shown.
  if (ship.TovarIndex >= 0 && Hull->MayChange()) AskToChange(*ship.Tovar_, ship.TovarIndex);
}

void ConfigCustomizeMobile::RepairButtonOnClick() {
  ShipRepair::Repair();
  // Mending changes no tile, so the row can stay. The remark and the price of repair are read
  // again.
  ShowChosen();
}
