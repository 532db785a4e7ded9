#pragma once

#include <string_view>

#include "engine/scene/component.h"
#include "game/catalogue/loot.h"

class TowarListLoad;
struct Tovar;

// All loot tables. They are read at its first run, which comes before that of everybody who needs them; then
// it switches its object off.
class TowarLootLoad : public Component {
 public:
  Ref<::TowarListLoad> TowarListLoad;
  List<Loot> LootList;

  // Empty when there is no table, a FormatError with its place when it is malformed.
  static List<Loot> GetLootList(const List<Tovar>& tovars);

  static void Fields(FieldList& f);
  void OnFirstRun() override;
};

// The first table with this id; none when there is none.
const Loot* FindLoot(const List<Loot>& lootList, std::string_view id);
