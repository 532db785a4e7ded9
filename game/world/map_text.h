#pragma once

#include <string>
#include <string_view>

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

// The name of a sea or an island, written on the map along an arc around its object. It slides
// along that from under signs, panels and other names, and its letters draw closer together. Where signs
// leave no room some letters lie behind them, and where too little of it would be seen it fades away. It is
// never too small to be read.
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
  struct Place {
    float angle = 0;   // from its own place along the arc, in degrees
    float spread = 1;  // of the letters, as a share of their usual distance

    bool operator==(const Place&) const = default;
  };

  void Enlarge();
  void Slide(const Place& place);
  Place PlainestPlace() const;
  // How plainly it could be read there: 0 where too much of it is hidden, 1 with nothing in its way.
  float Plainness(const List<Vec2>& letters) const;
  List<Vec2> LettersAt(const Place& place) const;  // on the map: x and z
  bool IsWrittenOver(const List<Vec2>& places, float room) const;
  float Room() const;  // that a letter takes
  void Write(Object& letter, std::string_view character) const;

  float middle = 0;     // of the name, counted in letters
  Place here, goal;     // where it is, and where it will be
  float strength = 0;   // of its colours
  float sinceLook = 0;  // real time
};
