#pragma once

#include "game/events/quarry.h"
#include "game/ui/base_window.h"

class Carousel;
class MonsterCard;
class ToggleGroup;

// The beasts of the hunt: which of them can be fought now, where that is, what it pays, and that the ship has
// to be fitted out for it. A tap leads the ship there.
class DeepSeaEventDialogNew : public BaseWindow {
 public:
  static void Activate();
  // Closes it, and leads him there.
  void OnClick(Quarry::Monster category);

  static void Fields(FieldList& f);
  void Open() override;

 private:
  // Its tab is the one that is on.
  void ShowCategory(int card);

  Ref<Carousel> carousel;
  List<Ref<MonsterCard>> Card;
  Ref<ToggleGroup> categories;  // the tabs, in the order of the cards
};
