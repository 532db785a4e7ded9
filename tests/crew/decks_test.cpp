/*
 * Works the page of the decks and the tavern page and checks that numbers, buttons, colours and
 * the cursor follow the crew. Open shows the page for a new captain, and a test then drags a man's
 * Body, clicks a button or changes the hold directly. After a change to the hold it runs Frames
 * before it reads a label or the cursor, while counts from Crew and the profile can be read at
 * once.
 */
#include "engine/base/text.h"
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/ui_cursor.h"
#include "game/control/v_input.h"
#include "game/crew/config_team_mobile.h"
#include "game/crew/crew.h"
#include "game/crew/deck_stats_mobile.h"
#include "game/crew/team_manage_ship_mobile.h"
#include "game/crew/team_manage_tavern_mobile.h"
#include "game/crew/team_managment_new.h"
#include "game/crew/upgrade_crewman_window_mobile.h"
#include "game/ui/changing_number.h"
#include "game/ui/drag.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/ui_tooltip.h"
#include "game/ui/v_message.h"
#include "tests/outfit/outfit_test.h"

using enum KOR_global::SlotType;
using States = CrewmanShipMobile::States;

namespace {

// A new captain looks at his decks.
class DecksTest : public OutfitTest {
 protected:
  static constexpr int Hold = SaveDataProfile::Hold;

  static TeamManageShipMobile& Open() {
    ConfigPanel::Singleton->Call_TeamWindow();
    Frames(2);
    return *ConfigTeamMobile::Instance->teamManageShip;
  }
  // The first child of a card is what gets dragged. The result is dereferenced, so the card must
  // be of a man who may be moved: a wounded one has no Drag there.
  static Drag& Body(const CrewmanShipMobile& card) { return *card.Owner().Child(0)->Get<Drag>(); }
  static Label& Efficiency(const TeamManageShipMobile& page, int deck) {
    return *page.decksStats[deck]->efficiency->Get<Label>();
  }
  static bool IsGreen(const Label& label) { return label.color.g > label.color.r; }
  // The factor keeps paler colours out: red 0.9 with green 0.7 is not red, since 1.5 × 0.7 is
  // 1.05, while green 0.5 gives 0.75 and is.
  static bool IsRed(const Label& label) { return label.color.r > 1.5f * label.color.g; }
};

}  // namespace

TEST_F(DecksTest, AManWhoIsCarriedToAnotherDeckChangesBothAtOnce) {
  TeamManageShipMobile& page = Open();
  // The sails are deck 0 and the guns deck 2. Cards count ranks from 0, so teamParu[1] is rank 2.
  std::string sails = Efficiency(page, 0).Text(), guns = Efficiency(page, 2).Text();
  int sailors = page.teamParu[1]->Count(), gunners = page.teamCanon[1]->Count();
  page.MoveToDeck(Body(*page.teamParu[1]), States::Canon);
  Frames(1);
  EXPECT_EQ(page.teamParu[1]->Count(), sailors - 1);
  EXPECT_EQ(page.teamCanon[1]->Count(), gunners + 1);
  EXPECT_NE(Efficiency(page, 0).Text(), sails);
  EXPECT_NE(Efficiency(page, 2).Text(), guns);
  // Kept to see it fade: both efficiencies shine alike right after the move, whichever deck gained
  // the man, and 300 frames later both have another colour in common.
  Color shine = Efficiency(page, 2).color;
  EXPECT_EQ(Efficiency(page, 0).color, shine) << "how good each is now is told by its bar";
  EXPECT_TRUE(IsGreen(*page.decksStats[2]->extraStats[1]->Get<Label>())) << "the guns load faster";
  EXPECT_TRUE(IsRed(*page.decksStats[0]->extraStats[2]->Get<Label>())) << "the sails hold less";
  Frames(300);
  EXPECT_NE(Efficiency(page, 2).color, shine);
  EXPECT_EQ(Efficiency(page, 0).color, Efficiency(page, 2).color);
}

TEST_F(DecksTest, ANumberShinesOnlyWhenAnotherOneIsRead) {
  DeckStatsMobile& guns = *Open().decksStats[2];
  Label& reload = *guns.extraStats[1]->Get<Label>();
  Color usual = reload.color;
  // The text that is already there comes with another value, and nothing may shine. Then 6.74
  // comes with a new text and shines green, since a shorter reload is better.
  guns.SetExtraStat(1, 6.84f, reload.Text());
  EXPECT_EQ(reload.color, usual);
  guns.SetExtraStat(1, 6.74f, "6.7 sec");
  EXPECT_TRUE(IsGreen(reload));
}

TEST_F(DecksTest, APromotionIsOfferedWithItsPriceBeforeThereAreScrolls) {
  TeamManageShipMobile& page = Open();
  CrewmanShipMobile& sailor = *page.teamParu[0];
  ASSERT_EQ(Profile().GetTowarCountUNIVERSAL("Xp_point", Hold), 0);
  ASSERT_TRUE(sailor.actionButton->Owner().IsActive());
  EXPECT_EQ(sailor.priceText->Text(), ToText(Crew::CostOfPromotion(1)));
  sailor.actionButton->Click();
  EXPECT_TRUE(UITooltip::IsShown()) << "it says why not";
  EXPECT_FALSE(page.upgradeWindow->Owner().IsActive());
  // Exactly the price is enough. No frame runs before the next click, so the click itself has to
  // look at what the hold has now.
  Stow("Xp_point", Crew::CostOfPromotion(1));
  sailor.actionButton->Click();
  EXPECT_TRUE(page.upgradeWindow->Owner().IsActive());
}

TEST_F(DecksTest, RecruitsJoinTheDeckThatTheCaptainHasChosen) {
  EnterTown();
  Events::InTown_serv_tabern = true;
  Open().TavernButtonClick();
  Frames(60);
  TeamManageTavernMobile& tavern = *ConfigTeamMobile::Instance->teamManageTavern;
  // One boarder leaves, so that his deck has a place for the one recruit it gets in the loop.
  Stow("TA_1", -1);
  for (auto [deck, men] : {std::pair{tavern.Sails, Team_Parus}, std::pair{tavern.Guns, Team_Canon},
                           std::pair{tavern.Boarders, Team_Abordage}}) {
    int before = Crew::Aboard(men);
    deck->Get<Button>()->Click();
    tavern.teamHirable[0]->actionButton->Click();
    EXPECT_EQ(Crew::Aboard(men), before + 1);
  }
  Frames(1);
  ASSERT_FALSE(Crew::HasWorkFor(Team_Abordage));
  // The boarders are full now, so the first click is a warning: it shows the tip, hires nobody and
  // lets the button repeat from then on.
  Button& hire = *tavern.teamHirable[0]->actionButton;
  EXPECT_FALSE(hire.repeats) << "nobody gets men to spare before he has read that they are";
  const int boarders = Crew::Aboard(Team_Abordage);
  hire.Click();
  EXPECT_TRUE(UITooltip::IsShown());
  EXPECT_EQ(Crew::Aboard(Team_Abordage), boarders);
  EXPECT_TRUE(hire.repeats);
  ConfigPanel::Singleton->Call_BACK();
  Frames(60);
  EXPECT_NE(Crew::DeckOfRecruit(), Team_Abordage) << "the page has closed";
}

TEST_F(DecksTest, NobodyGoesWhereHeIsNotTaken) {
  Stow("TW_2", 1);
  TeamManageShipMobile& page = Open();
  int men = Profile().GetTowarCountTypeUNIVERSAL(Team_Canon, Hold);
  // His own deck changes nothing, and the tavern does not take him while there is no town.
  page.MoveToDeck(Body(*page.teamCanon[0]), States::Canon);
  page.OnTavernDropped(&Body(*page.teamCanon[0]));
  EXPECT_EQ(Profile().GetTowarCountTypeUNIVERSAL(Team_Canon, Hold), men);
  EXPECT_FALSE(page.teamWounded[1]->Owner().Child(0)->Get<Drag>());

  // A beginner would be gone for good, so the captain is asked.
  EnterTown();
  Events::InTown_serv_tabern = true;
  page.OnTavernDropped(&Body(*page.teamCanon[0]));
  EXPECT_EQ(Profile().GetTowarCountTypeUNIVERSAL(Team_Canon, Hold), men);
  V_Message::singletone->Btns[0]->Click();
  EXPECT_EQ(Profile().GetTowarCountTypeUNIVERSAL(Team_Canon, Hold), men - 1);
  // A man of rank 2 goes without a question, because he waits ashore and is not lost.
  page.OnTavernDropped(&Body(*page.teamCanon[1]));
  EXPECT_EQ(Crew::Ashore(2), 1);
}

TEST_F(DecksTest, AllAreHealedAtOnceAsFarAsTheMedicineGoes) {
  Stow("TW_1", 3);
  Stow("TW_5", 1);
  TeamManageShipMobile& page = Open();
  int medicine = Profile().GetTowarCountUNIVERSAL("Medicine", Hold);
  // The medicine of the start is removed, so that exactly 3 are there for 4 wounded. The label
  // then reads ×3, one man stays wounded, and the button hides until there is medicine again.
  Profile().DecTowarUNIVERSAL(Goods("Medicine")._SysIndex, medicine, Hold);
  Stow("Medicine", 3);
  Frames(1);
  EXPECT_EQ(page.healAllText->Text(), "Heal ×3");
  page.healAllButton->Click();
  Frames(1);
  EXPECT_EQ(page.teamWounded[0]->Count() + page.teamWounded[4]->Count(), 1);
  EXPECT_FALSE(page.healAllButton->Owner().IsActive());
  Stow("Medicine", 1);
  Frames(1);
  EXPECT_EQ(page.healAllText->Text(), "Heal all");
  page.healAllButton->Click();
  Frames(1);
  EXPECT_EQ(page.teamWounded[0]->Count() + page.teamWounded[4]->Count(), 0);
  EXPECT_EQ(Profile().GetTowarCountUNIVERSAL("Medicine", Hold), 0);

  // The reward of a video that comes too late makes nobody out of nothing.
  int men = Team_managment_new::Recount();
  page.HealForVideo(1);
  EXPECT_EQ(Team_managment_new::Recount(), men);
}

TEST_F(DecksTest, MedicineThatTheTownHasComesByTheSamePress) {
  constexpr int stored = 2, bought = 3;
  EnterTown();
  Events::InTown_serv_market = Events::InTown_serv_storage = true;
  Events::InTown_sale_list = {&Crew::Medicine()};
  const int medicine = Crew::Medicine()._SysIndex;
  Profile().DecTowarUNIVERSAL(medicine, Profile().GetTowarCountUNIVERSAL(medicine, Hold), Hold);
  Profile().AddTovarUNIVERSAL(medicine, stored, Warehouse, false, false);
  // Five are wounded and the hold has no medicine: 2 come from the warehouse and 3 are bought, so
  // the price is that of 3 and not of 5.
  Stow("TW_1", stored + bought);
  const int gold = Profile().piastresAmount, price = ConfigPanel::PriceToBuy(Crew::Medicine(), bought);
  TeamManageShipMobile& page = Open();
  EXPECT_EQ(page.healPrice->Text(), ToText(-price));
  page.healAllButton->Click();
  EXPECT_EQ(Crew::Aboard(Team_wunded), 0);
  EXPECT_EQ(Profile().piastresAmount, gold - price);
  EXPECT_EQ(Profile().GetTowarCountUNIVERSAL(medicine, Warehouse), 0);
}

TEST_F(DecksTest, TheCursorBeginsWhereMenLackAndStaysOnItsDeck) {
  auto under = [] { return V_input::singletone->Gamepad_Cursor->Under(); };
  auto press = [](std::initializer_list<int> keys) {
    // Each key goes down and then up, with two frames after either, so that one press is over
    // before the next begins.
    for (int key : keys)
      for (bool down : {true, false}) InputFeed::Key(key, down), Frames(2);
  };
  EnterTown();
  Events::InTown_serv_tabern = true;
  Open();
  Frames(30);
  EXPECT_EQ(under(), &ConfigTeamMobile::Instance->teamManageShip->tavernButton->Owner());
  ConfigPanel::Singleton->Call_BACK_All();
  Frames(2);

  Events::InTown_serv_tabern = false;
  Stow("Xp_point", 99);
  // Ranks 2 to 4 are emptied at the guns, so Left from rank 5 lands on rank 1. When rank 1 goes
  // too, the cursor has to return to rank 5 and not leave for another deck.
  for (const char* gunner : {"TC_2", "TC_3", "TC_4"})
    Profile().DecTowarUNIVERSAL(Goods(gunner)._SysIndex, 1, Hold);
  const TeamManageShipMobile& page = Open();
  Frames(30);
  auto bodyOf = [](const CrewmanShipMobile& card) { return card.Owner().Child(0); };
  press({Keys::Tab, Keys::Right, Keys::Right, Keys::Right, Keys::Right, Keys::Down, Keys::Down});
  ASSERT_EQ(under(), bodyOf(*page.teamCanon[4]));
  press({Keys::Left});
  EXPECT_EQ(under(), bodyOf(*page.teamCanon[0]));
  Profile().DecTowarUNIVERSAL(Goods("TC_1")._SysIndex, 1, Hold);
  Frames(3);
  EXPECT_EQ(under(), bodyOf(*page.teamCanon[4]));
}

TEST_F(DecksTest, ALessonsCrewIsAnotherOne) {
  auto lent = std::make_shared<SaveDataProfile>(SavesManager::CreateProfile());
  // A created profile begins with the same crew as the captain's, so the card shows his own count
  // plus the 7 lent men.
  lent->AddTovarUNIVERSAL(Goods("TP_3")._SysIndex, 7, Hold, false, false);
  int own = Crew::Aboard(Team_Parus, 3);
  TeamManageShipMobile& page = Open();
  ConfigPanel::Singleton->SetSpecialProfile(lent);
  ConfigTeamMobile::Instance->Refresh();
  Frames(1);
  EXPECT_EQ(page.teamParu[2]->Count(), own + 7);
  page.MoveToDeck(Body(*page.teamParu[2]), States::Aboard);
  ConfigPanel::Singleton->SetSpecialProfile({});
  EXPECT_EQ(Crew::Aboard(Team_Parus, 3), own);
}

TEST_F(DecksTest, OfficersServeOnTheirDecks) {
  TeamManageShipMobile& page = Open();
  auto face = [&page](int slot) {
    return page.decksStats[2]->officerSlots[slot]->Owner().Child("Face")->Get<Image>()->GetSprite();
  };
  const ConfigTeamMobile& window = *ConfigTeamMobile::Instance;
  EXPECT_EQ(face(0), window.NoOfficerSprite);
  // Two spare officers mark the first two empty places as open to them, and the third stays plain.
  Stow("Off_C_1", 1);
  Stow("Off_C_3", 1);
  Frames(1);
  EXPECT_EQ(face(1), window.AddSprite);
  EXPECT_EQ(face(2), window.NoOfficerSprite);
  // Slot 51 is the second place of the guns. With Off_C_3 there one spare officer is left, so only
  // the first of the two free places is marked.
  Equip(51, "Off_C_3");
  ConfigTeamMobile::Instance->Refresh();
  Frames(1);
  EXPECT_EQ(face(0), window.AddSprite);
  EXPECT_EQ(face(1), Goods("Off_C_3").spriteIcon);
  EXPECT_EQ(face(2), window.NoOfficerSprite);
}
