/*
 * Shows one reward as a picture, an amount and the texts of its popup, and remembers it in
 * `shown`. SetupButton sets that copy, and Goods, Raise and the further information all work from
 * it. A negative index of goods stands for gold, which has a picture and a text of its own.
 */
#include "game/events/reward_in_message_box.h"

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/extensions.h"
#include "game/outfit/goods_details.h"
#include "game/ui/goods_pictures.h"
#include "game/ui/popup_info_mobile.h"
#include "game/ui/v_notify.h"

static const ComponentClass<RewardInMessageBox, UiPart> registered("RewardInMessageBox");

void RewardInMessageBox::Fields(FieldList& f) {
  f.Content("icon", &RewardInMessageBox::icon);
  f.Content("countText", &RewardInMessageBox::countText);
  f.Content("rim", &RewardInMessageBox::rim);
  f.Content("usual", &RewardInMessageBox::usual);
  f.Content("raised", &RewardInMessageBox::raised);
}

void RewardInMessageBox::SetupButton(const PageReward& reward) {
  // Has to come first, because Goods() below reads `shown`.
  shown = reward;
  icon->Owner().SetLocalEuler({});
  // Gold's picture is the starting point; goods replace it further down.
  icon->SetSprite(V_Notify::singletone->Piastr_Icon);
  countText->SetText(GetAmmountChangeString(reward.count));
  // Takes back the colour that an earlier Raise may have left.
  countText->color = usual;
  const Tovar* goods = Goods();
  if (goods) GoodsPictures::SetIconTovar(goods, icon, true);
  Get<PopupInfoMobile>()->textLocalizationKeys =
      goods ? List<std::string>{goods->_ID, goods->_Desc} : List<std::string>{"info_gold"};
  Owner().SetActive(true);
}

void RewardInMessageBox::Raise(const PageReward& reward) {
  // Compared before SetupButton overwrites the old reward. From 5 to 8 is more, and so is a loss
  // that shrinks from -5 to -3.
  bool isMore = reward.count > shown.count;
  SetupButton(reward);
  if (isMore) countText->color = raised;
}

void RewardInMessageBox::DisableReward() const { Owner().SetActive(false); }

const Tovar* RewardInMessageBox::Goods() const {
  // The pointer leads into the catalogue's own list, so the caller doesn't own it.
  return shown.tovarIndex < 0 ? nullptr : &TowarListLoad::singletone->Tovars[shown.tovarIndex];
}

void RewardInMessageBox::ShowAdditionalTovarInformation() const {
  // For gold there is nothing further to show, and the call does nothing.
  if (const Tovar* goods = Goods()) GoodsDetails::Show(*goods);
}

std::string RewardInMessageBox::GetAmmountChangeString(int ammount) {
  // A negative number brings its own sign, so only the plus is added; zero becomes "+0 ".
  return (ammount < 0 ? "" : "+") + Int32Extensions::ToStringWithThousands(ammount) + " ";
}
