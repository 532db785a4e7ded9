#include "game/onfoot/explore_landing_quest.h"

#include <algorithm>

#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/core/extensions.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/events/page_rewards.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/chest_opening.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/landing_clutter.h"
#include "game/onfoot/skeleton.h"
#include "game/onfoot/stroll.h"
#include "game/ui/v_message.h"

static const ComponentClass<ExploreLandingQuest, AbstractExploreLogic> registered("ExploreLandingQuest");

namespace {

using enum LandTaskTypes;

Ref<Object> FindBelow(Object& parent, const std::string& name) {
  if (parent.Name() == name) return parent;
  for (Object* child : parent.Children())
    if (Ref<Object> found = FindBelow(*child, name)) return found;
  return {};
}

// What the player is told by a task that has no text of its own; empty for one that is done at once.
std::string_view UsualText(LandTaskTypes type) {
  switch (type) {
    case VisitPoint:
      return "land_task_go";
    case DefeatEnemies:
      return "land_task_fight";
    case End:
      return "land_task_boat";
    default:
      return {};
  }
}

// In which he sees his last foe fall, and lie there, before anybody speaks to him.
constexpr float LastFall = 2.5f;
// In which he sees who has come to him, and is looked at.
constexpr float Glance = 0.8f;

// Nobody comes to stand in whoever lies there: a crab is as large as a table.
void ClearOfFallen(const Vec3& place) {
  constexpr float shell = 0.12f;
  for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay)
    if (unit && !unit->IsAlive() && (unit->Owner().Position() - place).Length() < shell)
      World::Destroy(unit->Owner());
}

std::string PathOf(const std::string& kindOfFighters) { return "Ashore/fighters/" + kindOfFighters; }

}  // namespace

const ExploreLandingQuest::Deeds& ExploreLandingQuest::DeedsOfTasks() const {
  using Quest = ExploreLandingQuest;
  static const Deeds deeds{
      {SpounEnemy, &Quest::LandQuestSpounEnemy},
      {SpecialSpoun, &Quest::LandQuestSpecialSpount},
      {ShowMessage, &Quest::LandQuestMessage},
      {AgroEnemies, &Quest::LandQuestAgroEnemies},
      {VisitPoint, &Quest::LandQuestVisitPoint},
      {BranchingToDifOptions, &Quest::LandQuestBranchingToDifOptions},
      {DefeatEnemies, &Quest::LandQuestDefeatEnemies},
      {AddItem, &Quest::LandQuestAddItem},
      {ShowMultiChoiceWindow, &Quest::LandQuestShowMultiChoiceWindkw},
      {HealPlayer, &Quest::LandQuestHealPlayer},
      {WaitTime, &Quest::LandQuestWaitTime},
      {KillEnemies, &Quest::LandQuestKillEnemies},
      {Walk, &Quest::LandQuestWalk},
  };
  return deeds;
}

// ---- from task to task

void ExploreLandingQuest::OnCreated() {
  if (!Landings::IsCalled()) return;
  const CMD& step = Landings::AskingStep();
  scene = step.param_strLOC;
  canUseCannons = step.param_bool[0];
  canUsePistol = step.param_bool[1];
  told.title = Landings::ExploreAnsver->NAME;
  LandQuestNextStep(0);
}

void ExploreLandingQuest::Furnish(Object& mainland) {
  land = mainland;
  Explore::Level_Type = ExploreLevelName::ThePirateCamp;
  // Nobody attacks by himself before he is roused.
  Explore::AgrRadius = -Explore::UsualSight;
  if (HasBarrels()) LandingClutter::LayOutBarrels(mainland);
}

// Whoever follows a story has not come to fight a crowd: his foes take turns.
void ExploreLandingQuest::Populate(Object& mainland) {
  Explore::strikersAtOnce = 1;
  escaper = SpotCalled("EscapeLand");
  RememberChests(mainland);
}

// Whoever comes back finds empty what he has emptied, until the script begins anew.
void ExploreLandingQuest::RememberChests(Object& mainland) {
  if (!Landings::IsCalled()) return;
  int& emptied = Landings::ExploreAnsver->SCR[Landings::ExploreStep].landTasks->emptiedChests;
  int bit = 1;
  for (const Ref<ChestOpening>& chest : mainland.GetAllBelow<ChestOpening>(Among::All)) {
    chest->SetActive(!(emptied & bit));
    chest->SetOnChestOpen({this, [&emptied, bit] { emptied |= bit; }});
    bit <<= 1;
  }
}

Object& ExploreLandingQuest::SpotCalled(const std::string& name) const {
  Ref<Object>& spot = spots[name];
  if (!spot) spot = FindBelow(*land, name);
  if (!spot) throw GameError("there is no " + name + " on " + scene);
  return *spot;
}

LandTaskCondition* ExploreLandingQuest::CurrentStep() {
  if (!Landings::IsCalled()) return nullptr;
  CMD& step = Landings::ExploreAnsver->SCR[Landings::ExploreStep];
  List<LandTaskCondition>& tasks = step.landTasks->conditions;
  return step.Counted() < tasks.Count() ? &tasks[step.Counted()] : nullptr;
}

void ExploreLandingQuest::LandQuestNextStep(int step) {
  Landings::ExploreAnsver->SCR[Landings::ExploreStep].param_int_save = step;
}

void ExploreLandingQuest::LandQuestNextStep() { LandQuestNextStep(CurrentStep()->nextTask); }

void ExploreLandingQuest::QuestsUpdate() {
  LandTaskCondition* task = CurrentStep();
  if (!task || V_Message::singletone->IsOpened()) return;
  untilPage -= Time::Frame();
  for (const Ref<Object>& person : PeopleAround())
    Stroll::Turn(*person, Hero::figure->Position() - person->Position());
  if (auto deed = DeedsOfTasks().find(task->type); deed != DeedsOfTasks().end()) (this->*deed->second)(*task);
  // Nobody is told to go where he already is.
  if (CurrentStep() == task) TellOf(*task);
}

bool ExploreLandingQuest::IsDone(bool) const {
  const LandTaskCondition* task = CurrentStep();
  return task && task->type == End;
}

// As long as nobody has been roused, and he has not been told to beat them.
bool ExploreLandingQuest::IsTruce() const {
  const LandTaskCondition* task = CurrentStep();
  return Explore::AgrRadius < 0 && task && task->type != DefeatEnemies && task->type != KillEnemies;
}

// Friends to its end, and foes until they are roused: they too have something to say before. The last foe is
// the captain's: else all would be done while he heals at a fire, and he would not know by whom.
bool ExploreLandingQuest::IsNeeded(const Skeleton& fighter, bool isStruckByHelper) const {
  return fighter.Allay || IsTruce() || (isStruckByHelper && !CheckForEnemies());
}

// ---- who speaks with him

// Who could speak with him: they neither fight nor walk.
List<Ref<Object>> ExploreLandingQuest::PeopleAround() const {
  constexpr float near = 0.3f;
  List<Ref<Object>> around;
  if (!IsTruce() && CheckForEnemies()) return around;
  for (const auto& [kind, all] : people)
    for (const Ref<Object>& person : all) {
      if (!person || person->Get<Stroll>()) continue;
      if ((Hero::figure->Position() - person->Position()).Length() > near) continue;
      Ref<Skeleton> fighter = person->Get<Skeleton>();
      bool isAtEase = !fighter || (fighter->IsAlive() && !fighter->IsCrabe && !fighter->NearestTargArg &&
                                   !fighter->IsOnWayBack());
      if (isAtEase) around.push_back(person);
    }
  return around;
}

// Whoever stands where the captain is sent, or beside him while a page waits.
Ref<Object> ExploreLandingQuest::Speaker() const {
  const LandTaskCondition* task = CurrentStep();
  const bool isSent = task && task->type == VisitPoint;
  if (!isSent && (!task || (task->type != ShowMessage && task->type != ShowMultiChoiceWindow))) return {};
  const Vec3 place = isSent ? SpotCalled(task->stringParams[0]).Position() : Hero::figure->Position();
  float nearest = isSent ? 0.12f : 0.3f;
  Ref<Object> speaker;
  for (const Ref<Object>& person : PeopleAround()) {
    float away = (place - person->Position()).Length();
    if (away >= nearest) continue;
    nearest = away;
    speaker = person;
  }
  return speaker;
}

// Whoever has fought beside him comes back from there. Nobody waits for ever: a friend may be caught
// somewhere.
bool ExploreLandingQuest::AwaitsSomebodyAt(const Vec3& place) {
  constexpr float patience = 6;
  bool isAwaited = std::ranges::any_of(Explore::AllEnemOrAllay, [&](const Ref<Skeleton>& unit) {
    return unit && unit->Allay && unit->IsOnWayBackTo(place);
  });
  atGoal = isAwaited ? atGoal + Time::Frame() : 0;
  if (isAwaited) untilPage = std::max(untilPage, Glance);
  return isAwaited && atGoal < patience;
}

// ---- what the player is told

void ExploreLandingQuest::TellOf(const LandTaskCondition& task) {
  std::string_view usual = UsualText(task.type);
  if (usual.empty()) return;
  told.text = task.valueName.empty() ? usual : task.valueName;
  told.share = -1;
  if (task.type != DefeatEnemies || enemies.empty()) return;
  auto standing = std::ranges::count_if(enemies, [](const auto& one) { return one && one->IsAlive(); });
  told.share = 1 - static_cast<float>(standing) / static_cast<float>(enemies.Count());
}

Ref<Object> ExploreLandingQuest::Goal() const {
  const LandTaskCondition* task = CurrentStep();
  if (!task) return {};
  if (task->type == VisitPoint) return SpotCalled(task->stringParams[0]);
  if (task->type == End) return escaper;
  if (task->type != DefeatEnemies) return {};
  for (const Ref<Skeleton>& enemy : enemies)
    if (enemy && enemy->IsAlive()) return enemy->Owner();
  return {};
}

void ExploreLandingQuest::LandQuestMessage(LandTaskCondition& task) {
  if (untilPage > 0) return;
  // The message holds the game until it is closed.
  V_Message::ShowStory(told.title, task.valueName);
  LandQuestNextStep();
}

// ---- ways

void ExploreLandingQuest::LandQuestShowMultiChoiceWindkw(LandTaskCondition& task) {
  if (untilPage > 0) return;
  auto answer = [&](int number) -> V_delegate {
    if (!task.boolParams[number]) return {};
    return {this, [this, &task, number] { Choose(task, number); }};
  };
  const List<std::string>& texts = task.stringParams;
  std::string question = TextFormatting::InInk(V_Localization::GetTextLines({texts[0]}));
  if (texts[6].empty())
    V_Message::ShowMessageChoice(question, texts[2], texts[4], answer(0), answer(1));
  else
    V_Message::ShowMessageChoice(question, texts[2], texts[4], texts[6], answer(0), answer(1), answer(2));
  V_Message::singletone->Entitle(told.title);
}

void ExploreLandingQuest::Choose(const LandTaskCondition& question, int answer) {
  if (const std::string& follower = question.stringParams[2 * answer + 1]; !follower.empty())
    Landings::nextQuest = follower;
  LandQuestNextStep(question.intParams[answer]);
}

void ExploreLandingQuest::LandQuestBranchingToDifOptions(LandTaskCondition& task) {
  int open = Events::OpenWay({.multiChoice = task.options});
  if (open < 0) return;
  const OptionsForTask& way = task.options[open];
  if (!way.nextQuest.empty()) Landings::nextQuest = way.nextQuest;
  LandQuestNextStep(way.nextStepInLandQuest);
}

void ExploreLandingQuest::LandQuestVisitPoint(LandTaskCondition& task) {
  const Vec3 place = SpotCalled(task.stringParams[0]).Position(), way = place - Hero::figure->Position();
  if (Vec2{way.x, way.z}.Length() < task.floatParams[0] && !AwaitsSomebodyAt(place)) LandQuestNextStep();
}

void ExploreLandingQuest::LandQuestWaitTime(LandTaskCondition& task) {
  if (timerWaitLandQuest == -1) timerWaitLandQuest = task.floatParams[0];
  if ((timerWaitLandQuest -= Time::Frame()) > 0) return;
  timerWaitLandQuest = -1;
  LandQuestNextStep();
}

// ---- what he gets

// Once, until the script begins anew: whoever goes on board and lands again finds it done.
void ExploreLandingQuest::LandQuestAddItem(LandTaskCondition& task) {
  if (task.counterForTask == 0) {
    PageReward reward = DrawReward({.param_int = task.intParams});
    if (!PayReward(reward, task.intParams[0])) return;
    task.counterForTask = 1;
  }
  LandQuestNextStep();
}

void ExploreLandingQuest::LandQuestHealPlayer(LandTaskCondition&) {
  Hero::health = Hero::Hale;
  LandQuestNextStep();
}

// ---- who is there

Ref<Skeleton> ExploreLandingQuest::Bring(const Asset<Template>& kind, const Pose& place, bool isFriend) {
  ClearOfFallen(place.position);
  Ref<Object> person = World::Copy(*kind, place, land);
  people[kind->path].push_back(person);
  Ref<Skeleton> fighter = person->Get<Skeleton>();
  if (!fighter) return {};  // he only talks
  fighter->Join(isFriend);
  if (!isFriend) enemies.push_back(fighter);
  Explore::AllEnemOrAllay.push_back(fighter);
  return fighter;
}

// They stand one behind the other.
Ref<Skeleton> ExploreLandingQuest::Bring(const LandTaskCondition& task, int number) {
  constexpr float apart = 0.1f;
  const Object& spot = SpotCalled(task.stringParams[1]);
  Vec3 place = spot.Position() - spot.ForwardAxis() * (apart * static_cast<float>(number));
  return Bring(Assets::Load<Template>(PathOf(task.stringParams[0])), {place, spot.Rotation()},
               task.boolParams[0]);
}

void ExploreLandingQuest::LandQuestSpounEnemy(LandTaskCondition& task) {
  // Whoever comes to speak with him does so unseen, with his page.
  if (task.boolParams[0] && untilPage > 0) return;
  for (int i = 0; i < task.valueCount; ++i) Bring(task, i);
  LandQuestNextStep();
}

void ExploreLandingQuest::LandQuestSpecialSpount(LandTaskCondition& task) {
  constexpr float LandQuestHpMult = 0.5f;
  for (int i = 0; i < task.valueCount; ++i) {
    Ref<Skeleton> fighter = Bring(task, i);
    if (!fighter) return LandQuestNextStep();
    fighter->SetDmgBuff(static_cast<float>(task.intParams[0]) / 100);
    fighter->HP = static_cast<float>(task.intParams[1]) * LandQuestHpMult;
  }
  LandQuestNextStep();
}

// The landing goes on meanwhile.
void ExploreLandingQuest::LandQuestWalk(LandTaskCondition& task) {
  for (const Ref<Object>& person : people[PathOf(task.stringParams[0])])
    if (person) Stroll::Send(*person, SpotCalled(task.stringParams[1]), task.boolParams[0]);
  LandQuestNextStep();
}

void ExploreLandingQuest::LandQuestAgroEnemies(LandTaskCondition&) {
  Explore::AgrRadius = Explore::UsualSight;
  LandQuestNextStep();
}

void ExploreLandingQuest::LandQuestKillEnemies(LandTaskCondition&) {
  if (CheckForEnemies()) untilPage = LastFall;
  for (const Ref<Skeleton>& enemy : enemies)
    if (enemy && enemy->IsAlive()) enemy->DamageIt(enemy->HP, true, false, Owner(), true);
  LandQuestNextStep();
}

bool ExploreLandingQuest::CheckForEnemies() const {
  return std::ranges::any_of(enemies, [](const auto& enemy) { return enemy && enemy->IsAlive(); });
}

void ExploreLandingQuest::LandQuestDefeatEnemies(LandTaskCondition&) {
  if (CheckForEnemies()) return;
  untilPage = LastFall;
  LandQuestNextStep();
}
