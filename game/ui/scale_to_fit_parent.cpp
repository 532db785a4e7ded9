#include <algorithm>

#include "engine/interface/ui_place.h"
#include "engine/interface/ui_rect.h"
#include "engine/scene/fields.h"

// Makes a window as large as the room around it allows, and puts it in the middle.
class ScaleToFitParent : public UiPart {
 public:
  float fill = 0.94f;  // the share of the room that it may take
  float maxScale = 1;
  UiEdges outset;  // so far a frame or a caption sticks out beyond the window

  static void Fields(FieldList& f) {
    f.Content("fill", &ScaleToFitParent::fill).Within(0.5f, 1);
    f.Content("maxScale", &ScaleToFitParent::maxScale);
    f.Content("outset", &ScaleToFitParent::outset, EdgesInNumbers());
  }

  void OnEnabled() override { Fit(); }
  void OnLate() override { Fit(); }

 private:
  void Fit() {
    Vec2 room = UiRect::Of(*Owner().Parent())->Size(), size = Rectangle().Size();
    if (room == fitted || std::min(size.x, size.y) <= 1) return;
    fitted = room;
    Vec2 whole = size + Vec2{outset.left + outset.right, outset.bottom + outset.top};
    float scale = std::min({maxScale, room.x * fill / whole.x, room.y * fill / whole.y});
    Owner().SetLocalScale({scale, scale, 1});
    Rectangle().SetAnchoredPosition(Vec2{outset.left - outset.right, outset.bottom - outset.top} *
                                    (scale / 2));
  }

  Vec2 fitted;  // into this room
};

static const ComponentClass<ScaleToFitParent, UiPart> registered("ScaleToFitParent");
