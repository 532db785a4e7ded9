/*
 * Chooses the picture for goods and puts it on an Image, a SpriteRenderer or a toast. GetIconTovar
 * makes the choice for the setters and the toasts alike, and they add the turn that flags need.
 * The numbered list and the picture of an empty slot come from the component in ofScene, which
 * must exist before an empty slot is drawn.
 */
#include "game/ui/goods_pictures.h"

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/fields.h"
#include "game/catalogue/tovar.h"
#include "game/loc/v_localization.h"
#include "game/ui/v_notify.h"

static const ComponentClass<GoodsPictures> registered("GoodsPictures");

void GoodsPictures::Fields(FieldList& f) {
  f.Content("NullSprite", &GoodsPictures::NullSprite);
  f.Content("TowarsListSprite", &GoodsPictures::TowarsListSprite).Optional();
}

// The pictures of flags lie on their side.
static void Turn(Object& picture, const Tovar& goods, bool turnsFlags) {
  picture.SetLocalEuler({0, 0, turnsFlags && goods.NeedRotateIcon() ? -90.0f : 0.0f});
}

Asset<Sprite> GoodsPictures::GetIconTovar(const Tovar* t) {
  if (!t) return {};
  if (t->_Type == KOR_global::SlotType::XP_poin && V_Notify::singletone)
    return V_Notify::singletone->xp_icon_mobile;
  // Goods that borrow a picture take the other's spriteIcon as it is: if that is empty, neither
  // their own nor the list is tried.
  if (t->GetIconHere) return t->GetIconHere->spriteIcon;
  if (t->spriteIcon) return t->spriteIcon;
  // With a list of 10, numbers 0 to 9 are found, while -1 and 10 give an empty picture.
  bool isListed = ofScene && t->_IconID >= 0 && t->_IconID < ofScene->TowarsListSprite.Count();
  return isListed ? ofScene->TowarsListSprite[t->_IconID] : Asset<Sprite>();
}

void GoodsPictures::SetIconTovar(const Tovar* t, Ref<Image> where, bool SetRot) {
  if (!where) return;
  where->Owner().SetActive(t);
  if (!t) return where->SetSprite(ofScene->NullSprite);
  // Goods without any picture leave the one shown before.
  if (Asset<Sprite> picture = GetIconTovar(t)) where->SetSprite(picture);
  Turn(where->Owner(), *t, SetRot);
}

void GoodsPictures::SetIconTovar(const Tovar* t, Ref<SpriteRenderer> where, bool SetRot) {
  if (!where) return;
  if (Asset<Sprite> picture = t ? GetIconTovar(t) : ofScene->NullSprite) where->sprite = picture;
  // Without goods the turn stays as it was.
  if (t) Turn(where->Owner(), *t, SetRot);
}

void GoodsPictures::TellOfGoods(const Tovar& goods, int change, float seconds) {
  Toast toast = Toast::OfChange(GetIconTovar(&goods), change);
  toast.HideTime = seconds;
  toast.RotIcon = goods.NeedRotateIcon();
  V_Notify::AddNotify(toast);
}

void GoodsPictures::TellOfLeft(const Tovar& goods, int count) {
  V_Notify::AddNotify({.view = GetIconTovar(&goods),
                       .text = FillPlaceholder(V_Localization::GetTextLang("goods_left"), 0, ToText(count)),
                       .RotIcon = goods.NeedRotateIcon()});
}
