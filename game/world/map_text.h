#pragma once

#include <string>
#include <string_view>

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

// The name of a sea or an island, written on the map along an arc around its object. It is paler while
// markers or their names lie on it, and never too small to be read.
class MapText : public Component {
 public:
  std::string LocaCode;                          // the key of the name
  List<Ref<Object>> Letters;                     // each holds a Shadow, and a Glyph in front of it
  float CentreOffset = 1;                        // the radius of the arc
  float LettersAngleMul = -5, wholeWordRot = 0;  // degrees: from letter to letter, and of the middle
  float CharSize = 0.016f;
  float BoldOffset = 0;  // of the shadow
  Color ink, paper;      // of the letters and of their shadows

  static void Fields(FieldList& f);
  // The name is switched off and on when the language changes.
  void OnEnabled() override;
  void OnLate() override;

 private:
  void Enlarge();
  void Write(Object& letter, std::string_view character) const;
};
