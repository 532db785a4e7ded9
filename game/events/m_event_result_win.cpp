#include "game/events/m_event_result_win.h"

#include "engine/scene/type.h"

static const ComponentClass<M_Event_ResultWin> registered("M_Event_ResultWin");
