/*
 * Checks the numbers that ConfigPanel works out from slots, crew, skills and totems, and how they
 * reach the ship, the controls and the warnings. Equip works through at once, but where a test
 * changes the profile or the ship directly, it calls Compute or CalculateShipParametrs before it
 * reads the results. Most numbers are static, so an earlier value has to be copied before it
 * changes. The last tests follow artefacts into a rival's ship and looks onto a new hull.
 */
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "game/control/new_controlling.h"
#include "game/ships/player_ship_config.h"
#include "game/ships/ship.h"
#include "game/ui/v_notify.h"
#include "tests/outfit/outfit_test.h"

using ShipNumbers = OutfitTest;

template <class Kind>
static Ref<Kind> Widget() {
  Ref<Object> object = Object::Create("Widget");
  object->Add<UiRect>();
  return object->Add<Kind>();
}

TEST_F(ShipNumbers, LetANewCaptainSailAndFight) {
  EXPECT_EQ(Mine().hullNumber(), 2);
  EXPECT_EQ(MaxHP(), (Points{600, 500}));
  EXPECT_EQ(HP(), MaxHP());
  EXPECT_EQ(Mine().team_HP, 300);
  Compute();
  // The efficiencies are about 1, which means that the crew is just enough for this ship.
  EXPECT_NEAR(ConfigPanel::Efective_Parus, 1, 0.01);
  EXPECT_NEAR(ConfigPanel::Efective_Case, 1, 0.01);
  EXPECT_LT(ConfigPanel::__Mass / 100, ConfigPanel::__TrumExtension / 3);
  EXPECT_EQ(ConfigPanel::GRUZOPODJOMmul, 1);
  EXPECT_EQ(ConfigPanel::__CanonsShootCount, 8);
  EXPECT_EQ(ConfigPanel::__ReloadSpeed, 8);
  EXPECT_EQ(ConfigPanel::__PrecissionOnUs, 100);
}

TEST_F(ShipNumbers, FollowEquipmentAndCrewAtOnce) {
  // Half of the hull's 600 points and all of the sails' 500, so that the shares can be followed
  // below.
  Hurt({300, 500});
  EXPECT_EQ(ConfigPanel::__Speed, 13);
  Equip(Sails, "Sails04");
  EXPECT_EQ(ConfigPanel::__Speed, 15);
  EXPECT_EQ(ConfigPanel::__ParusOpening, 26);
  // A share s of what is needed gives 0.99 * s + 0.01, so a full crew gives 1. Here 50 / 72 makes
  // about 0.6975.
  EXPECT_NEAR(ConfigPanel::Efective_Parus, 0.99 * 50 / 72 + 0.01, 1e-5);

  Equip(Plating, "Hull02");
  Equip(Plating + 1, "Hull_prk_2");
  EXPECT_EQ(ConfigPanel::__TrumExtension, 381);
  EXPECT_EQ(MaxHP(), (Points{700, 730}));
  // A new maximum keeps the share and not the loss: 300 of 600 become 350 of 700, and full sails
  // stay full at 730.
  EXPECT_EQ(HP(), (Points{350, 730}));

  Stow("TC_5", 2);
  Profile().AddTovarUNIVERSAL(Goods("TC_5")._SysIndex, 9, Warehouse, false, false);
  Stow("TW_1", 1);
  Equip(53, "Off_P_2");
  EXPECT_EQ(HP(), (Points{414, 730}));
  EXPECT_EQ(Mine().Max_HP_team, 308);
  EXPECT_EQ(ConfigPanel::__TeamXP_pars, 70);
  EXPECT_EQ(ConfigPanel::Efective_Case, 1.2f);
  // Hull and sails are counted together. 414 is half of 828, and (414 + 730) / (828 + 730) is
  // 0.734, told as 73%.
  EXPECT_EQ(ConfigPanel::Singleton->___info_SHIP_HP->Text(), "73%");
}

TEST_F(ShipNumbers, GrowWithSkillsAndTotems) {
  // Each pair refers to the live number and gives its expected gain. Sums such as 3 + 2 keep two
  // shares apart that add up.
  const std::pair<const int&, int> gains[] = {
      {ConfigPanel::__Speed, 1},          {ConfigPanel::__Maneur, 2},
      {ConfigPanel::__Def_team, 3 + 2},   {ConfigPanel::__Def_case, 2},
      {ConfigPanel::__Def_pars, 2},       {ConfigPanel::__AbordDamage_max, 4},
      {ConfigPanel::__distance_addon, 5}, {ConfigPanel::__ShootZone_Precis, 8 + 15},
      {ConfigPanel::__ArtefMagicMax, 21}, {ConfigPanel::Artef_perk_Power[3], 25}};
  List<int> expected, found;
  // Must run before the skills are set, because the references show the new values after Compute.
  for (auto [number, gain] : gains) expected.push_back(number + gain);

  SaveDataSkills& skills = Profile().skills;
  skills.sailsSpeed = 1;
  skills.sailsManeurity = skills.shootPrecision = 2;
  skills.abordageDefence = skills.artefactEnergy = 3;
  skills.abordageDamage = skills.artefactPower = 4;
  skills.shootDistance = 5;
  Profile().totemBuffs[0] = Profile().totemBuffs[4] = 140;
  Compute();
  for (auto [number, gain] : gains) found.push_back(number);
  EXPECT_EQ(found, expected);
}

TEST_F(ShipNumbers, OfAShipWithNothingInItsSlotsDivideNobodyByZero) {
  // -1 stands for an empty slot. The reference is needed to write into the profile itself.
  for (int_z& stack : Profile().allSlotsEqIndx) stack = -1;
  Compute();
  EXPECT_EQ(Mine().hullNumber(), 1);
  // This and the next two must not fall to 0, as others are divided by them.
  EXPECT_EQ(ConfigPanel::__TrumExtension, 1);
  EXPECT_EQ(ConfigPanel::__ReloadSpeed, 1);
  EXPECT_EQ(ConfigPanel::__AbordReload, 1);
  EXPECT_EQ(ConfigPanel::FracIndex, -1);
  Frames(5);
}

TEST_F(ShipNumbers, KeepTheCrewsEfficiencyAtSeaUnlessAskedInDepth) {
  Stow("TP_5", 3);
  // With false as the first argument the hit points follow the new men, but the efficiency keeps
  // its old value until Compute works it out.
  ConfigPanel::CalculateShipParametrs(false, true);
  EXPECT_EQ(Mine().Max_HP_parus, 587);
  EXPECT_NEAR(ConfigPanel::Efective_Parus, 1, 0.01);
  Compute();
  EXPECT_EQ(ConfigPanel::Efective_Parus, 1.2f);
}

TEST_F(ShipNumbers, RefillTheCrewOnlyOutsideAFight) {
  for (bool fight : {true, false}) {
    // His own ship serves as the enemy here; it only matters that there is one. In a fight the 30
    // men's points stay, and without one they go back to 300.
    NewControlling::EnemyInAGR = fight ? B_Core::MyShip : nullptr;
    Mine().team_HP = 30;
    Compute();
    EXPECT_EQ(Mine().team_HP, fight ? 30 : 300);
  }
}

TEST_F(ShipNumbers, WarnOfTooMuchCargoAndOfNothingElse) {
  // A warning counts as shown while it has time left.
  auto toasts = [] {
    return std::ranges::count_if(V_Notify::HideNotify, [](float left) { return left > 0; });
  };
  Equip(Hull, "ShipCutter");
  Equip(Hull, "ShipS0");
  EXPECT_EQ(toasts(), 0);

  // Close to 2,147,483,647, the most that a signed 32-bit number holds. Even so the multiplier
  // must come to exactly 0 and not wrap round to something else.
  Stow("Hull04", 2'000'000'000);
  ConfigPanel::RecalcMass();
  EXPECT_EQ(ConfigPanel::GRUZOPODJOMmul, 0);
  Compute();
  EXPECT_EQ(toasts(), 1);
}

TEST_F(ShipNumbers, TellWhatTheSpyglassSees) {
  EXPECT_EQ(ConfigPanel::ScanParamCnt, 0);
  Equip(Spyglass, "Zoom02");
  EXPECT_EQ(ConfigPanel::__ScanPARAMS, "111100");
  // One for each 1 in "111100".
  EXPECT_EQ(ConfigPanel::ScanParamCnt, 4);
}

TEST_F(ShipNumbers, GiveEachArtefactThePlaceOfItsSlotAndItsOwnPerks) {
  NewControlling& helm = *NewControlling::singletone;
  // Artefacts have three slots to a place, from 24 on: 27 is the main slot of place 1, 29 one of
  // its upgrades, and 30 begins place 2. With a limit of 2, only places 0 and 1 count.
  Mine().ArtefactsLimit = 2;
  Equip(27, "Artef_meteor");
  Equip(29, "Artef_prk_1");
  Equip(30, "Artef_mine");  // this ship has no place for it
  EXPECT_EQ(ConfigPanel::ActiveArtefacts, 0);
  // The values left out are null, so places 2 and 3 must be empty, and place 0 keeps its gap
  // instead of letting the meteor move up.
  EXPECT_EQ(ConfigPanel::__ArtefTovarLink, (Array<const Tovar*, 4>{{nullptr, &Goods("Artef_meteor")}}));
  EXPECT_EQ(Mine().ArtefactOnBoard, (Array<int, 4>{{0, 5}}));
  EXPECT_EQ(ConfigPanel::Artef_perk_Power, (Array<int, 4>{{0, 15}}));

  for (int place = 0; place < 4; ++place)
    EXPECT_EQ(helm.Artefact_ICON[place]->Owner().IsActive(), place == 1);
  EXPECT_EQ(helm.Artefact_ICON[1]->Get<Image>()->GetSprite(), Goods("Artef_meteor").spriteIcon);
  // The 100% of the artefact and the 15 of its upgrade.
  EXPECT_EQ(helm.Artefact_txt_power[1]->Text(), "115%");
  EXPECT_EQ(helm.Artefact_txt_energycost[1]->Text(), "-52");
}

TEST_F(ShipNumbers, ASmallerShipHoldsLessEnergyForArtefacts) {
  Equip(Hull, "ShipM2");
  // Filled to the brim of the larger ship, the store must be cut down to what the cutter holds.
  Profile().currentArtefactPower = ConfigPanel::__ArtefMagicMax;
  Equip(Hull, "ShipCutter");
  EXPECT_EQ(Profile().currentArtefactPower, ConfigPanel::__ArtefMagicMax);
  EXPECT_EQ(ConfigPanel::__ArtefMagicMax, Goods("ShipCutter")._ArtefMagicMax);
}

// Two are of one kind, and the dear one strikes three times as hard.
TEST_F(ShipNumbers, ARivalHasTheVeryArtefactsOfTheCaptainWhomHeMirrors) {
  Mine().ArtefactsLimit = 2;
  Equip(24, "Artef_weak_5");
  Equip(27, "Artef_meteor");
  PlayerShipConfig told;
  told.FillFromCurrentShip(false);
  // The rival is built from what went through JSON, so anything the text leaves out would be
  // missing on his ship.
  PlayerShipConfig heard = PlayerShipConfig::CreateFromJson(told.SaveToJsonString());
  // Returns a copy of the array, so the result does not depend on the ship that was spawned for
  // it.
  auto artefactsOf = [](const PlayerShipConfig& config) {
    return B_Core::MySelf->SpawnPlayerShipFromConfig(&config, nullptr, 9, 0, false, 0)->ArtefactTovar;
  };
  using Artefacts = Array<const Tovar*, 4>;
  EXPECT_EQ(artefactsOf(heard), (Artefacts{{&Goods("Artef_weak_5"), &Goods("Artef_meteor")}}));

  // What it says may be older than that, or make no sense.
  heard.artefactSlots[0].goodsPosition = -1;
  // Neither -1 nor goods of another kind can be used. Both places then fall back on the meteor, so
  // the first loses its dearer artefact, which only the position tells from the other.
  heard.artefactSlots[1].goodsPosition = Goods("Artef_mine")._SysIndex;
  EXPECT_EQ(artefactsOf(heard), (Artefacts{{&Goods("Artef_meteor"), &Goods("Artef_meteor")}}));
}

TEST_F(ShipNumbers, DressTheShip) {
  struct Look {
    int slot;
    const char* id;
    // A pointer to the field that the slot governs, which lets one loop check nine different
    // fields.
    int Ship::*worn;
  };
  constexpr Look looks[] = {{42, "Herb_3", &Ship::HerbIndex},         {43, "Flag_12", &Ship::FlagIndex},
                            {44, "Aura_1", &Ship::DecoInx_Aura},      {45, "Paint_1", &Ship::CaseColor},
                            {46, "Water_1", &Ship::DecoInx_Watr},     {47, "Bort_1", &Ship::DecoInx_Bort},
                            {48, "Patch_1", &Ship::DecoInx_Path},     {49, "Nose_1", &Ship::DecoInx_Nose},
                            {63, "Faction_traders", &Ship::FracIndex}};
  for (auto [slot, id, worn] : looks) {
    // The look must differ beforehand, or the check after Equip would prove nothing.
    EXPECT_NE((*B_Core::MyShip).*worn, Goods(id)._UnvrsalSysIndex) << id;
    Equip(slot, id);
    EXPECT_EQ((*B_Core::MyShip).*worn, Goods(id)._UnvrsalSysIndex) << id;
  }
  // The exchange makes a new ship, and she must be dressed from the same slots.
  Equip(Hull, "ShipM2");
  Frames(2);
  for (auto [slot, id, worn] : looks) EXPECT_EQ((*B_Core::MyShip).*worn, Goods(id)._UnvrsalSysIndex) << id;
}
