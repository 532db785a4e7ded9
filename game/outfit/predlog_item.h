#pragma once

#include "engine/scene/component.h"

class Image;
class Label;
class SmallItemImageSetup;
struct GoodsEntry;
struct Tovar;

// A compartment for one kind of goods, in a list of them.
class PredlogItem : public Component {
 public:
  static inline const Tovar* CURRENT = nullptr;  // what was chosen last, in whichever list

  int MyIndex_Slot = -1;  // the index that its entry names
  int MyIndex_Item = -1;  // its place in the list

  // None while it is empty.
  const Tovar* GetTovar() const { return goods; }
  void Show(const GoodsEntry& entry, int item, bool showsCount);
  void Mark(bool isChosen) const;
  // When it holds one of the two that are compared.
  void ShowSigns(const Tovar* first, const Tovar* second) const;
  void ClickOnMe();

  static void Fields(FieldList& f);

 private:
  const Tovar* goods = nullptr;
  Ref<Object> Chosen, Wanted, Better, FirstSign, SecondSign;
  Ref<Image> Icon;
  Ref<Label> Amount;
  Ref<SmallItemImageSetup> Upgrade;
};
