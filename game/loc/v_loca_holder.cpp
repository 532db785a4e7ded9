/*
 * Ties a label to its key. Translate takes the key from what content wrote, looks it up and
 * remembers the result, so that the next change of language can tell its own text from one that
 * code has put there.
 */
#include "game/loc/v_loca_holder.h"

#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/core/extensions.h"
#include "game/loc/v_localization.h"

static const ComponentClass<V_locaHolder> registered("V_locaHolder");

// Shorter texts are signs and numbers: "+", "x2".
constexpr int ShortestKey = 3;

void V_locaHolder::Fields(FieldList& f) {
  f.Content("LocaLink", &V_locaHolder::LocaLink);
  f.Game("meaning", &V_locaHolder::meaning);
}

void V_locaHolder::Translate(Label& label) {
  Ref<V_locaHolder> holder = label.Get<V_locaHolder>();
  if (!holder) {
    // A label that code has written, that is empty or whose owner is leaving gets no holder.
    if (label.IsSetByCode() || label.Text().empty() || label.Owner().IsLeaving()) return;
    holder = label.Owner().Add<V_locaHolder>();
  }
  if (holder->LocaLink.empty() && !label.IsSetByCode()) holder->LocaLink = label.Text();
  if (TextLength(holder->LocaLink) < ShortestKey) return;

  // Must be asked before the next line overwrites the old meaning, or a label still showing the
  // old language would be taken for somebody else's.
  bool isOurs = !label.IsSetByCode() || label.Text() == holder->meaning;
  holder->meaning = holder->Translation(label);
  if (isOurs) label.SetText(holder->meaning);
}

void V_locaHolder::Show(std::string_view key) {
  Label& label = *Get<Label>();
  LocaLink = key;
  meaning = Translation(label);
  label.SetText(meaning);
}

std::string V_locaHolder::Translation(const Label& label) const {
  std::string_view key = LocaLink;
  bool inCapitals = key.ends_with('^');
  // The mark is no part of the key: "play^" looks up "play" and raises the result.
  if (inCapitals) key.remove_suffix(1);
  std::string text = V_Localization::GetTextLang(key, label.Text());
  // What is no key stays as content wrote it.
  if (text != key) text = TextFormatting::InInk(TextFormatting::FormatGameText(text));
  return inCapitals ? ToUpper(text) : text;
}
