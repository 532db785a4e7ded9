/*
 * Writes a number's text and tints it by comparison with the one shown before. The tint holds for
 * three seconds of real time and then blends back within one.
 */
#include "game/ui/changing_number.h"

#include <utility>

#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/later.h"

static const ComponentClass<ChangingNumber, UiPart> registered("ChangingNumber");

void ChangingNumber::Fields(FieldList& f) {
  f.Content("better", &ChangingNumber::better);
  f.Content("worse", &ChangingNumber::worse);
  f.Content("lessIsBetter", &ChangingNumber::lessIsBetter);
}

void ChangingNumber::OnCreated() { usual = Get<Label>()->color; }

void ChangingNumber::Show(float value, std::string_view text) {
  Ref<Label> label = Get<Label>();
  // With nothing shown before, the value is compared with itself and gives no signal.
  float before = std::exchange(shown, value).value_or(value);
  bool readsTheSame = label->Text() == text;
  label->SetText(text);
  if (value == before || readsTheSame) return;
  // With lessIsBetter, going from 5 to 4 gives false != true, hence better.
  Color signal = (value > before) != lessIsBetter ? better : worse;
  label->color = signal;
  // An earlier fade still running would paint over the new colour.
  Later::Cancel(this);
  Later::Change(this, 0, 1, [this, label, signal](float share) { label->color = Lerp(signal, usual, share); },
                {.seconds = 1, .delay = 3, .realTime = true});
}

void ChangingNumber::OnDisabled() {
  Later::Cancel(this);
  shown = {};
  Get<Label>()->color = usual;
}
