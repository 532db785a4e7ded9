/*
 * Puts goods of the catalogue straight into the hold of the player's profile. Each command finds
 * its goods by NextGoods, changes the stacks, and then brings up to date what depends on them: the
 * ship's numbers after equipping and stowing, the chosen ammunition after loading the guns.
 */
#include "tools/drive/equip.h"

#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/save/saves_manager.h"
#include "tools/drive/target.h"
#include "tools/drive/words.h"

const Tovar& NextGoods(Words& words) {
  std::string id = words.Next("the id of goods");
  const Tovar* goods = FindTovar(TowarListLoad::singletone->Tovars, id);
  if (!goods) throw GameError("there are no goods " + id);
  return *goods;
}

void Equip(Words& words) {
  Ref<EquipSlot_new> slot = Find(words.Next("a slot"))->Get<EquipSlot_new>();
  const Tovar& goods = NextGoods(words);
  if (!slot || slot->EquipType != goods._Type) throw GameError("this is no slot for " + goods._ID);
  SaveDataProfile& profile = *SavesManager::Profile();
  // One piece is added only when the hold has none, so equipping again does not pile them up.
  if (profile.FindStack(goods._SysIndex, SaveDataProfile::Hold) < 0)
    profile.AddTovarUNIVERSAL(goods._SysIndex, 1, SaveDataProfile::Hold, false, false);
  // A slot keeps the index of a stack, not that of the goods, and a piece just added has its stack
  // only now.
  profile.allSlotsEqIndx[slot->Auto_InedxNumber] = profile.FindStack(goods._SysIndex, SaveDataProfile::Hold);
  ConfigPanel::CalculateShipParametrs(true, true);
  NewControlling::singletone->UpdatemainPanel();
}

void Stow(Words& words) {
  List<const Tovar*> kinds;
  if (words.Peek() == "everything") {
    words.Next("everything");
    // Everything means the kinds up to Canonballs in the order of the enum.
    for (const Tovar& goods : TowarListLoad::singletone->Tovars)
      if (goods._Type <= Tovar::SlotType::Canonballs && goods._ID != "Reserve") kinds.push_back(&goods);
  } else {
    kinds.push_back(&NextGoods(words));
  }
  int count = words.NextInt("a count");
  for (const Tovar* goods : kinds)
    SavesManager::Profile()->AddTovarUNIVERSAL(goods->_SysIndex, count, SaveDataProfile::Hold, false, true);
  ConfigPanel::CalculateShipParametrs(true, true);
}

void LoadGuns(Words& words) {
  int goods = NextGoods(words)._SysIndex;
  SaveDataProfile& profile = *SavesManager::Profile();
  profile.AddTovarUNIVERSAL(goods, words.NextInt("a count"), SaveDataProfile::Hold, false, true);
  NewControlling::singletone->SetAmunition(profile.FindStack(goods, SaveDataProfile::Hold), false);
}
