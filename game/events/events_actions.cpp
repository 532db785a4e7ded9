// What scripts do.

#include <climits>

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/core/analytics.h"
#include "game/core/chance.h"
#include "game/core/log.h"
#include "game/core/now.h"
#include "game/core/save_game.h"
#include "game/core/whereabouts.h"
#include "game/events/event_news.h"
#include "game/events/events.h"
#include "game/events/journal_rules.h"
#include "game/events/new_event.h"
#include "game/events/page_rewards.h"
#include "game/events/step_kind.h"
#include "game/loc/v_localization.h"
#include "game/save/achievement.h"
#include "game/save/saves_manager.h"
#include "game/ships/spoils.h"
#include "game/store/purchaser.h"
#include "game/ui/goods_pictures.h"
#include "game/ui/hud_panels.h"
#include "game/ui/introductions.h"
#include "game/ui/v_black_screen.h"
#include "game/ui/v_notify.h"
#include "game/world/map_loader.h"
#include "game/world/new_global_map.h"

namespace {

using enum CommandTypes;
using KOR_global::SlotType;

constexpr int Hold = SaveDataProfile::Hold;

SaveDataProfile& Profile() { return *SavesManager::Profile(); }

// ---- gold and goods. The player is told what has really changed.

void ChangeGold(int change) {
  change = std::max(change, -Profile().piastresAmount.Get());
  Profile().ChangePiastres(change, true, false);
  if (change > 0) Analytics::EventPiastrIn("QuestScript", change);
  if (change < 0) Analytics::EventPiastrOut("QuestScript", -change);
  EventNews::GoodMoment.Raise("reward");
}

// As many as are there. Tells how many these were.
int Take(const Tovar& goods, int most, int where) {
  int count = std::min(most, Profile().GetTowarCountUNIVERSAL(goods._SysIndex, where));
  if (count > 0) Profile().DecTowarUNIVERSAL(goods._SysIndex, count, where);
  return count;
}

int TakeFromHold(const Tovar& goods, int most) {
  int count = Take(goods, most, Hold);
  if (count > 0) GoodsPictures::TellOfGoods(goods, -count);
  return count;
}

// False while there is no room for them. Of what he needs but once, he may have one already.
bool Add(const Tovar& goods, int count, int where) {
  bool isAdded = Profile().AddTovarUNIVERSAL(goods._SysIndex, count, where, goods.IsOfficer(), false);
  if (isAdded && where == Hold) {
    GoodsPictures::TellOfGoods(goods, count);
    EventNews::GoodMoment.Raise("reward");
  }
  return isAdded || Profile().GetTowarCountUNIVERSAL(goods._SysIndex, Hold) > 0;
}

// What the step pays: what its page has promised, if it stands right behind one.
PageReward RewardOf(const NewEvent& eve, int ex) {
  int first = ex;
  while (first > 0 && eve.SCR[first - 1].type == ChangeItemAmount) --first;
  const std::optional<PageRewards>& page = eve.pageRewards;
  if (!page || page->step != first - 1) return DrawReward(eve.SCR[ex], Landings::KindBefore(eve, ex));
  return page->Pays(ex - first) ? page->drawn[ex - first] : PageReward();
}

// A saved game does not know what was picked on the page. So when that has to wait, what else there was is
// marked as settled.
void SettleOthers(NewEvent& eve, int ex) {
  if (!eve.pageRewards || !eve.pageRewards->mustChoose) return;
  while (++ex < eve.SCR.Count() && eve.SCR[ex].type == ChangeItemAmount) eve.SCR[ex].param_int_save = Settled;
}

// Nobody is kept from sailing by what he has won: it waits where he can make room for it.
bool IsTooHeavy(const PageReward& reward) {
  if (reward.tovarIndex < 0 || reward.count <= 0 || Whereabouts::InHarbour()) return false;
  const Tovar& goods = TowarListLoad::singletone->Tovars[reward.tovarIndex];
  return !goods.IsOfficer() && !Spoils::HasRoomFor(goods, reward.count);
}

void LeaveInHarbour(const PageReward& reward) {
  const Tovar& goods = TowarListLoad::singletone->Tovars[reward.tovarIndex];
  Profile().purchases.pendingGoods.push_back({.itemId = goods._ID, .count = reward.count, .isGift = true});
  V_Notify::AddNotify({.view = GoodsPictures::GetIconTovar(&goods), .HideTime = 9, .text = "reward_waits"});
}

bool ChangeItems(NewEvent& eve, int ex) {
  CMD& step = eve.SCR[ex];
  PageReward reward = RewardOf(eve, ex);
  bool isOwed = reward.count != 0 && step.param_int_save != Settled;
  if (isOwed && IsTooHeavy(reward)) {
    LeaveInHarbour(reward);
  } else if (isOwed && !PayReward(reward, step.param_int[0])) {
    SettleOthers(eve, ex);
    return false;
  }
  if (isOwed && step.param_int_save == Raised) step.param_int_save = 0;
  ReturnLot(step);
  return true;
}

bool ChangeWarehouse(const NewEvent& eve, const CMD& step) {
  if (eve.pageRewards && eve.pageRewards->mustChoose) return true;
  const Tovar& goods = TowarListLoad::singletone->Tovars[step.param_int[0]];
  int change = step.param_int[1], where = step.param_event[0].lock()->SaveIndex;
  if (change > 0) return Add(goods, change, where);
  Take(goods, -change, where);
  return true;
}

// ---- the crew

constexpr int Everybody = -1;

// As many men at these stations, of whatever rank.
void Dismiss(std::initializer_list<SlotType> stations, int count) {
  auto dismiss = [&](int rank) {
    for (SlotType station : stations) count -= TakeFromHold(*TowarListLoad::TeamRank(station, rank), count);
  };
  auto isAnybodyLeft = [&] {
    return std::ranges::any_of(
        stations, [](SlotType station) { return Profile().GetTowarCountTypeUNIVERSAL(station, Hold) > 0; });
  };
  if (count == Everybody) {
    count = INT_MAX;
    for (int rank = 1; rank <= 5; ++rank) dismiss(rank);
    return;
  }
  while (count > 0 && isAnybodyLeft()) dismiss(Chance::crew.Range(1, 6));
}

// Good news brings the crew no further than this, but spirits that victories have raised stay as they are.
void ChangeMorale(int change) {
  constexpr float mostByNews = 100;
  NewControlling& helm = *NewControlling::singletone;
  float before = helm.CurrentMorale(), after = before + static_cast<float>(change);
  helm.SetCurrentMorale(change > 0 ? std::max(before, std::min(after, mostByNews)) : after);
  helm.ChangeMorale(0, 0, 0);
}

void ChangeRegard(int faction, int change) { SavesManager::Fractions().ChangeFrac2Player(faction, change); }

bool CountForAchievement(int achievement, int amount) {
  bool isOne = achievement >= 0 && achievement <= static_cast<int>(Achievement::Wukong);
  if (isOne)
    Profile().achievements.UpdateAchievement(achievement, amount);
  else
    Log::OutError("Achievement not defined: " + ToText(achievement));
  return isOne;
}

// ---- other scripts

NewEvent* FindScript(std::string_view id) {
  int index = Events::GetEventIndex(id);
  return index < 0 ? nullptr : Events::NewEventsList()[index].get();
}

// For as many days as the step names.
void Enable(const std::string& id, const CMD& step) {
  Events::Singletone->EnableQuest(id, step.param_int.empty() ? 0 : step.param_int[0]);
}

// The list ends with its sign, and nothing stands behind the last one.
std::string DrawId(const std::string& list) {
  List<std::string> ids = Split(list, ';');
  std::string id = ids[Chance::stories.Range(0, ids.Count() - 1)];
  Log::OutDebug("EnableEventRandom: " + id);
  return id;
}

void Disable(const CMD& step) {
  NewEvent* script = FindScript(step.param_str[0]);
  if (!script) return;
  // The way that orders it goes on.
  script->ENABLE = 0;
  Events::ResetEventParams(*script);
  if (!step.param_int.empty()) script->DaysTo_Unblock = step.param_int[0];
}

void BeginAgain(NewEvent& script) {
  Events::ResetEventParams(script);
  Events::Singletone->MarkAsRead(script);
  script.MoveTo(0);
}

void JumpToEnd(std::string_view id) {
  if (NewEvent* script = FindScript(id)) script->MoveTo(script->SCR.Count() - 1);
}

void SetPrice(NewEvent& town, int percent) {
  auto step = std::ranges::find(town.SCR, Town, &CMD::type);
  if (step == town.SCR.end()) return;
  step->param_int_save = percent;
  step->isPriceSet = true;
  Events::Singletone->Refresh_small_icons();
}

// ---- the journal

// What follows from an answer is a script of its own, whose id goes on behind that of the quest.
bool HasNotesBefore(const NewEvent& eve, int ex) {
  auto isNote = [](const CMD& step) { return step.type == CommandTypes::MakeNoteInJournal; };
  return eve.ID.find('/') != std::string::npos || std::any_of(eve.SCR.begin(), eve.SCR.begin() + ex, isNote);
}

void ReportBeginning(const NewEvent& eve, int ex) {
  if (!HasNotesBefore(eve, ex)) Analytics::EventQuestStarted(eve);
  if (!eve.IS_LEGEND) return;
  while (ex >= 0 && eve.SCR[ex].type != ShowWindow) --ex;
  if (ex >= 0) Analytics::EventQuestStepComplete(eve.ID, "00_" + eve.SCR[ex].param_str[0]);
}

// It stands above all that he has got before, and keeps its place among them until it begins anew.
void GiveItsPlace(NewEvent& story) {
  if (story.NotedAs > 0) return;
  int last = 0;
  for (const auto& other : Events::NewEventsList()) last = std::max(last, other->NotedAs);
  story.NotedAs = CappedSum(last, 1);
}

void MarkAsNew(NewEvent& eve, int ex) {
  JournalRules::HearOf(eve);
  GiveItsPlace(*Events::StoryOf(eve));
  if (eve.NewQwestInJournal) return;
  ReportBeginning(eve, ex);
  eve.NewQwestInJournal = true;
  const char* news = HasNotesBefore(eve, ex) ? "task_goes_on" : "task_begins";
  // Of his first one the mate will tell him.
  if (eve.HAVE_QWEST && Introductions::Tell(Topic::Tasks))
    V_Notify::AddNotify(
        {.view = Assets::Load<Sprite>("icons/quest"),
         .text = FillPlaceholder(V_Localization::GetTextLang(news), 0, V_Localization::GetTextLang(eve.NAME)),
         .ColorGreen = true});
  Events::Singletone->CheckNewJournalMessage();
}

// ---- another sea

void ShowName(int sea) {
  HudPanels& hud = *HudPanels::Instance;
  hud.Map_title_text->SetText(V_Localization::GetTextLang("mapname_" + ToText(sea)));
  // Text and plate fade by these.
  hud.Map_title_text->color.a = 1;
  hud.Map_title_bg->color.a = 0.9f;
  hud.Map_title->SetActive(true);
}

void ComeTo(int sea) {
  NewGlobalMap& map = *NewGlobalMap::singletone;
  map.ClearOpenWorld();
  NoteSea();
  MapLoader::singletone->LOAD_MAP(sea);
  SaveGame();
  ShowName(sea);
  Events::Singletone->NEW_DisablingEnablingEventsPoint();
  map.SaveRespawnParameters();
}

void SailTo(int sea) {
  V_delegate come{Events::Singletone, [sea] { ComeTo(sea); }};
  if (Now::Map()) return V_blackScreen::CallBlackScreen(come);
  NewGlobalMap::singletone->ShowMap(true, come, true);
}

// ---- kinds of steps

using Turn = const ScriptTurn&;

const StepKinds gains{
    {.type = ChangeItemAmount,
     .needs = {.ints = 2},
     .act = [](Turn t) { return ChangeItems(*t.script, t.index); }},
    {.type = ChangeItemAmountForWarehouse,
     .needs = {.ints = 2, .events = 1},
     .act = [](Turn t) { return ChangeWarehouse(*t.script, t.step); }},
    {.type = ChangeFactionReputation,
     .needs = {.ints = 2},
     .act = [](Turn t) { return ChangeRegard(t.step.param_int[0], t.step.param_int[1]), true; }},
    {.type = GetAchievement,
     .needs = {.ints = 2},
     .act = [](Turn t) { return CountForAchievement(t.step.param_int[0], t.step.param_int[1]); }},
    {.type = RemoveSailsmans,
     .needs = {.ints = 2},
     .act =
         [](Turn t) {
           Dismiss({SlotType::Team_Abordage, SlotType::Team_Parus, SlotType::Team_Canon},
                   t.step.param_int[0]);
           Dismiss({SlotType::Team_wunded}, t.step.param_int[1]);
           return true;
         }},
    {.type = ChangeMoral,
     .needs = {.ints = 1},
     .act = [](Turn t) { return ChangeMorale(t.step.param_int[0]), true; }},
};

const StepKinds scripts{
    {.type = EnableEvent,
     .needs = {.texts = 1},
     .act = [](Turn t) { return Enable(t.step.param_str[0], t.step), true; }},
    {.type = EnableEventRandom,
     .needs = {.texts = 1},
     .act = [](Turn t) { return Enable(DrawId(t.step.param_str[0]), t.step), true; }},
    {.type = DisableEvent, .needs = {.texts = 1}, .act = [](Turn t) { return Disable(t.step), true; }},
    // The quest waits here for whoever takes it on.
    {.type = EndQuest,
     .needs = {.texts = 1},
     .act = [](Turn t) { return JumpToEnd(t.step.param_str[0]), false; }},
    {.type = GoToBeginning, .act = [](Turn t) { return BeginAgain(*t.script), true; }},
};

const StepKinds world{
    {.type = MakeNoteInJournal, .act = [](Turn t) { return MarkAsNew(*t.script, t.index), true; }},
    {.type = RemoveAnyNoteFromJournal,
     .act = [](Turn t) { return Events::Singletone->MarkAsRead(*t.script), true; }},
    {.type = SetPriceInTown,
     .needs = {.ints = 1, .events = 1},
     .act = [](Turn t) { return SetPrice(*t.step.param_event[0].lock(), t.step.param_int[0]), true; }},
    {.type = LoadMap, .needs = {.ints = 1}, .act = [](Turn t) { return SailTo(t.step.param_int[0]), true; }},
};

}  // namespace

bool PayReward(const PageReward& reward, int code) {
  if (reward.tovarIndex < 0) {
    bool isBoosted = reward.count > 0 && code == Tovar::PiastresIndex;
    ChangeGold(CappedInt(1LL * reward.count * (isBoosted ? Purchaser::BoosterMult() : 1)));
    return true;
  }
  const Tovar& goods = TowarListLoad::singletone->Tovars[reward.tovarIndex];
  if (reward.count < 0) return TakeFromHold(goods, -reward.count), true;
  return Add(goods, reward.count, Hold);
}
