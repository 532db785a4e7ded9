/*
 * Shows names with their numbers in rows copied from a template, and hides the whole object when
 * there are none.
 */
#include "game/outfit/goods_lines.h"

#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/outfit/goods_numbers.h"

static const ComponentClass<GoodsLines, UiPart> registered("GoodsLines");

void GoodsLines::Fields(FieldList& f) { f.Content("row", &GoodsLines::row); }

void GoodsLines::Show(const List<GoodsLine>& lines) {
  Owner().SetActive(!lines.empty());
  while (rows.Count() < lines.Count()) rows.push_back(World::Copy(*row, Owner()));
  // Rows are hidden, not destroyed: after 5 lines a list of 3 leaves two rows waiting for a longer
  // one.
  for (int i = 0; i < rows.Count(); ++i) {
    rows[i]->SetActive(i < lines.Count());
    if (i >= lines.Count()) continue;
    rows[i]->Child(0)->Get<Label>()->SetText(lines[i].name);
    rows[i]->Child(1)->Get<Label>()->SetText(lines[i].value);
  }
}
