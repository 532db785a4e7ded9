#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/scene/component.h"

class Animation;
class Material;

// Eight arms that rise around a ship, hold it for a while, and sink again.
class Octopus : public Component {
 public:
  static constexpr int TentacleCount = 8;

  Ref<Object> AttachTo;  // that ship
  float GoAway = 2;      // seconds until they let go

  List<Ref<Animation>> Tentacles;
  Asset<Material> EnragedHide;

  // The octopus becomes the kraken's: larger, red and glowing. That is all looks.
  void Enrage();
  // Sets an arm going, at a pace and from a moment of its own.
  static void Writhe(Animation& arm);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFirstRun() override;
  void OnFrame() override;

 private:
  void FollowVictim() const;
  void LetGo();
  // Each towards so far below its top. True when all are as good as there.
  bool MoveTentacles(float depth, float haste) const;

  Array<float, TentacleCount> upDownSpeed{}, upLimit{};
  float SinkinFX = 3;  // seconds until the water boils again
  bool FirstFrameGoAway = true;
  bool isEnraged = false;
};
