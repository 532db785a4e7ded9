#include "game/ui/bundle_window.h"

#include "engine/input/input.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/ui/carousel.h"

static const ComponentClass<BundleWindow, UiPart> registered("BundleWindow");

void BundleWindow::Fields(FieldList& f) {
  f.Content("background", &BundleWindow::background);
  f.Content("bundleText", &BundleWindow::bundleText);
  f.Content("price", &BundleWindow::price);
  f.Content("BtnBuy", &BundleWindow::BtnBuy);
  f.Operation("PressButton", &BundleWindow::PressButton);
  f.Operation("PressCard", &BundleWindow::PressCard);
}

// Whoever has two fingers on the screen does something else. One that has been taken out of the row always
// stands in the middle.
bool BundleWindow::IsMeant() const {
  if (Input::Touches().size() > 1) return false;
  Ref<Carousel> row = Owner().GetAbove<Carousel>();
  return !row || row->IsMeant(Owner());
}

void BundleWindow::PressButton() {
  if (IsMeant()) OnButtonBuyClick();
}

void BundleWindow::PressCard() {
  if (IsMeant()) OnBackgroundClick();
}
