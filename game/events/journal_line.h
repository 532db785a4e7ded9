#pragma once

#include "engine/interface/ui_rect.h"

class Image;
class Label;
class Toggle;

// A line of a list in the journal, which can be chosen: a task or a legend.
class JournalLine : public UiPart {
 public:
  Ref<Label> Title;
  Ref<Image> Seal;         // of the faction that wants it
  Ref<Object> New;         // a mark
  Ref<Object> Nearest;     // a mark: this one can be done soonest
  Ref<Object> Rests;       // a mark: nothing can be done for it for some days
  Ref<Toggle> ShowsOnMap;  // whether its marks are on the chart

  static void Fields(FieldList& f);
};
