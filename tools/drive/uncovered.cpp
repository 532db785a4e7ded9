#include "tools/drive/uncovered.h"

#include <algorithm>
#include <array>
#include <iostream>
#include <map>
#include <set>
#include <string>
#include <utility>

#include "engine/app/screen.h"
#include "engine/base/error.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/bubble.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/interface/scroll_view.h"
#include "engine/scene/world.h"
#include "game/core/now.h"
#include "game/loc/v_localization.h"
#include "game/session/v_interface_presetup.h"
#include "game/ui/carousel.h"
#include "game/ui/highlight_interface.h"
#include "game/ui/hud_panels.h"
#include "game/ui/v_notify.h"
#include "tools/drive/play.h"
#include "tools/drive/reader.h"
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

// A ship that comes to another sea reads its name over the chart.
void NameSea() {
  const HudPanels& hud = *HudPanels::Instance;
  hud.Map_title_text->SetText(V_Localization::GetTextLang("mapname_0"));
  hud.Map_title_text->color.a = hud.Map_title_bg->color.a = 1;
  hud.Map_title->SetActive(true);
}

// All that may come unasked, in the place of what is there.
void RaiseNews() {
  constexpr float aWhile = 60, untilTheyAreThere = 1;
  const V_Notify& board = *V_Notify::singletone;
  V_Notify::HideNotify = {};
  Play::Seconds(untilTheyAreThere);
  for (Toast toast : {Toast::OfChange(board.Piastr_Icon, 150000), Toast::OfChange(board.XP_Icon(), -1),
                      Toast{.view = board.Overload, .text = "notf_overload"},
                      Toast{.view = board.Debuf_reload, .text = "notf_reload", .ColorRed = true},
                      Toast{.view = board.Fire, .text = "notf_achieve", .isAch = true}}) {
    toast.HideTime = aWhile;
    V_Notify::AddNotify(toast);
  }
  V_InterfacePresetup::singletone->Loader->SetActive(true);
  if (Now::Map()) NameSea();
  Play::Seconds(untilTheyAreThere);
}

}  // namespace

void ExpectUncovered(Words& words) {
  bool isList = !words.AtEnd() && words.Next("list") == "list";
  constexpr int untilAllHasItsPlace = 12, fewer = 10;   // frames
  std::map<std::string, std::set<std::string>> faults;  // and where they are seen
  auto size = std::pair(Screen::WindowWidth(), Screen::WindowHeight());
  GameLanguage before = V_Localization::Language();
  RaiseNews();
  // News go by real time, and the game nearly stands still meanwhile.
  float pace = Time::Scale();
  Time::SetScale(pace / 100);
  Play::SetFramesPerSecond(fewer);
  for (auto [width, height] : Shapes) {
    Screen::SetSize(width, height);
    Play::Frames(untilAllHasItsPlace);
    std::string screen = ToText(width) + "x" + ToText(height);
    for (const Control& control : World::All<Control>())
      if (Ref<Object> cover = WhatCovers(control))
        faults[control.Owner().FullName() + " lies under " + cover->FullName()].insert(screen);
    for (int language = 0; language < LanguageCount; ++language) {
      V_Localization::SetLang(static_cast<GameLanguage>(language));
      Play::Frames(untilAllHasItsPlace);
      Reader().TellCovered([&](const std::string& what, const std::string& text) {
        faults[what].insert(text.empty() ? screen : screen + " \"" + text + '"');
      });
    }
  }
  V_Localization::SetLang(before);
  Screen::SetSize(size.first, size.second);
  V_Notify::HideNotify = {};
  Play::Frames(untilAllHasItsPlace);
  Play::SetFramesPerSecond(Play::FramesPerSecond);
  Time::SetScale(pace);
  for (const auto& [what, places] : faults) {
    std::cout << what << " on";
    for (const std::string& place : places) std::cout << ' ' << place;
    std::cout << '\n';
  }
  if (!faults.empty() && !isList)
    throw GameError(std::to_string(faults.size()) + " things lie partly under something else");
}
