#pragma once

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "game/core/in_game_events.h"

class Button;
class CanvasGroup;
class ComparePanel;
class EquipSlot_new;
class GoodsDescription;
class GoodsLines;
class GoodsList;
class HelpContentData;
class Label;
class PriceHere;
class Slider;
class Toggle;
class ToggleGroup;
struct Deals;
struct GoodsEntry;
struct Tovar;

// The window in which goods are looked through, bought, sold, stowed and thrown overboard.
class UI_Hold : public Component {
 public:
  static inline Ref<UI_Hold> singletne;
  static inline int WindowType = 0;  // whose goods: 0 the ship's, 1 the market's, 2 the warehouse's

  Ref<Object> ItemList;                // the compartments with goods; the first child is their template
  List<Ref<Toggle>> Trum_Categories;   // all, guns and shot, hull and sails, artefacts, gear, wares
  Ref<Button> SellOneBTN, SellTenBTN;  // buy, sell or throw overboard; carry ashore or aboard
  Ref<Button> AmountLeftBTN, AmountCenterBTN, AmountRightBTN;  // 1, 10 and 50 at once

  void SelectCategory(int next);  // from 1 on
  void SelectAmount(int button);  // from 0 on
  void SetAmount(int next);
  void SellOne();
  void SellTen();
  void CloseHold();
  // From the equipment screen: what would fit there.
  void ShowGoodsFor(const EquipSlot_new& slot);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnLate() override;
  void OnDestroyed() override;

 private:
  void OnItemsCountChanged(InGameEventValue) { isOutdated = true; }
  void OnPricesChanged();
  // Or where the list was before.
  void ShowGoods(bool fromTheTop);
  void GoOnToWhatSells() const;
  void ChooseWhatLacks() const;
  void ChooseWhatSells() const;
  void ShowLoad() const;
  void ShowChosen();
  void ShowAmounts(int most) const;
  void ShowDeals() const;
  void ShowBarter(const Tovar& goods, bool isBought) const;
  // What may be done with the chosen goods. The town may have been left since the buttons were drawn.
  Deals DealsNow() const;
  // A press that comes too early prolongs the rest.
  bool Rests();
  void Sell();
  void Buy();
  void OfferToFit(const Tovar& goods);
  void ThrowAway();
  void Equip();

  Ref<Label> Title;
  Ref<ToggleGroup> Categories;
  Ref<GoodsList> Goods;
  Ref<Label> Nothing;      // said where there are none
  Ref<Object> Drawing;     // on the sheet that few goods leave empty
  Ref<Object> SellWindow;  // the chosen goods, and what can be done with them
  Ref<Object> EquipBoughtBTN;
  Ref<Label> FittedIn;  // in its place: where he can fit what he buys
  Ref<CanvasGroup> Choices;
  Ref<GoodsDescription> Description;
  Ref<ComparePanel> Comparison;  // in the place of the description
  Ref<PriceHere> Price;
  Ref<GoodsLines> Here;      // how many he has, and what they bring and weigh
  Ref<Slider> Counter;       // any amount
  List<Ref<Object>> Barter;  // goods that are given for others
  Ref<Label> CapacityTXT;
  Ref<Slider> CapacitySlider;
  Color enough, lacking;
  Ref<HelpContentData> ShopHelpData, helpBefore;

  int category = 1, amount = 1;
  const Tovar *described = nullptr, *soldLast = nullptr;
  List<const Tovar*> shortOf;  // what the ship lacked when the market opened
  bool isNeighbour = false;    // the chosen goods have only come in the place of others that are gone
  bool isOutdated = false;     // goods or gold have come or gone
  bool isRush = false;         // as the prices show
  double restsUntil = 0;       // in real time: until then nothing can be done with the chosen goods
};
