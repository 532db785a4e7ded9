/*
 * Fills one button of a pack with an icon and a caption, and explains the thing on a tap. Show()
 * keeps the id, and the tap looks up the goods by it.
 */
#include "game/shop/item_button_in_bundle.h"

#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/catalogue/tovar.h"
#include "game/core/extensions.h"
#include "game/events/named_reward.h"
#include "game/loc/v_localization.h"
#include "game/outfit/goods_details.h"

static const ComponentClass<ItemButtonInBundle, UiPart> registered("ItemButtonInBundle");

void ItemButtonInBundle::Fields(FieldList& f) {
  f.Content("itemIcon", &ItemButtonInBundle::itemIcon);
  f.Content("itemAmountText", &ItemButtonInBundle::itemAmountText);
  f.Operation("OnItemButtonClick", &ItemButtonInBundle::OnItemButtonClick);
}

void ItemButtonInBundle::Show(std::string_view goods, int count) {
  id = goods;
  Owner().SetActive(true);
  itemIcon->SetSprite(NamedReward{id}.Icon());
  // Three of a thing show "3" and a single one shows its name, but gold is a number even when
  // there is just 1.
  bool isCounted = count > 1 || id == Tovar::PiastresId;
  itemAmountText->SetText(isCounted ? Int32Extensions::ToStringWithThousands(count)
                                    : V_Localization::GetTextLang(id));
  TextFormat format = itemAmountText->Format();
  // A name may run over several lines, a number may not. It is set each time because the same
  // button can show either.
  format.wrap = !isCounted;
  itemAmountText->SetFormat(format);
}

void ItemButtonInBundle::OnItemButtonClick() {
  // An id without goods behind it gives null, and the tap then does nothing.
  if (const Tovar* goods = NamedReward{id}.Goods()) GoodsDetails::Show(*goods);
}
