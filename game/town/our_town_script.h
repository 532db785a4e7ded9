#pragma once

#include <string>

#include "engine/base/list.h"
#include "engine/scene/component.h"
#include "game/events/our_town.h"

// The captain's own town. It begins as a jetty with a few huts, and grows three times, for gold and for what
// he has done for its people: then it looks larger from the sea, and has more to sell.
class OurTownScript : public Component, public OurTown {
 public:
  static inline Ref<OurTownScript> Singleton;

  struct ListOfGoods {
    List<std::string> goodsList;  // ids

    static void Fields(FieldList& f);
    bool operator==(const ListOfGoods&) const = default;
  };

  // ---- by the town's level, from 0

  List<std::string> townLocations;                         // what stands there at sea
  List<ListOfGoods> townGoodsNamesLists;                   // what its market gains
  List<int> questsRequirdForNextLevel, piastrsForUpgrade;  // in all; in gold

  // Gives the town's script the looks, the services and the goods of its level. Fresh scripts need it anew.
  void ValidateTown() const;

  // ---- how it grows

  bool IsGrown() const;       // as large as can be: nothing has a next price
  bool IsEnoughGold() const;  // for the next step
  bool CanUpgradeTown() const;
  // How many tasks are done of those that the next step takes; empty when there is none.
  std::string TellTasks() const;
  // What the next step takes, or that nothing is lacking; empty when there is none.
  std::string TellGrowth() const;
  // Says what it would cost and bring, and asks if nothing is lacking.
  void UpgradeBtnAct();
  void AcceptBtnAct();
  // For whoever tries it: from now on it costs next to nothing.
  void DisableRequirementsForUpgrade();

  static void Fields(FieldList& f);
  void OnCreated() override { Singleton = this; }

 private:
  std::string GetComplitedQuests() const;
};
