/*
 * Checks what the captain sees on the screens of a town: the heading, the marks on the three trade
 * tiles, prices that follow his gold, swiping, and the button that opens and closes trade. Land
 * sets up a harbour with the services a test wants, and small readers turn the interface into
 * strings to compare. Frames run after most changes, since the screens are refreshed by the game
 * loop.
 */
#include <functional>

#include "engine/base/text.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/scene/world.h"
#include "game/crew/team_managment_new.h"
#include "game/events/town_people.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_customize_mobile.h"
#include "game/outfit/config_panel.h"
#include "game/trade/trum_managment_new.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "tests/control/helm_test.h"

namespace {

constexpr int Kingdom = 5;

class TownScreens : public HelmTest {
 protected:
  static NEW_UI_aditional& Hud() { return *NEW_UI_aditional::singletne; }
  static Trum_managment_new& Tiles() { return *Trum_managment_new::singletone; }

  // As whoever keeps the harbour does it.
  static void Land(TownState town, int percent = 100) {
    town.isIn = true;
    town.event = Events::NewEventsList()[Events::GetEventIndex("t_saltwharf")];
    town.step = 0;
    town.saveIndex = town.event->SaveIndex;
    // The harbour's own script step is changed along with the town state, so that prices and
    // services read from it agree: percent is its price level, and "5" is in the list only with a
    // market.
    CMD& step = town.event->SCR[0];
    step.param_int_save = percent;
    step.param_str = town.hasMarket ? List<std::string>{"4", "5"} : List<std::string>{"4"};
    town.faction = Kingdom;
    Events::townState = town;
    Frames(3);
  }
  static void Leave() {
    Events::LeaveTown();
    Frames(3);
  }
  static void OpenTrade() {
    ConfigPanel::Singleton->Call_Trum_Store_Storage();
    Frames(2);
  }
  static const Tovar* Goods(std::string_view id) {
    return &TowarListLoad::singletone->Tovars[TowarListLoad::singletone->GetTypeByID(id)];
  }

  // Where it costs gold, with their colours.
  static std::string Prices() {
    // The green part of the colour stands for the whole: a price that turns from one he cannot pay
    // to one he can gives a different line even if its text stays.
    std::string prices;
    for (const Label& label : World::All<Label>())
      for (const char* name : {"priceText", "Gold", "Terms"})
        if (label.Owner().Name() == name) prices += label.Text() + " " + ToText(label.color.g) + "\n";
    return prices;
  }

  // What the captain reads above a town.
  static std::string Heading() {
    // Hidden labels are left out, so an empty string means that nothing at all is read there.
    std::string read;
    const ConfigPanel& outfit = *ConfigPanel::Singleton;
    for (const Ref<Label>& label : {Hud().UI_top_title, Hud().UI_fraction, outfit.OffersOutput})
      if (label->Owner().IsActiveInHierarchy()) read += label->Text() + "|";
    return read;
  }
  // By number of their kind; what a closed tile says instead.
  static std::string Marks(const Object& tile, const List<Ref<Object>>& marks) {
    if (!tile.IsActive()) return "-";
    // Kinds are written one after another without a space, in rising order, so "0810" is kinds 0,
    // 8 and 10.
    std::string seen;
    for (int kind = 0; kind < marks.Count(); ++kind)
      if (marks[kind]->IsActive()) seen += ToText(kind);
    return seen.empty() ? tile.Child("None")->Get<Label>()->Text() : seen;
  }
  // Storage, hold and market in that order, divided by spaces: "5 07 0810" is one mark, two marks
  // and three.
  static std::string AllMarks() {
    return Marks(*Tiles().Storage, Tiles().Storage_Categories) + " " +
           Marks(*Tiles().Trum, Tiles().Trum_Categories) + " " +
           Marks(*Tiles().Market, Tiles().Market_Categories);
  }
};

}  // namespace

TEST_F(TownScreens, TheHeadingTellsWhoseTownItIsAndWhatPricesAreLike) {
  // A level of 75 reads as -25% and 135 as +35%, while 100 gives no note.
  Land({.hasMarket = true}, 75);
  EXPECT_EQ(Heading(), "Saltwharf|The Kingdom|<color=#8FDB6E>Prices -25%: buy here</color>|");
  // The heading must change its language while he stays in town, without landing again. English is
  // set back because the later lines are compared in it.
  V_Localization::SetLang(GameLanguage::German);
  Frames(3);
  EXPECT_NE(Heading().find("kaufen"), std::string::npos);
  V_Localization::SetLang(GameLanguage::English);
  Frames(3);
  OpenTrade();
  EXPECT_EQ(Heading(), "Trade|<color=#8FDB6E>Prices -25%: buy here</color>|");
  ConfigPanel::Singleton->Call_BACK();

  Leave();
  EXPECT_EQ(Heading(), "");
  Land({.hasMarket = true}, 135);
  EXPECT_EQ(Heading(), "Saltwharf|The Kingdom|<color=#FFB648>Prices +35%: sell here</color>|");
  Leave();
  Land({.hasMarket = true}, 100);
  EXPECT_EQ(Heading(), "Saltwharf|The Kingdom|");
  Leave();
  auto wayToTrade = [] {
    return ConfigPanel::Singleton->buttonsCONFIG[6]->GetBelow<Label>(Among::All)->Text();
  };
  // Prices are low here too, but without a market the heading says so instead, and the trade
  // button offers only the hold.
  Land({}, 75);
  EXPECT_EQ(Heading(), "Saltwharf|The Kingdom|No market here|");
  EXPECT_EQ(wayToTrade(), "Hold");
}

TEST_F(TownScreens, EachTileMarksTheKindsOfGoodsInIt) {
  Land({.hasMarket = true,
        .hasWarehouse = true,
        .sales = {Goods("Rum"), Goods("ShipS3"), Goods("ShipS0"), Goods("Flag_11")}});
  // This goes into the store of the harbour and not aboard, so it marks the first tile alone.
  Profile().AddTovarUNIVERSAL(Goods("Artef_mine")->_SysIndex, 1, Events::InTown_SAVEINDEX, false, false);
  OpenTrade();
  EXPECT_EQ(AllMarks(), "5 07 0810");
  // What the ship wears is not for sale, what lies beside it is.
  Stow("Cannons01", 2);
  Frames(1);
  EXPECT_EQ(AllMarks(), "5 067 0810");
  ConfigPanel::Singleton->Call_BACK();

  // In a town without these services the tiles stay but say what is missing; at sea, below,
  // storage and market are gone and read "-".
  Land({});
  OpenTrade();
  EXPECT_EQ(AllMarks(), "No warehouse here 067 No market here");
  EXPECT_FALSE(Tiles().Market->Child(0)->Get<Button>()->interactable);
  ConfigPanel::Singleton->Call_BACK();
  Leave();
  OpenTrade();
  EXPECT_EQ(AllMarks(), "- 067 -");
}

// By a purchase, a share in a shop, or a task that pays.
TEST_F(TownScreens, GoldThatComesIsSeenAsIfTheScreenHadJustBeenOpened) {
  ConfigPanel& screens = *ConfigPanel::Singleton;
  // Each entry opens one screen that shows prices, and runs anew for every reading, so it must
  // work from closed screens.
  const std::pair<const char*, std::function<void()>> ways[] = {
      {"ships", [&] { screens.CallDecor(); }},
      {"looks",
       [&] {
         screens.CallDecor();
         ConfigCustomizeMobile::Instance->SetCustomizeView();
       }},
      {"market",
       [&] {
         screens.Call_Trum_Store_Storage();
         Hud().onHoldPointUP(1);
       }},
      {"tavern",
       [&] {
         screens.Call_TeamWindow();
         // The team window gets a frame to open before it is switched to the tavern.
         Frames(1);
         Team_managment_new::SetTabern = true;
       }},
      {"favours", [&] { screens.CallQwests(); }}};
  Land({.hasTavern = true,
        .hasMarket = true,
        .repairs = true,
        .refits = true,
        .sales = {Goods("Sails04"), Goods("ShipL2"), Goods("Flag_11"), Goods("TP_2")}});
  // Set after landing, because Land makes every town the Kingdom's, and the favours here need the
  // order.
  Events::townState.faction = Factions::Order;
  for (auto& [name, open] : ways) {
    SCOPED_TRACE(name);
    // Closing and opening again gives the reading that a freshly built screen would show.
    auto openAnew = [&] {
      screens.CloseScreens();
      Frames(2);
      open();
      Frames(2);
      return Prices();
    };
    Profile().piastresAmount = 0;
    std::string poor = openAnew();
    // The gold comes while the screen stays open. The first check shows that its prices do react
    // to gold, the second that they match those of a fresh opening.
    Profile().ChangePiastres(1'000'000, false, false);
    Frames(2);
    std::string rich = Prices();
    EXPECT_NE(rich, poor);
    EXPECT_EQ(rich, openAnew());
  }
}

TEST_F(TownScreens, ASwipeMovesTheTilesAndOpensNone) {
  Land({.hasMarket = true, .hasWarehouse = true});
  OpenTrade();
  Vec2 tile = Interface::FindTap(*Tiles().Trum->Child(0)).pixel;
  // Presses on a tile, drags, lets go at the far end and waits 60 frames for the tiles to come to
  // rest before reading where they are.
  auto swipe = [tile](float way) {
    Mouse(tile, true);
    MoveBy({way, 0});
    Frames(1);
    Mouse(tile + Vec2{way, 0}, false);
    Frames(60);
    return Tiles().Rectangle().AnchoredPosition().x;
  };
  // A drag of 60 carries the tiles more than 100, further than the finger went.
  EXPECT_LT(swipe(-60), -100);
  EXPECT_GT(swipe(60), 100);
  // The trade screen is still there, so letting go over a tile did not count as a tap, and all
  // three tiles can still be tapped.
  EXPECT_TRUE(Tiles().Owner().IsActiveInHierarchy());
  for (const Ref<Object>& tiles : {Tiles().Storage, Tiles().Trum, Tiles().Market})
    EXPECT_TRUE(Interface::FindTap(*tiles->Child(0)));
}

TEST_F(TownScreens, TheSameButtonClosesTheScreenAndThenTheTownsScriptsGoOn) {
  Land({.hasMarket = true});
  Button& tab = *ConfigPanel::Singleton->buttonsCONFIG[6]->Get<Button>();
  tab.Click();
  Frames(2);
  EXPECT_TRUE(Hud().UI_trum_storage_market->IsActive() && ConfigPanel::Singleton->SelectorCONFIG->IsActive());
  // Zero or more while the screen is open; it must fall below zero afterwards, or the town's
  // scripts would stay held.
  EXPECT_GE(ConfigPanel::Singleton->InTownRefreshQwests, 0);
  // The open screen must not cover the button that closes it.
  EXPECT_TRUE(Interface::FindTap(tab.Owner()));
  tab.Click();
  // No frame has run since the click, so closing has to take effect at once.
  EXPECT_FALSE(Hud().UI_trum_storage_market->IsActive() ||
               ConfigPanel::Singleton->SelectorCONFIG->IsActive());
  Frames(3);
  EXPECT_LT(ConfigPanel::Singleton->InTownRefreshQwests, 0);
}
