#pragma once

#include "engine/scene/ref.h"

class Button;
class ConfigPanel;
class HudPanels;
class Object;

// A screen in which a lesson has something to do, and the button that leads there.
struct TownScreen {
  Ref<Object> HudPanels::*window;
  Ref<Button> (*way)();
  void (ConfigPanel::*call)();

  bool IsOpen() const;
  void Open() const;
  // What closes whichever window lies on top.
  static Ref<Object> WayBack();

  static const TownScreen Crew, Trade, Equipment, Skills, Tasks;
};
