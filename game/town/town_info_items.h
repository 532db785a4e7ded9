#pragma once

#include "engine/assets/asset.h"
#include "engine/interface/ui_rect.h"

class Template;
struct NewEvent;
struct Tovar;

// On the chart: pictures of what a town sells that not every town has.
class TownInfoItems : public UiPart {
 public:
  Asset<Template> itemTemplate;
  Ref<Object> Wares;  // they stand there

  void UpdateItems(const NewEvent& townEvent);
  // Whether the captain has the flag of this faction aboard.
  static bool FractionBuyed(const Tovar& tovar);

  static void Fields(FieldList& f);
};
