#pragma once

#include "engine/interface/ui_rect.h"

struct Tovar;

// Two goods of one kind beside each other, number by number: the better one is green. The equipment screen
// and the window of goods have one each.
class ComparePanel : public UiPart {
 public:
  enum class ItemHolder { Trum, Equipped, Store, Warehouse };  // where the second one is

  static bool CanCompare(const Tovar& one, const Tovar& other);
  // The goods that the player has chosen; none empties it.
  void UpdateComparedItem1(const Tovar* goods);
  void ShowItem2Info(const Tovar& goods, ItemHolder holder);

  static void Fields(FieldList& f);
};
