#include "game/events/page_rewards.h"

#include <limits>

#include "engine/base/math.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/chance.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/events/new_event.h"
#include "game/events/town_task.h"
#include "game/save/saves_manager.h"
#include "game/save/sea_pay.h"

namespace {

// What scripts write instead of a position in the catalogue, for gold and for what is drawn.
enum Code { Gold = -2, GoldOfLanding = -200, FindOfLanding = -201, Rarity = -202, Remedy = -203 };

// One of the goods between two positions of the catalogue, and how many of them.
struct Find {
  int first, last, least = 1, most = 1;
};

struct Treasure {
  int gold;
  List<Find> finds;
};

// What a page pays behind a landing of this kind, or behind none. He has seen a room full of gold: it is
// worth more than all chests on the way there, and than a fight as long as that. No find takes more than a
// third of a small hold.
Treasure TreasureOf(ExploreLevelName landing) {
  switch (landing) {
    using enum ExploreLevelName;
    case TheSealOfDeath:
      return {1400, {{34, 36}, {41, 42}, {262, 263}, {276, 279}, {313, 313, 50, 69}, {319, 319, 10, 29}}};
    case ThePirateCamp:
      return {1200, {{34, 36}, {41, 42}, {23, 32, 50, 79}, {197, 202}}};
    case TheFieryPaths:
      return {1600, {{220, 220}, {28, 28, 70, 79}, {51, 51, 30, 49}}};
    case TheValleyOfDeath:
      return {1300, {{285, 291}}};
    case SwordsAndPincers:
      return {1200, {{57, 57, 6, 6}}};
    case TheForsakenTown:
      return {1300, {{59, 59, 7, 14}, {305, 305, 15, 19}, {306, 306, 6, 8}}};
    case TheBesiegedTown:
      return {1600, {{314, 314, 15, 19}, {30, 30, 150, 199}, {29, 29, 40, 59}}};
    case TheSecretFort:
    case None:
      break;
  }
  return {1300, {{25, 25, 150, 199}, {30, 30, 150, 199}, {197, 197}}};
}

bool IsLeftToChance(const CMD& step) { return step.param_int[0] <= GoldOfLanding; }

// One number that decides all that a step leaves to chance.
class Lot {
 public:
  static constexpr int None = -1;
  static int Any() { return Chance::loot.Range(0, std::numeric_limits<int>::max()); }

  explicit Lot(const CMD& step) : left(step.param_journ_save ? step.param_journ_save->Get() : None) {
    if (left == None) left = Any();
  }

  int Between(int least, int most) {
    int count = most - least + 1, drawn = left % count;
    left /= count;
    return least + drawn;
  }
  PageReward Draw(const Find& find) {
    int goods = Between(find.first, find.last);
    return {goods, Between(find.least, find.most)};
  }

 private:
  int left;
};

void KeepLot(CMD& step) {
  if (IsLeftToChance(step) && step.param_journ_save == Lot::None) step.param_journ_save = Lot::Any();
}

int MoreGoldOf(const PageReward& reward) {
  if (reward.tovarIndex >= 0 || reward.count <= 0) return 0;
  return CappedInt(1LL * reward.count * NimbusRemoteSettings::moreRewardAddProcent / 100);
}

void Raise(PageReward& reward) { reward.count = CappedSum(reward.count, MoreGoldOf(reward)); }

bool HasSuchArtefact(int goods) {
  // A gallery shows pages to nobody.
  if (!SavesManager::Profile()) return false;
  const SaveDataProfile& profile = *SavesManager::Profile();
  if (TowarListLoad::singletone->Tovars[goods]._Type != KOR_global::SlotType::Artefact) return false;
  for (int stack = 0; stack < profile.StackCount(); ++stack)
    if (profile.itemProduct[stack] == goods && profile.itemCount[stack] > 0) return true;
  return false;
}

// Instead of an artefact that he has he gets another one, or what else lies there.
PageReward DrawFind(const List<Find>& finds, Lot& lot) {
  const int drawn = lot.Between(0, finds.Count() - 1);
  const PageReward reward = lot.Draw(finds[drawn]);
  if (!HasSuchArtefact(reward.tovarIndex)) return reward;
  for (int i = 0; i < finds.Count(); ++i) {
    const Find& find = finds[(drawn + i) % finds.Count()];
    for (int goods = find.first; goods <= find.last; ++goods)
      if (!HasSuchArtefact(goods)) return {goods, lot.Between(find.least, find.most)};
  }
  return reward;
}

PageReward DrawByChance(const CMD& step, ExploreLevelName landing) {
  Lot lot(step);
  switch (step.param_int[0]) {
    case GoldOfLanding: {
      int about = TreasureOf(landing).gold, quarter = about / 4;
      return {Gold, SeaPay::Here(lot.Between(about - quarter, about + quarter - 1))};
    }
    case FindOfLanding:
      return DrawFind(TreasureOf(landing).finds, lot);
    case Rarity:
      return lot.Draw(Find{336, 348});
    default: {  // a remedy
      bool isMuch = landing == ExploreLevelName::TheBesiegedTown;
      int count = isMuch ? lot.Between(10, 12) : lot.Between(2, 5);
      return {lot.Between(0, 1) ? 44 : 326, count};
    }
  }
}

PageReward DrawUnraised(const CMD& step, ExploreLevelName landing) {
  if (IsLeftToChance(step)) return DrawByChance(step, landing);
  int code = step.param_int[0], amount = step.param_int[1];
  // Behind its gold a far sea's script has the number of that sea.
  bool isFar = code == Gold && step.param_int.Count() > 2;
  return {code, isFar ? SeaPay::OfSum(amount, step.param_int[2]) : amount};
}

}  // namespace

PageReward DrawReward(const CMD& step, ExploreLevelName landing) {
  PageReward reward = DrawUnraised(step, landing);
  if (step.param_int_save == Raised) Raise(reward);
  return reward;
}

int MoreGoldOf(const NewEvent& event) {
  const PageRewards& page = *event.pageRewards;
  int more = 0;
  for (int i = 0; i < page.drawn.Count() && !page.isPreview && !page.mustChoose; ++i)
    if (event.SCR[page.step + 1 + i].param_int_save != Raised)
      more = CappedSum(more, MoreGoldOf(page.drawn[i]));
  return more;
}

void RaiseGold(NewEvent& event) {
  PageRewards& page = *event.pageRewards;
  for (int i = 0; i < page.drawn.Count(); ++i) {
    if (MoreGoldOf(page.drawn[i]) == 0) continue;
    Raise(page.drawn[i]);
    event.SCR[page.step + 1 + i].param_int_save = Raised;
  }
}

void ReturnLot(CMD& step) {
  if (IsLeftToChance(step) && step.param_journ_save) step.param_journ_save = Lot::None;
}

bool IsPromise(const CMD& page) { return !page.param_int.empty() && page.param_int[0] == 1; }

PageRewards DrawPageRewards(NewEvent& event, int page) {
  const List<int>& mode = event.SCR[page].param_int;
  PageRewards rewards{
      .step = page, .isPreview = IsPromise(event.SCR[page]), .mustChoose = !mode.empty() && mode[0] == 2};
  ExploreLevelName landing = Landings::KindBefore(event, page);
  for (int i = page + 1; i < event.SCR.Count() && event.SCR[i].type == CommandTypes::ChangeItemAmount; ++i) {
    KeepLot(event.SCR[i]);
    rewards.drawn.push_back(DrawReward(event.SCR[i], landing));
  }
  bool isBeforeLesson =
      page + 1 < event.SCR.Count() && event.SCR[page + 1].type == CommandTypes::CreateQuestTemplate;
  if (auto pay = isBeforeLesson ? TownTasks::PayOf(event) : std::nullopt) {
    rewards.isPreview = true;
    rewards.drawn.push_back(*pay);
  }
  return rewards;
}
