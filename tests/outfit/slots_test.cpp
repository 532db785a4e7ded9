/*
 * Checks the slots of the outfit panel: which ones a ship has, what they hold, when they are
 * locked and which picture they show. The tests change the profile, the town or the ship, have the
 * panel compute or refresh, and then read the slots. The profile keeps only the index of a stack
 * for each slot, so an index can outlive its goods, and the panel has to clear it.
 */
#include "engine/interface/graphic.h"
#include "game/ships/ship_state.h"
#include "game/ui/v_notify.h"
#include "tests/outfit/outfit_test.h"

using EquipmentSlots = OutfitTest;

TEST_F(EquipmentSlots, TakeWhatANewCaptainHasInThem) {
  for (int index : {0, 12, 36, 42, 43, 44, 45, 46, 47, 48, 49, 59, 63}) {
    const EquipSlot_new& slot = Slot(index);
    ASSERT_TRUE(slot.GetEquippedTovar()) << index;
    EXPECT_EQ(slot.EquipType, slot.GetEquippedTovar()->_Type) << index;
    EXPECT_TRUE(slot.IsMainSlot() && slot.Visible) << index;
  }
  for (const Ref<EquipSlot_new>& slot : ConfigPanel::Singleton->AllSlots_New)
    EXPECT_NE(slot->EquipType, KOR_global::SlotType::NONE) << slot->Auto_InedxNumber;
}

TEST_F(EquipmentSlots, AreThoseThatTheShipHas) {
  Equip(Hull, "ShipCorvette");  // two sails, one plating, two cannons
  // Set after Equip, which has already computed the ship; the second Compute brings the new limit
  // to the slots.
  Mine().ArtefactsLimit = 2;
  Compute();
  List<int> missing;
  for (int index = 0; index < SaveDataProfile::equippedIndexCount; ++index) {
    if (!Slot(index).Visible) missing.push_back(index);
    // A slot's object must be switched on exactly when the slot counts as visible.
    EXPECT_EQ(Slot(index).Owner().IsActive(), Slot(index).Visible) << index;
  }
  EXPECT_EQ(missing, (List<int>{6, 7, 8, 15, 16, 17, 18, 19, 20, 30, 31, 32, 33, 34, 35, 39, 40, 41}));
}

TEST_F(EquipmentSlots, LoseWhatIsGoneOrClosedButKeepTheirOfficers) {
  Equip(50, "Off_C_3");
  Slot(50).Enabled = Slot(Sails).Enabled = Slot(Sails + 1).Enabled = false;
  // The stack is used up, but the slot still points at it.
  Profile().itemCount[Profile().allSlotsEqIndx[Plating]] = 0;
  Profile().allSlotsEqIndx[Spyglass] = 5000;  // from a file made by hand
  ConfigPanel::Singleton->RefreshAllSlotsIcons();

  // All three ways to lose the goods end in -1: a closed slot, an empty stack and an index that
  // fits no stack.
  for (int index : {Sails, Plating, Spyglass}) EXPECT_EQ(Profile().allSlotsEqIndx[index], -1) << index;
  EXPECT_TRUE(Slot(Sails + 1).Enabled);
  // The officer stays at his post under the lock cover, though the sails in a slot closed the same
  // way are gone.
  EXPECT_TRUE(Slot(50).GetEquippedTovar() && Slot(50).LockCover()->IsActive());
  Compute();
  EXPECT_EQ(MaxHP(), (Points{500, 350}));
}

TEST_F(EquipmentSlots, AreLockedWhereTheyCannotBeChanged) {
  constexpr int arms = 42, flag = 43;
  // Reads the covers afresh at each call, as the answer changes with town and ship.
  auto locked = [] {
    List<int> found;
    for (int index : {Sails, arms, flag})
      if (Slot(index).LockCover()->IsActive()) found.push_back(index);
    return found;
  };
  // At sea the sails cannot be changed; the town below opens them.
  EXPECT_EQ(locked(), List<int>{Sails});
  EnterTown();
  EXPECT_EQ(locked(), List<int>{});
  // This lock closes the arms but not the flag, and takes effect only with the next Compute.
  MyShip()->LockSetDecor = true;
  Compute();
  EXPECT_EQ(locked(), List<int>{arms});
  EXPECT_FALSE(Slot(arms).Icon()->Owner().IsActive());
}

TEST_F(EquipmentSlots, ShowTheirGoodsOrWhatBelongsInThem) {
  const ConfigPanel& panel = *ConfigPanel::Singleton;
  EXPECT_EQ(Slot(Sails).Icon()->GetSprite(), Goods("Sails01").spriteIcon);
  // An empty slot shows the picture of its kind, not nothing.
  EXPECT_EQ(Slot(Spyglass).Icon()->GetSprite(), Assets::Load<Sprite>("slots/spyglass"));
  EXPECT_EQ(Slot(Spyglass + 1).Icon()->GetSprite(), panel.NullSprite);
  EXPECT_NEAR(Slot(43).Icon()->Owner().LocalEuler().z, 270, 0.01);
  EXPECT_NEAR(Slot(45).Icon()->Owner().LocalEuler().z, 0, 0.01);
}

TEST_F(EquipmentSlots, GoodsFindTheirPicture) {
  ConfigPanel& panel = *ConfigPanel::Singleton;
  Asset<Sprite> own = Goods("Rum").spriteIcon, listed = Goods("Wine").spriteIcon;
  // The list has a single picture now, which _IconID 0 picks below.
  panel.TowarsListSprite = {listed};
  const Tovar blank;
  Tovar goods;
  EXPECT_FALSE(ConfigPanel::GetIconTovar(&goods));
  // Each way overrules those before it.
  goods._IconID = 0;
  EXPECT_EQ(ConfigPanel::GetIconTovar(&goods), listed);
  goods.spriteIcon = own;
  EXPECT_EQ(ConfigPanel::GetIconTovar(&goods), own);
  // The goods named here decide alone: they have no picture, so the result is none, in spite of
  // the goods' own.
  goods.GetIconHere = &blank;
  EXPECT_FALSE(ConfigPanel::GetIconTovar(&goods));
  goods._Type = KOR_global::SlotType::XP_poin;
  EXPECT_EQ(ConfigPanel::GetIconTovar(&goods), V_Notify::singletone->xp_icon_mobile);

  Ref<Image> image = Slot(Sails).Icon();
  // Goods without a picture leave the former one in place, while no goods at all hide the image.
  ConfigPanel::SetIconTovar(&blank, image, true);
  EXPECT_EQ(image->GetSprite(), Goods("Sails01").spriteIcon);
  ConfigPanel::SetIconTovar(nullptr, image, true);
  EXPECT_FALSE(image->Owner().IsActive());
}
