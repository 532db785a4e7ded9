#pragma once

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class Camera;

// What the land of a treasure landing can show. A landing takes some of it, and leaves out the rest.
class TotemsMissionAdditionalData : public Component {
 public:
  List<Ref<Object>> CentralBG;  // what stands above the gate; the last child of each is seen when that opens
  List<Ref<Object>> LevelTYPE;  // by the kind of the landing; there is none with number 4
  // Of the same places; what stands in the way there, while the bridge is broken.
  List<Ref<Object>> Bridges, BridgesBroken, BridgesColiders;
  List<Ref<Object>> FortDestr, FortUnDestr;
  Ref<Object> AtTreasure;   // where he stands before the gold, behind the gate,
  Ref<Camera> TreasureCam;  // and who looks on

  void SetBridgeEnabled(int index, bool isEnabled);
  // A whole one.
  bool HasBridgeAt(const Vec3& place) const;
  // Which of them are whole on a landing of this kind. All heights can be reached, whatever is drawn.
  void DrawBridges(int levelType);

  static void Fields(FieldList& f);
};
