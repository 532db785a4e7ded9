#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/list.h"
#include "engine/scene/component.h"
#include "game/core/locks.h"
#include "game/events/fights/arrival.h"

class ShipState;
class StepKinds;
struct CMD;
struct FightOffer;
struct NewEvent;
struct PlayerShipConfig;
struct ScriptTerms;
struct ScriptTurn;
struct Tovar;

// What is known of the town in which the ship lies.
struct TownState {
  bool isIn = false;
  std::shared_ptr<NewEvent> event;  // the town's script,
  int step = -1;                    // and the step that describes it
  int faction = -1;                 // -2 is the academy's, -1 nobody's
  bool hasTavern = false, hasMarket = false, repairs = false, refits = false, hasWarehouse = false;
  float offer = 1;     // prices are multiplied by it
  int saveIndex = -1;  // the number of its warehouse
  List<const Tovar*> sales;
};

// Runs the scripts of all quests, towns and fights, and knows the town in which the player is.
//
// A script stands at one of its steps: at a condition that does not hold yet, or at a wait that the world has
// to answer. Whoever may have changed that lets the scripts go on.
class Events : public Component {
 public:
  static inline Ref<Events> Singletone;
  // By a lesson: nothing goes on but its own script, if it has one, and nothing counts for any other.
  static inline bool& isDisabledEvents = locks.isDisabledEvents;
  static inline std::shared_ptr<const NewEvent> scriptOfLesson;
  static bool Rests(const NewEvent& script) { return isDisabledEvents && &script != scriptOfLesson.get(); }

  // ---- scripts (events_scripts.cpp). They are shared because a ship may outlive the load of the event that
  // sent it.

  static bool IsLoaded() { return static_cast<bool>(Singletone); }
  // An error while they are not loaded.
  static const List<std::shared_ptr<NewEvent>>& NewEventsList() { return Singletone->scripts; }
  // -1 when there is none.
  static int GetEventIndex(std::string_view id);
  // What follows from an answer is a script of its own, and belongs to the one that has asked.
  static const std::shared_ptr<NewEvent>& StoryOf(const NewEvent& part);
  // Every script as a new game has it.
  static void ResetEvents();
  // What a new game has from now on, in place of the table.
  static void SetAsset(List<NewEvent> events);

  // ---- how they run (events_run.cpp)

  // Lets the running scripts, or only `Focus`, go on as far as they can. With `CanExecuteFight` a fight may
  // begin now. The rest is for a page that opens: whether it can be declined, and what stands in the place of
  // its own texts.
  void NEW_DisablingEnablingEventsPoint(const NewEvent* Focus = nullptr, bool CanExecuteFight = false,
                                        bool AllowDecline = false, std::string_view OverrideTextAccept = {},
                                        std::string_view OverrideTextTitle = {});
  // The ship has come farther at sea: whoever awaits her just there goes on at once, and not at the next
  // hour.
  void NoteWay();
  // Starts a script from its beginning, and lets it go on. After so many days it switches itself off; 0 is
  // never.
  void EnableQuest(std::string_view nextQuest, int days = 0);
  // It is done, whatever it still waits for.
  static void Complete(NewEvent& eve);
  // Forgets what its steps have counted, but not the prices of a town, and that the captain has hidden it.
  static void ResetEventParams(NewEvent& eve);
  // The first way of this step whose conditions hold, or -1.
  static int OpenWay(const CMD& step);
  // Shows on the map where the step waits for the captain.
  static void ShowPlace(const NewEvent& eve, const CMD& step);
  // Whether the conditions right before this step would let the script pass again.
  static bool StillHolds(const NewEvent& eve, int exe);
  // Back to where the conditions right before this step begin. False when there are none.
  static bool Back_TO_First_IF(NewEvent& eve, int exe);
  // A fight may begin: nobody is near, nothing is read, and no small scene runs at sea.
  static bool IsFreeForFight();
  void HideCurrentExeVisual();

  // Seen while the journal has something new: on its button, and on its bookmarks.
  Ref<Object> NewTask_main_btn, NewTask_journ_btn, NewLegend_journ_btn;
  void CheckNewJournalMessage();
  void MarkAsRead(NewEvent& eve);

  // ---- the page or the question of a script that is on the screen (events_waits.cpp). While there is one,
  // no other opens.

  static inline std::shared_ptr<NewEvent> ShowText_Event;
  static inline int ShowText_EXE = -1;  // that script's step
  // The page is answered, and its window closed: its script goes on alone, and only then may others speak.
  // One that is sent back has to wait until the scripts go on again, or it would ask at once.
  void AnswerText(bool forward, bool CanExecuteFight = false);
  // The buttons of a question.
  void Choose(int button);
  void OnMultiChoiceFirstChoiceBtn() { Choose(0); }
  void OnMultiChoiceSecondChioceBtn() { Choose(1); }
  void OnMultiChoiceThirdChioceBtn() { Choose(2); }

  // ---- the town

  // Only TownDetector::SysEnterTown fills it, and whoever leaves puts back an empty one. It is read by these
  // names:
  static inline TownState townState;
  static inline bool& InTown = townState.isIn;
  static inline std::shared_ptr<NewEvent>& Town_Event = townState.event;
  static inline int& Town_EXE = townState.step;
  static inline bool &InTown_serv_tabern = townState.hasTavern, &InTown_serv_market = townState.hasMarket;
  static inline bool &InTown_serv_repair = townState.repairs, &InTown_serv_reconfig = townState.refits;
  static inline bool& InTown_serv_storage = townState.hasWarehouse;
  static inline float& InTown_serv_OFFER = townState.offer;
  static inline int& InTown_SAVEINDEX = townState.saveIndex;
  static inline List<const Tovar*>& InTown_sale_list = townState.sales;
  static inline int& InTownFortFraction = townState.faction;
  static void LeaveTown();
  // What the town pays for these goods, as a part of their price.
  static float GetSellOffer(const Tovar& goods);

  // ---- fights (events_fights.cpp)

  // Whether this fight would begin for a captain who comes to this place on the map.
  static bool IsNearFight(const CMD& step, Vec2 place);
  static inline float LockFightInOpenWorld = 0;  // seconds in which none begins at sea
  static inline std::shared_ptr<NewEvent> FightBarEventCurrent;
  // 1: a fight has begun; 2: an enemy has come near, and it ends when none is near any more.
  static inline int RequestEscape = 0;

  // What the chart offers, from left to right: three at most.
  List<std::shared_ptr<FightOffer>> FightBAR;
  static inline float FightBAR_shadowAlpha = 0;  // of the shade behind them
  // How many there are. Each slows the ship down.
  static int FightBAR_cnt();
  // Takes one offer, or lets the crew settle it, and withdraws the others.
  void FightBarAct(int index);
  void FightBarActAuto(int index);
  // Takes the first that is not with friends. False when there is none.
  bool TakeFight();
  // Withdraws all offers.
  void DisableAllFightBars() { FightBAR.clear(); }
  // An hour on the chart is over.
  void LetOffersRunOut();
  // The helm has looked around for enemies: whoever waits for the end of a fight judges it now.
  void WatchFight();

  // The task for which the captain is in the midst of a fight. Whoever leaves it now begins it anew.
  std::shared_ptr<NewEvent> UnfinishedFight() const;

  // ---- a battle in waves (events_battle.cpp)

  // The battle's script, while one is under way. When the map opens it is broken off, and begins anew when
  // the captain comes back.
  std::shared_ptr<NewEvent> battle;
  // The next wave comes by itself within moments. Whoever left for the chart now would have to beat the
  // last one again.
  bool AwaitsNextWave() const;
  // "Kraken", "Dragon" or "Serpent" rises beside the ship, as strong as the hunt of these days wants it.
  static void CallMonsterEvent(std::string_view monster);
  static inline int currentMonster = 0;  // whose turn it is when none is named

  // ---- markers on the map

  // What they tell has changed (marker_signs.cpp). It is seen in the next picture.
  void Refresh_small_icons() { areSignsStale = true; }
  // The fight with a player's ship waits somewhere on open water, if the step wants that (event_markers.cpp).
  void ChangeFightPosition(CMD& step);

  // ---- ships on their way to the sea. The helm lets them come one by one, the last one first.

  static constexpr int MostArrivals = 11;
  List<Arrival> arrivals;

  static void Fields(FieldList& f);
  void OnCreated() override { Singletone = this; }
  // Behind all that scripts name.
  void OnFirstRun() override { ResetEvents(); }
  void OnFrame() override;
  void OnLate() override;

 private:
  // events_run.cpp
  void Run(const std::shared_ptr<NewEvent>& eve, const ScriptTerms& terms);
  // False when the script stays where it is now.
  bool RunStep(const std::shared_ptr<NewEvent>& eve, const ScriptTerms& terms);
  bool Wait(const ScriptTurn& turn);
  bool Ask(const ScriptTurn& turn);
  bool RunAction(const ScriptTurn& turn);

  // Kinds of steps that need what only this class may do.
  static const StepKinds fights, battles;

  // events_fights.cpp
  // Shows where the fight waits, and tells whether the captain is there. One without a place is wherever he
  // is.
  static bool IsAtFight(const NewEvent& eve, const CMD& step);
  // A script that the map hides begins no fight, and takes back what it has offered.
  bool MayBeginFight(const ScriptTurn& turn);
  bool IsMeetingSomebody() const;
  void AwaitFight(const ScriptTurn& turn);
  void AwaitDuel(const ScriptTurn& turn);
  void AwaitGhost(const ScriptTurn& turn);
  // None when no fight may begin now.
  Ref<ShipState> MeetPlayersShip(const ScriptTurn& turn, const PlayerShipConfig& config);
  void EndFight();
  void AnswerFight();

  // events_battle.cpp
  void CallToBattle(const ScriptTurn& turn);
  bool HasBattleBegun() const;
  void FollowBattle();
  void EndBattle(bool isWon);

  bool DoneOneFightPerCheck = false;  // while scripts go on: one of them has begun or offered a fight

  bool areSignsStale = true;
  bool playerFightPlaced = false;
  List<std::shared_ptr<NewEvent>> scripts;
  std::map<std::string, int, std::less<>> indices;  // by id
};
