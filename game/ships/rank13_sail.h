#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

class MeshRenderer;

// One sail of the black ship. It grows out of its spar along its own z, and shrinks back into it.
class Rank13Sail : public Component {
 public:
  enum class SailStatus { Furled, Set, Furling, Setting };

  Ref<MeshRenderer> SailFull;  // the canvas, on an object below
  Vec3 FullScale{1, 1, 0.85f}, FurledScale{1, 1, 0.15f};
  // Of its own object, set and furled; nought stands for where it is at first.
  Vec3 TopPosition, BottomPosition;
  float TransitionTime = 10;  // seconds for the whole way

  SailStatus Status = SailStatus::Set;
  float currentStatus = 1;  // from 0, furled, to 1
  bool IsChanging() const { return Status == SailStatus::Furling || Status == SailStatus::Setting; }

  // To Set or to Furled, from wherever it is.
  void ChangeStatus(SailStatus status);
  void ImmediatelyFurlSail() { Arrive(SailStatus::Furled); }
  void ImmediatelySetAllSails() { Arrive(SailStatus::Set); }
  // Only a sail that is set takes the wind.
  void SetAcceleration(const Vec3& externalAcceleration);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFrame() override;

 private:
  void Arrive(SailStatus status);
  void Show();
};
