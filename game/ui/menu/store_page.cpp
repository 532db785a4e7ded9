#include "game/ui/menu/store_page.h"

#include <string>

#include "engine/app/application.h"

// The store knows the program by its identifier.
bool OpenStorePage() {
  return Application::OpenAddress("appstream://" + std::string(Application::Identifier()));
}
