#include "game/events/journal.h"

#include <iterator>

#include "engine/scene/fields.h"
#include "game/events/events.h"
#include "game/events/m_event_result_win.h"
#include "game/events/reward_in_message_box.h"
#include "game/outfit/config_panel.h"
#include "game/ui/hud/fight_bar_pickup_hider_ui.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/menu/v_menu.h"

static const ComponentClass<Journal> registered("Journal");

void Journal::Fields(FieldList& f) {
  f.Shared("hawk", &hawk);
  f.Shared("ram", &ram);
  f.Shared("spider", &spider);
  f.Shared("snake", &snake);
  f.Shared("rabbit", &rabbit);
  f.Content("Task", &Journal::Task);
  f.Content("Legend", &Journal::Legend);
  f.Content("Goods", &Journal::Goods);
  f.Content("Status", &Journal::Status);
  f.Content("Statistic", &Journal::Statistic);
  f.Operation("OpenPage", &Journal::OpenPage);
  f.Operation("Choose_Btn_Act", &Journal::Choose_Btn_Act);
}

void Journal::OpenPage(int page) {
  const Ref<Object>* pages[] = {&Task, &Legend, &Goods, &Status, &Statistic};
  for (int i = 0; i < static_cast<int>(std::size(pages)); ++i) (*pages[i])->SetActive(i == page);
}

void Journal::Close_Journal() {
  Object& window = *NEW_UI_aditional::singletne->UI_Journal;
  window.SetActive(false);
  ConfigPanel::PopBackActionMobile(window);
  ConfigPanel::Singleton->CloseScreens();
  V_Menu::MM_ResumeOrPause(false);
  FightBarPickupHiderUI::Show();
  // The captain may have chosen what the map shows him.
  Events::Singletone->NEW_DisablingEnablingEventsPoint();
  Events::Singletone->Refresh_small_icons();
}

void Journal::Choose_Btn_Act(int loca) {
  M_Event_ResultWin& page = *M_Event_ResultWin::singletone;
  const RewardInMessageBox& reward = page.Reward(loca);
  bool isPicked = page.SelectedTrophy() == loca;
  if (page.RequireChoose() && (!isPicked || !reward.Goods())) return page.SelectTrophy(loca);
  reward.ShowAdditionalTovarInformation();
}
