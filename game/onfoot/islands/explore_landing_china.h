#pragma once

#include "game/onfoot/abstract_explore_logic.h"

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
  void UpdateBackgroundMechanics() override { KeepOffCliffs(); }
  bool IsDone(bool /*hasFallen*/) const override { return false; }
  void TakeLeave() override;
  // What is still to be found.
  Task CurrentTask() const override;
  Ref<Object> Goal() const override;

 private:
  void KeepOffCliffs();

  Ref<Object> firstStep;
  Vec3 WasPersCoord;  // where he last stood
};
