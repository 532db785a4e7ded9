/*
 * Lets a slot of the ship take, give up and swap goods. A slot holds no goods itself: its number
 * leads to an entry of allSlotsEqIndx in the profile, which names a stack or is -1. Equipping,
 * unequipping and exchanging rewrite those entries, after which the ship is recalculated and the
 * game saved. LinkGroup gives a group its numbers and must have run, and the panel's AllSlots_New
 * be filled, before a sub-slot can find its main slot.
 */
#include "game/outfit/equip_slot_new.h"

#include <algorithm>
#include <array>

#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/catalogue/items_table.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/save_game.h"
#include "game/events/events.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/ui_equip.h"
#include "game/save/save_data_profile.h"
#include "game/ships/ship_state.h"
#include "game/ui/drag.h"

using KOR_global::SlotType;

// The words of the goods' sources.
template <>
struct EnumNames<SlotType> {
  // Made from the catalogue's own table, so a kind added there can be read by name without a
  // second list.
  static constexpr auto values = [] {
    std::array<std::pair<const char*, SlotType>, std::size(ItemsTable::Kinds)> names{};
    std::ranges::transform(ItemsTable::Kinds, names.begin(), [](const auto& kind) {
      return std::pair{kind.name.data(), kind.value};
    });
    return names;
  }();
};

static const ComponentClass<EquipSlot_new> registered("EquipSlot_new");

void EquipSlot_new::Fields(FieldList& f) {
  f.Content("EquipType", &EquipSlot_new::EquipType);
  f.Content("Auto_InedxNumber", &EquipSlot_new::Auto_InedxNumber);
  f.Content("Enabled", &EquipSlot_new::Enabled);
  f.Game("MyMainLink", &EquipSlot_new::MyMainLink);
  f.Game("MyPerkLink_1", &EquipSlot_new::MyPerkLink_1);
  f.Game("MyPerkLink_2", &EquipSlot_new::MyPerkLink_2);
  f.Game("Visible", &EquipSlot_new::Visible);
  f.Game("BuyedPerkSlot", &EquipSlot_new::BuyedPerkSlot);
  f.Operation("CompareClick", &EquipSlot_new::CompareClick);
  f.Operation("BeginDrag", &EquipSlot_new::BeginDrag);
  f.Operation("TakeDropped", &EquipSlot_new::TakeDropped);
}

EquipSlot_new& EquipSlot_new::MainSlot() const { return *ConfigPanel::Singleton->AllSlots_New[MyMainLink]; }

bool EquipSlot_new::IsOlderUpgrade() const {
  // The flag tells which sub-slot is next to be replaced: true means the first. For the second
  // both sides must be false to match.
  return IsPerkSlot() && MainSlot().equipUpgradeToFirstSubSlot == (Auto_InedxNumber == MyPerkLink_1);
}

const Tovar* EquipSlot_new::GetEquippedTovar() const {
  const ConfigPanel& panel = *ConfigPanel::Singleton;
  const SaveDataProfile& profile = panel.Profile();
  int stack =
      Auto_InedxNumber < profile.allSlotsEqIndx.Count() ? profile.allSlotsEqIndx[Auto_InedxNumber].Get() : -1;
  // A bare slot, a stack number out of range and a stack without a product all count as nothing
  // equipped.
  if (stack < 0 || stack >= profile.StackCount() || profile.itemProduct[stack] < 0) return nullptr;
  return &panel.TowarListLoad_->Tovars[profile.itemProduct[stack]];
}

// ---- what the captain does with it

static constexpr int Empty = -1, Hold = SaveDataProfile::Hold;

// Some ships wear no arms, paint or ornaments but their own.
static bool IsFixedByShip(SlotType kind) {
  return MyShip() && MyShip()->LockSetDecor && KOR_global::IsDecor(kind) && kind != SlotType::Flag;
}

bool EquipSlot_new::MayChange() const {
  // Looks can be changed at sea too, unless the ship fixes them; the rest needs a town that offers
  // refitting.
  if (IsSlotVisualEquipment(EquipType)) return !IsFixedByShip(EquipType);
  return Events::Town_Event && Events::InTown_serv_reconfig;
}

bool EquipSlot_new::Takes(const Tovar& goods) const {
  // Perks for small slots go into sub-slots alone, and other goods into main slots alone.
  return goods._Type == EquipType && goods.IsSmallSlotPerk() == IsPerkSlot();
}

// The ship carries something else now.
static bool Refit() {
  ConfigPanel::CalculateShipParametrs(true, true);
  SaveGame();
  return true;
}

bool EquipSlot_new::Equip(int stack) {
  SaveDataProfile& profile = ConfigPanel::Profile();
  if (!Visible || !Enabled || !MayChange() || stack < 0 || stack >= profile.StackCount()) return false;
  int goods = profile.itemProduct[stack];
  // Each slot that holds the stack uses up one piece: 3 cannons held by 2 slots leave one for a
  // third, but a fourth slot is refused.
  auto inUse = std::ranges::count_if(profile.allSlotsEqIndx, [stack](int held) { return held == stack; });
  if (goods < 0 || profile.itemCount[stack] <= inUse || profile.itemWhere[stack] != Hold) return false;
  if (!Takes(TowarListLoad::singletone->Tovars[goods])) return false;
  profile.allSlotsEqIndx[Auto_InedxNumber] = stack;
  // Filling the second sub-slot makes the first the older one, and the other way round, so
  // upgrades take turns.
  if (IsPerkSlot()) MainSlot().equipUpgradeToFirstSubSlot = Auto_InedxNumber == MyPerkLink_2;
  return Refit();
}

// For these kinds, going without is itself an article with a stack of its own, recognised by kind
// and ID together.
static constexpr std::pair<SlotType, std::string_view> NoLooks[] = {
    {SlotType::Herb, "Herb_1"},         {SlotType::decor_aura, "Aura_0"}, {SlotType::decor_water, "Water_0"},
    {SlotType::decor_patch, "Patch_0"}, {SlotType::decor_nose, "Nose_0"}, {SlotType::decor_bort, "Bort_0"}};

bool EquipSlot_new::IsNoLook(const Tovar& goods) {
  return std::ranges::find(NoLooks, std::pair{goods._Type, std::string_view(goods._ID)}) != std::end(NoLooks);
}

// No value means that the slot cannot be emptied, Empty that it is left bare, and any other number
// is the stack of the plain look to wear instead.
std::optional<int> EquipSlot_new::StackInItsPlace() const {
  const SaveDataProfile& profile = ConfigPanel::Profile();
  int held = profile.allSlotsEqIndx[Auto_InedxNumber];
  if (held < 0 || !MayChange()) return {};
  // The ship is let through here but is not in NoLooks, so it ends without a value and cannot be
  // taken off.
  if (!IsSlotVisualEquipment(EquipType) && EquipType != SlotType::SHIP) return Empty;
  const auto* noLook = std::ranges::find(NoLooks, EquipType, &std::pair<SlotType, std::string_view>::first);
  if (noLook == std::end(NoLooks)) return {};
  int stack = profile.FindStack(TowarListLoad::singletone->GetTypeByID(noLook->second), Hold);
  // Either there is no plain look in the hold, or it is what is worn already.
  if (stack == Empty || stack == held) return {};
  return stack;
}

bool EquipSlot_new::Unequip() {
  std::optional<int> next = StackInItsPlace();
  // This asks whether there is an answer, not what it is: Empty is -1 and still goes ahead.
  if (!next) return false;
  ConfigPanel::Profile().allSlotsEqIndx[Auto_InedxNumber] = *next;
  return Refit();
}

bool EquipSlot_new::Exchange(EquipSlot_new& other) {
  bool isOfKind = other.EquipType == EquipType && other.IsPerkSlot() == IsPerkSlot();
  // MayChange depends on the kind, which both slots share, so asking one is enough.
  if (!isOfKind || !other.Visible || !other.Enabled || !MayChange()) return false;
  List<int_z>& held = ConfigPanel::Profile().allSlotsEqIndx;
  // Kept before it is overwritten. A -1 is swapped like any stack, so goods can also move into a
  // bare slot.
  int mine = held[Auto_InedxNumber];
  held[Auto_InedxNumber] = held[other.Auto_InedxNumber].Get();
  held[other.Auto_InedxNumber] = mine;
  return Refit();
}

void EquipSlot_new::CompareClick() { UI_Equip::singleton->ClickSlot(*this); }
void EquipSlot_new::BeginDrag() { UI_Equip::singleton->TakeUp(*this); }
void EquipSlot_new::TakeDropped(Ref<Drag> thing) { UI_Equip::singleton->Drop(*thing, *this); }

// ----

Ref<Image> EquipSlot_new::Icon() const { return Owner().Child(0)->Get<Image>(); }

// The order of children matters: the icon is the first, the cover the second.
Ref<Object> EquipSlot_new::LockCover() const { return Owner().Child(1); }

void EquipSlot_new::SetVisible(bool Vis) {
  Visible = Vis;
  Owner().SetActive(Vis);
}

void EquipSlot_new::LinkGroup() {
  std::vector<Ref<EquipSlot_new>> group = Owner().GetAllBelow<EquipSlot_new>(Among::All);
  int main = Auto_InedxNumber, next = main;
  // The first in the group keeps the main number, so the list has to begin with this slot: a main
  // slot 24 with two below makes 24, 25 and 26. Sub-slots that do not exist are linked as -1.
  for (const Ref<EquipSlot_new>& slot : group) {
    slot->EquipType = EquipType;
    slot->Auto_InedxNumber = next++;
    slot->MyMainLink = main;
    slot->MyPerkLink_1 = group.size() > 1 ? main + 1 : -1;
    slot->MyPerkLink_2 = group.size() > 2 ? main + 2 : -1;
    // The whole group takes over whether the main slot is active.
    slot->SetVisible(Owner().IsActive());
  }
}
