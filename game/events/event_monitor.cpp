/*
 * Fills a panel with one row for each loaded script, showing its id, the step at which it stands
 * and whether it is switched on. EventMonitor copies a template for each script and lets the row
 * read it once, so the rows are a snapshot until UpdateItems runs again. In the other direction a
 * row's toggle writes straight into the script, which it finds again by the id on its label. The
 * caption works apart from the list and only moves the panel.
 */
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

// The names are written out because an enum keeps none at run time, and they follow its spelling
// to the letter. A new kind of step needs a case here to be shown by name. There is no default, so
// that a compiler which checks switches over enums can tell which case is missing.
std::string NameOf(CommandTypes type) {
  switch (type) {
    using enum CommandTypes;
    case None:
      return "None";
    case WaitHours:
      return "WaitHours";
    case IfHourInInterval:
      return "IfHourInInterval";
    case IfEnemyDestroyedInPreviousFight:
      return "IfEnemyDestroyedInPreviousFight";
    case IfBoardedInPreviousFight:
      return "IfBoardedInPreviousFight";
    case IfHasItem:
      return "IfHasItem";
    case IfEventDisabled:
      return "IfEventDisabled";
    case IfDayInInterval:
      return "IfDayInInterval";
    case IfMonthInInterval:
      return "IfMonthInInterval";
    case IfFactionReputationInInterval:
      return "IfFactionReputationInInterval";
    case IfItemEquipped:
      return "IfItemEquipped";
    case IfStatisticsReached:
      return "IfStatisticsReached";
    case IfSkillLevelReached:
      return "IfSkillLevelReached";
    case IfDoneBoardings:
      return "IfDoneBoardings";
    case IfDoneEnemyDestructions:
      return "IfDoneEnemyDestructions";
    case IfDestroyedForts:
      return "IfDestroyedForts";
    case IfTownWarehouseHasItems:
      return "IfTownWarehouseHasItems";
    case IfVisitOneTown:
      return "IfVisitOneTown";
    case IfVisitSomeTowns:
      return "IfVisitSomeTowns";
    case IfVisitArea:
      return "IfVisitArea";
    case IfLeaveArea:
      return "IfLeaveArea";
    case IfVisitAnyFractionTown:
      return "IfVisitAnyFractionTown";
    case IfShipCaseHPisLower:
      return "IfShipCaseHPisLower";
    case IfVisitTownWithOffer:
      return "IfVisitTownWithOffer";
    case MultiChice:
      return "MultiChice";
    case IfVisitAnyTown:
      return "IfVisitAnyTown";
    case IfSpecialShipBoarded:
      return "IfSpecialShipBoarded";
    case IfSpecialShipDestroyed:
      return "IfSpecialShipDestroyed";
    case CheckAllInAllAmmount:
      return "CheckAllInAllAmmount";
    case GhostPlayerFightWaitHours:
      return "GhostPlayerFightWaitHours";
    case ChangeItemAmount:
      return "ChangeItemAmount";
    case ChangeFactionReputation:
      return "ChangeFactionReputation";
    case ChangeItemAmountForWarehouse:
      return "ChangeItemAmountForWarehouse";
    case EnableEvent:
      return "EnableEvent";
    case DisableEvent:
      return "DisableEvent";
    case LoadMap:
      return "LoadMap";
    case MakeNoteInJournal:
      return "MakeNoteInJournal";
    case SetPriceInTown:
      return "SetPriceInTown";
    case CreateQuestTemplate:
      return "CreateQuestTemplate";
    case RemoveAnyNoteFromJournal:
      return "RemoveAnyNoteFromJournal";
    case GoToBeginning:
      return "GoToBeginning";
    case EndQuest:
      return "EndQuest";
    case RemoveSailsmans:
      return "RemoveSailsmans";
    case GetAchievement:
      return "GetAchievement";
    case ChangeMoral:
      return "ChangeMoral";
    case EnableEventRandom:
      return "EnableEventRandom";
    case GhostPlayerFightInitTemplate:
      return "GhostPlayerFightInitTemplate";
    case GhostPlayerFightDeleteTemplate:
      return "GhostPlayerFightDeleteTemplate";
    case ShowWindow:
      return "ShowWindow";
    case TreasureLandGameplay:
      return "TreasureLandGameplay";
    case Town:
      return "Town";
    case IfVisitLandLocation:
      return "IfVisitLandLocation";
    case WaitForNextScriptStep:
      return "WaitForNextScriptStep";
    case Fight:
      return "Fight";
    case IfVisitLocationInOpenWorld:
      return "IfVisitLocationInOpenWorld";
    case Fort:
      return "Fort";
    case ShowChoiceWindow:
      return "ShowChoiceWindow";
    case ShowWindowWithMultipleStrings:
      return "ShowWindowWithMultipleStrings";
    case ShowMultiOptionalWindow:
      return "ShowMultiOptionalWindow";
    case GoQuestLanding:
      return "GoQuestLanding";
    case MultiPhaseSeaBattle:
      return "MultiPhaseSeaBattle";
    case ShowChoiceWinMessage:
      return "ShowChoiceWinMessage";
    case GoLandingArena:
      return "GoLandingArena";
    case PlayerFight:
      return "PlayerFight";
    case GhostPlayerFight:
      return "GhostPlayerFight";
  }
  // A value without a case is still shown, as its plain number.
  return ToText(static_cast<int>(type));
}

}  // namespace

// ---- the list

void EventMonitor::Fields(FieldList& f) {
  f.Content("content", &EventMonitor::content);
  f.Content("itemTemplate", &EventMonitor::itemTemplate);
  // The list fills itself only at the first run; through this operation the panel can have it
  // built anew.
  f.Operation("UpdateItems", &EventMonitor::UpdateItems);
  f.Operation("OnDisableButton", &EventMonitor::OnDisableButton);
}

// The old rows go first, or each call would add a second set below them. The new ones follow the
// order of the scripts.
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

// Writes only to the labels and the toggle, and keeps no reference to the script. A script at step
// 2, a Fight, reads "2-Fight".
void EventMonitorItem::Show(const NewEvent& eve) const {
  // EXE may lie outside the steps: with five of them, 5 is already past the last. Only an index
  // inside may be used on SCR, and the row then reads "5-beyond its end".
  bool isInside = eve.EXE >= 0 && eve.EXE < eve.SCR.Count();
  id->SetText(eve.ID);
  step->SetText(eve.EXE.ToString() + "-" + (isInside ? NameOf(eve.SCR[eve.EXE].type) : "beyond its end"));
  // Set silently, so that filling the row does not count as a click. Otherwise OnToggleChange
  // would write the state back, and an ENABLE that is neither 0 nor 1 would become 0 just by being
  // looked at.
  toggle->SetOnSilently(eve.ENABLE == 1);
}

// The label's text is the key, so it has to stay the bare id, without any decoration. Because the
// script is looked up at each click, a row still finds it after the list has been loaded anew; if
// the id is gone, the click changes nothing. Only the flag is written: the script keeps its step,
// and is not made to go on from here.
void EventMonitorItem::OnToggleChange() {
  int index = Events::GetEventIndex(id->Text());
  if (index >= 0) Events::NewEventsList()[index]->ENABLE = toggle->IsOn() ? 1 : 0;
}

// ---- the panel

void EventMonitorDragCaption::Fields(FieldList& f) {
  // The template names the rectangle that is moved, so it can be the whole panel and not just the
  // caption.
  f.Content("rectTransform", &EventMonitorDragCaption::rectTransform);
}

void EventMonitorDragCaption::OnDrag(const Pointer& pointer) {
  // The pointer's way is measured in pixels, the anchored position in units of the interface. At 2
  // pixels per unit, a move of 30 pixels shifts the panel by 15; without the division it would not
  // keep up with the pointer on every screen. Each call adds only the latest move, so the panel
  // does not jump to the pointer when it is gripped.
  rectTransform->SetAnchoredPosition(rectTransform->AnchoredPosition() +
                                     pointer.moved / Screen::PixelsPerUnit());
}
