/*
 * Takes a snapshot of the graphics drawn now and judges it as a list in drawing order. The
 * constructor gathers what is visible into `shown`, finds the last sheet over the whole screen,
 * and reads the labels from there on into `texts`. The checks for covering compare pixel
 * rectangles first and then sample the opacity of pictures, so that a transparent corner hides
 * nothing. Later entries count as lying on top. Things of the world are kept apart from those of
 * the screen, except where names on the chart are held against panels. What was gathered is not
 * refreshed, so a changed screen needs a new Reader.
 */
#include "tools/drive/reader.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <unordered_map>
#include <utility>

#include "engine/app/screen.h"
#include "engine/base/text.h"
#include "engine/interface/bubble.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/scroll_view.h"
#include "engine/picture/camera.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/world.h"
#include "engine/text/font_face.h"
#include "game/core/now.h"
#include "game/ui/carousel.h"
#include "game/ui/hud/key_hint.h"
#include "game/ui/kept_clear.h"
#include "game/world/point_on_map.h"

namespace {

// Sizes are judged as if the screen had this diagonal, whatever its pixels. With 1920 by 1080 the
// diagonal is about 2203 pixels, so capitals of 20 pixels come to 20 * 152.4 / 2203 = 1.38 mm and
// pass, while 17 pixels give 1.18 mm and are told.
constexpr float LeastCapitals = 1.2f, PhoneDiagonal = 152.4f;  // in millimetres
constexpr float Engraved = 0.3f;  // on things of the world, such as a compass: nobody has to read that
// A graphic below this is not gathered at all, and a sheet has to exceed it to put aside what lies
// behind it.
constexpr float Faint = 0.35f;    // what comes, goes or shines through
constexpr float Opaque = 0.6f;

// From a rectangle's own units to pixels, and back.
struct OnScreen {
  // `start` is the pixel of the local origin; `right` and `up` are the pixels one local unit
  // covers along each axis, so turned and scaled rectangles work too.
  Vec2 start, right, up;

  OnScreen(const UiRect& rect, const Canvas& canvas) {
    Rect local = rect.Local();
    auto corners = rect.Corners();
    Vec2 corner = canvas.ToPixel(corners[0]);
    if (local.size.x > 0) right = (canvas.ToPixel(corners[3]) - corner) / local.size.x;
    if (local.size.y > 0) up = (canvas.ToPixel(corners[1]) - corner) / local.size.y;
    // A word without a size of its own is as wide as it is high.
    if (local.size.x <= 0) right = {up.y, -up.x};
    start = corner - right * local.min.x - up * local.min.y;
  }
  Vec2 At(Vec2 place) const { return start + right * place.x + up * place.y; }
  // Solves start + right * x + up * y = pixel by Cramer's rule. A plane seen edge-on has no
  // inverse and gives the local origin.
  Vec2 Back(Vec2 pixel) const {
    Vec2 way = pixel - start;
    float turn = right.x * up.y - right.y * up.x;
    if (turn == 0) return {};
    return Vec2{way.x * up.y - way.y * up.x, right.x * way.y - right.y * way.x} / turn;
  }
};

Rect MaskOf(const DrawnCanvas& canvas, const DrawnGraphic& drawn) {
  return drawn.mask < 0 ? Rect{{}, Screen::Size()} : canvas.masks[static_cast<size_t>(drawn.mask)].pixels;
}

// Rectangles that do not meet give a size of zero, not a negative one, so TellKeys can multiply
// the sides to get an area.
Rect Within(const Rect& a, const Rect& b) {
  Vec2 low{std::max(a.min.x, b.min.x), std::max(a.min.y, b.min.y)};
  Vec2 high{std::min(a.Max().x, b.Max().x), std::min(a.Max().y, b.Max().y)};
  return {low, {std::max(high.x - low.x, 0.0f), std::max(high.y - low.y, 0.0f)}};
}

// Opacity is asked for many pixels, so a texture is read once and kept for later Readers too. An
// empty reading is kept as well, and AlphaAt takes it as transparent.
const std::vector<uint8_t>& PixelsOf(const Texture& texture) {
  static std::unordered_map<const Texture*, std::vector<uint8_t>> known;
  auto [entry, isNew] = known.try_emplace(&texture);
  if (isNew) entry->second = texture.ReadPixels();
  return entry->second;
}

Vec2 ShareOf(const Rect& area, Vec2 place) {
  return {(place.x - area.min.x) / area.size.x, (place.y - area.min.y) / area.size.y};
}

float AlphaAt(const Sprite& sprite, Vec2 share) {
  const std::vector<uint8_t>& pixels = PixelsOf(*sprite.texture);
  if (pixels.empty()) return 0;
  const Vec2 dot = sprite.area.min + sprite.area.size * share;
  const int x = std::clamp(static_cast<int>(dot.x), 0, sprite.texture->width - 1);
  const int y = std::clamp(static_cast<int>(dot.y), 0, sprite.texture->height - 1);
  const size_t pixel =
      static_cast<size_t>(y) * static_cast<size_t>(sprite.texture->width) + static_cast<size_t>(x);
  return static_cast<float>(pixels[pixel * 4 + 3]) / 255;
}

// One of the pictures that make up a marker of the chart, in the marker's own units.
struct PartOfMarker {
  const SpriteRenderer& picture;
  Rect area;

  explicit PartOfMarker(const SpriteRenderer& part) : picture(part) {
    const Vec3 middle = part.Owner().LocalPosition(), scale = part.Owner().LocalScale();
    const Vec2 size = part.sprite->Size() / part.sprite->pixelsPerUnit * Vec2{scale.x, scale.y};
    area = {Vec2{middle.x, middle.y} - size / 2, size};
  }
  bool IsSeenAt(Vec2 point) const {
    return area.Contains(point) && picture.color.a * AlphaAt(*picture.sprite, ShareOf(area, point)) > Opaque;
  }
  // How much of it the other one hides.
  float ShareUnder(const PartOfMarker& over) const {
    // The points lie in the middle of the cells of a 64 by 64 grid. Those where this picture
    // itself is transparent do not count, so the share is of what can be seen, not of the
    // rectangle.
    constexpr int steps = 64;
    int seen = 0, hidden = 0;
    for (int x = 0; x < steps; ++x)
      for (int y = 0; y < steps; ++y) {
        const Vec2 share{(static_cast<float>(x) + 0.5f) / steps, (static_cast<float>(y) + 0.5f) / steps};
        const Vec2 point = area.min + area.size * share;
        if (!IsSeenAt(point)) continue;
        ++seen;
        hidden += over.IsSeenAt(point);
      }
    return seen > 0 ? static_cast<float>(hidden) / static_cast<float>(seen) : 0;
  }
};

// Which part of the sprite stands there, as a share: its borders keep their width.
float ShareAlong(float place, float size, float low, float high, float sprite, float scale) {
  // The middle stretches, and the borders shrink only when they lack room. With low = high = 20, a
  // sprite of 60 and scale 1, a size of 100 sends place 10 to 10 / 60 and place 50 to (20 + 0.5 *
  // 20) / 60 = 0.5. A size of 20 halves both borders, so place 5 gives 10 / 60.
  float shrink = std::min(1.0f, size / std::max((low + high) * scale, 1e-6f)) * scale;
  if (place < low * shrink) return place / shrink / sprite;
  if (place > size - high * shrink) return 1 - (size - place) / shrink / sprite;
  float middle = size - (low + high) * shrink;
  float along = middle > 0 ? (place - low * shrink) / middle : 0;
  return (low + along * (sprite - low - high)) / sprite;
}

// What explains something may cover other things meanwhile.
bool IsExplanation(const Graphic& graphic) { return static_cast<bool>(graphic.Owner().GetAbove<Bubble>()); }

// From its feet to the top of capitals, in pixels; its place is told from the corner of the text.
Rect InkOf(const TextGlyph& glyph, const OnScreen& plane, Vec2 corner) {
  const float capitals = glyph.face->CapitalHeight() * glyph.size;
  const Vec2 feet = plane.At(corner + glyph.position);
  const Vec2 top = plane.At(corner + glyph.position + Vec2{glyph.advance, capitals});
  // The lower corner and absolute sizes are taken, so a mirrored or upside-down plane still gives
  // a positive rectangle.
  return {{std::min(feet.x, top.x), std::min(feet.y, top.y)},
          {std::fabs(top.x - feet.x), std::fabs(top.y - feet.y)}};
}

// Above its capitals and below their feet a line has room that nobody misses.
bool RunsOver(const Label& label, const TextBlock& block) {
  // Without bestFit nothing is told. Of the height, 0.4 of the letter size is forgiven: a block of
  // 50 with letters of 20 needs a room of 42.
  constexpr float tolerance = 1, spare = 0.4f;
  Vec2 room = label.Rectangle().Size();
  bool isTooHigh = block.size.y - block.fontSize * spare > room.y;
  return label.Format().bestFit && (block.size.x > room.x + tolerance || isTooHigh);
}

}  // namespace

bool Reader::Shown::IsInWorld() const { return canvas->canvas->IsInWorld(); }

// Only an Image can hide something: other graphics, labels among them, give 0, as does a picture
// that is partly filled. Without a sprite the alpha of the colour counts for the whole covered
// area.
float Reader::Shown::OpacityAt(Vec2 pixel) const {
  const auto* picture = dynamic_cast<const Image*>(&What());
  if (!picture) return 0;
  const Image& image = *picture;
  Rect covered = image.Covered();
  Vec2 place = OnScreen(image.Rectangle(), *canvas->canvas).Back(pixel);
  if (!covered.Contains(place) || image.fill < 1) return 0;
  if (!drawn->sprite) return drawn->color.a;
  const Sprite& sprite = *drawn->sprite;
  float scale = image.HasBorders() ? image.borderScale * sprite.InterfaceScale() : 0;
  Vec2 share = ShareOf(covered, place);
  if (scale > 0) {
    share.x = ShareAlong(place.x - covered.min.x, covered.size.x, sprite.left, sprite.right, sprite.Size().x,
                         scale);
    share.y = ShareAlong(place.y - covered.min.y, covered.size.y, sprite.bottom, sprite.top, sprite.Size().y,
                         scale);
  }
  return drawn->color.a * AlphaAt(sprite, share);
}

// ---- what he can read

Reader::Reader() {
  for (const DrawnCanvas& canvas : CollectDrawn()) {
    Ref<Camera> eye = canvas.canvas->Eye();
    if (canvas.canvas->IsInWorld() && (!eye || !eye->Sees(canvas.canvas->Owner().Layer()))) continue;
    for (const DrawnGraphic& one : canvas.graphics) {
      if (one.color.a < Faint) continue;
      Rect area = Within(one.graphic->Rectangle().PixelArea(), MaskOf(canvas, one));
      shown.push_back({&canvas, &one, area});
    }
  }
  // The list has to be complete before any text is read: CoverAt looks at later entries, and
  // `texts` keeps pointers into `shown` that would dangle if it grew.
  LookBehindSheets();
  for (size_t i = front; i < shown.size(); ++i)
    if (const auto* label = dynamic_cast<const Label*>(&shown[i].What())) Read(*label, i);
}

// Something lies over the whole screen: what is behind it waits, and nobody reads it now.
void Reader::LookBehindSheets() {
  // A sheet needs 98 percent of the screen both ways and is tested at the middle of the screen.
  // The last one wins and stays in front itself, so what is drawn on it is still judged.
  Vec2 least = Screen::Size() * 0.98f, middle = Screen::Size() / 2;
  for (size_t i = 0; i < shown.size(); ++i) {
    const Shown& over = shown[i];
    if (over.IsInWorld() || over.area.size.x < least.x || over.area.size.y < least.y) continue;
    if (over.OpacityAt(middle) > Faint) front = i;
  }
  // Parents are marked too, so that CanBeRead also answers for a panel without a graphic of its
  // own. If one is already in the set, so are those above it, and the climb can end.
  for (size_t i = front; i < shown.size(); ++i)
    for (Ref<const Object> object = &shown[i].What().Owner(); object; object = object->Parent())
      if (!readable.insert(object.Get()).second) break;
}

void Reader::Read(const Label& label, size_t place) {
  const TextBlock& block = label.Block();
  if (block.glyphs.empty() || label.Owner().GetAbove<KeyHint>()) return;
  const Shown& self = shown[place];
  OnScreen plane(label.Rectangle(), *self.canvas->canvas);
  Vec2 corner = label.Rectangle().Local().min;
  Rect mask = MaskOf(*self.canvas, *self.drawn);
  Text text{&self, &label};
  text.lines.resize(static_cast<size_t>(block.lines));
  float height = 0;
  int seen = 0, cut = 0;
  const Graphic* cover = nullptr;
  for (const TextGlyph& glyph : block.glyphs) {
    const Rect ink = InkOf(glyph, plane, corner);
    height = std::max(height, plane.up.Length() * glyph.face->CapitalHeight() * glyph.size);
    // Outside the mask the label itself stands for the cover, which later tells "cut off" from
    // "covered". A letter counts by the middle of its ink, so one that is clipped a little is
    // still seen.
    const Graphic* over = mask.Contains(ink.Center()) ? CoverAt(place, ink.Center()) : &label;
    if (over) {
      ++cut;
      cover = over;
      continue;
    }
    ++seen;
    Rect& line = text.lines[static_cast<size_t>(glyph.line)];
    line = line.With(ink);
  }
  text.capitals = height * PhoneDiagonal / Screen::Size().Length();
  // If no letter is seen, `cover` is set, since there is at least one glyph and each of them
  // counts as seen or cut. A text wholly outside its mask has itself as cover, hence its own
  // canvas, and the next test drops it without a word.
  if (self.IsInWorld() && (seen == 0 || text.capitals < Engraved)) return;
  // Of the panels of one sheet, one may take the place of another.
  if (seen == 0 && Canvas::Of(cover->Owner()).Get() == self.canvas->canvas) return;
  // These may run past their mask, but being covered by something else is told even here. The
  // tests go from cut or covered to too large to broken words, and the first that holds is kept.
  bool mayEnd =
      self.IsInWorld() || label.Owner().GetAbove<ScrollView>() || label.Owner().GetAbove<Carousel>();
  if (cut > 0 && !(cover == &label && mayEnd))
    text.fault = cover == &label
                     ? "is cut off"
                     : (seen > 0 ? "is half covered by " : "is hidden by ") + cover->Owner().FullName();
  else if (RunsOver(label, block))
    text.fault = "runs out of its room";
  else if (block.cutsWord)
    text.fault = "breaks a word";
  texts.push_back(std::move(text));
}

const Graphic* Reader::CoverAt(size_t place, Vec2 pixel) const {
  for (size_t i = place + 1; i < shown.size(); ++i) {
    const Shown& over = shown[i];
    bool mayCover = over.area.Contains(pixel) && over.IsInWorld() == shown[place].IsInWorld();
    if (mayCover && !IsExplanation(over.What()) && over.OpacityAt(pixel) > Opaque) return &over.What();
  }
  return nullptr;
}

void Reader::ForEach(const std::function<void(const Label&)>& call) const {
  for (const Text& text : texts) call(*text.label);
}

// Each letter of a word that is bent over the chart is a label.
std::string Reader::NameOf(const Label& label) {
  Ref<const Canvas> canvas = Canvas::Of(label.Owner());
  return (canvas->IsInWorld() ? canvas->Root()->Owner() : label.Owner()).FullName();
}

// ---- what is wrong

void Reader::TellIllegible(const Tell& tell) const {
  for (const Text& text : texts) {
    std::string name = NameOf(*text.label), words = text.label->Text();
    if (words.find('{') != words.npos) tell(name + " shows braces", words);
    // The slack matches the rounding of the printed number: 1.196 would be printed as 1.2 and
    // passes, 1.19 is told.
    if (text.capitals < LeastCapitals - 0.005f)
      tell(name + " is too small", words + ", " + ToText(std::round(text.capitals * 100) / 100) + " mm");
  }
}

void Reader::TellCovered(const Tell& tell) const {
  TellTouching(tell);
  if (Now::Map()) {
    TellNames(tell);
    TellMarkers(tell);
  }
  TellPanels(tell);
  TellButtons(tell);
  TellKeys(tell);
}

void Reader::TellTouching(const Tell& tell) const {
  for (size_t i = 0; i < texts.size(); ++i) {
    const Text& text = texts[i];
    std::string name = NameOf(*text.label), words = text.label->Text();
    if (!text.fault.empty()) tell(name + ' ' + text.fault, words);
    for (size_t other = 0; other < i; ++other)
      if (Touch(text, texts[other]))
        tell(name + " touches " + NameOf(*texts[other].label), words + " / " + texts[other].label->Text());
  }
}

// Letters of one word on the chart, and a text and its shadow, belong together.
bool Reader::Touch(const Text& a, const Text& b) {
  if (a.shown->IsInWorld() != b.shown->IsInWorld() || IsExplanation(*a.label) != IsExplanation(*b.label))
    return false;
  if (a.shown->IsInWorld() && a.shown->canvas == b.shown->canvas) return false;
  // Lines are compared rather than whole blocks, so the empty end of a short line touches nothing.
  // A line of which no letter is seen has no width and is passed over.
  for (const Rect& one : a.lines)
    for (const Rect& other : b.lines)
      if (one.size.x > 0 && other.size.x > 0 && one.Overlaps(other)) return true;
  return false;
}

// What is written on the chart is seen whole, or not at all.
void Reader::TellNames(const Tell& tell) const {
  // CoverAt holds things of the world only against each other, so panels over names are looked for
  // here. Letters are gathered by canvas, as several labels may make one word. It is told when at
  // least one letter is seen and another is not.
  struct Name {
    const Label* label;
    const Graphic* cover = nullptr;
    bool isSeen = false;
  };
  std::unordered_map<const DrawnCanvas*, Name> names;
  const Rect screen{{}, Screen::Size()};
  for (size_t place = front; place < shown.size(); ++place) {
    const Shown& written = shown[place];
    const auto* label = dynamic_cast<const Label*>(&written.What());
    if (!label || !written.IsInWorld()) continue;
    Name& name = names.try_emplace(written.canvas, label).first->second;
    const OnScreen plane(label->Rectangle(), *written.canvas->canvas);
    for (const TextGlyph& glyph : label->Block().glyphs) {
      const Vec2 pixel = InkOf(glyph, plane, label->Rectangle().Local().min).Center();
      if (const Graphic* cover = screen.Contains(pixel) ? PanelAt(pixel) : label)
        name.cover = cover;
      else
        name.isSeen = true;
    }
  }
  for (const auto& [canvas, name] : names)
    if (name.cover && name.isSeen) {
      bool isCut = name.cover->Get<Label>() != nullptr;
      tell(NameOf(*name.label) +
               (isCut ? " is cut off" : " is half covered by " + name.cover->Owner().FullName()),
           name.label->Text());
    }
}

// Each of the small signs around a place has room of its own.
void Reader::TellMarkers(const Tell& tell) {
  constexpr float small = 0.8f, most = 0.125f;  // of the marker's size, and of what lies below
  for (const PointOnMap& place : World::All<PointOnMap>()) {
    std::vector<PartOfMarker> parts;
    for (int i = 0; i < place.Owner().ChildCount(); ++i) {
      Ref<const Object> child = place.Owner().Child(i);
      Ref<const SpriteRenderer> picture = child->Get<SpriteRenderer>();
      if (picture && child->IsActive()) parts.emplace_back(*picture);
    }
    // Of a picture that is opaque throughout, 512 of the 4096 sampled points may be hidden, which
    // is just an eighth; 513 are told.
    for (const PartOfMarker& over : parts)
      for (const PartOfMarker& below : parts)
        if (over.picture.sortingOrder > below.picture.sortingOrder && over.area.size.x < small &&
            below.ShareUnder(over) > most)
          tell(over.picture.Owner().FullName() + " lies on " + below.picture.Owner().FullName(), "");
  }
}

// Gives the rearmost panel that hides the pixel, not the topmost, since the search runs upwards
// and ends at the first.
const Graphic* Reader::PanelAt(Vec2 pixel) const {
  for (size_t i = front; i < shown.size(); ++i) {
    const Shown& over = shown[i];
    if (!over.IsInWorld() && over.area.Contains(pixel) && !IsExplanation(over.What()) &&
        over.OpacityAt(pixel) > Opaque)
      return &over.What();
  }
  return nullptr;
}

// News lie on nothing that is kept clear of them, and no panel on another one.
void Reader::TellPanels(const Tell& tell) const {
  // Draws one of the two rectangles in by one on each side, so neighbours that merely share an
  // edge do not count as overlapping.
  constexpr Vec2 grace{1, 1};
  auto isNews = [](const KeptClear& one) {
    return !one.of.Contains(KeptClear::News) && !one.of.Contains(KeptClear::Bubbles);
  };
  std::vector<std::pair<const KeptClear*, Rect>> before;
  for (const KeptClear& one : World::All<KeptClear>()) {
    std::optional<Rect> area = CanBeRead(one.Owner()) ? one.Area() : std::nullopt;
    if (!area) continue;
    for (const auto& [other, place] : before) {
      bool arePanels = one.of.Contains(KeptClear::Panels) && other->of.Contains(KeptClear::Panels);
      bool isPart = one.Owner().IsBelow(other->Owner()) || other->Owner().IsBelow(one.Owner());
      if ((arePanels || isNews(one) || isNews(*other)) && !isPart &&
          Rect{area->min + grace, area->size - grace * 2}.Overlaps(place))
        tell(one.Owner().FullName() + " lies on " + other->Owner().FullName(), "");
    }
    before.emplace_back(&one, *area);
  }
}

// What only shows something, and comes from another sheet, lets a finger through: but the button is hidden.
// The cursor's key sits on the button's edge like all others.
void Reader::TellButtons(const Tell& tell) const {
  for (size_t place = front; place < shown.size(); ++place) {
    const Shown& plate = shown[place];
    Ref<const Control> button =
        plate.What().takesHits ? plate.What().Owner().GetAbove<Control>() : Ref<Control>();
    bool isSheet = plate.area.size.x >= Screen::SafeArea().size.x;
    if (!button || plate.IsInWorld() || isSheet || plate.area.size.x <= 0) continue;
    for (size_t i = place + 1; i < shown.size(); ++i) {
      const Shown& over = shown[i];
      if (over.canvas == plate.canvas || over.What().takesHits || !over.area.Overlaps(plate.area)) continue;
      if (over.What().Owner().GetAbove<KeyHint>()) continue;
      // One point stands for the whole overlap: both have to be opaque at its middle, so a
      // see-through margin there hides nothing.
      Vec2 pixel = Within(over.area, plate.area).Center();
      if (!IsExplanation(over.What()) && over.OpacityAt(pixel) > Opaque && plate.OpacityAt(pixel) > Opaque)
        tell(button->Owner().FullName() + " lies under " + over.What().Owner().FullName(), "");
    }
  }
}

// A key's cap sits on the edge of its button, and leaves the small signs there alone.
void Reader::TellKeys(const Tell& tell) const {
  constexpr float most = 0.33f;
  for (size_t place = front; place < shown.size(); ++place) {
    const Shown& cap = shown[place];
    if (cap.IsInWorld() || !cap.What().Owner().GetAbove<KeyHint>()) continue;
    for (size_t i = front; i < place; ++i) {
      const Shown& sign = shown[i];
      const Rect common = Within(sign.area, cap.area);
      // Comparing products avoids dividing by an empty sign's area: 0 <= 0 passes it over. If 10
      // by 30 of a sign of 30 by 30 lie under the cap, 300 is more than 0.33 * 900 = 297, and it
      // is told.
      const float hidden = common.size.x * common.size.y, whole = sign.area.size.x * sign.area.size.y;
      if (sign.What().Owner().GetAbove<KeyHint>() || sign.IsInWorld() || hidden <= most * whole) continue;
      if (sign.OpacityAt(sign.area.Center()) > Opaque)
        tell(sign.What().Owner().FullName() + " lies under the key " + cap.What().Owner().FullName(), "");
    }
  }
}
