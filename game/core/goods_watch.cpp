/*
 * Gathers the changes of goods between two calls of OnLate into a single Look.
 */
#include "game/core/goods_watch.h"

#include <utility>

void GoodsWatch::OnCreated() {
  InGameEventManager::Subsribe(InGameEvents::OnItemsCountChanged, Hears<&GoodsWatch::OnItems>(this));
}

void GoodsWatch::OnDestroyed() {
  InGameEventManager::Unsubsribe(InGameEvents::OnItemsCountChanged, Hears<&GoodsWatch::OnItems>(this));
}

void GoodsWatch::OnLate() {
  // The mark is cleared before Look, so a change that Look itself causes is seen next time.
  if (std::exchange(isOutdated, false)) Look();
}
