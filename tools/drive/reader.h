#pragma once

#include <functional>
#include <string>
#include <unordered_set>
#include <vector>

#include "engine/base/math.h"
#include "engine/interface/drawn.h"

class Label;
class Object;

// Whoever looks at the screen: what he can read of it just now, and what hides something from him.
class Reader {
 public:
  using Tell = std::function<void(const std::string& what, const std::string& text)>;

  Reader();

  // Of each label that can be seen.
  void ForEach(const std::function<void(const Label&)>& call) const;
  // Texts that are too small for a phone, or show how they are made.
  void TellIllegible(const Tell& tell) const;
  // What lies on something else: a text or a panel on another one, a panel on half a name of the chart, a
  // sign of one of its places on another one, and news on whatever can be read or pressed. What a window
  // covers waits.
  void TellCovered(const Tell& tell) const;

  static std::string NameOf(const Label& label);

 private:
  struct Shown {
    const DrawnCanvas* canvas;
    const DrawnGraphic* drawn;
    Rect area;  // in pixels, within its masks

    const Graphic& What() const { return *drawn->graphic; }
    bool IsInWorld() const;
    float OpacityAt(Vec2 pixel) const;
  };
  struct Text {
    const Shown* shown;
    const Label* label;
    float capitals = 0;       // in millimetres
    std::vector<Rect> lines;  // where letters are seen, in pixels: from their feet to the top of capitals
    std::string fault;        // what cuts it off
  };

  void LookBehindSheets();
  void Read(const Label& label, size_t place);
  const Graphic* CoverAt(size_t place, Vec2 pixel) const;
  bool CanBeRead(const Object& object) const { return readable.contains(&object); }
  const Graphic* PanelAt(Vec2 pixel) const;
  void TellTouching(const Tell& tell) const;
  void TellNames(const Tell& tell) const;
  static void TellMarkers(const Tell& tell);
  void TellPanels(const Tell& tell) const;
  void TellButtons(const Tell& tell) const;
  void TellKeys(const Tell& tell) const;
  static bool Touch(const Text& a, const Text& b);

  std::vector<Shown> shown;
  size_t front = 0;  // what is shown before this one lies behind a sheet over the whole screen
  std::unordered_set<const Object*> readable;
  std::vector<Text> texts;
};
