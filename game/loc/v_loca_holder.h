#pragma once

#include <string>
#include <string_view>

#include "engine/scene/component.h"

class Label;

// Remembers the key that a label's text came from, so that it can follow the language. A label gets one when
// it is first translated.
class V_locaHolder : public Component {
 public:
  using Needs = Label;

  // With "^" at its end, the text is shown in capitals.
  std::string LocaLink;

  // Brings a label into the present language, unless code has written something else on it.
  static void Translate(Label& label);
  // Takes another key, whatever the label says now.
  void Show(std::string_view key);

  static void Fields(FieldList& f);

 private:
  std::string Translation(const Label& label) const;

  // What the key meant when it was last looked up: while the label still says so, it is ours.
  std::string meaning;
};
