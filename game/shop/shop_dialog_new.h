#pragma once

#include <optional>

#include "engine/base/list.h"
#include "game/ui/base_window.h"

class Carousel;
class Label;
class PackCard;
class ShopOfferExpandView;
class Toggle;
class ToggleGroup;
enum class ECategory;

// The shop: cards with gold, ships and all that belongs to them. They are swiped, or turned by the arrows
// beside them, and each kind has its tab. What a card offers is said by its Pack.
class ShopDialogNew : public BaseWindow {
 public:
  // Opens it at the first card of this kind; at the first of all when there is none. Who `isLed` there, and
  // has not come by himself, finds only this kind while nothing is charged: with all that is given away,
  // nothing would be left to play for.
  static void Activate(ECategory category, bool isLed = false);
  static bool IsShopActive();
  // It may soon be opened.
  static void Expect();
  // Shows it large, with its card in the middle of the screen.
  void LookClosely(PackCard& card);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFrame() override;
  // What lies over the cards closes first.
  void Close() override;

 private:
  // Lays out the cards that have something to offer now. Some stand together, and are swiped as one.
  void Fill();
  void KeepOnly(ECategory category);
  // Something else is on offer now.
  void Refresh();
  int FirstOf(ECategory category) const;
  void ShowAt(int index);
  void ShowNeighbour();
  void ShowCategory(float category);
  void OnTurned(int index);
  void Turn(int way);
  void Leaf(int way);

  Ref<Carousel> carousel;
  Ref<Object> Strip;  // of the cards
  Ref<ToggleGroup> categories;
  List<Ref<Toggle>> Tab;
  Ref<Object> Earlier, Next;  // the arrows
  Ref<Label> Note;            // that nothing is charged, or that a payment is waited for
  Ref<ShopOfferExpandView> view;

  std::optional<ECategory> ledTo;
  List<Ref<Object>> slots;  // that are swiped
  int currentIndex = 0;
  bool isNoted = false;  // below whatever is sold
  bool shouldRefreshButtons = false;
};
