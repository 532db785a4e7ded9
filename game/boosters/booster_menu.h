#pragma once

#include "engine/scene/component.h"

class BoosterButton;
class Button;
class UiRect;

// The chest at the right edge, and the boosters that it opens beside itself, over the sea and over the chart.
// An enemy who comes near closes it, and a window hides it.
class BoosterMenu : public Component {
 public:
  static inline Ref<BoosterMenu> instance;

  Ref<UiRect> panel;      // the boosters
  Ref<Object> activeDot;  // one of them is at work
  Ref<BoosterButton> SpeedUp;
  float animationTime = 0.15f;

  static bool IsExpanded() { return instance && instance->expanded; }
  void Toggle();
  void Collapse();
  void Explain();  // tells of all four

  // ---- for a lesson. With its focus on it the menu is seen whatever else is open, stays open, and nothing
  // in it but the speed-up can be used.

  static inline bool TutorialFocus = false;
  static void SetTutorialFocus(bool focus);
  static Ref<Button> SpeedUpButton();
  static Ref<UiRect> SpeedUpHighlightTarget();  // the button's picture

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnEnabled() override;
  void OnFrame() override;
  void OnDisabled() override { Collapse(); }
  void OnDestroyed() override { TutorialFocus = false; }

 private:
  static bool IsOfUse();
  void ApplyAnimation(float t);
  void LockForLesson() const;

  bool expanded = false;
  float animation = 0;  // 0 to 1: how far it has opened
};
