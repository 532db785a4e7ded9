#pragma once

#include "engine/base/list.h"
#include "engine/scene/component.h"

class V_blackScreen;

// Knows the roots of the game scene's interface, and has them shown or hidden before anything else runs,
// however content has left them.
class V_InterfacePresetup : public Component {
 public:
  static inline Ref<V_InterfacePresetup> singletone;

  Ref<Object> Loader;  // shown for a second whenever the game is saved
  Ref<V_blackScreen> Blackscreen;
  Ref<Object> MainMenu;
  Ref<Object> StarterUserUI;  // what the menu shows when play begins
  List<Ref<Object>> notyfy;   // the toasts
  Ref<Object> Bokeh;          // an ornament that does not outlast the start

  static void Fields(FieldList& f);
  void OnCreated() override;
};
