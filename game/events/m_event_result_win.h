#pragma once

#include <string>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/scene/component.h"
#include "game/core/v_delegate.h"

struct Sprite;

// Title and texts are keys.
struct InformationPage {
  std::string title = "t_title", text;
  List<std::string> extraTexts;
  List<Asset<Sprite>> extraImages;
  std::string tutorType;
  List<int> tovarTypes, tovarCount;  // goods that it shows
  V_delegate callback;               // when it is closed
};

// The window in which a script tells its story, asks for a choice and hands out rewards will live here.
class M_Event_ResultWin : public Component {
 public:
  static inline Ref<M_Event_ResultWin> singletone;

  Ref<Object> MySelf;  // active while it is open

  // The page at which the script of Events::ShowText_Event waits. Texts shorter than three characters are
  // the step's own.
  struct TextPage {
    float offsetX = 0;  // -164 leaves room for the figure who tells it
    bool AllowDecline = false;
    std::string OverrideTextAccept, OverrideTextTitle;
    bool moveForward = true;  // what Accept answers
    float delaySeconds = 0;   // until the hint how to close it appears; 0 shows none
  };
  void SHOW_TEXT_WIN(const TextPage&) {}
  // The same with two buttons. One without an action can't be pressed.
  void SHOW_TEXT_WIN_CHOICE(const std::string& /*OverrideTextBtnAccept*/,
                            const std::string& /*OverrideTextBtnDecline*/, const TextPage&,
                            V_delegate /*firstBtnAct*/, V_delegate /*secondBtnAct*/) {}
  // A text that answers no step.
  void SYS_RUN_WIN_as_townVisit(const std::string& /*title*/, const std::string& /*text*/,
                                float /*offsetX*/ = 0) {}
  void ShowTutorialTextWindowMobile(const InformationPage&) {}
  // The words that say how the window is closed.
  static void HideCloseWinText() {}

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
};
