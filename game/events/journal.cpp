/*
 * Opens, switches and closes the captain's book, and handles touches on a story's rewards. The
 * open page isn't kept in a field: it is the page object that is active, and JournalSpread reads
 * the subject back from that. OpenTask and TurnToNews go through the spread's OpenSubject, which
 * sets the bookmark and then calls OpenPage.
 */
#include "game/events/journal.h"

#include "engine/scene/fields.h"
#include "game/core/menu_state.h"
#include "game/core/save_game.h"
#include "game/events/events.h"
#include "game/events/journal_spread.h"
#include "game/events/journal_tasks.h"
#include "game/events/m_event_result_win.h"
#include "game/events/reward_in_message_box.h"
#include "game/save/saves_manager.h"
#include "game/ui/back_stack.h"
#include "game/ui/fight_bar_pickup_hider_ui.h"
#include "game/ui/help_content.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/open_screens.h"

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
  f.Content("HelpData", &Journal::HelpData);
  f.Operation("OpenPage", &Journal::OpenPage);
  f.Operation("Choose_Btn_Act", &Journal::Choose_Btn_Act);
}

void Journal::OpenPage(int subject) {
  JournalSpread& spread = *Task->GetAbove<JournalSpread>();
  // The old page still has to be active here, for Subject() finds it by that. From subject 3 to 1
  // the leaf goes by -1, from 1 to 3 by 1.
  spread.TurnLeaf(subject < spread.Subject() ? -1 : 1);
  int i = 0;
  for (const Ref<Object>& page : {Task, Legend, Goods, Status, Statistic}) page->SetActive(i++ == subject);
}

void Journal::TurnToNews() const {
  const Events& events = *Events::Singletone;
  bool hasTask = events.NewTask_journ_btn->IsActive(), hasLegend = events.NewLegend_journ_btn->IsActive();
  // With both marks lit or neither, the book stays at the subject it had.
  if (hasTask != hasLegend) Task->GetAbove<JournalSpread>()->OpenSubject(hasTask ? 0 : 1);
}

void Journal::OpenTask(const std::shared_ptr<NewEvent>& quest) {
  NEW_UI_aditional::singletne->Call_Journal();
  Task->GetAbove<JournalSpread>()->OpenSubject(0);
  Task->Get<JournalTasks>()->OpenAt(quest);
}

void Journal::Close_Journal() {
  Object& window = *NEW_UI_aditional::singletne->UI_Journal;
  BackStack::Take(window);
  window.SetActive(false);
  FightBarPickupHiderUI::Show();
  MenuState::MM_ResumeOrPause(false);
  // With whatever lay over it.
  OpenScreens::Call_BACK_All();
  SaveGame();
  // The captain may have chosen what the chart shows him.
  Events::Singletone->Refresh_small_icons();
  // Last, for it may open the next page of a story.
  Events::Singletone->NEW_DisablingEnablingEventsPoint();
}

void Journal::Choose_Btn_Act(int loca) {
  M_Event_ResultWin& page = *M_Event_ResultWin::singletone;
  const RewardInMessageBox& reward = page.Reward(loca);
  bool isPicked = page.SelectedTrophy() == loca;
  // While a choice is open, goods are picked by the first touch and explained by the second; gold
  // is just picked again.
  if (page.RequireChoose() && (!isPicked || !reward.Goods())) return page.SelectTrophy(loca);
  // Of gold there is nothing to tell.
  reward.Goods() ? reward.ShowAdditionalTovarInformation() : page.PageOnPointerClick();
}

// Writes into the one captainsStyle, so hawk, ram and the other references show the new values at
// once.
void Journal::Recalc_Reputation() { captainsStyle = FightingStyle::Of(SavesManager::Statictics()); }
