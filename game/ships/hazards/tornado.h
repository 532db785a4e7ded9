#pragma once

#include <vector>

#include "engine/assets/asset.h"
#include "engine/scene/component.h"
#include "game/core/locks.h"

class MeshRenderer;
class ParticleSystem;
class SeaPatch;
class SoundSource;
class Template;

// A waterspout that wanders around the middle of the sea, once in about an hour. It rages only while the
// player is near: then it tears the sails of all ships around it, and breaks those that come closer still.
class Tornado : public Component {
 public:
  static inline bool& isDisabledTornado = locks.isDisabledTornado;  // by a lesson

  bool showed = false;
  Ref<SoundSource> Mysound;
  float globalRootation = 0;  // where it is on its circle, from 0 to 2 pi
  float globalDistance = 0;   // the radius of that
  bool Backward = false;

  void SetEnabled(bool isEnabled);
  // It is there in the game that leads the room. It never forms over the player, though: then it stays.
  void Follow(float rotation);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFirstRun() override;
  void OnStep() override;
  void OnFrame() override;

 private:
  void ThrowLightning();
  void HarmShips();
  void WatchPlayer();
  void MakeWay();
  void TakePlace();
  void Paint();

  float timer = 0.5f;  // seconds until the next lightning
  float fracDmg = 0;   // and since the last harm

  Ref<MeshRenderer> Funnel;
  Ref<SeaPatch> Whirl;
  Asset<Template> bolt;
  std::vector<Ref<ParticleSystem>> spray;
  bool isSeaNew = true;  // to the player, who comes from the chart or begins
  float presence = 0;    // from 0 to 1: it forms and dissolves at the edge of the player's sight
  float flash = 0;       // what is left of the last lightning in its cloud
};
