#pragma once

#include "engine/assets/asset.h"
#include "engine/base/math.h"
#include "game/events/landings.h"
#include "game/onfoot/abstract_explore_logic.h"

class Template;
class TotemsMissionAdditionalData;

// A treasure landing. The kind that is drawn says what has to be done there. Then a mark before the gate
// opens that, and the way home leads through it; the captain's boat brings him back just as well.
class ExploreLandingTotems : public AbstractExploreLogic {
 public:
  static inline bool Winner = false;    // it is done
  static constexpr int Keys = 3;        // that open the gate; they lie in the chests of some kinds
  static inline int LandQwestKeys = 0;  // he has found
  static bool HasKeys();                // it is a landing of such a kind
  static constexpr int Waves = 5;       // that besiege the town
  static inline int LandQwestWaves = 0;
  static inline int LandFortHP = 100;
  // At the captain, unless he dresses his wounds at a fire.
  static bool IsFortFiring();
  // What the next one shall be, and what stands above its gate; else its story or chance decides.
  static inline ExploreLevelName wantedKind = ExploreLevelName::None;
  static inline int wantedBackground = -1;

  Asset<Template> CradTemplate;
  Asset<Template> SupportTemplate, zombieSupportTemplate, SupportTemplateWillage;  // who helps him
  Asset<Template> ExitAreaPrefLand;

  void Furnish(Object& mainland) override;
  void Populate(Object& mainland) override;
  void UpdateBackgroundMechanics() override;
  bool IsDone(bool hasFallen) const override;
  void Reward() override;
  std::string PageText() const override;
  std::string PageTitle() const override;
  Task CurrentTask() const override;
  Ref<Object> Goal() const override;

  static void Fields(FieldList& f);

 private:
  static constexpr float WholeLand = 5;  // from one end to the other

  void PostGuards(int count) const;
  void BringCrabs() const;
  void BringFriends() const;
  void WatchGate();
  void OpenGates();
  void EnterTreasury();
  void SeeTreasure();

  // ---- what has to be done (landing_tasks.cpp)
  bool IsTaskDone();
  bool HasAll(int found, int wanted);
  static void CallLast(int foes);
  bool IsSealBroken();
  bool AreCrabsDead();
  bool IsTownSaved();
  bool IsFortTaken();
  void SendWave(int number) const;
  void FireFromFort();
  Ref<Object> NextTask() const;

  bool hasTownFallen = false;  // nobody is left whom he could defend
  Ref<Object> mainland;
  Ref<TotemsMissionAdditionalData> additionalData;
  float timer_check_win = 0;
  float share = -1;  // as Task has it
  int done = 0, all = 0;
  Ref<Object> nextTask;
  float fort_shoot_us_timer = -2;  // seconds since the fort's last volley
  float fort_shoot_us_sub_timer = 0;
  int fort_shoot_us_count = 0;  // shells of this one that are still to come
  Ref<Object> DoorOpenAreaInited, ExitAreaInited;
  bool isThroughGate = false;
  float secondsOpen = 0, secondsAtTreasure = 0;  // the gate is, and he is
};
