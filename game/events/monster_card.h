#pragma once

#include "game/events/quarry.h"
#include "game/ui/bundle_window.h"

struct Sprite;

// A beast of the hunt: where it waits, how often it was beaten in these days, what it pays next, and whom it
// is a match for. While it rests, it says for how long.
class MonsterCard : public BundleWindow {
 public:
  Quarry::Monster category = Quarry::Monster::Unknow;

  const Quarry& Beast() const { return Quarry::Of(category); }
  void WindowUpdate() override;
  void OnButtonBuyClick() override;

  static void Fields(FieldList& f);
  void OnFrame() override;

 private:
  std::string Story() const;

  Ref<Label> Name, Sea, Beaten;
  Ref<Label> EventLootCount1, EventLootCount2, EventLootCount3;  // gold, scrolls and trophies
  Ref<Image> MonsterLootImage;                                   // a trophy
  Ref<Object> Clock, Rests;                                      // the second one is on its tab
  bool wasResting = false;
  int shown = 0;  // seconds of rest
};
