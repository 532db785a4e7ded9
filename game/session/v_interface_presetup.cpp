/*
 * Lists the interface roots that content fills in and, on creation, hides the children of its
 * object, brings back those needed at the start and opens with a fade.
 */
#include "game/session/v_interface_presetup.h"

#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/ui/menu/v_menu.h"
#include "game/ui/v_black_screen.h"

static const ComponentClass<V_InterfacePresetup> registered("V_InterfacePresetup");

void V_InterfacePresetup::Fields(FieldList& f) {
  f.Content("Loader", &V_InterfacePresetup::Loader);
  f.Content("Blackscreen", &V_InterfacePresetup::Blackscreen);
  f.Content("MainMenu", &V_InterfacePresetup::MainMenu);
  f.Content("StarterUserUI", &V_InterfacePresetup::StarterUserUI);
  f.Content("notyfy", &V_InterfacePresetup::notyfy);
  f.Content("Bokeh", &V_InterfacePresetup::Bokeh).Optional();
}

void V_InterfacePresetup::OnCreated() {
  singletone = this;
  // Hides first and shows afterwards: the other way round, toasts and menu would vanish again if
  // they are among the children.
  for (Object* child : Owner().Children())
    if (child->Name() != "MainMenuMessageMobile") child->SetActive(false);
  for (const Ref<Object>& toast : notyfy) toast->SetActive(true);
  // CallBlackScreen is static, so the singleton has to be set first.
  V_blackScreen::singletone = Blackscreen;
  // The screen is black at first, so the scene opens with a fade.
  V_blackScreen::CallBlackScreen();
  MainMenu->SetActive(true);
  StarterUserUI->SetActive(V_Menu::opening != V_Menu::Opening::InMenu);
  World::Destroy(Bokeh);
}
