#pragma once

#include <vector>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class LineRenderer;
class Rank13Sail;
class Template;

// The rig of the black ship: sails that are set one by one, and ropes that follow them.
//
// Objects below it say where the ropes run: one leads from "Line_a_b_c" to each of "Line_b" and "Line_c".
// Those that begin at a "LineB" or a "LineS" hang lower, those at a "LineL" are taut.
class Rank13Ship : public Component {
 public:
  enum class SailSetting { Furled, Battle, Full };

  List<Ref<Rank13Sail>> allSails, BattleSails;
  bool showRunningLines = true;
  Asset<Template> lineRendererTemplate;
  float lineDetail = 1;  // points of a rope for each unit of its length

  // The last order.
  SailSetting CurrentSailSetting() const { return currentSailSetting; }
  void SetAllSails();
  void FurlAllSails();
  void SetBattleSails();
  void ImmediatelyFurlAllSails();
  void ImmediatelySetAllSails();
  void UpdateCloth(const Vec3& acceleration);

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnLate() override;

 private:
  struct Rope {
    Ref<LineRenderer> line;
    Ref<Object> start, end;
    float slack;  // how far it sags, as a share of its length
  };

  void AddRope(Ref<Object> start, Ref<Object> end, float slack);
  static void Draw(const Rope& rope);

  SailSetting currentSailSetting = SailSetting::Full;
  Ref<Object> lineParent;
  std::vector<Rope> linePoints;
  bool updateRopes = false;
};
