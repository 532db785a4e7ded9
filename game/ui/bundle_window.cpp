#include "game/ui/bundle_window.h"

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
  f.Operation("OnBackgroundClick", &BundleWindow::OnBackgroundClick);
}

void BundleWindow::OnBackgroundClick() {
  if (Owner().GetAbove<Carousel>()->IsMeant(Owner())) OnButtonBuyClick();
}
