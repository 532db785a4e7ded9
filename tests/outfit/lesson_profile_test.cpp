/*
 * Lends the game a second profile for a lesson and takes it back, checking that hit points and
 * crew of the captain's own profile are as they were. Loading another profile ends the loan as
 * well.
 */
#include "game/crew/team_managment_new.h"
#include "game/ships/ship_state.h"
#include "tests/outfit/outfit_test.h"

using LessonProfile = OutfitTest;

TEST_F(LessonProfile, TakesTheDamageAndTheLossesOfALesson) {
  auto hit = [](int hull, int sails) {
    MyShip()->DamageShip(hull, sails, 0, ShipDamageType::Plain, false, false);
  };
  Frames(2);
  // His own ship is damaged first, so her points differ from the full ones that the lesson begins
  // with.
  hit(30, 20);
  Points points = HP();
  int crew = Team_managment_new::Recount();
  auto lent = std::make_shared<SaveDataProfile>(SavesManager::CreateProfile());
  // Five more men make the two crews differ in number, so a count shows whose profile is in use.
  lent->AddTovarUNIVERSAL(Goods("TC_1")._SysIndex, 5, SaveDataProfile::Hold, false, false);

  ConfigPanel::Singleton->SetSpecialProfile(lent);
  EXPECT_EQ(HP(), MaxHP());
  EXPECT_EQ(Team_managment_new::Recount(), crew + 5);
  hit(300, 200);
  EXPECT_LT(Team_managment_new::Recount(), crew + 5);

  // An empty pointer ends the lesson.
  ConfigPanel::Singleton->SetSpecialProfile({});
  EXPECT_EQ(HP(), points);
  EXPECT_EQ(Team_managment_new::Recount(), crew);
}

TEST_F(LessonProfile, IsForgottenWhenAGameIsLoaded) {
  auto lent = std::make_shared<SaveDataProfile>(SavesManager::CreateProfile());
  ConfigPanel::Singleton->SetSpecialProfile(lent);
  SavesManager::Instance->SetProfile(SavesManager::CreateProfile());
  // Compares addresses: both must be the very same profile, not equal copies.
  EXPECT_EQ(&ConfigPanel::Profile(), &Profile());
}
