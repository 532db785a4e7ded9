#include "game/outfit/config_panel.h"

#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/catalogue/towar_list_load.h"
#include "game/outfit/equip_slot_new.h"
#include "game/save/saves_manager.h"
#include "game/ui/v_message.h"

static const ComponentClass<ConfigPanel> registered("ConfigPanel");

void ConfigPanel::Fields(FieldList& f) {
  f.Shared("FlagIndex", &FlagIndex);
  f.Shared("FracIndex", &FracIndex);
  f.Shared("HerbIndex", &HerbIndex);
  f.Shared("__Speed", &__Speed);
  f.Shared("__Maneur", &__Maneur);
  f.Shared("__ParusOpening", &__ParusOpening);
  f.Shared("__Def_case", &__Def_case);
  f.Shared("__Def_pars", &__Def_pars);
  f.Shared("__Def_team", &__Def_team);
  f.Shared("__RepairCase", &__RepairCase);
  f.Shared("__RepairPars", &__RepairPars);
  f.Shared("__CanonsShootCount", &__CanonsShootCount);
  f.Shared("__ReloadSpeed", &__ReloadSpeed);
  f.Shared("__PrecissionOnUs", &__PrecissionOnUs);
  f.Shared("__LootSearching", &__LootSearching);
  f.Shared("__ArtefMagicMax", &__ArtefMagicMax);
  f.Shared("Efective_Case", &Efective_Case);
  f.Shared("Efective_Parus", &Efective_Parus);
  f.Shared("GRUZOPODJOMmul", &GRUZOPODJOMmul);
  f.Shared("DamageAccumC", &DamageAccumC);
  f.Shared("DamageAccumP", &DamageAccumP);
  f.Shared("ArtefactACTIVATION", &ArtefactACTIVATION);
  f.Shared("Artef_perk_EnCost", &Artef_perk_EnCost);
  f.Shared("Artef_perk_Power", &Artef_perk_Power);
  f.Shared("Artef_perk_Culldown", &Artef_perk_Culldown);
  f.Content("TowarListLoad_", &ConfigPanel::TowarListLoad_);
  f.Content("PiastrOutputMobile", &ConfigPanel::PiastrOutputMobile);
  f.Content("OffersOutput", &ConfigPanel::OffersOutput);
  f.Content("AvailableQwestsCounter", &ConfigPanel::AvailableQwestsCounter);
  f.Content("SelectorCONFIG", &ConfigPanel::SelectorCONFIG);
}

void ConfigPanel::OnCreated() {
  Singleton = this;
  MakeSlots();
  SavesManager::Subscribe(Hears<&ConfigPanel::OnProfileLoaded>(this));
}

void ConfigPanel::OnDestroyed() { SavesManager::Unsubscribe(Hears<&ConfigPanel::OnProfileLoaded>(this)); }

void ConfigPanel::OnProfileLoaded(InGameEventValue) {
  const List<bool>& bought = SavesManager::Profile()->buyedPerkSlots;
  for (int i = 0; i < std::min(AllSlots_New.Count(), bought.Count()); ++i)
    AllSlots_New[i]->BuyedPerkSlot = bought[i];
}

void ConfigPanel::NotEnoughtPiastrsMessage() { V_Message::ShowMessage("no_gold", "ok"); }
