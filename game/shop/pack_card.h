#pragma once

#include <string>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "game/ui/bundle_window.h"

class ItemButtonInBundle;
enum class ECategory;
struct Pack;
struct Sprite;

// A card of the shop: a pack, or the one that has taken its place. Its button leads to the store; a tap on
// its picture shows it large.
class PackCard : public BundleWindow {
 public:
  ECategory GetCategory() const;
  // It will soon be seen.
  void Expect() const;
  // Hides it while neither is on offer.
  void WindowUpdate() override;
  void OnButtonBuyClick() override;
  void OnBackgroundClick() override;

  static void Fields(FieldList& f);
  void OnFrame() override;

 private:
  const Pack* Offered() const;
  Asset<Sprite> Picture() const;
  void ShowContents() const;
  void ShowPrice() const;
  void ShowTime();

  std::string bundleID;
  Asset<Sprite> picture, nextPicture;  // of it, and of the one that takes its place
  const Pack* pack = nullptr;          // that it shows
  Ref<Label> Title;
  List<Ref<ItemButtonInBundle>> Item;
  Ref<Object> SaleStar;
  Ref<Label> SaleStarText;
  Ref<Label> priceOld;   // struck through, while a sale goes on
  Ref<Label> timerText;  // how long it stays, or when it can be bought again
  int hours = 0;         // as that says
};
