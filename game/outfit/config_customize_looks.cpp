/*
 * Lets the captain try decorations on his ship and buy, wear or take them off. The row's tiles
 * come from the kinds of the equip slots, and the chosen tile passes through ShowChosen, which
 * sets kind. The lit slot, the camera, the words and the buttons then follow from kind and that
 * tile. A deal or a change of wear ends in Refresh, which gives the row fresh pieces. A preview
 * changes what is seen, and OnDisabled puts back the ship's own looks.
 */
#include "game/outfit/config_customize_looks.h"

#include <algorithm>
#include <cmath>

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/catalogue/tovar.h"
#include "game/control/v_camera.h"
#include "game/core/extensions.h"
#include "game/core/save_game.h"
#include "game/events/events.h"
#include "game/events/named_reward.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/customize_equip_slot_mobile.h"
#include "game/outfit/deal_button.h"
#include "game/outfit/equip_slot_new.h"
#include "game/outfit/goods_numbers.h"
#include "game/outfit/large_sum.h"
#include "game/outfit/showpiece_row.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "game/store/ads/advertising.h"
#include "game/ui/drag.h"
#include "game/ui/hud_panels.h"
#include "game/ui/v_message.h"

static const ComponentClass<ConfigCustomizeLooks> registered("ConfigCustomizeLooks");

namespace {

using KOR_global::SlotType;
using States = CustomizeItemMobile::States;

// From where each kind is seen best: one of the ship's own cameras, or that of the sea, which sees all of
// her, and from astern what she leaves behind.
struct View {
  SlotType kind;
  const char* name;  // a key
  int camera;
};
// The first four are indices into the ship's LeftRightDamageCamera. The last two are negative so
// that they cannot be taken for an index; LookFrom must sort them out before it reads that list.
constexpr int Bow = 8, Arms = 9, Flags = 10, Hull = 11, Sea = -1, Astern = -2;
constexpr View Views[] = {
    {SlotType::Flag, "look_flag", Flags},        {SlotType::Herb, "look_arms", Arms},
    {SlotType::Case_color, "look_paint", Hull},  {SlotType::decor_nose, "look_figurehead", Bow},
    {SlotType::decor_bort, "look_trim", Hull},   {SlotType::decor_aura, "look_aura", Sea},
    {SlotType::decor_water, "look_water", Hull}, {SlotType::decor_patch, "look_trail", Astern},
};

// The result is not tested against the end, so a kind that a slot or tile can have here needs its
// own line in Views.
const View& ViewOf(SlotType kind) { return *std::ranges::find(Views, kind, &View::kind); }

// Past the same side of her as before.
void LookAtStern() {
  // Degrees away from the bow, which leaves the camera 45 short of dead astern.
  constexpr float offTheBow = 135;
  const float heading = B_Core::MyShip->Ship_RotationCurr360;
  // A reference, so the assignment below turns the camera itself. It is the current one, which is
  // why LookFrom changes to the sea camera first.
  float& yaw = V_camera::CurCamera->Rot_Z;
  const float now = SignedDegrees(yaw - heading);
  // The sign of now is the side on which the camera stands, and copysign keeps it. With a heading
  // of 30 and a yaw of 70, now is 40 and the yaw becomes 165; with a yaw of 0, now is -30 and the
  // yaw becomes -105. At 90 degrees or more off the bow the camera stays where the player left it.
  if (std::abs(now) < 90) yaw = heading + std::copysign(offTheBow, now);
}

void LookFrom(int camera) {
  if (camera != Sea && camera != Astern)
    return V_camera::ChangeCamera(B_Core::MyShip->LeftRightDamageCamera[camera]);
  V_camera::ChangeCamera(V_camera::SeaCamera);
  if (camera == Astern) LookAtStern();
}

void Write(Label& label, const std::string& key) { label.SetText(V_Localization::GetTextLang(key)); }

}  // namespace

void ConfigCustomizeLooks::Fields(FieldList& f) {
  f.Content("customizeEquipSlots", &ConfigCustomizeLooks::customizeEquipSlots);
  f.Content("Row", &ConfigCustomizeLooks::Row);
  f.Content("Kind", &ConfigCustomizeLooks::Kind);
  f.Content("Name", &ConfigCustomizeLooks::Name);
  f.Content("Words", &ConfigCustomizeLooks::Words);
  f.Content("State", &ConfigCustomizeLooks::State);
  f.Content("BuyIt", &ConfigCustomizeLooks::BuyIt);
  f.Content("ReadForIt", &ConfigCustomizeLooks::ReadForIt);
  f.Content("PutOnIt", &ConfigCustomizeLooks::PutOnIt);
  f.Content("TakeOffIt", &ConfigCustomizeLooks::TakeOffIt);
  f.Content("good", &ConfigCustomizeLooks::good);
  f.Content("bad", &ConfigCustomizeLooks::bad);
  f.Operation("Preview", &ConfigCustomizeLooks::Preview);
  f.Operation("ShowChosen", &ConfigCustomizeLooks::ShowChosen);
  f.Operation("PutOn", &ConfigCustomizeLooks::PutOn);
  f.Operation("PutOnChosen", &ConfigCustomizeLooks::PutOnChosen);
  f.Operation("TakeOff", &ConfigCustomizeLooks::TakeOff);
  f.Operation("Buy", &ConfigCustomizeLooks::Buy);
  f.Operation("RewardVideoOnClick", &ConfigCustomizeLooks::RewardVideoOnClick);
}

void ConfigCustomizeLooks::OnCreated() {
  // The words are fetched when a tile is shown, so another language needs them written again. A
  // closed view is passed over, because ShowChosen would also move the camera.
  V_Localization::LanguageChanged.Add(this, [this] {
    if (IsRunning()) ShowChosen(Row->Chosen());
  });
  // A closed view can miss this without harm, since OnEnabled opens the row with fresh pieces.
  Advertising::ReadyChanged.Add(this, [this] {
    if (IsRunning()) Refresh();
  });
}

void ConfigCustomizeLooks::OnEnabled() {
  HudPanels::Instance->SetTopTitleOnMobile("conf_title_7");
  // This view has no help of its own; with null here the help button does nothing.
  ConfigPanel::CurrentHelpDataMobile = nullptr;
  B_Core::MyShip->InitCameraStacking();
  // The row must have its tiles before LetOwnedBeDragged walks over them. The same order holds in
  // Refresh.
  Row->Open(Pieces());
  LetOwnedBeDragged();
}

void ConfigCustomizeLooks::OnDisabled() {
  if (!SavesManager::Profile() || !B_Core::MyShip) return;  // the game ends
  ConfigPanel::Singleton->ShowLooks(*B_Core::MyShip);
  V_camera::ChangeCamera(V_camera::SeaCamera);
}

// There must be a slot for the kind wanted, as the search result is used untested. That goes for
// the kinds of the tiles and for kind itself, which starts as Flag.
EquipSlot_new& ConfigCustomizeLooks::SlotOf(SlotType wanted) const {
  auto takes = [wanted](const auto& slot) { return slot->Slot().EquipType == wanted; };
  return (*std::ranges::find_if(customizeEquipSlots, takes))->Slot();
}

List<Showpiece> ConfigCustomizeLooks::Pieces() const {
  List<SlotType> kinds;
  for (const Ref<CustomizeEquipSlotMobile>& slot : customizeEquipSlots)
    kinds.push_back(slot->Slot().EquipType);
  return Showroom::Of(kinds, Events::townState);
}

void ConfigCustomizeLooks::Refresh() {
  Row->Update(Pieces());
  // A deal may have changed who owns what, so which tiles can be dragged is settled anew.
  LetOwnedBeDragged();
}

void ConfigCustomizeLooks::LetOwnedBeDragged() const {
  for (const Ref<CustomizeItemMobile>& tile : Row->All()) {
    tile->Get<Drag>()->SetEnabled(tile->IsOwned());
    tile->Get<Drag>()->setParent = Owner();
  }
}

// ---- what he looks at

void ConfigCustomizeLooks::Preview(Ref<CustomizeItemMobile> tile) {
  const Tovar& goods = *tile->goods.Tovar_;
  // While the slot is locked the goods are still described, but the ship does not put them on.
  if (SlotOf(goods._Type).MayChange()) ConfigPanel::ShowLook(*B_Core::MyShip, goods);
  // What is told is what is seen, even if the finger only swipes the row.
  Row->Choose(tile);
}

// Null means that nothing is chosen. Then kind keeps its value, and the slot, camera and words
// still tell of that kind.
void ConfigCustomizeLooks::ShowChosen(Ref<CustomizeItemMobile> tile) {
  if (tile) kind = tile->goods.Tovar_->_Type;
  for (const Ref<CustomizeEquipSlotMobile>& slot : customizeEquipSlots)
    slot->Refresh(slot->Slot().EquipType == kind);
  LookFrom(ViewOf(kind).camera);

  bool mayChange = SlotOf(kind).MayChange();
  Write(*Kind, ViewOf(kind).name);
  Write(*Name, tile ? tile->goods.Tovar_->_ID : "look_none");
  // The lock comes first: while the slot may not change, the reason is told even when a tile is
  // chosen.
  Write(*Words, !mayChange ? "grim_reaper_lock_decor" : tile ? tile->goods.Tovar_->_Desc : "look_none_here");
  Offer(tile);
}

void ConfigCustomizeLooks::Offer(const Ref<CustomizeItemMobile>& tile) const {
  // Locked stands in for no tile and hides all the buttons. The states tested below can therefore
  // come from a real tile alone, which is what makes it right to dereference it further down.
  States state = tile ? tile->State() : States::Locked;
  bool isForSale = state == States::CanBuy || state == States::CanRewarded;
  bool isWorn = state == States::Equipped, isElsewhere = state == States::NotAvailableAtPort;
  bool isSpare = state == States::CanEquip || state == States::CanSellOrEquip;
  bool mayTakeOff = isWorn && SlotOf(kind).CanUnequip();
  PutOnIt->SetActive(isSpare && SlotOf(kind).MayChange());
  TakeOffIt->SetActive(mayTakeOff);
  // When worn goods can be taken off, the button for that already says so, and the label stays
  // hidden. It is needed for worn goods that must stay on and for goods sold elsewhere.
  State->Owner().SetActive((isWorn && !mayTakeOff) || isElsewhere);
  if (isWorn) Write(*State, "look_worn");
  if (isElsewhere) State->SetText(Showroom::WhereSold(*tile->goods.Tovar_));
  State->color = isWorn ? good : bad;
  ReadForIt->SetActive(state == States::CanRewarded);
  Words->Owner().SetActive(state != States::CanRewarded);  // there is no room for both
  BuyIt->Owner().SetActive(isForSale);
  if (!isForSale) return;
  const Tovar& goods = *tile->goods.Tovar_;
  // Gold is counted from the captain's side, so a price of 500 is handed over as -500.
  BuyIt->Show({.name = "buy", .gold = -ConfigPanel::PriceToBuy(goods, 1), .hasBarter = HasBarterFor(goods)});
}

// ---- what he takes

void ConfigCustomizeLooks::PutOn(Ref<CustomizeItemMobile> tile) {
  if (!tile->IsOwned() || tile->State() == States::Equipped) return;
  EquipSlot_new& slot = SlotOf(tile->goods.Tovar_->_Type);
  // A press on a tile gets here even while the button for putting on is hidden, so the lock has to
  // be tested and explained here as well.
  if (!slot.MayChange()) {
    V_Message::ShowMessage("grim_reaper_lock_decor", "ok").Entitle("conf_title_7");
    return;
  }
  if (slot.Equip(tile->goods.TovarIndex)) Refresh();
}

void ConfigCustomizeLooks::PutOnChosen() { PutOn(Row->Chosen()); }

void ConfigCustomizeLooks::TakeOff() {
  if (SlotOf(kind).Unequip()) Refresh();
}

void ConfigCustomizeLooks::Buy() {
  // The choice is not tested for null: the button shows for goods on sale, and those have a tile.
  const Tovar& goods = *Row->Chosen()->goods.Tovar_;
  int price = ConfigPanel::PriceToBuy(goods, 1);
  if (!IsLargeSum(price, ConfigPanel::Profile().piastresAmount)) return BuyAndWear(goods);
  // Stops before the question, so that nobody confirms a purchase that he cannot pay for.
  if (!ConfigPanel::Profile().IsEnoughPiastres(price, true)) return;
  std::string question = V_Localization::GetTextLang("look_ask_buy");
  // The reference is to the Tovar and not to the tile. It does not prolong the life of the Tovar,
  // which must last until he answers.
  V_Message::ShowMessage(FillPlaceholder(question, 0, Int32Extensions::ToStringWithThousands(price)), "buy",
                         "cancel", {this, [this, &goods] { BuyAndWear(goods); }})
      .Entitle(goods._ID)
      .BeginOnSecond();
}

void ConfigCustomizeLooks::BuyAndWear(const Tovar& goods) {
  if (ConfigPanel::Singleton->BUY_TOVAR_MOBILE(goods)) Wear(goods);
}

void ConfigCustomizeLooks::RewardVideoOnClick() {
  // The goods are picked now and not when the advertisement ends, since another tile may be chosen
  // by then.
  auto receive = [this, &goods = *Row->Chosen()->goods.Tovar_] {
    NamedReward{goods._ID}.Pay("Handbill");
    ConfigPanel::Chime();
    SaveGame();
    // The goods are paid out and saved even if he has left the view meanwhile. Putting them on
    // needs the open row, so it is skipped then.
    if (IsRunning()) Wear(goods);
  };
  Advertising::singleton->ShowRewardedAdWithCallback(Advertising::RewardType::DecorInShop, {this, receive},
                                                     {});
}

void ConfigCustomizeLooks::Wear(const Tovar& goods) {
  // Goods that do not suit this ship stay in the hold. The row is refreshed either way, because
  // they are his now.
  if (B_Core::MyShip->IsDecorAvailableForShip(goods._Type, goods._UnvrsalSysIndex))
    SlotOf(goods._Type).Equip(ConfigPanel::Profile().FindStack(goods._SysIndex, SaveDataProfile::Hold));
  Refresh();
}

void ConfigCustomizeLooks::PressSlot(EquipSlot_new& slot) {
  // If the slot does not let go of what it holds, the press goes on like a first one.
  if (slot.EquipType == kind && slot.Unequip()) return Refresh();
  // Set before the row is touched: when no tile has this kind, the row chooses null and ShowChosen
  // has nothing but kind to go by.
  kind = slot.EquipType;
  Ref<CustomizeItemMobile> first, worn;
  for (const Ref<CustomizeItemMobile>& tile : Row->All()) {
    if (tile->goods.Tovar_->_Type != kind) continue;
    if (!first) first = tile;
    if (tile->State() == States::Equipped) worn = tile;
  }
  // The row starts at the first tile of the kind even if a later one is worn. With tiles A, B and
  // C, of which C is worn, the row begins with A and C is previewed.
  if (first) Row->BeginWith(*first);
  if (first)
    Preview(worn ? worn : first);
  else
    Row->Choose(nullptr);
}
