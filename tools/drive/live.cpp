#include "tools/drive/live.h"

#include <iostream>
#include <string>

#include "engine/app/application.h"
#include "engine/app/engine.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "tools/drive/commands.h"
#include "tools/drive/online.h"
#include "tools/drive/play.h"

namespace {

// The game begins with the first command that is no setup.
void Obey(std::string_view command, bool& hasBegun) {
  if (!hasBegun && !IsSetup(command)) {
    GoOnline();  // as at home
    Play::Start();
    hasBegun = true;
  }
  int exceptions = EngineLog::ExceptionCount();
  RunCommand(command);
  if (EngineLog::ExceptionCount() > exceptions)
    throw GameError("the game threw an exception: " + EngineLog::LastException());
}

}  // namespace

void PlayLive() {
  bool hasBegun = false, isOver = false;
  for (std::string line; !isOver && std::getline(std::cin, line);) {
    std::string answer = "ok";
    try {
      if (HasCommand(line)) Obey(Trim(line), hasBegun);
    } catch (const std::exception& error) {
      answer = "no: " + ReplaceAll(error.what(), "\n", " ");
    }
    isOver = Application::IsOver();
    // Whoever hears that the game has ended may begin the next one on the same saves.
    if (isOver) Engine::Reset();
    std::cout << answer << std::endl;
  }
}
