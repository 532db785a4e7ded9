/*
 * Lists the captain's tasks on one sheet and tells of the chosen one on the other. Enabling the
 * page puts the whole list in order and settles which task to begin with; Write then fills the
 * lines of one page from a given index, and Choose tells of one of them. The whole list is in
 * `listed`, the lines of the open page in `tasks`, and `chosen` counts only within the latter.
 * `chosenQuest` remembers the quest itself, so it is found again when the page or the order
 * changes.
 */
#include "game/events/journal_tasks.h"

#include <functional>
#include <ranges>
#include <utility>

#include "engine/assets/picture.h"
#include "engine/base/culture.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/interface/scroll_view.h"
#include "engine/interface/toggle.h"
#include "engine/scene/fields.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/extensions.h"
#include "game/events/events.h"
#include "game/events/fight_offer.h"
#include "game/events/harbour_terms.h"
#include "game/events/journal.h"
#include "game/events/journal_line.h"
#include "game/events/journal_spread.h"
#include "game/events/landings.h"
#include "game/events/new_event.h"
#include "game/events/our_town.h"
#include "game/events/page_rewards.h"
#include "game/events/pirate_animation.h"
#include "game/loc/named_value.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/town/home.h"
#include "game/ui/skulls.h"
#include "game/ui/v_notify.h"

static const ComponentClass<JournalTasks, JournalPage> registered("JournalTasks");

void JournalTasks::Fields(FieldList& f) {
  // A static Fields hides that of the base and does not call it by itself, so without this line
  // the base's own fields would be left out.
  JournalPage::Fields(f);
  f.Content("Task_List", &JournalTasks::Task_List);
  f.Content("Seas", &JournalTasks::Seas);
  f.Content("Lines", &JournalTasks::Lines);
  f.Content("Task_describe", &JournalTasks::Task_describe);
  f.Content("Nothing", &JournalTasks::Nothing);
  f.Content("Drawing", &JournalTasks::Drawing);
  f.Content("Name", &JournalTasks::Name);
  f.Content("Way", &JournalTasks::Way);
  f.Content("OldNotes", &JournalTasks::OldNotes);
  f.Content("NewestNote", &JournalTasks::NewestNote);
  f.Content("Pay", &JournalTasks::Pay);
  f.Content("DaysLeft", &JournalTasks::DaysLeft);
  f.Content("Danger", &JournalTasks::Danger);
  f.Content("Fold", &JournalTasks::Fold);
  f.Content("Face", &JournalTasks::Face);
  f.Content("Seal", &JournalTasks::Seal);
  f.Content("Notes", &JournalTasks::Notes);
  f.Content("ShowOnChart", &JournalTasks::ShowOnChart);
  f.Content("NoPlace", &JournalTasks::NoPlace);
  f.Content("Task_show_on_map", &JournalTasks::Task_show_on_map);
  f.Operation("Choose", &JournalTasks::Choose);
  f.Operation("ShowQuestOnMap", &JournalTasks::ShowQuestOnMap);
  f.Operation("OnTaskShowOnMapValueChanged", &JournalTasks::OnTaskShowOnMapValueChanged);
  f.Operation("OnTaskShowOnMapLine", &JournalTasks::OnTaskShowOnMapLine);
}

// At what is new, else where he has closed it, unless that is done, or too hard for him while something else
// is not; but tasks of another sea are no beginning. Whoever has only looked at another subject comes back to
// his page.
void JournalTasks::OnEnabled() {
  // This comes first, since all the choices below read `listed` and `nearest`.
  PutInOrder();
  const int closed = Owner().GetAbove<JournalSpread>()->TimesClosed();
  // The new count is stored in the same step as it is compared, before any of the returns below.
  // The stored count starts at -1, so the first look is one of a book opened anew; with 2 stored
  // and 2 counted he has only been at another subject.
  const bool isOpenedAnew = std::exchange(timesClosed, closed) != closed;
  if (JournalRules::Script news = Newest()) return OpenAt(news);
  const std::shared_ptr<NewEvent> last = chosenQuest.lock();
  auto before = std::ranges::find(listed, last, &Listed::Quest);
  const bool isTooHard = before != listed.end() && before->task.IsTooHard();
  // The nearest task takes over in three cases: no quest is remembered or it is gone, the
  // remembered one is no longer enabled, or it is too hard while the nearest is not.
  const bool leadsOn = nearest && (!last || last->ENABLE != 1 || (isTooHard && !nearest->isTooHard));
  if (leadsOn) return OpenAt(nearest->quest);
  if (!isOpenedAnew) return Refresh();
  before != listed.end() && !before->sea ? OpenAt(last) : OpenFirst();
}

// ---- the list

// What no faction asks of him bears the seal of the sea.
static void ShowSeal(Image& seal, const NewEvent& quest) {
  // Faction 0 is a real one, hence the test for 0 and above: 0 loads "seals/0", a negative number
  // "seals/sea".
  int faction = JournalRules::FactionOf(quest);
  seal.SetSprite(Assets::Load<Sprite>("seals/" + (faction >= 0 ? ToText(faction) : "sea")));
}

// Legends that go on, where somebody has a task for him, and the next ship that he could save up for.
static std::string WhatToGoFor() {
  constexpr int most = 3;
  std::string text = V_Localization::GetTextLines({"journal_no_tasks"}), legends, names;
  // All legends that fit are named, whereas of the harbours with work only the first three are.
  for (const JournalRules::Script& event : Events::NewEventsList())
    if (event->ENABLE == 1 && JournalRules::IsHeard(*event))
      Culture::device.AddToList(legends, V_Localization::GetTextLang(event->NAME));
  if (!legends.empty())
    text += "\n\n" + FillPlaceholder(V_Localization::GetTextLang("journal_open_legends"), 0, legends);
  auto nameOf = [](const Goal& harbour) { return V_Localization::GetTextLang(harbour.host->NAME); };
  for (const Goal& harbour : Prospects::Work() | std::views::take(most))
    Culture::device.AddToList(names, nameOf(harbour));
  if (!names.empty())
    text += "\n\n" + FillPlaceholder(V_Localization::GetTextLang("journal_work_at"), 0, names);
  // The placeholders are filled one after the other, each in the result of the last: 0 is the
  // ship, 1 its price, 2 the harbour that has it.
  if (auto next = Prospects::NextShip()) {
    std::string line = V_Localization::GetTextLang("journal_next_ship");
    line = FillPlaceholder(line, 0, V_Localization::GetTextLang(next->goods->_ID));
    line = FillPlaceholder(line, 1, Int32Extensions::ToStringWithThousands(next->price));
    text += "\n\n" + FillPlaceholder(line, 2, nameOf(next->harbour));
  }
  std::string home = Home::News();
  return text + (home.empty() ? "" : "\n\n" + home);
}

// His own town goes through the list as a task like others and is known by the ID of its script
// alone. Whatever does not suit it, such as marks on the chart, asks here first.
static bool IsHome(const JournalRules::Task& task) { return task.Quest().ID == OurTown::Id; }

void JournalTasks::PutInOrder() {
  const int present = SavesManager::Profile()->map.currentMapNumber;
  auto add = [&](const JournalRules::Task& task, int sea) {
    // The present sea is stored as none, and an empty optional sorts before any number. With 2 as
    // the present sea, tasks on 2, 1, 2, 3 are stored as none, 1, none, 3, and the last sort makes
    // of them none, none, 1, 3.
    listed.push_back({task, sea == present ? std::nullopt : std::optional(sea)});
  };
  nearest = Prospects::NearestTask();
  listed.clear();
  List<JournalRules::Task> all = JournalRules::TasksAmong(Events::NewEventsList());
  // Highest NotedAs first. Tasks with the same number keep the order in which the events are
  // listed.
  std::ranges::stable_sort(all, std::greater(),
                           [](const JournalRules::Task& task) { return task.Quest().NotedAs; });
  for (const JournalRules::Task& task : all) {
    // A task without any goal counts as one of the present sea, so it stands among the first.
    // Otherwise its first goal decides.
    const List<Goal> goals = GoalsOfStory(task.Quest());
    add(task, goals.empty() ? present : goals[0].sea);
  }
  // With no other task the list stays empty, and Nothing is shown instead; its text from
  // WhatToGoFor ends with the same news of home.
  if (!all.empty() && !Home::News().empty()) {
    // The town is added last. If it may grow, the rotation brings it to the front, A B H becoming
    // H A B, and the sort by sea then leaves it first among those of its own sea.
    add({{Home::Town()}}, Home::Town()->SCR[0].param_int[0]);
    // Else he would have to turn the pages to hear of it.
    if (OurTown::MayGrow()) std::ranges::rotate(listed, listed.end() - 1);
  }
  // This sort has to be stable, or the order by NotedAs and the place of the town within each sea
  // would be lost.
  std::ranges::stable_sort(listed, {}, &Listed::sea);
}

JournalRules::Script JournalTasks::Newest() const {
  List<JournalRules::Task> all;
  for (const Listed& one : listed) all.push_back(one.task);
  // The iterator points into the local list, so the script itself is handed out by value before
  // that list goes.
  const auto newest = JournalRules::NewestAmong(all);
  return newest == all.end() ? nullptr : newest->parts.front();
}

// The name of another sea stands above the first of its tasks on each page.
void JournalTasks::ShowSeas(int first) const {
  for (const Ref<Label>& name : Seas) name->Owner().SetActive(false);
  // Starting from none, tasks of the present sea get no heading, while a page that begins on
  // another sea gets one at once. Seas of none, none, 3, 3, 1 put headings above the third and
  // fifth line. As none sorts first, each change leads to a real number, which the dereference
  // below relies on. Seas needs a label for every change that a page can hold.
  std::optional<int> above;
  auto next = Seas.begin();
  for (int line = 0; line < tasks.Count(); ++line) {
    const Listed& one = listed[first + line];
    if (one.sea == std::exchange(above, one.sea)) continue;
    Object& name = (*next)->Owner();
    (*next++)->SetText(V_Localization::GetTextLang("mapname_" + ToText(*one.sea)));
    name.SetActive(true);
    // The heading goes to the end first, so that it no longer counts among those before the line.
    // From place 1 straight to a line at 4, it would leave a gap, the line would slip to 3, and
    // the heading would land behind it. From the end, it takes place 3 and pushes the line down.
    name.SetSiblingIndex(name.Parent()->ChildCount() - 1);
    name.SetSiblingIndex(Task_List[line]->Owner().SiblingIndex());
  }
}

int JournalTasks::Write(int first) {
  tasks.clear();
  // With 8 tasks listed and 6 lines to a page, a first of 6 gives the last two; taking stops at
  // the end of the list.
  for (const Listed& one : listed | std::views::drop(first) | std::views::take(lines))
    tasks.push_back(one.task);
  // This runs over all the lines of the sheet, not only the tasks, so that lines left over from a
  // fuller page are hidden.
  for (int line = 0; line < Task_List.Count(); ++line) ShowLine(line);
  ShowSeas(first);

  Task_describe->SetActive(!tasks.empty());
  Nothing->SetActive(listed.empty());
  Drawing->SetActive(!tasks.empty() && tasks.Count() < lines);
  if (listed.empty()) Nothing->GetBelow<Label>(Among::All)->SetText(TextFormatting::InInk(WhatToGoFor()));
  // What is returned is the length of the whole list, not of this page. An empty page leaves the
  // chosen quest as it was.
  if (tasks.empty()) return listed.Count();
  // The one of before, else what is new.
  auto was =
      std::ranges::find(tasks, chosenQuest.lock(), [](const auto& task) { return task.parts.front(); });
  if (was == tasks.end()) was = std::ranges::find_if(tasks, &JournalRules::Task::IsNew);
  if (was == tasks.end())
    was = std::ranges::find_if(tasks, [this](const auto& task) { return IsNearest(task); });
  int line = was == tasks.end() ? 0 : static_cast<int>(was - tasks.begin());
  // The mark is moved silently because Choose is called directly below.
  Lines->ChooseSilently(static_cast<float>(line));
  Choose(line);
  return listed.Count();
}

void JournalTasks::ShowLine(int number) const {
  // The number may lie behind the last task. Such a line is only switched off, and the return
  // keeps `tasks` from being read past its end.
  JournalLine& line = *Task_List[number];
  line.Owner().SetActive(number < tasks.Count());
  if (number >= tasks.Count()) return;
  const JournalRules::Task& task = tasks[number];
  const NewEvent& quest = task.Quest();
  line.Title->SetText(IsHome(task) ? Home::Title() : V_Localization::GetTextLang(quest.NAME));
  line.New->SetActive(task.IsNew());
  // New outranks the other marks: Nearest and Rests wait until the task has been read, and then
  // may both be shown.
  line.Nearest->SetActive(IsNearest(task) && !task.IsNew());
  line.Rests->SetActive(!IsHome(task) && task.RestingPlace() && !task.IsNew());
  line.ShowsOnMap->Owner().SetActive(!IsHome(task));
  line.ShowsOnMap->SetOnSilently(quest.ShowOnMap);
  ShowSeal(*line.Seal, quest);
}

// ---- one of them

void JournalTasks::Choose(int line) {
  // A number without a task changes nothing, neither the choice nor what is told.
  if (line < 0 || line >= tasks.Count()) return;
  chosen = line;
  chosenQuest = tasks[line].parts.front();
  // Every part is marked as read before the line is drawn again, so ShowLine asks IsNew afresh and
  // the other marks can take their place.
  for (const JournalRules::Script& part : tasks[line].parts) Events::Singletone->MarkAsRead(*part);
  ShowLine(line);
  IsHome(tasks[line]) ? TellOfHome() : Tell(tasks[line]);
}

bool JournalTasks::IsNearest(const JournalRules::Task& task) const {
  // Tasks are compared by the pointer to their first part, the same one by which OpenAt and Write
  // find them.
  return nearest && nearest->quest == task.parts.front();
}

// Its face is that of whoever receives him there.
void JournalTasks::TellOfHome() const {
  Name->SetText(Home::Title());
  Face->SetSprite(PirateAnimation::FaceOf(std::string(OurTown::Id)));
  ShowSeal(*Seal, *Home::Town());
  ShowOnChart->SetActive(static_cast<bool>(Journal::FindHarbour(*Home::Town())));
  NewestNote->SetText(TextFormatting::InInk(Home::News()));
  // Whatever is hidden here Tell switches on again by its own conditions, so going from the town
  // to a task needs no clearing up.
  for (const Component* other : std::initializer_list<const Component*>{
           Way.Get(), Danger.Get(), OldNotes.Get(), Pay.Get(), DaysLeft.Get(), Task_show_on_map.Get()})
    other->Owner().SetActive(false);
  for (const Ref<Object>& other : {Fold, NoPlace}) other->SetActive(false);
  Notes->Content()->RebuildNow();
  Notes->SetVerticalPosition(0);
}

// No other page may be written on the way: what is told there is read.
void JournalTasks::OpenAt(const std::shared_ptr<NewEvent>& quest) {
  // The quest is remembered before the page opens, because Write looks for it to choose its line.
  // If it is not listed, the first page opens and Write falls back on a new task, the nearest, or
  // its first line.
  chosenQuest = quest;
  auto found = std::ranges::find(listed, quest, &Listed::Quest);
  OpenWith(found == listed.end() ? 0 : static_cast<int>(found - listed.begin()));
}

static std::string NameOf(const PageReward& reward) {
  std::string count = Int32Extensions::ToStringWithThousands(reward.count);
  // A negative index of goods stands for gold.
  if (reward.tovarIndex < 0)
    return FillPlaceholder(V_Localization::GetTextLang("journal_pay_gold"), 0, count);
  return count + " × " +
         V_Localization::GetTextLang(TowarListLoad::singletone->Tovars[reward.tovarIndex]._ID);
}

static std::string PayOf(const JournalRules::Task& task) {
  std::string pay;
  // Rewards with a count of 0 or less are left out. If none remains the text is empty, and Tell
  // hides the label.
  for (const CMD* step : task.Pay())
    if (PageReward reward = DrawReward(*step); reward.count > 0)
      Culture::device.AddToList(pay, NameOf(reward));
  return pay.empty() ? pay : FillPlaceholder(V_Localization::GetTextLang("journal_pay"), 0, pay);
}

// A harbour that would not let him in, and what changes its mind.
static std::string BarrierBefore(const List<Goal>& goals) {
  if (goals.empty()) return {};
  // Only the first goal is looked at. In a step of type Town, param_int[1] is the faction, whose
  // terms decide whether he is let in.
  const CMD& harbour = goals[0].host->SCR[0];
  if (harbour.type != CommandTypes::Town || HarbourTerms::IsOpenTo(harbour.param_int[1])) return {};
  return "<color=#B02A20>" + V_Localization::GetTextLang(goals[0].host->NAME) + " · " +
         V_Localization::GetTextLang("town_closed") + "\n" + HarbourTerms::Fee() + "</color>";
}

// What he lacks is told of every task, and the sea of those that lie on another one.
std::string JournalTasks::WayTo(const JournalRules::Task& task, const List<Goal>& goals) const {
  // The first reason that fits wins: goods that he needs, then another sea, then the mark of the
  // nearest. A task that is far away must have a goal, since its sea is read from goals[0].
  if (!goals.empty() && goals[0].goods >= 0) return Prospects::WhyThere(goals[0]);
  if (task.IsFarAway()) return V_Localization::GetTextLang("mapname_" + ToText(goals[0].sea));
  if (!IsNearest(task)) return {};
  return FillPlaceholder(V_Localization::GetTextLang("journal_nearest"), 0,
                         Prospects::WhereIs(nearest->goal));
}

void JournalTasks::Tell(const JournalRules::Task& task) const {
  const NewEvent& quest = task.Quest();
  Name->SetText(V_Localization::GetTextLang(quest.NAME));
  Face->SetSprite(PirateAnimation::FaceOf(quest.ID));
  ShowSeal(*Seal, quest);
  // TellOfHome hides this toggle, so it has to be switched on here for every task.
  Task_show_on_map->Owner().SetActive(true);
  Task_show_on_map->SetOnSilently(quest.ShowOnMap);
  const List<Goal> goals = GoalsOfStory(quest);
  std::string way = WayTo(task, goals);
  if (std::string barrier = BarrierBefore(goals); !barrier.empty())
    way += (way.empty() ? "" : "\n") + barrier;
  Way->Owner().SetActive(!way.empty());
  Way->SetText(way);
  const CMD* fight = task.NextFight();
  Danger->Owner().SetActive(fight);
  if (fight) Danger->Light(FightOffer::DangerOf(*fight));
  bool hasPlace = static_cast<bool>(Journal::FindHighLightComponent(quest));
  ShowOnChart->SetActive(hasPlace);
  NoPlace->SetActive(!hasPlace);

  // The last note is the newest, and a task must have at least one. Of notes a, b, c the newest
  // label gets c, and a and b are joined with an empty line between them.
  List<std::string> notes = task.Notes();
  std::string newest = V_Localization::GetTextLines({notes.back()});
  if (JournalRules::HasToBoard(*task.parts.back()))
    newest += "\n\n" + V_Localization::GetTextLines({"journal_how_to_board"});
  NewestNote->SetText(TextFormatting::InInk(newest));
  notes.pop_back();
  std::string old;
  for (const std::string& note : notes)
    old += (old.empty() ? "" : "\n\n") + V_Localization::GetTextLines({note});
  // Only the newest note goes through InInk. Here the braces are cut out and the words between
  // them stay, "{gold}" becoming "gold".
  OldNotes->SetText(ReplaceAll(ReplaceAll(old, "{", ""), "}", ""));
  OldNotes->Owner().SetActive(!old.empty());
  Fold->SetActive(!old.empty());

  std::string pay = PayOf(task);
  Pay->Owner().SetActive(!pay.empty());
  Pay->SetText(pay);

  const CMD* resting = task.RestingPlace();
  // A place that rests goes before the days that remain: if both apply, only the reason to wait is
  // told.
  DaysLeft->Owner().SetActive(resting || quest.DaysTo_Block > 0);
  DaysLeft->SetText(resting
                        ? Landings::WhyToWait(*resting)
                        : NamedValue(V_Localization::GetTextLang("days_remain"), ToText(quest.DaysTo_Block)));
  // The layout is rebuilt before scrolling, as the new texts have changed the height of the
  // content.
  Notes->Content()->RebuildNow();
  Notes->SetVerticalPosition(0);
}

// ---- the chart

// Whoever is led to a hidden fight would find nobody there: the task has its marks again.
void JournalTasks::ShowQuestOnMap() {
  // `chosen` starts at -1 and is set by Choose alone, so a task of this page must have been chosen
  // before.
  const JournalRules::Task& task = tasks[chosen];
  const NewEvent& quest = task.Quest();
  bool isHome = IsHome(task);
  if (!isHome) SetShownOnMap(chosen, true);
  // For the town the sea comes from its own script, param_int[0]; a task answers for itself.
  bool isElsewhere =
      isHome ? quest.SCR[0].param_int[0] != SavesManager::Profile()->map.currentMapNumber : task.IsFarAway();
  // Else he would take the way there for the place itself.
  if (isElsewhere)
    V_Notify::AddNotify({.view = Assets::Load<Sprite>("icons/map"),
                         .HideTime = 8,
                         .text = FillPlaceholder(V_Localization::GetTextLang("journal_other_sea"), 0,
                                                 V_Localization::GetTextLang(quest.NAME))});
  // The same two lookups decide in TellOfHome and Tell whether ShowOnChart is active.
  Journal::singletone->ActivateHighlightComponentOnMap(isHome ? Journal::FindHarbour(quest)
                                                              : Journal::FindHighLightComponent(quest));
}

void JournalTasks::OnTaskShowOnMapValueChanged(bool isOn) { SetShownOnMap(chosen, isOn); }
// The call brings only the number of the line, so the new state is read from the toggle itself.
void JournalTasks::OnTaskShowOnMapLine(int line) { SetShownOnMap(line, Task_List[line]->ShowsOnMap->IsOn()); }

void JournalTasks::SetShownOnMap(int line, bool isOn) const {
  // All parts of the task share one state. Both toggles then follow silently, so that setting one
  // does not call back into this method, and the one on the right follows only if its task is the
  // line that changed.
  for (const JournalRules::Script& part : tasks[line].parts) part->ShowOnMap = isOn;
  Task_List[line]->ShowsOnMap->SetOnSilently(isOn);
  if (line == chosen) Task_show_on_map->SetOnSilently(isOn);
}
