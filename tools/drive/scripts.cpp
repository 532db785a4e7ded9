#include "tools/drive/scripts.h"

#include <iostream>

#include "engine/base/text.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "tools/drive/words.h"

static std::shared_ptr<NewEvent> NextScript(Words& words) {
  std::string id = words.Next("the id of a script");
  int index = Events::GetEventIndex(id);
  if (index < 0) throw GameError("there is no script " + id);
  return Events::NewEventsList()[index];
}

void VisitTown(Words& words) { words.AtEnd() ? Events::LeaveTown() : Events::EnterTown(NextScript(words)); }

static void Begin(NewEvent& script, std::string_view how) {
  if (how == "begin") return Events::Singletone->EnableQuest(script.ID);
  if (how != "offer") throw GameError("only begin or offer can stand behind a script");
  script.ENABLE = 1;
  script.MoveTo(0);
  Events::Singletone->NEW_DisablingEnablingEventsPoint(&script, false, true);
}

void PrintScript(Words& words) {
  std::shared_ptr<NewEvent> script = NextScript(words);
  if (!words.AtEnd()) Begin(*script, words.Next("begin or offer"));
  std::cout << script->ID << (script->ENABLE == 1 ? " runs" : " rests") << std::endl;
  for (int i = 0; i < script->SCR.Count(); ++i) {
    const CMD& step = script->SCR[i];
    std::cout << (i == script->EXE ? "> " : "  ") << i << ": "
              << (step.WAIT ? "wait "
                  : step.IF ? "if "
                            : "do ")
              << static_cast<int>(step.type);
    if (step.param_int_save && *step.param_int_save >= 0)
      std::cout << ", has counted " << step.param_int_save->ToString();
    std::cout << std::endl;
  }
}
