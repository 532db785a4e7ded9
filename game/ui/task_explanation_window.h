#pragma once

#include <string>

#include "engine/base/math.h"
#include "engine/scene/component.h"

class Label;

// The bar at the lower edge on which a lesson explains what is seen just now, and which hides nothing of it.
class TaskExplanationWindow : public Component {
 public:
  Ref<Object> explanationWindow;  // the bar
  Ref<Label> explanationText;

  // A key. Raised, the bar leaves room for the buttons at the edge.
  void SetExplanation(const std::string& text, bool upped);
  void DisableExplanation();
  bool IsActive() const;

  static void Fields(FieldList& f);
  void OnEnabled() override;
  void OnLate() override;
  void OnDisabled() override;

 private:
  std::string currentText;
  bool currentUpped = false;
  Vec2 home, aside;
};
