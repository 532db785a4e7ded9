/*
 * Turns the frames of the game into the events that the boosters live by. Each frame it first lets
 * the speed-up follow the situation, then looks after the battle session, and last reports the sea
 * as left. That order matters: when a battle ends by leaving the sea, its end is told before what
 * is still in effect is taken away.
 */
#include <utility>

#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "game/boosters/boosters.h"
#include "game/core/now.h"
#include "game/core/v_core.h"

// Tells the boosters of the course of a battle. It goes on through short lulls, and ends where the sea does.
class BoosterRuntime : public Component {
 public:
  static void Fields(FieldList& f) {
    f.Shared("CompassInEffect", &Boosters::CompassInEffect);
    f.Shared("BlackMarkInEffect", &Boosters::BlackMarkInEffect);
    f.Shared("secondChanceUsedThisBattle", &Boosters::secondChanceUsedThisBattle);
    f.Shared("secondChancePending", &Boosters::secondChancePending);
    f.Shared("speedUpWantedAtSea", &Boosters::speedUpWantedAtSea);
    f.Shared("speedUpWantedOnChart", &Boosters::speedUpWantedOnChart);
    f.Shared("wasOnChart", &Boosters::wasOnChart);
    f.Shared("isCrawling", &Boosters::isCrawling);
    f.Shared("fightsOnOffer", &Boosters::fightsOnOffer);
  }

  void OnEnabled() override {
    V_Core::UserSlowMoChanged.Add(this, [] { Boosters::Changed.Raise(); });
  }
  void OnDisabled() override { V_Core::UserSlowMoChanged.Remove(this); }

  void OnFrame() override {
    Boosters::WatchSpeedUp();
    bool isOutOfSea = Now::Map() || Now::Town();
    if (Now::Fight())
      Fight();
    else if (battleSession && (isOutOfSea || HasCalmedDown()))
      EndBattle();
    // Told only on the frame of the crossing, so going from the map straight into a town does not
    // repeat it.
    if (isOutOfSea && !wasOutOfSea) Boosters::OnLeftSea();
    wasOutOfSea = isOutOfSea;
  }

 private:
  static constexpr float BattleGraceSeconds = 30;  // real ones, without those of a pause

  void Fight() {
    // Two lulls of 20 seconds with a shot between them do not add up to an end.
    calmSeconds = 0;
    if (!std::exchange(battleSession, true)) Boosters::OnBattleSessionStarted();
  }
  bool HasCalmedDown() {
    if (Time::Scale() > 0) calmSeconds += Time::RealFrame();
    return calmSeconds > BattleGraceSeconds;
  }
  void EndBattle() {
    battleSession = false;
    Boosters::OnBattleSessionEnded();
  }

  // With wasOutOfSea false at first, a start on the map or in a town counts as leaving the sea.
  bool battleSession = false, wasOutOfSea = false;
  float calmSeconds = 0;
};

static const ComponentClass<BoosterRuntime> registered("BoosterRuntime");
