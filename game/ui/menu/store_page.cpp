#include "game/ui/menu/store_page.h"

#include <string>

#include "engine/app/application.h"
#include "game/ui/wait_locker.h"

// The store knows the program by its identifier.
bool OpenStorePage() {
  bool isOpen = Application::OpenAddress("appstream://" + std::string(Application::Identifier()));
  if (isOpen) WaitLocker::Instance->Show(5);
  return isOpen;
}
