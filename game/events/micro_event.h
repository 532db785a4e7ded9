#pragma once

#include <memory>

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class ShipState;
struct CMD;
struct NewEvent;

// A place on the open sea to which a script sends the captain. GuideMarks lead him there. He has to sink its
// ships, if it has any, and to stop in its circle, if it has one; then the script goes on.
class MicroEvent : public Component {
 public:
  static constexpr float CircleRadius = 1.4f;
  static inline bool ANY_MICRO_EVENT = false;  // one near the ship awaits her: no other fight begins

  std::shared_ptr<NewEvent> MyEvent;
  int MyCMDindex = -1;                           // the step that leads here
  bool CHECK_VISIT = false, CHECK_KILL = false;  // what is still to be done
  Ref<Object> MyCircle;
  List<Ref<ShipState>> ReqToKill;

  bool IsAwaiting() const { return state == State::Awaiting; }
  // Of the ships that it has sent only some are beaten. Whoever comes back from the chart finds all there.
  bool IsHalfWon() const;
  Vec3 Goal() const;  // the middle of its circle, if it has one
  // What there was to read about the place of this step has been read.
  static bool IsTold(const NewEvent& story, int step);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFirstRun() override;
  void OnFrame() override;
  void OnDestroyed() override { Become(State::Resting); }

 private:
  enum class State { Resting, Awaiting, Done };

  void Become(State next);
  const CMD& Step() const;
  bool IsAwaited() const;
  float WayToShip() const;  // squared
  bool LiesInCircle() const;

  void Arm();
  void Disarm();
  void Look();
  bool SendShips();
  void TellOfVictory();
  void CheckVisit();
  void Celebrate() const;
  void Answer();

  State state = State::Resting;
  bool areShipsOut = false;  // those that it has sent
  float UpdateStars = 3;     // since it has last looked around
};
