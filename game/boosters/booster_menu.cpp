#include "game/boosters/booster_menu.h"

#include <algorithm>

#include "engine/base/time.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/boosters/booster_button.h"
#include "game/core/now.h"
#include "game/save/saves_manager.h"
#include "game/ui/help_content.h"
#include "game/ui/in_front.h"
#include "game/ui/introductions.h"
#include "game/ui/v_message.h"

static const ComponentClass<BoosterMenu> registered("BoosterMenu");

static bool IsAnyActive() {
  for (int type = 0; type < Boosters::TypesCount; ++type)
    if (Boosters::IsActive(static_cast<BoosterType>(type))) return true;
  return false;
}

void BoosterMenu::Fields(FieldList& f) {
  f.Shared("TutorialFocus", &TutorialFocus);
  f.Content("panel", &BoosterMenu::panel);
  f.Content("activeDot", &BoosterMenu::activeDot);
  f.Content("SpeedUp", &BoosterMenu::SpeedUp);
  f.Content("animationTime", &BoosterMenu::animationTime);
  f.Operation("Toggle", &BoosterMenu::Toggle);
  f.Operation("Explain", &BoosterMenu::Explain);
}

void BoosterMenu::OnCreated() {
  instance = this;
  ApplyAnimation(0);
}

// A lesson may have asked for it before it was ever seen.
void BoosterMenu::OnEnabled() {
  if (TutorialFocus) SetTutorialFocus(true);
}

// In harbours and fights it stays where it is, and waits until the ship has left.
bool BoosterMenu::IsOfUse() { return !TutorialFocus && !Now::Town() && !Now::Fight(); }

void BoosterMenu::OnFrame() {
  if (SavesManager::Profile()) activeDot->SetActive(IsAnyActive());
  Get<Button>()->interactable = IsOfUse();
  expanded &= IsOfUse() || TutorialFocus;
  // A window hides it for as long as it is open.
  bool isHidden = !TutorialFocus && InFront::Holds(InFront::Orders);
  float goal = expanded && !isHidden ? 1 : 0;
  if (animation == goal) return;
  float step = animationTime > 0 ? Time::RealFrame() / animationTime : 1;
  ApplyAnimation(std::clamp(goal, animation - step, animation + step));
}

void BoosterMenu::ApplyAnimation(float t) {
  constexpr float Closed = 0.001f;
  animation = t;
  panel->Owner().SetActive(t > Closed);
  panel->Owner().SetLocalScale({std::max(t, Closed), 1, 1});
}

// Whoever has found it finds it there again, also when he has used up all that was in it.
void BoosterMenu::Toggle() {
  expanded = !expanded || TutorialFocus;
  if (!TutorialFocus) Introductions::Meet(Topic::Boosters);
}

void BoosterMenu::Collapse() {
  expanded = false;
  ApplyAnimation(0);
}

void BoosterMenu::Explain() { V_Message::ShowHelpMessage(*Get<HelpContentData>()); }

// ---- for a lesson

void BoosterMenu::SetTutorialFocus(bool focus) {
  TutorialFocus = focus;
  if (!instance) return;
  instance->LockForLesson();
  focus ? instance->Toggle() : instance->Collapse();
}

void BoosterMenu::LockForLesson() const {
  for (const Ref<Button>& booster : panel->Owner().GetAllBelow<Button>(Among::All))
    booster->interactable = !TutorialFocus;
  Get<Button>()->interactable = IsOfUse();
  SpeedUpButton()->interactable = true;
}

Ref<Button> BoosterMenu::SpeedUpButton() { return instance ? instance->SpeedUp->Get<Button>() : nullptr; }

Ref<UiRect> BoosterMenu::SpeedUpHighlightTarget() {
  return instance ? &instance->SpeedUp->icon->Rectangle() : nullptr;
}
