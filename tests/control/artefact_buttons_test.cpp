/*
 * Checks the artefact buttons of the helm: when they can be pressed, what a tap that fails is
 * told, and which ship a press aims at. A test fits an artefact, places enemies at known
 * distances, sets energy and wait, and then presses. Profile, wait and lock are shared state, so
 * each row of a table sets the ones it depends on before it acts.
 */
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "game/catalogue/towar_list_load.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/ship_params.h"
#include "game/ships/ship_state.h"
#include "game/ui/v_notify.h"
#include "tests/control/helm_test.h"

namespace {

class ArtefactButtons : public HelmTest {
 protected:
  static constexpr int ArtefactSlot = 24, PerkSlot = 25;

  static void Fit(int slot, const char* id) {
    // The slot keeps the place of a stack in the hold, so the goods have to be added before
    // FindStack can look for them. The ship's parameters are calculated last, from the filled
    // slot.
    int goods = TowarListLoad::singletone->GetTypeByID(id);
    Profile().AddTovarUNIVERSAL(goods, 1, SaveDataProfile::Hold, true, true);
    Profile().allSlotsEqIndx[slot] = Profile().FindStack(goods, SaveDataProfile::Hold);
    ConfigPanel::CalculateShipParametrs(true, true);
  }
  static Ref<ShipState> Enemy(float distance) {
    // The distance is measured from the player's own ship, against the direction of Right.
    Vec3 place = Mine().Owner().Position() - Right * distance;
    Ref<ShipState> ship = StateOf(
        B_Core::MySelf->InitShipAsPlayer(ShipListLoader::SingletoneEnemy->ShipParams[0],
                                         {.Flag = 100, .SpounX = place.x, .SpounY = place.z, .isAI = true}));
    ship->hasCaptain = false;
    Frames(1);
    return ship;
  }
};

}  // namespace

TEST_F(ArtefactButtons, NeedTheWholeCostAndNoWaitAndNoLock) {
  Fit(ArtefactSlot, "Artef_meteor");
  Fit(PerkSlot, "Artef_prk_1");
  const struct {
    int energy;
    float wait;
    bool isLocked, canBePressed;
  } cases[] = {{52, 0, false, true}, {51, 0, false, false}, {99, 0.1f, false, false}, {99, 0, true, false}};
  for (const auto& one : cases) {
    Profile().currentArtefactPower = one.energy;
    ConfigPanel::ArtefactACTIVATION[0] = one.wait;
    NewControlling::isDisabledArtefact = one.isLocked;
    Helm().CheckArtefactEnabing();
    EXPECT_EQ(Helm().Artefact_ICON[0]->interactable, one.canBePressed) << one.energy << " " << one.wait;
  }
}

TEST_F(ArtefactButtons, OnlyATapThatComesTooEarlyIsToldWhy) {
  Fit(ArtefactSlot, "Artef_meteor");
  // The first row has to succeed, so it needs an enemy within the meteor's reach.
  Enemy(8);
  Frames(60);
  Ref<Object> icon = Helm().Artefact_ICON[0]->Owner();
  const struct {
    int energy;
    float wait;
    const char* why;
  } cases[] = {{99, 0, ""}, {3, 0, "notf_energy"}, {99, 5, "notf_cooling"}};
  for (const auto& one : cases) {
    Profile().currentArtefactPower = one.energy;
    ConfigPanel::ArtefactACTIVATION[0] = one.wait;
    Helm().CheckArtefactEnabing();
    Interface::Tap(icon);
    EXPECT_EQ(V_Notify::singletone->TextOf(0).Text(), V_Localization::GetTextLang(one.why));
    // Energy is spent exactly when there is no reason to refuse: the first row ends below 99, the
    // others keep what they had.
    EXPECT_EQ(Profile().currentArtefactPower < one.energy, *one.why == 0);
  }
}

TEST_F(ArtefactButtons, APressFindsTheTargetThatItsArtefactCanReach) {
  const struct {
    const char* artefact;
    float distance;
    bool hasFled;
    const char* refusal;
  } cases[] = {{"Artef_meteor", 14.3f, true, ""},
               {"Artef_meteor", 14.7f, false, "The enemy is out of reach"},
               {"Artef_meteor", 21, false, "No target"},
               {"Artef_flame", 1.5f, false, ""},
               {"Artef_flame", 1.7f, false, "The enemy is out of reach"},
               {"Artef_flame", 1.5f, true, "The enemy is out of reach"}};
  for (const auto& one : cases) {
    SCOPED_TRACE(testing::Message() << one.artefact << " at " << one.distance);
    // An enemy left from the row before could be found in place of the new one.
    ShipState::ClearShips();
    V_Notify::HideNotify = {};
    Frames(70);
    Fit(ArtefactSlot, one.artefact);
    Profile().currentArtefactPower = 100;
    Ref<ShipState> enemy = Enemy(one.distance);
    enemy->ESC_SURREND = one.hasFled;
    Helm().DownArtefacet(0);
    EXPECT_EQ(V_Notify::singletone->TextOf(0).Text(), one.refusal);
    EXPECT_EQ(Profile().currentArtefactPower < 100, *one.refusal == 0);
    // A ship at 14.7 is refused as out of reach and still becomes the target; the one at 21 does
    // not.
    EXPECT_EQ(NewControlling::EnemyInAGR == enemy, one.distance < 20);
  }
}

// He had read that there was no target, with a serpent before his eyes.
TEST_F(ArtefactButtons, TellsThatABeastCanNotBeHeld) {
  Fit(ArtefactSlot, "Artef_octopus");
  Profile().currentArtefactPower = 100;
  Ref<ShipState> beast = Enemy(6);
  beast->IsTower = true;
  Helm().DownArtefacet(0);
  EXPECT_EQ(V_Notify::singletone->TextOf(0).Text(), "Works only on ships");
  // The beast is still nearer, at 6, but the answer is now about the ship at 16: a ship comes
  // before a beast even when it can't be reached.
  Enemy(16);
  Helm().DownArtefacet(0);
  EXPECT_EQ(V_Notify::singletone->TextOf(0).Text(), "The enemy is out of reach");
}

TEST_F(ArtefactButtons, APressMeansTheShipThatHeHasChosenAndNotTheNearest) {
  Fit(ArtefactSlot, "Artef_poison");
  Profile().currentArtefactPower = 100;
  Ref<ShipState> near = Enemy(5), chosen = Enemy(9);
  Frames(60);
  // The chosen ship may stand at index 0 or 1 of the links. The comparison gives 1 if it is at 1,
  // and otherwise 0.
  Helm().LinkToIt(static_cast<int>(Helm().CamShipLink[1] == chosen));
  Frames(60);
  Helm().DownArtefacet(0);
  EXPECT_GT(chosen->PoisonTimer, 0);
  EXPECT_EQ(near->PoisonTimer, 0);
}
