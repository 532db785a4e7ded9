/*
 * Leads the player through a list of tasks, of which one is current. TakeTask locks everything and
 * shows the page, if there is one; BeginTask then opens what the task needs, and QuestLogic
 * watches until its aim has come about, while Supply and Point keep him provided and guided.
 * During pages and rests isAtWork is false, which keeps QuestLogic idle. Behind the last task lies
 * the way back to the quay, and the reward.
 */
#include "game/tutorial/lesson_course.h"

#include <utility>

#include "engine/app/screen.h"
#include "engine/assets/picture.h"
#include "engine/base/text.h"
#include "engine/interface/control.h"
#include "engine/scene/routine.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/v_core.h"
#include "game/events/events.h"
#include "game/events/m_event_result_win.h"
#include "game/outfit/config_panel.h"
#include "game/save/save_data_profile.h"
#include "game/tutorial/goods_way.h"
#include "game/tutorial/town_screen.h"
#include "game/ui/highlight_interface.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/hud_panels.h"
#include "game/ui/task_window.h"

static const ComponentClass<LessonCourse, AbstractQuest> registered("LessonCourse");

void LessonCourse::Launch() {
  LockAll();
  // Built once per launch: whatever may change during the lesson has to be a function in its task,
  // not a value.
  tasks = Tasks();
  SetOut();
}

std::shared_ptr<SaveDataProfile> LessonCourse::Lend() {
  auto captain = std::make_shared<SaveDataProfile>();
  captain->CheckValues();
  captain->piastresAmount = 5000;
  ConfigPanel::Singleton->SetSpecialProfile(captain);
  captain->RefreshPiastresView();
  return captain;
}

void LessonCourse::Stow(const char* goods, int count) {
  ConfigPanel::Profile().AddTovarUNIVERSAL(TowarListLoad::singletone->GetTypeByID(goods), count,
                                           SaveDataProfile::Hold, false, true);
}

int LessonCourse::CountOf(const char* goods) {
  const SaveDataProfile& captain = ConfigPanel::Profile();
  // Only in a town is there a warehouse to count; at sea the hold is all.
  int ashore = Events::InTown ? captain.GetTowarCountUNIVERSAL(goods, Events::InTown_SAVEINDEX) : 0;
  return captain.GetTowarCountUNIVERSAL(goods, SaveDataProfile::Hold) + ashore;
}

void LessonCourse::Supply(const Task& task) {
  SaveDataProfile& captain = ConfigPanel::Profile();
  // Fills up to the sum and adds nothing beyond it: 20 becomes 50 if 50 is wanted, and 80 stays
  // 80.
  if (captain.piastresAmount < task.gold) {
    captain.piastresAmount = task.gold;
    captain.RefreshPiastresView();
  }
  // With 10 wanted, 4 in the hold and 3 ashore, 3 more are stowed. A surplus is left to him.
  for (auto [goods, count] : task.goods)
    if (int missing = count - CountOf(goods); missing > 0) Stow(goods, missing);
}

// ---- from one task to the next

void LessonCourse::LockAll() {
  Lock(Locked());
  SetActiveAllButtons(false);
}

void LessonCourse::TakeTask(int number) {
  current = number;
  isAtWork = false;
  // Forgotten together with the ring, so that Point sets it again even if the next task begins at
  // the same control.
  pointedAt = {};
  StopPointing();
  HudPanels::Instance->taskWindow->SetDefaultPosition();
  LockAll();
  // One past the last task. ReturnToQuay puts a kept captain back before it calls this; what his
  // profile gained any sooner would be overwritten.
  if (number == tasks.Count())
    return ReturnToQuay([this] {
      NoteSteps(StatesOfReturn());
      Reward();
    });
  const Task& task = tasks[number];
  if (!task.page) return BeginTask();
  // The page closes what lies below it, and needs the way back for that.
  bool wasThere = task.in && task.in->IsOpen();
  Ref<Object> list = wasThere ? GoodsWay::ToOpenList() : nullptr;
  SetInteractibleButton(btnBackMobile(), true);
  InformationPage page{.text = task.page};
  if (task.picture) page = {.extraTexts = {task.page}, .extraImages = {Assets::Load<Sprite>(task.picture)}};
  ShowInformationWindow(std::move(page), [this, wasThere, list] {
    const Task& begun = tasks[current];
    if (wasThere) begun.in->Open();
    BeginTask();
    // Spares him opening the list a second time, but only if the task would begin with that very
    // button.
    if (list && begun.next && begun.next() == list) list->Get<Button>()->Click();
  });
}

void LessonCourse::BeginTask() {
  const Task& task = tasks[current];
  // Starts from the full set each time, so nothing that an earlier task freed stays open.
  Locks wanted = Locked();
  for (bool Locks::*lock : task.free) wanted.*lock = false;
  // Whoever leaves a screen is led back to it.
  if (task.in) wanted.isDisabledBackButton = false;
  Lock(wanted);
  SetInteractibleButton(btnBackMobile(), task.in);
  // At the quay the helm would only be in the way.
  NEW_UI_aditional::singletne->hideFight_Controll = Events::InTown;
  TaskWindow& panel = *HudPanels::Instance->taskWindow;
  Events::InTown ? panel.SetSizeInTown() : panel.SetSizeInTheSea();
  for (auto button : task.buttons) SetInteractibleButton(button(), true);
  Supply(task);
  if (task.begin) task.begin();
  // Last, so that QuestLogic does not judge a task before its supplies and its beginning are in
  // place.
  isAtWork = true;
}

void LessonCourse::QuestLogic() {
  if (!isAtWork) return;
  int number = current;
  const Task& task = tasks[number];
  // Looked at anew each time, so time is halted again if something else has set it going.
  if (task.stopsTime && V_Core::UserSlowMo != 0) V_Core::SetSlowMo(0);
  if (task.meanwhile) task.meanwhile();
  // That may have sent him back to an earlier one.
  if (!isAtWork || current != number) return;
  // Without until, an open screen is enough; without a screen either, the task is done at the
  // first look, which suits one that is only to be read.
  bool isDone = task.until ? task.until() : !task.in || task.in->IsOpen();
  if (isDone) return CompleteTask();
  Supply(task);
  Point();
}

void LessonCourse::CompleteTask() {
  const Task& task = tasks[current];
  NoteSteps(task.states);
  // Before the rest, which is counted in seconds of the game.
  if (task.stopsTime) V_Core::SetSlowMo(1);
  if (task.rest == 0) return TakeTask(current + 1);
  // Otherwise QuestLogic would find the same task done again during the rest and complete it once
  // more.
  isAtWork = false;
  StopPointing();
  if (task.seen) Explain(task.seen);
  Start(Rest(task.rest));
}

void LessonCourse::NoteSteps(std::string_view states) const {
  if (states.empty()) return;
  for (std::string_view state : Split(states, ' ')) NoteStep(state);
}

Routine LessonCourse::Rest(float seconds) {
  co_await GameSeconds(seconds);
  TakeTask(current + 1);
}

// The task names no screen of its own in the field in, or Point would lead him back into the one
// that he is to leave. The screen is held by reference and must outlive the course.
LessonCourse::Task LessonCourse::LeaveScreen(std::string_view states, const TownScreen& screen) {
  return {.states = states,
          .words = "t_quest_leave_screen",
          .next = TownScreen::WayBack,
          .free = {&Locks::isDisabledBackButton},
          .buttons = {btnBackMobile},
          .until = [&screen] { return !screen.IsOpen(); }};
}

// ---- what is to be pressed

// Towards the middle of the screen. In windows what belongs to a button stands above it, at sea the helm
// below.
static PositionAnchor CornerOf(const Object& control) {
  using enum PositionAnchor;
  // On a screen 1920 wide the middle is 960: a control at 1500 gets the panel at a left corner,
  // one at 300 at a right corner.
  bool isAtRight = UiRect::Of(control)->PixelArea().Center().x > Screen::Size().x / 2;
  if (Events::InTown) return isAtRight ? LeftBottomCorner : RightBottomCorner;
  return isAtRight ? LeftTopCorner : RightTopCorner;
}

// At sea the middle belongs to the enemy.
static void PlacePanel(const Ref<Object>& next) {
  const HudPanels& hud = *HudPanels::Instance;
  if (next) return hud.taskWindow->SetNewPosition(next, CornerOf(*next));
  if (Events::InTown) return hud.taskWindow->SetDefaultPosition();
  hud.taskWindow->SetNewPosition(hud.skipTutBtn, PositionAnchor::LeftBottomCorner);
}

void LessonCourse::Point() {
  const Task& task = tasks[current];
  bool isAstray = task.in && !task.in->IsOpen();
  // While he is astray the task's own next is not asked, so it may count on its screen being open.
  Ref<Object> next = isAstray ? Ref<Object>(task.in->way()->Owner()) : task.next ? task.next() : nullptr;
  int count = task.count ? task.count() : 0;
  const HudPanels& hud = *HudPanels::Instance;
  if (next != pointedAt) {
    hud.highlightInterface->Set(static_cast<bool>(next), next);
    // LockAll has switched the buttons off, so the one in the ring must be made usable by itself.
    if (Ref<Control> wanted = hud.highlightInterface->Wanted()) wanted->interactable = true;
  }
  // The words are set again only when the panel was hidden or the count has changed, as from 2 to
  // 3.
  bool isTold = hud.taskWindow->Owner().IsActive() && count == counted;
  if (task.words && !isTold) hud.taskWindow->SetCurrentTask(task.words, {ToText(count)});
  if (next != pointedAt || !isTold) PlacePanel(next);
  pointedAt = next;
  counted = count;
}
