#include "game/trade/trum_managment_new.h"

#include "engine/app/fresh_start.h"

static const FreshStart fresh([] {
  Trum_managment_new::SetTrumAndStorage = Trum_managment_new::SetTrumAndMarket = false;
});
