/*
 * Sets up the outfitting panel and keeps it in step with the profile in use. That is either a
 * loaded one or one lent for a lesson, which is held in lent until a profile is loaded or the
 * panel goes. Both ways lead through TakeProfile, which drops what was noted for the former
 * profile and reads the bought slots again. What OnCreated subscribes to, OnDestroyed gives up.
 * The rest answers the help button and tells the captain when his gold falls short.
 */
#include "game/outfit/config_panel.h"

#include <utility>

#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/sound/sound.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/analytics.h"
#include "game/outfit/equip_slot_new.h"
#include "game/outfit/info_ship_params_mobile.h"
#include "game/save/saves_manager.h"
#include "game/store/purchaser.h"
#include "game/ui/alert.h"
#include "game/ui/goods_pictures.h"
#include "game/ui/help_content.h"
#include "game/ui/v_message.h"

static const ComponentClass<ConfigPanel, GoodsPictures> registered("ConfigPanel");

void ConfigPanel::Fields(FieldList& f) {
  // The base lists its own fields; without this call they would be missing for this component.
  GoodsPictures::Fields(f);
  // Shared is given the address of a static. Such values belong to no single panel and outlive it,
  // so whatever must not reach the next one has to be reset by hand, as OnDestroyed does.
  f.Shared("__SHIP_FROM_LIST", &__SHIP_FROM_LIST);
  f.Shared("WasShip", &WasShip);
  f.Shared("FlagIndex", &FlagIndex);
  f.Shared("FracIndex", &FracIndex);
  f.Shared("HerbIndex", &HerbIndex);
  f.Shared("CaseColorIndex", &CaseColorIndex);
  f.Shared("Decor_Index_Nose", &Decor_Index_Nose);
  f.Shared("Decor_Index_Bort", &Decor_Index_Bort);
  f.Shared("Decor_Index_Aura", &Decor_Index_Aura);
  f.Shared("Decor_Index_Watr", &Decor_Index_Watr);
  f.Shared("Decor_Index_Patch", &Decor_Index_Patch);
  f.Shared("__Speed", &__Speed);
  f.Shared("__Maneur", &__Maneur);
  f.Shared("__ParusOpening", &__ParusOpening);
  f.Shared("__TrumExtension", &__TrumExtension);
  f.Shared("__Mass", &__Mass);
  f.Shared("GRUZOPODJOMmul", &GRUZOPODJOMmul);
  f.Shared("__LootSearching", &__LootSearching);
  f.Shared("__Def_case", &__Def_case);
  f.Shared("__Def_pars", &__Def_pars);
  f.Shared("__Def_team", &__Def_team);
  f.Shared("__RepairCase", &__RepairCase);
  f.Shared("__RepairPars", &__RepairPars);
  f.Shared("__PrecissionOnUs", &__PrecissionOnUs);
  f.Shared("DamageAccumC", &DamageAccumC);
  f.Shared("DamageAccumP", &DamageAccumP);
  f.Shared("__CanonsShootCount", &__CanonsShootCount);
  f.Shared("__ReloadSpeed", &__ReloadSpeed);
  f.Shared("__distance_addon", &__distance_addon);
  f.Shared("__ShootZone_Precis", &__ShootZone_Precis);
  f.Shared("__ShootZone_PrecisTime", &__ShootZone_PrecisTime);
  f.Shared("__ShootZone_Wide", &__ShootZone_Wide);
  f.Shared("__Rotate_limit", &__Rotate_limit);
  f.Shared("__Rotate_speed", &__Rotate_speed);
  f.Shared("__AbordReload", &__AbordReload);
  f.Shared("__AbordDamage_min", &__AbordDamage_min);
  f.Shared("__AbordDamage_max", &__AbordDamage_max);
  f.Shared("__TeamMAX", &__TeamMAX);
  f.Shared("__TeamXP_case", &__TeamXP_case);
  f.Shared("__TeamXP_pars", &__TeamXP_pars);
  f.Shared("__ReqEffect_case", &__ReqEffect_case);
  f.Shared("__ReqEffect_pars", &__ReqEffect_pars);
  f.Shared("Efective_Case", &Efective_Case);
  f.Shared("Efective_Parus", &Efective_Parus);
  f.Shared("__ScanSpeed", &__ScanSpeed);
  f.Shared("__ScanPARAMS", &__ScanPARAMS);
  f.Shared("ScanParamCnt", &ScanParamCnt);
  f.Shared("__ArtefMagicMax", &__ArtefMagicMax);
  f.Shared("ActiveArtefacts", &ActiveArtefacts);
  f.Shared("ArtefactACTIVATION", &ArtefactACTIVATION);
  f.Shared("Artef_perk_EnCost", &Artef_perk_EnCost);
  f.Shared("Artef_perk_Power", &Artef_perk_Power);
  f.Shared("Artef_perk_Culldown", &Artef_perk_Culldown);
  f.Shared("needHireToAbordDeck", &needHireToAbordDeck);
  f.Shared("parsslt", &parsslt);
  f.Shared("caseslt", &caseslt);
  f.Shared("canonslt", &canonslt);
  f.Content("TowarListLoad_", &ConfigPanel::TowarListLoad_);
  f.Content("OpenedPerk", &ConfigPanel::OpenedPerk);
  f.Content("BuySound", &ConfigPanel::BuySound);
  f.Content("BackBtn", &ConfigPanel::BackBtn);
  f.Content("BackBtnMobile", &ConfigPanel::BackBtnMobile);
  // This one and the next may be left out of the scene, unlike the fields around them, so a user
  // of either has to reckon with null.
  f.Content("TownButtonsHelpData", &ConfigPanel::TownButtonsHelpData).Optional();
  f.Content("ShipControllingHelpData", &ConfigPanel::ShipControllingHelpData).Optional();
  f.Content("helpButtonMobile", &ConfigPanel::helpButtonMobile);
  f.Content("PiastrOutputMobile", &ConfigPanel::PiastrOutputMobile);
  f.Content("XpPointsCount", &ConfigPanel::XpPointsCount);
  f.Content("OffersOutput", &ConfigPanel::OffersOutput);
  f.Content("AvailableQwestsCounter", &ConfigPanel::AvailableQwestsCounter);
  f.Content("buttonsCONFIG", &ConfigPanel::buttonsCONFIG);
  f.Content("SelectorCONFIG", &ConfigPanel::SelectorCONFIG);
  f.Content("Info_ship_mobile", &ConfigPanel::Info_ship_mobile);
  f.Content("TotBufsBtns", &ConfigPanel::TotBufsBtns);
  f.Content("TotBufsIcons", &ConfigPanel::TotBufsIcons);
  f.Content("TotBufsTimers", &ConfigPanel::TotBufsTimers);
  f.Content("___info_SHIP_HP", &ConfigPanel::___info_SHIP_HP);
  f.Content("ConfigShipBtn_icon", &ConfigPanel::ConfigShipBtn_icon);
  f.Content("AvailableTeamProblems", &ConfigPanel::AvailableTeamProblems);
  f.Content("AvailableShipAsSlot", &ConfigPanel::AvailableShipAsSlot);
  // The lambda calls Call_BACK without arguments, and the plus turns it into a plain function
  // pointer, which works because it captures nothing.
  f.Operation(
      "Call_BACK", +[] { Call_BACK(); });
  f.Operation("HelpButtonMobileOnClick", &ConfigPanel::HelpButtonMobileOnClick);
  f.Operation("CallSettings", &ConfigPanel::CallSettings);
  f.Operation("Call_Trum_Store_Storage", &ConfigPanel::Call_Trum_Store_Storage);
  f.Operation("Call_TeamWindow", &ConfigPanel::Call_TeamWindow);
  f.Operation("CallHeroXP", &ConfigPanel::CallHeroXP);
  f.Operation("CallEquipment", &ConfigPanel::CallEquipment);
  f.Operation("CallDecor", &ConfigPanel::CallDecor);
  f.Operation("CallFactionChange", &ConfigPanel::CallFactionChange);
  f.Operation("RefreshBufs", &ConfigPanel::RefreshBufs);
  f.Operation("ClickBuf", &ConfigPanel::ClickBuf);
  f.Operation("Call_Exit", &ConfigPanel::Call_Exit);
  f.Operation("DropAllToStorage", &ConfigPanel::DropAllToStorage);
  f.Operation("DropAllToTrum", &ConfigPanel::DropAllToTrum);
}

static void OnItemsCounted(InGameEventValue goods) {
  // The event comes for other goods too, and its value is their _SysIndex. Just the experience
  // points are shown in this view.
  if (goods == TowarListLoad::XP_pointTowar->_SysIndex) ConfigPanel::Singleton->RefreshXpPointsView();
}

void ConfigPanel::OnCreated() {
  GoodsPictures::OnCreated();
  // Set before the subscriptions, because OnItemsCounted reaches the panel through it.
  Singleton = this;
  // The slots are gathered before a profile can be announced, since TakeProfile walks over them.
  CollectSlots();
  InGameEventManager::Subsribe(InGameEvents::OnItemsCountChanged, Hears<&OnItemsCounted>());
  SavesManager::Subscribe(Hears<&ConfigPanel::OnProfileLoaded>(this));
}

void ConfigPanel::OnDestroyed() {
  // Both calls must name the same function, and for the profile the same object, as in OnCreated.
  // Otherwise the subscription would not be found, and would call a panel that is gone.
  InGameEventManager::Unsubsribe(InGameEvents::OnItemsCountChanged, Hears<&OnItemsCounted>());
  SavesManager::Unsubscribe(Hears<&ConfigPanel::OnProfileLoaded>(this));
  // Gives up this panel's share in the lesson's profile, which is freed if nobody else holds it.
  lent = nullptr;
  // The catalogue and the ship go with the scene.
  __ArtefTovarLink = {};
  // A static keeps its value when the panel goes, so the next panel would start with the choice
  // made in this one.
  __SHIP_FROM_LIST = 0;
}

void ConfigPanel::SetSpecialProfile(std::shared_ptr<SaveDataProfile> ofLesson) {
  // Replaced before TakeProfile, which must already read the lesson's profile.
  lent = std::move(ofLesson);
  TakeProfile();
  // At once: no damage done to one ship may be noted as that of the other.
  CalculateShipParametrs(true, false);
}

void ConfigPanel::OnProfileLoaded(InGameEventValue) {
  // A loaded profile ends the lesson. The lent one has to go first, or TakeProfile would read the
  // slots from it again.
  lent = nullptr;
  TakeProfile();
}

void ConfigPanel::TakeProfile() {
  // This and the next two were noted under the former profile. They are cleared so that nothing
  // counts as already done for the new one.
  fittedShip = nullptr;
  WasShip = 0;
  bufsStay = 0;
  const List<bool>& bought = Profile().buyedPerkSlots;
  // Flags and slots are matched by position, so the order of AllSlots_New must be the one in which
  // the profile keeps its flags. The shorter list sets the limit: with 12 slots and 8 flags the
  // first 8 are set and the other 4 keep what they had.
  for (int i = 0; i < std::min(AllSlots_New.Count(), bought.Count()); ++i)
    AllSlots_New[i]->BuyedPerkSlot = bought[i];
}

static void ShowShopForMoney() {
  Analytics::EventShopOpen("Deficit");
  // The shop is not opened from here; that is left to whoever listens to GoldWanted.
  ConfigPanel::GoldWanted.Raise();
}

void ConfigPanel::NotEnoughtPiastrsMessage() {
  // Where nothing is sold for money there is no shop to lead him to, so he is told and not asked.
  if (!Purchaser::Charges()) {
    V_Message::ShowMessage("no_gold", "ok");
    return;
  }
  V_Message::ShowMessage("need_gold", "yes", "no", ShowShopForMoney);
}

void ConfigPanel::HelpButtonMobileOnClick() {
  // Null when the open view has no help, as ConfigCustomizeLooks sets it.
  if (!CurrentHelpDataMobile) return;
  V_Message::ShowHelpMessage(*CurrentHelpDataMobile);
  // The name of the object that carries the help tells one help from another. This runs at each
  // press that shows help; whether it is the first is not tested here.
  Analytics::EventHelpFirstTap(CurrentHelpDataMobile->Owner().Name());
}
