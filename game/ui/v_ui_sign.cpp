/*
 * Fades signs in and out and turns presses into actions. A sign holds the colour it is to reach:
 * SetVisible and SetColor change that and wake the component, and OnFrame moves the drawn colour
 * towards it and goes back to sleep on arrival. A button passes its visibility on to the signs
 * below it, and calls one delegate for a click, another while it is held and a third for a click
 * while locked.
 */
#include "game/ui/v_ui_sign.h"

#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/physics/collider.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/fields.h"
#include "engine/sound/sound.h"
#include "game/control/v_input.h"
#include "game/core/v_math.h"
#include "game/core/v_sound_music.h"

static const ComponentClass<V_UI_sign> registeredSign("V_UI_sign");
static const ComponentClass<V_UI_image, V_UI_sign> registeredImage("V_UI_image");
static const ComponentClass<V_UI_label, V_UI_sign> registeredLabel("V_UI_label");
static const ComponentClass<V_UI_button> registeredButton("V_UI_button");

// ---- what comes and goes

void V_UI_sign::Fields(FieldList& f) {
  f.Content("StartVisiblity", &V_UI_sign::Visible);
  f.Game("AUTO_StartColor", &V_UI_sign::AUTO_StartColor);
  f.Game("CurrentColor", &V_UI_sign::CurrentColor);
  f.Operation("SetVisible", &V_UI_sign::SetVisible);
}

void V_UI_sign::OnCreated() {
  // Kept before the drawn colour is made transparent: its alpha is what a shown sign comes back
  // to.
  AUTO_StartColor = DrawnColor();
  CurrentColor = DrawnColor() = AUTO_StartColor.WithAlpha(0);
  Drawn().SetEnabled(false);
}

// What stands on an image comes with it.
void V_UI_sign::OnFirstRun() {
  Ref<V_UI_image> image = Owner().GetAbove<V_UI_image>();
  SetVisible(image ? image->GetVisible() : Visible);
}

void V_UI_sign::SetVisible(bool visible) {
  Visible = visible;
  CurrentColor.a = visible ? AUTO_StartColor.a : 0;
  // Drawing is switched on at once, or the fading in would not be seen. When hiding, it goes on
  // until OnFrame has faded the sign out; the collider does not wait for that.
  if (visible) Drawn().SetEnabled(true);
  if (Ref<Collider> outline = Get<Collider>()) outline->SetEnabled(visible);
  SetEnabled(true);
}

void V_UI_sign::SetColor(const Color& next) {
  // The alpha of the new colour is ignored, so a hidden sign can be recoloured and stays hidden.
  CurrentColor = next.WithAlpha(CurrentColor.a);
  SetEnabled(true);
}

// Until it has the colour that it is meant to have.
void V_UI_sign::OnFrame() {
  Color& shown = DrawnColor();
  for (float Color::*part : {&Color::r, &Color::g, &Color::b, &Color::a})
    V_math::FadeTF(shown.*part, CurrentColor.*part, pace.*part);
  // Exact equality ends the fade, so each part has to land on its target and not merely near it.
  if (shown != CurrentColor) return;
  Drawn().SetEnabled(Visible);
  SetEnabled(false);
}

Component& V_UI_image::Drawn() const { return *Get<SpriteRenderer>(); }
Color& V_UI_image::DrawnColor() const { return Get<SpriteRenderer>()->color; }
Component& V_UI_label::Drawn() const { return *Get<Label>(); }
Color& V_UI_label::DrawnColor() const { return Get<Label>()->color; }

// ---- what is pressed

void V_UI_button::Fields(FieldList& f) {
  f.Content("StartEnabled", &V_UI_button::IsEnable);
  f.Content("ShortCut", &V_UI_button::ShortCut);
  f.Content("ClickSound", &V_UI_button::ClickSound).Optional();
  f.Content("StateOFF", &V_UI_button::StateOFF).Optional();
  f.Content("ManualCheckBoxControlling", &V_UI_button::ManualCheckBoxControlling);
  f.Content("State", &V_UI_button::State);
  f.Operation("SetVisible", &V_UI_button::SetVisible);
  f.Operation("ActClick", &V_UI_button::ActClick);
}

void V_UI_button::OnCreated() {
  key = Keys::FromName(ShortCut);
  // Taken before SetChecedState, which may put StateOFF in its place at once; the ticked sprite
  // could not be found again after that.
  AUTO_StateNormal = Get<SpriteRenderer>()->sprite;
  SetChecedState(State);
}

void V_UI_button::SetVisible(bool visible) {
  for (const Ref<V_UI_sign>& part : Owner().GetAllBelow<V_UI_sign>()) part->SetVisible(visible);
}

void V_UI_button::SetChecedState(bool ticked) {
  State = ticked;
  if (StateOFF) Get<SpriteRenderer>()->sprite = ticked ? AUTO_StateNormal : StateOFF;
}

void V_UI_button::ActClick() {
  if (!Owner().IsActiveInHierarchy()) return;
  // Ticked before the delegate is called, so the action already reads the new state. With
  // ManualCheckBoxControlling the tick waits for a call of SetChecedState.
  if (IsEnable && StateOFF && !ManualCheckBoxControlling) SetChecedState(!State);
  // Before the action: that may end it.
  V_Sound_Music::PlayClipAt(ClickSound, Owner().Position(), 1, 500, 1000);
  (IsEnable ? DelegateAction : DisabledDelegateAction)();
}

void V_UI_button::ActDowned() {
  if (IsEnable && Owner().IsActiveInHierarchy()) DownedDelegateAction();
}

void V_UI_button::OnPointerOver(const Pointer& pointer) {
  if (pointer.pressed == &Owner()) ActDowned();
}

void V_UI_button::OnPointerDown(const Pointer&) {
  // This press is no order to the ship.
  if (V_input::singletone) V_input::singletone->SetTouchDownHere();
  ActDowned();
}

void V_UI_button::OnFrame() {
  // GetVisible tells what the sign is turning into, so a button that is still fading out no longer
  // hears its key. The image has to be on the button's own object.
  if (key < 0 || Interface::IsTyping() || !Get<V_UI_image>()->GetVisible()) return;
  // The click comes when the key is let go, and that frame does not count as held.
  if (Input::WentUp(key)) return ActClick();
  if (Input::IsHeld(key)) ActDowned();
}
