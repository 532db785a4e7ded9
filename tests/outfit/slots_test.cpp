#include <gtest/gtest.h>

#include "engine/app/engine.h"
#include "engine/scene/scenes.h"
#include "game/catalogue/towar_list_load.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"

TEST(EquipmentSlots, TakeWhatANewCaptainHasInThem) {
  constexpr std::pair<int, int> goodsBySlot[] = {{0, 9},    {12, 13},  {36, 17},  {42, 127}, {43, 105},
                                                 {44, 157}, {45, 149}, {46, 163}, {47, 183}, {48, 169},
                                                 {49, 176}, {59, 2},   {63, 95}};
  Scenes::Add("Game");
  const ConfigPanel& panel = *ConfigPanel::Singleton;
  for (auto [index, goods] : goodsBySlot) {
    const EquipSlot_new& slot = *panel.AllSlots_New[index];
    EXPECT_EQ(slot.EquipType, panel.TowarListLoad_->Tovars[goods]._Type) << index;
    EXPECT_TRUE(slot.IsMainSlot() && slot.Visible) << index;
  }
  for (const Ref<EquipSlot_new>& slot : panel.AllSlots_New)
    EXPECT_NE(slot->EquipType, KOR_global::SlotType::NONE) << slot->Auto_InedxNumber;
  Engine::Reset();
}
