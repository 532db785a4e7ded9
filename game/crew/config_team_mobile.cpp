/*
 * Runs the crew window, whose ship and tavern pages lie side by side and slide. Requests to turn
 * the page come as flags in Team_managment_new, from drags and from the back action; all end in
 * TurnTo, which sets only the aim, while OnFrame moves the pages there. Changes in goods, gold or
 * language call Refresh, and OnLate rebuilds the title and both pages when isOutdated is set.
 */
#include "game/crew/config_team_mobile.h"

#include <algorithm>
#include <utility>

#include "engine/assets/picture.h"
#include "engine/base/text.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/ui_cursor.h"
#include "engine/scene/fields.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/v_input.h"
#include "game/core/v_delegate.h"
#include "game/core/v_math.h"
#include "game/core/whereabouts.h"
#include "game/crew/crew.h"
#include "game/crew/team_manage_ship_mobile.h"
#include "game/crew/team_manage_tavern_mobile.h"
#include "game/crew/team_managment_new.h"
#include "game/events/events.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/save/profile_news.h"
#include "game/save/save_data_profile.h"
#include "game/ui/help_content.h"
#include "game/ui/over_window.h"

static const ComponentClass<ConfigTeamMobile> registered("ConfigTeamMobile");

void ConfigTeamMobile::Fields(FieldList& f) {
  f.Shared("SetTabern", &Team_managment_new::SetTabern);
  f.Shared("SetShipOnly", &Team_managment_new::SetShipOnly);
  f.Content("Title", &ConfigTeamMobile::Title);
  f.Content("PayWhere", &ConfigTeamMobile::PayWhere);
  f.Content("Pages", &ConfigTeamMobile::Pages);
  f.Content("HelpData", &ConfigTeamMobile::HelpData);
  f.Content("teamManageShip", &ConfigTeamMobile::teamManageShip);
  f.Content("teamManageTavern", &ConfigTeamMobile::teamManageTavern);
  f.Content("AddSprite", &ConfigTeamMobile::AddSprite);
  f.Content("NoOfficerSprite", &ConfigTeamMobile::NoOfficerSprite);
}

void ConfigTeamMobile::OnCreated() {
  SingletonBehaviour::OnCreated();
  InGameEventManager::Subsribe(InGameEvents::OnItemsCountChanged,
                               Hears<&ConfigTeamMobile::OnItemsCountChanged>(this));
  ProfileNews::GoldCounted.Add(this, [this](int) { Refresh(); });
  V_Localization::LanguageChanged.Add(this, [this] { Refresh(); });
}

void ConfigTeamMobile::OnDestroyed() {
  // This undoes the subscription made in OnCreated; the two signals there were given an owner
  // instead.
  InGameEventManager::Unsubsribe(InGameEvents::OnItemsCountChanged,
                                 Hears<&ConfigTeamMobile::OnItemsCountChanged>(this));
}

void ConfigTeamMobile::OnLate() {
  // The mark is cleared before the work, so several changes in one frame cost one rebuild.
  if (!std::exchange(isOutdated, false)) return;
  Tell();
  teamManageShip->RefreshTeam();
  teamManageTavern->RefreshTavern();
  // When the last man ashore is gone, the tavern closes by itself.
  if (!Crew::HasMenAshore()) TurnTo(false);
}

void ConfigTeamMobile::Tell() const {
  int men = Team_managment_new::Recount(), berths = ConfigPanel::__TeamMAX;
  bool isWorkLeft = std::min(ConfigPanel::Efective_Parus, ConfigPanel::Efective_Case) < 1;
  // Too many men are always marked; too few only while either share is below 1. So 12 of 10 is
  // coloured, and 8 of 10 only if work is left.
  bool isWrong = men > berths || (men < berths && isWorkLeft);
  std::string count = isWrong ? "<color=#FF8A70>" + ToText(men) + "</color>" : ToText(men);
  Title->SetText(V_Localization::GetTextLang("team") + " " + count + "/" + ToText(berths));
  // There a lesson has its own buttons.
  PayWhere->SetActive(!Whereabouts::InLesson());
}

// ---- the two pages

void ConfigTeamMobile::OnEnabled() {
  ConfigPanel::CurrentHelpDataMobile = HelpData;
  // Requests left from before the window opened are dropped, or the first frame would turn the
  // page.
  Team_managment_new::SetTabern = Team_managment_new::SetShipOnly = isInTavern = false;
  Slide(0);
  Team_managment_new::Refresh();
  Refresh();
}

void ConfigTeamMobile::OnFrame() {
  // The request is used up even when nobody is ashore, so it cannot open the tavern later. If both
  // flags are set, the ship wins, being handled last.
  if (std::exchange(Team_managment_new::SetTabern, false) && Crew::HasMenAshore()) TurnTo(true);
  if (std::exchange(Team_managment_new::SetShipOnly, false)) TurnTo(false);
  float target = isInTavern ? 1 : 0, next = page;
  // Flow alone would only creep nearer; the even step of Fade brings it exactly to 0 or 1. A frame
  // of 0.02 s from 0 gives 0.1 by Flow and 0.2 after Fade. Real time keeps the pages moving while
  // the game is paused.
  V_math::Flow(next, target, 1, 2, true);
  V_math::Fade(next, target, 5, true);
  Slide(next);  // at its end too: the window may have another width by now
}

void ConfigTeamMobile::TurnTo(bool tavern) {
  // Without this check a repeated call would push or pop the back action twice.
  if (std::exchange(isInTavern, tavern) == tavern) return;
  Object& tavernPage = teamManageTavern->Owner();
  if (!tavern) {
    ConfigPanel::PopBackActionMobile(tavernPage);
    // Whoever leaves it goes on where he has opened it.
    UiCursor& cursor = *V_input::singletone->Gamepad_Cursor;
    if (cursor.Under() && cursor.Under()->IsBelow(tavernPage))
      cursor.StepOn(teamManageShip->tavernButton->Owner());
    return;
  }
  tavernPage.SetActive(true);
  ConfigPanel::PushBackActionMobile(tavernPage, {this, [this] { TurnTo(false); }});
}

void ConfigTeamMobile::Slide(float to) {
  constexpr float gap = 40;
  page = to;
  // At page 0.5 and a width of 1000 the strip stands 520 to the left.
  Pages->SetAnchoredPosition({-page * (Pages->Width() + gap), 0});
  // Both pages are active only during the slide, which is why `page` must reach its ends exactly.
  teamManageShip->Owner().SetActive(page < 1);
  teamManageTavern->Owner().SetActive(page > 0);
}

bool ConfigTeamMobile::StartsDrag(const Pointer& pointer) {
  return pointer.hasMoved && Crew::HasMenAshore() && !World::First<OverWindow>();
}

void ConfigTeamMobile::OnDragBegin(const Pointer& pointer) {
  // A drag to the left brings in the tavern, which lies to the right of the ship.
  TurnTo(pointer.position.x < pointer.pressedAt.x);
}

// ---- officers

List<OfficerData> ConfigTeamMobile::GetOfficersData(KOR_global::SlotType officerType) {
  const SaveDataProfile& profile = ConfigPanel::Profile();
  List<OfficerData> officers;
  for (int stack = 0, stacks = profile.StackCount(); stack < stacks; ++stack) {
    // An empty stack may have a negative product, so this must come before the catalogue is
    // indexed.
    if (profile.itemProduct[stack] < 0 || profile.itemCount[stack] < 1) continue;
    const Tovar& goods = TowarListLoad::singletone->Tovars[profile.itemProduct[stack]];
    // Only officers of the wanted type in the hold count. Each entry keeps a pointer into the
    // catalogue and a stack number, so the list is good only while both stay as they are.
    if (goods._Type == officerType && profile.itemWhere[stack] == SaveDataProfile::Hold)
      officers.push_back({&goods, stack, profile.allSlotsEqIndx.IndexOf(stack)});
  }
  return officers;
}
