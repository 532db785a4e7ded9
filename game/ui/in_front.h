#pragma once

#include <string>

#include "engine/base/list.h"
#include "engine/scene/component.h"

class Button;
class Canvas;

// On the template of each window: what it holds back and covers while it is open, how it is worked, which key
// leads to it, and its name in reports. Nobody has to know the window itself: whoever takes orders, turns the
// camera, zooms, shows the HUD or would open the pause menu asks here what is open.
class InFront : public Component {
 public:
  enum Held {
    Orders,  // by keys, pad or a tap on the sea
    Camera,  // a finger or keys turn it
    Zoom,
    Time,  // the window has stopped the game already, and would be in the way of the pause menu
  };
  enum Part {
    Sea,   // the helm, and the ways to chart, journal, hold and crew. Such a window is a screen: only one is
           // open, and back closes it.
    Ways,  // a screen's title, and the ways to the others
    Column,  // the shop's button at the right edge
    Corner,  // the gold, and all that stands beside and below it; else these lie before every window
  };
  enum class Walk { Window, Hud, Nothing };

  // What a window lets through, it has to leave out on purpose.
  List<Held> holds{Orders, Camera, Zoom};
  List<Part> covers;  // of the HUD
  Walk cursor =
      Walk::Window;  // what that of keys and pad walks: with the HUD, also the ways to other screens

  Ref<Button> way;  // of the HUD, which leads to it. Its key presses that, while it can be pressed
  Ref<Button> tab;  // that stands in its place in a harbour
  int key = 0, padButton = -1;  // as in keys.h and pad.h; without a way they open it themselves
  int padEntry = -1;            // instead, for a button that the player chooses: its place in the gamepadMap
  // While one of these is seen, and for a moment longer, the pad's button belongs to it: it shall not change
  // its meaning under the thumb.
  List<Ref<Object>> rivals;

  std::string report;         // none: what lies below it is reported
  bool takesScrolls = false;  // the captain pays there with scrolls as well as with gold

  static bool Holds(Held what);
  static bool Covers(Part part);
  // The foremost that the cursor works.
  static Ref<InFront> Top();
  // That one lies over this sheet.
  static bool IsBefore(const Canvas& sheet);
  // The one that reports name, whatever lies over it; none at sea.
  static Ref<InFront> Reported();

  // The foremost has come by itself just now: nobody has read it yet.
  static bool IsUnread();

  bool HasRival() const;

  // How dark a page makes what lies behind it: the sea is still seen there, another window is not read. An
  // image on the same object is made at least as dark when it opens.
  float Shade() const;

  // Something else is shown in it. Whoever was firing, blocking or about to press something has not read
  // that: what a finger is down on is forgotten, and what has come by itself is locked in its first moments,
  // for every hand.
  void ShowAnew();

  static void Fields(FieldList& f);
  void OnEnabled() override;
  void OnLate() override;
  void OnDisabled() override { Lock(false); }

 private:
  void Lock(bool on);
  void Darken();

  int opened = 0;          // the later, the nearer to the front
  double lockedUntil = 0;  // in real time; 0 while it is open to all hands
  mutable double rivalUntil = 0;
  float lightest = -1;  // as its image was made
};
