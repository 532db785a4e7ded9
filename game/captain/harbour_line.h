#pragma once

#include "engine/base/math.h"
#include "engine/interface/ui_rect.h"
#include "game/events/known_harbours.h"

class Image;
class Label;

// A line of the journal: what one harbour asks and pays for some goods, and how many of his lie there.
class HarbourLine : public UiPart {
 public:
  void Show(const KnownHarbours::Dealings& dealings, bool isBestToBuy, bool isBestToSell);
  void Button_GoTo();

  static void Fields(FieldList& f);

 private:
  std::shared_ptr<const NewEvent> harbour;
  Ref<Image> Seal;
  Ref<Label> Name, Detail, Price, Pays;
  Color plain, best;
};
