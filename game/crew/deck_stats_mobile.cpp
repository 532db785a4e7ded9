/*
 * Turns the numbers of ConfigPanel and of the ship into a deck's bar, its rows of figures and its
 * officers' slots. Each TellOf method reads them anew and hands them through the small Show
 * helpers to SetEfficiency and SetExtraStat. Nothing is kept between calls, so they have to be
 * called again after the crew changes. The officers are counted through ConfigTeamMobile, whose
 * window also lends the pictures for empty slots.
 */
#include "game/crew/deck_stats_mobile.h"

#include <algorithm>

#include "engine/assets/picture.h"
#include "engine/base/culture.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/interface/slider.h"
#include "engine/scene/fields.h"
#include "game/catalogue/tovar.h"
#include "game/core/extensions.h"
#include "game/crew/config_team_mobile.h"
#include "game/crew/crew.h"
#include "game/crew/officers_window_mobile.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/ships/gunnery.h"
#include "game/ships/sailing.h"
#include "game/ships/ship_state.h"
#include "game/ui/changing_number.h"
#include "game/ui/ui_tooltip.h"

static const ComponentClass<DeckStatsMobile, UiPart> registered("DeckStatsMobile");

namespace {

// Green from 1 upwards, amber from 0.7 and red below, so 0.7 is still amber and 0.69 red.
Color ColorOf(float share) {
  constexpr float fair = 0.7f;
  return share >= 1      ? Color{0.37f, 0.60f, 0.23f, 1}
         : share >= fair ? Color{0.79f, 0.54f, 0.16f, 1}
                         : Color{0.72f, 0.22f, 0.16f, 1};
}

}  // namespace

void DeckStatsMobile::Fields(FieldList& f) {
  f.Content("efficiency", &DeckStatsMobile::efficiency);
  f.Content("efficiencyBar", &DeckStatsMobile::efficiencyBar);
  f.Content("efficiencyNeeds", &DeckStatsMobile::efficiencyNeeds);
  f.Content("extraStats", &DeckStatsMobile::extraStats);
  f.Content("officerSlots", &DeckStatsMobile::officerSlots);
  f.Content("officersWindow", &DeckStatsMobile::officersWindow);
  f.Operation("OfficerSlotOnClick", &DeckStatsMobile::OfficerSlotOnClick);
}

void DeckStatsMobile::SetEfficiency(float share, std::string_view text, std::string_view needs) {
  efficiency->Show(share, text);
  efficiencyBar->SetValue(share);
  efficiencyNeeds->SetText(needs);
}

// The row must exist in extraStats: sails and guns fill rows 0 to 2, boarders 0 and 1.
void DeckStatsMobile::SetExtraStat(int row, float value, std::string_view text) {
  extraStats[row]->Show(value, text);
}

void DeckStatsMobile::ShowWork(float share, int experience, int needed) {
  // A share of 0.456 reads 46. Where less than 1 is needed the text says 0, though bar and colour
  // still follow the share.
  int percent = needed >= 1 ? RoundEven(share * 100) : 0;
  SetEfficiency(share, ToText(percent) + Culture::device.percent,
                ToText(experience) + " / " + ToText(needed));
  efficiencyBar->Face()->color = ColorOf(share);
}

void DeckStatsMobile::ShowTenths(int row, float value, const std::string& unit) {
  SetExtraStat(row, value, TextFormatting::Tenths(value, true) + unit);
}

void DeckStatsMobile::ShowPoints(int row, int points) {
  SetExtraStat(row, static_cast<float>(points), ToText(points));
}

void DeckStatsMobile::TellOfSails() {
  float hands = ConfigPanel::Efective_Parus;
  ShowWork(hands, ConfigPanel::__TeamXP_pars, ConfigPanel::__ReqEffect_pars);
  ShowTenths(0, static_cast<float>(ConfigPanel::__Speed) * Sailing::SpeedWith(hands));
  ShowTenths(1, static_cast<float>(ConfigPanel::__ParusOpening) * Sailing::OpeningWith(hands));
  // Without a ship, row 2 keeps what it showed before.
  if (MyShip()) ShowPoints(2, MyShip()->Max_HP_parus);
}

// The ship does well with few of them too: theirs is never an alarm.
void DeckStatsMobile::TellOfBoarders() {
  int places = Crew::PlacesOfBoarders(), men = Crew::Aboard(KOR_global::SlotType::Team_Abordage);
  // With 14 men and 10 places the bar is full at "10/10" and row 0 shows the 4 left over. No
  // places at all also count as full, which avoids dividing by zero.
  int onDeck = std::min(men, places), strength = MyShip() ? MyShip()->Max_HP_team.Get() : 0;
  SetEfficiency(places > 0 ? static_cast<float>(onDeck) / static_cast<float>(places) : 1,
                ToText(onDeck) + "/" + ToText(places), "");
  ShowPoints(0, men - onDeck);
  ShowPoints(1, strength);
}

void DeckStatsMobile::TellOfGuns() {
  float gunners = ConfigPanel::Efective_Case;
  std::string seconds = " " + V_Localization::GetTextLang("sec");
  // Kept in tenths: 25 becomes 2.5 seconds before the gunners' share is applied.
  float aiming = static_cast<float>(ConfigPanel::__ShootZone_PrecisTime) * 0.1f;
  ShowWork(gunners, ConfigPanel::__TeamXP_case, ConfigPanel::__ReqEffect_case);
  ShowTenths(0, Gunnery::WithCrew(aiming, gunners), seconds);
  ShowTenths(1, Gunnery::WithCrew(static_cast<float>(ConfigPanel::__ReloadSpeed), gunners), seconds);
  if (MyShip()) ShowPoints(2, MyShip()->Max_HP_case);
}

int DeckStatsMobile::IdleOfficers() const {
  // The first slot speaks for all, so a panel needs at least one slot, and all of one type.
  List<OfficerData> officers = ConfigTeamMobile::GetOfficersData(officerSlots[0]->EquipType);
  return static_cast<int>(std::ranges::count(officers, -1, &OfficerData::SlotIndex));
}

void DeckStatsMobile::SetOfficers() {
  constexpr Color called{0.56f, 0.86f, 0.43f, 1}, missing{0.96f, 0.91f, 0.76f, 0.25f};
  const ConfigTeamMobile& window = *ConfigTeamMobile::Instance;
  int idle = IdleOfficers();
  for (const Ref<EquipSlot_new>& slot : officerSlots) {
    Ref<Image> face = slot->Owner().Child("Face")->Get<Image>();
    const Tovar* officer = slot->GetEquippedTovar();
    // Each idle officer lights up one empty slot: with one idle and two empty, the first calls and
    // the second looks missing. Taken slots use up nobody, because the test for an officer comes
    // first.
    bool isCalled = !officer && idle-- > 0;
    face->SetSprite(officer ? officer->spriteIcon : isCalled ? window.AddSprite : window.NoOfficerSprite);
    face->color = officer ? Color() : isCalled ? called : missing;
  }
}

void DeckStatsMobile::OfficerSlotOnClick(int slotIndex) {
  const EquipSlot_new& slot = *officerSlots[slotIndex];
  // A taken slot opens the window even when nobody is idle; the tooltip is for an empty one that
  // nobody can fill.
  if (slot.GetEquippedTovar() || IdleOfficers() > 0) return officersWindow->Show(slot, officerSlots);
  UITooltip::Show(UiRect::Of(*slot.Owner().Parent()), V_Localization::GetTextLang("no_officer"));
}
