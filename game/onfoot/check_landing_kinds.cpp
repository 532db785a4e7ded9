/*
 * Checks the content for each LandingKind: it needs a scenery node in the landing template and
 * four texts, and whatever is absent is reported as a mistake.
 */
#include "engine/base/text.h"
#include "engine/content/check.h"
#include "engine/content/mistakes.h"
#include "engine/content/source.h"
#include "game/catalogue/table_mistakes.h"
#include "game/loc/text_tables.h"
#include "game/onfoot/landing_kinds.h"

static const ContentCheck landingKinds([] {
  // Content that is only a scene or two has no landings.
  Asset<Source> land = Source::OfTemplate("Ashore/landing");
  if (!land) return;
  // Without a "Kinds" node this is an empty one, in which nothing is found, so each kind gets
  // reported.
  pugi::xml_node scenery = land->Root().find_child_by_attribute("name", "Kinds");
  const TableMistakes::Keys texts = TableMistakes::TextKeys();
  for (const LandingKind& kind : LandingKind::All()) {
    // A kind numbered 3 needs LevelTYPE_3 and Land_Title_3.
    std::string number = ToText(static_cast<int>(kind.name)), name = "LevelTYPE_" + number;
    if (!scenery.find_child_by_attribute("name", name.c_str()))
      Mistakes::Report(land->Place(scenery), "", std::string(kind.id) + " has no scenery: write a " + name);
    for (const char* text : {"Land_Title_", "Land_Desc_", "Land_Cnt_", "Land_Win_"})
      TableMistakes::ExpectText(texts, TextTables::Names[0], kind.id, text + number);
  }
});
