#pragma once

#include <string>
#include <string_view>

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

// The name of a sea or an island, written on the map along an arc around its object. It slides along that
// or beside it from under signs, lines, panels and other names, and its letters draw closer together. It is
// seen whole or not at all, and never too small to be read.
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
  // Its letters; x and z.
  List<Rect> Written() const;

 private:
  struct Place {
    float angle = 0;   // from its own place along the arc, in degrees
    float spread = 1;  // of the letters, as a share of their usual distance
    float north = 0;   // of its own arc, on the map

    bool operator==(const Place&) const = default;
  };

  void Enlarge();
  void Slide(const Place& place);
  Place NearestPlainPlace() const;
  // Nothing is in the way of these places of its letters.
  bool IsPlain(const List<Vec2>& letters) const;
  bool IsAdrift(const List<Vec2>& letters) const;
  List<Vec2> LettersAt(const Place& place) const;  // on the map: x and z
  bool IsDrawnOver(const List<Vec2>& letters) const;
  bool IsWrittenOver(const List<Vec2>& places, float room) const;
  bool IsStillCovered() const;
  // It stands within so much room of these letters.
  bool Meets(const List<Vec2>& places, float room) const;
  float Room() const;  // that a letter takes
  void Write(Object& letter, std::string_view character) const;
  void MeasureLetters();

  List<float> places;    // of its letters from the middle of the name, counted in usual distances
  Place here, goal;      // where it is, and where it will be
  float strength = 0;    // of its colours
  bool hasRoom = false;  // where it is
  float sinceLook = 0;   // real time
};
