#pragma once

#include <string>

#include "engine/base/list.h"
#include "engine/scene/component.h"

class Figure;

// Somebody ashore who has a word for the captain when he comes near with his sword sheathed; or a board, or a
// page, that he reads when nobody threatens him. What has been begun is heard to its end, even if he walks
// on; what a fight or a chest has cut short is told again afterwards.
class Storyteller : public Component {
 public:
  std::string title;        // who it is, or what
  List<std::string> words;  // one after the other, and again when he comes back; some people are silent
  float near = 0.3f;
  std::string rest = "Idle";  // what somebody does while nobody listens

  static inline Ref<Storyteller> heard;  // to whom he listens
  // What he hears at this moment.
  const std::string& Words() const { return words[next]; }

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnFrame() override;

 private:
  bool IsNear(float away) const;
  bool MayTell() const;
  void Begin(int number);
  void TurnToCaptain();

  Ref<Figure> body;
  int next = 0;
  float left = 0;       // seconds until that has been heard
  float shownArms = 0;  // how much they speak along, from 0 to 1
  bool hasTold = false;
};
