/*
 * Registers three markers by name, so that scenes can carry them, and lets content set the radius
 * of two.
 */
#include "game/onfoot/kept_free.h"

#include "engine/scene/fields.h"

static const ComponentClass<KeptFree> registeredKeptFree("KeptFree");
static const ComponentClass<ClearView> registeredClearView("ClearView");
static const ComponentClass<CarriesPeople> registeredCarriesPeople("CarriesPeople");

void KeptFree::Fields(FieldList& f) { f.Content("radius", &KeptFree::radius); }
void ClearView::Fields(FieldList& f) { f.Content("radius", &ClearView::radius); }
