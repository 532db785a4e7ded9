#include "game/ui/highlight_interface.h"

#include <algorithm>

#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"

// After the panels have found their places.
static const ComponentClass<HighlightInterface> registered("HighlightInterface", 900);

// Its own position may be any of its corners.
static Vec3 MiddleOf(const Object& control) {
  Vec2 middle = UiRect::Of(control)->WorldArea().Center();
  return {middle.x, middle.y, 0};
}

// Such a plate is stretched between its borders, and has something to read in its corners.
static bool HasCorners(const Object& control) {
  Ref<Image> plate = control.GetBelow<Image>();
  return plate && plate->GetSprite() && plate->GetSprite()->left > 0;
}

void HighlightInterface::Fields(FieldList& f) {
  f.Content("mobileTutorialButtonHighlight", &HighlightInterface::mobileTutorialButtonHighlight);
  f.Content("Ring", &HighlightInterface::Ring);
  f.Content("Arrows", &HighlightInterface::Arrows);
  f.Game("new_position", &HighlightInterface::new_position);
  f.Game("scale_param", &HighlightInterface::scale_param);
}

void HighlightInterface::Set(bool active, Ref<Object> position, bool need_resize_effect, float scale,
                             bool contrast) {
  Object& ring = *mobileTutorialButtonHighlight;
  Owner().SetActive(active);
  ring.SetActive(active);
  scale_param = scale;
  if (Ref<Object> secondary = ring.Child("secondary")) secondary->SetActive(active && contrast);
  if (!active) return;
  new_position = position;
  Follow();
  constexpr float afar = 750;
  if (need_resize_effect) UiRect::Of(ring)->SetSize({afar, afar});
}

Ref<Control> HighlightInterface::Wanted() const {
  if (!new_position || !mobileTutorialButtonHighlight->IsActiveInHierarchy()) return {};
  Ref<Control> around = new_position->GetAbove<Control>();
  return around ? around : new_position->GetBelow<Control>();
}

void HighlightInterface::Follow() const {
  if (new_position)
    mobileTutorialButtonHighlight->SetPosition(MiddleOf(IsFrame() ? Framed().Owner() : *new_position));
}

// The button of a card may be a part of it, with something to read beside it.
const UiRect& HighlightInterface::Framed() const {
  const Control& button = *Wanted();
  return button.Owner().IsBelow(*new_position) ? *UiRect::Of(*new_position) : button.Rectangle();
}

// What is round has a ring around it, and all else a frame, so that its words can be read.
bool HighlightInterface::IsFrame() const {
  constexpr float round = 1.15f, widest = 150;
  if (!Wanted()) return false;
  Vec2 size = Wanted()->Rectangle().AreaIn(Owner()).size;
  return HasCorners(Framed().Owner()) ||
         std::max(size.x, size.y) > std::min(widest, round * std::min(size.x, size.y));
}

Vec2 HighlightInterface::SizeInTheEnd() const {
  constexpr float hundred = 100, around = 1.5f;
  if (IsFrame()) return Framed().AreaIn(Owner()).size;
  Vec2 size = Wanted() ? Wanted()->Rectangle().AreaIn(Owner()).size : Vec2{};
  float whole = scale_param == 1 ? around * std::min(size.x, size.y) : 0;
  return Vec2{1, 1} * std::max(scale_param * hundred, whole);
}

void HighlightInterface::OnLate() {
  constexpr float closer = 25, thinner = 0.7f, asRoundAsItCanBe = 100, near = 320;
  if (!mobileTutorialButtonHighlight->IsActive()) return;
  Follow();
  Ring->borderScale = IsFrame() ? thinner : asRoundAsItCanBe;
  UiRect& ring = *UiRect::Of(*mobileTutorialButtonHighlight);
  Vec2 end = SizeInTheEnd(), size = ring.Size() - Vec2{closer, closer};
  size = {std::max(size.x, end.x), std::max(size.y, end.y)};
  // They are as large as the ring: from afar they would hide a ship, and at rest lie on what stands beside
  // it.
  Arrows->SetActive(size != end && std::max(size.x, size.y) < near);
  if (size != ring.Size()) ring.SetSize(size);
}
