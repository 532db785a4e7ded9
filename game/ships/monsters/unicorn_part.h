#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/scene/component.h"

class Mesh;
class Ship;
class SoundSource;
class Telegraph;

// A coil of the sea serpent. Each is a wheel that rolls on the spot with only its upper part above the water,
// so the body seems to glide through a row of arches. Once in a turn, while it is under water, the head leaps
// on toward its prey, and every coil takes the place of the one before it. A coil rolls toward its +x.
class UNICORN_part : public Component {
 public:
  bool its_Head = false, its_Hwist = false;  // the first coil, and the last

  // Degrees.
  float Rot = 180;                            // how far it has rolled
  float RotX = 0;                             // how it leans
  float RotOnEnemGRAD = 0, RotOnEnemRAD = 0;  // the coil's heading, and the same in radians
  int Phase = 0;     // the half of the turn that is shown, 1 or 2; 0 in the frame between two turns
  float haste = 1;   // how many times as fast as at leisure it rolls
  float fallen = 0;  // how far the arch of a beaten one has come down on its side, from 0 to 1

  // Head and tail are a whole wheel in the first half of a turn, and half of one in the second.
  Asset<Mesh> HEAD, HEADHALF, BACK, HALFBACK;
  // It lies level on the sea around the coil. A part of it is there only while the wheel is whole.
  Ref<Object> Foam, FoamOfWhole;

  // ---- the head's

  Ref<Ship> MyShip;
  Ref<Object> HeadTech;  // leaps along, and carries the host
  Ref<Telegraph> Bite;
  Ref<SoundSource> Death;
  Array<Ref<UNICORN_part>, 4> parts{};  // from the tail to the head
  bool isAfterPlayer = false;           // who has chased it in vain
  Ref<Ship> prey;                       // after whom it has leapt last
  float hungry = 0;                     // seconds without a bite, as far as they count

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFirstRun() override;
  void OnFrame() override;

 private:
  int Roll();
  void ShowPhase(int phase);
  void Place() const;
  void FallOver();

  void TendHost();
  float Haste();
  void Leap();
  void PullBodyAlong() const;
  float TurnToPrey() const;
  void Turn(float radians);
  void Advance(float way, float down) const;
  void Dive() const;
};
