/*
 * Shows the mark for goods that are a small perk of a listed kind, and hides its own object for
 * null and for others.
 */
#include "game/trade/small_item_image_setup.h"

#include <array>

#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/catalogue/tovar.h"

static const ComponentClass<SmallItemImageSetup> registered("SmallItemImageSetup");

void SmallItemImageSetup::Fields(FieldList& f) {
  f.Content("images", &SmallItemImageSetup::images);
  f.Content("image", &SmallItemImageSetup::image);
}

void SmallItemImageSetup::DetectSmallImage(const Tovar* goods) const {
  using enum KOR_global::SlotType;
  // Same order as images: Canon stands third and takes images[2]. A kind added here needs its
  // picture there.
  constexpr std::array kinds{Case, Parus, Canon, Artefact, Zoom, Guns};
  auto kind = goods && goods->IsSmallSlotPerk() ? std::ranges::find(kinds, goods->_Type) : kinds.end();
  Owner().SetActive(kind != kinds.end());
  if (kind != kinds.end()) image->SetSprite(images[static_cast<int>(kind - kinds.begin())]);
}
