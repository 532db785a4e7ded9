#pragma once

#include <string>
#include <vector>

#include "engine/base/math.h"
#include "engine/scene/component.h"

class Object;

// The cursor passes over what is below it: keys and buttons of its own do the same, and are shown beside it.
class PassedByCursor : public Component {
 public:
  static void Fields(FieldList&) {}
};

// What only chooses something that is told beside it. The cursor chooses it as it comes there, so the player
// reads of what he sees framed.
class ChosenByCursor : public Component {
 public:
  static void Fields(FieldList&) {}
};

// Whoever has pressed it by keys or pad goes on there: to what he wanted it for. His steps lead there too,
// when they leave all that is like it, and come back from there.
class LeadsCursor : public Component {
 public:
  Ref<Object> to;

  static void Fields(FieldList& f);
};

// Where the cursor of keys and pad goes. It knows what a finger could touch on some grounds: a window, and
// what stands beside it for all windows.
namespace CursorWays {

using Grounds = std::vector<Ref<Object>>;

// What a player tells a control by.
struct Sign {
  std::string name, words;
};
Sign SignOf(const Object& control);

bool IsOffered(const Object& control);
// Brings the control into sight first, where it is in a list.
bool CanBeTouched(const Object& control);
// Nothing else can be pressed there.
bool IsAlone(const Grounds& grounds, const Object& control);
// Whoever comes there by his own steps means it; nobody else is led there.
bool IsRisky(const Object& control);

Ref<Object> First(const Grounds& grounds);
// Whether the control wants to be the first of its page (Control::cursorBegins); of a list that is the chosen
// one.
bool IsBeginning(const Object& control);
// The control that wants that, if there is one.
Ref<Object> Beginning(const Ref<Object>& page);
// Of several, such as the letters that wait for an answer.
Ref<Object> NearestBeginning(const Ref<Object>& page, Vec2 place);
Ref<Object> Nearest(const Grounds& grounds, Vec2 place);
// The control nearest to this place that says the same, or else one of the same kind on the same ground.
Ref<Object> NearestAlike(const Ref<Object>& ground, Vec2 place, const Sign& sign);
Ref<Object> Next(const Grounds& grounds, const Object& from, Vec2 way);
// What has been chosen, and has led him to what can be done with it.
Ref<Object> LeaderTo(const Ref<Object>& page, const Object& deed);
// The next control in the order of the page. Behind the last one comes the first.
Ref<Object> After(const Grounds& grounds, const Ref<Object>& from);

}  // namespace CursorWays
