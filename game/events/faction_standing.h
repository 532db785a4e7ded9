#pragma once

#include "engine/interface/ui_rect.h"

class Image;
class Label;

// What a faction thinks of the captain: a word with a number, a bar, and what comes next. In the journal also
// its seal and name, and its harbours.
class FactionStanding : public UiPart {
 public:
  void Show(int faction) const;

  static void Fields(FieldList& f);

 private:
  Ref<Image> Seal;
  Ref<Label> Name, Word, Points;
  Ref<Image> Filling;   // of the bar: from its middle to the right, or for an enemy to the left
  Ref<Label> NextWord;  // and when they will say it
  Ref<Label> Harbours;  // whether those that he knows let him in
};
