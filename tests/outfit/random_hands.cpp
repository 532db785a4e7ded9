/*
 * Plays a captain at random in a town: Touch taps or drags something in a window, Trade deals in
 * goods, and a change of ship may strike in the middle of a drag. ExpectSound and Belongings let a
 * test check after a step that slots, stacks and amounts still agree. All choices come from the
 * one shared generator, so a draw more or less changes every later choice of the run.
 */
#include "tests/outfit/random_hands.h"

#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/interface.h"
#include "game/ui/drag.h"

static constexpr const char* Ships[] = {"ShipCutter", "ShipM1", "ShipL2"};

static void KeepQuiet() {}

RandomHands::RandomHands() {
  EnterTown();
  Events::InTown_serv_market = Events::InTown_serv_storage = Events::InTown_serv_tabern = true;
  // The sale list keeps pointers into the catalogue, so the loop must go by reference.
  for (const Tovar& goods : TowarListLoad::singletone->Tovars)
    if (goods._Price > 0) Events::InTown_sale_list.push_back(&goods);
  Profile().piastresAmount = 1000000;
  for (const char* ship : Ships) Stow(ship, 1);
}

void RandomHands::Touch(const Object& window) {
  // Range leaves out its upper end, so one touch in four is a drag.
  if (chance.Range(0, 3) == 0) return Carry(window);
  std::vector<Ref<Control>> controls = window.GetAllBelow<Control>();
  if (controls.empty()) return;
  const Control& control = *controls[static_cast<size_t>(chance.Range(0, static_cast<int>(controls.size())))];
  if (Interface::WhyNotTappable(control.Owner()).empty()) Interface::Tap(control.Owner());
}

void RandomHands::Carry(const Object& window) {
  std::vector<Ref<Drag>> things = window.GetAllBelow<Drag>();
  std::vector<Ref<AcceptDrop>> places = window.GetAllBelow<AcceptDrop>();
  // What still flies home goes through every finger.
  std::erase_if(things, [](const Ref<Drag>& thing) {
    // Things without a CanvasGroup stay in the list.
    Ref<CanvasGroup> group = thing->Get<CanvasGroup>();
    return group && !group->blocksHits;
  });
  if (things.empty() || places.empty()) return;
  Ref<Drag> thing = things[static_cast<size_t>(chance.Range(0, static_cast<int>(things.size())))];
  Ref<AcceptDrop> place = places[static_cast<size_t>(chance.Range(0, static_cast<int>(places.size())))];
  Pointer finger;
  // Pressed a second ago, like a finger that has rested before it moves.
  finger.pressedSince = Time::Game() - 1;
  finger.position = thing->Rectangle().PixelArea().Center();
  if (!thing->IsRunning() || !thing->StartsDrag(finger)) return;
  thing->OnDragBegin(finger);
  finger.dragged = thing->Owner();
  if (chance.Range(0, 4) == 0) {
    ChangeShip();
    Frames(1);
  }
  // The change of ship and its frame may have destroyed or switched off either one, so both are
  // asked again.
  if (thing && thing->IsRunning()) thing->OnDragEnd(finger);
  if (place && place->IsRunning()) place->OnDrop(finger);
}

void RandomHands::Trade() {
  const List<Tovar>& catalogue = TowarListLoad::singletone->Tovars;
  const Tovar& goods = catalogue[chance.Range(0, catalogue.Count())];
  ConfigPanel& outfit = *ConfigPanel::Singleton;
  // Refusals are welcome here and go unnoticed; only the state afterwards counts.
  switch (chance.Range(0, 5)) {
    case 0:
      if (goods._Price > 0) outfit.BUY_TOVAR_MOBILE(goods, 1, KeepQuiet);
      break;
    case 1:
      outfit.SELL_Selected_Mobile(goods, 1, SaveDataProfile::Hold);
      break;
    case 2:
      outfit.Click_To_STORAGE(goods, 1);
      break;
    case 3:
      outfit.Click_To_TRUM(goods, 1);
      break;
    default:
      ChangeShip();
  }
}

void RandomHands::ChangeShip() {
  const char* ship = Ships[chance.Range(0, 3)];
  // Without this check Equip would stow a ship that he has sold, and goods would come from
  // nothing.
  if (Profile().GetTowarCountUNIVERSAL(ship, SaveDataProfile::Hold) > 0) OutfitTest::Equip(Hull, ship);
}

void RandomHands::ExpectSound() {
  ASSERT_TRUE(B_Core::MyShip && ConfigPanel::Singleton->GetMyShipTovar());
  const SaveDataProfile& profile = Profile();
  for (const Ref<EquipSlot_new>& slot : ConfigPanel::Singleton->AllSlots_New) {
    // A negative index marks an empty slot.
    int stack = profile.allSlotsEqIndx[slot->Auto_InedxNumber];
    if (stack < 0) continue;
    const Tovar* goods = slot->GetEquippedTovar();
    ASSERT_TRUE(goods && slot->Takes(*goods)) << slot->Auto_InedxNumber;
    ASSERT_EQ(profile.itemWhere[stack], SaveDataProfile::Hold) << goods->_ID;
    // Slots may share a stack, but each needs a piece of its own: two slots on one stack want a
    // count of at least 2.
    auto inUse = std::ranges::count_if(profile.allSlotsEqIndx, [stack](int held) { return held == stack; });
    ASSERT_GE(profile.itemCount[stack], inUse) << goods->_ID;
  }
}

std::map<std::string, int> RandomHands::Belongings() {
  std::map<std::string, int> all;
  for (int stack = 0; stack < Profile().StackCount(); ++stack) {
    // An entry of 0 would make the map differ from one without that entry, though he owns the
    // same.
    if (Profile().itemCount[stack] < 1) continue;
    const Tovar& goods = TowarListLoad::singletone->Tovars[Profile().itemProduct[stack]];
    if (goods._Type < KOR_global::SlotType::Team_Canon || goods._Type > KOR_global::SlotType::Team_wunded)
      all[goods._ID] += Profile().itemCount[stack];
  }
  return all;
}
