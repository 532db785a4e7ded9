#include "game/outfit/equip_slot_new.h"

#include <algorithm>
#include <array>

#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/catalogue/items_table.h"
#include "game/catalogue/towar_list_load.h"
#include "game/outfit/config_panel.h"
#include "game/save/save_data_profile.h"

using KOR_global::SlotType;

// The words of the goods' sources.
template <>
struct EnumNames<SlotType> {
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
}

const Tovar* EquipSlot_new::GetEquippedTovar() const {
  const ConfigPanel& panel = *ConfigPanel::Singleton;
  const SaveDataProfile& profile = panel.Profile();
  int stack =
      Auto_InedxNumber < profile.allSlotsEqIndx.Count() ? profile.allSlotsEqIndx[Auto_InedxNumber].Get() : -1;
  if (stack < 0 || stack >= profile.StackCount() || profile.itemProduct[stack] < 0) return nullptr;
  return &panel.TowarListLoad_->Tovars[profile.itemProduct[stack]];
}

Ref<Image> EquipSlot_new::Icon() const { return Owner().Child(0)->Get<Image>(); }

Ref<Object> EquipSlot_new::LockCover() const { return Owner().Child(1); }

void EquipSlot_new::SetVisible(bool Vis) {
  Visible = Vis;
  Owner().SetActive(Vis);
}

void EquipSlot_new::LinkGroup() {
  std::vector<Ref<EquipSlot_new>> group = Owner().GetAllBelow<EquipSlot_new>(Among::All);
  int main = Auto_InedxNumber, next = main;
  for (const Ref<EquipSlot_new>& slot : group) {
    slot->EquipType = EquipType;
    slot->Auto_InedxNumber = next++;
    slot->MyMainLink = main;
    slot->MyPerkLink_1 = group.size() > 1 ? main + 1 : -1;
    slot->MyPerkLink_2 = group.size() > 2 ? main + 2 : -1;
    slot->SetVisible(Owner().IsActive());
  }
}
