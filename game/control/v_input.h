#pragma once

#include "engine/base/list.h"
#include "engine/scene/component.h"

// What two fingers, or the mouse, are doing. Gestures, the cursor and the game pad will live here.
class V_input : public Component {
 public:
  // By finger: went down in this frame, and is held since an earlier one.
  static inline Array<bool, 2> Down{}, Downed{};
  static inline bool MouseMoveCam_ON = false;  // the camera follows the mouse

  static void Show_Cursor() {}
  static void SetCursorLockState() {}
  static void UpdateGamepadTitles(const List<int>& /*map*/) {}

  static void Fields(FieldList& f);
};
