/*
 * Keeps the captain's goods as stacks: one index into three parallel lists gives the product, the
 * count and the place. A stack is looked up by goods and place, or a free one is claimed, and
 * Count then changes its number and frees it at zero. Equipment slots hold stack indices, so they
 * are cleared together with the stack. A batch of changes is first checked as a whole, then
 * carried out with losses before gains, and announced last.
 */
#include <algorithm>
#include <limits>

#include "engine/base/math.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/analytics.h"
#include "game/core/in_game_events.h"
#include "game/core/save_game.h"
#include "game/save/profile_news.h"
#include "game/save/save_data_profile.h"
#include "game/save/undamaged.h"

namespace {

using KOR_global::SlotType;

// Stands for no goods in a stack, for an empty equipment slot, and for a search that found
// nothing.
constexpr int None = -1;

const Tovar& Goods(int index) { return TowarListLoad::singletone->Tovars[index]; }

bool IsHeldOnce(const Tovar& goods) {
  return goods.IsDecor() || goods.IsOfficer() || goods._Type == SlotType::Fraction;
}

// Adds up what each piece of one kind is worth.
template <class Worth>
int SumOfKind(const SaveDataProfile& profile, SlotType kind, int where, Worth worth) {
  int sum = 0;
  for (int i = 0, count = profile.StackCount(); i < count; ++i) {
    // Has to come before Goods, because a free stack has product -1, which is no index into the
    // catalogue.
    if (profile.itemCount[i] <= 0 || profile.itemWhere[i] != where || profile.itemProduct[i] < 0) continue;
    const Tovar& goods = Goods(profile.itemProduct[i]);
    if (goods._Type == kind)
      sum = CappedInt(sum + static_cast<long long>(profile.itemCount[i]) * worth(goods));
  }
  return sum;
}

// A stack that is used up is free for other goods, so no equipment slot may go on pointing at it. True when
// the hold has lost one.
bool Count(SaveDataProfile& profile, int stack, long long by) {
  // The sum is made in long long, so a full stack cannot overflow before it is capped. A stack of
  // 3 changed by -5 ends at 0.
  profile.itemCount[stack] = std::max(CappedInt(profile.itemCount[stack].Get() + by), 0);
  if (profile.itemCount[stack] > 0) return false;
  for (int_z& equipped : profile.allSlotsEqIndx)
    if (equipped == stack) equipped = None;
  // Without this FindStack could still match the old goods. The place stays as it was, and
  // TakeStack overwrites it when the stack is claimed again.
  profile.itemProduct[stack] = None;
  return profile.itemWhere[stack] == SaveDataProfile::Hold;
}

// Raises its news at once, which suits a single change. ChangeGoods calls Count directly, to hold
// the news back until the whole batch is done.
void ChangeStack(SaveDataProfile& profile, int stack, long long by) {
  if (Count(profile, stack, by)) ProfileNews::StackUsedUp.Raise();
}

// Looks at every place, not just the hold: a ship of this model that lies elsewhere also keeps her
// damage.
bool HasHull(const SaveDataProfile& profile, int model) {
  for (int i = 0, count = profile.StackCount(); i < count; ++i) {
    if (profile.itemCount[i] <= 0 || profile.itemProduct[i] < 0) continue;
    const Tovar& goods = Goods(profile.itemProduct[i]);
    if (goods._Type == SlotType::SHIP && goods._UnvrsalSysIndex == model) return true;
  }
  return false;
}

// Hit points are kept for each model, also of a ship that he has long sold: a new one does not get hers.
void ExpectWhole(SaveDataProfile& profile, const Tovar& goods) {
  int model = goods._UnvrsalSysIndex;
  // Must run before the goods are counted in. Afterwards HasHull would find the new ship herself,
  // and the old hit points would stay.
  if (goods._Type != SlotType::SHIP || HasHull(profile, model)) return;
  profile.shipCaseHP[model] = profile.shipSailsHP[model] = UndamagedHP;
}

// Whoever has heard of other changes may have moved the stack.
void OfferToEquip(SaveDataProfile& profile, int goods) {
  int stack = profile.FindStack(goods, SaveDataProfile::Hold);
  if (stack != None) ProfileNews::GoodsToEquip.Raise(profile, stack);
}

bool Stow(SaveDataProfile& profile, const Tovar& goods, int count, int where, bool autoequip) {
  // The hold is asked whatever `where` is. This refusal raises no news, while a lack of room below
  // does.
  if (IsHeldOnce(goods) && profile.FindStack(goods._SysIndex, SaveDataProfile::Hold) != None) return false;
  int stack = profile.TakeStack(goods._SysIndex, where);
  if (stack == None) {
    ProfileNews::GoodsRefused.Raise(where);
    return false;
  }
  ExpectWhole(profile, goods);
  ChangeStack(profile, stack, count);
  if (autoequip && where == SaveDataProfile::Hold) OfferToEquip(profile, goods._SysIndex);
  return true;
}

}  // namespace

// The three lists of a hand-made file need not be equally long.
int SaveDataProfile::StackCount() const {
  return std::min({itemProduct.Count(), itemCount.Count(), itemWhere.Count()});
}

// Gives the first match. A stack with fewer than `atLeast` pieces is passed over, and pieces from
// several stacks are not added together.
int SaveDataProfile::FindStack(int goods, int where, int atLeast) const {
  for (int i = 0, count = StackCount(); i < count; ++i)
    if (itemProduct[i] == goods && itemWhere[i] == where && itemCount[i] >= atLeast) return i;
  return None;
}

bool SaveDataProfile::Owns(int goods) const {
  for (int i = 0, count = StackCount(); i < count; ++i)
    if (itemProduct[i] == goods && itemCount[i] > 0) return true;
  return false;
}

// Prefers a stack that already holds these goods at this place, and otherwise claims the first
// free one. A claimed stack still counts 0 and so still passes for free: count the goods in before
// the next call, or other goods may be given the same stack.
int SaveDataProfile::TakeStack(int goods, int where) {
  if (int stack = FindStack(goods, where); stack != None) return stack;
  for (int i = 0, count = StackCount(); i < count; ++i) {
    if (itemCount[i] != 0) continue;
    itemProduct[i] = goods;
    itemWhere[i] = where;
    return i;
  }
  return None;
}

// `Type` is the index into the catalogue; the kind of goods is goods._Type.
bool SaveDataProfile::AddTovarUNIVERSAL(int Type, int Count, int where, bool autoequip, bool Upd_MainPanel) {
  const Tovar& goods = Goods(Type);
  if (goods._Type == SlotType::Artefact) Analytics::IncArtefacts(goods._ID);
  bool isStowed = Stow(*this, goods, Count, where, autoequip);
  if (isStowed && Upd_MainPanel && goods._Type == SlotType::Canonballs)
    ProfileNews::AmmunitionCounted.Raise();
  InGameEventManager::SendEvent(InGameEvents::OnItemsCountChanged, Type);
  return isStowed;
}

bool SaveDataProfile::DecTowarUNIVERSAL(int Type, int Count, int where) {
  // All or nothing: taking 5 from a stack of 3 finds no stack, and nothing changes.
  int stack = FindStack(Type, where, Count);
  if (stack == None) return false;
  ChangeStack(*this, stack, -static_cast<long long>(Count));
  InGameEventManager::SendEvent(InGameEvents::OnItemsCountChanged, Type);
  return true;
}

// A trial run that changes nothing. Each change is measured against the stacks as they are now,
// not as earlier changes in the list would leave them.
bool SaveDataProfile::CanChangeGoods(std::span<const GoodsChange> changes) const {
  // What the hold keeps of these goods once the losses of the batch are gone. Thus an officer may
  // leave and come back in one batch, though he is held once.
  auto leftInHold = [&](int goods) {
    int left = GetTowarCountUNIVERSAL(goods, Hold);
    for (const GoodsChange& change : changes)
      if (change.goods == goods && change.where == Hold && change.by < 0) left += change.by;
    return left;
  };
  int room = 0;
  // Free stacks are counted first; a loss that empties a stack adds one and a gain without a stack
  // takes one. Only the end result matters: with no stack free, giving away all of one kind and
  // taking another comes to 0 and is allowed.
  for (int i = 0, count = StackCount(); i < count; ++i) room += itemCount[i] == 0;
  for (auto [goods, by, where] : changes) {
    int held = GetTowarCountUNIVERSAL(goods, where);
    // Pieces in equipment slots are not spare, so a batch cannot give them away.
    if (by < 0 && GetSpareTowarCount(goods, where) + by < 0) return false;
    // Compared by subtraction, because held + by could itself overflow.
    if (by > 0 && held > std::numeric_limits<int>::max() - by) return false;
    if (by > 0 && IsHeldOnce(Goods(goods)) && leftInHold(goods) > 0) return false;
    if (by < 0 && held + by == 0) ++room;
    if (by > 0 && held == 0) --room;
  }
  return room >= 0;
}

// Nobody hears of it before all of it is done: whoever does may change goods himself.
bool SaveDataProfile::ChangeGoods(std::span<const GoodsChange> changes, bool autoequip) {
  if (!CanChangeGoods(changes)) return false;
  // Before one that only goes elsewhere has left.
  for (auto [goods, by, where] : changes)
    if (by > 0) ExpectWhole(*this, Goods(goods));
  // Gathered with |=, which calls Count for each loss; a short-circuiting || would skip the rest
  // after the first true.
  bool isStackUsedUp = false;
  // Losses go first because the check counted the stacks they free as room for the gains.
  for (auto [goods, by, where] : changes)
    if (by < 0) isStackUsedUp |= Count(*this, FindStack(goods, where), by);
  for (auto [goods, by, where] : changes)
    if (by > 0) Count(*this, TakeStack(goods, where), by);

  if (isStackUsedUp) ProfileNews::StackUsedUp.Raise();
  for (auto [goods, by, where] : changes) {
    if (by > 0 && where == Hold && autoequip) OfferToEquip(*this, goods);
    if (where == Hold && Goods(goods)._Type == SlotType::Canonballs) ProfileNews::AmmunitionCounted.Raise();
    InGameEventManager::SendEvent(InGameEvents::OnItemsCountChanged, goods);
  }
  SaveGame();
  return true;
}

int SaveDataProfile::GetSpareTowarCount(int Type, int where) const {
  int stack = FindStack(Type, where);
  if (stack == None) return 0;
  int spare = itemCount[stack];
  // Each slot that points at the stack takes one piece: 5 pieces with 2 equipped leave 3 to spare.
  for (int equipped : allSlotsEqIndx) spare -= equipped == stack;
  return std::max(spare, 0);
}

int SaveDataProfile::GetTowarCountUNIVERSAL(int Type, int where) const {
  int stack = FindStack(Type, where);
  return stack == None ? 0 : itemCount[stack].Get();
}

int SaveDataProfile::GetTowarCountUNIVERSAL(std::string_view id, int where) const {
  int index = TowarListLoad::singletone->GetTypeByID(id);
  // An id that the catalogue does not know counts as 0.
  return index == None ? 0 : GetTowarCountUNIVERSAL(index, where);
}

int SaveDataProfile::GetTowarCountTypeUNIVERSAL(SlotType what, int where) const {
  return SumOfKind(*this, what, where, [](const Tovar&) { return 1; });
}

int SaveDataProfile::GetTowarCountTypeUNIVERSAL_notPerk(SlotType what, int where) const {
  // Perks for small slots are worth 0 here, so they drop out of the sum without a loop of their
  // own.
  return SumOfKind(*this, what, where, [](const Tovar& goods) { return goods.IsSmallSlotPerk() ? 0 : 1; });
}

int SaveDataProfile::GetTowarCountAsTeamXP(SlotType what, int where) const {
  return SumOfKind(*this, what, where, [](const Tovar& goods) { return goods._TeamXP; });
}

void SaveDataProfile::ChangeXpPoints(int addOrDecrease, bool showNotify) {
  int points = TowarListLoad::XP_pointTowar->_SysIndex;
  bool hasChanged = false;
  if (addOrDecrease > 0) hasChanged = AddTovarUNIVERSAL(points, addOrDecrease, Hold, false, false);
  // Negated as long long, since the lowest int has no positive counterpart; CappedInt brings it
  // back into range.
  if (addOrDecrease < 0) hasChanged = DecTowarUNIVERSAL(points, CappedInt(-1LL * addOrDecrease), Hold);
  if (hasChanged && showNotify) ProfileNews::ExperienceChanged.Raise(addOrDecrease);
  ProfileNews::ExperienceCounted.Raise();
}
