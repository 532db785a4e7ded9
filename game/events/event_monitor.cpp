#include "game/events/event_monitor.h"

#include "engine/app/screen.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/interface/toggle.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/events/events.h"
#include "game/events/new_event.h"

static const ComponentClass<EventMonitor> registered("EventMonitor");
static const ComponentClass<EventMonitorItem> registeredItem("EventMonitorItem");
static const ComponentClass<EventMonitorDragCaption, UiPart> registeredCaption("EventMonitorDragCaption");

namespace {

std::string NameOf(CommandTypes type) {
  using enum CommandTypes;
  static constexpr std::pair<CommandTypes, const char*> names[] = {
      {None, "None"},
      {WaitHours, "WaitHours"},
      {IfHourInInterval, "IfHourInInterval"},
      {IfEnemyDestroyedInPreviousFight, "IfEnemyDestroyedInPreviousFight"},
      {IfBoardedInPreviousFight, "IfBoardedInPreviousFight"},
      {IfHasItem, "IfHasItem"},
      {IfEventDisabled, "IfEventDisabled"},
      {IfDayInInterval, "IfDayInInterval"},
      {IfMonthInInterval, "IfMonthInInterval"},
      {IfFactionReputationInInterval, "IfFactionReputationInInterval"},
      {IfItemEquipped, "IfItemEquipped"},
      {IfStatisticsReached, "IfStatisticsReached"},
      {IfSkillLevelReached, "IfSkillLevelReached"},
      {IfDoneBoardings, "IfDoneBoardings"},
      {IfDoneEnemyDestructions, "IfDoneEnemyDestructions"},
      {IfDestroyedForts, "IfDestroyedForts"},
      {IfTownWarehouseHasItems, "IfTownWarehouseHasItems"},
      {IfVisitOneTown, "IfVisitOneTown"},
      {IfVisitSomeTowns, "IfVisitSomeTowns"},
      {IfVisitArea, "IfVisitArea"},
      {IfLeaveArea, "IfLeaveArea"},
      {IfVisitAnyFractionTown, "IfVisitAnyFractionTown"},
      {IfShipCaseHPisLower, "IfShipCaseHPisLower"},
      {IfVisitTownWithOffer, "IfVisitTownWithOffer"},
      {MultiChice, "MultiChice"},
      {IfVisitAnyTown, "IfVisitAnyTown"},
      {IfSpecialShipBoarded, "IfSpecialShipBoarded"},
      {IfSpecialShipDestroyed, "IfSpecialShipDestroyed"},
      {CheckAllInAllAmmount, "CheckAllInAllAmmount"},
      {GhostPlayerFightWaitHours, "GhostPlayerFightWaitHours"},
      {ChangeItemAmount, "ChangeItemAmount"},
      {ChangeFactionReputation, "ChangeFactionReputation"},
      {ChangeItemAmountForWarehouse, "ChangeItemAmountForWarehouse"},
      {EnableEvent, "EnableEvent"},
      {DisableEvent, "DisableEvent"},
      {LoadMap, "LoadMap"},
      {MakeNoteInJournal, "MakeNoteInJournal"},
      {SetPriceInTown, "SetPriceInTown"},
      {CreateQuestTemplate, "CreateQuestTemplate"},
      {RemoveAnyNoteFromJournal, "RemoveAnyNoteFromJournal"},
      {GoToBeginning, "GoToBeginning"},
      {EndQuest, "EndQuest"},
      {RemoveSailsmans, "RemoveSailsmans"},
      {GetAchievement, "GetAchievement"},
      {ChangeMoral, "ChangeMoral"},
      {EnableEventRandom, "EnableEventRandom"},
      {GhostPlayerFightInitTemplate, "GhostPlayerFightInitTemplate"},
      {GhostPlayerFightDeleteTemplate, "GhostPlayerFightDeleteTemplate"},
      {ShowWindow, "ShowWindow"},
      {TreasureLandGameplay, "TreasureLandGameplay"},
      {Town, "Town"},
      {IfVisitLandLocation, "IfVisitLandLocation"},
      {WaitForNextScriptStep, "WaitForNextScriptStep"},
      {Fight, "Fight"},
      {IfVisitLocationInOpenWorld, "IfVisitLocationInOpenWorld"},
      {Fort, "Fort"},
      {ShowChoiceWindow, "ShowChoiceWindow"},
      {ShowWindowWithMultipleStrings, "ShowWindowWithMultipleStrings"},
      {ShowMultiOptionalWindow, "ShowMultiOptionalWindow"},
      {GoQuestLanding, "GoQuestLanding"},
      {MultiPhaseSeaBattle, "MultiPhaseSeaBattle"},
      {ShowChoiceWinMessage, "ShowChoiceWinMessage"},
      {GoLandingArena, "GoLandingArena"},
      {PlayerFight, "PlayerFight"},
      {GhostPlayerFight, "GhostPlayerFight"}};
  for (const auto& [known, name] : names)
    if (known == type) return name;
  return ToText(static_cast<int>(type));
}

}  // namespace

// ---- the list

void EventMonitor::Fields(FieldList& f) {
  f.Content("content", &EventMonitor::content);
  f.Content("itemTemplate", &EventMonitor::itemTemplate);
  f.Operation("UpdateItems", &EventMonitor::UpdateItems);
  f.Operation("OnDisableButton", &EventMonitor::OnDisableButton);
}

void EventMonitor::UpdateItems() {
  content->DestroyChildren();
  for (const std::shared_ptr<NewEvent>& eve : Events::NewEventsList())
    World::Copy(*itemTemplate, content)->Get<EventMonitorItem>()->Show(*eve);
}

void EventMonitorItem::Fields(FieldList& f) {
  f.Content("id", &EventMonitorItem::id);
  f.Content("step", &EventMonitorItem::step);
  f.Content("toggle", &EventMonitorItem::toggle);
  f.Operation("OnToggleChange", &EventMonitorItem::OnToggleChange);
}

void EventMonitorItem::Show(const NewEvent& eve) const {
  bool isInside = eve.EXE >= 0 && eve.EXE < eve.SCR.Count();
  id->SetText(eve.ID);
  step->SetText(eve.EXE.ToString() + "-" + (isInside ? NameOf(eve.SCR[eve.EXE].type) : "beyond its end"));
  toggle->SetOnSilently(eve.ENABLE == 1);
}

void EventMonitorItem::OnToggleChange() {
  int index = Events::GetEventIndex(id->Text());
  if (index >= 0) Events::NewEventsList()[index]->ENABLE = toggle->IsOn() ? 1 : 0;
}

// ---- the panel

void EventMonitorDragCaption::Fields(FieldList& f) {
  f.Content("rectTransform", &EventMonitorDragCaption::rectTransform);
}

void EventMonitorDragCaption::OnDrag(const Pointer& pointer) {
  rectTransform->SetAnchoredPosition(rectTransform->AnchoredPosition() +
                                     pointer.moved / Screen::PixelsPerUnit());
}
