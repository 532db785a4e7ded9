/*
 * Registers the base class and offers SetSails as an operation by name.
 */
#include "game/ships/sails_controller.h"

#include "engine/scene/fields.h"

static const ComponentClass<SailsController> registered("SailsController");

void SailsController::Fields(FieldList& f) { f.Operation("SetSails", &SailsController::SetSails); }
