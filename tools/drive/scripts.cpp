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

void PrintScript(Words& words) {
  std::shared_ptr<NewEvent> script = NextScript(words);
  if (!words.AtEnd()) {
    if (words.Next("begin") != "begin") throw GameError("only begin can stand behind a script");
    Events::Singletone->EnableQuest(script->ID);
  }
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
