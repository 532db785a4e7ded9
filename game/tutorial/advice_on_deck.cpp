/*
 * Chooses the one remark that the mate makes at this moment of a boarding, or an empty string when
 * he keeps silent. The checks are ordered, and the first one that applies returns at once, so the
 * advice on blocking, pistol and sword is not even asked for while wounds or shells claim the
 * word.
 */
#include "game/tutorial/advice_on_deck.h"

#include <algorithm>

#include "engine/scene/object.h"
#include "engine/scene/world.h"
#include "game/core/now.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/land_shoot.h"
#include "game/onfoot/skeleton.h"
#include "game/save/saves_manager.h"

using MatesWords::Words;

// By somebody whom his sword can reach in time.
static bool IsCaptainAimedAt() {
  constexpr float near = 0.25f;
  return std::ranges::any_of(Explore::AllEnemOrAllay, [](const Ref<Skeleton>& man) {
    return man && !man->Allay && man->IsAlive() && man->ShootAIM > 0 && man->NearestTargArg == Hero::figure &&
           (man->Owner().Position() - Hero::figure->Position()).Length() < near;
  });
}

// How to fight, in his first boarding, and where to go after his first victories.
std::string DeckAdvice::Next() {
  constexpr int victoriesOfNewcomer = 3;
  if (Now::BoardingResult() || CaptainOnFoot::Singletone->LockForChest) return {};
  if (!Hero::IsFighting()) return Explore::BoardingFinished ? "" : Words("mate_fallen");
  if (Explore::Singletone->ExitAreaInited) {
    ofShells = {24};
    // With a total of 3 he still hears of the chests, with 4 no more.
    const bool isNewcomer = SavesManager::Statictics().abordagesTotal <= victoriesOfNewcomer;
    return isNewcomer && Explore::Singletone->NextGoal() ? Words("mate_chests") : "";
  }
  constexpr float hardlyStands = 0.35f * Hero::Hale;
  // Health above 35% of Hale starts this remark afresh, so a new fall to that mark or below is
  // warned of anew.
  if (Hero::health > hardlyStands)
    ofWounds = {16};
  else if (ofWounds.IsDue())
    return Words("mate_wounded");
  if (ofShells.IsDueSince(!!World::First<LandShoot>())) return Words("mate_shelled");
  // Wounds and shells concern everybody; what follows is only for a captain whose total is still
  // 0.
  if (SavesManager::Statictics().abordagesTotal > 0) return {};
  // Before the first blow falls.
  if (ofBlocking.IsDue()) return Words("mate_parry");
  if (ofPistol.IsDueSince(IsCaptainAimedAt())) return Words("mate_pistol");
  return ofStriking.IsDue() ? Words("mate_strike") : "";
}
