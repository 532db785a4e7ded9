#pragma once

#include <optional>
#include <vector>

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class Label;
class UiRect;

// What nothing else lies on. News hang beside it; panels that are not always there step aside; the markers
// over the ships, and what leads ashore, step away rather than hide behind it. The signs of the map cannot:
// there the camera does it for them.
//
//   <KeptClear of="news"/>      may cover the rest
class KeptClear : public Component {
 public:
  enum Other {
    News,
    Panels,
    Signs,
    Names,    // of the map's places, which keep off all that signs do, too
    Bubbles,  // that explain a control
  };

  List<Other> of{News, Panels, Signs};
  // Distant ships and all names, where the last picture showed them.
  static inline std::vector<Rect> ships;
  // These, or the signs of the chart while that is open: news come down beside them.
  static std::vector<Rect> ShipsOrSigns();
  // Near ships, even under a panel, and the captain's own.
  static inline std::vector<Rect> sails;

  // In interface units from the bottom left corner; none while it has faded away.
  std::optional<Rect> Area() const;
  // So as well: the letters, without the room around them.
  static Rect InkOf(const Label& label);
  // Of all that these keep off, but for what stands on this object. All but panels and bubbles keep off every
  // button too, and news in front of a window off all that is drawn: what waits behind it may be covered.
  static std::vector<Rect> Of(Other who, const Object* besides = nullptr);
  static void AddTo(std::vector<Rect>& areas, Other who, const Object* besides = nullptr);
  // The nearest place for that area on which none of these lies; none when there is no such place on the
  // screen. Things step up and down rather than to the side, where a step counts as so many.
  static std::optional<Rect> NearestRoom(const Rect& wanted, const std::vector<Rect>& taken,
                                         float sideways = 2);
  // How far that area has to step for it. One that has done so before stays on its side while that is not
  // much farther.
  static std::optional<Vec2> StepAside(const Rect& wanted, Vec2 before, const std::vector<Rect>& taken);
  // Puts a panel where it belongs, or beside whatever is there already, and beside these areas.
  static void PlaceBeside(UiRect& panel, Vec2 home, const std::vector<Rect>& others = {});
  // So as well, at the one of its homes from which that is no long way: the first, unless another one is much
  // better. With a farthest way it also keeps off buttons, and rather covers some of the others than that it
  // goes farther.
  static void PlaceOnSide(UiRect& panel, const List<Vec2>& homes, const std::vector<Rect>& others,
                          float farthest = 0);
  // Moves it no farther than it must, until nothing that is read or pressed lies under it, and no ship where
  // that can be. `aside` is how far it has gone before: there it stays while that is not much farther.
  static void MoveOffWords(UiRect& panel, Vec2& aside);

  static void Fields(FieldList& f);
};
