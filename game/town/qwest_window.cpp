#include "game/town/qwest_window.h"

#include "engine/scene/fields.h"
#include "game/outfit/config_panel.h"

static const ComponentClass<QWEST_window> registered("QWEST_window");

void QWEST_window::Fields(FieldList& f) {
  f.Operation("CallWindow", &QWEST_window::CallWindow);
  f.Operation("Run_QWEST", &QWEST_window::Run_QWEST);
  f.Operation("CALL_SPEC", &QWEST_window::CALL_SPEC);
}

void QWEST_window::CallWindow() { ConfigPanel::Singleton->CallQwests(); }
void QWEST_window::Run_QWEST(int) {}
void QWEST_window::CALL_SPEC(int) {}
