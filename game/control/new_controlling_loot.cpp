// Taking what floats on the water: by sailing through it, or all of it at once and at a loss.

#include <algorithm>
#include <utility>

#include "engine/base/text.h"
#include "engine/scene/world.h"
#include "game/catalogue/loot.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/double_reward_dialog.h"
#include "game/control/new_controlling.h"
#include "game/core/analytics.h"
#include "game/core/log.h"
#include "game/core/save_game.h"
#include "game/core/whereabouts.h"
#include "game/save/saves_manager.h"
#include "game/services/live_event.h"
#include "game/services/vandrelok_properties.h"
#include "game/ships/b_core.h"
#include "game/ships/boosters_at_work.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/pick_up.h"
#include "game/ships/ship_state.h"
#include "game/ships/spoils.h"
#include "game/store/ads/advertising.h"
#include "game/store/purchaser.h"
#include "game/ui/introductions.h"

namespace {

// Distances, squared.
constexpr float InReach = 2.2f, LeftBehind = 12000;
// What the boats bring back when they are sent for everything.
constexpr float GatheredShare = 0.7f;

// ---- what a pickup is worth

int Times(int amount, int factor) { return CappedInt(static_cast<long long>(amount) * factor); }

int WithDifficulty(int gold) {
  float difficulty = SavesManager::Instance->Settings().difficulty;
  return CappedSum(gold, difficulty <= 0.65f ? gold / 2 : difficulty == 1 ? gold / 4 : 0);
}

int WithSeaRobbery(int gold) {
  if (!LiveEvent::IsOn(LiveEvent::Kind::SeaRobbery)) return gold;
  return CappedInt(gold + static_cast<long long>(gold) * VandrelokProperties::eventBattlegoldRate / 100);
}

bool IsGold(const PickUp& pickup) { return pickup.Type < 0; }

// What a location hides has to be sailed to.
bool CanBeGathered(const PickUp& pickup) { return !pickup.spawnedFromLocation && pickup.MeshesEnabled(); }

int CountOf(const PickUp& pickup, bool isGathered) {
  int count = IsGold(pickup) ? WithDifficulty(pickup.Count) : pickup.Count;
  return isGathered ? RoundEven(static_cast<float>(count) * GatheredShare) : count;
}

// ---- taking it

void PayGold(const PickUp& chest, int count) {
  int amount = WithSeaRobbery(Times(count, Purchaser::BoosterMult()));
  if (!chest.spawnedFromLocation) amount = BoostersAtWork::ApplyCompassToBattleGold(amount);
  int sum = Times(amount, Loot::WorthOf(chest.Type));
  if (sum == 0) return;
  SavesManager::Profile()->ChangePiastres(sum, true, true);
  Analytics::EventPiastrIn("ProcessPickup", sum);
}

// Tells how many the hold has no room for.
int StowGoods(const PickUp& pickup, int count) {
  const Tovar& goods = TowarListLoad::singletone->Tovars[pickup.Type];
  const int stowed = Spoils::Stow(goods, count);
  // A second flag of a kind is refused too, and is not worth coming back for.
  if (stowed == 0 && goods._Mass == 0 &&
      SavesManager::Profile()->FindStack(pickup.Type, SaveDataProfile::Hold) >= 0)
    return 0;
  if (stowed > 0 && goods._ID == TowarListLoad::ID_Silk)
    Analytics::EventSilkEarned(pickup.spawnedFromLocation ? "ChestOpening" : "Reward", stowed);
  return count - stowed;
}

// The gold of all that is gathered has been paid in one sum. What finds no room floats on. True if anything
// has come aboard.
bool Take(PickUp& pickup, bool isGathered) {
  const int count = CountOf(pickup, isGathered);
  if (count > 0 && IsGold(pickup) && !isGathered) PayGold(pickup, count);
  const int left = count > 0 && !IsGold(pickup) ? StowGoods(pickup, count) : 0;
  pickup.wasRefused = left > 0;
  pickup.hadNoRoom |= pickup.wasRefused && isGathered;
  if (left == 0) return pickup.ComeAboard(), true;
  pickup.Count = std::max(CappedInt(1LL * pickup.Count * left / count), 1);
  return left < count;
}

// Whoever has been told that his hold is full hears of it again once he has made room.
bool IsOffered(const PickUp& pickup) {
  if (!pickup.hadNoRoom) return true;
  const GoodsChange one[] = {{pickup.Type, 1, SaveDataProfile::Hold}};
  return Spoils::HasRoomFor(TowarListLoad::singletone->Tovars[pickup.Type], 1) &&
         SavesManager::Profile()->CanChangeGoods(one);
}

// ---- the same gold once more

constexpr auto Twice = Advertising::RewardType::DoubleAutoCollect;

void PayOnceMore(int gold) {
  SavesManager::Profile()->ChangePiastres(gold, true, false);
  Analytics::EventPiastrIn("AutoCollectDoubled", gold);
}

// All of it is aboard and saved by then: whatever becomes of the handbill, the fight or the ship, he has it.
void OfferOnceMore(int gold) {
  constexpr int worthAsking = 100;
  if (gold < worthAsking || Whereabouts::InLesson() || !Advertising::CanAskFor(Twice)) return;
  if (!Introductions::Tell(Topic::Handbills)) return;
  Advertising& advertising = *Advertising::singleton;
  constexpr auto decline = +[] { Advertising::Decline(Twice); };
  // The page of this fight would offer him the same again.
  constexpr auto sayNo = +[] {
    Advertising::Decline(Twice);
    Advertising::Decline(Advertising::RewardType::BonusGold);
  };
  auto read = [&advertising, gold] {
    advertising.ShowRewardedAdWithCallback(Twice, {advertising, [gold] { PayOnceMore(gold); }}, decline);
  };
  DoubleRewardDialog::singleton->Show(gold, sayNo, {advertising, read});
}

}  // namespace

void NewControlling::ProcessPickup() {
  bool gathersAll = std::exchange(PickUpAllWithPercent, false), hasTaken = false;
  Vec3 ship = MyShip()->Owner().Position();
  AnyLootAround = false;
  // A copy: what is taken leaves the list.
  for (const Ref<Object>& object : List(PickUp::lst_go)) {
    if (object->IsLeaving()) continue;
    PickUp& pickup = *object->Get<PickUp>();
    float distance = (object->Position() - ship).LengthSquared();
    if (distance > LeftBehind) World::Destroy(object, 1);
    // The player hears once that his hold is full, and again when he comes back.
    if (distance >= InReach) pickup.wasRefused = false;

    bool isGathered = gathersAll && CanBeGathered(pickup);
    bool isWanted = isGathered || (distance < InReach && !pickup.wasRefused);
    if (isWanted) hasTaken |= Take(pickup, isGathered);
    const bool isGone = isWanted && !pickup.wasRefused;
    if (!isGone && !pickup.spawnedFromLocation && IsOffered(pickup)) AnyLootAround = true;
  }
  if (!hasTaken) return;
  FittedShip::CalculateShipParametrs(false, true);
  SaveGame();
  if (gathersAll) OfferOnceMore(std::exchange(pendingAutoCollectPiastres, 0));
}

// ---- the loot button

int NewControlling::CalculatePendingAutoCollectPiastres() {
  if (!MyShip()) return 0;
  int sum = 0;
  for (const Ref<Object>& object : PickUp::lst_go) {
    const PickUp& pickup = *object->Get<PickUp>();
    if (object->IsLeaving() || !CanBeGathered(pickup)) continue;
    sum = CappedSum(sum, Times(CountOf(pickup, true), Loot::WorthOf(pickup.Type)));
  }
  return Times(BoostersAtWork::ApplyCompassToBattleGold(WithSeaRobbery(sum)), Purchaser::BoosterMult());
}

void NewControlling::PickUP() {
  Log::OutDebug("[NewControlling] PickUP called. Pending piastres: " +
                ToText(CalculatePendingAutoCollectPiastres()));
  if (std::exchange(PickUpAllWithPercent, true)) return;
  B_Core::MySelf->GetTreashure();
  CheckPickUp = -1;
  AnyLootAround = false;
  pendingAutoCollectPiastres = CalculatePendingAutoCollectPiastres();
  if (pendingAutoCollectPiastres > 0) {
    SavesManager::Profile()->ChangePiastres(pendingAutoCollectPiastres, true, false);
    Analytics::EventPiastrIn("AutoCollect", pendingAutoCollectPiastres);
  }
  BoostersAtWork::OnBattleLootCollected();
}
