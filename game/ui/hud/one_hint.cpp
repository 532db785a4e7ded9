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

bool OneHint::MayShow(const Ref<Object>& hint) {
  if (Ref<CaptainOnFoot> captain = CaptainOnFoot::Singletone; captain && captain->LockForChest) return false;
  auto isShown = [](const Ref<Object>& words) { return words->IsActiveInHierarchy(); };
  auto before = std::ranges::find(only->hints, hint);
  return std::ranges::none_of(only->boards, isShown) && std::none_of(only->hints.begin(), before, isShown);
}
