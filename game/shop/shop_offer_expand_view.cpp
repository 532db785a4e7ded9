/*
 * Lifts one card out of the shop's strip into a holder, grows it there, and later puts it back
 * exactly where it was. Expand remembers its place, OnFrame moves t towards tTarget, and
 * CollapseImmediate restores everything once both have come down to 0.
 */
#include "game/shop/shop_offer_expand_view.h"

#include <algorithm>

#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/core/v_math.h"

static const ComponentClass<ShopOfferExpandView, UiPart> registered("ShopOfferExpandView");

void ShopOfferExpandView::Fields(FieldList& f) {
  f.Content("holder", &ShopOfferExpandView::holder);
  f.Content("fade", &ShopOfferExpandView::fade);
  f.Operation("Collapse", &ShopOfferExpandView::Collapse);
}

void ShopOfferExpandView::Expand(UiRect& target) {
  // While a card is out, even on its way back, a further one is ignored.
  if (card) return;
  card = target;
  Object& owner = target.Owner();
  cardParent = owner.Parent();
  cardSiblingIndex = owner.SiblingIndex();
  cardPlace = target.Place();
  cardScale = owner.LocalScale();
  Owner().SetActive(true);
  owner.SetParent(holder->Owner());
  // Measured after the change of parent, because OnFrame moves the card in the holder's terms.
  collapsed = {target.AnchoredPosition(), owner.LocalScale().x};
  t = 0;
  tTarget = 1;
}

bool ShopOfferExpandView::TryCollapse() {
  tTarget = 0;
  return card != nullptr;
}

void ShopOfferExpandView::CollapseImmediate() {
  if (!card) return;
  card->Owner().SetParent(cardParent, Keep::Local);
  card->Owner().SetSiblingIndex(cardSiblingIndex);
  card->Owner().SetLocalScale(cardScale);
  card->SetPlace(cardPlace);
  // Cleared before the deactivation, because OnDisabled calls this method again and must find
  // nothing left to do.
  card = nullptr;
  Owner().SetActive(false);
}

// It is never made smaller.
ShopOfferExpandView::Look ShopOfferExpandView::Expanded() const {
  constexpr float share = 0.84f;  // of the screen
  // A card of 200 by 300 in a view of 1000 by 600 has room for min(5, 2) = 2, and is shown at
  // 1.68.
  float room = std::min(Rectangle().Width() / card->Width(), Rectangle().Height() / card->Height());
  return {{}, std::max(room * share, collapsed.scale)};
}

// Also while the game is stopped.
void ShopOfferExpandView::OnFrame() {
  constexpr float inSeconds = 0.25f, darkness = 0.75f;
  V_math::Fade(t, tTarget, 1 / inSeconds, true);
  float way = SmoothStep(0, 1, t);
  Look expanded = Expanded();
  card->SetAnchoredPosition(Lerp(collapsed.place, expanded.place, way));
  card->Owner().SetLocalScale(Vec3{1, 1, 1} * Lerp(collapsed.scale, expanded.scale, way));
  fade->color.a = darkness * way;
  if (t <= 0 && tTarget <= 0) CollapseImmediate();
}
