/*
 * Puts together what a captain is told of the things he has left behind: how his own town does and
 * which other ships he owns. News gathers the parts, each of which may be empty, and sets a blank
 * line between those that say something.
 */
#include "game/town/home.h"

#include "engine/base/culture.h"
#include "engine/base/text.h"
#include "game/catalogue/towar_list_load.h"
#include "game/events/events.h"
#include "game/events/known_harbours.h"
#include "game/events/nearest_town.h"
#include "game/events/new_event.h"
#include "game/events/our_town.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/town/our_town_script.h"
#include "game/town/town_panel.h"

// Her own captain's ship is one of those in the hold.
static std::string OtherShips() {
  const SaveDataProfile& profile = *SavesManager::Profile();
  const Tovar* sailed = ConfigPanel::Singleton->GetMyShipTovar();
  std::string names;
  for (int stack = 0; stack < profile.StackCount(); ++stack) {
    int index = profile.itemProduct[stack];
    // A stack without goods has a negative index or a count below one; the index must be checked
    // before it is used on the catalogue.
    if (index < 0 || profile.itemCount[stack] < 1) continue;
    const Tovar& goods = TowarListLoad::singletone->Tovars[index];
    // Compared by address: the ship that he sails is left out because both pointers lead to the
    // same catalogue entry.
    if (goods._Type == Tovar::SlotType::SHIP && &goods != sailed)
      Culture::device.AddToList(names, V_Localization::GetTextLang(goods._ID));
  }
  return names;
}

std::shared_ptr<NewEvent> Home::Town() {
  int index = Events::GetEventIndex(OurTown::Id);
  return index < 0 ? nullptr : Events::NewEventsList()[index];
}

// Only for when Town() gives a script, as its name is read unchecked.
std::string Home::Title() {
  return FillPlaceholder(V_Localization::GetTextLang("home_title"), 0,
                         V_Localization::GetTextLang(Town()->NAME));
}

std::string Home::News() {
  std::shared_ptr<NewEvent> town = Town();
  if (!town) return {};
  std::string ships = OtherShips(), news;
  auto add = [&news](const std::string& line) {
    // An empty line adds no gap either. TellGrowth is empty for a grown town, and the town's news
    // then comes first without blank lines above it.
    news += (news.empty() || line.empty() ? "" : "\n\n") + line;
  };
  if (KnownHarbours::Has(*town)) {
    add(OurTownScript::Singleton->TellGrowth());
    add(TownPanel::News(*town));
  }
  if (!ships.empty())
    add(std::string(Trim(FillPlaceholder(V_Localization::GetTextLang("home_ships"), 0, ships) + " " +
                         NearestTown::WhereToRefit())));
  return news;
}
