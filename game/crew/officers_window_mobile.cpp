/*
 * Shows the officers for one deck and lets the captain put them into its slots or take them out.
 * Show comes first: it keeps the touched slot and those of its deck, fills the entries, picks one
 * and hands over to Describe. Describe remembers the picked entry, on which ShowDuty and the
 * action button then work. Who serves where is kept in the profile's allSlotsEqIndx, negative for
 * a free slot, while the entry holds a copy that must be brought into step after a change.
 */
#include "game/crew/officers_window_mobile.h"

#include <algorithm>

#include "engine/base/culture.h"
#include "engine/base/math.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/interface/toggle.h"
#include "engine/scene/fields.h"
#include "game/catalogue/tovar.h"
#include "game/core/save_game.h"
#include "game/crew/man_worth.h"
#include "game/crew/officer_slot.h"
#include "game/crew/team_managment_new.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/outfit/goods_description.h"
#include "game/outfit/goods_numbers.h"
#include "game/save/save_data_profile.h"
#include "game/ui/v_message.h"

static const ComponentClass<OfficersWindowMobile> registered("OfficersWindowMobile");

namespace {

const char* TitleOf(KOR_global::SlotType officers) {
  switch (officers) {
    case KOR_global::SlotType::Officer_Canon:
      return "gun_officers";
    case KOR_global::SlotType::Officer_Abordage:
      return "top_deck_officers";
    // Whatever is neither guns nor top deck gets the title of the sails.
    default:
      return "sail_officers";
  }
}

// What he changes on the ship.
List<GoodsLine> GainsOf(const Tovar& officer) {
  List<GoodsLine> lines;
  for (const GoodsNumber& number : GoodsNumber::All()) {
    if (!*number.name || number.plus == GoodsNumber::Plus::Never || number.value(officer) == 0) continue;
    // Through string_view the text is compared, not the address. Experience is told as a
    // percentage of the deck's need, since the bare number would say little.
    bool isExperience = number.name == std::string_view("_TeamXP");
    lines.push_back({V_Localization::GetTextLang(number.name),
                     isExperience ? "+" + ToText(ManWorth::Efficiency(officer)) + Culture::device.percent
                                  : number.Text(officer)});
  }
  return lines;
}

}  // namespace

void OfficersWindowMobile::Fields(FieldList& f) {
  f.Content("windowTitleText", &OfficersWindowMobile::windowTitleText);
  f.Content("officerSlots", &OfficersWindowMobile::officerSlots);
  f.Content("actionButtonText", &OfficersWindowMobile::actionButtonText);
  f.Content("Description", &OfficersWindowMobile::Description);
  f.Content("dutyText", &OfficersWindowMobile::dutyText);
  f.Operation("Describe", &OfficersWindowMobile::Describe);
  f.Operation("ActionButtonOnClick", &OfficersWindowMobile::ActionButtonOnClick);
}

// A deck that needs nothing gives 0 instead of a division by zero. The floats keep the fraction:
// 30 of 40 gives 75, where whole numbers would give 0. There is no upper limit, so 50 of 40 gives
// 125.
int OfficersWindowMobile::GetEfficiency(int value, int MaxEfficiency) {
  return MaxEfficiency == 0 ? 0
                            : RoundEven(static_cast<float>(value) / static_cast<float>(MaxEfficiency) * 100);
}

void OfficersWindowMobile::Show(const EquipSlot_new& selected, const List<Ref<EquipSlot_new>>& all) {
  selectedEquipSlot = &selected;
  allEquipSlots = all;
  Owner().SetActive(true);
  windowTitleText->SetText(V_Localization::GetTextLang(TitleOf(selected.EquipType)));

  List<OfficerData> officers = ConfigTeamMobile::GetOfficersData(selected.EquipType);
  // Those who serve come to the front; within both groups the order stays as it was.
  std::ranges::stable_partition(officers, [](const OfficerData& officer) { return officer.SlotIndex >= 0; });
  for (int i = 0; i < officerSlots.Count(); ++i) {
    officerSlots[i]->Owner().SetActive(i < officers.Count());
    officerSlots[i]->Show(i < officers.Count() ? officers[i] : OfficerData{});
  }

  // Whoever serves in that slot; else somebody who idles.
  auto first = std::ranges::find(officers, selected.Auto_InedxNumber, &OfficerData::SlotIndex);
  if (first == officers.end()) first = std::ranges::find(officers, -1, &OfficerData::SlotIndex);
  // The entries were filled in the order of this list, so a position in it is also the number of
  // the entry.
  int place = first == officers.end() ? 0 : static_cast<int>(first - officers.begin());
  for (int i = 0; i < officerSlots.Count(); ++i) officerSlots[i]->toggle->SetOnSilently(i == place);
  Describe(place);
}

// The place must hold a man, because his record is read here.
void OfficersWindowMobile::Describe(int place) {
  selectedOfficerSlot = officerSlots[place];
  const Tovar& officer = *selectedOfficerSlot->officer.Tovar;
  Description->Show(officer, GainsOf(officer));
  ShowDuty();
}

void OfficersWindowMobile::ShowDuty() const {
  const auto& equipped = ConfigPanel::Profile().allSlotsEqIndx;
  int serving = 0;
  // A comparison counts as 0 or 1, so two filled slots of three give 2.
  for (const Ref<EquipSlot_new>& slot : allEquipSlots) serving += equipped[slot->Auto_InedxNumber] >= 0;
  std::string duty = FillPlaceholder(V_Localization::GetTextLines({"officers_on_duty"}), 0, ToText(serving));
  dutyText->SetText(FillPlaceholder(duty, 1, ToText(allEquipSlots.Count())));
  actionButtonText->SetText(
      V_Localization::GetTextLang(selectedOfficerSlot->Equipped() ? "Unequip" : "assign"));
}

// That which was touched, if nobody serves there; -1 when the deck is full.
int OfficersWindowMobile::FreeSlot() const {
  const auto& equipped = ConfigPanel::Profile().allSlotsEqIndx;
  if (equipped[selectedEquipSlot->Auto_InedxNumber] < 0) return selectedEquipSlot->Auto_InedxNumber;
  // With the touched slot taken, the first free one in the order of the list is used.
  for (const Ref<EquipSlot_new>& slot : allEquipSlots)
    if (equipped[slot->Auto_InedxNumber] < 0) return slot->Auto_InedxNumber;
  return -1;
}

void OfficersWindowMobile::ActionButtonOnClick() {
  // A copy, so the entry keeps its old state until Show gives it the new one.
  OfficerData officer = selectedOfficerSlot->officer;
  auto& equipped = ConfigPanel::Profile().allSlotsEqIndx;
  if (officer.SlotIndex >= 0) {
    equipped[officer.SlotIndex] = -1;
    officer.SlotIndex = -1;
  } else {
    officer.SlotIndex = FreeSlot();
    if (officer.SlotIndex < 0) {
      V_Message::ShowMessage("full_deck", "ok");
      // Leaves before anything is written or saved, so a full deck changes nothing.
      return;
    }
    equipped[officer.SlotIndex] = officer.TovIndex;
  }
  SaveGame();
  // Has to come before ShowDuty, which takes the word on the button from this entry.
  selectedOfficerSlot->Show(officer);
  ShowDuty();
  Team_managment_new::Refresh();
  ConfigTeamMobile::Instance->Refresh();
}
