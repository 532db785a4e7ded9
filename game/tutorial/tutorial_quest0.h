#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "game/tutorial/abstract_quest.h"

class Ship;
class Template;
struct Sprite;

// The first minute of a new captain. He has a great ship for it, fires three volleys at a brig, and learns
// why the last one was the best. Then a kraken takes his ship, and he is fished out before his first harbour.
// Whoever skips the battle, or closes the game, has it behind him all the same.
class TutorialQuest0 : public AbstractQuest {
 public:
  // In their order. While he reads a page it is none of them.
  enum States {
    None,
    SpawnEnemy,
    LegendInformation,
    WaitForEnemyInTelegraf,
    WaitForPlayerShootFirstTime,
    WaitAfterShoot,
    ShowReloadInformation,
    WaitForPlayerShootSecondTime,
    WaitForReload,
    WaitForFullAccuracy,
    WaitForPlayerShootThirdTime,
    KillEnemy,
    WaitForKraken,
    SpawnKraken,
    WaitForShipDestroyed,
    ExitTutorial,
  };

  List<Asset<Sprite>> sprites;  // of its pages: guns that load and that are ready, a hasty aim and a full one
  // Of the great ship, the brig and the kraken. They are read as soon as Play is pressed.
  List<Asset<Template>> models;

  void Launch() override;
  void Leave() override;

  static void Fields(FieldList& f);

 protected:
  void QuestLogic() override;
  void ClearAway() override;

 private:
  void Go(States next, float afterSeconds = 0);
  void Act();
  void ShowPage(InformationPage page, States next);
  void ReportStep(const char* step);

  void SetTheScene();
  bool IsAimed(float share) const;
  void AwaitVolley(float aim, States afterwards);
  void PlayerShooted(InGameEventValue);
  void TearSails() const;
  void SinkEnemy() const;
  void RaiseKraken();

  int state = None;
  States afterVolley = None;
  float untilState = 0;   // seconds
  int tut_msg_step = 0;   // of the reports
  float pitchBefore = 0;  // of the sea's camera
  Ref<Ship> enemyShip;
};
