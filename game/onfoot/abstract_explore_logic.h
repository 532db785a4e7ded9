#pragma once

#include <string>

#include "engine/base/math.h"
#include "engine/scene/component.h"

class Skeleton;

// What the captain is ashore for. It is a copy of a template in templates/Ashore/missions, and goes when he
// does. Explore brings him there and back; this one lays out what he finds, keeps the score, and says when he
// has done it.
class AbstractExploreLogic : public Component {
 public:
  std::string scene;  // the land, which is loaded beside the sea
  int rest = 30;      // days until whoever has left it undone may land at that place again
  int restAfterFall = 3;
  bool canUseCannons = true, canUsePistol = true;
  Ref<Object> escaper;  // the boat that brings him back, whenever he likes

  virtual std::string Scene() const { return scene; }
  // The land is there and not yet switched on, so nothing grows on it: what is KeptFree now stays so.
  virtual void Furnish(Object& /*mainland*/) {}
  // Else he had better not land.
  virtual bool HasWayBack() const { return true; }
  // Everything stands. Whoever waits there for the captain comes now, and then he.
  virtual void Populate(Object& /*mainland*/) {}
  // All that they need is there.
  virtual bool IsReady() const { return true; }
  // Where he steps ashore, and looks.
  virtual Pose FirstStep() const;
  // In each frame in which the captain can act.
  virtual void UpdateBackgroundMechanics() {}

  // He is on his way back, or has fallen: the script that has sent him goes on if that is done. Whoever
  // closes the game ashore has not done it.
  virtual bool IsDone(bool hasFallen) const = 0;
  // What he is asked before he closes the game: he keeps what whoever falls keeps.
  virtual std::string Farewell() const { return IsDone(true) ? "exit_game" : "exit_game_undone"; }
  // He goes, by his boat or because he has fallen. Whoever loads another game doesn't.
  virtual void TakeLeave() {}
  // It is done, and he is back on his ship.
  virtual void Reward() {}
  // He keeps his sword sheathed before whoever doesn't fight him.
  virtual bool IsTruce() const { return false; }
  // He still has his part in a story, and whatever strikes him, he does not fall; or not by those who help
  // the captain.
  virtual bool IsNeeded(const Skeleton& /*fighter*/, bool /*isStruckByHelper*/) const { return false; }
  // Who is about to speak with him.
  virtual Ref<Object> Speaker() const { return {}; }
  // What stands in the place of the texts of the script's next page; empty where that has its own.
  virtual std::string PageText() const { return {}; }
  virtual std::string PageTitle() const { return {}; }

  // ---- what the player is told of it

  struct Task {
    std::string title, text, counter;  // the keys of its texts
    float share = -1;  // how full the bar of its counter is, from 0 to 1; without a bar it is less than 0
    int wave = 0, waves = 0;  // which of how many attacks; 0 where none come
    int done = 0, all = 0;    // of what is counted one by one; 0 where nothing is
  };
  virtual Task CurrentTask() const { return {}; }
  // Where he should go now; none where he has to look around.
  virtual Ref<Object> Goal() const { return {}; }

  static void Fields(FieldList& f);
};
