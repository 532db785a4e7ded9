#pragma once

#include "engine/interface/ui_rect.h"

class Image;
class Label;
class Slider;

// What a faction thinks of the captain: its seal and name, a word with a number, and a bar.
class FactionStanding : public UiPart {
 public:
  void Show(int faction) const;

  static void Fields(FieldList& f);

 private:
  Ref<Image> Seal;
  Ref<Label> Name, Word, Points;
  Ref<Slider> Bar;      // from -1000 to 1000
  Ref<Image> Filling;   // of the bar
  Ref<Label> Harbours;  // whether those that he knows let him in
};
