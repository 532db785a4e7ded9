#pragma once

#include <utility>

#include "engine/base/math.h"
#include "game/tutorial/lesson_course.h"

class Ship;

// A lesson at sea, against sparring partners who do not shoot back. Whoever takes it has the ship, the men
// and the skills of a new captain there: so it is the same for everybody, and short.
class SeaLesson : public LessonCourse {
 protected:
  // What is lent to him besides.
  virtual List<std::pair<const char*, int>> Goods() const = 0;
  // The first of them, where the lesson begins.
  virtual void MeetPartners() = 0;

  // By the id of her class: she lies there, as seen from where the lesson begins, and has neither artefacts
  // nor cargo. She stays within the captain's reach.
  Ref<Ship> Call(const char* partner, Vec2 place);
  bool AreAllSunk() const;
  // What stays open to whoever has to sail and to fire.
  static const List<bool Locks::*> HelmAndGuns;
  // The ring lies on the sails while she lies still, and on the fire button while a volley is worth its shot.
  static Ref<Object> WayToSail();
  static Ref<Object> WayToFire();

  Locks Locked() const override;
  void SetOut() override;
  void QuestLogic() override;

  List<Ref<Ship>> partners;  // what has sunk goes after a while
};
