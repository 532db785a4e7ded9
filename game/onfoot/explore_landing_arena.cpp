/*
 * Sends waves of foes bought from a growing budget, and pays gold for beating them, within a
 * landing told by a script. The base class looks up the current task's handler in DeedsOfTasks and
 * calls it again each update until the handler moves the script on. The handlers here send a wave,
 * wait for its end, offer the choice to leave, and count up. waveNumber and pointsTotal are static
 * and start anew in OnCreated, while given belongs to one landing and records what has been paid.
 */
#include "game/onfoot/explore_landing_arena.h"

#include <algorithm>
#include <utility>

#include "engine/base/culture.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/routine.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "engine/sound/sound.h"
#include "game/core/analytics.h"
#include "game/core/chance.h"
#include "game/core/extensions.h"
#include "game/core/v_sound_music.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/skeleton.h"
#include "game/save/saves_manager.h"
#include "game/save/v_leaderboards.h"
#include "game/ui/v_message.h"

static const ComponentClass<ArenaVariableStore> registeredStore("ArenaVariableStore");
static const ComponentClass<ExploreLandingArena, ExploreLandingQuest> registered("ExploreLandingArena");

namespace {

using enum LandTaskTypes;

constexpr int incPointsPerWave = 200, checkPointWaves = 5;
constexpr const char* Invitation = "DLC_Town_Arena";

std::string Filled(const char* key, std::initializer_list<std::string> values) {
  std::string text = V_Localization::GetTextLang(key);
  int place = 0;
  // Values fill the placeholders by position, the first one number 0, so their order must match
  // the translated text.
  for (const std::string& value : values) text = FillPlaceholder(text, place++, value);
  return TextFormatting::FormatGameText(text);
}

std::string Gold(int amount) { return Int32Extensions::ToStringWithThousands(amount); }

}  // namespace

void ArenaVariableStore::Fields(FieldList& f) {
  f.Content("enemySpawnPoints", &ArenaVariableStore::enemySpawnPoints);
  f.Content("playerSpawnPoint", &ArenaVariableStore::playerSpawnPoint);
}

void EnemySettings::Fields(FieldList& f) {
  f.Content("name", &EnemySettings::name);
  f.Content("models", &EnemySettings::models);
  f.Content("shots", &EnemySettings::shots);
  f.Content("blockChance", &EnemySettings::blockChance);
  f.Content("hp", &EnemySettings::hp);
  f.Content("fastReload", &EnemySettings::fastReload);
  f.Content("lvlOfAppearance", &EnemySettings::lvlOfAppearance);
  f.Content("costPoints", &EnemySettings::costPoints);
}

void ExploreLandingArena::Fields(FieldList& f) {
  ExploreLandingQuest::Fields(f);
  f.Shared("waveNumber", &waveNumber);
  f.Shared("pointsTotal", &pointsTotal);
  f.Content("kinds", &ExploreLandingArena::kinds);
  f.Content("horn", &ExploreLandingArena::horn);
}

const ExploreLandingQuest::Deeds& ExploreLandingArena::DeedsOfTasks() const {
  using Arena = ExploreLandingArena;
  // Built once for all arenas, from the base's table with two handlers replaced and two added. The
  // casts are needed because the table holds pointers to members of the base class. They hold good
  // because the table is only handed out by an arena, which then calls them on itself.
  static const Deeds deeds = [this] {
    Deeds all = ExploreLandingQuest::DeedsOfTasks();
    all[ArenaWave] = static_cast<Deed>(&Arena::LandQuestSpounWave);
    all[DefeatEnemies] = static_cast<Deed>(&Arena::AwaitEndOfWave);
    all[ShowMultiChoiceWindow] = static_cast<Deed>(&Arena::LandQuestShowMultiChoiceWindow);
    all[EndWave] = static_cast<Deed>(&Arena::ArenaEndWave);
    return all;
  }();
  return deeds;
}

// ---- what he wins

int ExploreLandingArena::GetPointsForWave(int wave) { return incPointsPerWave * ((wave + wave * wave) / 2); }

// The whole-number division rounds down to a multiple of five: 7 beaten waves count as 5 and keep
// 200 * 15 = 3000, while 4 keep nothing.
int ExploreLandingArena::KeptAfter(int beaten) {
  return GetPointsForWave(beaten / checkPointWaves * checkPointWaves);
}

int ExploreLandingArena::GetPoints(bool hasFallen) {
  // waveNumber is the wave being fought, so only those before it count. Falling in wave 11 keeps
  // what 10 waves are worth, 11000.
  return hasFallen ? KeptAfter(waveNumber - 1) : pointsTotal;
}

void ExploreLandingArena::GiveReward(int amount) {
  // The amount is a total, not an addition, and only the part above given is paid. With 3000 paid
  // after wave 5, leaving after wave 6 with 4200 pays 1200. Repeating a total pays nothing.
  if (amount <= given) return;
  int more = amount - given;
  SavesManager::Profile()->ChangePiastres(more, true, false);
  Analytics::EventPiastrIn("ArenaReward", more);
  V_Leaderboards::AddScoreToArenaLeaderboard(amount, std::exchange(given, amount));
}

// ---- from wave to wave

void ExploreLandingArena::OnCreated() {
  ExploreLandingQuest::OnCreated();
  waveNumber = 1;
  pointsTotal = 0;
  // A kind that costs nothing would never use up the budget, and the loop in LandQuestSpounWave
  // would not end. One such kind therefore empties the whole list.
  if (std::ranges::none_of(kinds, [](const EnemySettings& kind) { return kind.costPoints <= 0; })) return;
  EngineLog::Error("the arena has a kind of foes that costs nothing: nobody comes");
  kinds.clear();
}

// The base's Populate is not called, so its limit of one striker at a time, its escaper and its
// remembered chests are not set up here. The positive radius ends the truce that Furnish began.
void ExploreLandingArena::Populate(Object& mainland) {
  arenaVariableStore = mainland.GetBelow<ArenaVariableStore>();
  Explore::AgrRadius = 2.42f;
  if (int index = Events::GetEventIndex(Invitation); index >= 0)
    Events::Singletone->Complete(*Events::NewEventsList()[index]);
}

// Needs the store that Populate finds, so it can be asked only after that.
Pose ExploreLandingArena::FirstStep() const {
  const Object& place = *arenaVariableStore->playerSpawnPoint;
  return {place.Position(), place.Rotation()};
}

void ExploreLandingArena::LandQuestSpounWave(LandTaskCondition&) {
  // Wave 1 has 9 points and wave 3 has 17. At a price of 5 that buys one foe and three foes, and
  // what is left over is lost.
  int budget = waveNumber * 4 + 5;
  for (;;) {
    // Gathered anew for every foe, as fewer kinds are affordable while the budget shrinks.
    List<const EnemySettings*> choice;
    for (const EnemySettings& kind : kinds)
      if (kind.CanGetThisUnit(waveNumber, budget)) choice.push_back(&kind);
    if (choice.empty() || arenaVariableStore->enemySpawnPoints.empty()) break;
    const EnemySettings& kind = *choice[Chance::crew.Range(0, choice.Count())];
    Send(kind);
    budget -= kind.costPoints;
  }
  V_Sound_Music::PlayClipAt(horn, Hero::figure->Position(), 0.7f, 1, 4);
  LandQuestNextStep();
}

// Each wave is a little stronger than the one before.
void ExploreLandingArena::Send(const EnemySettings& kind) {
  const List<Ref<Object>>& places = arenaVariableStore->enemySpawnPoints;
  const Object& place = *places[Chance::crew.Range(0, places.Count())];
  constexpr float room = 0.03f;
  // A small random shift, so that foes who draw the same place do not stand in one spot.
  Vec3 beside{Chance::crew.Range(-room, room), 0, Chance::crew.Range(-room, room)};
  // Bring returns nothing for a model without a Skeleton, and the result is used unchecked below,
  // so every model listed for a kind must have one.
  Ref<Skeleton> foe = Bring(kind.models[Chance::crew.Range(0, kind.models.Count())],
                            {place.Position() + beside, place.Rotation()}, false);
  // One percent per wave, for damage and health alike: in wave 21 the factor is 1.2, and 50 hp
  // become 60.
  float more = 1 + static_cast<float>(waveNumber - 1) / 100;
  foe->ImOnlyWalk = foe->IsCrabe;
  if (foe->IsCrabe) foe->Owner().SetLocalScale(foe->Owner().LocalScale() * 0.8f);
  foe->SetDmgBuff(more);
  foe->HP = static_cast<float>(kind.hp) * more;
  foe->BlockChance = kind.blockChance;
  foe->Shoots = kind.shots;
  foe->FastReload = kind.fastReload;
}

void ExploreLandingArena::AwaitEndOfWave(LandTaskCondition&) {
  constexpr float pauseDuration = 1.5f;
  if (CheckForEnemies()) return;
  // The cheer belongs to the moment before any pause has been counted. After it, this task stays
  // current for another 1.5 seconds.
  if (pause == 0)
    V_Sound_Music::PlayClipAt(Explore::Singletone->VictoryCrowd, Hero::figure->Position(), 0.8f, 1, 6);
  if ((pause += Time::Frame()) < pauseDuration) return;
  pause = 0;
  // These sums add up to GetPointsForWave: after three waves 200 + 400 + 600 = 1200.
  pointsTotal += waveNumber * incPointsPerWave;
  GiveReward(KeptAfter(waveNumber));  // however he leaves
  LandQuestNextStep();
}

void ExploreLandingArena::ArenaEndWave(LandTaskCondition& task) {
  // Raised only after the wave has been paid for, since the reward and the choice window both take
  // waveNumber as the wave just beaten.
  ++waveNumber;
  LandQuestHealPlayer(task);
}

std::string ExploreLandingArena::KindsOfWave(int wave) const {
  std::string names;
  for (const EnemySettings& kind : kinds)
    if (kind.lvlOfAppearance <= wave)
      Culture::device.AddToList(names, V_Localization::GetTextLang(kind.name));
  return names;
}

// He knows what he has, what the next wave brings, who may come, and what he keeps if he falls.
void ExploreLandingArena::LandQuestShowMultiChoiceWindow(LandTaskCondition& task) {
  int next = waveNumber + 1;
  std::string text = Filled(
      task.stringParams[0].c_str(),
      {Gold(GetPoints(false)), Gold(GetPointsForWave(next)), KindsOfWave(next), Gold(KeptAfter(waveNumber))});
  // The task number for fighting on is copied into the lambda, because the answer comes after this
  // call has ended.
  V_Message::ShowMessageChoice(text, task.stringParams[2], task.stringParams[4],
                               {this, [this] { TakeReward(); }},
                               {this, [this, fightOn = task.intParams[1]] { LandQuestNextStep(fightOn); }});
  V_Message::singletone->Entitle(Invitation);
}

// ---- its end

void ExploreLandingArena::TakeReward() {
  // Must come first, while the current task is still the one that asked: its first number says
  // where the script goes on.
  LandQuestNextStep(CurrentStep()->intParams[0]);
  isOver = true;
  GiveReward(GetPoints(false));
  Explore::Singletone->LeaveLand();
}

void ExploreLandingArena::OnFrame() {
  if (CaptainOnFoot::Singletone && CaptainOnFoot::PlayerDied() && !std::exchange(hasFallen, true))
    Start(ShowLoseMessage());
}

Routine ExploreLandingArena::ShowLoseMessage() {
  // Shorter than the five seconds that Explore waits before it leaves for the chart, so he reads
  // this while still ashore.
  co_await GameSeconds(3);
  int amount = GetPoints(true);
  V_Message::ShowMessage(Filled("DLC_Town_Arena_Lost", {Gold(amount)}), "ok").Entitle(Invitation);
  // Adds only what the fifth waves have not already paid: after falling in wave 6, 3000 is due and
  // 3000 is given, so nothing is added.
  GiveReward(amount);
  isOver = true;
}

// The list opens when the black screen has gone.
void ExploreLandingArena::OnDestroyed() {
  // Set only by taking the gold or by falling, so a landing that ends in another way shows no
  // list.
  if (isOver) V_Leaderboards::ShowLeaderboard();
}

std::string ExploreLandingArena::Farewell() const { return Filled("exit_game_arena", {Gold(given)}); }

AbstractExploreLogic::Task ExploreLandingArena::CurrentTask() const {
  return {.title = Invitation, .text = "arena_task"};
}
