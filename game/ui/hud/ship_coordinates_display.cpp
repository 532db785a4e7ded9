#include <string>

#include "engine/app/screen.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/interface/pointer.h"
#include "engine/scene/fields.h"
#include "game/core/now.h"
#include "game/ships/ship_state.h"
#include "game/world/new_global_map.h"

// Where the ship is on the map or in the world, for those who build it. A finger drags it out of the way.
class ShipCoordinatesDisplay : public UiPart, public DragTarget {
 public:
  Ref<Label> Place;

  static void Fields(FieldList& f) { f.Content("Place", &ShipCoordinatesDisplay::Place); }

  void OnLate() override {
    if (Now::Map()) {
      Vec3 place = NewGlobalMap::singletone->ShipPoint->Position();
      Place->SetText("X: " + ToText(place.x) + "\nY: " + ToText(place.z));
    } else if (MyShip()) {
      Vec3 place = MyShip()->Owner().Position() + NewGlobalMap::OFFSET;
      Place->SetText("X: " + ToText(place.x) + "\nZ: " + ToText(place.z));
    }
  }

  void OnDrag(const Pointer& pointer) override {
    Rectangle().SetAnchoredPosition(Rectangle().AnchoredPosition() + pointer.moved / Screen::PixelsPerUnit());
  }
};

static const ComponentClass<ShipCoordinatesDisplay, UiPart> registered("ShipCoordinatesDisplay");
