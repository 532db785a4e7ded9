#pragma once

#include <string>

#include "engine/base/list.h"
#include "engine/scene/component.h"
#include "game/loc/game_language.h"
#include "game/ships/ship_report.h"

class Image;
class Label;

// The card beside the spyglass's lens. It tells of the ship between the two hairs, and the more the longer
// she is held there. The better the glass, the more it can tell, and the sooner.
class Zoom_Info : public Component {
 public:
  Ref<Object> Card, Advice;  // while a ship is between the hairs, and while none is
  Ref<Label> InfoText;
  Ref<Object> InfoText_artef, InfoText_goods;  // the rows of the pictures
  List<Ref<Image>> ArtefOutput, GoodsOutput;
  Ref<Object> WeakAreasNote;

  static void Fields(FieldList& f);
  void OnEnabled() override { ShowNoShip(); }
  void OnFrame() override;

 private:
  struct Shown {
    Ref<ShipState> ship;
    ShipReport report;
    GameLanguage language{};

    bool operator==(const Shown&) const = default;
  };

  void ShowNoShip();
  void ShowName(const std::string& name);
  void Show(const ShipState& ship, const ShipReport& report);
  void ShowArtefacts(const ShipState& ship);
  void ShowGoods(const ShipState& ship);

  Shown shown;
};
