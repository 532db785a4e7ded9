#pragma once

#include "engine/scene/component.h"

class GoodsList;
class Image;
class Label;
class PriceHere;
class SmallItemImageSetup;
enum class GoodsPlace;
struct GoodsEntry;
struct Tovar;

// A compartment for one kind of goods, in a list of them.
class PredlogItem : public Component {
 public:
  static inline const Tovar* CURRENT = nullptr;  // what was chosen last, in whichever list

  float aside = 0;        // how far the picture makes room for the number
  int MyIndex_Slot = -1;  // the index that its entry names
  int MyIndex_Item = -1;  // its place in the list

  // None while it is empty.
  const Tovar* GetTovar() const { return goods; }
  void Show(const GoodsEntry& entry, int item, const GoodsList& list);
  void Mark(bool isChosen) const;
  // When it holds one of the two that are compared.
  void ShowSigns(const Tovar* first, const Tovar* second) const;
  void ClickOnMe();

  static void Fields(FieldList& f);

 private:
  void TellPrice(GoodsPlace place, int count) const;

  const Tovar* goods = nullptr;
  Ref<Object> Chosen, Wanted, Asked, Better, FirstSign, SecondSign;
  Ref<Image> Icon;
  Ref<Label> Amount;
  Ref<PriceHere> Price;  // of one of them, or else
  Ref<Label> Load;       // what all of them weigh
  Ref<SmallItemImageSetup> Upgrade;
};
