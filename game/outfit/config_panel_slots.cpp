// Which slots the ship has, which of them can be changed here, and what they show.

#include <utility>

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/world.h"
#include "game/catalogue/items_table.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/save/save_data_profile.h"
#include "game/ships/ship_state.h"

namespace {

// The place in AllSlots_New of the slot that holds the hull itself.
constexpr int ShipSlot = 59;
constexpr int Empty = -1;

// The main slots of a kind, in the order in which larger ships have them. Every ship has the first sails,
// plating and cannons.
constexpr int ArtefactGroups[] = {24, 27, 30, 33};
// Each number begins a run of three indices, a main slot and the two after it, which ShowGroups
// switches together. The order is that of opening, so 60 comes before 39.
constexpr int MoreSails[] = {3, 6}, MorePlating[] = {15, 18}, MoreCannons[] = {60, 39};

}  // namespace

void ConfigPanel::CollectSlots() {
  AllSlots_New.assign(SaveDataProfile::equippedIndexCount, {});
  // Slots stand on several screens. Main ones are found before the sub-slots that they give a number.
  for (EquipSlot_new& slot : World::All<EquipSlot_new>(Among::All)) {
    if (slot.Owner().IsLeaving()) continue;
    // LinkGroup numbers the sub-slots from their main slot, so this has to happen before a
    // sub-slot's own number is read below.
    if (!slot.IsPerkSlot()) slot.LinkGroup();
    // The exchange hands back who stood there before; anything but null means that two slots claim
    // one number.
    if (std::exchange(AllSlots_New[slot.Auto_InedxNumber], &slot))
      throw GameError("The outfit has two slots number " + ToText(slot.Auto_InedxNumber));
  }
  // A place still null is a gap. The other methods use the table without checking for null, so it
  // must be full.
  if (int missing = AllSlots_New.IndexOf({}); missing >= 0)
    throw NullReference("The outfit has no slot number " + ToText(missing));
}

const Tovar* ConfigPanel::GetMyShipTovar() const { return AllSlots_New[ShipSlot]->GetEquippedTovar(); }

void ConfigPanel::ShowGroups(std::span<const int> mainSlots, int count) {
  // The count runs down by one a group: with 2, the artefact groups at 24 and 27 are shown and
  // those at 30 and 33 hidden. Zero or less hides them all.
  for (int main : mainSlots) {
    bool isThere = count-- > 0;
    for (int index : {main, main + 1, main + 2}) AllSlots_New[index]->SetVisible(isThere);
  }
}

void ConfigPanel::RefreshArtefSlotsIcons() {
  if (MyShip()) ShowGroups(ArtefactGroups, MyShip()->ArtefactsLimit);
}

void ConfigPanel::RefreshAllSlotsIcons() {
  if (MyShip()) OpenSlotsOfShip();
  SaveDataProfile& profile = Profile();
  for (const Ref<EquipSlot_new>& slot : AllSlots_New) {
    int_z& stack = profile.allSlotsEqIndx[slot->Auto_InedxNumber];
    // An officer's slot keeps its link even while it is disabled.
    bool isClosed = !slot->Enabled && !KOR_global::IsOfficer(slot->EquipType);
    // `stack` refers into the profile, so this unlinks the slot there before ShowSlot reads it.
    // The goods themselves are not touched.
    if (stack >= 0 && (isClosed || !slot->GetEquippedTovar() || profile.itemCount[stack] < 1)) stack = Empty;
    ShowSlot(*slot);
  }
}

void ConfigPanel::OpenSlotsOfShip() {
  RefreshArtefSlotsIcons();
  if (const Tovar* hull = GetMyShipTovar()) {
    parsslt = hull->_SlotParus;
    caseslt = hull->_SlotCase;
    canonslt = hull->_SlotCanon;
    // The first group is always there and is not in the list: a hull with 3 passes 2 and opens
    // both further groups, one with 1 opens none.
    ShowGroups(MoreSails, parsslt - 1);
    ShowGroups(MorePlating, caseslt - 1);
    ShowGroups(MoreCannons, canonslt - 1);
  }
  for (const Ref<EquipSlot_new>& slot : AllSlots_New) {
    if (!slot->IsPerkSlot() || KOR_global::IsOfficer(slot->EquipType)) continue;
    slot->Enabled = slot->BuyedPerkSlot = true;
    slot->Get<Image>()->SetSprite(OpenedPerk);
  }
}

// What was in them stays in the hold. Officers stay where they are.
void ConfigPanel::EmptyMissingSlots() {
  // Visible has to follow the present hull before it can tell which slots are missing.
  RefreshAllSlotsIcons();
  for (const Ref<EquipSlot_new>& slot : AllSlots_New)
    if (!slot->Visible && !KOR_global::IsOfficer(slot->EquipType))
      Profile().allSlotsEqIndx[slot->Auto_InedxNumber] = Empty;
}

void ConfigPanel::ShowSlot(const EquipSlot_new& slot) const {
  Ref<Image> icon = slot.Icon();
  // A disabled slot shows no icon, and a cover if it is an officer's.
  if (!slot.Enabled) {
    icon->Owner().SetActive(false);
    slot.LockCover()->SetActive(KOR_global::IsOfficer(slot.EquipType));
    return;
  }
  if (const Tovar* goods = slot.GetEquippedTovar()) {
    SetIconTovar(goods, icon, true);
  } else {
    icon->SetSprite(EmptyPicture(slot));
    icon->Owner().SetLocalRotation({});
  }
  bool isShown = slot.Owner().IsActive(), isLocked = !slot.MayChange();
  bool isLook = EquipSlot_new::IsSlotVisualEquipment(slot.EquipType);
  // A look that the ship fixes gives way to the cover, while other locked goods stay visible with
  // it.
  icon->Owner().SetActive(isShown && !(isLook && isLocked));
  slot.LockCover()->SetActive(isShown && isLocked);
}

Asset<Sprite> ConfigPanel::EmptyPicture(const EquipSlot_new& slot) const {
  const ItemsTable::GoodsKind& kind = ItemsTable::KindOf(slot.EquipType);
  bool hasPicture = kind.upgradeIcon && slot.IsMainSlot();
  return hasPicture ? Assets::Load<Sprite>("slots/" + std::string(kind.name)) : NullSprite;
}
