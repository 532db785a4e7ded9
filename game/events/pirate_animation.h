#pragma once

#include <string>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class FieldList;
class V_camera;
struct Sprite;

// One of those who write to the captain: the scripts in which they do, and their pages in those of others.
struct Teller {
  std::string model;
  List<std::string> stories, pages;

  static void Fields(FieldList& f);
};

// The captain's quay. While a letter or a task is read, whoever has written it keeps the player company
// there, or else the captain himself. Let him tell a story, and change to his camera.
class PirateAnimation : public Component {
 public:
  static inline Ref<PirateAnimation> singletone;

  Ref<V_camera> Camera;
  Ref<Object> Festive;  // what hangs there on a holiday
  Ref<Object> Figure;
  List<Teller> people;

  // The same one for all of a script, unless a page is somebody else's. Who was still standing there steps
  // aside first.
  void Tell(const std::string& story, const std::string& page);
  const std::string& ModelOf(const std::string& story, const std::string& page) const;

  // The portrait of whoever tells this story.
  static Asset<Sprite> FaceOf(const std::string& story);

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
  void OnEnabled() override;
  void OnFirstRun() override;
  void OnFrame() override;

 private:
  void Dress();

  std::string worn = "captain", wanted = worn;  // models
  Vec3 place;                                   // of the figure
  float aside = 0;                              // 1 is out of the picture
  int seenAt = -1;                              // the last frame in which somebody stood there
};
