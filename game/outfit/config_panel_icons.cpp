// The one rule by which goods get their picture.

#include "engine/interface/graphic.h"
#include "engine/picture/sprite_renderer.h"
#include "game/catalogue/tovar.h"
#include "game/outfit/config_panel.h"
#include "game/ui/v_notify.h"

// The pictures of flags lie on their side.
static void Turn(Object& picture, const Tovar& goods, bool turnsFlags) {
  picture.SetLocalEuler({0, 0, turnsFlags && goods.NeedRotateIcon() ? -90.0f : 0.0f});
}

Asset<Sprite> ConfigPanel::GetIconTovar(const Tovar* t) {
  if (!t) return {};
  if (t->_Type == KOR_global::SlotType::XP_poin && V_Notify::singletone)
    return V_Notify::singletone->xp_icon_mobile;
  if (t->GetIconHere) return t->GetIconHere->spriteIcon;
  if (t->spriteIcon) return t->spriteIcon;
  bool isListed = Singleton && t->_IconID >= 0 && t->_IconID < Singleton->TowarsListSprite.Count();
  return isListed ? Singleton->TowarsListSprite[t->_IconID] : Asset<Sprite>();
}

void ConfigPanel::SetIconTovar(const Tovar* t, Ref<Image> where, bool SetRot) {
  if (!where) return;
  where->Owner().SetActive(t);
  if (!t) return where->SetSprite(Singleton->NullSprite);
  if (Asset<Sprite> picture = GetIconTovar(t)) where->SetSprite(picture);
  Turn(where->Owner(), *t, SetRot);
}

void ConfigPanel::SetIconTovar(const Tovar* t, Ref<SpriteRenderer> where, bool SetRot) {
  if (!where) return;
  if (Asset<Sprite> picture = t ? GetIconTovar(t) : Singleton->NullSprite) where->sprite = picture;
  if (t) Turn(where->Owner(), *t, SetRot);
}

void ConfigPanel::TellOfGoods(const Tovar& goods, int change, float seconds) {
  Toast toast = Toast::OfChange(GetIconTovar(&goods), change);
  toast.HideTime = seconds;
  toast.RotIcon = goods.NeedRotateIcon();
  V_Notify::AddNotify(toast);
}
