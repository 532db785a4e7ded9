/*
 * Binds the parts of a list line to the scene by name. Only the title is required, so that one
 * type can serve tasks and legends with different marks.
 */
#include "game/events/journal_line.h"

#include "engine/interface/graphic.h"
#include "engine/interface/toggle.h"
#include "engine/scene/fields.h"

static const ComponentClass<JournalLine, UiPart> registered("JournalLine");

void JournalLine::Fields(FieldList& f) {
  f.Content("Title", &JournalLine::Title);
  f.Content("Seal", &JournalLine::Seal).Optional();
  f.Content("New", &JournalLine::New).Optional();
  f.Content("Nearest", &JournalLine::Nearest).Optional();
  f.Content("Rests", &JournalLine::Rests).Optional();
  f.Content("ShowsOnMap", &JournalLine::ShowsOnMap).Optional();
}
