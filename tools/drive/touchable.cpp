#include "tools/drive/touchable.h"

#include <algorithm>
#include <array>
#include <iostream>
#include <map>
#include <string>
#include <utility>

#include "engine/app/screen.h"
#include "engine/base/error.h"
#include "engine/base/text.h"
#include "engine/interface/bubble.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/interface/scroll_view.h"
#include "engine/scene/world.h"
#include "game/ui/carousel.h"
#include "game/ui/highlight_interface.h"
#include "tools/drive/play.h"
#include "tools/drive/words.h"

namespace {

// From tablets to the longest phones and desks.
constexpr std::pair<int, int> Shapes[] = {{1024, 768}, {1280, 720}, {2340, 1080}, {2560, 1080}};

bool IsPartOf(const Object& object, const Object& whole) {
  return &object == &whole || object.IsBelow(whole);
}

// What takes its touches, in pixels; nothing when that is a sheet over the whole screen.
Rect PlateOf(const Control& control) {
  for (const Ref<Graphic>& graphic : control.Owner().GetAllBelow<Graphic>()) {
    if (!graphic->takesHits) continue;
    Rect plate = graphic->Rectangle().PixelArea();
    return plate.size.x < Screen::SafeArea().size.x ? plate : Rect();
  }
  return {};
}

// Its middle, and so far inside of the corners that a round one is seen there too.
std::array<Vec2, 5> PointsOf(const Rect& plate) {
  constexpr float inside = 0.15f;
  float edge = std::min(plate.size.x, plate.size.y) * inside;
  Vec2 low = plate.min + Vec2{edge, edge}, high = plate.Max() - Vec2{edge, edge};
  return {plate.Center(), low, {low.x, high.y}, high, {high.x, low.y}};
}

// A list shows a part of what it holds.
bool IsScrolledAway(const Object& object, Vec2 pixel) {
  Ref<ScrollView> list = object.GetAbove<ScrollView>();
  return object.GetAbove<Carousel>() || (list && !list->Rectangle().PixelArea().Contains(pixel));
}

// What explains something or points at it goes again.
bool IsExplanation(const Object& object) {
  return object.GetAbove<Bubble>() || object.GetAbove<HighlightInterface>();
}

// What a finger would meet there instead of the control; none while all of it can be touched, or nothing.
Ref<Object> WhatCovers(const Control& control) {
  const Object& object = control.Owner();
  Ref<const Canvas> canvas = Canvas::Of(object);
  Rect plate = PlateOf(control);
  if (!canvas || canvas->IsInWorld() || plate.size.x <= 0) return {};
  Ref<Object> cover;
  bool isTouched = false;
  for (Vec2 pixel : PointsOf(plate)) {
    Ref<Object> met = Interface::ObjectAt(pixel);
    if (met && IsPartOf(*met, object))
      isTouched = true;
    else if (met && !IsScrolledAway(object, pixel) && !IsExplanation(*met))
      cover = met;
  }
  return isTouched ? cover : Ref<Object>();
}

}  // namespace

void ExpectTouchable(Words& words) {
  bool isList = !words.AtEnd() && words.Next("list") == "list";
  constexpr int untilAllHasItsPlace = 5;
  std::map<std::string, std::string> faults;  // and on which screens
  auto before = std::pair(Screen::WindowWidth(), Screen::WindowHeight());
  for (auto [width, height] : Shapes) {
    Screen::SetSize(width, height);
    Play::Frames(untilAllHasItsPlace);
    for (const Control& control : World::All<Control>())
      if (Ref<Object> cover = WhatCovers(control))
        faults[control.Owner().FullName() + " lies under " + cover->FullName()] +=
            " " + ToText(width) + "x" + ToText(height);
  }
  Screen::SetSize(before.first, before.second);
  Play::Frames(untilAllHasItsPlace);
  for (const auto& [what, screens] : faults) std::cout << what << " on" << screens << '\n';
  if (!faults.empty() && !isList)
    throw GameError(std::to_string(faults.size()) + " buttons lie partly under something else");
}
