#include "game/store/purchaser.h"

#include "engine/scene/fields.h"

static const ComponentClass<Purchaser> registered("Purchaser");

void Purchaser::Fields(FieldList& f) { f.Shared("isBuyProcessing", &isBuyProcessing); }
