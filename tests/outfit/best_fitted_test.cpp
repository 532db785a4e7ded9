/*
 * Gives the captain the best that the catalogue has, for one hull and one number after another,
 * and checks that the limits on ships and messages let such a ship through. The fixture fills
 * hold, skills and totems once and keeps that profile as rich, from which FitOut starts each time.
 * The test then asks FaultOf about her config and about rivals made after her, and passes her
 * description and a volley through RoomMessages. At the end it compares her config before and
 * after a restart.
 */
#include "game/captain/skills.h"
#include "game/online/ship_portrait.h"
#include "game/outfit/goods_numbers.h"
#include "game/services/vds_client.h"
#include "game/ships/player_ship_config.h"
#include "game/ships/ship.h"
#include "tests/outfit/outfit_test.h"

// Whatever has limits for what captains can reach meets those here who have the best of everything.

namespace {

using KOR_global::SlotType;

class BestFitted : public OutfitTest {
 protected:
  BestFitted() {
    for (const Tovar& goods : TowarListLoad::singletone->Tovars)
      if (goods._ID != "Reserve" && goods._Type != SlotType::Canonballs) Stow(goods._ID, 1);
    SaveDataSkills& skills = Profile().skills;
    for (int_z* skill :
         {&skills.shootDistance, &skills.shootPrecision, &skills.artefactEnergy, &skills.artefactPower,
          &skills.sailsManeurity, &skills.sailsSpeed, &skills.abordageDefence, &skills.abordageDamage})
      *skill = Skills::Levels;
    std::ranges::fill(Profile().totemBuffs, 100);
    // Copied last, when everything above is in the profile, because FitOut puts back just this.
    rich = Profile();
  }

  // A negative result means that the hold has none of these goods, and FillWithBest passes them
  // over.
  static int StackOf(const Tovar& goods) {
    return Profile().FindStack(goods._SysIndex, SaveDataProfile::Hold);
  }

  // There is one officer of each name.
  static void FillWithBest(const EquipSlot_new& slot, const GoodsNumber& number) {
    // Holds the indexes of stacks by slot, not those of goods. That is why officers are looked up
    // in it by StackOf.
    List<int_z>& equipped = Profile().allSlotsEqIndx;
    const Tovar* best = nullptr;
    for (const Tovar& goods : TowarListLoad::singletone->Tovars) {
      if (!slot.Takes(goods) || StackOf(goods) < 0) continue;
      if (goods.IsOfficer() && equipped.Contains(StackOf(goods))) continue;
      if (!best || number.IsBetter(number.value(goods), number.value(*best))) best = &goods;
    }
    // If he owns nothing that fits, the slot stays as it was.
    if (best) equipped[slot.Auto_InedxNumber] = StackOf(*best);
  }

  // A ship for whose captain this number counts more than all others.
  void FitOut(const Tovar& hull, const GoodsNumber& number) const {
    // Without this the officers and equipment chosen for the number before would still be in their
    // slots.
    Profile() = rich;
    Equip(Hull, hull._ID);
    // Slots out of sight are left alone except those of officers. The hull has been equipped
    // before, so that the slots are looked at with her in place.
    for (const Ref<EquipSlot_new>& slot : ConfigPanel::Singleton->AllSlots_New)
      if (slot->EquipType != SlotType::SHIP && (slot->Visible || KOR_global::IsOfficer(slot->EquipType)))
        FillWithBest(*slot, number);
    Compute();
    // The crew comes last: its maximum is read after the first Compute has taken in the equipment,
    // and the second takes in the crew.
    Stow("TC_5", ConfigPanel::__TeamMAX);
    Compute();
  }

  SaveDataProfile rich;
};

template <class Message>
Message Told(const Message& message) {
  // Goes the way of a message through a room. Both value() and std::get throw, so one that is
  // refused or read as another type fails the test.
  return std::get<Message>(RoomMessages::Read(RoomMessages::Write(message)).value());
}

}  // namespace

TEST_F(BestFitted, CaptainsOfEachHullAreBelievedByAll) {
  for (const Tovar& hull : TowarListLoad::singletone->Tovars) {
    if (hull._Type != SlotType::SHIP) continue;
    for (const GoodsNumber& number : GoodsNumber::All()) {
      if (!number.ofShip && !number.row) continue;
      FitOut(hull, number);
      SCOPED_TRACE(hull._ID + " with the best " + number.name);

      // Her double, and the rivals who are made after her.
      PlayerShipConfig own;
      own.FillFromCurrentShip(false);
      ASSERT_FALSE(FaultOf(own)) << own.SaveToJsonString();
      int mostBalls = own.zalpCnt;
      for (const auto& [name, text] : VDSClient::MakeCaptains(3)) {
        PlayerShipConfig rival = PlayerShipConfig::CreateFromJson(text);
        ASSERT_FALSE(FaultOf(rival)) << text;
        mostBalls = std::max(mostBalls, rival.Base_Shoot_count);
      }

      // Her friends in a room see the same ship.
      ShipDescription mine = ShipPortrait::Describe(*B_Core::MyShip), theirs = Told(mine);
      // A limit below what she reaches would show here as a difference between what was sent and
      // what was read.
      EXPECT_EQ(theirs.Max_HP_case, mine.Max_HP_case);
      EXPECT_EQ(theirs.Max_HP_parus, mine.Max_HP_parus);
      EXPECT_EQ(theirs.Max_HP_team, mine.Max_HP_team);
      EXPECT_EQ(theirs.DefenceCase, mine.DefenceCase);
      EXPECT_EQ(theirs.DefenceParus, mine.DefenceParus);
      EXPECT_EQ(theirs.DefenceTeam, mine.DefenceTeam);
      // Sent with the largest count among her and the three rivals: if she had 40 and one of them
      // 44, then 44 must arrive uncut.
      VolleyFired volley{.CanonTovarIndx = Goods("AmmoB02")._SysIndex, .ZalpCount = mostBalls};
      EXPECT_EQ(Told(volley).ZalpCount, mostBalls);
    }
  }

  // She is the same after a restart.
  PlayerShipConfig before, after;
  // She is still fitted out as in the last round. Both configs are taken after two frames, so that
  // they are compared in the same state.
  Frames(2);
  before.FillFromCurrentShip(false);
  Restart();
  Frames(2);
  after.FillFromCurrentShip(false);
  EXPECT_EQ(after.SaveToJsonString(), before.SaveToJsonString());
}
