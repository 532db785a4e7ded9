// The academy's fifth lesson: a better cannon is fitted, and an upgrade to it.

#include <algorithm>

#include "engine/interface/control.h"
#include "engine/scene/object.h"
#include "game/catalogue/towar_list_load.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/outfit/predlog_item.h"
#include "game/outfit/ui_equip.h"
#include "game/save/save_data_profile.h"
#include "game/trade/ui_hold.h"
#include "game/tutorial/lesson_course.h"
#include "game/tutorial/town_screen.h"

namespace {

constexpr const char *Cannon = "Cannons02", *Upgrade = "Canon_prk_2";

bool IsFitted(const char* goods) {
  // Every slot is looked through, so it makes no difference whether the goods came there by the
  // button or by dragging. An empty slot gives null and is passed over.
  return std::ranges::any_of(ConfigPanel::Singleton->AllSlots_New, [goods](const auto& slot) {
    const Tovar* held = slot->GetEquippedTovar();
    return held && held->_ID == goods;
  });
}

// To the goods, and to the button that fits them. Whoever drags them into a slot needs neither.
Ref<Object> ToFit(const char* goods) {
  // Where the screen may have led him. He need not ever have been there.
  Ref<UI_Hold> market = UI_Hold::singletne;
  if (market && market->Owner().IsActiveInHierarchy()) return TownScreen::WayBack();
  const Object& choices = *UI_Equip::singleton->Owner().Child("Window/Content/Choices");
  Ref<Object> equip = choices.Child("ItemsDescribtion/EquipBTN");
  // The button fits whatever is chosen at the moment. It is pointed at only when that is the
  // wanted item, or he would be led to fit something else.
  if (equip->IsActive() && PredlogItem::CURRENT && PredlogItem::CURRENT->_ID == goods) return equip;
  for (const Ref<PredlogItem>& cell : choices.GetAllBelow<PredlogItem>())
    if (cell->GetTovar() && cell->GetTovar()->_ID == goods) return cell->Owner();
  // No cell on show holds the goods, so another kind is probably open. The first tab is where the
  // search starts again.
  return choices.Child("KindTabs/Kind_0");
}

}  // namespace

class TutorialQuest5 : public LessonCourse {
 private:
  void SetOut() override;
  List<Task> Tasks() override;
  std::string_view StatesOfReturn() const override { return "10_Final"; }
  static Task Fit(std::string_view states, const char* words, const char* goods);
};
static const ComponentClass<TutorialQuest5, LessonCourse> registered("TutorialQuest5");

// His ship has no cannon yet.
void TutorialQuest5::SetOut() {
  constexpr int hold = SaveDataProfile::Hold, cannonSlot = 36;
  std::shared_ptr<SaveDataProfile> captain = Lend();
  // Slot and hold are separate records in the profile, so both are changed: -1 leaves the slot
  // without goods, and the next line takes one cannon out of the hold.
  captain->allSlotsEqIndx[cannonSlot] = -1;
  captain->DecTowarUNIVERSAL(TowarListLoad::singletone->GetTypeByID("Cannons01"), 1, hold);
  // Only after both changes, so that the ship's figures are worked out without the cannon, and
  // before the first task begins.
  ConfigPanel::CalculateShipParametrs(true, false);
  TakeTask(0);
}

// The lambdas keep the bare pointer and run after this method has returned, so goods must outlive
// the task. The constants above are string literals and do.
LessonCourse::Task TutorialQuest5::Fit(std::string_view states, const char* words, const char* goods) {
  return {.states = states,
          .words = words,
          .in = &TownScreen::Equipment,
          .next = [goods] { return ToFit(goods); },
          .goods = {{goods, 1}},
          .until = [goods] { return IsFitted(goods); }};
}

List<LessonCourse::Task> TutorialQuest5::Tasks() {
  // The cannon is fitted before the upgrade, because the upgrade is meant for it.
  return {
      {.states = "01_PrepareClickEquip 02_WaitForClickEquip",
       .words = "t_quest_5_open",
       .in = &TownScreen::Equipment},
      Fit("03_PrepareCannonDrag 04_WaitForCannonDrop", "t_quest_5_cannon", Cannon),
      Fit("05_PrepareUpgradeDrag 06_WaitForUpgradeDrop 07_FinalMobile", "t_quest_5_upgrade", Upgrade),
      LeaveScreen("08_PrepareExitContentWindow2 09_WaitForExitContentWindow2", TownScreen::Equipment),
  };
}
