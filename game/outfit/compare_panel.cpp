#include "game/outfit/compare_panel.h"

#include "engine/scene/fields.h"
#include "game/catalogue/tovar.h"

static const ComponentClass<ComparePanel, UiPart> registered("ComparePanel");

void ComparePanel::Fields(FieldList&) {}

bool ComparePanel::CanCompare(const Tovar& one, const Tovar& other) {
  return one._Type == other._Type && one.IsSmallSlotPerk() == other.IsSmallSlotPerk();
}

void ComparePanel::UpdateComparedItem1(const Tovar*) {}
void ComparePanel::ShowItem2Info(const Tovar&, ItemHolder) {}
