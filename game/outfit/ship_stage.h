#pragma once

#include "engine/assets/asset.h"
#include "engine/interface/ui_rect.h"

class Light;
class Ship;
class Template;
struct Tovar;

// The part of a screen that is left to the sea. There the captain's ship is seen whole and under full sail,
// or another one in her place, and he may turn her. When the screen closes, all is as it was.
class ShipStage : public UiPart {
 public:
  // In his colours. None: his own ship.
  void Show(const Tovar* hull);
  // The one that is seen.
  Ref<Ship> Shown() const;

  static void Fields(FieldList& f);
  void OnEnabled() override;
  void OnFrame() override;
  void OnLate() override;
  void OnDisabled() override;

 private:
  void DressOwnShip(bool isOnStage) const;
  void KeepOffTown() const;
  void Illuminate() const;

  Ref<Ship> preview;
  Asset<Template> lamp;  // by night
  Ref<Light> light;
  bool wasOnDeck = false;
  float pitch = 0, yaw = 0;           // of the view before
  float leftmost = 0, rightmost = 0;  // yaws between which no land lies before the eye
};
