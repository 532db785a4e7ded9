#pragma once

#include <string>
#include <string_view>

#include "engine/scene/component.h"
#include "game/core/locks.h"

class Json;

// The one place through which the game reports what players do. The services that listen, and the words of
// the reports, will live here; until then nothing is reported.
class Analytics : public Component {
 public:
  static inline Ref<Analytics> singletone;
  // Lessons set it: what happens in them says nothing about the player.
  static inline bool& isDisabledAnalytics = locks.isDisabledAnalytics;
  // The code of the player's country in small letters; empty until it is known.
  static inline std::string country;

  bool gamePlaySceneLoaded = false;

  // The saves have been read.
  static void DataLoad() {}

  // `parameters` is a record, or null.
  static void SendEvent(std::string_view /*eventName*/, const Json& /*parameters*/, bool /*sendCommonStats*/,
                        bool /*sendToAmplitudeOnly*/, bool /*ignoreDataLoaded*/) {}
  static void EventAppFirstStart() {}
  static void EventQuestStarted(std::string_view /*ev_id*/) {}
  static void EventQuestStepComplete(std::string_view /*ev_id*/, std::string_view /*ev_step_id*/) {}
  static void EventQuestEnded(std::string_view /*ev_id*/) {}
  static void EventQuestInterrupted(std::string_view /*ev_id*/, std::string_view /*ev_step_id*/) {}
  static void EventBattleWithGhost(std::string_view /*ghostID*/, std::string_view /*result*/) {}
  static void EventPiastrIn(std::string_view /*source*/, std::string_view /*sum*/) {}
  static void EventPiastrOut(std::string_view /*source*/, std::string_view /*sum*/) {}
  static void EventScrollEarned(std::string_view /*source*/, int /*sum*/) {}
  static void EventScrollSpend(std::string_view /*source*/, int /*sum*/) {}
  static void EventSilkEarned(std::string_view /*source*/, int /*sum*/) {}
  static void EventSilkSpend(std::string_view /*target*/, int /*sum*/) {}
  static void EventShipAchieved(std::string_view /*shipID*/) {}
  static void EventShipOverload(float /*max_weight*/, float /*weight*/) {}
  static void IncArtefacts(std::string_view /*artefact_id*/) {}
  static void EventRateMe(std::string_view /*placement*/, std::string_view /*state*/, int /*rate*/,
                          int /*cnt_showed*/, int /*cnt_star_clicked*/, int /*cnt_btn_clicked*/) {}
  // What was bought and sold since the last time.
  static void PushTransactionList() {}
  // Every frame: whether the player is in a fight.
  static void CheckForGoingBattle(bool /*battleNow*/) {}
  static void EventJournalFirstTap() {}
  static void EventShopFrom(std::string_view /*openedFrom*/) {}

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
  void OnFrame() override;

 private:
  double uncounted = 0;  // seconds of play
};
