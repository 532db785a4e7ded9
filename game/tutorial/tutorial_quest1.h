#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "game/tutorial/abstract_quest.h"

class Template;
struct Sprite;

// The academy's first lesson. The captain brings the wind behind him, sets sail and makes for a ring on the
// water. To the next one he hurries, and then he learns that he can do so on the chart.
class TutorialQuest1 : public AbstractQuest {
 public:
  // What he is about to do. Reports know these numbers and names.
  enum States {
    None,  // he reads, or the screen is black
    QuestPreparation,
    ShipRotate,
    ClosedInstructionForSails,
    WaitForPlayerSetSail,
    WaitForPlayerReachFirstArea,
    ClosedInstructionForSpeedUPSea,
    ClickSpeedUPSea,
    WaitingForPlayerReachSecondArea,
    ClosedInstructionForSpeedUPGlobalMap,
    ClickSpeedUPSeaGlobalMap,
    WaitingForTownMode,
    GiveRewards
  };

  List<Asset<Sprite>> questSprites;  // of the first page: how one sees the wind
  Asset<Template> areaTemplate;      // the ring on the water

  static void Fields(FieldList& f);
  void Launch() override;

 protected:
  void QuestLogic() override;
  void ClearAway() override;

 private:
  // What is done in each frame of a state.
  struct Stage;
  static const Stage stages[];
  void SpawnShip();
  void BringWindAstern();
  void OfferSails();
  void AwaitSails();
  void SailToFirstArea();
  void OfferHourglass();
  void AwaitHourglass();
  void SailToSecondArea();
  void OfferHasteOnChart();
  void AwaitHasteOnChart();
  void Reward();

  void Tell(InformationPage page, States next);
  // What to press, and what for: a key.
  void PointAt(Ref<Object> control, const char* task);
  // False as long as a new captain has none on his screen yet.
  bool PointAtHourglass();
  // False when there is none.
  bool SpawnAreaInFrontOfShip(float distance);
  bool HasReachedArea();

  States state = None, lastState = None;
  Ref<Object> targetArea;
  int currentShipDirection = 0;  // to which he is told to turn: -1 is left
};
