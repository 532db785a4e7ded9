/*
 * Lays cards out at equal steps and moves their container so that the current one is in the
 * middle. Swipe, wheel, tap and cursor all end in ScrollTo, which only changes the index and
 * raises the signal; OnLate then glides OffsetX towards that card frame by frame. Begin has to
 * come first, as it collects the cards.
 */
#include "game/ui/carousel.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/time.h"
#include "engine/interface/hits.h"
#include "engine/interface/ui_cursor.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/core/v_math.h"

static const ComponentClass<Carousel, UiPart> registered("Carousel");

void Carousel::Fields(FieldList& f) {
  f.Content("change", &Carousel::changed, &BoundCalls::calls).Optional();
  f.Content("container", &Carousel::container);
  f.Content("elementWidth", &Carousel::elementWidth);
  f.Content("cardWidth", &Carousel::cardWidth);
  f.Operation("ScrollTo", &Carousel::ScrollTo);
}

void Carousel::Begin(int index) {
  cards.clear();
  for (const Object* card : container->Owner().Children())
    if (card->IsActive()) cards.push_back(*UiRect::Of(*card));
  isDragged = false;
  swipedAt = 0;
  // No card has this index, so ScrollTo takes even the first card as a change and raises the
  // signal.
  currentIndex = -1;
  ScrollTo(index);
  Arrange();
}

void Carousel::Arrange() {
  step = Step();
  for (int i = 0; i < cards.Count(); ++i) cards[i]->SetAnchoredPosition({PlaceOf(i), 0});
  SetScrollX(-PlaceOf(currentIndex));
}

// On a very wide screen, too, what turns the cards lies on none of them.
float Carousel::Step() const {
  // At this distance a neighbour's near edge just meets the edge of the view. With a view of 2000,
  // a scale of 1 and cards of 800 it is 1400, and 1400 - 400 = 1000, half the view.
  float apart = (Rectangle().Width() / Scale() + cardWidth) / 2;
  return cardWidth > 0 ? std::max(elementWidth, apart) : elementWidth;
}

void Carousel::ScrollTo(int index) {
  // Callers rely on this check: they pass one beyond either end, or the count when IndexOf finds
  // nothing.
  if (index < 0 || index >= cards.Count() || index == currentIndex) return;
  currentIndex = index;
  changed.Raise(index);
}

// Larger on a high screen, but beside the cards there stays room for what turns them.
float Carousel::Scale() const {
  constexpr float besides = 180, least = 0.65f, most = 1.3f;
  // A view 2.1 times as wide as high gives 1, and one of 1.6 about 1.26.
  float scale = 1 + (2.1f - Rectangle().Width() / Rectangle().Height()) / 1.9f;
  if (cardWidth > 0) scale = std::min(scale, (Rectangle().Width() - besides) / cardWidth);
  return std::clamp(scale, least, most);
}

void Carousel::SetScrollX(float x) {
  // OffsetX is kept in the cards' own units, before scaling, so it compares directly with PlaceOf.
  OffsetX = x;
  container->Owner().SetLocalScale(Vec3{1, 1, 1} * Scale());
  container->SetAnchoredPosition({x * Scale(), container->AnchoredPosition().y});
}

int Carousel::IndexOf(const Object& part) const {
  auto holds = [&](const Ref<UiRect>& one) { return &one->Owner() == &part || part.IsBelow(one->Owner()); };
  return static_cast<int>(std::ranges::find_if(cards, holds) - cards.begin());
}

bool Carousel::IsMeant(const Object& card) {
  constexpr double afterSwipe = 0.5;
  int index = IndexOf(card);
  // Asked before the index, or letting go of a swipe on the middle card would count as a tap.
  if (Time::Real() - swipedAt < afterSwipe) return false;
  if (index == currentIndex) return true;
  ScrollTo(index);
  return false;
}

// ---- moving it

void Carousel::OnLate() {
  FollowCursor();
  // The screen may have another shape now.
  if (container->Owner().LocalScale().x != Scale() || step != Step()) Arrange();
  float target = -PlaceOf(currentIndex);
  if (isDragged || OffsetX == target) return;
  float x = OffsetX;
  for (int i = 0; i < 2; ++i) V_math::Flow(x, target, 1, 2, true);
  V_math::Fade(x, target, 5, true);
  SetScrollX(x);
}

// The one that it lies on comes to the middle, and the cursor with it.
void Carousel::FollowCursor() {
  if (!cursor) cursor = World::First<UiCursor>();
  Ref<Object> now = cursor && cursor->IsShown() ? cursor->Under() : nullptr;
  // Only a change of what lies under the cursor counts. A resting cursor would otherwise pull the
  // row back after each swipe.
  if (std::exchange(underCursor, now) == now || !now || !now->IsBelow(container->Owner())) return;
  ScrollTo(IndexOf(*now));
}

float Carousel::Way(const Pointer& pointer) const {
  return Hits::Meet(Rectangle(), pointer.position).value_or(Vec2()).x / Scale();
}

void Carousel::OnDragBegin(const Pointer& pointer) {
  isDragged = true;
  grabbedAt = Way(pointer) - OffsetX;
}

// Beyond its ends it follows half as far.
void Carousel::OnDrag(const Pointer& pointer) {
  float x = Way(pointer) - grabbedAt;
  float inside = std::clamp(x, -PlaceOf(cards.Count() - 1), 0.0f);
  // Inside the row both values are equal and nothing changes. Pulled 40 past the first card, x is
  // 40 and inside is 0, so the row moves 20.
  SetScrollX((x + inside) / 2);
}

void Carousel::OnDragEnd(const Pointer&) {
  constexpr float enough = 0.03f;  // of what is seen
  isDragged = false;
  swipedAt = Time::Real();
  float way = OffsetX + PlaceOf(currentIndex);
  // One swipe turns one card at most, however long it is. In a view 1000 wide it must cover more
  // than 30; a shorter one glides back.
  if (std::abs(way) * Scale() > enough * Rectangle().Width()) ScrollTo(currentIndex + (way < 0 ? 1 : -1));
}

void Carousel::OnWheel(float notches) { ScrollTo(currentIndex + (notches < 0 ? 1 : -1)); }
