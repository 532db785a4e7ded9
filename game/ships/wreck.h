#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class Ship;
struct Sound;
class Template;

// What is seen of a beaten ship. It strikes its colours. One that has only lost its crew wallows where it is;
// one that sinks burns, lists, lifts its stern and slides under, with blasts running through it. That is
// done with the model: the body only stops, and goes down with it. It is switched on by the defeat, and puts
// all back when the ship is raised again.
class Wreck : public Component {
 public:
  Ref<Object> Model;
  bool isManned = false;  // a prize crew looks after her: she keeps upright, and her lamps burn

  // Spread evenly over the sinking: how deep its middle lies, and degrees down by the bow and to one side.
  List<float> depths, pitches, lists;
  float seconds = 17;

  Asset<Template> blast;
  // One after the other, the sounds of what gives way within.
  List<Asset<Sound>> groans;
  float groanInterval = 1.5f;

  static void Fields(FieldList& f);
  void OnEnabled() override;
  void OnLate() override;

 private:
  void Wallow();
  void Founder();
  void SinkBody(float height) const;
  void Groan();
  void Burn(bool isAwash) const;
  void Raise();

  Ref<Ship> ship;
  Quat upright;
  float adrift = 0, sinking = 0;  // for so many seconds
  float list = 0;                 // degrees
  int groaned = 0;
};
