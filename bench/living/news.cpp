// What comes to a captain by the calendar, and where the next sea begins.

#include <algorithm>

#include "bench/living/career.h"
#include "bench/living/harbours.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"
#include "game/core/v_core.h"
#include "game/events/daily_reward_controller.h"
#include "game/events/event_deep_sea.h"
#include "game/events/events.h"
#include "game/events/gold_rush_event.h"
#include "game/events/journal.h"
#include "game/events/map_ship_ghost.h"
#include "game/events/named_reward.h"
#include "game/events/new_event.h"
#include "game/save/saves_manager.h"
#include "game/shop/free/free_ads_logic.h"
#include "game/store/ads/handbills.h"
#include "game/town/town_detector.h"
#include "game/world/point_on_map.h"

using namespace Harbours;

static SaveDataProfile& Profile() { return *SavesManager::Profile(); }

void Career::TakeGift() {
  constexpr float toTake = 5;
  // Stores the present evening and compares it with the one before, so a second call on the same
  // evening ends here.
  if (std::exchange(evening, captain.Evening()) == captain.Evening()) return;
  const List<OneDayRewards>& days = DailyRewardController::Instance->rewardList.oneDayRewards;
  if (Profile().numberOfDailyRewardsReceived >= days.Count()) return;
  captain.Spend(toTake);
  captain.Book("gifts", [&] {
    // The index is taken once, before the loop runs, so all rewards are of one day. With 2
    // received, days[2] is paid and the count becomes 3.
    for (const Reward& gift : days[Profile().numberOfDailyRewardsReceived++].rewardList)
      gift.Named().Pay("DailyReward");
  });
}

void Career::ReadHandbill() {
  constexpr float toRead = 10;
  FreeAdsLogic& gold = *FreeAdsLogic::Of(Advertising::RewardType::FreeGoldAds);
  // Two clocks must agree: the captain's own seconds since the last handbill, and the game's time
  // for the next free gold.
  if (captain.seconds - lastHandbill < Handbills::Interval || gold.GetFireTime() > Clock::UtcNow()) return;
  captain.Spend(toRead);
  captain.Book("handbills", [&] { gold.Pay(); });
  // Set after the reading, whose ten seconds therefore don't count towards the next interval.
  lastHandbill = captain.seconds;
}

void Career::AddNews(List<Aim>& aims) {
  V_Core::GhostShipsTestLaunch(true);
  captain.LookAround();
  for (MapShipGhost& other : World::All<MapShipGhost>())
    aims.push_back({other.Get<PointOnMap>()->mypos,
                    [this, ghost = Ref<MapShipGhost>(&other)] {
                      // The aim is carried out later, when the other ship may be gone.
                      if (ghost) captain.Challenge(*ghost);
                    },
                    "other captains"});
  for (const PointOnMap& place : World::All<PointOnMap>()) {
    if (!place.MyEvent) continue;
    if (EventDeepSea::BeastAt(*place.MyEvent))
      aims.push_back({place.mypos, [this] { captain.Hunt(); }, "the hunt"});
    if (place.IsIsland() && living.lands && !explored.contains(place.MyEvent->ID))
      aims.push_back({place.mypos,
                      [this, island = place.MyEvent->ID] {
                        // Noted before he explores, so the island isn't offered again, whatever he
                        // finds.
                        explored.insert(island);
                        captain.Explore();
                      },
                      "islands"});
  }
  // Last, because a gold rush throws out all aims gathered so far. With cargo under way it is
  // passed over, since LoadForRush would replace market and cargo.
  if (living.trades && !market) AddGoldRush(aims);
}

// To the nearest harbour that has what another one lacks. There he loads it (LoadForRush).
void Career::AddGoldRush(List<Aim>& aims) {
  if (!GoldRushEvent::IsActive()) return;
  const List<Script> harbours = Here();
  const Script buyer = GoldRushEvent::TownEvent();
  if (std::ranges::find(harbours, buyer) == harbours.end()) return;
  const Script* nearest = nullptr;
  float way = 0;
  for (const Script& harbour : harbours) {
    if (!TownDetector::Sells(harbour->SCR[0], *GoldRushEvent::Good())) continue;
    // The whole way counts, from the ship to the seller and on to the buyer. A seller 40 seconds
    // off and 100 from the buyer (140) loses to one 90 off and 20 from the buyer (110).
    float there =
        TimeBetween(PlaceOfShip(), PlaceOf(harbour)) + TimeBetween(PlaceOf(harbour), PlaceOf(buyer));
    if (!nearest || there < way) nearest = &harbour, way = there;
  }
  if (!nearest) return;
  aims.clear();  // it is soon over
  aims.push_back({PlaceOf(*nearest),
                  [this, harbour = *nearest] {
                    // Call chooses LoadForRush by this flag, which must be down again before he
                    // calls at another harbour.
                    isForRush = true;
                    Call(harbour);
                    isForRush = false;
                  },
                  "gold rush"});
}

// All ways lead through the first sea.
void Career::AddPassage(List<Aim>& aims, int next) {
  Ref<Object> light = Journal::FindMapExitLocation(next);
  const PointOnMap& point = *light->Parent()->Get<PointOnMap>();
  aims.push_back({point.mypos,
                  [this, passage = point.MyEvent] {
                    captain.SailThrough(passage);
                    // The old market lies in the sea he has left. Whoever doesn't carry far has
                    // none now, and sells the rest of his cargo as plunder.
                    market = living.carriesFar ? NearestLike(market) : nullptr;
                    // Read after the passage, so it is the number of the sea he has reached.
                    // Coming there again leaves the first time standing.
                    seas.emplace("sea " + std::to_string(Profile().map.currentMapNumber), captain.seconds);
                  },
                  "passages"});
}
