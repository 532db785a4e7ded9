#pragma once

#include <string>

#include "engine/assets/asset.h"
#include "engine/base/math.h"
#include "engine/interface/pointer.h"
#include "engine/scene/component.h"
#include "game/core/v_delegate.h"

class Label;
class SpriteRenderer;
struct Sound;
struct Sprite;

// Signs that stand in the world, such as the markers of the map.

// Something that comes and goes softly. Another component of its object draws it, in the colour that content
// gave that one. It can be touched only while it is shown.
class V_UI_sign : public Component {
 public:
  void SetVisible(bool visible);
  bool GetVisible() const { return Visible; }
  // That it turns into, as transparent as it is meant to be.
  void SetColor(const Color& next);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFirstRun() override;
  void OnFrame() override;

 protected:
  explicit V_UI_sign(const Color& pace) : pace(pace) {}

  virtual Component& Drawn() const = 0;
  virtual Color& DrawnColor() const = 0;

 private:
  Color pace;  // of each part, in a second
  Color AUTO_StartColor, CurrentColor;
  bool Visible = true;
};

class V_UI_image final : public V_UI_sign {
 public:
  V_UI_image() : V_UI_sign({3, 2.75f, 2.5f, 3.5f}) {}

 private:
  Component& Drawn() const override;
  Color& DrawnColor() const override;
};

class V_UI_label final : public V_UI_sign {
 public:
  V_UI_label() : V_UI_sign({3.2f, 2.8f, 2.4f, 3.5f}) {}

 private:
  Component& Drawn() const override;
  Color& DrawnColor() const override;
};

// A sprite that is pressed by mouse or finger, where its collider is, or by its key. With a second sprite it
// can be ticked.
class V_UI_button final : public Component, public HoverTarget, public PressTarget {
 public:
  V_delegate DelegateAction;          // of a click
  V_delegate DownedDelegateAction;    // in each frame in which it is held
  V_delegate DisabledDelegateAction;  // of a click while it is locked
  bool IsEnable = true;

  // With its words.
  void SetVisible(bool visible);
  bool GetCheckedState() const { return State; }
  void SetChecedState(bool ticked);
  void ActClick();
  void ActDowned();

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFrame() override;
  void OnPointerOver(const Pointer& pointer) override;
  void OnPointerDown(const Pointer&) override;
  void OnPointerClick(const Pointer&) override { ActClick(); }

 private:
  std::string ShortCut;  // the name of its key
  int key = -1;
  Asset<Sound> ClickSound;
  Asset<Sprite> StateOFF;  // while it is not ticked
  Asset<Sprite> AUTO_StateNormal;
  bool ManualCheckBoxControlling = false;  // a click does not tick it
  bool State = true;
};
