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

  void ShowTutorialTextWindowMobile(const InformationPage&) {}
  // The words that say how the window is closed.
  static void HideCloseWinText() {}

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
};
