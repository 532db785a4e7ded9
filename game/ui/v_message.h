#pragma once

#include <string>
#include <string_view>

#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "game/core/v_delegate.h"

// The box in which the game tells or asks the player something. Its window and buttons will live here; until
// then only the key of the last text is remembered.
class V_Message : public Component {
 public:
  static inline Ref<V_Message> singletone;
  static inline std::string lastText;

  // Text and button are keys. Without an action the button only closes the box.
  static void ShowMessage(std::string_view MsgText, std::string_view /*Btn_1*/, V_delegate /*BtnFunc1*/ = {},
                          Ref<Object> /*extraContent*/ = {}) {
    lastText = MsgText;
  }
  // A few words that rise and fade.
  static void ShowPopupMessage(std::string_view /*text*/, Color, Ref<Object> /*parent*/,
                               Vec3 /*localPosition*/) {}

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
};
