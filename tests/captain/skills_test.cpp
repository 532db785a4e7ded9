/*
 * Tests the screen where the captain learns skills: the price in scrolls, the lock on a partner
 * skill, the choice made for the keyboard, the ship's numbers beside it, unlearning, a lent
 * profile, and the camera behind it all. The learning tests stow scrolls, open the screen through
 * the ConfigPanel and press its buttons, then read the profile or the widgets. The screen works on
 * whichever profile the panel has at the moment. The last test needs no game and only splits a
 * skill's text.
 */
#include "game/captain/skills.h"

#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/picture/camera.h"
#include "game/captain/skill_text.h"
#include "game/control/v_camera.h"
#include "game/core/v_math.h"
#include "game/outfit/info_ship_params_mobile.h"
#include "game/ships/pirate_on_ship.h"
#include "game/ships/ship.h"
#include "game/ui/alert.h"
#include "game/ui/v_message.h"
#include "tests/outfit/outfit_test.h"

namespace {

// These are positions in ButtonsPos, so they have to follow the order of the buttons on the
// screen.
enum { Carpenter, Engineer, Gunner = 4, Marksman, Sailor = 9 };

class SkillsTest : public OutfitTest {
 protected:
  static void Open() {
    // The same call leaves the screen when it is already open, so Open has to start from a closed
    // one.
    ConfigPanel::Singleton->CallHeroXP();
    Frames(2);
  }
  static Skills& Screen() { return *Skills::Instance; }
  static int Scrolls() {
    return ConfigPanel::Profile().GetTowarCountUNIVERSAL("Xp_point", SaveDataProfile::Hold);
  }
  static bool HasBadge() {
    // The badge is not asked at once: it gets two frames to follow a change of the scrolls.
    Frames(2);
    constexpr int skills = 1;
    return ConfigPanel::Singleton->buttonsCONFIG[skills]->Child("AvailableSkillPoint")->IsActive();
  }
  static bool IsLocked(int skill) { return Screen().ButtonsPos[skill]->Child("Lock")->IsActive(); }
  // As a finger does it: whether there was anything to press.
  static bool Learn(int skill) {
    Screen().SelectSkill(skill);
    // The button is hidden when scrolls are lacking, the skill is at its last level, or its
    // partner has locked it.
    if (!Screen().LearnBtn->Owner().IsActive()) return false;
    Screen().LearnBtn->Click();
    // If the click opens a question, its first button agrees, and the skill is learnt only then.
    if (V_Message::singletone->IsOpened()) V_Message::singletone->Btns[0]->Click();
    return true;
  }
  static const InfoShipParameter& Row(ShipParameters number) {
    for (const InfoShipParameter& row : World::All<InfoShipParameter>())
      if (row.ShipParameter == number) return row;
    // Throwing ends the test here, as there is no row to return a reference to.
    throw GameError("no such row");
  }
};

}  // namespace

TEST_F(SkillsTest, ALevelCostsScrollsAndLocksThePartner) {
  Open();
  // The first level costs 50, so 49 shows no badge and one more does.
  Stow("Xp_point", 49);
  EXPECT_FALSE(HasBadge());
  Stow("Xp_point", 1);
  EXPECT_TRUE(HasBadge());
  EXPECT_TRUE(Learn(Gunner));
  EXPECT_EQ(Scrolls(), 0);
  EXPECT_FALSE(HasBadge());
  EXPECT_FALSE(Learn(Gunner));

  // Levels two to four cost 60, 80 and 100. The other 100 stay over, so that neither refusal, of
  // Marksman or of a fifth level, can be for want of scrolls.
  Stow("Xp_point", 60 + 80 + 100 + 100);
  EXPECT_FALSE(Learn(Marksman));
  EXPECT_TRUE(IsLocked(Marksman));
  EXPECT_FALSE(IsLocked(Gunner));
  for (int level = 1; level < Skills::Levels; ++level) EXPECT_TRUE(Learn(Gunner)) << level;
  EXPECT_FALSE(Learn(Gunner));
  EXPECT_EQ(Skills::GetCurrentSkillLevel(Gunner), Skills::Levels);
  EXPECT_EQ(Scrolls(), 100);
}

TEST_F(SkillsTest, KeysBeginOnWhatCanBeLearnt) {
  // Two first levels take 100 and leave 60, just the price of a second level. So Engineer and
  // Gunner can still be learnt, while their partners are locked.
  Stow("Xp_point", 50 + 60 + 50);
  Open();
  Learn(Engineer);
  Learn(Gunner);
  ConfigPanel::Singleton->Call_BACK();
  // Gives the skill that is chosen on opening when `last` was chosen before; -1 is no skill at
  // all.
  auto begun = [](int last) {
    Skills::skillSelected = last;
    // The key goes down and up while the screen is closed, so it is the opening that chooses and
    // not the key.
    for (bool isDown : {true, false}) InputFeed::Key(Keys::Left, isDown);
    Frames(2);
    Open();
    ConfigPanel::Singleton->Call_BACK();
    return Skills::skillSelected;
  };
  EXPECT_EQ(begun(-1), Engineer);
  EXPECT_EQ(begun(Marksman), Engineer);
  EXPECT_EQ(begun(Gunner), Gunner);
}

TEST_F(SkillsTest, TheShipsNumberTurnsGreenAtOnce) {
  Stow("Xp_point", 1000);
  Open();
  const InfoShipParamsMobile& panel = *ConfigPanel::Singleton->Info_ship_mobile;
  struct Case {
    int skill;
    ShipParameters number;
    const char *before, *after;
  } cases[] = {{Gunner, ShipParameters::Distance, "", "+1"},
               {Sailor, ShipParameters::Speed, "+1", "+2"},
               {Carpenter, ShipParameters::RepairCase, "+2", "+5"}};
  for (const Case& c : cases) {
    const InfoShipParameter& row = Row(c.number);
    EXPECT_EQ(row.DeltaText->Text(), c.before);
    // The colour does not follow the delta: a number that already reads "+1" is still neutral, and
    // only the lesson turns it.
    EXPECT_EQ(row.ValueText->color, panel.neutral);
    // No frame runs between the lesson and the checks, so learning itself has to refresh the
    // panel.
    EXPECT_TRUE(Learn(c.skill));
    EXPECT_EQ(row.DeltaText->Text(), c.after);
    EXPECT_EQ(row.ValueText->color, panel.better);
  }
  EXPECT_EQ(Row(ShipParameters::Distance).ValueText->Text(), "16");
}

TEST_F(SkillsTest, UnlearningGivesBackAllButTheFee) {
  // Two levels of Gunner and one of Engineer take 160, which leaves 29, one short of the fee of
  // 30.
  Stow("Xp_point", 50 + 60 + 50 + 29);
  Open();
  Learn(Gunner);
  Learn(Gunner);
  // Two levels learnt do not bring the button up yet; the third does.
  EXPECT_FALSE(Screen().ResetBtn->Owner().IsActive());
  Learn(Engineer);
  EXPECT_TRUE(Screen().ResetBtn->Owner().IsActive());
  EXPECT_FALSE(Screen().ResetBtn->interactable);
  // Called past the disabled button, because the confirmation itself has to refuse when the fee
  // cannot be paid.
  Screen().ResetSkillsConfirm();
  EXPECT_EQ(Scrolls(), 29);
  EXPECT_EQ(Profile().skills.Summ(), 3);
  // Closes the message that the refusal leaves open, so that the next one is the question of the
  // reset.
  V_Message::singletone->LockerMobileOnClick();

  Stow("Xp_point", 1);
  Screen().ResetBtn->Click();
  // The click only asks; nothing is unlearnt before the answer.
  EXPECT_EQ(Profile().skills.Summ(), 3);
  V_Message::singletone->Btns[0]->Click();
  // The 30 in hand go as the fee, and 50 + 60 + 50 come back.
  EXPECT_EQ(Scrolls(), 160);
  EXPECT_EQ(Profile().skills.Summ(), 0);
  EXPECT_FALSE(IsLocked(Carpenter));
}

TEST_F(SkillsTest, ALessonsCaptainLearnsForHimself) {
  auto lent = std::make_shared<SaveDataProfile>(SavesManager::CreateProfile());
  lent->AddTovarUNIVERSAL(Goods("Xp_point")._SysIndex, 100, SaveDataProfile::Hold, false, false);
  ConfigPanel::Singleton->SetSpecialProfile(lent);
  Open();
  EXPECT_TRUE(Learn(Gunner));
  EXPECT_EQ(lent->skills.shootDistance, 1);
  // An empty pointer brings back his own profile. It must show none of the lent one's skills, and
  // without scrolls it has nothing to learn.
  ConfigPanel::Singleton->SetSpecialProfile({});
  EXPECT_EQ(Profile().skills.Summ(), 0);
  EXPECT_FALSE(Learn(Gunner));
}

TEST_F(SkillsTest, TheCaptainIsSeenOnEveryHullAndTheSeaAfterwards) {
  for (const char* hull :
       {"ShipCutter", "ShipS0", "ShipS1", "ShipS3", "ShipM1", "ShipJunk", "ShipCorvette", "ShipGalleon",
        "ShipM2", "ShipL1", "ShipL2", "ShipLs1", "ShipGaleoDLC", "ShipRaider"}) {
    Equip(Hull, hull);
    Frames(2);
    // Turned, so that a camera placed along the world's axes instead of the ship's would miss the
    // captain.
    Mine().Owner().SetEuler({0, 75, 0});
    Open();
    Frames(3);
    const V_camera& eye = *V_camera::CurCamera;
    EXPECT_EQ(eye.Owner().Name(), "CameraNPCship");
    const Object& captain = *B_Core::MyShip->PirateOnShip_->Get<PirateOnShip>()->Head;
    EXPECT_TRUE(captain.IsActiveInHierarchy());
    Vec3 seen = V_math::WorldToScreenPos(captain.Position());
    EXPECT_NEAR(seen.x, 0, 0.05) << hull;
    // A point behind the camera could also have an x near 0, so the depth is checked too.
    EXPECT_GT(seen.z, 0) << hull;
    ConfigPanel::Singleton->Call_BACK();
    Frames(2);
    EXPECT_EQ(V_camera::CurCamera->Owner().Name(), V_camera::SeaCamera);
    EXPECT_FALSE(B_Core::MyShip->PirateOnShip_->IsActive());
    EXPECT_TRUE(B_Core::MyShip->CaseLOD->IsActive());
  }
}

TEST_F(SkillsTest, LeavingItByAnyWayLeavesCameraAndShipAsTheyWere) {
  // Going back, pressing the screen's own button again, changing to the storage, and closing
  // everything.
  void (*ways[])() = {[] { ConfigPanel::Singleton->Call_BACK(); },
                      [] { ConfigPanel::Singleton->CallHeroXP(); },
                      [] { ConfigPanel::Singleton->Call_Trum_Store_Storage(); },
                      [] { ConfigPanel::Singleton->Call_BACK_All(); }};
  // The deck comes second because nothing here leaves first person again.
  for (bool onDeck : {false, true}) {
    if (onDeck) V_camera::CurCamera->Enter_firstPerson();
    Frames(60);
    // Read after 60 frames, when zoom and yaw have come to rest and can be compared with later
    // values.
    const V_camera& sea = *V_camera::CurCamera;
    float zoom = sea.Zoom, yaw = sea.Rot_Z;
    for (auto leave : ways) {
      Open();
      EXPECT_NE(V_camera::CurCamera, &sea);
      leave();
      Frames(60);
      EXPECT_EQ(V_camera::CurCamera, &sea);
      EXPECT_FLOAT_EQ(sea.Zoom, zoom);
      EXPECT_NEAR(sea.Rot_Z, yaw, 1);
      // The hull is hidden while he stands on deck, so leaving has to restore what was there and
      // not simply show it.
      EXPECT_EQ(B_Core::MyShip->CaseLOD->IsActive(), !onDeck);
      EXPECT_FALSE(B_Core::MyShip->PirateOnShip_->IsActive());
      // The storage is still open after one of the ways. Closing everything gives the next Open a
      // closed panel.
      ConfigPanel::Singleton->Call_BACK_All();
    }
  }
}

TEST(SkillText, NeedsANameADescriptionAndFourLevels) {
  // The first '#' ends the name, a later single one breaks a line of the description, and "##"
  // begins each level.
  std::optional<SkillText> text = SkillText::Read("Gunner#The guns#reach farther.##a##b##c##d");
  ASSERT_TRUE(text);
  EXPECT_EQ(text->name, "Gunner");
  EXPECT_EQ(text->description, "The guns\nreach farther.");
  EXPECT_EQ(text->levels, (List<std::string>{"a", "b", "c", "d"}));
  // In turn: nothing at all, no description, three levels, five levels, and an empty second level.
  for (const char* broken :
       {"", "Gunner##a##b##c##d", "Gunner#x##a##b##c", "Gunner#x##a##b##c##d##e", "Gunner#x##a####c##d"})
    EXPECT_FALSE(SkillText::Read(broken)) << broken;
}
