#include "game/events/m_event_result_win.h"

#include "engine/scene/fields.h"

static const ComponentClass<M_Event_ResultWin> registered("M_Event_ResultWin");

void M_Event_ResultWin::Fields(FieldList& f) { f.Content("MySelf", &M_Event_ResultWin::MySelf); }
