/*
 * Shrinks a body while a finger presses and plays a sound on the click. Down and up start short
 * scale changes on the body, each ending the one before. The click plays one of two sounds, by
 * whether the control is locked. Enabling and disabling both put the body back to full size.
 */
#include "engine/interface/press.h"

#include "engine/interface/control.h"
#include "engine/scene/fields.h"
#include "engine/scene/later.h"
#include "engine/scene/world.h"
#include "engine/sound/sound.h"
#include "engine/sound/source.h"

static const ComponentClass<Press, UiPart> registered("Press");

void Press::Fields(FieldList& f) {
  f.Content("sound", &Press::sound).Optional();
  f.Content("refused", &Press::refused).Optional();
  f.Content("depth", &Press::depth);
  f.Content("body", &Press::body).Optional();
}

bool Press::IsLocked() const {
  Ref<Control> control = Get<Control>();
  return control && !control->IsInteractable();
}

void Press::Resize(float scale, float seconds) const {
  if (!body) return;
  Later::Cancel(body);
  Later::Scale(body, {scale, scale, 1}, {.seconds = seconds, .ease = Ease::Out, .realTime = true});
}

void Press::OnPointerDown(const Pointer&) {
  if (!IsLocked()) Resize(1 - depth, 0.05f);
}

// Does not ask for the lock: a control locked between down and up would otherwise leave its body
// small.
void Press::OnPointerUp(const Pointer&) { Resize(1, 0.15f); }

void Press::OnDisabled() {
  if (!body) return;
  Later::Cancel(body);
  body->SetLocalScale({1, 1, 1});
}

// Heard to its end, also when the click closes the window that it came from.
static void PlayToEnd(Asset<Sound> sound) {
  if (!sound) return;
  Ref<Object> object = Object::Create(sound->path);
  object->KeepAcrossScenes();
  Ref<SoundSource> source = object->Add<SoundSource>();
  source->sound = sound;
  source->Play();
  Action done(object, [object] { World::Destroy(object); });
  // Changes nothing and serves as a timer: after the sound's length in real time, `done` destroys
  // the object.
  Later::Change(object, 0, 1, [](float) {}, {.seconds = sound->length, .realTime = true, .done = done});
}

void Press::OnPointerClick(const Pointer&) {
  // Who has switched it off wants no answer from it.
  if (Ref<Control> control = Get<Control>(); control && !control->IsEnabled()) return;
  PlayToEnd(IsLocked() ? refused : sound);
}
