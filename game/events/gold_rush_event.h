#pragma once

#include <array>
#include <memory>

#include "engine/base/date.h"
#include "engine/base/list.h"
#include "engine/scene/signal.h"
#include "game/events/named_reward.h"

struct CMD;
struct NewEvent;

// The gold rush. Every three hours, for ten minutes, a harbour runs short of something: it has none for sale,
// pays twice the price, and has four chests for whoever brings more and more of it. How it stands is in the
// profile, so it goes on after a restart.
class GoldRushEvent {
 public:
  static constexpr int StagesCount = 4;  // a chest for each
  using Stages = std::array<int, StagesCount>;

  // What others show of it is no longer so.
  static inline Signal<> Changed;

  // ---- its hours (the calendar's, in UTC)

  // Lets it begin and end. Somebody has to call it twice a second.
  static void Tick();
  // For another game than before.
  static void BeginAnew();
  static bool IsActive();
  // Until it ends, or else until the next one begins.
  static TimeSpan TimeLeft();
  static List<Date> UpcomingStartsUtc(TimeSpan horizon);

  // ---- what it is about. None where there is none.

  static std::shared_ptr<NewEvent> TownEvent();
  static const Tovar* Good();
  // Whether the captain lies there.
  static bool InDeficitTown();
  // Whether this harbour, or that in which he lies, is short of these goods just now.
  static bool IsDeficitIn(const CMD& town, const Tovar& goods);
  static bool IsDeficitHere(const Tovar& goods);
  // So many times its price does it pay for them.
  static constexpr float DeficitSellMultiplier = 2;

  // ---- the chests

  // For so many sold.
  static const Stages& Thresholds();
  static int Sold();
  static int NextThreshold();
  static const NamedReward& GetReward(int stage);
  // To be told of every sale.
  static void OnGoodsSold(const Tovar& goods, int amount);
  // Those that were won, and not paid yet, by numbers that the profile has for them.
  static const List<int>& PendingStages();
  static const NamedReward& RewardOf(int pending);
  // Those of them that still wait, each once.
  static void GrantRewards(const List<int>& pending);
  // Each is there once more, whether it still waits or not.
  static void DoubleRewards(const List<int>& pending);
};
