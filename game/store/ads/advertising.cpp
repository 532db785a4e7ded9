#include "game/store/ads/advertising.h"

#include "engine/scene/fields.h"

static const ComponentClass<Advertising> registered("Advertising");

void Advertising::Fields(FieldList& f) {
  f.Shared("isADPlaying", &isADPlaying);
  f.Game("isAdShown", &Advertising::isAdShown);
}
