#pragma once

#include <utility>

#include "engine/base/math.h"
#include "game/tutorial/lesson_course.h"

class Ship;

// A lesson at sea, against sparring partners who do not shoot back. Whoever takes it has the ship, the men
// and the skills of a new captain there: so it is the same for everybody, and short.
//
// His partners are needed until a task frees their hulls. Nothing sinks them before, and if one is gone all
// the same, another one takes her place.
class SeaLesson : public LessonCourse {
 protected:
  struct PartnerShip {
    const char* kind;  // the id of her class
    Vec2 place;        // where she has been called
    Ref<Ship> ship;
  };

  // What is lent to him besides.
  virtual List<std::pair<const char*, int>> Goods() const = 0;
  // The first of them, where the lesson begins.
  virtual void MeetPartners() = 0;

  // She lies there, as seen from where the lesson begins, and has neither artefacts nor cargo. She stays
  // within the captain's reach.
  void Call(const char* kind, Vec2 place);
  // What stays open to whoever has to sail and to fire, and then to whoever has to sink them.
  static const List<bool Locks::*> HelmAndGuns, HelmAndGunsToSink;
  // The ring lies on the sails while she lies still, and on the fire button while a volley is worth its shot.
  static Ref<Object> WayToSail();
  static Ref<Object> WayToFire();

  Locks Locked() const override;
  void SetOut() override;
  void QuestLogic() override;

  List<PartnerShip> partners;  // whoever has been sunk, as he should, has left it
};
