/*
 * Keeps the amount of an offer and the callbacks for refusing and accepting it, replacing those
 * kept before.
 */
#include "game/store/ads/double_reward_dialog.h"

#include <utility>

#include "engine/scene/type.h"

static const ComponentClass<DoubleRewardDialog> registered("DoubleRewardDialog");

void DoubleRewardDialog::Show(int piastres, V_delegate cancelCallback, V_delegate acceptCallback) {
  offered = piastres;
  onCancelCallback = std::move(cancelCallback);
  onAcceptCallback = std::move(acceptCallback);
}
