#include "game/crew/config_team_mobile.h"

#include <utility>

#include "engine/assets/picture.h"
#include "engine/base/text.h"
#include "engine/scene/fields.h"
#include "game/catalogue/towar_list_load.h"
#include "game/crew/team_manage_ship_mobile.h"
#include "game/crew/team_manage_tavern_mobile.h"
#include "game/crew/team_managment_new.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/save/save_data_profile.h"
#include "game/ui/hud/new_ui_aditional.h"

static const ComponentClass<ConfigTeamMobile> registered("ConfigTeamMobile");

void ConfigTeamMobile::Fields(FieldList& f) {
  f.Content("teamManageShip", &ConfigTeamMobile::teamManageShip);
  f.Content("teamManageTavern", &ConfigTeamMobile::teamManageTavern);
  f.Content("AddSprite", &ConfigTeamMobile::AddSprite);
  f.Content("NoOfficerSprite", &ConfigTeamMobile::NoOfficerSprite);
}

void ConfigTeamMobile::OnCreated() {
  SingletonBehaviour::OnCreated();
  InGameEventManager::Subsribe(InGameEvents::OnItemsCountChanged,
                               Hears<&ConfigTeamMobile::OnItemsCountChanged>(this));
}

void ConfigTeamMobile::OnDestroyed() {
  InGameEventManager::Unsubsribe(InGameEvents::OnItemsCountChanged,
                                 Hears<&ConfigTeamMobile::OnItemsCountChanged>(this));
}

void ConfigTeamMobile::OnLate() {
  if (!std::exchange(isOutdated, false)) return;
  Tell();
  teamManageShip->RefreshTeam();
  teamManageTavern->RefreshTavern();
}

void ConfigTeamMobile::Tell() const {
  std::string name = V_Localization::GetTextLang("team");
  NEW_UI_aditional::singletne->SetTopTitleOnMobile(name + " " + ToText(Team_managment_new::Recount()) + "/" +
                                                   ToText(ConfigPanel::__TeamMAX));
}

List<OfficerData> ConfigTeamMobile::GetOfficersData(KOR_global::SlotType officerType) {
  const SaveDataProfile& profile = ConfigPanel::Profile();
  List<OfficerData> officers;
  for (int stack = 0, stacks = profile.StackCount(); stack < stacks; ++stack) {
    if (profile.itemProduct[stack] < 0 || profile.itemCount[stack] < 1) continue;
    const Tovar& goods = TowarListLoad::singletone->Tovars[profile.itemProduct[stack]];
    if (goods._Type == officerType && profile.itemWhere[stack] == SaveDataProfile::Hold)
      officers.push_back({&goods, stack, profile.allSlotsEqIndx.IndexOf(stack)});
  }
  return officers;
}
