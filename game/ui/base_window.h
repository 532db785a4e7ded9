#pragma once

#include "engine/scene/component.h"

// A window that lies in front of the game and stops it. Whoever wants it calls ComeUp; from there on it is
// its own master.
class BaseWindow : public Component {
 public:
  Ref<Object> backScreenShield;  // darkens what lies behind it
  Ref<Object> windowBody;

  // Opens it in front of whatever is open.
  void ComeUp();
  // Also when the window that lay over it has closed.
  virtual void Open();
  // Takes it off the stack of open windows, once.
  virtual void Close();
  // Another window takes its place for a while.
  virtual void Hide();
  bool IsOpened() const;

  static void Fields(FieldList& f);

 protected:
  void Show(bool on) const;
};
