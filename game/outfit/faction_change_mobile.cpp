/*
 * Fills a panel with the flags of factions and sails under the one that is pressed. When the
 * window is enabled, FillFactions splits the catalogue's faction goods into those in the hold and
 * the rest, and hands each place of the panel to a FactionFlag. A flag keeps just the index of its
 * stack. A press goes from there up to the window's Hoist, which equips that stack in the faction
 * slot and fills the panel anew.
 */
#include "game/outfit/faction_change_mobile.h"

#include <algorithm>

#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/menu_state.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/outfit/showroom.h"
#include "game/save/saves_manager.h"
#include "game/ui/fight_bar_pickup_hider_ui.h"

static const ComponentClass<FactionChangeMobile> registeredWindow("FactionChangeMobile");
static const ComponentClass<FactionFlag> registeredFlag("FactionFlag");

namespace {

constexpr int FactionSlot = 63;

EquipSlot_new& Slot() { return *ConfigPanel::Singleton->AllSlots_New[FactionSlot]; }

}  // namespace

void FactionChangeMobile::Fields(FieldList& f) {
  f.Content("factionsPanel", &FactionChangeMobile::factionsPanel);
  f.Content("factionItemTemplate", &FactionChangeMobile::factionItemTemplate);
}

void FactionChangeMobile::OnEnabled() {
  FightBarPickupHiderUI::Hide();
  FillFactions();
}

void FactionChangeMobile::OnDisabled() {
  if (!SavesManager::Profile()) return;  // the game ends
  FightBarPickupHiderUI::Show();
  MenuState::MM_ResumeOrPause(false);
}

// A refused stack leaves the panel as it is. After a change all places are filled again, not just
// two, because the texts of the other flags depend on which one is flown.
void FactionChangeMobile::Hoist(int stack) {
  if (Slot().Equip(stack)) FillFactions();
}

void FactionChangeMobile::FillFactions() const {
  const SaveDataProfile& profile = ConfigPanel::Profile();
  const List<Tovar>& catalogue = TowarListLoad::singletone->Tovars;
  List<int> owned;
  List<const Tovar*> missing;
  for (int stack = 0, stacks = profile.StackCount(); stack < stacks; ++stack) {
    // An emptied stack, or one that lies in a town's warehouse, does not count as owned, so its
    // faction appears among the missing ones.
    bool isInHold = profile.itemCount[stack] > 0 && profile.itemWhere[stack] == SaveDataProfile::Hold;
    int goods = profile.itemProduct[stack];
    if (isInHold && goods >= 0 && catalogue[goods]._Type == KOR_global::SlotType::Fraction)
      owned.push_back(stack);
  }
  for (const Tovar& goods : catalogue) {
    // Above, itemProduct is a position in the catalogue; here it is compared with _SysIndex. The
    // two have to stay the same number, or an owned flag would be listed as missing too.
    auto isIt = [&](int stack) { return profile.itemProduct[stack] == goods._SysIndex; };
    if (goods._Type == KOR_global::SlotType::Fraction && std::ranges::none_of(owned, isIt))
      missing.push_back(&goods);
  }
  // With 2 owned flags and a count of 5, places 0 and 1 show the owned ones, places 2 to 4 show
  // missing[0] to missing[2], and a place for which nothing is left gets null.
  for (int place = 0; place < std::max(owned.Count(), profile.fractions.count); ++place) {
    // Children from an earlier filling are used again, and the template is copied just for places
    // that have none. Otherwise each refill would add another set of flags.
    Ref<Object> flag = place < factionsPanel->ChildCount() ? factionsPanel->Child(place)
                                                           : World::Copy(*factionItemTemplate, factionsPanel);
    // For an owned place `next` is negative, but it is read only where stack is -1, and there it
    // starts at 0.
    int stack = place < owned.Count() ? owned[place] : -1, next = place - owned.Count();
    const Tovar* goods = stack >= 0               ? &catalogue[profile.itemProduct[stack]]
                         : next < missing.Count() ? missing[next]
                                                  : nullptr;
    flag->Get<FactionFlag>()->Show(goods, stack, Slot().GetEquippedTovar());
  }
}

// ---- one flag

void FactionFlag::Fields(FieldList& f) {
  f.Content("Icon", &FactionFlag::Icon);
  f.Content("Flown", &FactionFlag::Flown);
  f.Content("Empty", &FactionFlag::Empty);
  f.Content("Name", &FactionFlag::Name);
  f.Content("Friends", &FactionFlag::Friends);
  f.Content("Foes", &FactionFlag::Foes);
  f.Operation("Hoist", &FactionFlag::Hoist);
}

void FactionFlag::Show(const Tovar* goods, int from, const Tovar* flown) {
  constexpr int hated = -250;  // from there on a fort minds no flag
  constexpr float faded = 0.3f;
  constexpr Color friendly{0.561f, 0.859f, 0.431f, 1}, elsewhere{0.788f, 0.714f, 0.549f, 1};
  auto words = [](const std::string& key) { return V_Localization::GetTextLang(key); };
  stack = from;
  // Goods are compared by address, so both pointers must lead to the same catalogue entry.
  bool isOwned = stack >= 0, isFlown = isOwned && goods == flown, isOther = isOwned && !isFlown;
  ConfigPanel::SetIconTovar(goods, Icon, true);
  Flown->SetActive(isFlown);
  Empty->SetActive(!goods);
  // An unowned flag has stack -1; its button is switched off so that a press cannot send that on
  // to Equip.
  Get<Button>()->interactable = isOwned;
  Icon->color.a = Name->color.a = isOwned ? 1 : faded;
  Name->SetText(goods ? words(goods->_ID) : "");
  // Ownership is asked first because goods may be null for an empty place. The bound itself is not
  // hated: -250 still gives the ordinary text, -251 the other.
  bool isHated = isOwned && SavesManager::Fractions().fractionToPlayer[goods->_UnvrsalSysIndex] < hated;
  Friends->SetText(isFlown   ? words("faction_flown")
                   : isOther ? words(isHated ? "faction_ships_friends" : "faction_friends")
                   : goods   ? Showroom::WhereSold(*goods)
                             : "");
  Friends->color = isOwned ? friendly : elsewhere;
  // The warning names the faction whose flag would come down, so it needs another flag that is
  // flown now.
  Foes->Owner().SetActive(isOther && flown);
  if (isOther && flown) Foes->SetText(FillPlaceholder(words("faction_foes"), 0, words(flown->_ID)));
}

void FactionFlag::Hoist() { Owner().GetAbove<FactionChangeMobile>()->Hoist(stack); }
