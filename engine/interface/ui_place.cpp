/*
 * Turns anchors, margins, corners and edges into short text and back, so that a layout can be
 * written as "left top" or "10 20 30 40". The four functions at the end each hand out one shared
 * ValueType; JSON and plain text both go through its Print and Parse. Words and margins are two
 * views of the same UiPlace: margins are worked out from the anchors and pivot that the words set,
 * so the words must be read first. Read afterwards, they would set the size of a stretched axis
 * back to 0.
 */
#include "engine/interface/ui_place.h"

#include "engine/interface/ui_rect.h"
#include "engine/scene/fields.h"

namespace {

using Values::Expected;

struct Word {
  const char* name;
  int axis;
  float min, max;
};

constexpr Word words[] = {{"left", 0, 0, 0},         {"right", 0, 1, 1},       {"wide", 0, 0, 1},
                          {"bottom", 1, 0, 0},       {"top", 1, 1, 1},         {"high", 1, 0, 1},
                          {"center", 0, 0.5f, 0.5f}, {"middle", 1, 0.5f, 0.5f}};

struct Anchors {
  Vec2 min{0.5f, 0.5f}, max{0.5f, 0.5f};

  // An axis that no word names stays at its centre: "top" gives 0.5, 1 for both min and max. Of
  // two words for one axis the later wins, and extra spaces do no harm.
  explicit Anchors(std::string_view text) {
    for (const std::string& part : Split(text == "fill" ? "wide high" : text, ' ')) {
      if (part.empty()) continue;
      const Word* word =
          std::find_if(std::begin(words), std::end(words), [&](const Word& w) { return part == w.name; });
      // Expected must not return here, as word would point past the table.
      if (word == std::end(words))
        Expected("left, right, top, bottom, center, middle, wide, high or fill", part);
      min[word->axis] = word->min;
      max[word->axis] = word->max;
    }
  }
};

// Names the horizontal axis first, so "top left" comes back as "left top". The comparison is
// exact: an axis whose anchors match no word is left out.
std::string InWords(Vec2 min, Vec2 max) {
  std::string text;
  for (int axis : {0, 1})
    for (const Word& word : words)
      if (word.axis == axis && word.min == min[axis] && word.max == max[axis])
        text += (text.empty() ? "" : " ") + std::string(word.name);
  return text == "wide high" ? "fill" : text;
}

// Several fields show the same value, so that only the exact ones need storing.
template <class T>
class Wording : public Values::Plain<T> {
 public:
  void Write(std::string& json, const void* value) const override {
    Json::AppendText(json, this->Print(value));
  }
  void Read(void* value, const Json& json) const override { this->Parse(value, json.AsText()); }
};

class PlaceWords final : public Wording<UiPlace> {
 public:
  std::string Print(const void* value) const override {
    const UiPlace& place = *static_cast<const UiPlace*>(value);
    return InWords(place.anchorMin, place.anchorMax);
  }
  void Parse(void* value, std::string_view text) const override {
    UiPlace& place = *static_cast<UiPlace*>(value);
    Anchors anchors(text);
    place.anchorMin = anchors.min;
    place.anchorMax = anchors.max;
    for (int axis : {0, 1}) {
      bool isStretched = anchors.min[axis] != anchors.max[axis];
      place.pivot[axis] = isStretched ? 0.5f : anchors.min[axis];
      // Size counts on top of the span between the anchors, so 0 fills it exactly.
      if (isStretched) place.size[axis] = 0;
    }
  }
};

class Corner final : public Wording<Vec2> {
 public:
  std::string Print(const void* value) const override {
    Vec2 share = *static_cast<const Vec2*>(value);
    return InWords(share, share);
  }
  void Parse(void* value, std::string_view text) const override {
    *static_cast<Vec2*>(value) = Anchors(text).min;
  }
};

// One number stands for all four edges; none, two or three are refused.
UiEdges ParseEdges(std::string_view text) {
  List<float> numbers;
  ValueTypeOf<List<float>>().Parse(&numbers, text);
  if (numbers.Count() == 1) return {numbers[0], numbers[0], numbers[0], numbers[0]};
  if (numbers.Count() != 4) Expected("one number, or left, bottom, right and top", text);
  return {numbers[0], numbers[1], numbers[2], numbers[3]};
}

std::string PrintEdges(const UiEdges& edges) {
  return ToText(edges.left) + " " + ToText(edges.bottom) + " " + ToText(edges.right) + " " +
         ToText(edges.top);
}

class Margins final : public Wording<UiPlace> {
 public:
  std::string Print(const void* value) const override {
    const UiPlace& place = *static_cast<const UiPlace*>(value);
    // Right and top are measured inwards, hence the changed signs in what is printed.
    Vec2 min = place.position - place.size * place.pivot, max = min + place.size;
    return PrintEdges({min.x, min.y, -max.x, -max.y});
  }
  void Parse(void* value, std::string_view text) const override {
    UiPlace& place = *static_cast<UiPlace*>(value);
    UiEdges edges = ParseEdges(text);
    Vec2 min{edges.left, edges.bottom}, max{-edges.right, -edges.top};
    for (int axis : {0, 1}) {
      // Without a stretch there are no margins to keep, so this axis retains its size and
      // position.
      if (place.anchorMin[axis] == place.anchorMax[axis]) continue;
      place.size[axis] = max[axis] - min[axis];
      // With "fill" and "10 20 30 40", x runs from 10 to -30: size -40, and at pivot 0.5 position
      // -10.
      place.position[axis] = min[axis] + place.size[axis] * place.pivot[axis];
    }
  }
};

class EdgesType final : public Wording<UiEdges> {
 public:
  std::string Print(const void* value) const override {
    return PrintEdges(*static_cast<const UiEdges*>(value));
  }
  void Parse(void* value, std::string_view text) const override {
    *static_cast<UiEdges*>(value) = ParseEdges(text);
  }
};

template <class T>
const ValueType& Single() {
  static const T type;
  return type;
}

}  // namespace

const ValueType& PlaceInWords() { return Single<PlaceWords>(); }
const ValueType& PlaceAsMargins() { return Single<Margins>(); }
const ValueType& CornerInWords() { return Single<Corner>(); }
const ValueType& EdgesInNumbers() { return Single<EdgesType>(); }
