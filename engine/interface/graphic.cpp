/*
 * Works out where images and labels lie, how large they would like to be and what area touches can
 * meet. AddWish answers for one axis at a time, and a new sprite, text or format calls
 * ForgetWishes so that old answers are not used further. A label also keeps its laid out letters
 * until its text, its format or the size of its rectangle changes.
 */
#include "engine/interface/graphic.h"

#include <algorithm>

#include "engine/app/screen.h"
#include "engine/interface/canvas.h"
#include "engine/picture/material_fields.h"
#include "engine/scene/fields.h"
#include "engine/text/font.h"

template <>
struct EnumNames<FillFrom> {
  static constexpr std::pair<const char*, FillFrom> values[] = {{"left", FillFrom::Left},
                                                                {"right", FillFrom::Right},
                                                                {"bottom", FillFrom::Bottom},
                                                                {"top", FillFrom::Top}};
};

template <>
struct EnumNames<FillWay> {
  static constexpr std::pair<const char*, FillWay> values[] = {
      {"straight", FillWay::Straight},
      {"clockwise", FillWay::Clockwise},
      {"counterclockwise", FillWay::CounterClockwise}};
};

template <>
struct EnumNames<HorizontalAlign> {
  static constexpr std::pair<const char*, HorizontalAlign> values[] = {{"left", HorizontalAlign::Left},
                                                                       {"center", HorizontalAlign::Center},
                                                                       {"right", HorizontalAlign::Right}};
};

template <>
struct EnumNames<VerticalAlign> {
  static constexpr std::pair<const char*, VerticalAlign> values[] = {
      {"top", VerticalAlign::Top}, {"middle", VerticalAlign::Middle}, {"bottom", VerticalAlign::Bottom}};
};

static const ComponentClass<Graphic, UiPart> registeredGraphic("Graphic");
static const ComponentClass<Image, Graphic> registeredImage("Image");
static const ComponentClass<Label, Graphic> registeredLabel("Label");

void Graphic::Fields(FieldList& f) {
  f.Content("color", &Graphic::color);
  f.Content("onColor", &Graphic::onColor);
  f.Content("takesHits", &Graphic::takesHits);
  f.Content("hitPadding", &Graphic::hitPadding, EdgesInNumbers());
}

// The rectangle grows only if it covers the whole root canvas of a screen interface; smaller ones,
// and those in the world, stay as they are.
Rect Graphic::Area() const {
  Rect own = Rectangle().Local(), safe = Screen::SafeArea();
  if (safe.size == Screen::Size()) return own;
  Ref<const Canvas> canvas = Canvas::Of(Owner());
  if (!canvas || canvas->IsInWorld()) return own;
  constexpr Vec2 rounding{0.5f, 0.5f};
  Rect shown = Rectangle().WorldArea();
  // Half a unit more on each side, so that rounding does not make a full rectangle miss a corner
  // of the canvas.
  shown = {shown.min - rounding, shown.size + rounding * 2};
  Rect whole = canvas->Root()->Rectangle().WorldArea();
  if (!shown.Contains(whole.min) || !shown.Contains(whole.Max())) return own;
  float unit = 1 / Screen::PixelsPerUnit();
  // With 2 pixels per unit, a screen 2000 high and a safe area from 60 to 1940, the bottom sinks
  // by 30 units and the height grows by 60.
  return {own.min - safe.min * unit, own.size + (Screen::Size() - safe.size) * unit};
}

// ---- images

void Image::Fields(FieldList& f) {
  Graphic::Fields(f);
  f.Content("sprite", &Image::sprite).Optional();
  f.Content("fill", &Image::fill);
  f.Content("fillFrom", &Image::fillFrom);
  f.Content("fillWay", &Image::fillWay);
  f.Content("borderScale", &Image::borderScale);
  f.Content("fillCenter", &Image::fillCenter);
  f.Content("keepAspect", &Image::keepAspect);
  f.Content("material", &Image::material).Optional();
}

void Image::SetSprite(Asset<Sprite> next) {
  if (next == sprite) return;
  sprite = next;
  Rectangle().ForgetWishes();
}

bool Image::HasBorders() const {
  return borderScale > 0 && sprite && sprite->left + sprite->bottom + sprite->right + sprite->top > 0;
}

Vec2 Image::SpriteSize() const { return sprite ? sprite->Size() * sprite->InterfaceScale() : Vec2(); }

void Image::AddWish(int axis, SizeWish& wish) const {
  if (!sprite) return;
  float border =
      (axis == 0 ? sprite->left + sprite->right : sprite->bottom + sprite->top) * sprite->InterfaceScale();
  // A sprite with borders wishes only for their width, since its middle can stretch: borders of 10
  // and 10 at an interface scale of 0.5 and a borderScale of 2 make 20. The maximum keeps a larger
  // wish that is already there.
  wish.preferred = std::max(wish.preferred, HasBorders() ? border * borderScale : SpriteSize()[axis]);
}

Rect Image::Covered() const {
  Rect whole = Area();
  Vec2 picture = SpriteSize();
  if (!keepAspect || picture.x <= 0 || picture.y <= 0) return whole;
  // The smaller ratio fits both ways: a picture of 100 by 50 in 200 by 200 gets 200 by 100. The
  // pivot divides the 100 left over, so 0.5 leaves 50 below and 50 above.
  Vec2 size = picture * std::min(whole.size.x / picture.x, whole.size.y / picture.y);
  return {whole.min + (whole.size - size) * Rectangle().Place().pivot, size};
}

// ---- labels

void Label::Fields(FieldList& f) {
  Graphic::Fields(f);
  f.Content("text", &Label::text);
  f.Game("isSetByCode", &Label::isSetByCode);
  f.Content("font", &Label::format, &TextFormat::font).Optional();
  f.Content("fontSize", &Label::format, &TextFormat::size);
  f.Content("horizontal", &Label::format, &TextFormat::horizontal);
  f.Content("vertical", &Label::format, &TextFormat::vertical);
  f.Content("lineSpacing", &Label::format, &TextFormat::lineSpacing);
  f.Content("wrap", &Label::format, &TextFormat::wrap);
  f.Content("truncate", &Label::format, &TextFormat::truncate);
  f.Content("colorTags", &Label::format, &TextFormat::colorTags);
  f.Content("bestFit", &Label::format, &TextFormat::bestFit);
  f.Content("smallestSize", &Label::format, &TextFormat::smallestSize);
  f.Content("largestSize", &Label::format, &TextFormat::largestSize);
  f.Content("outline", &Label::outline);
  f.Content("outlineDistance", &Label::outlineDistance);
}

void Label::OnCreated() {
  if (created) created(*this);
}

void Label::Changed() {
  // No rectangle of real size equals this, so the next Block lays the text out anew.
  blockRoom = {-1, -1};
  Rectangle().ForgetWishes();
}

void Label::SetText(std::string_view next) {
  // Set before the comparison, so giving the label the text it already has counts too.
  isSetByCode = true;
  if (next == text) return;
  text = next;
  Changed();
}

void Label::SetFormat(const TextFormat& next) {
  if (next == format) return;
  format = next;
  Changed();
}

void Label::SetFontSize(float size) {
  TextFormat next = format;
  next.size = size;
  SetFormat(next);
}

// Laid out only when asked for and kept for one size. The reference is to that one kept block,
// which a later call may overwrite.
const TextBlock& Label::Block() const {
  Vec2 room = Rectangle().Size();
  if (room == blockRoom) return block;
  block = LayOutText(text, format, room);
  blockRoom = room;
  return block;
}

float Label::PreferredWidth() const { return PreferredTextSize(text, format).x; }

void Label::AddWish(int axis, SizeWish& wish) const {
  // The height of wrapped text depends on its width, so the width has to be settled before axis 1
  // is asked.
  float width = axis == 1 && format.wrap ? Rectangle().Width() : 0;
  wish.preferred = std::max(wish.preferred, PreferredTextSize(text, format, width)[axis]);
}
