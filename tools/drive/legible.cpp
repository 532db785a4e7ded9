#include "tools/drive/legible.h"

#include <algorithm>
#include <cmath>
#include <iostream>
#include <map>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/app/screen.h"
#include "engine/base/error.h"
#include "engine/base/text.h"
#include "engine/interface/bubble.h"
#include "engine/interface/canvas.h"
#include "engine/interface/drawn.h"
#include "engine/interface/graphic.h"
#include "engine/interface/scroll_view.h"
#include "engine/picture/camera.h"
#include "engine/scene/world.h"
#include "engine/text/font_face.h"
#include "game/loc/v_localization.h"
#include "game/ui/carousel.h"
#include "game/ui/highlight_interface.h"
#include "game/ui/hud/key_hint.h"
#include "game/ui/kept_clear.h"
#include "tools/drive/play.h"
#include "tools/drive/words.h"

namespace {

constexpr float LeastCapitals = 1.2f, PhoneDiagonal = 152.4f;  // in millimetres
constexpr float Engraved = 0.3f;  // on things of the world, such as a compass: nobody has to read that
constexpr float Faint = 0.35f;    // what comes, goes or shines through

// From a rectangle's own units to pixels, and back.
struct OnScreen {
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
  Vec2 Back(Vec2 pixel) const {
    Vec2 way = pixel - start;
    float turn = right.x * up.y - right.y * up.x;
    if (turn == 0) return {};
    return Vec2{way.x * up.y - way.y * up.x, right.x * way.y - right.y * way.x} / turn;
  }
};

struct Shown {
  const DrawnCanvas* canvas;
  const DrawnGraphic* drawn;
  Rect area;  // in pixels, within its masks

  const Graphic& What() const { return *drawn->graphic; }
  bool IsInWorld() const { return canvas->canvas->IsInWorld(); }
};

Rect MaskOf(const DrawnCanvas& canvas, const DrawnGraphic& drawn) {
  return drawn.mask < 0 ? Rect{{}, Screen::Size()} : canvas.masks[static_cast<size_t>(drawn.mask)].pixels;
}

Rect Within(const Rect& a, const Rect& b) {
  Vec2 low{std::max(a.min.x, b.min.x), std::max(a.min.y, b.min.y)};
  Vec2 high{std::min(a.Max().x, b.Max().x), std::min(a.Max().y, b.Max().y)};
  return {low, {std::max(high.x - low.x, 0.0f), std::max(high.y - low.y, 0.0f)}};
}

// ---- what covers a text

const std::vector<uint8_t>& PixelsOf(const Texture& texture) {
  static std::unordered_map<const Texture*, std::vector<uint8_t>> known;
  auto [entry, isNew] = known.try_emplace(&texture);
  if (isNew) entry->second = texture.ReadPixels();
  return entry->second;
}

// Which part of the sprite stands there, as a share: its borders keep their width.
float ShareAlong(float place, float size, float low, float high, float sprite, float scale) {
  float shrink = std::min(1.0f, size / std::max((low + high) * scale, 1e-6f)) * scale;
  if (place < low * shrink) return place / shrink / sprite;
  if (place > size - high * shrink) return 1 - (size - place) / shrink / sprite;
  float middle = size - (low + high) * shrink;
  float along = middle > 0 ? (place - low * shrink) / middle : 0;
  return (low + along * (sprite - low - high)) / sprite;
}

float OpacityAt(const Shown& shown, Vec2 pixel) {
  const auto& image = static_cast<const Image&>(shown.What());
  Rect covered = image.Covered();
  Vec2 place = OnScreen(image.Rectangle(), *shown.canvas->canvas).Back(pixel);
  if (!covered.Contains(place) || image.fill < 1) return 0;
  if (!shown.drawn->sprite) return shown.drawn->color.a;
  const Sprite& sprite = *shown.drawn->sprite;
  const std::vector<uint8_t>& pixels = PixelsOf(*sprite.texture);
  if (pixels.empty()) return 0;
  float scale = image.HasBorders() ? image.borderScale * sprite.InterfaceScale() : 0;
  Vec2 share{(place.x - covered.min.x) / covered.size.x, (place.y - covered.min.y) / covered.size.y};
  if (scale > 0) {
    share.x = ShareAlong(place.x - covered.min.x, covered.size.x, sprite.left, sprite.right, sprite.Size().x,
                         scale);
    share.y = ShareAlong(place.y - covered.min.y, covered.size.y, sprite.bottom, sprite.top, sprite.Size().y,
                         scale);
  }
  Vec2 dot = sprite.area.min + sprite.area.size * share;
  int x = std::clamp(static_cast<int>(dot.x), 0, sprite.texture->width - 1);
  int y = std::clamp(static_cast<int>(dot.y), 0, sprite.texture->height - 1);
  size_t alpha =
      (static_cast<size_t>(y) * static_cast<size_t>(sprite.texture->width) + static_cast<size_t>(x)) * 4 + 3;
  return shown.drawn->color.a * static_cast<float>(pixels[alpha]) / 255;
}

// What explains something or points at it may cover other things meanwhile.
bool IsExplanation(const Graphic& graphic) {
  const Object& object = graphic.Owner();
  return object.GetAbove<Bubble>() || object.GetAbove<HighlightInterface>();
}

// ---- texts

// Each letter of a word that is bent over the chart is a label.
std::string NameOf(const Label& label) {
  Ref<const Canvas> canvas = Canvas::Of(label.Owner());
  return (canvas->IsInWorld() ? canvas->Root()->Owner() : label.Owner()).FullName();
}

struct Text {
  const Shown* shown;
  const Label* label;
  float capitals = 0;       // in millimetres
  std::vector<Rect> lines;  // where letters are seen, in pixels: from their feet to the top of capitals
  std::string fault;        // what cuts it off
};

class Reader {
 public:
  Reader() : drawn(CollectDrawn()) {
    for (const DrawnCanvas& canvas : drawn) {
      Ref<Camera> eye = canvas.canvas->Eye();
      if (canvas.canvas->IsInWorld() && (!eye || !eye->Sees(canvas.canvas->Owner().Layer()))) continue;
      for (const DrawnGraphic& one : canvas.graphics) {
        if (one.color.a < Faint) continue;
        Rect area = Within(one.graphic->Rectangle().PixelArea(), MaskOf(canvas, one));
        shown.push_back({&canvas, &one, area});
      }
    }
    for (size_t i = 0; i < shown.size(); ++i)
      if (const auto* label = dynamic_cast<const Label*>(&shown[i].What())) Read(*label, i);
  }

  // Of each label that can be seen.
  template <class Call>
  void ForEach(Call call) const {
    for (const Text& text : texts) call(*text.label);
  }

  // With the label, what is wrong, and more of that.
  template <class Tell>
  void TellFaults(Tell tell) const {
    for (size_t i = 0; i < texts.size(); ++i) {
      const Text& text = texts[i];
      if (!text.fault.empty()) tell(*text.label, text.fault, "");
      if (text.label->Text().find('{') != std::string::npos) tell(*text.label, "shows braces", "");
      if (text.capitals < LeastCapitals - 0.005f)
        tell(*text.label, "is too small", ToText(std::round(text.capitals * 100) / 100) + " mm");
      for (size_t other = 0; other < i; ++other)
        if (Touch(text, texts[other]))
          tell(*text.label, "touches " + NameOf(*texts[other].label), texts[other].label->Text());
    }
  }

 private:
  void Read(const Label& label, size_t place) {
    const TextBlock& block = label.Block();
    if (block.glyphs.empty() || label.Owner().GetAbove<KeyHint>() || IsBehindSheet(place)) return;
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
      float capitals = glyph.face->CapitalHeight() * glyph.size;
      Vec2 feet = plane.At(corner + glyph.position);
      Vec2 top = plane.At(corner + glyph.position + Vec2{glyph.advance, capitals});
      Rect ink{{std::min(feet.x, top.x), std::min(feet.y, top.y)},
               {std::fabs(top.x - feet.x), std::fabs(top.y - feet.y)}};
      height = std::max(height, plane.up.Length() * capitals);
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
    if (seen == 0 || (self.IsInWorld() && text.capitals < Engraved)) return;
    bool mayEnd =
        self.IsInWorld() || label.Owner().GetAbove<ScrollView>() || label.Owner().GetAbove<Carousel>();
    if (cut > 0 && !(cover == &label && mayEnd))
      text.fault = cover == &label ? "is cut off" : "is half covered by " + cover->Owner().FullName();
    else if (RunsOver(label, block))
      text.fault = "runs out of its room";
    else if (block.cutsWord)
      text.fault = "breaks a word";
    texts.push_back(std::move(text));
  }

  // Above its capitals and below their feet a line has room that nobody misses.
  static bool RunsOver(const Label& label, const TextBlock& block) {
    constexpr float tolerance = 1, spare = 0.4f;
    Vec2 room = label.Rectangle().Size();
    bool isTooHigh = block.size.y - block.fontSize * spare > room.y;
    return label.Format().bestFit && (block.size.x > room.x + tolerance || isTooHigh);
  }

  // Something lies over the whole screen: what is behind it waits, and nobody reads it now.
  bool IsBehindSheet(size_t place) const {
    Vec2 least = Screen::Size() * 0.98f;
    for (size_t i = place + 1; i < shown.size(); ++i) {
      const Shown& over = shown[i];
      if (over.IsInWorld() || over.area.size.x < least.x || over.area.size.y < least.y) continue;
      if (dynamic_cast<const Image*>(&over.What()) && OpacityAt(over, Screen::Size() * 0.5f) > Faint)
        return true;
    }
    return false;
  }

  const Graphic* CoverAt(size_t place, Vec2 pixel) const {
    constexpr float enough = 0.6f;
    for (size_t i = place + 1; i < shown.size(); ++i) {
      const Shown& over = shown[i];
      bool mayCover = over.area.Contains(pixel) && over.IsInWorld() == shown[place].IsInWorld();
      if (!mayCover || !dynamic_cast<const Image*>(&over.What()) || IsExplanation(over.What())) continue;
      if (OpacityAt(over, pixel) > enough) return &over.What();
    }
    return nullptr;
  }

  // Letters of one word on the chart, and a text and its shadow, belong together.
  static bool Touch(const Text& a, const Text& b) {
    if (a.shown->IsInWorld() != b.shown->IsInWorld() || IsExplanation(*a.label) != IsExplanation(*b.label))
      return false;
    if (a.shown->IsInWorld() && a.shown->canvas == b.shown->canvas) return false;
    for (const Rect& one : a.lines)
      for (const Rect& other : b.lines)
        if (one.size.x > 0 && other.size.x > 0 && one.Overlaps(other)) return true;
    return false;
  }

  const std::vector<DrawnCanvas>& drawn;
  std::vector<Shown> shown;
  std::vector<Text> texts;
};

// News lie on nothing that is kept clear of them, and no panel on another one. What a window covers waits.
template <class Tell>
void TellOverlaps(Tell tell) {
  constexpr Vec2 grace{1, 1};
  auto isNews = [](const KeptClear& one) { return !one.of.Contains(KeptClear::News); };
  std::vector<std::pair<const KeptClear*, Rect>> before;
  for (const KeptClear& one : World::All<KeptClear>()) {
    std::optional<Rect> area = one.Area();
    if (!area) continue;
    for (const auto& [other, place] : before) {
      bool arePanels = one.of.Contains(KeptClear::Panels) && other->of.Contains(KeptClear::Panels);
      bool isPart = one.Owner().IsBelow(other->Owner()) || other->Owner().IsBelow(one.Owner());
      if ((arePanels || isNews(one) || isNews(*other)) && !isPart &&
          Rect{area->min + grace, area->size - grace * 2}.Overlaps(place))
        tell(one.Owner(), "lies on " + other->Owner().FullName());
    }
    before.emplace_back(&one, *area);
  }
}

constexpr const char* LanguageNames[LanguageCount] = {"en", "ru", "de", "fr", "zh", "es", "ja"};

// Whose languages have letters of their own, finds an English word there. Names of people and ships have no
// tags, and no language.
constexpr bool HasOwnLetters[LanguageCount] = {false, true, false, false, true, false, true};
bool HasEnglishWord(const Label& label) {
  constexpr int least = 4;
  int letters = 0;
  if (!label.Format().colorTags) return false;
  for (char c : label.Text()) {
    letters = c >= 'a' && c <= 'z' ? letters + 1 : 0;
    if (letters == least) return true;
  }
  return false;
}

constexpr const char* Untranslated = "has stayed in English";

// The same fault in several languages is one.
struct Fault {
  std::string languages, text;
  int last = -1, count = 0;

  // Some words are the same in a few of them.
  bool IsOne(const std::string& what) const {
    return count > LanguageCount / 2 || !what.ends_with(Untranslated);
  }
};

}  // namespace

void ExpectLegible(Words& words) {
  bool isList = !words.AtEnd() && words.Next("list") == "list";
  constexpr int untilAllIsWritten = 16;
  std::map<std::string, Fault> faults;
  std::map<const Label*, std::string> english;
  GameLanguage before = V_Localization::Language();
  for (int language = 0; language < LanguageCount; ++language) {
    V_Localization::SetLang(static_cast<GameLanguage>(language));
    Play::Frames(untilAllIsWritten);
    auto note = [&](const std::string& what, const std::string& text) {
      Fault& fault = faults[what];
      if (std::exchange(fault.last, language) == language) return;
      ++fault.count;
      fault.languages += std::string(fault.languages.empty() ? "" : " ") + LanguageNames[language];
      fault.text = text;
    };
    auto tell = [&](const Label& label, const std::string& what, const std::string& more) {
      note(NameOf(label) + ' ' + what, ": \"" + label.Text() + "\" " + more);
    };
    TellOverlaps(
        [&](const Object& panel, const std::string& what) { note(panel.FullName() + ' ' + what, ""); });
    Reader reader;
    reader.TellFaults(tell);
    reader.ForEach([&](const Label& label) {
      if (language == 0) english[&label] = label.Text();
      auto before = english.find(&label);
      if (before != english.end() && HasOwnLetters[language] && label.Text() == before->second &&
          HasEnglishWord(label))
        tell(label, Untranslated, "");
    });
  }
  V_Localization::SetLang(before);
  Play::Frames(1);
  std::erase_if(faults, [](const auto& one) { return !one.second.IsOne(one.first); });
  for (const auto& [what, fault] : faults) std::cout << fault.languages << ": " << what << fault.text << '\n';
  if (!faults.empty() && !isList)
    throw GameError(std::to_string(faults.size()) + " things cannot be read well");
}
