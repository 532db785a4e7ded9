#pragma once

#include "game/onfoot/abstract_explore_logic.h"
#include "game/onfoot/islands/path_guide.h"

class IslLocation;

// A walk over an island that the captain explores. Nobody sends him there: he finds what there is, and goes
// when he likes.
class ExploreLandingChina : public AbstractExploreLogic {
 public:
  std::string Scene() const override;
  void Furnish(Object& mainland) override;
  bool HasWayBack() const override { return !!escaper; }
  void Populate(Object& mainland) override;
  bool IsReady() const override;
  Pose FirstStep() const override;
  void UpdateBackgroundMechanics() override;
  bool IsDone(bool /*hasFallen*/) const override { return false; }
  std::string Farewell() const override { return "exit_game"; }
  void TakeLeave() override;
  // What is still to be found.
  Task CurrentTask() const override;
  // It goes before him along the path to the next place.
  Ref<Object> Goal() const override { return next ? wayAhead : nullptr; }

 private:
  void KeepOffCliffs();
  void ChooseGoal();
  void GoAhead();

  Ref<Object> firstStep, wayAhead;
  Ref<IslLocation> next;
  PathGuide paths;
  Vec3 WasPersCoord;  // where he last stood
};
