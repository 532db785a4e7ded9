/*
 * Answers from what is seen at this moment whether a hint may show; it keeps no queue, so the
 * order of the hints list alone decides who goes first.
 */
#include "game/ui/hud/one_hint.h"

#include <algorithm>

#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/onfoot/captain_on_foot.h"

static const ComponentClass<OneHint> registered("OneHint");

void OneHint::Fields(FieldList& f) {
  f.Content("boards", &OneHint::boards);
  f.Content("hints", &OneHint::hints);
}

static bool IsShown(const Ref<Object>& words) { return words->IsActiveInHierarchy(); }

bool OneHint::MayShow(const Ref<Object>& hint) {
  return MayShowBesideBoards(hint) && std::ranges::none_of(only->boards, IsShown);
}

bool OneHint::MayShowBesideBoards(const Ref<Object>& hint) {
  if (Ref<CaptainOnFoot> captain = CaptainOnFoot::Singletone; captain && captain->LockForChest) return false;
  // The search stops before the hint itself, so one already seen does not forbid itself: the third
  // asks only after the first two.
  return std::none_of(only->hints.begin(), std::ranges::find(only->hints, hint), IsShown);
}
