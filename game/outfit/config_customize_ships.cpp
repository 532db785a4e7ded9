// What other ships would do better than the one that the captain sails, and how he changes into them.

#include <algorithm>
#include <array>

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/template.h"
#include "game/catalogue/tovar.h"
#include "game/loc/named_value.h"
#include "game/loc/v_localization.h"
#include "game/outfit/auto_equip.h"
#include "game/outfit/berths.h"
#include "game/outfit/config_customize_mobile.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/outfit/info_ship_params_mobile.h"
#include "game/outfit/ship_stage.h"
#include "game/save/save_data_profile.h"
#include "game/ships/b_core.h"
#include "game/ships/readiness.h"
#include "game/ships/ship_state.h"
#include "game/ui/v_message.h"

namespace {

using KOR_global::SlotType;

// Of which larger ships carry more.
struct SlotKind {
  const char* name;  // a key
  SlotType type;
};
// The order is shared: SlotsOf returns its counts in it, and SlotCounts must have its labels in
// it, because all three are read with one index. A new kind needs an entry in each.
constexpr std::array<SlotKind, 4> SlotKinds{{{"slots_sails", SlotType::Parus},
                                             {"slots_plating", SlotType::Case},
                                             {"slots_cannons", SlotType::Canon},
                                             {"slots_artefacts", SlotType::Artefact}}};

std::array<int, SlotKinds.size()> SlotsOf(const Tovar& ship) {
  // The catalogue entry holds the other three counts, but the artefact places have to be counted
  // on the ship's own model.
  int artefacts = StateOf(B_Core::LoadShip(ship._UnvrsalSysIndex)->Root())->ArtefactSlotCount();
  return {ship._SlotParus, ship._SlotCase, ship._SlotCanon, artefacts};
}

std::string Words(const std::string& key) { return V_Localization::GetTextLang(key); }

struct MenAshore {
  int waiting = 0, wounded = 0;
};
MenAshore MenBeyond(const Tovar& next) {
  MenAshore men;
  // The bracket picks one of the two counters and the sum goes straight into it. Three sailors and
  // two wounded without a berth make waiting 3 and wounded 2.
  for (auto [kind, rank, count] : Berths::Beyond(next._TeamMAX))
    (kind == SlotType::Team_wunded ? men.wounded : men.waiting) += count;
  return men;
}

std::string MenLostBy(const Tovar& next) {
  auto [waiting, wounded] = MenBeyond(next);
  // Each line begins with its break, so the text can be hung on a heading, and no loss at all
  // gives an empty string.
  std::string lines;
  if (waiting > 0) lines += "\n" + FillPlaceholder(Words("ship_men_wait"), 0, ToText(waiting));
  if (wounded > 0) lines += "\n" + FillPlaceholder(Words("ship_wounded_leave"), 0, ToText(wounded));
  return lines;
}

// What he would have to do without.
std::string LossesBy(const Tovar& next, const Tovar& own) {
  std::string lines;
  auto tell = [&lines](const char* name, int before, int after) {
    // Gains and equal numbers are passed over. From 4 places to 2 there is a line with 4 → 2, from
    // 2 to 4 there is none.
    if (after < before) lines += "\n" + NamedValue(Words(name), ToText(before) + " → " + ToText(after));
  };
  auto before = SlotsOf(own), after = SlotsOf(next);
  for (size_t i = 0; i < SlotKinds.size(); ++i) tell(SlotKinds[i].name, before[i], after[i]);
  tell("_TeamMAX", own._TeamMAX, next._TeamMAX);
  // The mass is brought to the measure of the hold, and what is left of the division is dropped. A
  // mass of 5250 makes a cargo of 52, which is 12 too much for a hold of 40.
  if (int cargo = ConfigPanel::__Mass / 100; cargo > next._TrumExtension)
    lines += "\n" + FillPlaceholder(Words("ship_overloaded"), 0, ToText(cargo - next._TrumExtension));
  return lines + MenLostBy(next);
}

// What he has to spare goes into her empty places.
void FitOut() {
  SaveDataProfile& profile = ConfigPanel::Profile();
  // The number of stacks is read once, so a stack that is added while fitting would not be
  // visited.
  for (int stack = 0, stacks = profile.StackCount(); stack < stacks; ++stack) {
    int goods = profile.itemProduct[stack];
    // A negative number means that the stack has no goods. It is ruled out here, before the loop
    // below asks how many there are to spare.
    bool isInHold = goods >= 0 && profile.itemWhere[stack] == SaveDataProfile::Hold;
    // One stack may serve several places, so it is tried until nothing is spare. The break ends
    // the loop when goods remain but Fit finds no use for them; without it the loop would not end.
    while (isInHold && profile.GetSpareTowarCount(goods, SaveDataProfile::Hold) > 0)
      if (!AutoEquip::Fit(profile, stack)) break;
  }
}

int EmptySlots(SlotType type) {
  return static_cast<int>(
      std::ranges::count_if(ConfigPanel::Singleton->AllSlots_New, [type](const Ref<EquipSlot_new>& slot) {
        // A hidden slot, or one that is not a main slot, may be empty without a warning.
        return slot->EquipType == type && slot->IsMainSlot() && slot->Visible && !slot->GetEquippedTovar();
      }));
}

}  // namespace

void ConfigCustomizeMobile::Compare(const Tovar& ship, const Tovar& own) const {
  using enum ShipParameters;
  Numbers->Compare(ship, own);
  // What differs from one ship to the next.
  Numbers->ShowOnly({Speed, Maneur, ParusOpening, TrumExtension, ReloadSpeed, Distance, CanonsShootCount,
                     ParuHP, TeamHP, CaseHP, TeamMAX, ArtefMagicMax});
  auto has = SlotsOf(ship), usual = SlotsOf(own);
  for (size_t i = 0; i < SlotKinds.size(); ++i) {
    Label& count = *SlotCounts[static_cast<int>(i)];
    count.SetText("×" + ToText(has[i]));
    // Measured against the ship she is compared with: 6 places against 4 are better, 3 against 4
    // are worse.
    count.color = has[i] == usual[i] ? same : has[i] > usual[i] ? better : worse;
  }
}

std::string ConfigCustomizeMobile::MenWantedBy(const Tovar& ship) {
  int men = Berths::WantedBy(ship);
  return men > 0 ? FillPlaceholder(Words("ship_needs_men"), 0, ToText(men)) : "";
}

// Nobody shall sail out with empty places without knowing.
void ConfigCustomizeMobile::TellNeeds(const Tovar& ship) {
  std::string needs;
  for (const SlotKind& kind : SlotKinds)
    if (int count = EmptySlots(kind.type)) needs += "\n" + NamedValue(Words(kind.name), ToText(count));
  // The heading is added when there is something to list, and the blank line sets the list apart
  // from the men.
  if (!needs.empty()) needs = Words("ship_needs") + needs + "\n\n";
  needs += MenWantedBy(ship);
  if (Readiness::IsShortOfShot()) needs += "\n" + Words(Readiness::Warning());
  if (needs.empty()) return;
  // This method is static and has no shipyard to answer to, so the panel owns the callbacks. They
  // refer to the panel itself and not to this local name, and stay valid after the return for as
  // long as the panel lives.
  ConfigPanel& panel = *ConfigPanel::Singleton;
  // The handlers follow the order of the buttons; the empty one belongs to the button that closes.
  V_Message::ShowMessage(Trim(needs), "conf_title_9", "close", "team",
                         {panel, [&panel] { panel.CallEquipment(); }}, {},
                         {panel, [&panel] { panel.Call_TeamWindow(); }});
  V_Message::singletone->Entitle(ship._ID);
}

void ConfigCustomizeMobile::AskToChange(const Tovar& ship, int stack) {
  // He must have a ship at this point, as she is dereferenced untested.
  std::string losses = LossesBy(ship, *ConfigPanel::Singleton->GetMyShipTovar());
  // If she is smaller in nothing, he is not asked and changes at once.
  if (losses.empty()) return ChangeShip(stack);
  V_Message& question = V_Message::ShowMessage(Words("warn_smaller_ship") + losses, "change_ship", "cancel",
                                               {this, [this, stack] { ChangeShip(stack); }})
                            .Entitle(ship._ID);
  // All others wait for him.
  if (MenBeyond(ship).wounded > 0) question.BeginOnSecond();
}

void ConfigCustomizeMobile::ChangeShip(int stack) {
  if (!IsRunning()) return;
  // Read before Equip, after which the panel would name the new ship.
  const Tovar* before = ConfigPanel::Singleton->GetMyShipTovar();
  // The model on show hangs on the ship that goes.
  Stage->Show(nullptr);
  // When the change is refused, ShowChosen puts the model back that has just been cleared away.
  if (!Hull->Equip(stack)) return ShowChosen();
  FitOut();
  // Set before Refresh, so that it is there when the new ship is next shown and compared.
  formerShip = before;
  newShip = nullptr;
  Refresh();
  // Comes last, so that FitOut has filled what it could before the empty places are counted. The
  // ship is asked for again, because his own is another one now.
  TellNeeds(*ConfigPanel::Singleton->GetMyShipTovar());
}
