#pragma once

#include "engine/interface/ui_rect.h"

class Button;
class Carousel;
class Image;
class Label;

// A card of a Carousel: a large picture, what is to be said of it, and a button that says what it costs, or
// what it does. Whoever has cards of his own derives from it and fills them.
class BundleWindow : public UiPart {
 public:
  // Fills it anew.
  virtual void WindowUpdate() = 0;
  // Its button is pressed, once it stands in the middle.
  virtual void OnButtonBuyClick() = 0;
  // Anywhere else on it.
  virtual void OnBackgroundClick() { OnButtonBuyClick(); }

  static void Fields(FieldList& f);

 protected:
  Ref<Image> background;
  Ref<Label> bundleText, price;
  Ref<Button> BtnBuy;

 private:
  bool IsMeant() const;
  void PressButton();
  void PressCard();
};
