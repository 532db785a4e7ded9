/*
 * Shows a man beside the one he would become a rank higher, with the price, and promotes him at a
 * press. Show copies his kind and rank into the window, and UpgradeButtonClick works from that
 * copy, so Show has to come first. The rank must have another above it, since both the pictures
 * and the gains look up rank + 1.
 */
#include "game/crew/upgrade_crewman_window_mobile.h"

#include "engine/base/culture.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/catalogue/towar_list_load.h"
#include "game/crew/crew.h"
#include "game/crew/crewman_ship_mobile.h"
#include "game/crew/man_worth.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/goods_lines.h"
#include "game/outfit/goods_numbers.h"

using enum KOR_global::SlotType;

static const ComponentClass<UpgradeCrewmanWindowMobile> registered("UpgradeCrewmanWindowMobile");

namespace {

const Tovar& Man(Crew::SlotType kind, int rank) { return *TowarListLoad::TeamRank(kind, rank); }

std::string Colored(const std::string& text, const char* color) {
  return std::string("<color=") + color + ">" + text + "</color>";
}

// In percent. A deck does not get better without end.
int GainOfDeck(Crew::SlotType deck, int rank) {
  // What counts is the experience that one promotion adds, not the man's whole worth: from 10 to
  // 15 the deck is asked how it would do with 5 more. Where the deck is at its limit both answers
  // are equal, and the gain is 0.
  int experience = Man(deck, rank + 1)._TeamXP - Man(deck, rank)._TeamXP;
  return Crew::Efficiency(deck, experience) - Crew::Efficiency(deck);
}

// What such a man brings at that post, and what the ship would gain there: "20 +5". It is pale where he does
// not serve.
GoodsLine Compare(const ManWorth& worth, int rank, bool servesThere) {
  const char *ink = servesThere ? "#3B2414" : "#3B241480", *green = servesThere ? "#3F7A1E" : "#3F7A1E80";
  int now = worth.of(Man(worth.kind, rank));
  // Efficiency belongs to the deck as a whole, so its gain has to respect the deck's limit; for
  // the other worths the plain difference between the two ranks is enough.
  int gain = worth.of == ManWorth::Efficiency ? GainOfDeck(worth.kind, rank)
                                              : worth.of(Man(worth.kind, rank + 1)) - now;
  // A loss brings its own minus sign from the number, and 0 gets no sign; both are written in the
  // ordinary ink.
  std::string change = (gain > 0 ? "+" : "") + ToText(gain) + Culture::device.Unit(worth.unit);
  return {Colored(V_Localization::GetTextLang(worth.name), ink),
          Colored(ToText(now) + Culture::device.Unit(worth.unit), ink) + "  " +
              Colored(change, gain > 0 ? green : ink)};
}

}  // namespace

void UpgradeCrewmanWindowMobile::Fields(FieldList& f) {
  f.Content("crewman1", &UpgradeCrewmanWindowMobile::crewman1);
  f.Content("crewman2", &UpgradeCrewmanWindowMobile::crewman2);
  f.Content("avatarText1", &UpgradeCrewmanWindowMobile::avatarText1);
  f.Content("avatarText2", &UpgradeCrewmanWindowMobile::avatarText2);
  f.Content("xpPointsCountText", &UpgradeCrewmanWindowMobile::xpPointsCountText);
  f.Content("statsPanel", &UpgradeCrewmanWindowMobile::statsPanel);
  f.Content("AtBest", &UpgradeCrewmanWindowMobile::AtBest);
  f.Content("MayFall", &UpgradeCrewmanWindowMobile::MayFall);
  f.Operation("UpgradeButtonClick", &UpgradeCrewmanWindowMobile::UpgradeButtonClick);
}

void UpgradeCrewmanWindowMobile::Show(const CrewmanShipMobile& crewman) {
  kind = crewman.Kind();
  rank = crewman.rank;
  ConfigPanel::SetIconTovar(&Man(kind, rank), crewman1, false);
  ConfigPanel::SetIconTovar(&Man(kind, rank + 1), crewman2, false);
  avatarText1->SetText(V_Localization::GetTextLang(Man(kind, rank)._ID));
  avatarText2->SetText(V_Localization::GetTextLang(Man(kind, rank + 1)._ID));
  xpPointsCountText->SetText(ToText(Crew::CostOfPromotion(rank)));
  List<GoodsLine> lines;
  for (const ManWorth& worth : ManWorth::All()) lines.push_back(Compare(worth, rank, worth.kind == kind));
  statsPanel->Show(lines);
  // Exactly one of the two notes is on, as the second takes the opposite of the first. Boarders
  // get MayFall even where their gain is 0.
  AtBest->SetActive(kind != Team_Abordage && GainOfDeck(kind, rank) == 0);
  MayFall->SetActive(!AtBest->IsActive());
  Owner().SetActive(true);
}

void UpgradeCrewmanWindowMobile::UpgradeButtonClick() {
  Crew::Promote(kind, rank);
  Owner().SetActive(false);
}
