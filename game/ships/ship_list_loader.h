#pragma once

#include "engine/scene/component.h"
#include "game/ships/ship_params.h"

class TowarListLoad;
class TowarLootLoad;

// The catalogue of ship classes, in the order of their table. It is read at its first run, which comes before
// that of everybody who spawns ships; then it switches its object off.
class ShipListLoader : public Component {
 public:
  static inline Ref<ShipListLoader> SingletoneEnemy;

  Ref<::TowarListLoad> TowarListLoad;
  Ref<::TowarLootLoad> TowarLootLoad;
  List<::ShipParams> ShipParams;

  // Empty when there is no table, a FormatError with its place when it is malformed. The records point into
  // both lists.
  static List<::ShipParams> GetShipParams(const List<Tovar>& tovars, const List<Loot>& lootList);

  // The first and the last class with this id; none when there is none.
  static const ::ShipParams* Find(std::string_view id);
  static const ::ShipParams* FindLast(std::string_view id);

  static void Fields(FieldList& f);
  void OnCreated() override { SingletoneEnemy = this; }
  void OnFirstRun() override;
};
