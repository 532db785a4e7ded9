#pragma once

#include <string>

#include "game/events/quarry.h"
#include "game/events/sea_event.h"

struct NewEvent;
struct Tovar;

enum class MonsterDifficulty { Unknow, Low, Medium, High };

// The hunt for kraken, serpent and dragon. Each has a sign on the chart of its sea while it can be fought,
// and comes up beside a ship that has sailed there. How strong they are depends on the captain's best ship;
// whoever has none for it meets none.
class EventDeepSea : public SeaEvent {
 public:
  static inline Ref<EventDeepSea> singletone;

  static const List<int> goldRewardKraken, goldRewardDragon, goldRewardSerpent;
  static const List<int> pointsKraken, pointsDragon, pointsSerpent;
  static const List<int> uniqueLootKraken, uniqueLootDragon, uniqueLootSerpent;

  EventDeepSea() : SeaEvent(LiveEvent::Kind::DeepSea, "Deep Sea", "DeepSeaActive") {}

  MonsterDifficulty monsterDiff = MonsterDifficulty::Unknow;
  // The captain's best ship for it, wherever she lies; none while monsterDiff is unknown.
  const Tovar* ship = nullptr;

  // A new captain hears nothing of it before he has one.
  static bool IsOfUse();
  // Shows where it is, or the passage to its sea, and sends the ship there.
  void LocateMonster(Quarry::Monster category);
  // Who waits at a place of the chart; mostly none.
  static const Quarry* BeastAt(const NewEvent& place);

  Asset<Sprite> Icon() const override;
  void OnEventIconClicked() override;

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }

 protected:
  bool CheckEvent() override;
  void Follow(bool isOn) override;
  std::string News() const override;

 private:
  void ChooseShip();
  void AddMonsterMapPoint(const Quarry& beast);
  Routine Lead(Ref<Object> light);

  Ref<Object> sign;  // on the chart
  const Quarry* signOf = nullptr;
};
