/*
 * Draws by chance what a chest yields and hands it out at once, as gold, cargo or a key.
 * ChestOpening calls GiveGold first and GiveGoods a little later, once each per opening. For gold,
 * DrawGold picks the range by where the captain is, then Pay multiplies the sum and books it. For
 * goods a chain of rolls is made, and a key takes the place of everything but the silk.
 */
#include "game/onfoot/chest_loot.h"

#include <algorithm>
#include <string_view>

#include "engine/assets/picture.h"
#include "engine/base/text.h"
#include "game/catalogue/loot.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/analytics.h"
#include "game/core/chance.h"
#include "game/core/log.h"
#include "game/crew/crew.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/explore_landing_totems.h"
#include "game/save/saves_manager.h"
#include "game/save/sea_pay.h"
#include "game/ships/ship_params.h"
#include "game/ships/ship_state.h"
#include "game/ships/spoils.h"
#include "game/store/purchaser.h"
#include "game/ui/v_notify.h"

namespace {

constexpr std::string_view Source = "ChestOpening";

// The greater the merchant, the more silk.
struct SilkDrop {
  std::string_view LootId;  // of the ship
  int Min, Max, Chance;     // percent
};
constexpr SilkDrop AbordageSilkTable[] = {{"Мелкий_Торговец", 1, 1, 0},
                                          {"Средний_Торговец", 1, 2, 5},
                                          {"Большой_Торговец", 2, 3, 10},
                                          {"Огромный_Торговец", 2, 3, 15},
                                          {"Легендарный_Торговец", 3, 5, 20}};

void Pay(int gold, bool isBuffed) {
  gold = SeaPay::Here(gold) * Purchaser::BoosterMult();
  SavesManager::Profile()->ChangePiastres(gold, true, isBuffed);
  Analytics::EventPiastrIn(Source, gold);
}

void TryGiveAbordageSilk() {
  Ref<ShipState> prize = MyShip() ? StateOf(MyShip()->UnderAbordage) : nullptr;
  if (!prize || !prize->LootLink) return;
  const std::string& id = prize->LootLink->ID;
  auto drop = std::ranges::find(AbordageSilkTable, id, &SilkDrop::LootId);
  if (drop == std::end(AbordageSilkTable)) return;
  int roll = Chance::loot.Range(0, 100);
  Log::OutDebug("Abordage silk: loot=" + id + " chance=" + ToText(drop->Chance) + "% roll=" + ToText(roll));
  const Tovar* silk = FindTovar(TowarListLoad::singletone->Tovars, TowarListLoad::ID_Silk);
  // With a chance of 5 the rolls 0 to 4 win out of 0 to 99. With 0 none does, so the smallest
  // merchant never yields silk.
  if (roll >= drop->Chance || !silk) return;
  int count = Chance::loot.Range(drop->Min, drop->Max + 1);
  // The event counts what was stowed, not what was drawn, and is left out when that is nothing.
  if (int stowed = Spoils::Stow(*silk, count)) Analytics::EventSilkEarned(Source, stowed);
}

bool IsLucky(float least) { return Chance::loot.Range(0.0f, 1.0f) >= least; }

// Her captain's chest is worth the long fight.
bool IsOnGreatShip() {
  constexpr int great = 600;
  Ref<ShipState> prize = MyShip() ? StateOf(MyShip()->UnderAbordage) : nullptr;
  return prize && prize->ParamsLink && prize->ParamsLink->Base_MaxHP_Case >= great;
}

// On a long walk, and on deck of a great ship. On the way to a treasure lies small change: that is the best
// of its island.
bool IsRich() { return IsOnGreatShip() || Explore::Singletone->FREE_EXPLORE; }

// The argument matters only in poorer places: a rich one has its own range, whatever is passed.
int DrawGold(int least) { return IsRich() ? Chance::loot.Range(220, 450) : Chance::loot.Range(least, 120); }

// As long as he lacks one of those that open the gate.
bool GiveKey() {
  const Ref<AbstractExploreLogic>& mission = Explore::Singletone->exploreLogic;
  if (!mission || !mission->Get<ExploreLandingTotems>() || !ExploreLandingTotems::HasKeys() ||
      ExploreLandingTotems::LandQwestKeys >= ExploreLandingTotems::Keys)
    return false;
  ++ExploreLandingTotems::LandQwestKeys;
  V_Notify::AddNotify(Toast::OfChange(Assets::Load<Sprite>("icons/key"), 1));
  return true;
}

}  // namespace

void ChestLoot::GiveGold() { Pay(DrawGold(40), true); }

// Each roll is made only if those before it failed, so the odds multiply: about 7% for an
// artefact, 37% (0.93 x 0.4) for scrolls, 12% for medicine, 32% for gold and 12% for the claw.
// Whoever changes one threshold shifts the odds of all branches below it.
void ChestLoot::GiveGoods() {
  // Artefacts that lie side by side in the catalogue.
  constexpr int firstArtefact = 285, lastArtefact = 290;
  TryGiveAbordageSilk();
  // A key ends the matter, but the silk has been rolled for by then.
  if (GiveKey()) return;
  if (IsLucky(0.93f)) {
    // The upper bound is left out of the draw, hence the + 1. All six are equally likely.
    int index = Chance::loot.Range(firstArtefact, lastArtefact + 1);
    Spoils::Stow(TowarListLoad::singletone->Tovars[index], 1);
  } else if (IsLucky(0.6f)) {
    int scrolls = Chance::loot.Range(7, 15);
    if (Spoils::Stow(*TowarListLoad::XP_pointTowar, scrolls)) Analytics::EventScrollEarned(Source, scrolls);
  } else if (IsLucky(0.79f)) {
    Spoils::Stow(Crew::Medicine(), 7);
  } else if (!IsLucky(0.72f)) {
    Pay(DrawGold(30), false);
  } else {
    Spoils::Stow(*TowarListLoad::LeviatansClaw, 1);
  }
}
