/*
 * Shows the icon of an upgrade's kind, and hides its own object for no goods, for goods that are
 * no upgrade and for kinds that have no such icon.
 */
#include "game/outfit/small_item_image_setup.h"

#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/catalogue/items_table.h"

static const ComponentClass<SmallItemImageSetup> registered("SmallItemImageSetup");

void SmallItemImageSetup::Fields(FieldList& f) { f.Content("image", &SmallItemImageSetup::image); }

void SmallItemImageSetup::DetectSmallImage(const Tovar* goods) const {
  const char* icon =
      goods && goods->IsSmallSlotPerk() ? ItemsTable::KindOf(goods->_Type).upgradeIcon : nullptr;
  Owner().SetActive(icon);
  if (icon) image->SetSprite(Assets::Load<Sprite>(icon));
}
