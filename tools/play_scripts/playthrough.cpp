/*
 * Plays a story in the running game over and over, each time taking the answers tried least, and
 * collects what goes wrong. Play gathers the scripts that belong to the story, loads them, and has
 * PlayAllWays repeat PlayOnce; a turn there answers an open window or helps one script past its
 * current step. What was read, begun and paid is remembered over all ways of a story, while
 * promises start empty in each. The first fault ends the playing, and only a story without faults
 * is checked for unread texts and payments that no way reaches.
 */
#include "tools/play_scripts/playthrough.h"

#include <algorithm>
#include <utility>

#include "engine/app/engine.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/world.h"
#include "game/core/extensions.h"
#include "game/core/locks.h"
#include "game/core/now.h"
#include "game/events/events.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/events/landings.h"
#include "game/events/m_event_result_win.h"
#include "game/events/town_task.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/ships/ship_state.h"
#include "game/ui/v_message.h"
#include "game/world/new_global_map.h"
#include "game/world/recources_factories_manager.h"
#include "game/world/resources_factory.h"

using enum CommandTypes;

namespace {

// The first command alone decides, so a script must have at least one step.
bool IsPlace(const NewEvent& script) { return script.SCR[0].type == Town || script.SCR[0].type == Fort; }

// What follows from an answer or a condition.
bool IsWay(const std::string& id) { return id.find('/') != std::string::npos; }

// The script only keeps its quest from being offered, or gives a lesson, which is tried elsewhere.
bool Rests(const NewEvent& script) {
  CommandTypes type = script.SCR[script.EXE].type;
  return type == None || type == CreateQuestTemplate || type == WaitForNextScriptStep;
}

// Looks at the unbroken row of IF steps from the current one on. With IF, IF, ShowWindow the first
// two are looked at and the third ends the search. The script is held up while an event that has
// to be disabled is still enabled.
bool IsHeldUp(const NewEvent& script) {
  for (int i = script.EXE; i < script.SCR.Count() && script.SCR[i].IF; ++i) {
    const CMD& step = script.SCR[i];
    if (step.type == IfEventDisabled && step.param_event[0].lock()->ENABLE == 1) return true;
  }
  return false;
}

// Which of them stands on the page.
int ShownText(const List<std::string>& texts) {
  // The texts go through the same translation and formatting as the page before they are compared.
  // The page must be open with one of them on it, since without a match the result is the count of
  // the texts.
  const std::string& shown = World::Find("mainText")->Get<Label>()->Text();
  auto isShown = [&](const std::string& text) {
    return TextFormatting::InInk(V_Localization::GetTextLines({text})) == shown;
  };
  return static_cast<int>(std::ranges::find_if(texts, isShown) - texts.begin());
}

// A negative index stands for piastres, others for goods in the hold. Act and the promises use the
// same numbering.
int Held(int goods) {
  const SaveDataProfile& profile = *SavesManager::Profile();
  return goods < 0 ? profile.piastresAmount.Get()
                   : profile.GetTowarCountUNIVERSAL(goods, SaveDataProfile::Hold);
}

}  // namespace

// Runs frames until the game stands still at sea with nothing in front. A change already under way
// is waited out first, so the chart is closed only from a settled state. There is no limit to the
// waiting, so the game must be able to settle.
void PutToSea() {
  auto await = [](bool isOnChart) {
    while (Now::Map() != isOnChart || !Now::Settled() || !Now::Clear()) Engine::RunFrame(1 / 60.0);
  };
  bool isOnWay = !Now::Settled() || !Now::Clear();
  if (isOnWay) await(NewGlobalMap::MapTargetShowed);
  if (!Now::Map()) return;
  NewGlobalMap::singletone->ShowMap(false, {}, false);
  await(false);
}

Playthrough::Playthrough(List<SourceScript> scripts) : sources(std::move(scripts)) {
  // These pointers lead into the member `sources`, not into the argument. Adding or removing
  // scripts later would leave them dangling.
  for (const SourceScript& source : sources) byId.emplace(source.event.ID, &source);
  // The game gets the scripts of every story at first, because main measures texts between this
  // constructor and the first Play, which loads the scripts of one story only.
  LetGameHave([](const SourceScript&) { return true; });
  EventShipSpawner::sendsSquadrons = locks.isDisabledEnemyFiring = true;
  if (Ref<ResourcesFactory> lessons = RecourcesFactoriesManager::GetTutorialQuestsFactory())
    World::DestroyNow(Ref<Object>(lessons->Owner()));
}

// A story is a script that no other script starts. One that starts itself still counts: if A
// starts A and B, only A is a story.
List<std::string> Playthrough::Stories() const {
  std::set<std::string> begun;
  for (const SourceScript& source : sources)
    for (const CMD& step : source.event.SCR)
      for (const std::string& id : StartedBy(step))
        if (id != source.event.ID) begun.insert(id);
  List<std::string> stories;
  for (const auto& [id, source] : byId)
    if (!IsPlace(source->event) && !IsWay(id) && !begun.contains(id)) stories.push_back(id);
  return stories;
}

const SourceScript* Playthrough::Find(const std::string& id) const {
  auto found = byId.find(id);
  return found == byId.end() ? nullptr : found->second;
}

// Adds a script before those that follow from it, so the story is parts[0] and a circle of scripts
// ends at the check for duplicates. Scripts that are started keep `isOwn`; those merely named are
// loaded too but not judged. A script met twice keeps the flag of the first time. Unknown ids are
// passed over.
void Playthrough::Gather(const std::string& id, bool isOwn) {
  const SourceScript* source = Find(id);
  if (!source || IsPlace(source->event)) return;
  if (std::ranges::find(parts, source, &Part::source) != parts.end()) return;
  parts.push_back({source, isOwn});
  for (const CMD& step : source->event.SCR)
    for (const std::string& next : StartedBy(step)) Gather(next, isOwn);
  for (const CMD& step : source->event.SCR)
    for (const std::string& named : step.param_event_ids) Gather(named, false);
}

void Playthrough::LetGameHave(const std::function<bool(const SourceScript&)>& isWanted) const {
  List<NewEvent> events;
  for (const SourceScript& source : sources) {
    bool isPlace = IsPlace(source.event);
    if (!isPlace && !isWanted(source)) continue;
    // A copy goes to the game, so the sources stay unchanged for the next story. Places always go
    // along as they are, while other scripts start disabled and wait until something enables them.
    events.push_back(source.event.Copy());
    if (!isPlace) events.back().ENABLE = 0;
  }
  Events::SetAsset(std::move(events));
}

void Playthrough::Load() {
  LetGameHave([this](const SourceScript& script) {
    // Comparing addresses works because LetGameHave hands over the elements of `sources`
    // themselves, to which the parts point as well.
    return std::ranges::find(parts, &script, &Part::source) != parts.end();
  });
  // The game may leave scripts out, and their index is negative then. They must go before
  // TakeUpScripts uses the index. Play notices when the story itself is gone.
  std::erase_if(parts, [](const Part& part) { return Events::GetEventIndex(part.source->event.ID) < 0; });
  TakeUpScripts();
}

// Has to follow each SetAsset and ResetEvents, so that the parts hold the scripts that the game
// now has in its list.
void Playthrough::TakeUpScripts() {
  for (Part& part : parts)
    part.script = Events::NewEventsList()[Events::GetEventIndex(part.source->event.ID)];
}

void Playthrough::Tell(const NewEvent& script, int step, const std::string& what, int task) {
  // EXE may stand behind the last step when a script has ended: with 5 steps, 5 becomes 4. A
  // negative task means the step itself.
  const StepLine& line = Find(script.ID)->lines[std::min(step, script.SCR.Count() - 1)];
  std::string fault = (task < 0 ? line : line.tasks[task]).Place() + ": " + what;
  if (!faults.Contains(fault)) faults.push_back(fault);
}

List<std::string> Playthrough::Play(const std::string& story) {
  faults.clear();
  parts.clear();
  read.clear();
  begun.clear();
  hasPaid = false;
  offer = {};
  Gather(story, true);
  Load();
  if (parts.empty() || parts[0].source->event.ID != story)
    return {story + ": the game has left this script out"};
  // The engine also logs exceptions that never reach the catch below, so a higher count afterwards
  // is a fault too.
  int exceptions = EngineLog::ExceptionCount();
  try {
    // The story is played through twice, with closesGame off and then on, and PlayAllWays forgets
    // its choices before each round.
    for (bool closes : {false, true}) {
      closesGame = closes;
      PlayAllWays();
    }
  } catch (const std::exception& error) {
    Tell(*parts[0].script, parts[0].script->EXE, error.what());
  }
  if (EngineLog::ExceptionCount() > exceptions)
    Tell(*parts[0].script, parts[0].script->EXE, EngineLog::LastException());
  // After a fault some ways may not have been played, and their texts would wrongly seem out of
  // reach.
  if (faults.empty()) {
    ExpectAllRead();
    ExpectPayment();
  }
  // Clears up for the next story: nothing stays enabled, and open windows are answered until none
  // is left.
  for (const Part& part : parts) part.script->ENABLE = 0;
  while (AnswerWindow()) {
  }
  // The battle is broken off then.
  if (Events::Singletone->battle) Engine::RunFrame(1 / 60.0);
  return faults;
}

// ---- one way from its beginning to an end

void Playthrough::PlayAllWays() {
  // Limits the runs of a round: with ways still untried, the 80th run makes `times` 80 and ends
  // the loop.
  constexpr int most = 80;
  choices.clear();
  int times = 0;
  do PlayOnce();
  while (faults.empty() && HasUntried() && ++times < most);
}

// Starts from a fresh profile, so goods and progress of the last way don't count in this one.
// `choices`, `read`, `begun`, `offer` and `hasPaid` are kept on purpose, since they span several
// ways.
void Playthrough::Begin() {
  constexpr int whereHeIs = -1;
  SavesManager::Instance->SetProfile(SavesManager::CreateProfile());
  SavesManager::Profile()->respawnMap = whereHeIs;
  Events::LeaveTown();
  Events::FightBarEventCurrent = nullptr;
  Landings::Forget();
  Events::ResetEvents();
  TakeUpScripts();
  for (Part& part : parts) part.turns = 0;
  decided.clear();
  reopened.clear();
  promises.clear();
  last = 0;
  isSentBack = hasDecided = false;
  // The ways are chosen before the story is enabled, because it may run through its first steps at
  // once.
  Arrange(*parts[0].script, 0);
  Act([&] { Events::Singletone->EnableQuest(parts[0].script->ID); });
}

void Playthrough::PlayOnce() {
  // A way has at most 400 turns. Twenty turns of helping in a row without any progress mean that
  // the story sticks; a single step forward sets the count back to 0.
  constexpr int mostTurns = 400, patience = 20;
  Begin();
  int tries = 0;
  for (int turn = 0; turn < mostTurns && faults.empty(); ++turn) {
    PutToSea();
    if (HasBegunAgain()) break;
    if (AnswerWindow()) continue;
    Part* part = Next();
    if (!part) break;
    // Remembered before Help, which moves EXE; the comparison below shows whether the script has
    // gone on.
    int step = part->script->EXE;
    if (Reopens({part->script->ID, step})) {
      Reopen();
      // Reopening may put the story back to an earlier step, which HasBegunAgain must not take for
      // a new beginning.
      isSentBack = true;
      continue;
    }
    ++part->turns;
    begun.insert(part->script->ID);
    Help(Script(part->script));
    const NewEvent& script = *part->script;
    bool hasGoneOn = script.EXE != step || script.ENABLE != 1 || Now::Result();
    tries = hasGoneOn ? 0 : tries + 1;
    if (tries == patience) return Tell(script, step, "the story sticks here");
  }
  if (!faults.empty()) return;
  // Only when no part can go on is an enabled script called stuck. If the way ended because the
  // story began again, Next still finds something and these checks are passed over.
  for (const Part& part : parts) {
    const NewEvent& script = *part.script;
    if (!part.isOwn || script.ENABLE != 1 || Next()) continue;
    if (IsHeldUp(script)) return Tell(script, script.EXE, "this waits for ever");
    if (script.SCR[script.EXE].type == None && script.DaysTo_Block == 0)
      return Tell(script, script.EXE, "this rests for ever");
  }
  // Without this, all_of would be true for the empty list and count as a payment.
  if (promises.empty()) return;
  auto isKept = [](const Promise& promise) { return promise.paid >= promise.count; };
  bool areKept = std::ranges::all_of(promises, isKept);
  hasPaid |= areKept;
  // Once he has answered a question after the offer, a way without payment may be right, so it is
  // no fault here. ExpectPayment asks later whether some way has paid.
  if (areKept || hasDecided) return;
  int index = Events::GetEventIndex(offer.first);
  Tell(*Events::NewEventsList()[index], offer.second, "what is promised here is not paid");
}

// Picks the script with the fewest turns among those that can go on, so that they take turns. On a
// tie the earlier part wins, which puts the story first. Null means that nothing can be done any
// more.
Playthrough::Part* Playthrough::Next() {
  Part* next = nullptr;
  for (Part& part : parts) {
    const NewEvent& script = *part.script;
    bool canGoOn = script.ENABLE == 1 && !Rests(script) && !IsHeldUp(script);
    if (canGoOn && (!next || part.turns < next->turns)) next = &part;
  }
  return next;
}

bool Playthrough::HasBegunAgain() {
  const NewEvent& story = *parts[0].script;
  // Both marks are taken up on each call: the excuse of being sent back holds for one check, and
  // `last` follows EXE. With `last` at 5 and EXE at 0, an enabled story has begun again unless it
  // was sent back.
  bool wasSentBack = std::exchange(isSentBack, false);
  return story.EXE < std::exchange(last, story.EXE) && story.ENABLE == 1 && !wasSentBack;
}

void Playthrough::Help(const Script& script) {
  ExpectWayThere(*script);
  // Has to come before the script moves, since the game then runs on to the next waiting step with
  // the ways set here.
  Arrange(*script, script->EXE);
  const List<CMD>& steps = script->SCR;
  if (steps[script->EXE].WAIT) return Meet(script);
  // Conditions in a row are fulfilled together, because the script passes them in one go. A
  // waiting step ends the row and is left for a later turn.
  for (int i = script->EXE; i < steps.Count() && steps[i].IF && !steps[i].WAIT; ++i) Fulfil(script, i);
  GoOn(script);
}

// Credits the promises with what he gains during the deed. Losses are not taken off: from 50 to
// 110 adds 60, and from 110 to 80 adds 0. The deed must not shorten `promises`, as the loop after
// it uses the old count.
void Playthrough::Act(const std::function<void()>& deed) {
  List<int> before;
  for (const Promise& promise : promises) before.push_back(Held(promise.goods));
  deed();
  for (int i = 0; i < before.Count(); ++i)
    promises[i].paid += std::max(Held(promises[i].goods) - before[i], 0);
}

void Playthrough::GoOn(const Script& script, bool canFight) {
  Act([&] { Events::Singletone->NEW_DisablingEnablingEventsPoint(script.get(), canFight); });
}

// ---- what he decides

int Playthrough::Choose(const Place& place, int options) {
  // Takes the option chosen least so far, the first one on a tie: counts of 1, 0, 0 give option 1
  // and become 1, 1, 0. There must be at least one option.
  List<int>& counts = choices[place];
  counts.resize(options);
  auto least = std::ranges::min_element(counts);
  ++*least;
  return static_cast<int>(least - counts.begin());
}

// Chance decides too, and he begins anew until it has shown him everything.
bool Playthrough::HasUntried() const {
  auto isLeftToChance = [&](const CMD& step) {
    return step.type == EnableEventRandom &&
           std::ranges::any_of(StartedBy(step), [&](const std::string& id) { return !begun.contains(id); });
  };
  // A count of 0 is an option not yet taken. Closed answers carry a high count from ChooseAnswer
  // and so don't keep the playing going.
  return std::ranges::any_of(choices, [](const auto& choice) { return choice.second.Contains(0); }) ||
         std::ranges::any_of(parts, [&](const Part& part) {
           return part.isOwn && std::ranges::any_of(part.source->event.SCR, isLeftToChance);
         });
}

void Playthrough::Arrange(const NewEvent& script, int from) {
  for (int i = from; i < script.SCR.Count(); ++i) {
    if (!script.SCR[i].multiChoice.empty()) ChooseWay({script.ID, i}, script.SCR[i].multiChoice);
    // Stops behind the next waiting step, but not at the one it starts from. With waits at 3 and 6
    // and a start at 3, the steps 3 to 6 are arranged.
    if (script.SCR[i].WAIT && i > from) return;
  }
}

// ---- what he reads

bool Playthrough::AnswerWindow() {
  V_Message& message = *V_Message::singletone;
  // A copy of the pointer, so the script stays the same while the button pressed below may already
  // bring up the next one.
  const Script asking = Events::ShowText_Event;
  if (!Now::Result() && !message.IsOpened()) return false;
  // No script asks, so the window is only closed. A message beginning with "INFINITY" is told as a
  // fault of the story first.
  if (!asking) {
    if (message.IsOpened() && message.MessageText->Text().starts_with("INFINITY"))
      Tell(*parts[0].script, parts[0].script->EXE, "the script goes round without ever waiting");
    Now::Result() ? M_Event_ResultWin::singletone->AcceptBtnAct() : message.Close();
    return true;
  }
  int step = Events::ShowText_EXE;
  // Pressing a button sends the script on at once, so the ways behind this step are chosen
  // beforehand.
  Arrange(*asking, step + 1);
  CommandTypes type = asking->SCR[step].type;
  type == ShowChoiceWindow || type == ShowChoiceWinMessage ? AnswerQuestion(asking, step)
                                                           : AnswerPage(asking, step);
  return true;
}

void Playthrough::AnswerPage(const Script& script, int step) {
  const CMD& page = script->SCR[step];
  const PageRewards& rewards = *script->pageRewards;
  if (page.type == ShowMultiOptionalWindow) {
    // Only one of these texts is on the page, so only that one counts as read. Its flag tells
    // whether the story goes on from here; if not, it may go back without having begun again.
    int way = ShownText(page.param_str);
    read.insert(page.param_str[way]);
    isSentBack |= !page.param_bool[way];
    decided.erase({script->ID, step});
  } else {
    read.insert(page.param_str.begin(), page.param_str.end());
  }
  // What a lesson pays, it pays by itself.
  if (rewards.isPreview && !TownTasks::GetQuestCMD(*script)) {
    offer = {script->ID, step};
    promises.clear();
    hasDecided = false;
    for (const PageReward& reward : rewards.drawn) promises.push_back({reward.tovarIndex, reward.count});
  }
  M_Event_ResultWin& window = *M_Event_ResultWin::singletone;
  // The trophy has to be selected before the page is accepted. Choose takes another one in later
  // ways.
  if (window.RequireChoose()) window.SelectTrophy(Choose({script->ID, step}, rewards.drawn.Count()));
  Act([&] { window.AcceptBtnAct(); });
}

int Playthrough::ChooseAnswer(const Place& place, const List<std::string>& texts, const List<bool>& isOpen) {
  read.insert(texts[0]);
  hasDecided = true;
  List<int>& counts = choices[place];
  // An empty seventh text means two buttons, otherwise there are three; isOpen needs an entry for
  // each.
  counts.resize(texts[6].empty() ? 2 : 3);
  for (int button = 0; button < counts.Count(); ++button)
    if (!isOpen[button]) counts[button] = 1 << 20;
  return Choose(place, counts.Count());
}

void Playthrough::AnswerQuestion(const Script& script, int step) {
  const CMD& question = script->SCR[step];
  int button = ChooseAnswer({script->ID, step}, question.param_str, question.param_bool);
  // Noted before the press, because the script may jump back during it.
  isSentBack |= question.SendsBack(button);
  M_Event_ResultWin& window = *M_Event_ResultWin::singletone;
  Act([&] {
    // This kind of question is asked in the message window, the other on the result page, where
    // button 0 accepts and any other declines.
    if (question.type == ShowChoiceWindow) return V_Message::singletone->Btns[button]->Click();
    button == 0 ? window.AcceptBtnAct() : window.DeclineBtnAct();
  });
}

// ---- when all ways are played

void Playthrough::ExpectAllRead() {
  // Compares the texts of the story's own scripts with those seen on any way. Empty texts are
  // passed over, and scripts that are merely named are not judged.
  auto expect = [&](const NewEvent& script, int step, const std::string& text) {
    if (!text.empty() && !read.contains(text)) Tell(script, step, "no way leads to the text " + text);
  };
  for (const Part& part : parts) {
    if (!part.isOwn) continue;
    const List<CMD>& steps = part.script->SCR;
    for (int i = 0; i < steps.Count(); ++i) {
      const CMD& step = steps[i];
      // Only the question is looked for, since ChooseAnswer notes nothing but texts[0] as read.
      if (step.type == ShowChoiceWindow || step.type == ShowChoiceWinMessage)
        expect(*part.script, i, step.param_str[0]);
      if (step.type == ShowWindow || step.type == ShowWindowWithMultipleStrings ||
          step.type == ShowMultiOptionalWindow || step.type == IfVisitSomeTowns)
        for (const std::string& text : step.param_str) expect(*part.script, i, text);
      if (step.waterMultiPhase)
        for (const WaterFightTasks& task : step.waterMultiPhase->tasks)
          if (task.type == WaterFightTasksType::ShowMessage) expect(*part.script, i, task.paramString[0]);
      if (!step.landTasks) continue;
      for (const LandTaskCondition& task : step.landTasks->conditions) {
        if (task.type == LandTaskTypes::ShowMessage) expect(*part.script, i, task.valueName);
        if (task.type == LandTaskTypes::ShowMultiChoiceWindow) expect(*part.script, i, task.stringParams[0]);
      }
    }
  }
}

void Playthrough::ExpectPayment() {
  // `offer` is the last one made on any way. Here it is a fault only if not one of the ways has
  // kept its promises in full.
  if (offer.first.empty() || hasPaid) return;
  int index = Events::GetEventIndex(offer.first);
  Tell(*Events::NewEventsList()[index], offer.second, "no way leads to what is promised here");
}
