#pragma once

#include "engine/assets/picture.h"
#include "engine/input/key_repeat.h"
#include "engine/interface/control_signal.h"
#include "engine/interface/pointer.h"
#include "engine/interface/ui_rect.h"

class Graphic;

// What a control's graphic is multiplied by, in states that its sprite has no picture for.
struct StateColors {
  Color normal{1, 1, 1, 1};
  Color highlighted{1, 1, 1, 1};
  Color pressed{0.78f, 0.78f, 0.78f, 1};
  Color disabled{0.78f, 0.78f, 0.78f, 0.5f};
};

// Something that people use. There are three separate locks:
//
//   interactable        off: it looks locked and does nothing, like everything in a locked CanvasGroup
//   the component       off: it does nothing, and looks as ever
//   Graphic::takesHits  off: taps fall through to what lies below
class Control : public UiPart, public HoverTarget, public PressTarget {
 public:
  bool interactable = true;
  StateColors colors;
  bool showsState = true;
  bool cursorBegins = false;  // in its window, here; else on the first that can be used
  bool isAnswer = false;      // to its window: where it is the only one, Return presses it unseen, too
  bool isRisky = false;       // a slip costs dearly here: the cursor only comes by the player's own steps
  bool isFinal = false;       // an answer with no way back: the first press or step only frames it

  // With the groups above.
  bool IsInteractable() const;
  // The graphic that shows the state: its own, unless told otherwise.
  Ref<Graphic> Face() const;
  // How the face is drawn, when the groups above are open or locked.
  struct Look {
    Color color;
    Asset<Sprite> sprite;
  };
  Look FaceLook(Asset<Sprite> sprite, bool groupsAreOpen) const;
  bool LooksLocked(bool groupsAreOpen) const;
  virtual bool LooksOn() const { return false; }

  // While it is selected, it hears the keys.
  void Select();
  bool IsSelected() const;
  virtual void OnSelected() {}
  virtual void OnDeselected() {}
  // Once a frame.
  virtual void OnKeys() {}
  virtual bool TakesText() const { return false; }

  static void Fields(FieldList& f);
  void OnPointerEnter(const Pointer&) override { ++hovering; }
  void OnPointerExit(const Pointer&) override { hovering -= hovering > 0; }
  void OnPointerDown(const Pointer&) override { ++pressing; }
  void OnPointerUp(const Pointer&) override { pressing -= pressing > 0; }
  void OnDisabled() override;

 protected:
  bool MayBeUsed() const { return IsRunning() && IsInteractable(); }
  bool IsPressed() const { return pressing > 0; }

 private:
  Ref<Graphic> face;
  int hovering = 0, pressing = 0;  // pointers
};

class Button final : public Control {
 public:
  static inline Signal<const Button&> anyClicked;

  ControlSignal<> clicked;  // bound by `click`
  // Bound by `hold`: a finger has come down on it, or the last one is gone. The second always follows.
  ControlSignal<bool> held;
  // While it is held, it is pressed again and again.
  bool repeats = false;

  // Whatever its state is.
  void Click();
  // Once more, for as long as it is held.
  void Repeat();
  bool HasRepeated() const { return hasRepeated; }

  static void Fields(FieldList& f);
  void OnPointerClick(const Pointer&) override;
  void OnPointerDown(const Pointer& pointer) override;
  void OnPointerOver(const Pointer&) override;
  void OnPointerUp(const Pointer& pointer) override;
  void OnKeys() override;
  void OnDisabled() override;

 private:
  void SetHeld(bool now);

  bool isHeld = false, hasRepeated = false;
  KeyRepeat repeat;
};
