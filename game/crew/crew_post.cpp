/*
 * Shows how a post does, as a value and as text with its unit, and hides the way there from men
 * who already serve at it.
 */
#include "game/crew/crew_post.h"

#include "engine/base/culture.h"
#include "engine/base/text.h"
#include "engine/scene/fields.h"
#include "game/ui/changing_number.h"

static const ComponentClass<CrewPost, UiPart> registered("CrewPost");

void CrewPost::Fields(FieldList& f) {
  f.Content("Way", &CrewPost::Way);
  f.Content("Number", &CrewPost::Number);
  f.Content("unit", &CrewPost::unit);
}

void CrewPost::Show(int number, bool isHere) const {
  Way->SetActive(!isHere);
  Number->Show(static_cast<float>(number), ToText(number) + Culture::device.Unit(unit.c_str()));
}
