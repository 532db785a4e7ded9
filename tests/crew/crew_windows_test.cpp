/*
 * Presses the buttons of the crew windows as a player would and checks what that does to the
 * profile. The fixture opens the team window first, because Tell hangs its card under
 * ConfigTeamMobile. Tell and TellOfOfficers show a window for one man or one officer's slot, and
 * Press and Answer work its buttons and the question box. Each of them runs a few frames, so that
 * the interface has caught up before anything is read.
 */
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/interface/toggle.h"
#include "engine/scene/template.h"
#include "game/crew/config_team_mobile.h"
#include "game/crew/crew.h"
#include "game/crew/crewman_info_window_mobile.h"
#include "game/crew/crewman_ship_mobile.h"
#include "game/crew/officer_slot.h"
#include "game/crew/officers_window_mobile.h"
#include "game/crew/team_manage_tavern_mobile.h"
#include "game/crew/team_managment_new.h"
#include "game/crew/upgrade_crewman_window_mobile.h"
#include "game/loc/v_localization.h"
#include "game/ui/v_message.h"
#include "tests/outfit/outfit_test.h"

using enum KOR_global::SlotType;
using States = CrewmanShipMobile::States;

namespace {

// The captain looks at his crew, in a town with a tavern.
class CrewWindows : public OutfitTest {
 protected:
  static constexpr int Hold = SaveDataProfile::Hold;
  // Each deck has three slots: 50 to 52 for the guns and 53 to 55 for the sails.
  static constexpr int GunSlot = 50, SailSlot = 53;

  CrewWindows() {
    EnterTown();
    Events::InTown_serv_tabern = true;
    ConfigPanel::Singleton->Call_TeamWindow();
    Frames(2);
  }

  template <class Window>
  static Window& Get() {
    // Tell asks for a window before it shows it, so closed ones must be found as well.
    return *World::First<Window>(Among::All);
  }
  template <class Window>
  static Window& Tell(States state, int rank) {
    // Show takes a card and not a rank, so a copy of the man's card is filled in for it. Each call
    // leaves another copy under the team window.
    Ref<Object> card = World::Copy(*Assets::Load<Template>("Crew/man"), ConfigTeamMobile::Instance->Owner());
    card->Get<CrewmanShipMobile>()->state = state;
    card->Get<CrewmanShipMobile>()->rank = rank;
    Get<Window>().Show(*card->Get<CrewmanShipMobile>());
    Frames(2);
    return Get<Window>();
  }
  static OfficersWindowMobile& TellOfOfficers(int slot) {
    // Show wants the touched slot and the three of its deck: for 51 the first is 50, and it gets
    // 50, 51 and 52.
    int first = slot < SailSlot ? GunSlot : SailSlot;
    Get<OfficersWindowMobile>().Show(Slot(slot), {&Slot(first), &Slot(first + 1), &Slot(first + 2)});
    Frames(2);
    return Get<OfficersWindowMobile>();
  }
  static bool IsOpen(const Component& window) { return window.Owner().IsActive(); }

  static Object& Part(const Component& window, std::string_view path) {
    return *window.Owner().Child("Box/Content/" + std::string(path));
  }
  static std::string Text(const Component& window, std::string_view path) {
    return Part(window, path).Get<Label>()->Text();
  }
  // Empty when it can be pressed.
  static std::string WhyNot(const Component& window, std::string_view button) {
    return Interface::WhyNotTappable(Part(window, button));
  }
  static void Press(const Component& window, std::string_view button) {
    // The reason is compared with an empty text, so a failure prints why the button is blocked.
    // ASSERT leaves just this function, and the test goes on after it.
    ASSERT_EQ(WhyNot(window, button), "") << button;
    Interface::Tap(&Part(window, button));
    Frames(2);
  }
  static void Answer(int button) {
    V_Message::singletone->Btns[button]->Click();
    Frames(2);
  }
};

}  // namespace

TEST_F(CrewWindows, APromotionTakesOneManAndHisScrolls) {
  Stow("Xp_point", 5);
  int scrolls = Profile().GetTowarCountUNIVERSAL("Xp_point", Hold);
  int loaders = Crew::Aboard(Team_Canon, 2), gunners = Crew::Aboard(Team_Canon, 3);

  auto& window = Tell<UpgradeCrewmanWindowMobile>(States::Canon, 2);
  EXPECT_EQ(Text(window, "Promote/Plate/xpPointsCountText"), "3");
  ConfigPanel::Singleton->Call_BACK();
  EXPECT_FALSE(IsOpen(window));
  EXPECT_EQ(Crew::Aboard(Team_Canon, 2), loaders);

  Tell<UpgradeCrewmanWindowMobile>(States::Canon, 2);
  Press(window, "Promote");
  EXPECT_FALSE(IsOpen(window));
  EXPECT_EQ(Crew::Aboard(Team_Canon, 2), loaders - 1);
  EXPECT_EQ(Crew::Aboard(Team_Canon, 3), gunners + 1);
  EXPECT_EQ(Profile().GetTowarCountUNIVERSAL("Xp_point", Hold), scrolls - 3);
}

TEST_F(CrewWindows, APromotionPromisesNoMoreThanItsDeckCanGain) {
  auto& window = Tell<UpgradeCrewmanWindowMobile>(States::Canon, 2);
  EXPECT_EQ(Text(window, "Man/avatarText1"), V_Localization::GetTextLang("TC_2"));
  EXPECT_FALSE(Part(window, "AtBest").IsActive());
  // Nine more gunners of rank 5 leave the guns nothing to gain. Compute runs before the window is
  // shown again, so that it reads the new figures. The sails can still improve.
  Stow("TC_5", 9);
  Compute();
  Tell<UpgradeCrewmanWindowMobile>(States::Canon, 2);
  EXPECT_TRUE(Part(window, "AtBest").IsActive());
  Tell<UpgradeCrewmanWindowMobile>(States::Paru, 2);
  EXPECT_FALSE(Part(window, "AtBest").IsActive());
}

TEST_F(CrewWindows, AManGoesToAnyPostButHisOwn) {
  // With three more loaders, one can go to the sails and one ashore, and at least one is left for
  // the loop below.
  Stow("TC_2", 3);
  int loaders = Crew::Aboard(Team_Canon, 2), hands = Crew::Aboard(Team_Parus, 2);
  auto& window = Tell<CrewmanInfoWindowMobile>(States::Canon, 2);
  // Post_2 is his own deck, the guns. Post_0 is the sails and Post_3 the shore.
  EXPECT_NE(WhyNot(window, "Posts/Ways/Post_2/Way"), "");
  Press(window, "Posts/Ways/Post_0/Way");
  EXPECT_EQ(Crew::Aboard(Team_Parus, 2), hands + 1);
  EXPECT_EQ(Text(window, "Head/countText"), "×" + std::to_string(loaders - 1));
  Press(window, "Posts/Ways/Post_3/Way");
  EXPECT_EQ(Crew::Ashore(2), 1);
  while (Crew::Aboard(Team_Canon, 2) > 0) Press(window, "Posts/Ways/Post_1/Way");
  EXPECT_FALSE(IsOpen(window)) << "nobody is left to be told of";

  Stow("TW_1", 1);
  Tell<CrewmanInfoWindowMobile>(States::Wounded, 1);
  EXPECT_FALSE(Part(window, "Posts").IsActive());
  Events::InTown_serv_tabern = false;
  Tell<CrewmanInfoWindowMobile>(States::Paru, 2);
  EXPECT_FALSE(Part(window, "Posts/Ways/Post_3").IsActive());
}

TEST_F(CrewWindows, TheCaptainIsAskedOnceBeforeBeginnersGoForGood) {
  Stow("TP_1", 5);
  int men = Crew::Aboard(Team_Parus, 1);
  auto& window = Tell<CrewmanInfoWindowMobile>(States::Paru, 1);
  Press(window, "Posts/Ways/WayOut");
  // Button 1 declines and nobody goes. The next press asks again, button 0 agrees and one man
  // goes. The third press goes through without a question, which makes two.
  Answer(1);
  EXPECT_EQ(Crew::Aboard(Team_Parus, 1), men);
  Press(window, "Posts/Ways/WayOut");
  Answer(0);
  Press(window, "Posts/Ways/WayOut");
  EXPECT_EQ(Crew::Aboard(Team_Parus, 1), men - 2);
}

TEST_F(CrewWindows, WhoeverHoldsTheButtonHiresNobodyForADeckThatHeHasNotMeant) {
  Profile().piastresAmount = 90'000;
  Team_managment_new::SetTabern = true;
  Frames(2);
  for (int rank = 1; rank <= Crew::MaxRank; ++rank)
    while (Crew::LeaveAshore(Team_Abordage, rank)) {
    }
  Button& hire = *Get<TeamManageTavernMobile>().teamHirable[0]->actionButton;
  // Imitates a finger that stays on the button: one tap, then repeats for as long as the button
  // allows them. The limit of 40 ends the loop if it never stops allowing them.
  auto hold = [&hire] {
    Interface::Tap(hire.Owner());
    for (int man = 0; man < 40 && hire.repeats; ++man) {
      hire.Repeat();
      Frames(1);
    }
  };
  Get<TeamManageTavernMobile>().HireFor(Team_Abordage);
  const int sailors = Crew::Aboard(Team_Parus), gunners = Crew::Aboard(Team_Canon);
  hold();
  EXPECT_EQ(Crew::Aboard(Team_Abordage), Crew::PlacesOfBoarders());
  EXPECT_EQ(Crew::Aboard(Team_Parus), sailors);
  EXPECT_EQ(Crew::Aboard(Team_Canon), gunners);

  // Whoever has chosen none mans all of them, and no deck waits for the others.
  while (Crew::LeaveAshore(Team_Abordage, 1)) {
  }
  // With no deck chosen, wounded men are added until at most 4 berths are free. The recruits then
  // fill the ship, and at least one of them still has to be a boarder.
  Get<TeamManageTavernMobile>().HireFor(NONE);
  while (Team_managment_new::FreeBerths() > 4) Stow("TW_1", 1);
  hold();
  EXPECT_EQ(Team_managment_new::FreeBerths(), 0);
  EXPECT_GT(Crew::Aboard(Team_Abordage), 0);
  // A negative count takes the wounded of rank 1 away again, and their berths let the hiring go on
  // until no deck has work.
  Stow("TW_1", -Crew::Aboard(Team_wunded, 1));
  Frames(120);
  hold();
  for (Crew::SlotType deck : {Team_Parus, Team_Canon, Team_Abordage}) EXPECT_FALSE(Crew::HasWorkFor(deck));

  // Nobody comes to spare, however slowly he presses on.
  Frames(120);
  int berths = Team_managment_new::FreeBerths();
  ASSERT_GT(berths, 0);
  // Once all decks are manned, the first tap hires nobody and the second takes one man: from 10
  // free berths, 10 and then 9 are expected.
  for (int hired : {0, 1}) {
    Interface::Tap(hire.Owner());
    EXPECT_EQ(Team_managment_new::FreeBerths(), berths - hired);
  }
}

TEST_F(CrewWindows, AnOvercrowdedShipHasNoBerthsAndOwesNone) {
  // Limit minus crew would be below 0 here, and the count has to stop at 0.
  Stow("TP_1", 2 * ConfigPanel::__TeamMAX);
  EXPECT_EQ(Team_managment_new::FreeBerths(), 0);
}

TEST_F(CrewWindows, WhoeverJoinsServesAtOnceWhereAPlaceIsFree) {
  // Four officers come for three slots. The order of arrival decides and not their numbers, so
  // Off_P_2 comes last and stays spare.
  for (const char* id : {"Off_P_3", "Off_P_1", "Off_P_4", "Off_P_2"})
    Profile().AddTovarUNIVERSAL(Goods(id)._SysIndex, 1, Hold, true, false);
  EXPECT_EQ(Slot(SailSlot).GetEquippedTovar(), &Goods("Off_P_3"));
  EXPECT_EQ(Slot(SailSlot + 1).GetEquippedTovar(), &Goods("Off_P_1"));
  EXPECT_EQ(Slot(SailSlot + 2).GetEquippedTovar(), &Goods("Off_P_4"));
  EXPECT_EQ(Profile().GetSpareTowarCount(Goods("Off_P_2")._SysIndex, Hold), 1);
}

TEST_F(CrewWindows, AnOfficerTakesTheTouchedPlaceOrTheNextFreeOne) {
  Equip(GunSlot, "Off_C_3");
  Stow("Off_C_1", 1);
  Stow("Off_C_4", 1);
  Stow("Off_C_5", 1);
  auto serving = [](int slot) { return Slot(slot).GetEquippedTovar(); };

  // Whoever serves stands first; he was touched, so he is chosen.
  auto& window = TellOfOfficers(GunSlot);
  EXPECT_EQ(window.officerSlots[0]->officer.Tovar, &Goods("Off_C_3"));
  EXPECT_TRUE(window.officerSlots[0]->toggle->IsOn());
  // Four officers fill the first four places, so the fifth has nobody to choose.
  EXPECT_FALSE(window.officerSlots[4]->toggle->interactable);
  Press(window, "Action");
  EXPECT_FALSE(serving(GunSlot));

  // Nobody serves now, and the third place of the list holds Off_C_4. He takes 51, the touched
  // slot, although 50 before it is free too. The next two officers then go to 50 and 52.
  TellOfOfficers(GunSlot + 1);
  int reload = ConfigPanel::__ReloadSpeed;
  Press(window, "Places/officerSlots_2/toggle");
  ASSERT_EQ(window.officerSlots[2]->officer.Tovar, &Goods("Off_C_4"));
  Press(window, "Action");
  EXPECT_EQ(serving(GunSlot + 1), &Goods("Off_C_4"));
  EXPECT_LT(ConfigPanel::__ReloadSpeed, reload);

  for (int place : {0, 1}) {
    Press(window, "Places/officerSlots_" + std::to_string(place) + "/toggle");
    Press(window, "Action");
  }
  EXPECT_TRUE(serving(GunSlot) && serving(GunSlot + 2));
  // The fourth officer finds all three slots taken: a message opens and he stays without a post.
  Press(window, "Places/officerSlots_3/toggle");
  Press(window, "Action");
  EXPECT_TRUE(V_Message::singletone->IsOpened());
  EXPECT_FALSE(window.officerSlots[3]->Equipped());
}

TEST_F(CrewWindows, ALessonsOfficerLeavesTheCaptainsOwnAlone) {
  Equip(SailSlot, "Off_P_2");
  // The lent profile replaces the captain's own until an empty pointer is set, so slot 53 gives
  // Off_P_1 in between and Off_P_2 again at the end.
  auto lent = std::make_shared<SaveDataProfile>(SavesManager::CreateProfile());
  lent->AddTovarUNIVERSAL(Goods("Off_P_1")._SysIndex, 1, Hold, false, false);
  ConfigPanel::Singleton->SetSpecialProfile(lent);
  auto& window = TellOfOfficers(SailSlot);
  Press(window, "Action");
  EXPECT_EQ(Slot(SailSlot).GetEquippedTovar(), &Goods("Off_P_1"));

  // The button waits until the officer's place is switched off.
  Press(window, "Places/officerSlots_0/toggle");
  EXPECT_FALSE(window.officerSlots[0]->toggle->IsOn());
  Press(window, "Action");
  EXPECT_FALSE(Slot(SailSlot).GetEquippedTovar());

  ConfigPanel::Singleton->SetSpecialProfile({});
  EXPECT_EQ(Slot(SailSlot).GetEquippedTovar(), &Goods("Off_P_2"));
}
