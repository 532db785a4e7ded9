/*
 * Pays a reward that is named by its id, and finds the picture and index that pages show for it.
 * Pay tries to put goods into the hold and turns to gold when that cannot be done.
 */
#include "game/events/named_reward.h"

#include "engine/base/math.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/analytics.h"
#include "game/core/log.h"
#include "game/save/saves_manager.h"
#include "game/ui/goods_pictures.h"
#include "game/ui/v_notify.h"

static int PayGold(std::string_view source, int amount) {
  SavesManager::Profile()->ChangePiastres(amount, true, false);
  Analytics::EventPiastrIn(source, amount);
  return amount;
}

const Tovar* NamedReward::Goods() const { return FindTovar(TowarListLoad::singletone->Tovars, itemId); }

int NamedReward::TovarIndex() const {
  const Tovar* goods = Goods();
  // Goods that the catalogue lacks get the index of gold too.
  return goods ? goods->_SysIndex : Tovar::PiastresIndex;
}

Asset<Sprite> NamedReward::Icon() const {
  return itemId == Tovar::PiastresId ? V_Notify::singletone->Piastr_Icon
                                     : GoodsPictures::GetIconTovar(Goods());
}

int NamedReward::Pay(std::string_view source) const {
  // Returns 0, because the result tells only of gold paid in place of goods.
  if (itemId == Tovar::PiastresId) return PayGold(source, count), 0;
  const Tovar* goods = Goods();
  if (!goods) return Log::OutError("nobody knows what is to be paid: " + std::string(itemId)), 0;
  SaveDataProfile& profile = *SavesManager::Profile();
  constexpr int hold = SaveDataProfile::Hold;
  bool isSecondShip = goods->_Type == KOR_global::SlotType::SHIP &&
                      profile.GetTowarCountUNIVERSAL(goods->_SysIndex, hold) > 0;
  // A second ship is never offered to the hold. Three pieces that sell at 250 bring 750, and 1LL
  // makes the product wide enough before CappedInt brings it back to an int.
  if (isSecondShip || !profile.AddTovarUNIVERSAL(goods->_SysIndex, count, hold, false, true))
    return PayGold(source, CappedInt(1LL * count * goods->_Price_SELL));
  GoodsPictures::TellOfGoods(*goods, count);
  if (goods->_ID == TowarListLoad::ID_Xp_point) Analytics::EventScrollEarned(source, count);
  if (goods->_ID == TowarListLoad::ID_Silk) Analytics::EventSilkEarned(source, count);
  return 0;
}
